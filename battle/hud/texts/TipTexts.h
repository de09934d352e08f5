#pragma once

#include "battle/hud/texts/FloatingText.h"
#include "battle/shared/Tips.h"

namespace Orvan {

struct MissTextData {
    Vec3 ShowPos;
};

// A word over an entity: the template's own.
class MissText : public FloatingText<MissTextData> {
    ORVAN_TYPE(MissText, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/UI/MissText.prefab"; }
    void InitParent() override;
};

class InvinsibleText : public MissText {
    ORVAN_TYPE(InvinsibleText, MissText)

protected:
    std::string MainAsset() const override { return "Battle/UI/InvinsibleText.prefab"; }
};

struct EnergyTextData {
    int Count = 0;
    Vec3 ShowPos;
};

// The energy that an entity has gained.
class EnergyText : public FloatingText<EnergyTextData> {
    ORVAN_TYPE(EnergyText, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/UI/EnergyText.prefab"; }
    void InitParent() override;
    void SetText() override { mText->text = "+" + ToText(_data.Count); }
};

// What a buff says of itself.
class BuffText : public FloatingText<BuffTextData> {
    ORVAN_TYPE(BuffText, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/BuffAttrText.prefab"; }
    const char* TextPath() const override { return "daxiao/BuffAttrText_anim/Content"; }
    void InitParent() override;
    void SetText() override { mText->text = _data.content; }
};

struct FloatEffectData {
    int ID = 0; // of the effect's row
    Vec3 Pos;
};

// An effect in front of all others, for as long as its row says.
class FloatEffect : public UIPoolableBase<FloatEffectData> {
    ORVAN_TYPE(FloatEffect, UIPoolBase)

public:
    static void Show(int effectId, const Vec3& pos);
    void Remove() override;

protected:
    std::string MainAsset() const override;
    bool IsUI() const override { return false; }
    void InitBody() override {}
    void OnRefresh() override;
};

} // namespace Orvan
