#include "Player.h"

#include <cstdio>

#include "Log.h"
#include "core/startup/NativePanel.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

void Player::Look() {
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

void Player::Say(std::string& last, const std::string& text) {
    if (text == last) return;
    last = text;
    std::printf("[panel] %s\n", WithoutTags(text).c_str());
}

} // namespace Orvan
