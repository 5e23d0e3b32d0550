// A loaded table: its bytes, its rows and the index for its look-up. It is immutable, so all configurations that were
// loaded with the same bytes share it.
#pragma once

#include "config/Storage.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace base {
struct FieldInfo;
struct TypeInfo;
} // namespace base

namespace config {

// Static information about a table. AllTables() has the same order as the fields of Tables.
struct TableInfo {
    std::string_view name;
    const base::TypeInfo& (*record)();
    bool isSingle;                      // a single record instead of a list
    std::vector<std::string_view> keys; // the columns that the look-up compares
    bool isUnique;                      // no two rows may have the same keys
    std::string_view warning;           // logged if the look-up finds nothing; empty for none
};
std::span<const TableInfo> AllTables();

// A key value of a look-up: a number, an enumeration or a text.
struct Key {
    Key(int32_t value) : number(value) {}
    Key(std::string_view value) : text(value) {}
    template <class E>
    requires std::is_enum_v<E> Key(E value) : number(static_cast<int32_t>(value)) {}

    int32_t number = 0;
    std::string_view text;
};

class TableData {
public:
    // Parses the bytes of a table; throws FormatException if they are invalid.
    TableData(size_t table, std::string bytes);

    std::string_view Bytes() const { return bytes_; }
    // Returns the elements of the list, or the single record.
    const void* Content() const { return content_; }
    // Returns the first row with these keys, or null.
    const void* Find(std::span<const Key> keys) const;
    // Why the index is invalid; empty if it is valid.
    const std::string& IndexError() const { return indexError_; }

private:
    struct Column {
        size_t offset;
        bool isText;
    };

    void BuildIndex(const TableInfo& info);
    Key KeyOf(const std::byte* row, const Column& column) const;
    const std::byte* Row(uint32_t number) const { return static_cast<const std::byte*>(content_) + number * rowSize_; }

    std::string bytes_;
    Storage storage_;
    const void* content_ = nullptr;
    size_t rowSize_;
    std::vector<Column> columns_;
    std::vector<uint32_t> slots_; // a hash table of row numbers
    std::string indexError_;
};

// Keeps all tables that were ever loaded, because records may be in use after their configuration was replaced. A table
// that is loaded again with the same bytes isn't parsed again.
class TablePool {
public:
    // Thread-safe for calls with different tables.
    std::shared_ptr<const TableData> Get(size_t table, std::string bytes);

private:
    std::vector<std::vector<std::shared_ptr<const TableData>>> tables_ =
        std::vector<std::vector<std::shared_ptr<const TableData>>>(AllTables().size());
};

} // namespace config
