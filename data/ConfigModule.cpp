#include "data/ConfigModule.h"

#include "core/UtilObject.h"

namespace Orvan::Config {
namespace {

std::string TextOf(const Value& value) {
    if (value.IsNone()) throw NullReference("a text of a module's settings is null");
    return value.ToText();
}

using Setter = void (*)(ModuleCfgItem& item, const Value& value);

const std::pair<std::string_view, Setter> kSettings[] = {
    {"dependRes",
     [](ModuleCfgItem& item, const Value& value) {
         if (value.IsNone()) return;
         for (const Value& res : *value.Get<Value::List>())
             item.AddDepend(TextOf(res));
     }},
    {"hierarchy", [](ModuleCfgItem& item, const Value& value) { item.hierarchy = UtilObject::ToInt(value); }},
    {"folder", [](ModuleCfgItem& item, const Value& value) { item.Folder = TextOf(value); }},
    {"isAnimation",
     [](ModuleCfgItem& item, const Value& value) { item.IsAnimation = UtilObject::ToInt(value); }},
    {"isRelease", [](ModuleCfgItem& item, const Value& value) { item.isRelease = value.Get<bool>(); }},
    {"isCloseOnLoad", [](ModuleCfgItem& item, const Value& value) { item.CloseOnLoad = value.Get<bool>(); }},
    {"isWindow", [](ModuleCfgItem& item, const Value& value) { item.IsWindow = value.Get<bool>(); }},
    {"isOpenAudio",
     [](ModuleCfgItem& item, const Value& value) { item.IsOpenWithAudio = value.Get<bool>(); }},
    {"ReleaseTime",
     [](ModuleCfgItem& item, const Value& value) { item.ReleaseTime = UtilObject::ToInt(value); }},
};

} // namespace

void ModuleCfgItem::AddDepend(const std::string& res) {
    if (std::find(dependRes.begin(), dependRes.end(), res) == dependRes.end()) dependRes.push_back(res);
}

void ConfigModule::LoadObject(std::string_view json) {
    IGameConfig::LoadObject(json);
    const Value tree = std::exchange(data, {});
    if (!tree.AsTextMap()) throw NullReference(ConfigName + " is no object of modules by name");
    for (const auto& [name, settings] : *tree.AsTextMap()) {
        ModuleCfgItem& item = mViewCfgsOrvan.Set(name, {});
        if (!settings.AsTextMap()) {
            if (settings.IsNone())
                continue; // an empty object reads as none: all settings have their defaults
            throw InvalidCast(ConfigName + ": the settings of " + name + " are no object");
        }
        for (const auto& [key, set] : kSettings) {
            if (const Value* value = settings.AsTextMap()->Find(key)) set(item, *value);
        }
    }
}

} // namespace Orvan::Config
