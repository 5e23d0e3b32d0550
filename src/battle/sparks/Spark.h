// Every timed effect of a battle: a skill, an effect that a skill launched, a buff, a display. A spark is the component
// of an actor of its own, and belongs to one creature.
//
// It runs through frames, each with moments and the triggers that act then: on its own clock, or as the animation of
// its owner says. Some frames wait for an occasion instead: the end, a hit, a block, a broken shield. Whatever a spark
// has switched on it switches off at its end.
//
//   spark->Abort(skillID, false);    what it does ends, and the spark stays
//   spark->DestroySelf(false);       the spark ends
//
// Kinds of sparks say with the virtual operations what is special about them.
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
    HasActionDone, // what it does can't be taken back: other input is welcome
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

// A trigger that acts: where it stands in the timeline, or what the occasion was about.
struct FiringTrigger {
    TriggerType type{};
    const std::string& param; // JSON (TriggerParam.h)
    int32_t frameIndex = -1;  // -1 for an occasion
    int32_t triggerIndex = -1;
    BattleCreature* targetCreature = nullptr;
    std::optional<FPVector3> targetPoint = {};
    bool bornAtTargetPos = false;
};

class Spark : public ISparkInfo {
public:
    Ref<BattleCreature> owner;
    Ref<ISparkDoll> doll;
    FP liveTime;                // seconds since it began
    WeakRef<Movement> movement; // the one that it drives

    Spark();
    ~Spark() override;
    // The client's, or else one that shows nothing.
    static Ref<ISparkDoll> MakeDoll(const std::string& name, SparkType type);

    // What the client may ask.
    ITransformInfo* MainBodyInfo() const final;
    ICreatureInfo* OwnerInfo() const final;
    int32_t GetOwnerID() const final;
    bool IsBuff() const override { return false; }
    bool GetEffectTransformInTargetSpace(const Point3DF& localPosition, float localAngle, FPVector3& position,
                                         FPQuaternion& rotation) const override;
    Point3DF GetEffectOffset(const Point3DF& localPosition) const final;
    float GetDisplayEffectDuration(float duration) const override { return duration; }
    float GetDisplayEffectScale(float scale) const override { return scale; }

    // What a kind says of itself.
    virtual int32_t DataID() const = 0;
    virtual std::string DataString() const = 0;
    virtual FP TotalTime() const = 0;   // seconds; below 0 without limit
    virtual bool IsBasedOnTime() const; // its frames follow its own clock, not the owner's animation
    virtual bool DestroySelfOnOwnerDied() const { return false; }
    virtual std::string BehaviorName() const { return {}; }                 // of its behaviour tree
    virtual Maybe<const SkillData> GetSkillData() const { return nullptr; } // only skills and effects have it
    virtual bool CanCross(MoveCrossType) const { return false; }
    virtual FPVector3 GetRayStartPoint() const;
    virtual bool CanTransferToMove() const = 0; // whether its owner may walk
    // A number of its record with all that corrects it.
    virtual FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const = 0;
    virtual void SetMovement(bool resetStartPos, bool ignoreParentTransformation, bool inverseDir) = 0;

    void OnTick(FP deltaTime) override;
    void OnUninit() override;

    // Runs a moment of a frame, as an animation asks for it. Always false.
    bool HandleInstruction(int32_t frameIndex, int32_t triggerIndex);
    void HandleTrigger(const FiringTrigger& trigger);
    void HandleAllHitTriggers(BattleCreature* hitTarget, const std::optional<FPVector3>& hitPoint);
    void HandleAllBlockTriggers(BattleCreature* hitTarget, const std::optional<FPVector3>& hitPoint);
    void HandleAllBrokenShieldTriggers();
    bool CheckIsAllDown(); // ends one that follows an animation when its frames are through

    void Abort(int32_t byWhatSkill, bool executeAllUnTriggered);
    void DestroySelf(bool roomUnloading);
    void SetForbidEndTriggersAsTrue() { SetFlag(SparkFlags::ForbidEndTriggers, true); }

    bool HasFlag(SparkFlags flag) const { return (flags_ >> static_cast<int32_t>(flag) & 1) != 0; }
    void SetFlag(SparkFlags flag, bool value);
    void ApplyCross(); // the owner passes the obstacles that CanCross names
    void AnnulCross();
    void ApplyAvoiding(); // hits miss the owner
    void AnnulAvoiding();
    void EnableNodeTempTemporarily(bool enable, std::string_view nodeName); // until the spark ends

    // Takes the place of the movement of that type on the actor, and of the spark's own.
    template <class T>
    T* Move(Actor* body, int32_t type) {
        EndMovements(body, type);
        T* const next = body->AddComponent<T>().Get();
        next->type = type;
        movement = next;
        return next;
    }
    bool HasMovement() const; // that hasn't been ended
    void FlushMovement();     // the owner's

    FP GetScaledTime(int32_t frameIndex) const; // how long a frame lasts, as fast as the animation runs
    FP GetScaledTime(FP span) const { return span / animRealSpeed_; }
    int32_t TickCount() const { return tickCount_; }

    Maybe<SparkArgument> Argument() const { return param_; }
    void SetTarget(BattleCreature* target, Rigidbody* targetRigidbody, const FPVector3& targetPos, bool updateForward);

    Maybe<SparkBehaviorTree> Tree() const { return behaviorTree_; }
    void SendBehaviorTreeEvent(SparkEvent event);
    bool IsBehaviorDown() const; // also without a tree

protected:
    // For the Init of the kinds, right after the component was added to a fresh actor. It asks the kind what it is: the
    // kind's own record has to be there.
    void Init(Ref<ISparkDoll> doll, const DisplayConfig* display, BattleCreature* owner, Ref<SparkArgument> param);
    virtual void OnAppearing();
    virtual void OnLeaving();
    virtual void OnHandleTrigger(const FiringTrigger&) {} // before what all sparks do
    virtual void OnAbort(int32_t /*byWhatSkill*/, bool /*executeAllUnTriggered*/) {}

    Transform* MainBody() const;
    void FollowOwner(); // a movement for those who stay with it
    // A straight run for the owner, still to be started; none for one that nothing moves.
    Maybe<PhysicalLinearMovement> StartMovingOwner(int32_t type);
    Maybe<const FrameData> FrameAt(int32_t frameIndex) const; // of the timeline; none for an occasion
    // Moves a moment of the timeline for this spark alone.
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

    // What every spark does at a trigger (SparkTriggers.cpp).
    void DoBaseAction(const FiringTrigger& trigger);
    void MoveOwner(const FiringTrigger& trigger);
    void BeginAccumulation(const FiringTrigger& trigger);
    void EndAccumulation(const FiringTrigger& trigger);

    Ref<SparkArgument> param_;
    Maybe<SparkBehaviorTree> behaviorTree_;
    Maybe<const SparkFrames> frames_;
    std::vector<SparkFrames::Moment> moments_; // of its own clock
    FP nextMoment_;                            // none of those left is earlier
    int32_t executedFrameCount_ = 0;
    FP animRealSpeed_ = 1;            // of the owner's animation
    uint32_t flags_ = 0;              // SparkFlags
    uint32_t crossedBlocks_ = 0;      // a bit for each BlockType that the owner passes
    WeakRef<Rigidbody> crossingBody_; // with this body
    int32_t tickCount_ = 0;
};

} // namespace battle
