// A running skill or effect. Creatures use skills: attacks, smashes, rolls, shields. Effects are launched by skills and
// other effects: projectiles, areas, beams. All descendants of a skill share the slot and the weapon of this root
// skill.
//
//   if (skill->CanTransferToSkill(nextID, SkillType::Roll)) ...       may the owner interrupt it with that?
//   skill->data->DamageFactor()                                       its numbers, including alterations
//
// SkillSubSystem creates skills. Their SkillDetection finds what they hit.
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

// Parameters for launching another skill.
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
    std::vector<BattleAdditionItem> corrections; // corrections of its numbers
    bool isFiled = true;                         // false if it has moved since the last update of the room's quad tree

    Skill();
    ~Skill() override;

    // For SkillSubSystem; call right after adding the component to a new actor.
    void Init(Ref<ISparkDoll> doll, const SkillData* data, const DisplayConfig* display, BattleCreature* owner,
              const Ref<SkillArgument>& param);
    void OnTick(FP deltaTime) override;
    void OnUninit() override;

    Skill* RootSkill() { return rootSkill_; } // the skill that started the chain
    const Skill* RootSkill() const { return rootSkill_; }
    const ISkillInfo* RootSkillInfo() const override { return rootSkill_; }
    bool IsMoves() const override { return data->IsMoves(); }
    SkillType Type() const override { return data->Type(); }
    SkillSlot BindSlot() const override;
    int32_t DataID() const override { return data->DataID(); }
    int32_t DataCombineID() const { return data->rawData->DataCombineID(); }
    bool IsFollowedTarget(int32_t targetCreatureID) const;
    // Returns the weapon or stone skill that launched it, or null.
    Ref<SkillProto> GetSkillProto() const;

    // Returns true if the owner may interrupt it with another skill, or by moving.
    bool CanTransferToSkill(int32_t skillID, SkillType type) const;
    bool CanTransferToMove() const override { return CanTransferToSkill(SkillData::MOVE_ID, SkillType::None); }
    bool AcceptMoveInput() const { return data->MoveInput(); }
    bool HasTriggeredSkill(int32_t skillID) const; // as its follow-up skill
    bool HasSubSkillDone() const { return !subSkill_ || subSkill_->destroyed; }

    void AddCorrection(FieldType skillParamType, Correction correction, FP param);
    void AddAlter(int32_t alterID) { data->AddAlter(alterID); }

    // Launching other skills (SkillTriggers.cpp).
    void SubSkill(int32_t skillID, SkillGroupType groupType, const SubSkillArgument& argument);
    void AbortAllSubEffects(); // those that end with this skill; the others continue independently
    void ForgetParent();       // after its end; self-renewing effects would keep all ancestors alive

    // Hits (SkillHits.cpp). Returns true if the creature was affected. `hitPoint` is set for beams. `force` also hits
    // creatures that aren't valid targets.
    bool HurtActor(const SkillHitResult& result, const std::optional<FPVector3>& hitPoint, int32_t totalHitCount,
                   bool force);
    void ContactCreatures(const SkillHits& creatures);
    void ContactObstacles(const SceneHitResult& contactHit);
    // Creatures that a bouncing skill doesn't select again; collected while the attribute is enabled.
    void EnableAttribute(SkillAttributes attribute, bool enabled);
    bool IsAttributeEnabled(SkillAttributes attribute) const;
    std::vector<BattleCreature*> GetIgnoreList() const;
    void ClearIgnoreList();

    // Movement (SkillMotion.cpp).
    void SetMovement(bool resetStartPos, bool vectorToTarget, bool inverseDir) override;
    FP ComputeDisplacement() const; // distance from its start

    // Results of its detection.
    Maybe<SkillDetection> Detection() const { return collection_; }
    void DetectAllCollisions(FP deltaTime);
    bool HasEnabledCollider() const;
    AABB2D GetBounds() const;
    bool TryGetShape(SkillShape& shape) const;
    bool TryGetFirstCircle(Circle& circle) const;

    // Sorts by collectOrder, then by age: the skill that is processed first compares greatest.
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
    Ref<Skill> keptRoot_; // null for the root itself
    int32_t bornInFrame_ = 0;
    int32_t ancestorsOfItsFrame_ = 0; // number of ancestors created in the same frame
    WeakRef<Skill> subSkill_;         // the last skill that it launched
    int32_t subSkillID_ = 0;          // its record
    int32_t lastSubSkillID_ = 0;      // the last one that it tried to launch
    std::vector<WeakRef<Skill>> subEffects_;
    mutable FP duration_ = -1;                 // computed on first use
    std::vector<int32_t> waitingRemoveBuffID_; // buffs of the owner that are removed at the end
    Maybe<SkillDetection> collection_;
    uint32_t attributes_ = 0;                     // SkillAttributes
    std::vector<Ref<BattleCreature>> ignoreList_; // in order of the hits
    Ref<BattleCreature> followingTarget_;
    FPVector3 initPosition_;
    FPVector3 targetPointWithRandom_;
    int32_t lastReflectedOn_ = 0;        // last obstacle that reflected it
    bool abortedBySpecialSkill_ = false; // if true, it launches nothing more
};

} // namespace battle
