// The configuration record of a skill or an effect.
#pragma once

#include "battle/config/FrameData.h"
#include "battle/config/Points.h"
#include "battle/config/SkillTypes.h"
#include "config/enums/ElementType.h"
#include "config/enums/MonsterRank.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

// A buff that a skill applies to the creatures it hits.
struct UsingBuff {
    int32_t buffID = 0;
    float duration = 0;
    float odds = 1;
    int32_t count = 1;
    RepelDirType dirType = RepelDirType::Consistent;
    static std::span<const FieldInfo> DescribeFields();
};

struct SkillData {
    // Stands for a movement input in checks whether a running skill can be interrupted.
    static constexpr int32_t MOVE_ID = INT32_MAX;

    int32_t id = 0;
    std::string name;
    SkillType type = SkillType::Effect;
    ElementType elementType = ElementType::None;
    float range = 0;    // maximum casting distance
    float useCount = 0; // charges
    float cd = 0;       // seconds
    CollectEffctReaction collectEffectReaction = CollectEffctReaction::Reflect;
    float reflectAngle = 150;        // degrees
    int32_t affectTarget = 2;        // SkillAffectTarget
    int32_t triggerOcasionMask = -1; // SkillTriggerOcasion
    int32_t moveCross = 0;           // MoveCrossType, for effects EffectMoveCrossType: the obstacles that it crosses
    int32_t crossNum = 999;          // maximum number of targets
    int32_t critCondition = 0;       // CritCondition; its details are the con_ fields
    int32_t initiativeScanCount = 0;
    int32_t moveCollisionCount = 0;
    int32_t collectOrder = 0;
    float critFactor = 0;
    float power = 0;          // factor of the damage
    float powerAlongTime = 0; // maximum bonus to power over time
    float healFactor = 0;
    float bloodsuckingRate = 0; // fraction of the damage that heals the attacker
    float triggerFactor = 0;
    float angerAdd = 0; // rage gained for each target hit
    float angerRateToTarget = 0;
    float recoverShieldPs = 0;                          // per second
    float lossShieldPs = 0;                             // per second
    float lossShieldRate = 0;                           // factor of the shield lost with each hit
    float takeShield = 0;                               // taken from the target
    std::string behavior;                               // name of a behaviour tree
    int32_t displayID = 0;                              // DisplayConfig
    std::vector<int32_t> collectionBuffFilter;          // only targets with one of these buffs
    std::vector<int32_t> collectionExclusiveBuffFilter; // no targets with one of these buffs
    float duration = 4;                                 // lifetime of an effect in seconds
    MotionType motionType = MotionType::None;
    FollowUpTrace followUpTrace = FollowUpTrace::None;
    FollowLookDir followLookDir = FollowLookDir::FollowRotation;
    MotionBaseOn motionBaseOn = MotionBaseOn::Speed;
    Point3DF velocity;
    std::vector<UsingBuff> buffs;
    std::vector<FrameData> frames;
    LocateTarget locateTarget = LocateTarget::Extends;
    float rotateSpeed = 0;
    int32_t alterID = 0; // id by which affixes refer to it
    bool moveInput = false;
    bool repositionOnBorn = false;
    bool reflectOnHitWall = false;
    bool triggerCollectionEvent = false; // sends an event to behaviour trees for each hit
    bool dontDestroyWhenLeavingRoom = false;
    bool ignoreShield = false;
    bool absoluteCollection = false; // can't be evaded
    float con_wallDistance = 0;
    int32_t con_targetBuff = 0;
    int32_t con_targetBuffCount = 0;
    int32_t con_selfBuff = 0;
    int32_t con_selfBuffCount = 0;
    float con_selfLifeRateLowerThan = 0;
    float con_targetLifeRateLowerThan = 0;
    float con_targetLifeRate = 0;
    float con_distanceLessThan = 0;
    float con_distanceGreaterThan = 0;
    int32_t con_targetMonsterRankFlag = 0; // a bit for each MonsterRank
    float con_ownerDistanceGreaterThan = 0;
    float con_displacementGreaterThan = 0;
    float con_displacementLessThan = 0;
    float con_selfLifeRateGreaterThan = 0;
    float con_ownerDistanceLessThan = 0;
    ElementType con_elementType = ElementType::None;

    bool IsMoves() const { return type != SkillType::Effect; }
    battle::SkillGroupType SkillGroupType() const {
        return IsMoves() ? battle::SkillGroupType::Skill : battle::SkillGroupType::Effect;
    }
    // A common id range for skills and effects.
    int32_t DataCombineID() const { return IsMoves() ? id : id + 100000; }

    bool HasCritCondition(CritCondition condition) const;
    bool HasCritParam(MonsterRank rank) const;
    bool HasTriggerOccasion(SkillTriggerOcasion occasion) const;
    bool SkillCross(MoveCrossType type) const;
    bool EffectCross(EffectMoveCrossType type) const;

    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const SkillData& skill);

} // namespace battle
