#pragma once

#include "battle/hud/framework/UIPoolBase.h"

namespace Orvan {

// Hands out the items over the battles, and takes all back when a battle is cleared.
class UIPoolableFactory {
public:
    // An item of the class, showing the record. Its pool is named after the class unless a name is given; a
    // pool holds items of one class. `isAddToDict` false: it belongs to the caller and is never given back.
    // Keep it in a `UIItemRef`.
    template <class TItem>
    static TItem* Get(typename TItem::Record data, const std::string& poolName = {}, bool isAddToDict = true);

    // Takes a shown item back. Throws `KeyNotFound` when none of its pool name has ever been listed.
    static void Remove(UIPoolBase& obj);
    static void Clear(); // takes back all

    // The shown item with that `UseNumber`; null when its showing is over, and when it is no T.
    static UIPoolBase* Find(int useNumber);
    template <class T> static T* Find(int useNumber) { return As<T>(Find(useNumber)); }

private:
    static void Dispose(UIPoolBase& obj);

    static inline SlotMap<std::string, std::vector<Ref<UIPoolBase>>> _dic; // the shown ones by pool name
};

// An item until its showing ends. After that the pool may lend it to others, and this is empty.
template <class T> class UIItemRef {
public:
    UIItemRef() = default;
    UIItemRef(T* item)
        : mItem(item && item->IsShown() ? item : nullptr),
          mUseNumber(item ? item->UseNumber() : 0) {}

    T* get() const {
        T* item = mItem.get();
        return item && item->UseNumber() == mUseNumber ? item : nullptr;
    }

    explicit operator bool() const { return get() != nullptr; }

    T* operator->() const { // throws `NullReference` when empty
        if (T* item = get()) return item;
        throw NullReference("null object: " + std::string(T::StaticType().Name()));
    }

private:
    Ref<T> mItem;
    int mUseNumber = 0;
};

template <class TItem>
TItem* UIPoolableFactory::Get(typename TItem::Record data, const std::string& poolName, bool isAddToDict) {
    const std::string name = poolName.empty() ? std::string(TItem::StaticType().Name()) : poolName;
    TItem* item = GOMonoPoolMgr::Instance().GetObject<TItem>(name);
    item->PoolName = name;
    if (isAddToDict) _dic[name].push_back(item);
    item->Set(std::move(data));
    if (item->IsShown()) item->GetSceneObject().SetActive(true); // it may have ended within `Set`
    return item;
}

} // namespace Orvan
