#pragma once

#include "engine/scene/Tween.h"
#include "ui/binder/ComViewLoader.h"

// What moves in views.
namespace Orvan::ViewMotion {

// Texts, sliders and images that change over time
void SetTxtAnim(ComViewLoader& view, int hash, const std::string& text, int fontSize);
void SetTxtTimeAnim(ComViewLoader& view, int hash, int start, int end, float seconds);
void SetTxtNumberAnim(ComViewLoader& view, int hash, std::int64_t end, float seconds);
Tween* SetTxtNumberAnimWithFmt(ComViewLoader& view, int hash, std::int64_t start, std::int64_t end,
                               const std::string& format, float seconds);
Tween* SetSldValueAnim(ComViewLoader& view, int hash, float value, float seconds);
void AnimImgAlphaStart(ComViewLoader& view, int kind, int hash, float seconds);
void CallAnimSliderStar(ComViewLoader& view, int kind, int hash, int runCount, float curRatio, float endRatio,
                        const ScriptFunction& fn);

// The animator of the view, and animations of widgets
void SetAnimInt(ComViewLoader& view, int id, int value);
void PlayAnimByName(ComViewLoader& view, const std::string& state);
void PlayAnimOnGO(ComViewLoader& view, int kind, int hash);
void PlayAnimatorByName(ComViewLoader& view, int kind, int hash, const std::string& state);

// Tween components on widgets
void TweenRestart(ComViewLoader& view, int kind, int hash);
void Playbacks(ComViewLoader& view, int kind, int hash);
float GetTweenDuration(ComViewLoader& view, int kind, int hash);
void PauseTween(ComViewLoader& view, int kind, int hash);
// Raises a view event of the scripts
void AddCompleteViewNotify(ComViewLoader& view, int kind, int hash, const std::string& id, int key);
void TweenRestartByID(ComViewLoader& view, int kind, int hash, const std::string& id); // in all views

} // namespace Orvan::ViewMotion
