/*
 * Keeps small named values in memory and writes them to a JSON file on request. Every access goes
 * through one static store, filled from disk at first use and again when the persistent folder is
 * another one. Setting and deleting only mark the store as changed; `Save` writes it and takes the
 * mark away once the file is written.
 */
#include "engine/device/PlayerPreferences.h"

#include <filesystem>

#include "base/File.h"
#include "base/Json.h"
#include "base/Number.h"
#include "engine/Application.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

struct PreferenceStore {
    std::string file; // the one the values were read from
    TextMap values;
    bool changed = false;
};

// Read at first use, and again when the persistent folder is another one.
PreferenceStore& Preferences() {
    static PreferenceStore store;
    std::string file = Application::persistentFolder + "/preferences.json";
    // Before the first use `store.file` is empty and never equals a path that ends in the file's
    // name, so the first call always goes on to read.
    if (file == store.file) return store;
    // The name is stored before anything is read: a missing or damaged file then counts as read,
    // and is not tried again at each access. All former values go, so save before the folder
    // changes.
    store = {std::move(file), {}, false};
    if (!std::filesystem::exists(store.file)) return store;
    try {
        store.values = *Json::Deserialize(AsText(ReadWholeFile(store.file))).Get<Value::Texts>();
    } catch (const std::exception& failure) {
        Console::Exception("player preferences are lost, see " + store.file + ".damaged", failure);
        std::error_code ignored; // the next save must not be the end of what can still be read
        std::filesystem::rename(store.file, store.file + ".damaged", ignored);
    }
    return store;
}

void Set(const std::string& key, Value value) {
    PreferenceStore& store = Preferences();
    store.values.Set(key, std::move(value));
    store.changed = true;
}

const Value* FindPreference(std::string_view key) {
    return Preferences().values.Find(std::string(key));
}

double GetNumber(std::string_view key) {
    const Value* value = FindPreference(key);
    if (!value || value->IsNone() || value->Is<std::string>()) return 0; // none: an infinite one was stored
    return FromValue<double>(*value);
}

} // namespace

std::string PlayerPreferences::GetText(std::string_view key) {
    const Value* value = FindPreference(key);
    const auto* text = value ? value->If<std::string>() : nullptr;
    return text ? *text : std::string();
}

int PlayerPreferences::GetInt(std::string_view key) {
    return TruncToInt(GetNumber(key));
}

float PlayerPreferences::GetFloat(std::string_view key) {
    return static_cast<float>(GetNumber(key));
}

void PlayerPreferences::SetText(const std::string& key, const std::string& value) {
    Set(key, value);
}

void PlayerPreferences::SetInt(const std::string& key, int value) {
    Set(key, value);
}

void PlayerPreferences::SetFloat(const std::string& key, float value) {
    Set(key, value);
}

bool PlayerPreferences::Has(std::string_view key) {
    return FindPreference(key) != nullptr;
}

void PlayerPreferences::Delete(std::string_view key) {
    PreferenceStore& store = Preferences();
    // Deleting a key that is absent leaves nothing to write.
    if (store.values.Remove(std::string(key))) store.changed = true;
}

bool PlayerPreferences::Save() {
    PreferenceStore& store = Preferences();
    // Without a change this succeeds and leaves the disk alone, even when there is no folder.
    if (!store.changed) return true;
    try {
        if (Application::persistentFolder.empty()) throw Error("there is no persistent folder");
        // Accounts are kept here: for nobody else's eyes.
        using std::filesystem::perms;
        std::error_code ignored; // of a folder that isn't there, or not ours
        std::filesystem::create_directories(Application::persistentFolder, ignored);
        std::filesystem::permissions(Application::persistentFolder, perms::owner_all, ignored);
        // A failure here goes to the handler below, which leaves `changed` set, so the next `Save`
        // tries again.
        ReplaceFile(store.file, Json::Serialize(std::make_shared<TextMap>(store.values)));
        std::filesystem::permissions(store.file, perms::owner_read | perms::owner_write, ignored);
    } catch (const std::exception& failure) {
        Console::Exception("player preferences are not saved", failure);
        return false;
    }
    store.changed = false;
    return true;
}

} // namespace Orvan
