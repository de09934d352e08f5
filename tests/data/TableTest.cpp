/*
 * Checks configuration tables from two sides. The fixture walks the table definitions, writes a
 * one-row text for each table with a sample in every column, and after a load on the worker
 * compares each row with its sample. The plain tests feed short texts straight to single tables
 * and pin how values are converted, how rows are replaced, and how much survives a bad value, a
 * broken row or a text that is no table. Captured console output shows which faults are reported
 * and how often.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Json.h"
#include "core/ThreadQueue.h"
#include "data/ConfigMgr.h"
#include "data/ConfigModule.h"
#include "data/Tables.h"
#include "support/ConsoleLog.h"
#include "support/FakeLoader.h"
#include "support/KernelFixture.h"

namespace Orvan::Config {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// A value that no other column of its row has, as a file holds it.
Value SampleFor(const Column& column, int seed) {
    const std::string name = "name" + std::to_string(seed);
    // A quarter is exact in binary, so the number comes through the text form unchanged.
    const float real = static_cast<float>(seed) + 0.25f;
    const auto map = [&](Value value) {
        auto values = std::make_shared<TextMap>();
        values->Add(name, std::move(value));
        return Value(values);
    };
    // The left side has to match a column's type name to the letter; a type not listed here ends
    // in the failure below. The string sample carries a quote and an accented letter to test
    // escaping and non-ASCII text.
    const std::pair<std::string_view, Value> samples[] = {
        {"int", seed},
        {"float", real},
        {"std::string", name + "\"é"},
        {"Value", Value::NewList({seed, name})},
        {"ValueList", Value::NewList({Value::NewList({real, true}), Value(), name})},
        {"std::vector<int>", Value::NewList({seed, -seed})},
        {"std::vector<float>", Value::NewList({real, 0.5f})},
        {"std::vector<std::string>", Value::NewList({name, "x"})},
        {"IntParameters", map(seed)},
        {"FloatParameters", map(real)},
        {"ColorParameters", map(Value::NewList({real, 0.5f, 0.0f, 255.0f}))},
    };
    for (const auto& [type, value] : samples) {
        if (type == column.type->name) return value;
    }
    ADD_FAILURE() << "no sample for " << column.type->name;
    return {};
}

Value SampleRow(const ColumnList& columns) {
    auto row = std::make_shared<TextMap>();
    // The size of the row so far is the index of the column, so seeds run 1000, 1001, 1002 and so
    // on. The numbers expected of the skill table depend on this.
    for (const Column& column : columns.All())
        row->Add(std::string(column.name), SampleFor(column, 1000 + static_cast<int>(row->size())));
    return row;
}

template <class Id> std::string FileWith(const Id& id, const Value& row) {
    // The map type follows the id type, because tables with int ids refuse ids in quotes.
    auto rows = std::make_shared<std::conditional_t<std::is_same_v<Id, int>, IntMap, TextMap>>();
    rows->Add(id, row);
    return Json::Serialize(rows);
}

class TablesTest : public KernelFixture {
protected:
    TablesTest() {
// The definitions are a list of macro calls, so every macro they use must be defined before they
// are included. This pass counts tables and columns and gives the loader one text per table.
#define TABLE(Name, Id)                                                                                      \
    ++tables;                                                                                                \
    AddSample(#Name, IdOf<Id>(), ConfigCfg##Name().Columns());
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value) ++columns;
#define END_TABLE
#include "data/tables/All.def"
    }

    template <class Id> void AddSample(const std::string& name, const Id& id, const ColumnList& columns) {
        loader.texts["Config/Json/Gen/Cfg" + name + ".txt"] = FileWith(id, SampleRow(columns));
    }

    template <class Id> static Id IdOf() {
        // The choice must be made at compile time: for an int id the text branch wouldn't compile,
        // and this way it is discarded.
        if constexpr (std::is_same_v<Id, int>) {
            return 7;
        } else {
            return "hero_1";
        }
    }

    template <class Table, class Id> static void ExpectFilled() {
        const Table& table = ConfigMgr::GetConfig<Table>();
        ExpectFilled(table.ConfigName, table.GetItem(IdOf<Id>()), table.Columns());
    }

    static void ExpectFilled(const std::string& name, const IConfigItem* row, const ColumnList& columns) {
        ASSERT_TRUE(row) << name;
        // The filled row is turned back into values and compared as text, so a column that was
        // lost, misread or mixed up with another shows as a difference.
        EXPECT_EQ(Json::Serialize(columns.Write(*row)), Json::Serialize(SampleRow(columns))) << name;
    }

    TextLoader loader;
    int tables = 0;
    int columns = 0;
};

TEST_F(TablesTest, EveryColumnLoadsWhileTheWorkerIsBuilding) {
    // Both totals are fixed so that a table or column dropped from the definitions is noticed;
    // they have to change along with the definitions.
    EXPECT_EQ(tables, 37);
    EXPECT_EQ(columns, 559);
    ConfigMgr::GetSkillConfig();
    ConfigMgr::LoadByThread(); // registers a new skill table
    EXPECT_FALSE(ConfigMgr::IsLoadFinish());
    // Forgets the read caused by the first look-up, so that the count of one further down belongs
    // to the newly registered table.
    loader.reads.clear();
    Tick(); // reads the skill table's text and hands it to the worker
    // The worker may still be building at this point, yet the look-up has to return a complete
    // row.
    const ConfigItemCfgSkill* skill = ConfigMgr::GetSkillConfig().GetItem(7);
    ASSERT_TRUE(skill);
    // By the seeds, the first column holds 1000, and the float column at index 118 holds 1000 +
    // 118 + 0.25 = 1118.25.
    EXPECT_EQ(skill->ActiveSkillBgIndex, 1000);
    EXPECT_EQ(skill->waitTime, 1118.25f); // the last column
    while (!ConfigMgr::IsLoadFinish()) {
        // The load needs ticks on this thread as well as time for the worker, so the loop does
        // both until it is finished.
        Tick();
        std::this_thread::yield();
    }
    // The same address as before means that the row handed out early was not built a second time,
    // and a caller may go on using it.
    EXPECT_EQ(ConfigMgr::GetSkillConfig().GetItem(7), skill);
    EXPECT_THAT(loader.reads, Contains("Config/Json/Gen/CfgSkill.txt").Times(1));

// This pass over the definitions needs the tables alone, so COLUMN expands to nothing.
#define TABLE(Name, Id) ExpectFilled<ConfigCfg##Name, Id>();
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value)
#define END_TABLE
#include "data/tables/All.def"
}

// The first look-up is like all later ones: matches would differ otherwise.
TEST_F(TablesTest, MissingTableHasNoRows) {
    // Tables loaded earlier have to go first, or the look-up could be answered without noticing
    // that the text is gone.
    ConfigMgr::Clear();
    loader.texts.erase("Config/Json/Gen/CfgKnock.txt");
    const ConsoleLog log;
    EXPECT_EQ(ConfigMgr::GetKnock().GetItemNoCheck(7), nullptr);
    EXPECT_THAT(log, Contains(HasSubstr("CfgKnock is missing")));
}

TEST(TableTest, ConvertsColumns) {
    ConfigCfgSkill table;
    // Row 1 mixes the accepted forms: 2.5 and 3.5 go to the even neighbours 2 and 4, digits in
    // quotes are read, null and other text give zero or an empty value, and the unknown column
    // "nonsense" is passed over.
    table.LoadObjectByText(R"({1:{"count":2.5,"color":"12","icon":null,"level":"abc","attackRange":3,
        "attackInterval":"1.5","name":null,"buffArr":[2.5,3.5,"4"],"bulletList":[],"nonsense":{"a":1},
        "rndBuff":5,"allyBuff":[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17],"bomb" : [ -1 , 2 ]}, 2:{}, 3:{"level":4}, 3:{"count":1}})");
    const ConfigItemCfgSkill* row = table.GetItem(1);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->count, 2);
    EXPECT_EQ(row->color, 12);
    EXPECT_EQ(row->icon, 0);
    EXPECT_EQ(row->level, 0);
    EXPECT_EQ(row->attackRange, 3.0f);
    EXPECT_EQ(row->attackInterval, 1.5f);
    EXPECT_EQ(row->name, "");
    EXPECT_THAT(row->buffArr, ElementsAre(2, 4, 4));
    EXPECT_TRUE(row->bulletList.empty());
    EXPECT_EQ(row->allyBuff.size(), 17u);
    EXPECT_THAT(row->bomb, ElementsAre(-1, 2));
    // A column of type Value keeps what the text holds, and a whole number arrives there as a
    // 64-bit integer.
    EXPECT_EQ(row->rndBuff, Value(std::int64_t(5)));
    EXPECT_TRUE(table.IsExist(2));
    EXPECT_EQ(table.GetItem(3)->level, 0); // the later row of an id is taken whole
}

TEST(TableTest, SecondTextAddsAndReplacesRows) {
    ConfigCfgKnock table;
    table.LoadObjectByText(R"({1:{"weight":1},2:{"weight":2}})");
    // Fetched before the second text is loaded: the table then returns a new row with 10, while
    // this pointer must still read 1.
    const ConfigItemCfgKnock* old = table.GetItem(1);
    table.LoadObjectByText(R"({1:{"weight":10},3:{"weight":30}})");
    EXPECT_EQ(table.GetItem(1)->weight, 10);
    EXPECT_EQ(table.GetItem(2)->weight, 2);
    EXPECT_EQ(table.GetItem(3)->weight, 30);
    EXPECT_EQ(old->weight, 1); // callers may keep a row
}

TEST(TableTest, BadValueEndsItsRowAlone) {
    const std::pair<const char*, const char*> cases[] = {
        {"name", "5"},          {"delay", "\"x\""},         {"delay", "{\"a\":1}"},
        {"ignoreBuff", "1"},    {"ignoreBuff", "[1,null]"}, {"ignoreBuff", "[3000000000]"},
        {"listFloat", "[[1]]"},
    };
    for (const auto& [column, value] : cases) {
        SCOPED_TRACE(column);
        ConfigCfgBuff table;
        // The order in the text differs from the declared one, which counts.
        const std::string text = std::string(R"({1:{"limit":1},2:{"IsCanAddToAll":1,")") + column +
                                 "\":" + value + R"(,"des":"text"},3:{"limit":3}})";
        const ConsoleLog log;
        table.LoadObjectByText(text);
        // A bad value causes one message, which names the table, the row and the column.
        EXPECT_THAT(log, ElementsAre(HasSubstr(std::string("CfgBuff, row 2, ") + column + ": ")));
        EXPECT_TRUE(table.IsLoaded());
        EXPECT_EQ(table.GetItem(1)->limit, 1);
        // Columns are filled in declared order and filling stops at the bad one. A bad name leaves
        // des empty because name comes earlier; the other bad columns come after des, which is
        // then already set. IsCanAddToAll is declared later still and stays 0, although the text
        // gives it first.
        EXPECT_EQ(table.GetItem(2)->des, std::string_view(column) == "name" ? "" : "text");
        EXPECT_EQ(table.GetItem(2)->IsCanAddToAll, 0);
        EXPECT_EQ(table.GetItem(3)->limit, 3);
    }
    ConfigCfgBuff table;
    // Rows that are a number, null or a list don't keep row 4 from loading.
    table.LoadObjectByText(R"({1:5,2:null,3:[1,{}],4:{"limit":4}})");
    EXPECT_EQ(table.GetItem(4)->limit, 4);
}

TEST(TableTest, WhatIsNoNumberAtAllIsReported) {
    for (const char* value : {R"({"a":1})", "{1:1}", "[1]", "true"}) {
        ConfigCfgBuff table;
        const ConsoleLog log;
        table.LoadObjectByText(std::string(R"({2:{"limit":)") + value + R"(,"des":"text","delay":1.5}})");
        EXPECT_THAT(log, ElementsAre(HasSubstr("CfgBuff, row 2, limit: "))) << value;
        EXPECT_EQ(table.GetItem(2)->limit, 0);
        // In contrast to the bad values above, a number column given such a value is reported and
        // left at zero while the rest of the row still loads, as delay shows.
        EXPECT_EQ(table.GetItem(2)->delay, 1.5f);
    }
    ConfigCfgBuff table;
    const ConsoleLog log;
    table.LoadObjectByText(R"({2:{"delay":true}})");
    EXPECT_THAT(log, ElementsAre(HasSubstr("CfgBuff, row 2, delay: true is no number")));
}

TEST(TableTest, TextThatIsNoTableGivesNoRows) {
    // A view without data means that there is no text at all and is reported as missing, while an
    // empty string is a text that ends too early.
    const std::pair<std::string_view, const char*> cases[] = {
        {{}, "CfgBuff is missing"},
        {"", "ends too early"},
        {"{}", "is no object of rows by id"},
        {"[1]", "is no object of rows by id"},
        {R"({"1":{"limit":1}})", "its ids must stand without quotes"},
        {R"({1:{"limit":1},2:{"limit)", "ends too early"},
        {"{1:{}", "ends too early"},
    };
    for (const auto& [text, fault] : cases) {
        SCOPED_TRACE(text);
        ConfigCfgBuff table;
        EXPECT_THAT([&] { table.LoadObjectByText(text); }, testing::ThrowsMessage<Error>(HasSubstr(fault)));
        // Even after the error the table counts as loaded and simply has no rows. That holds for
        // the text cut off inside row 2 as well, though its row 1 is complete.
        EXPECT_TRUE(table.IsLoaded());
        EXPECT_FALSE(table.IsExist(1));
    }
}

TEST(TableTest, BrokenTextEndsTheLoadThere) {
    // The curly braces balance in each of these, so unlike a text cut short they fail only once
    // row 2 is read: row 1 is already in the table and row 3 is never reached.
    for (const char* broken : {R"({"limit":})", R"({"limit" 5})", R"({"ignoreBuff":[1})", R"({limit:2})"}) {
        SCOPED_TRACE(broken);
        ConfigCfgBuff table;
        const std::string text = std::string("{1:{},2:") + broken + ",3:{}}";
        const ConsoleLog log;
        EXPECT_THROW(table.LoadObjectByText(text), FormatError);
        EXPECT_THAT(log, ElementsAre(HasSubstr("Json/Gen/CfgBuff, row 2, its text is broken")));
        EXPECT_TRUE(table.IsExist(1));
        EXPECT_FALSE(table.IsExist(3));
    }
}

TEST(TableTest, MissingRowIsLogged) {
    const ConsoleLog log;
    const ConfigCfgSkill skills;
    EXPECT_FALSE(skills.GetItem(123));
    EXPECT_FALSE(skills.GetItem(123)); // once is enough
    EXPECT_FALSE(skills.GetItemNoCheck(123));
    EXPECT_FALSE(ConfigCfgGeneralShaderParams().GetItem("hero_1"));
    // Four failed look-ups leave one message: the repeated id, GetItemNoCheck and the shader table
    // add none.
    EXPECT_THAT(log, ElementsAre(HasSubstr("这个配置Json/Gen/CfgSkill的没有id:123，谁配谁背锅")));
}

TEST(TableTest, ShaderParametersBeforeABadOneStay) {
    ConfigCfgGeneralShaderParams table;
    // The 2.6 is rounded to 3. Colour c takes the first four of its five numbers, while d has too
    // few and is left out without costing the row what was read before it.
    table.LoadObjectByText(R"({"a_0":{"shaderName":"s","intList":{"x":2.6},"floatList":{},
        "ColorList":{"c":[1,0.5,0,255,7],"d":[1,2]}}})");
    const ConfigItemCfgGeneralShaderParams* row = table.GetItem("a_0");
    EXPECT_EQ(row->shaderName, "s");
    EXPECT_EQ(row->intList.Get("x"), 3);
    EXPECT_TRUE(row->floatList.empty());
    EXPECT_EQ(row->ColorList.size(), 1u);
    EXPECT_EQ(row->ColorList.Get("c"), (Color{1, 0.5f, 0, 255}));
}

} // namespace
} // namespace Orvan::Config
