#pragma once

#include <gmock/gmock.h>

#include <deque>
#include <filesystem>
#include <mutex>

#include "core/startup/NativePanel.h"
#include "core/startup/StartTasks.h"
#include "core/startup/Starter.h"
#include "core/startup/TaskPackage.h"
#include "core/util/UtilClick.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "data/ConfigMgr.h"
#include "engine/EngineLoop.h"
#include "engine/Scenes.h"
#include "engine/device/Console.h"
#include "io/assets/BundlePacker.h"
#include "platform/GameSettings.h"
#include "support/EndGame.h"

namespace Orvan {

// A copy of the sample content, as a package.
class Content {
public:
    // With start scripts that only tell what happens, unless the sample is to be played.
    explicit Content(const std::string& folder, bool isPlayed = false)
        : mSource(folder + "/source"),
          mPackage(folder + "/package") {
        std::filesystem::copy("sample", mSource, std::filesystem::copy_options::recursive);
        if (!isPlayed) {
            for (const char* folder : {"/Battle", "/UIParts"}) // no content is left to refer to it
                std::filesystem::remove_all(mSource + folder);
            Write("Battle/Map/Field.vexel", R"([{"name": "ground"}])");
            Write("Lua/Lua/Game/Starter.lua", R"(
                Starter = {CSToLua = function() end, Quit = function() print("script quit") end}
                function Starter.Init(mode) print("script init " .. mode) end
                function Starter.Pause(paused) print("script pause " .. tostring(paused)) end)");
        }
        Config::ConfigMgr::Clear(); // no table of other content counts
        GameSettings::Init();
        PackRelease(mSource, mPackage);
    }

    const std::string& Package() const { return mPackage; }

    void Write(const std::string& file, const std::string& text) const {
        UtilFile::WriteFile(UtilFile::StringToByte(text), mSource + "/" + file);
    }

    std::string Read(const std::string& file) const { return UtilFile::ReadFile(mSource + "/" + file); }
    void Pack(const std::string& target) const { PackBundles(mSource, target); }

private:
    const std::string mSource, mPackage;
};

// One run of the game, from its first scene to its end. A new one starts like a new process.
class GameRun {
public:
    struct Line {
        int frame;
        std::string text;
    };

    GameRun(const std::string& package, const std::string& device, eStarterTag tag) {
        Application::streamingFolder = Application::dataFolder = package;
        Application::persistentFolder = device;
        Console::SetSink([this](ConsoleLevel, const std::string& text) {
            const std::lock_guard guard(mLock); // downloads write, too
            log.push_back({EngineTime::FrameCount(), text});
        });
        EngineLoop::Reset();
        GameSettings::IsResourceUpdate = GameSettings::IsTestUpdate = false;
        Scenes::Load("Scene/Starter");
        Starter::Instance().Tag = tag;
    }

    ~GameRun() {
        EndGame();
        TaskPackage::mDic = {};
        TaskPackage::error = 0;
        Console::SetSink({});
    }

    // Runs frames of so many seconds until it is so.
    template <class Condition> void Await(Condition&& condition, float frame = 1.0f / 32) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
        while (!condition()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end) << log.back().text;
            EngineLoop::Step(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    // The first line with the text, from a frame on; null when there is none.
    const Line* Find(const std::string& text, int frame = 0) const {
        const std::lock_guard guard(mLock);
        for (const Line& line : log) {
            if (line.frame >= frame && line.text.find(text) != std::string::npos) return &line;
        }
        return nullptr;
    }

    // What follows the text in the lines that have it.
    std::vector<std::string> All(const std::string& text) const {
        std::vector<std::string> result;
        const std::lock_guard guard(mLock);
        for (const Line& line : log) {
            const std::size_t at = line.text.find(text);
            if (at != std::string::npos) result.push_back(line.text.substr(at + text.size()));
        }
        return result;
    }

    std::deque<Line> log;

private:
    mutable std::mutex mLock;
};

} // namespace Orvan
