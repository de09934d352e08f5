#pragma once

#include "ui/GameMediator.h"

namespace Orvan {

// The mediator of a UI module whose look and behaviour are scripts. Each step calls the function of that
// name in the module's global table: "BagMediator.OnEnter" for the module "Bag". What a script throws
// reaches the caller.
class LuaMediator : public GameMediator {
    ORVAN_TYPE(LuaMediator, GameMediator)

public:
    static constexpr const char* ConstInitUI = "InitUI"; // gets the mediator, and builds the module's views
    static constexpr const char* ConstOnEnter = "OnEnter";
    static constexpr const char* ConstOnExit = "OnExit";
    static constexpr const char* ConstOnReEnter = "OnReEnter"; // opened while open
    static constexpr const char* ConstClear = "Clear";         // gets the mediator

    LuaMediator(const std::string& module, const std::string& folder);

    std::string GetFile() const; // the script file that makes the table
    bool IsFinishInit() const override { return mIsFinishInit; }
    void OnEnter(const ValueList& param) override;
    void OnExit(const ValueList& param) override;
    void OnReOpen(const ValueList& param) override;
    void Clear() override;

    // Calls a global script function with up to 8 values; does nothing when there is none of that name.
    static void CallFunction(const std::string& fun, const ValueList& param);

private:
    void InitNotification() override {}
    void InitUI() override;

    // Full names of the steps' functions.
    const std::string mInitUIFun, mOnEnterFun, mOnExitFun, mOnReEnterFun, mClear;
    bool mIsRequire = false;
    bool mIsFinishInit = false; // "InitUI" has run, and "Clear" not since
};

} // namespace Orvan
