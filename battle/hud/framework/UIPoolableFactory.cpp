/*
 * Keeps the shown items listed by pool name and sends them back to the pool. An item leaves its
 * list first, then is switched off and handed over, so giving it back twice does nothing.
 */
#include "battle/hud/framework/UIPoolableFactory.h"

#include <algorithm>

namespace Orvan {

void UIPoolableFactory::Remove(UIPoolBase& obj) {
    std::vector<Ref<UIPoolBase>>& shown = _dic.Get(obj.GetPoolType());
    const auto found = std::find(shown.begin(), shown.end(), &obj);
    if (found == shown.end()) return;
    shown.erase(found);
    Dispose(obj);
}

void UIPoolableFactory::Dispose(UIPoolBase& obj) {
    obj.GetSceneObject().SetActive(false);
    GOMonoPoolMgr::Instance().Dispose(&obj);
}

void UIPoolableFactory::Clear() {
    // The lists are emptied before the first item goes back, so a `Dispose` of one of these
    // meanwhile finds nothing to remove.
    std::vector<Ref<UIPoolBase>> all;
    for (auto& [name, shown] : _dic) {
        all.insert(all.end(), shown.begin(), shown.end());
        shown.clear();
    }
    for (const Ref<UIPoolBase>& item : all)
        if (item) Dispose(*item);
}

UIPoolBase* UIPoolableFactory::Find(int useNumber) {
    for (const auto& [name, shown] : _dic)
        for (const Ref<UIPoolBase>& item : shown)
            if (item && item->UseNumber() == useNumber) return item.get();
    return nullptr;
}

} // namespace Orvan
