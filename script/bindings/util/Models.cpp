/*
 * Gives scripts models from ModelPoolMgr and collects the asset paths that skills need.
 * AddSkillResList turns a skill's ID into paths and appends them to UtilLua::SkillResList; scripts
 * then read that list by count and index, and empty it with ClearSkillResList. The list is
 * optional and is created here by the first AddSkillResList, so the functions that read or clear
 * it check for it first.
 */
#include "battle/shared/UtilBattle.h"
#include "battle/view/pve/Flag.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "io/assets/ModelPoolMgr.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

void LoadGo(const std::string& path, const ScriptFunction& callBack) {
    ModelPoolMgr::Instance().Load(path, ResourceRefType::Lua, [callBack](SceneObject* go, Resource* res) {
        // Lives until the lambda returns, so the resource is held for as long as the script's
        // callback runs.
        const Kept<Resource> held = res;
        if (callBack) callBack(go);
    });
}

const Binding kModels("Orvan.UtilLua", [](const Module& util) {
    util.members<&LoadGo, &Flag::SetFlag, &Flag::RemoveFlag>()
        .bind<[](SceneObject* go) { ModelPoolMgr::Instance().UnLoad(go); }>("UnLoadGo")
        .bind<[](const std::string& path, int count) { ModelPoolMgr::Instance().SetCapacicy(path, count); }>(
            "SetPoolCapacity")
        .bind<[](const std::string& path, int count, const ScriptFunction& callback) {
            ModelPoolMgr::Instance().InitWithTimer(path, count, callback);
        }>("InitPoolWithTimer");
});

constexpr int kNoModel = 9999; // stands for nothing, like 0

// Needs the list to exist already. IDs 0 and 9999 add nothing; any other appends one path, even if
// the same path is there already.
void AddSkillRes(int resId) {
    if (resId != 0 && resId != kNoModel)
        UtilLua::SkillResList->push_back(UtilBattle::GetEffectPathByResId(resId));
}

void AddSkillBulletRes(int resId) {
    if (resId != 0 && resId != kNoModel)
        UtilLua::SkillResList->push_back(UtilBattle::GetBulletPathByResId(resId));
}

// Adds the effects and the bullet of a skill.
void AddSkillResList(int skillId) {
    // Must come first, since the two helpers use the list without a check.
    if (!UtilLua::SkillResList) UtilLua::SkillResList.emplace();
    // A render config takes precedence: its effects, the explosion effects of its main bullet and
    // that bullet are added, and the skill table below is not read.
    if (const ConfigSkillRenderItem* look = UtilBattle::GetPVE_SkillRenderConfig(skillId)) {
        for (const auto& fx : look->FxList)
            AddSkillRes(fx.Res);
        for (const auto& fx : look->MainBullet.ExplodeFxList)
            AddSkillRes(fx.Res);
        return AddSkillBulletRes(look->MainBullet.Res);
    }
    // Without a render config the skill table decides, and there an unknown ID is an error.
    const auto* skill = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!skill) throw NullReference("there is no skill " + ToText(skillId));
    for (const int effect : skill->effect)
        AddSkillRes(effect);
    // A buttleId of 0 means a skill without a bullet, which is no error. Any other ID must be in
    // the bullet table.
    if (skill->buttleId == 0) return;
    const auto* bullet = Config::ConfigMgr::GetBulletConfig().GetItem(skill->buttleId);
    if (!bullet) throw NullReference("there is no bullet " + ToText(skill->buttleId));
    AddSkillBulletRes(bullet->res);
}

const Binding kSkillAssets("Orvan.UtilLua", [](const Module& util) {
    util.members<&AddSkillResList>()
        .bind<[] {
            if (UtilLua::SkillResList) UtilLua::SkillResList->clear();
        }>("ClearSkillResList")
        .bind<[] { return UtilLua::SkillResList ? static_cast<int>(UtilLua::SkillResList->size()) : 0; }>(
            "GetSkillResCount")
        .bind<[](int index) {
            // Before anything has been collected the count is 0 and clearing does nothing, but
            // asking for an entry is an error.
            if (!UtilLua::SkillResList) throw NullReference("no skill resources have been collected");
            return At(*UtilLua::SkillResList, index);
        }>("GetSkillRes");
});

} // namespace
} // namespace Orvan::Script
