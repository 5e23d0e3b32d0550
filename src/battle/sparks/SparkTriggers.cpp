// The common trigger actions of all sparks.
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AlterContext.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillTransformUtility.h"
#include "battle/sparks/Spark.h"
#include "battle/sparks/TriggerParam.h"
#include "config/enums/FieldType.h"
#include "config/enums/SkillSlot.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/PhysicalLinearMovement.h"
#include "engine/shell/Settings.h"

namespace battle {

using namespace TriggerParam;

namespace {

// A rotation around the vertical axis.
FPQuaternion Turn(float degrees) {
    return FPQuaternion::Euler(0, degrees, 0);
}
// The owner stays in place in the two preview modes. Both the begin and the end of moving check
// this, so avoidance isn't annulled there without having been applied.
bool IsMovingShown() {
    const GameMode mode = GameEnvironment::Mode();
    return mode != GameMode::SkillPreview && mode != GameMode::EffectPreview;
}

} // namespace

// Runs one trigger. The type decides into which parameter struct the text is unpacked, so each
// case must use the struct of its own type. Types without a case do nothing here.
void Spark::DoBaseAction(const FiringTrigger& trigger) {
    const std::string& param = trigger.param;
    // A function rather than a value, so the shows are only looked up by the cases that use them.
    const auto shows = [] { return Shows::GameShows()->ComplexShows(); };
    switch (trigger.type) {
    case TriggerType::PlayEffect: doll->CreateSubEffect(this, Unpack<PlayEffectCls>(param)); break;
    // Both types mark the action as done; EndOtherSkillInput takes the mark back.
    case TriggerType::EndStiff:
    case TriggerType::BeginOtherSkillInput: SetFlag(SparkFlags::HasActionDone, true); break;
    case TriggerType::EndOtherSkillInput: SetFlag(SparkFlags::HasActionDone, false); break;
    case TriggerType::RotateOwenr:
        // The turn is added to the current rotation: two triggers with an angle of 90 turn the
        // owner by 180 degrees.
        owner->transform->SetRotation(Turn(Unpack<RotateOwenrCls>(param).angle) * owner->transform->Rotation());
        break;
    case TriggerType::ShowWeapon: owner->doll->EnableNode(Unpack<ShowWeaponCls>(param).weapon, true); break;
    case TriggerType::HideWeapon: owner->doll->EnableNode(Unpack<HideWeaponCls>(param).weapon, false); break;
    case TriggerType::BeginMoving:
        if (IsMovingShown()) MoveOwner(trigger);
        break;
    // Only ends the avoidance. The movement itself got its duration from MoveOwner when it
    // started.
    case TriggerType::EndMoving:
        if (IsMovingShown()) AnnulAvoiding();
        break;
    case TriggerType::PlaySound:
        shows()->PlaySoundAt(MainBody()->Position(), Unpack<PlaySoundCls>(param).name, false, -1,
                             Settings::Instance().SkillSoundPitchRange);
        break;
    case TriggerType::BeginAccumulation: BeginAccumulation(trigger); break;
    case TriggerType::EndAccumulation: EndAccumulation(trigger); break;
    case TriggerType::Shake: shows()->CameraShake(Unpack<ShakeCls>(param).shakeID); break;
    case TriggerType::Node: {
        const NodeCls& node = Unpack<NodeCls>(param);
        if (node.playType == NodePlay::PlayAnim)
            owner->doll->PlayNodeAnim(node.nodeName, node.animName);
        else if (node.playType == NodePlay::Show || node.playType == NodePlay::Hide)
            owner->doll->EnableNode(node.nodeName, node.playType == NodePlay::Show);
        break;
    }
    case TriggerType::BulletTime:
        shows()->BulletTime(Unpack<BulletTimeCls>(param).id, BulletTimePriority::DONT_CARE);
        break;
    default: break; // only for skills
    }
}

// Returns null if the owner's actor has no dynamic body; callers must handle that.
Maybe<PhysicalLinearMovement> Spark::StartMovingOwner(int32_t type) {
    if (!owner->actor->GetComponent<DynamicRigidbody>()) return nullptr;
    return Move<PhysicalLinearMovement>(owner->actor, type);
}

// Moves the owner for the duration of the trigger's frame. It first works out the distance, then
// the destination from the locked target or the owner's facing, and then starts the movement with
// its collision mode and avoidance.
void Spark::MoveOwner(const FiringTrigger& trigger) {
    // The movement lasts as long as its frame; events have no duration.
    const Maybe<const FrameData> frame = FrameAt(trigger.frameIndex);
    if (!frame) return;
    const BeginMovingCls& param = Unpack<BeginMovingCls>(trigger.param);
    const Maybe<PhysicalLinearMovement> run = StartMovingOwner(0);
    if (!run) { // static bodies can't move
        // Avoidance and the stand timer don't depend on the movement, so they also apply to an
        // owner that stays in place.
        if (param.avoid) ApplyAvoiding();
        owner->ResetStandTimer();
        return;
    }

    const auto corrected = [this](FP distance) {
        return ComputeAdditiveValue(distance, FieldType::S_N_MoveDistance, {});
    };
    // A copy, because the frame belongs to a record shared by all sparks that use it, and the loop
    // below overwrites the distances.
    std::vector<MovingData> steps = frame->moving; // never with lockTarget
    FP distance;
    // Stores each corrected distance in its step and also adds it to the total. If the correction
    // changes nothing, steps of 1 and 2 give 3.
    for (MovingData& step : steps) distance += step.distance = corrected(step.distance);

    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    const FPVector3& start = owner->transform->Position();
    FPVector3 destination = start;
    FPVector3 target;
    // If buffs forbid moving, the destination remains the start, but the movement is still started
    // and the avoidance and stand timer below still apply.
    if (buffs->CanMove(owner)) {
        // If no target point is found, the owner moves by its facing instead, as without
        // lockTarget.
        if (param.lockTarget && SkillTransformUtility::TargetPoint(param_, GetSkillData(), MainBody(), target, false)) {
            target = IgnoreY(target);
            // The distance counts from the target along the line of approach, and isn't corrected.
            // On flat ground with the start at 0 and the target at 5, a distance of -1 ends at 4,
            // in front of the target, and 1 ends at 6, behind it.
            destination = target + (target - start).Normalized() * FP(param.distance);
        } else {
            // The steps take precedence: the parameter's distance is only used without them.
            if (steps.empty()) distance = corrected(param.distance);
            // The angle is relative to the owner's facing, so 180 with a distance of 3 leads 3
            // units backwards.
            destination = start + Turn(param.angle) * owner->transform->Forward() * distance;
        }
    }

    // The steps are moved away here, so their total must have been taken before.
    run->SetMovingData(std::move(steps));
    run->Go(IgnoreY(destination), {0, animRealSpeed_, GetScaledTime(trigger.frameIndex)}, nullptr,
            {param.bounce ? 1 : 0, 0, 0});
    // The movement can also switch the avoidance on and off by itself while it runs.
    run->onApplyAvoid.Add(Bind<&Spark::ApplyAvoiding>(this));
    run->onAnnulAvoid.Add(Bind<&Spark::AnnulAvoiding>(this));
    // Either the parameter or a buff is enough to pass through others; otherwise they are pushed.
    run->CollisionSolution = param.penetrate || buffs->HasCollisionIgnore(owner) ? ActorCollisionSolution::Penetrate
                                                                                 : ActorCollisionSolution::Push;
    if (param.avoid) ApplyAvoiding();
    owner->ResetStandTimer();
}

// Switches on one visual state of the owner and sets a flag for those that EndAccumulation has to
// undo. `param` is only used by the ghost shadows.
void Spark::BeginAccumulation(const FiringTrigger& trigger) {
    const auto& [type, param] = Unpack<BeginAccumulationCls>(trigger.param);
    ICharacterDoll& body = *owner->doll;
    switch (type) {
    // Gets its duration up front and sets no flag, so the end trigger has nothing to do for it.
    case AccumulationType::Sparkle: body.HighLight(HighLightType::Accumulate, GetScaledTime(trigger.frameIndex)); break;
    case AccumulationType::Line:
        // An effect shows the ray on its own doll, other sparks on the owner's. EndAccumulation
        // makes the same distinction and must match.
        if (display->bodyType == BodyType::Effect)
            doll->ShowWarningRay(owner->group);
        else
            body.ShowRay();
        SetFlag(SparkFlags::ShowLine, true);
        break;
    case AccumulationType::Outline:
        // Must be read before the outline is enabled. If it was already showing, the flag is false
        // and the end trigger leaves it on.
        SetFlag(SparkFlags::NeedHideOutline, !body.IsOutlineShowing());
        body.EnableOutline(true);
        break;
    case AccumulationType::Avoid:
        // Also has a duration, but the flag is needed because the end trigger can abort it early.
        body.HighLight(HighLightType::Avoid, GetScaledTime(trigger.frameIndex));
        SetFlag(SparkFlags::NeedHideAvoidEf, true);
        break;
    case AccumulationType::Invisibility:
        SetFlag(SparkFlags::SetInvisible, true);
        body.EnableRendering(false);
        owner->HideWeapons(SkillSlot::Attack);
        break;
    case AccumulationType::TimeGhostShadow:
    case AccumulationType::DistanceGhostShadow:
        // Leaves before the flag is set, so the end trigger doesn't switch off a ghost shadow that
        // this spark never started.
        if (!owner->externalCfg->SkillGhostShadow) break;
        body.EnableGhostShadow(
            type == AccumulationType::TimeGhostShadow ? GhostShadowType::Time : GhostShadowType::Distance, param);
        SetFlag(SparkFlags::EnableGhostShadow, true);
        break;
    case AccumulationType::Frozen:
        body.EnableFrozen(true);
        SetFlag(SparkFlags::EnableFrozen, true);
        break;
    }
}

// Undoes the state named by the trigger. Line, Avoid and Invisibility are undone whenever it
// fires; the outline, ghost shadow and frozen states only if this spark's flag is set.
void Spark::EndAccumulation(const FiringTrigger& trigger) {
    ICharacterDoll& body = *owner->doll;
    // Reads and clears a flag in one step, so that a repeated end trigger has no effect.
    const auto take = [this](SparkFlags flag) {
        const bool wasSet = HasFlag(flag);
        SetFlag(flag, false);
        return wasSet;
    };
    switch (Unpack<EndAccumulationCls>(trigger.param).type) {
    case AccumulationType::Sparkle: break;
    case AccumulationType::Line:
        if (display->bodyType == BodyType::Effect)
            doll->HideWarningRay(true);
        else
            body.HideRay(true);
        SetFlag(SparkFlags::ShowLine, false);
        break;
    case AccumulationType::Outline:
        if (HasFlag(SparkFlags::NeedHideOutline)) body.EnableOutline(false);
        break;
    case AccumulationType::Avoid:
        SetFlag(SparkFlags::NeedHideAvoidEf, false);
        body.AbortHighLight(HighLightType::Avoid);
        break;
    case AccumulationType::Invisibility:
        SetFlag(SparkFlags::SetInvisible, false);
        body.EnableRendering(true);
        owner->ShowWeapons(SkillSlot::Attack);
        break;
    // Both kinds share one flag and are switched off the same way, so an end trigger of either
    // kind ends the other too.
    case AccumulationType::TimeGhostShadow:
    case AccumulationType::DistanceGhostShadow:
        if (take(SparkFlags::EnableGhostShadow)) body.EnableGhostShadow(GhostShadowType::None, 0);
        break;
    case AccumulationType::Frozen:
        if (take(SparkFlags::EnableFrozen)) body.EnableFrozen(false);
        break;
    }
}

} // namespace battle
