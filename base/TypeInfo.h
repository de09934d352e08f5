#pragma once

#include <cstddef>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Error.h"

namespace Orvan {

class Object;
class TypeInfo;
class Value;

// Anything that knows its type at run time: objects (`Object`) and counted records (`Shared`).
class Typed {
public:
    virtual ~Typed() = default;
    virtual const TypeInfo& GetType() const = 0;
};

// A field that object templates set and copies carry over. Both functions convert exactly.
struct FieldInfo {
    std::string_view name;
    std::function<Value(const Typed&)> get;
    std::function<void(Typed&, const Value&)> set;
};

// A method that is called by its name, with at most one argument.
struct MethodInfo {
    std::string_view name;
    std::function<void(Typed&, const Value&)> call;
};

// Run-time description of a class; there is one per class, so descriptions compare by address.
class TypeInfo {
public:
    using Constructor = Object* (*)(void* place);

    std::string_view Name() const { return mName; }         // "AudioMgr"
    std::string_view FullName() const { return mFullName; } // "Orvan.AudioMgr"
    const TypeInfo* Base() const { return mBase; }
    int Index() const { return mIndex; } // dense, from 0
    std::size_t Size() const { return mSize; }
    Constructor Construct() const { return mConstruct; } // null for abstract classes and records

    // True for the type itself and everything derived from it.
    bool IsA(const TypeInfo& other) const {
        return other.mDepth <= mDepth && mAncestors[static_cast<std::size_t>(other.mDepth)] == &other;
    }

    // Own entries first, then those of the bases; null when absent.
    const FieldInfo* FindField(std::string_view name) const;
    const MethodInfo* FindMethod(std::string_view name) const;
    std::span<const FieldInfo> OwnFields() const { return mFields; }

    // By full name, or by short name (the first class registered under it). Null when unknown.
    static const TypeInfo* Find(std::string_view name);
    static std::vector<const TypeInfo*> All();

    template <class T> static TypeInfo Make(std::string_view fullName);

    // Called from a class's static `Describe(TypeInfo&)`.
    template <class C, class T> TypeInfo& Field(std::string_view name, T C::*member);
    template <class C, class G, class S>
    TypeInfo& Property(std::string_view name, G (C::*getter)() const, void (C::*setter)(S));
    template <class C> TypeInfo& Method(std::string_view name, void (C::*method)());
    template <class C, class A> TypeInfo& Method(std::string_view name, void (C::*method)(A));

    TypeInfo(const TypeInfo&) = delete;
    TypeInfo& operator=(const TypeInfo&) = delete;

private:
    TypeInfo(std::string_view fullName, const TypeInfo* base, std::size_t size, Constructor construct,
             void (*describe)(TypeInfo&));

    std::string_view mName, mFullName;
    const TypeInfo* mBase;
    std::size_t mSize;
    Constructor mConstruct;
    int mIndex;
    int mDepth;
    std::vector<const TypeInfo*> mAncestors;
    std::vector<FieldInfo> mFields;
    std::vector<MethodInfo> mMethods;
};

template <class T> TypeInfo TypeInfo::Make(std::string_view fullName) {
    const TypeInfo* base = nullptr;
    if constexpr (requires { T::BaseType::StaticType(); }) base = &T::BaseType::StaticType();
    Constructor construct = nullptr;
    if constexpr (std::is_base_of_v<Object, T> && !std::is_abstract_v<T> &&
                  std::is_default_constructible_v<T>) {
        construct = [](void* place) -> Object* { return ::new (place) T(); };
    }
    void (*describe)(TypeInfo&) = nullptr;
    if constexpr (requires(TypeInfo & info) { T::Describe(info); }) {
        describe = &T::Describe;
        if constexpr (requires(TypeInfo & info) { T::BaseType::Describe(info); }) {
            if (describe == static_cast<void (*)(TypeInfo&)>(&T::BaseType::Describe)) describe = nullptr;
        }
    }
    return TypeInfo(fullName, base, sizeof(T), construct, describe);
}

// A class's run-time description: `ORVAN_TYPE(Class, Base)` is its first line in the header, where `Base` is
// the nearest described base class; `ORVAN_DEFINE(Class)` stands in its .cpp. Scripts, templates and log
// texts know it as "Orvan.Class", or by the name that `ORVAN_DEFINE_AS(Class, "Name")` gives it. A class may
// add `static void Describe(TypeInfo& type)` with its template fields and its methods callable by name.
// Templates and copies set fields in that order, then those of the base: a value stands behind its bounds.
#define ORVAN_TYPE(Class, Base)                                                                              \
public:                                                                                                      \
    using ThisType = Class;                                                                                  \
    using BaseType = Base;                                                                                   \
    static const ::Orvan::TypeInfo& StaticType();                                                            \
    const ::Orvan::TypeInfo& GetType() const override;                                                       \
                                                                                                             \

#define ORVAN_DEFINE(Class) ORVAN_DEFINE_AS(Class, "Orvan." #Class)
#define ORVAN_DEFINE_AS(Class, FullName)                                                                     \
    const ::Orvan::TypeInfo& Class::StaticType() {                                                           \
        static const ::Orvan::TypeInfo info = ::Orvan::TypeInfo::Make<Class>(FullName);                      \
        return info;                                                                                         \
    }                                                                                                        \
    const ::Orvan::TypeInfo& Class::GetType() const {                                                        \
        return StaticType();                                                                                 \
    }                                                                                                        \
    [[maybe_unused]] static const int sTypeIndexOf##Class = Class::StaticType().Index();

// Both in one, for a class that stands in a .cpp.
#define ORVAN_LOCAL_TYPE(Class, Base, FullName)                                                              \
public:                                                                                                      \
    using ThisType = Class;                                                                                  \
    using BaseType = Base;                                                                                   \
    static const ::Orvan::TypeInfo& StaticType() {                                                           \
        static const ::Orvan::TypeInfo info = ::Orvan::TypeInfo::Make<Class>(FullName);                      \
        return info;                                                                                         \
    }                                                                                                        \
    const ::Orvan::TypeInfo& GetType() const override {                                                      \
        return StaticType();                                                                                 \
    }                                                                                                        \
                                                                                                             \
private:                                                                                                     \
    static int TypeIndex() {                                                                                 \
        return StaticType().Index();                                                                         \
    }                                                                                                        \
    inline static const int sTypeIndex = TypeIndex();                                                        \
                                                                                                             \
public:

// The object as a T, or null when it is none.
template <class T, class U> auto* As(U* object) {
    using Result = std::conditional_t<std::is_const_v<U>, const T, T>;
    return object && object->GetType().IsA(T::StaticType()) ? static_cast<Result*>(object) : nullptr;
}

// The object as a T; throws `InvalidCast` when it is something else.
template <class T, class U> auto& Cast(U& object) {
    if (auto* result = As<T>(&object)) return *result;
    throw InvalidCast(std::string(object.GetType().FullName()) + " is not a " +
                      std::string(T::StaticType().FullName()));
}

// Counted record (`std::shared_ptr`) that travels through `Value` and to the scripts.
class Shared : public Typed {
    ORVAN_TYPE(Shared, Typed)
};

} // namespace Orvan
