#pragma once

#include <functional>

namespace Orvan {

// Keeps the player from touching while something loads. But a bundle that the package leaves out may be long
// in coming: after some seconds he goes on without it.
class LoadLock {
public:
    explicit LoadLock(std::function<void(bool isLocked)> set);
    LoadLock(const LoadLock&) = delete;
    ~LoadLock() { End(); }

    void End();

private:
    std::function<void(bool)> mSet; // until it has ended
    int mTimer = 0;
};

} // namespace Orvan
