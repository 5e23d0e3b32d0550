// The kinds, sides and states of creatures.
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

// From DyingVoice on, a creature is dead.
enum class CharacterState : int32_t { Appearing, Fighting, Knockdown, DyingVoice, Dying };
BASE_ENUM(CharacterState, Appearing, Fighting, Knockdown, DyingVoice, Dying)

// What is special about a creature: each is one bit of its attributes.
enum class CreatureFlag : int32_t {
    EvadingDamage,     // hits of the other side miss
    ForbidFinding,     // can't be picked as a target
    ForbidAutoTrigger, // new triggers don't fire by themselves yet
    ForbidDrop,
    ForbidDeadVoice,
    ForbidAI,
    RoomLayoutSpawning, // came with the room's layout
    Exhibiting,
    DeathFlag,        // dies as soon as it fights
    KeyCreature,      // the room isn't cleared while it lives
    ReverseDirection, // walks the other way
    Emitter,          // an unseen caster of skills
    Actor,            // plays in a story, and moves in any state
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

// Whether one of the flags is enough.
enum class FlagsRelation : int32_t { Or, And };
BASE_ENUM(FlagsRelation, Or, And)

// What a creature tells its behaviour tree.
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

// What becomes of a creature's wish to move while it uses a skill.
enum class TryMoveResult : int32_t { CanMove, CantMove, AbortCurrentSkill, AcceptMoveInput };
BASE_ENUM(TryMoveResult, CanMove, CantMove, AbortCurrentSkill, AcceptMoveInput)

// Whom a creature looks for.
enum class Target : int32_t { Player = 0, Monster = 1, Oppsite = 2, OwnSide = 4, Self = 5, Position = 6, Actor = 7 };
BASE_ENUM(Target, Player, Monster, Oppsite, OwnSide, Self, Position, Actor)

} // namespace battle
