#pragma once

#include "base/Text.h"
#include "core/modules/Controller.h"

namespace Orvan {

// The controller of a UI module whose look and behaviour are scripts: it opens and closes the mediator.
class LuaController : public UIController {
    ORVAN_TYPE(LuaController, UIController)

public:
    LuaController(std::string module, std::string fun, std::string folder)
        : mModule(std::move(module)),
          mFun(std::move(fun)),
          mFolder(std::move(folder)) {}

    void Init() override {}

    // Where a script controller of the module would be, and its first function.
    std::string GetFile() const { return Format("{1}/{0}/{0}Controller", mModule, mFolder); }
    std::string GetInitFun() const { return Format("{0}Controller.{1}", mModule, mFun); }

private:
    std::string mModule, mFun, mFolder;
};

} // namespace Orvan
