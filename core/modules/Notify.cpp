/*
 * Keeps the script listeners of a channel by event key. Adding and removing build a new list and
 * swap it in, so a dispatch that holds the old one goes on undisturbed. A key whose last listener
 * is removed stays, with an empty list.
 */
#include "core/modules/Notify.h"

namespace Orvan {

ORVAN_DEFINE(CompNotify)
ORVAN_DEFINE(CompNotifyLuaAndCS)
ORVAN_DEFINE(CompNotifyCtrl)
ORVAN_DEFINE(CompNotifyView)
ORVAN_DEFINE(CompNotifyTouch)

void CompNotifyLuaAndCS::AddLuaListener(std::int32_t key, const ScriptFunction& function) {
    // A new key gets a null pointer here, which is why the next line starts from an empty list in
    // that case.
    Functions& current = mFunctions[key];
    auto next = current ? std::make_shared<std::vector<ScriptFunction>>(*current)
                        : std::make_shared<std::vector<ScriptFunction>>();
    next->push_back(function);
    current = std::move(next);
}

void CompNotifyLuaAndCS::RemoveLuaListener(std::int32_t key, const ScriptFunction& function) {
    Functions& current = Of(key);
    const auto found = std::find(current->begin(), current->end(), function);
    if (found == current->end()) return;
    auto next = std::make_shared<std::vector<ScriptFunction>>(*current);
    // The position is carried over as an offset, since the iterator found belongs to the old list.
    next->erase(next->begin() + (found - current->begin()));
    current = std::move(next);
}

void CompNotifyLuaAndCS::DispatchLua(std::int32_t key, std::span<const Value> datas) {
    // A copy of the pointer, not a reference: it keeps the list alive when a function adds or
    // removes listeners or disposes of the channel.
    const Functions functions = Of(key);
    for (const ScriptFunction& function : *functions)
        RunGuarded([&] { function.CallAll(datas.data(), datas.size()); });
}

void CompNotifyLuaAndCS::OnDispose() {
    CompNotify::OnDispose();
    mFunctions.clear();
}

CompNotifyLuaAndCS::Functions& CompNotifyLuaAndCS::Of(std::int32_t key) {
    const auto found = mFunctions.find(key);
    if (found == mFunctions.end())
        throw KeyNotFound("event " + std::to_string(key) + " has no script listener");
    return found->second;
}

} // namespace Orvan
