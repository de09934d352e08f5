/*
 * Keeps the parsed tree whole and converts a value each time it is asked for. The getters go
 * through `Values`, which insists on an object, and those without a default also through `Get`,
 * which insists on the key.
 */
#include "data/ConfigOther.h"

#include "core/util/UtilObject.h"

namespace Orvan::Config {

ORVAN_DEFINE_AS(ConfigOther, "Orvan.Config.ConfigOther")

void ConfigOther::LoadObject(std::string_view json) {
    IGameConfig::LoadObject(json);
    dic = std::exchange(data, {});
}

const TextMap& ConfigOther::Values() const {
    if (const TextMap* values = dic.AsTextMap()) return *values;
    throw NullReference(ConfigName + " has not been read");
}

const Value& ConfigOther::Get(const std::string& key) const {
    if (const Value* value = Values().Find(key)) return *value;
    throw KeyNotFound(ConfigName + " has no " + key);
}

int ConfigOther::GetInt(const std::string& key) const {
    return UtilObject::ToInt(Get(key));
}

int ConfigOther::GetInt(const std::string& key, int defaultValue) const {
    // The default stands in for a missing key only; a tree that is no object still throws.
    const Value* value = Values().Find(key);
    return value ? UtilObject::ToInt(*value) : defaultValue;
}

float ConfigOther::GetFloat(const std::string& key) const {
    return UtilObject::ToFloat(Get(key));
}

// The result points into `dic`, so it must not be kept across another `LoadObject`.
const ValueList* ConfigOther::GetArray(const std::string& key) const {
    return Get(key).AsList();
}

const TextMap* ConfigOther::GetDict(const std::string& key) const {
    return Get(key).AsTextMap();
}

} // namespace Orvan::Config
