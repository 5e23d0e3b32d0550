/*
 * Prepares a creature from its role, counts down its lifetime, and runs its appearance as a chain
 * of stages. StartAppearing picks the first stage, and UpdateAppearing must then be called
 * repeatedly until SetBattle puts the creature into the Fighting state. OnTick lets the lifetime
 * run only in that state, so the appearance doesn't use it up.
 */
#include "battle/creatures/NPCCreature.h"

#include "battle/config/CharacterConfig.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

bool IsBehaviorOn(CreatureType type) {
    switch (type) {
    case CreatureType::Monster:
    case CreatureType::MonsterToken: return Settings::Instance().MonsterBehavior;
    case CreatureType::Friend:
    case CreatureType::FriendToken: return Settings::Instance().PlayerBehavior;
    default: return true;
    }
}

// Returns the delay between a creature's appearance and its first action.
FP GetBornDelay(const RoleDefine& role) {
    // Only receives the output of IsFastMode; its value isn't used.
    FP multiple;
    return GameCoreFacade::Racing.IsFastMode(multiple) ? FP(0) : std::max(FP(0), FP(role.SpawnTime));
}

} // namespace

NPCCreature::NPCCreature() = default;
NPCCreature::~NPCCreature() = default;

void NPCCreature::Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
                       const Ref<GeneralProperty>& baseProperty, CharacterGroup group) {
    BattleCreature::Init(doll, internal, external, baseProperty, group);
    // The role's skills are appended to the normal attacks, so the indices of the attacks stay
    // valid in the joined list.
    normalAttacks = internal->normalAttacks;
    normalAttacks.insert(normalAttacks.end(), internal->skills.begin(), internal->skills.end());
    RebindAnimEvent(true);
    NPCAI();
    timeLimit_ = external->TimeLimit;
    if (timeLimit_ > 0) countdown_ = timeLimit_;
    TriggerPropertyChanged(true);
}

void NPCCreature::NPCAI() {
    if (GameEnvironment::Mode() == GameMode::Game && IsBehaviorOn(GetCreatureType())) AssembleAI(externalCfg->AI);
}

void NPCCreature::OnTick(FP deltaTime) {
    BattleCreature::OnTick(deltaTime);
    if (timeLimit_ <= 0 || state != CharacterState::Fighting) return;
    countdown_ -= deltaTime;
    onCountdownChanged.Raise(countdown_);
    // Listeners have already received the last value, which may be below 0. The display isn't
    // updated then, so it gets no negative share.
    if (countdown_ <= 0)
        Kill();
    else
        doll->UpdateCountdown((countdown_ / timeLimit_).ToFloat());
}

// Raises both values, so that the displayed share stays at most 1 if it was before. With 5 of 10
// seconds left, adding 10 gives 15 of 20, and the share goes from 0.5 to 0.75.
void NPCCreature::AddCountdown(FP seconds) {
    if (timeLimit_ <= 0) return;
    countdown_ += seconds;
    timeLimit_ += seconds;
}

void NPCCreature::StartAppearing(bool playPerformance) {
    if (playPerformance) {
        doll->PausePerformance();
        doll->AnimEnable(false);
    }
    appearingStage_ = playPerformance ? AppearingStage::Step0 : AppearingStage::Step1;
    appearingTimer_ = 0;
    EnableBehaviorTree(false);
    // Without a performance, this call runs Step1 at once, so the creature is hidden before the
    // method returns.
    UpdateAppearing(0);
}

// Moves on by at most one stage per call. Returns true only when the creature has just been born
// or has just started to fight.
bool NPCCreature::UpdateAppearing(FP deltaTime) {
    const FP bornDelay = GetBornDelay(*externalCfg);
    appearingTimer_ += deltaTime;
    switch (appearingStage_) {
    case AppearingStage::Step0:
        if (appearingTimer_ <= CommonDef::BOSS_PERFORMANCE_DELAY) return false;
        appearingStage_ = AppearingStage::Step1;
        doll->AnimEnable(true);
        doll->ContinuePerformance();
        return false;
    case AppearingStage::Step1:
        Hide();
        appearingStage_ = AppearingStage::Step2;
        appearingTimer_ = 0;
        return false;
    case AppearingStage::Step2:
        // The timer was reset in Step1, so a call with a positive time is needed and the creature
        // stays hidden until then.
        if (appearingTimer_ <= 0) return false;
        doll->EnableRendering(true);
        doll->EnableStateBar(true);
        SetBorn(bornDelay);
        appearingStage_ = AppearingStage::Step3;
        appearingTimer_ = 0;
        return true;
    case AppearingStage::Step3:
        // With a delay of 0, as in fast mode, the next call with a positive time ends this stage.
        if (appearingTimer_ <= bornDelay) return false;
        actor->SetActive(true);
        SetEnabled(true);
        SetBattle(0);
        appearingStage_ = AppearingStage::Stopped;
        return true;
    case AppearingStage::Stopped: return false;
    }
    return false;
}

void NPCCreature::Hide() {
    actor->SetActive(false);
    SetEnabled(false);
    IComplexShows* shows = Shows::GameShows()->ComplexShows();
    if (!externalCfg->SpawnEffect.empty())
        shows->PlayEffect(externalCfg->SpawnEffect, externalCfg->SpawnEffectDelay, transform->Position(),
                          transform->Rotation(), FPVector3::One);
    EnableBehaviorTree(false);
    doll->EnableRendering(false);
    doll->EnableStateBar(false);
    shows->PlaySound(externalCfg->SpawnSound, false, -1, 0);
}

void NPCCreature::SetBorn(FP fadeTime) {
    BattleCreature::SetBorn(fadeTime);
    if (externalCfg->SpawnFadeIn && group == CharacterGroup::OppsiteSide) doll->NPCShowBorn(fadeTime);
    humanBody->EnableRigidbody(false);
    state = CharacterState::Appearing;
}

// Undoes what the appearance had switched off: the rigid body from SetBorn and the behaviour tree
// from StartAppearing and Hide.
void NPCCreature::SetBattle(FP fadeTime) {
    BattleCreature::SetBattle(fadeTime);
    doll->NPCShowBattle(fadeTime);
    humanBody->EnableRigidbody(true);
    state = CharacterState::Fighting;
    EnableBehaviorTree(true);
}

} // namespace battle
