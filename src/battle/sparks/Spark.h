// The base class of all timed effects in a battle: skills and the effects that they launch, buffs, and displays. Each
// spark is a component of its own actor and belongs to one creature.
//
// A spark executes frames, which have times and triggers. They follow its own clock or the owner's animation. Some
// frames wait for an event instead: the end, a hit, a block, a broken shield. When a spark ends, it reverts everything
// that it has enabled.
//
//   spark->Abort(skillID, false);    stops its actions, but keeps the spark
//   spark->DestroySelf(false);       the spark ends
//
// Derived classes customise it through the virtual functions.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/config/FrameData.h"
#include "battle/sparks/ISparkInfo.h"
#include "battle/sparks/SparkArgument.h"
#include "battle/sparks/SparkFrames.h"
#include "engine/core/Actor.h"

#include <optional>
#include <string>
#include <vector>

namespace config {
enum class Attribute : int32_t;
enum class FieldType : int32_t;
} // namespace config
namespace engine {
class Movement;
class PhysicalLinearMovement;
} // namespace engine

namespace battle {

class ISparkDoll;
class SparkBehaviorTree;
enum class SparkType : int32_t;
enum class MoveCrossType : int32_t;
enum class SparkEvent : int32_t;
struct AlterContext;
struct SkillData;

enum class SparkFlags : int32_t {
    HasActionDone, // the action can't be undone any more, so other inputs are accepted
    HasTriggeredAllEnd,
    HasAborted,
    Aborting,
    ShowLine,
    NeedHideOutline,
    NeedHideAvoidEf,
    ForbidEndTriggers,
    ApplyCross,
    ApplyAvoiding,
    EnableNodeTempTemporarily,
    SetInvisible,
    EnableGhostShadow,
    EnableFrozen,
};
BASE_ENUM(SparkFlags, HasActionDone, HasTriggeredAllEnd, HasAborted, Aborting, ShowLine, NeedHideOutline,
          NeedHideAvoidEf, ForbidEndTriggers, ApplyCross, ApplyAvoiding, EnableNodeTempTemporarily, SetInvisible,
          EnableGhostShadow, EnableFrozen)

// A trigger being executed, with its position in the timeline or the data of the event.
struct FiringTrigger {
    TriggerType type{};
    const std::string& param; // JSON (TriggerParam.h)
    int32_t frameIndex = -1;  // -1 for an event
    int32_t triggerIndex = -1;
    BattleCreature* targetCreature = nullptr;
    std::optional<FPVector3> targetPoint = {};
    bool bornAtTargetPos = false;
};

class Spark : public ISparkInfo {
public:
    Ref<BattleCreature> owner;
    Ref<ISparkDoll> doll;
    FP liveTime;                // seconds since the start
    WeakRef<Movement> movement; // the movement that the spark controls

    Spark();
    ~Spark() override;
    // Returns the client's doll, or an invisible one.
    static Ref<ISparkDoll> MakeDoll(const std::string& name, SparkType type);

    // The client's interface.
    ITransformInfo* MainBodyInfo() const final;
    ICreatureInfo* OwnerInfo() const final;
    int32_t GetOwnerID() const final;
    bool IsBuff() const override { return false; }
    bool GetEffectTransformInTargetSpace(const Point3DF& localPosition, float localAngle, FPVector3& position,
                                         FPQuaternion& rotation) const override;
    Point3DF GetEffectOffset(const Point3DF& localPosition) const final;
    float GetDisplayEffectDuration(float duration) const override { return duration; }
    float GetDisplayEffectScale(float scale) const override { return scale; }

    // Overridden by derived classes.
    virtual int32_t DataID() const = 0;
    virtual std::string DataString() const = 0;
    virtual FP TotalTime() const = 0;   // seconds; negative: unlimited
    virtual bool IsBasedOnTime() const; // frames follow its own clock, not the owner's animation
    virtual bool DestroySelfOnOwnerDied() const { return false; }
    virtual std::string BehaviorName() const { return {}; }                 // name of its behaviour tree
    virtual Maybe<const SkillData> GetSkillData() const { return nullptr; } // null except for skills and effects
    virtual bool CanCross(MoveCrossType) const { return false; }
    virtual FPVector3 GetRayStartPoint() const;
    virtual bool CanTransferToMove() const = 0; // returns true if the owner may move
    // Returns a number of its record including all alterations.
    virtual FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const = 0;
    virtual void SetMovement(bool resetStartPos, bool ignoreParentTransformation, bool inverseDir) = 0;

    void OnTick(FP deltaTime) override;
    void OnUninit() override;

    // Executes a trigger of a frame, called by animation events. Always returns false.
    bool HandleInstruction(int32_t frameIndex, int32_t triggerIndex);
    void HandleTrigger(const FiringTrigger& trigger);
    void HandleAllHitTriggers(BattleCreature* hitTarget, const std::optional<FPVector3>& hitPoint);
    void HandleAllBlockTriggers(BattleCreature* hitTarget, const std::optional<FPVector3>& hitPoint);
    void HandleAllBrokenShieldTriggers();
    bool CheckIsAllDown(); // ends a spark that follows an animation when all frames are done

    void Abort(int32_t byWhatSkill, bool executeAllUnTriggered);
    void DestroySelf(bool roomUnloading);
    void SetForbidEndTriggersAsTrue() { SetFlag(SparkFlags::ForbidEndTriggers, true); }

    bool HasFlag(SparkFlags flag) const { return (flags_ >> static_cast<int32_t>(flag) & 1) != 0; }
    void SetFlag(SparkFlags flag, bool value);
    void ApplyCross(); // lets the owner pass the obstacles that CanCross allows
    void AnnulCross();
    void ApplyAvoiding(); // hits miss the owner
    void AnnulAvoiding();
    void EnableNodeTempTemporarily(bool enable, std::string_view nodeName); // until the spark ends
    void RestartOwnersAI(); // unless a control buff still holds the owner

    // Replaces the movement of this type on the actor, and the spark's own movement.
    template <class T>
    T* Move(Actor* body, int32_t type) {
        EndMovements(body, type);
        T* const next = body->AddComponent<T>().Get();
        next->type = type;
        movement = next;
        return next;
    }
    bool HasMovement() const; // that hasn't ended
    void FlushMovement();     // of the owner

    FP GetScaledTime(int32_t frameIndex) const; // duration of a frame at the current animation speed
    FP GetScaledTime(FP span) const { return span / animRealSpeed_; }
    int32_t TickCount() const { return tickCount_; }

    Maybe<SparkArgument> Argument() const { return param_; }
    void SetTarget(BattleCreature* target, Rigidbody* targetRigidbody, const FPVector3& targetPos, bool updateForward);

    Maybe<SparkBehaviorTree> Tree() const { return behaviorTree_; }
    void SendBehaviorTreeEvent(SparkEvent event);
    bool IsBehaviorDown() const; // also true without a tree

protected:
    // Called by the Init of derived classes, right after the component was added to a new actor. It calls virtual
    // functions, so the derived class must have set its record.
    void Init(Ref<ISparkDoll> doll, const DisplayConfig* display, BattleCreature* owner, Ref<SparkArgument> param);
    virtual void OnAppearing();
    virtual void OnLeaving();
    virtual void OnHandleTrigger(const FiringTrigger&) {} // called before the common actions of all sparks
    virtual void OnAbort(int32_t /*byWhatSkill*/, bool /*executeAllUnTriggered*/) {}

    Transform* MainBody() const;
    void FollowOwner(); // creates a movement that follows the owner
    // Prepares a straight movement of the owner. Returns null if the owner can't be moved.
    Maybe<PhysicalLinearMovement> StartMovingOwner(int32_t type);
    Maybe<const FrameData> FrameAt(int32_t frameIndex) const; // of the timeline; null for an event
    // Changes a time of the timeline, only for this spark.
    void OverrideTime(int32_t frameIndex, int32_t triggerIndex, FP time);

private:
    void EndMovements(Actor* body, int32_t type);
    void StartOwnerAnimation();
    void ShowPreviewWeapons(bool show);
    FP AnimationSpeedScale() const;
    void FireDueMoments();
    void HandleTriggerInFrame(int32_t frameIndex, int32_t triggerIndex);
    void HandleOccasion(const SparkFrames::List& frames, BattleCreature* target, const std::optional<FPVector3>& point);
    void HandleAllEndTriggers();
    void HideUnusedWeapons();
    void OnOwnerDie(BattleCreature*);

    // The common trigger actions of all sparks (SparkTriggers.cpp).
    void DoBaseAction(const FiringTrigger& trigger);
    void MoveOwner(const FiringTrigger& trigger);
    void BeginAccumulation(const FiringTrigger& trigger);
    void EndAccumulation(const FiringTrigger& trigger);

    Ref<SparkArgument> param_;
    Maybe<SparkBehaviorTree> behaviorTree_;
    Maybe<const SparkFrames> frames_;
    std::vector<SparkFrames::Moment> moments_; // of its own clock
    FP nextMoment_;                            // lower limit for the times of the remaining moments
    int32_t executedFrameCount_ = 0;
    FP animRealSpeed_ = 1;            // speed of the owner's animation
    uint32_t flags_ = 0;              // SparkFlags
    uint32_t crossedBlocks_ = 0;      // bit set for each BlockType that the owner can cross
    WeakRef<Rigidbody> crossingBody_; // the body that crossedBlocks_ applies to
    int32_t tickCount_ = 0;
};

} // namespace battle
