/*
 * Shows a ring of turning shields around an entity, with fewer of them as its magic shield
 * shrinks. `OnRefresh` turns the shield value into a number of pieces each time a record is set,
 * and `LayOut` spreads them and breaks one when the number falls; the frame call only moves and
 * hides the ring. `Dispose` works in two steps, so that the last break can be seen, and `Remove`
 * wipes what belongs to one showing before the item is lent again.
 */
#include "battle/hud/lines/MagicShieldItem.h"

#include <algorithm>
#include <cmath>

#include "battle/pve/BattleProxy.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Tween.h"

namespace Orvan {

ORVAN_DEFINE(MagicShieldItem)
ORVAN_DEFINE(MagicShieldItemEndPoint)
ORVAN_DEFINE(MagicShieldMgr)

AttributeEntity* MagicShieldData::Owner() const {
    return BattleProxy::Instance().Datas.GetEntity(OwnerId);
}

std::string MagicShieldItem::MainAsset() const {
    return UtilBattle::GetBattleEffectPath("941101");
}

std::string MagicShieldItemEndPoint::MainAsset() const {
    return UtilBattle::GetBattleEffectPath("810002");
}

// Asked for when the template has arrived. The owner may be gone by then, hence the fallback.
Vec3 MagicShieldItem::InitPos() const {
    const AttributeEntity* owner = _data.Owner();
    return owner ? owner->PosCurrent() : Vec3::Zero;
}

void MagicShieldItem::InitBody() {
    constexpr float kRound = 1.5f; // seconds
    MagicShieldMgr::Instance().AddItem(*this);
    _tsShieldRoot = UtilGameObject::FindChild(_goMain.get(), "dun");
    if (!_tsShieldRoot) return;
    SceneObject* shield = UtilGameObject::GetChild(_tsShieldRoot.get(), 0);
    // The first child is the whole shield, the second its broken form. This pair is the model for
    // the copies in `LayOut`; without it no shield is laid out.
    if (shield) _allShield.push_back({shield, UtilGameObject::GetChild(_tsShieldRoot.get(), 1)});
    Transform& ring = _tsShieldRoot->GetTransform();
    // As 360 degrees looks like 0 and the easing is linear, one round passes into the next without
    // a jerk.
    Tween* turn = Tween::To(
        &ring, kRound, 360.0f, [] { return 0.0f; },
        [&ring](float angle) {
            ring.SetLocalEuler({0, angle, 0});
        });
    turn->ease = Ease::Linear;
    turn->loops = -1;
}

void MagicShieldItem::OnRefresh() {
    constexpr float PERCENT = 0.33333334f;
    const AttributeEntity* owner = _data.Owner();
    if (!owner || mIsBreaking) return;
    const int raw = owner->MagicShield();
    // The highest value seen in this showing counts as full, so the ring needs no maximum from
    // outside.
    _maxCount = std::max(raw, _maxCount);
    if (_maxCount == 0) return;
    const float part = static_cast<float>(raw) / static_cast<float>(_maxCount);
    // The added third keeps the ring full for longer: at 240 of 300 the sum is 1.13 and is capped
    // at `TOTAL_COUNT`, while at 100 of 300 two thirds of the pieces remain.
    const int count = std::min(TOTAL_COUNT, TruncToInt(TOTAL_COUNT * (part + PERCENT)));
    if (count == _lastCountShield) return;
    LayOut(count, count < _lastCountShield);
    _lastCountShield = count;
}

void MagicShieldItem::LayOut(int count, bool isBreaking) {
    constexpr float kDistance = 2;
    if (_allShield.empty()) return;
    const auto copy = [this](const Ref<SceneObject>& part) {
        return part ? UtilGameObject::AddPrefab(_tsShieldRoot.get(), part.get()) : nullptr;
    };
    while (static_cast<int>(_allShield.size()) < count) {
        const Shield first = _allShield.front();
        _allShield.push_back({copy(first.whole), copy(first.broken)});
        if (const auto& broken = _allShield.back().broken) broken->SetActive(false);
    }
    // `count` must not be 0 here. Three shields stand at 0, 120 and 240 degrees.
    const int step = 360 / count; // degrees
    for (int i = 0; i < static_cast<int>(_allShield.size()); ++i) {
        const Shield& shield = At(_allShield, i);
        if (shield.whole) shield.whole->SetActive(i < count);
        // Surplus pieces are not moved, so a broken one bursts where it last stood.
        if (i >= count) continue;
        const auto angle = static_cast<float>(i * step);
        const Vec3 place = Vec3{std::sin(angle * DegToRad), 0, std::cos(angle * DegToRad)} * kDistance;
        for (const Ref<SceneObject>& part : {shield.whole, shield.broken}) {
            if (!part) continue;
            part->GetTransform().SetLocalEuler({0, angle, 0});
            part->GetTransform().SetLocalPosition(place);
        }
    }
    // Index `count` is the first piece just hidden. A fall from 3 to 1 breaks piece 1, while piece
    // 2 simply vanishes.
    if (isBreaking) Break(At(_allShield, count));
}

void MagicShieldItem::Break(const Shield& shield) {
    if (!shield.broken) return;
    // Switched off first, since switching on an object that is already active would change
    // nothing.
    shield.broken->SetActive(false);
    shield.broken->SetActive(true);
}

void MagicShieldItem::OnUpdateFrame() {
    const AttributeEntity* owner = _data.Owner();
    const bool isShown = owner && !owner->IsDeleteFun() && !owner->IsDead();
    _goMain->SetActive(isShown);
    if (isShown && IBattleViews::Get().ContainKey(_data.OwnerId)) Main().SetPosition(owner->HitPoint());
}

void MagicShieldItem::Dispose() {
    constexpr float kSeconds = 0.8f;
    if (!IsShown()) return;
    // The first call plays the break and starts the timer, whose end calls `Dispose` again and
    // lands here. A second call from elsewhere ends the showing at once.
    if (std::exchange(mIsBreaking, true)) return UIPoolableUpdateBase::Dispose();
    if (!_allShield.empty()) {
        if (const auto& whole = _allShield.front().whole) whole->SetActive(false);
        Break(_allShield.front());
    }
    EndAfter(kSeconds);
}

void MagicShieldItem::Remove() {
    // Left set, this would stop `OnRefresh` in the next showing and cut its break short.
    mIsBreaking = false;
    // With the last count at 0 the next refresh lays the ring out anew, which also brings back the
    // whole shield hidden by `Dispose`.
    _maxCount = _lastCountShield = 0;
    for (const Shield& shield : _allShield)
        if (shield.broken) shield.broken->SetActive(false);
    UIPoolableUpdateBase::Remove();
}

void MagicShieldMgr::Init() {
    if (_root) return;
    _root = SceneObject::Create("MagicShieldMgr");
    SceneRoot::Instance().AddTo(RootTag::Pandant, _root.get());
}

void MagicShieldMgr::AddItem(MagicShieldItem& item) {
    // Makes the root if nobody has yet, so items need no earlier `Init`.
    Init();
    UtilGameObject::AddChild(_root.get(), &item.GetSceneObject());
}

} // namespace Orvan
