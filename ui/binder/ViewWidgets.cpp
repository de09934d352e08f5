/*
 * Changes the look, place, size and content of widgets that are named by kind and hash. The
 * functions keep no state of their own: each asks the view for the object or component and works
 * on that. They differ in what a missing widget means: those that use `FindObject` and check the
 * result of `TryGetComp` do nothing, while the others need the widget to exist. Sizes come in two
 * sorts, the actual one in `sizeDelta` and the preferred one that layouts ask for.
 */
#include "ui/binder/ViewWidgets.h"

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "ui/OrvanExt.h"
#include "ui/ViewTool.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/GrayMgr.h"

namespace Orvan::ViewWidgets {
namespace {

// Truncated, and of that the low eight bits.
std::uint8_t Channel(float value) {
    // Values outside 0 to 255 wrap instead of being clamped: 254.9 gives 254, 300.7 gives 44 and
    // -1 gives 255.
    return static_cast<std::uint8_t>(TruncToLong(value));
}

// Another colour with the same alpha.
Color Tinted(Color old, std::uint8_t r, std::uint8_t g, std::uint8_t b) {
    // The alpha passes through a byte on the way and is truncated: 0.5 * 255 is 127.5 and becomes
    // 127.
    return Color::From({r, g, b, Channel(old.a * 255)});
}

// Every number other than 0 means vertical.
Axis AxisOf(int axis) {
    return axis == 0 ? Axis::Horizontal : Axis::Vertical;
}

} // namespace

// A widget that isn't there is ignored, so scripts may hide optional ones without asking first.
void SetVisible(ComViewLoader& view, int kind, int hash, bool visible) {
    if (SceneObject* object = view.FindObject(kind, hash)) object->SetActive(visible);
}

void SetEnable(ComViewLoader& view, int kind, int hash, bool on) {
    ViewTool::SetInteractable(view.GetComp(kind, hash), on);
}

// Switches one behaviour, found by the name of its type; if there is none, nothing happens.
void SetComEnable(ComViewLoader& view, int kind, int hash, const std::string& typeName, bool on) {
    if (Behaviour* behaviour = view.GetBehaviour(kind, hash, typeName)) behaviour->SetEnabled(on);
}

// A widget that can't be selected is left alone, but it has to exist.
void Select(ComViewLoader& view, int kind, int hash) {
    if (auto* control = As<Selectable>(view.GetComp(kind, hash))) control->Select();
}

// Fades just the graphic on the widget's own object, not those of its children. Without a widget
// or a graphic nothing happens.
void SetAlpha(ComViewLoader& view, int kind, int hash, float alpha) {
    const Component* widget = view.TryGetComp(kind, hash);
    if (Graphic* graphic = widget ? widget->GetComponent<Graphic>() : nullptr)
        ViewTool::SetAlpha(*graphic, alpha);
}

// Replaces all four channels, and the alpha counts to 255 as well: an alpha of 1 is almost
// invisible, not opaque. `SetColor32` keeps the present alpha instead.
void SetColor(ComViewLoader& view, int kind, int hash, const ScriptTable& color) {
    const Vec4 parts = OrvanExt::ToVec4(color);
    Ref(view.GetComp<Graphic>(kind, hash))->color =
        Color::From({Channel(parts.x), Channel(parts.y), Channel(parts.z), Channel(parts.w)});
}

void SetColor32(ComViewLoader& view, int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b) {
    const Ref<Graphic> graphic = view.GetComp<Graphic>(kind, hash);
    graphic->color = Tinted(graphic->color, r, g, b);
}

// An object may carry several outlines, and each keeps its own alpha. The cast fits because the
// components were asked for by the type `Outline`.
void SetOutlineColor(ComViewLoader& view, int kind, int hash, std::uint8_t r, std::uint8_t g,
                     std::uint8_t b) {
    for (Component* one : view.GetGO(kind, hash)->GetComponents(Outline::StaticType())) {
        auto* outline = static_cast<Outline*>(one);
        outline->effectColor = Tinted(outline->effectColor, r, g, b);
    }
}

// Relative to the parent, as is the scale below.
void SetPos(ComViewLoader& view, int kind, int hash, const ScriptTable& position) {
    view.GetTS(kind, hash)->SetLocalPosition(OrvanExt::ToVec3(position));
}

void SetScale(ComViewLoader& view, int kind, int hash, const ScriptTable& scale) {
    view.GetTS(kind, hash)->SetLocalScale(OrvanExt::ToVec3(scale));
}

void SetRaycast(ComViewLoader& view, int kind, int hash, bool on) {
    view.Need<Graphic>(kind, hash).raycastTarget = on;
}

// Gray takes two ways: the widget's own graphic goes through `ViewTool`, and each `GrayText` found
// below is told by itself. Other texts and child images don't change. A missing widget is ignored.
void SetGray(ComViewLoader& view, int kind, int hash, bool gray) {
    const Component* widget = view.TryGetComp(kind, hash);
    if (!widget) return;
    ViewTool::SetGrayImage(widget->GetComponent<Graphic>(), gray);
    for (GrayText* text : widget->GetSceneObject().GetComponentsInChildren<GrayText>(true))
        text->SetIsGray(gray);
}

// Hands the child back, so that the caller can go on with it without a second lookup.
SceneObject* SetChildVisible(ComViewLoader& view, int kind, int hash, int index, bool visible) {
    const Ref<SceneObject> child = view.GetCompChild(kind, hash, index);
    child->SetActive(visible);
    return child.get();
}

// The parent stays the same; what changes is the order among its children, where the last is drawn
// on top.
void ReParent(ComViewLoader& view, int kind, int hash) {
    view.GetTS(kind, hash)->SetAsLast();
}

void ForceRebuild(ComViewLoader& view, int kind, int hash) {
    Layout::Rebuild(*view.GetTS(kind, hash));
}

// Writes the size directly; a layout that controls the widget may set another one at its next
// rebuild.
void SetSize(ComViewLoader& view, int kind, int hash, float width, float height) {
    view.GetTS(kind, hash)->AddRect().sizeDelta = {width, height};
}

// The height stays as it is.
void SetWidth(ComViewLoader& view, int kind, int hash, float width) {
    view.GetTS(kind, hash)->AddRect().sizeDelta.x = width;
}

// Reads the same field that `SetSize` writes.
Vec2 GetSize(ComViewLoader& view, int kind, int hash) {
    return view.GetTS(kind, hash)->AddRect().sizeDelta;
}

// Affects one axis: with axis 1 and a preferred height of 80 the height becomes 80 and the width
// stays. The raw number goes on to `GetPreferredSize`, which maps it in the same way, so that both
// speak of the same axis.
void SetLayoutSize(ComViewLoader& view, int kind, int hash, int axis) {
    Layout::SetSize(*view.GetTS(kind, hash), AxisOf(axis), GetPreferredSize(view, kind, hash, axis));
}

float GetPreferredSize(ComViewLoader& view, int kind, int hash, int axis) {
    return Layout::PreferredSize(*view.GetTS(kind, hash), AxisOf(axis));
}

// Changes what the element asks of its layout, not its present size.
void SetPreferredWidth(ComViewLoader& view, int kind, int hash, float value) {
    Ref(view.GetElem(kind, hash))->preferredWidth = value;
}

void SetPreferredHeight(ComViewLoader& view, int kind, int hash, float value) {
    Ref(view.GetElem(kind, hash))->preferredHeight = value;
}

// Asks the grid alone, whereas `GetPreferredSize` asks for the preferred size of the whole object.
// The widget needs a `GridLayoutGroup` on it.
float GetPreferredWidthLayoutGroup(ComViewLoader& view, int kind, int hash) {
    return Ref(view.GetComp<GridLayoutGroup>(kind, hash))->GetLayoutSize(Axis::Horizontal).preferred;
}

float GetPreferredHeightLayoutGroup(ComViewLoader& view, int kind, int hash) {
    return Ref(view.GetComp<GridLayoutGroup>(kind, hash))->GetLayoutSize(Axis::Vertical).preferred;
}

void AdjusePreferredSize(ComViewLoader& view) {
    // The rebuild has to come first, since the sizes read below are its result. A root that ends
    // up 300 wide and 120 high then asks for just that from a layout around it.
    Layout::Rebuild(*view.OwnerRect());
    const Ref<LayoutElement> element = view.OwnerLayout();
    element->preferredHeight = view.OwnerRect()->AddRect().sizeDelta.y;
    element->preferredWidth = view.OwnerRect()->AddRect().sizeDelta.x;
}

void SetTxt(ComViewLoader& view, int hash, const std::string& text) {
    ViewTool::SetText(view.GetComp(txt_, hash), text);
}

std::string GetTxt(ComViewLoader& view, int hash) {
    return view.Need<Text>(txt_, hash).text;
}

// The height that the text would like to have, which may differ from that of its rectangle.
float GetTextPreferredHeight(ComViewLoader& view, int hash) {
    return view.Need<Text>(txt_, hash).PreferredSize().y;
}

void AddGrayText(ComViewLoader& view, int hash) {
    ViewTool::AddGrayText(view.TryGetComp(txt_, hash));
}

void SetToggleWithGroupIndex(ComViewLoader& view, int hash, bool on, int index) {
    const Ref<SceneObject> child = view.GetCompChild(tog_group_, hash, index);
    // The index counts the group's children, so the child at that place has to be a toggle itself.
    const Ref<Toggle> toggle = child->GetComponent<Toggle>();
    // Setting the state that a toggle already has raises no event, so the listeners are called by
    // hand then. A toggle that is on and is set to on calls them with true; one that is off
    // changes, and the change calls them.
    toggle->IsOn() == on ? toggle->onValueChanged(on) : toggle->SetIsOn(on);
}

// The text goes to the field's placeholder, so what the user has typed stays.
void SetInputPlaceHolder(ComViewLoader& view, int hash, const std::string& text) {
    ViewTool::SetText(view.Need<InputField>(inp_, hash).placeholder.get(), text);
}

void SetInputFocus(ComViewLoader& view, int hash, bool) {
    view.Need<InputField>(inp_, hash).Select();
}

} // namespace Orvan::ViewWidgets
