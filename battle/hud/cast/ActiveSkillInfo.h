#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

class AttributeTower;
class PVESkill;

struct ActiveSkillData {
    int OwnerId = 0;

    AttributeTower* Owner() const; // null when there is no such tower
};

// Stands at a tower: how far its active skills have charged, and which of them the next cast takes.
// Its template is the tower's; use its name for the pool.
class ActiveSkillInfo : public UIPoolableUpdateBase<ActiveSkillData> {
    ORVAN_TYPE(ActiveSkillInfo, UIPoolBase)

public:
    void SetActive(bool isActive); // shown with the tower's view
    void RefreshView() { Refresh(); }
    void SetIconImage(const std::string& iconName);
    void RefreshUI();
    void RefreshOwnerCollider(bool /*isBigCollider*/) {}
    void Remove() override;

protected:
    std::string MainAsset() const override;
    bool IsUI() const override { return true; }
    void InitBody() override;
    void OnRefresh() override;
    void OnUpdateFrame() override { RefreshUI(); }

private:
    using Part = Ref<SceneObject>;

    void RefreshFills(const AttributeTower& tower, const PVESkill& first, const PVESkill* second);
    void ShowIconOf(const PVESkill& skill);
    void SetGray(bool isGray);

    bool mIsShow = true, isGrayIcon = false;
    int lastActiveSkillId = -1; // whose icon is shown
    Ref<Image> imgCd, imgCd2, imgCd2Effect;
    Ref<ImageEx> iconImg;
    Part objFrameAni, objReadyFx, objReadyFx2;
};

// Lies below a tower whose active skill is ready.
class ActiveSkillReadyFx : public UIPoolableBase<ActiveSkillData> {
    ORVAN_TYPE(ActiveSkillReadyFx, UIPoolBase)

public:
    void SetActive(bool isActive);
    void RefreshView() { Refresh(); }
    void Remove() override;

protected:
    std::string MainAsset() const override;
    bool IsUI() const override { return false; }
    void InitBody() override;
    void OnRefresh() override;

private:
    bool mIsShow = true;
};

} // namespace Orvan
