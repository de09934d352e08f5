#pragma once

#include <set>
#include <unordered_map>

#include "core/modules/EventKeys.h"
#include "io/assets/Resource.h"
#include "ui/binder/UIComponentContainer.h"
#include "ui/binder/ViewBackground.h"
#include "ui/binder/WidgetKind.h"

namespace Orvan {

class Animator;
class CheckInsideItem;
class ComLuaResLoader;
class ContentSizeFitter;
class DragItem;
class LayoutElement;
class OrvanEventTrigger;
class Slider;
class TweenAnimation;

// A widget by its name, or by the name's hash.
struct WidgetKey {
    int hash;
    std::string_view name; // for error texts, when it was given

    WidgetKey(int nameHash) : hash(nameHash) {}
    WidgetKey(std::string_view given) : hash(EventHash(given)), name(given) {}
    WidgetKey(const std::string& given) : WidgetKey(std::string_view(given)) {}
    WidgetKey(const char* given) : WidgetKey(std::string_view(given)) {}
};

// Binds the objects of one view to the script table that drives it. The view declares the names of its
// widgets; after `LoadWidget` each one is addressed by its kind and the hash of its name, which the table has
// as name + "_hash". A widget that is missing, or of another class than an operation needs, throws; what an
// object need not have may be missing. Owns what it takes on for the view until `Dispose`.
//
// What views do with their widgets stands beside this class: `ViewEvents`, `ViewWidgets` and `ViewImages`,
// and in ui/widgets `ViewLists`, `ViewChildren`, `ViewTexts` and `ViewMotion`. Scripts see all of it as
// members of the loader; script/bindings/ names them.
class ComViewLoader : public Shared, public std::enable_shared_from_this<ComViewLoader> {
    ORVAN_TYPE(ComViewLoader, Shared)

public:
    using Widgets = SlotMap<int, Ref<Component>>; // by the hash of the name

    explicit ComViewLoader(SceneObject* owner, const ScriptTable& table = {});
    ~ComViewLoader() override;

    void AddNames(const std::string& name, int kind);
    void LoadWidget();
    void Dispose();
    bool IsDestroyed() const { return _isDestroyed; }
    int GetHash(const std::string& name) const; // logs that the call should have a hash
    static int GetHashNoLog(std::string_view name) { return EventHash(name); }
    static int GetHashForScript(std::string_view name); // error texts will know the name

    // Look-ups. "Try" and `GetWidget` give null, the others throw `KeyNotFound`.
    Component* TryGetComp(int kind, int hash) const;
    Component* GetWidget(int kind, int hash) const { return TryGetComp(kind, hash); }
    template <class T> T* GetWidget(int kind, int hash) const { return As<T>(TryGetComp(kind, hash)); }
    Component* GetComp(int kind, const WidgetKey& widget) const;
    template <class T> T* GetComp(int kind, int hash) const { return GetComp(kind, hash)->GetComponent<T>(); }
    template <class T> T& Need(int kind, const WidgetKey& widget) const { // the widget itself
        return Cast<T>(*GetComp(kind, widget));
    }
    const Widgets& GetComps(int kind) const { return At(dicWidgets, kind); }
    const Widgets& GetWidgetDictionary(int kind) const { return GetComps(kind); }
    static const std::vector<WidgetKind>& GetDicE2T() { return WidgetKind::All(); }
    SceneObject* FindObject(int kind, int hash) const; // logs that it has gone, and gives null
    SceneObject* GetGO(int kind, int hash) const { return &GetComp(kind, hash)->GetSceneObject(); }
    Transform* GetTS(int kind, int hash) const { return &GetComp(kind, hash)->GetTransform(); }
    Transform* GetRect(int kind, int hash) const { return GetTS(kind, hash); }
    Behaviour* GetBehaviour(int kind, int hash, const std::string& typeName) const;
    LayoutElement* GetElem(int kind, int hash);
    ContentSizeFitter* GetFitter(int kind, int hash) const;
    TweenAnimation* GetTween(int kind, int hash);      // throws when there is none
    OrvanEventTrigger* GetTrigger(int kind, int hash); // these three are added when missing
    DragItem* GetDragItem(int kind, int hash);
    CheckInsideItem* GetDropItem(int kind, int hash);
    Slider* GetSlider(int hash) const;
    SceneObject* GetCompChild(int kind, int hash, int index) const; // null when it is missing
    Component* GetChildComp(int kind, int hash, int index, const std::string& typeName) const;
    int GetCompChildCount(int kind, int hash) const;

    // The view's root
    Transform* OwnerRect() const;
    LayoutElement* OwnerLayout() const;
    Animator* OwnerAnimator() const { return _animator.get(); } // null when it had none at the start
    void SetActive(bool on);
    bool GetActiveInHierarchy(const SceneObject& object) const { return object.ActiveInHierarchy(); }

    // What it owns
    struct HeldTexture {
        int request = 0; // the latest one
        Kept<Resource> resource;
    };
    ViewBackground background;
    UIComponentContainer parts;
    const std::shared_ptr<ComLuaResLoader> resources;
    SlotMap<int, HeldTexture> textures; // of raw images

    // A script function that listeners share, so that `Dispose` frees it for all of them.
    using CallbackPtr = std::shared_ptr<ScriptCallback>;
    CallbackPtr _addFunc(const ScriptFunction& fn, const Component* target = nullptr); // logs a missing one
    CallbackPtr FindFunc(const ScriptFunction& fn) const;                              // null: not added yet
    // For the items of a list: a failure is reported and doesn't stop the others. Empty without a function,
    // which is logged.
    template <class... Args> std::function<void(Args...)> ForItems(const ScriptFunction& fn) {
        const CallbackPtr call = _addFunc(fn);
        if (!fn) return nullptr;
        return [call](Args... args) {
            try {
                (*call)(args...);
            } catch (const std::exception& failure) {
                ReportFailure(failure);
            }
        };
    }
    // The same where the function may be missing.
    template <class... Args> std::function<void(Args...)> ForItemsIfAny(const ScriptFunction& fn) {
        return fn ? ForItems<Args...>(fn) : nullptr;
    }

private:
    static void ReportFailure(const std::exception& failure);
    void AddCompInDic(int kind, const std::string& name, Component* component);
    std::string NameOf(const WidgetKey& widget) const; // its hash when nobody has declared it
    template <class T> T* GetOrAdd(SlotMap<int, Ref<T>>& cache, int kind, int hash);
    const Ref<Component>* FindWidget(int kind, int hash) const; // null when the binder holds none
    std::string ClassName() const;                              // of the script table

    std::unordered_map<std::string, std::set<int>> dicNameList; // the kinds under which each name is declared
    std::vector<Widgets> dicWidgets;                            // by their kinds
    SlotMap<int, Ref<TweenAnimation>> _dicTween;
    SlotMap<int, Ref<LayoutElement>> _dic4layout;
    SlotMap<int, Ref<OrvanEventTrigger>> _dic4Trigger;
    SlotMap<int, Ref<DragItem>> _dic4DragItem;
    SlotMap<int, Ref<CheckInsideItem>> _dic4DropItem;
    Ref<SceneObject> _owner;
    Ref<Animator> _animator;
    ScriptTable mTable;
    std::vector<CallbackPtr> _listAllFunc;
    bool _isDestroyed = false;
};

} // namespace Orvan
