#pragma once

#include "core/SBehaviour.h"
#include "io/assets/Resource.h"

namespace Orvan {

// Shows one child of its object for each piece of data. Missing ones are made, one a frame; nothing is
// destroyed when there is less to show. Children that the object already has are the first items, and the
// template when there is no other.
class ReloadChildCompoent : public SBehaviour {
    ORVAN_TYPE(ReloadChildCompoent, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    using OnInitItem = std::function<void(SceneObject* go, int index)>; // once for each child
    using OnFillItem = std::function<void(SceneObject* go, int index)>; // whenever the data is applied
    using OnComplete = std::function<void()>;                           // all are there and filled

    bool IsSync = false; // all missing children at once

    // The list of the parent, made on first use. It takes its template from a path, or from `temp` when that
    // is empty. A list that is known already stays as it is; scripts replace its functions and path.
    static ReloadChildCompoent& Get(SceneObject& parent, OnInitItem onCreate, OnFillItem onFill,
                                    const std::string& path, SceneObject* temp, OnComplete onComplete);
    static ReloadChildCompoent& Get(SceneObject& parent, const ScriptFunction& onCreate,
                                    const ScriptFunction& onFill, const std::string& path, SceneObject* temp,
                                    const ScriptFunction& onComplete);

    // A path that is not loaded yet is logged, and loaded when children are missing.
    void Init(const std::string& path, OnInitItem init, OnFillItem fill, OnComplete complete);
    void Init(SceneObject* prefab, OnInitItem init, OnFillItem fill, OnComplete complete);
    SceneObject* Prefab(); // null when there is none yet
    void SetPrefab(SceneObject* prefab) { _prefab = prefab; }
    void SetCount(int count); // applied as soon as the object is shown
    void UnLoad();            // its children go to the pool that all views share
    void callCompelete() const;

protected:
    void InitMono() override;
    void DestroyMono() override;
    void OnObjectEnabled() override;
    void OnEnd() override { SetResource(nullptr); }

private:
    friend class AllReloadChildComponent;

    void SetCalls(OnInitItem init, OnFillItem fill, OnComplete complete);
    void SetResource(Resource* resource); // holds it in place of the former one
    void Load();
    void OnLoad(Resource* resource, const Value& data);
    void CreateOne(bool isPooled);
    Routine createChildInColoutine();
    void Finish();
    int Size() const { return static_cast<int>(childs.size()); }

    std::vector<Ref<SceneObject>> childs; // by the index of their data
    int count = 0;
    int resChildCountByPrefab = 0; // first children that `onIniteItem` has not seen
    OnInitItem onIniteItem;
    OnFillItem onFillItem;
    OnComplete onComplete;
    Kept<Resource> res;
    std::string path;
    bool isInied = false;
    bool lastSetCountInUnVisible = false;
    bool mIsKnown = false;
    Ref<SceneObject> _prefab;
    RoutineHandle mCoroutine;
};

// Finds the child lists that callers have asked for, by their parents.
class AllReloadChildComponent {
public:
    static ReloadChildCompoent* GetComponent(const SceneObject& go); // null when there is none
    static bool ContainsKey(const SceneObject& go) { return GetComponent(go) != nullptr; }
    static void SetComponnet(ReloadChildCompoent& com) { com.mIsKnown = true; }
    static void RemoveComponent(const SceneObject& go); // ends it at once, known or not
};

} // namespace Orvan
