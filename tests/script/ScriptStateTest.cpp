/*
 * Runs small Lua chunks in a VM and checks the border to native code: how modules load, how errors
 * cross it, how long handles live and how deep calls may nest. The tests put script text into a
 * map, bind captureless lambdas as global functions, run chunks and read the results back as C++
 * types. Lua globals carry values from one chunk to the next within a test. The error list and the
 * console sink are reached through static calls, so their tests compare with an earlier count or
 * put the old value back.
 */
#include <gmock/gmock.h>

#include <thread>

#include "script/runtime/NativeModules.h"
#include "support/Scripts.h"

namespace Orvan::Script {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

struct ScriptStateTest : testing::Test, Scripts {};

TEST_F(ScriptStateTest, FilesComeFromTheHandlerOnly) {
    // The global loads counts the runs of this file, and the chunk's first argument tells under
    // which name it was loaded.
    files["UI/Main"] = "loads = (loads or 0) + 1; return {name = ...}";
    EXPECT_EQ(Do<std::string>("require('UI.Main'); return require('UI/Main').name"), "UI/Main");
    EXPECT_EQ(Do<int>("return loads"), 1);
    EXPECT_EQ(reads["UI/Main"], 1);

    // The usual way to load it anew.
    Do("assert(package.loaded['UI.Main'] == require('UI/Main')) package.loaded['UI.Main'] = nil");
    // Clearing the dotted name makes both spellings forget the module, but they share the new run:
    // loads goes from 1 to 2, not to 3.
    EXPECT_EQ(Do<int>("require('UI/Main') require('UI.Main') return loads"), 2);

    EXPECT_THAT(ErrorOf("require('Missing.One')"), HasSubstr("no script file 'Missing/One'"));
    EXPECT_TRUE(Do<bool>("local chunk, text = loadfile('/etc/passwd'); return chunk == nil and #text > 0"));
    files["Broken"] = "x = = 1";
    EXPECT_THAT(ErrorOf("require('Broken')"), HasSubstr("Broken:1: unexpected symbol"));
    files["Failing"] = "error({code = 7})";
    // An error that is a table passes through require unchanged, so its fields stay readable. A
    // string error, as below, gets the traceback appended. The failed run leaves nothing cached,
    // which is why the same name can be required again.
    EXPECT_EQ(Do<int>("return select(2, pcall(require, 'Failing')).code"), 7);
    files["Failing"] = "error('lost')";
    EXPECT_THAT(Do<std::string>("return select(2, pcall(require, 'Failing'))"),
                StartsWith("Failing:1: lost\nstack traceback:\n\t[C]: in function 'error'\n\tFailing:1:"));
}

TEST_F(ScriptStateTest, AnErrorIsListedOnceHoweverManyCallsItPasses) {
    Do(R"(
        function Inner() error("deliberate") end
        function Caught() return pcall(Native) end
        function Outer() Native() end)");
    // Outer enters native code, which enters Inner, so the error crosses two calls from the host
    // before it reaches the test.
    Module::Global().bind<[] { ScriptHost::Call("Inner"); }>("Native");

    const std::size_t before = OrvanProfiler::Errors().size();
    try {
        ScriptHost::Call("Outer");
        FAIL();
    } catch (const ScriptException& failure) {
        EXPECT_THAT(failure.what(), StartsWith("chunk:2: deliberate"));
        EXPECT_EQ(OrvanProfiler::Errors().back(), failure.what());
    }
    EXPECT_EQ(OrvanProfiler::Errors().size(), before + 1);

    // The same error again is a new entry, also after a script has caught one.
    ScriptHost::Call("Caught");
    // The pcall in Caught stops the error, so this call does not throw, but the inner call from
    // native code has already listed it.
    EXPECT_EQ(OrvanProfiler::Errors().size(), before + 2);
    EXPECT_THROW(ScriptHost::Call("Inner"), ScriptException);
    EXPECT_EQ(OrvanProfiler::Errors().size(), before + 3);
}

TEST_F(ScriptStateTest, TheNativeCauseIsKept) {
    Module::Global().bind<[] { throw KeyNotFound("lost"); }>("Native");
    try {
        Do("Native()");
        FAIL();
    } catch (const ScriptException& failure) {
        EXPECT_THAT(failure.what(), StartsWith("lost"));
        // The native exception travels nested in the ScriptException, so its type survives the way
        // through Lua.
        EXPECT_THROW(std::rethrow_if_nested(failure), KeyNotFound);
    }
}

TEST_F(ScriptStateTest, NativeCodeUsesTables) {
    Do(R"(
        Base = {Name = function(self, extra) return self.name .. extra end}
        Mediator = setmetatable({name = "Bag", 1, 2}, {__index = Base}))");
    const ScriptTable table = ScriptHost::Get().FindTable("Mediator");
    // Name is not in Mediator itself but is found through __index. A plain function call needs the
    // table passed as self; CallMethod below passes it by itself.
    EXPECT_EQ(table.GetFunction("Name")(table, "!").Get<std::string>(), "Bag!");
    EXPECT_EQ(ScriptHost::Call("Mediator.Name", table, "?").Get<std::string>(), "Bag?");
    EXPECT_EQ(state->CallMethod<std::string>(table, "Name", 5), "Bag5");
    // A path that breaks off at a nil gives an empty value instead of an error.
    EXPECT_TRUE(ScriptHost::Call("Mediator.Missing.Deeper").IsNone());
    // The length counts the array part, 1 and 2. The entries add the key name, which makes 3; what
    // is inherited from Base is not among them.
    EXPECT_EQ(table.Length(), 2);
    EXPECT_EQ(table.Entries().size(), 3u);
    table.Set("fresh", true);
    EXPECT_TRUE(Do<bool>("return Mediator.fresh"));
    EXPECT_EQ(table, ScriptHost::Get().FindTable("Mediator"));
}

TEST_F(ScriptStateTest, HandlesAreHarmlessAfterTheEnd) {
    Do("function F() return 1 end");
    const ScriptFunction function = ScriptHost::Get().FindFunction("F");
    const ScriptTable table = ScriptHost::Get().NewTable();
    // The VM ends while both handles still exist. From here on they must test as false and answer
    // with empty values, without touching the closed VM.
    state.reset();
    EXPECT_FALSE(function);
    EXPECT_TRUE(function().IsNone());
    EXPECT_TRUE(table.Get("x").IsNone());
    EXPECT_TRUE(ScriptHost::Call("F").IsNone());

    state = std::make_unique<State>(); // old handles mean nothing in a new VM
    EXPECT_FALSE(function);
}

TEST_F(ScriptStateTest, HandlesMayEndOnAnyThread) {
    // The keys of seen are weak, so the table stays in it just as long as something else, here the
    // native handle, refers to it.
    Do("seen = setmetatable({}, {__mode = 'k'}); function See(table) seen[table] = true end");
    const int before = State::ReferenceCount();
    ScriptTable table = ScriptHost::Get().NewTable();
    state->Call("See", table);
    // The handle moves into the thread and is released there. The join must come before the count
    // is read, or the release might not have happened yet.
    std::thread([held = std::move(table)]() mutable { held.Release(); }).join();
    EXPECT_EQ(State::ReferenceCount(), before);
    state->Collect();
    EXPECT_TRUE(Do<bool>("return next(seen) == nil"));
}

TEST_F(ScriptStateTest, NativeCallsWorkInsideCoroutines) {
    Module::Global().bind<[](const ScriptFunction& f) { return f(2); }>("Apply");
    // co(1) adds 2 * 2 to 1 and yields 5. co(10) goes on with 5 + 10 and adds 2, which gives 17,
    // so the result is 5 * 100 + 17.
    EXPECT_EQ(Do<int>(R"(
        local co = coroutine.wrap(function(n)
            n = n + Apply(function(x) return x * 2 end)
            n = n + coroutine.yield(n)
            return n + Apply(function(x) return x end)
        end)
        return co(1) * 100 + co(10))"),
              517);
}

TEST_F(ScriptStateTest, AnErrorOfTheVmLeavesTheCoroutineItArisesIn) {
    Module::Global().bind<[](const ScriptTable& table, double key) { table.Set(key, 1); }>("Set");
    lua_register(State::Running(), "isRunning", [](lua_State* L) {
        lua_pushboolean(L, State::Running() == L);
        return 1;
    });
    // The key 0 / 0 is NaN, which Lua refuses as a table key, so the VM raises the error inside
    // the coroutine. Afterwards Running must name the resuming thread again, not the dead
    // coroutine.
    EXPECT_TRUE(Do<bool>(R"(
        assert(not coroutine.resume(coroutine.create(Set), {}, 0 / 0))
        return isRunning())"));
}

TEST_F(ScriptStateTest, FinalizersCallNobodyWhileTheVmCloses) {
    // A lambda used as a template argument cannot capture, so the counter is static and is set to
    // zero by hand.
    static int calls;
    calls = 0;
    Module::Global().bind<[](const Rest&) { ++calls; }>("Native");
    lua_State* L = State::Running();
    // A userdata is used because its __gc runs when the VM closes. The global keeps it alive until
    // then, so the finalizer is due during the reset.
    lua_newuserdata(L, 1);
    lua_newtable(L);
    lua_getglobal(L, "Native");
    lua_setfield(L, -2, "__gc");
    lua_setmetatable(L, -2);
    lua_setglobal(L, "last");
    state.reset();
    EXPECT_EQ(calls, 0);
}

TEST_F(ScriptStateTest, EndlessCallsAcrossTheBorderAreAnError) {
    Module::Global().bind<[](const ScriptFunction& f) { return f(); }>("Apply");
    const std::string text = "scripts and native code call each other without end";
    EXPECT_EQ(ErrorOf("local function f() return Apply(f) end f()"), text);
    // The error leaves through coroutine.wrap, which puts the position in front of a string
    // message.
    EXPECT_EQ(ErrorOf("local function f() return coroutine.wrap(function() return Apply(f) end)() end f()"),
              "chunk:1: " + text);
    // An ordinary call works again, so the failed ones have not used up the allowed depth for
    // good.
    EXPECT_EQ(Do<int>("return Apply(function() return 1 end)"), 1);

    const char* endless = "local function f() return coroutine.wrap(f)() end f()";
    EXPECT_THAT(ErrorOf(endless), HasSubstr("coroutines resume each other without end"));
    EXPECT_THAT(ErrorOf(endless), HasSubstr("coroutines resume each other without end"));
}

TEST_F(ScriptStateTest, EndlessCallsInsideLibraryFunctionsAreAnError) {
    state->OpenLibrary("lpeg", OpenLpeg);
    for (const char* endless : {
             "function f() return (('a'):gsub('a', f)) end",
             R"(local t = setmetatable({}, {__index = function(t) return (('a'):gsub('a', t)) end})
                function f() return t.a end)",
             "function f() table.sort({1, 2}, f) end",
             R"(local t = setmetatable({}, {__tostring = function(t) return ('%s'):format(t) end})
                function f() return tostring(t) end)",
             "local p = lpeg.P(1) / function() return f() end function f() return p:match('a') end",
             "function f() return coroutine.wrap(function() return (('a'):gsub('a', f)) end)() end",
         }) {
        // Either the guard for nested calls or Lua's own stack limit may stop the recursion,
        // depending on which is reached first.
        EXPECT_THAT(ErrorOf(std::string(endless) + " f()"),
                    testing::ContainsRegex("without end|^stack overflow"))
            << endless;
    }
    // The library functions still do their normal work: 5LL becomes the text 5, and the callback
    // appends 1. The outer parentheses drop gsub's second result.
    EXPECT_EQ(Do<std::string>("return (('%d'):format(5LL):gsub('5', function(c) return c .. 1 end))"), "51");
    // With a colon call the text itself is not counted, so the absent pattern is argument 1.
    EXPECT_THAT(ErrorOf("('a'):gsub()"), HasSubstr("bad argument #1 to 'gsub'"));
}

TEST_F(ScriptStateTest, HasTheHarmlessPartOfTheStandardLibraries) {
    files["Bytecode"] = "\x1bLJ\x02";
    EXPECT_THAT(ErrorOf("require('Bytecode')"), HasSubstr("attempt to load chunk with wrong mode"));

    // load joins the pieces until the function returns nil and gets "return a + 1", with a = 4
    // from the given environment. That makes 5 * 10, plus the 2 that loadstring passes through.
    EXPECT_EQ(Do<int>(R"(
        assert(os.time() > 0 and os.clock() >= 0 and os.date("%Y") and io.write("") == true)
        assert(debug.getinfo(1, "l").currentline == 3 and debug.traceback("x"):find("x"))
        assert(require("table.new")(1, 0) and require("string") == string)
        local parts = {"return ", "a", " + 1"}
        local chunk = load(function() return table.remove(parts, 1) end, "name", "t", {a = 4})
        return chunk() * 10 + loadstring("return ...")(2)
    )"),
              52);
}

TEST_F(ScriptStateTest, PrintWritesOneLine) {
    std::string line;
    const Console::Sink old = Console::SetSink([&](ConsoleLevel, const std::string& text) { line = text; });
    Do("print(1, nil, true, 'a')");
    EXPECT_EQ(line, "1    nil    true    a");
    Do("printc(1, nil, true, 'a')");
    EXPECT_EQ(line, "<color=#85e1ff>1    nil    true    a</color>");
    Do("print({})");
    EXPECT_THAT(line, testing::MatchesRegex("table:0x[0-9A-F]+"));
    // The sink writes to the local variable line, so it must be replaced before the function ends.
    Console::SetSink(old);
}

} // namespace
} // namespace Orvan::Script
