#include "core/util/UtilGameObject.h"
#include "ui/ViewTool.h"

namespace Orvan {

// Shows so many children of the parent; those that are missing are copied from the original.
void ViewTool::ReloadChild(SceneObject& parent, SceneObject& original, int count,
                           const OnFillItem& onFillItem, const OnInitItem& onIniteItem) {
    Transform& place = parent.GetTransform();
    while (place.ChildCount() < count)
        onIniteItem(UtilGameObject::Clone(&original, {}, &place));
    for (int i = 0; i < place.ChildCount(); ++i) {
        SceneObject& item = place.Child(i)->GetSceneObject();
        item.SetActive(i < count);
        if (i < count) onFillItem(&item, i);
    }
}

} // namespace Orvan
