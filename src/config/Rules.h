// The schema's rules for rows, apart from types: which table an id refers to, which lists are parallel, how rows are
// ordered.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace config {

struct FieldRule {
    std::string_view record;
    std::string_view field;
    std::string_view of;   // the referenced table, or the neighbouring field that contains the kind
    std::string_view like; // the neighbouring list that must have the same length
};
std::span<const FieldRule> AllFieldRules();

struct OrderRule {
    std::string_view table;
    std::string_view column;     // ascending,
    std::optional<int32_t> from; // or consecutive from this number on
    std::string_view per;        // restarts for each value of this column
};
std::span<const OrderRule> AllOrderRules();

// The tables that contain the ids of a kind.
struct KindRule {
    std::string_view enumeration;
    int32_t kind;
    std::vector<std::string_view> tables;
};
std::span<const KindRule> AllKindRules();

} // namespace config
