/*
 * Lets native code hold script functions and tables. A Reference keeps one alive through an entry
 * in Lua's registry; FunctionBody and TableBody build on it and do each call or access inside a
 * Frame, which restores the stack afterwards. Slot::Get makes such a body from a stack value, and
 * Slot::Push puts the original back. References may end on another thread, so the destructor only
 * queues its key for State::TakeBackEnded.
 */
#include "script/runtime/ScriptState.h"

// Script functions and tables that native code holds.
namespace Orvan::Script {

// Keeps one script function or table alive; may end on any thread. Its address tells whether two references
// mean the same.
class Reference {
public:
    Reference(lua_State* L, int index) : address(lua_topointer(L, index)) {
        Reserve(L, 3);
        State::TakeBackEnded();
        // `index` may count from the top, so nothing may be left on the stack before this line.
        lua_pushvalue(L, index);
        mKey = luaL_ref(L, LUA_REGISTRYINDEX);
        ++State::sReferences;
    }

    ~Reference() {
        // ~State changes the generation and empties the queue under the same lock. Without it a
        // key of the closed VM could slip into the queue and later free another object's entry in
        // a new VM.
        const std::lock_guard guard(State::sEndedLock);
        if (!IsOpen()) return;
        State::sEnded.push_back(mKey);
        --State::sReferences;
    }

    Reference(const Reference&) = delete;
    Reference& operator=(const Reference&) = delete;

    bool IsOpen() const { return mGeneration == State::sGeneration; }

    // Nil once the VM has closed.
    void Push(lua_State* L) const { IsOpen() ? lua_rawgeti(L, LUA_REGISTRYINDEX, mKey) : lua_pushnil(L); }

    const void* const address;

private:
    int mKey;
    const std::uint32_t mGeneration = State::sGeneration;
};

namespace {

// What functions and tables have in common.
template <class Body> class Referring : public Body {
public:
    Referring(lua_State* L, int index) : reference(L, index) {}

    bool IsAlive() const override { return reference.IsOpen(); }

    bool IsSame(const Body& other) const override {
        // Handles to one table have bodies and registry keys of their own, so the object's address
        // decides. A different kind of body gives null here and thus false.
        const auto* own = dynamic_cast<const Referring*>(&other);
        return own && own->reference.address == reference.address;
    }

    const Reference reference;
};

class FunctionBody final : public Referring<ScriptFunctionBody> {
public:
    using Referring::Referring;

    ValueList Call(const Value* arguments, std::size_t count) override {
        Frame frame(static_cast<int>(count) + 1);
        Run(frame, arguments, count, LUA_MULTRET);
        // lua_pcall puts the results where the function stood. They are read into the return value
        // before the frame's destructor cuts the stack.
        return Slot<Rest>::Get(frame.L, frame.First());
    }

    Value CallFirst(const Value* arguments, std::size_t count) override {
        Frame frame(static_cast<int>(count) + 1);
        Run(frame, arguments, count, 1);
        return Slot<Value>::Get(frame.L, frame.First());
    }

private:
    void Run(Frame& frame, const Value* arguments, std::size_t count, int results) const {
        reference.Push(frame.L);
        for (std::size_t i = 0; i < count; ++i)
            Push(frame.L, arguments[i]);
        frame.Run(static_cast<int>(count), results);
    }
};

class TableBody final : public Referring<ScriptTableBody> {
public:
    using Referring::Referring;

    Value Get(const Value& key) override {
        Frame frame(2);
        reference.Push(frame.L);
        Push(frame.L, key);
        frame.GetField(frame.First());
        return Slot<Value>::Get(frame.L, -1);
    }

    void Set(const Value& key, const Value& value) override {
        Frame frame(3);
        reference.Push(frame.L);
        Push(frame.L, key);
        // lua_rawset raises a Lua error on a nil key, and this method makes no protected call
        // around it. Unlike Get, it runs no metamethods.
        if (lua_isnil(frame.L, -1)) throw NullReference("a script table has no field nil");
        Push(frame.L, value);
        lua_rawset(frame.L, frame.First());
    }

    int Length() override {
        Frame frame(1);
        reference.Push(frame.L);
        return static_cast<int>(lua_objlen(frame.L, -1));
    }

    std::vector<std::pair<Value, Value>> Entries() override {
        Frame frame(3);
        reference.Push(frame.L);
        std::vector<std::pair<Value, Value>> entries;
        for (lua_pushnil(frame.L); lua_next(frame.L, frame.First()); lua_pop(frame.L, 1)) {
            const int value = lua_gettop(frame.L);
            entries.emplace_back(Slot<Value>::Get(frame.L, value - 1), Slot<Value>::Get(frame.L, value));
        }
        return entries;
    }
};

template <class Body, class Handle> void PushHandle(lua_State* L, const Handle& handle) {
    const auto* body = handle.GetBody().get();
    if (!body) return lua_pushnil(L);
    // A body of another class has no reference to push. Both classes used here are final, so an
    // equal type makes the static_cast valid.
    if (typeid(*body) != typeid(Body)) throw InvalidCast("a function or table that is not the scripts'");
    static_cast<const Body*>(body)->reference.Push(L);
}

} // namespace

ScriptFunction Slot<ScriptFunction>::Get(lua_State* L, int index) {
    if (lua_isnil(L, index)) return {};
    if (!lua_isfunction(L, index)) BadValue(L, index, Kind());
    return ScriptFunction(std::make_shared<FunctionBody>(L, index));
}

void Slot<ScriptFunction>::Push(lua_State* L, const ScriptFunction& function) {
    PushHandle<FunctionBody>(L, function);
}

ScriptTable Slot<ScriptTable>::Get(lua_State* L, int index) {
    if (lua_isnil(L, index)) return {};
    if (!lua_istable(L, index)) BadValue(L, index, Kind());
    return ScriptTable(std::make_shared<TableBody>(L, index));
}

void Slot<ScriptTable>::Push(lua_State* L, const ScriptTable& table) {
    PushHandle<TableBody>(L, table);
}

} // namespace Orvan::Script
