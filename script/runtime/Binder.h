#pragma once

#include <tuple>

#include "script/runtime/ScriptState.h"

// Shows native classes to the scripts. A file in script/bindings/ (or of a layer above) holds all it takes:
//
//     const Binding kCache("Orvan", [](const Module& orvan) {
//         using C = Cache;
//         orvan.Class<C>()
//             .members<&C::Save, &C::Load, &C::Count>()      // methods, fields, static variables
//             .getters<&C::IsFull>()                         // read only, written without brackets
//             .property<&C::GetSize, &C::SetSize>("Size")    // `nullptr` for the getter: write only
//             .bind<With<int>(&C::Get), With<int, int>(&C::Get)>("Get") // overloads, first match wins
//             .aside<&CacheFiles::Clean>()                   // called like a method, but without the object
//             .construct<void(), void(int)>();               // "New"
//     });
//
// Names are the members' own unless one is given. A captureless lambda or a free function that takes the
// object first serves as a method, too. Argument checks and conversions follow from the signature by `Slot`.
// A tuple is several results, `Rest` takes all further arguments. Classes inherit what their nearest bound
// bases have, whatever is bound first.
namespace Orvan::Script {

// Picks one of several functions of the same name by its parameters.
template <class... Args> struct WithArgs {
    template <class R> constexpr auto operator()(R (*function)(Args...)) const { return function; }
    template <class R, class C> constexpr auto operator()(R (C::*method)(Args...)) const { return method; }

    template <class R, class C> constexpr auto operator()(R (C::*method)(Args...) const) const {
        return method;
    }
};

template <class... Args> inline constexpr WithArgs<Args...> With{};

namespace Detail {

// "Save" for `&Cache::Save`.
template <auto Member> consteval auto NameOf() {
    std::string_view text = __PRETTY_FUNCTION__; // ends in "Member = &Orvan::Cache::Save]"
    while (text.ends_with(']') || text.ends_with(')'))
        text.remove_suffix(1);
    text.remove_prefix(text.find_last_of(": &") + 1);
    if (text.empty() || text.ends_with('>')) throw "a template or lambda needs a name";
    return text;
}

template <class T> constexpr bool IsOptional = false;
template <class T> constexpr bool IsOptional<std::optional<T>> = true;

// Adds to an error's text what a function takes: "Test.Item, number, [string]".
using Parameters = void (*)(std::string& text);
void AddParameter(std::string& text, std::string_view kind, bool isOptional = false);

template <class... Args> void AddParameters(std::string& text) {
    (AddParameter(text, Slot<Args>::Kind(), IsOptional<Args>), ...);
}

template <class F> struct Signature : Signature<decltype(&F::operator())> {
    static constexpr bool kHasObject = false;
};

template <class R, class... Args> struct Signature<R(Args...)> {
    using Result = R;
    using Slots = std::tuple<Slot<std::remove_cvref_t<Args>>...>;
    using First = std::tuple_element_t<0, std::tuple<std::remove_cvref_t<Args>..., std::nullptr_t>>;
    static constexpr int kCount = sizeof...(Args);
    static constexpr bool kHasRest = (std::is_same_v<std::remove_cvref_t<Args>, Rest> || ...);
    static constexpr int kOptional = [] { // last parameters that may be left out
        int count = 0;
        ((count = IsOptional<std::remove_cvref_t<Args>> ? count + 1 : 0), ...);
        return count;
    }();
    static constexpr bool kHasObject = false;

    template <class... Object>
    static constexpr Parameters kParameters = &AddParameters<Object..., std::remove_cvref_t<Args>...>;
};

template <class R, class... Args, bool N>
struct Signature<R (*)(Args...) noexcept(N)> : Signature<R(Args...)> {};

template <class R, class C, class... Args, bool N>
struct Signature<R (C::*)(Args...) noexcept(N)> : Signature<R(Args...)> {
    static constexpr bool kHasObject = true;
};

template <class R, class C, class... Args, bool N>
struct Signature<R (C::*)(Args...) const noexcept(N)> : Signature<R(Args...)> {
    static constexpr bool kHasObject = true;
};

[[noreturn]] void BadCount(lua_State* L, Parameters expected);
[[noreturn]] void NoOverload(lua_State* L, std::initializer_list<Parameters> expected);
[[noreturn]] void NoObject(lua_State* L);

std::string BaseName(const std::string& name, const TypeInfo& type); // "Name_Orvan_Class"

template <class R> int PushResult(lua_State* L, const R& result) {
    if constexpr (requires { std::tuple_size<R>::value; }) {
        std::apply([&](const auto&... each) { (Push(L, each), ...); }, result);
        return static_cast<int>(std::tuple_size_v<R>);
    } else {
        Push(L, result);
        return 1;
    }
}

// Calls and pushes what comes back.
template <class Call> int Finish(lua_State* L, Call&& call) {
    if constexpr (std::is_void_v<decltype(call())>) {
        call();
        return 0;
    } else {
        return PushResult(L, call());
    }
}

// One function for scripts to call. T is the class whose objects it takes first; void: none.
template <class T, auto F> struct Function {
    using S = Signature<std::remove_const_t<decltype(F)>>;
    static constexpr int kFirst = S::kHasObject ? 2 : 1;
    static constexpr int kArguments = S::kCount + kFirst - 1;
    static constexpr Parameters kParameters = [] {
        if constexpr (S::kHasObject) return S::template kParameters<T>;
        return S::template kParameters<>;
    }();

    static bool FitsCount(int count) {
        if constexpr (S::kHasRest) return count >= kArguments - 1;
        return count >= kArguments - S::kOptional && count <= kArguments;
    }

    static bool Fits(lua_State* L) {
        if (!FitsCount(lua_gettop(L))) return false;
        return [L]<std::size_t... I>(std::index_sequence<I...>) {
            return (FitsSlot<std::tuple_element_t<I, typename S::Slots>>(L, kFirst + static_cast<int>(I)) &&
                    ...);
        }
        (std::make_index_sequence<S::kCount>());
    }

    static int Run(lua_State* L) {
        if (!FitsCount(lua_gettop(L))) BadCount(L, kParameters);
        return Apply(L);
    }

    static int Apply(lua_State* L) {
        return [L]<std::size_t... I>(std::index_sequence<I...>) {
            if constexpr (S::kHasObject) {
                T& object = Slot<T>::Get(L, 1);
                return Finish(L, [&]() -> decltype(auto) {
                    return (object.*F)(
                        std::tuple_element_t<I, typename S::Slots>::Get(L, kFirst + static_cast<int>(I))...);
                });
            } else {
                return Finish(L, [&]() -> decltype(auto) {
                    return F(
                        std::tuple_element_t<I, typename S::Slots>::Get(L, kFirst + static_cast<int>(I))...);
                });
            }
        }
        (std::make_index_sequence<S::kCount>());
    }

private:
    template <class S> static bool FitsSlot(lua_State* L, int index) {
        if constexpr (std::is_same_v<S, Slot<Rest>>) {
            return true;
        } else {
            return S::Is(L, index);
        }
    }
};

template <class T, auto... Fs> int RunOverloads(lua_State* L) {
    int results = -1;
    const bool found = ((Function<T, Fs>::Fits(L) && (results = Function<T, Fs>::Apply(L), true)) || ...);
    if (found) return results;
    if constexpr ((std::is_same_v<typename Function<T, Fs>::S::First, T> && ...))
        Slot<T>::Get(L, 1); // throws when they are called for another object
    NoOverload(L, {Function<T, Fs>::kParameters...});
}

// A function for T's objects that doesn't take them.
template <class T, auto F, class = std::remove_const_t<decltype(F)>> struct Aside;

template <class T, auto F, class R, class... Args> struct Aside<T, F, R (*)(Args...)> {
    static R Call(T&, Args... args) { return F(std::forward<Args>(args)...); }
};

// Makes the object of a `New`: an `Object` lives until native code ends it, a record as long as it is held.
template <class T, class... Args> auto Make(Args... args) {
    if constexpr (std::is_base_of_v<Object, T>) {
        return New<T>(std::move(args)...);
    } else {
        return std::make_shared<T>(std::move(args)...);
    }
}

template <class T, class F> struct Maker;

template <class T, class... Args> struct Maker<T, void(Args...)> {
    static constexpr auto kFunction = &Make<T, Args...>;
};

template <class T> T& ObjectOfVariable(lua_State* L) {
    if (T* object = ObjectAt<T>(L, 1)) return *object;
    NoObject(L);
}

template <auto F>
constexpr bool IsVariable =
    std::is_pointer_v<decltype(F)> && !std::is_function_v<std::remove_pointer_t<decltype(F)>>;

// A field or static variable that can't be assigned.
template <auto F>
constexpr bool IsConstant = [] {
    if constexpr (IsVariable<F>) {
        return std::is_const_v<std::remove_pointer_t<decltype(F)>>;
    } else {
        return []<class C, class M>(M C::*) { return std::is_const_v<M>; }(F);
    }
}();

template <class T, auto F> int RunGetter(lua_State* L) {
    if constexpr (IsVariable<F>) {
        return PushResult(L, *F);
    } else if constexpr (std::is_member_object_pointer_v<decltype(F)>) {
        return PushResult(L, ObjectOfVariable<T>(L).*F);
    } else if constexpr (Function<T, F>::kArguments == 0) {
        return PushResult(L, F());
    } else if constexpr (Function<T, F>::S::kHasObject) {
        return PushResult(L, (ObjectOfVariable<T>(L).*F)());
    } else {
        return PushResult(L, F(ObjectOfVariable<T>(L)));
    }
}

template <class T, auto F> int RunSetter(lua_State* L) {
    if constexpr (IsVariable<F>) {
        *F = Slot<std::remove_cvref_t<decltype(*F)>>::Get(L, 2);
    } else if constexpr (std::is_member_object_pointer_v<decltype(F)>) {
        T& object = ObjectOfVariable<T>(L);
        object.*F = Slot<std::remove_cvref_t<decltype(object.*F)>>::Get(L, 2);
    } else {
        using S = typename Function<T, F>::S;
        using Last = std::tuple_element_t<S::kCount - 1, typename S::Slots>;
        if constexpr (S::kHasObject) {
            (ObjectOfVariable<T>(L).*F)(Last::Get(L, 2));
        } else if constexpr (S::kCount == 2) {
            F(ObjectOfVariable<T>(L), Last::Get(L, 2));
        } else {
            F(Last::Get(L, 2));
        }
    }
    return 0;
}

} // namespace Detail

// A table that scripts see, with functions, variables and constants.
class Scope {
public:
    const std::string& Path() const { return mPath; }
    void AddFunction(std::string_view name, lua_CFunction function) const;
    void AddVariable(std::string_view name, lua_CFunction getter, lua_CFunction setter) const; // null: none
    void AddConstant(std::string_view name, double value) const;

protected:
    enum class Kind { Table, Class, Base };

    Scope(const Scope* outer, const std::string& name, Kind kind = Kind::Table,
          const TypeInfo* type = nullptr);

private:
    friend class Module;
    std::string mPath; // "Orvan.Cache"
    int mKey;          // of the runtime's record of it
};

// T: the class whose members are bound; `Derived` lets calls follow one another.
template <class T, class Derived> class MemberBinder : public Scope {
public:
    // Members under their own names.
    template <auto... Fs> const Derived& members() const {
        return (bind<Fs>(Detail::NameOf<Fs>()), ..., Self());
    }
    template <auto... Fs> const Derived& aside() const {
        return (bind<&Detail::Aside<T, Fs>::Call>(Detail::NameOf<Fs>()), ..., Self());
    }
    template <auto... Fs> const Derived& getters() const {
        return (property<Fs>(Detail::NameOf<Fs>()), ..., Self());
    }
    template <auto... Constants> const Derived& constants() const {
        return (constant(Detail::NameOf<Constants>(), *Constants), ..., Self());
    }

    // One member under another name, or the overloads of a function.
    template <auto F, auto... Others> const Derived& bind(std::string_view name) const {
        using Kind = decltype(F);
        if constexpr (Detail::IsVariable<F> || std::is_member_object_pointer_v<Kind>) {
            if constexpr (Detail::IsConstant<F>) {
                return property<F>(name);
            } else {
                return property<F, F>(name);
            }
        } else if constexpr (sizeof...(Others) == 0) {
            AddFunction(name, Entry<Detail::Function<T, F>::Run>);
        } else {
            AddFunction(name, Entry<Detail::RunOverloads<T, F, Others...>>);
        }
        return Self();
    }

    template <auto Getter, auto Setter = nullptr> const Derived& property(std::string_view name) const {
        lua_CFunction getter = nullptr, setter = nullptr;
        if constexpr (!std::is_null_pointer_v<decltype(Getter)>) getter = Entry<Detail::RunGetter<T, Getter>>;
        if constexpr (!std::is_null_pointer_v<decltype(Setter)>) setter = Entry<Detail::RunSetter<T, Setter>>;
        AddVariable(name, getter, setter);
        return Self();
    }

    // Numbers and enumerators; true is 1.
    template <class N> const Derived& constant(std::string_view name, N value) const {
        AddConstant(name, static_cast<double>(value));
        return Self();
    }

protected:
    using Scope::Scope;

private:
    const Derived& Self() const { return static_cast<const Derived&>(*this); }
};

template <class T> class Class : public MemberBinder<T, Class<T>> {
public:
    // Each signature, as in `construct<void(), void(int)>()`, is one way to make an object.
    template <class First, class... Others> const Class& construct() const {
        return this
            ->template bind<Detail::Maker<T, First>::kFunction, Detail::Maker<T, Others>::kFunction...>(
                "New");
    }

private:
    friend class Module;
    using MemberBinder<T, Class<T>>::MemberBinder;
};

// A table of classes, of functions or of further modules.
class Module : public MemberBinder<void, Module> {
public:
    static Module Global() { return {nullptr, ""}; }
    static Module At(const std::string& path); // "Orvan.Guide"; made as far as it is missing

    // The module of that name, made when there is none.
    Module Sub(const std::string& name) const { return {this, name}; }

    template <class T>
    Script::Class<T> Class(const std::string& name = std::string(T::StaticType().Name())) const {
        return {this, name, Scope::Kind::Class, &T::StaticType()};
    }

    // A base that only T has and that is no class of its own: `BaseOf<Cache>("QSingleton")` is the table
    // "QSingleton_Orvan_Cache", from which `Cache` inherits.
    template <class T> Script::Class<T> BaseOf(const std::string& name) const {
        return {this, Detail::BaseName(name, T::StaticType()), Scope::Kind::Base, &T::StaticType()};
    }

    // A constructor of native delegates: takes a function, and a table to give it first. Scripts can hand
    // a plain function to native members as well.
    const Module& delegate(const char* name) const;

    // Binds the class of this module named last in `name` when a script first requires `name`.
    void Preload(const std::string& name, void (*opener)(const Module& module)) const;

private:
    using MemberBinder::MemberBinder;
};

// Binds something when the scripts start: give the module's path ("" is the global table) and what to bind.
struct Binding {
    Binding(const char* path, void (*function)(const Module& module));

    static const std::vector<Binding>& All();

    const char* module;
    void (*bind)(const Module& module);
};

// Gives all classes bound so far what they inherit. To be called before scripts use them.
void LinkClasses();

// For the VM owner: prepares binding, with tables for objects of unbound classes.
void OpenClasses();

} // namespace Orvan::Script
