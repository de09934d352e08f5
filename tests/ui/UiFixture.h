/*
 * Sets up a running UI for the tests and takes it down again. SetUp() builds the notification
 * components, the event system, a silent audio manager, the atlas config and a main camera before
 * ViewMgr starts, then lets one frame pass before the screen size is read. Derived fixtures call
 * it first and then add their own assets. Step() is the clock of the tests, and Tap(), Add() and
 * Layer() build on the same scene.
 */
#pragma once

#include <gmock/gmock.h>

#include "core/SceneRoot.h"
#include "core/modules/Notify.h"
#include "core/util/UtilClick.h"
#include "data/ConfigAtlas.h"
#include "data/ConfigButtonAudio.h"
#include "data/ConfigMgr.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/EventSystem.h"
#include "platform/GameSettings.h"
#include "platform/audio/AudioMgr.h"
#include "support/AssetLoader.h"
#include "support/ConsoleLog.h"
#include "support/FakeScripts.h"
#include "support/KernelFixture.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

using testing::ElementsAre;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

// Writes down what would be heard, ids as text and sprite names as they are, in one list in the
// order of the calls.
class FakeAudio : public AudioMgr {
    ORVAN_LOCAL_TYPE(FakeAudio, AudioMgr, "Test.FakeAudio")

public:
    Lines played;

    int PlayAudio(int id) override {
        played.push_back(std::to_string(id));
        return 1;
    }

    void PlayBySpriteName(const std::string& name) override { played.push_back(name); }
};

// A started game with the scene of the UI, and no scripts but the ones given.
class UiFixture : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        GameSettings::Init();
        GameSettings::SetIsStarter(true);
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        Gamer::Scene().AddComponent<CompNotifyTouch>();
        SceneObject::Create("EventSystem")->AddComponent<EventSystem>();
        audio = SceneObject::Create("audio")->AddComponent<FakeAudio>();
        auto atlas = std::make_unique<Config::ConfigAtlas>();
        // The sword is the sole sprite with an atlas here; the tests load other names from icon
        // files of their own.
        atlas->LoadObject(R"({"sword": ["Common", 0, 0, 8, 8, 0, 0, 0, 0]})");
        Config::ConfigMgr::Add(std::move(atlas));
        camera = SceneObject::Create("battle")->AddComponent<Camera>();
        camera->isMain = true;
        camera->orthographic = true;
        ViewMgr::Instance().Init();
        Step();
        ViewMgr::Instance()._initScreenSize();
    }

    void TearDown() override {
        EngineLoop::Reset(); // views end only while the game is started
        GameSettings::SetIsStarter(false);
        KernelFixture::TearDown();
    }

    static void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            // A frame of 1/32 second is exact in binary, so many steps add up without rounding: 32
            // frames are one second.
            EngineLoop::Step(1.0f / 32);
            Tick();
        }
    }

    // A tap, long after the last one.
    static void Tap(Vec2 place) {
        UtilClick::last = -1;
        Input::Touch(0, place);
        Input::Lift(0);
        Step(2);
    }

    // In the middle of its parent, moved by `place`.
    template <class T>
    static T* Add(const SceneObject& parent, const std::string& name, Vec2 size = {100, 50},
                  Vec2 place = {}) {
        SceneObject* object = SceneObject::Create(name, &parent.GetTransform());
        // The rectangle is set before the component is added, so the component starts with its
        // final size and place.
        RectPlacement& rect = object->GetTransform().AddRect();
        rect.sizeDelta = size;
        rect.anchoredPosition = place;
        return object->AddComponent<T>();
    }

    static SceneObject& Layer(CANVAS_TAG tag) {
        return ViewMgr::Instance().GetCanvasRect(tag).GetSceneObject();
    }

    // Half of the 1136x640 that the tests expect as the screen's size.
    static constexpr Vec2 kMiddle{568, 320}; // of the screen

    ConsoleLog log;
    AssetLoader loader;
    FakeHost host;
    FakeAudio* audio = nullptr;
    Camera* camera = nullptr;
};

} // namespace Orvan
