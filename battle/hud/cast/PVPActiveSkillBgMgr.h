#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "core/Singleton.h"

namespace Orvan {

struct PVPActiveSkillBgData {
    int Tribal = 1; // the element, from 1
};

// The scenery behind a hero's active skill, another one for each element.
class PVPActiveSkillBgCom : public UIPoolableBase<PVPActiveSkillBgData> {
    ORVAN_TYPE(PVPActiveSkillBgCom, UIPoolBase)

public:
    void Hide() { GetSceneObject().SetActive(false); }

protected:
    std::string MainAsset() const override {
        return "Battle/Pendant/ActiveSkill/prefab_active_skill_bg.prefab";
    }
    bool IsUI() const override { return false; }
    void InitBody() override;
    void OnRefresh() override;

private:
    std::vector<Ref<SceneObject>> _listChild; // by element
};

// The one of them; made when it is needed first.
class PVPActiveSkillBgMgr : public QSingleton<PVPActiveSkillBgMgr> {
    ORVAN_TYPE(PVPActiveSkillBgMgr, Object)

public:
    void Show(int tribal);
    void Hide();
    void Clear();

private:
    UIItemRef<PVPActiveSkillBgCom> _com;
};

} // namespace Orvan
