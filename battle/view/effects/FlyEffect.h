#pragma once

#include <functional>
#include <optional>

#include "core/Singleton.h"
#include "engine/SceneObject.h"
#include "engine/scene/Tween.h"

namespace Orvan {

enum class FlyType { Offset = 0, ToTarget = 1 }; // back into its place, or to another one

struct FlyEffectData {
    FlyType Type = FlyType::Offset;
    Ref<SceneObject> GOFrom; // flies
    Vec3 TargetPos, FromPos; // in the UI's world
    std::function<void()> Callback;
    Vec3 Offset;
    float DelayDisappear = 0, DelayBeforeFly = 0; // seconds
    bool Is3D = false;                            // of no effect
};

// Lets objects fly over the screen, above all windows.
class FlyEffect : public QSingleton<FlyEffect> {
    ORVAN_TYPE(FlyEffect, Object)

public:
    // When the flight is over, the object belongs to the callback.
    void Fly(const FlyEffectData& data);
    void Clear(); // destroys what flies, without callbacks

    int HalfPanelHeight(); // negative; measured once
    void SetHalfPanelHeight(int value) { _halfPanelHeight = value; }

private:
    struct Flight {
        Ref<SceneObject> object;
        Ref<Tween> tween;
    };

    Transform& Rect(); // of the panel that all fly on

    Ref<SceneObject> mPanel;
    std::optional<int> _halfPanelHeight;
    std::vector<Flight> _list;
};

} // namespace Orvan
