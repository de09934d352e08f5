/*
 * Compares the cost of crossing between C++ and Lua in both directions. Fixture prepares the
 * ground for each benchmark: it serves a script from memory, binds Target and loads the script.
 * From there either a Lua function calls Target 1000 times in one run, or a native loop calls
 * callbacks.OnEvent once per iteration. The versions by hand use the same script, so the
 * difference lies in the border alone.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "script/OrvanLua.h"
#include "script/runtime/Binder.h"

// Each call across the script border twice: through the binder, and written by hand on the VM's C API. The
// allocations are native ones; the VM has memory of its own.
namespace Orvan::Script {
namespace {

class Target : public Object {
    ORVAN_LOCAL_TYPE(Target, Object, "Bench.Target")

public:
    double sum = 0;

    void Add(double number, const char* text, const Target* other) {
        // Uses every argument, so that none of the conversions is idle. With 1, "text" and a
        // target it adds 1 + 116 + 1 = 118. The text must not be null.
        sum += number + text[0] + (other ? 1 : 0);
    }

    void Move(const Vec3& way) { sum += way.x + way.y + way.z; }
};

// Has to match the loops to 1000 in the script text below, or the items per second are wrong.
constexpr int kCalls = 1000; // in one run of the script loop

int AddByHand(lua_State* L) {
    // The userdata holds a pointer to the target, not the target itself, hence the second
    // dereference. A value with another metatable raises a Lua error here.
    auto* self = *static_cast<Target**>(luaL_checkudata(L, 1, "Target"));
    const double number = luaL_checknumber(L, 2);
    const char* text = luaL_checkstring(L, 3);
    const auto* other = *static_cast<Target**>(luaL_checkudata(L, 4, "Target"));
    self->Add(number, text, other);
    return 0;
}

int MoveByHand(lua_State* L) {
    auto* self = *static_cast<Target**>(luaL_checkudata(L, 1, "Target"));
    luaL_checktype(L, 2, LUA_TTABLE);
    Vec3 way;
    // Each lua_getfield leaves its value on the stack, so -1 is the newest one, while the table
    // keeps its absolute index 2. Lua drops the leftovers when the function returns.
    lua_getfield(L, 2, "x");
    way.x = static_cast<float>(luaL_checknumber(L, -1));
    lua_getfield(L, 2, "y");
    way.y = static_cast<float>(luaL_checknumber(L, -1));
    lua_getfield(L, 2, "z");
    way.z = static_cast<float>(luaL_checknumber(L, -1));
    self->Move(way);
    return 0;
}

void PushByHand(lua_State* L, Target* target) {
    *static_cast<Target**>(lua_newuserdata(L, sizeof(Target*))) = target;
    // Non-zero only when the name is new to this state, so the method table is built once. Either
    // way the metatable ends up on top, with the userdata below it.
    if (luaL_newmetatable(L, "Target")) {
        lua_newtable(L);
        lua_pushcfunction(L, AddByHand);
        lua_setfield(L, -2, "Add");
        lua_pushcfunction(L, MoveByHand);
        lua_setfield(L, -2, "Move");
        // Takes the method table off the stack and leaves the metatable on top for
        // lua_setmetatable.
        lua_setfield(L, -2, "__index");
    }
    lua_setmetatable(L, -2);
}

struct Fixture {
    Fixture() {
        // Set before the require below, which gets its script from here whatever the name.
        OrvanLua::handler = [](const std::string&) {
            constexpr std::string_view kText = R"(
                function FromScript(target)
                    for i = 1, 1000 do target:Add(i, "text", target) end
                end
                local way = {x = 1, y = 2, z = 3}
                function MoveFromScript(target)
                    for i = 1, 1000 do target:Move(way) end
                end
                callbacks = {sum = 0}
                function callbacks.OnEvent(self, number, text)
                    self.sum = self.sum + number
                    return self.sum
                end)";
            return Bytes(kText.begin(), kText.end());
        };
        // The class is bound and linked before the script that uses its methods is loaded.
        Module::Global().Sub("Bench").Class<Target>("Target").members<&Target::Add, &Target::Move>();
        LinkClasses();
        state.Call("require", "bench");
    }

    // Members are made before the constructor's body runs, so the body already has a state to bind
    // to and call.
    State state;
    Target* target = New<Target>();
};

void ScriptToNative(benchmark::State& run, const char* function) {
    Fixture fixture;
    Measure(run, [&] { fixture.state.Call(function, fixture.target); });
    run.SetItemsProcessed(run.iterations() * kCalls);
}

void ScriptToNativeByHand(benchmark::State& run, const char* function) {
    Fixture fixture;
    lua_State* L = State::Running();
    Measure(run, [&] {
        // The lookup of the function and the new userdata belong to the measured call; both happen
        // once per 1000 calls of the target.
        lua_getglobal(L, function);
        PushByHand(L, fixture.target);
        if (lua_pcall(L, 1, 0, 0) != 0) run.SkipWithError(lua_tostring(L, -1));
    });
    run.SetItemsProcessed(run.iterations() * kCalls);
}

// A table's function, kept as a handle, called with the table first.
void NativeToScript(benchmark::State& run) {
    Fixture fixture;
    const ScriptTable table = fixture.state.FindTable("callbacks");
    // Found once, outside the loop, so the name isn't looked up at each call.
    const ScriptFunction function = fixture.state.FindFunction("callbacks.OnEvent");
    Measure(run, [&] { benchmark::DoNotOptimize(Call<double>(function, table, 1, "text")); });
}

// The same from layers that know only boxed values.
void NativeToScriptBoxed(benchmark::State& run) {
    Fixture fixture;
    const ScriptTable table = fixture.state.FindTable("callbacks");
    const ScriptFunction function = fixture.state.FindFunction("callbacks.OnEvent");
    Measure(run, [&] { benchmark::DoNotOptimize(function(table, 1, "text")); });
}

void NativeToScriptByHand(benchmark::State& run) {
    Fixture fixture;
    lua_State* L = State::Running();
    lua_getglobal(L, "callbacks");
    lua_getfield(L, -1, "OnEvent");
    // luaL_ref pops the value on top: first the function, then the table that lay beneath it.
    const int function = luaL_ref(L, LUA_REGISTRYINDEX);
    const int table = luaL_ref(L, LUA_REGISTRYINDEX);
    const int handler = fixture.state.keys.handler;
    Measure(run, [&] {
        // Pushed first so that it lies under the call: handler, function, table, 1, "text" from
        // the bottom up, which puts the handler at -5 for lua_pcall.
        lua_rawgeti(L, LUA_REGISTRYINDEX, handler);
        lua_rawgeti(L, LUA_REGISTRYINDEX, function);
        lua_rawgeti(L, LUA_REGISTRYINDEX, table);
        lua_pushnumber(L, 1);
        lua_pushstring(L, "text");
        if (lua_pcall(L, 3, 1, -5) != 0) run.SkipWithError(lua_tostring(L, -1));
        benchmark::DoNotOptimize(lua_tonumber(L, -1));
        // Removes the result and the handler, so each call leaves the stack as it found it.
        lua_pop(L, 2);
    });
}

// A function looked up by its name at each call.
void NativeToNamedScript(benchmark::State& run) {
    Fixture fixture;
    const ScriptTable table = fixture.state.FindTable("callbacks");
    Measure(run, [&] {
        benchmark::DoNotOptimize(fixture.state.Call<double>("callbacks.OnEvent", table, 1, "text"));
    });
}

// Each pair runs the same script function, once through the binder and once by hand.
BENCHMARK_CAPTURE(ScriptToNative, Simple, "FromScript");
BENCHMARK_CAPTURE(ScriptToNativeByHand, Simple, "FromScript");
BENCHMARK_CAPTURE(ScriptToNative, Vector, "MoveFromScript");
BENCHMARK_CAPTURE(ScriptToNativeByHand, Vector, "MoveFromScript");
BENCHMARK(NativeToScript);
BENCHMARK(NativeToScriptBoxed);
BENCHMARK(NativeToScriptByHand);
BENCHMARK(NativeToNamedScript);

} // namespace
} // namespace Orvan::Script
