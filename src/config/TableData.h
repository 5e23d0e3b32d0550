// One table as it was loaded: its bytes, its rows and the index for its look-up. It never changes, so every
// configuration that was loaded with the same bytes shares it.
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

// What the program knows of a table; AllTables() has them in the order of the archives' whole form.
struct TableInfo {
    std::string_view name;
    const base::TypeInfo& (*record)();
    bool isSingle;                      // one record, not a list
    std::vector<std::string_view> keys; // the columns that its look-up compares
    bool isUnique;                      // no two rows may have the same keys
    std::string_view warning;           // when the look-up finds nothing; empty: none
};
std::span<const TableInfo> AllTables();

// One value that a look-up compares: a number, an enumeration or a text.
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
    // Reads what an archive holds for a table; throws FormatException when it can't be read.
    TableData(size_t table, std::string bytes);

    std::string_view Bytes() const { return bytes_; }
    // The elements of the list, or the single record.
    const void* Content() const { return content_; }
    // The first row with these keys, or null.
    const void* Find(std::span<const Key> keys) const;
    // Why the rows have no sound index; empty when they have one.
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
    std::vector<uint32_t> slots_; // row numbers by the hash of their keys
    std::string indexError_;
};

// All tables that were ever loaded. Whoever holds a record may go on reading it after its configuration was replaced,
// so they stay; a table that comes again with the same bytes isn't read again.
class TablePool {
public:
    // Calls for different tables may run at the same time.
    std::shared_ptr<const TableData> Get(size_t table, std::string bytes);

private:
    std::vector<std::vector<std::shared_ptr<const TableData>>> tables_ =
        std::vector<std::vector<std::shared_ptr<const TableData>>>(AllTables().size());
};

} // namespace config
