#pragma once

#include <memory>

#include "base/SlotMap.h"
#include "data/GameConfig.h"

namespace Orvan::Config {

class ConfigAtlas;
class ConfigButtonAudio;
class ConfigModule;
class ConfigOther;
#define TABLE(Name, Id) class ConfigCfg##Name;
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value)
#define END_TABLE
#include "data/tables/All.def"

// The way to all tables, for the main thread. A table is made and loaded when it is first asked for. The
// tables and their rows stand in `data/Tables.h`.
class ConfigMgr {
public:
    using Registry = SlotMap<const TypeInfo*, IGameConfig*>;

    // A table whose load fails is there with what could be read. One without rows by id throws once.
    template <class T> static T& GetConfig() {
        IGameConfig* const* known = mConfigs.Find(&T::StaticType());
        IGameConfig& config = known ? **known : Add(std::make_unique<T>());
        config.Load();
        return static_cast<T&>(config);
    }

    // Takes the place of a table of the same class; that one stays good for those who hold it.
    static IGameConfig& Add(std::unique_ptr<IGameConfig> config);

    // Forgets all tables, so that those of other content are read. They stay good for those who hold them.
    static void Clear();

    // Registers new skill, bullet and buff tables and has all tables that are not loaded yet built by the
    // worker thread.
    static void LoadByThread();
    static bool IsLoadFinish();
    static const Registry& GetEnumerator() { return mConfigs; }
    static ConfigCfgSkill& GetSkillConfig();
    static ConfigCfgBullet& GetBulletConfig();
    static ConfigCfgTriggerEffect& GetConfigCfgTriggerEffect();
    static ConfigCfgTarget& GetTargetConfig();
    static ConfigCfgTargetTemplate& GetTargetTemplate();
    static ConfigCfgDamage& GetDamage();
    static ConfigCfgHitMark& GetHitMark();
    static ConfigCfgRestraint& GetCConfigCfgRestraint();
    static ConfigCfgEffect& GetEffectConfig();
    static ConfigCfgEffectOffset& GetConfigCfgEffectOffset();
    static ConfigCfgEffectTime& GetEffectTimeConfig();
    static ConfigCfgCameraShake& GetCameraShakeConfig();
    static ConfigCfgKnock& GetKnock();
    static ConfigCfgGeneral& GetConfigCfgGeneral();
    static ConfigCfgBuff& GetBuffConfig();
    static ConfigCfgBuffColor& GetBuffColorConfig();
    static ConfigCfgBuffLose& GetBuffLose();
    static ConfigCfgBuffReplace& GetBuffReplace();
    static ConfigCfgBuffRule& GetBuffRuleConfig();
    static ConfigCfgSummon& GetSummonConfig();
    static ConfigCfgSummonAffect& GetSummonAffect();
    static ConfigCfgSummonAlly& GetSummonAlly();
    static ConfigCfgBossSummonMonster& GetBossSummonMonster();
    static ConfigCfgShapeShift& GetShapeShift();
    static ConfigCfgGate& GetGate();
    static ConfigCfgAffect& GetConfigCfgAffect();
    static ConfigCfgMonsterGoTo& GetMonsterGoTo();
    static ConfigCfgObstacle& GetCofigObstacle();
    static ConfigCfgGeneralShaderParams& GetConfigCfgGeneralShaderParams();
    static ConfigCfgAudio& GetAudioConfig();
    static ConfigCfgSpriteAudio& GetConfigCfgSpriteAudio();
    static ConfigAtlas& GetAtlasConfig();
    static ConfigModule& GetModuleConfig();
    static ConfigButtonAudio& GetButtonAudioConfig();
    static ConfigOther& GetOtherConfig();

private:
    static Registry mConfigs;
};

} // namespace Orvan::Config
