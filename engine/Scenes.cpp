/*
 * Keeps the list of loaded scenes and brings their objects into the tree. A scene is only a name
 * with an id; objects belong to it by carrying that id in their scene field. Loading clones the
 * scene's top object, detaches its children and discards the emptied top. Loading doesn't make a
 * scene the active one.
 */
#include "engine/Scenes.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/EngineWorld.h"
#include "engine/assets/AssetBundle.h"
#include "engine/assets/BuiltinResources.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

struct Scene {
    std::string name;
    int id;
};

std::vector<Scene> sScenes;
int sLastId = 0; // 0 is the scene in which the program starts

// When a scene is loaded twice, both entries have the same name and this finds the older one. The
// pointer is valid only until sScenes changes.
const Scene* FindScene(std::string_view name) {
    const auto found =
        std::find_if(sScenes.begin(), sScenes.end(), [&](const Scene& s) { return s.name == name; });
    return found == sScenes.end() ? nullptr : &*found;
}

SceneAsset* LoadScene(const std::string& path) {
    const std::string name(FileNameOf(path));
    SceneAsset* asset = AssetBundle::FindScene(name);
    EngineObject* builtin = asset ? nullptr : BuiltinResources::Load(path);
    // A resource of another type counts as no scene, but still has to be released below.
    if (builtin) asset = As<SceneAsset>(builtin);
    if (!asset) {
        Console::Error("there is no scene " + path);
        BuiltinResources::Release(builtin);
        return nullptr;
    }
    const int id = ++sLastId;
    sScenes.push_back({name, id});
    // The copy is inactive: its objects wake one by one as they leave it.
    SceneObject* copy = SceneObject::Clone(*asset->top);
    BuiltinResources::Release(builtin);
    // Collected beforehand, because detaching shortens the list of children and wakes objects
    // whose callbacks may destroy others.
    std::vector<Ref<Transform>> objects;
    for (int i = 0; i < copy->GetTransform().ChildCount(); ++i)
        objects.push_back(copy->GetTransform().Child(i));
    // Set before the detaching, while the children still belong to the scene of this top object.
    copy->scene = id;
    for (const Ref<Transform>& object : objects) {
        if (object) object->SetParent(nullptr, false);
    }
    EngineObject::DestroyNow(copy);
    return asset;
}

} // namespace

bool Scenes::Load(const std::string& path) {
    return LoadScene(path) != nullptr;
}

std::shared_ptr<Loading> Scenes::LoadAsync(const std::string& path) {
    return Loading::Start(path, [path] { return LoadScene(path); });
}

bool Scenes::SetActive(std::string_view name) {
    const Scene* scene = FindScene(name);
    if (scene) EngineWorld::Get().activeScene = scene->id;
    return scene != nullptr;
}

bool Scenes::IsLoaded(std::string_view name) {
    return FindScene(name) != nullptr;
}

std::vector<SceneObject*> Scenes::Roots(std::string_view name) {
    const Scene* scene = FindScene(name);
    std::vector<SceneObject*> result = scene ? SceneObject::Roots() : std::vector<SceneObject*>();
    // Without a scene the list is empty, so the null pointer isn't touched.
    std::erase_if(result, [&](const SceneObject* root) { return root->scene != scene->id; });
    return result;
}

std::shared_ptr<Loading> Scenes::UnloadAsync(const std::string& name) {
    return Loading::Start(name, [name]() -> EngineObject* {
        // Comes before the entry is erased, as Roots finds the objects through it.
        for (SceneObject* root : Roots(name)) {
            if (!root->survivesLoad) EngineObject::Destroy(root);
        }
        if (const Scene* scene = FindScene(name)) {
            int& active = EngineWorld::Get().activeScene;
            // New objects need a valid scene, so the starting one takes over.
            if (active == scene->id) active = 0;
            sScenes.erase(sScenes.begin() + (scene - sScenes.data()));
        }
        return nullptr;
    });
}

void Scenes::Reset() {
    sScenes.clear();
    EngineWorld::Get().activeScene = 0;
}

} // namespace Orvan
