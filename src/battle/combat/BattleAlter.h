// A sum of alterations of skills and buffs: for each field an addition, or the option that replaces what the field
// says.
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

    // Of several options for a field the first one counts.
    void Add(const AlterParam& item);
    void Remove(const AlterParam& item);

    BattleNumbericAddition GetNumeric(FieldType type) const { return numerics_.GetOr(type); }
    std::optional<FieldOption> GetOption(FieldType type) const;

private:
    OrderedMap<FieldType, BattleNumbericAddition> numerics_;
    OrderedMap<FieldType, FieldOption> options_;
};

} // namespace battle
