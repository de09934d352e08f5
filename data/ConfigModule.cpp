/*
 * Fills one settings object per UI module from a JSON object of modules by name.
 * `ConfigModule::LoadObject` stores a default item for each module and lets `ModuleCfgItem::Read`
 * go through `kSettings`, which pairs a key with the function that converts and stores its value.
 * A key that is absent leaves the default in place.
 */
#include "data/ConfigModule.h"

#include "core/util/UtilObject.h"

namespace Orvan::Config {

ORVAN_DEFINE_AS(ConfigModule, "Orvan.Config.ConfigModule")

namespace {

std::string TextOf(const Value& value) {
    if (value.IsNone()) throw NullReference("a text of a module's settings is null");
    return value.ToText();
}

// The member's type picks the overload: `IsAnimation` is an int and goes through `ToInt`, while
// `IsWindow` is a bool and goes through `Get<bool>`.
void ReadSetting(int& setting, const Value& value) {
    setting = UtilObject::ToInt(value);
}

void ReadSetting(bool& setting, const Value& value) {
    setting = value.Get<bool>();
}

void ReadSetting(std::string& setting, const Value& value) {
    setting = TextOf(value);
}

// With the member as a template argument, each use becomes a plain function that fits the pointer
// type in `kSettings`.
template <auto Setting> void Set(ModuleCfgItem& item, const Value& value) {
    ReadSetting(item.*Setting, value);
}

void AddDepends(ModuleCfgItem& item, const Value& value) {
    // Null stands for no dependencies here, whereas a null inside the list throws in `TextOf`.
    if (value.IsNone()) return;
    for (const Value& res : *value.Get<Value::List>())
        item.AddDepend(TextOf(res));
}

// Keys and members may be spelled differently: "isOpenAudio" fills `IsOpenWithAudio`. An entry
// added here is known to both `Read` and `IsSetting`.
constexpr std::pair<std::string_view, void (*)(ModuleCfgItem& item, const Value& value)> kSettings[] = {
    {"dependRes", AddDepends},
    {"hierarchy", Set<&ModuleCfgItem::hierarchy>},
    {"folder", Set<&ModuleCfgItem::Folder>},
    {"isAnimation", Set<&ModuleCfgItem::IsAnimation>},
    {"isRelease", Set<&ModuleCfgItem::isRelease>},
    {"isCloseOnLoad", Set<&ModuleCfgItem::CloseOnLoad>},
    {"isWindow", Set<&ModuleCfgItem::IsWindow>},
    {"isOpenAudio", Set<&ModuleCfgItem::IsOpenWithAudio>},
    {"ReleaseTime", Set<&ModuleCfgItem::ReleaseTime>},
};

} // namespace

bool ModuleCfgItem::IsSetting(std::string_view key) {
    return std::any_of(std::begin(kSettings), std::end(kSettings),
                       [&](const auto& setting) { return setting.first == key; });
}

void ModuleCfgItem::Read(const Value& settings) {
    if (settings.IsNone()) return; // an empty object reads as none: all settings have their defaults
    if (!settings.AsTextMap()) throw InvalidCast("the settings are no object");
    // Goes through the known keys, not those of the object, so unknown keys are passed over
    // silently.
    for (const auto& [key, set] : kSettings) {
        if (const Value* value = settings.AsTextMap()->Find(key)) set(*this, *value);
    }
}

void ModuleCfgItem::AddDepend(const std::string& res) {
    if (std::find(dependRes.begin(), dependRes.end(), res) == dependRes.end()) dependRes.push_back(res);
}

void ConfigModule::LoadObject(std::string_view json) {
    IGameConfig::LoadObject(json);
    const Value tree = std::exchange(data, {});
    if (!tree.AsTextMap()) throw NullReference(ConfigName + " is no object of modules by name");
    for (const auto& [name, settings] : *tree.AsTextMap()) {
        try {
            mViewCfgsOrvan.Set(name, {}).Read(settings);
        } catch (const std::exception& error) {
            // Adds the module's name to the message and ends the load; modules after this one are
            // not read.
            throw FormatError(ConfigName + ", module " + name + ": " + error.what());
        }
    }
}

} // namespace Orvan::Config
