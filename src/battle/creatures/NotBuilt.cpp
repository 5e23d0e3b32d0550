// Answers for what isn't built yet.
#include "base/NotBuilt.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/sparks/SparkTarget.h"

namespace battle {

// The string is all that NotBuilt receives, so it must be changed together with the name of the
// class or method. The parameter has no name because it isn't read.
void PlayerCreature::SetSmashID(int32_t) {
    NotBuilt("PlayerCreature.SetSmashID");
}
void PlayerCreature::SetSpecialID(int32_t) {
    NotBuilt("PlayerCreature.SetSpecialID");
}
void PlayerCreature::SetShieldSkillID(int32_t) {
    NotBuilt("PlayerCreature.SetShieldSkillID");
}
// Members get just the initial values written in the class. Defaulting both here instead of in the
// header means that the code to create and destroy the members is generated in this file, with its
// includes.
PlayerCreature::PlayerCreature() = default;
PlayerCreature::~PlayerCreature() = default;
// The result of NotBuilt is returned as a Maybe here, and as a bool, number, enum, string or
// vector elsewhere. It has to convert to each of them, so a method with another kind of result
// compiles only if that conversion exists too.
Maybe<RGPlayer> PlayerCreature::Client() const {
    return NotBuilt("PlayerCreature.Client");
}
bool PlayerCreature::IsGhost() const {
    return NotBuilt("PlayerCreature.IsGhost");
}
ElementType PlayerCreature::MainWeaponElementType() const {
    return NotBuilt("PlayerCreature.MainWeaponElementType");
}
DisplayType PlayerCreature::MainWeaponDisplayType() const {
    return NotBuilt("PlayerCreature.MainWeaponDisplayType");
}
void PlayerCreature::AddWeaponChangeListener(WeaponChangeListener) {
    NotBuilt("PlayerCreature.AddWeaponChangeListener");
}
void PlayerCreature::RemoveWeaponChangeListener(const WeaponChangeListener&) {
    NotBuilt("PlayerCreature.RemoveWeaponChangeListener");
}
// The arguments are neither read nor kept, and the Init of the base class isn't called from here,
// unlike in NPCCreature.
void PlayerCreature::Init(const Ref<ICharacterDoll>&, const CharacterConfig*, const RoleDefine*,
                          const Ref<GeneralProperty>&, CharacterGroup) {
    NotBuilt("PlayerCreature.Init");
}
int32_t PlayerCreature::RelicCount() const {
    return NotBuilt("PlayerCreature.RelicCount");
}
void PlayerCreature::ResetNickName() {
    NotBuilt("PlayerCreature.ResetNickName");
}
// The list is an output parameter. Nothing is added to it here, so it keeps what the caller had
// put in.
void PlayerCreature::GetPropertyEffects(std::vector<PropertyEffect>&, SkillSlot) const {
    NotBuilt("PlayerCreature.GetPropertyEffects");
}
bool PlayerCreature::GetDamage(FP, FP, const FPVector3&, int32_t, bool, const HurtingReason&) {
    return NotBuilt("PlayerCreature.GetDamage");
}
void PlayerCreature::SetCurRage(FP) {
    NotBuilt("PlayerCreature.SetCurRage");
}
bool PlayerCreature::ContainsSkill(int32_t) const {
    return NotBuilt("PlayerCreature.ContainsSkill");
}
Maybe<HeroSkill> PlayerCreature::GetAttachedSkill(SkillSlot) const {
    return NotBuilt("PlayerCreature.GetAttachedSkill");
}
void PlayerCreature::OnDie(const FPVector3&, bool, const HurtingReason&, int32_t) {
    NotBuilt("PlayerCreature.OnDie");
}
void PlayerCreature::StartAppearing(bool) {
    NotBuilt("PlayerCreature.StartAppearing");
}
// Callers of the same method in NPCCreature get true when the state has just changed. Here the
// answer is whatever NotBuilt converts to.
bool PlayerCreature::UpdateAppearing(FP) {
    return NotBuilt("PlayerCreature.UpdateAppearing");
}
void PlayerCreature::SetBorn(FP) {
    NotBuilt("PlayerCreature.SetBorn");
}
void PlayerCreature::SetBattle(FP) {
    NotBuilt("PlayerCreature.SetBattle");
}
void PlayerCreature::OnMoving(TryMoveResult) {
    NotBuilt("PlayerCreature.OnMoving");
}
void PlayerCreature::OnStopMoving(bool) {
    NotBuilt("PlayerCreature.OnStopMoving");
}
bool PlayerCreature::DoesWeaponAcceptMove() {
    return NotBuilt("PlayerCreature.DoesWeaponAcceptMove");
}
void PlayerCreature::RecordBuffAdded(const Buff&) {
    NotBuilt("PlayerCreature.RecordBuffAdded");
}
bool PlayerCreature::IsPartOfAttacks(const SkillData&) const {
    return NotBuilt("PlayerCreature.IsPartOfAttacks");
}
// As with GetPropertyEffects, the caller's list isn't touched.
void PlayerCreature::FillUpSkillList(std::vector<int32_t>&) const {
    NotBuilt("PlayerCreature.FillUpSkillList");
}
std::string PlayerCreature::GetWeaponName(SkillSlot) const {
    return NotBuilt("PlayerCreature.GetWeaponName");
}
void PlayerCreature::ResetPlayerSkills() {
    NotBuilt("PlayerCreature.ResetPlayerSkills");
}
void PlayerCreature::ChangeSkills(const std::vector<int32_t>*, int32_t, int32_t, int32_t, int32_t, int32_t) {
    NotBuilt("PlayerCreature.ChangeSkills");
}
int32_t PlayerCreature::GetDefaultAttackSkillID() const {
    return NotBuilt("PlayerCreature.GetDefaultAttackSkillID");
}
// The reference isn't written, so the caller should initialise its variable and look at the
// returned bool before using it.
bool PlayerCreature::GetMainWeaponType(WeaponType&) const {
    return NotBuilt("PlayerCreature.GetMainWeaponType");
}
// The same holds for the range type as for the weapon type above.
bool PlayerCreature::GetStoneRangeType(SkillSlot, RangeType&) const {
    return NotBuilt("PlayerCreature.GetStoneRangeType");
}
TriggerSourceType PlayerCreature::GetSourceType(SkillSlot) {
    return NotBuilt("PlayerCreature.GetSourceType");
}
std::vector<int32_t> PlayerCreature::GetWeaponOrStoneAffixes(SkillSlot) const {
    return NotBuilt("PlayerCreature.GetWeaponOrStoneAffixes");
}
void PlayerCreature::UpdateWeaponOrStoneEffects(SkillSlot) {
    NotBuilt("PlayerCreature.UpdateWeaponOrStoneEffects");
}
void PlayerCreature::ReloadAI() {
    NotBuilt("PlayerCreature.ReloadAI");
}
bool PlayerCreature::AcceptInput() const {
    return NotBuilt("PlayerCreature.AcceptInput");
}
bool PlayerCreature::IsAcceptingMovingInput() const {
    return NotBuilt("PlayerCreature.IsAcceptingMovingInput");
}
void PlayerCreature::JoystickInput(FPVector2) {
    NotBuilt("PlayerCreature.JoystickInput");
}
void PlayerCreature::RollInput(const FPVector3&) {
    NotBuilt("PlayerCreature.RollInput");
}
// The delegate isn't called or stored here, so a caller gets no executeState through it.
void PlayerCreature::Navigate(const SparkTarget&, FP, Delegate<void(int32_t executeState)>) {
    NotBuilt("PlayerCreature.Navigate");
}
void PlayerCreature::StopNavigate() {
    NotBuilt("PlayerCreature.StopNavigate");
}
void PlayerCreature::PlayerDeadProcess(const FPVector3&, bool, const HurtingReason&, int32_t) {
    NotBuilt("PlayerCreature.PlayerDeadProcess");
}
void PlayerCreature::OnPlayDieAnimDone() {
    NotBuilt("PlayerCreature.OnPlayDieAnimDone");
}
// The pointer isn't dereferenced here, so a null definition makes no difference to this body.
void PlayerCreature::TriggerPlayerResurgenceDialogEvent(const GameplayLifeDefine*, bool) {
    NotBuilt("PlayerCreature.TriggerPlayerResurgenceDialogEvent");
}
void PlayerCreature::ConfirmRechallengeFinalBossRoom(bool) {
    NotBuilt("PlayerCreature.ConfirmRechallengeFinalBossRoom");
}
void PlayerCreature::Resurgence(float) {
    NotBuilt("PlayerCreature.Resurgence");
}
void PlayerCreature::End() {
    NotBuilt("PlayerCreature.End");
}
void PlayerCreature::DieAndEndGame() {
    NotBuilt("PlayerCreature.DieAndEndGame");
}
void PlayerCreature::InitiativelyDie(const FPVector3&, bool, const HurtingReason&) {
    NotBuilt("PlayerCreature.InitiativelyDie");
}
bool PlayerCreature::FreeSwitch(TrophyHeroType, TrophySwitchType, HeroHandOffType) {
    return NotBuilt("PlayerCreature.FreeSwitch");
}
void PlayerCreature::OnUnloadRoom() {
    NotBuilt("PlayerCreature.OnUnloadRoom");
}
void PlayerCreature::GhostAI() {
    NotBuilt("PlayerCreature.GhostAI");
}
// Defaulted in the source file for the same reason as those of PlayerCreature. Setting up and
// tearing down belong to OnInit and OnUninit, not to these two.
PlayerManager::PlayerManager() = default;
PlayerManager::~PlayerManager() = default;
void PlayerManager::OnInit() {
    NotBuilt("PlayerManager.OnInit");
}
void PlayerManager::OnUninit() {
    NotBuilt("PlayerManager.OnUninit");
}
void PlayerManager::ResetPlayerCount(int32_t) {
    NotBuilt("PlayerManager.ResetPlayerCount");
}
void PlayerManager::SetPlayer(int32_t, PlayerCreature*) {
    NotBuilt("PlayerManager.SetPlayer");
}
// The result is a Maybe, so callers have to allow for there being no player.
Maybe<PlayerCreature> PlayerManager::MyOwnPlayer() const {
    return NotBuilt("PlayerManager.MyOwnPlayer");
}
bool PlayerManager::IsPlayerInState(CharacterState) const {
    return NotBuilt("PlayerManager.IsPlayerInState");
}
bool PlayerManager::DoesPlayerHaveFlag(CreatureFlag) const {
    return NotBuilt("PlayerManager.DoesPlayerHaveFlag");
}
bool PlayerManager::IsPlayerNotDead(bool) const {
    return NotBuilt("PlayerManager.IsPlayerNotDead");
}
// None of the three output parameters is written. They hold the caller's own values afterwards, so
// the returned bool has to be looked at first.
bool PlayerManager::GetAverageGeometryInfo(FP&, FPVector3&, FPVector3&) const {
    return NotBuilt("PlayerManager.GetAverageGeometryInfo");
}
void PlayerManager::SetOutOfBattle(bool) {
    NotBuilt("PlayerManager.SetOutOfBattle");
}
void PlayerManager::AbortMoves() {
    NotBuilt("PlayerManager.AbortMoves");
}
// The creature, the drop and the number are all left unread, so nothing about them is changed by
// this body.
void PlayerManager::Drop(BattleCreature*, const ChallengeExtraDrop&, float) {
    NotBuilt("PlayerManager.Drop");
}
void PlayerManager::OnRoomCleaned(Room*, bool, RoomClearEvent, int32_t) {
    NotBuilt("PlayerManager.OnRoomCleaned");
}
void PlayerManager::SingleMode_CheckIsPlayerDead(bool) {
    NotBuilt("PlayerManager.SingleMode_CheckIsPlayerDead");
}
void PlayerManager::KillAllMyOwnAttendants() {
    NotBuilt("PlayerManager.KillAllMyOwnAttendants");
}

} // namespace battle
