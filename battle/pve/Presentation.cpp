#include "base/Random.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/entities/AttributeBullet.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/BattleScreen.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "core/Timer.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"

namespace Orvan {

namespace {

// End points speak too.
AttributeEntity* SpeakerOf(int id) {
    if (AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id)) return entity;
    for (const auto& point : BattleProxy::Instance().Datas.EndPointsMgr.EndPointList)
        if (point && point->ID() == id) return point.get();
    return nullptr;
}

BattleBubbleData LookOf(const BubbleUnit& bubble) {
    const bool isSecondKind = !bubble.otherPath.empty();
    return {.Txt = bubble.text,
            .Duration = bubble.duration,
            .Target = {},
            .IsDeadDisappear = false,
            .Icon = isSecondKind ? "Maopao_4" : bubble.icon,
            .ScaleX = bubble.scaleX,
            .OffsetX = bubble.offsetX,
            .OffsetY = bubble.offsetY,
            .PosXText = bubble.poxXText,
            .PosYText = bubble.poxYText,
            .WidthText = bubble.widthText,
            .ForcePos = {},
            .IsSecondKind = isSecondKind,
            .TargetTS = {}};
}

// At the far edge of the field, bubbles are of the second kind.
BubbleUnit FitToPlace(BubbleUnit bubble, const AttributeEntity& entity) {
    constexpr float kFarEdge = 15;
    if (entity.PosCurrent().z > kFarEdge) bubble.otherPath = "far";
    return bubble;
}

// Runs it after so many seconds of battle time; at once for none.
void After(int seconds, std::function<void()> action) {
    if (seconds <= 0) return action();
    BattleModel::Instance().RunFrame(UtilBattle::GetFrameByTime(static_cast<float>(seconds)),
                                     std::move(action));
}

// One of the towers that pass, at random; null when none does.
template <class Test> AttributeTower* PickTower(Test&& test) {
    std::vector<AttributeTower*> candidates;
    BattleProxy::Instance().Datas.Towers.ForEach([&](AttributeTower& tower) {
        if (test(tower)) candidates.push_back(&tower);
    });
    if (candidates.empty()) return nullptr;
    return At(candidates, Random::Global().Range(0, static_cast<int>(candidates.size())));
}

} // namespace

Vec3 BattleController::GetPoint(const AttributeBase* en, int point) const {
    const auto* entity = As<AttributeEntity>(en);
    if (!entity) return {};
    if (!entity->IsFinishRender || entity->Category == eEntityCategory::Affect) return entity->PosCurrent();
    return IBattleViews::Get().GetPoint(static_cast<eHangingPoint::Key>(point), *entity);
}

// Bubbles

std::shared_ptr<BubbleData> BattleController::GetBubbleData() const {
    return std::make_shared<BubbleData>();
}

BubbleUnit BattleController::GetBubbleDataUnit() const {
    return {};
}

void BattleController::GenBubble(const BubbleUnit& bubble, bool isDeadDisappear, int id) {
    if (IsEntityHasBubble(id)) return;
    BattleBubbleData data = LookOf(bubble);
    data.Target = SpeakerOf(id);
    data.IsDeadDisappear = isDeadDisappear;
    if (const int item = IBattleViews::Get().ShowBubble(data)) _dictID2ComBubble.Set(id, item);
}

void BattleController::GenBubbleInPos(const BubbleUnit& bubble, const Vec3& scenePos) {
    BattleBubbleData data = LookOf(bubble);
    data.ForcePos = scenePos;
    IBattleViews::Get().ShowBubble(data);
}

void BattleController::GenBubbleCSByData(const BubbleUnit& bubbleUnit, int entityId, bool isNeedDelay) {
    if (BattleProxy::Instance().IsGuaji()) return;
    After(isNeedDelay ? bubbleUnit.delay : 0, [this, bubbleUnit, entityId] {
        if (SpeakerOf(entityId)) GenBubble(bubbleUnit, true, entityId);
    });
}

void BattleController::GenBubbleCSOnTowerByEntityId(const BubbleUnit& bubbleUnit, int entityId) {
    After(bubbleUnit.delay, [this, bubbleUnit, entityId] {
        if (const AttributeEntity* tower = BattleProxy::Instance().Datas.GetEntity(entityId))
            GenBubble(FitToPlace(bubbleUnit, *tower), true, entityId);
    });
}

void BattleController::SetTowerRndBubbles(const BubbleData* bubbleData) {
    if (!bubbleData) return;
    for (const BubbleUnit& unit : bubbleData->BubbleUnits) {
        After(unit.delay, [this, unit] {
            const AttributeTower* tower = PickTower([&unit](const AttributeTower& candidate) {
                const float x = candidate.PosCurrent().x;
                return unit.scaleX < 0 ? x >= 0 : x <= 0;
            });
            if (tower) GenBubble(FitToPlace(unit, *tower), true, tower->ID());
        });
    }
}

void BattleController::AddEndPointBubbleEvent(const BubbleData* bubbles) {
    BattleProxy::Instance().Datas.EndPointsMgr.AddBubbleEvent(bubbles);
}

void BattleController::ClearBubbleByID(int id) {
    const int* item = _dictID2ComBubble.Find(id);
    if (!item) return;
    IBattleViews::Get().CloseItem(*item);
    _dictID2ComBubble.Remove(id);
}

void BattleController::ClearBubbleByBubble(int bubble) {
    for (const auto& [id, item] : _dictID2ComBubble) {
        if (item != bubble) continue;
        const int entityId = id;
        _dictID2ComBubble.Remove(entityId);
        return;
    }
}

void BattleController::GenTowerKillBubble(int atkId) {
    if (!listBubble || listBubble->BubbleUnits.empty()) return;
    const int index = Random::Global().Range(0, static_cast<int>(listBubble->BubbleUnits.size()));
    GenBubbleCSByData(At(listBubble->BubbleUnits, index), atkId, true);
}

// The monster that towers prefer

void BattleController::OnSetFire(AttributeEntity& entity) {
    if (entity.IsDead()) return;
    BattleDatas& datas = BattleProxy::Instance().Datas;
    const int id = entity.ID();
    if (datas.IsSetedFocusID() && datas.FocusID == id) return ClearSetFire();
    if (BattleProxy::Instance().IsCanSetFire) datas.SetFireId(id);
    datas.FocusID = id;
    View(ConstView::BattleSetFire, id);
    Facade::DispatchLuaView(ConstView::BattleSetFire, id);
    IBattleViews::Get().RefreshFireEffect();
}

void BattleController::ClearSetFire() {
    BattleProxy::Instance().Datas.FireId = BattleProxy::Instance().Datas.FocusID = -1;
    View(ConstView::BattleClearSetFire);
    Facade::DispatchLuaView(ConstView::BattleClearSetFire);
    IBattleViews::Get().RefreshFireEffect();
}

void BattleController::UpdateShadow(AttributeEntity& en) {
    if (!en.IsDeleteFun() && en.IsFinishRender) IBattleViews::Get().UpdateShadow(en);
}

void BattleController::ShowRange(AttributeTower* tower) {
    View(ConstView::ShowTowerRange, tower);
}

void BattleController::SetColorAutoRestore(AttributeEntity& def) {
    if (!def.IsDeleteFun()) IBattleViews::Get().SetColorAutoRestore(def);
}

void BattleController::SetTweening(AttributeBullet& bullet, bool enable) {
    IBattleViews::Get().SetTweenActive(bullet, enable);
}

void BattleController::PlayCamShake(int shakeId, float delayTime) {
    if (!BattleProxy::Instance().IsGuaji()) UtilBattle::PlayCamShake(shakeId, delayTime);
}

void BattleController::DelayShakeCamera(float time, float x, float z, float delay,
                                        const AnimationCurve& curve) {
    if (!BattleProxy::Instance().IsGuaji()) UtilBattle::DelayShakeCamera(time, x, z, delay, curve);
}

void BattleController::FlyEffectByID(int id, const std::string& path, const Value& target) {
    const AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id);
    if (!entity) return Logger::LogError("monster id null");
    IBattleViews::Get().FlyEffect(path, entity->PosCurrent(), target);
}

void BattleController::ShowRandomBoxTip(int id, const std::string& resPath) {
    constexpr float kSeconds = 2;
    if (const AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id))
        BattleScreen::Instance().ShowEffect(resPath, entity->TopPoint(), kSeconds);
}

void BattleController::OnAddAsset(int assetCount, const Vec3& posScene) {
    constexpr float kSecondsUntilDrop = 0.5f, kHeight = 1.5f;
    if (assetCount <= 0) return;
    Facade::DispatchLuaCtrl(ConstCtrl::BattleAddAsset, assetCount);
    const auto drop = [place = Vec3{posScene.x, kHeight, posScene.z}](const Value&) {
        IBattleViews::Get().DropItem(place);
    };
    BattleProxy::Instance().AddInBattleTimer(Gamer::Get<CompTimer>()->RunTime(kSecondsUntilDrop, drop));
}

// What the scripts ask

AttributeTower* BattleController::GetRandomTowerData() const {
    return PickTower([](const AttributeTower&) { return true; });
}

int BattleController::GetBrushMonsterNum() const {
    return GetCurUndeadMonsterNum() + BattleProxy::Instance().Datas.EnemyQueue.Count();
}

int BattleController::GetCurUndeadMonsterNum() const {
    int count = 0;
    BattleProxy::Instance().Datas.Attacks.ForEach([&count](const AttributeEntity& entity) {
        const auto* monster = AsKind<AttributeEnemy>(&entity);
        if (monster && !monster->IsStateDead()) ++count;
    });
    return count;
}

void BattleController::AddBuffForEnemy(AttributeEnemy& enemy) {
    for (const int id : BattleProxy::Instance().ListBuffForEnemy)
        BuffMgr::AddBuff(id, enemy, enemy, nullptr, BattleProxy::Instance().Datas);
}

} // namespace Orvan
