#pragma once

#include "data/GameConfig.h"

namespace Orvan::Config {

// Settings of one UI module.
class ModuleCfgItem {
public:
    std::vector<std::string> dependRes; // loaded before the view opens
    int hierarchy = 2;                  // UI layer of the view
    std::string Folder = "Module";      // of the scripts
    int IsAnimation = 0;
    bool isRelease = true;        // whether resources are released after closing
    bool CloseOnLoad = true;      // whether it closes when a level loads
    bool IsWindow = false;        // else a full view
    bool IsOpenWithAudio = false; // whether opening it plays a sound
    int ReleaseTime = 0;          // seconds until its resources are released; 0: the build's setting

    static bool IsSetting(std::string_view key);
    void Read(const Value& settings);       // an object by name; throws where a setting has the wrong type
    void AddDepend(const std::string& res); // once
    void SetHierarchy(int key) { hierarchy = key; }
    int GetHierarchy() const { return hierarchy; }
    bool IsRelease() const { return isRelease; }
    void SetIsRelease(bool value) { isRelease = value; }
};

// The UI modules that scripts drive.
class ConfigModule final : public IGameConfig {
    ORVAN_TYPE(ConfigModule, IGameConfig)

public:
    ConfigModule() : IGameConfig("Json/ModuleConfig") {}
    void LoadObject(std::string_view json) override;

    const ModuleCfgItem* GetConfig(const std::string& viewName) const {
        return mViewCfgsOrvan.Find(viewName);
    }

    const SlotMap<std::string, ModuleCfgItem>& GetCfgItems() const { return mViewCfgsOrvan; }

private:
    SlotMap<std::string, ModuleCfgItem> mViewCfgsOrvan;
};

} // namespace Orvan::Config
