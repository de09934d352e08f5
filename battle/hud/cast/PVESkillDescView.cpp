/*
 * Fills a small panel with the name, type icon and backgrounds of a skill. Init loads the panel
 * and OnLoaded finds its parts and hides it; SetSkillDesc then sets the contents, while making it
 * visible is left to Show.
 */
#include "battle/hud/cast/PVESkillDescView.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/entities/AttributeTower.h"
#include "core/util/UtilGameObject.h"
#include "data/Tables.h"
#include "engine/ui/Text.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/OrvanExt.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(PVESkillDescView)

void PVESkillDescView::Init() {
    // The flag is set before the load ends, so a second call meanwhile starts no other load. A
    // failed load clears it again, which lets a later Init retry.
    if (std::exchange(isInit, true)) return;
    ModelPoolMgr::Instance().Load(
        "UI/BattlePanel/pnl_SkillDescView.prefab", ResourceRefType::UI,
        [self = Ref(this)](SceneObject* panel, Resource*) { self->OnLoaded(*panel); },
        [self = Ref(this)] { self->isInit = false; });
}

void PVESkillDescView::OnLoaded(SceneObject& panel) {
    if (!panel.GetComponent<Canvas>()) ViewMgr::Instance().AddToAndCanvas(ROOT_ABOVE_MAIN, panel);
    SkillDescUI = &panel;
    skillTypeImage = UtilGameObject::FindChild<Image>(&panel, "img_skillType");
    skillNameTxt = UtilGameObject::FindChild<Text>(&panel, "txt_name");
    ImgageBgDi = UtilGameObject::FindChild<Image>(&panel, "img_bg2");
    ImageBgkuang = UtilGameObject::FindChild<Image>(&panel, "img_bg1");
    Hide();
}

void PVESkillDescView::SetSkillDesc(const AttributeTower& tower, const PVESkill& skill) {
    constexpr int kStrong = 4; // the row's type that has a look of its own
    constexpr std::array<const char*, 6> SkillTypeImgPath = {
        "", "pve_skill_str_", "pve_skill_ats_", "pve_skill_ats_", "pve_skill_ats_", "pve_skill_ats_"};
    // Returning here leaves the former texts and sprites in the hidden panel.
    if (tower.astro() == 0) return Hide();
    const auto& row = skill.Config();
    const std::string look = row.type == kStrong ? "2" : "1";
    const auto set = [](const Ref<Image>& image, const std::string& sprite) {
        if (image) OrvanExt::SetSprite(image.get(), sprite);
    };
    // The strong type has one fixed icon and ignores damageType. For the others damageType picks
    // the prefix, and look is then "1": a damageType of 3 gives "pve_skill_ats_1". A value outside
    // the table keeps the icon as it was.
    if (row.type == kStrong) {
        set(skillTypeImage, "pve_skill_ats_2");
    } else if (row.damageType >= 0 && row.damageType < static_cast<int>(SkillTypeImgPath.size())) {
        set(skillTypeImage, At(SkillTypeImgPath, row.damageType) + look);
    }
    if (skillNameTxt) skillNameTxt->text = row.name;
    set(ImgageBgDi, "pve_skill_bg1_" + look);
    set(ImageBgkuang, "pve_skill_bg2_" + look);
}

} // namespace Orvan
