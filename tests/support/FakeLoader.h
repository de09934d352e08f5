/*
 * Takes the place of asset loading in tests. The base loader registers itself globally and finds
 * nothing, TextLoader answers from a map and notes what was asked, and FakeResource is an asset
 * that counts as finished from the start. Only one loader may live at a time: a later one replaces
 * the earlier, and whichever ends first leaves no loader at all.
 */
#pragma once

#include "io/assets/IResourceLoader.h"

namespace Orvan {

// The framework's loader as long as it lives. It finds nothing; tests override what they need.
class FakeLoader : public IResourceLoader {
public:
    FakeLoader() { Manager::ResourceLoader = this; }
    ~FakeLoader() override { Manager::ResourceLoader = nullptr; }
    Resource* Load(const std::string&) override { return nullptr; }
    // The handler is dropped without a call, so code that waits for it goes on waiting unless a
    // test overrides this.
    void LoadAsyncAsset(const std::string&, LoadHandler, const Value&) override {}
    void LoadAsyncAssetByFileType(const std::string&, std::int16_t, LoadHandler, const Value&) override {}
    std::optional<std::string> LoadText(const std::string&) override { return {}; }
    void LoadAsyncAssetsByArray(const std::vector<std::string>&, LoadHandlers, const Value&) override {}
    void LoadAsyncAssetsByList(const std::vector<std::string>&, LoadHandlers, const Value&) override {}
    std::optional<Bytes> LoadBytes(const std::string&) override { return {}; }
    void Clear() override {}
    void ReleaseScene(const std::string&) override {}
};

// Serves texts from memory.
class TextLoader : public FakeLoader {
public:
    std::map<std::string, std::string> texts; // by path
    std::vector<std::string> reads;           // paths asked for

    std::optional<std::string> LoadText(const std::string& path) override {
        // Noted before the search, so missing paths and repeated requests are in the list too.
        reads.push_back(path);
        const auto text = texts.find(path);
        return text == texts.end() ? std::nullopt : std::optional(text->second);
    }
};

// An asset without content, always loaded.
class FakeResource : public Resource {
    ORVAN_LOCAL_TYPE(FakeResource, Resource, "Test.FakeResource")

public:
    explicit FakeResource(std::string path = "fake") { SetPath(std::move(path)); }
    void LoadAsync() override {}
    void LoadSync() override {}
    bool IsFinishByAsync() override { return true; }
    void UnLoadAsset() override {}
    std::string GetPoolType() const override { return "fake"; }

protected:
    std::vector<Ref<Sprite>> LoadAllSprites() override { return {}; }
};

} // namespace Orvan
