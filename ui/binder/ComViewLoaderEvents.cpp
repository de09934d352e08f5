// The part of the binder that binds script functions to the events of widgets.

#include <utf8proc.h>

#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigButtonAudio.h"
#include "data/ConfigMgr.h"
#include "engine/EngineTime.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "platform/audio/AudioMgr.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/DragItem.h"

namespace Orvan {
namespace {

// The first goes with buttons named "btn_close", the second with clicks on the toggles of a group.
constexpr int kCloseSound = 657, kToggleSound = 612;

// Of the sprite that the button shows, or empty.
std::string SpriteOf(const ButtonEx& button) {
    // Empty covers both a graphic that isn't an Image and an Image without a sprite.
    const Image* image = As<Image>(button.GetGraphic());
    return image && image->sprite ? image->sprite->name : std::string();
}

void PlayButtonSound(const std::string& button, const std::string& sprite) {
    // The name goes before the picture: "btn_close" gets its own sound whatever it shows. Other
    // buttons are looked up by sprite, and without one the result is 0, which plays nothing.
    const int sound = button == "btn_close" ? kCloseSound
                      : sprite.empty()      ? 0
                                            : Config::ConfigMgr::GetButtonAudioConfig().GetAudio(sprite);
    if (sound > 0) AudioMgr::Instance().PlayAudio(sound);
}

// Without pictures, and without characters that no font knows.
std::string WithoutSymbols(const std::string& text) {
    // Works on UTF-16 units, so a character above U+FFFF appears as two surrogates, and both are
    // of category CS. "a", U+1F600, "b" is four units and leaves "ab". Rare ideographs above
    // U+FFFF go the same way.
    std::u16string units = ToUtf16(text);
    std::erase_if(units, [](char16_t unit) {
        const utf8proc_category_t category = utf8proc_category(unit);
        // CS are surrogates, SO symbols such as U+2600, and CN code points that aren't assigned.
        return category == UTF8PROC_CATEGORY_CS || category == UTF8PROC_CATEGORY_SO ||
               category == UTF8PROC_CATEGORY_CN;
    });
    return ToUtf8(units);
}

} // namespace

void ComViewLoader::BindPointer(PointerEvent& event, const Component& target, const ScriptFunction& fn) {
    // The listener shares ownership of the callback, so the object stays valid after the binder
    // has dropped its list. Binding adds to the event: two bindings mean two calls.
    event += [call = _addFunc(fn, &target)](PointerData& data) { (*call)(&data); };
}

void ComViewLoader::BindPress(const WidgetKey& widget, Event<> LongPressButton::*event,
                              const ScriptFunction& fn) {
    // The widget is looked up before `_addFunc` runs, so a missing button throws without leaving a
    // function in the list. These events carry no data, and the script is called without
    // arguments.
    auto& button = Need<LongPressButton>(btnLP_, widget);
    button.*event += [call = _addFunc(fn, &button)] { (*call)(); };
}

void ComViewLoader::BindRelay(const WidgetKey& widget, PointerEvent OrvanEventTrigger::*event,
                              const ScriptFunction& fn) {
    // Only the check counts here. `GetTrigger` adds a trigger to whatever object it finds, so it
    // wouldn't notice a widget of the wrong class.
    Need<LongPressButton>(btnLP_, widget); // or throws
    OrvanEventTrigger* trigger = GetTrigger(btnLP_, widget.hash);
    BindPointer(trigger->*event, *trigger, fn);
}

void ComViewLoader::BindItem(int kind, int hash, PointerEvent DragItem::*event, const ScriptFunction& fn) {
    // The DragItem is added to the widget's object on first use, so the prefab needn't have one.
    DragItem* item = GetDragItem(kind, hash);
    BindPointer(item->*event, *item, fn);
}

void ComViewLoader::BindClick(ButtonEx& target, const ScriptFunction& fn) {
    // The listener catches its own failures, so an exception from the script is reported and
    // doesn't reach the button that raised the click.
    target.AddListener([call = _addFunc(fn, &target), button = Ref(&target)] {
        try {
            const std::string name = button->Name(), sprite = SpriteOf(*button); // the call may end the view
            if (UtilClick::IsVaildTouch()) {
                // Time and frame are stored before the script runs, so a click whose function
                // throws still counts as the last one.
                UtilClick::last = EngineTime::UnscaledTime();
                UtilClick::LastFrameCount = EngineTime::FrameCount();
                (*call)(button);
                // Uses the copies taken above, since the button may be gone by now. If the script
                // throws, neither this sound nor the sprite's is played.
                PlayButtonSound(name, sprite);
            }
            // Outside the check on purpose of the flow: the sprite's sound is played for a click
            // that was turned down, too.
            if (!sprite.empty()) AudioMgr::Instance().PlayBySpriteName(sprite);
        } catch (const std::exception& failure) {
            Util::ReportError(failure);
        }
    });
}

void ComViewLoader::BindBtn(const WidgetKey& widget, const ScriptFunction& fn) {
    BindClick(Need<ButtonEx>(btn_, widget), fn);
}

void ComViewLoader::BindBtnLongPressClick(const WidgetKey& widget, const ScriptFunction& fn) {
    // The ordinary click of a long-press button takes the same path as that of a plain one, with
    // the same check and sounds. `BindBtnLongPressNormalClick` uses an event of its own and has
    // neither.
    BindClick(Need<LongPressButton>(btnLP_, widget), fn);
}

void ComViewLoader::BindBtnLongPress(const WidgetKey& widget, const ScriptFunction& fn) {
    auto& button = Need<LongPressButton>(btnLP_, widget);
    // Unlike the other press events this one carries pointer data, so it goes through
    // `BindPointer` and not `BindPress`.
    BindPointer(button.onLongPress, button, fn);
}

void ComViewLoader::BindBtnLongPressUp(const WidgetKey& widget, const ScriptFunction& fn) {
    BindPress(widget, &LongPressButton::onLongPressUp, fn);
}

void ComViewLoader::BindBtnLongPressDown(const WidgetKey& widget, const ScriptFunction& fn) {
    BindPress(widget, &LongPressButton::onPressDown, fn);
}

void ComViewLoader::BindBtnLongPressNormalUp(const WidgetKey& widget, const ScriptFunction& fn) {
    // "NormalUp" stands for `onPressUp`; the release after a long press is `onLongPressUp`, bound
    // by `BindBtnLongPressUp`.
    BindPress(widget, &LongPressButton::onPressUp, fn);
}

void ComViewLoader::BindBtnLongPressNormalClick(const WidgetKey& widget, const ScriptFunction& fn) {
    BindPress(widget, &LongPressButton::onNormalClick, fn);
}

void ComViewLoader::BindBtnLongPressDownEnter(const WidgetKey& widget, const ScriptFunction& fn) {
    BindPress(widget, &LongPressButton::onDownEnter, fn);
}

void ComViewLoader::BindBtnLongPressDownExit(const WidgetKey& widget, const ScriptFunction& fn) {
    BindPress(widget, &LongPressButton::onDownExit, fn);
}

void ComViewLoader::BindBtnLongPressDrag(const WidgetKey& widget, const ScriptFunction& fn) {
    // The three drag events come from an OrvanEventTrigger on the button's object, not from the
    // button, hence the relay.
    BindRelay(widget, &OrvanEventTrigger::onDrag, fn);
}

void ComViewLoader::BindBtnLongPressDragBegin(const WidgetKey& widget, const ScriptFunction& fn) {
    BindRelay(widget, &OrvanEventTrigger::onDragBegin, fn);
}

void ComViewLoader::BindBtnLongPressDragEnd(const WidgetKey& widget, const ScriptFunction& fn) {
    BindRelay(widget, &OrvanEventTrigger::onDragEnd, fn);
}

void ComViewLoader::BindDragItemOnDrag(int kind, int hash, const ScriptFunction& fn) {
    BindItem(kind, hash, &DragItem::onDrag, fn);
}

void ComViewLoader::BindDragItemOnDragBegin(int kind, int hash, const ScriptFunction& fn) {
    BindItem(kind, hash, &DragItem::onDragBegin, fn);
}

void ComViewLoader::BindDragItemOnDragEnd(int kind, int hash, const ScriptFunction& fn) {
    BindItem(kind, hash, &DragItem::onDragEnd, fn);
}

void ComViewLoader::BindDragItemOnDragOut(int kind, int hash, const ScriptFunction& fn) {
    BindItem(kind, hash, &DragItem::onDragOut, fn);
}

void ComViewLoader::BindDragItemOnDragOutAtFirst(int kind, int hash, const ScriptFunction& fn) {
    BindItem(kind, hash, &DragItem::onDragOutAtFirst, fn);
}

void ComViewLoader::BindSld(const WidgetKey& widget, const ScriptFunction& fn) {
    auto& slider = Need<Slider>(sld_, widget);
    // The script gets the new value alone, not the slider; the dropdown and the toggle below do
    // likewise.
    slider.onValueChanged += [call = _addFunc(fn, &slider)](float value) { (*call)(value); };
}

void ComViewLoader::BindDropdown(const WidgetKey& widget, const ScriptFunction& fn) {
    auto& dropdown = Need<Dropdown>(drop_, widget);
    dropdown.onValueChanged += [call = _addFunc(fn, &dropdown)](int index) { (*call)(index); };
}

void ComViewLoader::BindTog(const WidgetKey& widget, const ScriptFunction& fn) {
    auto& toggle = Need<Toggle>(tog_, widget);
    toggle.onValueChanged += [call = _addFunc(fn, &toggle)](bool isOn) { (*call)(isOn); };
}

void ComViewLoader::BindToggleGroup(const WidgetKey& widget, const ScriptFunction& fn) {
    // One callback serves all toggles of the group, so it is listed, and later released, once.
    // Calling this again adds a second listener to each toggle.
    BindToggles(widget.hash, _addFunc(fn, GetComp(tog_group_, widget)), false);
}

void ComViewLoader::BindToggleGroupAndRemove(const WidgetKey& widget, const ScriptFunction& fn) {
    CallbackPtr call;
    // A function that is already known keeps its callback, so binding a group again and again
    // doesn't make the list grow. If it was added several times, the last one is taken.
    for (const CallbackPtr& known : _listAllFunc)
        if (known->Is(fn)) call = known;
    // An empty function is never listed, so it arrives here and is logged at each call.
    if (!call) call = _addFunc(fn, GetComp(tog_group_, widget));
    BindToggles(widget.hash, call, true);
}

void ComViewLoader::BindToggles(int hash, const CallbackPtr& call, bool isAlone) {
    auto& group = Need<ToggleGroup>(tog_group_, hash);
    for (int i = 0; i < group.GetTransform().ChildCount(); ++i) {
        const Transform* child = group.GetTransform().Child(i);
        // `i` counts all children, also those that are skipped: with a toggle, a label and a
        // toggle, the script gets 0 and 2.
        const Ref<Toggle> toggle = child ? child->GetComponent<Toggle>() : nullptr;
        if (!toggle) continue;
        // Removes the listeners of everybody, not just those of scripts, so this has to come
        // before the new one is added.
        if (isAlone) toggle->onValueChanged.Clear();
        toggle->onValueChanged += [call, toggle, i](bool isOn) { (*call)(isOn, toggle, i); };
        if (isAlone) {
            toggle->SetGroup(&group);
            // The clearing above spared no listener, so the check mark is told to bind its event
            // again.
            if (auto* check = toggle->GetComponent<UIToggleCheck>()) check->BindEvent();
        }
        // Assigned, not added, so binding twice doesn't double the sound, but an earlier `onClick`
        // is replaced. It hangs on the click and not on the value, so a change made by code is
        // silent.
        EventTriggerListener::Get(toggle->GetSceneObject()).onClick = [](SceneObject*) {
            AudioMgr::Instance().PlayAudio(kToggleSound);
        };
    }
}

void ComViewLoader::BindInp(const WidgetKey& widget, const ScriptFunction& fnChanged,
                            const ScriptFunction& fnEndEdit) {
    auto& field = Need<InputField>(inp_, widget);
    // Either function may be left out; that is tested here, so unlike in the other bindings
    // nothing is logged.
    if (fnChanged) {
        field.onValueChanged += [call = _addFunc(fnChanged), self = Ref(&field)](const std::string& text) {
            // Typing U+2600 after "ab" brings a text of three characters; "ab" is written back,
            // and the script hears once, with "ab".
            const std::string plain = WithoutSymbols(text);
            // Writing back raises the event again, now with a text that stays.
            if (plain != text) return self->SetText(plain);
            (*call)(plain);
        };
    }
    // Gets the text as it stands. The filter belongs to `fnChanged`, so with `fnEndEdit` alone
    // symbols do reach the script.
    if (fnEndEdit)
        field.onEndEdit += [call = _addFunc(fnEndEdit)](const std::string& text) { (*call)(text); };
}

void ComViewLoader::BindPositions(SceneObject& object, const ScriptFunction& fnBegin,
                                  const ScriptFunction& fnDrag, const ScriptFunction& fnEnd) {
    // The trigger is added once and reused, so a further call puts its listeners beside the
    // earlier ones.
    auto* trigger = UtilGameObject::AddComponetIfNone<EventTrigger>(&object);
    const auto bind = [&](PointerEvent& event, const ScriptFunction& fn) {
        // The script gets just the pointer's position, not the whole event. A missing function is
        // logged under the object's name.
        event += [call = _addFunc(fn, trigger)](PointerData& data) { (*call)(data.position); };
    };
    bind(trigger->onBeginDrag, fnBegin);
    bind(trigger->onDrag, fnDrag);
    bind(trigger->onEndDrag, fnEnd);
}

void ComViewLoader::BindImgDrag(const WidgetKey& widget, const ScriptFunction& fnBegin,
                                const ScriptFunction& fnDrag, const ScriptFunction& fnEnd) {
    // Only the widget's object is needed, so its class isn't checked.
    BindPositions(GetComp(empty_, widget)->GetSceneObject(), fnBegin, fnDrag, fnEnd);
}

void ComViewLoader::BindRawImgDrag(SceneObject& object, const ScriptFunction& fnBegin,
                                   const ScriptFunction& fnDrag, const ScriptFunction& fnEnd) {
    // Leads back to the same object; the way through RawImage makes having one a precondition.
    BindPositions(Ref(object.GetComponent<RawImage>())->GetSceneObject(), fnBegin, fnDrag, fnEnd);
}

} // namespace Orvan
