#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"

namespace Orvan {

// Somewhere assets lie in files. Each is read once, when it is first asked for.
class AssetSource {
public:
    virtual ~AssetSource() = default;

    // What assets refer to, by its full path; null when absent.
    virtual EngineObject* FindAsset(const std::string& path) = 0;
    virtual Sprite* FindSprite(const std::string& texture, std::string_view name) = 0;

    // The file whose content is being made into an asset right now; empty when none is.
    const std::string& FileBeingRead() const { return mFileBeingRead; }

    // "Text", "Template", "Texture", "Audio", "Scene" or "Data" by the file's extension; empty for a file
    // that is no asset.
    static std::string_view KindOf(std::string_view file);

    // Relative, without ".." and without a drive or backslash: fit to be put behind a folder.
    static bool IsSafePath(std::string_view path);

protected:
    struct Item {
        std::string file, kind;
        Ref<EngineObject> asset;
        std::optional<std::vector<Ref<Sprite>>> sprites;
        bool isReading = false;
    };

    // A file's content; nothing when it is absent or damaged.
    virtual std::optional<Bytes> ReadFile(const std::string& file) = 0;

    // The asset; null after a logged error.
    EngineObject* Load(Item& item);

    // A texture's sprites: those that the file "<texture>.sprites" beside it lists, or one for the whole
    // texture, named like it. None for other assets.
    const std::vector<Ref<Sprite>>& LoadSprites(Item& item);

    Sprite* LoadSprite(Item& item, std::string_view name); // null when absent

    // Ends the asset and its sprites.
    static void Unload(Item& item);

private:
    EngineObject* Read(const Item& item);

    std::string mFileBeingRead;
};

// A copy of a JSON tree in which {"$asset": "path"} has become the asset, or with "$sprite": "name" that
// sprite of the texture. `object` turns other references into objects, if given.
using ObjectFinder = std::function<Value(const TextMap& reference)>;
Value ResolveReferences(const Value& tree, AssetSource& source, const ObjectFinder& object = {});

} // namespace Orvan
