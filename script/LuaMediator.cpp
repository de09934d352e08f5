#include "script/LuaMediator.h"

#include "base/Text.h"
#include "core/Util.h"
#include "core/UtilLog.h"
#include "script/LuaMgr.h"

namespace Orvan {

LuaMediator::LuaMediator(const std::string& module, const std::string& folder) {
    mModule = module;
    mFolder = folder;
}

std::string LuaMediator::GetFile() const {
    return Format("{1}/{0}/{0}Mediator", mModule, mFolder);
}

std::string LuaMediator::FunctionName(const char* step) const {
    return Format("{0}Mediator.{1}", mModule, std::string_view(step));
}

void LuaMediator::CallFunction(const std::string& fun, const ValueList& param) {
    LuaMgr::Instance().CallFunctionParem(fun, param.empty() ? nullptr : &param);
}

void LuaMediator::InitUI() {
    if (!mIsRequire) {
        LuaMgr::Instance().RequireFile(GetFile());
        mIsRequire = true;
    }
    LuaMgr::Instance().CallFunctionObj(FunctionName(ConstInitUI), this);
    mIsFinishInit = true;
}

void LuaMediator::OnEnter(const ValueList& param) {
    Reparent();
    CallFunction(FunctionName(ConstOnEnter), param);
}

void LuaMediator::OnExit(const ValueList& param) {
    CallFunction(FunctionName(ConstOnExit), param);
}

void LuaMediator::OnReOpen(const ValueList& param) {
    Reparent();
    CallFunction(FunctionName(ConstOnReEnter), param);
    if (LuaPanel) Util::SetUIDepth(&LuaPanel->mCanvas->GetSceneObject(), true);
}

void LuaMediator::Clear() {
    GameMediator::Clear();
    const std::string clear = FunctionName(ConstClear);
    if (LuaMgr::Instance().IsHasFunction(clear)) {
        LuaMgr::Instance().CallFunctionObj(clear, this);
    } else {
        UtilLog::LogError("缺少 释放方法 " + clear + "()");
    }
    mIsFinishInit = false;
}

} // namespace Orvan
