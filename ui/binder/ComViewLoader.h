#pragma once

#include <bitset>
#include <unordered_map>

#include "base/Queue.h"
#include "core/modules/EventKeys.h"
#include "engine/scene/Tween.h"
#include "engine/ui/PointerData.h"
#include "io/assets/Resource.h"
#include "ui/binder/WidgetKind.h"

namespace Orvan {

class Animator;
class ButtonEx;
class CheckInsideItem;
class ComLuaResLoader;
class ContentSizeFitter;
class DragItem;
class Image;
class LayoutElement;
class LongPressButton;
class OrvanEventTrigger;
class Slider;
class Text;
class Toggle;
class TweenAnimation;
class UIComponentContainer;
class ZindleScrollerControllerLua;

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
    const Widgets& GetComps(int kind) const { return At(dicWidgets, kind); }
    const Widgets& GetWidgetDictionary(int kind) const { return GetComps(kind); }
    static const std::array<WidgetKind, WidgetKind::kCount>& GetDicE2T() { return WidgetKind::All(); }
    SceneObject* GetGO(int kind, int hash) const { return &GetComp(kind, hash)->GetSceneObject(); }
    Transform* GetTS(int kind, int hash) const { return &GetComp(kind, hash)->GetTransform(); }
    Transform* GetRect(int kind, int hash) const { return GetTS(kind, hash); }
    Behaviour* GetBehaviour(int kind, int hash, const std::string& typeName) const;
    LayoutElement* GetElem(int kind, int hash);
    ContentSizeFitter* GetFitter(int kind, int hash) const;
    OrvanEventTrigger* GetTrigger(int kind, int hash); // these three are added when missing
    DragItem* GetDragItem(int kind, int hash);
    CheckInsideItem* GetDropItem(int kind, int hash);
    Slider* GetSlider(int hash) const;
    SceneObject* GetCompChild(int kind, int hash, int index) const; // null when it is missing
    Component* GetChildComp(int kind, int hash, int index, const std::string& typeName) const;
    int GetCompChildCount(int kind, int hash) const;
    Transform* OwnerRect() const;
    LayoutElement* OwnerLayout() const;
    void SetActive(bool on);
    bool GetActiveInHierarchy(const SceneObject& object) const { return object.ActiveInHierarchy(); }

    // A graphic behind all widgets that catches the touches which miss them
    void AddBg();
    void SetBgActive(bool on);
    void SetBgToTop(bool onTop);
    void SetBgCallback(const ScriptFunction& fn);

    // Script-backed parts, and pooled objects that carry one
    ScriptTable AddUIComponent(SceneObject& object, const ScriptTable& table);
    void RemoveUIComponent(SceneObject& object);
    void SetUIComponentVisible(bool on);
    void OnBeginExitUIComps();
    ScriptTable LoadPoolObject(const std::string& path, SceneObject* parent, const ScriptTable& table);
    void UnloadGO(SceneObject& object);

    // Events call script functions. Clicks pass a guard: not too fast, with the button's sound, failures
    // reported.
    void BindBtn(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressClick(const WidgetKey& widget, const ScriptFunction& fn);
    void BindClick(ButtonEx& button, const ScriptFunction& fn);
    void BindBtnLongPress(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressUp(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressDown(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressNormalUp(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressNormalClick(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressDownEnter(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressDownExit(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressDrag(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressDragBegin(const WidgetKey& widget, const ScriptFunction& fn);
    void BindBtnLongPressDragEnd(const WidgetKey& widget, const ScriptFunction& fn);
    void BindDragItemOnDrag(int kind, int hash, const ScriptFunction& fn);
    void BindDragItemOnDragBegin(int kind, int hash, const ScriptFunction& fn);
    void BindDragItemOnDragEnd(int kind, int hash, const ScriptFunction& fn);
    void BindDragItemOnDragOut(int kind, int hash, const ScriptFunction& fn);
    void BindDragItemOnDragOutAtFirst(int kind, int hash, const ScriptFunction& fn);
    void BindSld(const WidgetKey& widget, const ScriptFunction& fn);
    void BindDropdown(const WidgetKey& widget, const ScriptFunction& fn);
    void BindTog(const WidgetKey& widget, const ScriptFunction& fn);
    void BindToggleGroup(const WidgetKey& widget, const ScriptFunction& fn);
    void BindToggleGroupAndRemove(const WidgetKey& widget,
                                  const ScriptFunction& fn); // in place of all others
    void BindInp(const WidgetKey& widget, const ScriptFunction& fnChanged, const ScriptFunction& fnEndEdit);
    void BindImgDrag(const WidgetKey& widget, const ScriptFunction& fnBegin, const ScriptFunction& fnDrag,
                     const ScriptFunction& fnEnd);
    void BindRawImgDrag(SceneObject& object, const ScriptFunction& fnBegin, const ScriptFunction& fnDrag,
                        const ScriptFunction& fnEnd);

    // Any widget
    void SetVisible(int kind, int hash, bool visible);
    void SetEnable(int kind, int hash, bool on); // of controls
    void SetComEnable(int kind, int hash, const std::string& typeName, bool on);
    void Select(int kind, int hash);
    void SetAlpha(int kind, int hash, float alpha);
    void SetColor(int kind, int hash, const ScriptTable& color); // 0 to 255
    void SetColor32(int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b);
    void SetOutlineColor(int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b);
    void SetPos(int kind, int hash, const ScriptTable& position);
    void SetScale(int kind, int hash, const ScriptTable& scale);
    void SetRaycast(int kind, int hash, bool on);
    void SetGray(int kind, int hash, bool gray);
    void SetAllGray(SceneObject& object, bool gray);
    SceneObject* SetChildVisible(int kind, int hash, int index, bool visible);
    void ReParent(int kind, int hash); // above its siblings
    void ForceRebuild(int kind, int hash);
    void PlayAnimOnGO(int kind, int hash);
    void PlayAnimatorByName(int kind, int hash, const std::string& state);

    // Sizes; axis 0 is horizontal
    void SetSize(int kind, int hash, float width, float height);
    void SetWidth(int kind, int hash, float width);
    Vec2 GetSize(int kind, int hash) const;
    float GetWidth(int kind, int hash) const { return GetSize(kind, hash).x; }
    float GetHeight(int kind, int hash) const { return GetSize(kind, hash).y; }
    void SetLayoutSize(int kind, int hash, int axis); // to the preferred one
    float GetPreferredSize(int kind, int hash, int axis) const;
    float GetPreferredWidth(int kind, int hash) const { return GetPreferredSize(kind, hash, 0); }
    float GetPreferredHeight(int kind, int hash) const { return GetPreferredSize(kind, hash, 1); }
    void SetPreferredWidth(int kind, int hash, float value);
    void SetPreferredHeight(int kind, int hash, float value);
    float GetPreferredWidthLayoutGroup(int kind, int hash) const; // of the grid layout
    float GetPreferredHeightLayoutGroup(int kind, int hash) const;
    void AdjusePreferredSize(); // the view's root asks for the size that it has

    // Buttons
    void SetButtonImg(int hash, const std::string& sprite);
    void SetButtonImg(int hash, int sprite) { SetButtonImg(hash, ToText(sprite)); }
    void SetButtonImg(const std::string& name, int sprite) { SetButtonImg(GetHash(name), sprite); }
    void SetButtonState(int hash, bool on);
    void AddButtonDepth(int hash, int depth); // draws its images later
    void AddButtonDepthByGO(SceneObject& object, int depth);
    void SetLongPressBtnRepeat(int hash, bool on);
    void SetLongPressBtnRepeat(const std::string& name, bool on) { SetLongPressBtnRepeat(GetHash(name), on); }
    void SetLongPressBtnPressTime(int hash, float seconds);
    void SetLongPressBtnPressTime(const std::string& name, float time) {
        SetLongPressBtnPressTime(GetHash(name), time);
    }

    // Texts
    void SetTxt(int hash, const std::string& text);
    void SetTxt(int hash, int number) { SetTxt(hash, ToText(number)); }
    std::string GetTxt(int hash) const;
    float GetTextPreferredHeight(int hash) const;
    void AddGrayText(int hash);

    // Sliders
    void SetSldValue(int hash, float value);
    float GetSldValue(int hash) const;
    void SetSldMax(int hash, float value);
    float GetSldMax(int hash) const;
    void SetSldMin(int hash, float value);
    float GetSldMin(int hash) const;
    void SetSldIsWholeNumbers(int hash, bool on);
    bool GetSldIsWholeNumbers(int hash) const;

    // Images
    void SetImg(int hash, const std::string& sprite);
    void SetImg(int hash, int sprite) { SetImg(hash, ToText(sprite)); }
    void SetImgWithCall(int hash, const std::string& sprite, const ScriptFunction& fn);
    void SetImgWithCall(int hash, int sprite, const ScriptFunction& fn) {
        SetImgWithCall(hash, ToText(sprite), fn);
    }
    void SetCompImg(int kind, int hash, const std::string& sprite);
    void SetImgFillAmount(int hash, float amount);
    void SetImgFillVertical(int hash);
    void SetImgFillHorizontal(int hash);
    void SetImgNativeSize(int hash);
    void SetImgAndNotSetMaterial(int hash, const std::string& sprite); // keeps the present material
    void SetImgAndMaterial(int hash, const std::string& sprite, const std::string& material);
    void SetImgState(SceneObject& object, bool on); // whether it takes touches
    void FindImgAndSetActive(SceneObject& object, const std::string& sprite,
                             bool flag);               // hides the images' parents
    void SetRawImg(int hash, const std::string& path); // empty: none
    void SetDownloadID(int hash, int id);

    // Dropdowns, toggles, input fields
    int GetDropDownValue(int hash) const;
    void SetDropDownValue(int hash, int index);
    void AddDropDownValue(int hash, const std::string& text);
    void ClearDropDownValue(int hash);
    bool GetTogValue(int hash) const;
    void SetTogValue(int hash, bool on);
    void SetToggleWithGroupIndex(int hash, bool on, int index); // its listeners run in any case
    std::string GetInputValue(int hash) const;
    void SetInputValue(int hash, const std::string& text);
    void SetInputPlaceHolder(int hash, const std::string& text);
    void SetInputCharacterLimit(int hash, int count);
    void SetInputFocus(int hash, bool flag);

    // The view's animator, and tween components on widgets
    void SetAnimInt(int id, int value);
    void PlayAnimByName(const std::string& state);
    void StopAnim() {}
    void TweenRestart(int kind, int hash);
    void Playbacks(int kind, int hash);
    float GetTweenDuration(int kind, int hash);
    void PauseTween(int kind, int hash);
    void AddCompleteViewNotify(int kind, int hash, const std::string& id,
                               int key);                              // raises a view event of the scripts
    void TweenRestartByID(int kind, int hash, const std::string& id); // in all views

    // Assets
    SceneObject* GetPrefab(const std::string& path) const; // throws `NullReference` when it is not loaded
    SceneObject* ClonePrefab(const std::string& path) const;
    SceneObject* AddPrefabChildByOriPos(int kind, int hash, const std::string& path);
    void LoadResource(const std::string& path, const ScriptFunction& fn);
    void LoadAssets(const std::vector<std::string>& paths, const ScriptTable& table,
                    const ScriptFunction& fn);
    void LoadResources(const std::vector<std::string>& paths, const ScriptFunction& fn);
    void PlayMedia(const ValueList&) {}
    void SkipMedia(const ValueList&) {}

    // What needs the widgets above this layer is defined with them, in ui/widgets: rich texts,
    void SetInlineTxt(int hash, const std::string& text);
    void SetInlineTextAutoAdaptive(int hash, bool on);
    float GetInlineTextPreferredWidth(int hash) const;
    float GetInlineTextPreferredHeight(int hash) const;
    void SetInlineCharOffX(int hash, float offset);
    void SetInlineTextOutline(int hash, bool on);
    void SetInlineTextHorizontalOverflow(int hash, int mode);
    void InlineTxtUpdateLines(int hash);
    void BindRichTextHRefClick(const WidgetKey& widget, const ScriptFunction& fn);
    // animated texts, sliders and images,
    void SetTxtAnim(int hash, const std::string& text, int fontSize);
    void SetTxtTimeAnim(int hash, int start, int end, float seconds);
    void SetTxtNumberAnim(int hash, int end, float seconds);
    Tween* SetTxtNumberAnimWithFmt(int hash, int start, int end, const std::string& format, float seconds);
    Tween* SetSldValueAnim(int hash, float value, float seconds);
    void SetSldAnim(int hash, float value, float seconds) { SetSldValueAnim(hash, value, seconds); }
    void SetSldAnim(const std::string& name, float value, float seconds) {
        SetSldAnim(GetHash(name), value, seconds);
    }
    void AnimImgAlphaStart(int kind, int hash, float seconds);
    void CallAnimSliderStar(int kind, int hash, int runCount, float curRatio, float endRatio,
                            const ScriptFunction& fn);
    // grids,
    void SetGrid(int hash, const std::string& path, const ScriptFunction& fnInit,
                 const ScriptFunction& fnFill, int maxPerLine);
    void SetGrid(const std::string& name, const std::string& path, const ScriptFunction& fnInit,
                 const ScriptFunction& fnFill, int maxPerLine) {
        SetGrid(GetHash(name), path, fnInit, fnFill, maxPerLine);
    }
    void SetGridCount(int hash, int count, bool reposition);
    void SetGriUpdate(int hash) { UpdateGrid(hash); }
    void UpdateGrid(int hash);
    void SetGridIndex(int hash, int index);
    void SetGridScollIndex(int hash, int index);
    void SetGridScollIndexAndSpeed(int hash, int index, float speed);
    void SetGridScollSpeed(int hash, float speed);
    int GetGridIndex(int hash) const;
    void SetGridCreateFinish(int hash, const ScriptFunction& fn);
    void SetGridMoveCall(int hash, const ScriptFunction& fn);
    void SetGridMoveBeginCall(int hash, const ScriptFunction& fn);
    void SetGridMoveEndCall(int hash, const ScriptFunction& fn);
    void AddCenterComp(int hash, const ScriptFunction& fn, float speed);
    void SetGridCenter(int /*hash*/, bool /*flag*/ = false) {}
    void SetGridCoroutine(int /*hash*/, bool /*flag*/ = false) {}
    // pages, loop lists and scrollers,
    void SetPageView(int hash, const std::string& path, const ScriptFunction& fnInit,
                     const ScriptFunction& fnFill, int maxPerLine = 0);
    void SetPageViewCount(int hash, int count, bool reposition);
    void SetPageViewIndex(int hash, int index);
    void SetPageViewScrollIndex(int hash, int index);
    int GetPageIndex(int hash) const;
    void AddPageViewCenter(int hash, const ScriptFunction& fn);
    void SetLoopRect(int hash, const std::string& path, const ScriptFunction& fnInit,
                     const ScriptFunction& fnFill, Component* content);
    void SetLoopRectCount(int hash, int count);
    void SetLoopRectIndex(int hash, int index);
    void SetLoopRectRefresh(int hash);
    void SetZindleSCVController(int hash, const std::string& path, const ScriptFunction& fnInit,
                                const ScriptFunction& fnFill);
    void SetZindleSCVCount(int hash, int count);
    void SetZindleSCVIndex(int hash, int index);
    void SetZindleSCVLoop(int hash, bool on);
    void SetAdjustPosCall(int hash, const ScriptFunction& fn, float min, float max);
    // and children from the pool of view items.
    SceneObject* AddPrefabChild(int kind, int hash, const std::string& path);
    SceneObject* AddPrefabChildByParent(SceneObject* parent, const std::string& path,
                                        bool keepWorldPosition = false, const std::string& childName = {});

private:
    // A script function that listeners share, so that `Dispose` frees it for all of them.
    class Callback {
    public:
        explicit Callback(const ScriptFunction& fn) : mFunction(fn), mIsMissing(!fn) {}
        void Release() { mFunction.Release(); }
        bool Is(const ScriptFunction& fn) const { return mFunction == fn; }

        // Throws `NullReference` when there never was a function.
        template <class... Args> void operator()(const Args&... args) const {
            if (mIsMissing) throw NullReference("lua function is null");
            const ScriptFunction call = mFunction; // it may end the view
            call(args...);
        }

    private:
        ScriptFunction mFunction;
        bool mIsMissing;
    };
    using CallbackPtr = std::shared_ptr<Callback>;

    CallbackPtr _addFunc(const ScriptFunction& fn, const Component* target = nullptr); // records it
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
    static void ReportFailure(const std::exception& failure);
    void AddCompInDic(int kind, const std::string& name, Component* component);
    std::string NameOf(const WidgetKey& widget) const; // its hash when nobody has declared it
    template <class T> T& Need(int kind, const WidgetKey& widget) const {
        return Cast<T>(*GetComp(kind, widget));
    }
    template <class T> T* GetOrAdd(SlotMap<int, Ref<T>>& cache, int kind, int hash);
    TweenAnimation* TweenOf(int kind, int hash);
    ZindleScrollerControllerLua& ControllerOf(int hash) const; // in ui/widgets; throws when there is none
    void BindPointer(PointerEvent& event, const Component& target, const ScriptFunction& fn);
    void BindPress(const WidgetKey& widget, Event<> LongPressButton::*event, const ScriptFunction& fn);
    void BindRelay(const WidgetKey& widget, PointerEvent OrvanEventTrigger::*event, const ScriptFunction& fn);
    void BindItem(int kind, int hash, PointerEvent DragItem::*event, const ScriptFunction& fn);
    void BindPositions(SceneObject& object, const ScriptFunction& fnBegin, const ScriptFunction& fnDrag,
                       const ScriptFunction& fnEnd);
    void BindToggles(int hash, const CallbackPtr& call, bool isAlone);
    void SetSprite(Image* image, const std::string& sprite);
    const Ref<Component>* FindWidget(int kind, int hash) const; // null when the binder holds none
    SceneObject* FindObject(int kind, int hash) const;          // logs that it has gone, and gives null
    std::string ClassName() const;                              // of the script table

    using Kinds = std::bitset<WidgetKind::kCount>;

    std::unordered_map<std::string, Kinds> dicNameList; // the kinds under which each name is declared
    std::array<Widgets, WidgetKind::kCount> dicWidgets;
    SlotMap<int, Ref<TweenAnimation>> _dicTween;
    SlotMap<int, Ref<LayoutElement>> _dic4layout;
    SlotMap<int, Ref<OrvanEventTrigger>> _dic4Trigger;
    SlotMap<int, Ref<DragItem>> _dic4DragItem;
    SlotMap<int, Ref<CheckInsideItem>> _dic4DropItem;
    Ref<SceneObject> _owner;
    Ref<Animator> _animator;
    std::shared_ptr<ComLuaResLoader> _resLoader;
    ScriptTable mTable;
    std::unique_ptr<UIComponentContainer> mComps;
    SlotMap<int, Ref<Resource>> mCacheResource; // held by raw images
    SlotMap<int, int> mRawImageRequests;        // the latest one of each
    std::vector<CallbackPtr> _listAllFunc;
    CallbackPtr _luaFuncBg;
    Ref<SceneObject> _bg;
    SlotMap<int, ScriptTable> _dictPoolObject;                 // by the object's id
    SlotMap<std::string, Queue<Ref<SceneObject>>> _dictPoolGO; // idle, by path
    bool _isDestroyed = false;
};

} // namespace Orvan
