#pragma once

#include <string>
#include <string_view>

#include "base/Value.h"

namespace Orvan {

// Reader and writer of JSON text. An object whose first key is a bare number becomes an `IntMap`, any
// other a `TextMap`; empty objects and arrays read as none; numbers are int64, with a point double.
class Json {
public:
    class Serializer;
    class Parser; // base/JsonParser.h

    // The first value in the text; what follows it is ignored. None for a text without data. Throws
    // `IndexRange` when the text breaks off where something is due, `FormatError`, `OverflowError` or
    // `NullReference` for a bad escape or nesting, a number key out of range, or mixed kinds of keys.
    static Value Deserialize(std::string_view json);

    // Throws `InvalidCast` for a list of anything but values, `FormatError` when nested too deep.
    static std::string Serialize(const Value& value);

    static constexpr int MaxDepth = 512; // of nested lists and maps, for both directions

private:
    [[noreturn]] static void FailAtDepth();
};

// Writes one value tree as text. Sibling notations replace the parts in which they differ.
class Json::Serializer {
public:
    Serializer() = default;
    virtual ~Serializer() = default;

    void SerializeValue(const Value& value);
    const std::string& ToString() const { return builder; }

protected:
    struct Notation {
        std::string_view null;
        char listOpen, listClose;
    };
    explicit Serializer(const Notation& notation) : mNotation(notation) {}
    void SerializeArray(const ValueList& list);
    template <class Map> void SerializeObject(const Map& map);
    virtual void SerializeString(std::string_view text);
    void SerializeOther(const Value& value);
    void SerializeReal(double value, const std::string& text);

    virtual void SerializeKey(std::int32_t key);
    virtual void SerializeKey(const std::string& key);

    void appNewRow();
    // Extra indentation of a value, so that it stands behind its key.
    virtual int getKeyLenght(const Value& value, std::string_view key) const;

    std::string builder;
    int rowSpaceLenght = 0;

private:
    void Enter();

    Notation mNotation{"null", '[', ']'};
    int mDepth = 0;
};

// The same trees as the text of a Lua table constructor. Every key becomes a text.
class Json2LuaSerializer : public Json::Serializer {
public:
    Json2LuaSerializer() : Serializer({"nil", '{', '}'}) {}

protected:
    void SerializeString(std::string_view text) override;
    void SerializeKey(std::int32_t key) override;
    void SerializeKey(const std::string& key) override;
    int getKeyLenght(const Value&, std::string_view) const override { return 0; }
};

// The content of a JSON file. Throws `Error` with the line for what `Json::Deserialize` would let pass.
Value ReadJson(const std::string& file, const Bytes& content);

} // namespace Orvan
