/*
 * Creates, registers and hands out the configuration tables. `AllTables` owns each table that was
 * added, while the registry only points to the current one of each class, so replacing or
 * forgetting a table leaves old references valid. Getters take one of two ways: `GetConfig` asks
 * the registry and calls `Load` each time, `GetOnce` keeps a pointer until `Clear` raises the
 * content counter.
 */
#include "data/ConfigMgr.h"

#include "data/ConfigAtlas.h"
#include "data/ConfigButtonAudio.h"
#include "data/ConfigModule.h"
#include "data/ConfigOther.h"
#include "data/Tables.h"

namespace Orvan::Config {
namespace {

// Never destroyed: callers keep tables and rows, and the worker may still be at one when the process ends.
std::vector<std::unique_ptr<IGameConfig>>& AllTables() {
    static auto* tables = new std::vector<std::unique_ptr<IGameConfig>>;
    return *tables;
}

int gContent = 0; // counts the contents whose tables have been read

// Keeps its first result, whatever is registered later, as long as the content stays.
template <class T> T& GetOnce() {
    static T* first = nullptr;
    // One pair of statics exists per table class. -1 never equals the counter, which starts at 0,
    // so the first call fetches.
    static int content = -1;
    if (content != gContent) {
        first = &ConfigMgr::GetConfig<T>();
        // Noted only after `GetConfig` has returned: if that throws, the next call tries again.
        content = gContent;
    }
    // Repeated calls for the same content get here without a registry lookup or a `Load`.
    return *first;
}

} // namespace

ConfigMgr::Registry ConfigMgr::mConfigs;

IGameConfig& ConfigMgr::Add(std::unique_ptr<IGameConfig> config) {
    // Growth of the vector moves only the owning pointers; the table itself keeps its address.
    IGameConfig& added = *AllTables().emplace_back(std::move(config));
    // `GetConfig` searches by the address of `T::StaticType()`, so `GetType()` has to yield that
    // same object for the table to be found again.
    mConfigs.Set(&added.GetType(), &added);
    return added;
}

void ConfigMgr::Clear() {
    mConfigs.Clear();
    // Without this step the getters that use `GetOnce` would go on returning tables of the
    // previous content. After the first `Clear` the counter is 1, a cache filled before holds 0,
    // and so it fetches anew.
    ++gContent;
}

void ConfigMgr::LoadByThread() {
    // Uses `Add` and not `GetConfig`, because the latter would call `Load` right here on the
    // calling thread. All three are registered before the loop, which must not see the registry
    // change while it runs.
    Add(std::make_unique<ConfigCfgSkill>());
    Add(std::make_unique<ConfigCfgBullet>());
    Add(std::make_unique<ConfigCfgBuff>());
    for (const auto& [type, config] : mConfigs)
        config->LoadByThread();
}

bool ConfigMgr::IsLoadFinish() {
    // An empty registry counts as finished, as it does right after `Clear`.
    for (const auto& [type, config] : mConfigs) {
        if (!config->IsLoaded()) return false;
    }
    return true;
}

// Asks the registry at each call, so it switches to the new table once `LoadByThread` has
// registered one; a reference taken earlier still leads to the old table.
ConfigCfgSkill& ConfigMgr::GetSkillConfig() {
    return GetConfig<ConfigCfgSkill>();
}

ConfigCfgBullet& ConfigMgr::GetBulletConfig() {
    return GetConfig<ConfigCfgBullet>();
}

ConfigCfgTriggerEffect& ConfigMgr::GetConfigCfgTriggerEffect() {
    return GetConfig<ConfigCfgTriggerEffect>();
}

ConfigCfgTarget& ConfigMgr::GetTargetConfig() {
    return GetConfig<ConfigCfgTarget>();
}

ConfigCfgTargetTemplate& ConfigMgr::GetTargetTemplate() {
    return GetConfig<ConfigCfgTargetTemplate>();
}

ConfigCfgDamage& ConfigMgr::GetDamage() {
    return GetConfig<ConfigCfgDamage>();
}

ConfigCfgHitMark& ConfigMgr::GetHitMark() {
    return GetConfig<ConfigCfgHitMark>();
}

ConfigCfgRestraint& ConfigMgr::GetCConfigCfgRestraint() {
    return GetOnce<ConfigCfgRestraint>();
}

ConfigCfgEffect& ConfigMgr::GetEffectConfig() {
    return GetConfig<ConfigCfgEffect>();
}

ConfigCfgEffectOffset& ConfigMgr::GetConfigCfgEffectOffset() {
    return GetConfig<ConfigCfgEffectOffset>();
}

ConfigCfgEffectTime& ConfigMgr::GetEffectTimeConfig() {
    return GetConfig<ConfigCfgEffectTime>();
}

ConfigCfgCameraShake& ConfigMgr::GetCameraShakeConfig() {
    return GetConfig<ConfigCfgCameraShake>();
}

ConfigCfgKnock& ConfigMgr::GetKnock() {
    return GetConfig<ConfigCfgKnock>();
}

ConfigCfgGeneral& ConfigMgr::GetConfigCfgGeneral() {
    return GetConfig<ConfigCfgGeneral>();
}

ConfigCfgBuff& ConfigMgr::GetBuffConfig() {
    return GetConfig<ConfigCfgBuff>();
}

ConfigCfgBuffColor& ConfigMgr::GetBuffColorConfig() {
    return GetConfig<ConfigCfgBuffColor>();
}

ConfigCfgBuffLose& ConfigMgr::GetBuffLose() {
    return GetConfig<ConfigCfgBuffLose>();
}

ConfigCfgBuffReplace& ConfigMgr::GetBuffReplace() {
    return GetConfig<ConfigCfgBuffReplace>();
}

ConfigCfgBuffRule& ConfigMgr::GetBuffRuleConfig() {
    return GetConfig<ConfigCfgBuffRule>();
}

ConfigCfgSummon& ConfigMgr::GetSummonConfig() {
    return GetConfig<ConfigCfgSummon>();
}

ConfigCfgSummonAffect& ConfigMgr::GetSummonAffect() {
    return GetConfig<ConfigCfgSummonAffect>();
}

ConfigCfgSummonAlly& ConfigMgr::GetSummonAlly() {
    return GetConfig<ConfigCfgSummonAlly>();
}

ConfigCfgBossSummonMonster& ConfigMgr::GetBossSummonMonster() {
    return GetConfig<ConfigCfgBossSummonMonster>();
}

ConfigCfgShapeShift& ConfigMgr::GetShapeShift() {
    return GetConfig<ConfigCfgShapeShift>();
}

ConfigCfgGate& ConfigMgr::GetGate() {
    return GetConfig<ConfigCfgGate>();
}

ConfigCfgAffect& ConfigMgr::GetConfigCfgAffect() {
    return GetConfig<ConfigCfgAffect>();
}

ConfigCfgMonsterGoTo& ConfigMgr::GetMonsterGoTo() {
    return GetOnce<ConfigCfgMonsterGoTo>();
}

ConfigCfgObstacle& ConfigMgr::GetCofigObstacle() {
    return GetConfig<ConfigCfgObstacle>();
}

ConfigCfgGeneralShaderParams& ConfigMgr::GetConfigCfgGeneralShaderParams() {
    return GetOnce<ConfigCfgGeneralShaderParams>();
}

ConfigCfgAudio& ConfigMgr::GetAudioConfig() {
    return GetConfig<ConfigCfgAudio>();
}

ConfigCfgSpriteAudio& ConfigMgr::GetConfigCfgSpriteAudio() {
    return GetConfig<ConfigCfgSpriteAudio>();
}

ConfigAtlas& ConfigMgr::GetAtlasConfig() {
    return GetOnce<ConfigAtlas>();
}

ConfigModule& ConfigMgr::GetModuleConfig() {
    return GetOnce<ConfigModule>();
}

ConfigButtonAudio& ConfigMgr::GetButtonAudioConfig() {
    return GetOnce<ConfigButtonAudio>();
}

// Unlike the three getters above, this one looks the table up each time, so a `ConfigOther` passed
// to `Add` is returned from the next call on.
ConfigOther& ConfigMgr::GetOtherConfig() {
    return GetConfig<ConfigOther>();
}

} // namespace Orvan::Config
