#include "battle/pvp/PVPController.h"

#include <set>

#include "battle/pvp/PVPBattleLog.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/HeroSkillRecord.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/ComBuff.h"
#include "core/log/Guard.h"
#include "core/log/Logger.h"
#include "core/modules/ConstApp.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "engine/EngineTime.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPController)

namespace {

void LogBattle(std::string_view text, int frame) {
    if (ConstPVP::LOGBattle) UtilBattle::Log(std::string(text) + ToText(frame), eLogType::PVP);
}

} // namespace

PVPDatas& HeroFight() {
    return PVPController::Instance().DatasInstance;
}

PVPController::PVPController() {
    DatasInstance.HeroDelayList.Callback = [](AttributeBase& entity, int) {
        return PVPRoster::HandleAddHero(static_cast<PVPEntity&>(entity));
    };
    DatasInstance.OtherDelayList.Callback = [](AttributeBase& entity, int) {
        return PVPRoster::HandleAddOther(static_cast<PVPEntity&>(entity));
    };
}

void PVPController::SetRndSeed(int seed) {
    DatasInstance.Seed = seed;
    PVPRndUtil::InitSeed(seed);
}

void PVPController::Start(bool isWatch) {
    const Config::ConfigOther& other = Config::ConfigMgr::GetOtherConfig();
    DatasInstance.SetMapSize(other.GetInt("PVP_MAP_MAX_X"), other.GetInt("PVP_MAP_MAX_Y"));
    UtilBattle::BattleStartNow = EngineTime::Now();
    ENERGY_RECOVER_FRAMES = GetFrameByTime(other.GetFloat("ENERGY_RECOVER_FRAMES"));
    NoTargetEndHalfPauseDelay = GetFrameByTime(other.GetFloat("NoTargetEndHalfPauseDelay"));
    EntranceFrame = GetFrameByTime(other.GetFloat("MOVE_FORWARD_TIME"));
    ConstApp::PVP_BULLET_MOVE_FACTOR = other.GetFloat("PVP_BULLET_MOVE_SEED_FACTOR");
    DatasInstance.EndTime = other.GetInt("PVPEndFrame");
    DatasInstance.IsWatchMode = isWatch;
    IsRender = true;
    mIsSkipping = false;
    DatasInstance.Status = BattleStatus::None;
    BattleModel::Instance().SetBattleType(BattleType::PVP);
    IBattle::Running = &mHeroBattle;
    DatasInstance.Start();
    PVPDamageUtil::Instance().Reset();
    PVPSkillMgr::Clear();
    HeroSkillRecord.Clear();
    PVPRenderCtrl::Instance().Init();
    if (ConstPVP::LOGBattle) PVPBattleLog::LogSetUp(DatasInstance);
    RealStart();
}

void PVPController::RealStart() {
    DatasInstance.mPauseCount = 1;
    DatasInstance.Status = BattleStatus::BattleRunning;
    Resume();
    PVPNotices::ToView(ConstView::OnPVPRealStart);
    const float delay = Config::ConfigMgr::GetOtherConfig().GetFloat("PVPDelayCaptureStartSkillEffect");
    if (delay > 0) {
        BattleModel::Instance().RunFrame(GetFrameByTime(delay),
                                         [this](const Value&) { CaptureStartSkillEffect(); });
    }
}

void PVPController::Clear() {
    if (mIsInFrame) {
        Logger::LogError("Clear in the middle of a frame: the battle goes when the frame is over");
        mIsClearAsked = true;
        return;
    }
    EndClear();
    DatasInstance.Clear();
    mStartSkillCount.Clear();
    IsRender = true; // what is set up next can be seen, also after a skipped battle
}

void PVPController::Pause() {
    LogBattle("【Pause】 frame ", Now());
    RemoveTimer();
    DatasInstance.Pause();
}

void PVPController::Resume() {
    LogBattle("【Resume】 frame ", Now());
    DatasInstance.Resume();
    if (DatasInstance.mPauseCount <= 0 && (IsRender || mIsSkipping)) StartTimer();
}

void PVPController::StartTimer() {
    RemoveTimer();
    DatasInstance.mTimer = DatasInstance.mComTimer.EveryFrame(
        1, [this](const Value&) { mIsSkipping ? UpdateSkip() : Update(); });
}

void PVPController::RemoveTimer() {
    if (DatasInstance.mTimer == 0) return;
    DatasInstance.mComTimer.RemoveFrame(DatasInstance.mTimer);
    DatasInstance.mTimer = 0;
}

void PVPController::Update() {
    try {
        const int frames =
            DatasInstance.JumpFrame > Now() ? PVPDatas::JumpSpeed : BattleModel::Instance().BattleSpeed;
        for (int i = 0; i < frames; ++i)
            UpdateState();
        PVPRenderCtrl::Instance().UpdateRender(DatasInstance);
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
    }
}

bool PVPController::Skip() {
    DatasInstance.AutoFight = true;
    if (!IsRender || IsEnd()) return false;
    IsRender = false;
    mIsSkipping = true;
    mFailures = 0;
    DatasInstance.ClearPause();
    StartTimer();
    return true;
}

// Runs the battle on for a second at most, so that the application stays awake.
void PVPController::UpdateSkip() {
    constexpr double kSlice = 1.0;
    constexpr int kMaxFailures = 100; // in a row, of a battle that cannot go on
    const double start = EngineTime::RealTime();
    while (mIsSkipping && DatasInstance.mPauseCount <= 0 && EngineTime::RealTime() - start <= kSlice) {
        try {
            UpdateState();
            mFailures = 0;
        } catch (const std::exception& failure) {
            Logger::LogException(failure);
            if (++mFailures < kMaxFailures) continue;
            DatasInstance.Result = eBattleResult::Fail;
            ShowResult();
        }
    }
}

void PVPController::SkipFinalCam() {
    PVPRenderCtrl::Instance().ClearCamRes();
    BattleModel::Instance().ResumePlay();
    Skip();
}

void PVPController::RestartEntryCamera(bool isStartPVPWhenFinish) {
    PVPRenderCtrl::Instance().RestartEntryCamera(isStartPVPWhenFinish);
}

void PVPController::PauseAllRender(bool isPause) {
    if (IsRender) PVPRenderCtrl::Instance().PauseAllRender(isPause);
}

void PVPController::AddSpeed() {
    int& speed = BattleModel::Instance().BattleSpeed;
    speed = std::min(speed + 1, BattleModel::FastestBattle);
}

void PVPController::DelSpeed() {
    int& speed = BattleModel::Instance().BattleSpeed;
    speed = std::max(speed, 2) - 1;
}

bool PVPController::IsAnyHalfPausing() const {
    return PVPHalfPauseMgr::IsAnyHalfPausingNow();
}

bool PVPController::IsStopAnimation(const PVPEntity& entity) const {
    return entity.IsStopAnimation() || DatasInstance.IsPauseNow();
}

void PVPController::UpdateState() {
    switch (DatasInstance.Status) {
    case BattleStatus::None:
        break;
    case BattleStatus::BattleRunning:
        UpdateLogic();
        if (!IsEnd()) CheckIsEnd();
        break;
    case BattleStatus::BattleEnd:
        if (--DatasInstance.EndTime > 0) {
            UpdateLogic();
        } else {
            DatasInstance.Status = BattleStatus::BattleShowResult;
        }
        break;
    case BattleStatus::BattleShowResult:
        ShowResult();
        break;
    }
}

// A script that hears of the fight may want to clear it, but entities must outlast their own step.
class PVPController::Frame {
public:
    explicit Frame(PVPController& controller) : mController(controller) {
        mStep.emplace(controller.mHeroBattle);
        mController.mIsInFrame = true;
    }
    ~Frame() {
        mStep.reset();
        mController.mIsInFrame = false;
        if (std::exchange(mController.mIsClearAsked, false)) RunGuarded([this] { mController.Clear(); });
    }
    Frame(const Frame&) = delete;
    Frame& operator=(const Frame&) = delete;

private:
    PVPController& mController;
    std::optional<IBattle::Step> mStep;
};

void PVPController::UpdateLogic() {
    if (DatasInstance.IsPauseNow()) return;
    UtilBattle::LogDebug("[updatelogic] frame ", Now(), " DatasInstance.RemainingBattleFrame  ",
                         DatasInstance.RemainingBattleFrame());
    const Frame frame(*this);
    DatasInstance.UpdateLogic();
    const bool isDecided = DatasInstance.FinalAttackAtkEntity &&
                           (IsBeaten(eBattleSide::Attack) || IsBeaten(eBattleSide::Defense));
    if (!isDecided) {
        DatasInstance.ClearFinalDamage(); // others have come in
        PVPCasting::CheckAutoCastSkill();
    }
    PVPRoster::CheckAddDelayLogic();
    PVPRoster::CheckDeleteLogic();
    BattleModel::Instance().Execute();
}

bool PVPController::CheckIsEnd() {
    PVPDatas& datas = DatasInstance;
    datas.Result = eBattleResult::Null;
    if (datas.RemainingBattleFrame() <= 0) {
        const bool isHeld = datas.GetRealPartnerCount(datas.DefenseGenerals, true) >= 1;
        datas.Result = isHeld ? eBattleResult::Fail : eBattleResult::Win;
    } else {
        if (datas.HeroDelayList.Count() > 0) return false;
        if (datas.IsAllAttackSideDead()) {
            datas.Result = eBattleResult::Fail;
        } else if (datas.IsAllDefenseSideDead()) {
            datas.Result = eBattleResult::Win;
        } else {
            const bool isLast = IsRender && datas.GetRealPartnerCount(datas.AttackGenerals, true) == 1;
            if (isLast) PVPRenderCtrl::Instance().ShowRedUIItem();
            return false;
        }
    }
    datas.Status = BattleStatus::BattleEnd;
    return true;
}

void PVPController::ShowResult() {
    BattleModel::Instance().ResumePlay();
    PVPRenderCtrl::Instance().ClearCamRes();
    const auto result = static_cast<int>(DatasInstance.Result);
    DatasInstance.Status = BattleStatus::None;
    PVPNotices::ToCtrl(ConstCtrl::PVPBattleEnd, result);
    if (IsEnd()) End(); // the scripts may have started the next one
}

void PVPController::End() {
    if (ConstPVP::LOGBattle) PVPBattleLog::LogStatistics();
    Pause();
    EndClear();
}

void PVPController::EndClear() {
    DatasInstance.Status = BattleStatus::None;
    RemoveTimer();
    mIsSkipping = false;
    IsActiveSkilling = false;
    DatasInstance.JumpFrame = 0;
    PVPSkillMgr::Clear();
    DatasInstance.mPauseCount = 1;
    if (!ITowerBattle::IsLevelOn()) {
        BattleModel& clock = BattleModel::Instance();
        clock.Clear();
        clock.ResumePlay();
        clock.BattleSpeed = 1;
    }
    FocusMgr::Clear();
    if (IBattle::Running == &mHeroBattle) IBattle::Running = nullptr;
    PVPRenderCtrl::Instance().Clear();
}

PVPBattleRecordMgr::Unit PVPController::CastEvent(ePVPBattleEvent e, std::string arg) {
    return DatasInstance.Record.AddBattleEvent(Now() + 1, e, std::move(arg));
}

void PVPController::AddBattleEvent(int frame, int eventType, std::string arg) {
    DatasInstance.Record.AddBattleEvent(frame, static_cast<ePVPBattleEvent>(eventType), std::move(arg));
}

void PVPController::ExcuteEvent(const PVPBattleRecordMgr::Unit& unit, PVPDatas& datas) {
    if (IsEnd()) return;
    RunGuarded([&] { unit->Run(datas); }); // its argument may be anything
    PVPNotices::ToCtrl(ConstCtrl::PVPBattleEvent, Now(), unit);
}

bool PVPController::CheckIsLastDead(PVPEntity& attack, const PVPEntity& defenseDead) {
    const bool isOnField = DatasInstance.Partners(defenseDead).Contains(defenseDead.ID());
    if (!isOnField || !IsBeaten(defenseDead.Side())) return false;
    if (!DatasInstance.FinalAttackAtkEntity) DatasInstance.RecordFinalDamage(attack);
    return true;
}

bool PVPController::IsBeaten(eBattleSide side) const {
    return GetUndeadCount(DatasInstance.Heroes(side)) == 0 && DatasInstance.GetReserveCount(side) == 0;
}

int PVPController::GetUndeadCount(const PVPHeroes& heroes) {
    int count = 0;
    for (const auto& [id, hero] : heroes)
        count += hero->Hp() > 0;
    return count;
}

void PVPController::CaptureStartSkillEffect() {
    mStartSkillCount.Clear();
    const ValueList* effects = Config::ConfigMgr::GetOtherConfig().GetArray("PVPStartSkillEffect");
    for (const PVPHeroes* heroes : {&DatasInstance.AttackGenerals, &DatasInstance.DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes) {
            std::set<int> skills;
            for (const Buff* buff : hero->GetBuff()->ExcutingBuffList) {
                const auto* skill = As<PVPSkillBase>(buff->SourceSkill.get());
                if (!skill || !skill->IsStartSkillWithEffect || !skill->SourceEntity) continue;
                if (skill->SourceEntity->Side() == hero->Side()) skills.insert(skill->SkillConfigId);
            }
            if (skills.empty()) continue;
            if (effects && effects->size() >= skills.size()) {
                const int effect = FromValue<int>((*effects)[skills.size() - 1]);
                PVPEffects::CreateBattleEffectByCfgID(effect, hero, hero, hero->Position());
            }
            mStartSkillCount.Set(id, static_cast<int>(skills.size()));
        }
    }
    PVPNotices::ToView(ConstView::OnCaptureStartSkillEffect);
}

} // namespace Orvan
