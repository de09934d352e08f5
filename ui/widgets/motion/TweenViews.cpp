// What views do with animated texts, sliders and images.

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/TweenUtil.h"

namespace Orvan {

// The 0.1 seconds are for growing and again for shrinking; with the fixed waits of TweenTextFont
// the text is green for 0.45 seconds.
void ComViewLoader::SetTxtAnim(int hash, const std::string& text, int fontSize) {
    TweenUtil::TweenTextFont(Need<Text>(txt_, hash), text, fontSize, 0.1f);
}

// From 90 to 0 the text is first "90", then runs from "01:30" to "00:00". An end above the start
// counts up from 0 instead.
void ComViewLoader::SetTxtTimeAnim(int hash, int start, int end, float seconds) {
    TweenUtil::TweenTimeValue(Need<Text>(txt_, hash), start, end, seconds);
}

// Starts from the number in the text as the tween begins, so that text has to be a number already.
void ComViewLoader::SetTxtNumberAnim(int hash, int end, float seconds) {
    TweenUtil::TweenValue(Need<Text>(txt_, hash), end, seconds);
}

Tween* ComViewLoader::SetTxtNumberAnimWithFmt(int hash, int start, int end, const std::string& format,
                                              float seconds) {
    return TweenUtil::TweenValueWithFormat(Need<Text>(txt_, hash), start, end, format, seconds);
}

// What comes back is the sequence around the slider's tween.
Tween* ComViewLoader::SetSldValueAnim(int hash, float value, float seconds) {
    return TweenUtil::TweenSlider(Need<Slider>(sld_, hash), value, seconds);
}

// Does nothing when the object or its AnimationImageAlpha is absent.
void ComViewLoader::AnimImgAlphaStart(int kind, int hash, float seconds) {
    const SceneObject* object = FindObject(kind, hash);
    if (auto* animation = object ? object->GetComponent<AnimationImageAlpha>() : nullptr)
        animation->CallStarTween(seconds);
}

// Without the object or its AnimationSlider nothing runs, and fn is not called from here; a caller
// must not wait for it.
void ComViewLoader::CallAnimSliderStar(int kind, int hash, int runCount, float curRatio, float endRatio,
                                       const ScriptFunction& fn) {
    const SceneObject* object = FindObject(kind, hash);
    if (auto* animation = object ? object->GetComponent<AnimationSlider>() : nullptr)
        animation->CallAnimSliderStar(runCount, curRatio, endRatio, fn);
}

} // namespace Orvan
