#pragma once

#include "core/Singleton.h"
#include "engine/SceneObject.h"

namespace Orvan {

enum class RootTag { Entity, Event, Flag, Map, Audio, Pandant, Pool, Effect, Lady, Destory, Shadow, UIPool };

// The fixed objects under which everything made at run time hangs, so that groups can be found, moved and
// cleared together. All of them lie under one top object named "Scene".
class SceneRoot : public QSingleton<SceneRoot> {
    ORVAN_TYPE(SceneRoot, Object)

public:
    SceneRoot(); // takes the scene's "Scene", or makes it

    // Made on first use. One that other code has destroyed stays empty until `Remove`.
    Ref<SceneObject> GetRoot(RootTag tag);
    Ref<SceneObject> InitRoot(RootTag tag); // looks for the child again, and makes it when it is absent

    // Moves the child below the tag's root, in its place in the world, and returns it.
    SceneObject* AddTo(RootTag tag, SceneObject* child);
    void Remove(RootTag tag); // destroys the root with everything below it
    Component* AddComp(const TypeInfo& type) { return Root->AddComponent(type); }
    template <class T> T* AddComp() { return Root->AddComponent<T>(); }
    template <class T> T* AddComp(RootTag tag) { return GetRoot(tag)->AddComponent<T>(); }
    Ref<SceneObject> Root;

private:
    SlotMap<RootTag, Ref<SceneObject>> _tag2go;
};

} // namespace Orvan
