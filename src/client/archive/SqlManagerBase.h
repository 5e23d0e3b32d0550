// A local store: one connection to one SQLite file. The archives (ArchiveSaver.h, ArchiveLoader.h) and the chat's store
// derive from it.
//
//   store.CreateTable("recent_chat", {"Key", "Value"}, {"TEXT", "TEXT"}, "Key");
//   store.InsertValues("recent_chat", {{"7", "It's me"}, {"8", "hello"}});                    all of them, or none
//   for (const auto& row : store.GetSortedValue("recent_chat", "Key", "DESC", 20)) row.Text(1);
//
// Values are always bound, never pasted into a statement. Table and column names must be plain, and operators must be
// SQL comparisons. Failures throw IOException.
#pragma once

#include "base/Database.h"
#include "base/Object.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class SqlManagerBase : public base::Object {
public:
    using Rows = std::vector<base::Database::Row>;
    using Texts = std::vector<std::string>;

    // Opens the store; throws when that fails.
    virtual void InitDatabase() = 0;
    // Once a second.
    virtual void Update() {}
    bool Initialized() const { return connection_ != nullptr; }
    void CloseConnection() { connection_ = nullptr; }

    bool ExistTable(std::string_view tableName);
    // Whether an archive entry is stored, as an object, a collection or a plain value.
    bool HasRow(std::string_view tableName, std::string_view label, bool isReferences);

    Rows ReadFullTable(std::string_view tableName);
    // Returns at most `count` rows; 0 means all.
    Rows GetSortedValue(std::string_view tableName, std::string_view orderByWhat, std::string_view sortType, int count);
    Rows GetSortedValue(std::string_view tableName, std::string_view colName, std::string_view colValue,
                        std::string_view operation, std::string_view orderByWhat, std::string_view sortType, int count);

    // Throws if the table exists.
    void CreateTable(std::string_view tableName, const Texts& colNames, const Texts& colTypes,
                     std::string_view primaryKey = {});
    // A row of the same primary key is replaced.
    void InsertValues(std::string_view tableName, const std::vector<Texts>& rows);
    // Updates the rows that meet all conditions: key[i] operation[i] value[i].
    void UpdateValues(std::string_view tableName, const Texts& colNames, const Texts& colValues, const Texts& key,
                      const Texts& operation, const Texts& value);
    // Deletes the rows and keeps the table.
    void DeleteTable(std::string_view tableName);

protected:
    void Open(const std::filesystem::path& file);
    base::Database& Connection();
    // From now on a statement that meets another connection's lock throws at once instead of blocking the frame.
    void NeverWaitForLocks();

    // InsertValues for callers that are already in a transaction.
    void PutRows(std::string_view tableName, const std::vector<Texts>& rows);
    // Creates an archive table, which maps each key to a text.
    void EnsureArchiveTable(std::string_view tableName);
    // Throws if the name isn't a valid table name.
    static void CheckName(std::string_view name);
    static std::string KeyOf(std::string_view label, bool isReferences);

private:
    std::unique_ptr<base::Database> connection_;
};

} // namespace client
