#pragma once

#include <chrono>

#include "base/Curve.h"
#include "base/Number.h"
#include "battle/shared/ConstPVP.h"
#include "battle/shared/PRandom.h"
#include "battle/types/Attribute.h"
#include "battle/types/SkillRender.h"

namespace Orvan {

class AttributeBase;
class ComTarget;
class Transform;

ORVAN_ENUM(eLogType, PVP = 0, Error = 1)

// Helpers of both battles, their views and the scripts.
namespace UtilBattle {

inline bool IsPVE = false; // the kind of the running battle
inline PRandom Random;
inline std::chrono::system_clock::time_point BattleStartNow; // names the log of a PVP battle
inline std::string LogPathRoot = "Log/";
inline const Plane _rayPlane{Vec3::Up, 0}; // the ground, for touches
inline bool IsBattleNotChangeLayer = true; // false while an active skill pauses the battle

// Asset paths; those by resource id are made once.
std::string GetRolePath(const std::string& resId);
std::string GetTowerPath(const std::string& towerResId);
const std::string& GetBulletPathByResId(int resId);
const std::string& GetBulletPath(int bulletId); // empty for an unknown bullet or effect
std::string GetBattleEffectPath(const std::string& effectName);
const std::string& GetEffectPathByResId(int resId);
const std::string& GetEffectPath(int id);

// Logic frames, `ConstApp::BattleFrame` a second; halves go to the even neighbour.
int GetFrameByTime(float time);
float GetSecondsByFrame(int frame);
int GetSecondsByFrameCount(int frameCount);  // rounded up
std::string Seconds2TimeFormat(int seconds); // "02:05"

// Tables. An unknown skill is logged and gives its own id, null or an empty list.
int GetSkillRenderId(int skillId);
const ConfigSkillRenderItem* GetPVE_SkillRenderConfig(int skillId);
const ConfigSkillRenderItem* GetPVP_SkillRenderConfig(int skillId);
const std::vector<int>& GetHitFxList(int skillId);
const std::vector<int>& GetAttackFxList(int skillId);
// How many things a row makes at once: more than the game can bear are cut, which is logged once.
int Cut(int count, const char* table, int rowId, const char* column);
// Whether a battle with so many entities takes no more, against rows that make each other without end. The
// first one left out is logged.
bool IsFull(int count, const AttributeBase& next, int rowId);
float GetEffectTime(int resId); // seconds; 1 when the table doesn't say
float GetAttackSpeedRatio(int SkillConfigId, float attackSpeed);
float GetAttackSpeedRatioPVP(int SkillConfigId, float attackSpeed);

ComTarget* GetTarget(const AttributeBase& attr); // null when there is none

AnimationCurve CreateCurveFromConfig(const ValueList& motionCurve); // each entry a list of four numbers
AnimationCurve CreateCurveFromRenderConfig(const AnimationCurve* motionCurve);
AnimationCurve CreateCurveFromCurveKeyFrame(const std::vector<CurveKeyFrame>& cfgList);

inline bool IsCanAttack(int attack, int defense) {
    return (attack & defense) > 0;
}

// Length of a flight over an arc of two half-axes, and the second half-axis back from the length.
float GetEllipseC(float a, float b);
float GetEllipseB(float c, float a);

inline int GetSplitPathIndex(int sourcePath, int splitIndex) {
    return sourcePath * 100 + 100 + splitIndex;
}

inline bool IsEqual(const Vec3& a, const Vec3& b) {
    return a == b;
}

inline bool IsNaN(const Vec3& v) {
    return std::isnan(v.x) || std::isnan(v.y) || std::isnan(v.z);
}

inline int MathFloor(double v) {
    return FloorToInt(v);
}

void LookAtOnlyRotateYAxi(Transform* trans, const Vec3& target); // nothing for null

// Puts each item in front of the first one for which `compare(present, item)` is 0 or more, else at the end.
// Needs no consistent order.
template <class Source, class Target, class Compare>
void SortList(const Source& source, Target& targetList, Compare&& compare) {
    for (const auto& item : source) {
        auto place = targetList.begin();
        while (place != targetList.end() && compare(*place, item) < 0)
            ++place;
        targetList.insert(place, item);
    }
}

// The value at a place of the map's order; null behind its end.
template <class Map> auto GetIndexByDictionary(const Map& dic, int index) {
    for (const auto& [key, value] : dic)
        if (index-- == 0) return value;
    return decltype(dic.begin()->second){};
}

void PlayCamShake(int shakeId, float delayTime);                                        // nothing for 0
void DelayShakeCamera(float time, float x, float z, float delay, AnimationCurve curve); // battle time
void ShowSimpleEffectAtPos(const std::string& effectName, const Vec3& posScene, float showTime);

// Adds a line to the file of the PVP battle, or of the day's errors.
void Log(const std::string& str, eLogType log);

// Adds a line to the PVP battle's file while its debug switch is on; the text is put together only then.
template <class... Parts> void LogDebug(const Parts&... parts) {
    if (ConstPVP::LOGBattleDebug) Log((ToText(parts) + ...), eLogType::PVP);
}

} // namespace UtilBattle

} // namespace Orvan
