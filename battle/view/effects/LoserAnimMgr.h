#pragma once

#include "core/Singleton.h"
#include "core/Timer.h"
#include "engine/SceneObject.h"
#include "engine/scene/Tween.h"

namespace Orvan {

class AttributeTower;

// What the player sees when a level is lost: a burst at the wall, energy that flies from there to each tower
// and fills it.
class LoserAnimMgr : public QSingleton<LoserAnimMgr> {
    ORVAN_TYPE(LoserAnimMgr, Object)

public:
    // Calls back once, when all is over or cleared. One that still runs is cleared first.
    void Play(const ScriptFunction& callback);
    void Clear();
    void Stop(); // without calling back: the battle is over

    bool IsPlaying() const { return !_isCleared; }
    // From the begin over a point above the middle to the end.
    static std::vector<Vec3> GetTweenPath(const Vec3& begin, const Vec3& end);

private:
    using Next = std::function<void(SceneObject* effect)>; // null: there is no such effect

    void Load(const std::string& path, const Vec3& place, const Next& next);
    void ShowBurst(const std::string& path, const Vec3& place, const std::function<void()>& next);
    void UnLoad(SceneObject* effect);
    Tween* Track(Tween* tween);
    void FlyToTowers(const Vec3& from);
    void FlyToTower(AttributeTower& tower, const Vec3& from);
    void FillTower(AttributeTower& tower);
    void FinishTower();

    static constexpr float _speed = 40; // units a second
    ComTimer _timer;
    int _towerCount = 0; // whose energy is not full yet
    int mRun = 0;        // what belongs to an earlier one is dropped
    bool _isCleared = true;
    ScriptFunction _callback;
    std::vector<Ref<SceneObject>> _listToRemove; // shown effects
    std::vector<Ref<Tween>> mTweens;
};

} // namespace Orvan
