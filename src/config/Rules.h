// What the schema says of the rows beyond their types: what an id refers to, which lists go together, how rows are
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
    std::string_view of;   // the table whose rows it names, or the field beside it that says of which kind they are
    std::string_view like; // the list beside it that has as many entries
};
std::span<const FieldRule> AllFieldRules();

struct OrderRule {
    std::string_view table;
    std::string_view column;     // ascends,
    std::optional<int32_t> from; // or counts up by one from here
    std::string_view per;        // anew for each value of this column
};
std::span<const OrderRule> AllOrderRules();

// In which tables the ids of a kind are.
struct KindRule {
    std::string_view enumeration;
    int32_t kind;
    std::vector<std::string_view> tables;
};
std::span<const KindRule> AllKindRules();

} // namespace config
