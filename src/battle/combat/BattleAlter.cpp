/*
 * Sends an alteration by its type either into a running sum (below 1000) or into the options,
 * where an existing entry is kept.
 */
#include "battle/combat/BattleAlter.h"

#include "config/records/AlterParam.h"

namespace battle {

void BattleAlter::Add(const AlterParam& item) {
    if (IsNumbericType(item.Type))
        numerics_[item.Type].Add(item.Correction, item.Value);
    else
        options_.TryAdd(item.Type, item.Option);
}

// Numeric values are undone by adding their negative, so the entry itself stays; a numeric type
// without an entry is ignored.
void BattleAlter::Remove(const AlterParam& item) {
    if (!IsNumbericType(item.Type))
        options_.Remove(item.Type);
    else if (BattleNumbericAddition* known = numerics_.Find(item.Type))
        known->Add(item.Correction, -FP(item.Value));
}

std::optional<FieldOption> BattleAlter::GetOption(FieldType type) const {
    const FieldOption* option = options_.Find(type);
    return option ? std::optional(*option) : std::nullopt;
}

} // namespace battle
