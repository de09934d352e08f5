/*
 * Draws lines between entities by handing fresh points to the line renderers of a template every
 * frame. `InitBody` collects the renderers once; after that each kind picks its two ends or its
 * chain of points, asks `GetHudPoint` for the places and passes them to `LineGroup::Draw`. Links
 * that don't apply hide just the template's copy, so the item is still called every frame and the
 * line can come back. Only the buff line gives itself back from its frame call.
 */
#include "battle/hud/lines/Lines.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/shared/BattleModel.h"
#include "battle/shared/UtilBattle.h"
#include "battle/types/Effect.h"
#include "battle/view/effects/LineEffects.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(LightningChain)
ORVAN_DEFINE(LightningLink)
ORVAN_DEFINE(LifeLinkItem)
ORVAN_DEFINE(LinkTargetItem)
ORVAN_DEFINE(LaserItem)
ORVAN_DEFINE(BuffRenderLine)

namespace {

bool HasView(const AttributeEntity& entity) {
    return IBattleViews::Get().ContainKey(entity.ID());
}

} // namespace

// An `AttributeEntity` gets its point from the tower battle's presentation; whatever else comes in
// is looked up by id in the renderer of the other battle.
Vec3 GetHudPoint(const AttributeBase& entity, eHangingPoint::Key point) {
    if (As<const AttributeEntity>(&entity)) return Presentation::GetPoint(&entity, point);
    return PVPRenderCtrl::Instance().GetPoint(entity.ID(), point);
}

void LineGroup::Find(const SceneObject& root) {
    for (LineRenderer* line : root.GetComponentsInChildren<LineRenderer>(true))
        mLines.emplace_back(line);
}

void LineGroup::Draw(std::span<const Vec3> points) const {
    for (const Ref<LineRenderer>& line : mLines)
        if (line) line->points.assign(points.begin(), points.end());
}

// This body stands in a .cpp, so it serves the link kinds defined here; a `LinkItem` with a record
// of its own in another file would not link.
template <class T> void LinkItem<T>::OnUpdateFrame() {
    const AttributeEntity *from = From(), *to = To();
    // `IsLinked` comes last on purpose: its overrides use the owner and the skill without a check,
    // relying on `From` and `To` having been found. A dead `from` is let through, a dead `to` is
    // not.
    const bool isLinked =
        from && to && !from->IsDeleteFun() && !to->IsDeleteFun() && !to->IsDead() && IsLinked();
    if (!isLinked) return this->Show(false);
    if (!HasView(*from) || !HasView(*to)) return;
    // When the starting entity has died, the line keeps its last points and stays visible as long
    // as the link holds.
    if (!from->IsDead()) {
        const Vec3 begin = GetHudPoint(*from, FromPoint()), end = GetHudPoint(*to, ToPoint());
        // The body moves before `OnDraw`, because the rings placed there hang below it and a later
        // move would carry them off.
        this->Main().SetPosition(begin);
        this->_listComp.Draw({begin, end});
        OnDraw(begin, end);
    }
    this->Show(true);
}

// Lightning

void LightningChain::InitBody() {
    LineItem::InitBody();
    SceneRoot::Instance().AddTo(RootTag::Effect, &GetSceneObject());
}

void LightningChain::OnUpdateFrame() {
    const AttributeBounceBullet* bullet = _data.Owner.get();
    if (!bullet) return; // it stays for a moment
    PositionList.clear();
    const auto add = [this](const AttributeEntity* entity, eHangingPoint::Key point) {
        if (PositionList.size() < MAX_LINK && entity && HasView(*entity))
            PositionList.push_back(GetHudPoint(*entity, point));
    };
    // Before the first hit the list stays empty, and drawing it clears the points left from an
    // earlier showing.
    if (!bullet->AttackedEntities.empty()) {
        // Newest hit first, up to `MAX_LINK` points. Hits A and B give B, A, shooter; hits A, B, C
        // and D give D, C, B, and the shooter gets no point.
        for (auto hit = bullet->AttackedEntities.rbegin(); hit != bullet->AttackedEntities.rend(); ++hit)
            add(hit->get(), eHangingPoint::Hit);
        add(bullet->Source.get(), eHangingPoint::Shot);
    }
    _listComp.Draw(PositionList);
}

void LightningChain::DelayDispose() {
    constexpr float kSeconds = 0.5f;
    // Until then the frame calls go on, and with the bullet gone they leave the last points
    // standing.
    EndAfter(kSeconds);
}

void LightningLink::OnUpdateFrame() {
    const AttributeEntity* owner = _data.Owner.get();
    const AttributeEntity* target = owner ? owner->linkTarget.get() : nullptr;
    Show(target != nullptr);
    if (target)
        _listComp.Draw({GetHudPoint(*owner, eHangingPoint::Shot), GetHudPoint(*target, eHangingPoint::Hit)});
}

// Links

void LifeLinkItem::InitBody() {
    LineItem::InitBody();
    RingSrc = UtilGameObject::FindChild(_goMain.get(), "Lineboss");
    RingDst = UtilGameObject::FindChild(_goMain.get(), "Linexiaoguai");
}

void LifeLinkItem::OnDraw(const Vec3& from, const Vec3& to) {
    if (RingSrc) RingSrc->GetTransform().SetPosition(from);
    if (RingDst) RingDst->GetTransform().SetPosition(to);
}

bool LinkTargetItem::IsLinked() const {
    // The end frame itself is excluded: with `EndFrame` 100 the line shows at 99 and is hidden at
    // 100.
    return BattleModel::Instance().Now < _data.EndFrame;
}

// Lasers

void LaserItem::InitBody() {
    LineItem::InitBody();
    RenderShinkConfig = _goMain->GetComponent<LineRenderShrink>();
}

AttributeEntity* LaserItem::To() const {
    return _data.SrcSkill ? _data.SrcSkill->AttackTarget() : nullptr;
}

bool LaserItem::IsLinked() const {
    const AttributeEntity& owner = *_data.Owner;
    const PVESkill* current = owner.Skills ? owner.Skills->SkillCurrent.get() : nullptr;
    // Having no current skill does not hide the beam; another skill in its place does.
    return owner.IsCanReleaseSkill() && (!current || current == _data.SrcSkill.get());
}

void LaserItem::OnDraw(const Vec3&, const Vec3&) {
    // The first hit on a target gives level 0, the fourth level 3. The skill is there, as `To`
    // found its target through it.
    if (RenderShinkConfig) RenderShinkConfig->Level = _data.SrcSkill->SameTargetHitCount - 1;
}

// Buffs

// Each effect has a pool of its own, as an item keeps its template.
int BuffRenderLine::Show(AttributeBase& from, AttributeBase& to, int effectId) {
    const std::string pool = "BuffRenderLine " + ToText(effectId);
    return UIPoolableFactory::Get<BuffRenderLine>({&from, &to, effectId}, pool)->UseNumber();
}

std::string BuffRenderLine::MainAsset() const {
    return UtilBattle::GetBattleEffectPath(ToText(_data.EffectID));
}

void BuffRenderLine::InitBody() {
    LineItem::InitBody();
    SceneRoot::Instance().AddTo(RootTag::Pandant, &GetSceneObject());
}

void BuffRenderLine::OnUpdateFrame() {
    const AttributeBase *from = _data.From.get(), *to = _data.To.get();
    // Ends the showing instead of hiding the line, so a buff line never comes back by itself.
    if (!from || !to || from->IsDead() || to->IsDead()) return Dispose();
    _listComp.Draw({GetHudPoint(*from, eHangingPoint::Hit), GetHudPoint(*to, eHangingPoint::Hit)});
}

} // namespace Orvan
