#pragma once

#include <atomic>
#include <concepts>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "base/Object.h"

namespace Orvan {

template <class Signature> class Handler;

namespace Detail {
template <class T> inline constexpr bool IsHandler = false;
template <class Signature> inline constexpr bool IsHandler<Handler<Signature>> = true;

template <class F, class R, class... Args>
concept FunctionObject = std::is_class_v<F> && !IsHandler<F> && std::is_invocable_r_v<R, F&, Args...>;
} // namespace Detail

// A callback that can be compared: equal when made of the same object and method, of the same function,
// or when copied from one another (lambdas). A handler of a destroyed object does nothing.
template <class R, class... Args> class Handler<R(Args...)> {
public:
    Handler() = default;
    Handler(std::nullptr_t) {}
    Handler(R (*function)(Args...)) : mCall(function) { SetKey(nullptr, function); }

    template <class C, std::derived_from<C> T> Handler(T* target, R (C::*method)(Args...)) {
        if constexpr (std::is_base_of_v<Object, T>) mOwner = target;
        SetKey(target, method);
        mCallMethod = [](const Handler& self, Args... args) -> R {
            if constexpr (std::is_base_of_v<Object, T>) {
                if (!self.mOwner) return R();
            }
            R (C::*method)(Args...);
            std::memcpy(&method, self.mMethod, sizeof(method));
            return (static_cast<T*>(const_cast<void*>(self.mTarget))->*method)(std::forward<Args>(args)...);
        };
    }

    // Lambdas and other function objects: each is a handler of its own.
    template <Detail::FunctionObject<R, Args...> F> Handler(F function) : mCall(std::move(function)) {
        SetUniqueKey();
    }

    // Equal to every other handler with this key; the call keeps what the key points to.
    Handler(std::function<R(Args...)> call, const void* key) : mCall(std::move(call)), mTarget(key) {}
    explicit operator bool() const { return mCallMethod || mCall; }

    // Throws `NullReference` when empty.
    R operator()(Args... args) const {
        if (mCallMethod) return mCallMethod(*this, std::forward<Args>(args)...);
        if (!mCall) throw NullReference("an empty handler is called");
        return mCall(std::forward<Args>(args)...);
    }

    friend bool operator==(const Handler& a, const Handler& b) {
        return a.mTarget == b.mTarget && a.mMethod[0] == b.mMethod[0] && a.mMethod[1] == b.mMethod[1];
    }

private:
    template <class M> void SetKey(const void* target, M method) {
        static_assert(sizeof(method) <= sizeof(mMethod));
        mTarget = target;
        std::memcpy(mMethod, &method, sizeof(method));
    }

    void SetUniqueKey() {
        static std::atomic<std::uint64_t> next = 0;
        mTarget = &next;
        mMethod[0] = ++next;
    }

    std::function<R(Args...)> mCall;                          // of anything but a method
    R (*mCallMethod)(const Handler& self, Args...) = nullptr; // needs no memory of its own
    Ref<Object> mOwner;                                       // the target, when that is an object
    const void* mTarget = nullptr;
    std::uint64_t mMethod[2] = {0, 0};
};

// Multicast callback. A running dispatch keeps the list it began with.
template <class... Args> class Event {
public:
    using Item = Handler<void(Args...)>;

    void operator+=(Item handler) {
        if (handler) Own().push_back(std::move(handler));
    }

    // Removes the last equal handler, if any.
    void operator-=(const Item& handler) {
        if (!mList) return;
        for (std::size_t i = mList->size(); i-- > 0;) {
            if ((*mList)[i] == handler) {
                std::vector<Item>& list = Own();
                list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
                return;
            }
        }
    }

    void Clear() { mList.reset(); }
    std::size_t Count() const { return mList ? mList->size() : 0; }
    explicit operator bool() const { return Count() > 0; }

    // Calls every handler in order; what one throws reaches the caller at once.
    void operator()(Args... args) const {
        ForEach([&](const Item& handler) { handler(args...); });
    }

    // For whoever calls the handlers itself.
    template <class Call> void ForEach(const Call& call) const {
        const std::shared_ptr<std::vector<Item>> list = mList;
        if (!list) return;
        for (const Item& handler : *list)
            call(handler);
    }

private:
    std::vector<Item>& Own() {
        if (!mList) {
            mList = std::make_shared<std::vector<Item>>();
        } else if (mList.use_count() > 1) {
            mList = std::make_shared<std::vector<Item>>(*mList);
        }
        return *mList;
    }

    std::shared_ptr<std::vector<Item>> mList;
};

} // namespace Orvan
