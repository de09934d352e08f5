#pragma once

namespace Orvan {

// The random numbers of battles that can be replayed: two cursors walk one fixed table, which holds each of 1
// to 10000 once. The same seed and the same draws in the same order give the same battle.
class PVPRndUtil {
public:
    static constexpr int TableSize = 10000;

    static void InitSeed(int seedIndex); // sets both cursors

    // The general cursor
    static int GetRawNum();                         // 1..10000
    static int GetNumber();                         // 0..100
    static float Value();                           // up to 1
    static int Range(int max);                      // 0..max; draws twice, whatever `max` is
    static int RangeIncludeEnd(int start, int end); // both ends included

    // The damage cursor: for hits, so that they don't change what else is drawn
    static int GetRawNumByNow(int now);
    static int GetDamageNumber();
    static int DamageIndex() { return DamgeIndex; }

    // For choices that must leave no trace: keep the general cursor and set it back.
    static int Index() { return index; }
    static void SetIndex(int value) { index = value; }

private:
    static int Next(int& cursor);

    static inline int index = 0;
    static inline int DamgeIndex = 0;
};

} // namespace Orvan
