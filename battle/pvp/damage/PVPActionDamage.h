#pragma once

namespace Orvan {

class PVPComAttack;
class PVPDatas;
class PVPEntity;
class PVPEntityBullet;
class PVPSkillBase;

// What a bullet does to everybody in its hit list.
class PVPActionDamage {
public:
    virtual ~PVPActionDamage() = default;

    bool Run(PVPEntityBullet& bullet, PVPDatas& datas);

    // Damage that comes back to the attacker; negative.
    static void AntiAttack(int damage, PVPEntity& attacker, PVPSkillBase* skill);
    static int AlterDamageBySkill(int skillId, int damage); // times the row's factor

protected:
    virtual void OnStartDamage(PVPEntityBullet& bullet, PVPDatas& datas); // marks the bullet exploded
    virtual void OnDamage(PVPEntityBullet& bullet, PVPDatas& datas);
    // One hit; `attack` is the bullet's.
    virtual void DoDamage(PVPEntity& attacker, PVPEntity& defender, PVPComAttack& attack,
                          PVPEntityBullet& bullet, PVPDatas& datas);
};

// Heals instead.
class PVPActionHeal final : public PVPActionDamage {
    void DoDamage(PVPEntity& attacker, PVPEntity& defender, PVPComAttack& attack, PVPEntityBullet& bullet,
                  PVPDatas& datas) override;
};

// Moves a sweeping bullet and hits whom it touches.
class PVPActionScrape final : public PVPActionDamage {
    void OnStartDamage(PVPEntityBullet& bullet, PVPDatas& datas) override;
    void OnDamage(PVPEntityBullet& bullet, PVPDatas& datas) override;
};

} // namespace Orvan
