/*
 * Places affects on the ground, each made by EffectCreation::CreateAffectByAffectId. A cast runs
 * PVESkill::Cast first and then places its affects in one of three ways: as a whole line after one
 * delay, one by one with a delay for each, or all at once. Delayed work goes to
 * BattleModel::RunFrame in a lambda that holds the skill and the caster by Ref.
 */
#include "battle/behaviour/skills/kinds/AffectSkills.h"

#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillSpawnAffectOnGrid)
ORVAN_DEFINE(SkillSummonAffect)
ORVAN_DEFINE(SkillCreateAffectAtBirthPoint)

using UtilBattle::GetFrameByTime;

bool SkillSpawnAffectOnGrid::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    EffectCreation::CreateAttackEffect(caster, nullptr, *this);
    // The line is worked out when the delay is over, so it starts from where the caster stands
    // then, not from where it cast.
    const auto spawn = [self = Self(this), by = Ref<AttributeEntity>(&caster)] {
        if (by) self->SpawnGrids(*by);
    };
    BattleModel::Instance().RunFrame(GetFrameByTime(Config().delayTime), spawn);
    return false;
}

void SkillSpawnAffectOnGrid::SpawnGrids(AttributeEntity& caster) {
    constexpr float kWidth = CELL_WIDTH;
    // Cleared before the path test, so a caster without a path leaves an empty list and not the
    // cells of an earlier run.
    mGridAffects.clear();
    const ComForward* forward = caster.Forward.get();
    if (!forward || !forward->AttackPaths) return;
    int total = Config().cellCount;
    const Vec3 next = forward->NextPos(), position = caster.PosCurrent();
    const Vec3 ahead = (next - position).Normalized();
    // Taking off half a width keeps the last cell's centre more than half a cell ahead of the
    // caster. At distance 10 that is (10 - 1.5) / 3, rounded up to 3 cells, lying 0, 3 and 6 back
    // from the next point.
    const int cells = CeilToInt((Vec3::Distance(next, position) - kWidth / 2) / kWidth);
    if (cells >= total) {
        GenerateGrid(caster, position, ahead, total, total);
        return;
    }
    // Laid backwards from the next point, so a cell sits exactly on it and later sections join
    // there. With 5 cells in all and 3 used here, 2 are left for the path beyond.
    total = GenerateGrid(caster, next, -ahead, cells, total);
    const std::vector<Vec3>& points = forward->AttackPaths->Paths;
    for (int i = std::max(forward->NextAttackPathIndex, 0);
         total > 0 && i + 1 < forward->AttackPaths->Count(); ++i) {
        const Vec3 from = At(points, i), section = At(points, i + 1) - from;
        const Vec3 along = section.Normalized();
        // Starts one cell past the section's first point, which has its cell already. A section 6
        // long gets cells at 3 and 6, the second on its end point.
        total =
            GenerateGrid(caster, from + along * kWidth, along, CeilToInt(section.Length() / kWidth), total);
    }
}

int SkillSpawnAffectOnGrid::GenerateGrid(AttributeEntity& caster, const Vec3& from, const Vec3& direction,
                                         int cells, int total) {
    for (int i = 0; i < cells && total > 0; ++i, --total)
        CreateCell(caster, from + direction * static_cast<float>(CELL_WIDTH * i));
    return total;
}

void SkillSpawnAffectOnGrid::CreateCell(AttributeEntity& caster, const Vec3& position) {
    constexpr int kFadeFrames = 13;
    AttributeAffect* cell =
        EffectCreation::CreateAffectByAffectId(this, &caster, nullptr, position, Config().cellAffec);
    if (!cell) return;
    cell->fadeInFrame = cell->fadeOutFrame = kFadeFrames;
    mGridAffects.emplace_back(cell);
}

bool SkillSummonAffect::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    if (const auto* row = Config::ConfigMgr::GetSummonAffect().GetItem(Config().summonId)) {
        // The three lists are read with the same index, so the shortest one sets the limit: a
        // count of 4 with lists of 4, 4 and 3 gives 3 areas and a log entry.
        const std::size_t known =
            std::min({row->mapPath.size(), row->mapPoint.size(), row->summonTime.size()});
        const int count = std::min(row->count, static_cast<int>(known));
        if (count < row->count)
            Logger::LogError("summon without a place and time for each area: " + row->name);
        for (int i = 0; i < count; ++i) {
            const auto summon = [self = Self(this), by = Ref<AttributeEntity>(&caster), row, i] {
                const Vec3 place =
                    BattleProxy::Instance().Map.GetPathPointPos(At(row->mapPath, i), At(row->mapPoint, i));
                EffectCreation::CreateAffectByAffectId(self.get(), by.get(), by.get(), place, row->affectId);
            };
            // Each delay counts from the cast, not from the area before it, so equal times bring
            // areas in the same frame. The row is captured as a pointer and has to outlive the
            // longest delay.
            BattleModel::Instance().RunFrame(GetFrameByTime(At(row->summonTime, i)), summon);
        }
    }
    EffectCreation::CreateAttackEffect(caster, &caster, *this);
    return false;
}

bool SkillCreateAffectAtBirthPoint::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    EffectCreation::CreateAttackEffect(caster, &caster, *this);
    for (const int point : Config().movePoint) {
        EffectCreation::CreateAffectByAffectId(
            this, &caster, &caster, BattleProxy::Instance().Map.GetBirthPoint(point), Config().cellAffec);
    }
    return false;
}

} // namespace Orvan
