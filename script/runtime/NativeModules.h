#pragma once

#include <lua.hpp>

// Openers of the native modules that scripts use; `State::OpenLibrary` takes them.
namespace Orvan::Script {

// Protocol buffer messages as tables:
//     pb.load(descriptorSet)          a compiled FileDescriptorSet; adds its messages
//     pb.encode("Package.Name", t)    the message's bytes
//     pb.decode("Package.Name", s)    a table
// Enumerators are numbers, or names when encoding; bytes are strings; maps are tables by key. A decoded
// table has every field but unset messages and unset optional fields.
int OpenPb(lua_State* L);

// Binary data by a format:
//     struct.pack(format, ...)        the bytes
//     struct.unpack(format, s [, i])  the values from position i on, then the position after them
// "<" little, ">" big, "=" the machine's byte order; "!n" aligns to at most n bytes (8 without n); "b" "B"
// 1, "h" "H" 2, "l" "L" and "T" 8 bytes, "in" "In" n bytes (4 without n), upper case unsigned; "f" float,
// "d" double, "s" text that ends with a zero byte, "cn" n bytes (without n one; "c0" the whole text, or as
// many bytes as the number before it said), "x" a skipped byte. Values of 8 bytes are longs.
int OpenStruct(lua_State* L);

// Patterns, as the library has them, up to a size and nesting that its own stack can bear.
int OpenLpeg(lua_State* L);

} // namespace Orvan::Script
