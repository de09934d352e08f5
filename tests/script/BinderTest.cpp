/*
 * Binds small native classes and free functions into a script module named Test, runs short script
 * chunks against them and compares results, error texts and lifetimes with what is expected. The
 * fixture's constructor does the binding, links the classes and leaves two script globals, item
 * and sword, that the tests start from. Values cross in both directions: scripts call native
 * members, and native code calls script functions that were handed over earlier. Those functions
 * are kept in file-wide variables that outlive a single test, so the fixture's destructor empties
 * them.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "support/Scripts.h"

namespace Orvan::Script {
namespace {

class Item : public Object {
    ORVAN_LOCAL_TYPE(Item, Object, "Test.Item")

public:
    int count = 1;
    const int fixed = 7;
    SlotMap<int, std::string> stock;
    static inline int made = 0;

    std::string Describe(int number) const { return "number " + std::to_string(number); }

    std::string Describe(const std::string& text) const { return "text " + text; }

    // A null pointer is printed as "nothing", which shows that a script's nil arrives as null.
    // Printing only z shows that a field left out of the table becomes 0, as in {x = 1}.
    std::string Describe(Item* other, Vec3 place) const {
        return fmt::format("{} at {}", other ? "item" : "nothing", place.z);
    }

    int Count() const { return count; }

    float GetSize() const { return mSize; }

    void SetSize(float size) { mSize = size; }

    void Fail() { throw KeyNotFound("no such thing"); }

    Item* Self() { return this; }

private:
    float mSize = 2;
};

class Sword : public Item {
    ORVAN_LOCAL_TYPE(Sword, Item, "Test.Sword")

public:
    int Sharpness(const Item& whetstone) const { return whetstone.count * 2; }
};

class Dagger : public Sword { // not bound
    ORVAN_LOCAL_TYPE(Dagger, Sword, "Test.Dagger")
};

class Note : public Shared {
    ORVAN_LOCAL_TYPE(Note, Shared, "Test.Note")

public:
    explicit Note(std::string t) : text(std::move(t)) {}

    std::string text;
};

// File-wide so that captureless lambdas can fill it. It gives native code a handle on the very
// object that a script calls item.
Ref<Item> sKept;
std::function<int(int, std::string)> sCallback;
Event<int> sEvent;

std::int64_t AddLong(std::int64_t a, std::int64_t b) {
    return a + b;
}

// The value fits neither a signed 64-bit integer nor exactly in a double, so a detour through
// either one would show.
std::uint64_t Largest() {
    return UINT64_MAX;
}

struct BinderTest : testing::Test, Scripts {
    BinderTest() {
        Module test = Module::Global().Sub("Test");
        // Sword can name Item as its base before Item is bound, because the two are joined only by
        // LinkClasses below. The row sword:Describe(4) relies on that.
        test.Class<Sword>().members<&Sword::Sharpness>().construct<void()>(); // before its base
        // Count is bound as a getter, so scripts read item.Count without a call. The base also
        // gets a name in the module made of both parts, Singleton_Test_Item.
        test.BaseOf<Item>("Singleton").getters<&Item::Count>();
        // Binding the class must add to this table and not replace it: Test.Item.LIMIT has to stay
        // 3, apart from the module's own LIMIT of 12.
        test.Sub("Item").constant("LIMIT", 3); // a table of the class's name before the class
        // The overloads are listed in this order in the error for wrong arguments, so moving them
        // changes the texts expected below. A property with nullptr as its getter can be written
        // but reads as nil, and the const member fixed can be read but not written.
        test.Class<Item>()
            .bind<With<int>(&Item::Describe), With<const std::string&>(&Item::Describe),
                  With<Item*, Vec3>(&Item::Describe)>("Describe")
            .members<&Item::Fail, &Item::Self, &Item::count, &Item::made, &Item::fixed, &Item::stock>()
            .property<nullptr, &Item::SetSize>("NewSize")
            .property<&Item::GetSize, &Item::SetSize>("Size")
            .construct<void()>();
        test.Class<Note>().members<&Note::text>().construct<void(std::string)>();
        // Each lambda covers one kind of conversion. Rest counts trailing nils too, so Count(1,
        // nil, nil) is 3, and a tuple becomes several results, so Divide(17, 5) returns 3 and 2.
        test.members<&AddLong, &Largest>()
            .bind<[](Vec3 v) { return v * 2; }>("Twice")
            .bind<[](const Value& value) { return value; }>("Same")
            .bind<[](const Value& value) { return std::string(value.KindName()); }>("KindOf")
            .bind<[](const Rest& rest) { return static_cast<int>(rest.size()); }>("Count")
            .bind<[](int first, const Rest&) { return first; }>("First")
            .bind<[](std::string text, std::optional<int> size) { return text.substr(0, size.value_or(1)); }>(
                "Cut")
            .bind<[](int a, int b) { return std::tuple(a / b, a % b); }>("Divide")
            .bind<[](std::vector<std::string> list) {
                std::reverse(list.begin(), list.end());
                return list;
            }>("Reverse")
            .bind<[](const std::function<int(int, std::string)>& callback) { sCallback = callback; }>("Keep")
            .bind<[] { return sCallback; }>("Kept")
            .bind<[](const Handler<void(int)>& handler) { sEvent += handler; }>("Listen")
            .bind<[](const Handler<void(int)>& handler) { sEvent -= handler; }>("Unlisten")
            .bind<[](const TypeInfo& type) { return std::string(type.Name()); }>("NameOf")
            .bind<[](Item* item) { sKept = item; }>("KeepItem")
            .constant("LIMIT", 12)
            .constant("IS_ON", true);
        // Must come after all the bindings above and before the first objects are made, since
        // sword uses members that it inherits from Item.
        LinkClasses();
        Do("item, sword = Test.Item.New(), Test.Sword.New()");
    }

    // This body runs before the base class Scripts is destroyed, so the script functions held here
    // are let go while the script state still exists.
    ~BinderTest() override {
        sCallback = nullptr;
        sEvent.Clear();
    }
};

TEST_F(BinderTest, ScriptsUseMembers) {
    // Results are compared as text. Cut('abc') takes its default length of 1 and gives "a", the
    // call with 2 gives "ab", together "aab". In LIMIT + IS_ON the constant true counts as 1, so
    // 12 + 1 is 13.
    const std::pair<const char*, const char*> cases[] = {
        {"item:Describe(3)", "number 3"},
        {"item:Describe('a')", "text a"},
        {"item:Describe(nil, {x = 1, y = 2, z = 3})", "nothing at 3"},
        {"item:Describe(sword, {x = 1})", "item at 0"},
        {"item.count", "1"},
        {"item.fixed", "7"},
        {"item.Size", "2"},
        {"tostring(item.NewSize)", "nil"},
        {"item.Count + sword.Count", "2"},
        {"Test.Singleton_Test_Item and Test.Item.LIMIT", "3"},
        {"sword:Describe(4)", "number 4"},
        {"sword:Sharpness(item)", "2"},
        {"tostring(sword.nothing)", "nil"},
        {"tostring(Test.Sword.New ~= Test.Item.New)", "true"},
        {"Test.LIMIT + Test.IS_ON", "13"},
        {"Test.Twice({x = 1, y = 2, z = 3}).z", "6"},
        {"Test.Count(1, nil, nil)", "3"},
        {"Test.Cut('abc') .. Test.Cut('abc', 2)", "aab"},
        {"select(2, Test.Divide(17, 5))", "2"},
        {"table.concat(Test.Reverse({'a', 'b', 'c'}))", "cba"},
        {"Test.NameOf(Test.Sword)", "Sword"},
        {"Test.Note.New('hi').text", "hi"},
        {"tostring(item:Self() == item)", "true"},
        {"tostring(item == sword)", "false"},
        {"tostring(item)", "Test.Item"},
        {"Test.KindOf(Test.Note.New(''))", "record"},
        {"Test.KindOf({})", "table"},
        {"Test.KindOf(1)", "double"},
        {"Test.KindOf(1LL)", "int64"},
    };
    for (const auto& [code, result] : cases) {
        EXPECT_EQ(Do<std::string>(std::string("return ") + code), result) << code;
    }
    Do("item.stock = {[7] = 'b', [-1] = 'a'} assert(item.stock[7] == 'b')");
    // The table names key 7 first, yet the native map has to begin with its smallest key, -1.
    EXPECT_EQ(Do<Item*>("return item")->stock.begin()->first, -1);
    Do("item.count = 5; item.NewSize = 2.5; Test.Item.made = 4; function Test.Item.Extra() end");
    // The sum is 5 + 2.5 + 4 + 4 = 15.5. NewSize writes the same field that Size reads, and made
    // is static, so the 4 set through the class is also seen through sword.
    EXPECT_EQ(Do<float>("return item.count + item.Size + Test.Item.made + sword.made"), 15.5f);
}

TEST_F(BinderTest, WrongUseIsAScriptError) {
    // Texts are compared whole. With several overloads the error lists every signature; with one,
    // a wrong count shows the full list and a wrong type names the argument. The object before the
    // colon is argument 1, so a wrong whetstone is argument 2.
    const std::pair<const char*, const char*> cases[] = {
        {"item:Describe(true)", "invalid arguments to method: Test.Item.Describe\n"
                                "(Test.Item, number) or (Test.Item, string) or "
                                "(Test.Item, Test.Item, table with x) expected, got (Test.Item, boolean)"},
        {"item:Describe()", "invalid arguments to method: Test.Item.Describe\n"
                            "(Test.Item, number) or (Test.Item, string) or "
                            "(Test.Item, Test.Item, table with x) expected, got (Test.Item)"},
        {"Test.Note.New()", "Test.Note.New: (string) expected, got ()"},
        {"Test.First()", "Test.First: (number, ...) expected, got ()"},
        {"Test.Cut()", "Test.Cut: (string, [number]) expected, got ()"},
        {"sword.Sharpness(item)", "Test.Sword.Sharpness: (Test.Sword, Test.Item) expected, got (Test.Item)"},
        {"Test.Twice(1)", "Test.Twice: argument 1: table with x expected, got number"},
        {"sword:Sharpness(Test.Note.New(''))",
         "Test.Sword.Sharpness: argument 2: Test.Item expected, got Test.Note"},
        {"sword.Sharpness(item, item)",
         "Test.Sword.Sharpness: argument 1: Test.Sword expected, got Test.Item"},
        {"sword.Sharpness(newproxy(), item)",
         "Test.Sword.Sharpness: argument 1: Test.Sword expected, got userdata"},
        {"item:Fail()", "no such thing"},
        {"item.fixed = 1", "chunk:1: Test.Item has no variable fixed to write"},
    };
    for (const auto& [code, text] : cases)
        EXPECT_EQ(ErrorOf(code), text) << code;
}

TEST_F(BinderTest, DeadObjectsAreErrorsOfTheScript) {
    Do("Test.KeepItem(item)");
    // The script's item still exists after this, but the native object behind it is gone.
    ObjectHeap::Destroy(*sKept);
    EXPECT_EQ(ErrorOf("item:Self()"), "null object");
    EXPECT_EQ(ErrorOf("sword:Sharpness(item)"), "null object");
    // The third overload accepts nil as its first argument, so a dead object must raise an error
    // here and not slip through as a null pointer, which would give "nothing at 0".
    EXPECT_EQ(ErrorOf("sword:Describe(item, {x = 1})"), "null object"); // also where overloads are tried
    EXPECT_EQ(ErrorOf("return item.count"), "attempt to index count on a nil value");
    EXPECT_TRUE(Do<bool>("return IsNull(item) and not IsNull(sword)"));

    // A new object in the old one's place is another object.
    ObjectHeap::Collect();
    EXPECT_TRUE(Do<bool>("new = Test.Item.New(); return IsNull(item) and new.count == 1 and new ~= item"));
}

TEST_F(BinderTest, ObjectsOfUnboundClassesTravelAsTheirBase) {
    auto* dagger = New<Dagger>();
    dagger->count = 9;
    state->Call("rawset", state->FindTable("_G"), "dagger", dagger);
    // The script sees a Dagger through the members of its base: "number 1" followed by the count 9
    // reads "number 19".
    EXPECT_EQ(Do<std::string>("return dagger:Describe(1) .. dagger.count"), "number 19");
    // The same pointer comes back with its own type, so travelling as a base loses nothing.
    EXPECT_EQ(Do<Dagger*>("return dagger"), dagger);

    // Other native data comes back as it was.
    state->Call("rawset", state->FindTable("_G"), "data", Value::Box(std::vector<int>{1, 2}));
    EXPECT_EQ(Do<Value>("return Test.Same(data)").Unbox<std::vector<int>>()->size(), 2u);
}

TEST_F(BinderTest, LongsStayExact) {
    // 9007199254740993 is 2^53 + 1, which a double can't hold. Adding 1 and doubling gives
    // 18014398509481988 only if each step stays in integers.
    EXPECT_EQ(Do<std::int64_t>("return Test.AddLong(9007199254740993LL, 1) * 2"), 18014398509481988);
    EXPECT_EQ(Do<std::uint64_t>("return Test.Largest()"), UINT64_MAX);
    EXPECT_TRUE(Do<bool>("return Test.AddLong(2, 3) == 5"));
    // Fractions are cut towards zero, so -2.9 becomes -2 and not -3.
    EXPECT_EQ(Do<std::int64_t>("return -2.9"), -2);
    // Numbers out of range stop at the limit of the target type. A plain C++ cast of 1e20 to int
    // would be undefined.
    EXPECT_EQ(Do<int>("return 1e20"), INT32_MAX);
    EXPECT_EQ(Do<int>("return '0'") + Do<int>("return '5'"), 5); // as texts, too
    EXPECT_EQ(Do<std::uint64_t>("return '18446744073709551615'"), UINT64_MAX);
}

TEST_F(BinderTest, RecordsLiveAsLongAsScriptsHoldThem) {
    auto note = std::make_shared<Note>("x");
    state->Call("rawset", state->FindTable("_G"), "note", note);
    EXPECT_TRUE(Do<bool>("same = Test.Same(note); return same == note"));
    // One count is the local variable and one is the script's, although two globals name the
    // record: passing through Same gives back the same script value.
    EXPECT_EQ(note.use_count(), 2);
    Do("note, same = nil");
    // Clearing the globals only makes the value garbage; the script's share of the count goes when
    // it is collected.
    state->Collect();
    EXPECT_EQ(note.use_count(), 1);
}

TEST_F(BinderTest, FunctionsBecomeNativeCallbacks) {
    const int before = State::ReferenceCount();
    // The callback replaces itself while it runs.
    Do("Test.Keep(function(a, b) Test.Keep(function() return 0 end); return a + #b end)");
    // The result is 1 + 3 = 4. Keep overwrites sCallback in the middle of this call, so the
    // running function has to survive the loss of its holder. The next call reaches the
    // replacement and gets 0.
    EXPECT_EQ(sCallback(1, "abc"), 4);
    EXPECT_EQ(sCallback(1, "abc"), 0);
    Do("Test.Keep(function(a, b) return a * 10 + tonumber(b) end)");
    EXPECT_EQ(Do<int>("return Test.Kept()(4, '2')"), 42); // as a script gets it back
    sCallback = nullptr;
    state->Collect();
    // Dropping the callback and collecting must bring the count back to where it started, or every
    // kept function would leave a reference behind.
    EXPECT_EQ(State::ReferenceCount(), before);

    // The same function is added twice and removed once. The first event adds 2 twice, the second
    // adds 3 once, so the sum is 7. Removal works only if handlers made separately from one
    // function compare equal.
    Do("sum = 0; function add(n) sum = sum + n end; Test.Listen(add); Test.Listen(add)");
    sEvent(2);
    Do("Test.Unlisten(add)");
    sEvent(3);
    EXPECT_EQ(Do<int>("return sum"), 7);
}

TEST_F(BinderTest, DelegatesGiveTheirTableFirst) {
    Module::Global().Sub("Test").delegate("Action");
    // The delegate itself is held by nothing but the event, so it must survive the collection
    // below. Stop builds a second delegate from the same function and table, which has to equal
    // the first for the removal to work; the later 3 is then not added.
    Do(R"(
        local self = {sum = 0}
        function Add(object, n) object.sum = object.sum + n end
        Test.Listen(Test.Action(Add, self))
        Sum = function() return self.sum end
        Stop = function() Test.Unlisten(Test.Action(Add, self)) end)");
    state->Collect();
    sEvent(2);
    Do("Stop()");
    sEvent(3);
    EXPECT_EQ(Do<int>("return Sum()"), 2);
}

TEST_F(BinderTest, PreloadedClassesAreBoundAtTheirFirstRequire) {
    Module::Global().Sub("Test").Preload(
        "Engine.Dagger", [](const Module& module) { module.Class<Dagger>("Dagger").construct<void()>(); });
    // Preload only registers the binder. The name stays nil until require runs it, and require
    // then returns the class, which must find Sharpness in its base although LinkClasses ran long
    // before.
    EXPECT_TRUE(Do<bool>("return Test.Dagger == nil"));
    EXPECT_EQ(Do<int>("return require('Engine.Dagger').New():Sharpness(item)"), 2);
}

} // namespace
} // namespace Orvan::Script
