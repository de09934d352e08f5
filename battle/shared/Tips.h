/*
 * Describes the texts that float over entities. A `TipQueueInfo` waits with either a damage or a
 * buff payload in it, and the payload holds its skill by shared pointer, so the skill outlives the
 * call that queued the text.
 */
#pragma once

#include <string>
#include <variant>

#include "base/Math.h"
#include "battle/shared/BattleEntity.h"
#include "battle/shared/ISkillAdpator.h"

namespace Orvan {

ORVAN_ENUM(eTipType, Damage = 0, Buff = 1, InvinsibleText = 2)

// Kinds of floating texts.
ORVAN_ENUM(eDamageTextType, Normal = 1, PVPNormal = 4, PVPCrit = 5, Total = 6, TotalPlus = 7, PVPSkill = 8,
           PVPNormalNew = 9, PVPCritNew = 10, PVECrit = 11, PVETalent = 12, PVEByCount = 13,
           PVETrueDamage = 14, BuffDamage = 15, PVPAddHpText = 16, Dodge = 17, ArtifactSkill = 18,
           PVPProbability = 19, PVPProbabilityCrit = 20, PVPSkillCrit = 21, Guard = 22, PVPSkillTotal = 23)

struct DamageTipQueueInfo {
    // An id and not a reference: the entry doesn't keep the entity alive, unlike `Attr` of
    // `BuffTipData`.
    int Id = 0; // of the entity
    int Damage = 0;
    eDamageTextType Type = eDamageTextType::Normal;
    bool IsNormalSkill = false;
    bool IsProbabilitySkill = false;
    std::shared_ptr<ISkillAdpator> SourceSkill;
};

struct BuffTipData {
    int BuffId = 0;
    std::string TipText, PVPTipText;
    float BuffData = 0;
    bool IsDebuff = false;
    std::shared_ptr<ISkillAdpator> SourceSkill;
    Ref<AttributeBase> Attr;
};

// A buff's text over an entity.
struct BuffTextData {
    std::string content;
    Vec3 ShowPos;
};

// A text that waits to be shown over an entity.
struct TipQueueInfo {
    // Nothing ties the type to what `Data` holds, so whoever fills an entry sets both. `Data` is
    // empty until then.
    eTipType Type = eTipType::Damage;
    std::variant<std::monostate, DamageTipQueueInfo, BuffTipData> Data;
};

} // namespace Orvan
