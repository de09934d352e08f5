#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "core/Main.h"
#include "core/Settings.h"
#include "core/Singleton.h"
#include "core/Timer.h"
#include "engine/EngineLoop.h"

namespace Orvan {

// Waits at most this long for what must come, so that a fault ends the test instead of hanging it.
inline constexpr auto kPatience = std::chrono::seconds(60);

// An empty scene and a fresh kernel with the scripts "started"; at the end no singleton is left.
class KernelFixture : public testing::Test {
protected:
    void SetUp() override {
        EngineLoop::Reset();
        Settings::IsStarter = true;
        Main::OnLoad();
    }

    void TearDown() override {
        Settings::IsStarter = false;
        Gamer::Scene().Dispose();
        EngineLoop::Reset();
        Singletons::DisposeAll();
    }

    static void Tick(int frames = 1, float seconds = 1.0f / 32) {
        for (int i = 0; i < frames; ++i)
            Main::OnUpdate(seconds);
    }

    // Runs frames until it is so.
    template <class Condition> static void Await(Condition&& condition) {
        const auto end = std::chrono::steady_clock::now() + kPatience;
        while (!condition()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end);
            EngineLoop::Step(1.0f / 32);
            Tick();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    static CompTimer& Timers() { return *Gamer::Get<CompTimer>(); }
};

} // namespace Orvan
