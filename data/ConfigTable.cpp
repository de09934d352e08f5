/*
 * Turns JSON text, an object of rows by id, into typed rows. `LoadObject` walks the outer object,
 * makes a row for each key, lets `ReadRow` fill it by the declared columns, and then runs the
 * check registered for the table, if the row has no fault yet. Rows are gathered aside and enter
 * the table after the walk, so an exception during it leaves the table's rows as they were. `Load`
 * logs what is thrown, so look-ups can go on.
 */
#include "data/ConfigTable.h"

#include <numeric>

#include "base/JsonParser.h"
#include "base/Text.h"
#include "data/RowCheck.h"

namespace Orvan::Config {
namespace {

using Parser = Json::Parser;

// Fills a row from the object that comes next. Gives an empty text, or what is wrong. After a value that
// doesn't convert, the columns declared before it are filled, the others have their defaults. Rows are mostly
// alike, so `followers` remembers which column came first (0) and after each column (its index + 1) in the
// rows before.
std::string ReadRow(Parser& parser, IConfigItem& row, const ColumnList& columns,
                    std::vector<int>& followers) {
    if (const Parser::TOKEN token = parser.NextToken(); token != Parser::TOKEN::CURLY_OPEN) {
        // The wrong value is still consumed, so that the caller's next `NextKey` stands before the
        // following row.
        parser.ParseByToken(token);
        return "it is no object";
    }
    parser.EnterObject();
    const std::span<const Column> all = columns.All();
    std::string fault;
    // Columns from `end` on are skipped like unknown ones. If column 3 of 8 throws, `end` falls
    // from 8 to 3: columns 0 to 2 are still read when they come later in the text, and the reset
    // at the bottom starts at 4, to undo later columns that were read before the fault.
    int end = static_cast<int>(all.size());
    int* expected = &followers[0];
    Parser::Key key;
    while (!parser.IsBroken() && parser.NextKey(key, columns.NameOf(*expected))) {
        const int index = columns.Find(key.text, *expected);
        if (index < 0 || index >= end) {
            parser.ParseValue();
            continue;
        }
        *expected = index;
        // The slot just corrected is the guess for the next row. A row with columns 0, 2, 5 leaves
        // 0 in slot 0, 2 in slot 1 and 5 in slot 3, so a like row finds each guess right.
        expected = &followers[static_cast<std::size_t>(index) + 1];
        const Column& column = all[static_cast<std::size_t>(index)];
        // `take` reads straight from the parser. When it gives false the value must still be
        // unread, as it is parsed in full next.
        if (column.type->take(column.FieldOf(row), parser)) continue;
        const Value value = parser.ParseValue();
        try {
            column.type->read(column.FieldOf(row), value);
            const bool isNested = value.AsList() || value.AsTextMap() || value.AsIntMap();
            const auto* flag = value.If<bool>();
            const char* other = isNested ? "a list or an object" : flag && *flag ? "true" : nullptr;
            const bool isNumber = column.type->name == "int" || column.type->name == "float";
            if (other && isNumber) // the row goes on
                fault = fmt::format("{}: {} is no number", column.name, other);
        } catch (const std::exception& error) {
            fault = std::string(column.name) + ": " + error.what();
            end = index;
        }
        parser.Recycle(value);
    }
    if (key.kind == Parser::Key::Number) {
        columns.Reset(row, 0);
        return "it has number keys";
    }
    if (end < static_cast<int>(all.size())) columns.Reset(row, end + 1);
    return parser.IsBroken() ? "its text is broken" : fault;
}

// The second parameter is not read; its type picks the overload that fits `Id`.
int IdOf(const Parser::Key& key, int) {
    return key.number;
}

std::string IdOf(const Parser::Key& key, const std::string&) {
    return std::string(key.text);
}

} // namespace

static std::unordered_map<std::string, RowCheck::Check>& Checks() {
    // Made on first use, so `RowCheck` variables of other source files can register during static
    // initialization, whatever the order.
    static std::unordered_map<std::string, RowCheck::Check> checks;
    return checks;
}

RowCheck::RowCheck(const std::string& configName, Check check) {
    Checks()[configName] = check;
}

RowCheck::Check RowCheck::Of(const std::string& configName) {
    const auto check = Checks().find(configName);
    return check == Checks().end() ? nullptr : check->second;
}

template <class Id> void TableOfRows<Id>::Load() {
    try {
        IGameConfig::Load();
    } catch (const std::exception& failure) {
        // `LoadObject` sets `mIsLoaded` before it parses, so after a fault there the next call
        // doesn't try the file again.
        Logger::LogException(failure);
    }
}

template <class Id> void TableOfRows<Id>::LoadObject(std::string_view json) {
    constexpr auto kKind = std::is_same_v<Id, int> ? Parser::Key::Number : Parser::Key::Text;
    mIsLoaded = true;
    Parser parser(json);
    Parser::Key key;
    std::vector<std::pair<Id, IConfigItem*>> rows;
    std::vector<int> followers(Columns().All().size() + 1);
    const RowCheck::Check check = RowCheck::Of(ConfigName);
    // The first guess is the declared order: with 3 columns the slots hold 0, 1, 2, 3. The last 3
    // names no column, and `NameOf` is given it after the final column.
    std::iota(followers.begin(), followers.end(), 0);
    try {
        if (json.data() && parser.NextToken() == Parser::TOKEN::CURLY_OPEN) {
            parser.EnterObject();
            while (!parser.IsBroken() && parser.NextKey(key) && key.kind == kKind) {
                const Id id = IdOf(key, Id());
                rows.emplace_back(id, NewRow());
                std::string fault = ReadRow(parser, *rows.back().second, Columns(), followers);
                if (fault.empty() && check) fault = check(*rows.back().second);
                if (!fault.empty()) Logger::LogError(fmt::format("{}, row {}, {}", ConfigName, id, fault));
            }
        }
    } catch (const std::exception& failure) {
        throw FormatError(ConfigName + ": " + failure.what());
    }
    // A null data pointer stands for a missing file. A table with number ids whose text begins
    // with a quoted id such as "5" stops at that key without a row, and is told about the quotes.
    if (rows.empty() && key.kind != kKind) {
        const char* fault = !json.data()           ? " is missing"
                            : key.kind == key.Text ? ": its ids must stand without quotes"
                                                   : " is no object of rows by id";
        throw InvalidCast(ConfigName + fault);
    }

    // Done before the break is reported, so rows read up to there can be found. Of two rows with
    // one id, the later in the text wins.
    for (const auto& [id, row] : rows)
        m_mapDic.Set(id, row);
    if (parser.IsBroken())
        throw FormatError(fmt::format("{}: its text is broken after {} rows", ConfigName, rows.size()));
}

template <class Id> void TableOfRows<Id>::LogMissing(const Id& id) const {
    if (!mMissing.insert(id).second) return;
    Logger::LogError(Format("这个配置{0}的没有id:{1}，谁配谁背锅", ConfigName, id));
}

// The member bodies are in this source file, so another id type needs a line here, and an `IdOf`
// of its own.
template class TableOfRows<int>;
template class TableOfRows<std::string>;

} // namespace Orvan::Config
