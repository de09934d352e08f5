/*
 * Holds what the kinds of resource share: the queue of waiting callbacks, typed views of the
 * loaded object, the sprite lookup and the reset for the pool. Callbacks join through AddCallback,
 * and OnCallBack or DropCallbacks empties the queue and gives the records back to their pool. The
 * last release goes to the one static handler OnZeroRefAsset, which has to be set before then.
 */
#include "io/assets/Resource.h"

#include "base/Text.h"
#include "core/log/Guard.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilFile.h"
#include "engine/Scenes.h"

namespace Orvan {

ORVAN_DEFINE(ResourceCallback)
ORVAN_DEFINE(Resource)

ResourceCallback* ResourceCallback::Create(LoadHandler callback, const Value& data) {
    static constexpr const char* kPool = "PoolResourceCallback";
    // A static initialiser runs once, so the capacity is set before the first record is taken and
    // not again.
    [[maybe_unused]] static const bool isReady = [] {
        ObjectPoolMgr::Instance().SetCapacity(kPool, 50);
        return true;
    }();
    auto* record = ObjectPoolMgr::Instance().GetObject<ResourceCallback>(kPool);
    record->Callback = std::move(callback);
    record->data = data;
    return record;
}

void ResourceCallback::Recover(ResourceCallback* record) {
    ObjectPoolMgr::Instance().DisposeObject(record);
}

void ResourceCallback::Remove() {
    Callback = {};
    data = {};
}

SceneObject* Resource::Prefab() {
    return As<SceneObject>(Obj());
}

void Resource::AddCallback(LoadHandler callback, const Value& data) {
    mCallbacks.push_back(ResourceCallback::Create(std::move(callback), data));
}

// The queue is exchanged for an empty one before the first call. A callback added meanwhile waits
// for the next round, and Remove can clear the member without disturbing this loop.
void Resource::OnCallBack() {
    // A callback that releases too much sends this resource back to its pool.
    for (const Ref<ResourceCallback>& record : std::exchange(mCallbacks, {})) {
        RunGuarded([&] { record->Callback(this, record->data); });
        ResourceCallback::Recover(record.get());
    }
}

void Resource::DropCallbacks() {
    for (const Ref<ResourceCallback>& record : std::exchange(mCallbacks, {}))
        ResourceCallback::Recover(record.get());
}

std::optional<Bytes> Resource::GetBytes() {
    const auto* text = As<TextAsset>(Obj());
    return text ? std::optional(text->GetBytes()) : std::nullopt;
}

std::optional<std::string> Resource::GetTxt() {
    const auto* text = As<TextAsset>(Obj());
    return text ? std::optional(text->Text()) : std::nullopt;
}

void Resource::LoadSprites() {
    // An empty list counts as loaded too, so nothing is fetched again until Remove resets the
    // optional.
    if (!mSprites) mSprites = LoadAllSprites();
}

Sprite* Resource::GetSprite(const std::string& spriteName) {
    LoadSprites();
    // Found sprites are kept by name and skip the scan next time. A missing name is not kept, so
    // asking again scans and logs again.
    if (const Ref<Sprite>* known = mKeyToSprite.Find(spriteName)) return known->get();
    for (const Ref<Sprite>& sprite : *mSprites) {
        if (sprite && sprite->name == spriteName) return mKeyToSprite.Set(spriteName, sprite).get();
    }
    Logger::LogError("sprite error name " + spriteName);
    return nullptr;
}

std::string Resource::GetAbSceneName() const {
    return UtilFile::GetFileNameWithoutExtention(mPath);
}

void Resource::SetActiveScene() {
    Scenes::SetActive(GetAbSceneName());
}

// Drops the first character of the folder name, which must not be empty: "/Data/" and
// "Maps/Town.vexel" give "Data/Maps/Town".
std::string Resource::GetResourceSceneName() const {
    return VexelFunction::GetResourceFolderName().substr(1) + Replace(mPath, ".vexel", "");
}

std::string Resource::GetResPath(const std::string& path) const {
    if (mAssetType == static_cast<int>(ResourceStorageType::PersistentDataPath_StreamingAsset)) {
        return path + ".vexel3d";
    }
    return Replace(path, UtilFile::GetFileExtention(path), "");
}

void Resource::ResetPoolable(const Value&) {
    // Sets mNewRefCount back to 1, so a reused resource counts as held until its first Retain.
    Init();
    mAssetUsedState = kInUse;
}

// The path stays until SetPath replaces it, and the counts stay until ResetPoolable.
void Resource::Remove() {
    mIsLoad = false;
    mObj = nullptr;
    mCallbacks.clear();
    mSprites.reset();
    mKeyToSprite.Clear();
    mFileType = kAssetFile;
    mAssetType = 0;
    mAssetUsedState = kPooled;
    AssetState = kCreated;
    AssetLevel = 1;
}

void Resource::LogError() {
    Logger::LogError("error ref " + ToText(mRefCount) + ", path:" + mPath);
}

void Resource::OnZeroRef() {
    if (OnZeroRefAsset) {
        RunGuarded([&] { OnZeroRefAsset(this); });
    } else {
        Logger::LogError("OnZeroRefAsset is null");
    }
}

} // namespace Orvan
