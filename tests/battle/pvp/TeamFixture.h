/*
 * Runs team fights on the loaded tables and collects what the battle tells the scripts. SetUp puts
 * a fake in place of the notify function, which keeps the result of the fight and a list of its
 * events with their frames. Tests drive the fight through RunTo and read both.
 */
#pragma once

#include "core/modules/EventKeys.h"
#include "core/modules/FakeScripts.h"
#include "support/ConsoleLog.h"
#include "support/FakeLoader.h"
#include "support/Fight.h"
#include "support/KernelFixture.h"

namespace Orvan {

// Fights of five against five, and what the scripts hear of them.
class TeamFixture : public KernelFixture {
protected:
    struct Event {
        int frame, type;
        std::string argument;
        bool operator==(const Event&) const = default;
    };

    void SetUp() override {
        KernelFixture::SetUp();
        Fight::LoadTables();
        scripts.functions["Notify.CtrlCsToLua"] = FakeFunction([this](const ValueList& arguments) {
            const int key = arguments[0].Get<std::int32_t>();
            if (key == ConstCtrl::PVPBattleEnd) result = FromValue<int>(arguments[1]);
            if (key != ConstCtrl::PVPBattleEvent) return;
            const auto unit = arguments[2].AsShared<BattleEventUnit>();
            events.push_back({FromValue<int>(arguments[1]), unit->Type, unit->Argument});
        });
    }

    void TearDown() override {
        // The fight is cleared while the kernel is still there.
        pvp.Clear();
        KernelFixture::TearDown();
    }

    // Fails if the fight ends before the frame or has already passed it.
    void RunTo(int frame) {
        while (pvp.Now() < frame && !pvp.IsEnd())
            Tick();
        ASSERT_EQ(pvp.Now(), frame);
    }

    ConsoleLog log;
    FakeLoader loader;
    FakeScripts scripts;
    std::vector<Event> events;
    int result = 0;
    PVPController& pvp = PVPController::Instance();
};

} // namespace Orvan
