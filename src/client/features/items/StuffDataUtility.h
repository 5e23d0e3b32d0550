// Questions about items. None is an answer's "no".
#pragma once

#include "client/Names.h"
#include "client/features/items/StuffData.h"

namespace client {

class HeroData;

namespace StuffDataUtility {
// A pack whose content the player chooses.
bool IsChoiceGiftPack(const StuffData* stuff);
// Who carries the weapon or the skill stone.
Maybe<HeroData> GetEquippedHero(const StuffData* stuff);
bool CanMorph(const StuffData* stuff);
// The id from which the factory makes the item. For a retinue's preview that is its base row, not its ID.
int32_t GetFactoryID(const StuffData& stuff);
// The same thing, and as many.
bool IsSameAs(const StuffData& stuff, const StuffData& other);
} // namespace StuffDataUtility

namespace ListUtility {
// New items, each `num` times as many.
StuffData::Stuffs MultiplyTo(const StuffData::Stuffs& stuffs, int32_t num);
} // namespace ListUtility

} // namespace client
