/*
 * Two HP bars that share a template and count in layers of `HP_UNIT`. In both, `UpdateBars` sets a
 * target and a speed, and `OnFrameUpdate` moves the shown progress there and draws it. The special
 * bar drains as its monster loses HP; the endless one draws the damage summed from `AddHpEvent`
 * instead of the HP given to `Set`.
 */
#include <cmath>

#include "battle/hud/bars/HpBars.h"
#include "battle/pve/BattleController.h"
#include "core/modules/EventKeys.h"
#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(SpecialHpBar)
ORVAN_DEFINE(EndLessHpBar)

namespace {

constexpr const char* kTemplate = "Battle/UI/SpecialHp.prefab";
constexpr int HP_UNIT = 10000; // in a layer
constexpr int HPLoopCount = 4; // layers until the images begin anew
constexpr float LerpTime = 1;  // seconds that a change takes
constexpr std::array SliderImgNames = {"zd_hp_3_up_5", "zd_hp_3_up_4", "zd_hp_3_up_3", "zd_hp_3_up_2",
                                       "zd_hp_3_up_1"};

// Gives 0 to 3, so the next index is still inside the image list: 25000 HP give 2, and 45000 give
// 0 again.
int ImageOf(std::int64_t hp) {
    return static_cast<int>(hp / HP_UNIT % HPLoopCount);
}

float Fraction(float value) {
    return value - std::floor(value);
}

} // namespace

void SpecialHpBar::InitValue(std::int64_t maxHp, std::int64_t /*curHp*/) {
    InitRefresh = false;
    curIndex = -1; // the images are still those of the last monster
    totalHpAmount = targetValue = curProgress = static_cast<float>(maxHp) / HP_UNIT;
}

std::string SpecialHpBar::GetHpPath() const {
    return kTemplate;
}

void SpecialHpBar::UpdateBars() {
    if (!slider || !slideImg) return;
    targetValue = totalHpAmount * static_cast<float>(_curBlood) / static_cast<float>(_maxBlood);
    if (curProgress >= targetValue) {
        // The gap in layers is also the speed per second: from 2.5 to 2 the bar drains 0.5 a
        // second. A further loss sets the speed anew for the gap then left.
        Speed = (curProgress - targetValue) / LerpTime;
    } else {
        curProgress = targetValue;
    }
    // Rounds up, so 20001 HP still count as 3 layers.
    if (TextHpCount) TextHpCount->text = "x" + ToText((_curBlood + HP_UNIT - 1) / HP_UNIT);
}

void SpecialHpBar::OnFrameUpdate() {
    if (!slider || !slideImg) return;
    // The first frame with a template jumps to the target, so a monster that arrives wounded shows
    // no loss.
    if (!std::exchange(InitRefresh, true)) {
        curProgress = targetValue;
        RefreshHpProgress();
    }
    if (curProgress <= targetValue) return;
    curProgress -= EngineTime::DeltaTime() * Speed;
    RefreshHpProgress();
}

void SpecialHpBar::RefreshHpProgress() {
    // A long frame could carry the progress past the target.
    curProgress = std::max(curProgress, targetValue);
    const int i = ImageOf(_curBlood);
    // `curIndex` holds the index plus one; -1 matches none and so forces the images to be set.
    if (i + 1 != std::exchange(curIndex, i + 1)) {
        const bool isLast = curProgress < 1;
        SetLayers(isLast ? "" : At(SliderImgNames, i), At(SliderImgNames, isLast ? 1 : i + 1));
    }
    slider->SetValue(Fraction(curProgress));
}

void SpecialHpBar::OnRemoveClear() {
    HpBars::OnRemoveClear();
    InitRefresh = false;
}

std::string EndLessHpBar::GetHpPath() const {
    return kTemplate;
}

void EndLessHpBar::OnObjectEnabled() {
    // Registered only while the object is enabled, so a parked bar counts no damage.
    BattleController::Instance().RegisterCommand<int>(ConstCtrl::AddHpEvent, {this, &EndLessHpBar::OnAddHp});
}

void EndLessHpBar::OnObjectDisabled() {
    BattleController::Instance().UnRegisterCommand<int>(ConstCtrl::AddHpEvent,
                                                        {this, &EndLessHpBar::OnAddHp});
    curIndex = -1;
    curProgress = 0;
}

void EndLessHpBar::OnAddHp(int, int addHp) {
    if (addHp <= 0) return;
    AccumulateDamage += addHp;
    UpdateBars();
}

void EndLessHpBar::UpdateBars() {
    if (!slider || !slideImg) return;
    targetValue = static_cast<float>(AccumulateDamage) / HP_UNIT;
    Speed = (targetValue - curProgress) / LerpTime;
    if (!TextHpCount) return;
    TextHpCount->text.clear();
    if (InfiniteText) InfiniteText->SetActive(true);
}

void EndLessHpBar::OnFrameUpdate() {
    if (!slider || !slideImg || curProgress >= targetValue) return;
    curProgress = std::min(curProgress + EngineTime::DeltaTime() * Speed, targetValue);
    const int i = ImageOf(AccumulateDamage);
    if (i + 1 != std::exchange(curIndex, i + 1)) SetLayers(At(SliderImgNames, i), At(SliderImgNames, i + 1));
    // Damage empties the layer: 12500 make 1.25 layers, so the slider stands at 0.75.
    slider->SetValue(1 - Fraction(curProgress));
}

} // namespace Orvan
