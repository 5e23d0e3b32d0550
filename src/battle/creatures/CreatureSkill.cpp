/*
 * Starts a creature's skills and runs its chain of normal attacks. AttackTarget is the loop: it
 * starts the skill that NextNormalAttack picks by curNormalAttackIndex_, and the callbacks it adds
 * to the skill argument advance that index and call AttackTarget again, until the target is lost
 * or AutoAttackContinuously is cleared. When such a skill is destroyed, its callback starts the
 * clock with which OnTick takes the index back to 0. A changed weapon restarts the chain, and a
 * missing one also ends the auto attack.
 */
#include "battle/creatures/CreatureSkill.h"

#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/FrameData.h"
#include "battle/config/SkillData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillDataWrapper.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/Global.h"
#include "config/enums/FieldType.h"
#include "config/enums/SkillSlot.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/shell/Settings.h"

namespace battle {

CreatureSkill::CreatureSkill() = default;
CreatureSkill::~CreatureSkill() = default;

// The listener hears later changes only, so the direct call sets hasWeapon_ for the weapon already
// there. Other creatures return early and keep hasWeapon_ false, so OnTick doesn't reset their
// combo.
void CreatureSkill::OnInit() {
    Component::OnInit();
    owner_ = actor->GetComponent<BattleCreature>();
    const Maybe<PlayerCreature> player = owner_->AsPlayer();
    if (!player) return;
    player->onWeaponChanged.Add(Bind<&CreatureSkill::OnWeaponChanged>(this));
    OnWeaponChanged(SkillSlot::Attack, false);
}

void CreatureSkill::OnUninit() {
    Component::OnUninit();
    if (const Maybe<PlayerCreature> player = owner_->AsPlayer())
        player->onWeaponChanged.Remove(Bind<&CreatureSkill::OnWeaponChanged>(this));
}

// Ending the auto attack only clears its flag; an attack that is already running goes on.
void CreatureSkill::OnWeaponChanged(SkillSlot slot, bool) {
    if (slot != SkillSlot::Attack) return;
    curNormalAttackIndex_ = 0;
    hasWeapon_ = owner_->GetAttachedSkill(SkillSlot::Attack).Get() != nullptr;
    if (hasWeapon_) return;
    attackTimer_ = 0;
    EndAutoAttack();
}

// False can also come from SkillSubSystem after the checks here have passed. Only a refusal by
// BuffSubSystem shows the forbidden buff.
bool CreatureSkill::UseSkill(int32_t skillID, const Ref<SkillArgument>& arg, const Action& beforeSkillConstruct) {
    if (!owner_->IsRunning() || !owner_->IsState(CharacterState::Fighting)) return false;
    if (GameEnvironment::Mode() == GameMode::Game && !owner_->ContainsSkill(skillID))
        owner_->BindExtraSkills({skillID});
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(skillID);
    if (!skill) return false;
    if (GameSystemManager::Get<BuffSubSystem>()->CanUseSkill(owner_, skill->type))
        return GameSystemManager::Get<SkillSubSystem>()->UseSkill(skillID, SkillGroupType::Skill, owner_, arg,
                                                                  beforeSkillConstruct);
    GAME_LOG("Cant use skill:{0}", skillID);
    ShowForbidden(skill->type);
    return false;
}

// The duration is listed by skill type, starting with Normal.
void CreatureSkill::ShowForbidden(SkillType type) {
    const Maybe<const GlobalDefine> global = Global::Define();
    // Types count from Normal: Normal itself reads entry 0, and a type two above it reads entry 2.
    // A type below Normal or past the end of the list shows nothing.
    const int64_t index = static_cast<int64_t>(type) - static_cast<int64_t>(SkillType::Normal);
    if (index < 0 || index >= global->ForbidBuffDuration.Count()) return;
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, owner_, owner_, nullptr, global->ForbidBuffID,
                                   global->ForbidBuffDuration[index]);
}

// Unlike in UseSkill, `arg` must not be null, because the direction is written into it.
bool CreatureSkill::Roll(const FPVector3& direction, const Ref<SkillArgument>& arg) {
    const Maybe<PlayerCreature> player = owner_->AsPlayer();
    if (!player || player->RollSkillID == 0) return false;
    arg->lookDirection = direction == FPVector3() ? transform->Forward() : direction;
    return UseSkill(player->RollSkillID, arg);
}

// During a running attack only the flag is set, and the chain goes on with the target that this
// attack's callbacks captured.
void CreatureSkill::BeginAutoAttack(const SparkTarget& target) {
    AutoAttackContinuously = true;
    if (!IsAttacking()) AttackTarget(target);
}

// Leaves a combo that hasn't reached the cycle attack where it is; ResetCombo restarts it from any
// position.
void CreatureSkill::ResetCycle() {
    if (curNormalAttackIndex_ == LOOP_INDEX) curNormalAttackIndex_ = 0;
}

// An attack is over once its action is done, even if its skill still exists.
bool CreatureSkill::IsAttacking() const {
    return curNormalAttack_ && !curNormalAttack_->destroyed && !curNormalAttack_->HasFlag(SparkFlags::HasActionDone);
}

// With attacks {11, 12, 13}, index 1 gives 12, index 3 gives 0 and LOOP_INDEX gives the cycle
// attack. An empty list gives the cycle attack at any index.
int32_t CreatureSkill::NextNormalAttack() const {
    const std::vector<int32_t>& attacks = owner_->normalAttacks;
    if (curNormalAttackIndex_ == LOOP_INDEX || attacks.empty())
        return owner_->attackCfg ? owner_->attackCfg->CycleAttack : 0;
    const auto index = static_cast<size_t>(curNormalAttackIndex_);
    return index < attacks.size() ? attacks[index] : 0;
}
int32_t CreatureSkill::CurNormalAttack() const {
    return curNormalAttack_ ? curNormalAttack_->DataID() : 0;
}

// Reach is measured for the attack that comes next, so it can change within a combo. A target
// without a rigidbody counts as in reach.
bool CreatureSkill::IsInReach(const SparkTarget& target) const {
    return !target.rigidbody || GameSystemManager::Get<SkillSubSystem>()->IsDistanceAvaibleByRadius(
                                    owner_, NextNormalAttack(), transform->Position(),
                                    target.rigidbody->transform->Position(), target.rigidbody->Radius());
}

void CreatureSkill::AttackTarget(const SparkTarget& target) {
    // A target without a creature fails this test, so the code below can use target.creature
    // unchecked.
    const bool isFree = target.creature && (target.creature->IsState(CharacterState::Fighting) ||
                                            target.creature->IsState(CharacterState::Appearing));
    if (!isFree || !IsInReach(target)) {
        EndAutoAttack();
        if (Settings::Instance().ControlMode() == ControllMode::Casual) {
            owner_->StopMove();
            owner_->ResetBehaviorTree();
        }
        return;
    }
    // Tested after the target, so a lost target stops a casual player even if the auto attack has
    // already ended.
    if (!AutoAttackContinuously) return;

    const Ref<SkillArgument> argument = Make<SkillArgument>();
    argument->target = target;
    if (!target.position) argument->target.position = target.creature->transform->Position();
    // Several of these triggers can come from one attack, but the index may advance once. If
    // BeginDamageDetection moves it from 0 to 1, a later BeginOtherSkillInput just starts attack
    // 1.
    const auto hasMovedOn = std::make_shared<bool>(false);
    argument->onTrigger.Add(Bind(this, [this, target, hasMovedOn](Spark*, TriggerType type, const Value&) {
        const bool isHandOver = type == TriggerType::BeginOtherSkillInput;
        if (!isHandOver && type != TriggerType::BeginDamageDetection && type != TriggerType::Skill) return;
        if (!std::exchange(*hasMovedOn, true)) ToNextAttack();
        if (!isHandOver) return;
        // Runs before the next attack, so a listener that calls EndAutoAttack stops the chain
        // here.
        if (onAttackFinished_) onAttackFinished_();
        AttackTarget(target);
    }));
    argument->onDestroy.Add(Bind(this, [this](Spark* skill) {
        attackTimer_ = 0;
        startingReset_ = true;
        // The next attack may already have taken this place, so only the skill's own entry is
        // cleared.
        if (curNormalAttack_ == skill) curNormalAttack_ = nullptr;
    }));
    transform->LookAt(target.rigidbody ? target.rigidbody->transform->Position()
                                       : target.creature->transform->Position());
    if (!UseSkill(NextNormalAttack(), argument)) return;
    startingReset_ = false;
    // UseSkill returns just a bool, so the skill must be fetched before another one is used.
    curNormalAttack_ = GameSystemManager::Get<SkillSubSystem>()->lastUsedSkill;
}

// With three attacks and a cycle attack the index runs 0, 1, 2, LOOP_INDEX and stays there.
// Without one it runs 0, 1, 2, 0, and the return to 0 raises the event.
void CreatureSkill::ToNextAttack() {
    const auto count = static_cast<int32_t>(owner_->normalAttacks.size());
    const bool hasCycle = owner_->attackCfg && owner_->attackCfg->CycleAttack != 0;
    if (curNormalAttackIndex_ == LOOP_INDEX) {
        if (hasCycle) return;
        curNormalAttackIndex_ = -1; // the weapon was changed to one without a cycle attack
    }
    curNormalAttackIndex_++;
    if (curNormalAttackIndex_ < count) return;
    if (hasCycle) {
        if (curNormalAttackIndex_ == count) curNormalAttackIndex_ = LOOP_INDEX;
        return;
    }
    // Guards the modulo below against division by zero.
    if (count == 0) return;
    curNormalAttackIndex_ %= count;
    if (curNormalAttackIndex_ == 0) onLastAttackFinished_.Raise();
}

// Resets the combo after a pause. Only heroes with a weapon have one.
void CreatureSkill::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    if (!startingReset_ || !hasWeapon_) return;
    attackTimer_ += deltaTime;
    const FP gap = SkillDataWrapper::GetBaseAddition(*owner_, SkillGroupType::Skill, 0, SkillSlot::Attack,
                                                     FieldType::S_N_AttackGap, owner_->RelicCount())
                       .Apply(owner_->attackCfg ? owner_->attackCfg->AttackGap : 0);
    // The timer already includes this tick, so the pause before it must exceed the gap. With a gap
    // of 1 and ticks of 0.25, 1.25 isn't enough and 1.5 resets. This reset doesn't raise
    // onLastAttackFinished_.
    if (attackTimer_ <= gap + deltaTime) return;
    curNormalAttackIndex_ = 0;
    startingReset_ = false;
    attackTimer_ = 0;
}

} // namespace battle
