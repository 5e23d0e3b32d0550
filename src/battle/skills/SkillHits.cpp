// The effects of a hit. The order of display, triggers, damage, healing and buffs is part of the rules.
#include "battle/ai/TreeTypes.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AlterContext.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/BuffData.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/DamageStatistics.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/NPCCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDetection.h"
#include "battle/util/GameUtils.h"
#include "battle/util/ObjectValue.h"
#include "config/enums/FieldType.h"
#include "config/enums/TriggerOccasion.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Movement.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/physics/PhysicsUtils.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

// Applies a skill's hit to a creature, and handles contact with creatures and walls. HurtActor
// builds a Hit and passes it through the steps: evasion, RaiseCollected, which fills in the crit,
// angle and power, then ShowHit, Damage, Heal, buffs and the last triggers. Triggers run between
// these steps and may start a story or replace the damage, so later steps read the state again
// instead of keeping it. A Hit holds references, so it must not outlive the HurtActor call.
// ContactCreatures fills the ignore list, while ContactObstacles reflects or destroys an effect.
struct Skill::Hit {
    BattleCreature& actor;
    // The body that was struck, whose position gives the distance and the side for the hit effect.
    // Life and buffs go to the actor.
    Rigidbody& body;
    const std::optional<FPVector3>& point; // for a beam
    int32_t totalHitCount;                 // creatures hit at the same time
    FP distance;                           // to the owner
    FP crit = 0;                           // positive for a critical hit
    // Written by CritDetect, so IsBehind means nothing before that call.
    DamageAngle angle{};
    // The damage factor. It stays 0 until RaiseCollected, and Damage is skipped unless it is
    // positive.
    FP power = 0;

    bool IsBehind() const { return angle == DamageAngle::Back; }
};

bool Skill::HurtActor(const SkillHitResult& result, const std::optional<FPVector3>& hitPoint, int32_t totalHitCount,
                      bool force) {
    // Forcing skips only this check. A forced hit can still be ignored or evaded below. The result
    // is true if the hit got as far as being shown.
    if (!force && !data->CanHurtThisActor(owner, result.creature)) return false;
    BattleCreature& actor = *result.creature;
    const FPVector3& place = result.rigidbody->transform->Position();
    Hit hit{.actor = actor,
            .body = *result.rigidbody,
            .point = hitPoint,
            .totalHitCount = totalHitCount,
            .distance = Distance(XZToVector2(owner->transform->Position()), XZToVector2(place))};
    const bool isAbsolute = data->rawData->absoluteCollection; // ignores evasion
    const bool isIgnored = actor.HasIgnoreCollectionFlag(rootSkill_->data->Mask());
    // A hit without a collider counts as a duration of 0, so it can show a miss.
    const FP duration = result.collider ? result.collider->duration : FP();
    // This decides only whether the evasion is shown and its triggers run. The returns below
    // decide whether the hit fails. Colliders that last 1 or longer and creatures of the owner's
    // own group give no miss.
    if (!isAbsolute && duration < 1 && actor.group != owner->group &&
        (isIgnored || actor.HasAttribute(CreatureFlag::EvadingDamage)))
        ShowEvasion(hit);
    // The flag is read again instead of using isIgnored, because ShowEvasion may have run triggers
    // since.
    if (!isAbsolute && actor.HasIgnoreCollectionFlag(rootSkill_->data->Mask())) return false;
    if (!GameEnvironment::IsInStoryState()) RaiseCollected(hit); // also determines the critical hit and the power
    // This comes after RaiseCollected, so an evading creature still raises the collected triggers,
    // while an ignoring one has already returned. The attribute is read only now, so it includes
    // what those triggers changed.
    if (!isAbsolute && actor.HasAttribute(CreatureFlag::EvadingDamage)) return false;
    // The hit is shown during a story too, but the next line then returns before life, buffs or
    // anger change.
    ShowHit(hit);
    if (GameEnvironment::IsInStoryState()) return true; // a trigger may have started a story

    // The change is signed: a loss of 30 from Damage and a heal of 10 add up to -20. A skill with
    // no power but a heal factor only heals.
    FP lifeChange = hit.power > 0 ? Damage(hit) : 0;
    if (const FP healFactor = data->HealFactor(); healFactor > 0) lifeChange += Heal(hit, healFactor);

    const Maybe<PlayerCreature> hitPlayer = actor.AsPlayer();
    // Must come after damage and healing, because it reports whether the hit was harmless. A
    // change of 0 counts as harmless, one of -20 doesn't.
    if (IDPTaskEventHandler* tasks = hitPlayer ? hitPlayer->TaskEvent() : nullptr)
        tasks->OnPlayerHasBeenCollected(GameUtils::GetSourceType(rootSkill_->Type()), rootSkill_->DataID(),
                                        lifeChange >= 0);
    if (const Maybe<PlayerCreature> player = owner->AsPlayer()) player->anger->CheckIfStartTimer();
    // Checked after the damage, so a creature killed by this hit gets no buffs, anger or shield
    // effect. The hit triggers further down run for it all the same.
    if (!actor.IsDead()) {
        const SkillData& record = *data->rawData;
        // The directions are matched to the buffs by position, so both must come from the same
        // list.
        if (!record.buffs.empty())
            GameSystemManager::SendMessage(GameEventDef::CreateAListOfBuff, &actor, owner, this, record.buffs,
                                           GetBuffDir(record.buffs, actor));
        // The rate is a share of the target's maximum: 0.1 with a maximum of 100 adds 10. Only 0
        // is skipped, so a negative rate is passed on as a negative amount.
        if (const FP rate = record.angerRateToTarget; rate != 0 && hitPlayer)
            hitPlayer->anger->AddAnger(rate * actor.AffectedProperty().MaxAnger(), false);
        if (record.takeShield != 0 && hitPlayer) hitPlayer->playerSkill->OnGetCollected(record.takeShield, hit.point);
    }
    HandleAllHitTriggers(&actor, hit.point);
    return true;
}

// Tells the player and both sides' triggers about a miss. It changes no life, and HurtActor still
// decides afterwards whether the hit goes on.
void Skill::ShowEvasion(Hit& hit) {
    BattleCreature& actor = hit.actor;
    // The text appears at the beam's hit point if there is one, otherwise at the struck body.
    if (!actor.HasAttribute(CreatureFlag::IgnoreMissPrompt))
        actor.doll->ShowTips(TipsType::Miss, "", hit.point.value_or(hit.body.transform->Position()));
    if (owner->HasTrigger(TriggerOccasion::AvoidByOthers)) {
        // Called only for the angle, which IfHurtBehind needs below. The returned crit is dropped,
        // and RaiseCollected determines both again if the hit gets that far.
        collection_->CritDetect(*owner, actor, hit.angle);
        const TriggerInput input;
        input->SetValue(TriggerInputParam::Skill, this);
        input->SetValue(TriggerInputParam::TargetCreature, &actor);
        input->SetValue(TriggerInputParam::TargetDistance, hit.distance);
        input->SetValue(TriggerInputParam::IfHurtBehind, hit.IsBehind());
        input->SetValue(TriggerInputParam::SkillWeapon, rootSkill_->GetSkillProto());
        input->SetValue(TriggerInputParam::CollectTargetCount, hit.totalHitCount);
        owner->Trigger(TriggerOccasion::AvoidByOthers, input, false);
    }
    // Here the evading creature is the one triggered, so TargetCreature is the attacker and the
    // distance is given as the sender's.
    if (actor.HasTrigger(TriggerOccasion::AvoidFromOthers)) {
        const TriggerInput input;
        input->SetValue(TriggerInputParam::Skill, this);
        input->SetValue(TriggerInputParam::SenderDistance, hit.distance);
        input->SetValue(TriggerInputParam::TargetCreature, owner);
        actor.Trigger(TriggerOccasion::AvoidFromOthers, input);
    }
}

void Skill::RaiseCollected(Hit& hit) {
    BattleCreature& actor = hit.actor;
    if (data->rawData->triggerCollectionEvent && owner->AsPlayer())
        GameSystemManager::SendMessage(GameEventDef::PlayerBeCollected);
    // The crit, angle and power must be set before the triggers below, which receive them as
    // input.
    hit.crit = collection_->CritDetect(*owner, actor, hit.angle);
    // The triggers get a copy of the power as DamageRate. Nothing is read back from their inputs,
    // so Damage uses the value computed here.
    hit.power = ComputePower(actor);
    // Needs both a trigger on the owner and the skill's own record to list the occasion, so skills
    // that don't list it never raise it. The trigger of the struck creature further down has no
    // such condition.
    if (owner->HasTrigger(TriggerOccasion::SkillProcessingCollectTarget) &&
        data->rawData->HasTriggerOccasion(SkillTriggerOcasion::SkillProcessingCollectTarget)) {
        const TriggerInput input;
        input->SetValue(TriggerInputParam::Skill, this);
        input->SetValue(TriggerInputParam::TargetCreature, &actor);
        input->SetValue(TriggerInputParam::TargetDistance, hit.distance);
        input->SetValue(TriggerInputParam::IfCrit, hit.crit > 0);
        input->SetValue(TriggerInputParam::IfHurtBehind, hit.IsBehind());
        input->SetValue(TriggerInputParam::SkillWeapon, rootSkill_->GetSkillProto());
        input->SetValue(TriggerInputParam::CollectTargetCount, hit.totalHitCount);
        input->SetValue(TriggerInputParam::DamageRate, hit.power);
        owner->Trigger(TriggerOccasion::SkillProcessingCollectTarget, input, false);
    }
    if (actor.HasTrigger(TriggerOccasion::CollectedBySkillOrEffect)) {
        const TriggerInput input;
        input->SetValue(TriggerInputParam::Skill, this);
        input->SetValue(TriggerInputParam::SenderDistance, hit.distance);
        input->SetValue(TriggerInputParam::TargetCreature, owner);
        input->SetValue(TriggerInputParam::DamageRate, hit.power);
        actor.Trigger(TriggerOccasion::CollectedBySkillOrEffect, input);
    }
}

void Skill::ShowHit(const Hit& hit) {
    ICharacterDoll& doll = *hit.actor.doll;
    const FPVector3& place = hit.actor.transform->Position();
    if (!display->hitEffect.empty()) {
        // Show the effect on the side of the body that was hit.
        const FPVector2 from = XZToVector2(MainBody()->Position());
        const FPVector2 center = XZToVector2(hit.body.transform->Position());
        FPVector3 offset;
        RaycastHitResult met;
        // The ray runs from the skill to the centre of the struck body, so it meets the body's
        // edge on the side facing the skill. If it meets nothing, the offset keeps its initial
        // value.
        if (PhysicsUtils::RaycastCircle({from, center - from}, {center, hit.body.Radius()},
                                        RaycastRequirement::GetPoint, met)) {
            // The offset is measured from the creature's position, not from the struck body, and
            // is then lengthened by the setting. An edge 0.5 away with a setting of 0.2 gives an
            // offset 0.7 long.
            const FPVector3 way = ToVector3XZ(met.point) - place;
            offset = way.Normalized() * (way.Length() + Settings::Instance().HitEffectOffset);
        }
        Shows::GameShows()->ComplexShows()->PlayEffect(display->hitEffect, this, &doll, display->hitEffectLocalPos,
                                                       FPQuaternion::Identity, FPVector3::One, offset);
    }
    if (!display->hitSound.empty())
        Shows::GameShows()->ComplexShows()->PlaySoundAt(place, display->hitSound, false, -1,
                                                        Settings::Instance().SkillSoundPitchRange);
    if (display->hitLevitateTime > 0)
        doll.Levitate(display->hitLevitateTime, Settings::Instance().GlobalLevitateHeight);
    if (display->hitShakeID > 0) doll.CreatureShake(display->hitShakeID);
}

namespace {

// Returns the hero's skill that caused a hit. For creatures summoned by a smash or special skill, it is the summoner's.
Maybe<HeroSkill> SkillBehind(const BattleCreature& owner, SkillSlot slot) {
    // A skill of the creature's own in this slot takes precedence, even if the creature was
    // summoned.
    if (const Maybe<HeroSkill> own = owner.GetAttachedSkill(slot)) return own;
    const auto* npc = dynamic_cast<const NPCCreature*>(&owner);
    if (!npc || !npc->summoner || (npc->spawnReason != SpawnReason::Smash && npc->spawnReason != SpawnReason::Special))
        return nullptr;
    // The slot comes from the reason for the summoning, not from the parameter, because the
    // creature's own skill may sit in a different slot.
    return npc->summoner->GetAttachedSkill(GameUtils::GetSkillSlot(npc->spawnReason));
}

// Sets the life values for the triggers of the creature that causes the change.
void SetLifeValues(BattleTriggerInput& input, const GeneralProperty& property, FP change) {
    // The values are shares of the maximum life, and only the last one is clamped. With a maximum
    // of 200, a current life of 50 and a change of -80, they are -0.4, 0.25 and 0. It must be
    // called before the change is applied, because it reads the current life as the old one.
    const FP most = property.RealMaxHP();
    input.SetValue(TriggerInputParam::HPDeltaValue, change / most);
    input.SetValue(TriggerInputParam::HPRateBeforeChange, property.CurHP() / most);
    input.SetValue(TriggerInputParam::HPRateAfterChange, Clamp((property.CurHP() + change) / most, 0, 1));
}

} // namespace

FP Skill::Damage(const Hit& hit) {
    BattleCreature& actor = hit.actor;
    // Immunity doesn't skip the computation, because the crit and the other flags are still needed
    // below. Only the two amounts become 0.
    const bool isImmune = GameSystemManager::Get<BuffSubSystem>()->IsImmuneDamage(&actor);
    const Maybe<HeroSkill> heroSkill = SkillBehind(*owner, static_cast<SkillSlot>(rootSkill_->Type()));
    const bool isCorrected = heroSkill && heroSkill->skillCorrection;
    // The hero's correction applies to ComputeDamage alone. It must be popped right after, or the
    // member list would grow with every hit and affect the life steal below.
    if (isCorrected) corrections.push_back(*heroSkill->skillCorrection);
    const Ref<SkillProto> weapon = GetSkillProto();
    const CombatComputedResult result =
        CalculationUtility::ComputeDamage({.attacker = owner,
                                           .defender = &actor,
                                           .skillCorrections = corrections,
                                           .weapon = weapon,
                                           .skill = this,
                                           .elementType = data->ElementType(),
                                           .damageFactor = hit.power,
                                           .crit = hit.crit,
                                           .damageAngle = hit.angle,
                                           .sourceType = IsMoves() ? DamageSouceType::Skill : DamageSouceType::Effect});
    if (isCorrected) corrections.pop_back();
    FP damage = isImmune ? 0 : result.baseDamage;
    FP electric = isImmune ? 0 : result.electrificationDamage;

    // Hitting oneself raises no trigger. Otherwise the owner needs the trigger and the skill's
    // record must list the occasion.
    const bool isTriggered = &actor != owner && owner->HasTrigger(TriggerOccasion::SkillProcessingHurtingTarget) &&
                             data->rawData->HasTriggerOccasion(SkillTriggerOcasion::SkillProcessingHurtingTarget);
    if (isTriggered) {
        const FP total = damage + electric;
        // The total is passed as a shared object, so a trigger can write a new amount into it. The
        // new amount counts only if the feedback flag is set as well.
        const Ref<ObjectValue<FP>> changeable = Make<ObjectValue<FP>>(total);
        const GeneralProperty& property = actor.AffectedProperty();
        const TriggerInput input;
        SetLifeValues(*input, property, -total);
        input->SetValue(TriggerInputParam::Skill, this);
        input->SetValue(TriggerInputParam::TargetCreature, &actor);
        input->SetValue(TriggerInputParam::TargetDistance, hit.distance);
        input->SetValue(TriggerInputParam::IfCrit, result.crit);
        input->SetValue(TriggerInputParam::IfHurtBehind, hit.IsBehind());
        // A forecast from the amount before the triggers change it, since the damage is dealt
        // later.
        input->SetValue(TriggerInputParam::IfKillTarget, total >= property.CurHP());
        input->SetValue(TriggerInputParam::SkillWeapon, weapon);
        input->SetValue(TriggerInputParam::DamageValue, changeable);
        input->SetValue(TriggerInputParam::IfElectricDmg, electric > 0);
        input->SetValue(TriggerInputParam::IsProtectingLineTriggerred, result.isProtectingTriggerred);
        owner->Trigger(TriggerOccasion::SkillProcessingHurtingTarget, input, false);
        if (Value modified; input->TryGetFeedBack(TriggerFeedBack::HasModifiedDamageValue, modified)) {
            // Scale both parts equally. If the total was 0, the new damage isn't electric.
            const FP value = changeable->Value;
            // With 60 plain and 40 electric damage, a new total of 50 gives 30 and 20. The zero
            // check also prevents a division by zero.
            damage = total != 0 ? value * (damage / total) : value;
            electric = total != 0 ? value * (electric / total) : 0;
        }
    }
    // Records the computed amount after the triggers' changes, not the life that is really lost.
    if (owner->group == CharacterGroup::OwnSide) DamageStatistics::RecordDamage(damage + electric);
    // The rate is worked out while the target still has its life from before the damage, but the
    // healing follows after it.
    const FP steal = ComputeAdditiveValue(data->rawData->bloodsuckingRate, FieldType::S_N_Bloodsucking,
                                          {.targetCreature = &actor, .self = owner, .id = DataID()});

    // Read after the triggers, which may have changed the life themselves, so that the difference
    // covers GetDamage only.
    const FP before = actor.AffectedProperty().CurHP();
    // Electric damage is judged by the final amount, so a total changed from 0 doesn't count as
    // electric.
    const int32_t attributes = GameUtils::GetDamageAttributes(
        result.crit, false, hit.IsBehind(), result.isProtectingTriggerred, result.fullLifeKilled, electric != 0);
    actor.GetDamage(damage, electric, owner->transform->Position(), attributes, true,
                    HurtingReason(this, hit.distance));
    const FP lifeChange = actor.AffectedProperty().CurHP() - before;

    const FP stealRate = CalculationUtility::GetSkillFactor(steal, corrections, FieldType::S_N_Bloodsucking);
    // Only the plain part feeds the life steal, not the electric one. The life change was measured
    // before this, so healing the owner doesn't alter the result even if it struck itself.
    if (stealRate > 0) owner->GetHeal(damage * CalculationUtility::ComputeTreatingRate(*owner, stealRate), false);
    if (result.crit) Shows::GameShows()->SparkShows()->PlayCritEffect(actor.transform->Position());
    return lifeChange;
}

FP Skill::Heal(const Hit& hit, FP healFactor) {
    BattleCreature& actor = hit.actor;
    // The amount is computed from the creature being healed, not from the owner of the skill.
    const FP heal = CalculationUtility::ComputeTreating(actor, healFactor, TreatingType::Default);
    const HurtingReason reason(this, hit.distance);
    // The same conditions as in Damage. Without a trigger there is nothing to report, so the heal
    // is applied directly.
    if (&actor == owner || !owner->HasTrigger(TriggerOccasion::SkillProcessingHurtingTarget) ||
        !data->rawData->HasTriggerOccasion(SkillTriggerOcasion::SkillProcessingHurtingTarget)) {
        actor.GetHeal(heal, false, 0, reason);
        return heal;
    }
    const TriggerInput input;
    // Must stay before GetHeal, so that the rate before the change is the old one.
    SetLifeValues(*input, actor.AffectedProperty(), heal);
    input->SetValue(TriggerInputParam::Skill, this);
    input->SetValue(TriggerInputParam::TargetCreature, &actor);
    input->SetValue(TriggerInputParam::TargetDistance, hit.distance);
    input->SetValue(TriggerInputParam::IfCrit, false);
    input->SetValue(TriggerInputParam::IfHurtBehind, hit.IsBehind());
    input->SetValue(TriggerInputParam::IfKillTarget, false);
    input->SetValue(TriggerInputParam::SkillWeapon, GetSkillProto());
    // A heal is reported as negative damage: healing 30 gives -30 here, while HPDeltaValue is
    // positive.
    input->SetValue(TriggerInputParam::DamageValue, -heal);
    input->SetValue(TriggerInputParam::IfElectricDmg, false);
    input->SetValue(TriggerInputParam::IsProtectingLineTriggerred, false);
    actor.GetHeal(heal, false, 0, reason);
    // Unlike in Damage, the trigger runs after the change and its feedback isn't read, so it can't
    // alter the heal.
    owner->Trigger(TriggerOccasion::SkillProcessingHurtingTarget, input, false);
    // Returns the computed heal, not a measured difference in life, so it can be more than the
    // target was missing.
    return heal;
}

FP Skill::ComputePower(BattleCreature& actor) const {
    const FP power =
        ComputeAdditiveValue(data->rawData->power, FieldType::S_N_Power, {.targetCreature = &actor, .self = owner});
    // The growth is the share added over the full time. Without it, the power doesn't depend on
    // when the hit lands.
    const FP growth = data->PowerAlongTime();
    if (growth == 0) return power;
    const FP frame = GameTime::LogicFrameInterval();
    // An effect grows over its duration, less one logic frame, and Max keeps it from starting
    // below the base. With a power of 100, a growth of 0.5 and 2 of 4 seconds gone, the result is
    // 125.
    if (!IsMoves()) return power * (1 + growth * Max(0, liveTime - frame) / data->Duration());
    // A move grows only within its detection window, which must not be empty because it is the
    // divisor.
    const FP window = collection_->EndTime() - collection_->BeginTime();
    // The time is converted to animation time before the window's start is taken off. With 1
    // second left after the two frames, a speed of 2 and a start at 1, 1 has elapsed. In a window
    // of 2, a growth of 0.5 then gives a factor of 1.25.
    const FP elapsed = (liveTime - 2 * frame) * display->animSpeed - collection_->BeginTime();
    return power * (1 + growth * Max(0, elapsed) / window);
}

// Returns one direction for each buff, in the same order as the buffs.
std::vector<FPVector3> Skill::GetBuffDir(const std::vector<UsingBuff>& buffs, const BattleCreature& target) const {
    std::vector<FPVector3> directions;
    directions.reserve(buffs.size());
    for (const UsingBuff& buff : buffs) {
        // Consistent buffs send every target the same way: along the owner's facing for a move, or
        // the effect's own facing otherwise. Other types point from the skill's body towards the
        // target.
        if (buff.dirType == RepelDirType::Consistent)
            directions.push_back(IsMoves() ? owner->transform->Forward() : MainBody()->Forward());
        else
            directions.push_back((target.transform->Position() - MainBody()->Position()).Normalized());
    }
    return directions;
}

// ------------------------------------------------------------------------------------------------ other collisions

void Skill::EnableAttribute(SkillAttributes attribute, bool enabled) {
    // The enum value is the bit number, so it must stay below 32. A value of 3 stands for the bit
    // 8.
    const uint32_t bit = 1u << static_cast<int32_t>(attribute);
    attributes_ = enabled ? attributes_ | bit : attributes_ & ~bit;
}
bool Skill::IsAttributeEnabled(SkillAttributes attribute) const {
    return (attributes_ >> static_cast<int32_t>(attribute) & 1) != 0;
}
std::vector<BattleCreature*> Skill::GetIgnoreList() const {
    // The copy holds plain pointers, while the references that keep the creatures alive stay in
    // ignoreList_. Don't use the copy after ClearIgnoreList.
    return {ignoreList_.begin(), ignoreList_.end()};
}
void Skill::ClearIgnoreList() {
    ignoreList_.clear();
}

void Skill::ContactCreatures(const SkillHits& creatures) {
    // Without the attribute, neither the event is sent nor the list filled.
    if (creatures.empty() || !IsAttributeEnabled(SkillAttributes::OpenIgnoreList)) return;
    SendBehaviorTreeEvent(SparkEvent::HitCreature);
    // A creature can be struck on several bodies or again later, so it is added only if it isn't
    // listed yet. The event above is sent even when nothing new is added.
    for (const SkillHitResult& hit : creatures)
        if (std::ranges::find(ignoreList_, hit.creature, &Ref<BattleCreature>::Get) == ignoreList_.end())
            ignoreList_.emplace_back(hit.creature);
}

void Skill::ContactObstacles(const SceneHitResult& contactHit) {
    SendBehaviorTreeEvent(SparkEvent::HitWall);
    // A move only reports the wall. Reflecting and destroying are for effects.
    if (IsMoves()) return;
    if (data->ReflectOnHitWall() && HasMovement()) {
        // Start the ray in front of the wall, because the skill may already be inside it.
        const FPVector3 velocity = movement->Velocity();
        const FPVector2 start = XZToVector2(MainBody()->Position() - velocity.Normalized());
        SceneHitResult met;
        // The wall of the last reflection is skipped, or an effect still touching it would be
        // turned back into it. In this case, and when the ray misses, the effect flies on and
        // isn't destroyed. Another wall must reflect it before this one can again.
        if (contactHit.body->ID == lastReflectedOn_ ||
            !PhysicsGraph::Raycast({start, XZToVector2(velocity)}, contactHit.body,
                                   RaycastRequirement::GetPointAndNormal, 0, met))
            return;
        lastReflectedOn_ = contactHit.body->ID;
        // The height is left out of the velocity, so the reflection stays level. If Reflect
        // returns false, control goes on to DestroySelf.
        if (movement->Reflect(Reflection(IgnoreY(velocity), ToVector3XZ(met.normal)))) return;
    } else if (collection_->IsRay()) {
        // A ray survives touching a wall.
        return;
    }
    // Reached by effects that neither reflect nor are rays, and by those whose reflection was
    // refused.
    DestroySelf(false);
}

} // namespace battle
