#pragma once

#include "core/Singleton.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

class AttributeTower;
class PVESkill;
class Text;

// Names the skill that the player aims. What its template lacks is left out.
class PVESkillDescView : public QSingleton<PVESkillDescView> {
    ORVAN_TYPE(PVESkillDescView, Object)

public:
    void Init(); // loads it, once
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
    void SetSkillDesc(const AttributeTower& tower,
                      const PVESkill& skill); // hides it for a tower without sign

private:
    void OnLoaded(SceneObject& panel);
    void SetActive(bool isActive) {
        if (SkillDescUI) SkillDescUI->SetActive(isActive);
    }

    bool isInit = false;
    Ref<SceneObject> SkillDescUI;
    Ref<Image> skillTypeImage, ImgageBgDi, ImageBgkuang;
    Ref<Text> skillNameTxt;
};

} // namespace Orvan
