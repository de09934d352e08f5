#pragma once

#include "script/runtime/Binder.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan::Script {

// Scripts give a widget's name or the hash of it.
template <> struct Slot<WidgetKey> {
    static std::string_view Kind() { return "name or hash"; }

    static bool Is(lua_State* L, int index) {
        return lua_type(L, index) == LUA_TSTRING || Slot<int>::Is(L, index);
    }

    static WidgetKey Get(lua_State* L, int index) {
        if (lua_type(L, index) == LUA_TSTRING) return Slot<std::string_view>::Get(L, index);
        return Slot<int>::Get(L, index);
    }
};

// What a view's loader does by one call of a widget, which scripts give by its hash: `On<sld_, Slider>` has
// `Call<&Slider::SetMax>`. For a field, the call assigns it.
template <eUIWidgetName Kind, class Widget> class On {
    template <auto Member, class R, class C, class... Args> static constexpr auto Make(R (C::*)(Args...)) {
        return [](const ComViewLoader& view, int hash, Args... args) -> R {
            return (view.Need<Widget>(Kind, hash).*Member)(args...);
        };
    }
    template <auto Member, class R, class C> static constexpr auto Make(R (C::*)() const) {
        return [](const ComViewLoader& view, int hash) -> R {
            return (view.Need<Widget>(Kind, hash).*Member)();
        };
    }
    template <auto Member, class Field, class C> static constexpr auto Make(Field C::*) {
        return [](const ComViewLoader& view, int hash, const Field& value) {
            view.Need<Widget>(Kind, hash).*Member = value;
        };
    }

public:
    template <auto Member> static constexpr auto Call = Make<Member>(Member);
};

} // namespace Orvan::Script
