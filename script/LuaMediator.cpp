/*
 * Forwards the life of a UI module to script functions whose full names are composed in the
 * constructor. InitUI loads the module's file before its first call into it; opening, reopening
 * and closing then pass their values on through LuaMgr. After Clear, InitUI can run again without
 * requiring the file anew.
 */
#include "script/LuaMediator.h"

#include "base/Text.h"
#include "core/log/UtilLog.h"
#include "core/util/Util.h"
#include "script/LuaMgr.h"

namespace Orvan {

ORVAN_DEFINE(LuaMediator)

namespace {

std::string FunctionName(const std::string& module, const char* step) {
    return Format("{0}Mediator.{1}", module, std::string_view(step));
}

} // namespace

LuaMediator::LuaMediator(const std::string& module, const std::string& folder)
    : mInitUIFun(FunctionName(module, ConstInitUI)),
      mOnEnterFun(FunctionName(module, ConstOnEnter)),
      mOnExitFun(FunctionName(module, ConstOnExit)),
      mOnReEnterFun(FunctionName(module, ConstOnReEnter)),
      mClear(FunctionName(module, ConstClear)) {
    mModule = module;
    mFolder = folder;
}

std::string LuaMediator::GetFile() const {
    return Format("{1}/{0}/{0}Mediator", mModule, mFolder);
}

void LuaMediator::CallFunction(const std::string& fun, const ValueList& param) {
    // An empty list becomes null, since CallFunctionParem takes null for a call without arguments
    // and reports an empty list as an error.
    LuaMgr::Instance().CallFunctionParem(fun, param.empty() ? nullptr : &param);
}

void LuaMediator::InitUI() {
    if (!mIsRequire) {
        LuaMgr::Instance().RequireFile(GetFile());
        mIsRequire = true;
    }
    LuaMgr::Instance().CallFunctionObj(mInitUIFun, this);
    // Not reached when the file or the function throws, so IsFinishInit stays false.
    mIsFinishInit = true;
}

void LuaMediator::OnEnter(const ValueList& param) {
    Reparent();
    CallFunction(mOnEnterFun, param);
}

void LuaMediator::OnExit(const ValueList& param) {
    CallFunction(mOnExitFun, param);
}

void LuaMediator::OnReOpen(const ValueList& param) {
    Reparent();
    CallFunction(mOnReEnterFun, param);
    if (LuaPanel) Util::SetUIDepth(&LuaPanel->mCanvas->GetSceneObject(), true);
}

void LuaMediator::Clear() {
    GameMediator::Clear();
    mIsFinishInit = false;
    if (LuaMgr::Instance().IsHasFunction(mClear)) {
        LuaMgr::Instance().CallFunctionObj(mClear, this);
    } else {
        UtilLog::LogError("缺少 释放方法 " + mClear + "()");
    }
}

} // namespace Orvan
