#pragma once

#include <any>
#include <span>
#include <unordered_map>

#include "base/Event.h"
#include "base/Value.h"
#include "core/SComponent.h"
#include "core/log/Guard.h"

namespace Orvan {

namespace Detail {
template <class T> struct NotifyPayload { using Type = std::conditional_t<std::is_class_v<T>, const T&, T>; };

template <class T> struct NotifyPayload<Ref<T>> {
    static_assert(sizeof(T) == 0, "objects travel as plain pointers");
};
} // namespace Detail

// Takes the event's key, and its payload when the event has one: classes by constant reference, anything
// else by value, objects as plain pointers.
template <class... T>
using NotifyHandler = Handler<void(std::int32_t, typename Detail::NotifyPayload<T>::Type...)>;

// Native listeners by event key. All listeners of a key take the same payload type, exactly; adding,
// removing or dispatching another one throws `InvalidCast` and changes nothing. A running dispatch calls
// the listeners there were when it began; what one throws is reported and doesn't stop the others.
class NotifyDispatcher {
public:
    template <class... T>
    void AddListener(std::int32_t key, std::type_identity_t<NotifyHandler<T...>> handler) {
        if (!handler) return;
        auto [entry, isNew] = mDictionary.try_emplace(key);
        if (isNew) entry->second = Listeners<T...>();
        Of<T...>(entry->second) += std::move(handler);
    }

    // Takes out the last equal handler, if any.
    template <class... T>
    void RemoveListener(std::int32_t key, const std::type_identity_t<NotifyHandler<T...>>& handler) {
        const auto entry = mDictionary.find(key);
        if (entry == mDictionary.end()) return;
        auto& listeners = Of<T...>(entry->second);
        listeners -= handler;
        if (!listeners) mDictionary.erase(entry);
    }

    bool ContainsKey(std::int32_t key) const { return mDictionary.contains(key); }

    // False when the key has no listeners.
    template <class... T> bool Dispatch(std::int32_t key, const T&... data) {
        const auto entry = mDictionary.find(key);
        if (entry == mDictionary.end()) return false;
        Of<T...>(entry->second).ForEach([&](const auto& handler) {
            RunGuarded([&] { handler(key, data...); });
        });
        return true;
    }

    void RemoveAllListeners() { mDictionary.clear(); }

private:
    template <class... T> using Listeners = Event<std::int32_t, typename Detail::NotifyPayload<T>::Type...>;

    template <class... T> static Listeners<T...>& Of(std::any& entry) {
        static_assert(sizeof...(T) <= 1, "an event has one payload at most");
        if (auto* listeners = std::any_cast<Listeners<T...>>(&entry)) return *listeners;
        throw InvalidCast("the listeners of this event take another payload");
    }

    std::unordered_map<std::int32_t, std::any> mDictionary;
};

// A notification channel of the root entity. Main thread only.
class CompNotify : public SComponent, public NotifyDispatcher {
    ORVAN_TYPE(CompNotify, SComponent)

protected:
    void OnDispose() override { RemoveAllListeners(); }
};

// A channel that scripts listen to, too. A running dispatch calls the script functions there were when it
// began, in the order they were added.
class CompNotifyLuaAndCS : public CompNotify {
    ORVAN_TYPE(CompNotifyLuaAndCS, CompNotify)

public:
    void AddLuaListener(std::int32_t key, const ScriptFunction& function);
    // Takes out the first occurrence, if any; throws `KeyNotFound` when the key never had a listener.
    void RemoveLuaListener(std::int32_t key, const ScriptFunction& function);

    // True from the first script listener on, even when all have been removed.
    bool ContainsKeyLua(std::int32_t key) const { return mFunctions.contains(key); }

    // Calls the functions with the values as their arguments, guarded like native listeners; throws
    // `KeyNotFound` like a removal.
    void DispatchLua(std::int32_t key, std::span<const Value> datas);

    // Native listeners first, then the script functions with the payload as their argument.
    template <class... T> void DispatchCSAndLua(std::int32_t key, const T&... data) {
        Dispatch<T...>(key, data...);
        if (!ContainsKeyLua(key)) return;
        const std::array<Value, sizeof...(T)> values{ToValue<T>(data)...};
        DispatchLua(key, values);
    }

protected:
    void OnDispose() override;

private:
    using Functions = std::shared_ptr<const std::vector<ScriptFunction>>;

    Functions& Of(std::int32_t key);

    std::unordered_map<std::int32_t, Functions> mFunctions; // each list is replaced, never changed
};

// Commands and game events.
class CompNotifyCtrl : public CompNotifyLuaAndCS {
    ORVAN_TYPE(CompNotifyCtrl, CompNotifyLuaAndCS)
};

// View events.
class CompNotifyView : public CompNotifyLuaAndCS {
    ORVAN_TYPE(CompNotifyView, CompNotifyLuaAndCS)
};

// Accepted touch gestures, keyed by touch-layer number.
class CompNotifyTouch : public CompNotifyLuaAndCS {
    ORVAN_TYPE(CompNotifyTouch, CompNotifyLuaAndCS)
};

} // namespace Orvan
