/*
 * Finds assets in the data folder by path without extension, and keeps one entry per file with a
 * count of its holders. A load finds or makes the entry, lets the base class read the content and
 * adds a holder, which a release takes away again. Nothing ends at the release: unloading is a
 * separate step that marks what scenes and held assets reach, then ends the rest. All calls share
 * one store.
 */
#include "engine/assets/BuiltinResources.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <unordered_set>

#include "engine/Application.h"
#include "engine/EngineWorld.h"

namespace Orvan {
namespace {

class BuiltinSource : public AssetSource {
public:
    struct Entry : Item {
        // Raised only by `BuiltinResources::Load`. Assets found through references in other assets
        // stay at 0 and live by being marked.
        int holders = 0;
    };

    Entry* Find(std::string_view path) {
        const std::string file = FileOf(path);
        if (file.empty()) return nullptr;
        // An entry is made before its content is read. It lies behind a pointer, so its address
        // stays valid while the map grows.
        std::unique_ptr<Entry>& entry = mEntries[file];
        if (!entry) {
            entry = std::make_unique<Entry>();
            entry->file = file;
            entry->kind = KindOf(file);
        }
        return entry.get();
    }

    EngineObject* Load(std::string_view path) {
        Entry* entry = Find(path);
        return entry ? AssetSource::Load(*entry) : nullptr;
    }

    // A reference has its extension, in any case the asset's own path.
    EngineObject* FindAsset(const std::string& path) override {
        // "UI/icon.png" becomes "UI/icon"; without a dot, `rfind` gives npos and the path stays
        // whole.
        return Load(path.substr(0, path.rfind('.')));
    }

    Sprite* FindSprite(const std::string& texture, std::string_view name) override {
        Entry* entry = Find(texture.substr(0, texture.rfind('.')));
        return entry ? LoadSprite(*entry, name) : nullptr;
    }

    // Callers rule out null first, since it would match an entry whose asset is not loaded.
    Entry* EntryOf(const EngineObject* asset) {
        for (auto& [file, entry] : mEntries) {
            if (entry->asset == asset) return entry.get();
        }
        return nullptr;
    }

    // Marking must end before the first unload, or an asset could go that a later entry still
    // refers to. Entries stay in the map, so their files need not be searched for again.
    void UnloadUnused() {
        std::unordered_set<const Object*> used;
        for (const SceneObject* root : SceneObject::Roots())
            Mark(root, used);
        for (auto& [file, entry] : mEntries) {
            if (entry->holders > 0) Mark(entry->asset.get(), used);
        }
        for (auto& [file, entry] : mEntries) {
            if (!used.contains(entry->asset.get())) Unload(*entry);
        }
    }

    void Clear() {
        for (auto& [file, entry] : mEntries)
            Unload(*entry);
        mEntries.clear();
    }

private:
    std::optional<Bytes> ReadFile(const std::string& file) override {
        std::ifstream stream(file, std::ios::binary);
        if (!stream) return std::nullopt;
        return Bytes(std::istreambuf_iterator<char>(stream), {});
    }

    // The first file of that name, in order of the alphabet, that is an asset.
    static std::string FileOf(std::string_view path) {
        if (!IsSafePath(path)) return {};
        // Scenes are asked for with the name that the data folder has in the editor's project.
        if (path.starts_with("Resources_/")) path.remove_prefix(11);
        // The resources folder comes first, so its file wins over one of the same name in the data
        // folder.
        for (const char* folder : {"/Scene/Resources/", "/"}) {
            const std::filesystem::path place = Application::dataFolder + folder + std::string(path);
            std::vector<std::string> found;
            std::error_code error;
            // With `error` given, a missing folder yields an empty loop instead of an exception.
            for (const auto& entry : std::filesystem::directory_iterator(place.parent_path(), error)) {
                const std::string file = entry.path().string();
                if (entry.path().stem() == place.filename() && !KindOf(file).empty()) found.push_back(file);
            }
            // A directory is listed in no fixed order; taking the smallest path makes the choice
            // repeatable.
            if (!found.empty()) return *std::min_element(found.begin(), found.end());
        }
        return {};
    }

    static void Mark(const Value& value, std::unordered_set<const Object*>& used) {
        if (const auto* object = value.If<Ref<Object>>()) Mark(object->get(), used);
        if (const ValueList* list = value.AsList()) {
            for (const Value& item : *list)
                Mark(item, used);
        }
    }

    static void Mark(const Object* object, std::unordered_set<const Object*>& used) {
        // An object met before ends the walk here, so references in a circle do not recurse
        // forever.
        if (!object || !used.insert(object).second) return;
        // `OwnFields` has those of one class only, hence the climb through the bases. A reference
        // outside the described fields keeps nothing loaded.
        for (const TypeInfo* type = &object->GetType(); type; type = type->Base()) {
            for (const FieldInfo& field : type->OwnFields())
                Mark(field.get(*object), used);
        }
        const auto* scene = As<SceneObject>(object);
        if (!scene) return;
        for (const Component* component : scene->GetComponents(Component::StaticType()))
            Mark(component, used);
        for (int i = 0; i < scene->GetTransform().ChildCount(); ++i) {
            if (const Transform* child = scene->GetTransform().Child(i)) Mark(&child->GetSceneObject(), used);
        }
    }

    std::unordered_map<std::string, std::unique_ptr<Entry>> mEntries;
};

BuiltinSource& GetStore() {
    static BuiltinSource store;
    return store;
}

} // namespace

EngineObject* BuiltinResources::Load(const std::string& path) {
    EngineObject* asset = GetStore().Load(path);
    if (asset) ++GetStore().EntryOf(asset)->holders;
    return asset;
}

std::shared_ptr<Loading> BuiltinResources::LoadAsync(const std::string& path) {
    // The holder is counted when the work runs, not when it is asked for. The path is copied, as
    // the caller's string may be gone by then.
    return Loading::Start(path, [path] { return Load(path); });
}

// Null, foreign assets and those without holders are ignored, so the count never drops below 0.
void BuiltinResources::Release(EngineObject* asset) {
    if (!asset) return;
    if (BuiltinSource::Entry* entry = GetStore().EntryOf(asset); entry && entry->holders > 0)
        --entry->holders;
}

void BuiltinResources::UnloadUnused() {
    GetStore().UnloadUnused();
}

// Ends even assets that are still held, and forgets their counts.
void BuiltinResources::Reset() {
    GetStore().Clear();
}

} // namespace Orvan
