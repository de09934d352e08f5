/*
 * Constructing this in-memory loader puts it in the global slot; text requests are then answered
 * from a map that the test fills and noted in a list that it can check. Requests for other
 * resources yield nothing, and their handlers are not called.
 */
#pragma once

#include "io/IResourceLoader.h"

namespace Orvan {

// Serves texts from memory in place of the framework's loader, as long as it lives.
class TextLoader : public IResourceLoader {
public:
    TextLoader() { Manager::ResourceLoader = this; }

    // Leaves null in the slot rather than whatever was there before, so the lives of two such
    // loaders must not overlap.
    ~TextLoader() override { Manager::ResourceLoader = nullptr; }

    std::map<std::string, std::string> texts; // by path
    std::vector<std::string> reads;           // paths asked for

    std::optional<std::string> LoadText(const std::string& path) override {
        reads.push_back(path);
        const auto text = texts.find(path);
        return text == texts.end() ? std::nullopt : std::optional(text->second);
    }

    Resource* Load(const std::string&) override { return nullptr; }

    void LoadAsyncAsset(const std::string&, LoadHandler, const Value&) override {}

    void LoadAsyncAssetByFileType(const std::string&, std::int16_t, LoadHandler, const Value&) override {}

    void LoadAsyncAssetsByArray(const std::vector<std::string>&, LoadHandlers, const Value&) override {}

    void LoadAsyncAssetsByList(const std::vector<std::string>&, LoadHandlers, const Value&) override {}

    std::optional<Bytes> LoadBytes(const std::string&) override { return {}; }

    void Clear() override {}

    void ReleaseScene(const std::string&) override {}
};

} // namespace Orvan
