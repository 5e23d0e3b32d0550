// The items of the weekend's exchange: weapons and skill stones.
#pragma once

#include "client/Names.h"
#include "client/features/heroes/morph/IMorphable.h"

#include <string>
#include <vector>

namespace protocol {
struct WeaponSkillCareItem;
}

namespace client {
class HeroData;
}

namespace client::WeaponExchange {

using Item = Ref<IMorphable>;

// Null for none.
Item FromMessage(const protocol::WeaponSkillCareItem& item);
int32_t LevelOf(const IMorphable& item);
// The item that another one of this kind would become: with its ascension and level, not morphed, and not owned.
Item MakeLike(const IMorphable& item, int32_t id);
// Weapons among one another, and stones of one type.
bool IsSameType(const IMorphable* a, const IMorphable* b);
// "Weapon", or the type of the stone.
std::string KindName(const IMorphable* item);

// Whether the hero who wears an item, if any, could wear this one in its place.
bool Suits(const HeroData* wearer, const Item& item);

// What the player could wish for in its place, and the hero who wears it could wear. None if it hasn't ascended far
// enough.
std::vector<Item> Wishable(const IMorphable& given);
// Whether the player owns anything that can be given away.
bool HasAnyToGive();
// The owned item with this unique id, unless it has been ascended. Null if it is gone.
Item FindOwned(const IMorphable* item);

void ShowDetails(IMorphable& item);

} // namespace client::WeaponExchange
