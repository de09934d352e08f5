/*
 * Stands in for a script runtime, with native functions in place of scripts. While a FakeScripts
 * object lives it is the installed host, and lookups by name go to its public map, which tests
 * fill. Tables are always empty.
 */
#pragma once

#include <map>

#include "core/modules/ScriptHost.h"

namespace Orvan {

// A script function made of native code.
inline ScriptFunction FakeFunction(std::function<void(const ValueList& arguments)> code) {
    struct Body : ScriptFunction::Body {
        explicit Body(std::function<void(const ValueList&)> code) : code(std::move(code)) {}
        bool IsAlive() const override { return true; }
        // Identity counts, not behaviour: to remove a listener, a test must keep the very function
        // it added.
        bool IsSame(const ScriptFunction::Body& other) const override { return this == &other; }

        ValueList Call(const Value* arguments, std::size_t count) override {
            // The callback gets its own copy of the arguments, and the caller an empty result.
            code(ValueList(arguments, arguments + count));
            return {};
        }

        std::function<void(const ValueList&)> code;
    };

    return ScriptFunction(std::make_shared<Body>(std::move(code)));
}

// A script runtime with some global functions; installed while it lives.
class FakeScripts : public ScriptHost {
public:
    FakeScripts() { Install(this); }
    ~FakeScripts() override { Install(nullptr); }
    std::map<std::string, ScriptFunction, std::less<>> functions;

private:
    ScriptFunction FindFunction(std::string_view name) override {
        // A name that is not in the map yields an empty function, not an exception.
        const auto found = functions.find(name);
        return found == functions.end() ? ScriptFunction() : found->second;
    }

    ScriptTable FindTable(std::string_view) override { return {}; }
    ScriptTable NewTable() override { return {}; }
};

} // namespace Orvan
