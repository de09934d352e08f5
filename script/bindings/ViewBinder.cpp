/*
 * Builds the script's side of a view: finding widgets, binding their events, changing how they
 * look and loading what they show. The bindings are spread over several constants that reopen the
 * same class, ComViewLoader, so together they make one long list of methods. A widget is mostly
 * addressed by a kind and a hash; calls made for one kind fix the kind in C++ and ask the script
 * for the hash. Short lambdas forward to the view's background, parts and resources, or adapt
 * argument types. The separate resource loader is bound last, as a class of its own.
 */
#include "engine/scene/Animator.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "script/bindings/util/WidgetCalls.h"
#include "ui/ComLuaResLoader.h"
#include "ui/ViewTool.h"
#include "ui/binder/ViewEvents.h"
#include "ui/binder/ViewImages.h"
#include "ui/binder/ViewWidgets.h"
#include "ui/controls/ImageEx.h"

namespace Orvan::Script {

namespace {

using C = ComViewLoader;
using Str = const std::string&;

// Rich texts, lists and what moves are bound with their widgets.
const Binding kLookUps("Orvan", [](const Module& orvan) {
    const Module kinds = orvan.Sub("WidgetKind");
    // The last character is cut off whatever it is, so an entry of the enum has to end in its
    // underscore. One without it would reach scripts a letter short.
    for (const auto& [name, kind] : EnumOf<eUIWidgetName>().Entries())
        kinds.constant(name.substr(0, name.size() - 1), kind); // "btn" for `btn_`

    // A view can be made from an object alone or from an object and a table. LoadWidget accepts a
    // table and drops it, so calls with and without one do the same. PlayMedia and SkipMedia take
    // any arguments and do nothing, which lets scripts that still call them run on.
    orvan.Class<C>()
        .construct<void(SceneObject*), void(SceneObject*, ScriptTable)>()
        .members<&C::AddNames>()
        .bind<[](C& loader, const std::optional<ScriptTable>&) { loader.LoadWidget(); }>("LoadWidget")
        .members<&C::Dispose, &C::IsDestroyed>()
        .property<&C::OwnerRect>("OwnerRect")
        .property<&C::OwnerLayout>("OwnerLayout")
        .members<&C::SetActive, &C::GetActiveInHierarchy>()
        .bind<[](const C& loader, int kind, int hash) { return loader.GetComp(kind, hash); }>("GetComp")
        .members<&C::GetComps, &C::TryGetComp, &C::GetBehaviour, &C::GetGO, &C::GetTS, &C::GetRect,
                 &C::GetElem, &C::GetFitter, &C::GetTrigger, &C::GetDragItem, &C::GetDropItem, &C::GetSlider,
                 &C::GetCompChild, &C::GetChildComp, &C::GetCompChildCount>()
        .bind<[](C&, const Rest&) {}>("PlayMedia") // there are no films in views
        .bind<[](C&, const Rest&) {}>("SkipMedia");
});

const Binding kOwned("Orvan", [](const Module& orvan) {
    using Paths = const std::vector<std::string>&;
    using Function = const ScriptFunction&;
    // None of these methods does work of its own: each passes its arguments to the view's
    // background, parts or resources. The lambdas flatten that structure, so a script calls
    // view:AddBg() and need not know which part answers. When a signature in one of the three
    // changes, the lambda here must follow, while the name in quotes is what scripts depend on.
    orvan.Class<C>()
        .bind<[](C& view) { view.background.Add(); }>("AddBg")
        .bind<[](C& view, bool on) { view.background.SetActive(on); }>("SetBgActive")
        .bind<[](C& view, bool onTop) { view.background.SetToTop(onTop); }>("SetBgToTop")
        .bind<[](C& view, Function fn) { view.background.SetCallback(fn); }>("SetBgCallback")

        .bind<[](C& view, SceneObject& object, const ScriptTable& table) {
            return view.parts.AddUIComponent(object, table);
        }>("AddUIComponent")
        .bind<[](C& view, SceneObject& object) { view.parts.RemoveUIComponent(object); }>("RemoveUIComponent")
        .bind<[](C& view) { view.parts.OnBeginExit(); }>("OnBeginExitUIComps")
        .bind<[](C& view, Str path, SceneObject* parent, const ScriptTable& table) {
            return view.parts.LoadPoolObject(path, parent, table);
        }>("LoadPoolObject")
        .bind<[](C& view, SceneObject& object) { view.parts.UnloadGO(object); }>("UnloadGO")

        .bind<[](C& view, Str path, Function fn) { view.resources->Load(path, fn); }>("LoadResource")
        .bind<[](C& view, Paths paths, const ScriptTable& table, Function fn) {
            view.resources->LoadAssets(paths, table, fn);
        }>("LoadAssets")
        .bind<[](C& view, Paths paths, Function fn) { view.resources->LoadResources(paths, fn); }>(
            "LoadResources");
});

// Calls for an event of a long-press button, of the relay on it, or of an object that is dragged
template <auto Event>
constexpr auto Press = [](C& view, const WidgetKey& widget, const ScriptFunction& fn) {
    // Event is a pointer to a member, fixed when the template is instantiated. Each event thus
    // gets its own function from one body, and the script passes just the widget and the callback.
    ViewEvents::BindPress(view, widget, Event, fn);
};
template <auto Event>
constexpr auto Relay = [](C& view, const WidgetKey& widget, const ScriptFunction& fn) {
    // Drags on a long-press button do not come from the button: their events are members of
    // OrvanEventTrigger, so these go through BindRelay and not BindPress.
    ViewEvents::BindRelay(view, widget, Event, fn);
};
template <auto Event>
constexpr auto Drag = [](C& view, int kind, int hash, const ScriptFunction& fn) {
    // Unlike the two above, this takes the kind and the hash as separate numbers and not as one
    // WidgetKey, so scripts must pass two arguments before the callback.
    ViewEvents::BindItem(view, kind, hash, Event, fn);
};

const Binding kEvents("Orvan", [](const Module& orvan) {
    using namespace ViewEvents;
    using B = LongPressButton;
    using T = OrvanEventTrigger;
    // The script names and the event names do not line up word for word. BindBtnLongPressUp
    // listens to onLongPressUp, but BindBtnLongPressNormalUp listens to onPressUp, and
    // BindBtnLongPressDown to onPressDown. Check the pair, not the name, before adding or moving
    // an entry.
    orvan.Class<C>()
        .members<&BindBtn, &BindClick, &BindSld, &BindDropdown, &BindTog, &BindToggleGroup,
                 &BindToggleGroupAndRemove, &BindImgDrag, &BindRawImgDrag>()
        .bind<[](C& view, const WidgetKey& field, const ScriptFunction& changed,
                 const std::optional<ScriptFunction>& ended) {
            // The callback for the end of editing may be left out; an empty ScriptFunction then
            // takes its place, so BindInp gets a value for both.
            BindInp(view, field, changed, ended.value_or(ScriptFunction()));
        }>("BindInp")
        .members<&BindBtnLongPress, &BindBtnLongPressClick>()
        .bind<Press<&B::onLongPressUp>>("BindBtnLongPressUp")
        .bind<Press<&B::onPressDown>>("BindBtnLongPressDown")
        .bind<Press<&B::onPressUp>>("BindBtnLongPressNormalUp")
        .bind<Press<&B::onNormalClick>>("BindBtnLongPressNormalClick")
        .bind<Press<&B::onDownEnter>>("BindBtnLongPressDownEnter")
        .bind<Press<&B::onDownExit>>("BindBtnLongPressDownExit")
        .bind<Relay<&T::onDrag>>("BindBtnLongPressDrag")
        .bind<Relay<&T::onDragBegin>>("BindBtnLongPressDragBegin")
        .bind<Relay<&T::onDragEnd>>("BindBtnLongPressDragEnd")
        .bind<Drag<&DragItem::onDrag>>("BindDragItemOnDrag")
        .bind<Drag<&DragItem::onDragBegin>>("BindDragItemOnDragBegin")
        .bind<Drag<&DragItem::onDragEnd>>("BindDragItemOnDragEnd")
        .bind<Drag<&DragItem::onDragOut>>("BindDragItemOnDragOut")
        .bind<Drag<&DragItem::onDragOutAtFirst>>("BindDragItemOnDragOutAtFirst");
});

const Binding kAnyWidget("Orvan", [](const Module& orvan) {
    using namespace ViewWidgets;
    // SetAllGray works on the object it is given and ignores the view. It has to name ViewTool,
    // since a bare SetGray would mean the one from ViewWidgets. GetWidth and GetHeight are the x
    // and y of the same GetSize, so a size of 120 by 40 gives 120 and 40. The preferred sizes
    // share one function as well, told apart by an axis: 0 for the width, 1 for the height.
    orvan.Class<C>()
        .members<&SetVisible, &SetEnable, &SetComEnable, &Select, &SetAlpha, &SetColor, &SetColor32,
                 &SetOutlineColor, &SetPos, &SetScale, &SetRaycast, &SetGray, &SetChildVisible, &ReParent,
                 &ForceRebuild>()
        .bind<[](C&, SceneObject& object, bool gray) { ViewTool::SetGray(object, gray); }>("SetAllGray")
        .members<&SetSize, &SetWidth, &GetSize, &SetLayoutSize, &GetPreferredSize, &SetPreferredWidth,
                 &SetPreferredHeight, &GetPreferredWidthLayoutGroup, &GetPreferredHeightLayoutGroup,
                 &AdjusePreferredSize>()
        .bind<[](C& view, int kind, int hash) { return GetSize(view, kind, hash).x; }>("GetWidth")
        .bind<[](C& view, int kind, int hash) { return GetSize(view, kind, hash).y; }>("GetHeight")
        .bind<[](C& view, int kind, int hash) { return GetPreferredSize(view, kind, hash, 0); }>(
            "GetPreferredWidth")
        .bind<[](C& view, int kind, int hash) { return GetPreferredSize(view, kind, hash, 1); }>(
            "GetPreferredHeight");
});

const Binding kImages("Orvan", [](const Module& orvan) {
    using namespace ViewImages;
    using Img = On<img_, Image>;
    // Sprites may be given as text or as a number. Where a function knows only text, the number
    // goes through ToText first, so 1201 is looked up as "1201". SetButtonImg has three forms:
    // hash with text, hash with number, and widget name with number, where GetHash turns the name
    // into the hash that the other forms expect.
    orvan.Class<C>()
        .bind<With<C&, int, Str>(&SetImg), With<C&, int, int>(&SetImg)>("SetImg")
        .bind<&SetImgWithCall,
              [](C& view, int hash, int sprite, const ScriptFunction& fn) {
                  SetImgWithCall(view, hash, ToText(sprite), fn);
              }>("SetImgWithCall")
        .members<&SetCompImg, &SetImgFillVertical, &SetImgFillHorizontal, &SetImgAndNotSetMaterial,
                 &SetImgAndMaterial, &SetImgState, &FindImgAndSetActive, &SetRawImg>()
        .bind<Img::Call<&Image::SetFillAmount>>("SetImgFillAmount")
        .bind<Img::Call<&Image::SetNativeSize>>("SetImgNativeSize")
        .bind<On<rimg_, RawImageEx>::Call<&RawImageEx::DownloadID>>("SetDownloadID")
        .bind<&SetButtonImg, [](C& view, int hash, int sprite) { SetButtonImg(view, hash, ToText(sprite)); },
              [](C& view, Str name, int sprite) { SetButtonImg(view, view.GetHash(name), ToText(sprite)); }>(
            "SetButtonImg")
        .members<&AddButtonDepth, &AddButtonDepthByGO>();
});

const Binding kControls("Orvan", [](const Module& orvan) {
    using namespace ViewWidgets;
    using Btn = On<btn_, ButtonEx>;
    using BtnLP = On<btnLP_, LongPressButton>;
    using Sld = On<sld_, Slider>;
    using Drop = On<drop_, Dropdown>;
    using Tog = On<tog_, Toggle>;
    using Inp = On<inp_, InputField>;
    // On fixes the kind and the type of a widget, and Call names the member to reach on it, which
    // may be a method or a field: SetInputCharacterLimit goes to the field characterLimit. SetTxt
    // has a form for 64-bit numbers, so a count such as 3000000000, too large for an int, can be
    // passed as it is.
    orvan.Class<C>()
        .bind<Btn::Call<&ButtonEx::SetEnabled>>("SetButtonState")
        .bind<BtnLP::Call<&LongPressButton::IsRepeatLongPress>,
              [](C& view, Str name, bool on) {
                  // The second form is for scripts that know the widget by name. It hashes the
                  // name and then sets the same field as the form above.
                  view.Need<LongPressButton>(btnLP_, view.GetHash(name)).IsRepeatLongPress = on;
              }>("SetLongPressBtnRepeat")
        .bind<BtnLP::Call<&LongPressButton::PressTime>,
              [](C& view, Str name, float seconds) {
                  // Goes the same way as the repeat flag: name to hash, hash to button, then the
                  // field.
                  view.Need<LongPressButton>(btnLP_, view.GetHash(name)).PressTime = seconds;
              }>("SetLongPressBtnPressTime")

        .bind<With<C&, int, Str>(&SetTxt), With<C&, int, std::int64_t>(&SetTxt)>("SetTxt")
        .members<&GetTxt, &GetTextPreferredHeight, &AddGrayText>()

        .bind<Sld::Call<&Slider::SetValue>>("SetSldValue")
        .bind<Sld::Call<&Slider::GetValue>>("GetSldValue")
        .bind<Sld::Call<&Slider::SetMax>>("SetSldMax")
        .bind<Sld::Call<&Slider::GetMax>>("GetSldMax")
        .bind<Sld::Call<&Slider::SetMin>>("SetSldMin")
        .bind<Sld::Call<&Slider::GetMin>>("GetSldMin")
        .bind<Sld::Call<&Slider::SetWholeNumbers>>("SetSldIsWholeNumbers")
        .bind<Sld::Call<&Slider::IsWholeNumbers>>("GetSldIsWholeNumbers")

        .bind<Drop::Call<&Dropdown::GetValue>>("GetDropDownValue")
        .bind<Drop::Call<&Dropdown::SetValue>>("SetDropDownValue")
        .bind<Drop::Call<&Dropdown::AddOption>>("AddDropDownValue")
        .bind<Drop::Call<&Dropdown::ClearOptions>>("ClearDropDownValue")

        .bind<Tog::Call<&Toggle::IsOn>>("GetTogValue")
        .bind<Tog::Call<&Toggle::SetIsOn>>("SetTogValue")
        .members<&SetToggleWithGroupIndex>()

        .bind<Inp::Call<&InputField::GetText>>("GetInputValue")
        .bind<Inp::Call<&InputField::SetText>>("SetInputValue")
        .bind<Inp::Call<&InputField::characterLimit>>("SetInputCharacterLimit")
        .members<&SetInputPlaceHolder, &SetInputFocus>();
});

const Binding kResources("Orvan", [](const Module& orvan) {
    using L = ComLuaResLoader;
    // Scripts can construct this loader without arguments, so they can load resources without
    // going through a view. Its Load, LoadAssets and LoadResources share their names with calls on
    // the view, and Clear is offered here as a method to call on the loader itself.
    orvan.Class<L>()
        .members<&L::Load, &L::LoadAssets, &L::LoadResources, &L::InstantiateAllResOnce, &L::Clear>()
        .construct<void()>();
});

} // namespace
} // namespace Orvan::Script
