#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <string>

#include "base/Value.h"

namespace Orvan {
class Resource;
}

namespace Orvan::Config {

// A configuration table: loaded once from its text file, then looked up until the process ends. While the
// worker thread builds it, nobody else sees it.
class IGameConfig : public Typed {
    ORVAN_TYPE(IGameConfig, Typed)

public:
    static inline const std::string JsonPath = "Config/";

    const std::string ConfigName; // its file below that folder, without extension
    explicit IGameConfig(std::string name) : ConfigName(std::move(name)) {}
    IGameConfig(const IGameConfig&) = delete;
    IGameConfig& operator=(const IGameConfig&) = delete;

    // Loads the table unless that has been done; waits when the worker is at it. Tables of rows report a
    // missing or bad file, others may throw: the table then counts as loaded, with what was read before the
    // fault.
    virtual void Load();
    // Fills the table from a text; one without data stands for a missing file. Throws for a bad one.
    virtual void LoadObject(std::string_view json);

    bool IsLoaded() const; // and complete

    // For tables of the registry, which last. `LoadByThread` lets the main thread read the file in a later
    // frame and the worker thread build the table then, `LoadAsync` loads it as soon as its file has arrived.
    void LoadByThread();
    void LoadAsync();
    const Value& GetData() const { return data; }
    void Clear() { data = {}; }
    static std::string GetFile(const std::string& fileName);
    // The file's text; nothing, and a line in the log, when it cannot be read.
    static std::optional<std::string> Getjson(const std::string& fileName);

protected:
    Value data; // the text as a tree, only during a load
    mutable std::recursive_mutex mLock;
    std::atomic<bool> mIsLoaded = false; // or being loaded
    std::atomic<bool> mIsReady = false;  // whole: it can be read without the lock

private:
    void Build(const std::optional<std::string>& json);
    void MainHandler();
    void Handler();
    void OnCallback(Resource* res, const Value& data);

    std::optional<std::string> mJson; // read, not yet built
};

} // namespace Orvan::Config
