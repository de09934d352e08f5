// What each recorded event does when its frame has come.

#include "base/Text.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "core/log/Logger.h"
#include "core/util/UtilObject.h"

namespace Orvan {

ORVAN_DEFINE(BattleEventUnit)

namespace {

// `Argument` holds the id of the hero who casts. The event goes through the same steps in a live
// fight and in a replay; only the mask depends on rendering.
class CastAtkActiveSkill final : public BattleEventUnit {
    void Run(PVPDatas& datas) override {
        PVPEntity* hero = datas.GetRole(UtilObject::ToInt(Argument));
        // No cast follows on this path, so the half-pause lock is released right here.
        if (!hero || !hero->SkillData()) return PVPHalfPauseMgr::ReleaseLock();
        // Zeroed before the cast, so that a value left by an earlier cast does not carry over into
        // this one.
        hero->SetIntData(eAttribute::HurtFrameFromActiveSkill, 0);
        PVPSkillBase* skill = hero->ActiveSkill();
        if (skill) skill->SetNow(*hero); // like the request, which a replay lacks: the cast may fail
        PVPHalfPauseMgr::CastSkillWithHalfPauseCheck(*hero, skill, datas);
        // Asked after the cast, because the cast decides whether the hero is pausing.
        const bool isPausing = PVPHalfPauseMgr::IsEntityHalfPausing(hero); // or nothing would end the mask
        if (PVPController::IsRender && isPausing) PVPHalfPauseMgr::AddMask(hero->ID());
    }
};

// For display only: without rendering the hero is not even looked up, and the fight itself is not
// touched.
class ShowAtkSkillInfo final : public BattleEventUnit {
    void Run(PVPDatas& datas) override {
        const PVPEntity* hero =
            PVPController::IsRender ? datas.GetRole(UtilObject::ToInt(Argument)) : nullptr;
        if (!hero) return;
        PVPNotices::ToView(ConstView::OnPVPCastActiveSkill, hero->ID(), hero->ConfigId,
                           static_cast<int>(hero->Side()));
    }
};

class CastArtifactSkill final : public BattleEventUnit {
    void Run(PVPDatas&) override { PVPCasting::CastArtifactSkill(UtilObject::ToInt(Argument)); }
};

// Side, skill and the point in 1/10000, joined by "_".
class CastElfSkill final : public BattleEventUnit {
    void Run(PVPDatas& datas) override {
        constexpr std::size_t kParts = 5;
        std::vector<int> parts;
        for (const std::string& part : Split(Argument, '_'))
            parts.push_back(UtilObject::ToInt(part));
        // Fewer than five parts are logged and dropped, which keeps the indexes 0 to 4 below
        // valid. Further parts are ignored.
        if (parts.size() < kParts) return Logger::LogError("error elf skill event " + Argument);
        PVPElf* elf = datas.GetElf(static_cast<eBattleSide>(parts[0]));
        if (!elf) return;
        // With "1_205_15000_0_-25000" the side is 1, the skill 205 and the point (1.5, 0, -2.5).
        const auto value = [&parts](std::size_t at) { return static_cast<float>(parts[at]) * 0.0001f; };
        // The elf is placed first, so that the cast starts from the recorded point.
        elf->SetPos({value(2), value(3), value(4)});
        elf->TryCastSkill(parts[1], datas);
    }
};

} // namespace

// A new event type needs a case here as well as its class. The lady and hero skill types, 1 to 4,
// have none and end in null, which `AddBattleEvent` logs and passes on to its caller.
PVPBattleRecordMgr::Unit PVPBattleRecordMgr::CreateEvent(ePVPBattleEvent ev) {
    switch (ev) {
    case ePVPBattleEvent::CastAtkActiveSkill:
        return std::make_shared<CastAtkActiveSkill>();
    case ePVPBattleEvent::ShowAtkSkillInfo:
        return std::make_shared<ShowAtkSkillInfo>();
    case ePVPBattleEvent::CastArtifactSkill:
        return std::make_shared<CastArtifactSkill>();
    case ePVPBattleEvent::CastElfSkill:
        return std::make_shared<CastElfSkill>();
    default:
        return nullptr;
    }
}

} // namespace Orvan
