/*
 * Lets scripts read and change an object's place, turn, scale, parent and UI rectangle, find or
 * destroy its children, and put it under a scene root. Small templates turn member functions of
 * the transform into functions that take an object, and kTransforms joins these, the named helpers
 * and short lambdas to the names that scripts call. No state is kept here: a call acts at once on
 * the transform or rectangle of the object it is given. Functions that take a Maybe have an answer
 * for a null object, mostly doing nothing or giving an empty value.
 */
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/Screen.h"
#include "engine/scene/Tween.h"
#include "script/bindings/util/Arguments.h"
#include "ui/ViewMgr.h"

namespace Orvan::Script {
namespace {

using Place = Transform;

// Scripts give three numbers where native code has a vector.
template <void (Place::*Set)(Vec3)> void SetNumbers(SceneObject& go, float x, float y, float z) {
    (go.GetTransform().*Set)({x, y, z});
}

// The getter is a template argument, so one body serves position, angles and scale, local or not,
// and each use is a function of its own to bind.
template <auto Get> Vec3 GetVector(const SceneObject& go) {
    return (go.GetTransform().*Get)();
}

template <auto Get, float Vec3::*Part> float GetPart(const SceneObject& go) {
    return (go.GetTransform().*Get)().*Part;
}

// Throws for an object without a UI rectangle, so SetSize and SetRectLocalPos can write to the
// result without a check of their own.
RectPlacement& RectOf(SceneObject& go) {
    if (!go.GetTransform().Rect()) throw NullReference(go.name + " has no UI rectangle");
    return go.GetTransform().AddRect();
}

// Adds to the present local rotation instead of replacing it: two calls with y = 45 turn a fresh
// object by 90 degrees.
void Rotate(SceneObject& go, float x, float y, float z) {
    Place& place = go.GetTransform();
    place.SetLocalRotation(place.LocalRotation() * Quaternion::Euler(x, y, z));
}

// The scale that shows, whatever the parent's is.
void SetScale(SceneObject& go, float x, float y, float z) {
    Place& place = go.GetTransform();
    Place* const parent = place.Parent();
    // Read before the parent is taken away, because the local position is lost on the way through
    // the root and has to be put back at the end.
    const Vec3 position = place.LocalPosition();
    place.SetParent(nullptr);
    // With no parent, the local scale is the one that shows. Taking the parent back then works out
    // the local value: under a parent of scale 2, asking for 1 ends as a local 0.5.
    place.SetLocalScale({x, y, z});
    place.SetParent(parent);
    Tween::Carry(place, [&] { place.SetLocalPosition(position); }); // a parent of size 0 has lost it
}

void SetSize(SceneObject& go, float x, float y) {
    RectOf(go).sizeDelta = {x, y};
}

void SetRectStretch(SceneObject& go, float x1, float y1, float z1, float x, float y) {
    // The numbers are margins taken off the screen's size: on a screen of 1920 by 1080, x = 100
    // and y = 80 give 1820 by 1000. This throws when there is no rectangle, before the position is
    // touched.
    SetSize(go, Screen::Size().x - x, Screen::Size().y - y);
    go.GetTransform().SetLocalPosition({x1, y1, z1});
}

// Gives the first match in the order of the component list, or null for a null object or an
// unknown name. The object itself is in that list, so its own name matches too.
SceneObject* FindChildByName(Maybe<SceneObject> go, std::string_view name) {
    if (!go) return nullptr;
    for (const Place* place : go->GetComponentsInChildren<Place>())
        if (place->GetSceneObject().name == name) return &place->GetSceneObject();
    return nullptr;
}

// Destroys descendants at any depth, not just direct children. The list holds the object's own
// transform as well, which the comparison leaves out.
void ClearChild(SceneObject& go) {
    for (const Place* place : go.GetComponentsInChildren<Place>())
        if (&place->GetSceneObject() != &go) EngineObject::Destroy(&place->GetSceneObject());
}

// Building this constant only records the function in the list behind Binding::All; the names are
// bound when that function is run with a module.
const Binding kTransforms("Orvan.UtilLua", [](const Module& util) {
    using P = Place;
    util.bind<&SetNumbers<&P::SetPosition>>("SetPos")
        .bind<[](Maybe<SceneObject> go) {
            return go ? go->GetTransform().Position() : Vec3{0, 0, 0};
        }>("GetPos")
        .bind<[](Maybe<SceneObject> go, float x, float y, float z) {
            if (go) go->GetTransform().SetLocalPosition({x, y, z});
        }>("SetLocalPos")
        .bind<&GetVector<&P::LocalPosition>>("GetLocalPos")
        .bind<&GetPart<&P::LocalPosition, &Vec3::x>>("GetLocalPosX")
        .bind<&GetPart<&P::LocalPosition, &Vec3::y>>("GetLocalPosY")
        .bind<&GetPart<&P::LocalPosition, &Vec3::z>>("GetLocalPosZ")
        .bind<[](SceneObject& go, float z) {
            const Vec3 old = go.GetTransform().LocalPosition();
            // Only z changes: (1, 2, 3) with z = 9 becomes (1, 2, 9).
            go.GetTransform().SetLocalPosition({old.x, old.y, z});
        }>("SetLocalPosZ")
        .bind<[](SceneObject& go, const SceneObject& target) {
            go.GetTransform().SetPosition(target.GetTransform().Position());
        }>("SetPosByGO")
        .bind<[](SceneObject& go, float posX, float posY, float posZ, float x, float y, float z) {
            // Moved first, because the direction to look in depends on where the object stands.
            go.GetTransform().SetPosition({posX, posY, posZ});
            go.GetTransform().LookAt({x, y, z});
        }>("SetPosAndLookAt")
        .bind<[](SceneObject& go, float x, float y, float z) {
            go.GetTransform().LookAt({x, y, z});
        }>("LookAt")
        .members<&Rotate>()
        .bind<[](Maybe<SceneObject> go, float x, float y, float z) {
            if (go) Rotate(*go.object, x, y, z);
        }>("RotateGO")
        .bind<&SetNumbers<&P::SetEuler>>("SetEulerAngles")
        .bind<&SetNumbers<&P::SetLocalEuler>>("SetLocalEulerAngles")
        .bind<&GetVector<&P::Euler>>("GetEulerAngles")
        .bind<&GetVector<&P::LocalEuler>>("GetLocalEulerAngles")
        .bind<&SetNumbers<&P::SetLocalScale>>("SetLocalScale")
        .bind<[](P& place, float x, float y, float z) {
            place.SetLocalScale({x, y, z});
        }>("SetLocalScaleByTransform")
        .members<&SetScale>()
        .bind<&GetVector<&P::LocalScale>>("GetLocalScale")
        .bind<&GetPart<&P::LocalScale, &Vec3::x>>("GetLocalScaleX")
        .bind<&GetPart<&P::LocalScale, &Vec3::y>>("GetLocalScaleY")
        .bind<&GetPart<&P::LocalScale, &Vec3::z>>("GetLocalScaleZ")
        .bind<[](SceneObject& go) {
            go.GetTransform().SetLocalScale({1, 1, 1});
            go.GetTransform().SetLocalPosition({0, 0, 0});
        }>("FormatGO")
        .bind<[](SceneObject& go, Maybe<SceneObject> target) {
            // A null target takes the object out of its parent.
            go.GetTransform().SetParent(target ? &target->GetTransform() : nullptr);
        }>("SetParent")
        .bind<[](SceneObject& go, int index) { go.GetTransform().SetSiblingIndex(index); }>("SetSibling")

        .bind<[](SceneObject& go, float x, float y, float) {
            RectOf(go).anchoredPosition = {x, y};
        }>("SetRectLocalPos")
        .bind<&SetSize>("SetAnchoredLocalPos") // the size indeed
        .bind<&SetSize>("SetRectSize")
        .members<&SetRectStretch>()
        .bind<[] { return ViewMgr::Instance().ScreenSize; }>("GetScreenSize")

        .bind<[](Maybe<SceneObject> go) {
            return go ? UtilGameObject::GetFullPath(go.object) : std::string();
        }>("GetGOFullPath")
        .members<&FindChildByName, &ClearChild>()
        .bind<[](int tag, SceneObject& go) { SceneRoot::Instance().AddTo(static_cast<RootTag>(tag), &go); }>(
            "AddToRoot")
        .bind<[] { return SceneRoot::Instance().GetRoot(RootTag::Lady); }>("GetLadyRoot");
});

} // namespace
} // namespace Orvan::Script
