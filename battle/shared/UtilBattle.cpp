/*
 * Gathers the helpers both battles share: asset paths, conversion between frames and seconds,
 * skill and effect lookups, limits on what is created, curves, camera shakes and the battle log.
 * Most read config tables and answer a missing row with an empty result or a default, so callers
 * needn't check for the row. What is shown on screen goes through `BattleScreen`, and a delayed
 * shake waits in `BattleModel` first.
 */
#include "battle/shared/UtilBattle.h"

#include <fmt/chrono.h>

#include "battle/shared/BattleModel.h"
#include "battle/shared/BattleScreen.h"
#include "battle/shared/components/ComTarget.h"
#include "core/log/Logger.h"
#include "core/modules/ConstApp.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilObject.h"
#include "data/ConfigMgr.h"
#include "data/ConfigSkillRender.h"
#include "data/Tables.h"
#include "engine/Transform.h"

namespace Orvan::UtilBattle {

using Config::ConfigMgr;

namespace {

// These two live as long as the program, so functions that return a reference have something to
// refer to when there is no row.
const std::string kNone;
const std::vector<int> kNoIds;

// A path that is made on first use and stays where it is.
template <class Make>
const std::string& Cached(std::unordered_map<int, std::string>& cache, int id, Make&& make) {
    // An unordered_map doesn't move its entries when it grows, so references handed out earlier
    // stay valid. Entries are never erased.
    const auto [entry, isNew] = cache.try_emplace(id);
    if (isNew) entry->second = make();
    return entry->second;
}

// The curve has a key for each item; `read` gives it.
template <class List, class Read> AnimationCurve CurveOf(const List& list, Read&& read) {
    std::vector<Keyframe> keys;
    keys.reserve(list.size());
    for (const auto& item : list)
        keys.push_back(read(item));
    return AnimationCurve(std::move(keys));
}

} // namespace

std::string GetRolePath(const std::string& resId) {
    return "Battle/Role/" + resId + ".prefab";
}

std::string GetTowerPath(const std::string& towerResId) {
    return "Battle/Constellation/" + towerResId + ".prefab";
}

std::string GetBattleEffectPath(const std::string& effectName) {
    return "Battle/Effect/" + effectName + ".prefab";
}

const std::string& GetBulletPathByResId(int resId) {
    static std::unordered_map<int, std::string> paths;
    return Cached(paths, resId, [resId] { return "Battle/Bullet/" + ToText(resId) + ".prefab"; });
}

const std::string& GetBulletPath(int bulletId) {
    const auto* row = ConfigMgr::GetBulletConfig().GetItem(bulletId);
    // The cache is keyed by the resource and not by the bullet, so bullets that share a resource
    // share one path.
    return row ? GetBulletPathByResId(row->res) : kNone;
}

const std::string& GetEffectPathByResId(int resId) {
    static std::unordered_map<int, std::string> paths;
    return Cached(paths, resId, [resId] { return GetBattleEffectPath(ToText(resId)); });
}

const std::string& GetEffectPath(int id) {
    const auto* row = ConfigMgr::GetEffectConfig().GetItem(id);
    return row ? GetEffectPathByResId(row->res) : kNone;
}

int GetFrameByTime(float time) {
    constexpr int kForever = 1000000000; // a year, and far enough from the greatest number to add to it
    // Exact halves go to the even frame: 2.5 becomes 2 and 3.5 becomes 4. The limit also lets
    // callers pass a huge time to mean without end.
    return std::clamp(RoundEvenToInt(static_cast<float>(ConstApp::BattleFrame) * time), -kForever, kForever);
}

float GetSecondsByFrame(int frame) {
    return static_cast<float>(frame) / static_cast<float>(ConstApp::BattleFrame);
}

int GetSecondsByFrameCount(int frameCount) {
    // Rounds up, so a begun second counts as a whole one and a countdown reaches 0 only with its
    // last frame.
    return CeilToInt(GetSecondsByFrame(frameCount));
}

std::string Seconds2TimeFormat(int seconds) {
    // Minutes aren't split into hours: 75 gives 01:15 and 3725 gives 62:05.
    return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

int GetSkillRenderId(int skillId) {
    const auto* row = ConfigMgr::GetSkillConfig().GetItem(skillId);
    // A skill without a row, or with a render id of 0, is shown under its own id.
    return row && row->renderId != 0 ? row->renderId : skillId;
}

const ConfigSkillRenderItem* GetPVE_SkillRenderConfig(int skillId) {
    const ConfigSkillRender* set = ConfigSkillRender::Config();
    const int id = GetSkillRenderId(skillId);
    return set && id > 0 ? set->TryGetItem(id) : nullptr;
}

const ConfigSkillRenderItem* GetPVP_SkillRenderConfig(int skillId) {
    const ConfigSkillRender* set = ConfigSkillRender::ConfigPVP();
    return set ? set->TryGetItem(GetSkillRenderId(skillId)) : nullptr;
}

const std::vector<int>& GetHitFxList(int skillId) {
    const auto* row = ConfigMgr::GetSkillConfig().GetItem(skillId);
    return row ? row->hitEffect : kNoIds;
}

const std::vector<int>& GetAttackFxList(int skillId) {
    const auto* row = ConfigMgr::GetSkillConfig().GetItem(skillId);
    return row ? row->effect : kNoIds;
}

int Cut(int count, const char* table, int rowId, const char* column) {
    constexpr int kMost = 200;
    // A count of 250 from a table is logged once and becomes 200; negative counts pass through
    // unchanged.
    if (count <= kMost) return count;
    Logger::LogErrorOnce(
        fmt::format("{}, row {}, {}: {} are too many, {} are made", table, rowId, column, count, kMost));
    return kMost;
}

bool IsFull(int count, const AttributeBase& next, int rowId) {
    constexpr int kMost = 5000;
    // `count` is what is there before `next` joins, so 4999 still lets one in and 5000 doesn't.
    if (count < kMost) return false;
    Logger::LogErrorOnce(fmt::format("{} entities are in the battle already: no more of row {}, {}", kMost,
                                     rowId, next.ToText()));
    return true;
}

float GetEffectTime(int resId) {
    const auto* row = ConfigMgr::GetEffectTimeConfig().GetItemNoCheck(resId);
    // An effect without a row counts as lasting 1.
    return row ? row->time : 1;
}

float GetAttackSpeedRatio(int SkillConfigId, float attackSpeed) {
    const auto* row = ConfigMgr::GetSkillConfig().GetItem(SkillConfigId);
    // With 0.5 to implement, 1.5 to wait and an attack speed of 2, this is 1 / 2 / 2 = 0.25. The
    // speed has to be other than 0.
    return row ? 1 / (row->implementTime + row->waitTime) / attackSpeed : 1;
}

float GetAttackSpeedRatioPVP(int /*SkillConfigId*/, float attackSpeed) {
    return 1 / attackSpeed;
}

ComTarget* GetTarget(const AttributeBase& attr) {
    return attr.GetComp<ComTarget>();
}

AnimationCurve CreateCurveFromConfig(const ValueList& motionCurve) {
    return CurveOf(motionCurve, [](const Value& item) {
        const ValueList* numbers = item.AsList();
        // One bad key throws and gives up the whole curve; `PlayCamShake` passes the exception on.
        if (!numbers) throw FormatError("a key of a curve is no list");
        // The order in the list is time, value, in tangent, out tangent, as in
        // `CreateCurveFromCurveKeyFrame`.
        const auto number = [numbers](int i) { return UtilObject::ToFloat(At(*numbers, i)); };
        return Keyframe{number(0), number(1), number(2), number(3)};
    });
}

AnimationCurve CreateCurveFromRenderConfig(const AnimationCurve* motionCurve) {
    return motionCurve ? *motionCurve : AnimationCurve();
}

AnimationCurve CreateCurveFromCurveKeyFrame(const std::vector<CurveKeyFrame>& cfgList) {
    return CurveOf(cfgList, [](const CurveKeyFrame& key) {
        return Keyframe{key.time, key.value, key.inTangent, key.outTangent};
    });
}

float GetEllipseC(float a, float b) {
    // An approximate circumference from the full axes, not the half ones: equal axes give a circle
    // of diameter a, and b = 0 gives 2a, the line there and back. Axes 5 and 3 give 3 * Pi + 4,
    // about 13.42.
    return std::min(a, b) * Pi + 2 * std::abs(a - b);
}

float GetEllipseB(float c, float a) {
    // Solves `GetEllipseC` for b. From a * Pi upwards b is the longer axis, below that the shorter
    // one: c = 13.42 and a = 5 lead to 3.42 / 1.14, about 3. A c below 2a fits no ellipse and
    // gives 0.
    if (c >= a * Pi) return a + (c - a * Pi) / 2;
    return std::max(0.0f, (c - 2 * a) / (Pi - 2));
}

void LookAtOnlyRotateYAxi(Transform* trans, const Vec3& target) {
    // The target is taken at the object's own height, so it turns without tilting up or down.
    if (trans) trans->LookAt({target.x, trans->Position().y, target.z});
}

void PlayCamShake(int shakeId, float delayTime) {
    // 0 stands for no shake and skips the lookup.
    if (shakeId == 0) return;
    const auto* row = ConfigMgr::GetCameraShakeConfig().GetItem(shakeId);
    if (row)
        DelayShakeCamera(row->duration, row->x, row->y, delayTime, CreateCurveFromConfig(row->motionCurve));
}

void DelayShakeCamera(float time, float x, float z, float delay, AnimationCurve curve) {
    // The shake runs after this call has returned, so the lambda owns its curve and copies the
    // numbers.
    BattleModel::Instance().RunScreenFrame(GetFrameByTime(delay), [time, x, z, curve = std::move(curve)] {
        BattleScreen::Instance().ShakeCamera(time, x, z, curve);
    });
}

void ShowSimpleEffectAtPos(const std::string& effectName, const Vec3& posScene, float showTime) {
    BattleScreen::Instance().ShowEffect(GetBattleEffectPath(effectName), posScene, showTime);
}

void Log(const std::string& str, eLogType log) {
    using namespace std::chrono;
    const std::string folder = LogPathRoot + std::string(EnumName(log)) + "/";
    UtilFile::EnsureDir(folder);
    std::string name;
    // A PVP log is named after the start of the battle, so all lines of one battle land in one
    // file; other kinds get a file a day.
    if (log == eLogType::PVP) {
        const auto second = floor<seconds>(BattleStartNow);
        // Tenths of a millisecond, 0 to 9999, which fill four digits: 123456 microseconds become
        // 1234. They keep apart battles that start within the same second.
        const auto fraction = duration_cast<microseconds>(BattleStartNow - second).count() / 100;
        name = fmt::format("{:%Y_%m_%d_%H_%M_%S}_{:04}", fmt::localtime(system_clock::to_time_t(second)),
                           fraction);
    } else {
        name = fmt::format("{:%Y%m%d}", fmt::localtime(system_clock::to_time_t(system_clock::now())));
    }
    UtilFile::AppendText(folder + name + ".txt", str + "\n");
}

} // namespace Orvan::UtilBattle
