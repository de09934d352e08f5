/*
 * Deals out numbers from a table that is shuffled at compile time. `Next` moves a cursor and reads
 * the place it reaches; the general draws and the damage draws each have their own cursor, and the
 * other methods only reshape what these return. `InitSeed` has to run before a battle's first
 * draw, or the battle goes on from where the last one stopped.
 */
#include "battle/shared/PVPRndUtil.h"

#include <algorithm>
#include <array>

#include "base/Math.h"
#include "base/Number.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

namespace {

// Recorded battles are replayed with this table: never change how it is made.
constexpr auto kRndNums = [] {
    constexpr int size = PVPRndUtil::TableSize;
    constexpr std::pair<int, int> given[] = {
        {0, 2371},    {1, 2920},    {2, 713},     {3, 2329},    {4, 6441},   {5, 9828},
        {6, 8295},    {7, 5530},    {8, 9401},    {9, 2942},    {6143, 1},   {7779, 10000},
        {9995, 4611}, {9996, 6547}, {9997, 8632}, {9998, 6989}, {9999, 2255}};
    std::array<short, size> numbers{};
    for (int i = 0; i < size; ++i)
        numbers[static_cast<std::size_t>(i)] = static_cast<short>(i + 1);
    std::uint32_t random = 1;
    for (std::uint32_t i = size - 1; i > 0; --i) {
        // Unsigned arithmetic wraps at 32 bits by definition, so every platform gets the same
        // table.
        random = random * 1664525 + 1013904223;
        std::swap(numbers[i], numbers[(random >> 8) % (i + 1)]);
    }
    for (const auto& [place, number] : given) {
        // Swapping keeps each number in the table exactly once. No place or number is given twice,
        // so a later swap can't undo an earlier one.
        std::swap(numbers[static_cast<std::size_t>(place)],
                  *std::find(numbers.begin(), numbers.end(), number));
    }
    return numbers;
}();

} // namespace

void PVPRndUtil::InitSeed(int seedIndex) {
    // The cursor moves before it reads: seed 0 first gives place 1, which is 2920, and seed 9999
    // wraps round to place 0, 2371.
    index = DamgeIndex = std::clamp(seedIndex, 0, TableSize - 1);
}

int PVPRndUtil::Next(int& cursor) {
    if (++cursor >= TableSize) cursor = 0;
    return kRndNums[static_cast<std::size_t>(cursor)];
}

int PVPRndUtil::GetRawNum() {
    const int number = Next(index);
    UtilBattle::LogDebug("[DoDamage] GetRawNum ", number);
    return number;
}

int PVPRndUtil::GetNumber() {
    UtilBattle::LogDebug("[DoDamage] GetNumber ");
    return GetRawNum() / 100;
}

float PVPRndUtil::Value() {
    UtilBattle::LogDebug("[DoDamage] Value ");
    return static_cast<float>(GetRawNum()) / TableSize;
}

int PVPRndUtil::Range(int max) {
    UtilBattle::LogDebug("[DoDamage] Range ");
    const int a = GetRawNum();
    const int b = GetRawNum();
    // Both numbers are drawn before `max` is looked at, so the cursor moves on by two even for a
    // negative one. The product is at most 100000000 and fits an int.
    return max < 0 ? 0 : static_cast<int>(a * b % (std::int64_t{max} + 1));
}

int PVPRndUtil::RangeIncludeEnd(int start, int end) {
    // Subtracting 1 keeps t below 1. For 1 to 3, raw 10000 gives 3.9997, which is cut to 3.
    const float t = static_cast<float>(GetRawNum() - 1) / TableSize;
    UtilBattle::LogDebug("[DoDamage] RangeIncludeEnd ");
    return TruncToInt(Lerp(static_cast<float>(start), static_cast<float>(end + 1), t));
}

int PVPRndUtil::GetRawNumByNow(int now) {
    // `now` only goes to the log and has no say in the number.
    const int number = Next(DamgeIndex);
    UtilBattle::LogDebug("[DoDamage] GetRawNumByNow ", number, " ", now);
    return number;
}

int PVPRndUtil::GetDamageNumber() {
    UtilBattle::LogDebug("[DoDamage] GetDamageNumber ");
    return GetRawNumByNow(0) / 100;
}

} // namespace Orvan
