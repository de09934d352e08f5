/*
 * Loads a table once, either on the spot through `Load` or in steps over two threads.
 * `LoadByThread` queues `MainHandler`, which reads the text into `mJson` and queues `Handler` to
 * build from it; `Load` may cut in between and use that text. `mLock` covers reading and building,
 * `mIsLoaded` is set when a build begins and `mIsReady` when it has ended without a throw.
 */
#include "data/GameConfig.h"

#include "base/Json.h"
#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/log/Logger.h"
#include "io/assets/GameMgr.h"

namespace Orvan::Config {

ORVAN_DEFINE_AS(IGameConfig, "Orvan.Config.IGameConfig")

void IGameConfig::Load() {
    // Pairs with the release in `Build`: who sees true also sees all that the building thread
    // wrote.
    if (mIsReady.load(std::memory_order_acquire)) return; // every look-up of a row comes here
    std::lock_guard guard(mLock);
    // The mutex is recursive, so a look-up made by the building thread itself gets here and
    // returns instead of starting a second build.
    if (mIsLoaded) return;
    Build(mJson ? std::exchange(mJson, {}) : Getjson(ConfigName));
}

void IGameConfig::Build(const std::optional<std::string>& json) {
    LoadObject(json ? std::string_view(*json) : std::string_view());
    mIsReady.store(true, std::memory_order_release);
}

void IGameConfig::LoadObject(std::string_view json) {
    mIsLoaded = true;
    try {
        data = Json::Deserialize(json);
    } catch (const std::exception& failure) {
        throw FormatError(ConfigName + ": " + failure.what());
    }
}

bool IGameConfig::IsLoaded() const {
    // While another thread builds, the lock isn't free and the answer is no, though `mIsLoaded` is
    // already set.
    const std::unique_lock guard(mLock, std::try_to_lock);
    return guard && mIsLoaded;
}

void IGameConfig::LoadByThread() {
    if (IsLoaded()) return;
    Gamer::Get<CompThreadQueue>()->AddMainQueue(
        {}, [this](const Value&) { MainHandler(); }, eQueueType::Backstage);
}

void IGameConfig::MainHandler() {
    {
        // Tries instead of waiting, so the main thread isn't held up by a build.
        const std::unique_lock guard(mLock, std::try_to_lock);
        if (!guard || mIsLoaded || mJson) return; // the worker has it already, or nobody needs it
        mJson = Getjson(ConfigName);
    }
    // Queued after the lock is released, so the worker needn't wait for it. A file that couldn't
    // be read is queued too, and `Build` then passes on a text without data.
    Gamer::Get<CompThreadQueue>()->AddThreadQueue({}, [this](const Value&) { Handler(); });
}

void IGameConfig::Handler() {
    std::lock_guard guard(mLock);
    // Asked again, because `Load` may have built the table since this was queued.
    if (!mIsLoaded) Build(std::exchange(mJson, {}));
}

void IGameConfig::LoadAsync() {
    GameMgr::Loader().LoadAsyncAsset(
        GetFile(ConfigName), [this](Resource* res, const Value& extra) { OnCallback(res, extra); }, {});
}

void IGameConfig::OnCallback(Resource*, const Value&) {
    Load(); // finds the text in the resource, which lasts until this returns
}

std::string IGameConfig::GetFile(const std::string& fileName) {
    return JsonPath + fileName + ".txt";
}

std::optional<std::string> IGameConfig::Getjson(const std::string& fileName) {
    const std::string path = GetFile(fileName);
    try {
        if (std::optional<std::string> text = GameMgr::Loader().LoadText(path)) return text;
        Logger::LogError("can't find file " + path + ", it has no text");
    } catch (const std::exception& error) {
        Logger::LogError("can't find file " + path + ", " + error.what());
    }
    return {};
}

} // namespace Orvan::Config
