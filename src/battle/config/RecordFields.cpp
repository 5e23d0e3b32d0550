// The fields of the battle's configuration records, in the order of the table format.
#include "base/TypeInfo.h"
#include "battle/config/AnimationConfig.h"
#include "battle/config/BattleTables.h"
#include "battle/config/BuffData.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/DisplayConfig.h"
#include "battle/config/FrameData.h"
#include "battle/config/MonsterGroup.h"
#include "battle/config/Points.h"
#include "battle/config/PropertyEffect.h"
#include "battle/config/RoomData.h"
#include "battle/config/ShakeConfig.h"
#include "battle/config/SkillData.h"

namespace battle {

// Each list names the fields of one record, and nested records have lists of their own:
// MonsterGroup leads to MonsterGroupElementList and that to MonsterGroupElement. A field added to
// a struct isn't described until it is added here too, at its position in the table format.
// FrameData leaves out moving, which holds the steps of a merged movement and isn't part of the
// stored record. Static members such as SkillData::MOVE_ID or DisplayConfig::emptyEffect belong to
// the type and so aren't listed either. PropertyEffect appears twice because its two forms differ
// in the type of FormulaParam: FP in battle, float in Config.
BASE_RECORD_FIELDS(AnimationClipInfo, clipName, clipFrameRate, clipLength, stateSpeed)
BASE_RECORD_FIELDS(StringKeyValuePair, key, animInfo)
BASE_RECORD_FIELDS(AnimationConfig, name, animStateClipMap)
BASE_RECORD_FIELDS(SkillModifyInfo, oldSkillID, newSkillID)
BASE_RECORD_FIELDS(BuffData, id, name, elementType, debuffType, buffOverrideRule, buffAddHandle, buffControlFlag,
                   buffImmuneFlag, buffImmuneControlFlag, damageSouceFlag, maxAdditionCount, bindTriggerFlag,
                   bindAlterFlag, ignoreSkillFlag, controlLevel, immuneControlLevel, moveCross,
                   damageElectrificationRate, speed, addedPropertyValue, damageFactor, resistanceFactor, levitate,
                   dampingInterval, rightProgBarUPSpeed, rightProgBarDownSpeed, roleScale, progressBarType,
                   progressBarParam, immuneList, resistanceList, overrideList, triggerList, alterList, alterSkill,
                   alterEffect, notAlterEffect, alterBuff, propertyEffects, skillModifyInfos, effectModifyInfos,
                   displayID, progressBarID, ignoreFinding, ignoreMissPrompt, destroyWhenRoomChange)
BASE_RECORD_FIELDS(CharacterConfig, id, name, modelName, skeletonName, skeletonNameUI, defaultEnabledNodes,
                   animatorName, faceName, scale, intervalDeathAnim1AndAnim2, hPBarStyle, skills, normalAttacks)
BASE_RECORD_FIELDS(DisplayConfig, id, name, chrAnimName, animTransitionTime, animSpeed, uiController, hitEffect,
                   hitSound, attachmentEffect, icon, effectScale, previewCharacterModel, previewWeapon, bodyType,
                   hitEffectLocalPos, timeBarLength, blockFrameCount, hitLevitateTime, hitBulletTimeID, darkID,
                   hitShakeID, barrageID, chrAnimIsBool, crossToIdleWhenCompleted, hitScreenEffect, coverOutline,
                   frames)
BASE_RECORD_FIELDS(Trigger, type, param)
BASE_RECORD_FIELDS(FrameData, times, triggers)
BASE_RECORD_FIELDS(MonsterGroupElement, roleID, num, group)
BASE_RECORD_FIELDS(MonsterGroupElementList, costWeight, elements)
BASE_RECORD_FIELDS(MonsterGroup, id, name, fixedMonsters, randomMonsters)
BASE_RECORD_FIELDS(Point2DF, x, y)
BASE_RECORD_FIELDS(Point3DF, x, y, z)
BASE_RECORD_FIELDS(PropertyEffect, Type, Pos, FormulaParam)
BASE_RECORD_FIELDS(Config::PropertyEffect, Type, Pos, FormulaParam)
BASE_RECORD_FIELDS(WaveData::Spawn, GroupID, MinRadius, MaxRadius, DistributionDirection, DistributionAngle, Cost,
                   AngleAverage, ForceElitism, Coord, Shape)
BASE_RECORD_FIELDS(WaveData, Desc, Time, Type, SpawnList)
BASE_RECORD_FIELDS(RoomEffectData, EffectID, CoordF, Delay)
BASE_RECORD_FIELDS(RoomData, ID, Name, CameraRegion, PlayerCell, Aspect, Waves, Effects, BossComeStyle)
BASE_RECORD_FIELDS(ShakeConfig, id, name, duration, decay, frequence, range)
BASE_RECORD_FIELDS(UsingBuff, buffID, duration, odds, count, dirType)
BASE_RECORD_FIELDS(SkillData, id, name, type, elementType, range, useCount, cd, collectEffectReaction, reflectAngle,
                   affectTarget, triggerOcasionMask, moveCross, crossNum, critCondition, initiativeScanCount,
                   moveCollisionCount, collectOrder, critFactor, power, powerAlongTime, healFactor, bloodsuckingRate,
                   triggerFactor, angerAdd, angerRateToTarget, recoverShieldPs, lossShieldPs, lossShieldRate,
                   takeShield, behavior, displayID, collectionBuffFilter, collectionExclusiveBuffFilter, duration,
                   motionType, followUpTrace, followLookDir, motionBaseOn, velocity, buffs, frames, locateTarget,
                   rotateSpeed, alterID, moveInput, repositionOnBorn, reflectOnHitWall, triggerCollectionEvent,
                   dontDestroyWhenLeavingRoom, ignoreShield, absoluteCollection, con_wallDistance, con_targetBuff,
                   con_targetBuffCount, con_selfBuff, con_selfBuffCount, con_selfLifeRateLowerThan,
                   con_targetLifeRateLowerThan, con_targetLifeRate, con_distanceLessThan, con_distanceGreaterThan,
                   con_targetMonsterRankFlag, con_ownerDistanceGreaterThan, con_displacementGreaterThan,
                   con_displacementLessThan, con_selfLifeRateGreaterThan, con_ownerDistanceLessThan, con_elementType)
BASE_RECORD_FIELDS(BattleTables, skills, effects, buffs, characters, rooms, displays, animations, monsterGroups, shakes)

} // namespace battle
