/*
 * Offers short ways to set sprites, turn objects and read vectors from tables, and holds a script
 * callback that fires once. The SetSprite variants put their extra work into the callback of the
 * first one, which hands over to SpriteMgr.
 */
#include "ui/OrvanExt.h"

#include "core/util/UtilObject.h"
#include "engine/scene/Camera.h"
#include "ui/controls/SpriteMgr.h"

namespace Orvan {

ORVAN_DEFINE(LuaCallBackMono)

void OrvanExt::SetSprite(Image* img, const std::string& name, const Action& callBack, bool isCache) {
    SpriteMgr::SetSprite(img, name, callBack, isCache);
}

void OrvanExt::SetSprite(Image* img, const std::string& name, bool isNative) {
    // The callback may run late, so it holds the image by reference and checks that it still
    // exists. An image that isn't an ImageEx keeps its size.
    SetSprite(img, name, [image = Ref(As<ImageEx>(img)), name, isNative] {
        const bool isWanted = image && image->GetSpriteName() == name; // it may be that of another one by now
        if (isNative && isWanted) image->SetNativeSize();
    });
}

void OrvanExt::SetSpriteWithLuaFunc(Image* img, const std::string& name, const ScriptFunction& call) {
    SetSprite(img, name, call ? Action([call] { call(); }) : Action());
}

void OrvanExt::LookAtCamera(SceneObject& obj) {
    // Copies the camera's rotation instead of aiming at its position, so objects side by side face
    // the same way.
    const Ref<Camera> camera = Camera::Main();
    obj.GetTransform().SetRotation(camera->GetTransform().Rotation());
}

Vec3 OrvanExt::ToVec3(const ScriptTable& table) {
    const Vec4 all = ToVec4(table);
    return {all.x, all.y, all.z};
}

Vec4 OrvanExt::ToVec4(const ScriptTable& table) {
    const auto number = [&](const char* key) { return UtilObject::ToFloat(table.Get(key)); };
    return {number("x"), number("y"), number("z"), number("w")};
}

void LuaCallBackMono::SetCallBack(const ScriptFunction& function) {
    callBack = function;
    IsCheckCallBack = true;
}

void LuaCallBackMono::CheckCallBack() {
    // The flag is cleared before the call, so a callback that sets a new one arms the component
    // again.
    if (!callBack || !std::exchange(IsCheckCallBack, false)) return;
    const ScriptFunction call = callBack; // it may replace itself
    call();
}

} // namespace Orvan
