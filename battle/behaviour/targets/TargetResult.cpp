/*
 * Holds the chosen targets and passes their memory on: a destroyed result leaves its emptied
 * vector in `sSpare`, and the next one built takes it from there. The pool is shared by all
 * results without a lock, so they belong on one thread.
 */
#include "battle/behaviour/targets/TargetResult.h"

#include <algorithm>

#include "base/Error.h"

namespace Orvan {

namespace {

std::vector<TargetResult::List> sSpare;

} // namespace

TargetResult::TargetResult() {
    if (sSpare.empty()) {
        results.reserve(40);
    } else {
        results = std::move(sSpare.back());
        sSpare.pop_back();
    }
}

TargetResult::~TargetResult() {
    if (results.capacity() == 0) return; // moved away
    // Clearing keeps the capacity, which is what the pool is for, and leaves no old targets for
    // the next user.
    results.clear();
    sSpare.push_back(std::move(results));
}

AttributeEntity* TargetResult::GetIndex(int index) const {
    return At(results, index);
}

void TargetResult::Clear() {
    results.clear();
    OrientationResult = nullptr;
}

void TargetResult::Add(AttributeEntity& entity) {
    if (!IsAmong(entity, results.size())) results.push_back(&entity);
    TurnToFirst();
}

void TargetResult::Remove(const AttributeEntity& entity) {
    const auto found = std::find(results.begin(), results.end(), &entity);
    if (found != results.end()) results.erase(found);
}

void TargetResult::Assign(const List& list) {
    results.assign(list.begin(), list.end());
    TurnToFirst();
}

bool TargetResult::IsAmong(const AttributeEntity& entity, std::size_t count) const {
    const auto end = results.begin() + static_cast<std::ptrdiff_t>(count);
    return std::find(results.begin(), end, &entity) != end;
}

} // namespace Orvan
