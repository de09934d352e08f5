/*
 * Draws an entity's HP as stacked layers on one slider, styled by `eHpType`. `Set` stores the
 * values first and then loads the style's template, or reuses the one that the pooled bar still
 * holds. `OnLoaded` finds the parts and draws from the stored fields, so values set before the
 * template arrives are not lost. Later changes go through `SetCurBlood` to `UpdateBars`, which
 * subclasses replace. A template may lack some parts, so they are checked before use.
 */
#include "battle/hud/bars/HpBars.h"

#include "battle/hud/bars/HpMgr.h"
#include "battle/shared/Const.h"
#include "core/util/UtilGameObject.h"
#include "platform/GameSettings.h"
#include "ui/OrvanExt.h"

namespace Orvan {

ORVAN_DEFINE(HpBars)

namespace {

using Images = std::span<const char* const>; // of the HP layers, from none on

// The entry at index n is the front image while n layers are left, and the entry before it lies
// behind. The length of a list thus limits the layers a bar can show: one for normal monsters,
// five for a boss.
constexpr const char* NormalImgNames[] = {"", "fb_small_blood_1"};
constexpr const char* EliteImgNames[] = {"", "fb_elite_blood_1"};
constexpr const char* BossImgNames[] = {
    "", "fb_boss_blood_1", "fb_boss_blood_2", "fb_boss_blood_3", "fb_boss_blood_4", "fb_boss_blood_5"};
constexpr const char* PVPAttackImgNames[] = {"Img_pvpxl_lan", "Img_pvpxl_lan"};
constexpr const char* PVPDefenseImgNames[] = {"Img_pvpxl_hong", "Img_pvpxl_hong"};
constexpr const char* NPCImgNames[] = {"zhongdian_xl2", "zhongdian_xl2"};
constexpr const char* SpecialImgNames[] = {"", "specia_blood_sld"};

struct Style {
    const char* asset;
    Images images;
};

// Indexed by the value of `eHpType`, so the order must follow the enum and each value needs an
// entry.
constexpr std::array kStyles = {
    Style{ConstString::NormalHpBar, NormalImgNames}, Style{ConstString::NormalHpBar, NormalImgNames},
    Style{ConstString::EliteHpBar, EliteImgNames},   Style{ConstString::BossHpBar, BossImgNames},
    Style{ConstString::CustomHpBar, NormalImgNames}, Style{ConstString::PVPHpBar, PVPAttackImgNames},
    Style{ConstString::NPCHpBar, NPCImgNames},       Style{ConstString::SpecialHpBar, SpecialImgNames},
    Style{ConstString::NormalHpBar, NormalImgNames},
};

const Style& StyleOf(eHpType type) {
    return At(kStyles, static_cast<int>(type));
}

constexpr const char* PhysicalDefenceImgNames[] = {"", "tj_icon_wk_1", "tj_icon_wk_2", "tj_icon_wk_3"};
constexpr const char* MagicDefenceImgNames[] = {"", "tj_icon_mk_1", "tj_icon_mk_2", "tj_icon_mk_3"};
constexpr int DefenceRange[] = {1, 68, 81}; // where each icon begins

} // namespace

void HpBars::Set(Transform* hangingPoint, std::int64_t maxBlood, std::int64_t curBlood, eHpType hpType,
                 eBattleSide side) {
    HangingPoint = hangingPoint;
    if (maxBlood == 0) Logger::LogError("血量为0, 修改配置");
    // Zero is replaced by 1, because the layer count and the slider's value are divided by it.
    _maxBlood = maxBlood == 0 ? 1 : maxBlood;
    _curBlood = curBlood;
    mHpType = hpType;
    _side = side;
    const std::string wanted = GetHpPath();
    // The type must be stored by now, as the path depends on it. If the right template is still on
    // its way, nothing is started: `OnLoaded` will read the fields just stored.
    if (path != wanted || (!Hpgo && !mRequest.IsRunning())) {
        Unload();
        path = wanted;
        mRequest.Start(path, {this, &HpBars::OnLoaded});
    } else if (Hpgo) {
        OnRefresh();
        // Puts the trailing image at the new value at once, or it would drain from the HP of the
        // bar's last owner.
        if (bgAnim) bgAnim->SetCurValue(slider ? slider->GetValue() : 0);
    }
    SetVisible(true);
}

void HpBars::OnLoaded(Resource* resource, const Value&) {
    if (_curBlood == 0) return; // its monster is dead: the next one loads again
    res = resource;
    Hpgo = UtilGameObject::AddPrefabChildTo(&GetSceneObject(), resource->Prefab());
    initGo(*Hpgo);
    OnRefresh();
    if (bgAnim) bgAnim->SetCurValue(slider ? slider->GetValue() : 0);
}

void HpBars::Unload() {
    res = nullptr;
    EngineObject::Destroy(std::exchange(Hpgo, nullptr).get());
}

void HpBars::initGo(SceneObject& go) {
    const auto image = [&](const char* name) { return UtilGameObject::GetChild<Image>(&go, name); };
    const auto text = [&](const char* name) { return UtilGameObject::GetChild<Text>(&go, name); };
    const bool isBoss = mHpType == eHpType::Boss;
    if (go.layer != ConstLayer::FxLayer) mInitLayer = go.layer; // else it has come above the mask
    slider = go.GetComponent<Slider>();
    slideImg = image("Fill Area/Fill");
    slideBg = image("Fill_bg");
    pvpbgImage = image("Backgroud");
    defeneceLevelImg = mHpType <= eHpType::Custom ? image("img_defence") : nullptr;
    HpValue = text("value");
    ComQualityValue = text("quality");
    TextName = isBoss ? text("txt_name") : nullptr;
    TextHpCount = isBoss ? text("txt_HpCount") : nullptr;
    InfiniteText = UtilGameObject::FindChild(&go, "txt_infinite");
    bgAnim = go.GetComponentInChildren<HpBgAnim>(true);
    // The name and the defence may have been set before the template came, so they are applied
    // here again.
    if (TextName) TextName->text = EntityName;
    SetDefenceImg(mPhysicalDefence, mMagicDefence);
    if (TextHpCount) {
        TextHpCount->text.clear();
        if (InfiniteText) InfiniteText->SetActive(false);
    }
}

// HP layers

Images HpBars::LayerImages() const {
    if (mHpType == eHpType::PVP && _side != eBattleSide::Attack) return PVPDefenseImgNames;
    return StyleOf(mHpType).images;
}

int HpBars::GetCurHpCount() const {
    // Rounds up: with a maximum of 1000, 2500 HP make 3 layers and 2000 make 2. The clamp keeps
    // one layer at 0 HP and stops at the last image.
    const std::int64_t count = _curBlood / _maxBlood + (_curBlood % _maxBlood > 0);
    return static_cast<int>(std::clamp<std::int64_t>(count, 1, std::ssize(LayerImages()) - 1));
}

// The fill of the front layer. With a maximum of 1000 on a boss, 2500 HP leave a rest of 500, so
// 0.5; 2000 HP leave no rest but mean a full second layer, so 1. HP beyond the last image also
// shows as full.
float HpBars::SliderValue() const {
    const std::int64_t rest = _curBlood % _maxBlood;
    const bool isFull = _curBlood > 0 && rest == 0;
    if (isFull || _curBlood / _maxBlood >= std::ssize(LayerImages()) - 1) return 1;
    return static_cast<float>(rest) / static_cast<float>(_maxBlood);
}

void HpBars::UpdateBars() {
    if (!slider) return;
    slider->SetValue(SliderValue());
    const int count = GetCurHpCount();
    // Images and count are touched only when the number of layers changes; `OnRefresh` sets the
    // stored count to -1, which no count equals, to force them.
    if (count == std::exchange(mShownCount, count)) return;
    const Images images = LayerImages();
    SetLayers(At(images, count - 1), At(images, count));
    if (TextHpCount) TextHpCount->text = "x" + ToText(count);
}

void HpBars::SetLayers(const std::string& back, const std::string& front) {
    if (slideBg) OrvanExt::SetSprite(slideBg.get(), back);
    if (slideImg) OrvanExt::SetSprite(slideImg.get(), front);
}

void HpBars::OnRefresh() {
    mShownCount = -1;
    UpdateBars();
    if (ComQualityValue) ComQualityValue->text.clear();
    SetHpValueVisible(hpTextvisible);
    SetHpValue({});
    if (mHpType == eHpType::PVP && pvpbgImage)
        OrvanExt::SetSprite(pvpbgImage.get(),
                            _side == eBattleSide::Attack ? "Img_pvpxld_lan" : "Img_pvpxld_hong");
}

void HpBars::SetCurBlood(std::int64_t value) {
    // An unchanged value must not bring back a bar that is hidden.
    if (value == std::exchange(_curBlood, value)) return;
    UpdateBars();
    SetHpValue({});
    SetVisible(true);
    CheckDelayHide();
}

// Visibility

bool HpBars::NeedHideHp() const {
    return (mHpType == eHpType::Normal || mHpType == eHpType::PVP) && !mIs_ForceNoHide;
}

void HpBars::CheckDelayHide() {
    if (NeedHideHp()) CancelCalls();
}

void HpBars::SetVisible(bool visible) {
    if (visible ? GameSettings::IsShowBattleBlood == 0 : mTempForceNoHide) return;
    GetSceneObject().SetActive(visible);
    mIsVisible = visible;
}

void HpBars::SetTempForceNoHide(bool force) {
    // The flag has to change first, since `SetVisible(false)` is refused while it is set. On
    // release, only bars that hide by themselves go away.
    mTempForceNoHide = force;
    if (force || NeedHideHp()) SetVisible(force);
}

void HpBars::OnLateFrameUpdate() {
    if (!mIsVisible || !HangingPoint) return;
    GetTransform().SetPosition(HangingPoint->Position());
    const int layer = HangingPoint->GetSceneObject().layer;
    // PVP bars take over the layer of their point each frame; the layer of the others changes
    // through `SetHpLayer`.
    if (mHpType == eHpType::PVP && GetSceneObject().layer != layer)
        UtilGameObject::SetLayer(&GetSceneObject(), layer, true);
}

void HpBars::SetHpLayer(int layer) {
    if (layer != ConstLayer::FxLayer || GetSceneObject().layer == layer) return SetInitLayer();
    // The parent changes along with the layer, because the two roots are drawn at different
    // orders.
    HpMgr::Instance().AddToFxRoot(*this);
    UtilGameObject::SetLayer(&GetSceneObject(), layer, true);
}

void HpBars::SetInitLayer() {
    if (GetSceneObject().layer == mInitLayer) return;
    HpMgr::Instance().AddToNormalRoot(*this);
    UtilGameObject::SetLayer(&GetSceneObject(), mInitLayer, true);
}

// Texts

void HpBars::SetHpValue(const std::optional<std::string>& txt) {
    // An empty `txt` only redraws. A text given earlier wins; without one, NPC bars show current
    // and maximum HP, and the others nothing.
    if (txt) hpTextValue = txt;
    if (!HpValue) return;
    HpValue->text = hpTextValue               ? *hpTextValue
                    : mHpType == eHpType::NPC ? fmt::format("{}/{}", _curBlood, _maxBlood)
                                              : "";
}

void HpBars::SetHpValueVisible(bool visible) {
    hpTextvisible = visible;
    if (HpValue) HpValue->GetSceneObject().SetActive(visible);
}

void HpBars::SetName(const std::string& entityName) {
    EntityName = entityName;
    if (TextName) TextName->text = entityName;
}

void HpBars::SetDefenceImg(int physicalDefence, int magicDefence) {
    mPhysicalDefence = physicalDefence;
    mMagicDefence = magicDefence;
    if (!defeneceLevelImg) return;
    // With 30 physical and 70 magic, magic wins, and 70 reaches the first two entries of
    // `DefenceRange`, so level 2 picks `tj_icon_mk_2`. A tie goes to the physical icon, and a
    // value below 1 shows none.
    const int defence = std::max(physicalDefence, magicDefence);
    const Images images = defence == physicalDefence ? PhysicalDefenceImgNames : MagicDefenceImgNames;
    const auto level = std::count_if(std::begin(DefenceRange), std::end(DefenceRange),
                                     [=](int from) { return defence >= from; });
    defeneceLevelImg->GetSceneObject().SetActive(level > 0);
    if (level > 0) OrvanExt::SetSprite(defeneceLevelImg.get(), At(images, level));
}

// Pool

std::string HpBars::PoolOf(eHpType type) {
    return "HpBars" + std::string(EnumName(type));
}

// Follows the type of the last `Set`, so the bar returns to the pool of the style whose template
// it holds.
std::string HpBars::GetPoolType() const {
    return PoolOf(mHpType);
}

std::string HpBars::GetHpPath() const {
    return StyleOf(mHpType).asset;
}

void HpBars::InitPoolable(const Value&) {
    GetTransform().AddRect();
    // `SetVisible(true)` is merely ignored while the setting is off, so a new bar has to be hidden
    // here.
    if (GameSettings::IsShowBattleBlood == 0) SetVisible(false);
}

void HpBars::ResetPoolable(const Value&) {
    mIsParked = false;
    SetVisible(true);
}

void HpBars::Remove() {
    mIsParked = true;
    OnRemoveClear();
    // Hides the object directly, because the `SetVisible(false)` in `OnRemoveClear` is refused
    // while the temporary force is still on.
    GetSceneObject().SetActive(false);
}

void HpBars::OnRemoveClear() {
    SetInitLayer();
    SetVisible(false);
    mTempForceNoHide = false;
}

void HpBars::Delete() {
    // Set before the object is destroyed, so that `DestroyMono` can tell this end from an
    // unexpected one, where it logs an error and unloads by itself.
    hasDestry = true;
    Unload();
    UtilGameObject::DestroySelf(&GetSceneObject());
}

void HpBars::DestroyMono() {
    if (hasDestry) return;
    Logger::LogError("error " + GetSceneObject().name);
    Unload();
}

} // namespace Orvan
