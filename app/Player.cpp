#include "Player.h"

#include <cstdio>

#include "Log.h"
#include "battle/pve/BattleProxy.h"
#include "core/startup/NativePanel.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "ui/LuaPanel.h"
#include "ui/binder/WidgetKind.h"

namespace Orvan {

void Player::Look() {
    if (mIsAlone) GoOn();
    const Ref<NativePanel> panel = NativePanel::Instance();
    if (!panel || !panel->GetSceneObject().ActiveInHierarchy()) return;
    const SceneObject* view = &panel->GetSceneObject();
    const Text* text = UtilGameObject::FindChild<Text>(view, "Text");
    if (text && text->IsActiveAndEnabled()) Say(mText, text->text);

    const Slider* slider = UtilGameObject::FindChild<Slider>(view, "sld_progress");
    const int progress =
        slider && slider->IsActiveAndEnabled() ? static_cast<int>(slider->GetValue() * 10) : 0;
    if (progress != mProgress && progress > 0) std::printf("[panel] %d%%\n", progress * 10);
    mProgress = progress;

    Button* accept = UtilGameObject::FindChild<Button>(view, "btn_update");
    if (!accept || !accept->IsActiveAndEnabled()) return;
    if (const Text* size = UtilGameObject::FindChild<Text>(view, "txt_size")) Say(mUpdate, size->text);
    if (!mIsAlone) return;
    std::puts("[player] accepts the update");
    accept->Click();
}

// Touches the next button after a second's look at the screen.
void Player::GoOn() {
    struct Step {
        const char *module, *button, *what;
    };

    static constexpr Step kWay[] = {{"Login", "btn_start", "starts"},
                                    {"Menu", "btn_next", "plays the level"},
                                    {"Menu", "btn_next", "plays the match"},
                                    {"Menu", "btn_back", "goes back to the menu"},
                                    {"Menu", "btn_back", "leaves"}};
    if (mSteps == std::size(kWay)) return;
    const Step& next = kWay[mSteps];
    const SceneObject* button = LuaPanel::TryFindGO(next.module, next.button, btn_);
    if (!button || !button->ActiveInHierarchy()) {
        mSeen = 0;
        return;
    }
    if (mSeen == 0) mSeen = EngineTime::Time();
    if (EngineTime::Time() - mSeen < 1) return;
    std::printf("[player] %s\n", next.what);
    mSeen = 0;
    ++mSteps;
    button->GetComponent<Button>()->Click();
    BattleProxy::Instance().SetIsAutoFight(true); // towers cast their skills as soon as they can
}

void Player::Say(std::string& last, const std::string& text) {
    if (text == last) return;
    last = text;
    std::printf("[panel] %s\n", WithoutTags(text).c_str());
}

} // namespace Orvan
