/*
 * Runs a player's three skill buttons and the resource behind each: power for the smash skill, a
 * buff for the special skill, and a shield value from 0 to 1. The input handlers check the
 * resource, ask the skill device to start the skill, and for smash and special charge the cost
 * after it has started. OnTick regenerates power and drains, locks or refills the shield. The
 * skill and token callbacks maintain a counter and a list that hold regeneration back during a
 * smash. Null skill data means that the player has no such skill, so the setters come before any
 * use.
 */
#include "battle/creatures/PlayerSkill.h"

#include "base/Text.h"
#include "base/math/FPMath.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/SkillData.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/ShowTypes.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillDataWrapper.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"

#include <algorithm>

namespace battle {

namespace {

// The ID of the buff that permits the special skill is itself a property of the player.
// CanUseSpecial tests for this buff and UseSpecialSkill removes it.
int32_t RageBuffOf(const BattleCreature& player) {
    return player.BaseProperty()->Get(Attribute::AngerBuff).ToInt();
}

} // namespace

PlayerSkill::PlayerSkill() = default;
PlayerSkill::~PlayerSkill() = default;

void PlayerSkill::OnInit() {
    Component::OnInit();
    player_ = actor->GetComponent<PlayerCreature>();
}

void PlayerSkill::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    spawningTokenIDs_.clear(); // creatures that haven't appeared by now won't
    RegeneratePower(deltaTime);
    UpdateShield(deltaTime);
}

// The smash skill and its power.

void PlayerSkill::InitSmash() {
    if (player_->SmashID() <= 0) return;
    SetSmashSkill(player_->SmashID());
    GameSystemManager::SendMessage(GameEventDef::PowerChangeEvent, 0, MaxPower(), UseCount());
}

// An ID without a config removes the skill and its power. Changing to another valid skill keeps
// the power collected so far.
void PlayerSkill::SetSmashSkill(int32_t smashID) {
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(smashID);
    if (!skill) {
        smashSkillData_ = nullptr;
        power_ = 0;
        return;
    }
    smashSkillData_ = std::make_unique<SkillDataWrapper>(nullptr, player_, skill);
    UpdatePowerBar();
}

// The config's cd is the power cost of one charge, so 2 charges at a cd of 40 make a bar of 80.
// Without a smash skill the result is 1, not 0.
FP PlayerSkill::MaxPower() const {
    return smashSkillData_ ? smashSkillData_->UseCount() * smashSkillData_->rawData->cd : FP(1);
}
// The wrapper's count can have a fraction: 2.5 gives 2 here and 0.5 in OverflowCount. The 0 during
// a knockdown makes CanUseSmash fail.
int32_t PlayerSkill::UseCount() const {
    if (!smashSkillData_ || player_->IsState(CharacterState::Knockdown)) return 0;
    return FloorToInt(smashSkillData_->UseCount());
}
float PlayerSkill::OverflowCount() const {
    return smashSkillData_ ? (smashSkillData_->UseCount() - UseCount()).ToFloat() : 0;
}

// With 2 charges at a cd of 40, a rate of 0.5 adds 40 to the bar, or 20 with `separate`. The count
// is 0 during a knockdown, so `separate` then adds nothing, which also avoids a division by zero.
// The sum isn't capped here.
void PlayerSkill::AddPower(FP rate, bool separate) {
    const int32_t useCount = UseCount();
    if (!separate)
        power_ += rate * MaxPower();
    else if (useCount > 0)
        power_ += rate * MaxPower() / useCount;
    UpdatePowerBar();
}

void PlayerSkill::FillPower() {
    // Max keeps a surplus that AddPower may have left above the full bar.
    power_ = Max(power_, MaxPower());
    UpdatePowerBar();
}

void PlayerSkill::UpdatePowerBar() {
    if (smashSkillData_) player_->doll->UpdatePowerBar(power_, MaxPower(), UseCount(), OverflowCount());
}
void PlayerSkill::TellPower() {
    UpdatePowerBar();
    GameSystemManager::SendMessage(GameEventDef::PowerChangeEvent, power_, MaxPower(), UseCount());
}

// Power doesn't regenerate while a smash is running or any of its summoned creatures is alive.
void PlayerSkill::RegeneratePower(FP deltaTime) {
    if (!smashSkillData_ || smashSkillCounter_ >= 1) return;
    if (std::ranges::any_of(tokens_, [](const Ref<BattleCreature>& token) { return !token->IsDead(); })) return;
    // The cap also removes a surplus above the full bar, on the first tick that regenerates.
    power_ = Min(MaxPower(), power_ + deltaTime * player_->AffectedProperty().Get(Attribute::ManaRestoreRate));
    TellPower();
}

// The type is taken from the root skill, so moves started by a smash count as part of it. Creation
// and destruction must get the same answer for a skill, or smashSkillCounter_ drifts and
// regeneration stalls.
bool PlayerSkill::IsSmashOf(const Skill* skill) const {
    return skill->IsMoves() && skill->owner && skill->owner->ID == player_->ID &&
           skill->RootSkill()->Type() == SkillType::Powerful;
}
void PlayerSkill::OnSkillCreated(Skill* skill) {
    if (IsSmashOf(skill)) smashSkillCounter_++;
}
void PlayerSkill::OnSkillDestroyed(Skill* skill) {
    if (IsSmashOf(skill)) smashSkillCounter_--;
}

void PlayerSkill::OnTokenBeginToSpawnEvent(int32_t tokenID, BattleCreature* summoner, SpawnReason reason) {
    if (reason == SpawnReason::Smash && summoner == player_) spawningTokenIDs_.push_back(tokenID);
}
// This event doesn't name the summoner, so the creature is matched by role ID with one announced
// since the last tick. Each match uses up one entry: two creatures of the same role need two
// announcements.
void PlayerSkill::OnTokenSpawnedEvent(BattleCreature* token, SpawnReason reason) {
    if (reason != SpawnReason::Smash || !token->externalCfg) return;
    const auto expected = std::ranges::find(spawningTokenIDs_, token->externalCfg->ID);
    if (expected == spawningTokenIDs_.end()) return;
    spawningTokenIDs_.erase(expected);
    tokens_.emplace_back(token);
    token->onDieEvent.Add(Bind(this, [this](BattleCreature* dead) { std::erase(tokens_, dead); }));
}

// Skill buttons.

bool PlayerSkill::IsUsable() const {
    const GameStatus status = GameEnvironment::Status();
    return player_->IsState(CharacterState::Fighting) && status != GameStatus::Loading && status != GameStatus::Story &&
           status != GameStatus::Performance;
}
// One charge must be paid for, not the whole bar. The count is tested as well because it can be 0
// with enough power, as in a knockdown.
bool PlayerSkill::CanUseSmash() const {
    return smashSkillData_ && power_ >= smashSkillData_->rawData->cd && UseCount() > 0;
}
bool PlayerSkill::CanUseSpecial() const {
    return GameSystemManager::Get<BuffSubSystem>()->HasBuff(player_, RageBuffOf(*player_));
}

void PlayerSkill::OnSmashInput() {
    // The trigger fires for every press, even if the skill can't be used.
    player_->Trigger(TriggerOccasion::TouchScreen);
    if (!IsUsable()) return;
    if (CanUseSmash()) {
        UseSmashSkill(Make<SkillArgument>());
        return;
    }
    // A press without enough power still lowers a raised shield.
    AbortShield();
    if (smashSkillData_) player_->doll->PlayAngryEffect();
}

void PlayerSkill::OnSpecialInput() {
    UseSpecialSkill(Make<SkillArgument>());
}

bool PlayerSkill::UseSmashSkill(const Ref<SkillArgument>& argument) {
    // UseSkill stands last because it starts the skill; a refusal by any of the three leaves the
    // power untouched.
    if (!IsUsable() || !CanUseSmash() || !player_->skillDevice->UseSkill(player_->SmashID(), argument)) return false;
    power_ -= smashSkillData_->rawData->cd;
    TellPower();
    return true;
}

bool PlayerSkill::UseSpecialSkill(const Ref<SkillArgument>& argument) {
    if (!IsUsable() || !CanUseSpecial() || !player_->skillDevice->UseSkill(player_->SpecialID(), argument))
        return false;
    // If the buff stayed, CanUseSpecial would remain true after the use. Its ID is read again from
    // the player's properties.
    GameSystemManager::SendMessage(GameEventDef::RemoveBuff, player_, RageBuffOf(*player_), -1, false);
    player_->anger->AddAnger(-player_->BaseProperty()->MaxAnger(), false);
    return true;
}

// The shield.

void PlayerSkill::SetShieldSkill(int32_t shieldID) {
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(shieldID);
    // A new shield starts full. Without one the value of 0 makes OnShieldInput refuse, and the
    // null data keeps UpdateShield from refilling it.
    shieldSkillData_ = skill ? std::make_unique<SkillDataWrapper>(nullptr, player_, skill) : nullptr;
    if (skill)
        SetShieldValue(1);
    else
        shieldValue_ = 0;
}

// Callers may pass values outside the range; the clamp makes exact comparisons with 0 and 1
// reliable.
void PlayerSkill::SetShieldValue(FP value) {
    shieldValue_ = Clamp(value, 0, 1);
    player_->doll->UpdateShieldBar(shieldValue_);
}
void PlayerSkill::ShowShieldState(ShieldState state) {
    player_->doll->UpdateShieldState(static_cast<int32_t>(state));
}

void PlayerSkill::AbortMoves() {
    GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(player_, 0, true, false, false);
}
void PlayerSkill::AbortShield() {
    // Without this test a press on the smash button would also interrupt moves that have nothing
    // to do with the shield.
    if (shielding_) AbortMoves();
}

void PlayerSkill::OnShieldInput() {
    if (shielding_ || shieldValue_ <= 0 || shieldCD_ > 0 || !IsUsable()) return;
    // The shield requires a weapon.
    if (!player_->client || !player_->client->IsSkillAvailable(SkillSlot::Attack)) return;
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    // The destruction of the argument signals the end of the shield skill, so the handler must be
    // bound before UseSkill receives the argument.
    argument->onDestroy.Add(Bind(this, [this](Spark*) {
        shielding_ = false;
        ShowShieldState(ShieldState::Ready);
    }));
    if (!player_->skillDevice->UseSkill(player_->ShieldSkillID(), argument)) return;
    shielding_ = true;
    ShowShieldState(ShieldState::Shielding);
}

// Exactly one phase runs per tick: draining while shielding, then the cooldown if the shield ran
// empty, otherwise recovery. With a lossShieldPs of 0.25 a full shield lasts 4 seconds if nothing
// hits it.
void PlayerSkill::UpdateShield(FP deltaTime) {
    if (!shieldSkillData_) return;
    if (shielding_) {
        SetShieldValue(shieldValue_ - deltaTime * shieldSkillData_->rawData->lossShieldPs);
        if (shieldValue_ > 0) return;
        // Aborting can destroy the skill's argument, whose handler shows Ready. Exhausted is
        // therefore shown last.
        AbortMoves();
        shieldCD_ = Global::Define()->ShieldExhaustedCD;
        shielding_ = false;
        ShowShieldState(ShieldState::Exhausted);
    } else if (shieldCD_ > 0) {
        shieldCD_ -= deltaTime;
        if (shieldCD_ <= 0) ShowShieldState(ShieldState::Ready);
    } else if (shieldValue_ < 1) {
        SetShieldValue(shieldValue_ + deltaTime * shieldSkillData_->rawData->recoverShieldPs);
    }
}

void PlayerSkill::OnGetCollected(FP takeShield, const std::optional<FPVector3>& hitPoint) {
    if (!shielding_ || !shieldSkillData_) return; // the weapon may have changed
    // A takeShield of 0.5 at a lossShieldRate of 0.3 costs 0.15 of the shield and shows as 15%.
    const FP loss = takeShield * shieldSkillData_->rawData->lossShieldRate;
    // The bar isn't redrawn here; the next UpdateShield does that.
    shieldValue_ = Clamp(shieldValue_ - loss, 0, 1);
    const FPVector3 place = hitPoint.value_or(transform->Position());
    if (shieldValue_ == 0) {
        GameSystemManager::Get<SkillSubSystem>()->AbortShield(player_);
        player_->doll->ShowTips(TipsType::BrokenShield, "", place);
    } else {
        player_->doll->ShowTips(TipsType::TakeShield, Format("{0}%", (loss * 100).ToInt()), place);
    }
}

} // namespace battle
