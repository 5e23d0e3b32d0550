// Reads the attributes of a record by reflection: a numeric field that is named like a member of Attribute, optionally
// with one of the prefixes before the name.
//
//   AttributeOf(*role, Attribute::MaxHP)                             role->MaxHP
//   AttributeOf(*ascend, Attribute::MaxHP, AttributePrefix::Mul)     ascend->Mul_MaxHP
//   AttributeOf(*role, Attribute::CriDmgRate)                        nullopt: roles have no such field
#pragma once

#include "base/TypeInfo.h"

#include <cstddef>
#include <optional>
#include <vector>

namespace config {

enum class Attribute : int32_t;
enum class AttributePrefix { None, Mul, Add, Fight, Help };

class AttributeColumns {
public:
    explicit AttributeColumns(const base::TypeInfo& record);

    // The attributes that the record has without a prefix, in field order.
    const std::vector<Attribute>& Attributes() const { return attributes_; }
    std::optional<float> Read(const void* record, Attribute attribute, AttributePrefix prefix) const;

private:
    static constexpr size_t PrefixCount = 5;
    std::vector<Attribute> attributes_;
    std::vector<int32_t> offsets_[PrefixCount]; // by attribute; negative if missing
};

template <class Record>
const AttributeColumns& AttributeColumnsOf() {
    static const AttributeColumns columns(base::TypeOf<Record>());
    return columns;
}
template <class Record>
std::optional<float> AttributeOf(const Record& record, Attribute attribute,
                                 AttributePrefix prefix = AttributePrefix::None) {
    return AttributeColumnsOf<Record>().Read(&record, attribute, prefix);
}

// A record of any type, for code that only reads its attributes. A null record has no attributes.
class AttributeRecord {
public:
    AttributeRecord(std::nullptr_t = nullptr) {}
    template <class Record>
    AttributeRecord(const Record* record) : record_(record), columns_(&AttributeColumnsOf<Record>()) {}

    std::optional<float> Get(Attribute attribute, AttributePrefix prefix = AttributePrefix::None) const {
        return record_ ? columns_->Read(record_, attribute, prefix) : std::nullopt;
    }

private:
    const void* record_ = nullptr;
    const AttributeColumns* columns_ = nullptr;
};

} // namespace config
