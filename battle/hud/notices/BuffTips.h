#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

namespace Orvan {

// Tells over a hero what a buff has changed. Mirrored for the attack side.
class BuffAttriTip : public UIPoolableBase<BuffAttriData> {
    ORVAN_TYPE(BuffAttriTip, UIPoolBase)

public:
    void SetActive(bool) { Refresh(); }
    void RefreshView() { Refresh(); }
    void Remove() override;

protected:
    std::string MainAsset() const override { return "Battle/Pendant/BuffAttrTip.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void Reset() override;
    void OnRefresh() override;

private:
    void RefreshPos();
    void ShowAboveMask(const Value&);

    Ref<SceneObject> Side1, Side2;
    Ref<Text> mTextRed, mTextBlue, mTextGolden;
};

class BuffAttrTipDebuff : public BuffAttriTip {
    ORVAN_TYPE(BuffAttrTipDebuff, BuffAttriTip)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/BuffAttrTip02.prefab"; }
};

struct TipData {
    std::string Text;
    Vec2 WorldOrigin;
};

// A text at a point of the screen, for as long as its template's animation runs.
class TinyTipComp : public UIPoolableBase<TipData> {
    ORVAN_TYPE(TinyTipComp, UIPoolBase)

public:
    void Remove() override;

protected:
    std::string MainAsset() const override { return "UI/Common/tiny_tip.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void Reset() override;
    void OnRefresh() override;

private:
    Ref<Text> _txt;
    Ref<Canvas> mCanvas;
    Ref<Tween> _tweener; // of the template; it ends the tip
};

// A label of one text.
class BuffInfo : public Behaviour {
    ORVAN_TYPE(BuffInfo, Behaviour)

public:
    void Init(); // finds the text
    void SetText(const std::string& txt) { _txt->text = txt; }

private:
    Ref<Text> _txt;
};

} // namespace Orvan
