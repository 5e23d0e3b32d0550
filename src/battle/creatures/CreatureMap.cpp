/*
 * Keeps the creatures in one vector sorted by id, so adding, removing and finding all go through
 * the same binary search in PlaceOf.
 */
#include "battle/creatures/CreatureMap.h"

#include "battle/creatures/BattleCreature.h"

#include <algorithm>
#include <utility>

namespace battle {

CreatureMap::CreatureMap() = default;
CreatureMap::~CreatureMap() = default;

// With ids 3, 5 and 9, id 5 gives 1 and id 10 gives 3, the size, so callers check the range before
// comparing the id.
size_t CreatureMap::PlaceOf(const std::vector<Entry>& entries, int32_t creatureID) {
    return static_cast<size_t>(std::ranges::lower_bound(entries, creatureID, {}, &Entry::id) - entries.begin());
}

bool CreatureMap::TryAdd(BattleCreature* creature) {
    const size_t place = PlaceOf(entries_, creature->ID);
    if (place < entries_.size() && entries_[place].id == creature->ID) return false;
    entries_.insert(entries_.begin() + static_cast<ptrdiff_t>(place), {creature->ID, creature});
    return true;
}

bool CreatureMap::Remove(int32_t creatureID) {
    const size_t place = PlaceOf(entries_, creatureID);
    if (place >= entries_.size() || entries_[place].id != creatureID) return false;
    // Held until the return, so the creature is released only when the vector is whole again.
    const Ref<BattleCreature> gone = std::move(entries_[place].creature); // may be the last reference
    entries_.erase(entries_.begin() + static_cast<ptrdiff_t>(place));
    return true;
}

Maybe<BattleCreature> CreatureMap::Find(int32_t creatureID) const {
    const size_t place = PlaceOf(entries_, creatureID);
    if (place >= entries_.size() || entries_[place].id != creatureID) return nullptr;
    return entries_[place].creature.Get();
}

void CreatureMap::Clear() {
    // The map is already empty while the creatures are being released.
    const std::vector<Entry> gone = std::exchange(entries_, {});
}

} // namespace battle
