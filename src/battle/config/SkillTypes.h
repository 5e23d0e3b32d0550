// Enumerations for skill records. Flag fields combine the values of the enumerations whose values are bits; -1 means
// all (HasFlag in battle/util/CoreExtension.h).
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace battle {

// A skill is used by a creature; an effect is spawned by skills and buffs. Their ids are independent.
enum class SkillGroupType : int32_t { Skill, Effect };
// The names are repeated in this list, so a new enumerator has to be added in both places. The
// same holds for the other enumerations below.
BASE_ENUM(SkillGroupType, Skill, Effect)

enum class SkillType : int32_t { None, Effect, Normal, Powerful, Ultimate, Roll, Shield, Amulet };
// These values count up from 0 and aren't bits, so a set of types needs SkillMask.
BASE_ENUM(SkillType, None, Effect, Normal, Powerful, Ultimate, Roll, Shield, Amulet)

// One bit for each type of skill.
enum class SkillMask : int32_t {
    // The bit of a type is 1 << (type - 1): Effect is type 1 and gets 1, Roll is type 5 and gets
    // 16. None has no bit, and shifting by its value minus one would be undefined.
    Effect = 1,
    Normal = 2,
    Powerful = 4,
    Ultimate = 8,
    Roll = 16,
    Shield = 32,
    Amulet = 64
};
BASE_ENUM(SkillMask, Effect, Normal, Powerful, Ultimate, Roll, Shield, Amulet)

enum class SkillAffectTarget : int32_t {
    // Values add up to a mask: 2 + 8 = 10 selects opposing creatures and effects.
    // SkillData::affectTarget starts as 2, opposing creatures alone.
    OwnSideCreature = 1,
    OppsiteCreature = 2,
    OppsiteSkill = 4,
    OppsiteEffect = 8,
    MySelf = 16,
    Player = 32
};
BASE_ENUM(SkillAffectTarget, OwnSideCreature, OppsiteCreature, OppsiteSkill, OppsiteEffect, MySelf, Player)

enum class SkillTriggerOcasion : int32_t {
    // A mask of 17 stands for begin and end (1 + 16). SkillData::triggerOcasionMask starts as -1,
    // which includes all occasions.
    SkillProcessingBegin = 1,
    SkillProcessingUpdate = 2,
    SkillProcessingCollectTarget = 4,
    SkillProcessingHurtingTarget = 8,
    SkillProcessingEnd = 16,
    SkillProcessingShield = 32
};
BASE_ENUM(SkillTriggerOcasion, SkillProcessingBegin, SkillProcessingUpdate, SkillProcessingCollectTarget,
          SkillProcessingHurtingTarget, SkillProcessingEnd, SkillProcessingShield)

enum class MoveCrossType : int32_t { Creature = 1, Pit = 2, Parapet = 4, Wall = 8, Border = 16 };
BASE_ENUM(MoveCrossType, Creature, Pit, Parapet, Wall, Border)

enum class EffectMoveCrossType : int32_t { Pit = 1, Parapet = 2, Wall = 4, Border = 8 };
// Without Creature, each obstacle has half its value in MoveCrossType: Wall is 4 here and 8 there.
// Both kinds of mask are stored in SkillData::moveCross, so one can't be copied from a skill to an
// effect unchanged.
BASE_ENUM(EffectMoveCrossType, Pit, Parapet, Wall, Border)

enum class CritCondition : int32_t {
    Always = 1,
    BackStab = 2,
    ByTheWall = 4,
    TargetHasBuff = 8,
    SelfHasBuff = 16,
    LifeRateGreaterThan = 32,
    DistanceGreaterThan = 64,
    SelfLifeRateLowerThan = 128,
    LifeRateLowerThan = 256,
    // This bit only says that the rank matters. Which ranks count is a second mask,
    // con_targetMonsterRankFlag, tested by SkillData::HasCritParam.
    TargetMonsterRank = 512,
    DistanceLessThan = 1024,
    OwnerDistanceGreaterThan = 2048,
    DisplacementGreaterThan = 4096,
    SelfLifeRateGreaterThan = 8192,
    OwnerDistanceLessThan = 16384,
    ElementIs = 32768,
    FrontDmg = 65536,
    // This is 1 << 17, so the next free bit is 262144. The bits don't follow the order of the con_
    // fields in SkillData.
    DisplacementLessThan = 131072
};
BASE_ENUM(CritCondition, Always, BackStab, ByTheWall, TargetHasBuff, SelfHasBuff, LifeRateGreaterThan,
          DistanceGreaterThan, SelfLifeRateLowerThan, LifeRateLowerThan, TargetMonsterRank, DistanceLessThan,
          OwnerDistanceGreaterThan, DisplacementGreaterThan, SelfLifeRateGreaterThan, OwnerDistanceLessThan, ElementIs,
          FrontDmg, DisplacementLessThan)

enum class MotionType : int32_t { None, Linear, Cast, FollowOwner, FollowTarget, Trace, Curve, Sin };
// From here on the values are alternatives numbered from 0 and can't be combined: Linear | Cast
// would be 1 | 2 = 3, which is FollowOwner.
BASE_ENUM(MotionType, None, Linear, Cast, FollowOwner, FollowTarget, Trace, Curve, Sin)

enum class FollowUpTrace : int32_t { None, Nearest, Farest, Random };
BASE_ENUM(FollowUpTrace, None, Nearest, Farest, Random)

enum class FollowLookDir : int32_t { FollowRotation, Tagent, Normal };
BASE_ENUM(FollowLookDir, FollowRotation, Tagent, Normal)

enum class MotionBaseOn : int32_t { Speed, Time };
BASE_ENUM(MotionBaseOn, Speed, Time)

enum class LocateTarget : int32_t { Extends, ExtendsAndReposition, Nearest, Farest, Random, ParentPosition };
BASE_ENUM(LocateTarget, Extends, ExtendsAndReposition, Nearest, Farest, Random, ParentPosition)

enum class CollectEffctReaction : int32_t { Reflect, Destroy };
BASE_ENUM(CollectEffctReaction, Reflect, Destroy)

enum class RepelDirType : int32_t { Respctive, Consistent };
// UsingBuff starts with Consistent, which is 1, so a zeroed value doesn't equal the record's
// default.
BASE_ENUM(RepelDirType, Respctive, Consistent)

} // namespace battle
