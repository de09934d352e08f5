#include "base/Error.h"

#include <mutex>
#include <unordered_map>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <fmt/format.h>

namespace Orvan {
namespace {

// The place in the program file, as `addr2line` takes it, and the function's name when it is known.
std::string Describe(const void* caller) {
    const char* call = static_cast<const char*>(caller) - 1; // the next one may be another function's
    Dl_info info = {};
    if (!dladdr(call, &info) || !info.dli_fname) return fmt::format("{}", caller);
    const std::string_view file = info.dli_fname;
    const std::string place = fmt::format("{}+{:#x}", file.substr(file.rfind('/') + 1),
                                          call - static_cast<const char*>(info.dli_fbase));
    if (!info.dli_sname) return place;
    char* name = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr);
    const std::string text = fmt::format("{} ({})", name ? name : info.dli_sname, place);
    std::free(name);
    return text;
}

} // namespace

Error::Error(const std::string& message)
    : std::runtime_error(message),
      mDepth(backtrace(mCallers, std::size(mCallers))) {}

std::string Error::Stack() const {
    // Looking a name up walks all symbols, and failures that come every frame come from the same places.
    static std::mutex lock;
    static auto* known = new std::unordered_map<const void*, std::string>;
    std::lock_guard guard(lock);
    std::string text;
    for (int i = 1; i < mDepth; ++i) { // the first is the constructor above
        std::string& line = (*known)[mCallers[i]];
        if (line.empty()) line = Describe(mCallers[i]);
        text += "\n  at " + line;
    }
    return text;
}

std::string FullText(const std::exception& failure) {
    const auto* own = dynamic_cast<const Error*>(&failure);
    return std::string(own ? own->Kind() : "Exception") + ": " + failure.what();
}

std::string TextWithStack(const std::exception& failure) {
    const auto* own = dynamic_cast<const Error*>(&failure);
    return FullText(failure) + (own ? own->Stack() : "");
}

} // namespace Orvan
