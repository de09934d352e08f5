#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

struct SkillCastInfoData {
    std::string skillName;
    std::string heroIcon, heroQualtiyIcon; // sprites; only the first one is shown
    Vec3 ShowPos;
    Ref<PVPEntityRole> Owner;
};

// Follows a hero for a second with the name of the skill that it casts.
class SkillCastInfoAtk : public UIPoolableBase<SkillCastInfoData> {
    ORVAN_TYPE(SkillCastInfoAtk, UIPoolBase)

public:
    void SetActive(bool) { Refresh(); }
    void RefreshView() { Refresh(); }
    void Clear() { Dispose(); }

protected:
    std::string MainAsset() const override { return "UI/PVP/SkillCastInfoAtk.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void Reset() override;
    void OnRefresh() override;

private:
    void OnLateFrameUpdate() override;
    void RefreshPos();

    Ref<Text> mText;
    Ref<ImageEx> imgHeadIcon;
    Ref<CanvasGroup> _canvasGroup;
};

// The same for the other side.
class SkillCastInfoDef : public SkillCastInfoAtk {
    ORVAN_TYPE(SkillCastInfoDef, SkillCastInfoAtk)

protected:
    std::string MainAsset() const override { return "UI/PVP/SkillCastInfoDef.prefab"; }
};

} // namespace Orvan
