/*
 * Runs one skill or effect from creation to removal. Init links it to the chain of skills that led
 * to it, builds its data, sets up collision detection and takes over the owner's weapons, auto
 * attack and behaviour tree. OnTick raises triggers and turns the owner towards the target.
 * OnAbort gives back what was taken, and OnUninit cleans up and tells the rest of the battle. What
 * concerns the whole chain, such as the slot, is read from rootSkill_.
 */
#include "battle/skills/Skill.h"

#include "base/Logger.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillDetection.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/skills/SkillTransformUtility.h"
#include "battle/sparks/SparkUtility.h"
#include "config/enums/FieldType.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Rigidbody.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

Skill::Skill() = default;
Skill::~Skill() = default;

// ------------------------------------------------------------------------------------------------ life cycle

void Skill::Init(Ref<ISparkDoll> doll, const SkillData* record, const DisplayConfig* display, BattleCreature* owner,
                 const Ref<SkillArgument>& param) {
    // A skill without a parent is its own root; others take over the parent's, so in a chain A, B,
    // C the root of C is A.
    rootSkill_ = this;
    bornInFrame_ = GameTime::FrameCount();
    if (const Ref<Skill>& parent = param->skillParentData) {
        rootSkill_ = parent->rootSkill_;
        keptRoot_ = rootSkill_;
        // Counts the unbroken line of ancestors born in the same frame: if A has 0 and B and C
        // follow in its frame, B gets 1 and C gets 2. A parent from an earlier frame isn't
        // counted.
        if (parent->bornInFrame_ == bornInFrame_) ancestorsOfItsFrame_ = parent->ancestorsOfItsFrame_ + 1;
    }
    data = std::make_unique<SkillDataWrapper>(rootSkill_, owner, record);
    if (param->overrideBindSlot) data->bindSlot = *param->overrideBindSlot;
    data->ComputeInitValue();
    Spark::Init(std::move(doll), display, owner, param);

    initPosition_ = MainBody()->Position();
    Log("Construct");
    if (GameEnvironment::Mode() == GameMode::Game)
        GameCoreProcessRecorder::RecordAction(LogRecordType::GenSkill, owner->PlayerIndex(),
                                              {DataCombineID(), owner->externalCfg ? owner->externalCfg->ID : 0, 0});
    // A zero direction has no rotation, so the owner then keeps its own.
    if (param->lookDirection && param->lookDirection->SqrLength() > 0)
        owner->transform->SetRotation(FPQuaternion::LookRotation(*param->lookDirection));
    corrections = param->extendedCorrections;
    if (param->customParam) data->AddCustomParam(*param->customParam);
    data->AddAlters(param->extendedAlters);
    if (param->damageFactorMultiple) data->SetDamageFactorMultiple(*param->damageFactorMultiple);

    collection_ = actor->AddComponent<SkillDetection>();
    collection_->SetFrameList(SparkFrames::Of(record, *display).detections);
    TakeOverOwner();
    if (const int32_t alterID = data->AlterID(); alterID != 0) AddAlter(alterID);
    SkillTransformUtility::TargetPoint(param, record, MainBody(), targetPointWithRandom_, false);

    // Listeners are told last, when data, detection and target point are in place.
    if (IsMoves()) RaiseTrigger(SkillTriggerOcasion::SkillProcessingBegin, TriggerOccasion::SkillProcessingBegin);
    if (IDPTaskEventHandler* tasks = GameRisingEvent::TaskEvent()) tasks->OnUsedSkill(this);
    GameSystemManager::SendMessage(GameEventDef::SkillCreated, this);
}

// Ends the owner's other activities while it uses a skill.
void Skill::TakeOverOwner() {
    // A roll leaves the auto attack and the combo alone, but like the others it resets the cycle
    // and may suspend the behaviour tree. Normal attacks and effects skip the whole block.
    const Maybe<PlayerCreature> player = owner->AsPlayer();
    if (player && IsMovesSkillBesidesNormal()) {
        if (Type() != SkillType::Roll) {
            owner->skillDevice->EndAutoAttack();
            owner->skillDevice->ResetCombo();
        }
        owner->skillDevice->ResetCycle();
        if (!Launch().forbidPlayersBehaviorControl) owner->EnableBehaviorTree(false);
    }
    // The attack weapon gives way to the one in the slot with the same number as the skill's type;
    // for a shield none is shown instead. OnAbort does the reverse.
    if (HasToHideWeapon()) {
        owner->HideWeapons(SkillSlot::Attack);
        if (Type() != SkillType::Shield) owner->ShowWeapons(static_cast<SkillSlot>(Type()));
    }
    // Later skills of the chain don't repeat the effect, and it isn't played for a player whose
    // client is someone else's.
    if (player && Type() == SkillType::Ultimate && rootSkill_ == this && (!player->client || player->client->IsMe()))
        Shows::GameShows()->SparkShows()->PlayUltimateEffect(owner->transform->Position());
}

void Skill::OnTick(FP deltaTime) {
    ISkillInfo::OnTick(deltaTime);
    // In this status just the base class ticks: no trigger and no turning.
    if (GameEnvironment::Status() == GameStatus::Performance) return;
    if (IsMoves()) RaiseTrigger(SkillTriggerOcasion::SkillProcessingUpdate, TriggerOccasion::SkillProcessingUpdate);
    const FP rotateSpeed = data->RotateSpeed();
    if (rotateSpeed == 0) return;
    CheckIfRetarget();
    FPVector3 target;
    if (!SkillTransformUtility::TargetPoint(Argument(), data->rawData, MainBody(), target, true)) return;
    Transform& body = *owner->transform;
    const FPVector3 way = target - body.Position();
    if (way == FPVector3::Zero) return;
    // At a rotateSpeed of 180 and a tick of 0.05 the owner turns by 9 degrees at most.
    body.SetRotation(
        FPQuaternion::RotateTowards(body.Rotation(), FPQuaternion::LookRotation(way), rotateSpeed * deltaTime));
}

// Selects a new target if the current one is dead.
void Skill::CheckIfRetarget() {
    // A reference into the launch data, so the assignment at the end also changes what
    // IsFollowedTarget compares with.
    SparkTarget& target = Launch().target;
    const LocateTarget locate = data->rawData->locateTarget;
    const bool looksAround =
        locate == LocateTarget::Nearest || locate == LocateTarget::Farest || locate == LocateTarget::Random;
    // A skill with another way of locating its target keeps it, dead or not.
    if (!looksAround || !target.creature || !target.creature->IsDead()) return;
    const SparkTarget next = SkillSubSystem::SearchTarget(
        {owner->PlayerIndex(), RandomSourceType::Skill, DataCombineID()}, *owner, transform->Position(), locate, 0);
    // If nobody is found, the dead target stays and the next call searches again.
    if (next.creature) target = SparkTarget(next.creature, next.rigidbody, next.creature->transform->Position());
}

// byWhatSkill has two special values: 0 skips the handling of a successor, and -1 also ends a
// monster's accumulate highlight.
void Skill::OnAbort(int32_t byWhatSkill, bool) {
    const Maybe<PlayerCreature> player = owner->AsPlayer();
    if (player && IsMovesSkillBesidesNormal()) {
        owner->skillDevice->EndAutoAttack();
        if (HasSubSkillDone() && !Launch().forbidPlayersBehaviorControl) RestartOwnersAI();
    }
    if (HasToHideWeapon()) {
        // Undoes what TakeOverOwner did with the weapons. A shield had shown none, so there is
        // none to hide.
        if (Type() != SkillType::Shield) owner->HideWeapons(static_cast<SkillSlot>(Type()));
        owner->ShowWeapons(SkillSlot::Attack);
    }
    if (byWhatSkill != 0) {
        if (std::ranges::find(owner->normalAttacks, DataID()) != owner->normalAttacks.end())
            owner->skillDevice->EndAutoAttack();
        const Maybe<const SkillData> next = ConfigManager::Instance().GetSkillConfig(byWhatSkill);
        // Only an ultimate as successor resets the animation and sets the flag; an ID without a
        // record is passed over.
        if (next && next->type == SkillType::Ultimate) {
            abortedBySpecialSkill_ = true;
            owner->doll->AnimSetDefaultState();
        }
    }
    if (byWhatSkill == -1 && dynamic_cast<MonsterCreature*>(owner.Get()))
        owner->doll->AbortHighLight(HighLightType::Accumulate);
    if (player && Type() == SkillType::Normal) owner->doll->UpdateBuffProg(-1, 0, 0);
}

void Skill::OnUninit() {
    ISkillInfo::OnUninit();
    if (followingTarget_) {
        // The binding refers to this skill, so it has to go before the skill does; otherwise the
        // target's death would call a destroyed object.
        followingTarget_->onDieEvent.Remove(Bind<&Skill::OnTargetDied>(this));
        followingTarget_ = nullptr;
    }
    if (IsMoves()) {
        if (HasSubSkillDone()) {
            const bool isOnCharacter = display->bodyType == BodyType::CharacterSelf;
            if (isOnCharacter && display->crossToIdleWhenCompleted &&
                owner->blockMoveActionFrame != GameTime::FrameCount())
                owner->doll->AnimCrossToIdle();
            const bool crosses = data->SkillCross(MoveCrossType::Parapet) || data->SkillCross(MoveCrossType::Pit) ||
                                 data->SkillCross(MoveCrossType::Wall);
            // A skill that passes obstacles while moving the owner may end over one, so the
            // owner's cell is looked at.
            if (crosses && data->MoveInput()) MakesureCurrentCellStandable();
        }
        RaiseTrigger(SkillTriggerOcasion::SkillProcessingEnd, TriggerOccasion::SkillProcessingEnd);
    }
    if (data->MoveInput()) owner->Translate({});
    AnnulCross();
    // The member is emptied before the first message goes out, so a handler that changes it can't
    // disturb the loop.
    for (const int32_t buffID : std::exchange(waitingRemoveBuffID_, {}))
        GameSystemManager::SendMessage(GameEventDef::RemoveBuff, owner, buffID, -1, false);
    if (const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>())
        skills->AddDestroyChar(owner->ID);
    Log("Deconstruct");
    if (GameEnvironment::Mode() == GameMode::Game)
        GameCoreProcessRecorder::RecordAction(LogRecordType::DesSkill, owner->PlayerIndex(),
                                              {DataCombineID(), owner->externalCfg ? owner->externalCfg->ID : 0, 0});
    // Goes out last: the end trigger and the buff messages come before it.
    GameSystemManager::SendMessage(GameEventDef::SkillDestroyed, this);
}

void Skill::Log(std::string_view what) const {
    if (!Logger::Inst || !Settings::Instance().DebugSkill) return;
    const bool isEnd = destroyed;
    GAME_LOG("<color={0}>{1} EntityID:{2} DataID:{3} Name{4} Time:{5}{6} {7}</color>",
             IsMoves() ? "#66CCFF" : "#FFCC66", IsMoves() ? "Skill" : "Effect", ID, DataID(), data->rawData->name,
             liveTime, isEnd ? Format(" Tick:{0}", TickCount()) : std::string(), what);
}

void Skill::RaiseTrigger(SkillTriggerOcasion occasion, TriggerOccasion triggerOccasion) {
    // Both sides have to agree: the owner must have such a trigger, and the skill's record must
    // list the occasion. The input isn't built otherwise.
    if (!owner->HasTrigger(triggerOccasion) || !data->rawData->HasTriggerOccasion(occasion)) return;
    const TriggerInput input;
    input->SetValue(TriggerInputParam::Skill, this);
    input->SetValue(TriggerInputParam::SkillWeapon, rootSkill_->GetSkillProto());
    owner->Trigger(triggerOccasion, input);
}

// ------------------------------------------------------------------------------------------------ queries

SkillSlot Skill::BindSlot() const {
    return rootSkill_->data->bindSlot;
}
Ref<SkillProto> Skill::GetSkillProto() const {
    // The root's type doubles as the slot number here, so unlike BindSlot the result ignores an
    // overrideBindSlot. It is null if nothing is attached in that slot.
    const Maybe<HeroSkill> attached = owner->GetAttachedSkill(static_cast<SkillSlot>(rootSkill_->Type()));
    return attached ? attached->proto : nullptr;
}
bool Skill::IsFollowedTarget(int32_t targetCreatureID) const {
    const Ref<BattleCreature>& target = Launch().target.creature;
    return target && target->ID == targetCreatureID;
}
bool Skill::IsMovesSkillBesidesNormal() const {
    return IsMoves() && !owner->IsPartOfAttacks(*data->rawData);
}
bool Skill::HasToHideWeapon() const {
    return Type() == SkillType::Powerful || Type() == SkillType::Ultimate || Type() == SkillType::Shield;
}
bool Skill::DestroySelfOnOwnerDied() const {
    return IsMoves() || data->rawData->motionType == MotionType::FollowOwner;
}

FP Skill::TotalTime() const {
    // The value is computed on the first call and kept, so later changes to the data don't alter
    // it. -1 stands for not yet computed; a result that is itself -1 is computed again on each
    // call.
    if (duration_ != -1) return duration_;
    const FP duration = data->rawData->duration;
    if (IsMoves())
        GAME_ASSERT(SparkUtility::IsOccasion(duration, Occasion::Timeline), "skill length mustn't be less than zero.");
    duration_ = IsMoves() ? GetScaledTime(duration) : data->Duration();
    return duration_;
}

// Sorts by collectOrder, then by ID. Just the sign of the result counts: with equal order, IDs 5
// and 8 give -3.
int32_t Skill::CompareTo(const Skill& other) const {
    const int32_t order = data->rawData->collectOrder;
    const int32_t otherOrder = other.data->rawData->collectOrder;
    if (order != otherOrder) return order > otherOrder ? 1 : -1;
    return ID - other.ID;
}

void Skill::AddCorrection(FieldType skillParamType, Correction correction, FP param) {
    // Init assigns the whole list, so corrections have to be added after it.
    corrections.push_back({.skillParamType = skillParamType, .correction = correction, .param = param});
}

// ------------------------------------------------------------------------------------------------ transitions

bool Skill::HasTriggeredSkill(int32_t skillID) const {
    // 0 in subSkillID_ means none and must not match.
    return skillID == lastSubSkillID_ || (subSkillID_ != 0 && skillID == subSkillID_);
}

// Decides whether another skill may follow this one now. The first test lets through effects,
// ultimates and sub-skills triggered here, and anything at all if this skill is destroyed or is an
// effect itself. After that the type of the running skill decides: a Powerful one refuses a roll
// until its action is done, and then accepts rolling and walking but still no normal attack.
bool Skill::CanTransferToSkill(int32_t skillID, SkillType next) const {
    if (destroyed || !IsMoves() || next == SkillType::Effect || next == SkillType::Ultimate ||
        HasTriggeredSkill(skillID))
        return true;
    // Walking is recognised by its fixed ID, not by its type.
    const bool isWalking = skillID == SkillData::MOVE_ID;
    const bool isDone = HasFlag(SparkFlags::HasActionDone);
    switch (Type()) {
    case SkillType::Normal:
        // An attack that moves the owner can't be mixed with walking until its action is done. The
        // attack's other transitions don't wait for that.
        if (isWalking) return isDone || !data->MoveInput();
        return next == SkillType::Normal || next == SkillType::Powerful || next == SkillType::Roll ||
               next == SkillType::Shield;
    case SkillType::Powerful:
    case SkillType::Ultimate: return isDone && (isWalking || next == SkillType::Roll);
    // Once done, a roll gives way to anything; before that, to a Powerful skill.
    case SkillType::Roll: return isDone || next == SkillType::Powerful;
    case SkillType::Shield: return isDone || isWalking || next == SkillType::Powerful || next == SkillType::Roll;
    default: return false;
    }
}

// ------------------------------------------------------------------------------------------------ display

float Skill::GetDisplayEffectDuration(float duration) const {
    return data->ComputeEffectDuration(duration).ToFloat();
}
float Skill::GetDisplayEffectScale(float scale) const {
    return data->ComputeCollectionRange(scale, true).ToFloat();
}
bool Skill::GetEffectTransformInTargetSpace(const Point3DF& localPosition, float localAngle, FPVector3& position,
                                            FPQuaternion& rotation) const {
    FPVector3 local = localPosition.ToVector();
    // Only the depth grows with the skill's range; the sideways and vertical offsets stay as
    // given.
    local.z = data->ComputeCollectionRange(local.z, true);
    // Without the vertical part of the forward direction, the effect stays level even if the body
    // is tilted.
    const FPMatrix4x4 view = FPMatrix4x4::LookAt(IgnoreY(MainBody()->Forward()), FPVector3::Up);
    // The anchor is the target point that Init computed, not the place where the target is now.
    position = targetPointWithRandom_ + TransformPoint(view, local);
    rotation = FPQuaternion::FromColumns(view).Conjugate() * FPQuaternion::Euler(0, localAngle, 0);
    return true;
}

// ------------------------------------------------------------------------------------------------ collisions

void Skill::DetectAllCollisions(FP deltaTime) {
    // Until Init has added the detection component, this and the queries below find nothing: no
    // collider, a default box, no shape.
    if (collection_) collection_->DetectCollisions(deltaTime);
}
bool Skill::HasEnabledCollider() const {
    return collection_ && collection_->HasEnabledCollider();
}
AABB2D Skill::GetBounds() const {
    return collection_ ? collection_->GetBounds() : AABB2D();
}
bool Skill::TryGetShape(SkillShape& shape) const {
    return collection_ && collection_->TryGetShape(shape);
}
bool Skill::TryGetFirstCircle(Circle& circle) const {
    // Cleared first, so that a caller doesn't read an old circle when there is no component.
    circle = {};
    return collection_ && collection_->TryGetFirstCircle(circle);
}

} // namespace battle
