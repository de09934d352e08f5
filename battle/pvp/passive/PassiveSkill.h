#pragma once

#include "battle/pvp/skills/PVPSkillBase.h"

namespace Orvan {

class IBattleTrigger;

// A skill that runs when something happens to its hero, as its kind says.
class PassiveSkill final : public PVPSkillBase {
    ORVAN_TYPE(PassiveSkill, PVPSkillBase)

public:
    struct Kind {
        eSkill type;
        std::vector<IBattleTrigger*> triggers; // what it waits for
        void (*cast)(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas);
    };

    static const Kind* Find(int type); // null when no passive skill has the type

    PassiveSkill(int id, const Kind& kind);

    int CountLimit; // runs left, of the kind that counts them
    const std::vector<IBattleTrigger*>& GetTriggerTypeList() const { return mKind.triggers; }

    void InitPassiveSkill(PVPEntity& en) const; // the entity listens from now on
    void Cast(PVPEntity& en, PVPDatas& datas) override { mKind.cast(*this, en, datas); }
    void CastBase(PVPEntity& en, PVPDatas& datas); // what all kinds have in common, and the effects
    void Frame(PVPEntity&, int, PVPDatas&) override {}
    bool IsCasting(const PVPEntity&) const override { return false; }

protected:
    void _checkShowSkillCastInfo(PVPEntity&) override {}

private:
    const Kind& mKind;
};

} // namespace Orvan
