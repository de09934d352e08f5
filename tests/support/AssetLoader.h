/*
 * Replaces the resource loader with a map of assets that the test fills by path. An asynchronous
 * request becomes a closure in a queue. It is answered at once, or, while `isSlow` is set, waits
 * until the test lets it through with Arrive or drops it with Fail.
 */
#pragma once

#include <deque>

#include "base/Json.h"
#include "engine/assets/Template.h"
#include "support/FakeLoader.h"

namespace Orvan {

// Has the given assets, and hands them out at once or when the test says so.
class AssetLoader : public FakeLoader {
public:
    class Asset : public FakeResource {
        ORVAN_LOCAL_TYPE(Asset, FakeResource, "Test.Asset")

    public:
        Asset(const std::string& path, EngineObject* object) : FakeResource(path) { mObj = object; }

    protected:
        std::vector<Ref<Sprite>> LoadAllSprites() override {
            Sprite* sprite = New<Sprite>();
            sprite->name = "sword";
            return {sprite};
        }
    };

    // Looked at when a request comes in; those already waiting stay in the queue when it changes.
    bool isSlow = false;
    SlotMap<std::string, Ref<Resource>> assets;

    Resource& Add(const std::string& path, EngineObject* object) {
        return *assets.Set(path, New<Asset>(path, object));
    }

    // A template by its JSON text, see `ReadTemplate`. It refers to no other assets.
    Resource& AddTemplate(const std::string& path, const std::string& tree) {
        struct Nothing : AssetSource {
            EngineObject* FindAsset(const std::string&) override { return nullptr; }
            Sprite* FindSprite(const std::string&, std::string_view) override { return nullptr; }
            std::optional<Bytes> ReadFile(const std::string&) override { return {}; }
        } nothing;
        return Add(path, ReadTemplate(Json::Deserialize(tree), nothing));
    }

    std::size_t Waiting() const { return mWaiting.size(); }

    void Arrive() { // the oldest request
        // Taken out before it runs, because the handler may make requests of its own and change
        // the queue. The queue must not be empty.
        const auto request = mWaiting.front();
        mWaiting.pop_front();
        request();
    }

    void Fail() { mWaiting.pop_front(); } // the oldest request; it calls nobody

    Resource* Load(const std::string& path) override { return assets.GetOr(path, nullptr).get(); }

    void LoadAsyncAsset(const std::string& path, LoadHandler handler, const Value& data) override {
        // The path is looked up on arrival, so an asset added while the request waits is still
        // found. An unknown path gives null.
        mWaiting.push_back([=, this] { handler(Load(path), data); });
        if (!isSlow) Arrive();
    }

    void LoadAsyncAssetsByList(const std::vector<std::string>& paths, LoadHandlers handler,
                               const Value& data) override {
        mWaiting.push_back([=, this] {
            ResourceList list;
            // Keeps the order of the paths, with null in the place of an unknown one.
            for (const std::string& path : paths)
                list.push_back(Load(path));
            handler(list, data);
        });
        if (!isSlow) Arrive();
    }

private:
    std::deque<std::function<void()>> mWaiting;
};

} // namespace Orvan
