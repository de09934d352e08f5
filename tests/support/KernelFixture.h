#pragma once

#include <gtest/gtest.h>

#include "core/Main.h"
#include "core/Settings.h"
#include "core/Timer.h"
#include "engine/EngineLoop.h"

namespace Orvan {

// An empty scene and a fresh kernel with the scripts "started"; the kernel is disposed at the end.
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
    }

    static void Tick(int frames = 1, float seconds = 1.0f / 32) {
        for (int i = 0; i < frames; ++i)
            Main::OnUpdate(seconds);
    }

    static CompTimer& Timers() { return *Gamer::Get<CompTimer>(); }
};

} // namespace Orvan
