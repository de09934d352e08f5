#include "data/ConfigMgr.h"

namespace Orvan::Config {
namespace {

// Never destroyed: callers keep tables and rows, and the worker may still be at one when the process ends.
std::vector<std::unique_ptr<IGameConfig>>& AllTables() {
    static auto* tables = new std::vector<std::unique_ptr<IGameConfig>>;
    return *tables;
}

} // namespace

ConfigMgr::Registry ConfigMgr::mConfigs;

IGameConfig& ConfigMgr::Add(std::unique_ptr<IGameConfig> config) {
    IGameConfig& added = *AllTables().emplace_back(std::move(config));
    mConfigs.Set(&added.GetType(), &added);
    return added;
}

void ConfigMgr::LoadByThread() {
    Add(std::make_unique<ConfigCfgSkill>());
    Add(std::make_unique<ConfigCfgBullet>());
    Add(std::make_unique<ConfigCfgBuff>());
    for (const auto& [type, config] : mConfigs)
        config->LoadByThread();
}

bool ConfigMgr::IsLoadFinish() {
    for (const auto& [type, config] : mConfigs) {
        if (!config->IsLoaded()) return false;
    }
    return true;
}

} // namespace Orvan::Config
