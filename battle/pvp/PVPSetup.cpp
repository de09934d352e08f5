/*
 * Holds the part of the controller that fills a fight before and while it runs and answers
 * questions about it, all on the one `DatasInstance`. Skills go to heroes that exist already, or
 * to casters that are no heroes: one made for each artifact call, a single god, and an elf for a
 * side. The setters find an entity by id and write to it, and the getters turn a failed lookup
 * into 0, false or null. A wrong side is an exception only when a caster is added; an unknown
 * skill is refused in every adder.
 */
#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/shared/PVPRndUtil.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// Does no check, so it serves the getters; whatever adds something to a side uses `CheckedSide`.
constexpr eBattleSide SideOf(int side) {
    return static_cast<eBattleSide>(side);
}

eBattleSide CheckedSide(int side) {
    // Throws where a skill or entity id would just be refused, because a caster under a side that
    // does not exist could not be filed anywhere.
    if (side != 0 && side != 1) throw Error("pvp side error");
    return SideOf(side);
}

// The table logs an error for an id that it lacks.
bool IsSkill(int skillId) {
    return Config::ConfigMgr::GetSkillConfig().GetItem(skillId) != nullptr;
}

// Calls with the entity, or with its base data, when somebody has the id.
template <class Call> void With(const PVPDatas& datas, int id, Call call) {
    PVPEntity* entity = datas.Get(id);
    if (!entity) return;
    // A lambda that takes `PVPComBaseData&` gets the base data, any other the entity. The choice
    // is made at compile time, so the parameter type written in the lambda decides it.
    if constexpr (std::is_invocable_v<Call, PVPComBaseData&>) {
        call(entity->BaseData());
    } else {
        call(*entity);
    }
}

void SetOfHero(const PVPDatas& datas, int id, int type, float value) {
    if (auto* hero = AsKind<PVPEntityRole>(datas.Get(id))) hero->SetBasicData(type, value);
}

// Null has two meanings here: nobody has the id, or the entity carries no skills. Callers treat
// both alike.
ComPVPSkills* SkillsOf(const PVPDatas& datas, int id) {
    const PVPEntity* entity = datas.Get(id);
    return entity ? entity->SkillData() : nullptr;
}

} // namespace

void PVPController::SetRndSeed(int seed) {
    // The seed is kept with the fight as well as given to the generator. It has to be set before
    // the first random draw, or that draw still comes from the earlier sequence.
    DatasInstance.Seed = seed;
    PVPRndUtil::InitSeed(seed);
}

std::shared_ptr<PVPSkillBase> PVPController::AddSkill(int id, int skillId) {
    ComPVPSkills* skills = SkillsOf(DatasInstance, id);
    // The order of the tests carries this line: skills that are not null prove that the entity
    // exists, so `Get` can be dereferenced. The skill table is asked last, so an unknown entity
    // does not also log a missing skill.
    return skills && IsSkill(skillId) ? skills->AddSkillByID(skillId, *DatasInstance.Get(id)) : nullptr;
}

void PVPController::AddRoundSkill(int id, int skillID, int roundIndex) {
    ComPVPSkills* skills = SkillsOf(DatasInstance, id);
    // As in `AddSkill`, the first test is what makes the dereference of `Get` below valid.
    if (skills && IsSkill(skillID)) {
        skills->AddRoundSkill(skillID, roundIndex, *DatasInstance.Get(id));
    }
}

void PVPController::SetSkillRound(int id, int round) {
    if (ComPVPSkills* skills = SkillsOf(DatasInstance, id)) skills->RoundCount = round;
}

int PVPController::AddArtifactSkill(int skillId, int side, int atk) {
    // Checked before anything is created, so a wrong side throws without leaving a caster behind.
    const eBattleSide battleSide = CheckedSide(side);
    // Returns 0 for an unknown skill, so callers can tell it from the id of a caster.
    if (!IsSkill(skillId)) return 0;
    auto* caster = DatasInstance.CreateEntity<PVPArtifactSkill>();
    caster->Init(DatasInstance);
    caster->SkillData()->AddSkill(eSkillTriggerType::ArtifactSkill, skillId, 1);
    caster->BaseData().Side = battleSide;
    caster->SetBasicData(eAttribute::CritK1, 1);
    // The caster is no hero and has no attack of its own, so the caller's `atk` is what it fights
    // with.
    caster->SetBasicData(eAttribute::PhysicalAttack, static_cast<float>(atk));
    // Filed under its side, which is how the artifact getters at the end find it again.
    DatasInstance.AddArtifactSkill(battleSide, *caster);
    return caster->ID();
}

void PVPController::AddGodSkill(int skillId) {
    // Tested first, so an unknown skill does not create a god without skills.
    if (!IsSkill(skillId)) return;
    // A reference to the pointer in the data, so the assignment below stores the new god there.
    // The first call makes it and later calls add their skills to the same one.
    PVPGod*& god = DatasInstance.God;
    if (!god) {
        god = DatasInstance.CreateEntity<PVPGod>();
        god->Init(DatasInstance);
    }
    god->SkillData()->AddSkillByID(skillId, *god);
}

int PVPController::AddElfSkill(int side, int skillId) {
    PVPElf& elf = DatasInstance.TryGetElf(CheckedSide(side));
    // The elf is fetched before the skill is checked, so its id comes back even when the skill is
    // refused, unlike the 0 from `AddArtifactSkill`.
    if (IsSkill(skillId)) elf.SkillData()->AddSkillByID(skillId, elf);
    return elf.ID();
}

void PVPController::AddWeapon(int id, const std::string& key, const std::string& value) {
    With(DatasInstance, id, [&](PVPComBaseData& data) { data.AddWeapon(key, value); });
}

void PVPController::AddDecoration(int id, const std::string& key, const std::string& value) {
    // Looks only among heroes that wait to enter, so decorations have to be added between making
    // the hero and its entrance. Later the call does nothing and logs nothing.
    if (AttributeBase* hero = DatasInstance.HeroDelayList.GetEntityById(id)) {
        static_cast<PVPEntity*>(hero)->BaseData().AddDecoration(key, value);
    }
}

void PVPController::AddAnimEffect(int id, int state, int effectId) {
    // A fight that is not shown needs no effects, and it also skips the error for an unknown id.
    if (!IsRender) return;
    if (PVPEntity* entity = DatasInstance.Get(id)) {
        BattleModel::Instance().AddAnimEffect(*entity, state, effectId);
    } else {
        Logger::LogError("error AddAnimEffect id " + ToText(id) + " effect " + ToText(effectId));
    }
}

void PVPController::ShowReserveModel(int id, float posX, float posY, float posZ, float scaleX, float scaleY,
                                     float scaleZ, float eularX, float eularY, float eularZ) {
    With(DatasInstance, id, [&](PVPEntity& entity) {
        PVPRenderCtrl::Instance().PreshowShowModelAtPos(entity, {posX, posY, posZ}, {scaleX, scaleY, scaleZ},
                                                        {eularX, eularY, eularZ});
    });
}

void PVPController::SetRoleName(int id, const std::string& name) {
    With(DatasInstance, id, [&](PVPComBaseData& data) { data.Name = name; });
}

void PVPController::SetRoleIcon(int id, const std::string& icon) {
    With(DatasInstance, id, [&](PVPComBaseData& data) { data.Icon = icon; });
}

void PVPController::SetRoleQuality(int id, const std::string& q) {
    With(DatasInstance, id, [&](PVPComBaseData& data) { data.Quality = q; });
}

void PVPController::SetRoleQualityIcon(int id, const std::string& qualityIcon) {
    With(DatasInstance, id, [&](PVPComBaseData& data) { data.QualityIcon = qualityIcon; });
}

void PVPController::SetRoleResPath(int id, const std::string& q) {
    With(DatasInstance, id, [&](PVPComBaseData& data) { data.Path = q; });
}

void PVPController::SetRoleDamageType(int id, int t) {
    With(DatasInstance, id,
         [&](PVPComBaseData& data) { data.DamageType = static_cast<eAttackDamageType>(t); });
}

void PVPController::SetRoleConfigId(int id, int configId) {
    With(DatasInstance, id, [&](PVPEntity& entity) { entity.ConfigId = configId; });
}

void PVPController::SetRoleScaleAndBoss(int id, float s, bool) {
    With(DatasInstance, id, [&](PVPEntity& entity) { entity.SetScale(s); });
}

void PVPController::SetRolePos(int id, float x, float y, float z) {
    // Only roles have a start position to set; another kind of entity is left where it is.
    if (auto* hero = AsKind<PVPEntityRole>(DatasInstance.Get(id))) hero->SetInitPos({x, y, z});
}

void PVPController::SetRoleSearchRange(int id, float range) {
    PVPEntity* entity = DatasInstance.Get(id);
    if (!entity) return;
    const ValueList* ranges = Config::ConfigMgr::GetOtherConfig().GetArray("PVPPosData_SearchRange");
    // `PosIndex` starts at 1 while the list starts at 0. An index of 0 would get past the size
    // test alone, so it needs the test of its own.
    if (!ranges || entity->PosIndex < 1 || static_cast<std::size_t>(entity->PosIndex) > ranges->size()) {
        Logger::LogError("error PVPPosData_SearchRange " + ToText(entity->PosIndex));
        return;
    }
    const Value& base = (*ranges)[static_cast<std::size_t>(entity->PosIndex - 1)];
    // The argument is an addition and not the whole range: at station 1 with an entry of 6, a
    // `range` of 2 gives 8. A second call starts from the entry again and does not add up.
    entity->SetSearchTargetRange(FromValue<float>(base) + range);
}

void PVPController::SetRoleUnHurt(int id, float d) {
    // Reaches any entity with the id, while the defences below go through `SetOfHero` and change
    // roles only.
    With(DatasInstance, id, [&](PVPEntity& entity) { entity.SetBasicData(eAttribute::UnHurt, d); });
}

void PVPController::SetRolePenetration(int id, float d) {
    With(DatasInstance, id, [&](PVPEntity& entity) { entity.SetBasicData(eAttribute::Penetration, d); });
}

void PVPController::SetRolePhyDef(int id, float d) {
    SetOfHero(DatasInstance, id, eAttribute::PhysicalDefense, d);
}

void PVPController::SetRoleMagDef(int id, float d) {
    SetOfHero(DatasInstance, id, eAttribute::MagicDefense, d);
}

void PVPController::SetRoleCritFactor(int id, float d) {
    SetOfHero(DatasInstance, id, eAttribute::AddCritFactor, d);
}

void PVPController::SetTalentSkillProbability(int id, float d) {
    SetOfHero(DatasInstance, id, eAttribute::CastProbability, d);
}

void PVPController::SetRoleEscapeBubble(int id, const Value& bubbleUnit) {
    With(DatasInstance, id, [&](PVPEntity& entity) { entity.EscapeBubbleData = bubbleUnit; });
}

void PVPController::SetRoleRandomBubble(int id, const Value& data, float interval) {
    With(DatasInstance, id, [&](PVPEntity& entity) {
        entity.RandomBubbleData = data;
        entity.RndBubbleInterval = interval;
    });
}

void PVPController::SetDataByID(int id, int attributeType, float data) {
    // Mind the order of arguments: `SetBaseData` wants the value before the type, and
    // `SetBasicData` the type before the value.
    With(DatasInstance, id, [&](PVPEntity& entity) { entity.SetBaseData(data, attributeType); });
}

float PVPController::GetDataByID(int id, int attributeType) const {
    const PVPEntity* entity = DatasInstance.Get(id);
    // The second argument is 0, the same number that an unknown id gives, so the result alone does
    // not tell whether the entity exists.
    return entity ? entity->GetBasicData(attributeType, 0) : 0;
}

std::shared_ptr<PVPSkillBase> PVPController::GetActiveSkill(int id) const {
    // Null when nobody has the id or the entity has no skills.
    ComPVPSkills* skills = SkillsOf(DatasInstance, id);
    return skills ? KeepSkill(skills->ActiveSkill()) : nullptr;
}

int PVPController::GetEnergyBySide(int side) const {
    // Any side but 0 reads as the defending one, unlike `GetActiveSkillEnergyFrameRate`, which
    // tells an unknown side apart.
    return side == 0 ? DatasInstance.EnergyForAtkSide : DatasInstance.EnergyForDefSide;
}

float PVPController::GetEnergyRatio() const {
    // Looks at the attacking side only. Both numbers are cast first, so half of `MaxEnergyCount`
    // gives 0.5 and not a whole number.
    return static_cast<float>(DatasInstance.EnergyForAtkSide) / static_cast<float>(ConstPVP::MaxEnergyCount);
}

float PVPController::GetActiveSkillEnergyFrameRate(int side) const {
    if (side == 0) return DatasInstance.AtkEnergyTotalFrameRate;
    // A side that is neither 0 nor 1 gets 1, which leaves a value multiplied by the rate as it
    // was.
    return side == 1 ? DatasInstance.DefEnergyTotalFrameRate : 1;
}

float PVPController::GetHpPercent(int side, int index) const {
    return DatasInstance.GetHpPercent(SideOf(side), index);
}

float PVPController::GetCurHp(int side, int index) const {
    return static_cast<float>(DatasInstance.GetCurHp(SideOf(side), index));
}

float PVPController::GetMaxHp(int side, int index) const {
    return static_cast<float>(DatasInstance.GetMaxHp(SideOf(side), index));
}

int PVPController::GetRoleId(int side, int index) const {
    const PVPEntity* role = DatasInstance.GetRoleIncludeDelay(SideOf(side), index);
    return role ? role->ID() : 0;
}

int PVPController::GetExecutingBuffCount(int id) const {
    const auto* hero = AsKind<PVPEntityRole>(DatasInstance.GetRole(id));
    return hero ? hero->GetExecutingBuffCount() : 0;
}

int PVPController::GetExecutingBuffLeftTime(int id, int index) const {
    const auto* hero = AsKind<PVPEntityRole>(DatasInstance.GetRole(id));
    // Uses the hero's own clock for the time left, so a hero whose clock differs from the fight's
    // still gets a matching answer.
    return hero ? hero->GetExecutingBuffLeftTime(index, hero->Now()) : 0;
}

int PVPController::GetExecutingBuffId(int id, int index) const {
    const auto* hero = AsKind<PVPEntityRole>(DatasInstance.GetRole(id));
    return hero ? hero->GetExecutingBuffId(index) : 0;
}

bool PVPController::IsEntityBeKnocking(int id) const {
    const PVPEntity* hero = DatasInstance.GetRole(id);
    // Knocked back for as long as frames of the knock remain; at 0 it is over.
    return hero && hero->KnockData().KnockFrames > 0;
}

bool PVPController::IsEntityTurnSheep(int id) const {
    const PVPEntity* hero = DatasInstance.GetRole(id);
    return hero && hero->SheepStateCount > 0;
}

float PVPController::GetElfCD(int side, int skillID) const {
    // `GetElf` can come back empty, so a side without an elf reads as a cooldown of 0.
    const PVPElf* elf = DatasInstance.GetElf(SideOf(side));
    return elf ? elf->GetCD(skillID) : 0;
}

int PVPController::GetArtifactSkillCDFrame() const {
    // This and the three getters below look at the attacking side alone, so a caster added for
    // side 1 does not show in them.
    const PVPArtifactSkill* caster = DatasInstance.GetArtifactSkill(eBattleSide::Attack);
    // 0 can also mean that there is no caster, so a caller who needs to know the difference has to
    // look at the skill id as well.
    return caster ? caster->GetCD() : 0;
}

int PVPController::GetArtifactSkillMaxCD() const {
    const PVPArtifactSkill* caster = DatasInstance.GetArtifactSkill(eBattleSide::Attack);
    return caster ? caster->GetMaxCD() : 0;
}

int PVPController::GetArtifactSkillId() const {
    const PVPArtifactSkill* caster = DatasInstance.GetArtifactSkill(eBattleSide::Attack);
    return caster ? caster->GetSkillId() : 0;
}

bool PVPController::IsCasted() const {
    const PVPArtifactSkill* caster = DatasInstance.GetArtifactSkill(eBattleSide::Attack);
    // False both before the cast and when the attacking side has no artifact caster.
    return caster && caster->IsCasted();
}

} // namespace Orvan
