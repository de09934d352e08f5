#include <atomic>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <optional>
#include <random>

#include <sys/utsname.h>

#include "Browser.h"
#include "Folders.h"
#include "Log.h"
#include "Network.h"
#include "Player.h"
#include "core/startup/NativePanel.h"
#include "core/startup/Starter.h"
#include "core/startup/TaskMgr.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/Scenes.h"
#include "engine/device/Device.h"
#include "engine/device/HostActivity.h"
#include "engine/device/Input.h"
#include "engine/device/PlayerPreferences.h"
#include "engine/device/Screen.h"
#include "engine/render/Window.h"
#include "engine/sound/Recorder.h"
#include "engine/sound/Speaker.h"
#include "io/devtools/HttpServer.h"
#include "platform/FileFence.h"
#include "platform/GameSettings.h"
#include "script/LuaMgr.h"
#include "ui/ViewMgr.h"

namespace Orvan {
namespace {

namespace fs = std::filesystem;

constexpr int kPort = 8080;

constexpr const char* kHelp =
    R"(Runs the game on its sample content, in a window or, where there is no display, without one, until the
game quits or Ctrl-C; a second Ctrl-C ends one that hangs.

usage: run [--headless] [--server[=PORT] | --web=URL] [--device=FOLDER] [--content=FOLDER]

  --headless        open no window and play no sound: the sample plays by itself, and takes pictures
  --server[=PORT]   serve the content, too (on port 8080 unless given): the game asks for its version and
                    downloads everything anew before it starts
  --web=URL         ask the version service there: for URL/<channel>.json, which names the content server
  --device=FOLDER   keep what the game stores in this folder, for later runs; else each run is the first, and
                    only the pictures that it takes of its screen stay
  --content=FOLDER  run other content: a folder of assets like "sample", or one made by the build's target of
                    that name
  --help            show this text

exit code: 0 the game has quit; 1 it could not start or printed errors; 2 wrong usage; 130 Ctrl-C
)";

enum ExitCode { kDone = 0, kFailed = 1, kWrongUsage = 2, kInterrupted = 130 };

struct Options {
    fs::path content = fs::read_symlink("/proc/self/exe").parent_path() / "sample";
    std::optional<int> port; // to serve the content on
    std::string web;         // version service of others
    fs::path device;         // lasting folder; empty: a new one
    bool isHeadless = false;
};

// Throws `FormatError` for what is no option.
Options ReadOptions(int argc, char** argv) {
    Options options;
    for (int i = 1; i < argc; ++i) {
        const std::string option = argv[i];
        const std::size_t equals = std::min(option.find('='), option.size());
        const std::string name = option.substr(0, equals);
        const std::string value = equals < option.size() ? option.substr(equals + 1) : "";
        if (option == "--headless") {
            options.isHeadless = true;
        } else if (option == "--server") {
            options.port = kPort;
        } else if (name == "--server") {
            options.port = ParseInt(value);
            if (!options.port || *options.port < 1 || *options.port > 65535)
                throw FormatError("not a port: " + value);
        } else if (name == "--web") {
            options.web = value;
            if (!value.starts_with("http://") && !value.starts_with("https://"))
                throw FormatError("--web= needs an http:// or https:// address");
        } else if (name == "--device" || name == "--content") {
            if (value.empty()) throw FormatError(name + "= needs a folder");
            (name == "--device" ? options.device : options.content) = value;
        } else {
            throw FormatError("unknown option " + option + " (--help shows all)");
        }
    }
    if (options.port && !options.web.empty()) throw FormatError("--server and --web exclude each other");
    return options;
}

// The computer stands for the phone. Its id is made up, and kept with what the game stores.
void DescribeDevice() {
    constexpr const char* kId = "device id";
    utsname computer{};
    uname(&computer);
    Device::name = computer.nodename;
    Device::model = computer.machine;
    Device::system = std::string(computer.sysname) + " " + computer.release;
    if (!PlayerPreferences::Has(kId)) {
        std::random_device random;
        PlayerPreferences::SetText(
            kId, fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random()));
    }
    Device::uniqueId = PlayerPreferences::GetText(kId);
}

// The version service and the content server.
std::unique_ptr<HttpServer> Serve(const fs::path& content, int port) {
    auto server = std::make_unique<HttpServer>(content.string(), port);
    GameSettings::WebRoot = server->Root() + "/version";
    // With "IsTestUpdate" everything counts as changed.
    server->Put("/version/" + GameSettings::Channel + ".json",
                R"({"zone": "Sample", "IsTestUpdate": 1, "UpdateUrl": ")" + server->Root() +
                    R"(/Compress"})");
    return server;
}

// Offers the player of an old program the page of the newest one.
void OfferPage(const Browser& browser, const std::string& page, const std::string& title,
               const std::string& tip) {
    NativePanel& panel = *NativePanel::Instance();
    panel.SetText(title);
    panel.ShowUpdate([&browser, page] {
        browser.Open(page);
        NativePanel::Instance()->SetText(page); // not every computer has a browser
    });
    panel.SetSize(tip);
}

std::atomic<std::int64_t> sInterrupted = 0; // when, in milliseconds

// The first signal asks for the end. A later one forces it, such as when a script loops for ever; the same
// one twice at once, as `timeout` sends it, is one.
void Interrupt(int) {
    timespec now{};
    clock_gettime(CLOCK_MONOTONIC, &now);
    const std::int64_t time = now.tv_sec * 1000 + now.tv_nsec / 1000000;
    if (!sInterrupted) sInterrupted = time;
    if (time - sInterrupted > 300) std::_Exit(kInterrupted);
}

// The player drags the window to another size.
void FollowWindow(int& width, int& height) {
    if (width == Screen::width && height == Screen::height) return;
    width = Screen::width;
    height = Screen::height;
    if (ViewMgr::Instance().Contains(ROOT_MAIN)) ViewMgr::Instance()._initScreenSize();
}

// How frames follow each other.
struct Pace {
    int frames, pictures; // in a second, at most
    float step = 0;       // seconds that pass in a frame for the game; 0: as many as for the player
};

Pace ChoosePace(bool isWatched) {
    constexpr int kUsual = 60; // unless the game chooses a rate
    // An update asks for one file a frame, and may have thousands.
    if (TaskMgr::Instance().IsInHurry()) return {1000, kUsual};
    const int target = Application::targetFrameRate;
    if (target <= 0) return {kUsual, kUsual};
    if (isWatched) return {target, target};
    // A battle that nobody watches goes as fast as it can, and its time with it.
    return {2000, 0, 1.0f / static_cast<float>(target)};
}

void RunFrames(Window* window, Speaker* speaker, const std::string& versions) {
    using Clock = std::chrono::steady_clock;
    constexpr float kLongestFrame = 0.5f; // seconds
    const auto timeOf = [](int rate) { return std::chrono::microseconds(1000000 / rate); };
    Player player(!window);
    Clock::time_point last = Clock::now(), lookAtNetwork = last, draw = last;
    int width = Screen::width, height = Screen::height;
    bool hasStarted = false;
    // Nobody reads on when the output has failed.
    while (!sInterrupted && !std::ferror(stdout) && !Application::IsQuitRequested()) {
        const Pace pace = ChoosePace(window != nullptr);
        std::this_thread::sleep_until(last + timeOf(pace.frames));
        const Clock::time_point now = Clock::now();
        if (now >= lookAtNetwork) {
            lookAtNetwork = now + std::chrono::seconds(1);
            Application::isReachable = IsReachable(versions);
        }
        if (window) window->TakeEvents();
        FollowWindow(width, height);
        const float passed = std::chrono::duration<float>(now - std::exchange(last, now)).count();
        // The game waits for a computer that sleeps or is busy, and doesn't jump ahead afterwards.
        EngineLoop::Step(pace.step > 0 ? pace.step : std::min(passed, kLongestFrame));
        // The game leaves by the back key itself, unless a script has ended or stopped its main loop.
        hasStarted |= GameSettings::IsStarter();
        if (hasStarted && Input::WasReleased(Key::Escape)) Application::RequestQuit();
        if (window && now >= draw) {
            draw = now + timeOf(pace.pictures);
            window->Draw();
        }
        if (speaker) speaker->Update();
        player.Look();
    }
}

int Run(const Options& options) {
    const std::unique_ptr<Browser> browser = options.isHeadless ? nullptr : std::make_unique<Browser>();
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        std::signal(signal, Interrupt);
    std::signal(SIGPIPE, SIG_IGN);
    const DeviceFolder device(options.device);
    PrintLog();
    const Package package(options.content, device.OfGame() + "/Content");
    package.Check();
    const fs::path& content = package.Folder();
    Application::streamingFolder = Application::dataFolder = content.string();
    Application::persistentFolder = device.OfGame();
    Application::deviceFolder = device.Root();
    DescribeDevice();
    if (!options.web.empty()) GameSettings::WebRoot = options.web;
    std::printf("The device's folder is %s\n", device.OfGame().c_str());
    const std::unique_ptr<Window> window = options.isHeadless ? nullptr : Window::Open("Orvan");
    const std::unique_ptr<Speaker> speaker = window ? Speaker::Open() : nullptr;
    const std::unique_ptr<Recorder> recorder = window ? std::make_unique<Recorder>() : nullptr;
    if (window) {
        HostActivity::replies["OpenURL"] = [&](const ValueList& values) {
            OfferPage(*browser, values[0].ToText(), values[1].ToText(), values[2].ToText());
            return Value();
        };
    }
    FenceFiles(content, device.Root()); // window and sound are open; no script or server runs yet
    const std::unique_ptr<HttpServer> server = options.port ? Serve(content, *options.port) : nullptr;
    if (!Scenes::Load("Scene/Starter")) return kFailed;
    // Without a server there is nobody to ask for the version.
    if (!server && options.web.empty())
        SceneObject::FindComponent<Starter>()->Tag = eStarterTag::PVEHeroEditor;
    RunFrames(window.get(), speaker.get(), server ? server->Root() : options.web);
    LuaMgr::Instance().Shutdown();
    EngineLoop::Quit();

    const int errors = ErrorLines();
    std::printf("The game has %s after %d frames, with %d error lines.\n",
                sInterrupted ? "been stopped" : "quit", EngineTime::FrameCount(), errors);
    if (errors) return kFailed;
    return sInterrupted ? kInterrupted : kDone;
}

} // namespace
} // namespace Orvan

int main(int argc, char** argv) {
    using namespace Orvan;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        if (std::find(argv + 1, argv + argc, std::string_view("--help")) != argv + argc) {
            std::fputs(kHelp, stdout);
            return kDone;
        }
        return Run(ReadOptions(argc, argv));
    } catch (const FormatError& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return kWrongUsage;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return kFailed;
    }
}
