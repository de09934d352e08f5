/*
 * Checks the Lua libraries pb, struct and lpeg by the values they return and the texts of their
 * errors. The fixture opens them in a script state and hands pb the set that DescriptorSet builds,
 * so that the tests can encode and decode Game.Item and Game.Bag. Most checks are Lua asserts;
 * faulty calls go through ErrorOf, which gives back the error's text.
 */
#include <gmock/gmock.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/text_format.h>

#include "script/runtime/NativeModules.h"
#include "support/Scripts.h"

namespace Orvan::Script {
namespace {

// What the protobuf compiler makes of a file with an item and a bag of items.
std::string DescriptorSet() {
    google::protobuf::FileDescriptorSet files;
    // A map is a repeated field of a nested entry type marked map_entry, and a proto3 optional
    // sits in a oneof of its own. Bag can contain further bags through byId, which the test of
    // endless nesting needs.
    const bool isRead = google::protobuf::TextFormat::ParseFromString(R"(file {
        name: "game.proto" package: "Game" syntax: "proto3"
        enum_type { name: "Kind" value { name: "NONE" number: 0 } value { name: "RARE" number: 2 } }
        message_type { name: "Item"
            field { name: "id" number: 1 type: TYPE_INT64 label: LABEL_OPTIONAL }
            field { name: "kind" number: 2 type: TYPE_ENUM type_name: ".Game.Kind" label: LABEL_OPTIONAL }
            field { name: "name" number: 3 type: TYPE_STRING label: LABEL_OPTIONAL }
        }
        message_type { name: "Bag"
            field { name: "items" number: 1 type: TYPE_MESSAGE type_name: ".Game.Item" label: LABEL_REPEATED }
            field { name: "slots" number: 2 type: TYPE_INT32 label: LABEL_REPEATED }
            field { name: "counts" number: 3 type: TYPE_MESSAGE type_name: ".Game.Bag.CountsEntry"
                    label: LABEL_REPEATED }
            field { name: "best" number: 4 type: TYPE_MESSAGE type_name: ".Game.Item" label: LABEL_OPTIONAL }
            field { name: "open" number: 5 type: TYPE_BOOL label: LABEL_OPTIONAL proto3_optional: true
                    oneof_index: 0 }
            field { name: "data" number: 6 type: TYPE_BYTES label: LABEL_OPTIONAL }
            field { name: "weight" number: 7 type: TYPE_FLOAT label: LABEL_OPTIONAL }
            oneof_decl { name: "_open" }
            nested_type { name: "CountsEntry" options { map_entry: true }
                field { name: "key" number: 1 type: TYPE_STRING label: LABEL_OPTIONAL }
                field { name: "value" number: 2 type: TYPE_UINT64 label: LABEL_OPTIONAL }
            }
            field { name: "byId" number: 8 type: TYPE_MESSAGE type_name: ".Game.Bag.ByIdEntry"
                    label: LABEL_REPEATED }
            nested_type { name: "ByIdEntry" options { map_entry: true }
                field { name: "key" number: 1 type: TYPE_INT64 label: LABEL_OPTIONAL }
                field { name: "value" number: 2 type: TYPE_MESSAGE type_name: ".Game.Bag" label: LABEL_OPTIONAL }
            }
        }
    })",
                                                                      &files);
    EXPECT_TRUE(isRead);
    return files.SerializeAsString();
}

struct NativeModulesTest : testing::Test, Scripts {
    NativeModulesTest() {
        state->OpenLibrary("pb", OpenPb);
        state->OpenLibrary("struct", OpenStruct);
        state->OpenLibrary("lpeg", OpenLpeg);
        // The bytes go in as an argument, so they needn't be escaped for a chunk of source. This
        // function takes the place of Lua's own load.
        Do("function load(set) pb.load(set) end");
        state->Call("load", DescriptorSet());
    }
};

TEST_F(NativeModulesTest, MessagesKeepEveryField) {
    // 9007199254740993 is 2^53 + 1 and the gold is 2^64 - 1; a double holds neither. An enumerator
    // may be given by name and comes back as its number, and the key 7 comes back as text. An
    // unset string reads as empty, while the unset message and the optional field are nil. The
    // unknown field is no error.
    Do(R"(
        local bag = pb.decode("Game.Bag", pb.encode("Game.Bag", {
            items = {{id = 9007199254740993LL, kind = "RARE", name = "Schwert ü"}, {}},
            slots = {3, -1}, counts = {gold = 18446744073709551615ULL, [7] = 1},
            data = "a\0b", weight = 1.5, unknown = 1}))
        assert(bag.items[1].id == 9007199254740993LL and bag.items[1].kind == 2)
        assert(bag.items[1].name == "Schwert ü" and bag.items[2].name == "" and #bag.items == 2)
        assert(bag.slots[2] == -1 and bag.counts.gold == 18446744073709551615ULL and bag.counts["7"] == 1)
        assert(bag.best == nil and bag.open == nil and bag.data == "a\0b" and bag.weight == 1.5))");
}

TEST_F(NativeModulesTest, LongKeysAreTexts) {
    // LuaJIT compares 64-bit integers used as table keys by object, so a lookup with an equal
    // value would miss, while a text is found. The last line shows that encoding takes such texts
    // back.
    Do(R"(
        local bag = pb.decode("Game.Bag", pb.encode("Game.Bag", {byId = {[9007199254740993LL] = {}, ["0"] = {}}}))
        assert(bag.byId["9007199254740993"] and bag.byId["0"])
        assert(pb.decode("Game.Bag", pb.encode("Game.Bag", bag)).byId["9007199254740993"]))");
}

TEST_F(NativeModulesTest, FaultyMessagesAreScriptErrors) {
    const std::pair<const char*, const char*> cases[] = {
        {"pb.encode('Game.Nothing', {})", "no message Game.Nothing has been loaded"},
        {"pb.encode('Game.Bag', {items = {{id = {}}}})", "items: id: number expected, got table"},
        {"pb.encode('Game.Item', {kind = 'ODD'})", "kind: no enumerator ODD"},
        {"pb.decode('Game.Item', '\\255')", "the data is no Game.Item"},
        {"pb.load('nonsense')", "this is no descriptor set"},
    };
    for (const auto& [code, text] : cases)
        EXPECT_EQ(ErrorOf(code), text) << code;
    // The bag holds itself, so encoding would go on without end if the depth had no limit.
    EXPECT_THAT(ErrorOf("local bag = {} bag.byId = {[1] = bag} pb.encode('Game.Bag', bag)"),
                testing::EndsWith("messages nested too deep, or a table that holds itself"));
}

TEST_F(NativeModulesTest, StructPacksAndUnpacks) {
    // Under !4 the i starts at a multiple of 4, so three zero bytes follow the 01. When packing,
    // c0 writes the whole text and c2 cuts fgh to fg. When unpacking, c0 takes its length from the
    // number before it: 3 gives abc, the zero byte ends de, and reading would go on at 10. The
    // sizes 1 + 2 + 8 + 8 + 4 make 23, hence 24 as the next position.
    Do(R"(
        local function hex(s) return (s:gsub(".", function(c) return ("%02x"):format(c:byte()) end)) end
        assert(hex(struct.pack(">HI3b", 258, 0x010203, -1)) == "0102010203ff")
        assert(hex(struct.pack("<!4bi", 1, 2)) == "0100000002000000")
        assert(hex(struct.pack(">Bc0sc2x", 3, "abc", "de", "fgh")) == "036162636465006667" .. "00")

        local a, b, c, d, e, after = struct.unpack("<bhldf", struct.pack("<bhldf", -5, -300, -2LL, 0.1, 0.5))
        assert(a == -5 and b == -300 and c == -2LL and d == 0.1 and e == 0.5 and after == 24)
        local text, name, at = struct.unpack(">Bc0s", "..\3abcde\0", 3)
        assert(text == "abc" and name == "de" and at == 10))");
    // In '!8bbd' the padding before d already leads past the two bytes, and the 9 announces nine
    // bytes where one is left. Both have to end in an error, not in a read beyond the data.
    const std::pair<const char*, const char*> cases[] = {
        {"struct.unpack('i', 'abc')", "the data is too short"},
        {"struct.unpack('s', 'abc')", "a text without its end"},
        {"struct.unpack('Bc0', '\\9a')", "the data is too short"},
        {"struct.unpack('!8bbd', 'ab')", "the data is too short"},
        {"struct.pack('i9', 1)", "bad format 'i9': an integer of that size is not possible at 2"},
    };
    for (const auto& [code, text] : cases)
        EXPECT_EQ(ErrorOf(code), text) << code;
}

TEST_F(NativeModulesTest, PatternsMatch) {
    // match returns the position after the match, so three letters give 4.
    EXPECT_EQ(Do<int>("return require('lpeg').match(lpeg.P('a')^1, 'aaab')"), 4);
}

} // namespace
} // namespace Orvan::Script
