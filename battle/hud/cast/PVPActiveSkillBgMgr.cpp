/*
 * Shows one child of a scenery prefab, chosen by a number counted from 1. The manager makes the
 * component on the first Show and afterwards only reactivates it with new data.
 */
#include "battle/hud/cast/PVPActiveSkillBgMgr.h"

#include <algorithm>

#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(PVPActiveSkillBgCom)
ORVAN_DEFINE(PVPActiveSkillBgMgr)

void PVPActiveSkillBgCom::InitBody() {
    for (SceneObject* child : UtilGameObject::GetChilds(UtilGameObject::GetChild(_goMain.get(), "root")))
        _listChild.emplace_back(child);
    SceneRoot::Instance().AddTo(RootTag::Event, &GetSceneObject());
}

void PVPActiveSkillBgCom::OnRefresh() {
    const int count = static_cast<int>(_listChild.size());
    // With 5 children, 9 becomes 5 and 0 becomes 1. The lower bound is applied last, so an empty
    // list gives 1 and the loop does nothing.
    _data.Tribal = std::max(std::min(_data.Tribal, count), 1);
    for (int i = 0; i < count; ++i)
        At(_listChild, i)->SetActive(_data.Tribal == i + 1);
}

void PVPActiveSkillBgMgr::Show(int tribal) {
    if (_com) {
        _com->GetSceneObject().SetActive(true);
        _com->Set({tribal});
    } else {
        _com = UIPoolableFactory::Get<PVPActiveSkillBgCom>({tribal});
    }
}

void PVPActiveSkillBgMgr::Hide() {
    if (_com) _com->Hide();
}

void PVPActiveSkillBgMgr::Clear() {
    if (_com) _com->Dispose();
}

} // namespace Orvan
