#include "core/startup/ContentCheck.h"

#include <filesystem>
#include <set>

#include <lua.hpp>

#include "base/File.h"
#include "base/JsonParser.h"
#include "core/log/Logger.h"
#include "data/ConfigModule.h"
#include "data/Tables.h"
#include "engine/assets/Template.h"
#include "io/assets/BundlePacker.h"

namespace Orvan {
namespace {

namespace fs = std::filesystem;

// By file.
const std::map<std::string, const Config::ColumnList*>& TableColumns() {
    static const auto columns = [] {
        std::map<std::string, const Config::ColumnList*> all;
#define TABLE(Name, Id)                                                                                      \
    all["Config/Json/Gen/Cfg" #Name ".txt"] = &Config::ConfigCfg##Name::Config().Columns();
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value)
#define END_TABLE
#include "data/tables/All.def"
        return all;
    }();
    return columns;
}

void CheckScript(const std::string& file, const Bytes& content) {
    const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
    luaL_openlibs(lua.get()); // the parser needs them for 64-bit numbers
    const auto* text = reinterpret_cast<const char*>(content.data());
    if (luaL_loadbufferx(lua.get(), text, content.size(), ("@" + file).c_str(), "t") != 0)
        throw Error(lua_tostring(lua.get(), -1));
}

// Tables have the game's own form, with numbers as keys.
Value ReadTable(const Bytes& content) {
    const std::string_view text = TextOfFile(content);
    Json::Parser parser(text);
    Value rows = parser.ParseValue();
    if (!parser.IsBroken()) return rows;
    const auto end = text.begin() + static_cast<std::ptrdiff_t>(parser.BrokenAt());
    throw Error(fmt::format("the text is broken in line {}", 1 + std::count(text.begin(), end, '\n')));
}

// A key that many rows have is named once.
void CheckTable(const std::string& file, const Value& rows) {
    const auto table = TableColumns().find(file);
    const bool isModules = file == "Config/Json/ModuleConfig.txt";
    if (table == TableColumns().end() && !isModules) return;
    std::set<std::string> unread;
    const auto look = [&](const auto* all) {
        if (!all) return;
        for (const auto& [id, row] : *all) {
            for (const auto& [key, value] : row.AsTextMap() ? *row.AsTextMap() : TextMap()) {
                const bool isKnown =
                    isModules ? Config::ModuleCfgItem::IsSetting(key) : table->second->Find(key, 0) >= 0;
                if (!isKnown && unread.insert(key).second)
                    Logger::LogWarning(file + ": nobody reads " + key + ", first in " + ToText(id));
            }
        }
    };
    look(rows.AsIntMap());
    look(rows.AsTextMap());
}

void WarnOf(const std::string& file, const std::vector<std::string>& fields) {
    for (const std::string& field : fields)
        Logger::LogWarning(file + ": nobody reads " + field);
}

// Pools lend an object again where it is wanted, and unturned.
void CheckTop(const std::string& file, const Value& tree) {
    for (const char* field : {"localPosition", "localEuler"}) {
        if (tree.AsTextMap() && tree.AsTextMap()->Find(field))
            Logger::LogWarning(
                fmt::format("{}: {} is lost at the top; give it to the children", file, field));
    }
}

void Check(const std::string& file, const Bytes& content) {
    const std::string_view kind = AssetSource::KindOf(file);
    if (file.ends_with(".lua")) {
        CheckScript(file, content);
    } else if (kind == "Texture") {
        Texture* image = New<Texture>();
        const bool isRead = image->LoadImage(content);
        EngineObject::DestroyNow(image);
        if (!isRead) throw Error(file + " is no image that can be decoded");
    } else if (kind == "Audio") {
        AudioClip* sound = New<AudioClip>(content);
        const float length = sound->Length();
        EngineObject::DestroyNow(sound);
        if (length <= 0) throw Error(file + " is no sound in Ogg Vorbis");
    } else if (file.starts_with("Config/") && file.ends_with(".txt")) {
        CheckTable(file, ReadTable(content));
    } else if (kind == "Template" || kind == "Data") {
        const Value tree = ReadJson(file, content);
        WarnOf(file, FindUnreadFields(tree));
        CheckTop(file, tree);
    } else if (kind == "Scene") {
        const Value objects = ReadJson(file, content);
        for (const Value& object : objects.AsList() ? *objects.AsList() : ValueList())
            WarnOf(file, FindUnreadFields(object));
    } else if (file.ends_with(".sprites")) {
        ReadJson(file, content);
    }
}

} // namespace

void CheckContent(const std::string& folder) {
    std::set<std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.insert(fs::relative(entry.path(), folder).generic_string());
    std::vector<std::string> faults;
    for (const std::string& file : files) {
        try {
            Check(file, ReadWholeFile(folder + "/" + file));
        } catch (const std::exception& failure) {
            const std::string text = failure.what();
            faults.push_back(Contains(text, file) ? text : file + ": " + text);
        }
    }
    if (!faults.empty()) throw Error(Join(faults, "\n"));
}

} // namespace Orvan
