// The skill-specific triggers of frames: hit windows, buffs for the owner, and launching other skills.
#include "base/Logger.h"
#include "battle/combat/AlterContext.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDetection.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/skills/SkillTransformUtility.h"
#include "battle/sparks/TriggerParam.h"
#include "config/enums/FieldType.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/shell/GameTime.h"

namespace battle {

using namespace TriggerParam;

namespace {

// Launched skills start in the same frame. The limit ends the recursion of records that launch themselves.
constexpr int32_t MostInARow = 16;

} // namespace

// Runs the triggers that need a skill. BeginDamageDetection and EndDamageDetection are matched by
// the frame they belong to, BeginMoving and EndMoving by ApplyCross and AnnulCross.
void Skill::OnHandleTrigger(const FiringTrigger& trigger) {
    const std::string& param = trigger.param;
    switch (trigger.type) {
    case TriggerType::BeginDamageDetection: BeginDetection(trigger); break;
    case TriggerType::EndDamageDetection:
        if (const Maybe<const FrameData> frame = FrameAt(trigger.frameIndex)) collection_->EndDamageDetection(frame);
        break;
    case TriggerType::Skill: LaunchByTrigger(trigger); break;
    case TriggerType::BeginMoving: ApplyCross(); break;
    case TriggerType::EndMoving:
        // Must come before AnnulCross, while the state from BeginMoving still applies.
        FlushMovement();
        AnnulCross();
        break;
    case TriggerType::BuffSelf: {
        const BuffSelfCls& buff = Unpack<BuffSelfCls>(param);
        // Noted once per trigger, whatever the count below turns out to be.
        if (buff.removeWithSkill) waitingRemoveBuffID_.push_back(buff.id);
        // Alterations can change the count. Each buff gets its own message, so 2 sends two, and
        // zero or less sends none.
        const int32_t count = ComputeAdditiveValue(buff.count, FieldType::S_N_SelfBuffCount, {.id = buff.id}).ToInt();
        for (int32_t i = 0; i < count; i++)
            GameSystemManager::SendMessage(GameEventDef::CreateBuff, owner, owner, this, buff.id, buff.duration);
        break;
    }
    case TriggerType::RemoveBuffSelf: {
        const RemoveBuffSelfCls& buff = Unpack<RemoveBuffSelfCls>(param);
        const FP count = ComputeAdditiveValue(buff.count, FieldType::S_N_RemoveSelfBuffCount, {.id = buff.id});
        // One message carries the whole count. An alteration can push it below zero, for example 1
        // - 2 = -1, which is sent as 0.
        GameSystemManager::SendMessage(GameEventDef::RemoveBuff, owner, buff.id, Max(0, count).ToInt(), false);
        break;
    }
    default: break; // handled by Spark
    }
}

void Skill::BeginDetection(const FiringTrigger& trigger) {
    const Maybe<const FrameData> frame = FrameAt(trigger.frameIndex);
    if (!frame) return; // events have no duration, so they can't open a window
    collection_->BeginDamageDetection(frame, Unpack<BeginDamageDetectionCls>(trigger.param),
                                      GetScaledTime(trigger.frameIndex));
    // Only the other skills have their windows stretched by effect duration. The window above was
    // opened with the scaled time from before this override.
    if (IsMoves()) return;
    const FP end = frame->EndTime();
    const FP stretched = data->ComputeEffectDuration(end);
    if (stretched != end) OverrideTime(trigger.frameIndex, 1, stretched);
}

// Rolls the odds of a launch and builds its argument from the trigger's record. Summons branch off
// after the roll, so the odds apply to them too, but without alterations.
void Skill::LaunchByTrigger(const FiringTrigger& trigger) {
    const GameMode mode = GameEnvironment::Mode();
    // Previews leave before the roll, so they draw no random number here.
    if (mode == GameMode::SkillPreview || mode == GameMode::EffectPreview) return;
    const SkillCls& param = Unpack<SkillCls>(trigger.param);
    const bool isEffect = param.groupType == SubEffectType::Effect;
    FP odds = param.odds;
    if (param.groupType != SubEffectType::Summon)
        odds = ComputeAdditiveValue(odds, isEffect ? FieldType::S_N_SubEffectOdds : FieldType::S_N_SubSkillOdds,
                                    {.id = param.id});
    if (!RandomExtensions::NormalizedRandom(odds, {owner->PlayerIndex(), RandomSourceType::Skill, DataCombineID()}))
        return;
    if (param.groupType == SubEffectType::Summon) return Summon(param, trigger.triggerIndex);

    // Starts with a copy of this skill's target. A creature from the trigger replaces it
    // completely, while a point from the trigger only replaces the position and keeps the
    // creature.
    SparkTarget target = Launch().target;
    if (trigger.targetCreature) {
        const Maybe<Rigidbody> part = trigger.targetCreature->humanBody->GetPartWithIndex(0);
        target = SparkTarget(trigger.targetCreature, part, part->transform->Position());
    }
    if (trigger.targetPoint) target.position = trigger.targetPoint;
    // The angle is looked up by trigger index, so several triggers can launch in different
    // directions.
    const FP angle = param.GetAngleOffset(trigger.triggerIndex);
    SubSkill(param.id, isEffect ? SkillGroupType::Effect : SkillGroupType::Skill,
             {.startOffset = param.startOffset.ToVector(),
              .endOffset = param.endOffset.ToVector(),
              .angleOffset =
                  isEffect ? ComputeAdditiveValue(angle, FieldType::S_N_SubEffectAngleOffset, {.id = param.id}) : angle,
              .target = target,
              .startOffsetAddition = {param.startOffsetAdditionInner, param.startOffsetAddition},
              .endOffsetAddition = {param.endOffsetAdditionInner, param.endOffsetAddition},
              .bornAtTargetPos = trigger.bornAtTargetPos || param.bornAtTargetPos,
              .absoluteAngleOffset = param.absoluteAngleOffset,
              .insideBorder = param.insideBorder,
              .destroyWhenParentGone = param.destroyWhenParentGone});
}

// Launches a skill or effect as a child of this one. The child gets a new argument without the
// stored random offsets, so it draws its own.
void Skill::SubSkill(int32_t skillID, SkillGroupType groupType, const SubSkillArgument& argument) {
    if (skillID == 0 || abortedBySpecialSkill_) return;
    // Only launches in the frame of birth are limited: a skill with 16 ancestors from that frame
    // can't launch in it, but can in later ones.
    if (ancestorsOfItsFrame_ >= MostInARow && bornInFrame_ == GameTime::FrameCount()) {
        GAME_ERROR("Skill {0} and those before it launch each other without end.", DataID());
        return;
    }
    const Ref<SkillArgument> launch = Make<SkillArgument>();
    launch->skillParentData = this;
    // The child's offsets are relative to this body. ForgetParent clears the pose together with
    // the parent.
    launch->parentPose = MainBody();
    launch->startOffset = argument.startOffset;
    launch->endOffset = argument.endOffset;
    launch->angleOffset = argument.angleOffset;
    launch->startOffsetAddition = argument.startOffsetAddition;
    launch->endOffsetAddition = argument.endOffsetAddition;
    launch->damageFactorMultiple = argument.damageFactorMultiple;
    launch->bornAtTargetPos = argument.bornAtTargetPos;
    launch->overrideTraceByLinear = argument.overrideTraceByLinear;
    launch->absoluteAngleOffset = argument.absoluteAngleOffset;
    launch->insideBorder = argument.insideBorder;
    launch->destroyWhenParentGone = argument.destroyWhenParentGone;

    launch->target = argument.target;
    FPVector3 own;
    // Runs even if the position is already known, and can draw and store this skill's own end
    // scatter. Moving it into the branch would change when that random number is drawn.
    const bool hasOwn = SkillTransformUtility::TargetPoint(Argument(), data->rawData, MainBody(), own, false);
    // A target without a position gets this skill's target point, scatter included, or else the
    // creature's current position. TargetPoint needs a position, so without either the child has
    // no target point.
    if (!launch->target.position) {
        if (hasOwn)
            launch->target.position = own;
        else if (launch->target.creature)
            launch->target.position = launch->target.creature->transform->Position();
    }
    // The child inherits this skill's corrections and alterations, except one: with alterations 5
    // and 8 and an AlterID of 5, it only gets 8.
    launch->extendedCorrections = corrections;
    launch->extendedAlters = data->GetAlters();
    // The alteration from the record only applies to this skill.
    if (const int32_t alterID = data->AlterID(); alterID != 0)
        if (const auto own = std::ranges::find(launch->extendedAlters, alterID); own != launch->extendedAlters.end())
            launch->extendedAlters.erase(own);

    // Allows the new skill, or its replacement, to interrupt the owner's current ones, including this one.
    if (groupType == SkillGroupType::Skill) lastSubSkillID_ = owner->GetRealSkillID(groupType, skillID);
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    // On success lastUsedSkill is the new one. Read it at once, since the next launch replaces it.
    if (!skills->UseSkill(skillID, groupType, owner, launch)) return;
    if (groupType == SkillGroupType::Effect) {
        // Any number of effects is tracked, for AbortAllSubEffects, but only the latest skill.
        subEffects_.emplace_back(skills->lastUsedSkill);
        return;
    }
    subSkill_ = skills->lastUsedSkill;
    // Taken from the launched skill, since a replacement can have another ID than the one
    // requested.
    subSkillID_ = skills->lastUsedSkill->DataID();
}

void Skill::AbortAllSubEffects() {
    // The list is emptied before the loop, so a change to it during DestroySelf can't disturb the
    // iteration. Effects that may outlive this skill continue but are no longer tracked.
    for (const WeakRef<Skill>& effect : std::exchange(subEffects_, {})) {
        const Ref<Skill> one = effect.Lock();
        if (one && !one->destroyed && one->Launch().destroyWhenParentGone) one->DestroySelf(false);
    }
}

void Skill::ForgetParent() {
    SkillArgument& launch = Launch();
    // The pose is only cleared together with a parent, because it is the parent's body. A second
    // call changes nothing, and offsets then use the main body passed by the caller.
    if (std::exchange(launch.skillParentData, nullptr)) launch.parentPose = nullptr;
}

void Skill::Summon(const SkillCls& param, int32_t triggerIndex) {
    if (GameEnvironment::Mode() != GameMode::Game) return;
    // Outside a battle, only players can summon.
    if (GameEnvironment::Status() != GameStatus::Battle && !owner->AsPlayer()) return;
    // An ID of 0 stands for the owner's own role. The role is only needed here for its existence
    // and its radius; SummonCreatureToken gets the ID unchanged, 0 included.
    const Maybe<const RoleDefine> role = param.id == 0 ? owner->externalCfg : ConfigData().GetRoleByID(param.id);
    if (!role) return;

    const FPVector3 scatter =
        SkillTransformUtility::ComputeRandomOffset({owner->PlayerIndex(), RandomSourceType::Skill, DataCombineID()},
                                                   {param.startOffsetAdditionInner, param.startOffsetAddition});
    const SparkTarget& target = Launch().target;
    FPVector3 position;
    // At a target, the offset is along the world's axes; otherwise it turns with the body.
    if (param.bornAtTargetPos && target.IsAvailable())
        position = (target.position ? *target.position : target.rigidbody->transform->Position()) +
                   param.startOffset.ToVector();
    else
        position = MainBody()->TransformPoint(param.startOffset.ToVector());
    FPVector2 ground;
    const FP radius = role->Collider.empty() ? 0 : role->Collider[0].R;
    // The scatter isn't checked against the border. Instead, the nearest point with room for the
    // radius is searched on the layers of the stand type, and without one nothing is summoned.
    if (!NavigationGraph::Instance().FindNearestPoint(XZToVector2(position + scatter), radius,
                                                      GameUtils::GetNavLayerMask(param.standType), ground))
        return;

    const FPQuaternion turn = FPQuaternion::Euler(0, param.GetAngleOffset(triggerIndex), 0);
    const SkillType rootType = rootSkill_->Type();
    // The reason depends on the skill at the root of the chain, so an effect launched by an
    // Ultimate skill still summons with Special.
    const SpawnReason reason = rootType == SkillType::Powerful   ? SpawnReason::Smash
                               : rootType == SkillType::Ultimate ? SpawnReason::Special
                                                                 : SpawnReason::Normal;
    // With a body facing 90 degrees and an angle of 30, the creature faces 120 degrees, or 30 if
    // the angle is absolute.
    owner->SummonCreatureToken(param.id, reason, ToVector3XZ(ground),
                               param.absoluteAngleOffset ? turn : MainBody()->Rotation() * turn, param.notExtendProp);
}

} // namespace battle
