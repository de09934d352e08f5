/*
 * Draws a PVP hero's HP, shield and buff icons. A `RefreshPVPHP` event leads to `Play`, which sets
 * the HP slider at once and lets a second slider, the handle, shrink from the HP just lost to 0.
 * `_data->HPPercent` is the ratio from which the next loss is measured, and `_isPlaying` marks a
 * running highlight or shrink. A timer renews the buff icons, and `FrameUpdate` drives position
 * and visibility. Listener, timer and delayed calls last only while the object is enabled.
 */
#include "battle/hud/bars/PVPHPBarCom.h"

#include <algorithm>
#include <cmath>

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/shared/ConstPVP.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/ComBuff.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "io/assets/GameMgr.h"
#include "ui/UICamera.h"
#include "ui/ViewTool.h"
#include "ui/binder/ViewImages.h"
#include "ui/binder/ViewWidgets.h"
#include "ui/widgets/motion/ViewMotion.h"

namespace Orvan {

ORVAN_DEFINE(PVPHPBarComBase)
ORVAN_DEFINE(PVPHPBarCom)
ORVAN_DEFINE(BuffInfoCom)

namespace {

// The parts are looked up by these hashes, so each text must match a name given to `AddNames`.
constexpr int kHp = EventHash(u"sld_hp"), kHandle = EventHash(u"sld_handle"),
              kBuffs = EventHash(u"rect_buff");
constexpr int kShield = EventHash(u"sld_shield"), kLevel = EventHash(u"txt_level");
constexpr int kTribal = EventHash(u"img_tribal"), kIcon = EventHash(u"img_icon");
constexpr const char* kBuffIcon = "UIParts/Battle/prefab_buff_info.prefab";

// A missing hero counts as full, so no loss is played for it.
float HpRatioOf(PVPEntity* owner) {
    return owner ? owner->GetHpRatio() : 1;
}

} // namespace

// Looks the hero up by ID each time, so the data holds no pointer that could outlive it.
PVPEntity* PVPHPBarData::Owner() const {
    return HeroFight().GetRole(OwerId);
}

// Delayed calls name their methods by text, so these names must match those given to `CallLater`.
void PVPHPBarComBase::Describe(TypeInfo& type) {
    type.Method("_playAnim", &PVPHPBarComBase::_playAnim)
        .Method("_updateAnim", &PVPHPBarComBase::_updateAnim)
        .Method("_onAnimFinish", &PVPHPBarComBase::_onAnimFinish);
}

void PVPHPBarComBase::OnAddNames() {
    _loader->AddNames("sld_hp", sld_);
    _loader->AddNames("sld_handle", sld_);
    _loader->AddNames("rect_buff", rect_);
}

void PVPHPBarComBase::OnInitFinish() {
    _canvasGroup = GetComponent<CanvasGroup>();
    Refresh();
}

void PVPHPBarComBase::OnRefresh() {
    _loader->GetSlider(kHp)->SetValue(HpRatioOf(Owner()));
    _loader->GetSlider(kHandle)->SetValue(0);
    mIsDead = false;
    ViewMotion::PlayAnimByName(*_loader, "PVPHPBarNormal");
    for (SceneObject* icon : UtilGameObject::GetChilds(_loader->GetGO(rect_, kBuffs)))
        icon->SetActive(false); // of the hero before
}

void PVPHPBarComBase::OnObjectEnabled() {
    Facade::AddViewListener<int>(ConstView::RefreshPVPHP, {this, &PVPHPBarComBase::_onPlay});
    _timer.EveryTime(ConstPVP::PVP_HP_BAR_BUFF_TIMER_INTERVAL, {this, &PVPHPBarComBase::_updateBuff});
}

void PVPHPBarComBase::OnObjectDisabled() {
    Facade::RemoveViewListener<int>(ConstView::RefreshPVPHP, {this, &PVPHPBarComBase::_onPlay});
    CancelCalls();
    // The cancelled calls can no longer clear this flag, and left set it would suppress the next
    // highlight.
    _isPlaying = false;
    _timer.Clear();
}

void PVPHPBarComBase::FrameUpdate() {
    // `OnUpdate` relies on this check and uses the owner without one of its own.
    if (!Owner()) return;
    OnUpdate();
    // The bar is only made transparent, since a disabled object would lose its listener and timer.
    if (_canvasGroup) _canvasGroup->alpha = IsOwnerShown() ? 1 : 0;
}

bool PVPHPBarComBase::IsOwnerShown() const {
    const PVPEntity* owner = Owner();
    return owner && owner->IsCanShowHPBar() && PVPHalfPauseMgr::IsCanDisplayHPBar(owner->ID()) &&
           PVPRenderCtrl::Instance().GetPointTrans(owner->ID(), eHangingPoint::Top);
}

// HP

void PVPHPBarComBase::_onPlay(int, int ID) {
    // The event carries one hero's ID, and the bars of the others must ignore it.
    if (_data && _data->OwerId == ID) Play();
}

void PVPHPBarComBase::Play() {
    if (!_data) return;
    PVPEntity* owner = Owner();
    const float now = HpRatioOf(owner);
    // Taken before `HPPercent` changes: with 1 before and 0.7 now, 0.3 was lost.
    const float lost = _data->HPPercent - now;
    _loader->GetSlider(kHp)->SetValue(now);
    const bool isDead = now <= 0 || (owner && owner->IsDeleteFun());
    if (std::exchange(mIsDead, isDead) && !isDead) { // it has been revived: no loss to show
        _data->HPPercent = now;
        return ViewMotion::PlayAnimByName(*_loader, "PVPHPBarNormal");
    }
    if (lost <= 0) {
        // During a shrink the ratio is left alone here, as `_updateAnim` renews it on each tick.
        if (!_isPlaying) _data->HPPercent = now; // the next loss counts from here
        return;
    }
    _curHandlePercent = lost;
    if (isDead) return ViewMotion::PlayAnimByName(*_loader, "PVPHPBarDead");
    // Stops the highlight or shrink of an earlier hit. During the highlight `HPPercent` has not
    // moved yet, so a second hit shows both losses together; once the shrink is ticking, the
    // handle starts again from the latest loss alone.
    CancelCalls();
    // Only the first hit of a series can be highlighted; those that follow go straight to the
    // shrink.
    if (!std::exchange(_isPlaying, true)) {
        if (lost >= ConstPVP::PVP_HP_BAR_HIGHLIGHT_PERCENT) return PlayHightLight();
        ViewMotion::PlayAnimByName(*_loader, "PVPHPBarNormal");
    }
    _playAnim();
}

void PVPHPBarComBase::PlayHightLight() {
    _loader->GetSlider(kHandle)->SetValue(_curHandlePercent);
    ViewMotion::PlayAnimByName(*_loader, "PVPHPBarHighlight");
    CallLater("_playAnim", ConstPVP::PVP_HP_BAR_HIGHLIGHT_DURATION);
}

void PVPHPBarComBase::_playAnim() {
    const int frames = UtilBattle::GetFrameByTime(ConstPVP::PVP_HP_BAR_ANIM_DURATION);
    // Equal steps spread the loss over the duration: 0.3 over 15 frames would make steps of 0.02.
    _percentChangePerFrame = _curHandlePercent / static_cast<float>(frames);
    CallLater("_updateAnim", 0, UtilBattle::GetSecondsByFrame(1));
}

void PVPHPBarComBase::_updateAnim() {
    if (!Owner()) {
        _isPlaying = false;
        return CancelCalls("_updateAnim");
    }
    // Drawn before the step is taken, so the last tick, with a value below 0, sets the slider to
    // exactly 0 before the calls stop.
    _loader->GetSlider(kHandle)->SetValue(std::max(_curHandlePercent, 0.0f));
    _data->HPPercent = HpRatioOf(Owner());
    if (_curHandlePercent < 0) {
        _isPlaying = false;
        CancelCalls("_updateAnim");
    }
    _curHandlePercent -= _percentChangePerFrame;
}

void PVPHPBarComBase::_onAnimFinish() {
    _isPlaying = false;
    _loader->GetSlider(kHandle)->SetValue(0);
}

// Buffs

void PVPHPBarComBase::_updateBuff(const Value&) {
    PVPEntity* owner = Owner();
    if (!owner || !owner->IsCanDisplayBuffIcon()) return;
    if (owner->GetSide() == eBattleSide::Attack && !_data->IsUI) return;
    Resource* icon = GameMgr::Loader().Load(kBuffIcon);
    const ComBuff* buffs = owner->GetBuff();
    if (!icon || !icon->Prefab() || !buffs) return;

    std::vector<const Buff*> shown;
    for (const Buff* buff : buffs->ExcutingBuffList)
        if (buff->IsDisplayIcon) shown.push_back(buff);
    // Oldest first; buffs that started together keep their order, so icons do not swap places
    // between ticks.
    std::stable_sort(shown.begin(), shown.end(),
                     [](const Buff* a, const Buff* b) { return a->StartTime < b->StartTime; });
    // Only the IDs are kept, because a buff may be gone by the time its icon is filled.
    _listBuff.clear();
    for (const Buff* buff : shown)
        _listBuff.push_back(buff->BuffConfigId);

    const int count = static_cast<int>(_listBuff.size()), perPage = std::max(_data->BuffCount, 1);
    // Turns the page on each tick: 5 buffs at 2 a page pass through pages 0, 1 and 2, the last
    // with one icon, and then 3 * 2 >= 5 leads back to 0.
    if (++_curRoundIndex * perPage >= count) _curRoundIndex = 0;
    // The icons come one a frame, by the functions of the first call.
    const auto fill = [this](SceneObject* item, int index) {
        // Page and size are read anew instead of captured, since this function may also serve
        // later calls. The list may have shrunk meanwhile, hence the check below.
        const int at = _curRoundIndex * std::max(_data->BuffCount, 1) + index;
        if (at < static_cast<int>(_listBuff.size()))
            GetCom<BuffInfoCom>(*item)->SetData(_listBuff[static_cast<std::size_t>(at)]);
    };
    ViewTool::ReloadChild(*_loader->GetGO(rect_, kBuffs), *icon->Prefab(),
                          std::min(count - _curRoundIndex * perPage, perPage), fill,
                          [this](SceneObject* item) { AddCom<BuffInfoCom>(*item); });
}

// In the battle

void PVPHPBarCom::OnAddNames() {
    // The base methods use the HP, handle and buff parts, so its names must be added too.
    PVPHPBarComBase::OnAddNames();
    _loader->AddNames("img_tribal", img_);
    _loader->AddNames("txt_level", txt_);
    _loader->AddNames("sld_shield", sld_);
}

void PVPHPBarCom::OnRefresh() {
    PVPHPBarComBase::OnRefresh();
    const PVPEntity* owner = Owner();
    if (!owner) return;
    ViewWidgets::SetTxt(*_loader, kLevel, TruncToInt(owner->GetBasicData(eAttribute::Level, 0)));
    const int camp = TruncToInt(owner->GetBasicData(eAttribute::Camp, 0));
    ViewImages::SetImg(*_loader, kTribal, fmt::format("partner_element_tog_{}", camp));
    // Places the bar and draws the shield now instead of a frame late.
    FrameUpdate();
}

void PVPHPBarCom::OnUpdate() {
    const PVPEntity* owner = Owner();
    const Vec3 top = PVPRenderCtrl::Instance().GetPoint(owner->ID(), eHangingPoint::Top);
    // The bar stands on the UI, so the hero's point in the scene is converted to a place there.
    const Vec2 place = UICamera::Instance().FromScenePoint(top, Camera::Main());
    GetTransform().SetPosition({place.x, place.y, 0});
    _updateShield(*owner);
}

void PVPHPBarCom::_updateShield(const PVPEntity& owner) {
    const int shield = owner.DamageShield();
    ViewWidgets::SetVisible(*_loader, sld_, kShield, shield > 0);
    // Without a shield the maximum may be 0 as well, so the division is left out.
    if (shield > 0)
        _loader->GetSlider(kShield)->SetValue(static_cast<float>(shield) /
                                              static_cast<float>(owner.MaxDamageShield()));
}

void BuffInfoCom::OnAddNames() {
    _loader->AddNames("img_icon", img_);
}

void BuffInfoCom::OnRefresh() {
    // An ID without a config row leaves the image as it is.
    if (const auto* row = Config::ConfigMgr::GetBuffConfig().GetItem(_data))
        ViewImages::SetImg(*_loader, kIcon, row->Icon);
}

} // namespace Orvan
