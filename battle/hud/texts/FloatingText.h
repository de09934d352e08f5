#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/view/MainCamera.h"
#include "core/util/UtilGameObject.h"
#include "engine/ui/Text.h"

namespace Orvan {

// A text that stands at a place of the battle's scene for a short time, turned as the camera is when it
// appears. Its template moves and fades it. The record has the place as `ShowPos`.
template <class T> class FloatingText : public UIPoolableBase<T> {
protected:
    static constexpr float kLife = 2.5f; // seconds

    bool IsUI() const override { return true; }
    virtual const char* TextPath() const { return "top/turn/text"; } // in the template
    virtual void InitParent() = 0;
    virtual void SetText() {} // unless the template's own text is shown
    virtual void RefreshPos() { this->GetTransform().SetPosition(this->_data.ShowPos); }

    void InitBody() override {
        InitParent();
        mText = UtilGameObject::GetChild<Text>(this->_goMain.get(), TextPath());
    }

    void Reset() override { this->EndAfter(kLife); }

    void OnRefresh() override {
        if (!mText) return;
        SetText();
        const Ref<Camera> camera = MainCamera::Instance().Camera;
        mText->GetTransform().SetEuler({0, camera ? camera->GetTransform().Euler().y : 0, 0});
        RefreshPos();
    }

    Ref<Text> mText;
};

} // namespace Orvan
