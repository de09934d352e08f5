/*
 * Builds run-time class descriptions and keeps them in one registry for the whole process. A
 * class's first StaticType call obtains the base's description, then runs the constructor, which
 * collects ancestors, lets Describe add fields and methods, and registers last. Find and All read
 * the registry under its lock; field and method searches walk the mBase chain without it.
 */
#include "base/TypeInfo.h"

#include <mutex>
#include <unordered_map>

namespace Orvan {
namespace {

// The map keys are views, so registered names must outlive the registry, as string literals do.
struct Registry {
    std::recursive_mutex lock;
    std::vector<const TypeInfo*> all;
    std::unordered_map<std::string_view, const TypeInfo*> byName, byFullName;
};

// Never destroyed: objects ask for their type until the process ends.
Registry& GetRegistry() {
    static Registry* registry = new Registry;
    return *registry;
}

} // namespace

ORVAN_DEFINE(Shared)

TypeInfo::TypeInfo(std::string_view fullName, const TypeInfo* base, std::size_t size, Constructor construct,
                   void (*describe)(TypeInfo&))
    : mName(fullName.substr(fullName.rfind('.') + 1)),
      mFullName(fullName),
      mBase(base),
      mSize(size),
      mConstruct(construct) {
    // IsA relies on mAncestors[mDepth] being the type itself: under a base of depth 1, this depth
    // is 2 and the list has three entries, root first.
    mDepth = base ? base->mDepth + 1 : 0;
    if (base) mAncestors = base->mAncestors;
    mAncestors.push_back(this);
    if (describe) describe(*this);
    Registry& registry = GetRegistry();
    std::lock_guard guard(registry.lock);
    mIndex = static_cast<int>(registry.all.size());
    registry.all.push_back(this);
    // A full name without a dot is also its own short name, since npos + 1 wraps to 0.
    registry.byName.emplace(mName, this);
    registry.byFullName.emplace(mFullName, this);
}

const FieldInfo* TypeInfo::FindField(std::string_view name) const {
    for (const TypeInfo* type = this; type; type = type->mBase) {
        for (const FieldInfo& field : type->mFields) {
            if (field.name == name) return &field;
        }
    }
    return nullptr;
}

const MethodInfo* TypeInfo::FindMethod(std::string_view name) const {
    for (const TypeInfo* type = this; type; type = type->mBase) {
        for (const MethodInfo& method : type->mMethods) {
            if (method.name == name) return &method;
        }
    }
    return nullptr;
}

const TypeInfo* TypeInfo::Find(std::string_view name) {
    Registry& registry = GetRegistry();
    std::lock_guard guard(registry.lock);
    if (auto found = registry.byFullName.find(name); found != registry.byFullName.end()) return found->second;
    if (auto found = registry.byName.find(name); found != registry.byName.end()) return found->second;
    return nullptr;
}

std::vector<const TypeInfo*> TypeInfo::All() {
    Registry& registry = GetRegistry();
    std::lock_guard guard(registry.lock);
    return registry.all;
}

} // namespace Orvan
