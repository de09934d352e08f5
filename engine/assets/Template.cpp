/*
 * Builds scene objects from a JSON tree, and lists the keys of such a tree that no field takes.
 * Reading has two passes: the first makes objects and components and notes each with its map, the
 * second sets their fields, with references resolved against the finished tree. A value that fails
 * is logged and skipped, while an object or list of the wrong shape throws and ends the whole
 * template. The search for unread keys follows the same layout and rules for keys.
 */
#include "engine/assets/Template.h"

#include <algorithm>
#include <span>

#include "engine/device/Console.h"

namespace Orvan {
namespace {

// What stands beside the fields: in an object's tree and in a component's.
constexpr std::string_view kObjectKeys[] = {"name", "active", "layer", "rect", "components", "children"};
constexpr std::string_view kComponentKeys[] = {"type"};

// Reading and the search for unread keys share this table, so a name added here is known to both.
constexpr std::pair<std::string_view, Vec2 RectPlacement::*> kRectFields[] = {
    {"anchorMin", &RectPlacement::anchorMin},
    {"anchorMax", &RectPlacement::anchorMax},
    {"pivot", &RectPlacement::pivot},
    {"anchoredPosition", &RectPlacement::anchoredPosition},
    {"sizeDelta", &RectPlacement::sizeDelta}};

// A transform has no map of its own: its fields stand in the object's map, beside keys like "name"
// and "children". So "name" is no field for a transform, but may be one for another component,
// where only "type" is set apart.
bool IsField(const TypeInfo& type, std::string_view key) {
    const std::span<const std::string_view> others =
        type.IsA(Transform::StaticType()) ? std::span<const std::string_view>(kObjectKeys) : kComponentKeys;
    return std::find(others.begin(), others.end(), key) == others.end();
}

// An absent or null list counts as empty. Anything else that is no list throws, which ends the
// template instead of skipping one value.
ValueList Items(const TextMap& map, std::string_view key) {
    const Value* list = map.Find(key);
    if (!list || list->IsNone()) return {};
    if (list->AsList()) return *list->AsList();
    throw FormatError("the " + std::string(key) + " of " + map.GetOr("name", Value("")).ToText() +
                      " are not a list");
}

class TreeReader {
public:
    explicit TreeReader(AssetSource& source) : mSource(source) {}

    SceneObject* Read(const Value& tree) {
        SceneObject* top = nullptr;
        try {
            top = Build(tree, nullptr);
            // Fields come last: they may refer to any object of the tree.
            mTop = top;
            for (const Part& part : mParts)
                Fill(part);
        } catch (...) {
            // The first object is the top one, and the others were put below it as they were made.
            // `mTop` would not do, being still null when `Build` throws.
            if (!mObjects.empty()) EngineObject::DestroyNow(mObjects.front());
            throw;
        }
        return top;
    }

private:
    struct Part {
        Component* component;
        // Read only in the second pass, so the tree must stay as it is until `Read` returns.
        const TextMap* fields; // lives in the tree
    };

    SceneObject* Build(const Value& tree, SceneObject* parent) {
        const TextMap* map = tree.AsTextMap();
        if (!map) throw FormatError("an object of a template is not a JSON object with text keys");
        auto* object = New<SceneObject>("", true);
        mObjects.push_back(object);
        if (parent) object->GetTransform().SetParent(&parent->GetTransform(), false);
        // A child starts with its parent's layer: below a parent on layer 5, one without "layer"
        // gets 5, one with "layer" 0 gets 0.
        object->layer = parent ? parent->layer : 0;
        const auto read = [&](const std::string& key, auto take) {
            if (const Value* value = map->Find(key)) Try(*object, key, [&] { take(*value); });
        };
        // The name comes first because the errors of the later steps are logged with it.
        read("name", [&](const Value& name) { object->name = name.Get<std::string>(); });
        read("layer", [&](const Value& layer) { object->layer = FromValue<int>(layer); });
        read("active", [&](const Value& active) { object->SetActive(active.Get<bool>()); });
        read("rect", [&](const Value& rect) { SetRect(*object, rect); });
        // The transform's part gets the object's whole map. It is noted before the components and
        // children, so parts are filled from the top down.
        mParts.push_back({&object->GetTransform(), map});
        for (const Value& component : Items(*map, "components"))
            Add(*object, component);
        for (const Value& child : Items(*map, "children"))
            Build(child, object);
        return object;
    }

    void SetRect(SceneObject& object, const Value& tree) {
        // It lies at its anchors unless told otherwise.
        RectPlacement& rect = object.GetTransform().AddRect() = {};
        if (tree.IsNone()) return;
        // Each value has its own `Try`, so a malformed "pivot" leaves the other four places to be
        // read.
        for (const auto& [name, field] : kRectFields) {
            if (const Value* value = tree.Get<Value::Texts>()->Find(name))
                Try(object, "rect." + std::string(name),
                    [&, field = field] { rect.*field = FromValue<Vec2>(*value); });
        }
    }

    // A component of unknown type is logged and left out; the object keeps its other components
    // and its children.
    void Add(SceneObject& object, const Value& tree) {
        const TextMap* fields = tree.AsTextMap();
        const Value* name = fields ? fields->Find("type") : nullptr;
        const TypeInfo* type = name ? TypeInfo::Find(name->ToText()) : nullptr;
        if (!type || !type->IsA(Component::StaticType())) {
            Console::Error(mSource.FileBeingRead() + ": the object " + object.name + " has " +
                           (name ? "an unknown component " + name->ToText() : "a component without type"));
            return;
        }
        mParts.push_back({object.AddComponent(*type), fields});
    }

    // In the order of their descriptions, as copies get them, whatever that of the file.
    void Fill(const Part& part) {
        const TypeInfo& type = part.component->GetType();
        const auto set = [&](std::string_view name, auto step) {
            Try(part.component->GetSceneObject(), std::string(type.Name()) + "." + std::string(name), step);
        };
        // Unknown keys throw inside `set` only to be logged like any other failure, with object,
        // type and key. The loop goes on, and the known fields are still set below.
        for (const auto& [name, value] : *part.fields) {
            if (IsField(type, name) && !type.FindField(name))
                set(name, [] { throw KeyNotFound("the type has no such field"); });
        }
        for (const TypeInfo* at = &type; at; at = at->Base()) {
            // Goes by the type's fields and not by the map's keys, from the component's own class
            // up to its bases. A field that the map lacks keeps its default.
            for (const FieldInfo& field : at->OwnFields()) {
                const Value* value = IsField(type, field.name) ? part.fields->Find(field.name) : nullptr;
                if (!value) continue;
                const auto find = [&](const TextMap& reference) { return Find(reference); };
                set(field.name,
                    [&] { field.set(*part.component, ResolveReferences(*value, mSource, find)); });
            }
        }
    }

    // What the step throws is logged with its place.
    template <class F> void Try(const SceneObject& object, const std::string& field, F step) const {
        try {
            step();
        } catch (const std::exception& failure) {
            Console::Exception(mSource.FileBeingRead() + ": object " + object.name + ", " + field, failure);
        }
    }

    // Paths start at the top object, and an empty one means that object itself. {"$object":
    // "Icon"} gives the object, and with "$component" its component of that type. What is not
    // found throws; the `Try` around the field logs it, and the field stays unset.
    Value Find(const TextMap& reference) const {
        const std::string& path = reference.Get("$object").Get<std::string>();
        const Transform* found = path.empty() ? &mTop->GetTransform() : mTop->GetTransform().Find(path);
        if (!found) throw KeyNotFound("no object at " + path);
        const Value* component = reference.Find("$component");
        if (!component) return &found->GetSceneObject();
        const TypeInfo* type = TypeInfo::Find(component->Get<std::string>());
        // An unknown type and a component that the object lacks both end in null, and so in the
        // same error.
        Component* part = type ? found->GetSceneObject().GetComponent(*type) : nullptr;
        if (!part) throw KeyNotFound("no component " + component->Get<std::string>() + " at " + path);
        return part;
    }

    AssetSource& mSource;
    SceneObject* mTop = nullptr;
    std::vector<SceneObject*> mObjects;
    std::vector<Part> mParts;
};

// Goes through a tree as `TreeReader` does, and makes nothing.
class UnreadFinder {
public:
    std::vector<std::string> found;

    void Look(const Value& tree) {
        const TextMap* map = tree.AsTextMap();
        if (!map) return;
        // A map with "type" is a single record, such as a data asset, so it has no components or
        // children to go through.
        if (const Value* type = map->Find("type")) return LookAtFields(*map, type->ToText(), "");
        const std::string object = " of " + map->GetOr("name", Value("")).ToText();
        LookAtFields(*map, std::string(Transform::StaticType().FullName()), object);
        const Value* rect = map->Find("rect");
        // Without a "rect" map the loop runs over an empty one.
        for (const auto& [key, value] : rect && rect->AsTextMap() ? *rect->AsTextMap() : TextMap()) {
            if (std::none_of(std::begin(kRectFields), std::end(kRectFields),
                             [&key = key](const auto& field) { return field.first == key; }))
                found.push_back("rect." + key + object);
        }
        for (const Value& component : Items(*map, "components")) {
            const TextMap* fields = component.AsTextMap();
            // A missing type becomes an empty name, which `LookAtFields` reports as a component
            // without type.
            if (fields) LookAtFields(*fields, fields->GetOr("type", Value("")).ToText(), object);
        }
        for (const Value& child : Items(*map, "children"))
            Look(child);
    }

private:
    // Entries read like "Image.colour of Button": type, key and object. An unknown type gives one
    // entry for the whole map, since its keys cannot be checked.
    void LookAtFields(const TextMap& fields, const std::string& typeName, const std::string& object) {
        const TypeInfo* type = TypeInfo::Find(typeName);
        if (!type)
            return found.push_back((typeName.empty() ? "a component without type" : "the type " + typeName) +
                                   object);
        for (const auto& [key, value] : fields) {
            // The same test as in `TreeReader::Fill`; the two must change together, or this list
            // would differ from what reading logs.
            if (IsField(*type, key) && !type->FindField(key))
                found.push_back(std::string(type->Name()) + "." + key + object);
        }
    }
};

} // namespace

std::vector<std::string> FindUnreadFields(const Value& tree) {
    UnreadFinder finder;
    finder.Look(tree);
    // A member is not moved by a plain return, so without `std::move` the list would be copied.
    return std::move(finder.found);
}

SceneObject* ReadTemplate(const Value& tree, AssetSource& source) {
    // Each call has its own reader, because the noted objects and parts belong to one tree.
    return TreeReader(source).Read(tree);
}

} // namespace Orvan
