/*
 * Turns the files of a source into assets and keeps each one in its item for later requests. Load
 * guards the item and catches errors, Read fetches the bytes through ReadFile and picks the reader
 * for the item's kind, and the reader builds the object. Files can refer to other assets;
 * resolving such a reference asks the source, which may lead back into Load before the outer file
 * is finished. Readers throw on bad content, and Load logs that and returns null, so one broken
 * file does not stop the others.
 */
#include "engine/assets/AssetSource.h"

#include <algorithm>
#include <array>

#include "base/File.h"
#include "base/Json.h"
#include "base/Text.h"
#include "engine/assets/Template.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

struct Kind {
    std::string_view name;
    std::vector<std::string_view> extensions;
    // Has to throw on failure and not return null, since Read uses the result untested.
    EngineObject* (*read)(const std::string& name, Bytes content, AssetSource& source);
};

EngineObject* ReadTexture(const std::string&, Bytes content, AssetSource&) {
    auto* texture = New<Texture>();
    if (texture->LoadImage(content)) return texture;
    // No item holds the texture yet, so it has to be ended here before the error leaves.
    EngineObject::DestroyNow(texture);
    throw FormatError("the image cannot be decoded");
}

// The file's content becomes the children of one inactive object named after the file, so that a
// whole scene can be read as a single template.
EngineObject* ReadScene(const std::string& name, Bytes content, AssetSource& source) {
    auto tree = std::make_shared<TextMap>();
    tree->Set("name", name);
    tree->Set("active", false);
    tree->Set("children", Json::Deserialize(TextOfFile(content)));
    auto* scene = New<SceneAsset>();
    scene->top = ReadTemplate(tree, source);
    return scene;
}

EngineObject* ReadData(const std::string&, Bytes content, AssetSource& source) {
    const Value tree = Json::Deserialize(TextOfFile(content));
    const TextMap* map = tree.AsTextMap();
    if (!map) throw FormatError("not a JSON object with text keys");
    const std::string name = map->Get("type").Get<std::string>();
    const TypeInfo* type = TypeInfo::Find(name);
    // The name comes from the file and could be that of any type. Components and scene objects are
    // engine objects too and have to be ruled out separately.
    if (!type || !type->IsA(EngineObject::StaticType()) || type->IsA(Component::StaticType()) ||
        type->IsA(SceneObject::StaticType())) {
        throw FormatError(name + " is not an asset type");
    }
    const Value resolved = ResolveReferences(tree, source);
    TextMap fields = *resolved.AsTextMap();
    // Names the class and is not one of its fields. It is taken off a copy.
    fields.Remove("type");
    auto* asset = static_cast<EngineObject*>(ObjectHeap::Create(*type));
    try {
        // Throws when a value does not suit its field; the half-filled asset is then destroyed and
        // the error goes on to Load.
        SetFields(*asset, fields);
    } catch (...) {
        EngineObject::DestroyNow(asset);
        throw;
    }
    return asset;
}

EngineObject* ReadText(const std::string&, Bytes content, AssetSource&) {
    return New<TextAsset>(std::move(content));
}

EngineObject* ReadSound(const std::string&, Bytes content, AssetSource&) {
    auto* clip = New<AudioClip>(std::move(content));
    // Content without any length is refused, whatever the reason for it.
    if (clip->Length() > 0) return clip;
    EngineObject::DestroyNow(clip);
    throw FormatError("not a sound in Ogg Vorbis");
}

// Every kind of asset. "Data" serves whatever its file's "type" names.
const std::array kKinds = {
    Kind{"Text", {".txt", ".lua", ".json", ".bytes", ".xml"}, ReadText},
    Kind{"Template",
         {".prefab"},
         [](const std::string&, Bytes content, AssetSource& source) -> EngineObject* {
             return ReadTemplate(Json::Deserialize(TextOfFile(content)), source);
         }},
    Kind{"Texture", {".png", ".jpg", ".jpeg"}, ReadTexture},
    Kind{"Audio", {".ogg"}, ReadSound},
    Kind{"Scene", {".vexel"}, ReadScene},
    Kind{"Data", {".asset", ".mat", ".anim", ".controller"}, ReadData},
};

} // namespace

// Makes a new string at each call, so keep the result when it is needed repeatedly.
std::string TextAsset::Text() const {
    return std::string(TextOfFile(mContent));
}

void SceneAsset::FinishDestroy() {
    // The tree belongs to the scene asset and ends with it.
    EngineObject::DestroyNow(top.get());
    EngineObject::FinishDestroy();
}

std::string_view AssetSource::KindOf(std::string_view file) {
    for (const Kind& kind : kKinds) {
        for (const std::string_view extension : kind.extensions) {
            // Capitals count: "a.png" is a texture, while "a.PNG" has no kind and gives an empty
            // name.
            if (file.ends_with(extension)) return kind.name;
        }
    }
    return {};
}

bool AssetSource::IsSafePath(std::string_view path) {
    // The length of 3 is needed, as the zero byte would otherwise end the text and not be searched
    // for.
    if (path.empty() || path.find_first_of(std::string_view("\\:\0", 3)) != std::string_view::npos)
        return false;
    for (const std::string& part : Split(path, '/')) {
        // Refuses "a//b", "./a" and "a/../b", so that a path has just one spelling and does not
        // climb out of its folder.
        if (part.empty() || part == "." || part == "..") return false;
    }
    return true;
}

EngineObject* AssetSource::Load(Item& item) {
    if (item.asset) return item.asset.get();
    // Set here only when reading this item has led back to it, as when A refers to B and B to A.
    // The inner request gets null, which ends the circle.
    if (item.isReading) {
        Console::Error("the asset " + item.file + " refers to itself");
        return nullptr;
    }
    item.isReading = true;
    const std::string outer = std::exchange(mFileBeingRead, item.file); // which refers to this one
    try {
        item.asset = Read(item);
    } catch (const std::exception& failure) {
        Console::Exception("asset " + item.file, failure);
    }
    // Reached after a logged failure as well, so the outer file is named correctly in later
    // messages and this item can be tried again.
    mFileBeingRead = outer;
    item.isReading = false;
    return item.asset.get();
}

EngineObject* AssetSource::Read(const Item& item) {
    const auto kind =
        std::find_if(kKinds.begin(), kKinds.end(), [&](const Kind& k) { return k.name == item.kind; });
    if (kind == kKinds.end()) throw FormatError("unknown kind " + item.kind);
    std::optional<Bytes> content = ReadFile(item.file);
    if (!content) throw Error("the file cannot be read");
    const std::string name(StemOf(item.file));
    EngineObject* asset = kind->read(name, std::move(*content), *this);
    // A name that the file itself sets wins over the file's own.
    if (asset->name.empty()) asset->name = name;
    return asset;
}

const std::vector<Ref<Sprite>>& AssetSource::LoadSprites(Item& item) {
    if (item.sprites) return *item.sprites;
    // Set before anything can fail, so that a texture that cannot be read gives an empty list from
    // now on and is not read again at each call.
    item.sprites.emplace();
    if (item.kind != "Texture") return *item.sprites;
    const Ref<Texture> texture = As<Texture>(Load(item));
    if (!texture) return *item.sprites;
    const auto add = [&](const TextMap& fields) {
        auto* sprite = New<Sprite>();
        // Listed before its fields are set, so that Unload also finds it when SetFields throws.
        item.sprites->push_back(sprite);
        sprite->name = texture->name;
        sprite->texture = texture;
        // The whole texture, unless the fields below give another part.
        sprite->rect = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
        SetFields(*sprite, fields);
    };
    // For "ui/star.png" this is "ui/star.sprites".
    const std::optional<Bytes> list = ReadFile(item.file.substr(0, item.file.rfind('.')) + ".sprites");
    if (!list) {
        // Without a list the texture is a single sprite that bears its name.
        add({});
        return *item.sprites;
    }
    try {
        const Value sprites = Json::Deserialize(TextOfFile(*list));
        // An error ends the loop, but the sprites made before it stay.
        for (const Value& sprite : *sprites.Get<Value::List>())
            add(*sprite.Get<Value::Texts>());
    } catch (const std::exception& failure) {
        Console::Exception("sprites of " + item.file, failure);
    }
    return *item.sprites;
}

Sprite* AssetSource::LoadSprite(Item& item, std::string_view name) {
    for (const Ref<Sprite>& sprite : LoadSprites(item))
        if (sprite->name == name) return sprite.get();
    return nullptr;
}

void AssetSource::Unload(Item& item) {
    if (item.sprites) {
        // The sprites go before the texture that they refer to.
        for (const Ref<Sprite>& sprite : *item.sprites)
            EngineObject::DestroyNow(sprite.get());
        // Lets LoadSprites build the list anew when it is asked again.
        item.sprites.reset();
    }
    EngineObject::DestroyNow(item.asset.get());
}

// Builds new lists and maps and leaves the given tree as it is. A map such as {"$asset":
// "ui/a.png", "$sprite": "star"} is replaced as a whole by what it refers to; its other keys are
// dropped.
Value ResolveReferences(const Value& tree, AssetSource& source, const ObjectFinder& object) {
    if (const ValueList* list = tree.AsList()) {
        ValueList items;
        for (const Value& item : *list)
            items.push_back(ResolveReferences(item, source, object));
        return Value::NewList(std::move(items));
    }
    const TextMap* map = tree.AsTextMap();
    if (!map) return tree;
    if (const Value* path = map->Find("$asset")) {
        const std::string& file = path->Get<std::string>();
        const Value* sprite = map->Find("$sprite");
        EngineObject* asset =
            sprite ? source.FindSprite(file, sprite->Get<std::string>()) : source.FindAsset(file);
        // Asks once more without the sprite, only to tell a missing sprite from a missing file in
        // the message.
        if (!asset && sprite && source.FindAsset(file)) {
            Console::Error(source.FileBeingRead() + ": " + file + " has no sprite " +
                           sprite->Get<std::string>());
        } else if (!asset) {
            Console::Error(source.FileBeingRead() + ": no asset is loaded for the reference to " + file);
        }
        // May be null: an unresolved reference is logged, and the rest of the tree is still used.
        return asset;
    }
    // Without a finder such a map is copied like any other.
    if (object && map->Contains("$object")) return object(*map);
    auto copy = std::make_shared<TextMap>();
    for (const auto& [key, value] : *map)
        copy->Set(key, ResolveReferences(value, source, object));
    return copy;
}

} // namespace Orvan
