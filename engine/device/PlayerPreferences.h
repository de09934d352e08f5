#pragma once

#include <string>
#include <string_view>

namespace Orvan {

// Small values kept between runs, in a file of the persistent folder. Main thread only.
class PlayerPreferences {
public:
    // Empty text and 0 when the key is absent, or holds a text where a number is asked or
    // the other way round.
    static std::string GetText(std::string_view key);
    static int GetInt(std::string_view key);
    static float GetFloat(std::string_view key);

    static void SetText(const std::string& key, const std::string& value);
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);

    // Writes what has changed; the engine does it too when it quits. A failure is logged and gives false.
    static bool Save();
};

} // namespace Orvan
