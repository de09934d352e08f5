#include "core/SceneRoot.h"

#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(SceneRoot)

namespace {

constexpr std::array kNames{"Entity", "Event",  "Flag", "Map",     "Audio",  "Pandant",
                            "Pool",   "Effect", "Lady", "Destory", "Shadow", "UIPool"};

} // namespace

SceneRoot::SceneRoot() : Root(SceneObject::Find("Scene")) {
    if (!Root) Root = SceneObject::Create("Scene");
}

Ref<SceneObject> SceneRoot::GetRoot(RootTag tag) {
    const Ref<SceneObject>* root = _tag2go.Find(tag);
    return root ? *root : InitRoot(tag);
}

Ref<SceneObject> SceneRoot::InitRoot(RootTag tag) {
    return _tag2go.Set(tag, UtilGameObject::AddMissingChild(Root.get(), At(kNames, static_cast<int>(tag))));
}

SceneObject* SceneRoot::AddTo(RootTag tag, SceneObject* child) {
    return UtilGameObject::AddChild(GetRoot(tag).get(), child, true);
}

void SceneRoot::Remove(RootTag tag) {
    if (const Ref<SceneObject>* root = _tag2go.Find(tag)) {
        EngineObject::Destroy(root->get());
        _tag2go.Remove(tag);
    }
}

} // namespace Orvan
