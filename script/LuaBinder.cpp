/*
 * Runs the registered bindings, spread over frames, and links the classes after the last of them.
 */
#include "script/LuaBinder.h"

#include <fmt/format.h>

#include "engine/EngineLoop.h"
#include "engine/device/Console.h"
#include "script/runtime/Binder.h"

namespace Orvan {
Routine LuaBinder::Bind() {
    constexpr std::size_t kFrames = 5;
    const double start = EngineTime::RealTime();
    const std::vector<Script::Binding>& all = Script::Binding::All();
    for (std::size_t i = 0, frame = 0; i < all.size(); ++i) {
        // With 10 bindings a new frame begins at i = 2, 4, 6 and 8, so each frame binds two.
        if (i * kFrames / all.size() > frame) {
            ++frame;
            co_await NextFrame();
        }
        all[i].bind(Script::Module::At(all[i].module));
    }
    Script::LinkClasses();
    Console::Info(fmt::format("Register lua type cost time: {}", EngineTime::RealTime() - start));
}

} // namespace Orvan
