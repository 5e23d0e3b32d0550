// Sums up alterations of skills and buffs: for each field an addition, or the option that replaces the field's value.
#pragma once

#include "base/OrderedMap.h"
#include "battle/combat/BattleNumbericAddition.h"

#include <optional>

namespace config {
enum class FieldOption : int32_t;
enum class FieldType : int32_t;
struct AlterParam;
} // namespace config

namespace battle {

class BattleAlter {
public:
    static bool IsNumbericType(FieldType type) { return static_cast<int32_t>(type) < 1000; }

    // If a field has several options, the first one applies.
    void Add(const AlterParam& item);
    void Remove(const AlterParam& item);

    BattleNumbericAddition GetNumeric(FieldType type) const { return numerics_.GetOr(type); }
    std::optional<FieldOption> GetOption(FieldType type) const;

private:
    OrderedMap<FieldType, BattleNumbericAddition> numerics_;
    OrderedMap<FieldType, FieldOption> options_;
};

} // namespace battle
