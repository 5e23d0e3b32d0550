// Queries about items. A null item gives false or null.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

namespace client {

class HeroData;

namespace StuffDataUtility {
// A pack whose content the player chooses.
bool IsChoiceGiftPack(const StuffData* stuff);
// The hero who carries the weapon or the skill stone.
Maybe<HeroData> GetEquippedHero(const StuffData* stuff);
bool CanMorph(const StuffData* stuff);
// The id from which the factory makes the item. For a retinue's preview that is its base row, not its ID.
int32_t GetFactoryID(const StuffData& stuff);
// The same item in the same amount.
bool IsSameAs(const StuffData& stuff, const StuffData& other);
} // namespace StuffDataUtility

namespace ListUtility {
// Copies of the items with their counts multiplied by `num`.
StuffData::Stuffs MultiplyTo(const StuffData::Stuffs& stuffs, int32_t num);
} // namespace ListUtility

} // namespace client
