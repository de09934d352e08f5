#pragma once

#include "battle/pve/map/AttackLine.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

// A place on a path, and the index of the path point that follows it.
struct ComForwardData {
    Vec3 Pos;
    int NextIndex = 0;
};

// Walks along a path of the map, forwards or backwards.
class ComForward : public ICom {
    ORVAN_TYPE(ComForward, ICom)

public:
    int BornFrames = 0;       // of the birth animation
    int BornToMoveFrames = 0; // until the first step
    std::shared_ptr<AttackLine> AttackPaths;
    int NextAttackPathIndex = 0; // of the point it walks to

    Vec3 GetPoint(int index) const { return AttackPaths ? AttackPaths->GetPoint(index) : Vec3{}; }
    Vec3 CurrentAttackPoint() const { return GetPoint(NextAttackPathIndex - 1); } // passed last
    int SectionEnd() const; // index of the next point towards the wall, also for one that walks backwards

    // A position set here takes the place of the next point once.
    Vec3 NextPos() const { return mIsNextPos ? mNextPos : GetPoint(NextAttackPathIndex); }
    void SetNextPos(const Vec3& position);
    void GoNextPoint();
    void ContinueFrom(int sectionEnd); // it has been put elsewhere on its path

    bool IsReverseForward() const { return mIsReverse; }
    void SetIsReverseForward(bool isReverse); // heads for the point it came from
    void MoveTo(const Vec3& pos, int line);   // goes on along that path, from its nearest place

    // The place so far along the path; behind for a negative distance. It ends at the ends of the path.
    ComForwardData GetData(float dis, const Vec3& curPos) const;
    ComForwardData GetForwardData(float distance, const Vec3& curPos) const;
    ComForwardData GetReturnData(float distance, const Vec3& curPos) const;

private:
    Vec3 mNextPos;
    bool mIsNextPos = false;
    bool mIsReverse = false;
};

} // namespace Orvan
