// Damage, healing and death of creatures.
#include "base/Logger.h"
#include "base/Subscription.h"
#include "base/math/FPMath.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/AnimationConfig.h"
#include "battle/config/BuffData.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureDeathProcess.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/RoomChallenge.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/StuffProto.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/GameUtils.h"
#include "battle/util/ObjectValue.h"
#include "config/enums/Attribute.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"

#include <limits>

namespace battle {

namespace {

// A share of nothing counts as 0, which avoids a division by zero. A part of 30 in 120 is 0.25.
FP ShareOf(FP part, FP whole) {
    return whole > 0 ? part / whole : FP(0);
}

// For the creature that is hurt or healed, the target is the owner of the skill that caused it.
// Without a skill none of these values are set, so conditions that read them get null.
void SetSkillValues(BattleTriggerInput& input, const HurtingReason& reason) {
    if (!reason.skill) return;
    input.SetValue(TriggerInputParam::Skill, reason.skill.Get());
    input.SetValue(TriggerInputParam::TargetCreature, reason.skill->owner);
    input.SetValue(TriggerInputParam::SkillWeapon, reason.skill->GetSkillProto());
    input.SetValue(TriggerInputParam::TargetDistance, reason.distanceToTarget);
}

// Returns the clip of a role's death animation, or an empty one.
CreatureDeathProcess::Clip DeathClip(const BattleCreature& creature, Text RoleDefine::*state) {
    // The member pointer selects which of the role's two death animations is looked up. An empty
    // clip has length 0, so the death process doesn't wait for it beyond its pause.
    if (!creature.animationCfg || !creature.externalCfg) return {};
    const Maybe<const AnimationClipInfo> clip =
        creature.animationCfg->GetClipInfoByState(creature.externalCfg.Get()->*state);
    if (!clip) return {};
    return {clip->clipLength, clip->stateSpeed};
}

} // namespace

FP BattleCreature::CurHP() const {
    return BaseProperty()->CurHP();
}

// When the fight is over, the players' side can't be hurt.
bool BattleCreature::CanGetHurt() const {
    // The end of the game protects everyone. In any other status than battle, the own side can be
    // hurt only while an opposing key creature is still counted; the opposing side has no such
    // protection.
    if (IsDead() || CurHP() <= 0) return false;
    const GameStatus status = GameEnvironment::Status();
    if (status == GameStatus::End) return false;
    return status == GameStatus::Battle || group != CharacterGroup::OwnSide ||
           GameSystemManager::Get<CreatureSubSystem>()->GetOppsitesCount(CreatureFlagMask::KeyCreature,
                                                                         FlagsRelation::Or, true) > 0;
}

// The base properties are read again in each step, because a knockdown triggered here replaces them.
bool BattleCreature::GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition, int32_t damageAttributes,
                               bool playDeathEffect, const HurtingReason& reason) {
    // Runs in a fixed order: triggers may change the damage, the life is reduced, the doll and
    // listeners are told, and death comes last. Returns false only if the creature can't be hurt;
    // damage of 0 still goes through all steps and returns true.
    if (!CanGetHurt()) return false;
    GeneralProperty& affected = AffectedProperty();
    SendBehaviorTreeEvent(CreatureEvent::ReduceHP);
    if (reason.skill) SendBehaviorTreeEvent(CreatureEvent::ReduceHPByHit);

    FP total = baseDamage + electriDamage;
    // One input serves both occasions, and it is taken from the pool only if a trigger listens to
    // one of them. It isn't refreshed in between, so the later occasion still sees the shares that
    // were computed before the damage was modified.
    std::optional<TriggerInput> input;
    if (HasTrigger(TriggerOccasion::BeforeSelfHPChange) || HasTrigger(TriggerOccasion::AfterSelfHPChange)) {
        const auto has = [=](DamageAttribute attribute) {
            return GameUtils::HasDamageAttribute(damageAttributes, attribute);
        };
        // Shared by reference, so that a result can write a new amount into it and this method can
        // read it afterwards.
        const Ref<ObjectValue<FP>> damage = Make<ObjectValue<FP>>(total);
        BattleTriggerInput& facts = *input.emplace();
        const FP maxHP = affected.RealMaxHP();
        // The change is negative for damage. With a maximum of 120, a current life of 60 and
        // damage of 30, the change is -0.25 and the rate afterwards 0.25.
        facts.SetValue(TriggerInputParam::HPDeltaValue, -ShareOf(total, maxHP));
        facts.SetValue(TriggerInputParam::HPRateAfterChange, Clamp(ShareOf(CurHP() - total, maxHP), 0, 1));
        SetSkillValues(facts, reason);
        if (reason.buff) facts.SetValue(TriggerInputParam::Buff, reason.buff.Get());
        facts.SetValue(TriggerInputParam::IfCrit, has(DamageAttribute::Crit));
        facts.SetValue(TriggerInputParam::IfHurtBehind, has(DamageAttribute::BackStab));
        facts.SetValue(TriggerInputParam::IfKillTarget, total >= CurHP());
        facts.SetValue(TriggerInputParam::DamageValue, damage);
        facts.SetValue(TriggerInputParam::IsProtectingLineTriggerred, has(DamageAttribute::IsProtectingTriggerred));
        facts.SetValue(TriggerInputParam::IfDOT, reason.reason == HurtingReasonType::Dot);
        facts.SetValue(TriggerInputParam::IfElectricDmg, electriDamage > 0);
        Trigger(TriggerOccasion::BeforeSelfHPChange, *input);
        // A changed amount counts only if the result also left this feedback; the feedback's own
        // value isn't used.
        if (Value modifiedValue; facts.TryGetFeedBack(TriggerFeedBack::HasModifiedDamageValue, modifiedValue)) {
            // Scale both parts equally. If the total was 0, the new damage isn't electric.
            const FP modified = damage->Value;
            // With 60 plain and 40 electric damage, a new amount of 50 becomes 30 and 20.
            baseDamage = total != 0 ? modified * (baseDamage / total) : modified;
            electriDamage = total != 0 ? modified * (electriDamage / total) : 0;
            total = baseDamage + electriDamage;
        }
    }

    // Life stops at 0, but the total isn't reduced to what was left, so the record below shows the
    // full damage.
    BaseProperty()->SetCurHP(Max(0, CurHP() - total));
    // The current life is kept in the base properties and copied, so that the doll reads the new
    // value from the affected ones.
    affected.SetCurHP(CurHP());
    doll->GetDamage(&affected, baseDamage, electriDamage, fromPosition, damageAttributes);
    if (input) Trigger(TriggerOccasion::AfterSelfHPChange, *input);
    onCurHPChanged.Raise(CurHP());
    // Listeners get the damage without its electric part, although both parts were deducted.
    onGetDamageEvent.Raise(baseDamage, damageAttributes);
    RecordDamage(total, reason);

    if (const Maybe<PlayerCreature> player = AsPlayer()) {
        if (player->client) player->client->KeyData.GetDamageCount++;
        if (IDPTaskEventHandler* tasks = player->TaskEvent())
            tasks->OnPlayerGetDamage(reason.SourceType(), reason.SourceID(), reason.SourceCreature());
    }
    // The life is read again because triggers and listeners have run since. GetHeal ignores a
    // creature at 0, but SetCurHP can still raise its life and so prevent the death here.
    if (CurHP() > 0) return true;
    if (AsPlayer()) GameCoreProcessRecorder::RecordAction(LogRecordType::PlayerDieProcess, PlayerIndex());
    OnDie(fromPosition, playDeathEffect, reason, damageAttributes);
    return true;
}

// The vector carries the reason's number, then the ID and running time of the source. A skill
// takes precedence over a buff, and without either both stay 0. The life is recorded after the
// deduction.
void BattleCreature::RecordDamage(FP total, const HurtingReason& reason) const {
    if (!GameCoreProcessRecorder::IsLogEnabled()) return;
    FPVector3 source(static_cast<int32_t>(reason.reason), 0, 0);
    if (reason.skill) {
        source.y = reason.skill->DataCombineID();
        source.z = reason.skill->liveTime;
    } else if (reason.buff) {
        source.y = reason.buff->DataID();
        source.z = reason.buff->liveTime;
    }
    GameCoreProcessRecorder::RecordAction(LogRecordType::GetDamage, PlayerIndex(),
                                          {externalCfg ? externalCfg->ID : 0, total, CurHP()}, source);
}

// Doesn't revive: a creature without life is left alone. A negative recovery is a loss of life and
// obeys the same protection as damage, unless its attributes ignore that.
void BattleCreature::GetHeal(FP recovery, bool dot, int32_t healAttributes, const HurtingReason& reason) {
    GeneralProperty& affected = AffectedProperty();
    if (CurHP() <= 0) return;
    if (recovery < 0 && !CanGetHurt() &&
        !GameUtils::HasHealAttributes(healAttributes, HealAttribute::IgnoreBreakingAwayFromBattleProtection))
        return;
    SendBehaviorTreeEvent(CreatureEvent::AddHP);

    std::optional<TriggerInput> input;
    if (HasTrigger(TriggerOccasion::BeforeSelfHPChange) || HasTrigger(TriggerOccasion::AfterSelfHPChange)) {
        BattleTriggerInput& facts = *input.emplace();
        const FP maxHP = affected.RealMaxHP();
        SetSkillValues(facts, reason);
        facts.SetValue(TriggerInputParam::HPDeltaValue, ShareOf(recovery, maxHP));
        facts.SetValue(TriggerInputParam::HPRateAfterChange, Clamp(ShareOf(CurHP() + recovery, maxHP), 0, 1));
        facts.SetValue(TriggerInputParam::IsProtectingLineTriggerred, false);
        facts.SetValue(TriggerInputParam::IfDOT, dot);
        // Unlike in GetDamage, no feedback is read afterwards, so the amount of the recovery stays
        // as it was passed.
        Trigger(TriggerOccasion::BeforeSelfHPChange, *input);
    }
    // Only the maximum is enforced. With a life of 10, a recovery of -30 gives -20, which leads to
    // Kill at the end.
    BaseProperty()->SetCurHP(Min(affected.RealMaxHP(), CurHP() + recovery));
    affected.SetCurHP(CurHP());
    onCurHPChanged.Raise(CurHP());
    doll->GetHeal(&affected, recovery, dot);
    if (input) Trigger(TriggerOccasion::AfterSelfHPChange, *input);
    if (CurHP() <= 0) Kill();
}

// Sets the life directly, limited to between 0 and the maximum. It raises no triggers and doesn't
// kill, even at 0, and it writes only the base properties.
void BattleCreature::SetCurHP(FP curHP, bool dontUpdateHPBar) {
    const FP maxHP = AffectedProperty().RealMaxHP();
    const FP value = Clamp(curHP, 0, maxHP);
    BaseProperty()->SetCurHP(value);
    if (!dontUpdateHPBar) doll->UpdateHPBar(value, maxHP);
    onCurHPChanged.Raise(value);
}

// The value isn't limited; the last argument tells the doll whether the rage has reached its
// maximum.
void BattleCreature::SetCurRage(FP curRage) {
    BaseProperty()->SetCurAnger(curRage);
    const FP maxRage = AffectedProperty().MaxAnger();
    doll->UpdateRageBar(curRage, maxRage, curRage >= maxRage);
}

// Recomputes the maximum life from the attributes and keeps the share of life. A maximum of 1000,
// a constitution of 10 with 0.02 each and a scale of 1.5 give 1000 * 1.2 * 1.5 = 1800; at a rate
// of 0.5 the current life becomes 900.
void BattleCreature::ApplyLife() {
    // Must be read before the maximum changes, or the old share would be lost.
    const FP rate = LifeRate();
    const GeneralProperty& affected = AffectedProperty();
    const FP constitution = affected.Get(Attribute::Constitution) * affected.Get(Attribute::ConstitutionHP);
    const FP maxHP = affected.Get(Attribute::MaxHP) * (1 + constitution) * affected.Get(Attribute::MaxHPScale);
    const Maybe<GeneralProperty> base = BaseProperty();
    if (maxHP != base->RealMaxHP()) { // a share of the same maximum would only be rounded
        base->SetRealMaxHP(maxHP);
        base->SetCurHP(Min(maxHP, rate * maxHP));
    }
    doll->UpdateHPBar(base->CurHP(), maxHP);
}

// A base factor of 0.8 with a resistance of 0.25 gives 0.6. A resistance above 1 gives 0 instead
// of a negative factor.
FP BattleCreature::GetResistanceFactor(int32_t buffDataID, FP baseFactor) const {
    return baseFactor * Max(0, 1 - resistanceTable->LookResistanceFactor(buffDataID));
}

// Shuts the creature down step by step and then takes one of two ways. Without a final skill
// DieCallback follows at once; with one, the creature stays in DyingVoice until that skill ends.
void BattleCreature::OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
                           int32_t damageAttributes) {
    if (!CanDie()) return;
    // A creature that is still appearing only gets a mark. CheckDeathFlag kills it once it is
    // fighting, with that call's own reason instead of this one.
    if (state == CharacterState::Appearing) {
        AddAttribute(CreatureFlag::DeathFlag);
        return;
    }
    isAboutToDie_ = true;
    Subscription aboutToDie([this] { isAboutToDie_ = false; }); // also after an exception
    GameCoreProcessRecorder::RecordAction(LogRecordType::CreatureDie, PlayerIndex(),
                                          {externalCfg ? externalCfg->ID : 0, static_cast<int32_t>(reason.reason), 0});
    // Raised while the AI and skills still exist, so that results can use them. It can't prevent
    // the death, because the life is set to 0 afterwards whatever the results did.
    Trigger(TriggerOccasion::SelfDead);
    if (doll) doll->EnableTargetRing(false, 0);
    velocity_ = {};
    BaseProperty()->SetCurHP(0);
    DestroyBehaviorTree();
    skillDevice->EndAutoAttack();
    skillDevice->SetEnabled(false);
    if (externalCfg && externalCfg->ClearBodyBlock) humanBody->EnableCollision(false);
    if (!InPreviewMode() && !HasAttribute(CreatureFlag::ForbidDrop)) Drop();
    if (doll) doll->Die(fromDir, deadShows, reason);
    state = CharacterState::Dying;
    // Ends the period of dying before the message goes out; from here on the state says that the
    // creature is dying.
    aboutToDie = {};
    GameSystemManager::SendMessage(GameEventDef::EnemyDyingBeforeVoice, this);

    if (!externalCfg || externalCfg->DyingVoice < 1 || HasAttribute(CreatureFlag::ForbidDeadVoice)) {
        // The task event must come before DieCallback, which may destroy the creature that the
        // event refers to.
        RiseTaskEvent(reason, damageAttributes);
        DieCallback(deadShows);
        return;
    }
    if (doll) doll->EnableStateBar(false);
    state = CharacterState::DyingVoice;
    RiseTaskEvent(reason, damageAttributes);
    UseDyingVoice();
}

// Uses the creature's final skill. The corpse is removed when the skill ends.
void BattleCreature::UseDyingVoice() {
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    // Running moves are aborted before the final skill starts, so the order of these two calls
    // matters.
    skills->AbortAllMoves(this, 0, true, false, false);
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    // Attached before the skill starts, so that even a skill that ends at once is noticed. If the
    // skill can't start, the callback is called directly, or the creature would remain in
    // DyingVoice forever.
    argument->onDestroy.Add(Bind(this, [this](Spark*) { DieCallback(false); }));
    if (!skills->UseSkill(externalCfg->DyingVoice, SkillGroupType::Skill, this, argument)) DieCallback(false);
}

// Reports only deaths on the opposing side, and not those of emitters.
void BattleCreature::RiseTaskEvent(const HurtingReason& reason, int32_t damageAttributes) {
    IDPTaskEventHandler* tasks = GameRisingEvent::TaskEvent();
    if (!tasks || group != CharacterGroup::OppsiteSide || HasAttribute(CreatureFlag::Emitter)) return;
    const auto has = [=](DamageAttribute attribute) {
        return GameUtils::HasDamageAttribute(damageAttributes, attribute);
    };
    tasks->OnMonsterDied({
        .killedMonster = this,
        .killer = reason.SourceCreature(),
        .sourceInfo = reason.GetSourceInfo(),
        .crit = has(DamageAttribute::Crit),
        .backstab = has(DamageAttribute::BackStab),
        .fullLifeKilled = has(DamageAttribute::FullLifeKilled),
        .hasElectricDamage = has(DamageAttribute::HasElectrificationDamage),
    });
}

// The last step of every death. With death shows, the creature remains until the animation is
// over; otherwise it is destroyed immediately and listeners hear that the animation has finished.
void BattleCreature::DieCallback(bool deadShows) {
    if (destroyed) return; // the room was unloaded before the final skill ended
    TriggerDieEvent();
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (dynamic_cast<MonsterCreature*>(this)) creatures->NoticeCreatureDying(this);
    if (deadShows) {
        PlayDieAnim(Bind<&BattleCreature::OnPlayDieAnimDone>(this), Bind<&BattleCreature::OnPlayDieAnimBreak>(this));
        return;
    }
    creatures->DestroyCreature(this, true);
    RaiseDieAnimationFinish();
}

// A second call is ignored together with its callbacks. The process advances only through
// CheckDeathFlag.
void BattleCreature::PlayDieAnim(Action onComplete, Action onBreak) {
    if (deathProcess_) return;
    deathProcess_ = std::make_unique<CreatureDeathProcess>(*this, DeathClip(*this, &RoleDefine::DieAnimation1),
                                                           DeathClip(*this, &RoleDefine::DieAnimation2),
                                                           std::move(onComplete), std::move(onBreak));
}
// Neither callback runs; the next CheckDeathFlag drops the process.
void BattleCreature::CancelDieAnim() {
    if (deathProcess_) deathProcess_->Cancel();
}
void BattleCreature::InvokeDieCallback() {
    if (deathProcess_) deathProcess_->InvokeAndRemoveCallback();
}

void BattleCreature::RaiseDieAnimationFinish() {
    onDieAnimationFinishEvent.Raise(this);
    onDieAnimationFinishEvent_Ext_.Raise(this);
}

// The role decides here whether the body is destroyed too, whereas a death without animation
// always passes true. The listeners are then told in the same way as after an abort.
void BattleCreature::OnPlayDieAnimDone() {
    GameSystemManager::Get<CreatureSubSystem>()->DestroyCreature(this, externalCfg && externalCfg->DestroyBody);
    OnPlayDieAnimBreak();
}
void BattleCreature::OnPlayDieAnimBreak() {
    RaiseDieAnimationFinish();
    // Cleared after raising, so that an abort that follows a completed animation doesn't tell the
    // same listeners again.
    onDieAnimationFinishEvent.Clear();
    onDieAnimationFinishEvent_Ext_.Clear();
}

// Carries out a death that OnDie postponed, then advances the death animation.
void BattleCreature::CheckDeathFlag(FP deltaTime) {
    if (state == CharacterState::Fighting && HasAttribute(CreatureFlag::DeathFlag)) {
        Kill();
        RemoveAttribute(CreatureFlag::DeathFlag);
    }
    if (!deathProcess_) return;
    deathProcess_->Tick(deltaTime);
    // Released only after Tick has returned, because its callback runs inside Tick and the process
    // must outlive it.
    if (deathProcess_->IsCompleted()) deathProcess_ = nullptr;
}

// The prepared goods drop regardless of the room's silver. The part that depends on the cost value
// needs a positive value and a room that still has silver.
void BattleCreature::Drop() {
    if (!dropList.empty()) {
        GAME_LOG("房间掉落吃皮:{0}", GoodsListToString(dropList));
        GameRisingEvent::RiseAwardDropped(dropList, this);
    }
    if (costValue_ <= 0) return;
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (level && level->room && level->room->GetSumSilver() > 0)
        GameSystemManager::Get<CreatureSubSystem>()->playerManager->Drop(this, challengeExtraDrop_, costValue_);
}

void BattleCreature::SetDrops(std::vector<StuffProto> drops, float costValue) {
    dropList = std::move(drops);
    // The lowest float means that the present cost value is kept; 0 is a real value and turns off
    // the silver. This applies even if the list is empty.
    if (costValue != std::numeric_limits<float>::lowest()) costValue_ = costValue;
    if (dropList.empty()) return;
    int32_t quality = 0;
    // The best item decides the buff: qualities of 1, 3 and 2 give the buff for 3. An ID of 0
    // means that there is none.
    for (const StuffProto& stuff : dropList) quality = std::max(quality, static_cast<int32_t>(stuff.Quality));
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    const int32_t buffID = racing ? racing->GetBuffID(static_cast<Quality>(quality)) : 0;
    if (buffID != 0)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, this, this, nullptr, buffID,
                                       CommonDef::BUFF_MAX_DURATION);
}
// Leaves an empty list and a cost of 0 behind, so a later Drop of this creature yields nothing and
// the goods can't drop twice.
void BattleCreature::TransferDrops(std::vector<StuffProto>& drops, float& costValue) {
    drops = std::exchange(dropList, {});
    costValue = std::exchange(costValue_, 0);
}
void BattleCreature::SetChallengeExtraDrop(RoomChallenge* challenge, int32_t silver) {
    challengeExtraDrop_ = {challenge, silver, true};
}

} // namespace battle
