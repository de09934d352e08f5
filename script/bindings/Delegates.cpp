#include "script/bindings/Bindings.h"

namespace Orvan {

void Bindings::OwnDelegates(const Module& module) {
    const std::pair<const char*, std::vector<const char*>> kDelegates[] = {
        {"",
         {"TimeHandler", "NotifyHandler", "OnCheckDirty", "LoadHandler", "ZeroRefAsset", "OnTexture",
          "GameVoidAction_object", "GameVoidAction_int_int"}},
        {"ReloadChildCompoent", {"OnFillItem", "OnInitItem"}},
        {"HttpManager", {"OnHttpByteCallback", "OnHttpCallback"}},
        {"WrapContent", {"OnCreateItem", "OnFillItem", "OnCenterItem"}},
    };
    for (const auto& [sub, names] : kDelegates) {
        const Module owner = *sub ? module.Sub(sub) : module;
        for (const char* name : names)
            owner.delegate(name);
    }
}

void Bindings::SystemDelegates(const Module& module) {
    for (const char* name : {"Action", "Predicate_int", "Action_int", "Comparison_int", "Func_int_int",
                             "Action_bool", "Func_bool", "Action_object", "Action_Orvan_DownloadInfo_string",
                             "Action_VexelEngine_SceneObject"}) {
        module.delegate(name);
    }
}

} // namespace Orvan
