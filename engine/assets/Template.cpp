#include "engine/assets/Template.h"

#include <algorithm>
#include <span>

#include "engine/device/Console.h"

namespace Orvan {
namespace {

// What stands beside the fields: in an object's tree and in a component's.
constexpr std::string_view kObjectKeys[] = {"name", "active", "layer", "rect", "components", "children"};
constexpr std::string_view kComponentKeys[] = {"type"};

constexpr std::pair<std::string_view, Vec2 RectPlacement::*> kRectFields[] = {
    {"anchorMin", &RectPlacement::anchorMin},
    {"anchorMax", &RectPlacement::anchorMax},
    {"pivot", &RectPlacement::pivot},
    {"anchoredPosition", &RectPlacement::anchoredPosition},
    {"sizeDelta", &RectPlacement::sizeDelta}};

bool IsField(const TypeInfo& type, std::string_view key) {
    const std::span<const std::string_view> others =
        type.IsA(Transform::StaticType()) ? std::span<const std::string_view>(kObjectKeys) : kComponentKeys;
    return std::find(others.begin(), others.end(), key) == others.end();
}

ValueList Items(const TextMap& map, std::string_view key) {
    const Value* list = map.Find(key);
    return list && !list->IsNone() ? *list->Get<Value::List>() : ValueList();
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
            if (!mObjects.empty()) EngineObject::DestroyNow(mObjects.front());
            throw;
        }
        return top;
    }

private:
    struct Part {
        Component* component;
        const TextMap* fields; // lives in the tree
    };

    SceneObject* Build(const Value& tree, SceneObject* parent) {
        const TextMap* map = tree.AsTextMap();
        if (!map) throw FormatError("an object of a template is not a JSON object with text keys");
        auto* object = New<SceneObject>(map->GetOr("name", Value("")).Get<std::string>(), true);
        mObjects.push_back(object);
        if (parent) object->GetTransform().SetParent(&parent->GetTransform(), false);
        object->layer = parent ? parent->layer : 0;
        if (const Value* layer = map->Find("layer")) object->layer = FromValue<int>(*layer);
        if (const Value* active = map->Find("active")) object->SetActive(active->Get<bool>());
        if (const Value* rect = map->Find("rect")) SetRect(object->GetTransform(), *rect);
        mParts.push_back({&object->GetTransform(), map});
        for (const Value& component : Items(*map, "components"))
            Add(*object, component);
        for (const Value& child : Items(*map, "children"))
            Build(child, object);
        return object;
    }

    static void SetRect(Transform& transform, const Value& tree) {
        RectPlacement& rect = transform.AddRect() = {}; // it lies at its anchors unless told otherwise
        if (tree.IsNone()) return;
        for (const auto& [name, field] : kRectFields) {
            if (const Value* value = tree.Get<Value::Texts>()->Find(name))
                rect.*field = FromValue<Vec2>(*value);
        }
    }

    void Add(SceneObject& object, const Value& tree) {
        const auto& fields = tree.Get<Value::Texts>();
        const std::string name = fields->Get("type").Get<std::string>();
        const TypeInfo* type = TypeInfo::Find(name);
        if (!type || !type->IsA(Component::StaticType())) {
            Console::Error(mSource.FileBeingRead() + ": the object " + object.name +
                           " has an unknown component " + name);
            return;
        }
        mParts.push_back({object.AddComponent(*type), fields.get()});
    }

    void Fill(const Part& part) {
        const TypeInfo& type = part.component->GetType();
        for (const auto& [name, value] : *part.fields) {
            if (!IsField(type, name)) continue;
            const std::string place = mSource.FileBeingRead() + ": object " +
                                      part.component->GetSceneObject().name + ", " +
                                      std::string(type.Name()) + "." + name;
            try {
                const FieldInfo* field = type.FindField(name);
                if (!field) throw KeyNotFound("the type has no such field");
                field->set(*part.component,
                           ResolveReferences(value, mSource, [&](const TextMap& map) { return Find(map); }));
            } catch (const std::exception& failure) {
                Console::Exception(place, failure);
            }
        }
    }

    Value Find(const TextMap& reference) const {
        const std::string& path = reference.Get("$object").Get<std::string>();
        const Transform* found = path.empty() ? &mTop->GetTransform() : mTop->GetTransform().Find(path);
        if (!found) throw KeyNotFound("no object at " + path);
        const Value* component = reference.Find("$component");
        if (!component) return &found->GetSceneObject();
        const TypeInfo* type = TypeInfo::Find(component->Get<std::string>());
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
        if (const Value* type = map->Find("type")) return LookAtFields(*map, type->ToText(), "");
        const std::string object = " of " + map->GetOr("name", Value("")).ToText();
        LookAtFields(*map, std::string(Transform::StaticType().FullName()), object);
        const Value* rect = map->Find("rect");
        for (const auto& [key, value] : rect && rect->AsTextMap() ? *rect->AsTextMap() : TextMap()) {
            if (std::none_of(std::begin(kRectFields), std::end(kRectFields),
                             [&key = key](const auto& field) { return field.first == key; }))
                found.push_back("rect." + key + object);
        }
        for (const Value& component : Items(*map, "components")) {
            const TextMap* fields = component.AsTextMap();
            if (fields) LookAtFields(*fields, fields->GetOr("type", Value("")).ToText(), object);
        }
        for (const Value& child : Items(*map, "children"))
            Look(child);
    }

private:
    void LookAtFields(const TextMap& fields, const std::string& typeName, const std::string& object) {
        const TypeInfo* type = TypeInfo::Find(typeName);
        if (!type) return found.push_back("the type " + typeName + object);
        for (const auto& [key, value] : fields) {
            if (IsField(*type, key) && !type->FindField(key))
                found.push_back(std::string(type->Name()) + "." + key + object);
        }
    }
};

} // namespace

std::vector<std::string> FindUnreadFields(const Value& tree) {
    UnreadFinder finder;
    finder.Look(tree);
    return std::move(finder.found);
}

SceneObject* ReadTemplate(const Value& tree, AssetSource& source) {
    return TreeReader(source).Read(tree);
}

} // namespace Orvan
