#pragma once

#include "engine/ui/Layout.h"
#include "support/ShownRows.h"
#include "ui/UiFixture.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

// A view with one list in the middle of the screen, whose rows come from a template.
class ListFixture : public UiFixture {
protected:
    static constexpr Vec2 kView{200, 200};
    static constexpr const char* kRow = "UI/Row.prefab";

    void SetUp() override {
        UiFixture::SetUp();
        SceneObject* row = SceneObject::Create("Row");
        row->GetTransform().AddRect().sizeDelta = {50, 50};
        auto* element = row->AddComponent<LayoutElement>();
        element->preferredWidth = element->preferredHeight = 50;
        row->SetActive(false);
        resource = &loader.Add(kRow, row);
        list = &Add<Empty4Raycast>(Layer(ROOT_TOP), "list", kView)->GetTransform();
        binder = std::make_shared<ComViewLoader>(&Layer(ROOT_TOP));
    }

    void TearDown() override {
        binder->Dispose();
        binder.reset();
        UiFixture::TearDown();
    }

    // One finger that moves evenly over some frames and lets go.
    static void Swipe(Vec2 by, int frames = 4) {
        Input::Touch(0, kMiddle);
        Step();
        for (int i = 1; i <= frames; ++i) {
            Input::Touch(0, kMiddle + by * (static_cast<float>(i) / static_cast<float>(frames)));
            Step();
        }
        Input::Lift(0);
        Step();
    }

    // Two fingers move together, and only the second one stays.
    static void DragWithTwo(Vec2 by) {
        for (const float part : {0.0f, 0.5f, 1.0f}) {
            Input::Touch(0, kMiddle + by * part);
            Input::Touch(1, kMiddle + by * part + Vec2{10, 10});
            Step();
        }
        Input::Lift(0);
        Step();
    }

    // The list is hidden while the finger is still moving, and shown again later.
    void SwipeAndHide(Vec2 by) {
        Input::Touch(0, kMiddle);
        Step();
        for (const float part : {0.5f, 1.0f}) {
            Input::Touch(0, kMiddle + by * part);
            Step();
        }
        list->GetSceneObject().SetActive(false);
        Input::Lift(0);
        Step();
        list->GetSceneObject().SetActive(true);
        Step(30);
    }

    ScriptFunction Filling() {
        return MakeFunction([this](const ValueList& arguments) {
            auto* cell = static_cast<SceneObject*>(arguments[0].Get<Ref<Object>>().get());
            rows.Fill(cell, arguments[1].Get<int>());
            return Value();
        });
    }

    Ref<Resource> resource;
    Transform* list = nullptr;
    ShownRows rows;
    std::shared_ptr<ComViewLoader> binder;
};

} // namespace Orvan
