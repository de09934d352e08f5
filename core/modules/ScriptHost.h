#pragma once

#include <string_view>

#include "base/Value.h"

namespace Orvan {

// The way into the script runtime for the layers below it. The script layer installs the one host;
// before that, and after the runtime has closed, look-ups are empty and calls do nothing.
class ScriptHost {
public:
    virtual ~ScriptHost() = default;

    // Looked up at each call by a dotted name such as "Notify.CtrlCsToLua"; empty when absent.
    virtual ScriptFunction FindFunction(std::string_view name) = 0;
    virtual ScriptTable FindTable(std::string_view name) = 0;
    virtual ScriptTable NewTable() = 0; // empty when there is no runtime

    static ScriptHost& Get();
    static void Install(ScriptHost* host); // null: none

    // Calls a function by name when it exists; throws `ScriptException` when it fails.
    template <class... Args> static Value Call(std::string_view name, Args&&... args) {
        const ScriptFunction function = Get().FindFunction(name);
        return function ? function(std::forward<Args>(args)...) : Value();
    }
};

} // namespace Orvan
