#pragma once

#include "core/Settings.h"
#include "core/modules/Notify.h"
#include "core/modules/ScriptHost.h"

namespace Orvan {

class Mediator;
class UIController;

// The notification channels of the root entity, as scripts number them.
enum NotifyIndex { NotifyCtrl = 1, NotifyView = 2, NotifyTouch = 3 };

// One UI module: its controller and mediator, registered under the module's name.
class FacadeItem {
public:
    // Starts the controller and gives it the mediator.
    FacadeItem(UIController* controller, Mediator* mediator);

    void OpenModule();  // with `OpenData`
    void CloseModule(); // with `CloseData`
    const std::string& ToString() const { return Name; }
    std::string Name;
    Ref<UIController> mController;
    Ref<Orvan::Mediator> Mediator;
    bool IsOpened = false;
    ValueList OpenData, CloseData;
    bool CloseOnLoadLevel = true; // closed by `Facade::CloseAll`
};

// The way to raise events and to open and close UI modules, from anywhere. Main thread only. What a
// listener throws is reported and doesn't reach who raises the event.
class Facade {
public:
    // By `NotifyIndex`; null for any other number.
    static CompNotifyLuaAndCS* GetNotifyByIndex(int index);
    // The same; throws `NullReference` when there is none.
    static CompNotifyLuaAndCS& Channel(int index);

    // To the native listeners of the command or view channel, not to scripts.
    template <class... T> static void Command(std::int32_t key, const T&... data) {
        Channel(NotifyCtrl).Dispatch<T...>(key, data...);
    }

    template <class... T> static void View(std::int32_t key, const T&... data) {
        Channel(NotifyView).Dispatch<T...>(key, data...);
    }

    template <class... T>
    static void AddViewListener(std::int32_t key, std::type_identity_t<NotifyHandler<T...>> handler) {
        Channel(NotifyView).AddListener<T...>(key, std::move(handler));
    }

    // A listener with a payload is removed only while the game is started.
    template <class... T>
    static void RemoveViewListener(std::int32_t key,
                                   const std::type_identity_t<NotifyHandler<T...>>& handler) {
        if (sizeof...(T) == 0 || Settings::IsStarter) Channel(NotifyView).RemoveListener<T...>(key, handler);
    }

    static void AddLuaListener(int index, std::int32_t key, const ScriptFunction& function);
    static void RemoveLuaListener(int index, std::int32_t key, const ScriptFunction& function);

    // How scripts raise an event. Without data it reaches native listeners only; with data (an empty list
    // will do) native listeners of a `ValueList`, then the script functions.
    static void Dispatch(int index, std::int32_t key);
    static void Dispatch(int index, std::int32_t key, const ValueList& datas);

    // Calls of the scripts' own dispatcher; nothing happens when the scripts don't have the function.
    template <class... Args> static void DispatchLuaCtrl(std::int32_t key, const Args&... args) {
        RunGuarded([&] { ScriptHost::Call("Notify.CtrlCsToLua", key, args...); });
    }

    template <class... Args> static void DispatchLuaView(std::int32_t key, const Args&... args) {
        RunGuarded([&] { ScriptHost::Call("Notify.ViewCsToLua", key, args...); });
    }

    static void DispatchLuaCtrlBySystem(std::int32_t key, const Value& data);
    static void PVEEditRestart();
    static void PVPEditRestart();

    // The script function that gets every network message; before it is set, messages are dropped.
    static void SetNetFunction(const ScriptFunction& function);
    static void DispatchNet(const Value& message);

    // The registry of modules. An item replaces an older one of the same name. Unknown names throw
    // `KeyNotFound`, except where said otherwise.
    static void RegisterFacade(std::shared_ptr<FacadeItem> item);
    static bool IsHas(std::string_view name);
    static bool IsOpen(std::string_view name);

    // Nothing happens while an opened module is still being set up. With `isNotify` the scripts are told
    // once that it has opened.
    static void Open(std::string_view name, bool isNotify, const ValueList& param = {});
    static void Open(FacadeItem& item, bool isNotify, const ValueList& param);
    // By name: a closed module is left alone, and whatever fails (an unknown name too) is logged.
    static void Close(std::string_view name, const ValueList& param = {});
    static void Close(FacadeItem& item, const ValueList& param);
    // Closes the opened modules that are marked for it, in the order they were registered, each with the
    // data of its last close.
    static void CloseAll();
    static void CloseAllWithoutRecord();

    // Adds a resource that the module loads before it opens.
    static void AddDependPath(std::string_view name, const std::string& path);
};

} // namespace Orvan
