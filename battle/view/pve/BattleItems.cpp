#include "battle/behaviour/skills/PVESkill.h"
#include "battle/hud/lines/Lines.h"
#include "battle/hud/notices/BattleBubble.h"
#include "battle/view/pve/BattleRender.h"

// The displays that the battle itself begins and ends. Their numbers are those of their showings, so that an
// old number ends no later one.
namespace Orvan {

namespace {

// Shows the record on the item that the caller had, or on another one. Each template has its own pool.
template <class T> int ShowAgain(int item, typename T::Record data) {
    T* shown = UIPoolableFactory::Find<T>(item);
    if (shown && shown->Data().EffectPath != data.EffectPath) {
        shown->Dispose();
        shown = nullptr;
    }
    if (!shown) {
        const std::string pool = std::string(T::StaticType().Name()) + " " + data.EffectPath;
        return UIPoolableFactory::Get<T>(std::move(data), pool)->UseNumber();
    }
    shown->Set(std::move(data));
    shown->GetSceneObject().SetActive(true);
    return item;
}

} // namespace

int BattleRender::ShowBubble(const BattleBubbleData& data) {
    const BattleBubble* bubble =
        data.IsSecondKind ? BattleBubble::Show<BattleBubble2>(data) : BattleBubble::Show<BattleBubble>(data);
    return bubble->UseNumber();
}

int BattleRender::ShowLifeLink(AttributeEntity& owner) {
    return UIPoolableFactory::Get<LifeLinkItem>({AsKind<AttributeEnemy>(&owner)})->UseNumber();
}

int BattleRender::ShowLine(AttributeEntity& from, AttributeEntity& to, int effectId) {
    return BuffRenderLine::Show(from, to, effectId);
}

int BattleRender::ShowLaser(AttributeEntity& caster, PVESkill& skill, const std::string& path, int item) {
    if (path.empty()) return item;
    return ShowAgain<LaserItem>(
        item, {&caster, std::static_pointer_cast<PVESkill>(skill.shared_from_this()), path});
}

int BattleRender::ShowTargetLink(AttributeTower& tower, AttributeEntity& target, int endFrame, int item) {
    return ShowAgain<LinkTargetItem>(item, {&tower, &target, endFrame});
}

void BattleRender::CloseItem(int item) {
    if (UIPoolBase* shown = UIPoolableFactory::Find(item)) shown->Dispose();
}

} // namespace Orvan
