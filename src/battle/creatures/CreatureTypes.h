// Enumerations for creatures.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace battle {

// The players' side and the monsters' side.
enum class CharacterGroup : int32_t { OwnSide, OppsiteSide };
BASE_ENUM(CharacterGroup, OwnSide, OppsiteSide)

// A token is a summoned creature.
enum class CreatureType : int32_t { Player, Monster, Friend, MonsterToken, FriendToken, ShopKeeper };
BASE_ENUM(CreatureType, Player, Monster, Friend, MonsterToken, FriendToken, ShopKeeper)

// Why a creature was summoned.
enum class SpawnReason : int32_t { Normal, Smash, Special, Hire };
BASE_ENUM(SpawnReason, Normal, Smash, Special, Hire)

// The cause of damage.
enum class HurtingReasonType : int32_t { Unknow, Skill, Dot };
BASE_ENUM(HurtingReasonType, Unknow, Skill, Dot)

// Values in a creature's properties other than attributes. StoryActor is 1 for creatures created by a story.
enum class ExtraAttribute : int32_t { Level, CurHP, CurAnger, RealMaxHP, CoinNum, StoryActor };
BASE_ENUM(ExtraAttribute, Level, CurHP, CurAnger, RealMaxHP, CoinNum, StoryActor)

// A creature counts as dead from DyingVoice on.
enum class CharacterState : int32_t { Appearing, Fighting, Knockdown, DyingVoice, Dying };
BASE_ENUM(CharacterState, Appearing, Fighting, Knockdown, DyingVoice, Dying)

// Special states of a creature, stored as bits.
enum class CreatureFlag : int32_t {
    EvadingDamage,     // hits by the other side miss
    ForbidFinding,     // can't be selected as a target
    ForbidAutoTrigger, // new triggers don't fire by themselves yet
    ForbidDrop,
    ForbidDeadVoice,
    ForbidAI,
    RoomLayoutSpawning, // spawned by the room's layout
    Exhibiting,
    DeathFlag,        // dies as soon as it starts to fight
    KeyCreature,      // the room isn't cleared until it is dead
    ReverseDirection, // walks in the opposite direction
    Emitter,          // an invisible creature that casts skills
    Actor,            // a story actor, which can move in any state
    ActorWithoutCollision,
    IgnoreMissPrompt,
};
BASE_ENUM(CreatureFlag, EvadingDamage, ForbidFinding, ForbidAutoTrigger, ForbidDrop, ForbidDeadVoice, ForbidAI,
          RoomLayoutSpawning, Exhibiting, DeathFlag, KeyCreature, ReverseDirection, Emitter, Actor,
          ActorWithoutCollision, IgnoreMissPrompt)

struct CreatureFlagMask {
    static constexpr int32_t RoomLayoutSpawning = 1 << static_cast<int32_t>(CreatureFlag::RoomLayoutSpawning);
    static constexpr int32_t KeyCreature = 1 << static_cast<int32_t>(CreatureFlag::KeyCreature);
};

// Whether one of the flags is sufficient, or all are required.
enum class FlagsRelation : int32_t { Or, And };
BASE_ENUM(FlagsRelation, Or, And)

// Events from a creature to its behaviour tree.
enum class CreatureEvent : int32_t {
    BeControlled,
    HitWall,
    HitCreature,
    AddHP,
    ReduceHP,
    Knockdown,
    ToBeRescued,
    ReduceHPByHit,
};
BASE_ENUM(CreatureEvent, BeControlled, HitWall, HitCreature, AddHP, ReduceHP, Knockdown, ToBeRescued, ReduceHPByHit)

// How a movement input is handled while the creature uses a skill.
enum class TryMoveResult : int32_t { CanMove, CantMove, AbortCurrentSkill, AcceptMoveInput };
BASE_ENUM(TryMoveResult, CanMove, CantMove, AbortCurrentSkill, AcceptMoveInput)

// What a creature targets.
enum class Target : int32_t { Player = 0, Monster = 1, Oppsite = 2, OwnSide = 4, Self = 5, Position = 6, Actor = 7 };
BASE_ENUM(Target, Player, Monster, Oppsite, OwnSide, Self, Position, Actor)

} // namespace battle
