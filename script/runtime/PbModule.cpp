/*
 * Gives scripts load, encode and decode, which turn Lua tables into protobuf bytes and back for
 * message types known only at run time. load puts compiled descriptors into the pool of sMessages,
 * and the other two look a type up there by name, so it must be loaded first. Encoding goes down
 * through ReadMessage and ReadField, decoding through PushMessage and PushField, and each pair
 * recurses for nested messages. Values pass over the Lua stack. Failures are thrown as C++
 * exceptions, which Entry turns into script errors.
 */
#include <fmt/format.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>

#include "script/runtime/NativeModules.h"
#include "script/runtime/ScriptState.h"

namespace Orvan::Script {
namespace {

namespace pb = google::protobuf;
using Kind = pb::FieldDescriptor::CppType;

// The messages that the scripts have loaded.
struct Messages {
    pb::DescriptorPool pool;
    // Declared after the pool because it points to it: members end in reverse order, so the
    // factory goes first.
    pb::DynamicMessageFactory factory{&pool};

    std::unique_ptr<pb::Message> New(std::string_view name) {
        const pb::Descriptor* type = pool.FindMessageTypeByName(std::string(name));
        if (!type) throw KeyNotFound(fmt::format("no message {} has been loaded", name));
        return std::unique_ptr<pb::Message>(factory.GetPrototype(type)->New());
    }
};

std::unique_ptr<Messages> sMessages; // of the one VM

struct Errors : pb::DescriptorPool::ErrorCollector {
    std::string text;

    void AddError(const std::string& file, const std::string& element, const pb::Message*, ErrorLocation,
                  const std::string& message) override {
        text += fmt::format("{}: {}: {}; ", file, element, message);
    }
};

int Load(lua_State* L) {
    const std::string_view bytes = Slot<std::string_view>::Get(L, 1);
    pb::FileDescriptorSet files;
    // No bytes at all parse as a valid empty set, so the count of files is checked as well.
    if (!files.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())) || files.file_size() == 0) {
        throw FormatError("this is no descriptor set");
    }
    // The pool finds imports only among files it already holds, so a file must come after those it
    // depends on. When one fails, the files before it stay loaded.
    for (const pb::FileDescriptorProto& file : files.file()) {
        Errors errors;
        if (!sMessages->pool.BuildFileCollectingErrors(file, &errors)) throw FormatError(errors.text);
    }
    return 0;
}

// --- Tables to messages -------------------------------------------------------------------------------

void ReadMessage(lua_State* L, int table, pb::Message& message);

int EnumeratorAt(lua_State* L, const pb::FieldDescriptor& field) {
    // The check is strict: the text "3" is looked up as a name, while the number 3 goes through
    // without a comparison with the enum.
    if (lua_type(L, -1) != LUA_TSTRING) return Slot<int>::Get(L, -1);
    const std::string name = Slot<std::string>::Get(L, -1);
    const pb::EnumValueDescriptor* value = field.enum_type()->FindValueByName(name);
    if (!value) throw KeyNotFound("no enumerator " + name);
    return value->number();
}

// Stores the value on top of the stack.
void ReadField(lua_State* L, pb::Message& message, const pb::FieldDescriptor& field) {
    const pb::Reflection& access = *message.GetReflection();
    const bool isList = field.is_repeated();
    // Each case passes the setter and the adder of its type. The field decides which one runs,
    // since reflection accepts Set only on single fields and Add only on repeated ones.
    const auto store = [&](auto set, auto add, auto value) {
        isList ? (access.*add)(&message, &field, std::move(value))
               : (access.*set)(&message, &field, std::move(value));
    };
    using R = pb::Reflection;
    switch (field.cpp_type()) {
    case Kind::CPPTYPE_INT32:
        return store(&R::SetInt32, &R::AddInt32, Slot<std::int32_t>::Get(L, -1));
    case Kind::CPPTYPE_INT64:
        return store(&R::SetInt64, &R::AddInt64, Slot<std::int64_t>::Get(L, -1));
    case Kind::CPPTYPE_UINT32:
        return store(&R::SetUInt32, &R::AddUInt32, Slot<std::uint32_t>::Get(L, -1));
    case Kind::CPPTYPE_UINT64:
        return store(&R::SetUInt64, &R::AddUInt64, Slot<std::uint64_t>::Get(L, -1));
    case Kind::CPPTYPE_DOUBLE:
        return store(&R::SetDouble, &R::AddDouble, Slot<double>::Get(L, -1));
    case Kind::CPPTYPE_FLOAT:
        return store(&R::SetFloat, &R::AddFloat, Slot<float>::Get(L, -1));
    case Kind::CPPTYPE_BOOL:
        return store(&R::SetBool, &R::AddBool, Slot<bool>::Get(L, -1));
    case Kind::CPPTYPE_ENUM:
        return store(&R::SetEnumValue, &R::AddEnumValue, EnumeratorAt(L, field));
    case Kind::CPPTYPE_STRING:
        return store(&R::SetString, &R::AddString, Slot<std::string>::Get(L, -1));
    case Kind::CPPTYPE_MESSAGE: {
        pb::MessageFactory* factory = &sMessages->factory;
        // Needs the absolute index, because ReadMessage pushes more values. MutableMessage creates
        // the sub-message, so even an empty table marks the field as present.
        return ReadMessage(L, lua_gettop(L),
                           isList ? *access.AddMessage(&message, &field, factory)
                                  : *access.MutableMessage(&message, &field, factory));
    }
    }
}

void ReadMap(lua_State* L, int table, pb::Message& message, const pb::FieldDescriptor& field) {
    const pb::Descriptor& type = *field.message_type();
    for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1)) {
        // Reflection treats a map as a repeated field of entries with a key and a value. The value
        // is stored first because lua_next leaves it on top, with the key at -2. The loop then
        // pops the value and keeps the key for the next step.
        pb::Message& entry = *message.GetReflection()->AddMessage(&message, &field, &sMessages->factory);
        ReadField(L, entry, *type.map_value());
        lua_pushvalue(L, -2); // the walk needs the key as it is
        ReadField(L, entry, *type.map_key());
        lua_pop(L, 1);
    }
}

// Readers refuse messages that are nested deeper.
class Nesting {
public:
    // The outermost message finds 0 and the hundredth 99; the next finds 100 and throws. It throws
    // before counting, because the destructor doesn't run for an object whose constructor failed.
    Nesting() {
        if (sDepth == kDeepest) throw FormatError("messages nested too deep, or a table that holds itself");
        ++sDepth;
    }
    ~Nesting() { --sDepth; }
    Nesting(const Nesting&) = delete;
    Nesting& operator=(const Nesting&) = delete;

private:
    static constexpr int kDeepest = 100;
    static inline int sDepth = 0;
};

// Goes by the descriptor's fields and not the table's keys, so keys without a field are passed
// over silently. `table` must be an absolute index, since the stack grows while it is in use.
void ReadMessage(lua_State* L, int table, pb::Message& message) {
    const Nesting nesting;
    if (!lua_istable(L, table)) BadValue(L, -1, "table");
    Reserve(L, 8);
    const pb::Descriptor& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
        const pb::FieldDescriptor& field = *type.field(i);
        Push(L, field.name());
        // Raw access: no __index runs, and what a metatable would supply isn't encoded.
        lua_rawget(L, table);
        const int value = lua_gettop(L);
        try {
            if (lua_isnil(L, value)) {
                // Stays as it is.
            } else if (!field.is_repeated()) {
                ReadField(L, message, field);
            } else if (!lua_istable(L, value)) {
                BadValue(L, -1, "table");
            } else if (field.is_map()) {
                ReadMap(L, value, message, field);
            } else {
                for (int at = 1, count = static_cast<int>(lua_objlen(L, value)); at <= count; ++at) {
                    lua_rawgeti(L, value, at);
                    ReadField(L, message, field);
                    lua_pop(L, 1);
                }
            }
        } catch (const Error& failure) {
            // Names the field that holds the bad value. Nothing is popped here: Entry raises a Lua
            // error, which drops the call's whole stack.
            throw FormatError(fmt::format("{}: {}", field.name(), failure.what()));
        }
        lua_pop(L, 1);
    }
}

int Encode(lua_State* L) {
    const std::unique_ptr<pb::Message> message = sMessages->New(Slot<std::string_view>::Get(L, 1));
    ReadMessage(L, 2, *message);
    if (!message->IsInitialized())
        throw FormatError("fields are missing: " + message->InitializationErrorString());
    Push(L, message->SerializeAsString());
    return 1;
}

// --- Messages to tables ---------------------------------------------------------------------------------

void PushMessage(lua_State* L, const pb::Message& message);

// `at` is the place in a repeated field, or -1.
void PushField(lua_State* L, const pb::Message& message, const pb::FieldDescriptor& field, int at) {
    const pb::Reflection& access = *message.GetReflection();
    const auto push = [&](auto get, auto getOfList) {
        at < 0 ? Push(L, (access.*get)(message, &field)) : Push(L, (access.*getOfList)(message, &field, at));
    };
    using R = pb::Reflection;
    switch (field.cpp_type()) {
    case Kind::CPPTYPE_INT32:
        return push(&R::GetInt32, &R::GetRepeatedInt32);
    case Kind::CPPTYPE_INT64:
        return push(&R::GetInt64, &R::GetRepeatedInt64);
    case Kind::CPPTYPE_UINT32:
        return push(&R::GetUInt32, &R::GetRepeatedUInt32);
    case Kind::CPPTYPE_UINT64:
        return push(&R::GetUInt64, &R::GetRepeatedUInt64);
    case Kind::CPPTYPE_DOUBLE:
        return push(&R::GetDouble, &R::GetRepeatedDouble);
    case Kind::CPPTYPE_FLOAT:
        return push(&R::GetFloat, &R::GetRepeatedFloat);
    case Kind::CPPTYPE_BOOL:
        return push(&R::GetBool, &R::GetRepeatedBool);
    case Kind::CPPTYPE_ENUM:
        return push(&R::GetEnumValue, &R::GetRepeatedEnumValue);
    case Kind::CPPTYPE_STRING:
        return push(&R::GetString, &R::GetRepeatedString);
    case Kind::CPPTYPE_MESSAGE:
        return PushMessage(L, at < 0 ? access.GetMessage(message, &field)
                                     : access.GetRepeatedMessage(message, &field, at));
    }
}

void PushMapKey(lua_State* L, const pb::Message& entry, const pb::FieldDescriptor& key) {
    const pb::Reflection& access = *entry.GetReflection();
    switch (key.cpp_type()) {
    // LuaJIT compares boxed 64-bit integers as table keys by identity, so a second box with an
    // equal number wouldn't find the entry. These two kinds therefore go through PushKey and not
    // Push.
    case Kind::CPPTYPE_INT64:
        return PushKey(L, access.GetInt64(entry, &key));
    case Kind::CPPTYPE_UINT64:
        return PushKey(L, access.GetUInt64(entry, &key));
    default:
        return PushField(L, entry, key, -1);
    }
}

void PushRepeated(lua_State* L, const pb::Message& message, const pb::FieldDescriptor& field) {
    lua_newtable(L);
    // A field without elements gives an empty table and not nil. Element 0 of a list goes to index
    // 1.
    for (int at = 0, count = message.GetReflection()->FieldSize(message, &field); at < count; ++at) {
        if (field.is_map()) {
            const pb::Message& entry = message.GetReflection()->GetRepeatedMessage(message, &field, at);
            PushMapKey(L, entry, *field.message_type()->map_key());
            PushField(L, entry, *field.message_type()->map_value(), -1);
            lua_rawset(L, -3);
        } else {
            PushField(L, message, field, at);
            lua_rawseti(L, -2, at + 1);
        }
    }
}

void PushMessage(lua_State* L, const pb::Message& message) {
    Reserve(L, 8);
    lua_newtable(L);
    const pb::Descriptor& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
        const pb::FieldDescriptor& field = *type.field(i);
        // Fields without presence, such as lists, maps and plain proto3 scalars, are written even
        // when empty or 0. An unset field with presence is left out unless its schema names a
        // default: with [default = 5] the script reads 5, without it nil. Unset sub-messages are
        // thus skipped, which also ends the walk through a type that contains itself.
        const bool isUnset = field.has_presence() && !message.GetReflection()->HasField(message, &field);
        if (isUnset && !field.has_default_value()) continue;
        Push(L, field.name());
        field.is_repeated() ? PushRepeated(L, message, field) : PushField(L, message, field, -1);
        lua_rawset(L, -3);
    }
}

int Decode(lua_State* L) {
    const std::unique_ptr<pb::Message> message = sMessages->New(Slot<std::string_view>::Get(L, 1));
    const std::string_view bytes = Slot<std::string_view>::Get(L, 2);
    // Also false when a required field is missing, so that case gives the same error.
    if (!message->ParseFromArray(bytes.data(), static_cast<int>(bytes.size()))) {
        throw FormatError("the data is no " + message->GetTypeName());
    }
    PushMessage(L, *message);
    return 1;
}

} // namespace

int OpenPb(lua_State* L) {
    // Starts with an empty pool: types loaded before this call are gone and must be loaded again.
    sMessages = std::make_unique<Messages>();
    constexpr luaL_Reg kFunctions[] = {
        {"load", Entry<Load>}, {"encode", Entry<Encode>}, {"decode", Entry<Decode>}, {}};
    lua_newtable(L);
    luaL_register(L, nullptr, kFunctions);
    return 1;
}

} // namespace Orvan::Script
