#pragma once

#include "data/ConfigAtlas.h"
#include "data/ConfigButtonAudio.h"
#include "data/ConfigModule.h"
#include "data/ConfigOther.h"
#include "data/Tables.h"

namespace Orvan::Config {

// The way to all tables, for the main thread. A table is made and loaded when it is first asked for.
class ConfigMgr {
public:
    using Registry = SlotMap<const TypeInfo*, IGameConfig*>;

    // Throws when the table's first load fails; from then on it is there with what could be read.
    template <class T> static T& GetConfig() {
        IGameConfig* const* known = mConfigs.Find(&T::StaticType());
        IGameConfig& config = known ? **known : Add(std::make_unique<T>());
        config.Load();
        return static_cast<T&>(config);
    }

    // Takes the place of a table of the same class; that one stays good for those who hold it.
    static IGameConfig& Add(std::unique_ptr<IGameConfig> config);

    // Registers new skill, bullet and buff tables and has all tables that are not loaded yet built by the
    // worker thread.
    static void LoadByThread();
    static bool IsLoadFinish();

    static const Registry& GetEnumerator() { return mConfigs; }

    static ConfigCfgSkill& GetSkillConfig() { return GetConfig<ConfigCfgSkill>(); }

    static ConfigCfgBullet& GetBulletConfig() { return GetConfig<ConfigCfgBullet>(); }

    static ConfigCfgTriggerEffect& GetConfigCfgTriggerEffect() { return GetConfig<ConfigCfgTriggerEffect>(); }

    static ConfigCfgTarget& GetTargetConfig() { return GetConfig<ConfigCfgTarget>(); }

    static ConfigCfgTargetTemplate& GetTargetTemplate() { return GetConfig<ConfigCfgTargetTemplate>(); }

    static ConfigCfgDamage& GetDamage() { return GetConfig<ConfigCfgDamage>(); }

    static ConfigCfgHitMark& GetHitMark() { return GetConfig<ConfigCfgHitMark>(); }

    static ConfigCfgRestraint& GetCConfigCfgRestraint() { return GetOnce<ConfigCfgRestraint>(); }

    static ConfigCfgEffect& GetEffectConfig() { return GetConfig<ConfigCfgEffect>(); }

    static ConfigCfgEffectOffset& GetConfigCfgEffectOffset() { return GetConfig<ConfigCfgEffectOffset>(); }

    static ConfigCfgEffectTime& GetEffectTimeConfig() { return GetConfig<ConfigCfgEffectTime>(); }

    static ConfigCfgCameraShake& GetCameraShakeConfig() { return GetConfig<ConfigCfgCameraShake>(); }

    static ConfigCfgKnock& GetKnock() { return GetConfig<ConfigCfgKnock>(); }

    static ConfigCfgGeneral& GetConfigCfgGeneral() { return GetConfig<ConfigCfgGeneral>(); }

    static ConfigCfgBuff& GetBuffConfig() { return GetConfig<ConfigCfgBuff>(); }

    static ConfigCfgBuffColor& GetBuffColorConfig() { return GetConfig<ConfigCfgBuffColor>(); }

    static ConfigCfgBuffLose& GetBuffLose() { return GetConfig<ConfigCfgBuffLose>(); }

    static ConfigCfgBuffReplace& GetBuffReplace() { return GetConfig<ConfigCfgBuffReplace>(); }

    static ConfigCfgBuffRule& GetBuffRuleConfig() { return GetConfig<ConfigCfgBuffRule>(); }

    static ConfigCfgSummon& GetSummonConfig() { return GetConfig<ConfigCfgSummon>(); }

    static ConfigCfgSummonAffect& GetSummonAffect() { return GetConfig<ConfigCfgSummonAffect>(); }

    static ConfigCfgSummonAlly& GetSummonAlly() { return GetConfig<ConfigCfgSummonAlly>(); }

    static ConfigCfgBossSummonMonster& GetBossSummonMonster() {
        return GetConfig<ConfigCfgBossSummonMonster>();
    }

    static ConfigCfgShapeShift& GetShapeShift() { return GetConfig<ConfigCfgShapeShift>(); }

    static ConfigCfgGate& GetGate() { return GetConfig<ConfigCfgGate>(); }

    static ConfigCfgAffect& GetConfigCfgAffect() { return GetConfig<ConfigCfgAffect>(); }

    static ConfigCfgMonsterGoTo& GetMonsterGoTo() { return GetOnce<ConfigCfgMonsterGoTo>(); }

    static ConfigCfgObstacle& GetCofigObstacle() { return GetConfig<ConfigCfgObstacle>(); }

    static ConfigCfgGeneralShaderParams& GetConfigCfgGeneralShaderParams() {
        return GetOnce<ConfigCfgGeneralShaderParams>();
    }

    static ConfigCfgAudio& GetAudioConfig() { return GetConfig<ConfigCfgAudio>(); }

    static ConfigCfgSpriteAudio& GetConfigCfgSpriteAudio() { return GetConfig<ConfigCfgSpriteAudio>(); }

    static ConfigAtlas& GetAtlasConfig() { return GetOnce<ConfigAtlas>(); }

    static ConfigModule& GetModuleConfig() { return GetOnce<ConfigModule>(); }

    static ConfigButtonAudio& GetButtonAudioConfig() { return GetOnce<ConfigButtonAudio>(); }

    static ConfigOther& GetOtherConfig() { return GetConfig<ConfigOther>(); }

private:
    // Keeps its first result, whatever is registered later.
    template <class T> static T& GetOnce() {
        static T& first = GetConfig<T>();
        return first;
    }

    static Registry mConfigs;
};

} // namespace Orvan::Config
