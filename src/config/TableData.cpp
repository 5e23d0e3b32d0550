/*
 * Deserializes a table's bytes into storage_ and, if the table has keys, builds a hash index from
 * key values to row numbers. BuildIndex and Find share HashOf and step through the slots in the
 * same way, so they must change together. TablePool hands out one shared TableData for equal
 * bytes.
 */
#include "config/TableData.h"

#include "config/Formatter.h"
#include "config/Tables.h"
#include "config/Text.h"

#include <bit>

namespace config {

namespace {

// Can't clash with a row number, which stays below a 32-bit count.
constexpr uint32_t Free = UINT32_MAX;

size_t HashOf(std::span<const Key> keys) {
    uint64_t hash = 0;
    for (const Key& key : keys) {
        const uint64_t part =
            key.text.empty() ? static_cast<uint32_t>(key.number) : std::hash<std::string_view>()(key.text);
        hash = (hash ^ part) * 0x9E3779B97F4A7C15ull;
        // Brings high bits down to the low ones, which are those that the mask keeps.
        hash ^= hash >> 32;
    }
    return hash;
}

} // namespace

// The limit is taken from the member, since the parameter has been moved from; bytes_ must
// therefore be declared before storage_.
TableData::TableData(size_t table, std::string bytes) : bytes_(std::move(bytes)), storage_(StorageLimit(bytes_)) {
    const TableInfo& info = AllTables()[table];
    const base::FieldInfo& member = Tables::DescribeFields()[table];
    rowSize_ = info.record().size;
    Deserialize(bytes_, &content_, member.type(), storage_);
    if (!info.keys.empty() && content_) BuildIndex(info);
}

void TableData::BuildIndex(const TableInfo& info) {
    // Columns follow the order of info.keys, and callers of Find must pass their keys in that
    // order.
    for (const std::string_view key : info.keys)
        for (const base::FieldInfo& field : info.record().fields())
            if (field.name == key) columns_.push_back({field.offset, field.type().kind == base::Kind::Custom});

    const uint32_t count = *(static_cast<const uint32_t*>(content_) - 1);
    // Over twice as many slots as rows: 3 rows give 7, rounded up to 8. A free slot thus always
    // remains to end a search, and the power of two lets a mask replace the modulo.
    slots_.assign(std::bit_ceil(static_cast<size_t>(count) * 2 + 1), Free);
    const size_t mask = slots_.size() - 1;
    std::vector<Key> keys(columns_.size(), 0);
    for (uint32_t number = 0; number < count; number++) {
        for (size_t i = 0; i < columns_.size(); i++) {
            keys[i] = KeyOf(Row(number), columns_[i]);
            // Tests the pointer, not the length: an empty text that has a pointer is accepted.
            if (info.isUnique && columns_[i].isText && !keys[i].text.data()) {
                indexError_ = "row " + std::to_string(number + 1) + " has no " + std::string(info.keys[i]);
                return;
            }
        }
        // Rows with a duplicate key are unreachable.
        if (Find(keys)) {
            // Without uniqueness, the first row with a key wins.
            if (!info.isUnique) continue;
            const std::string value = columns_[0].isText ? std::string(keys[0].text) : std::to_string(keys[0].number);
            indexError_ = "the " + std::string(info.keys[0]) + " " + value + " occurs twice, again in row " +
                          std::to_string(number + 1);
            return;
        }
        size_t at = HashOf(keys) & mask;
        while (slots_[at] != Free) at = (at + 1) & mask;
        slots_[at] = number;
    }
}

Key TableData::KeyOf(const std::byte* row, const Column& column) const {
    if (column.isText) return std::string_view(*reinterpret_cast<const Text*>(row + column.offset));
    return *reinterpret_cast<const int32_t*>(row + column.offset);
}

// Returns null if there is no index. After an index error, the rows entered before it can still be
// found.
const void* TableData::Find(std::span<const Key> keys) const {
    if (slots_.empty()) return nullptr;
    const size_t mask = slots_.size() - 1;
    for (size_t at = HashOf(keys) & mask; slots_[at] != Free; at = (at + 1) & mask) {
        const std::byte* row = Row(slots_[at]);
        bool isEqual = true;
        for (size_t i = 0; i < columns_.size() && isEqual; i++) {
            const Key key = KeyOf(row, columns_[i]);
            isEqual = columns_[i].isText ? key.text == keys[i].text : key.number == keys[i].number;
        }
        if (isEqual) return row;
    }
    return nullptr;
}

std::shared_ptr<const TableData> TablePool::Get(size_t table, std::string bytes) {
    for (const auto& known : tables_[table])
        if (known->Bytes() == bytes) return known;
    return tables_[table].emplace_back(std::make_shared<const TableData>(table, std::move(bytes)));
}

} // namespace config
