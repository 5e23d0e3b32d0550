/*
 * Resolves field names to byte offsets once, so that a later read is only an index and a load.
 * Float fields alone are taken; others count as missing.
 */
#include "config/AttributeColumns.h"

#include "config/enums/Attribute.h"

#include <algorithm>

namespace config {

AttributeColumns::AttributeColumns(const base::TypeInfo& record) {
    // In the order of AttributePrefix, whose values Read uses as indexes.
    constexpr std::string_view prefixes[PrefixCount] = {"", "Mul_", "Add_", "Fight_", "Help_"};
    for (const base::FieldInfo& field : record.fields()) {
        if (field.type().kind != base::Kind::Float) continue;
        for (const base::EnumValue& attribute : base::ValuesOf<Attribute>()) {
            // A matching end isn't enough: what precedes it must be exactly one of the prefixes.
            // "Mul_MaxHP" leaves "Mul_" and is stored under Mul.
            if (!field.name.ends_with(attribute.name)) continue;
            const auto prefix = std::find(std::begin(prefixes), std::end(prefixes),
                                          field.name.substr(0, field.name.size() - attribute.name.size()));
            if (prefix == std::end(prefixes)) continue;
            if (prefix == std::begin(prefixes)) attributes_.push_back(static_cast<Attribute>(attribute.value));
            std::vector<int32_t>& offsets = offsets_[prefix - prefixes];
            const auto index = static_cast<size_t>(attribute.value);
            // Grows only as far as needed and marks the gaps with -1, so Read checks both the size
            // and the sign.
            if (offsets.size() <= index) offsets.resize(index + 1, -1);
            offsets[index] = static_cast<int32_t>(field.offset);
        }
    }
}

std::optional<float> AttributeColumns::Read(const void* record, Attribute attribute, AttributePrefix prefix) const {
    const std::vector<int32_t>& offsets = offsets_[static_cast<size_t>(prefix)];
    const auto index = static_cast<size_t>(attribute);
    if (index >= offsets.size() || offsets[index] < 0) return std::nullopt;
    return *reinterpret_cast<const float*>(static_cast<const std::byte*>(record) + offsets[index]);
}

} // namespace config
