#pragma once

#include <memory>

#include "base/Math.h"
#include "base/SlotMap.h"
#include "battle/shared/BattleEntity.h"
#include "battle/shared/EntityTypes.h"
#include "battle/types/Buff.h"
#include "battle/types/Skill.h"

namespace Orvan {

class PVPEntity;

// What every PVP entity is and where it stands. Positions come in pairs: an entity moves its next position,
// and everybody sees the current one until all have moved.
class PVPComBaseData : public ICom {
    ORVAN_TYPE(PVPComBaseData, ICom)

public:
    using Parts = std::shared_ptr<SlotMap<std::string, std::string>>; // null without any

    std::string Name, Icon, Quality, QualityIcon;
    std::string Path = "Battle/Role/410010.prefab"; // of the view
    int HeroQuality = 3;
    eBattleSide Side{};
    eAttackDamageType DamageType{};
    eAnimationState PrevState{}; // last seen by the view
    eAnimationState AnimationState = eAnimationState::Idle;
    Vec3 NextTargetPos;     // where the entity goes or looks
    Vec3 TargetPosition;    // of a bullet or a walk
    bool IsMoveing = false; // a bullet in flight
    bool IsUsedRenderPos = false;
    Vec3 RenderPos;                                                                 // for the view only
    const Vec3& GetRenderPos() const { return IsUsedRenderPos ? RenderPos : mPos; } // where the view stands

    const Vec3& Position() const { return mPos; }
    void InitPos(const Vec3& pos) { mPos = mNextPos = pos; }
    void SetPos(const Vec3& pos) { mNextPos = pos; } // current after `Sync`
    void Sync() { mPos = mNextPos; }
    void ChangeCurPos(const Vec3& pos) { mPos = pos; }

    void AddWeapon(const std::string& key, const std::string& value) { Add(mWeaponDict, key, value); }
    void AddDecoration(const std::string& key, const std::string& value) { Add(mDecorationDict, key, value); }
    void CopyDecorationAndWeapon(const PVPComBaseData& target); // both share them from now on
    const Parts& WeaponDict() const { return mWeaponDict; }
    const Parts& DecorationDict() const { return mDecorationDict; }

    // The entity goes when its own clock reaches the frame.
    void SetDisappear(int frame);
    void SetAsNotDisapear();
    bool IsToDisappear(const PVPEntity& entity) const;
    int FramesToDisappear(const PVPEntity& entity) const; // 0 when it stays
    bool IsDelete() const { return mIsDelete; }
    int DisappearFrame() const { return mDisappearFrame; }
    int LastDisappearFrame() const { return mLastDisappearFrame; } // -1 when it stays

private:
    static void Add(Parts& parts, const std::string& key, const std::string& value);

    Vec3 mPos, mNextPos;
    Parts mWeaponDict, mDecorationDict;
    bool mIsDelete = false;
    int mDisappearFrame = 0;
    int mLastDisappearFrame = -1;
};

} // namespace Orvan
