/*
 * Keeps an entity's part lists and its departure frame, where -1 in mLastDisappearFrame means that
 * it stays.
 */
#include "battle/pvp/entities/PVPComBaseData.h"

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

ORVAN_DEFINE(PVPComBaseData)

void PVPComBaseData::Add(Parts& parts, const std::string& key, const std::string& value) {
    if (!parts) parts = std::make_shared<Parts::element_type>();
    parts->Set(key, value);
}

// Copies the pointers, so a part added later through either owner shows on both; a null list stays
// separate, as Add then makes a new one.
void PVPComBaseData::CopyDecorationAndWeapon(const PVPComBaseData& target) {
    mWeaponDict = target.mWeaponDict;
    mDecorationDict = target.mDecorationDict;
}

void PVPComBaseData::SetDisappear(int frame) {
    mLastDisappearFrame = mDisappearFrame = frame;
    mIsDelete = true;
}

void PVPComBaseData::SetAsNotDisapear() {
    mLastDisappearFrame = -1;
    mIsDelete = false;
}

bool PVPComBaseData::IsToDisappear(const PVPEntity& entity) const {
    return mLastDisappearFrame != -1 && entity.Now() >= mDisappearFrame;
}

int PVPComBaseData::FramesToDisappear(const PVPEntity& entity) const {
    return mLastDisappearFrame == -1 ? 0 : mDisappearFrame - entity.Now();
}

} // namespace Orvan
