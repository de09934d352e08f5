/*
 * Gives tests a small battle with fixed settings and lets them run it frame by frame. SetUp fills
 * the configuration, puts a recorder in place of the scripts' Notify.CtrlCsToLua and empties the
 * one PVPController that all tests share; TearDown empties it again. A test adds heroes, starts
 * pvp, calls RunTo and then looks at the entities or at messages.
 */
#pragma once

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "core/modules/EventKeys.h"
#include "core/modules/FakeScripts.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "support/FakeLoader.h"
#include "support/KernelFixture.h"
#include "support/UseRows.h"

namespace Orvan {

// A battle that nobody watches, on a board of 25 by 25 cells, with stations at x = -10 and 10. Heroes come in
// over 40 frames.
class PVPFixture : public KernelFixture {
protected:
    using Message = std::pair<int, ValueList>; // the frame, and what came after the event's key

    void SetUp() override {
        KernelFixture::SetUp();
        // At 30 logic frames a second, MOVE_FORWARD_TIME makes 40 frames and a speed of 3 makes
        // 0.1 units a frame, so a hero walks in from x = -10 to -6. Tests count on such frames and
        // places, so a change here shifts them.
        loader.texts["Config/ConfigOther.txt"] = R"({"PVP_MAP_MAX_X":25,"PVP_MAP_MAX_Y":25,
            "ENERGY_RECOVER_FRAMES":4,"NoTargetEndHalfPauseDelay":3,"MOVE_FORWARD_TIME":1.3333334,
            "PVP_BULLET_MOVE_SEED_FACTOR":1,"PVPEndFrame":5,"PVPDelayCaptureStartSkillEffect":0,
            "PVPEntranceMoveSpeedRateInit":1,"PVPEntranceMoveSpeedRateAdd":0,"BuffIconDelay":0,"CLONE_MOVE_FORWARD_TIME":0,
            "PVP_ATK_SPEED_MIN":0.1,"PVP_ATK_SPEED_MAX":10,"PVP_MOVE_SPEED":[3,3,3,3,3],
            "PVPPosData_SearchRange":[8,8,8,8,8],
            "PVP_POS_DATA":{"pos_0_atk":[-10,0,0],"pos_1_atk":[-10,0,8],"pos_2_atk":[-10,0,-8],
                            "pos_0_def":[10,0,0],"pos_1_def":[10,0,8],"pos_2_def":[10,0,-8]}})";
        Config::ConfigMgr::Add(std::make_unique<Config::ConfigOther>());
        UseRows<Config::ConfigCfgEffect>("{1:{}}");
        UseRows<Config::ConfigCfgEffectTime>("{1:{}}");
        scripts.functions["Notify.CtrlCsToLua"] = FakeFunction([this](const ValueList& arguments) {
            messages[arguments.front().Get<std::int32_t>()].emplace_back(
                pvp.Now(), ValueList(arguments.begin() + 1, arguments.end()));
        });
        pvp.Clear();
        pvp.SetMaxTime(30000);
    }

    void TearDown() override {
        pvp.Clear();
        KernelFixture::TearDown();
    }

    // Gives the new hero's id, or 0 if station, side or type is out of range. The maximum of HP
    // stays 100 whatever hp says.
    int AddHero(int station, eBattleSide side, ePVPEntityType type = ePVPEntityType::Role, int hp = 100) {
        return PVPRoster::AddGenerals(station, static_cast<int>(side), 10, 0, 0, 0, 0, 0, hp, 100, 0, 1,
                                      static_cast<int>(type), 1, 1);
    }

    int AddReserve(int station, eBattleSide side) {
        return PVPRoster::AddReserveRole(station, static_cast<int>(side), 10, 0, 0, 0, 0, 0, 100, 100, 0, 1,
                                         3, 1, 1, 0, 0);
    }

    PVPEntity& Entity(int id) { return *pvp.GetAttrByID(id); }
    // Far more than the 100 HP a hero can hold by itself, so one call is enough.
    void Kill(int id) { Entity(id).AddHp(-1000, nullptr, false); }

    // Runs up to the logic frame.
    void RunTo(int frame) {
        // After a fatal failure further calls do nothing, so a test doesn't run on. One tick may
        // run several frames at higher speed and pass the frame asked for.
        while (pvp.Now() < frame && !testing::Test::HasFatalFailure()) {
            Tick();
            // An ended battle whose clock is back at 0 would never reach the frame, and the loop
            // would not end.
            ASSERT_FALSE(pvp.IsEnd() && pvp.Now() == 0) << "the battle is over before frame " << frame;
        }
    }

    TextLoader loader;
    FakeScripts scripts;
    std::map<int, std::vector<Message>> messages; // commands to the scripts, by event
    PVPController& pvp = PVPController::Instance();
};

} // namespace Orvan
