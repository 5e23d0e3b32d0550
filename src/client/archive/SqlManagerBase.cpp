/*
 * Builds and runs the SQL of the archives on one connection. Values are bound as parameters, but
 * names, column types and comparisons become part of the statement, so they first pass through
 * Plain, Named or Comparing, which throw on anything they don't accept. Open must come before the
 * other statements: Connection throws while there is no database, whereas HasRow checks
 * Initialized and answers false.
 */
#include "client/archive/SqlManagerBase.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/Names.h"

#include <algorithm>
#include <cctype>

namespace client {

namespace {

// SQL can't bind names, so only plain names are accepted.
std::string Plain(std::string_view name) {
    // Takes an unsigned char because std::isalnum is undefined for negative values, such as a byte
    // of UTF-8 text in a signed char.
    const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
    if (name.empty() || !std::ranges::all_of(name, isPlain))
        throw ArgumentException("no name of a table, column or type: " + std::string(name));
    return std::string(name);
}
std::string Named(std::string_view name) {
    return '"' + Plain(name) + '"';
}

// Only the first text is folded, so the second must be in lower case already: "DESC" matches
// "desc", but nothing matches "DESC" as the second.
bool EqualsIgnoringCase(std::string_view text, std::string_view lower) {
    return std::ranges::equal(text, lower, [](unsigned char a, char b) { return std::tolower(a) == b; });
}

// Returns the listed spelling, not the caller's: "LIKE" becomes " like ".
std::string Comparing(std::string_view operation) {
    for (const std::string_view known : {"=", "<", ">", "<=", ">=", "<>", "!=", "like"})
        if (EqualsIgnoringCase(operation, known)) return ' ' + std::string(known) + ' ';
    throw ArgumentException("no comparison: " + std::string(operation));
}

// The text ends in a placeholder, so the caller must bind the result of Limit last. Any direction
// but "desc" sorts ascending, even a misspelt one.
std::string Sorted(std::string_view orderByWhat, std::string_view sortType) {
    return " order by " + Named(orderByWhat) + (EqualsIgnoringCase(sortType, "desc") ? " desc" : "") + " limit ?";
}

// SQLite takes a negative limit as no limit, so a count of 0 returns all rows, not none.
int Limit(int count) {
    return count > 0 ? count : -1;
}

} // namespace

void SqlManagerBase::Open(const std::filesystem::path& file) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    connection_ = std::make_unique<Database>(file);
    connection_->Query("select count(*) from sqlite_master"); // fails now if the file is not a database
}

Database& SqlManagerBase::Connection() {
    if (!connection_) throw InvalidOperationException("the store isn't open");
    return *connection_;
}

void SqlManagerBase::NeverWaitForLocks() {
    Connection().Query("pragma busy_timeout = 0");
}

// The name is compared with its case, though SQLite itself ignores the case of table names, so
// spell a table the same way everywhere.
bool SqlManagerBase::ExistTable(std::string_view tableName) {
    const Rows rows =
        Connection().Query("select count(*) from sqlite_master where type = 'table' and name = ?", tableName);
    return rows.at(0).Int(0) == 1;
}

// The prefix lets a value and a reference share a label: "Volume" is kept as "Value_Volume" or
// "References_Volume".
std::string SqlManagerBase::KeyOf(std::string_view label, bool isReferences) {
    return (isReferences ? "References_" : "Value_") + std::string(label);
}

bool SqlManagerBase::HasRow(std::string_view tableName, std::string_view label, bool isReferences) {
    if (!Initialized()) return false;
    if (!ExistTable(tableName)) {
        EngineLog::Error("不存在表,返回");
        return false;
    }
    return !Connection()
                .Query("select 1 from " + Named(tableName) + " where Key = ?", KeyOf(label, isReferences))
                .empty();
}

SqlManagerBase::Rows SqlManagerBase::ReadFullTable(std::string_view tableName) {
    return Connection().Query("select * from " + Named(tableName));
}

SqlManagerBase::Rows SqlManagerBase::GetSortedValue(std::string_view tableName, std::string_view orderByWhat,
                                                    std::string_view sortType, int count) {
    // In an archive table both columns are TEXT and sort as text, so "10" comes before "9".
    return Connection().Query("select * from " + Named(tableName) + Sorted(orderByWhat, sortType), Limit(count));
}

SqlManagerBase::Rows SqlManagerBase::GetSortedValue(std::string_view tableName, std::string_view colName,
                                                    std::string_view colValue, std::string_view operation,
                                                    std::string_view orderByWhat, std::string_view sortType,
                                                    int count) {
    return Connection().Query("select * from " + Named(tableName) + " where " + Named(colName) + Comparing(operation) +
                                  "?" + Sorted(orderByWhat, sortType),
                              colValue, Limit(count));
}

// For an archive table this yields CREATE TABLE "Knapsack" ("Key" TEXT PRIMARY KEY, "Value" TEXT).
// A list of types shorter than the names throws; a primaryKey that matches no column makes a table
// without one.
void SqlManagerBase::CreateTable(std::string_view tableName, const Texts& colNames, const Texts& colTypes,
                                 std::string_view primaryKey) {
    std::string columns;
    for (size_t i = 0; i < colNames.size(); i++)
        columns += (i ? ", " : "") + Named(colNames[i]) + " " + Plain(colTypes.at(i)) +
                   (colNames[i] == primaryKey ? " PRIMARY KEY" : "");
    Connection().Run("CREATE TABLE " + Named(tableName) + " (" + columns + ")");
}

void SqlManagerBase::CheckName(std::string_view name) {
    Plain(name);
}

// The primary key on Key is what makes PutRows replace an earlier value instead of adding a row.
void SqlManagerBase::EnsureArchiveTable(std::string_view tableName) {
    if (!ExistTable(tableName)) CreateTable(tableName, {"Key", "Value"}, {"TEXT", "TEXT"}, "Key");
}

void SqlManagerBase::InsertValues(std::string_view tableName, const std::vector<Texts>& rows) {
    if (!rows.empty()) Connection().InTransaction([&] { PutRows(tableName, rows); });
}

void SqlManagerBase::PutRows(std::string_view tableName, const std::vector<Texts>& rows) {
    // For two columns the statement ends in VALUES (?, ?). A row of another length is refused, but
    // the rows before it have run already, so call this inside a transaction.
    const int64_t columns = Connection().Query("select count(*) from pragma_table_info(?)", tableName).at(0).Int(0);
    std::string statement = "INSERT OR REPLACE INTO " + Named(tableName) + " VALUES (";
    for (int64_t i = 0; i < columns; i++) statement += i ? ", ?" : "?";
    statement += ")";
    for (const Texts& row : rows) {
        if (static_cast<int64_t>(row.size()) != columns) throw IOException("需要插入表的数据长度与表不匹配");
        Connection().RunWith(statement, row);
    }
}

// The conditions are joined with "and"; without any, every row is updated.
void SqlManagerBase::UpdateValues(std::string_view tableName, const Texts& colNames, const Texts& colValues,
                                  const Texts& key, const Texts& operation, const Texts& value) {
    if (colNames.size() != colValues.size()) {
        EngineLog::Error("数据库更新数据时名称字段和数值长度不一致");
        throw IOException("colNames.Length!=colValues.Length");
    }
    if (key.size() != operation.size() || key.size() != value.size()) {
        EngineLog::Error("数据库更新数据时名称时筛选条件长度或者操作符长度或者条件值长度不一致");
        throw IOException("key.length != operation.Length or value.Length");
    }
    std::string statement = "update " + Named(tableName);
    Texts values;
    for (size_t i = 0; i < colNames.size(); i++) {
        statement += (i ? ", " : " set ") + Named(colNames[i]) + " = ?";
        // Parameters are bound by position, so the new values go in before those of the
        // conditions.
        values.push_back(colValues[i]);
    }
    for (size_t i = 0; i < key.size(); i++) {
        statement += (i ? " and " : " where ") + Named(key[i]) + Comparing(operation[i]) + "?";
        values.push_back(value[i]);
    }
    Connection().RunWith(statement, values);
}

void SqlManagerBase::DeleteTable(std::string_view tableName) {
    // Removes only the rows; the table stays, and ExistTable still finds it.
    Connection().Run("delete from " + Named(tableName));
}

} // namespace client
