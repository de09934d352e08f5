#pragma once

namespace Orvan {

// Holds monsters back while the field is full. The time that it was full postpones all that follow.
class LimitEnemy {
public:
    bool IsLimit(int count, int now); // asked with the number of attackers on the field
    int GetDelayFrame() const { return delayFrame; }
    void Clear() { delayFrame = LimitTime = 0; }

private:
    int delayFrame = 0;
    int LimitTime = 0; // since when the field is full; 0 when it isn't
};

} // namespace Orvan
