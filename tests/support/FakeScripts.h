/*
 * Puts native code in the place of the scripts. Functions wrap a callable, tables are maps in
 * memory, and FakeHost, installed while it lives, answers a search for a function with one that
 * writes its call into `calls` and returns an empty value. Such functions refer to the host's
 * list, so they must not be called after the host is gone.
 */
#pragma once

#include "core/modules/ScriptHost.h"

namespace Orvan {

// Native code in the place of a script function.
class FakeFunctionBody : public ScriptFunctionBody {
public:
    using Code = std::function<Value(const ValueList& arguments)>;

    explicit FakeFunctionBody(Code code) : mCode(std::move(code)) {}
    bool IsAlive() const override { return true; }
    bool IsSame(const ScriptFunctionBody& other) const override { return this == &other; }

    ValueList Call(const Value* arguments, std::size_t count) override {
        // The one result becomes a list of one, so a caller gets an empty value rather than no
        // result.
        return {mCode(ValueList(arguments, arguments + count))};
    }

private:
    const Code mCode;
};

inline ScriptFunction MakeFunction(FakeFunctionBody::Code code) {
    return ScriptFunction(std::make_shared<FakeFunctionBody>(std::move(code)));
}

// A function that writes its name and arguments down.
inline ScriptFunction Noting(std::vector<std::string>& log, const std::string& name) {
    // The log is held by reference and must outlive the function; the name is copied.
    return MakeFunction([&log, name](const ValueList& arguments) {
        std::string line = name;
        for (const Value& argument : arguments) {
            const auto* object = argument.If<Ref<Object>>();
            const auto* place = argument.If<Vec2>();
            // Tables are left out wherever they stand, not only in front. An object is noted by
            // its type's name, so two objects of one type read the same.
            if (!argument.Is<ScriptTable>()) // the module itself
                line += " " + (object  ? std::string((*object)->GetType().Name())
                               : place ? ToText(*place)
                                       : argument.ToText());
        }
        log.push_back(line);
        return Value();
    });
}

// A script table with text and number keys.
class FakeTable : public ScriptTableBody {
public:
    bool IsAlive() const override { return true; }
    bool IsSame(const ScriptTableBody& other) const override { return this == &other; }
    // A key counts by its text, so a number and a text that read alike share one entry. A missing
    // key gives an empty value.
    Value Get(const Value& key) override { return mEntries.GetOr(key.ToText(), Value()); }
    void Set(const Value& key, const Value& value) override { mEntries.Set(key.ToText(), value); }
    int Length() override { return static_cast<int>(mEntries.size()); }
    std::vector<std::pair<Value, Value>> Entries() override { return {}; }

private:
    TextMap mEntries;
};

inline ScriptTable MakeTable(std::initializer_list<std::pair<const char*, Value>> entries = {}) {
    const ScriptTable table(std::make_shared<FakeTable>());
    for (const auto& [key, value] : entries)
        table.Set(key, value);
    return table;
}

// The scripts as long as it lives: every call of a global function is written down.
class FakeHost : public ScriptHost {
public:
    std::vector<std::string> calls;

    FakeHost() { Install(this); }
    ~FakeHost() override { Install(nullptr); }
    // Every name is found, so code that first asks whether a function exists goes on to call it.
    ScriptFunction FindFunction(std::string_view name) override { return Noting(calls, std::string(name)); }
    ScriptTable FindTable(std::string_view) override { return {}; }
    ScriptTable NewTable() override { return MakeTable(); }
};

} // namespace Orvan
