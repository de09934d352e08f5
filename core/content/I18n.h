#pragma once

#include <string>

#include "core/Singleton.h"

namespace Orvan {

enum class ELang { CN, EN, Ar, zh };

// The one place where a translation of displayed texts plugs in.
class I18n : public QSingleton<I18n> {
    ORVAN_TYPE(I18n, Object)

public:
    static constexpr const char* Root = "Lang/"; // folder of the languages

    ELang lang = ELang::zh;

    // The text to show; for any thread.
    static std::string _(std::string text) { return text; }
};

} // namespace Orvan
