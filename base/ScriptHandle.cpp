/*
 * Forwards calls and table access to the body the script runtime supplies. A handle without a
 * living body gives empty results instead of an error, so callers need no check of their own.
 */
#include "base/ScriptHandle.h"

#include "base/Value.h"

namespace Orvan {

Value ScriptFunctionBody::CallFirst(const Value* arguments, std::size_t count) {
    // Collects all results and drops the rest; a body may override this to fetch just one.
    ValueList results = Call(arguments, count);
    return results.empty() ? Value() : std::move(results.front());
}

ValueList ScriptFunction::CallAll(const Value* arguments, std::size_t count) const {
    const std::shared_ptr<Body> body = GetBody(); // the function may release this handle while it runs
    return body && body->IsAlive() ? body->Call(arguments, count) : ValueList();
}

Value ScriptFunction::CallFirst(const Value* arguments, std::size_t count) const {
    const std::shared_ptr<Body> body = GetBody();
    return body && body->IsAlive() ? body->CallFirst(arguments, count) : Value();
}

Value ScriptTable::Get(const Value& key) const {
    return *this ? GetBody()->Get(key) : Value();
}

void ScriptTable::Set(const Value& key, const Value& value) const {
    // Without a living body the value is dropped silently.
    if (*this) GetBody()->Set(key, value);
}

ScriptFunction ScriptTable::GetFunction(const std::string& name) const {
    const Value value = Get(name);
    // A value of another kind gives an empty handle, just as an absent one does.
    const auto* function = value.If<ScriptFunction>();
    return function ? *function : ScriptFunction();
}

int ScriptTable::Length() const {
    return *this ? GetBody()->Length() : 0;
}

std::vector<std::pair<Value, Value>> ScriptTable::Entries() const {
    return *this ? GetBody()->Entries() : std::vector<std::pair<Value, Value>>();
}

} // namespace Orvan
