// The effects of a buff on its owner, and how they are reverted. Creature flags aren't reference-counted: if two buffs
// set the same flag, the first one that ends clears it.
#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/Knockdown.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/GameUtils.h"
#include "config/enums/Attribute.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/PhysicalLinearMovement.h"

namespace battle {

namespace {

Maybe<PlayerCreature> AsPlayer(BattleCreature* creature) {
    return creature->GetCreatureType() == CreatureType::Player ? static_cast<PlayerCreature*>(creature) : nullptr;
}

// Returns the skills that miss the owner. A flag of -1 means all.
int32_t IgnoredSkills(const BuffData& config) {
    return config.ignoreSkillFlag == -1 ? CommonDef::SKILL_MASK_ALL : config.ignoreSkillFlag;
}

} // namespace

void Buff::ApplyEffects() {
    const BuffData& config = BuffConfig();
    if (config.levitate != 0) owner->doll->Levitate(duration_, config.levitate);
    ApplyControl();
    if (destroyed) return; // aborting a skill or movement may have ended the buff
    hasAppliedAll_ = true;
    ApplyIgnoringCollision();
    if (config.ignoreSkillFlag != 0) {
        owner->doll->EnableTargetRing(false, 0);
        owner->AddIgnoreCollectionFlags(IgnoredSkills(config));
    }
    if (config.ignoreMissPrompt) owner->AddAttribute(CreatureFlag::IgnoreMissPrompt);
    if (config.ignoreFinding) owner->AddAttribute(CreatureFlag::ForbidFinding);
    if (const Maybe<PlayerCreature> fallen = Rescued(); fallen && AsPlayer(owner))
        fallen->knockdown->EnableProgress(AsPlayer(owner));

    for (const auto& [oldID, newID] : config.skillModifyInfos)
        owner->AddSkillOverride(SkillGroupType::Skill, oldID, newID);
    for (const auto& [oldID, newID] : config.effectModifyInfos)
        owner->AddSkillOverride(SkillGroupType::Effect, oldID, newID);
    if (config.progressBarType != BuffProgressBarType::None && owner->buffProgParam == 0) {
        owner->buffProgParam = DataID();
        owner->doll->EnableBuffProg(true, config.progressBarType);
    }
}

void Buff::AnnulEffects() {
    const BuffData& config = BuffConfig();
    if (config.HasControlFlag(BuffControlFlag::BreakMoveAndSkill)) {
        if (AsPlayer(owner)) owner->skillDevice->EndAutoAttack();
        RestartOwnersAI();
    }
    owner->resistanceTable->Unregister(this);
    if (config.HasControlFlag(BuffControlFlag::ReverseDirection))
        owner->RemoveAttribute(CreatureFlag::ReverseDirection);
    if (config.HasControlFlag(BuffControlFlag::Taunt)) owner->SetTauntCreature(nullptr);
    if (!hasAppliedAll_) return;
    AnnulIgnoringCollision();
    for (const WeakRef<BattleTrigger>& trigger : std::exchange(triggers_, {}))
        if (trigger) owner->RemoveTrigger(trigger.Get());
    if (HasAlter()) owner->affixeTable->RemoveAlterable(this);

    if (config.ignoreSkillFlag != 0) owner->RemoveIgnoreCollectionFlags(IgnoredSkills(config));
    if (config.ignoreMissPrompt) owner->RemoveAttribute(CreatureFlag::IgnoreMissPrompt);
    if (config.ignoreFinding) owner->RemoveAttribute(CreatureFlag::ForbidFinding);
    if (const Maybe<PlayerCreature> fallen = Rescued(); fallen && AsPlayer(owner))
        fallen->knockdown->EndProgressOf(AsPlayer(owner));

    for (const auto& [oldID, newID] : config.skillModifyInfos)
        owner->RemoveSkillOverride(SkillGroupType::Skill, oldID, newID);
    for (const auto& [oldID, newID] : config.effectModifyInfos)
        owner->RemoveSkillOverride(SkillGroupType::Effect, oldID, newID);
    if (config.progressBarType != BuffProgressBarType::None && owner->buffProgParam == config.progressBarParam) {
        owner->buffProgParam = 0;
        owner->doll->EnableBuffProg(false, config.progressBarType);
    }
}

void Buff::ApplySpeed(const FPVector3& direction) {
    const FP speed = data.Speed();
    if (speed == 0) return;
    const FP distance = speed * owner->AffectedProperty().Get(Attribute::BeatBackRate) * duration_;
    if (distance == 0) return;
    const Maybe<PhysicalLinearMovement> push = StartMovingOwner(1);
    if (!push) return;
    const FPVector3 target = owner->transform->Position() + direction * distance;
    push->Go(IgnoreY(target), {1, Abs(speed), duration_}, nullptr, {});
    if (GameSystemManager::Get<BuffSubSystem>()->HasCollisionIgnore(owner))
        push->CollisionSolution = ActorCollisionSolution::Penetrate;
    else
        push->CollisionSolution = speed < 0 ? ActorCollisionSolution::Stop : ActorCollisionSolution::Push;
}

void Buff::ApplyControl() {
    const BuffData& config = BuffConfig();
    if (config.HasControlFlag(BuffControlFlag::ForbidMoveInput)) owner->StopMove();
    if (config.HasControlFlag(BuffControlFlag::BreakMoveAndSkill)) {
        owner->EnableBehaviorTree(false);
        owner->StopMove();
        if (display->chrAnimName.empty()) owner->doll->AnimSetDefaultState();
        owner->skillDevice->EndAutoAttack();
        owner->SendBehaviorTreeEvent(CreatureEvent::BeControlled);
        if (const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>())
            skills->AbortAllMoves(owner, -1, true, false, false);
        // The end of a skill may have restarted it, because this buff isn't listed yet.
        if (!destroyed && owner->behaviorTree && owner->behaviorTree->Enabled()) owner->EnableBehaviorTree(false);
    }
    if (config.HasControlFlag(BuffControlFlag::ReverseDirection)) owner->AddAttribute(CreatureFlag::ReverseDirection);
    if (config.HasControlFlag(BuffControlFlag::Taunt)) owner->SetTauntCreature(source);
}

void Buff::ApplyIgnoringCollision() {
    const int32_t moveCross = BuffConfig().moveCross;
    if (moveCross == 0) return;
    const Maybe<PhysicalLinearMovement> run = owner->actor->GetComponent<PhysicalLinearMovement>();
    if (run && penetrating_ != run.Get()) {
        oldCollisionSolution_ = std::exchange(run->CollisionSolution, ActorCollisionSolution::Penetrate);
        penetrating_ = run.Get();
    }
    ApplyCross();
    owner->SetMovementEndType(moveCross);
}

void Buff::AnnulIgnoringCollision() {
    if (BuffConfig().moveCross == 0) return;
    if (penetrating_) penetrating_->CollisionSolution = oldCollisionSolution_;
    penetrating_ = nullptr;
    AnnulCross();
    owner->UnsetMovementEndType();
    if (GameEnvironment::Mode() != GameMode::Game || !owner->externalCfg || owner->externalCfg->IsStaticBody) return;
    // The owner may end up inside an obstacle. If there is no free position nearby, it stays there.
    FPVector3 place;
    const Maybe<Rigidbody> body = owner->humanBody->MainRigidbody();
    if (body && !GameUtils::CheckIfStandOnAndReposition(*body, place) && place != FPVector3::Zero)
        owner->transform->SetPosition(place);
}

void Buff::ReApplyIgnoringCollision() {
    if (BuffConfig().moveCross == 0) return;
    AnnulCross();
    ApplyIgnoringCollision();
}

Maybe<PlayerCreature> Buff::Rescued() const {
    return BuffConfig().progressBarType == BuffProgressBarType::UserRescue ? AsPlayer(source) : nullptr;
}

void Buff::AddTrigger(int32_t triggerCfgID) {
    if (!owner) return earlyTriggerIDs_.push_back(triggerCfgID); // for triggers that fire before the buff starts
    const Maybe<BattleTrigger> trigger =
        owner->AddTrigger(TriggerSourceType::Buff, 0, triggerCfgID, BuffConfig().GetBindTriggerSkillTypes());
    if (!trigger) return;
    // The trigger may have fired immediately and ended the buff.
    if (destroyed)
        owner->RemoveTrigger(trigger);
    else
        triggers_.emplace_back(trigger);
}

void Buff::SetMovement(bool, bool, bool) {
    FollowOwner();
}

} // namespace battle
