#pragma once

#include <initializer_list>
#include <vector>

#include "base/Enum.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;

// What an entity is doing: the key of the behaviour that won.
ORVAN_ENUM(eConstAI, Entrance = 0, EntranceWait = 1, Knock = 2, DeadSkillCasting = 3, Role_Disappear = 4,
           Delete_and_Disapear_Wait = 5, Dead_Role = 6, Hurt_From_Active_Skill = 7, In_Fear = 8, Stunded = 9,
           Skill_Casting = 10, Play_Buff_Animation = 11, Select_Target = 12, Attack = 13, MoveForward = 14,
           Move = 15, Hurt = 16, IDLE = 17, BulletDisappear = 18, BulletBounce = 19, BulletExplose = 20,
           BulletWait = 21, BulletMoveEnd = 22, BulletMove = 23, ActionScrapeForward = 24,
           ActionScrapeBackward = 25, StickyBulletExplose = 26)

using PVPCondition = bool (*)(PVPEntity& en, PVPDatas& datas);
using PVPAction = bool (*)(PVPEntity& en, PVPDatas& datas); // true when it settles the frame

// A behaviour: when it applies, and what it does then.
struct PVPAINode {
    eConstAI Key;
    PVPCondition Condition; // null: always
    std::vector<PVPAction> Actions;

    bool Check(PVPEntity& en, PVPDatas& datas) const { return !Condition || Condition(en, datas); }
    bool Run(PVPEntity& en, PVPDatas& datas) const; // all actions; true when one of them gave true
};

// The behaviours of one kind of entity, the most urgent first. Lists hold no state of a battle: all entities
// of a kind share one.
class PVPAI {
public:
    static constexpr int None = -1;

    PVPAI(std::initializer_list<PVPAINode> nodes, PVPAction prepare = nullptr)
        : mNodes(nodes),
          mPrepare(prepare) {}

    // Runs the first behaviour that applies and succeeds, and gives its key. Those before it that apply but
    // fail run, too.
    int Run(PVPEntity& en, PVPDatas& datas) const;
    const std::vector<PVPAINode>& GetNodes() const { return mNodes; }

private:
    std::vector<PVPAINode> mNodes;
    PVPAction mPrepare; // runs before the list
};

// The lists, by the entity that follows them.
struct PVPAIMgr {
    static const PVPAI RoleAI, BulletAI, BulletHealAI, BulletChaseTargetAI, BulletScrapeAI, BulletHitBombAI,
        BulletStickyAI, BulletThroughAI, BulletBounceAI, EffectAI;
};

} // namespace Orvan
