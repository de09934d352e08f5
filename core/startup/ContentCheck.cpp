/*
 * Checks a content folder and sorts what it finds into two kinds: faults, which are collected over
 * all files and thrown as one Error, and oddities, which are only logged as warnings. CheckContent
 * lists the files, tests the images in parallel and then the others one by one, as those share a
 * Lua state and the map of parsed tables. Check chooses the test by a file's kind, folder or
 * ending. What tables say about each other is looked at last, once all of them have been parsed.
 */
#include "core/startup/ContentCheck.h"

#include <set>

#include <lua.hpp>

#include "base/File.h"
#include "base/JsonParser.h"
#include "battle/types/Attribute.h"
#include "core/Parallel.h"
#include "core/log/Logger.h"
#include "data/ConfigModule.h"
#include "data/Tables.h"
#include "engine/assets/Template.h"
#include "engine/scene/ClipEvents.h"
#include "io/assets/ContentFolder.h"

namespace Orvan {
namespace {

struct TableForm {
    const Config::ColumnList* columns = nullptr;
    bool hasNumbers = false; // as ids of its rows
};

// By file.
const std::map<std::string, TableForm>& TableForms() {
    static const auto forms = [] {
        std::map<std::string, TableForm> all;
// The include below turns each table of All.def into one map entry: a table Skill with int ids
// gives "Config/Json/Gen/CfgSkill.txt" with hasNumbers true. COLUMN expands to nothing, because
// the columns come from the config class.
#define TABLE(Name, Id)                                                                                      \
    all["Config/Json/Gen/Cfg" #Name ".txt"] = {&Config::ConfigCfg##Name::Config().Columns(),                 \
                                               std::is_same_v<Id, int>};
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value)
#define END_TABLE
#include "data/tables/All.def"
        return all;
    }();
    return forms;
}

// Compiles the script without running it. Mode "t" accepts source text only, and the "@" makes Lua
// treat the name as a file name in its messages.
void CheckScript(lua_State* lua, const std::string& file, const Bytes& content) {
    lua_settop(lua, 0); // drops the one before
    const auto* text = reinterpret_cast<const char*>(content.data());
    if (luaL_loadbufferx(lua, text, content.size(), ("@" + file).c_str(), "t") != 0)
        throw Error(lua_tostring(lua, -1));
}

// Tables have the game's own form, with numbers as keys.
Value ReadTable(const Bytes& content) {
    const std::string_view text = TextOfFile(content);
    Json::Parser parser(text);
    // Stands for the case where the parser stops without throwing. An exception brings its own
    // text, and both ways end in the throw below, with the line where the parser broke off.
    std::string fault = "the text is broken";
    try {
        Value rows = parser.ParseValue();
        if (!parser.IsBroken()) return rows;
    } catch (const std::exception& failure) {
        fault = failure.what();
    }
    throw Error(fmt::format("{} (line {})", fault, LineOf(text, parser.BrokenAt())));
}

// The last of several rows with one id replaces the others. Commas may be missing for the game alone.
void CheckIds(const std::string& file, const Bytes& content) {
    // Goes through the text a second time, key by key, because the parsed map no longer shows that
    // an id was repeated.
    Json::Parser parser(TextOfFile(content));
    if (parser.NextToken() != Json::Parser::TOKEN::CURLY_OPEN) return;
    std::set<std::string> ids;
    Json::Parser::Key key;
    parser.EnterObject();
    while (parser.NextKey(key)) {
        // Ids are compared as text, so a number 5 and a quoted "5" count as the same id.
        const std::string id = key.kind == key.Number ? ToText(key.number) : std::string(key.text);
        if (!ids.insert(id).second) Logger::LogWarning(file + ": " + id + " stands there twice");
        // Parsed only to step over the row; the value isn't used.
        parser.ParseValue();
        const Json::Parser::TOKEN next = parser.NextToken();
        if (next == Json::Parser::TOKEN::CURLY_CLOSE) return;
        if (next != Json::Parser::TOKEN::COMMA) Logger::LogWarning(file + ": a comma is missing after " + id);
    }
}

// A key that many rows have is named once.
void CheckTable(const std::string& file, const Value& rows) {
    const auto table = TableForms().find(file);
    const bool isModules = file == "Config/Json/ModuleConfig.txt";
    // Generated tables and the module list have a known form; any other config file passes without
    // this check.
    if (table == TableForms().end() && !isModules) return;
    // Quoted ids land in the text map, where RowsOf, which reads the int map, wouldn't find them.
    // An empty table passes, as it has no ids to be wrong.
    if (!isModules && table->second.hasNumbers && rows.AsTextMap() && !rows.AsTextMap()->empty())
        throw Error("its ids must stand without quotes");
    std::set<std::string> unread;
    // Generic, because rows come in an int map or a text map depending on their ids. It is called
    // with both, and returns at once for the one that is null.
    const auto look = [&](const auto* all) {
        if (!all) return;
        for (const auto& [id, row] : *all) {
            // A row that is no object is treated as one without keys.
            for (const auto& [key, value] : row.AsTextMap() ? *row.AsTextMap() : TextMap()) {
                const bool isKnown = isModules ? Config::ModuleCfgItem::IsSetting(key)
                                               : table->second.columns->Find(key, 0) >= 0;
                if (!isKnown && unread.insert(key).second)
                    Logger::LogWarning(file + ": nobody reads " + key + ", first in " + ToText(id));
            }
        }
    };
    look(rows.AsIntMap());
    look(rows.AsTextMap());
    if (!isModules || !rows.AsTextMap()) return;
    for (const auto& [name, module] : *rows.AsTextMap()) {
        if (!module.AsTextMap() || !module.AsTextMap()->Contains("hierarchy"))
            Logger::LogWarning(file + ": " + name + " has no hierarchy, and so no layer to stand in");
    }
}

// A column whose numbers are rows of another table. 0 is none.
struct Reference {
    const char* table;
    const char* column;
    const char* other;
};

// Read {"Skill", "buffArr", "Buff"} as: numbers in the column buffArr of CfgSkill.txt are ids of
// rows in CfgBuff.txt. A table or column misspelt in the first two places matches nothing and so
// gives no warning at all.
constexpr Reference kReferences[] = {
    {"Skill", "buttleId", "Bullet"},
    {"Skill", "bulletList", "Bullet"},
    {"Skill", "target", "Target"},
    {"Skill", "targetChange", "Target"},
    {"Skill", "passiveSkillGroup", "Skill"},
    {"Skill", "buffArr", "Buff"},
    {"Skill", "buffBefore", "Buff"},
    {"Skill", "killbuffArr", "Buff"},
    {"Skill", "allyBuff", "Buff"},
    {"Bullet", "bounceTaget", "Target"},
    {"Bullet", "explodeTarget", "Target"},
    {"TriggerEffect", "targetID", "Target"},
    {"TriggerEffect", "buffDotTransferTargetID", "Target"},
    {"TriggerEffect", "buffTransferTargetID", "Target"},
    {"TriggerEffect", "buffIDList", "Buff"},
    {"Affect", "skillId", "Skill"},
    {"Affect", "deadSkillID", "Skill"},
    {"Obstacle", "attackSkill", "Skill"},
    {"SummonAlly", "attackSkill", "Skill"},
};

using Tables = std::map<std::string, Value>; // by file

// Null when the table wasn't read, and also when its rows aren't keyed by numbers.
const IntMap* RowsOf(const Tables& tables, const std::string& name) {
    const auto table = tables.find("Config/Json/Gen/Cfg" + name + ".txt");
    return table == tables.end() ? nullptr : table->second.AsIntMap();
}

// Hands over each whole number in the column, with the id of its row.
template <class Handler>
void EachNumber(const Tables& tables, const char* table, const char* column, Handler handler) {
    const IntMap* rows = RowsOf(tables, table);
    for (const auto& [id, row] : rows ? *rows : IntMap()) {
        const Value* cell = row.AsTextMap() ? row.AsTextMap()->Find(column) : nullptr;
        if (!cell) continue;
        // A single value counts as a list of one: 7 hands over 7, and [7, 8] hands over 7, then 8.
        // Anything that isn't a whole number is skipped.
        for (const Value& value : cell->AsList() ? *cell->AsList() : ValueList{*cell})
            if (const auto* number = value.If<std::int64_t>()) handler(id, static_cast<int>(*number));
    }
}

void CheckReferences(const Tables& tables) {
    for (const Reference& reference : kReferences) {
        const IntMap* others = RowsOf(tables, reference.other);
        EachNumber(tables, reference.table, reference.column, [&](int id, int other) {
            // Negative numbers pass like 0. When the other table is absent, every positive number
            // is reported.
            if (other <= 0 || (others && others->Contains(other))) return;
            Logger::LogWarning(
                fmt::format("Config/Json/Gen/Cfg{}.txt: row {} names {} as {}, which Cfg{}.txt doesn't have",
                            reference.table, id, other, reference.column, reference.other));
        });
    }
}

// A buff may have a type of its own, when other rows ask for it.
void CheckBuffTypes(const Tables& tables) {
    // Both sources must be read before the Buff table, since a type is judged against the complete
    // set. A type that eAttribute doesn't name passes if, say, a row of PVPCondition has it in
    // valueList.
    std::set<int> asked;
    const auto note = [&](int, int type) { asked.insert(type); };
    EachNumber(tables, "PVPCondition", "valueList", note);
    EachNumber(tables, "BuffAction", "listRemove", note);
    EachNumber(tables, "Buff", "type", [&](int id, int type) {
        if (EnumOf<eAttribute>().NameOf(type).empty() && !asked.contains(type))
            Logger::LogWarning(fmt::format(
                "Config/Json/Gen/CfgBuff.txt: row {} has the type {}, which nobody reads", id, type));
    });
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

// None for what is no list.
ValueList ItemsOf(const Value& tree, const char* key) {
    const Value* items = tree.AsTextMap() ? tree.AsTextMap()->Find(key) : nullptr;
    return items && items->AsList() ? *items->AsList() : ValueList();
}

// Gives empty text when the tree is no object or lacks the key, so callers needn't test for
// either.
std::string TextOf(const Value& tree, const char* key) {
    return tree.AsTextMap() ? tree.AsTextMap()->GetOr(key, Value("")).ToText() : "";
}

// Whether any class has it: the game and its scripts add components to what a template has.
bool IsMethod(const std::string& name) {
    const std::vector<const TypeInfo*> types = TypeInfo::All();
    return std::any_of(types.begin(), types.end(),
                       [&](const TypeInfo* type) { return type->FindMethod(name) != nullptr; });
}

// An animation calls methods by their names. A scene would wait for ever for one that doesn't exist.
void CheckClipEvents(const std::string& file, const Value& object) {
    const ValueList parts = ItemsOf(object, "components");
    // Searches all components of the object, as the clip may belong to another one than the
    // component that holds the events.
    const auto hasClip = [&](const std::string& clip) {
        return std::any_of(parts.begin(), parts.end(), [&](const Value& part) {
            const ValueList clips = ItemsOf(part, "clips");
            return std::find(clips.begin(), clips.end(), Value(clip)) != clips.end();
        });
    };
    for (const Value& part : parts) {
        if (TypeInfo::Find(TextOf(part, "type")) != &ClipEvents::StaticType()) continue;
        for (const Value& event : ItemsOf(part, "events")) {
            const std::string clip = TextOf(event, "clip"), method = TextOf(event, "method");
            const std::string name = TextOf(object, "name");
            // The two warnings are independent: an event with both a wrong clip and a wrong method
            // gets both.
            if (!hasClip(clip))
                Logger::LogWarning(file + ": " + name + " has no clip " + clip + " to call " + method);
            if (!IsMethod(method))
                Logger::LogWarning(file + ": nobody has the method " + method + ", which " + name +
                                   " calls in its clip " + clip);
        }
    }
    // Each child starts afresh with its own components, so an event must find its clip on its own
    // object and not on a parent.
    for (const Value& child : ItemsOf(object, "children"))
        CheckClipEvents(file, child);
}

// Throws at the first fault in the file, which CheckContent turns into an entry of its report;
// warnings are logged on the way. The first branch that fits decides, and a file that fits none
// passes unchecked.
void Check(const std::string& file, const Bytes& content, lua_State* lua, Tables& tables) {
    const std::string_view kind = AssetSource::KindOf(file);
    if (file.ends_with(".lua")) {
        CheckScript(lua, file, content);
    } else if (kind == "Texture") {
        if (!Texture::IsImage(content)) throw Error(file + " is no image that can be decoded");
    } else if (kind == "Audio") {
        AudioClip* sound = New<AudioClip>(content);
        // Both answers are taken before the clip is destroyed, and the throws come after, so that
        // a bad file doesn't leave its clip behind.
        const float length = sound->Length();
        const bool isEven = sound->IsEven();
        EngineObject::DestroyNow(sound);
        ObjectHeap::Collect(); // no frame does it yet
        if (length <= 0) throw Error(file + " is no sound in Ogg Vorbis");
        if (!isEven) throw Error(file + " has parts that differ in rate or channels");
    } else if (file.starts_with("Config/") && file.ends_with(".txt")) {
        // Stored for the checks across tables as well. The reference stays valid, since std::map
        // doesn't move its entries when others are added.
        const Value& rows = tables[file] = ReadTable(content);
        CheckIds(file, content);
        CheckTable(file, rows);
    } else if (kind == "Template" || kind == "Data") {
        const Value tree = ReadJson(file, content);
        WarnOf(file, FindUnreadFields(tree));
        CheckTop(file, tree);
        CheckClipEvents(file, tree);
    } else if (kind == "Scene") {
        const Value objects = ReadJson(file, content);
        // A scene is a list of objects, and anything else counts as an empty one. Objects here may
        // set their own localPosition, so CheckTop isn't called.
        for (const Value& object : objects.AsList() ? *objects.AsList() : ValueList()) {
            WarnOf(file, FindUnreadFields(object));
            CheckClipEvents(file, object);
        }
    } else if (file.ends_with(".sprites")) {
        // Parsed for its errors alone; the result is dropped.
        ReadJson(file, content);
    }
}

} // namespace

void CheckContent(const std::string& folder) {
    const ContentFolder content(folder);
    const std::set<std::string> found = content.Files();
    const std::vector<std::string> files(found.begin(), found.end());
    // One slot for each file: parallel checks write to different strings and need no lock, and the
    // report follows the sorted file names whichever check ends first.
    std::vector<std::string> faults(files.size());
    const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
    luaL_openlibs(lua.get()); // the parser needs them for 64-bit numbers
    Tables tables;
    const auto check = [&](std::size_t i) {
        try {
            Check(files[i], content.Read(files[i]), lua.get(), tables);
        } catch (const std::exception& failure) {
            const std::string text = failure.what();
            // Some messages name the file already, such as the one for a broken image; the others
            // get it in front.
            faults[i] = Contains(text, files[i]) ? text : files[i] + ": " + text;
        }
    };
    // Images take longest, and share nothing with the other checks.
    const auto isImage = [&](std::size_t i) { return AssetSource::KindOf(files[i]) == "Texture"; };
    // Each file is visited in both loops but checked in one. The image branch of Check must keep
    // away from the Lua state and the tables, which aren't guarded by a lock.
    RunParallel(files.size(), [&](std::size_t i) {
        if (isImage(i)) check(i);
    });
    for (std::size_t i = 0; i < files.size(); ++i)
        if (!isImage(i)) check(i);
    // Removes the entries of files that passed. From here on an index in faults no longer matches
    // one in files.
    std::erase(faults, "");
    if (!faults.empty()) throw Error(Join(faults, "\n"));
    // Reached only without faults: if a table had failed to parse, all references to its rows
    // would look broken.
    CheckReferences(tables);
    CheckBuffTypes(tables);
}

} // namespace Orvan
