/*
 * Turns one quality number into shader detail, pool sizes, release times and limits for the
 * battle. `SetQualityLevel` stores the number in `Device::quality`, limits the shaders, lets
 * `SetSetting` copy a row of `kLevels` into the game's settings, and finally has the scene's
 * `BattleQualityAdapter` look at the level again. `QualityItem` reads the same stored level
 * whenever its object is enabled.
 */
#include "battle/view/quality/QualityMgr.h"
#include "battle/hud/notices/BattleUIMgr.h"

#include <array>

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/view/pve/BattleRender.h"
#include "battle/view/quality/SceneLook.h"
#include "battle/view/quality/ShaderMgr.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "engine/device/Device.h"
#include "engine/device/Graphics.h"
#include "io/assets/ModelPoolMgr.h"
#include "platform/GameSettings.h"
#include "platform/UtilPlatform.h"

namespace Orvan {

ORVAN_DEFINE(QualityMgr)
ORVAN_DEFINE(QualityItem)

namespace {

constexpr int kKeep = -1; // the setting stays as it is

// The settings of a level; times are seconds.
struct Level {
    // The rows below fill these by position, so a new field has to be added to each of them in the
    // same place.
    int checkAllPoolFrame, releaseViewTime, modelPoolTime, modelPoolSize, checkGCTime;
    bool isHitEffectShown;
    int poolCapacity;
};

struct LevelRow {
    const char* name; // within the key of its monster count
    Level ios, other;
};

// Indexed by the quality level, so the order must match `low` to `superHigh`. `kKeep` works just
// for `modelPoolTime` and `modelPoolSize`; the other numbers are written as they are.
constexpr std::array<LevelRow, 4> kLevels{{
    {"low", {10, 0, 3, kKeep, 1800, false, 3}, {10, 5, 40, kKeep, 3600, false, 3}},
    {"middle", {10, 0, 3, kKeep, 1800, false, 3}, {10, 5, 40, kKeep, 3600, false, 3}},
    {"high", {20, 20, 60, kKeep, 3600, true, 20}, {60, 20, 60, kKeep, 3600, true, 20}},
    {"superhigh", {20, 20, kKeep, 30, 3600, true, 30}, {60, 20, 60, kKeep, 3600, true, 30}},
}};

void SetUnlessKept(int& setting, int value) {
    // What is kept may come from an earlier level: after `superhigh` on iOS, a change to `low`
    // leaves `ModelPoolSize` at 30.
    if (value != kKeep) setting = value;
}

} // namespace

int QualityMgr::GetQualityLevel() {
    return Device::quality;
}

int QualityMgr::GetGraphicsMemorySize() {
    return Graphics::memorySize;
}

std::string QualityMgr::GetGraphicsDevice() {
    return Graphics::deviceName;
}

void QualityMgr::SetQualityLevel(int quality) {
    constexpr const char* kShaders = "QualityShader";
    // Level 0 gives 800 and level 3 gives 1100.
    const int detail = quality * 100 + 800;
    // Must be stored before `RefreshState` below, which asks for the level through
    // `Device::quality`.
    Device::quality = quality;
    const Config::ConfigOther& config = Config::ConfigMgr::GetOtherConfig();
    if (const ValueList* names = config.Contains(kShaders) ? config.GetArray(kShaders) : nullptr) {
        for (const Value& name : *names)
            if (Shader* shader = ShaderMgr::Load(FromValue<std::string>(name))) shader->maximumLOD = detail;
    }
    Graphics::maximumLOD = detail;
    SetSetting(quality);
    if (BattleQualityAdapter* adapter = BattleQualityAdapter::instance()) adapter->RefreshState();
}

void QualityMgr::SetSetting(int quality) {
    constexpr int kMonsters = 60, kSwitchSceneGCTime = 300;
    const bool isIOS = UtilPlatform::IsIOS();
    const LevelRow& row =
        kLevels[static_cast<std::size_t>(quality < low ? superHigh : std::min(quality, superHigh))];
    const Level& level = isIOS ? row.ios : row.other;

    using G = GameSettings;
    G::CheckAllPoolFrame = level.checkAllPoolFrame;
    G::ReleaseViewTime = level.releaseViewTime;
    SetUnlessKept(Settings::ModelPoolTime, level.modelPoolTime);
    SetUnlessKept(G::ModelPoolSize, level.modelPoolSize);
    G::CheckGCTime = level.checkGCTime;
    G::SwitchSceneGCTime = kSwitchSceneGCTime;
    G::IsShowHitEffect = level.isHitEffectShown ? 1 : 0;
    // The key for `low` on iOS is "PVEMonsterMaxCount_low_ios". Every other platform reads the
    // "android" key, and a missing entry gives 60.
    G::PVEMonsterMaxCount = Config::ConfigMgr::GetOtherConfig().GetInt(
        fmt::format("PVEMonsterMaxCount_{}_{}", row.name, isIOS ? "ios" : "android"), kMonsters);
    SetDefaultCapacity(IsTestPool ? 0 : level.poolCapacity);
}

// Items over the battles come from the shared pool of behaviours.
void QualityMgr::SetDefaultCapacity(int size) {
    // The same size goes to all six. A size set from outside lasts until the next
    // `SetQualityLevel`, which sets the level's own again.
    GOMonoPoolMgr::Instance().SetDefaultCapacity(size);
    ObjectPoolMgr::Instance().SetDefaultCapacity(size);
    BattleRender::Instance().SetDefaultCapacity(size);
    PVPRenderCtrl::Instance().SetDefaultCapacity(size);
    BattleUIMgr::Instance().SetDefaultCapacity(size);
    ModelPoolMgr::Instance().SetDefaultCapacity(size);
}

void QualityItem::Describe(TypeInfo& type) {
    type.Field("Low", &QualityItem::Low)
        .Field("Middle", &QualityItem::Middle)
        .Field("High", &QualityItem::High)
        .Field("SuperHigh", &QualityItem::SuperHigh);
}

void QualityItem::OnObjectEnabled() {
    const int quality = QualityMgr::GetQualityLevel();
    if (quality < QualityMgr::low || quality > QualityMgr::superHigh) return;
    int level = QualityMgr::low;
    for (const auto* objects : {&Low, &Middle, &High, &SuperHigh}) {
        // The levels add up: at `middle` the objects of `Low` and `Middle` are shown and those of
        // `High` and `SuperHigh` hidden. For an object in several lists the last one decides.
        // Outside the known levels everything stays as it is.
        for (const Ref<SceneObject>& object : *objects)
            if (object) object->SetActive(level <= quality);
        ++level;
    }
}

} // namespace Orvan
