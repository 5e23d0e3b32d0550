// A skill or an effect at work. Creatures do the moves: attacks, smashes, rolls, shields. Effects are what moves and
// other effects send out: projectiles, areas, beams. All that came from one move is a family: it has the slot and the
// weapon of its root.
//
//   if (skill->CanTransferToSkill(nextID, SkillType::Roll)) ...       whether its owner may go on with that
//   skill->data->DamageFactor()                                       its numbers, as altered
//
// SkillSubSystem makes skills. What one touches is found by its SkillDetection.
#pragma once

#include "battle/combat/CombatDesc.h"
#include "battle/rundata/SkillProto.h"
#include "battle/skills/ISkillInfo.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillCollider.h"
#include "battle/skills/SkillDataWrapper.h"

#include <memory>
#include <optional>
#include <vector>

namespace config {
enum class TriggerOccasion : int32_t;
}
namespace engine {
struct SceneHitResult;
}

namespace battle {

class SkillDetection;
namespace TriggerParam {
struct SkillCls;
}

enum class SkillAttributes : int32_t { OpenIgnoreList };
BASE_ENUM(SkillAttributes, OpenIgnoreList)

// How a skill launches another one.
struct SubSkillArgument {
    FPVector3 startOffset = {};
    FPVector3 endOffset = {};
    FP angleOffset = 0;
    SparkTarget target = {};
    FPVector2 startOffsetAddition = {};
    FPVector2 endOffsetAddition = {};
    std::optional<FP> damageFactorMultiple = {};
    bool bornAtTargetPos = false;
    bool overrideTraceByLinear = false;
    bool absoluteAngleOffset = false;
    bool insideBorder = false;
    bool destroyWhenParentGone = false;
};

class Skill final : public ISkillInfo {
public:
    std::unique_ptr<SkillDataWrapper> data;
    std::vector<BattleAdditionItem> corrections; // of its numbers
    bool isFiled = true;                         // where it is, among the skills of the room

    Skill();
    ~Skill() override;

    // For SkillSubSystem, right after the component was added to a fresh actor.
    void Init(Ref<ISparkDoll> doll, const SkillData* data, const DisplayConfig* display, BattleCreature* owner,
              const Ref<SkillArgument>& param);
    void OnTick(FP deltaTime) override;
    void OnUninit() override;

    Skill* RootSkill() { return rootSkill_; } // the one that all this began with
    const Skill* RootSkill() const { return rootSkill_; }
    const ISkillInfo* RootSkillInfo() const override { return rootSkill_; }
    bool IsMoves() const override { return data->IsMoves(); }
    SkillType Type() const override { return data->Type(); }
    SkillSlot BindSlot() const override;
    int32_t DataID() const override { return data->DataID(); }
    int32_t DataCombineID() const { return data->rawData->DataCombineID(); }
    bool IsCreatedByTrigger() const { return Launch().byTrigger; }
    bool IsFollowedTarget(int32_t targetCreatureID) const;
    // What launched it: that of a weapon or a stone, or none.
    Ref<SkillProto> GetSkillProto() const;

    // Whether it gives way to another skill of its owner, or to walking.
    bool CanTransferToSkill(int32_t skillID, SkillType type) const;
    bool CanTransferToMove() const override { return CanTransferToSkill(SkillData::MOVE_ID, SkillType::None); }
    bool AcceptMoveInput() const { return data->MoveInput(); }
    bool HasTriggeredSkill(int32_t skillID) const; // as the move that follows it
    bool HasSubSkillDone() const { return !subSkill_ || subSkill_->destroyed; }

    void AddCorrection(FieldType skillParamType, Correction correction, FP param);
    void AddAlter(int32_t alterID) { data->AddAlter(alterID); }

    // What it launches (SkillTriggers.cpp).
    void SubSkill(int32_t skillID, SkillGroupType groupType, const SubSkillArgument& argument);
    void AbortAllSubEffects(); // those that end with it; it forgets the others
    void ForgetParent();       // after its end: effects that renew themselves would keep all that came before them

    // Hits (SkillHits.cpp). Whether the creature was affected; the point is that of a beam. With force it is hit even
    // if it is none of the skill's targets.
    bool HurtActor(const SkillHitResult& result, const std::optional<FPVector3>& hitPoint, int32_t totalHitCount,
                   bool force);
    void ContactCreatures(const SkillHits& creatures);
    void ContactObstacles(const SceneHitResult& contactHit);
    // Whom a bouncing skill doesn't choose again. It fills while the attribute is on.
    void EnableAttribute(SkillAttributes attribute, bool enabled);
    bool IsAttributeEnabled(SkillAttributes attribute) const;
    std::vector<BattleCreature*> GetIgnoreList() const;
    void ClearIgnoreList();

    // Movement (SkillMotion.cpp).
    void SetMovement(bool resetStartPos, bool vectorToTarget, bool inverseDir) override;
    FP ComputeDisplacement() const; // from where it began

    // What its detection knows.
    Maybe<SkillDetection> Detection() const { return collection_; }
    void DetectAllCollisions(FP deltaTime);
    bool HasEnabledCollider() const;
    AABB2D GetBounds() const;
    bool TryGetShape(SkillShape& shape) const;
    bool TryGetFirstCircle(Circle& circle) const;

    // The first in the order of collecting is the greatest; of equal ones the youngest.
    int32_t CompareTo(const Skill& other) const;

    using Spark::MainBody;
    std::string DataString() const override { return ToText(*data->rawData); }
    FP TotalTime() const override;
    bool IsBasedOnTime() const override { return !IsMoves() || Spark::IsBasedOnTime(); }
    bool DestroySelfOnOwnerDied() const override;
    std::string BehaviorName() const override { return data->rawData->behavior; }
    Maybe<const SkillData> GetSkillData() const override { return data->rawData; }
    bool CanCross(MoveCrossType type) const override { return data->SkillCross(type); }
    FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const override {
        return data->ComputeAdditiveValue(baseValue, fieldType, context);
    }
    bool GetEffectTransformInTargetSpace(const Point3DF& localPosition, float localAngle, FPVector3& position,
                                         FPQuaternion& rotation) const override;
    float GetDisplayEffectDuration(float duration) const override;
    float GetDisplayEffectScale(float scale) const override;

private:
    void OnHandleTrigger(const FiringTrigger& trigger) override;
    void OnAbort(int32_t byWhatSkill, bool executeAllUnTriggered) override;

    SkillArgument& Launch() const { return static_cast<SkillArgument&>(*Argument()); }
    bool IsMovesSkillBesidesNormal() const;
    bool HasToHideWeapon() const;
    void TakeOverOwner();
    void CheckIfRetarget();
    void RaiseTrigger(SkillTriggerOcasion occasion, TriggerOccasion triggerOccasion);
    void Log(std::string_view what) const;

    void BeginDetection(const FiringTrigger& trigger);
    void LaunchByTrigger(const FiringTrigger& trigger);
    void Summon(const TriggerParam::SkillCls& param, int32_t triggerIndex);

    struct Hit;
    void ShowEvasion(Hit& hit);
    void RaiseCollected(Hit& hit);
    void ShowHit(const Hit& hit);
    FP Damage(const Hit& hit);
    FP Heal(const Hit& hit, FP healFactor);
    FP ComputePower(BattleCreature& actor) const;
    std::vector<FPVector3> GetBuffDir(const std::vector<UsingBuff>& buffs, const BattleCreature& target) const;

    FPVector3 LinearMove(const FPVector3& velocity);
    void SetFollow(Transform* target, const FPVector3& startPoint, const FPVector3& velocity);
    FPVector3 AimFlight(const FPVector3& velocity, bool vectorToTarget, bool inverseDir);
    void FollowTarget(BattleCreature* target);
    void OnTargetDied(BattleCreature*);
    void OnMovementComplete();
    void MakesureCurrentCellStandable();

    Skill* rootSkill_ = nullptr;
    Ref<Skill> keptRoot_; // none for the root itself
    int32_t bornInFrame_ = 0;
    int32_t ancestorsOfItsFrame_ = 0; // its parent and theirs, as far as they were born in that frame too
    WeakRef<Skill> subSkill_;         // the latest move that it launched
    int32_t subSkillID_ = 0;          // and its record
    int32_t lastSubSkillID_ = 0;      // the one that was asked for
    std::vector<WeakRef<Skill>> subEffects_;
    mutable FP duration_ = -1;                 // once it was computed
    std::vector<int32_t> waitingRemoveBuffID_; // of its owner, when it ends
    Maybe<SkillDetection> collection_;
    uint32_t attributes_ = 0;                     // SkillAttributes
    std::vector<Ref<BattleCreature>> ignoreList_; // in the order in which they were hit
    Ref<BattleCreature> followingTarget_;
    FPVector3 initPosition_;
    FPVector3 targetPointWithRandom_;
    int32_t lastReflectedOn_ = 0;        // the last obstacle that it bounced off
    bool abortedBySpecialSkill_ = false; // then it launches nothing any more
};

} // namespace battle
