// Critical hits and hit directions.
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDetection.h"
#include "config/enums/FieldType.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/physics/PhysicsGraph.h"

#include <algorithm>

namespace battle {

namespace {

// Pits, parapets and borders count as walls here too.
constexpr int32_t WallMask = 1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;

// `angle` is in degrees between the direction of the hit and the direction that the target faces.
DamageAngle SideOf(FP angle) {
    // An angle near 0 means that the hit travels the way the target faces, so it comes from
    // behind. Both limits belong to the flank: 74 is Back, 75 and 120 are Flank, 121 is Front.
    if (angle < 75) return DamageAngle::Back;
    return angle > 120 ? DamageAngle::Front : DamageAngle::Flank;
}

// The data for checking the conditions of critical hits.
struct Strike {
    const Skill& skill;
    const BattleCreature& self;
    const BattleCreature& target;
    DamageAngle angle;

    // The thresholds of the conditions can be altered like the other numbers of the skill.
    FP Number(FP recordValue, FieldType type) const { return skill.data->Corrected(recordValue, type); }

    // Returns the sign of the distance to the target's outline minus `distance`.
    int32_t CompareDistance(const Transform& from, FP distance) const {
        // Comparing squares avoids a square root. With distance 3 and radius 0.5, the reach is
        // 3.5; a target whose center is 4 away gives 16 - 12.25, so the result is 1.
        const FP reach = distance + target.humanBody->Radius();
        return Sign(SqrDistance(XZToVector2(from.Position()), XZToVector2(target.transform->Position())) -
                    reach * reach);
    }
    static bool HasMoreBuffs(const BattleCreature& creature, FP buffID, FP count) {
        // The count must be exceeded, not just reached: 0 asks for at least one such buff, 2 for
        // at least three.
        return GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(creature.ID, buffID.ToInt()) > count.ToInt();
    }
    bool IsNearWall(FP distance) const {
        std::vector<SceneHitResult> walls;
        // The circle includes the target's own radius, so the distance is measured from its
        // outline.
        PhysicsGraph::Instance().CircleTestAll(walls, XZToVector2(target.transform->Position()),
                                               target.humanBody->Radius() + distance, WallMask);
        return !walls.empty();
    }

    bool Meets(CritCondition condition) const {
        using enum FieldType;
        const SkillData& r = *skill.data->rawData;
        const Transform& body = *skill.MainBody();
        switch (condition) {
        case CritCondition::Always: return true;
        case CritCondition::BackStab: return angle == DamageAngle::Back;
        case CritCondition::FrontDmg: return angle == DamageAngle::Front;
        case CritCondition::OwnerDistanceGreaterThan:
            // At exactly the threshold, neither this condition nor its LessThan counterpart is
            // met, since the sign is 0.
            return CompareDistance(*self.transform,
                                   Number(r.con_ownerDistanceGreaterThan, S_N_OwnerDistanceGreaterThan)) > 0;
        case CritCondition::OwnerDistanceLessThan:
            return CompareDistance(*self.transform, Number(r.con_ownerDistanceLessThan, S_N_OwnerDistanceLessThan)) < 0;
        case CritCondition::DistanceGreaterThan:
            // Measured from the main body of the skill, whereas the two Owner conditions above
            // measure from the creature that uses it. For a projectile these places can be far
            // apart.
            return CompareDistance(body, Number(r.con_distanceGreaterThan, S_N_DistanceGreaterThan)) > 0;
        case CritCondition::DistanceLessThan:
            return CompareDistance(body, Number(r.con_distanceLessThan, S_N_DistanceLessThan)) < 0;
        case CritCondition::DisplacementGreaterThan:
            // Unlike the other GreaterThan conditions, this one includes the threshold, so one of
            // the two displacement conditions holds for every value. With a threshold of 5, a
            // displacement of exactly 5 counts here and not below.
            return skill.ComputeDisplacement() >= Number(r.con_displacementGreaterThan, S_N_DisplacementGreaterThan);
        case CritCondition::DisplacementLessThan:
            return skill.ComputeDisplacement() < Number(r.con_displacementLessThan, S_N_DisplacementLessThan);
        case CritCondition::LifeRateGreaterThan:
            return target.LifeRate() > Number(r.con_targetLifeRate, S_N_LifeRateGreaterThan);
        case CritCondition::LifeRateLowerThan:
            return target.LifeRate() < Number(r.con_targetLifeRateLowerThan, S_N_LifeRateLowerThan);
        case CritCondition::SelfLifeRateGreaterThan:
            return self.LifeRate() > Number(r.con_selfLifeRateGreaterThan, S_N_SelfLifeRateGreaterThan);
        case CritCondition::SelfLifeRateLowerThan:
            return self.LifeRate() < Number(r.con_selfLifeRateLowerThan, S_N_SelfLifeRateLowerThan);
        case CritCondition::SelfHasBuff:
            return HasMoreBuffs(self, Number(r.con_selfBuff, S_N_SelfHasBuffID),
                                Number(r.con_selfBuffCount, S_N_SelfHasBuffNum));
        case CritCondition::TargetHasBuff:
            return HasMoreBuffs(target, Number(r.con_targetBuff, S_N_TargetHasBuffID),
                                Number(r.con_targetBuffCount, S_N_TargetHasBuffNum));
        case CritCondition::TargetMonsterRank:
            // A target without `externalCfg` has no rank to compare and doesn't meet the
            // condition.
            return target.externalCfg && skill.data->HasCritParam(target.externalCfg->Rank);
        case CritCondition::ElementIs:
            // The element passes through Number as a plain number, so an alteration can replace
            // it; therefore both sides are compared as integers.
            return static_cast<int32_t>(skill.data->ElementType()) ==
                   Number(static_cast<int32_t>(r.con_elementType), S_N_SkillElementType).ToInt();
        case CritCondition::ByTheWall: return IsNearWall(Number(r.con_wallDistance, S_N_WallDistanceLowerThan));
        }
        // A condition without a case above is never met.
        return false;
    }
};

} // namespace

// For a steep direction, the result is a flank hit.
DamageAngle SkillDetection::IsDifDirection(const FPVector3& direction, const FPVector3& targetForward) {
    return SideOf(AngleBetween(IgnoreY(direction), IgnoreY(targetForward)));
}
// The same applies if the place is the target's position.
DamageAngle SkillDetection::IsBehindOfTarget(const FPVector3& place, Transform& targetTrans) {
    // The vector runs from the target to the place, so the forward direction is negated to fit
    // SideOf: a place straight behind the target gives 0 degrees and thus Back.
    return SideOf(AngleBetween(IgnoreY(place - targetTrans.Position()).Normalized(), -targetTrans.Forward()));
}

// Returns the critical factor if at least one enabled condition is met, otherwise 0. `angle` is an
// output and is set before the early return, so the caller gets the side of the hit even for
// skills that can't be critical.
FP SkillDetection::CritDetect(BattleCreature& selfChr, BattleCreature& targetChr, DamageAngle& angle) const {
    Transform& target = *targetChr.transform;
    // A blast or a cloud may lie behind a target that faces its user, so it counts where the user stands.
    angle = skill_->HasMovement() ? IsDifDirection(MainBody()->Forward(), target.Forward())
                                  : IsBehindOfTarget(selfChr.transform->Position(), target);
    const FP critical = Data().CritFactor();
    // Without a factor the result would be 0 anyway, so the conditions needn't be checked.
    if (critical == 0) return 0;
    const Strike strike{*skill_, selfChr, targetChr, angle};
    // One condition is enough, and the search stops there. The flag is tested first, so costly
    // checks such as the wall query run only for enabled conditions. Flags include alterations,
    // which can therefore add a condition that the record lacks.
    const bool isCritical = std::ranges::any_of(ValuesOf<CritCondition>(), [&](const EnumValue& one) {
        const auto condition = static_cast<CritCondition>(one.value);
        return Data().HasCritCondition(condition) && strike.Meets(condition);
    });
    return isCritical ? critical : 0;
}

} // namespace battle
