/*
 * Keeps the bullets that a hero has gathered, each with an effect that shows it and buffs spread
 * to allies. AddBullet builds a unit, Update first drops the expired ones and then places the rest
 * around the hero, and ThrowCollection turns what is left into real bullets. Units leave by
 * expiry, throw or Clear, and each way hides the effect.
 */
#include "battle/pvp/entities/PVPComBulletCollection.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/damage/PVPBulletUtil.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/SkillRender.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPComBulletCollection)

namespace {

// Takes the frame from the effect's own clock, which may differ from the hero's, so the effect is
// due at once.
void HideEffect(const BulletUnit& unit) {
    if (unit.FxEntity) unit.FxEntity->BaseData().SetDisappear(unit.FxEntity->Now());
}

} // namespace

// Reads spreadBuff as range, kind and buff id, so a shorter list spreads nothing.
void BulletUnit::CheckAddBuff(PVPEntity& owner, PVPDatas& datas) {
    const auto* config = Config::ConfigMgr::GetBulletConfig().GetItem(bullectId);
    if (!config || config->spreadBuff.size() < 3) return;
    const auto kind = static_cast<eSpreadEffect>(config->spreadBuff[1]);
    if (kind != eSpreadEffect::BulletCollectionAllyBuff || !owner.SkillData()->IsAddBulletWithBuff) return;
    constexpr int kForever = 999999999;
    for (PVPEntity* ally : datas.GetAllyInRange(owner, static_cast<float>(config->spreadBuff[0]))) {
        auto buff = BuffMgr::GetBuff(config->spreadBuff[2], ally->GetMyTimeNow(), true, owner, *ally, nullptr,
                                     datas, -1);
        // Ends the whole loop: allies already served keep their buff, the others get none.
        if (!buff) return;
        buff->SourceAttr = &owner;
        buff->Duration = kForever;
        // Remembers just the buffs that the ally has accepted, so CheckRemoveBuff ends no others.
        if (ally->GetBuff()->AddBuff(buff, *ally, datas)) buffList.push_back(buff);
    }
}

// Ends the buffs through their duration and doesn't take them out of the allies itself.
void BulletUnit::CheckRemoveBuff() {
    for (const auto& buff : buffList)
        buff->Duration = 0;
    buffList.clear();
}

void PVPComBulletCollection::AddBullet(int fxId, int bulletId, float liveTime, PVPEntity& entity,
                                       PVPDatas& datas, const PVPSkillRef& skill) {
    BulletUnit unit;
    unit.bullectId = bulletId;
    unit.FxEntity = PVPEffects::CreateEffectOnEntityById(entity, fxId, skill.get());
    if (unit.FxEntity) {
        // UpdateCollectionPos places the effect and DeleteFrame ends it, so it must neither chase
        // a target nor run out by itself.
        unit.FxEntity->ChaseTarget = nullptr;
        unit.FxEntity->BaseData().SetAsNotDisapear();
    }
    unit.DeleteFrame = entity.Now() + GetFrameByTime(liveTime);
    // The unit is still a local here, so bullets gathered meanwhile can grow the vector without
    // moving it; they also come before it in the order.
    unit.CheckAddBuff(entity, datas); // which may make the hero gather more
    mBulletCollection.push_back(std::move(unit));
    const ConfigSkillRenderItem* render = skill ? skill->GetRenderConfig() : nullptr;
    if (!render) return;
    for (const SkillFxConfig& fx : render->ExtraFxList) {
        PVPEffects::CreateBattleEffect(PVPEffects::GetEffectAttrFxConfig(fx), &entity, &entity,
                                       entity.Position(), skill.get(), 1);
    }
}

void PVPComBulletCollection::ThrowCollection(PVPEntity& entity, PVPSkillBase& skillBase, PVPDatas& datas) {
    for (BulletUnit& unit : mBulletCollection) {
        HideEffect(unit);
        if (skillBase.TargetList.empty()) {
            Logger::LogInfo("No target");
        } else if (const auto* config = Config::ConfigMgr::GetBulletConfig().GetItem(unit.bullectId)) {
            PVPBulletUtil::CreateBullet(entity, skillBase.TargetList.front(), unit.bullectId, skillBase,
                                        ePVPBulletType::Attack, config->point, nullptr, datas,
                                        GetFrameByTime(config->delayTime));
            ++skillBase.BulletCount;
        }
        unit.CheckRemoveBuff();
    }
    mBulletCollection.clear();
}

void PVPComBulletCollection::Clear() {
    for (const BulletUnit& unit : mBulletCollection)
        HideEffect(unit);
    mBulletCollection.clear();
}

// Removal comes first, so that the remaining units close up and take the places of those that have
// gone.
void PVPComBulletCollection::Update(AttributeBase& data, int now, IBattleData&) {
    CheckDeleteCollection(now);
    UpdateCollectionPos(static_cast<PVPEntity&>(data));
}

// A unit lasts through its DeleteFrame: added at frame 100 with a life of 30 frames, it is kept at
// 130 and goes at 131.
void PVPComBulletCollection::CheckDeleteCollection(int now) {
    std::erase_if(mBulletCollection, [&](BulletUnit& unit) {
        if (unit.DeleteFrame >= now) return false;
        HideEffect(unit);
        unit.CheckRemoveBuff();
        return true;
    });
}

void PVPComBulletCollection::UpdateCollectionPos(const PVPEntity& entity) {
    int index = 0;
    for (const BulletUnit& unit : mBulletCollection) {
        // Sets the current and the next position together, so the effect doesn't trail a frame
        // behind the hero.
        if (unit.FxEntity) unit.FxEntity->InitPos(entity.Position() + GetPosOffSet(index));
        ++index;
    }
}

// The first bullet floats 5 above the hero, the second 3 to the lower x and the third 3 to the
// higher x; later ones share the third's place.
Vec3 PVPComBulletCollection::GetPosOffSet(int index) {
    if (index == 0) return {0, 5, 0};
    return {index == 1 ? -3.0f : 3.0f, 1, 0};
}

} // namespace Orvan
