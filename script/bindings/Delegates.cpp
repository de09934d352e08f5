/*
 * Registers by name the delegate types that scripts can use: those under `Orvan`, partly grouped
 * by an owner, and the general ones under `System`.
 */
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kOwnDelegates("Orvan", [](const Module& orvan) {
    const std::pair<const char*, std::vector<const char*>> kDelegates[] = {
        {"",
         {"TimeHandler", "NotifyHandler", "OnCheckDirty", "LoadHandler", "ZeroRefAsset", "OnTexture",
          "GameVoidAction_object", "GameVoidAction_int_int"}},
        {"ReloadChildCompoent", {"OnFillItem", "OnInitItem"}},
        {"HttpManager", {"OnHttpByteCallback", "OnHttpCallback"}},
        {"WrapContent", {"OnCreateItem", "OnFillItem", "OnCenterItem"}},
    };
    for (const auto& [sub, names] : kDelegates) {
        // For "" the first character is the terminating zero, so the names go on `Orvan` itself.
        // "WrapContent" gets a sub-module, which keeps its `OnFillItem` apart from that of
        // "ReloadChildCompoent".
        const Module owner = *sub ? orvan.Sub(sub) : orvan;
        for (const char* name : names)
            owner.delegate(name);
    }
});

const Binding kSystemDelegates("System", [](const Module& system) {
    for (const char* name : {"Action", "Predicate_int", "Action_int", "Comparison_int", "Func_int_int",
                             "Action_bool", "Func_bool", "Action_object", "Action_Orvan_DownloadInfo_string",
                             "Action_VexelEngine_SceneObject"}) {
        system.delegate(name);
    }
});

} // namespace
} // namespace Orvan::Script
