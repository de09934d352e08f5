#pragma once

#include "core/modules/Controller.h"
#include "engine/SceneObject.h"

namespace Orvan {

class ActiveSkillReadyFx;

// The effects below the towers whose active skills are ready.
class ActiveSkillMgr : public LogicController<ActiveSkillMgr> {
    ORVAN_TYPE(ActiveSkillMgr, Controller)

public:
    void Init() override; // makes the root of the effects
    void Clear() override {}
    void AddFxItem(ActiveSkillReadyFx& item);

private:
    Ref<SceneObject> _root;
};

} // namespace Orvan
