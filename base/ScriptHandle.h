#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Orvan {

class Value;
using ValueList = std::vector<Value>;

// What script functions and tables share as native code holds them. Copies mean the same thing of the
// script; it ends with the script runtime.
template <class T> class ScriptHandle {
public:
    using Body = T;

    ScriptHandle() = default;
    explicit ScriptHandle(std::shared_ptr<Body> body) : mBody(std::move(body)) {}
    explicit operator bool() const { return mBody && mBody->IsAlive(); }

    friend bool operator==(const ScriptHandle& a, const ScriptHandle& b) {
        return a.mBody == b.mBody || (a.mBody && b.mBody && a.mBody->IsSame(*b.mBody));
    }

    void Release() { mBody.reset(); }
    const std::shared_ptr<Body>& GetBody() const { return mBody; }

private:
    std::shared_ptr<Body> mBody;
};

// What the script runtime puts behind a `ScriptFunction`.
class ScriptFunctionBody {
public:
    virtual ~ScriptFunctionBody() = default;
    virtual bool IsAlive() const = 0;
    virtual bool IsSame(const ScriptFunctionBody& other) const = 0;
    virtual ValueList Call(const Value* arguments, std::size_t count) = 0; // throws ScriptException
    virtual Value CallFirst(const Value* arguments, std::size_t count);    // for callers that want one result
};

// What the script runtime puts behind a `ScriptTable`.
class ScriptTableBody {
public:
    virtual ~ScriptTableBody() = default;
    virtual bool IsAlive() const = 0;
    virtual bool IsSame(const ScriptTableBody& other) const = 0;
    virtual Value Get(const Value& key) = 0;
    virtual void Set(const Value& key, const Value& value) = 0;
    virtual int Length() = 0;                                   // of the array part
    virtual std::vector<std::pair<Value, Value>> Entries() = 0; // in the runtime's own order
};

// A script function. When the script runtime has closed, calls do nothing and give none.
class ScriptFunction : public ScriptHandle<ScriptFunctionBody> {
public:
    using ScriptHandle::ScriptHandle;

    // All results, or the first one (none when there is none).
    ValueList CallAll(const Value* arguments, std::size_t count) const;
    Value CallFirst(const Value* arguments, std::size_t count) const;
    template <class... Args> Value operator()(Args&&... args) const; // in base/Value.h
};

// A script table. When the script runtime has closed, it is empty and takes nothing.
class ScriptTable : public ScriptHandle<ScriptTableBody> {
public:
    using ScriptHandle::ScriptHandle;

    Value Get(const Value& key) const; // none when absent
    void Set(const Value& key, const Value& value) const;
    ScriptFunction GetFunction(const std::string& name) const; // empty when absent
    int Length() const;
    std::vector<std::pair<Value, Value>> Entries() const;
};

} // namespace Orvan
