/*
 * Hit numbers pass through a queue here, while totals go around it. ShowDamage filters each
 * request and queues a record, UpdateLogic takes a few records a frame, and CreateDamageText turns
 * each one into a pooled text. mDamageTextTotal refers to the newest total, so that the next one
 * can replace it.
 */
#include "battle/hud/texts/DamageTextMgr.h"

#include "battle/pve/BattleProxy.h"
#include "battle/shared/Const.h"
#include "core/util/ConstLayer.h"
#include "platform/GameSettings.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(DamageTextMgr)

void DamageTextMgr::ShowDamage(const Vec3& pos, int damage, eDamageTextType damageType, PVPEntity* def,
                               std::shared_ptr<ISkillAdpator> sourceSkill) {
    if (!GameSettings::IsShowBattleText) return;
    if (DamageText::IsTotal(damageType)) return CreateDamageText({pos, damage, damageType, def, nullptr});
    // Waiting records count as well as visible texts, so the queue can't grow past the limit. If
    // the limit were 50, with 45 shown and 5 waiting, the next hit would be dropped.
    if (DamageText::TextCount + static_cast<int>(DelayRecords.size()) >= Const::MAX_DAMAGE_TEXT_NUM) return;
    if (damageType == eDamageTextType::PVECrit && BattleProxy::Instance().IsGuaji()) return;
    DelayRecords.Enqueue({pos, damage, damageType, def, std::move(sourceSkill)});
}

void DamageTextMgr::UpdateLogic() {
    // Twelve waiting records take three calls: 5, 5 and 2.
    constexpr int kPerFrame = 5;
    for (int i = 0; i < kPerFrame && !DelayRecords.empty(); ++i)
        CreateDamageText(DelayRecords.Dequeue());
}

void DamageTextMgr::CreateDamageText(const DamageTextData& data) {
    const char* pool = DamageText::PoolOf(data.DamageType);
    if (!pool) return Logger::LogError("不支持飘字" + ToText(static_cast<int>(data.DamageType)));
    const bool isTotal = DamageText::IsTotal(data.DamageType);
    if (isTotal) {
        if (BattleProxy::Instance().IsGuaji()) return;
        ForceDisposeToTotalText();
    }
    DamageText* text = UIPoolableFactory::Get<DamageText>(data, pool);
    if (isTotal) mDamageTextTotal = text;
}

void DamageTextMgr::ForceDisposeToTotalText() {
    // The reference is emptied before Dispose, so nothing reached from there finds the old total
    // again.
    DamageText* text = std::exchange(mDamageTextTotal, {}).get();
    if (text && text->IsCreated()) text->Dispose(); // one that is still loading ends by itself
}

Transform& DamageTextMgr::Root() {
    if (!_root) {
        _root = SceneObject::Create("DamageTextMgr", &ViewMgr::Instance().Canvas3D->GetTransform());
        _root->GetTransform().AddRect();
        _root->AddComponent<Canvas>();
        _root->layer = ConstLayer::Default;
    }
    return _root->GetTransform();
}

} // namespace Orvan
