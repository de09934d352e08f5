#pragma once

#include "data/GameConfig.h"

namespace Orvan::Config {

// Named values that tune battles and quality levels. Without a default, the getters throw `KeyNotFound`
// for a name that the file does not have, and `NullReference` when there is no file.
class ConfigOther final : public IGameConfig {
    ORVAN_TYPE(ConfigOther, IGameConfig)

public:
    ConfigOther() : IGameConfig("ConfigOther") {}
    void LoadObject(std::string_view json) override;

    bool Contains(const std::string& key) const { return Values().Contains(key); }
    int GetInt(const std::string& key) const;
    int GetInt(const std::string& key, int defaultValue) const;
    float GetFloat(const std::string& key) const;
    // Null when the value is of another kind, or empty.
    const ValueList* GetArray(const std::string& key) const;
    const TextMap* GetDict(const std::string& key) const;

private:
    const TextMap& Values() const;
    const Value& Get(const std::string& key) const;

    Value dic;
};

} // namespace Orvan::Config
