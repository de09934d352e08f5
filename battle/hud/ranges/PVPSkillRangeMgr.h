#pragma once

#include <optional>

#include "battle/hud/framework/UIPoolableBase.h"
#include "core/Singleton.h"

namespace Orvan {

class PVPEntity;

struct PVPSkillRangeData {
    Vec3 PosBegin, PosEnd;
    float Range = 0;
    int SkillID = 0;
};

// Shows where the elf's skill that the player drags would go, and whom it would hit.
class PVPSkillRangeCom : public UIPoolableBase<PVPSkillRangeData> {
    ORVAN_TYPE(PVPSkillRangeCom, UIPoolBase)

public:
    void Show(bool isSelf); // for a skill on the own side, or on the other
    void Hide();
    void Remove() override;
    void SetPos(const Vec3& posBegin, const Vec3& posEnd, float range);

protected:
    std::string MainAsset() const override { return "UIParts/PVP/PVPElfSkillRange.prefab"; }
    bool IsUI() const override { return false; }
    void InitBody() override;
    void Reset() override { ShowParts(); }
    void OnRefresh() override;

private:
    void ShowParts() const;
    void _setTarget(const std::vector<PVPEntity*>& targets) const;

    Ref<SceneObject> _tsArea, _tsArrow, _tsBot;
    Ref<SceneObject> _goAreaSelf, _goAreaEnemy, _goArrowEnemy;
    bool IsSameSide = false;
    bool mIsSideChosen = false; // else the template's own parts are shown
    bool mIsShown = true;
};

// The one of them. The scripts show, move and hide it.
class PVPSkillRangeMgr : public QSingleton<PVPSkillRangeMgr> {
    ORVAN_TYPE(PVPSkillRangeMgr, Object)

public:
    void Refresh(const Vec3& posBegin, const Vec3& posEnd, float aoeRange, int skillID);
    void StartCheck(bool isSelf); // before or after the first `Refresh`
    void Hide();
    // Has the attack side's elf cast the skill there.
    void CheckCastSkill(int skillID, const Vec3& posBegin, const Vec3& posEnd, float aoeRange);

private:
    UIItemRef<PVPSkillRangeCom> _com;
    std::optional<bool> mIsSelf; // the side that was chosen last
};

} // namespace Orvan
