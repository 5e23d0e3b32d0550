// Answers for what isn't built yet.
#include "base/NotBuilt.h"
#include "base/Exceptions.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/BattleTriggerContext.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreateNPCParam.h"
#include "battle/creatures/CreatureDeathProcess.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CustomFloorProp.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/Knockdown.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Relic.h"
#include "battle/creatures/Retinue.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/StuffProto.h"
#include "battle/shell/ICharacterDoll.h"
#include "engine/movement/Rigidbody.h"

namespace battle {
BattleCreature::BattleCreature() = default;
BattleCreature::~BattleCreature() = default;
const std::string& BattleCreature::ActorName() const {
    NotBuilt("BattleCreature.ActorName");
    throw NotSupportedException("");
}
Maybe<ICharacterDoll> BattleCreature::Doll() const {
    return NotBuilt("BattleCreature.Doll");
}
ITransformInfo* BattleCreature::TransformInfo() const {
    return NotBuilt("BattleCreature.TransformInfo");
}
Maybe<IHumanBodyInfo> BattleCreature::HumanBodyInfo() const {
    return NotBuilt("BattleCreature.HumanBodyInfo");
}
Maybe<ICreaturePropertyInfo> BattleCreature::BasicProperty() const {
    return NotBuilt("BattleCreature.BasicProperty");
}
Ref<ICreaturePropertyInfo> BattleCreature::VarietyProperty() const {
    return NotBuilt("BattleCreature.VarietyProperty");
}
void BattleCreature::GetAffixeList(std::vector<int32_t>&) const {
    NotBuilt("BattleCreature.GetAffixeList");
}
void BattleCreature::GetAffixeListSorted(std::vector<int32_t>&) const {
    NotBuilt("BattleCreature.GetAffixeListSorted");
}
void BattleCreature::AddDieAnimationFinishListener(Listener) {
    NotBuilt("BattleCreature.AddDieAnimationFinishListener");
}
void BattleCreature::RemoveDieAnimationFinishListener(const Listener&) {
    NotBuilt("BattleCreature.RemoveDieAnimationFinishListener");
}
int32_t BattleCreature::GetRelicTriggerCount(const RelicProto&) const {
    return NotBuilt("BattleCreature.GetRelicTriggerCount");
}
void BattleCreature::Init(const Ref<ICharacterDoll>&, const CharacterConfig*, const RoleDefine*,
                          const Ref<GeneralProperty>&, CharacterGroup) {
    NotBuilt("BattleCreature.Init");
}
void BattleCreature::ResetNickName() {
    NotBuilt("BattleCreature.ResetNickName");
}
void BattleCreature::GetPropertyEffects(std::vector<PropertyEffect>&, SkillSlot) const {
    NotBuilt("BattleCreature.GetPropertyEffects");
}
void BattleCreature::SetBattle(FP) {
    NotBuilt("BattleCreature.SetBattle");
}
bool BattleCreature::ContainsSkill(int32_t) const {
    return NotBuilt("BattleCreature.ContainsSkill");
}
void BattleCreature::FillUpSkillList(std::vector<int32_t>&) const {
    NotBuilt("BattleCreature.FillUpSkillList");
}
void BattleCreature::RecordBuffAdded(const Buff&) {
    NotBuilt("BattleCreature.RecordBuffAdded");
}
void BattleCreature::OnTick(FP) {
    NotBuilt("BattleCreature.OnTick");
}
void BattleCreature::OnUninit() {
    NotBuilt("BattleCreature.OnUninit");
}
void BattleCreature::Release() {
    NotBuilt("BattleCreature.Release");
}
void BattleCreature::SetProperty(const Ref<GeneralProperty>&) {
    NotBuilt("BattleCreature.SetProperty");
}
void BattleCreature::SetDoll(const Ref<ICharacterDoll>&) {
    NotBuilt("BattleCreature.SetDoll");
}
void BattleCreature::InitOwnBuffs() {
    NotBuilt("BattleCreature.InitOwnBuffs");
}
bool BattleCreature::InPreviewMode() const {
    return NotBuilt("BattleCreature.InPreviewMode");
}
int32_t BattleCreature::PlayerIndex() const {
    return NotBuilt("BattleCreature.PlayerIndex");
}
Maybe<GeneralProperty> BattleCreature::BaseProperty() const {
    return NotBuilt("BattleCreature.BaseProperty");
}
GeneralProperty& BattleCreature::AffectedProperty(SkillSlot) const {
    NotBuilt("BattleCreature.AffectedProperty");
    throw NotSupportedException("");
}
FP BattleCreature::LifeRate() const {
    return NotBuilt("BattleCreature.LifeRate");
}
Maybe<CreatureNavigator> BattleCreature::CNavigator() const {
    return NotBuilt("BattleCreature.CNavigator");
}
int32_t BattleCreature::NextNormalAttack() const {
    return NotBuilt("BattleCreature.NextNormalAttack");
}
bool BattleCreature::HasAttributes(int32_t, FlagsRelation) const {
    return NotBuilt("BattleCreature.HasAttributes");
}
void BattleCreature::AddOnBattleReadyListener(Delegate<void(BattleCreature*)>) {
    NotBuilt("BattleCreature.AddOnBattleReadyListener");
}
void BattleCreature::TriggerPropertyChanged(bool) {
    NotBuilt("BattleCreature.TriggerPropertyChanged");
}
void BattleCreature::TrigerAffixeChanged() {
    NotBuilt("BattleCreature.TrigerAffixeChanged");
}
void BattleCreature::SetExtraPropertyEffects(std::vector<PropertyEffect>) {
    NotBuilt("BattleCreature.SetExtraPropertyEffects");
}
void BattleCreature::AddExtraPropertyEffects(const std::vector<PropertyEffect>&) {
    NotBuilt("BattleCreature.AddExtraPropertyEffects");
}
void BattleCreature::ShowBody(bool) {
    NotBuilt("BattleCreature.ShowBody");
}
void BattleCreature::ShowWeapons(SkillSlot) {
    NotBuilt("BattleCreature.ShowWeapons");
}
void BattleCreature::HideWeapons(SkillSlot) {
    NotBuilt("BattleCreature.HideWeapons");
}
void BattleCreature::ShowDefaultNodes(bool) {
    NotBuilt("BattleCreature.ShowDefaultNodes");
}
void BattleCreature::SetTauntCreature(BattleCreature*) {
    NotBuilt("BattleCreature.SetTauntCreature");
}
void BattleCreature::SummonCreatureToken(int32_t, SpawnReason, const FPVector3&, const FPQuaternion&, bool) {
    NotBuilt("BattleCreature.SummonCreatureToken");
}
bool BattleCreature::GetDamage(FP, FP, const FPVector3&, int32_t, bool, const HurtingReason&) {
    return NotBuilt("BattleCreature.GetDamage");
}
void BattleCreature::GetHeal(FP, bool, int32_t, const HurtingReason&) {
    NotBuilt("BattleCreature.GetHeal");
}
void BattleCreature::SetCurHP(FP, bool) {
    NotBuilt("BattleCreature.SetCurHP");
}
void BattleCreature::SetCurRage(FP) {
    NotBuilt("BattleCreature.SetCurRage");
}
void BattleCreature::ApplyLife() {
    NotBuilt("BattleCreature.ApplyLife");
}
FP BattleCreature::GetResistanceFactor(int32_t, FP) const {
    return NotBuilt("BattleCreature.GetResistanceFactor");
}
void BattleCreature::OnDie(const FPVector3&, bool, const HurtingReason&, int32_t) {
    NotBuilt("BattleCreature.OnDie");
}
void BattleCreature::PlayDieAnim(Action, Action) {
    NotBuilt("BattleCreature.PlayDieAnim");
}
void BattleCreature::InvokeDieCallback() {
    NotBuilt("BattleCreature.InvokeDieCallback");
}
void BattleCreature::SetDrops(std::vector<StuffProto>, float) {
    NotBuilt("BattleCreature.SetDrops");
}
void BattleCreature::TransferDrops(std::vector<StuffProto>&, float&) {
    NotBuilt("BattleCreature.TransferDrops");
}
void BattleCreature::SetChallengeExtraDrop(RoomChallenge*, int32_t) {
    NotBuilt("BattleCreature.SetChallengeExtraDrop");
}
void BattleCreature::Move(const FPVector3&) {
    NotBuilt("BattleCreature.Move");
}
void BattleCreature::Translate(const FPVector3&) {
    NotBuilt("BattleCreature.Translate");
}
void BattleCreature::StopMove() {
    NotBuilt("BattleCreature.StopMove");
}
TryMoveResult BattleCreature::TryMove() {
    return NotBuilt("BattleCreature.TryMove");
}
void BattleCreature::SetWalkAndRunAnimationScale(FP, FP) {
    NotBuilt("BattleCreature.SetWalkAndRunAnimationScale");
}
FP BattleCreature::GetRealTimeRunSpeed() const {
    return NotBuilt("BattleCreature.GetRealTimeRunSpeed");
}
void BattleCreature::AssembleAI(std::string_view) {
    NotBuilt("BattleCreature.AssembleAI");
}
void BattleCreature::EnableBehaviorTree(bool) {
    NotBuilt("BattleCreature.EnableBehaviorTree");
}
void BattleCreature::ResetBehaviorTree() {
    NotBuilt("BattleCreature.ResetBehaviorTree");
}
void BattleCreature::RestartAI() {
    NotBuilt("BattleCreature.RestartAI");
}
void BattleCreature::DestroyBehaviorTree() {
    NotBuilt("BattleCreature.DestroyBehaviorTree");
}
void BattleCreature::SendBehaviorTreeEvent(CreatureEvent) {
    NotBuilt("BattleCreature.SendBehaviorTreeEvent");
}
void BattleCreature::ReAssembleNavigator() {
    NotBuilt("BattleCreature.ReAssembleNavigator");
}
void BattleCreature::RebindAnimEvent(bool) {
    NotBuilt("BattleCreature.RebindAnimEvent");
}
void BattleCreature::BindSkills(std::vector<int32_t>) {
    NotBuilt("BattleCreature.BindSkills");
}
void BattleCreature::BindExtraSkills(const std::vector<int32_t>&) {
    NotBuilt("BattleCreature.BindExtraSkills");
}
bool BattleCreature::BindEvent(const AnimationClipInfo&, FP, int32_t, int32_t, int32_t) {
    return NotBuilt("BattleCreature.BindEvent");
}
Maybe<Animation> BattleCreature::GetAnimClip(const std::string&) const {
    return NotBuilt("BattleCreature.GetAnimClip");
}
void BattleCreature::PlayAction(std::string_view, FP, FP) {
    NotBuilt("BattleCreature.PlayAction");
}
void BattleCreature::TransferAnim(std::string_view, bool) {
    NotBuilt("BattleCreature.TransferAnim");
}
bool BattleCreature::IsInAnimState(std::string_view) const {
    return NotBuilt("BattleCreature.IsInAnimState");
}
int32_t BattleCreature::GetSkillIDByIndex(int32_t) const {
    return NotBuilt("BattleCreature.GetSkillIDByIndex");
}
void BattleCreature::AddSkillOverride(SkillGroupType, int32_t, int32_t) {
    NotBuilt("BattleCreature.AddSkillOverride");
}
void BattleCreature::RemoveSkillOverride(SkillGroupType, int32_t, int32_t) {
    NotBuilt("BattleCreature.RemoveSkillOverride");
}
bool BattleCreature::CanOverride(SkillGroupType, int32_t, int32_t) const {
    return NotBuilt("BattleCreature.CanOverride");
}
int32_t BattleCreature::GetRealSkillID(SkillGroupType, int32_t) const {
    return NotBuilt("BattleCreature.GetRealSkillID");
}
Maybe<BattleTrigger> BattleCreature::AddTrigger(TriggerSourceType, int32_t, int32_t, SkillLimits) {
    return NotBuilt("BattleCreature.AddTrigger");
}
bool BattleCreature::RemoveTrigger(BattleTrigger*) {
    return NotBuilt("BattleCreature.RemoveTrigger");
}
void BattleCreature::RemoveAllTriggers() {
    NotBuilt("BattleCreature.RemoveAllTriggers");
}
void BattleCreature::EnableTriggers(bool) {
    NotBuilt("BattleCreature.EnableTriggers");
}
void BattleCreature::Trigger(TriggerOccasion, BattleTriggerInput*, bool) {
    NotBuilt("BattleCreature.Trigger");
}
void BattleCreature::MakeTriggersResetTimerNeeded() {
    NotBuilt("BattleCreature.MakeTriggersResetTimerNeeded");
}
bool BattleCreature::CanGetHurt() const {
    return NotBuilt("BattleCreature.CanGetHurt");
}
void BattleCreature::CheckDeathFlag(FP) {
    NotBuilt("BattleCreature.CheckDeathFlag");
}
void BattleCreature::DieCallback(bool) {
    NotBuilt("BattleCreature.DieCallback");
}
void BattleCreature::RaiseDieAnimationFinish() {
    NotBuilt("BattleCreature.RaiseDieAnimationFinish");
}
void BattleCreature::OnPlayDieAnimDone() {
    NotBuilt("BattleCreature.OnPlayDieAnimDone");
}
void BattleCreature::OnPlayDieAnimBreak() {
    NotBuilt("BattleCreature.OnPlayDieAnimBreak");
}
void BattleCreature::RiseTaskEvent(const HurtingReason&, int32_t) {
    NotBuilt("BattleCreature.RiseTaskEvent");
}
void BattleCreature::Drop() {
    NotBuilt("BattleCreature.Drop");
}
void BattleCreature::UpdateMovement(FP) {
    NotBuilt("BattleCreature.UpdateMovement");
}
void BattleCreature::RaiseSummoned(BattleCreature*, SpawnReason) {
    NotBuilt("BattleCreature.RaiseSummoned");
}
void BattleCreature::CheckRemoveTriggers() {
    NotBuilt("BattleCreature.CheckRemoveTriggers");
}
void BattleCreature::RemoveTriggerFromArray(BattleTrigger*) {
    NotBuilt("BattleCreature.RemoveTriggerFromArray");
}
void BattleCreature::ForgetRemovedTriggers() {
    NotBuilt("BattleCreature.ForgetRemovedTriggers");
}
void PlayerCreature::SetSmashID(int32_t) {
    NotBuilt("PlayerCreature.SetSmashID");
}
void PlayerCreature::SetSpecialID(int32_t) {
    NotBuilt("PlayerCreature.SetSpecialID");
}
void PlayerCreature::SetShieldSkillID(int32_t) {
    NotBuilt("PlayerCreature.SetShieldSkillID");
}
PlayerCreature::PlayerCreature() = default;
PlayerCreature::~PlayerCreature() = default;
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
bool PlayerCreature::GetMainWeaponType(WeaponType&) const {
    return NotBuilt("PlayerCreature.GetMainWeaponType");
}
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
void PlayerCreature::SetClient(Ref<RGPlayer>) {
    NotBuilt("PlayerCreature.SetClient");
}
void PlayerCreature::InitClient(const Ref<RGPlayer>&) {
    NotBuilt("PlayerCreature.InitClient");
}
void PlayerCreature::TriggerSpawnedEvent() {
    NotBuilt("PlayerCreature.TriggerSpawnedEvent");
}
void PlayerCreature::TriggerClientInitEvent(bool, bool) {
    NotBuilt("PlayerCreature.TriggerClientInitEvent");
}
void PlayerCreature::RecoverTriggerStates(const std::vector<BattleTriggerState>&) {
    NotBuilt("PlayerCreature.RecoverTriggerStates");
}
void PlayerCreature::TriggerWeaponChanged(SkillSlot, bool) {
    NotBuilt("PlayerCreature.TriggerWeaponChanged");
}
void PlayerCreature::UpdateHeroStatus() {
    NotBuilt("PlayerCreature.UpdateHeroStatus");
}
void PlayerCreature::RestoreBattleData() {
    NotBuilt("PlayerCreature.RestoreBattleData");
}
void PlayerCreature::GhostAI() {
    NotBuilt("PlayerCreature.GhostAI");
}
CreatureSubSystem::CreatureSubSystem() = default;
CreatureSubSystem::~CreatureSubSystem() = default;
void CreatureSubSystem::Initialize() {
    NotBuilt("CreatureSubSystem.Initialize");
}
void CreatureSubSystem::OnTick(FP) {
    NotBuilt("CreatureSubSystem.OnTick");
}
void CreatureSubSystem::Uninitialize() {
    NotBuilt("CreatureSubSystem.Uninitialize");
}
Maybe<PlayerCreature> CreatureSubSystem::MyOwnPlayer() const {
    return NotBuilt("CreatureSubSystem.MyOwnPlayer");
}
Maybe<PlayerCreature> CreatureSubSystem::GetPlayerCreature(int32_t) const {
    return NotBuilt("CreatureSubSystem.GetPlayerCreature");
}
void CreatureSubSystem::ResetPlayerCount(int32_t) {
    NotBuilt("CreatureSubSystem.ResetPlayerCount");
}
void CreatureSubSystem::GetAllCreatures(std::vector<BattleCreature*>&) const {
    NotBuilt("CreatureSubSystem.GetAllCreatures");
}
void CreatureSubSystem::DestroyCreature(BattleCreature*, bool) {
    NotBuilt("CreatureSubSystem.DestroyCreature");
}
void CreatureSubSystem::ClearAllCorpses() {
    NotBuilt("CreatureSubSystem.ClearAllCorpses");
}
void CreatureSubSystem::NoticeCreatureDying(BattleCreature*) {
    NotBuilt("CreatureSubSystem.NoticeCreatureDying");
}
void CreatureSubSystem::KillAllMonsters(int32_t) {
    NotBuilt("CreatureSubSystem.KillAllMonsters");
}
void CreatureSubSystem::KillTarget(SkillTargetType) {
    NotBuilt("CreatureSubSystem.KillTarget");
}
void CreatureSubSystem::DestroyDeadPlayers() {
    NotBuilt("CreatureSubSystem.DestroyDeadPlayers");
}
void CreatureSubSystem::EnableAllBehaviors(bool) {
    NotBuilt("CreatureSubSystem.EnableAllBehaviors");
}
void CreatureSubSystem::EnableMonsterBehaviors(bool) {
    NotBuilt("CreatureSubSystem.EnableMonsterBehaviors");
}
void CreatureSubSystem::RebindAllAnimEvents() {
    NotBuilt("CreatureSubSystem.RebindAllAnimEvents");
}
void CreatureSubSystem::EnableFlag(CreatureSubSystemFlag, bool) {
    NotBuilt("CreatureSubSystem.EnableFlag");
}
Maybe<PlayerCreature> CreatureSubSystem::CreateMyOwnCharacter(const Ref<RGPlayer>&, const FPVector3&,
                                                              const FPQuaternion&, int32_t, bool, bool, bool, bool,
                                                              HeroStatus) {
    return NotBuilt("CreatureSubSystem.CreateMyOwnCharacter");
}
void CreatureSubSystem::SpawnPlayerAt(const Ref<RGPlayer>&, const FPVector3&, const FPQuaternion&, HeroStatus) {
    NotBuilt("CreatureSubSystem.SpawnPlayerAt");
}
void CreatureSubSystem::ResetPlayerPosition(const GridMap2D&, RGPlayer*, const FPVector3&) {
    NotBuilt("CreatureSubSystem.ResetPlayerPosition");
}
void CreatureSubSystem::SpawnFriends() {
    NotBuilt("CreatureSubSystem.SpawnFriends");
}
Maybe<PlayerCreature> CreatureSubSystem::CreatePreiviewPlayer(const RoleDefine*, int32_t, const FPVector3&,
                                                              const FPQuaternion&) {
    return NotBuilt("CreatureSubSystem.CreatePreiviewPlayer");
}
bool CreatureSubSystem::SwitchHero(int32_t, int32_t) {
    return NotBuilt("CreatureSubSystem.SwitchHero");
}
void CreatureSubSystem::SwitchPlayerSuccess(PlayerCreature*) {
    NotBuilt("CreatureSubSystem.SwitchPlayerSuccess");
}
void CreatureSubSystem::SwitchToGhost(int32_t) {
    NotBuilt("CreatureSubSystem.SwitchToGhost");
}
Maybe<MonsterCreature> CreatureSubSystem::CreateMonster(int32_t, int32_t, const FPVector3&, const FPQuaternion&, bool,
                                                        bool, bool, bool, BattleCreature*) {
    return NotBuilt("CreatureSubSystem.CreateMonster");
}
Maybe<MonsterCreature> CreatureSubSystem::CreateMonsterToken(BattleCreature*, SpawnReason, int32_t, const FPVector3&,
                                                             const FPQuaternion&, bool, bool, bool) {
    return NotBuilt("CreatureSubSystem.CreateMonsterToken");
}
Maybe<FriendCreature> CreatureSubSystem::CreateFriend(int32_t, int32_t, const FPVector3&, const FPQuaternion&, bool,
                                                      const Delegate<void(BattleCreature*)>&, bool) {
    return NotBuilt("CreatureSubSystem.CreateFriend");
}
Maybe<FriendCreature> CreatureSubSystem::CreateFriendToken(BattleCreature*, NPCProto*, SpawnReason, int32_t,
                                                           const FPVector3&, const FPQuaternion&, bool, bool) {
    return NotBuilt("CreatureSubSystem.CreateFriendToken");
}
Maybe<RetinueCreature> CreatureSubSystem::CreateRetinue(int32_t, PlayerCreature*, RetinueProto*, const FPVector3&,
                                                        const FPQuaternion&) {
    return NotBuilt("CreatureSubSystem.CreateRetinue");
}
Maybe<ShopKeeperCreature> CreatureSubSystem::CreateShopKeeper(int32_t, const FPVector3&, bool) {
    return NotBuilt("CreatureSubSystem.CreateShopKeeper");
}
void CreatureSubSystem::OverrideBoss(BattleCreature*, BattleCreature*) {
    NotBuilt("CreatureSubSystem.OverrideBoss");
}
SkillSlot CreatureSubSystem::GetSlotByReason(SpawnReason) {
    return NotBuilt("CreatureSubSystem.GetSlotByReason");
}
void CreatureSubSystem::SetMonsterPropertyAddtions(const std::vector<PropertyEffect>*) {
    NotBuilt("CreatureSubSystem.SetMonsterPropertyAddtions");
}
Maybe<BattleCreature> CreatureSubSystem::CreateActor(const std::string&, int32_t, int32_t, int32_t, const FPVector3&,
                                                     const FPQuaternion&, ActorGroup) {
    return NotBuilt("CreatureSubSystem.CreateActor");
}
std::vector<BattleCreature*> CreatureSubSystem::GetActors(std::string_view) const {
    return NotBuilt("CreatureSubSystem.GetActors");
}
Maybe<BattleCreature> CreatureSubSystem::GetActorFirstlyMatched(std::string_view) const {
    return NotBuilt("CreatureSubSystem.GetActorFirstlyMatched");
}
void CreatureSubSystem::DestroyActors() {
    NotBuilt("CreatureSubSystem.DestroyActors");
}
void CreatureSubSystem::ShowAllCreaturesThoseArentActor(bool) {
    NotBuilt("CreatureSubSystem.ShowAllCreaturesThoseArentActor");
}
std::vector<BattleCreature*> CreatureSubSystem::GetTargetCreatures(const BattleCreature*, Target) const {
    return NotBuilt("CreatureSubSystem.GetTargetCreatures");
}
Maybe<BattleCreature> CreatureSubSystem::GetTargetCreature(GetTargetCreatureParams&, int32_t&) const {
    return NotBuilt("CreatureSubSystem.GetTargetCreature");
}
Maybe<BattleCreature> CreatureSubSystem::GetNearestCreature(const std::vector<BattleCreature*>&,
                                                            const GetTargetCreatureParams&, FP&, int32_t&) const {
    return NotBuilt("CreatureSubSystem.GetNearestCreature");
}
Maybe<BattleCreature> CreatureSubSystem::GetFarestCreature(const std::vector<BattleCreature*>&,
                                                           const GetTargetCreatureParams&, FP&, int32_t&) const {
    return NotBuilt("CreatureSubSystem.GetFarestCreature");
}
Maybe<BattleCreature> CreatureSubSystem::GetRandomCharacter(const std::vector<BattleCreature*>&,
                                                            const GetTargetCreatureParams&, int32_t&) const {
    return NotBuilt("CreatureSubSystem.GetRandomCharacter");
}
FP CreatureSubSystem::GetNearestTargetDistance(BattleCreature*, Target) const {
    return NotBuilt("CreatureSubSystem.GetNearestTargetDistance");
}
bool CreatureSubSystem::IsRoleIDMatched(const BattleCreature*, int32_t) {
    return NotBuilt("CreatureSubSystem.IsRoleIDMatched");
}
int32_t CreatureSubSystem::GetOppsitesCount(int32_t, FlagsRelation, bool) const {
    return NotBuilt("CreatureSubSystem.GetOppsitesCount");
}
bool CreatureSubSystem::HasBoss() const {
    return NotBuilt("CreatureSubSystem.HasBoss");
}
Maybe<BattleCreature> CreatureSubSystem::GetRandomOppsiteCharacter() const {
    return NotBuilt("CreatureSubSystem.GetRandomOppsiteCharacter");
}
bool CreatureSubSystem::IsPlayerStandOnTopSideOfMap(int32_t) const {
    return NotBuilt("CreatureSubSystem.IsPlayerStandOnTopSideOfMap");
}
void CreatureSubSystem::SetMonsterAsTarget(MonsterCreature*, int32_t) {
    NotBuilt("CreatureSubSystem.SetMonsterAsTarget");
}
void CreatureSubSystem::DisableTargetRings() {
    NotBuilt("CreatureSubSystem.DisableTargetRings");
}
void CreatureSubSystem::OnPlayerDieEvent(PlayerCreature*) {
    NotBuilt("CreatureSubSystem.OnPlayerDieEvent");
}
void CreatureSubSystem::OnUnloadRoom() {
    NotBuilt("CreatureSubSystem.OnUnloadRoom");
}
void CreatureSubSystem::OnStoryBegin() {
    NotBuilt("CreatureSubSystem.OnStoryBegin");
}
void CreatureSubSystem::UpdateSpawning(Creatures&, CreatureMap*, FP) {
    NotBuilt("CreatureSubSystem.UpdateSpawning");
}
CreatureMap& CreatureSubSystem::GetOwnSideDic(const BattleCreature*) {
    NotBuilt("CreatureSubSystem.GetOwnSideDic");
    throw NotSupportedException("");
}
void CreatureSubSystem::RestrainExistsAmount(int32_t, const Creatures&, const CreatureMap&) {
    NotBuilt("CreatureSubSystem.RestrainExistsAmount");
}
void CreatureSubSystem::RegisterBoss(MonsterCreature*, BattleCreature*) {
    NotBuilt("CreatureSubSystem.RegisterBoss");
}
int32_t CreatureSubSystem::ReplacedMonsterID(int32_t, bool) const {
    return NotBuilt("CreatureSubSystem.ReplacedMonsterID");
}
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
bool PlayerManager::GetAverageGeometryInfo(FP&, FPVector3&, FPVector3&) const {
    return NotBuilt("PlayerManager.GetAverageGeometryInfo");
}
void PlayerManager::SetOutOfBattle(bool) {
    NotBuilt("PlayerManager.SetOutOfBattle");
}
void PlayerManager::AbortMoves() {
    NotBuilt("PlayerManager.AbortMoves");
}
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
void HumanBody::OnInit() {
    NotBuilt("HumanBody.OnInit");
}
void HumanBody::OnUninit() {
    NotBuilt("HumanBody.OnUninit");
}
FP HumanBody::Radius() const {
    return NotBuilt("HumanBody.Radius");
}
Maybe<IRigidbodyInfo> HumanBody::GetPartInfo(int32_t) const {
    return NotBuilt("HumanBody.GetPartInfo");
}
FP HumanBody::SkillScale() const {
    return NotBuilt("HumanBody.SkillScale");
}
void HumanBody::AssembleRigidbody(const RoleDefine*) {
    NotBuilt("HumanBody.AssembleRigidbody");
}
void HumanBody::ReAssembleRigidbody() {
    NotBuilt("HumanBody.ReAssembleRigidbody");
}
void HumanBody::AddScale(FP) {
    NotBuilt("HumanBody.AddScale");
}
void HumanBody::EnableCollision(bool) {
    NotBuilt("HumanBody.EnableCollision");
}
void HumanBody::EnableRigidbody(bool) {
    NotBuilt("HumanBody.EnableRigidbody");
}
void HumanBody::EnableCrossBlock(BlockType) {
    NotBuilt("HumanBody.EnableCrossBlock");
}
void HumanBody::DisableCrossBlock(BlockType, bool) {
    NotBuilt("HumanBody.DisableCrossBlock");
}
bool HumanBody::IsCrossBlockEnabled(BlockType) const {
    return NotBuilt("HumanBody.IsCrossBlockEnabled");
}
void HumanBody::SetAllowOutOfBounds(bool) {
    NotBuilt("HumanBody.SetAllowOutOfBounds");
}
Maybe<Rigidbody> HumanBody::GetPartWithIndex(int32_t) const {
    return NotBuilt("HumanBody.GetPartWithIndex");
}
int32_t HumanBody::GetBodyCount() const {
    return NotBuilt("HumanBody.GetBodyCount");
}
void HumanBody::GetRigidbodies(std::vector<Rigidbody*>&, bool) const {
    NotBuilt("HumanBody.GetRigidbodies");
}
bool HumanBody::IsPartOfBody(const Body*, bool) const {
    return NotBuilt("HumanBody.IsPartOfBody");
}
bool HumanBody::IsRoundCircle(const Body*) const {
    return NotBuilt("HumanBody.IsRoundCircle");
}
Maybe<Rigidbody> HumanBody::AddBody(Actor*, bool) const {
    return NotBuilt("HumanBody.AddBody");
}
Maybe<Rigidbody> HumanBody::AddPart(const config::Collider&, bool) {
    return NotBuilt("HumanBody.AddPart");
}
void HumanBody::ClearRigidbody(bool) {
    NotBuilt("HumanBody.ClearRigidbody");
}
void HumanBody::SetMapObstacles(bool) {
    NotBuilt("HumanBody.SetMapObstacles");
}
void HumanBody::OnCollideWithOthers(Body*) {
    NotBuilt("HumanBody.OnCollideWithOthers");
}
CreatureSkill::CreatureSkill() = default;
CreatureSkill::~CreatureSkill() = default;
void CreatureSkill::OnInit() {
    NotBuilt("CreatureSkill.OnInit");
}
void CreatureSkill::OnTick(FP) {
    NotBuilt("CreatureSkill.OnTick");
}
void CreatureSkill::OnUninit() {
    NotBuilt("CreatureSkill.OnUninit");
}
bool CreatureSkill::UseSkill(int32_t, const Ref<SkillArgument>&, const Action&) {
    return NotBuilt("CreatureSkill.UseSkill");
}
bool CreatureSkill::Roll(const FPVector3&, const Ref<SkillArgument>&) {
    return NotBuilt("CreatureSkill.Roll");
}
void CreatureSkill::BeginAutoAttack(const SparkTarget&) {
    NotBuilt("CreatureSkill.BeginAutoAttack");
}
void CreatureSkill::ResetCycle() {
    NotBuilt("CreatureSkill.ResetCycle");
}
bool CreatureSkill::IsAttacking() const {
    return NotBuilt("CreatureSkill.IsAttacking");
}
int32_t CreatureSkill::NextNormalAttack() const {
    return NotBuilt("CreatureSkill.NextNormalAttack");
}
int32_t CreatureSkill::CurNormalAttack() const {
    return NotBuilt("CreatureSkill.CurNormalAttack");
}
void CreatureSkill::OnWeaponChanged(SkillSlot, bool) {
    NotBuilt("CreatureSkill.OnWeaponChanged");
}
void CreatureSkill::AttackTarget(const SparkTarget&) {
    NotBuilt("CreatureSkill.AttackTarget");
}
void CreatureSkill::MoveOn(Attack&) {
    NotBuilt("CreatureSkill.MoveOn");
}
void CreatureSkill::ToNextAttack() {
    NotBuilt("CreatureSkill.ToNextAttack");
}
void CreatureSkill::UpdateGap(FP) {
    NotBuilt("CreatureSkill.UpdateGap");
}
PlayerSkill::PlayerSkill() = default;
PlayerSkill::~PlayerSkill() = default;
void PlayerSkill::OnInit() {
    NotBuilt("PlayerSkill.OnInit");
}
void PlayerSkill::OnTick(FP) {
    NotBuilt("PlayerSkill.OnTick");
}
void PlayerSkill::InitSmash() {
    NotBuilt("PlayerSkill.InitSmash");
}
void PlayerSkill::SetSmashSkill(int32_t) {
    NotBuilt("PlayerSkill.SetSmashSkill");
}
void PlayerSkill::SetShieldSkill(int32_t) {
    NotBuilt("PlayerSkill.SetShieldSkill");
}
FP PlayerSkill::MaxPower() const {
    return NotBuilt("PlayerSkill.MaxPower");
}
int32_t PlayerSkill::UseCount() const {
    return NotBuilt("PlayerSkill.UseCount");
}
float PlayerSkill::OverflowCount() const {
    return NotBuilt("PlayerSkill.OverflowCount");
}
void PlayerSkill::AddPower(FP, bool) {
    NotBuilt("PlayerSkill.AddPower");
}
void PlayerSkill::UpdatePowerBar() {
    NotBuilt("PlayerSkill.UpdatePowerBar");
}
void PlayerSkill::OnSmashInput() {
    NotBuilt("PlayerSkill.OnSmashInput");
}
void PlayerSkill::OnSpecialInput() {
    NotBuilt("PlayerSkill.OnSpecialInput");
}
void PlayerSkill::OnShieldInput() {
    NotBuilt("PlayerSkill.OnShieldInput");
}
bool PlayerSkill::CanUseSmash() const {
    return NotBuilt("PlayerSkill.CanUseSmash");
}
bool PlayerSkill::CanUseSpecial() const {
    return NotBuilt("PlayerSkill.CanUseSpecial");
}
void PlayerSkill::OnGetCollected(FP, const std::optional<FPVector3>&) {
    NotBuilt("PlayerSkill.OnGetCollected");
}
void PlayerSkill::OnSkillCreated(Skill*) {
    NotBuilt("PlayerSkill.OnSkillCreated");
}
void PlayerSkill::OnSkillDestroyed(Skill*) {
    NotBuilt("PlayerSkill.OnSkillDestroyed");
}
void PlayerSkill::OnTokenBeginToSpawnEvent(int32_t, BattleCreature*, SpawnReason) {
    NotBuilt("PlayerSkill.OnTokenBeginToSpawnEvent");
}
void PlayerSkill::OnTokenSpawnedEvent(BattleCreature*, SpawnReason) {
    NotBuilt("PlayerSkill.OnTokenSpawnedEvent");
}
bool PlayerSkill::IsUsable() const {
    return NotBuilt("PlayerSkill.IsUsable");
}
bool PlayerSkill::UseSmashSkill() {
    return NotBuilt("PlayerSkill.UseSmashSkill");
}
bool PlayerSkill::UseSpecialSkill() {
    return NotBuilt("PlayerSkill.UseSpecialSkill");
}
void PlayerSkill::AbortMoves() {
    NotBuilt("PlayerSkill.AbortMoves");
}
void PlayerSkill::AbortShield() {
    NotBuilt("PlayerSkill.AbortShield");
}
void PlayerSkill::TellPower() {
    NotBuilt("PlayerSkill.TellPower");
}
bool PlayerSkill::IsSmashOf(Skill*) const {
    return NotBuilt("PlayerSkill.IsSmashOf");
}
void PlayerSkill::RegeneratePower(FP) {
    NotBuilt("PlayerSkill.RegeneratePower");
}
void PlayerSkill::UpdateShield(FP) {
    NotBuilt("PlayerSkill.UpdateShield");
}
void PlayerSkill::SetShieldValue(FP) {
    NotBuilt("PlayerSkill.SetShieldValue");
}
void Anger::OnInit() {
    NotBuilt("Anger.OnInit");
}
void Anger::OnTick(FP) {
    NotBuilt("Anger.OnTick");
}
void Anger::AddAnger(FP, bool) {
    NotBuilt("Anger.AddAnger");
}
void Anger::SetAnger(FP) {
    NotBuilt("Anger.SetAnger");
}
bool Anger::IsUltimateSkillAvailable() const {
    return NotBuilt("Anger.IsUltimateSkillAvailable");
}
void Anger::OnUltimateSkillChanged(int32_t) {
    NotBuilt("Anger.OnUltimateSkillChanged");
}
void Anger::Refresh() {
    NotBuilt("Anger.Refresh");
}
void Anger::CheckIfStartTimer() {
    NotBuilt("Anger.CheckIfStartTimer");
}
FP Anger::CurRage() const {
    return NotBuilt("Anger.CurRage");
}
void Anger::SetCurRage(FP) {
    NotBuilt("Anger.SetCurRage");
}
FP Anger::MaxRageValue() const {
    return NotBuilt("Anger.MaxRageValue");
}
bool Anger::IsInRage(int32_t) const {
    return NotBuilt("Anger.IsInRage");
}
void Anger::ShowRage(bool) {
    NotBuilt("Anger.ShowRage");
}
void Knockdown::OnInit() {
    NotBuilt("Knockdown.OnInit");
}
void Knockdown::OnTick(FP) {
    NotBuilt("Knockdown.OnTick");
}
void Knockdown::SetKnockdown() {
    NotBuilt("Knockdown.SetKnockdown");
}
void Knockdown::EnableProgress(PlayerCreature*) {
    NotBuilt("Knockdown.EnableProgress");
}
void Knockdown::ClearProgress() {
    NotBuilt("Knockdown.ClearProgress");
}
Maybe<const GameplayLifeDefine> Knockdown::LifeDefine() {
    return NotBuilt("Knockdown.LifeDefine");
}
void Knockdown::Drain(FP) {
    NotBuilt("Knockdown.Drain");
}
void Knockdown::Rescue(FP) {
    NotBuilt("Knockdown.Rescue");
}
void Knockdown::PullThrough() {
    NotBuilt("Knockdown.PullThrough");
}
Attendant::Attendant() = default;
Attendant::~Attendant() = default;
void Attendant::OnInit() {
    NotBuilt("Attendant.OnInit");
}
Maybe<FriendCreature> Attendant::CreateFriendToken(const Ref<NPCProto>&, SpawnReason, const FPVector3&,
                                                   const FPQuaternion&, bool) {
    return NotBuilt("Attendant.CreateFriendToken");
}
void Attendant::OnRoomCleaned(const Room&) {
    NotBuilt("Attendant.OnRoomCleaned");
}
void Attendant::OnPlayerClientInitialized(bool) {
    NotBuilt("Attendant.OnPlayerClientInitialized");
}
void Attendant::TransferAttendants(Attendant&) {
    NotBuilt("Attendant.TransferAttendants");
}
void Attendant::KillAllAttendants() {
    NotBuilt("Attendant.KillAllAttendants");
}
void Attendant::KillAttendant(int32_t, int32_t) {
    NotBuilt("Attendant.KillAttendant");
}
void Attendant::AddDuration(FP) {
    NotBuilt("Attendant.AddDuration");
}
void Attendant::TriggerEnterNewRoom(RoomCollection, RoomSize) {
    NotBuilt("Attendant.TriggerEnterNewRoom");
}
void Attendant::SummonAll() {
    NotBuilt("Attendant.SummonAll");
}
void Attendant::OnAttendantDied(BattleCreature*) {
    NotBuilt("Attendant.OnAttendantDied");
}
Retinue::Retinue() = default;
Retinue::~Retinue() = default;
void Retinue::OnInit() {
    NotBuilt("Retinue.OnInit");
}
battle::Maybe<battle::RetinueCreature> Retinue::RetinueCreature() const {
    return NotBuilt("Retinue.RetinueCreature");
}
bool Retinue::IsRetinueDead() const {
    return NotBuilt("Retinue.IsRetinueDead");
}
void Retinue::OnPlayerClientInitialized(bool) {
    NotBuilt("Retinue.OnPlayerClientInitialized");
}
void Retinue::RecreateRetinue() {
    NotBuilt("Retinue.RecreateRetinue");
}
void Retinue::TriggerEnterNewRoom(RoomCollection, RoomSize) {
    NotBuilt("Retinue.TriggerEnterNewRoom");
}
void Retinue::AttachAffixes(BattleCreature*) {
    NotBuilt("Retinue.AttachAffixes");
}
void Exhibition::OnInit() {
    NotBuilt("Exhibition.OnInit");
}
void Exhibition::OnTick(FP) {
    NotBuilt("Exhibition.OnTick");
}
void Exhibition::Exhibit(Value, ExhibitDesc) {
    NotBuilt("Exhibition.Exhibit");
}
void Exhibition::Fly(const Value&, const ExhibitDesc&) {
    NotBuilt("Exhibition.Fly");
}
void Exhibition::OnUnloadRoom() {
    NotBuilt("Exhibition.OnUnloadRoom");
}
void Exhibition::Step(FP) {
    NotBuilt("Exhibition.Step");
}
void Exhibition::Close() {
    NotBuilt("Exhibition.Close");
}
EquipmentBar::EquipmentBar() = default;
EquipmentBar::~EquipmentBar() = default;
void EquipmentBar::OnInit() {
    NotBuilt("EquipmentBar.OnInit");
}
int32_t EquipmentBar::PlayerIndex() const {
    return NotBuilt("EquipmentBar.PlayerIndex");
}
void EquipmentBar::InitWithClient(RGPlayer&) {
    NotBuilt("EquipmentBar.InitWithClient");
}
void EquipmentBar::AttachSkill(const Ref<SkillProto>&, bool, bool, bool) {
    NotBuilt("EquipmentBar.AttachSkill");
}
void EquipmentBar::DetachSkill(EquipmentType) {
    NotBuilt("EquipmentBar.DetachSkill");
}
Maybe<HeroSkill> EquipmentBar::GetAttachedSkill(SkillSlot) const {
    return NotBuilt("EquipmentBar.GetAttachedSkill");
}
void EquipmentBar::AttachRelic(const Ref<RelicProto>&, bool) {
    NotBuilt("EquipmentBar.AttachRelic");
}
void EquipmentBar::DetachRelic(const RelicProto*) {
    NotBuilt("EquipmentBar.DetachRelic");
}
void EquipmentBar::ApplyAnimator() {
    NotBuilt("EquipmentBar.ApplyAnimator");
}
void EquipmentBar::ChangeAI() {
    NotBuilt("EquipmentBar.ChangeAI");
}
BattleTrigger::BattleTrigger() = default;
BattleTrigger::~BattleTrigger() = default;
void BattleTrigger::OnInit() {
    NotBuilt("BattleTrigger.OnInit");
}
void BattleTrigger::OnTick(FP) {
    NotBuilt("BattleTrigger.OnTick");
}
void BattleTrigger::OnUninit() {
    NotBuilt("BattleTrigger.OnUninit");
}
void BattleTrigger::InitTrigger(TriggerSourceType, int32_t, const TriggerDefine*, SkillLimits) {
    NotBuilt("BattleTrigger.InitTrigger");
}
bool BattleTrigger::IsCounted() const {
    return NotBuilt("BattleTrigger.IsCounted");
}
bool BattleTrigger::IsOverCount() const {
    return NotBuilt("BattleTrigger.IsOverCount");
}
int32_t BattleTrigger::PlayerIndex() const {
    return NotBuilt("BattleTrigger.PlayerIndex");
}
TriggerOccasion BattleTrigger::Occasion() const {
    return NotBuilt("BattleTrigger.Occasion");
}
bool BattleTrigger::Trigger(TriggerOccasion, BattleTriggerInput*, bool) {
    return NotBuilt("BattleTrigger.Trigger");
}
void BattleTrigger::RecordBuffAdded(const Buff&) {
    NotBuilt("BattleTrigger.RecordBuffAdded");
}
void BattleTrigger::ResetTimer() {
    NotBuilt("BattleTrigger.ResetTimer");
}
void BattleTrigger::AddTimer(FP) {
    NotBuilt("BattleTrigger.AddTimer");
}
void BattleTrigger::AddCount(int32_t) {
    NotBuilt("BattleTrigger.AddCount");
}
std::string BattleTrigger::ToString() const {
    return NotBuilt("BattleTrigger.ToString");
}
bool BattleTrigger::IsReady() const {
    return NotBuilt("BattleTrigger.IsReady");
}
bool BattleTrigger::PassesSkillLimits(TriggerOccasion, const BattleTriggerInput*) const {
    return NotBuilt("BattleTrigger.PassesSkillLimits");
}
bool BattleTrigger::PassesOdds(TriggerOccasion, const BattleTriggerInput*) {
    return NotBuilt("BattleTrigger.PassesOdds");
}
void BattleTrigger::Execute() {
    NotBuilt("BattleTrigger.Execute");
}
bool BattleTrigger::CheckConditionsParamsValid() const {
    return NotBuilt("BattleTrigger.CheckConditionsParamsValid");
}
bool BattleTrigger::CheckConditions() {
    return NotBuilt("BattleTrigger.CheckConditions");
}
bool BattleTrigger::CheckCondition(const TriggerCondition&) {
    return NotBuilt("BattleTrigger.CheckCondition");
}
bool BattleTrigger::CheckResultParamsValid(const TriggerResult&) {
    return NotBuilt("BattleTrigger.CheckResultParamsValid");
}
void BattleTrigger::CarryOut(const TriggerResult&) {
    NotBuilt("BattleTrigger.CarryOut");
}
BattleTriggerInput& BattleTriggerInput::SetValue(TriggerInputParam, Value) {
    NotBuilt("BattleTriggerInput.SetValue");
    throw NotSupportedException("");
}
const Value& BattleTriggerInput::GetValue(TriggerInputParam) const {
    NotBuilt("BattleTriggerInput.GetValue");
    throw NotSupportedException("");
}
void BattleTriggerInput::SetFeedBack(TriggerFeedBack, Value) {
    NotBuilt("BattleTriggerInput.SetFeedBack");
}
bool BattleTriggerInput::TryGetFeedBack(TriggerFeedBack, Value&) const {
    return NotBuilt("BattleTriggerInput.TryGetFeedBack");
}
BattleTriggerInput& BattleTriggerInput::Clear() {
    NotBuilt("BattleTriggerInput.Clear");
    throw NotSupportedException("");
}
void BattleTriggerContext::SetFeedBack(TriggerFeedBack, Value) {
    NotBuilt("BattleTriggerContext.SetFeedBack");
}
bool BattleTriggerContext::TryGetBool(TriggerInputParam, bool&) const {
    return NotBuilt("BattleTriggerContext.TryGetBool");
}
bool BattleTriggerContext::TryGetInteger(TriggerInputParam, int32_t&) const {
    return NotBuilt("BattleTriggerContext.TryGetInteger");
}
bool BattleTriggerContext::TryGetFPReference(TriggerInputParam, Ref<ObjectValue<FP>>&) const {
    return NotBuilt("BattleTriggerContext.TryGetFPReference");
}
bool BattleTriggerContext::TryGetCreature(TriggerInputParam, Ref<BattleCreature>&) const {
    return NotBuilt("BattleTriggerContext.TryGetCreature");
}
bool BattleTriggerContext::TryGetSkill(TriggerInputParam, Ref<Skill>&) const {
    return NotBuilt("BattleTriggerContext.TryGetSkill");
}
bool BattleTriggerContext::TryGetBuff(TriggerInputParam, Ref<Buff>&) const {
    return NotBuilt("BattleTriggerContext.TryGetBuff");
}
bool BattleTriggerContext::TryGetWeapon(TriggerInputParam, Ref<SkillProto>&) const {
    return NotBuilt("BattleTriggerContext.TryGetWeapon");
}
bool BattleTriggerContext::TryGetFloat(TriggerInputParam, const Filter&, float&) const {
    return NotBuilt("BattleTriggerContext.TryGetFloat");
}
int32_t BattleTriggerContext::CountInList(TriggerInputParam, const Filter&, int32_t) const {
    return NotBuilt("BattleTriggerContext.CountInList");
}
Value BattleTriggerContext::Get(TriggerInputParam, const Filter&) const {
    return NotBuilt("BattleTriggerContext.Get");
}
Ref<BattleCreature> BattleTriggerContext::OwnerOf(const Filter&) const {
    return NotBuilt("BattleTriggerContext.OwnerOf");
}
CreatureDeathProcess::CreatureDeathProcess(BattleCreature& creature, Clip first, Clip second, Action onComplete,
                                           Action onBreakAnim)
    : creature_(creature), first_(first), second_(second), onComplete_(onComplete), onBreakAnim_(onBreakAnim) {}
void CreatureDeathProcess::Tick(FP) {
    NotBuilt("CreatureDeathProcess.Tick");
}
void CreatureDeathProcess::InvokeAndRemoveCallback() {
    NotBuilt("CreatureDeathProcess.InvokeAndRemoveCallback");
}
void CreatureDeathProcess::Play(std::string_view, const Clip&, Stage, FP) {
    NotBuilt("CreatureDeathProcess.Play");
}
void CreatureDeathProcess::Complete() {
    NotBuilt("CreatureDeathProcess.Complete");
}
HeroSkill::HeroSkill(Ref<SkillProto> one, const SkillCollectionDefine* cfg) : proto(std::move(one)), skillCfg(cfg) {}
std::string_view HeroSkill::EquipModelName() const {
    return NotBuilt("HeroSkill.EquipModelName");
}
void HeroSkill::AttachAffixes(AffixeTable&, bool) {
    NotBuilt("HeroSkill.AttachAffixes");
}
void HeroSkill::DetachAffixes(AffixeTable&) {
    NotBuilt("HeroSkill.DetachAffixes");
}
Relic::Relic(Ref<RelicProto> one, int32_t playerIndex) : proto(std::move(one)), effect(), playerIndex_(playerIndex) {}
void Relic::Release() {
    NotBuilt("Relic.Release");
}
int32_t Relic::NameID() const {
    return NotBuilt("Relic.NameID");
}
void Relic::AttachAffixes(AffixeTable&, bool) {
    NotBuilt("Relic.AttachAffixes");
}
void Relic::DetachAffixes(AffixeTable&) {
    NotBuilt("Relic.DetachAffixes");
}
void Relic::ApplyPropertyEffect(std::vector<PropertyEffect>&) {
    NotBuilt("Relic.ApplyPropertyEffect");
}
void Relic::AnnulPropertyEffect(std::vector<PropertyEffect>&) {
    NotBuilt("Relic.AnnulPropertyEffect");
}
BattleInputParamObjectType BattleTriggerHelper::GetParamObjectType(TriggerInputParam) {
    return NotBuilt("BattleTriggerHelper.GetParamObjectType");
}
EquipmentType EquipmentUtility::GetEquipmentType(SkillSlot) {
    return NotBuilt("EquipmentUtility.GetEquipmentType");
}
SkillSlot EquipmentUtility::GetSkillSlotType(EquipmentType) {
    return NotBuilt("EquipmentUtility.GetSkillSlotType");
}
HurtingReason::HurtingReason(Skill*, FP) {
    NotBuilt("HurtingReason.HurtingReason");
}
HurtingReason::HurtingReason(Buff*) {
    NotBuilt("HurtingReason.HurtingReason");
}
ISkillInfo* HurtingReason::SkillInfo() const {
    return NotBuilt("HurtingReason.SkillInfo");
}
IBuffInfo* HurtingReason::BuffInfo() const {
    return NotBuilt("HurtingReason.BuffInfo");
}
battle::SourceType HurtingReason::SourceType() const {
    return NotBuilt("HurtingReason.SourceType");
}
int32_t HurtingReason::SourceID() const {
    return NotBuilt("HurtingReason.SourceID");
}
Maybe<BattleCreature> HurtingReason::SourceCreature() const {
    return NotBuilt("HurtingReason.SourceCreature");
}
} // namespace battle
