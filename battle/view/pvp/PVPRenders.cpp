/*
 * Holds the views of a battle by entity id and answers where things are on screen. Add takes a
 * view from the pool by the entity's category, places it, records it and then initialises it;
 * OnUpdate passes the entity's changes on to it until Remove or Clear deletes it. The point
 * getters build on GetPointTrans and differ in what they answer when a point is missing. Pauses
 * are kept as recorders, so that ClearPause can resume what was stopped.
 */
#include "battle/view/pvp/PVPRenders.h"

#include "base/Random.h"
#include "battle/hud/notices/BattleBubble.h"
#include "battle/hud/notices/BattleUIMgr.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/shared/Const.h"
#include "battle/view/pvp/PVPRenderKinds.h"
#include "battle/view/pvp/PVPRenderPlayer.h"
#include "core/SceneRoot.h"

namespace Orvan {

// The category alone picks the view class, and several views cast ComData to their entity type
// unchecked. A new category without a case here gets the plain base view.
PVPRenderBase* PVPRenders::AddObject(PVPEntity& attr) {
    const std::string path = attr.ObjectPoolPath();
    switch (attr.Category) {
    case eEntityCategory::Bullet:
        return mPool.GetObject<PVPRenderBullet>(path, &attr);
    case eEntityCategory::Effect:
        return mPool.GetObject<PVPRenderEffect>(path, &attr);
    case eEntityCategory::BulletUseRenderBase:
        return mPool.GetObject<PVPRenderMissileBullet>(path, &attr);
    case eEntityCategory::Generals:
        return mPool.GetObject<PVPRenderPlayer>(path, &attr);
    case eEntityCategory::HitBomb:
        return mPool.GetObject<PVPRenderHitBomb>(path, &attr);
    case eEntityCategory::StickyBullet:
        return mPool.GetObject<PVPRenderStickyBullet>(path, &attr);
    default:
        return mPool.GetObject<PVPRenderBase>(path, &attr);
    }
}

PVPRenderBase* PVPRenders::Add(PVPEntity& attr, PVPDatas& datas) {
    Remove(attr); // first: it ends what the entity has only once, like its effects
    PVPRenderBase* view = AddObject(attr);
    view->ViewPath = attr.ObjectPoolPath();
    SceneObject& place = view->GetSceneObject();
    place.name = view->ViewPath;
    // Placed before it is activated, so that a pooled object is not seen where its last use left
    // it.
    place.GetTransform().SetPosition(attr.GetInitPos());
    place.SetActive(true);
    SceneRoot::Instance().AddTo(RootTag::Entity, &place);
    mDatas.Set(attr.ID(), view);
    // After the entry in mDatas, so that lookups by id during the initialisation already find this
    // view.
    view->OnRenderInit(datas, *this);
    return view;
}

void PVPRenders::Remove(const PVPEntity& attr) {
    // The Ref keeps the view alive once its entry is gone. The entry goes first, so lookups made
    // during Delete no longer find the view.
    const Ref<PVPRenderBase> view = mDatas.GetOr(attr.ID(), {});
    mDatas.Remove(attr.ID());
    if (view) view->Delete();
}

PVPRenderBase* PVPRenders::Get(int id) const {
    const Ref<PVPRenderBase>* view = mDatas.Find(id);
    return view ? view->get() : nullptr;
}

void PVPRenders::OnUpdate(PVPEntity& attr, PVPDatas& datas) {
    PVPRenderBase* view = Get(attr.ID());
    if (!view || attr.IsDeleteFun()) return;
    view->OnUpdate(datas, *this);
    // Cleared only after a view has taken the change in; without a view the flag stays set.
    attr.IsModify = false;
}

// Pauses end while the views still exist. The loop calls Delete directly, because Remove would
// change mDatas while it is being walked.
void PVPRenders::Clear() {
    ClearPause();
    for (const auto& [id, view] : mDatas)
        if (view) view->Delete();
    mDatas.Clear();
    mPool.Clear();
}

// Only heroes whose model has arrived have points, and Turn is refused even for them. Callers must
// be ready for null.
Transform* PVPRenders::GetPointTrans(int targetId, int point) const {
    const auto* hero = As<PVPRenderPlayer>(Get(targetId));
    if (!hero || !hero->ComBattlePoint || hero->ComData->IsDelete || point == eHangingPoint::Turn)
        return nullptr;
    const SceneObject* place = hero->ComBattlePoint->Get(point);
    return place ? &place->GetTransform() : nullptr;
}

// Falls back from the point to the target's own position, and to the origin if the battle no
// longer has the target.
Vec3 PVPRenders::GetPoint(int targetId, int point) const {
    if (const Transform* place = GetPointTrans(targetId, point)) return place->Position();
    const PVPEntity* target = HeroFight().Get(targetId);
    return target ? target->Position() : Vec3();
}

// Unlike GetPoint, this falls back to the owner, which need not be the target: a hit bomb passes
// itself.
Vec3 PVPRenders::GetPointForEffect(const PVPEntity* owner, int targetId, int point) const {
    if (const Transform* place = GetPointTrans(targetId, point)) return place->Position();
    return owner ? owner->Position() : Vec3();
}

Vec3 PVPRenders::GetPointEuler(int targetId, int point) const {
    const Transform* place = GetPointTrans(targetId, point);
    return place ? place->Euler() : Vec3();
}

Vec3 PVPRenders::GetTipTextPoint(int targetId) const {
    const Vec4& range = Const::vPVP_BUFF_OFFSET;
    Random& random = Random::Presentation();
    // The offset holds two ranges, x to y sideways and z to w in height: (-1, 1, 0, 2) would put
    // the text up to 1 to either side and up to 2 higher. The spread keeps texts that come
    // together from covering each other fully.
    const Vec3 offset{random.Range(range.x, range.y), random.Range(range.z, range.w), 0};
    return GetPoint(targetId, eHangingPoint::Top) + offset + Const::vPVP_SCENE_UI_OFFSET;
}

void PVPRenders::ShowDamageTip(PVPEntity& attr, int damage, eDamageTextType type,
                               std::shared_ptr<ISkillAdpator> sourceSkill) const {
    // Guard and Dodge are shown whatever the damage; other types need more than 0, so a hit for 0
    // shows nothing.
    const bool isWord = type == eDamageTextType::Guard || type == eDamageTextType::Dodge;
    if (isWord || damage > 0)
        DamageTextMgr::Instance().ShowDamage(GetTipTextPoint(attr.ID()), damage, type, &attr,
                                             std::move(sourceSkill));
}

void PVPRenders::GenBubble(PVPEntity& hero, const BubbleUnit& unit) {
    BattleBubbleData data;
    data.Txt = unit.text;
    data.Duration = unit.duration;
    data.Target = &hero;
    data.IsDeadDisappear = true;
    data.Icon = unit.icon;
    data.ScaleX = unit.scaleX;
    data.OffsetX = unit.offsetX;
    data.OffsetY = unit.offsetY;
    data.PosXText = unit.poxXText;
    data.PosYText = unit.poxYText;
    data.WidthText = unit.widthText;
    BattleBubble::Show<BattleBubble_ForPVP>(std::move(data));
}

void PVPRenders::ShowRedUIItem() {
    // Made on the first call and shared by all later ones, so whoever receives it must not change
    // it.
    static const auto data = std::make_shared<RedData>(eBattleUIShowType::One);
    BattleUIMgr::Instance().Show<RedUIItem>(data);
}

void PVPRenders::PauseAllRender(bool isPause) {
    if (!isPause) return ClearPause();
    for (const auto& [id, view] : mDatas)
        if (view) AddPause(*view);
}

void PVPRenders::AddPause(PVPRenderBase& view) {
    // DoPause may return null, which must stay out of the list, as ClearPause calls each recorder
    // unchecked.
    if (std::shared_ptr<PauseRecorder> recorder = view.DoPause())
        SkillPauseRecorders.push_back(std::move(recorder));
}

void PVPRenders::ClearPause() {
    // The list is emptied before anything resumes, so a second call does not resume the same
    // recorders again.
    for (const auto& recorder : std::exchange(SkillPauseRecorders, {}))
        recorder->ResumeAll();
}

} // namespace Orvan
