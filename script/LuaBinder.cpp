#include "script/LuaBinder.h"

#include <fmt/format.h>

#include "engine/Console.h"
#include "engine/EngineLoop.h"
#include "script/bindings/Bindings.h"

namespace Orvan {
namespace {

struct Binding {
    const char* module; // "" is the global table
    void (*bind)(const Script::Module& module);
};

const std::vector<Binding> kBatches[] = {
    {
        {"", Bindings::DebugLog},
        {"", Bindings::GameSettings},
        {"VexelEngine", Bindings::EngineObject},
        {"VexelEngine", Bindings::Component},
        {"VexelEngine", Bindings::Transform},
        {"VexelEngine", Bindings::Camera},
        {"VexelEngine", Bindings::Behaviour},
        {"VexelEngine", Bindings::SceneObject},
        {"VexelEngine", Bindings::Application},
        {"VexelEngine", Bindings::Time},
        {"VexelEngine", Bindings::Texture},
        {"VexelEngine", Bindings::Screen},
        {"VexelEngine", Bindings::AudioClip},
        {"VexelEngine", Bindings::Animator},
        {"VexelEngine", Bindings::Input},
    },
    {
        {"VexelEngine", Bindings::Sprite},
        {"VexelEngine.UI", Bindings::Text},
        {"VexelEngine.UI", Bindings::RawImage},
        {"VexelEngine.UI", Bindings::Slider},
        {"VexelEngine.UI", Bindings::Button},
        {"VexelEngine.UI", Bindings::Canvas},
    },
    {
        {"Orvan", Bindings::Cache},
        {"Orvan", Bindings::UtilGameObject},
        {"Orvan", Bindings::UtilLua},
        {"Orvan", Bindings::Resource},
    },
    {
        {"Orvan", Bindings::MsgPacket},
        {"Orvan", Bindings::HttpManager},
        {"Orvan", Bindings::Controller},
        {"Orvan", Bindings::SComponent},
        {"Orvan", Bindings::Behaviours},
    },
    {
        {"Orvan", Bindings::OwnDelegates},
        {"System", Bindings::SystemDelegates},
    },
};

} // namespace

Routine LuaBinder::Bind() {
    const double start = EngineTime::RealTime();
    for (const auto& batch : kBatches) {
        if (&batch != kBatches) co_await NextFrame();
        for (const auto& [module, bind] : batch)
            bind(Script::Module::At(module));
    }
    Script::LinkClasses();
    Console::Info(fmt::format("Register lua type cost time: {}", EngineTime::RealTime() - start));
}

} // namespace Orvan
