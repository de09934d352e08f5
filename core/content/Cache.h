#pragma once

#include <string>

#include "core/Singleton.h"
#include "engine/device/PlayerPreferences.h"

namespace Orvan {

// Keys of the cache.
struct ConstCache {
    static constexpr const char* IsZip = "IsZip"; // build version that took over the packaged manifest
};

// Small values kept between runs. Saving stores them at once; removing waits for the next save.
class Cache : public QSingleton<Cache> {
    ORVAN_TYPE(Cache, Object)

public:
    void SaveStr(const std::string& key, const std::string& value) {
        PlayerPreferences::SetText(key, value);
        PlayerPreferences::Save();
    }

    void SaveInt(const std::string& key, int value) {
        PlayerPreferences::SetInt(key, value);
        PlayerPreferences::Save();
    }

    void SaveFloat(const std::string& key, float value) {
        PlayerPreferences::SetFloat(key, value);
        PlayerPreferences::Save();
    }

    // Empty text or 0 when the key is absent.
    std::string GetStr(const std::string& key) const { return PlayerPreferences::GetText(key); }
    int GetInt(const std::string& key) const { return PlayerPreferences::GetInt(key); }
    float GetFloat(const std::string& key) const { return PlayerPreferences::GetFloat(key); }
    bool ContainsKey(const std::string& key) const { return PlayerPreferences::Has(key); }
    void RemoveKey(const std::string& key) { PlayerPreferences::Delete(key); }
};

} // namespace Orvan
