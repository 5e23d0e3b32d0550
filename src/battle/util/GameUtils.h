// Helpers that many parts of the battle share: conversions between layers, masks and types, and searches for free
// positions. Angles are in degrees, clockwise from forward as seen from above.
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

// Properties of damage or healing, stored as flags.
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
    CrossType m_Target = CrossType::Ground; // what the mover can cross
    FP bodyRadius = 0;
    FPVector3 targetPosition = {};
    FPVector3 targetForward = {};
    FP m_Axis = 0;  // centre of the angle range
    FP m_Angle = 0; // width of the angle range
    FP m_InnerRadius = 0;
    FP m_OutterRadius = 0;
    bool m_LimitRange = false;      // only positions where the mover can stand
    bool m_AbsolutionAngle = false; // relative to the world's forward direction instead of the target's
};

class GameUtils : public engine::GameUtils {
public:
    // The physics equivalents of a map obstacle.
    static BlockType GetBlockType(MapObstacleType obstacle);
    static int32_t GetLayer(MapObstacleType obstacle);
    static int32_t GetLayerMask(MapObstacleType obstacle);

    // The obstacle layers that a mover can cross, and those that block it; -1 if it can't cross any.
    static int32_t GetLayerMask(CrossType crossType);
    static int32_t GetIgnoredLayerMask(CrossType crossType);
    // Returns the layers that block a creature's line of sight: obstacles that it can't cross, and other creatures.
    // With weaponObstacleFirst, a player's main weapon determines what it can cross.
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
    // Returns true if this is a ranged weapon for the owner.
    static bool IsRemoteWeapon(const BattleCreature* owner, const SkillProto* weaponProto);
    static void PlayTrophyShows(TrophySwitchType type, int32_t playerIndex);

    // Returns a position for each radius in a ring or an arc of it. If there is no room for a body, it gets the centre.
    static std::vector<FPVector2> FindNearestPoints(const RandomSource& source, const GridMap2D& gridMap,
                                                    const MapData& mapData, FPVector2 centerPoint, FP minRange,
                                                    FP maxRange, FP distributionDir, FP distributionAngle,
                                                    const std::vector<FP>& radiusList, bool averageAngle);
    // Returns a position for each radius along a line through the centre.
    static std::vector<FPVector2> FindLinearPoints(const RandomSource& source, const GridMap2D& gridMap,
                                                   const MapData& mapData, FPVector2 centerPoint, FP length,
                                                   FP distributionDir, const std::vector<FP>& radiusList, bool average);

    // Finds a position around a target within a range of angles. Returns false and zero if there is none.
    static bool GetTargetPosition(const RandomSource& source, const GetTargetPositionParams& params, FPVector3& outPos);
    // Finds a free point that can be reached from the target in a straight line.
    static bool FindNotBlockedPoint(const RandomSource& source, CrossType standType, int32_t crossMask,
                                    const FPVector3& targetPosition, FP minRadius, FP maxRadius, FPVector3& outPos);
    // The same, at the searcher's distance from the target, unless the path to the target itself is shorter.
    static bool FindNotBlockedAndNearestPoint(CrossType standType, int32_t crossMask, const FPVector3& targetPosition,
                                              FP selfRadius, const FPVector3& selfPosition, FPVector3& outPos);

    static bool CanStandOn(const Rigidbody& body, const FPVector3& position);
    static bool CanStandOn(const Rigidbody& body, CellCoordinate cell);
    // Returns true if the body can stand at its position. If not, `reposition` is a possible position, or zero.
    static bool CheckIfStandOnAndReposition(const Rigidbody& body, FPVector3& reposition);

    // Returns a player's start position in a run.
    static FPVector3 GetBornPos(const FPVector3& initPos, int32_t playerIndex, int32_t playerCount);
};

} // namespace battle
