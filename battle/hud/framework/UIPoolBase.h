#pragma once

#include "base/Enum.h"
#include "io/assets/Resource.h"
#include "ui/binder/UIComWithLoaderBase.h"

namespace Orvan {

// New; its assets are on their way; it shows its records; parked in its pool; ended.
ORVAN_ENUM(UIItemState, OnCreate, Creating, Created, Remove, Destroyed)

// Something that comes and goes in numbers over a battle: a text, a tip, a range. It stands on a scene object
// of its own, loads its templates once, and is parked in a pool whenever its showing ends; one whose template
// can't be loaded ends after a second, and tries again when it is lent the next time. This is the part
// that does not depend on what it shows; kinds derive from `UIPoolableBase` or `UIPoolableUpdateBase`.
class UIPoolBase : public UIBase, public IPoolableObject {
    ORVAN_TYPE(UIPoolBase, UIBase)

public:
    std::string PoolName; // set by `UIPoolableFactory::Get`

    bool IsCreated() const { return _state == UIItemState::Created; }
    bool IsShown() const { return _state < UIItemState::Remove; } // from `Get` until it is given back
    int UseNumber() const { return mUseNumber; }                  // of this showing; no other has it

    virtual void Dispose(); // gives the item back; nothing when that has happened

    // Runs once; what has not run when the showing ends never does.
    int AddTime(float time, TimeHandler handler, Value data = {});
    int AddFrame(int frame, TimeHandler handler, Value data = {});
    void ClearTimer() { _timer.Clear(); }
    void EndAfter(float seconds); // of this showing

    void ResetPoolable(const Value&) override;
    void Remove() override;
    void Delete() override;
    std::string GetPoolType() const override; // throws without a pool name

protected:
    void DestroyMono() override;

    virtual std::string MainAsset() const = 0;
    virtual std::vector<std::string> OtherAssets() const { return {}; }
    virtual bool IsUI() const = 0;                    // laid out by rectangles
    virtual Vec3 InitPos() const { return {}; }       // of the body
    virtual void InitBody() = 0;                      // once, when `_goMain` is there
    virtual void Reset() {}                           // a showing begins: the place to start its timers
    virtual void OnRefresh() = 0;                     // shows the present record
    virtual bool IsVaildData() const { return true; } // there is one

    void Refresh() {
        if (IsVaildData()) OnRefresh();
    }
    void ShowRecord(); // now, or when the assets have arrived

    Transform& Main() const { return _goMain->GetTransform(); }

    Ref<SceneObject> _goMain; // the copy of the main template, below the item's own object

private:
    void InitRes();
    void OnLoaded(const ResourceList& list);
    void OnLoadEnd();
    void GiveUp(const Value& useNumber);
    void End(const Value& useNumber);

    UIItemState _state = UIItemState::OnCreate;
    bool mIsLoading = false;
    static inline int sLastUse = 0;
    int mUseNumber = ++sLastUse;
    ComTimer _timer;
    std::vector<Kept<Resource>> _listRes;
};

} // namespace Orvan
