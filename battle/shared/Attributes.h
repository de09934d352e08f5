#pragma once

#include "battle/shared/AttributeBase.h"
#include "battle/shared/WalkList.h"
#include "core/log/Logger.h"

namespace Orvan {

// The entities of one kind, by id and in the order they joined. An entity leaves before it is disposed.
template <class T> class Attributes {
public:
    virtual ~Attributes() = default;

    // Logs and does nothing when the id is taken.
    void Add(T& data) {
        if (const T* held = TryGet(data.ID())) {
            Logger::LogError("error id " + ToText(data.ID()) + " " + data.ToText() + " " + held->ToText());
            return;
        }
        mDatas.Set(data.ID(), &data);
        mIds.Add(&data);
    }

    // Does nothing when the entity isn't held.
    void Remove(T& data) {
        if (TryGet(data.ID()) == &data) mDatas.Remove(data.ID());
        mIds.Remove(&data);
    }

    bool ContainsKey(int id) const { return mDatas.Contains(id); }
    T& Get(int id) const { return *mDatas.Get(id); }              // throws `KeyNotFound`
    T* TryGet(int id) const { return mDatas.GetOr(id, nullptr); } // null when it isn't held
    int Count() const { return static_cast<int>(mIds.size()); }
    T* GetIndex(int i) const { return mIds[i]; } // throws `IndexRange`

    virtual void Clear() {
        mDatas.Clear();
        mIds.Clear();
    }

    // Visits those that are held now. Entities may come and go meanwhile.
    template <class F> void ForEach(F&& visit) {
        mIds.ForEach([&visit](T* data) { visit(*data); });
    }

private:
    SlotMap<int, T*> mDatas;
    WalkList<T*> mIds;
};

} // namespace Orvan
