// The kinds and sides of creatures.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace battle {

// The side of the players, and that of the monsters.
enum class CharacterGroup : int32_t { OwnSide, OppsiteSide };
BASE_ENUM(CharacterGroup, OwnSide, OppsiteSide)

// A token is a creature that another one summoned.
enum class CreatureType : int32_t { Player, Monster, Friend, MonsterToken, FriendToken, ShopKeeper };
BASE_ENUM(CreatureType, Player, Monster, Friend, MonsterToken, FriendToken, ShopKeeper)

// What a summoned creature comes from.
enum class SpawnReason : int32_t { Normal, Smash, Special, Hire };
BASE_ENUM(SpawnReason, Normal, Smash, Special, Hire)

// What hurt a creature.
enum class HurtingReasonType : int32_t { Unknow, Skill, Dot };
BASE_ENUM(HurtingReasonType, Unknow, Skill, Dot)

// What a creature's properties hold besides its attributes. StoryActor is 1 for one that a story made.
enum class ExtraAttribute : int32_t { Level, CurHP, CurAnger, RealMaxHP, CoinNum, StoryActor };
BASE_ENUM(ExtraAttribute, Level, CurHP, CurAnger, RealMaxHP, CoinNum, StoryActor)

} // namespace battle
