/*
 * Exposes the user interface to the scripts: graphics, controls and layout under `VexelEngine.UI`,
 * and pointer data under `VexelEngine.EventSystems`. Three `Binding` objects name the same UI
 * module and each adds its share of the classes. Events are not bound as fields; `BindEvent` turns
 * each into a pair of methods on its class, which call `Listeners` to change the native event.
 */
#include "core/log/Logger.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

// Scripts add and remove listeners of an event by methods of its class.
template <auto Event> struct Listeners;

// Splits a member pointer into its class and its event type, so that one template argument is
// enough. For `&Button::onClick`, `T` is `Button` and `Listener` is the item type of that event.
template <class T, class E, E T::*Event> struct Listeners<Event> {
    using Listener = typename E::Item;
    static void Add(T& object, const Listener& listener) {
        if (!listener) Logger::LogError("lua function is null, Target: " + object.GetSceneObject().name);
        object.*Event += listener;
    }
    // Removal goes by the listener itself, as `Add` returns no handle. A script has to keep the
    // function that it added if it wants to remove it later.
    static void Remove(T& object, const Listener& listener) { object.*Event -= listener; }
};

// The name is the common ending of both methods: "Click" gives `AddClick` and `RemoveClick`. The
// word `template` is needed before `bind` because the type of `type` depends on a template
// parameter.
template <auto Event, class C> void BindEvent(const C& type, const std::string& name) {
    type.template bind<&Listeners<Event>::Add>("Add" + name)
        .template bind<&Listeners<Event>::Remove>("Remove" + name);
}

const Binding kGraphics("VexelEngine.UI", [](const Module& ui) {
    ui.Class<UIBehaviour>();

    ui.Class<Graphic>()
        .members<&Graphic::color, &Graphic::raycastTarget>()
        .property<&Graphic::GetMaterial, &Graphic::SetMaterial>("material")
        .property<&Graphic::GetCanvas>("canvas")
        .property<&Graphic::Depth>("depth");

    ui.Class<Text>()
        .members<&Text::text, &Text::fontSize, &Text::alignment, &Text::lineSpacing, &Text::supportRichText>()
        .property<&Text::PreferredSize>("preferredSize");

    const Module anchor = ui.Sub("TextAnchor");
    int value = 0;
    // The order of the names sets their values, row by row: `UpperLeft` is 0, `MiddleCenter` 4 and
    // `LowerRight` 8. Inserting or moving a name shifts the numbers of those after it.
    for (const char* name : {"UpperLeft", "UpperCenter", "UpperRight", "MiddleLeft", "MiddleCenter",
                             "MiddleRight", "LowerLeft", "LowerCenter", "LowerRight"}) {
        anchor.constant(name, value++);
    }

    // `fillAmount` goes through its setter, so a write from a script runs the image's own code and
    // not a bare assignment.
    ui.Class<Image>()
        .members<&Image::sprite, &Image::preserveAspect, &Image::SetNativeSize>()
        .property<&Image::GetFillAmount, &Image::SetFillAmount>("fillAmount");

    ui.Class<RawImage>().members<&RawImage::texture>();

    ui.Class<Canvas>().members<&Canvas::sortingOrder, &Canvas::overrideSorting>();
    ui.Class<CanvasGroup>()
        .members<&CanvasGroup::alpha, &CanvasGroup::interactable, &CanvasGroup::blocksRaycasts>();
});

const Binding kControls("VexelEngine.UI", [](const Module& ui) {
    ui.Class<Selectable>().members<&Selectable::interactable, &Selectable::Select>();

    const auto button = ui.Class<Button>().members<&Button::Click>();
    BindEvent<&Button::onClick>(button, "Click");

    // Toggle, slider and input field all use the ending "ValueChanged", so scripts listen to each
    // of them by the same method name.
    const auto toggle = ui.Class<Toggle>().property<&Toggle::IsOn, &Toggle::SetIsOn>("isOn");
    BindEvent<&Toggle::onValueChanged>(toggle, "ValueChanged");

    const auto slider = ui.Class<Slider>()
                            .property<&Slider::GetValue, &Slider::SetValue>("value")
                            .property<&Slider::GetMin, &Slider::SetMin>("minValue")
                            .property<&Slider::GetMax, &Slider::SetMax>("maxValue")
                            .property<&Slider::IsWholeNumbers, &Slider::SetWholeNumbers>("wholeNumbers");
    BindEvent<&Slider::onValueChanged>(slider, "ValueChanged");

    const auto input = ui.Class<InputField>()
                           .members<&InputField::characterLimit>()
                           .property<&InputField::GetText, &InputField::SetText>("text");
    BindEvent<&InputField::onValueChanged>(input, "ValueChanged");
    // A second event on the same class needs its own ending, or its methods would take the names
    // of the first.
    BindEvent<&InputField::onEndEdit>(input, "EndEdit");
});

const Binding kLayout("VexelEngine.UI", [](const Module& ui) {
    ui.Class<LayoutElement>()
        .members<&LayoutElement::ignoreLayout, &LayoutElement::minWidth, &LayoutElement::minHeight,
                 &LayoutElement::preferredWidth, &LayoutElement::preferredHeight,
                 &LayoutElement::flexibleWidth, &LayoutElement::flexibleHeight>();
    ui.Class<ContentSizeFitter>()
        .members<&ContentSizeFitter::horizontalFit, &ContentSizeFitter::verticalFit>();
    ui.Class<GridLayoutGroup>()
        .members<&GridLayoutGroup::cellSize, &GridLayoutGroup::spacing, &GridLayoutGroup::constraintCount>();
});

// Scripts only read this data: the list consists of getters, with no function that changes it.
const Binding kPointer("VexelEngine.EventSystems", [](const Module& events) {
    using P = PointerData;
    events.Class<P>()
        .getters<&P::pointerId, &P::position, &P::delta, &P::pressPosition, &P::scrollDelta, &P::pressCamera,
                 &P::pointerEnter, &P::pointerPress, &P::pointerDrag, &P::dragging>();
});

} // namespace
} // namespace Orvan::Script
