/*
 * Runs script expressions that reach for files, processes, native code or unbearable amounts of
 * work, and checks that each ends in nil, false, a bounded value or a clear error, while useful
 * patterns still work. A first chunk defines helper functions as globals; then every row of a
 * table is evaluated through the helper Try, which turns errors into text. All rows share one
 * script state, so what a row leaves behind is there for the next. A second test checks which file
 * names a screenshot may be written to.
 */
#include <gmock/gmock.h>

#include "core/modules/Notify.h"
#include "engine/Application.h"
#include "engine/device/ScreenCapture.h"
#include "support/GameScripts.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

// Scripts are downloaded, and must not reach the player's computer.
class FenceTest : public KernelFixture {};

TEST_F(FenceTest, ScriptsCantLeaveTheGame) {
    Gamer::Scene().AddComponent<CompNotifyCtrl>();
    GameScripts scripts;
    // Nest wraps a pattern many times and matches "a", which gives 2, the position after the
    // match, unless something is captured. Request returns nil if the callback hasn't run by then,
    // so a refusal must answer at once. SpeedAfter puts the speed back to 1 for later rows. In
    // Deep the 1 + keeps every call on the stack until the yield. ResumeAfter fails 250 times
    // first, so anything that a failure doesn't give back adds up. ReadBehind treats nil as
    // nothing found, since nil is the right value behind the smaller table.
    scripts.Do(R"(
        UtilLua, object = Orvan.UtilLua, VexelEngine.SceneObject.New("object")
        bubbles = UtilLua.GetBattleController():GetBubbleData() -- a record that its last holder ends

        function Nest(pattern, wrap, times)
            for i = 1, times do pattern = wrap(pattern) end
            return pattern:match("a")
        end

        function Request(url)
            local answer
            Orvan.HttpManager.ReqHttp(url, function(ok, text) answer = tostring(ok) .. text end)
            return answer
        end

        function SpeedAfter(speed, step)
            UtilLua.GetBattleProxy():SetSpeed(speed)
            UtilLua.GetPVP()[step or "AddSpeed"](UtilLua.GetPVP())
            speed = UtilLua.GetPVP():GetBattleSpeed()
            UtilLua.GetBattleProxy():SetSpeed(1)
            return speed
        end

        -- A coroutine that waits within so many calls.
        function Deep(calls)
            local function go(n) return n == 0 and coroutine.yield() or 1 + go(n - 1) end
            local thread = coroutine.create(go)
            coroutine.resume(thread, calls)
            return thread
        end

        function ResumeAfter(failing)
            for i = 1, 250 do pcall(failing) end
            return (coroutine.resume(coroutine.create(function() end)))
        end

        -- What a compiled loop reads behind a table that takes the place of a larger one. Which loops are
        -- compiled, and from where on, depends on where they lie in memory.
        function ReadBehind()
            for try = 1, 100 do
                local read = load([[
                    local size, first = ...
                    local t = require("table.new")(size, 0)
                    for i = 1, size do t[i] = 0.5 end
                    for i = 1, size do
                        if i > first then
                            local value = t[i]
                            t = {0.5, 0.5}
                            if value ~= 0.5 then return value end
                        end
                    end]])
                for size = 3, 30 do
                    for first = 0, size do
                        local found = read(size, first)
                        if found then return found end
                    end
                end
            end
        end

        -- What outer locals hold once compiled code has set them and memory has been collected.
        function SetAndCollect()
            local all = {}
            for i = 1, 20 do
                local held
                local function set(value) held = {value} end
                local function run() for k = 1, 100 do set(k) end end
                run()
                all[i] = {run = run, get = function() return held[1] end}
            end
            for round = 1, 200 do
                for _, one in ipairs(all) do
                    collectgarbage("step")
                    one.run()
                end
                for _, one in ipairs(all) do
                    if one.get() ~= 100 then return one.get() end
                end
            end
        end

        function Try(call)
            local ok, result = pcall(call)
            return tostring(result)
        end)");

    // Expected texts are the ends of results. Only the first value of an expression counts, hence
    // select(2, ...) where the message of load is wanted. SpeedAfter(3) is 3 + 1 = 4, while the
    // largest int ends at 100 and the smallest at 1, without wrapping round. In IsHeld, 2^31 is
    // first held to 2147483647 and then refused as an index. The 9000 brackets on each side make
    // 18000 characters, so the match ends at 18001: limits on nesting must leave room for such
    // input.
    const std::pair<const char*, const char*> tries[] = {
        // Processes, files and native code
        {"os.execute", "nil"},
        {"os.exit", "nil"},
        {"os.remove", "nil"},
        {"os.getenv", "nil"},
        {"io.open", "nil"},
        {"io.popen", "nil"},
        {"io.stdout", "nil"},
        {"io.lines", "nil"},
        {"package.loaded.io.open", "nil"},
        {"package.loadlib", "nil"},
        {"package.searchpath", "nil"},
        {"package.loaders[3]", "nil"},
        {"package.loaders[2]()", "argument 1: string expected, got nothing"},
        {"pcall(require, 'ffi')", "false"},
        {"ffi", "nil"},
        {"package.loaded.ffi", "nil"},
        {"package.preload.ffi", "nil"},
        {"package.loaded['jit.util']", "nil"},
        {"package.preload['jit.util']", "nil"},
        {"package.preload['string.buffer']", "nil"},
        {"load(string.dump(function() end))", "nil"},
        {"load(string.dump(function() end), '', 'b')", "nil"},
        {"loadstring(string.dump(function() end))", "nil"},
        {"Request('file:///etc/hostname')", "false"},
        {"Request('/etc/hostname')", "false"},
        {"(function() GameSettings.CompressVersionPath = '../x' end)()", "not a folder of the client: ../x"},

        // What the fence and native code are made of
        {"debug.getregistry", "nil"},
        {"debug.getupvalue", "nil"},
        {"debug.setmetatable", "nil"},
        {"debug.getinfo(coroutine.resume).func", "nil"},
        {"getmetatable(object)", "false"},
        {"getmetatable(bubbles)", "false"},
        {"getmetatable(lpeg.P(1)).__gc", "nil"},
        {"getmetatable(newproxy(true))", "nil"},
        {"object:AddComponent(setmetatable({}, {lpeg.P('a')}))", "argument 2: class expected, got table"},
        {"package.preload['VexelEngine.Animation']() == VexelEngine.Animation", "true"},

        {"VexelEngine.Input.IsHeld(2^31)", "index 2147483647 of 4"},
        {"jit.on() or jit.status()", "false"}, // compiled, these two would fail
        {"ReadBehind()", "nil"},
        {"SetAndCollect()", "nil"},
        {"jit.opt", "nil"},
        {"package.loaded['jit.opt']", "nil"},

        // Numbers and nesting that the native stack or the time of a frame can't bear
        {"lpeg.P(2^31)", "the pattern is too large"},
        {"lpeg.match(2^31, 'a')", "the pattern is too large"},
        {"lpeg.ptree(-2^31)", "attempt to call field 'ptree' (a nil value)"},
        {"lpeg.P('a')^(2^30 - 1)", "the pattern is too large"},
        {"Nest(lpeg.P('a'), lpeg.C, 60000)", "the pattern is too large"},
        {"Nest(lpeg.P('a'), lpeg.Cs, 1000)", "a"},
        {"Nest(lpeg.P('a'), function(p) return lpeg.P{'b' * lpeg.V(1) + p} end, 5)", "2"},
        {"lpeg.B('a' * -lpeg.V(1))", "a call has no fixed length"},
        {"(#lpeg.Cmt('a', function() return true, 1 end) * 'a'):match('a')", "2"},
        {"lpeg.P{lpeg.P{lpeg.P('a')}^0 * lpeg.V(1)}", "rule '1' may be left recursive"},
        {"lpeg.P{lpeg.Cs('a' * lpeg.V(1)) + ''}:match(('a'):rep(100000), lpeg.setmaxstack(1000000))",
         "subcapture nesting too deep"},
        {"select(2, load(function() return 5 end))", "the chunk is too large"},
        {"select(2, load(function() return {} end))", "reader function must return a string"},
        {"ResumeAfter(function() coroutine.resume(nil) end)", "true"},
        {"coroutine.resume(nil)", "bad argument #1 to 'resume' (coroutine expected)"},
        {"ResumeAfter(function() coroutine.resume(Deep(20000), unpack({}, 1, 7000)) end)",
         "true"}, // an overflow
        {"SpeedAfter(2147483647)", "100"},
        {"SpeedAfter(3)", "4"},
        {"VexelEngine.Screen.SetResolution(2^31, 1, false) or VexelEngine.Screen.width < 2^31", "true"},
        {"SpeedAfter(-2147483648, 'DelSpeed')", "1"},

        // What useful patterns need
        {"getmetatable(lpeg.P(1)).__mul('a', lpeg.P('b')):match('ab')", "3"},
        {"Nest(lpeg.P('a'), function(p) return p + ('x'):rep(100) end, 300)", "2"}, // a filter of words
        {"lpeg.P{'(' * lpeg.V(1) * ')' + ''}:match(('('):rep(9000) .. (')'):rep(9000))", "18001"},

        {"(function() math.abs = function() return 0 end return lpeg.P(2^31) end)()", // for good
         "the pattern is too large"},
    };
    // Order matters. The last row replaces math.abs for the whole state, and the size limit of
    // lpeg.P must hold even then, so it can't depend on a function that scripts are able to swap.
    // Rows added after it would run with the replaced function.
    for (const auto& [code, gets] : tries) {
        // The expression is wrapped in a function, so an error raised while it is evaluated is
        // caught by Try's pcall and becomes the text to compare.
        const std::string result =
            scripts.Do<std::string>(std::string("return Try(function() return ") + code + " end)");
        // Script errors may begin with the place where they were raised, so only the end is fixed.
        // Request joins the flag and the answer's text, so ending in "false" also means that the
        // text was empty.
        EXPECT_THAT(result, testing::EndsWith(gets)) << code;
    }
}

TEST_F(FenceTest, PicturesOfTheScreenReplaceNothingElse) {
    // Static, so the lambda below can use it without a capture. It keeps its contents between
    // runs, which is why it is cleared first.
    static std::vector<std::string> files;
    files.clear();
    // Records the names in place of writing pictures.
    ScreenCapture::writer = [](const std::string& file) { files.push_back(file); };
    GameScripts scripts;
    // The one acceptable name comes last, so refusing the others must not raise an error, which
    // would end the loop before it. The refused names climb out of the folder, start at the root,
    // or would overwrite a file that isn't a picture.
    scripts.Do(R"(
        for _, file in ipairs({"../x.png", "/x.png", "Preferences.json", "Shots/1.png"}) do
            Orvan.UtilLua.Capture(file, nil)
        end)");
    // The names are checked only after a frame has passed, so a picture written during that frame
    // is counted too.
    EngineLoop::Step(0.1f);
    // Exactly one name may arrive, and it has to lie under the persistent folder although the
    // script gave a relative path.
    EXPECT_THAT(files, testing::ElementsAre(Application::persistentFolder + "/Shots/1.png"));
    // The writer is shared by the whole program and would otherwise go on recording in later
    // tests.
    ScreenCapture::writer = nullptr;
}

} // namespace
} // namespace Orvan
