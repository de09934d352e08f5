/*
 * Gives scripts the clock, the frame count, hashes, arithmetic on long integers and the escaping
 * of text for regular expressions. SetClientTime stores a moment in UtilLua::Last, and GetLeftTime
 * measures from it.
 */
#include "engine/EngineLoop.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan::Script {
namespace {

void SetClientTime() {
    UtilLua::Last = EngineTime::Now();
}

int GetLeftTime() {
    // Seconds passed since SetClientTime, with the fraction cut off: 2.9 gives 2.
    const auto passed = std::chrono::duration_cast<std::chrono::seconds>(EngineTime::Now() - UtilLua::Last);
    return static_cast<int>(passed.count());
}

// Characters that mean something in a regular expression, and how they are written after a backslash.
constexpr std::string_view kSpecial = "\\*+?|{[()^$.# \t\n\r\f";
// Must match kSpecial in length and order, because an index found in one is used in the other.
// Only the last four differ: a tab, for example, is written as t.
constexpr std::string_view kEscaped = "\\*+?|{[()^$.# tnrf";

std::string EscapeText(std::string_view text) {
    std::string escaped;
    for (const char letter : text) {
        const std::size_t at = kSpecial.find(letter);
        if (at != kSpecial.npos) escaped += '\\';
        escaped += at != kSpecial.npos ? kEscaped[at] : letter;
    }
    return escaped;
}

std::string UnescapeText(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A backslash at the very end has nothing to escape and stays.
        if (text[i] != '\\' || i + 1 == text.size()) {
            plain += text[i];
            continue;
        }
        // Skips the backslash and takes the next character. One that is not in the table stands
        // for itself, so \d gives d.
        const std::size_t at = kEscaped.find(text[++i]);
        plain += at != kEscaped.npos ? kSpecial[at] : text[i];
    }
    return plain;
}

const Binding kTime("Orvan.UtilLua", [](const Module& util) {
    // Gives GetLeftTime a starting point before a script has set one.
    SetClientTime();
    // DiffLong compares instead of subtracting, which could overflow, and gives -1, 0 or 1.
    util.bind<&EngineTime::Time>("GetTime")
        .bind<&EngineTime::FrameCount>("GetFrameCount")
        .members<&SetClientTime, &GetLeftTime, &UtilLua::GetCurTime>()
        .bind<&ComViewLoader::GetHashForScript>("GetHash")
        .members<&EscapeText, &UnescapeText>()
        .bind<[](std::int64_t a, std::int64_t b) { return (a > b) - (a < b); }>("DiffLong")
        .bind<[](std::int64_t a, float b) { return static_cast<float>(a) * b; }>("CalculateMutiLong");
});

} // namespace
} // namespace Orvan::Script
