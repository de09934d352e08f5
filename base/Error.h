#pragma once

#include <stdexcept>
#include <string>

namespace Orvan {

// Root of the failures that the game's own code raises and catches.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
    virtual const char* Kind() const { return "Error"; }
};

#define ORVAN_ERROR(Name)                                                                                    \
    class Name : public Error {                                                                              \
    public:                                                                                                  \
        using Error::Error;                                                                                  \
        const char* Kind() const override { return #Name; }                                                  \
    }

ORVAN_ERROR(NullReference);
ORVAN_ERROR(KeyNotFound);
ORVAN_ERROR(IndexRange);
ORVAN_ERROR(InvalidCast);
ORVAN_ERROR(FormatError);
ORVAN_ERROR(OverflowError);
ORVAN_ERROR(DuplicateKey);
ORVAN_ERROR(NotImplemented);
ORVAN_ERROR(ScriptException);

#undef ORVAN_ERROR

// "kind: message", the text of a failure in logs and error lists.
inline std::string FullText(const std::exception& failure) {
    const auto* own = dynamic_cast<const Error*>(&failure);
    return std::string(own ? own->Kind() : "Exception") + ": " + failure.what();
}

// Bounds-checked access for indices that come from data.
template <class List> auto& At(List& list, std::ptrdiff_t index) {
    if (index < 0 || static_cast<std::size_t>(index) >= list.size()) {
        throw IndexRange("index " + std::to_string(index) + " of " + std::to_string(list.size()));
    }
    return list[static_cast<std::size_t>(index)];
}

} // namespace Orvan
