/*
 * Runs the knocked-down phase of a player, which ends in a rescue or as a ghost. SetKnockdown
 * starts it with full life, which then serves as the countdown. From there, each tick either
 * drains that life or, while a helper is active, advances the rescue. Rescue ends in PullThrough,
 * or in ClearProgress if a condition fails, after which draining resumes.
 */
#include "battle/creatures/Knockdown.h"

#include "base/math/FPMath.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/Global.h"
#include "config/enums/SkillSlot.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/GlobalDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"

namespace battle {

void Knockdown::OnInit() {
    Component::OnInit();
    player_ = actor->GetComponent<PlayerCreature>();
}

Maybe<const GameplayLifeDefine> Knockdown::LifeDefine() {
    // Only a found record is cached. While there is none, each call asks the subsystem again, so
    // callers have to expect null.
    if (lifeDefine_) return lifeDefine_;
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    if (racing) lifeDefine_ = racing->GetLifeDefine();
    return lifeDefine_;
}

bool Knockdown::SetKnockdown() {
    const Maybe<const GameplayLifeDefine> life = LifeDefine();
    // Leaves the player untouched and returns false if the rules have no knockdown buff or give it
    // no time.
    if (!life || life->KnockdownBuff == 0 || life->KnockdownBuffTime == 0) return false;
    ClearProgress();
    player_->state = CharacterState::Knockdown;
    player_->TriggerWeaponChanged(SkillSlot::Special, false);
    // Drain counts this life down to zero, so it has to start full.
    player_->SetCurHP(player_->BaseProperty()->RealMaxHP(), false);
    player_->StopMove();
    player_->SendBehaviorTreeEvent(CreatureEvent::Knockdown);
    player_->EnableBehaviorTree(false);
    player_->doll->SetKnockdown(true);
    GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(player_, 0, true, false, false);
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, player_, player_, nullptr, life->KnockdownBuff,
                                   life->KnockdownBuffTime);
    return true;
}

void Knockdown::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    // Life doesn't drain during a rescue.
    if (isProgressEnabled_)
        Rescue(deltaTime);
    else if (player_->IsState(CharacterState::Knockdown))
        Drain(deltaTime);
}

void Knockdown::Drain(FP deltaTime) {
    const Maybe<const GameplayLifeDefine> life = LifeDefine();
    const GeneralProperty& base = *player_->BaseProperty();
    // Each earlier rescue speeds up the loss. With rates of 0.05 and 0.02 and two rescues, it is
    // 0.09 of the maximum life per unit of time: 9 points of 1000 for a deltaTime of 0.1.
    const FP rate = life->HPReductRate + FP(life->ExtraHPReductRate) * player_->client->RescueCount;
    player_->SetCurHP(Max(0, base.CurHP() - base.RealMaxHP() * rate * deltaTime), false);
    // Reads the life that was just set; Max has stopped it at zero.
    if (base.CurHP() > 0) return;
    player_->UpdateHeroStatus();
    GameSystemManager::Get<CreatureSubSystem>()->SwitchToGhost(player_->client->PlayerIndex);
    player_->TriggerPlayerResurgenceDialogEvent(life, true);
}

// Keeps rescueProgress_, so a helper who takes over during a rescue continues from the time
// already gained.
void Knockdown::EnableProgress(PlayerCreature* helper) {
    helper_ = helper;
    isProgressEnabled_ = true;
}
void Knockdown::EndProgressOf(const PlayerCreature* helper) {
    // A player who isn't the current helper can't cancel the rescue.
    if (helper_.Get() == helper) ClearProgress();
}
void Knockdown::ClearProgress() {
    rescueProgress_ = 0;
    isProgressEnabled_ = false;
    player_->doll->UpdateRescueProgress(0);
}

void Knockdown::Rescue(FP deltaTime) {
    const Maybe<const GameplayLifeDefine> life = LifeDefine();
    // The player may have died in the meantime.
    if (!life || !helper_ || !player_->IsState(CharacterState::Knockdown) ||
        Distance(helper_->transform->Position(), transform->Position()) > life->HelpReviveRadius) {
        // Leaving the radius loses the whole progress instead of pausing it.
        ClearProgress();
        return;
    }
    rescueProgress_ += deltaTime;
    const FP time = life->HelpReviveTime;
    // With a time of 4, a progress of 3 gives 0.75. A time of zero completes at once and avoids
    // the division. Min caps the share at exactly 1, so the comparison below is reliable.
    const FP share = time > 0 ? Min(1, rescueProgress_ / time) : FP(1);
    player_->doll->UpdateRescueProgress(share.ToFloat());
    if (share == 1) PullThrough();
}

void Knockdown::PullThrough() {
    // Stops the rescue first, so that the next tick doesn't run it again.
    ClearProgress();
    const Maybe<const GameplayLifeDefine> life = LifeDefine();
    // Makes the next knockdown drain faster.
    player_->client->RescueCount++;
    player_->state = CharacterState::Fighting;
    GameSystemManager::SendMessage(GameEventDef::RemoveBuff, player_, life->KnockdownBuff, -1, false);
    // Replaces what was left of the countdown: a rate of 0.3 and a maximum of 1000 give 300.
    player_->SetCurHP(player_->BaseProperty()->RealMaxHP() * Global::Define()->RescueLifeRate, false);
    player_->TriggerWeaponChanged(SkillSlot::Special, false);
    player_->EnableTriggers(true); // they were disabled by the knockdown
    player_->EnableBehaviorTree(true);
    player_->SendBehaviorTreeEvent(CreatureEvent::ToBeRescued);
    player_->doll->SetKnockdown(false);
    player_->playerSkill->AddPower(0, false);
    player_->TriggerPropertyChanged(true);
    player_->ShowWeapons(SkillSlot::Attack);
    player_->equipmentBar->ApplyAnimator();
    // An id of 0 means that a rescue grants no buff.
    if (life->BuffID != 0)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, player_, player_, nullptr, life->BuffID,
                                       life->BuffTime);
}

} // namespace battle
