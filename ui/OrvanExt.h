#pragma once

#include <functional>

#include "core/SBehaviour.h"

namespace Orvan {

class Image;

// Short cuts around sprites and script values.
class OrvanExt {
public:
    using Action = std::function<void()>;

    // By name; the callback runs when the image has its sprite.
    static void SetSprite(Image* img, const std::string& name, const Action& callBack = {},
                          bool isCache = false);
    static void SetSprite(Image* img, const std::string& name,
                          bool isNative); // true: takes the sprite's size
    static void SetSpriteWithLuaFunc(Image* img, const std::string& name, const ScriptFunction& call);
    static void SetSpriteWithAction(Image* img, const std::string& name, const Action& func) {
        SetSprite(img, name, func);
    }

    static void LookAtCamera(SceneObject& obj); // turns as the battle's camera is turned

    // Of the fields "x", "y", "z" and "w"; a missing one is 0.
    static Vec3 ToVec3(const ScriptTable& table);
    static Vec4 ToVec4(const ScriptTable& table);
};

// Holds a script callback, and calls it once when it is asked to.
class LuaCallBackMono : public SBehaviour {
    ORVAN_TYPE(LuaCallBackMono, SBehaviour)

public:
    void SetCallBack(const ScriptFunction& function);
    void CheckCallBack();
    void ClearCallBack() { callBack.Release(); }

protected:
    void DestroyMono() override { ClearCallBack(); }

private:
    ScriptFunction callBack;
    bool IsCheckCallBack = false; // not called yet
};

} // namespace Orvan
