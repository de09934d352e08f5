#pragma once

#include "base/Json.h"

namespace Orvan {

// The reader behind `Json::Deserialize`, for those that take values from a text without building its tree.
class Json::Parser {
public:
    enum class TOKEN {
        NONE,
        CURLY_OPEN,
        CURLY_CLOSE,
        SQUARED_OPEN,
        SQUARED_CLOSE,
        COLON,
        COMMA,
        STRING,
        NUMBER,
        TRUE,
        FALSE,
        NULL_
    };

    struct Key {
        enum Kind { None, Number, Text };

        Kind kind = None; // the same for all keys of an object
        std::int32_t number = 0;
        std::string_view text; // good until the next key
        std::string buffer;
    };

    explicit Parser(std::string_view text)
        : mBegin(text.data()),
          mAt(text.data()),
          mEnd(text.data() + text.size()) {}

    // What comes next. Brackets that open, colons, texts and numbers are left to be read.
    TOKEN NextToken();
    Value ParseValue() { return ParseByToken(NextToken()); }
    Value ParseByToken(TOKEN token);

    // Takes the memory of a list for the next one, unless somebody else holds the list.
    void Recycle(const Value& value) {
        const auto* list = value.If<Value::List>();
        if (!list || list->use_count() != 1) return;
        (*list)->clear();
        mSpare = *list;
    }

    // For the token CURLY_OPEN: `Key key; EnterObject(); while (NextKey(key)) ParseValue();`. The kind is
    // None afterwards when the object reads as none.
    void EnterObject() { ++mAt; }

    // Quicker when the key is the expected one, in which no character needs an escape.
    bool NextKey(Key& key, std::string_view expected = {});

    // Whether an object or list read as none, or ended early, because its text is wrong.
    bool IsBroken() const { return mBroken != nullptr; }

    // The first such place, or where reading has failed.
    std::size_t BrokenAt() const { return static_cast<std::size_t>((mBroken ? mBroken : mAt) - mBegin); }

    // Takes the number or the short list of numbers that comes next, without a `Value`. False, and nothing
    // is read, when it is anything else, doesn't fit or is written in an unusual way.
    bool Take(int& number);
    bool Take(float& number);
    bool Take(std::vector<int>& numbers);
    bool Take(std::vector<float>& numbers);

private:
    struct PlainNumber {
        enum Kind { None, Whole, Real };

        Kind kind = None;
        std::int64_t whole = 0;
        double real = 0;
    };

    Value Nested(Value (Parser::*parse)());
    Value ParseObject();
    Value ParseArray();
    std::string_view ParseString(std::string& buffer); // the buffer takes a text with escapes
    void ParseEscape(std::string& text);
    char16_t ParseUnit();
    template <class T> bool TakeNumber(T& number);
    template <class T> bool TakeNumbers(std::vector<T>& numbers);
    PlainNumber TakePlainNumber(); // none, unless it is short
    Value ParseNumber();
    std::int32_t ParseKey();
    std::string_view NextWord();
    void EatWhitespace();
    bool TextHere(std::string_view text) const; // in quotes
    std::size_t SpaceHere() const;              // length of the space outside ASCII that stands here, or 0

    void Break() {
        if (!mBroken) mBroken = mAt;
    }

    [[noreturn]] void FailAtEnd() const;
    [[noreturn]] void FailAtKey() const;

    const char* const mBegin;
    const char* mAt;
    const char* const mEnd;
    int mDepth = 0;
    const char* mBroken = nullptr;
    Value::List mSpare;
};

} // namespace Orvan
