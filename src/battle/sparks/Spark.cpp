/*
 * Runs a spark from its start on an owner to the reversal of its effects. Init stores owner, doll
 * and frames, then starts the animation and the shows. After that, triggers arrive by two paths:
 * OnTick fires the moments of sparks with their own clock, and HandleInstruction serves the
 * animation events; both meet in HandleTriggerInFrame. Frames that wait for a hit, a block, a
 * broken shield or the end go through HandleOccasion instead. Either way HandleTrigger does the
 * work. The flags record what was switched on, so that Abort, OnLeaving and OnUninit can take back
 * just that.
 */
#include "battle/sparks/Spark.h"

#include "battle/ai/RoguelikeSparkAgent.h"
#include "battle/ai/SparkBehaviorTree.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/DisplayConfig.h"
#include "battle/config/Points.h"
#include "battle/config/SkillData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/SyncComponent.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGuideShows.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/FollowTransform.h"
#include "battle/sparks/TriggerParam.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillSlot.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Animation.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/PhysicalLinearMovement.h"

#include <algorithm>

namespace battle {

namespace {

// The obstacles that the owner can pass while crossing.
constexpr struct {
    MoveCrossType cross;
    // Doubles as a bit number in crossedBlocks_, so the values used here must stay below 32.
    BlockType block;
} Crossings[] = {
    {MoveCrossType::Creature, BlockType::Creature},
    {MoveCrossType::Pit, BlockType::Pit},
    {MoveCrossType::Parapet, BlockType::Parapet},
    {MoveCrossType::Wall, BlockType::Wall},
};

// The attributes for the animation speed of a creature's own skills.
struct SpeedScale {
    SkillType type;
    SkillSlot slot;
    Attribute attribute;
};
// AnimationSpeedScale takes the first row with the skill's type; the slot selects the owner's
// property set and the attribute the number in it. A type without a row runs at scale 1.
constexpr SpeedScale SpeedScales[] = {
    {SkillType::Normal, SkillSlot::Attack, Attribute::AttackSpeedScale},
    {SkillType::Powerful, SkillSlot::Smash, Attribute::SmashSpeedScale},
    {SkillType::Ultimate, SkillSlot::Special, Attribute::SpecialSpeedScale},
    {SkillType::Roll, SkillSlot::Dodge, Attribute::DodgeSpeedScale},
};

// False as long as there is no CreatureSubSystem.
bool IsMyOwnPlayer(const BattleCreature* creature) {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    return creatures && creatures->MyOwnPlayer() == creature;
}

// Does nothing for other kinds of movement. Callers flush before they destroy the movement, so
// keep that order.
void Flush(Movement& movement) {
    if (auto* linear = dynamic_cast<PhysicalLinearMovement*>(&movement)) linear->Flush();
}

} // namespace

Spark::Spark() = default;
Spark::~Spark() = default;

Ref<ISparkDoll> Spark::MakeDoll(const std::string& name, SparkType type) {
    ISparkShows* const shows = Shows::GameShows()->SparkShows();
    const Ref<ISparkDoll> doll = shows->CreateDoll(name, type);
    // OnUninit uses the doll without a null check, so a name for which the client has no doll must
    // still yield an object.
    return doll ? doll : shows->CreateEmptyDoll();
}

// ------------------------------------------------------------------------------------------------ properties

Transform* Spark::MainBody() const {
    // An effect has a body of its own; for the other body types the spark acts from the owner's
    // position.
    return display->bodyType == BodyType::Effect ? transform : owner->transform;
}
ITransformInfo* Spark::MainBodyInfo() const {
    return MainBody();
}
ICreatureInfo* Spark::OwnerInfo() const {
    return owner;
}
int32_t Spark::GetOwnerID() const {
    return owner->ID;
}
bool Spark::IsBasedOnTime() const {
    return display->FrameBasedOnTime();
}
FPVector3 Spark::GetRayStartPoint() const {
    return MainBody()->Position();
}

bool Spark::GetEffectTransformInTargetSpace(const Point3DF&, float, FPVector3& position, FPQuaternion& rotation) const {
    // Both outputs get neutral values, so they are defined even though the result is false.
    position = FPVector3::Zero;
    rotation = FPQuaternion::Identity;
    return false;
}
// Only z passes through the scale. With an override that doubles it, {1, 0, 3} becomes {1, 0, 6};
// the base version changes nothing.
Point3DF Spark::GetEffectOffset(const Point3DF& localPosition) const {
    // A larger effect is also further away.
    return {localPosition.x, localPosition.y, GetDisplayEffectScale(localPosition.z)};
}

void Spark::SetFlag(SparkFlags flag, bool value) {
    // The enumerators are bit positions, not masks: HasAborted is 2, so its bit is 4, and clearing
    // it turns flags_ from 5 into 1.
    const uint32_t bit = 1u << static_cast<int32_t>(flag);
    flags_ = value ? flags_ | bit : flags_ & ~bit;
}

// ------------------------------------------------------------------------------------------------ start

void Spark::Init(Ref<ISparkDoll> doll, const DisplayConfig* display, BattleCreature* owner, Ref<SparkArgument> param) {
    // The parameters hide the members of the same name, hence this->. The members come first
    // because the steps below call virtual functions and helpers that read them.
    this->owner = owner;
    this->doll = std::move(doll);
    actor->AddComponent<SyncComponent>()->SetSyncTransform(this->doll);
    this->display = display;
    param_ = std::move(param);
    // OnUninit removes the same binding; the event would otherwise keep calling a spark that is
    // gone.
    owner->onDieEvent.Add(Bind<&Spark::OnOwnerDie>(this));

    const bool isEffect = display->bodyType == BodyType::Effect;
    if (isEffect) {
        this->doll->CreateEffect(this, display->attachmentEffect, GetDisplayEffectScale(display->EffectScale()));
        SetMovement(true, false, false);
    }
    frames_ = &SparkFrames::Of(GetSkillData(), *display);
    // A copy, because handled flags and overridden times belong to this spark alone, while frames_
    // merely points to its frames and needs them to outlive it.
    if (IsBasedOnTime()) moments_ = frames_->moments;
    if (std::string behavior = BehaviorName(); !behavior.empty()) {
        behaviorTree_ = actor->AddComponent<SparkBehaviorTree>();
        behaviorTree_->LoadBehavior(std::move(behavior), false);
    }
    if (!isEffect) {
        StartOwnerAnimation();
        ShowPreviewWeapons(true);
    }
    OnAppearing();
}

void Spark::StartOwnerAnimation() {
    // Outside the Fighting state, only a spark with skill data may animate the owner.
    if (display->chrAnimName.empty() || (!owner->IsState(CharacterState::Fighting) && !GetSkillData())) return;
    // A bool animation stays on until OnUninit switches it off and restarts the AI that is
    // disabled here. animRealSpeed_ keeps its 1 in this case.
    if (display->chrAnimIsBool) {
        owner->TransferAnim(display->chrAnimName, true);
        owner->EnableBehaviorTree(false);
        return;
    }
    // Set before the check for a dead owner, so GetScaledTime uses this speed even if no action is
    // played. An animSpeed of 1.5 with a scale of 2 gives 3, and a span of 6 seconds then takes 2.
    animRealSpeed_ = FP(display->animSpeed) * AnimationSpeedScale();
    if (owner->IsDead() && owner->externalCfg->DyingVoice == 0) return;
    owner->PlayAction(display->chrAnimName, animRealSpeed_, display->animTransitionTime);
}

FP Spark::AnimationSpeedScale() const {
    // Without skill data, as for buffs and displays, the owner's speed attributes have no
    // influence.
    const Maybe<const SkillData> skill = GetSkillData();
    if (!skill) return 1;
    const auto scale = std::ranges::find(SpeedScales, skill->type, &SpeedScale::type);
    return scale == std::end(SpeedScales) ? 1 : owner->AffectedProperty(scale->slot).Get(scale->attribute);
}

// Switches the nodes listed in previewWeapon, separated by '|', and only in the three preview
// modes. Init shows them and OnUninit hides them again.
void Spark::ShowPreviewWeapons(bool show) {
    const GameMode mode = GameEnvironment::Mode();
    if (mode != GameMode::RolePreview && mode != GameMode::SkillPreview && mode != GameMode::EffectPreview) return;
    std::string_view left = display->previewWeapon;
    while (!left.empty()) {
        // Without a separator, find returns npos, which min turns into the rest of the text. For
        // "a|b" the first turn takes "a" and removes 2 characters; the second takes "b" and
        // removes 1, which ends the loop.
        const size_t end = std::min(left.find('|'), left.size());
        owner->doll->EnableNode(left.substr(0, end), show);
        left.remove_prefix(std::min(end + 1, left.size()));
    }
}

void Spark::OnAppearing() {
    IComplexShows* const shows = Shows::GameShows()->ComplexShows();
    if (display->darkID != 0) shows->PlayDarkEffect(display->darkID);
    if (display->barrageID != 0) shows->PlayBarrage(display->barrageID);
    // The control switch concerns the local player's interface, so sparks of other creatures leave
    // it alone. Abort sends the opposite value, 0.
    if (!display->uiController.empty() && IsMyOwnPlayer(owner))
        Shows::GameShows()->GuideShows()->ExecuteSwitchControl(1, display->uiController, "");
    if (display->coverOutline != CoverOutlineColor::None) owner->doll->EnableCoverOutline(display->coverOutline);
}

// ------------------------------------------------------------------------------------------------ frames

void Spark::OnTick(FP deltaTime) {
    ISparkInfo::OnTick(deltaTime);
    // Counted before the return below, so ticks go on during a performance while liveTime stands
    // still.
    tickCount_++;
    if (GameEnvironment::Status() == GameStatus::Performance) return;
    if (display->bodyType == BodyType::CharacterSelf) transform->SetPosition(owner->transform->Position());
    liveTime += deltaTime;
    const bool isBasedOnTime = IsBasedOnTime();
    // Due triggers fire before the check for the end, so a long tick that passes both a moment and
    // the total time still executes the moment.
    if (isBasedOnTime && liveTime >= nextMoment_) FireDueMoments();
    const FP totalTime = TotalTime();
    // A negative total time never ends the spark here. Otherwise it ends once liveTime is greater,
    // not equal, and the behaviour tree has finished; an active tree prolongs it.
    if (totalTime < 0 || liveTime <= totalTime || !IsBehaviorDown()) return;
    // These sparks get their triggers from animation events, so the events are flushed while the
    // spark can still handle them.
    if (!isBasedOnTime) owner->animator->player.FlushEvent(liveTime);
    DestroySelf(false);
}

void Spark::FireDueMoments() {
    // Goes by position in the vector, not by time, so moments that fall due in the same tick fire
    // in the order of the list.
    for (size_t i = 0; i < moments_.size(); i++) {
        if (moments_[i].handled || liveTime < moments_[i].time) continue;
        HandleTriggerInFrame(moments_[i].frameIndex, moments_[i].triggerIndex);
        moments_[i].handled = true;
    }
    // Finds the next time worth a scan. With moments at 0.2, 0.5 and 1 and a liveTime of 0.6, two
    // have fired and this becomes 1. With none left it stays at the maximum and OnTick skips the
    // scan.
    nextMoment_ = FP::MaxValue;
    for (const SparkFrames::Moment& moment : moments_)
        if (!moment.handled) nextMoment_ = std::min(nextMoment_, moment.time);
}

void Spark::OverrideTime(int32_t frameIndex, int32_t triggerIndex, FP time) {
    for (SparkFrames::Moment& moment : moments_)
        if (moment.frameIndex == frameIndex && moment.triggerIndex == triggerIndex) moment.time = time;
    // Only ever lowered, which keeps it a lower limit. If a moment moves from 1 to 3, a scan at 1
    // may find nothing due and then raises the limit to 3. A moment already handled doesn't fire
    // again.
    nextMoment_ = std::min(nextMoment_, time);
}

bool Spark::HandleInstruction(int32_t frameIndex, int32_t triggerIndex) {
    HandleTriggerInFrame(frameIndex, triggerIndex);
    return false;
}

// If a frame has one time, its triggers are executed individually by index. If it has several times, there is one
// trigger for each, or a single one for all.
void Spark::HandleTriggerInFrame(int32_t frameIndex, int32_t triggerIndex) {
    if (const Maybe<const FrameData> found = FrameAt(frameIndex)) {
        const FrameData& frame = *found;
        const size_t times = frame.times.size();
        const size_t triggers = frame.triggers.size();
        // With times at 0.1, 0.3 and 0.5 and a single trigger there are 3 slots, and index 2
        // executes trigger 0 for the third time. Three times with two triggers match neither form,
        // so nothing is executed.
        const bool isRepeated = times > 1 && triggers == 1;
        const size_t slots = isRepeated ? times : triggers;
        // A negative index becomes a huge number here and fails the range check below.
        const auto slot = static_cast<size_t>(triggerIndex);
        if (slot < slots && (times == 1 || times == slots)) {
            const Trigger& trigger = frame.triggers[isRepeated ? 0 : slot];
            HandleTrigger({trigger.type, trigger.param, frameIndex, triggerIndex});
            // The last slot completes the frame, so the count relies on the triggers of a frame
            // arriving in order.
            if (slot == slots - 1) executedFrameCount_++;
        }
    }
    // May destroy the spark, so it has to stay the last step.
    CheckIsAllDown();
}

bool Spark::CheckIsAllDown() {
    const bool isDown = executedFrameCount_ >= static_cast<int32_t>(frames_->timeline.size());
    // A spark with its own clock or a positive total time is left to OnTick. Reaching the count
    // ends the others, and an empty timeline counts as done.
    if (!isDown || IsBasedOnTime() || TotalTime() > 0) return false;
    DestroySelf(false);
    return true;
}

void Spark::HandleTrigger(const FiringTrigger& trigger) {
    // The order matters to listeners: the derived class acts first, then the common actions run,
    // and onTrigger is raised when both are done.
    OnHandleTrigger(trigger);
    DoBaseAction(trigger);
    if (!param_) return;
    // Stays empty except for BeginOtherSkillInput, whose parameters are unpacked for the
    // listeners.
    Value record;
    if (trigger.type == TriggerType::BeginOtherSkillInput)
        record = TriggerParam::Unpack<TriggerParam::BeginOtherSkillInputCls>(trigger.param);
    param_->onTrigger.Raise(this, trigger.type, record);
}

void Spark::HandleOccasion(const SparkFrames::List& frames, BattleCreature* target,
                           const std::optional<FPVector3>& point) {
    // Executes the begin trigger of each frame and skips frames without one. The indices stay at
    // -1, and executedFrameCount_ isn't touched, since these frames are not part of the timeline's
    // progress.
    for (const FrameData* frame : frames)
        if (const Maybe<const Trigger> trigger = frame->BeginTrigger())
            HandleTrigger(
                {.type = trigger->type, .param = trigger->param, .targetCreature = target, .targetPoint = point});
}
void Spark::HandleAllHitTriggers(BattleCreature* hitTarget, const std::optional<FPVector3>& hitPoint) {
    HandleOccasion(frames_->hit, hitTarget, hitPoint);
}
void Spark::HandleAllBlockTriggers(BattleCreature* hitTarget, const std::optional<FPVector3>& hitPoint) {
    HandleOccasion(frames_->block, hitTarget, hitPoint);
}
void Spark::HandleAllBrokenShieldTriggers() {
    HandleOccasion(frames_->brokenShield, nullptr, {});
}
void Spark::HandleAllEndTriggers() {
    // OnUninit is the caller, and the flag keeps a repeated call from executing the end triggers
    // again.
    if (HasFlag(SparkFlags::HasTriggeredAllEnd)) return;
    HandleOccasion(frames_->end, nullptr, {});
    SetFlag(SparkFlags::HasTriggeredAllEnd, true);
}

Maybe<const FrameData> Spark::FrameAt(int32_t frameIndex) const {
    // The -1 of an event wraps to the largest size_t, so one comparison rejects both ends of the
    // range.
    const auto at = static_cast<size_t>(frameIndex);
    return at < frames_->timeline.size() ? frames_->timeline[at] : nullptr;
}
FP Spark::GetScaledTime(int32_t frameIndex) const {
    const Maybe<const FrameData> frame = FrameAt(frameIndex);
    // A frame from 1 to 2.5 seconds lasts 1 second at an animation speed of 1.5. An index outside
    // the timeline gives 0.
    return frame ? GetScaledTime(FP(frame->EndTime()) - FP(frame->BeginTime())) : 0;
}

// ------------------------------------------------------------------------------------------------ effects on the owner

void Spark::ApplyCross() {
    // A second call must not reset crossedBlocks_, or AnnulCross would lose track of what to undo.
    if (HasFlag(SparkFlags::ApplyCross)) return;
    SetFlag(SparkFlags::ApplyCross, true);
    crossedBlocks_ = 0;
    crossingBody_ = owner->humanBody->MainRigidbody().Get();
    for (const auto& [cross, block] : Crossings) {
        if (!CanCross(cross)) continue;
        crossedBlocks_ |= 1u << static_cast<uint32_t>(block);
        owner->humanBody->EnableCrossBlock(block);
    }
}
void Spark::AnnulCross() {
    if (!HasFlag(SparkFlags::ApplyCross)) return;
    SetFlag(SparkFlags::ApplyCross, false);
    // Only undo what was applied. A new body hasn't got these settings.
    if (crossingBody_ != owner->humanBody->MainRigidbody().Get()) return;
    // Goes by the recorded bits and doesn't ask CanCross again, because an override could answer
    // differently by now.
    for (const auto& [cross, block] : Crossings)
        if ((crossedBlocks_ >> static_cast<uint32_t>(block) & 1) != 0) owner->humanBody->DisableCrossBlock(block);
}

void Spark::ApplyAvoiding() {
    // Abort has already called AnnulAvoiding by the time later triggers run, and a second Abort
    // returns early. Evasion granted after that would stay on the owner.
    if (HasFlag(SparkFlags::Aborting)) return;
    SetFlag(SparkFlags::ApplyAvoiding, true);
    owner->AddAttribute(CreatureFlag::EvadingDamage);
}
void Spark::AnnulAvoiding() {
    // Removes the attribute only if this spark added it, so a stray call leaves the evasion of
    // others alone.
    if (!HasFlag(SparkFlags::ApplyAvoiding)) return;
    SetFlag(SparkFlags::ApplyAvoiding, false);
    owner->RemoveAttribute(CreatureFlag::EvadingDamage);
}

void Spark::RestartOwnersAI() {
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    // Without a BuffSubSystem nothing can hold the owner, so the AI restarts.
    if (!buffs || buffs->CanUseSkill(owner, SkillType::None)) owner->RestartAI();
}

void Spark::EnableNodeTempTemporarily(bool enable, std::string_view nodeName) {
    owner->doll->EnableNode(nodeName, enable);
    // Disabling a node doesn't clear the flag. Once something was enabled, OnUninit switches off
    // "_ALL_" instead of tracking names.
    if (enable) SetFlag(SparkFlags::EnableNodeTempTemporarily, true);
}

bool Spark::HasMovement() const {
    return movement && !movement->destroyed;
}

void Spark::EndMovements(Actor* body, int32_t type) {
    const auto isOfType = [type](const Movement* one) { return one->type == type; };
    const Maybe<Movement> before = body->GetComponentWhere<Movement>(isOfType);
    if (before && isOfType(before)) {
        Flush(*before);
        before->Destroy();
    }
    // The spark's own movement can be on another body or of another type, so it is ended
    // separately. It can also be the one just destroyed, which HasMovement checks.
    if (HasMovement()) movement->Destroy();
}

void Spark::FlushMovement() {
    // Searches the owner's actor, so this also ends a linear movement that another spark started.
    const Maybe<PhysicalLinearMovement> running = owner->actor->GetComponent<PhysicalLinearMovement>();
    if (!running) return;
    running->Flush();
    running->Destroy();
}

void Spark::FollowOwner() {
    // Uses the configured scale directly, without GetDisplayEffectScale: an EffectScale of 2 gives
    // (2, 2, 2).
    const FPVector3 scale = FPVector3::One * display->EffectScale();
    FollowTransform::Get(*actor)->Follow(owner->transform, {}, 0, scale, 0, 0, FollowLookDir::FollowRotation);
}

void Spark::SetTarget(BattleCreature* target, Rigidbody* targetRigidbody, const FPVector3& targetPos,
                      bool updateForward) {
    // A spark may be started without an argument. An existing one is changed in place, so whoever
    // shares it sees the new target.
    if (!param_) param_ = Make<SparkArgument>();
    param_->target = SparkTarget(target, targetRigidbody, targetPos);
    // The height difference is dropped, so the spark turns towards the target without tilting.
    if (updateForward) transform->SetForward(IgnoreY(targetPos - transform->Position()));
}

void Spark::SendBehaviorTreeEvent(SparkEvent event) {
    if (behaviorTree_) behaviorTree_->SendEvent(event);
}

bool Spark::IsBehaviorDown() const {
    if (!behaviorTree_) return true;
    const Maybe<RoguelikeSparkAgent> agent = behaviorTree_->SparkAgent();
    // A tree without an agent counts as finished; OnTick would otherwise wait for it forever.
    return !agent || !agent->IsActive();
}

void Spark::OnOwnerDie(BattleCreature*) {
    // By default a spark outlives its owner's death; derived classes opt in.
    if (DestroySelfOnOwnerDied()) DestroySelf(false);
}

// ------------------------------------------------------------------------------------------------ end

void Spark::Abort(int32_t byWhatSkill, bool executeAllUnTriggered) {
    if (HasFlag(SparkFlags::HasAborted)) return;
    // Set first, so that triggers executed during the abort can't apply avoiding again. HasAborted
    // follows at the very end.
    SetFlag(SparkFlags::Aborting, true);
    if (!display->uiController.empty() && IsMyOwnPlayer(owner))
        Shows::GameShows()->GuideShows()->ExecuteSwitchControl(0, display->uiController, "");
    AnnulAvoiding();
    HideUnusedWeapons();
    if (param_) param_->onAbort.Raise(this, byWhatSkill);
    if (HasMovement()) {
        // The movement is flushed before it is destroyed, and the weak reference is then cleared
        // so that nothing controls it any more.
        Flush(*movement.Get());
        movement->Destroy();
    }
    movement = nullptr;
    if (HasFlag(SparkFlags::NeedHideAvoidEf)) owner->doll->AbortHighLight(HighLightType::Avoid);
    OnAbort(byWhatSkill, executeAllUnTriggered);
    SetFlag(SparkFlags::HasAborted, true);
}

void Spark::HideUnusedWeapons() {
    // Starts at the first frame not yet completed: with 2 of 5 done, it looks at frames 2 to 4.
    // The triggers are passed without indices, so the progress doesn't change.
    for (size_t i = static_cast<size_t>(executedFrameCount_); i < frames_->timeline.size(); i++)
        for (const Trigger& trigger : frames_->timeline[i]->triggers)
            if (trigger.type == TriggerType::HideWeapon) HandleTrigger({trigger.type, trigger.param});
}

void Spark::DestroySelf(bool roomUnloading) {
    // Must precede the destruction, because OnUninit reads the flag to skip the end triggers and
    // passes it on to the doll.
    if (roomUnloading) SetForbidEndTriggersAsTrue();
    OnLeaving();
    actor->DestroyComponent(this);
    actor->DestroySelf();
    if (roomUnloading && GetSkillData()) doll->DestroySelf(true);
}

// Takes back the shows that OnAppearing started and the looks that triggers switched on. The flags
// limit this to what the spark itself enabled on the owner's doll.
void Spark::OnLeaving() {
    if (display->darkID != 0) Shows::GameShows()->ComplexShows()->StopDarkEffect();
    if (HasFlag(SparkFlags::EnableGhostShadow)) owner->doll->EnableGhostShadow(GhostShadowType::None, 0);
    if (HasFlag(SparkFlags::EnableFrozen)) owner->doll->EnableFrozen(false);
    if (display->coverOutline != CoverOutlineColor::None) owner->doll->EnableCoverOutline(CoverOutlineColor::None);
}

void Spark::OnUninit() {
    ISparkInfo::OnUninit();
    const bool isEffect = display->bodyType == BodyType::Effect;
    if (!isEffect) ShowPreviewWeapons(false);
    // Does nothing if the spark was aborted before. Otherwise it stops movement and avoiding ahead
    // of the end triggers.
    Abort(0, false);
    if (!HasFlag(SparkFlags::ForbidEndTriggers)) HandleAllEndTriggers();
    if (HasFlag(SparkFlags::EnableNodeTempTemporarily)) {
        SetFlag(SparkFlags::EnableNodeTempTemporarily, false);
        owner->doll->EnableNode("_ALL_", false);
    }
    if (param_) {
        // Raised after the end triggers, so listeners find their actions already done.
        param_->onActionComplete.Raise();
        param_->onDestroy.Raise(this);
    }
    owner->onDieEvent.Remove(Bind<&Spark::OnOwnerDie>(this));

    // Mirrors the bool animation of StartOwnerAnimation. A dead owner keeps its pose, and its AI
    // isn't restarted.
    if (!isEffect && display->chrAnimIsBool && !display->chrAnimName.empty() && !owner->IsDead()) {
        owner->TransferAnim(display->chrAnimName, false);
        RestartOwnersAI();
    }
    if (HasFlag(SparkFlags::ShowLine)) {
        // The ray belongs to the body that showed it: the effect's own doll or the owner's.
        if (isEffect)
            doll->HideWarningRay(false);
        else
            owner->doll->HideRay(false);
    }
    if (HasFlag(SparkFlags::NeedHideOutline)) owner->doll->EnableOutline(false);
    if (HasFlag(SparkFlags::SetInvisible)) {
        owner->doll->EnableRendering(true);
        owner->ShowWeapons(SkillSlot::Attack);
    }
    // The followers go while their doll still exists.
    if (isEffect) doll->DestroyFollowers();
    doll->DestroySelf(HasFlag(SparkFlags::ForbidEndTriggers));
}

} // namespace battle
