#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Orvan {

// The loading screen until the scripts have a UI of their own: a message, a progress bar, and the question
// whether to download an update.
class NativePanel : public SBehaviour {
    ORVAN_TYPE(NativePanel, SBehaviour)

    static void Describe(auto& type) { type.Field("AminationTime", &NativePanel::AminationTime); }

public:
    // Empty before the panel wakes and after it has been removed.
    static const Ref<NativePanel>& Instance() { return mInstance; }
    void Init();

    void SetText(const std::string& text);
    void SetVisible(bool visible);
    void SetProcessVisible(bool visible);
    void SetProcess(float percent);
    void SetProgressUpdate(int current, int total); // of the download

    // Asks the player, and calls the handler when he accepts; otherwise the application quits. Throws when
    // scripts can run: they could press the button for him.
    void ShowUpdate(std::function<void()> handler);
    void SetSize(const std::string& text); // in the open question
    void HideUpdate();
    void ClickUpdate();
    void ClickCancel();

    // Removes the panel as soon as it has been shown for `AminationTime`.
    void Hide();
    void Check();
    static void DestoryAll();

    float AminationTime = 0; // seconds
    bool IsWait = false;     // for the version service

protected:
    void InitMono() override;

private:
    void OnFrameUpdate() override;

    Ref<Text> mText, mtxt_num, mSizeText;
    Ref<Slider> mSlider;
    Ref<RawImage> mRawImage;
    Ref<SceneObject> sld_progress_update, mUpdate;
    Ref<Button> mBtnUpdate, mBtnCancel;
    std::function<void()> Handler;
    float mCurrent = 0; // percent
    double mStart = 0;
    bool mIsCheck = false;

    static inline Ref<NativePanel> mInstance;
};

} // namespace Orvan
