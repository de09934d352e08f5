/*
 * Writes names, pictures, attribute values and bubble data onto entities of the running fight,
 * each found by its id at the time of the call. Most setters go through `With`, which hands the
 * entity or its base data to a small lambda; those meant for heroes alone cast to `PVPEntityRole`
 * first and pass over other kinds. Nothing is kept here between calls, so the entity has to exist
 * before its values are set. `SetRoleSearchRange` also needs the station number that `PVPRoster`
 * gives a hero when it makes one.
 */
#include "battle/pvp/PVPHeroSetup.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"

namespace Orvan {

namespace {

// Calls with the entity, or with its base data, when somebody has the id.
template <class Call> void With(int id, Call call) {
    PVPEntity* entity = HeroFight().Get(id);
    if (!entity) return;
    // The lambda's parameter picks the branch at compile time: one that takes `PVPComBaseData&`
    // gets the base data, one that takes `PVPEntity&` the entity itself. The other branch is
    // dropped for that lambda, so it need not compile there.
    if constexpr (std::is_invocable_v<Call, PVPComBaseData&>) {
        call(entity->BaseData());
    } else {
        call(*entity);
    }
}

// An entity that is no role is passed over without a log, so a value that seems to have no effect
// may have been sent to another kind of entity.
void SetOfHero(int id, int type, float value) {
    if (auto* hero = AsKind<PVPEntityRole>(HeroFight().Get(id))) hero->SetBasicData(type, value);
}

} // namespace

void PVPHeroSetup::AddWeapon(int id, const std::string& key, const std::string& value) {
    With(id, [&](PVPComBaseData& data) { data.AddWeapon(key, value); });
}

void PVPHeroSetup::AddDecoration(int id, const std::string& key, const std::string& value) {
    // Only heroes that still wait to enter are searched. The list hands out `AttributeBase`, and
    // the cast below is unchecked, so it relies on the list holding `PVPEntity` objects.
    if (AttributeBase* hero = HeroFight().HeroDelayList.GetEntityById(id)) {
        static_cast<PVPEntity*>(hero)->BaseData().AddDecoration(key, value);
    }
}

void PVPHeroSetup::AddAnimEffect(int id, int state, int effectId) {
    // Leaves before the lookup, so an unknown id logs its error only in a fight that is shown.
    if (!PVPController::IsRender) return;
    if (PVPEntity* entity = HeroFight().Get(id)) {
        BattleModel::Instance().AddAnimEffect(*entity, state, effectId);
    } else {
        Logger::LogError("error AddAnimEffect id " + ToText(id) + " effect " + ToText(effectId));
    }
}

void PVPHeroSetup::ShowReserveModel(int id, float posX, float posY, float posZ, float scaleX, float scaleY,
                                    float scaleZ, float eularX, float eularY, float eularZ) {
    With(id, [&](PVPEntity& entity) {
        PVPRenderCtrl::Instance().PreshowShowModelAtPos(entity, {posX, posY, posZ}, {scaleX, scaleY, scaleZ},
                                                        {eularX, eularY, eularZ});
    });
}

void PVPHeroSetup::SetRoleName(int id, const std::string& name) {
    With(id, [&](PVPComBaseData& data) { data.Name = name; });
}

void PVPHeroSetup::SetRoleIcon(int id, const std::string& icon) {
    With(id, [&](PVPComBaseData& data) { data.Icon = icon; });
}

void PVPHeroSetup::SetRoleQuality(int id, const std::string& q) {
    With(id, [&](PVPComBaseData& data) { data.Quality = q; });
}

void PVPHeroSetup::SetRoleQualityIcon(int id, const std::string& qualityIcon) {
    With(id, [&](PVPComBaseData& data) { data.QualityIcon = qualityIcon; });
}

void PVPHeroSetup::SetRoleResPath(int id, const std::string& q) {
    With(id, [&](PVPComBaseData& data) { data.Path = q; });
}

void PVPHeroSetup::SetRoleDamageType(int id, int t) {
    With(id, [&](PVPComBaseData& data) { data.DamageType = static_cast<eAttackDamageType>(t); });
}

void PVPHeroSetup::SetRoleConfigId(int id, int configId) {
    With(id, [&](PVPEntity& entity) { entity.ConfigId = configId; });
}

void PVPHeroSetup::SetRoleScaleAndBoss(int id, float s, bool) {
    With(id, [&](PVPEntity& entity) { entity.SetScale(s); });
}

void PVPHeroSetup::SetRolePos(int id, float x, float y, float z) {
    if (auto* hero = AsKind<PVPEntityRole>(HeroFight().Get(id))) hero->SetInitPos({x, y, z});
}

void PVPHeroSetup::SetRoleSearchRange(int id, float range) {
    PVPEntity* entity = HeroFight().Get(id);
    if (!entity) return;
    const ValueList* ranges = Config::ConfigMgr::GetOtherConfig().GetArray("PVPPosData_SearchRange");
    // Stations count from 1. The test for less than 1 is what stops 0, which would pass the
    // comparison with the size and then wrap to a huge index in the subtraction below.
    if (!ranges || entity->PosIndex < 1 || static_cast<std::size_t>(entity->PosIndex) > ranges->size()) {
        Logger::LogError("error PVPPosData_SearchRange " + ToText(entity->PosIndex));
        return;
    }
    const Value& base = (*ranges)[static_cast<std::size_t>(entity->PosIndex - 1)];
    // `range` is added to the station's own value: station 3 reads entry 2, and an entry of 4 with
    // a `range` of 1.5 gives 5.5.
    entity->SetSearchTargetRange(FromValue<float>(base) + range);
}

void PVPHeroSetup::SetRoleUnHurt(int id, float d) {
    // Goes through `With`, so it reaches any kind of entity, as penetration does; the two
    // defences, the crit factor and the cast probability go to roles only.
    With(id, [&](PVPEntity& entity) { entity.SetBasicData(eAttribute::UnHurt, d); });
}

void PVPHeroSetup::SetRolePenetration(int id, float d) {
    With(id, [&](PVPEntity& entity) { entity.SetBasicData(eAttribute::Penetration, d); });
}

void PVPHeroSetup::SetRolePhyDef(int id, float d) {
    SetOfHero(id, eAttribute::PhysicalDefense, d);
}

void PVPHeroSetup::SetRoleMagDef(int id, float d) {
    SetOfHero(id, eAttribute::MagicDefense, d);
}

void PVPHeroSetup::SetRoleCritFactor(int id, float d) {
    SetOfHero(id, eAttribute::AddCritFactor, d);
}

void PVPHeroSetup::SetTalentSkillProbability(int id, float d) {
    SetOfHero(id, eAttribute::CastProbability, d);
}

void PVPHeroSetup::SetRoleEscapeBubble(int id, const Value& bubbleUnit) {
    With(id, [&](PVPEntity& entity) { entity.EscapeBubbleData = bubbleUnit; });
}

void PVPHeroSetup::SetRoleRandomBubble(int id, const Value& data, float interval) {
    With(id, [&](PVPEntity& entity) {
        entity.RandomBubbleData = data;
        entity.RndBubbleInterval = interval;
    });
}

void PVPHeroSetup::SetDataByID(int id, int attributeType, float data) {
    // `SetBaseData` takes the value first and the type second, the reverse of `SetBasicData`. Both
    // are plain numbers that convert into each other, so a swap would still compile.
    With(id, [&](PVPEntity& entity) { entity.SetBaseData(data, attributeType); });
}

} // namespace Orvan
