/*
 * Finds the widgets of one view by their declared names, hands them out by kind and name hash, and
 * holds what must be released with the view. Names have to be declared through `AddNames` before
 * `LoadWidget` walks the view's objects, fills `dicWidgets` and writes the hashes into the script
 * table. The look-ups then rest on `FindWidget` and differ in how they answer for a missing or
 * destroyed widget. Script functions gather in `_listAllFunc` until `Dispose` frees them; the
 * script table goes last.
 */
#include "ui/binder/ComViewLoader.h"

#include "core/log/UtilLog.h"
#include "core/util/Util.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Animator.h"
#include "engine/scene/TweenAnimation.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "ui/ComLuaResLoader.h"
#include "ui/controls/DragItem.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

ORVAN_DEFINE(ComViewLoader)

namespace {

// The names whose hashes scripts have asked for, as far as no later one has taken their place.
std::string& AskedName(int hash) {
    // One table for all binders, so its size stays fixed however many names are asked for. The
    // cast keeps the index in range for negative hashes: -1 becomes 4294967295 and lands in slot
    // 1023.
    static std::array<std::string, 1024> names;
    return names[static_cast<unsigned>(hash) % names.size()];
}

// "btn", as the names of its widgets begin.
std::string NameOfKind(int kind) {
    // The last character, the underscore, is cut off. A kind without a name in the enum is shown
    // as its number.
    const std::string_view name = EnumOf<eUIWidgetName>().NameOf(kind);
    return name.empty() ? ToText(kind) : std::string(name.substr(0, name.size() - 1));
}

} // namespace

// `dicWidgets` gets one map for each kind, so a kind serves directly as the index. `_animator` is
// read through `_owner`, which works because `_owner` is declared before it in the class.
ComViewLoader::ComViewLoader(SceneObject* owner, const ScriptTable& table)
    : background(owner),
      resources(std::make_shared<ComLuaResLoader>()),
      dicWidgets(WidgetKind::All().size()),
      _owner(owner),
      _animator(_owner->GetComponent<Animator>()),
      mTable(table) {}

// Scripts let go of binders whose views are still shown: only `Dispose` releases.
ComViewLoader::~ComViewLoader() {
    for (auto& [hash, texture] : textures)
        texture.resource.Leave();
}

void ComViewLoader::AddNames(const std::string& name, int kind) {
    // Checked here, so that `LoadWidget` can use each declared kind as an index without looking
    // again.
    if (kind < 0 || static_cast<std::size_t>(kind) >= dicWidgets.size())
        throw KeyNotFound("there is no kind of widgets " + std::to_string(kind));
    // A name may stand under several kinds, and declaring the same pair twice changes nothing.
    dicNameList[name].insert(kind);
}

void ComViewLoader::LoadWidget() {
    const std::vector<Transform*> objects = _owner->GetComponentsInChildren<Transform>(true);
    // What the second finders find takes the place of what the first ones found.
    for (WidgetKind::Finder WidgetKind::*const finder : {&WidgetKind::find, &WidgetKind::findBetter}) {
        for (const Transform* place : objects) {
            SceneObject& object = place->GetSceneObject();
            // Objects whose names weren't declared are passed over. A declared name that no object
            // bears isn't reported here; it shows when `GetComp` is asked for it.
            const auto declared = dicNameList.find(object.name);
            if (declared == dicNameList.end()) continue;
            for (const int kind : declared->second) {
                // The outer loop picks which of the two finders is read from the kind. A kind may
                // lack either one, hence the test before the call.
                const WidgetKind::Finder find = At(WidgetKind::All(), kind).*finder;
                if (Component* widget = find ? find(object) : nullptr)
                    AddCompInDic(kind, object.name, widget);
            }
        }
    }
}

void ComViewLoader::AddCompInDic(int kind, const std::string& name, Component* component) {
    // The table gets the hash under the widget's name: "btn_close" is stored as "btn_close_hash".
    // A name found under two kinds has one hash for both.
    const int hash = GetHashNoLog(name);
    At(dicWidgets, kind).Set(hash, component);
    mTable.Set(name + "_hash", hash);
}

std::string ComViewLoader::ClassName() const {
    return mTable ? mTable.Get("__cname").ToText() : std::string();
}

int ComViewLoader::GetHash(const std::string& name) const {
    Logger::LogError("loader 接口已经变 " + name + (mTable ? " class " + ClassName() : std::string()));
    return GetHashNoLog(name);
}

int ComViewLoader::GetHashForScript(std::string_view name) {
    const int hash = GetHashNoLog(name);
    // Names whose hashes differ by a multiple of 1024 share a slot: after 5, the hash 1029
    // overwrites it. `NameOf` therefore checks the hash again before it trusts the text.
    AskedName(hash) = name;
    return hash;
}

void ComViewLoader::Dispose() {
    // The casts aren't checked, so the finders of these two kinds must give widgets of these
    // classes. A widget destroyed before its binder has an empty Ref and is skipped.
    for (const auto& [hash, button] : dicWidgets[btn_])
        if (button) static_cast<ButtonEx*>(button.get())->RemoveAllListeners();
    for (const auto& [hash, button] : dicWidgets[btnLP_])
        if (button) static_cast<LongPressButton*>(button.get())->RemoveAllListeners();
    _isDestroyed = true;
    // The list is emptied before the walk, so a release that leads back into this binder can't
    // change the vector being walked. The functions go from the last added to the first.
    std::vector<CallbackPtr> functions = std::exchange(_listAllFunc, {});
    for (std::size_t i = functions.size(); i-- > 0;)
        functions[i]->Release();
    _dicTween.Clear();
    _dic4layout.Clear();
    _dic4Trigger.Clear();
    resources->Clear();
    resources->Destroy();
    ReleaseAll(textures);
    background.Dispose();
    parts.ClearPool();
    mTable.Release(); // the table holds this binder, too
}

// The result has three cases: a null pointer when nothing was found under that kind and hash, an
// empty Ref when the widget has been destroyed since, and otherwise a living widget.
const Ref<Component>* ComViewLoader::FindWidget(int kind, int hash) const {
    const bool isKind = kind >= 0 && static_cast<std::size_t>(kind) < dicWidgets.size();
    return isKind ? GetComps(kind).Find(hash) : nullptr;
}

SceneObject* ComViewLoader::FindObject(int kind, int hash) const {
    const Ref<Component>* widget = FindWidget(kind, hash);
    // The same search fails again inside `GetComp`, which throws `KeyNotFound`, so `widget` isn't
    // null below.
    if (!widget) GetComp(kind, hash); // throws
    if (*widget) return &(*widget)->GetSceneObject();
    Logger::LogError("找不到UI GameObject " + std::to_string(kind) + " name  " + std::to_string(hash) +
                     "LuaModule " + ClassName());
    return nullptr;
}

// Missing and destroyed widgets both give null; use `FindWidget` where the difference matters.
Component* ComViewLoader::TryGetComp(int kind, int hash) const {
    const Ref<Component>* widget = FindWidget(kind, hash);
    return widget ? widget->get() : nullptr;
}

Component* ComViewLoader::GetComp(int kind, const WidgetKey& widget) const {
    const Ref<Component>* found = FindWidget(kind, widget.hash);
    if (!found) throw KeyNotFound("the view has no widget " + NameOf(widget) + " of kind " + NameOfKind(kind));
    // A widget that was found once but has been destroyed throws `NullReference`, not
    // `KeyNotFound`.
    if (!*found) throw NullReference("null object: the widget " + NameOf(widget) + " has been destroyed");
    return found->get();
}

std::string ComViewLoader::NameOf(const WidgetKey& widget) const {
    if (!widget.name.empty()) return std::string(widget.name);
    // Hashes can't be turned back, so the declared names are hashed one by one until one fits.
    // That is slow, but it serves error texts.
    for (const auto& [name, kinds] : dicNameList)
        if (GetHashNoLog(name) == widget.hash) return name;
    const std::string& asked = AskedName(widget.hash);
    return GetHashNoLog(asked) == widget.hash ? asked : ToText(widget.hash);
}

Behaviour* ComViewLoader::GetBehaviour(int kind, int hash, const std::string& typeName) const {
    const TypeInfo* type = TypeInfo::Find(typeName);
    // An unknown type name gives null before the widget is looked up; with a known one, a missing
    // widget throws.
    return type ? As<Behaviour>(GetGO(kind, hash)->GetComponent(*type)) : nullptr;
}

template <class T> T* ComViewLoader::GetOrAdd(SlotMap<int, Ref<T>>& cache, int kind, int hash) {
    // The key is the hash alone; the kind counts only when nothing is cached. A cached component
    // that has been destroyed is looked up or added anew.
    if (const Ref<T>* known = cache.Find(hash); known && *known) return known->get();
    return cache.Set(hash, UtilGameObject::AddComponetIfNone<T>(GetGO(kind, hash))).get();
}

OrvanEventTrigger* ComViewLoader::GetTrigger(int kind, int hash) {
    return GetOrAdd(_dic4Trigger, kind, hash);
}

DragItem* ComViewLoader::GetDragItem(int kind, int hash) {
    return GetOrAdd(_dic4DragItem, kind, hash);
}

CheckInsideItem* ComViewLoader::GetDropItem(int kind, int hash) {
    return GetOrAdd(_dic4DropItem, kind, hash);
}

LayoutElement* ComViewLoader::GetElem(int kind, int hash) {
    // A null answer is cached as well, so a widget without a LayoutElement isn't searched a second
    // time.
    if (const Ref<LayoutElement>* known = _dic4layout.Find(hash)) return known->get();
    return _dic4layout.Set(hash, GetComp<LayoutElement>(kind, hash)).get();
}

TweenAnimation* ComViewLoader::GetTween(int kind, int hash) {
    // Dereferencing the Ref, instead of calling `get()`, is what makes an empty one throw, on the
    // first call and on later ones.
    if (const Ref<TweenAnimation>* known = _dicTween.Find(hash)) return &**known;
    return &*_dicTween.Set(hash, GetComp<TweenAnimation>(kind, hash));
}

ContentSizeFitter* ComViewLoader::GetFitter(int kind, int hash) const {
    return GetComp<ContentSizeFitter>(kind, hash);
}

Slider* ComViewLoader::GetSlider(int hash) const {
    return &Cast<Slider>(*GetComp(sld_, hash));
}

SceneObject* ComViewLoader::GetCompChild(int kind, int hash, int index) const {
    const Component* widget = TryGetComp(kind, hash);
    return widget ? UtilGameObject::GetChild(&widget->GetSceneObject(), index) : nullptr;
}

Component* ComViewLoader::GetChildComp(int kind, int hash, int index, const std::string& typeName) const {
    const SceneObject* child = GetCompChild(kind, hash, index);
    const TypeInfo* type = TypeInfo::Find(typeName);
    return child && type ? child->GetComponent(*type) : nullptr;
}

int ComViewLoader::GetCompChildCount(int kind, int hash) const {
    const Component* widget = TryGetComp(kind, hash);
    // A missing widget counts as one without children, so a loop over them simply doesn't run.
    return widget ? widget->GetTransform().ChildCount() : 0;
}

Transform* ComViewLoader::OwnerRect() const {
    return &_owner->GetTransform();
}

LayoutElement* ComViewLoader::OwnerLayout() const {
    return _owner->GetComponent<LayoutElement>();
}

void ComViewLoader::SetActive(bool on) {
    _owner->SetActive(on);
}

void ComViewLoader::ReportFailure(const std::exception& failure) {
    Util::ReportError(failure);
}

// The result is never null, even without a function, so listeners can hold it unchecked. A missing
// function is logged and stays out of the list. `target` only adds a name to that log.
ComViewLoader::CallbackPtr ComViewLoader::_addFunc(const ScriptFunction& fn, const Component* target) {
    const auto call = std::make_shared<ScriptCallback>(fn);
    if (fn) {
        _listAllFunc.push_back(call);
    } else {
        const std::string widget = target ? ", Target: " + target->GetSceneObject().name : std::string();
        UtilLog::LogError("lua function is null, Owner: " + _owner->name + widget);
    }
    return call;
}

ComViewLoader::CallbackPtr ComViewLoader::FindFunc(const ScriptFunction& fn) const {
    CallbackPtr found;
    // There is no early exit: if the function was added several times, the callback added last is
    // returned.
    for (const CallbackPtr& known : _listAllFunc)
        if (known->Is(fn)) found = known;
    return found;
}

} // namespace Orvan
