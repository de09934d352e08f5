/*
 * Puts speech bubbles on the battle view and remembers which view item hangs over which entity.
 * Delayed requests wait in battle time through After and look their speaker or tower up again when
 * the wait ends, then meet in GenBubble, which drops a request for an entity that already has a
 * bubble. The shared map sShown must follow the view: an entry blocks new bubbles for its entity
 * until one of the clearing methods or Forget removes it.
 */
#include "battle/pve/Bubbles.h"

#include "base/Random.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

ORVAN_DEFINE(BubbleData)
ORVAN_DEFINE(BubbleUnit)

namespace {

// Entity id to view item. An item of 0 is not stored, as it means that the view showed nothing.
SlotMap<int, int> sShown;                // the bubble item over each entity
std::shared_ptr<BubbleData> sTowerKills; // over towers that kill

// End points speak too.
AttributeEntity* SpeakerOf(int id) {
    if (AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id)) return entity;
    for (const auto& point : BattleProxy::Instance().Datas.EndPointsMgr.EndPointList)
        if (point && point->ID() == id) return point.get();
    return nullptr;
}

// Any non-empty otherPath selects the second kind and replaces the unit's icon; the text itself is
// not used. Target and ForcePos stay empty here for the caller to fill in.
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
    // The test is strict: an entity at z = 15 keeps its bubble as it is, one at 15.1 gets the
    // second kind. The unit came in by value, so the caller's data is unchanged.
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

} // namespace

void SpeechBubbles::GenBubble(const BubbleUnit& bubble, bool isDeadDisappear, int id) {
    if (IsEntityHasBubble(id)) return;
    BattleBubbleData data = LookOf(bubble);
    data.Target = SpeakerOf(id);
    data.IsDeadDisappear = isDeadDisappear;
    if (const int item = IBattleViews::Get().ShowBubble(data)) sShown.Set(id, item);
}

void SpeechBubbles::GenBubbleInPos(const BubbleUnit& bubble, const Vec3& scenePos) {
    BattleBubbleData data = LookOf(bubble);
    data.ForcePos = scenePos;
    IBattleViews::Get().ShowBubble(data);
}

void SpeechBubbles::GenBubbleCSByData(const BubbleUnit& bubbleUnit, int entityId, bool isNeedDelay) {
    if (BattleProxy::Instance().IsGuaji()) return;
    // The lambda copies the unit and keeps the id, not a pointer, because the speaker may be gone
    // when the delay ends; then nothing is shown.
    After(isNeedDelay ? bubbleUnit.delay : 0, [bubbleUnit, entityId] {
        if (SpeakerOf(entityId)) GenBubble(bubbleUnit, true, entityId);
    });
}

void SpeechBubbles::GenBubbleCSOnTowerByEntityId(const BubbleUnit& bubbleUnit, int entityId) {
    After(bubbleUnit.delay, [bubbleUnit, entityId] {
        if (const AttributeEntity* tower = BattleProxy::Instance().Datas.GetEntity(entityId))
            GenBubble(FitToPlace(bubbleUnit, *tower), true, entityId);
    });
}

void SpeechBubbles::SetTowerRndBubbles(const BubbleData* bubbleData) {
    if (!bubbleData) return;
    for (const BubbleUnit& unit : bubbleData->BubbleUnits) {
        After(unit.delay, [unit] {
            const AttributeTower* tower =
                BattleProxy::Instance().Datas.PickTower([&unit](const AttributeTower& candidate) {
                    const float x = candidate.PosCurrent().x;
                    // A tower at x = 0 suits both sides. A negative scaleX asks for x >= 0; zero
                    // and positive values ask for x <= 0. The pick happens after the delay, among
                    // the towers present by then.
                    return unit.scaleX < 0 ? x >= 0 : x <= 0;
                });
            if (tower) GenBubble(FitToPlace(unit, *tower), true, tower->ID());
        });
    }
}

void SpeechBubbles::SetTowerKillBubbles(std::shared_ptr<BubbleData> bubbles) {
    sTowerKills = std::move(bubbles);
}

void SpeechBubbles::AddEndPointBubbleEvent(const BubbleData* bubbles) {
    BattleProxy::Instance().Datas.EndPointsMgr.AddBubbleEvent(bubbles);
}

bool SpeechBubbles::IsEntityHasBubble(int id) {
    return sShown.Contains(id);
}

void SpeechBubbles::Forget() {
    sShown.Clear();
}

void SpeechBubbles::ClearBubbleByID(int id) {
    const int* item = sShown.Find(id);
    if (!item) return;
    IBattleViews::Get().CloseItem(*item);
    sShown.Remove(id);
}

void SpeechBubbles::ClearBubbleByBubble(int bubble) {
    for (const auto& [id, item] : sShown) {
        if (item != bubble) continue;
        // The id is copied first because Remove destroys the entry it refers to. The loop must end
        // here too, since the map has changed under its iterator.
        const int entityId = id;
        sShown.Remove(entityId);
        return;
    }
}

void SpeechBubbles::GenTowerKillBubble(int atkId) {
    // Null bubbles switch the feature off, and the check for an empty list keeps the draw below
    // from having nothing to choose from.
    if (!sTowerKills || sTowerKills->BubbleUnits.empty()) return;
    const int index = Random::Global().Range(0, static_cast<int>(sTowerKills->BubbleUnits.size()));
    GenBubbleCSByData(At(sTowerKills->BubbleUnits, index), atkId, true);
}

} // namespace Orvan
