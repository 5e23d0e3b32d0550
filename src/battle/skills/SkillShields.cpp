// Collisions between skills: a shield blocks skills, and destroys or reflects effects.
#include "base/Logger.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ShowTypes.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDetection.h"
#include "config/enums/TriggerOccasion.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Movement.h"
#include "engine/movement/Rigidbody.h"

namespace battle {

namespace {

constexpr FP HighThrow = 3; // effects above this height can't be reflected

// Returns the horizontal velocity, if the movement has one; sine movements don't.
std::optional<FPVector3> VelocityOf(const Skill& skill) {
    // A purely vertical movement counts as none. The result still has its y part, so callers
    // flatten it themselves.
    if (!skill.HasMovement() || IgnoreY(skill.movement->Velocity()) == FPVector3::Zero) return {};
    return skill.movement->Velocity();
}

// Throws are kept apart from flying effects because they head for a point: Reflect aims the copy
// of a throw at a place, but turns a flying one by an angle.
bool IsThrown(const Skill& effect) {
    return effect.data->rawData->motionType == MotionType::Cast;
}
// Effects that follow something or have no motion are neither flying nor thrown, so a shield lets
// them be.
bool IsFlying(const Skill& effect) {
    switch (effect.data->rawData->motionType) {
    case MotionType::Linear:
    case MotionType::Trace:
    case MotionType::Curve:
    case MotionType::Sin: return true;
    default: return false;
    }
}

} // namespace

void SkillDetection::TackleSkills() {
    // The size is read again on each pass, so the loop copes with a list that grows while a hit is
    // handled.
    for (size_t i = 0; i < collidedSkills_.size(); i++) TackleSkill(*collidedSkills_[i]);
}

void SkillDetection::TackleSkill(Skill& hit) {
    // destroyed and IsSpent are tested for each hit, since an earlier one in the same list may
    // have changed them.
    if (hit.destroyed || &hit == skill_ || hit.owner->group == Owner()->group || IsSpent() ||
        hit.data->rawData->ignoreShield || !CheckIsAvailableSheildingAngle(hit))
        return;
    if (hit.IsMoves() && Data().HasAffectTarget(SkillAffectTarget::OppsiteSkill)) return BlockMove(hit);
    if (!Data().HasAffectTarget(SkillAffectTarget::OppsiteEffect) || (!IsFlying(hit) && !IsThrown(hit))) return;
    // Reflect reads the body and velocity of the effect, so it has to run before the effect is
    // destroyed. With other reactions the effect is destroyed without a copy.
    if (Data().rawData->collectEffectReaction == CollectEffctReaction::Reflect && !Reflect(hit)) return;

    GAME_LOG("Skill Collide Effect And Sheild");
    const FPVector3 place = hit.transform->Position();
    skill_->doll->ShowTips(TipsType::Shield, "", place);
    TellShielding(nullptr);
    // Set before DestroySelf, so that it is already in force while the effect ends.
    hit.SetForbidEndTriggersAsTrue();
    hit.DestroySelf(false);
    skill_->HandleAllBlockTriggers(nullptr, place);
    totalAffectedCount_++;
}

// Blocks the skill and hurts its owner.
void SkillDetection::BlockMove(Skill& hit) {
    GAME_LOG("Skill Collide Skill And Sheild");
    BattleCreature* const attacker = hit.owner;
    HurtCreature({attacker, attacker->humanBody->GetPartWithIndex(0), nullptr}, 1);
    // Hurting the owner can already have ended this skill, so the flag is read again.
    if (!hit.destroyed) hit.DestroySelf(false);
    Owner()->doll->ShowTips(TipsType::Shield, "", hit.MainBody()->Position());
    TellShielding(attacker);
    skill_->HandleAllBlockTriggers(attacker, attacker->transform->Position());
    totalAffectedCount_++;
}

// Launches a copy of the effect from the shield. Returns false if the effect passes above it.
bool SkillDetection::Reflect(Skill& hit) {
    Transform& body = *MainBody();
    Transform& effect = *hit.MainBody();
    // The start is stored relative to the shield's body, so the copy begins where the effect was
    // met.
    SubSkillArgument argument{.startOffset = body.InverseTransformPoint(effect.Position())};
    if (IsThrown(hit)) {
        // A height of exactly 3 is already too high. On false, TackleSkill leaves the throw
        // untouched.
        if (effect.Position().y >= HighThrow) return false;
        const Maybe<Rigidbody> part = hit.owner->humanBody->GetPartWithIndex(0);
        argument.target = SparkTarget(hit.owner, part, part->transform->Position());
    } else {
        const FPVector3 velocity = VelocityOf(hit).value_or(effect.Forward());
        // The flight is turned round and measured from the shield's forward: an effect flying
        // along {0, 0, -5} into a shield that faces {0, 0, 1} gives 0 and goes straight back.
        argument.angleOffset = SignedAngle(body.Forward(), -IgnoreY(velocity), FPVector3::Up);
        argument.target = SparkTarget(hit.owner);
        argument.damageFactorMultiple = Data().DamageFactor();
        argument.overrideTraceByLinear = true;
    }
    skill_->SubSkill(hit.DataID(), SkillGroupType::Effect, argument);
    return true;
}

void SkillDetection::TellShielding(BattleCreature* attacker) {
    // Both the owner and the shield's record have to know this occasion; otherwise no input is
    // built.
    if (!Owner()->HasTrigger(TriggerOccasion::SkillProcessingShield) ||
        !Data().rawData->HasTriggerOccasion(SkillTriggerOcasion::SkillProcessingShield))
        return;
    const TriggerInput input;
    input->SetValue(TriggerInputParam::Skill, skill_);
    if (attacker) input->SetValue(TriggerInputParam::TargetCreature, attacker);
    // Names the skill at the root, so a shield that was itself launched by another skill reports
    // that one.
    input->SetValue(TriggerInputParam::SkillWeapon, skill_->RootSkill()->GetSkillProto());
    Owner()->Trigger(TriggerOccasion::SkillProcessingShield, input);
}

// Returns true if the skill comes from within the shield's angle.
bool SkillDetection::CheckIsAvailableSheildingAngle(const Skill& target) const {
    const FP covered = Data().rawData->reflectAngle;
    // 0 % 360 is 0 as well, so without the first test an angle of 0 would count as a full circle.
    if (covered != 0 && covered % 360 == 0) return true;
    const std::optional<FPVector3> velocity = VelocityOf(target);
    // A reversed velocity points to where the skill came from. Without one, its position as seen
    // from the shield is used.
    const FPVector3 from = velocity ? -*velocity : target.transform->Position() - skill_->transform->Position();
    // The angle covers both sides: with 90, a skill 40 degrees off the front is caught and one 50
    // degrees off is not.
    return AngleBetween(MainBody()->Forward(), IgnoreY(from).Normalized()) <= covered * 0.5;
}

} // namespace battle
