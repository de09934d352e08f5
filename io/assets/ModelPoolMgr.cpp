/*
 * Lends out model instances: an idle one from the pool if there is one, else a new clone of the
 * loaded original. Each clone carries a component that ties it to its asset, and UnLoad relies on
 * that component to put the instance back. While a model is being loaded, a lock shared by all
 * requests for its path is held. Pools can be filled ahead of use, one request per frame.
 */
#include "io/assets/ModelPoolMgr.h"

#include "core/SEntity.h"
#include "core/SceneRoot.h"
#include "core/log/Guard.h"
#include "core/util/LoadLock.h"
#include "core/util/UtilClick.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(ModelPoolMgr)

namespace {

// All requests for a model share one: for a missing model the player waits once, not with each monster.
std::shared_ptr<LoadLock> LockFor(const std::string& path) {
    // Weak, so that the table itself keeps no lock alive: it ends with the last request for its
    // path, and a later request makes a new one.
    static std::unordered_map<std::string, std::weak_ptr<LoadLock>> locks;
    std::weak_ptr<LoadLock>& known = locks[path];
    std::shared_ptr<LoadLock> lock = known.lock();
    if (!lock) {
        // Three requests for one path at the same time share this lock and so count once in
        // LoadModel, not three times.
        lock = std::make_shared<LoadLock>([](bool isLocked) { UtilClick::LoadModel += isLocked ? 1 : -1; });
        known = lock;
    }
    return lock;
}

// Ends with the request, however that happens.
struct ModelRequest {
    std::shared_ptr<LoadLock> lock;
    std::function<void()> onMissing; // unless the model comes

    explicit ModelRequest(const std::string& path) : lock(LockFor(path)) {}

    ModelRequest(const ModelRequest&) = delete;

    ~ModelRequest() {
        // Given up first, so that onMissing runs when this request no longer holds the lock.
        lock.reset();
        if (onMissing) RunGuarded(onMissing);
    }
};

SceneObject* Own(SceneObject* instance, Resource* resource, Orvan::ResourceRefType type) {
    // UnLoad finds the asset through this component; an instance without it is destroyed instead
    // of pooled.
    auto* owner = instance->AddComponent<ResourceRef>();
    owner->ResourceRefType = type;
    owner->SetRes(resource);
    return instance;
}

} // namespace

void ModelPoolMgr::LoadWithInitPos(const std::string& path, const Vec3& initPos, Orvan::ResourceRefType type,
                                   const GoCallBack& callback, const OnCheckDirty& callCheck,
                                   const std::function<void()>& onMissing) {
    if (callCheck && !callCheck()) return;
    if (ResourceRef* idle = pools->LoadItem<ResourceRef>(path)) {
        idle->ResourceRefType = type;
        // Placed while still inactive, so that it doesn't show up where it was last used.
        idle->GetTransform().SetPosition(initPos);
        idle->GetSceneObject().SetActive(true);
        return callback(&idle->GetSceneObject(), idle->GetRes());
    }
    auto request = std::make_shared<ModelRequest>(path);
    request->onMissing = [=] {
        if (onMissing && (!callCheck || callCheck())) onMissing();
    };
    // The request belongs to this callback alone. If the callback is dropped without being called,
    // the request ends with it, which frees the lock and reports the model as missing.
    auto arrived = [=, request = std::move(request)](Resource* resource, const Value&) mutable {
        // Moved into a local, so the request ends when this call returns, however long the
        // callback object itself is kept.
        auto ending = std::exchange(request, nullptr);
        const SceneObject* original = resource ? resource->Prefab() : nullptr;
        // Asked again, because the caller's wish may have lapsed during the load. On this return
        // onMissing is still set, but it asks callCheck too before it reports anything.
        if (callCheck && !callCheck()) return;
        if (!original) return Logger::LogError("there is no model " + path);
        // The model is there: the report is cancelled before the request ends, and the lock is
        // gone before the caller's callback runs.
        ending->onMissing = nullptr;
        ending.reset();
        Transform& parent = SceneRoot::Instance().GetRoot(RootTag::Entity)->GetTransform();
        SceneObject* instance = UtilVexel::CloneWithInitPosAndParent(original, &parent, initPos, path);
        callback(Own(instance, resource, type), resource);
    };
    GameMgr::Loader().LoadAsyncAsset(path, std::move(arrived), {});
}

// Starts no load: null unless an instance lies idle or the asset is loaded already.
SceneObject* ModelPoolMgr::LoadSync(const std::string& path, Orvan::ResourceRefType type) {
    if (ResourceRef* idle = pools->LoadItem<ResourceRef>(path)) return &idle->GetSceneObject();
    Resource* resource = GameMgr::Loader().Load(path);
    const SceneObject* original = resource ? resource->Prefab() : nullptr;
    return original ? Own(UtilGameObject::Clone(original, path), resource, type) : nullptr;
}

void ModelPoolMgr::UnLoad(SceneObject* go) {
    if (!go || !go->IsAlive()) return Logger::LogError("model pool mgr unload error go is null");
    ResourceRef* owner = go->GetComponent<ResourceRef>();
    if (!owner || owner->State != ResourceRefState::Load || !owner->GetRes()) {
        const std::string state = owner ? std::to_string(static_cast<int>(owner->State)) : "none";
        const std::string path = owner && owner->GetRes() ? owner->GetRes()->Path() : "";
        Logger::LogError("resource error " + go->name + state + " " + path);
        // One that lies in the pool already is lent again later.
        if (!owner || owner->State != ResourceRefState::Remove) EngineObject::Destroy(go);
        return;
    }
    go->SetActive(false);
    SceneRoot::Instance().AddTo(RootTag::Pool, go);
    // LoadWithInitPos sets just the position of a reused instance, so the rotation has to be reset
    // here.
    go->GetTransform().SetLocalEuler({0, 0, 0});
    // Comes last, since the instance can be lent again from here on.
    pools->UnLoadItem(owner);
}

void ModelPoolMgr::InitWithTimer(const std::string& path, int totalCount, const ScriptFunction& callback) {
    if (totalCount <= 0) {
        callback();
        return;
    }
    struct Warming {
        int timer = 0, asked = 0;
        std::vector<Ref<SceneObject>> instances; // kept until all are asked for, so that each is a new one
    };

    // Shared, because the timer and late arrivals use it after this function has returned.
    const auto state = std::make_shared<Warming>();
    const auto arrive = [=, this](SceneObject* go, Resource*) {
        // Once all are asked for, an arrival goes straight to the pool. With a total of 3, this
        // holds for the third one even if it arrives within its own request.
        if (state->asked == totalCount) return UnLoad(go);
        state->instances.push_back(go);
    };
    state->timer = Gamer::Get<CompTimer>()->EveryFrame(1, [=, this](const Value&) {
        if (state->asked == totalCount) return; // the timer ends with the next tick
        // Raised before the request below, which may call arrive at once and compares against this
        // count.
        const bool isLast = ++state->asked == totalCount;
        if (isLast) Gamer::Get<CompTimer>()->RemoveFrame(state->timer);
        Load(path, ResourceRefType::Lua, arrive);
        if (!isLast) return;
        for (const Ref<SceneObject>& instance : std::exchange(state->instances, {}))
            if (instance) UnLoad(instance.get());
        callback(); // doesn't wait for an asset that may be missing
    });
}

} // namespace Orvan
