#pragma once

#include "battle/behaviour/targets/TargetCondition.h"
#include "battle/pve/entities/AttributeEntity.h"

// Questions that several conditions ask.
namespace Orvan {

inline bool IsGrounded(const AttributeEntity& entity) {
    return entity.GetFallingHeight() <= 0;
}

inline bool IsNotStatic(const AttributeEntity& entity) {
    return entity.Category != eEntityCategory::StaticMonster;
}

// True for all but monsters of another type; an empty list names every type.
bool IsOfType(const AttributeEntity& entity, const std::vector<int>& monsterTypes);

} // namespace Orvan
