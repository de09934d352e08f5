#pragma once

#include "core/util/UtilGameObject.h"

namespace Orvan {

// Shows so many children of the object, and hides the others. Missing ones are copies of the first child.
template <class F> void ShowMarks(SceneObject& parent, int count, F&& place) {
    Transform& marks = parent.GetTransform();
    if (!marks.Child(0)) return;
    while (marks.ChildCount() < count)
        UtilGameObject::AddPrefab(&parent, &marks.Child(0)->GetSceneObject(), true, "child");
    for (int i = 0; i < marks.ChildCount(); ++i) {
        SceneObject& mark = marks.Child(i)->GetSceneObject();
        mark.SetActive(i < count);
        if (i < count) place(mark, i);
    }
}

} // namespace Orvan
