#pragma once

#include "battle/hud/framework/UIPoolableFactory.h"
#include "core/modules/Controller.h"

namespace Orvan {

class ActiveSkillReadyFx;
class AttributeEntity;

// The effects below the towers whose active skills are ready. They come and go by commands.
class ActiveSkillMgr : public LogicController<ActiveSkillMgr> {
    ORVAN_TYPE(ActiveSkillMgr, Controller)

public:
    void Init() override; // for one battle
    void Clear() override;
    void AddFxItem(ActiveSkillReadyFx& item);

private:
    void OnCreate(int key, AttributeEntity* entity);
    void OnDestroy(int key, AttributeEntity* entity);
    void OnHide(int key, AttributeEntity* entity);
    void OnRefresh(int key, AttributeEntity* entity);
    ActiveSkillReadyFx* Find(const AttributeEntity* entity) const;

    bool mIsListening = false;
    Ref<SceneObject> _root;
    SlotMap<int, UIItemRef<ActiveSkillReadyFx>> _dicFx; // by the ids of the towers
};

} // namespace Orvan
