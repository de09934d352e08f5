#pragma once

#include <stdexcept>
#include <string>

namespace Orvan {

// Root of the failures that the game's own code raises and catches.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message);

    virtual const char* Kind() const { return "Error"; }
    // A line for each of the innermost calls that led here, each after a line feed.
    std::string Stack() const;

private:
    // Return addresses: names are looked up only for a failure that somebody reads.
    void* mCallers[10];
    int mDepth;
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

// "kind: message", the text of a failure in error lists.
std::string FullText(const std::exception& failure);
// The same with the stack, for the log.
std::string TextWithStack(const std::exception& failure);

// Bounds-checked access for indices that come from data.
template <class List> auto& At(List& list, std::ptrdiff_t index) {
    if (index < 0 || static_cast<std::size_t>(index) >= list.size()) {
        throw IndexRange("index " + std::to_string(index) + " of " + std::to_string(list.size()));
    }
    return list[static_cast<std::size_t>(index)];
}

} // namespace Orvan
