/*
 * Passes events to the notification channels and opens and closes the registered UI modules. An
 * event finds its channel by number. A module is found by name in a registry that the whole
 * program shares, and its item then drives the controller and the mediator in a fixed order. A
 * module must be registered before it is opened. Closing by name and closing all of them log a
 * failure, while opening lets it reach the caller.
 */
#include "core/modules/Facade.h"

#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "core/modules/Mediator.h"

namespace Orvan {
namespace {

ScriptFunction sNetFunction;
SlotMap<std::string, std::shared_ptr<FacadeItem>> sFacades;

// Shared: a module may replace its own entry while it opens.
std::shared_ptr<FacadeItem> ItemOf(std::string_view name) {
    if (const auto* item = sFacades.Find(name)) return *item;
    throw KeyNotFound("there is no module " + std::string(name));
}

// Keeps a module that fails to close from stopping the loop in CloseAllWithoutRecord.
template <class Action> void LogFailure(std::string_view name, const Action& action) {
    try {
        action();
    } catch (const std::exception& failure) {
        Logger::LogError("error close " + std::string(name) + " ex " + failure.what());
    }
}

} // namespace

FacadeItem::FacadeItem(UIController* controller, Orvan::Mediator* mediator)
    : mController(controller),
      Mediator(mediator) {
    // Init runs before the controller is handed its mediator, so it can't rely on that call having
    // been made.
    mController->Init();
    mController->SetMediator(mediator);
}

void FacadeItem::OpenModule() {
    const ValueList param = OpenData; // the module may open itself again on the way
    mController->OnEnter(param);
}

void FacadeItem::CloseModule() {
    // A copy, so that closing this item again from within OnExit can assign CloseData without
    // changing the list in use.
    const ValueList param = CloseData;
    mController->OnExit(param);
}

CompNotifyLuaAndCS* Facade::GetNotifyByIndex(int index) {
    switch (index) {
    case NotifyCtrl:
        return Gamer::Get<CompNotifyCtrl>().get();
    case NotifyView:
        return Gamer::Get<CompNotifyView>().get();
    case NotifyTouch:
        return Gamer::Get<CompNotifyTouch>().get();
    default:
        return nullptr;
    }
}

CompNotifyLuaAndCS& Facade::Channel(int index) {
    if (CompNotifyLuaAndCS* channel = GetNotifyByIndex(index)) return *channel;
    throw NullReference("there is no notification channel " + std::to_string(index));
}

void Facade::AddLuaListener(int index, std::int32_t key, const ScriptFunction& function) {
    Channel(index).AddLuaListener(key, function);
}

void Facade::RemoveLuaListener(int index, std::int32_t key, const ScriptFunction& function) {
    Channel(index).RemoveLuaListener(key, function);
}

void Facade::Dispatch(int index, std::int32_t key) {
    Channel(index).Dispatch(key);
}

void Facade::Dispatch(int index, std::int32_t key, const ValueList& datas) {
    CompNotifyLuaAndCS& channel = Channel(index);
    channel.Dispatch(key, datas);
    // DispatchLua throws for a key that never had a script listener, hence the question first. It
    // is asked after the native listeners ran, so a script function that one of them adds is
    // called for this event too.
    if (channel.ContainsKeyLua(key)) channel.DispatchLua(key, datas);
}

void Facade::DispatchLuaCtrlBySystem(std::int32_t key, const Value& data) {
    RunGuarded([&] { ScriptHost::Call("Notify.CtrlCsToLuaBySystem", key, data); });
}

void Facade::PVEEditRestart() {
    ScriptHost::Call("Notify.PVEEditRestart");
}

void Facade::PVPEditRestart() {
    ScriptHost::Call("Notify.PVPEditRestart");
}

void Facade::SetNetFunction(const ScriptFunction& function) {
    sNetFunction = function;
}

void Facade::DispatchNet(const Value& message) {
    sNetFunction(message);
}

void Facade::RegisterFacade(std::shared_ptr<FacadeItem> item) {
    // Copied first, because the item is moved away in the same call that takes its name.
    const std::string name = item->Name;
    sFacades.Set(name, std::move(item));
}

bool Facade::IsHas(std::string_view name) {
    return sFacades.Contains(name);
}

bool Facade::IsOpen(std::string_view name) {
    return ItemOf(name)->IsOpened;
}

void Facade::Open(std::string_view name, bool isNotify, const ValueList& param) {
    const auto item = ItemOf(name);
    // A closed module opens at once. An opened one is entered again, with the new data, only when
    // its mediator has finished its set-up.
    if (!item->IsOpened || item->Mediator->IsFinishInit()) Open(*item, isNotify, param);
}

void Facade::Open(FacadeItem& item, bool isNotify, const ValueList& param) {
    // Set before OpenModule, so that a nested open by name sees the module as opened and has to
    // pass the IsFinishInit test.
    item.IsOpened = true;
    item.OpenData = param;
    item.Mediator->SetIsNotify(isNotify);
    item.OpenModule();
    // The mediator takes this only if it is already running when OpenModule returns; otherwise its
    // state stays as it was.
    item.Mediator->SetMediatorState(eMediatorState::open);
}

void Facade::Close(std::string_view name, const ValueList& param) {
    LogFailure(name, [&] {
        const auto item = ItemOf(name);
        if (item->IsOpened) Close(*item, param);
    });
}

void Facade::Close(FacadeItem& item, const ValueList& param) {
    // State and flag change before the controller's OnExit runs, so a nested close by name finds
    // the module closed and does nothing.
    item.Mediator->SetMediatorState(eMediatorState::close);
    item.IsOpened = false;
    item.CloseData = param;
    item.CloseModule();
}

void Facade::CloseAll() {
    CloseAllWithoutRecord();
}

void Facade::CloseAllWithoutRecord() {
    for (auto entry = sFacades.begin(); entry != sFacades.end(); ++entry) {
        // Holds the item until its close is over, even if its entry is replaced meanwhile.
        const std::shared_ptr<FacadeItem> item = entry->second;
        if (!item->IsOpened || !item->CloseOnLoadLevel) continue;
        LogFailure(item->Name, [&] { Close(*item, item->CloseData); });
    }
}

void Facade::AddDependPath(std::string_view name, const std::string& path) {
    ItemOf(name)->Mediator->AddDependRes(path);
}

} // namespace Orvan
