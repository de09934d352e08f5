#pragma once

#include "core/modules/Controller.h"
#include "core/util/Util.h"
#include "ui/ViewMgr.h"

namespace Orvan {

// Shows where a finger has touched, above all other UI.
class GlobalUITouchMgr : public LogicController<GlobalUITouchMgr> {
    ORVAN_TYPE(GlobalUITouchMgr, Controller)

public:
    void Init() override { // makes the place for the effects
        Transform& layer = ViewMgr::Instance().GetCanvasRect(ROOT_ABSOLUTE_TOP);
        mRoot = SceneObject::Create("GlobalUITouchMgr", &layer);
        Util::AddRectTransform(*mRoot);
    }

    void Clear() override {}
    void SetActive(bool active) { mRoot->SetActive(active); } // shows or hides all effects

private:
    Ref<SceneObject> mRoot;
};

} // namespace Orvan
