/*
 * Connects the events of a view's widgets to script functions. Each binder finds its widget, lets
 * the view wrap the function in a callback with `_addFunc`, and adds a lambda that holds this
 * callback and turns the event's arguments into those that the script gets. Buttons meet in
 * `BindClick`, toggle groups in `BindToggles` and drags in `BindPositions`; the rest subscribe
 * directly or through `BindPointer`. Binders add listeners, so that binding twice calls twice,
 * except `BindToggleGroupAndRemove`, which clears the toggles' value listeners first.
 */
#include "ui/binder/ViewEvents.h"

#include <utf8proc.h>

#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigButtonAudio.h"
#include "data/ConfigMgr.h"
#include "engine/EngineTime.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "platform/audio/AudioMgr.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/DragItem.h"

namespace Orvan::ViewEvents {
namespace {

constexpr int kCloseSound = 657, kToggleSound = 612;

// Of the sprite that the button shows, or empty.
std::string SpriteOf(const ButtonEx& button) {
    // A graphic that is no `Image` and an image without a sprite give the same empty name, which
    // the callers take as "no sprite sound".
    const Image* image = As<Image>(button.GetGraphic());
    return image && image->sprite ? image->sprite->name : std::string();
}

// The button's name goes before its sprite: `btn_close` plays 657 whatever it shows, and its
// sprite isn't looked up. Another button without a sprite gets 0, which is silent, as is any
// number below 1 from the configuration.
void PlayButtonSound(const std::string& button, const std::string& sprite) {
    const int sound = button == "btn_close" ? kCloseSound
                      : sprite.empty()      ? 0
                                            : Config::ConfigMgr::GetButtonAudioConfig().GetAudio(sprite);
    if (sound > 0) AudioMgr::Instance().PlayAudio(sound);
}

// Without pictures, and without characters that no font knows.
std::string WithoutSymbols(const std::string& text) {
    // The filter sees UTF-16 units, not whole characters. A character above U+FFFF is two
    // surrogates here, both of category CS, so that it goes as a whole: "a", U+1F600, "b" becomes
    // "ab". This also takes letters from those ranges. Symbols below, such as U+2600, go by
    // category SO.
    std::u16string units = ToUtf16(text);
    std::erase_if(units, [](char16_t unit) {
        const utf8proc_category_t category = utf8proc_category(unit);
        return category == UTF8PROC_CATEGORY_CS || category == UTF8PROC_CATEGORY_SO ||
               category == UTF8PROC_CATEGORY_CN;
    });
    return ToUtf8(units);
}

// `target` is the component that the view registers the callback with. The script gets the event's
// own data object by pointer, not a copy.
void BindPointer(ComViewLoader& view, PointerEvent& event, const Component& target,
                 const ScriptFunction& fn) {
    event += [call = view._addFunc(fn, &target)](PointerData& data) { (*call)(&data); };
}

// One callback serves the whole group and learns from its arguments which toggle changed. The
// index is the child's place under the group, counted with children that are no toggles: toggle,
// label, toggle report 0 and 2. `SetToggleWithGroupIndex` takes an index among the children as
// well.
void BindToggles(ComViewLoader& view, int hash, const ComViewLoader::CallbackPtr& call, bool isAlone) {
    auto& group = view.Need<ToggleGroup>(tog_group_, hash);
    for (int i = 0; i < group.GetTransform().ChildCount(); ++i) {
        const Transform* child = group.GetTransform().Child(i);
        const Ref<Toggle> toggle = child ? child->GetComponent<Toggle>() : nullptr;
        if (!toggle) continue;
        // Must come before the new listener is added, or it would be cleared along with the old
        // ones.
        if (isAlone) toggle->onValueChanged.Clear();
        toggle->onValueChanged += [call, toggle, i](bool isOn) { (*call)(isOn, toggle, i); };
        if (isAlone) {
            toggle->SetGroup(&group);
            // Clearing has also removed the listener by which `UIToggleCheck` swaps its two
            // objects, so it has to subscribe again.
            if (auto* check = toggle->GetComponent<UIToggleCheck>()) check->BindEvent();
        }
        // Assigned, not added: however often the group is bound, a click plays the sound once.
        EventTriggerListener::Get(toggle->GetSceneObject()).onClick = [](SceneObject*) {
            AudioMgr::Instance().PlayAudio(kToggleSound);
        };
    }
}

// The three handlers share one trigger on the object. Unlike with `BindPointer`, the script gets
// just the pointer's position and not the event data.
void BindPositions(ComViewLoader& view, SceneObject& object, const ScriptFunction& fnBegin,
                   const ScriptFunction& fnDrag, const ScriptFunction& fnEnd) {
    auto* trigger = UtilGameObject::AddComponetIfNone<EventTrigger>(&object);
    const auto bind = [&](PointerEvent& event, const ScriptFunction& fn) {
        event += [call = view._addFunc(fn, trigger)](PointerData& data) { (*call)(data.position); };
    };
    bind(trigger->onBeginDrag, fnBegin);
    bind(trigger->onDrag, fnDrag);
    bind(trigger->onEndDrag, fnEnd);
}

} // namespace

// The member pointer picks the event, so that one binder serves each event of the button that has
// no arguments, such as `onPressDown` or `onDownExit`.
void BindPress(ComViewLoader& view, const WidgetKey& widget, Event<> LongPressButton::*event,
               const ScriptFunction& fn) {
    auto& button = view.Need<LongPressButton>(btnLP_, widget);
    button.*event += [call = view._addFunc(fn, &button)] { (*call)(); };
}

void BindRelay(ComViewLoader& view, const WidgetKey& widget, PointerEvent OrvanEventTrigger::*event,
               const ScriptFunction& fn) {
    view.Need<LongPressButton>(btnLP_, widget); // or throws
    // The event belongs to the trigger and not to the button, so the trigger is also what the
    // callback is registered with.
    OrvanEventTrigger* trigger = view.GetTrigger(btnLP_, widget.hash);
    BindPointer(view, trigger->*event, *trigger, fn);
}

void BindItem(ComViewLoader& view, int kind, int hash, PointerEvent DragItem::*event,
              const ScriptFunction& fn) {
    DragItem* item = view.GetDragItem(kind, hash);
    BindPointer(view, item->*event, *item, fn);
}

// Order matters in the listener: name and sprite are read first, then the click is stamped, the
// script runs and the sounds follow. A script that throws is reported, and neither sound plays.
void BindClick(ComViewLoader& view, ButtonEx& target, const ScriptFunction& fn) {
    target.AddListener([call = view._addFunc(fn, &target), button = Ref(&target)] {
        try {
            const std::string name = button->Name(), sprite = SpriteOf(*button); // the call may end the view
            if (UtilClick::IsVaildTouch()) {
                // Stamped before the script runs, so that the click counts as the last one even
                // when the script throws.
                UtilClick::last = EngineTime::UnscaledTime();
                UtilClick::LastFrameCount = EngineTime::FrameCount();
                (*call)(button);
                PlayButtonSound(name, sprite);
            }
            // Outside the guard: a click that comes too early doesn't reach the script or
            // `PlayButtonSound`, but the sprite's name is still handed to the audio manager.
            if (!sprite.empty()) AudioMgr::Instance().PlayBySpriteName(sprite);
        } catch (const std::exception& failure) {
            // Caught here, a failing script doesn't disturb the code that raised the click.
            Util::ReportError(failure);
        }
    });
}

void BindBtn(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    BindClick(view, view.Need<ButtonEx>(btn_, widget), fn);
}

// `LongPressButton` passes a click on to `ButtonEx` only if the press hasn't become a long one, so
// one press doesn't count as both.
void BindBtnLongPressClick(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    BindClick(view, view.Need<LongPressButton>(btnLP_, widget), fn);
}

void BindBtnLongPress(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    auto& button = view.Need<LongPressButton>(btnLP_, widget);
    BindPointer(view, button.onLongPress, button, fn);
}

void BindSld(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    auto& slider = view.Need<Slider>(sld_, widget);
    slider.onValueChanged += [call = view._addFunc(fn, &slider)](float value) { (*call)(value); };
}

void BindDropdown(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    auto& dropdown = view.Need<Dropdown>(drop_, widget);
    dropdown.onValueChanged += [call = view._addFunc(fn, &dropdown)](int index) { (*call)(index); };
}

// For a single toggle: the script gets just the new state, and no click sound is attached as it is
// in `BindToggles`.
void BindTog(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    auto& toggle = view.Need<Toggle>(tog_, widget);
    toggle.onValueChanged += [call = view._addFunc(fn, &toggle)](bool isOn) { (*call)(isOn); };
}

// Listeners that are already on the toggles stay. A second binding makes the script run twice for
// each change.
void BindToggleGroup(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    BindToggles(view, widget.hash, view._addFunc(fn, view.GetComp(tog_group_, widget)), false);
}

void BindToggleGroupAndRemove(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    // A function that the view already knows keeps its callback, so that binding the same group
    // again and again doesn't register it anew each time.
    ComViewLoader::CallbackPtr call = view.FindFunc(fn);
    if (!call) call = view._addFunc(fn, view.GetComp(tog_group_, widget));
    BindToggles(view, widget.hash, call, true);
}

void BindInp(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fnChanged,
             const ScriptFunction& fnEndEdit) {
    auto& field = view.Need<InputField>(inp_, widget);
    // Either function may be empty; then nothing is subscribed for that event.
    if (fnChanged) {
        field.onValueChanged +=
            [call = view._addFunc(fnChanged), self = Ref(&field)](const std::string& text) {
                const std::string plain = WithoutSymbols(text);
                // Writing back raises the event again, now with a text that stays.
                if (plain != text) return self->SetText(plain);
                (*call)(plain);
            };
    }
    if (fnEndEdit)
        field.onEndEdit += [call = view._addFunc(fnEndEdit)](const std::string& text) { (*call)(text); };
}

// The drag area is a widget of kind `empty_`, an `Empty4Raycast`, and not one of kind `img_`.
void BindImgDrag(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fnBegin,
                 const ScriptFunction& fnDrag, const ScriptFunction& fnEnd) {
    BindPositions(view, view.GetComp(empty_, widget)->GetSceneObject(), fnBegin, fnDrag, fnEnd);
}

// Takes the object itself instead of a declared widget; the `RawImage` has to be on that very
// object, not on a child.
void BindRawImgDrag(ComViewLoader& view, SceneObject& object, const ScriptFunction& fnBegin,
                    const ScriptFunction& fnDrag, const ScriptFunction& fnEnd) {
    BindPositions(view, Ref(object.GetComponent<RawImage>())->GetSceneObject(), fnBegin, fnDrag, fnEnd);
}

} // namespace Orvan::ViewEvents
