// Helpers that many parts of the battle share: what layers, masks and kinds of one system are in another, and where
// there is room to stand. Angles are in degrees, clockwise from forward as seen from above.
#pragma once

#include "base/Enum.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/shell/GameUtils.h"

#include <vector>

namespace config {
enum class SkillSlot : int32_t;
}
namespace engine {
class Rigidbody;
}

namespace battle {

enum class FollowUpTrace : int32_t;
enum class LocateTarget : int32_t;
enum class SkillType : int32_t;
enum class SourceType : int32_t;
enum class SpawnReason : int32_t;
enum class TrophySwitchType : int32_t;
struct MapData;
struct RandomSource;

// What is special about a damage or a heal: sets of these are one number.
enum class DamageAttribute : int32_t {
    Crit = 1,
    Dot = 2,
    BackStab = 4,
    IsProtectingTriggerred = 8,
    FullLifeKilled = 16,
    HasElectrificationDamage = 32,
};
BASE_ENUM(DamageAttribute, Crit, Dot, BackStab, IsProtectingTriggerred, FullLifeKilled, HasElectrificationDamage)

enum class HealAttribute : int32_t { IgnoreBreakingAwayFromBattleProtection = 1 };
BASE_ENUM(HealAttribute, IgnoreBreakingAwayFromBattleProtection)

enum class SkillTargetPosType : int32_t { Nearest, Random, Farest };
BASE_ENUM(SkillTargetPosType, Nearest, Random, Farest)

struct GetTargetPositionParams {
    CrossType m_Target = CrossType::Ground; // what the mover crosses
    FP bodyRadius = 0;
    FPVector3 targetPosition = {};
    FPVector3 targetForward = {};
    FP m_Axis = 0;  // the middle of the angles
    FP m_Angle = 0; // how wide they are
    FP m_InnerRadius = 0;
    FP m_OutterRadius = 0;
    bool m_LimitRange = false;      // only where one can stand
    bool m_AbsolutionAngle = false; // from the world's forward instead of the target's
};

class GameUtils : public engine::GameUtils {
public:
    // The bodies that stand for an obstacle of the map.
    static BlockType GetBlockType(MapObstacleType obstacle);
    static int32_t GetLayer(MapObstacleType obstacle);
    static int32_t GetLayerMask(MapObstacleType obstacle);

    // The obstacle layers that a mover crosses, and those that still stop it; -1 for one that crosses none.
    static int32_t GetLayerMask(CrossType crossType);
    static int32_t GetIgnoredLayerMask(CrossType crossType);
    // What stops the sight of a creature: obstacles that it doesn't cross, and other creatures. With
    // weaponObstacleFirst a player's main weapon decides what it crosses.
    static int32_t GetLayerMask(const BattleCreature* creature, CrossType crossType, bool weaponObstacleFirst);

    static SkillSlot GetSkillSlot(SpawnReason reason);
    static SourceType GetSourceType(SkillType type);
    static SkillTargetPosType LocateTargetToPosType(LocateTarget locateTarget);
    static SkillTargetPosType ToTargetPosType(FollowUpTrace followUpTrace);

    static int32_t GetDamageAttributes(bool crit, bool dot, bool backstab, bool isProtectingTriggerred,
                                       bool fullLifeKilled, bool hasElectricDamage);
    static bool HasDamageAttribute(int32_t attributes, DamageAttribute attribute) {
        return (attributes & static_cast<int32_t>(attribute)) != 0;
    }
    static int32_t GetHealAttributes(bool ignoreBreakingAwayFromBattleProtection) {
        return ignoreBreakingAwayFromBattleProtection ? 1 : 0;
    }
    static bool HasHealAttributes(int32_t attributes, HealAttribute attribute) {
        return (attributes & static_cast<int32_t>(attribute)) != 0;
    }

    static bool IsBeatMode();
    // Whether the owner fights from afar with this weapon.
    static bool IsRemoteWeapon(const BattleCreature* owner, const SkillProto* weaponProto);
    static void PlayTrophyShows(TrophySwitchType type, int32_t playerIndex);

    // A place for each radius, in a ring or an arc of it. Bodies that find no room get the centre.
    static std::vector<FPVector2> FindNearestPoints(const RandomSource& source, const GridMap2D& gridMap,
                                                    const MapData& mapData, FPVector2 centerPoint, FP minRange,
                                                    FP maxRange, FP distributionDir, FP distributionAngle,
                                                    const std::vector<FP>& radiusList, bool averageAngle);
    // A place for each radius along a line through the centre.
    static std::vector<FPVector2> FindLinearPoints(const RandomSource& source, const GridMap2D& gridMap,
                                                   const MapData& mapData, FPVector2 centerPoint, FP length,
                                                   FP distributionDir, const std::vector<FP>& radiusList, bool average);

    // A position around a target, within a range of angles. False, and zero, when there is none.
    static bool GetTargetPosition(const RandomSource& source, const GetTargetPositionParams& params, FPVector3& outPos);
    // A free point that can be reached from the target in a straight line.
    static bool FindNotBlockedPoint(const RandomSource& source, CrossType standType, int32_t crossMask,
                                    const FPVector3& targetPosition, FP minRadius, FP maxRadius, FPVector3& outPos);
    // The same as far from the target as the searcher is, unless the target itself is nearer to walk to.
    static bool FindNotBlockedAndNearestPoint(CrossType standType, int32_t crossMask, const FPVector3& targetPosition,
                                              FP selfRadius, const FPVector3& selfPosition, FPVector3& outPos);

    static bool CanStandOn(const Rigidbody& body, const FPVector3& position);
    static bool CanStandOn(const Rigidbody& body, CellCoordinate cell);
    // Whether it can stand where it is; else where it could, or zero.
    static bool CheckIfStandOnAndReposition(const Rigidbody& body, FPVector3& reposition);

    // Where the players of a run begin.
    static FPVector3 GetBornPos(const FPVector3& initPos, int32_t playerIndex, int32_t playerCount);
};

} // namespace battle
