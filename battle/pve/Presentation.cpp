#include "base/Random.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "core/modules/EventKeys.h"

namespace Orvan {

namespace {

BattleProxy& State() {
    return BattleProxy::Instance();
}

// End points speak too.
AttributeEntity* SpeakerOf(int id) {
    if (AttributeEntity* entity = State().Datas.GetEntity(id)) return entity;
    for (const auto& point : State().Datas.EndPointsMgr.EndPointList)
        if (point && point->ID() == id) return point.get();
    return nullptr;
}

} // namespace

Vec3 BattleController::GetPoint(const AttributeBase* en, int point) const {
    const auto* entity = As<AttributeEntity>(en);
    if (!entity) return {};
    if (!entity->IsFinishRender || entity->Category == eEntityCategory::Affect) return entity->PosCurrent();
    return IBattleViews::Get().GetPoint(static_cast<eHangingPoint::Key>(point), *entity);
}

void BattleController::GenBubble(const BubbleUnit& bubble, bool isDeadDisappear, int id) {
    if (IsEntityHasBubble(id)) return;
    const bool isSecondKind = !bubble.otherPath.empty();
    const BattleBubbleData data{.Txt = bubble.text,
                                .Duration = static_cast<float>(bubble.duration),
                                .Target = SpeakerOf(id),
                                .IsDeadDisappear = isDeadDisappear,
                                .Icon = isSecondKind ? "Maopao_4" : bubble.icon,
                                .ScaleX = bubble.scaleX,
                                .OffsetX = bubble.offsetX,
                                .OffsetY = bubble.offsetY,
                                .PosXText = bubble.poxXText,
                                .PosYText = bubble.poxYText,
                                .WidthText = bubble.widthText,
                                .ForcePos = {},
                                .IsSecondKind = isSecondKind};
    if (const int item = IBattleViews::Get().ShowBubble(data)) _dictID2ComBubble.Set(id, item);
}

void BattleController::GenBubbleCSByData(const BubbleUnit& bubbleUnit, int entityId, bool isNeedDelay) {
    if (State().IsGuaji()) return;
    const auto show = [this, bubbleUnit, entityId] {
        if (SpeakerOf(entityId)) GenBubble(bubbleUnit, true, entityId);
    };
    if (bubbleUnit.delay <= 0 || !isNeedDelay) return show();
    BattleModel::Instance().RunFrame(UtilBattle::GetFrameByTime(static_cast<float>(bubbleUnit.delay)), show);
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

void BattleController::ClearSetFire() {
    State().Datas.FireId = State().Datas.FocusID = -1;
    View(ConstView::BattleClearSetFire);
    Facade::DispatchLuaView(ConstView::BattleClearSetFire);
    IBattleViews::Get().RefreshFireEffect();
}

void BattleController::UpdateShadow(AttributeEntity& en) {
    if (!en.IsDeleteFun() && en.IsFinishRender) IBattleViews::Get().UpdateShadow(en);
}

void BattleController::AddBuffForEnemy(AttributeEnemy& enemy) {
    for (const int id : State().ListBuffForEnemy)
        BuffMgr::AddBuff(id, enemy, enemy, nullptr, State().Datas);
}

} // namespace Orvan
