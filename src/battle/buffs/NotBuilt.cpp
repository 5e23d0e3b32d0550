// What is still to come.
#include "base/NotBuilt.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/combat/DebuffSet.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/skills/Skill.h"
#include "battle/sparks/SparkManagerImpl.h"

namespace battle {

// Explicit instantiation compiles the member functions of SparkManager<Buff> in this file, so it
// needs SparkManagerImpl.h and the complete Buff from Buff.h. The program may hold just one such
// instantiation for Buff. If this line moves to another source file, it has to go from here.
template class SparkManager<Buff>;

// A non-inline member can be defined once in the program. Defining one of these methods in another
// source file therefore means taking its entry out of here in the same change, or the linker sees
// two definitions. The parameters have no names because the bodies don't use them. The addition
// that the caller passes in is left as it was.
void BaseDataWrapper::ComputeAddition(BattleNumbericAddition&, FieldType, int32_t, const AlterContext&) const {
    NotBuilt("BaseDataWrapper.ComputeAddition");
}
// The result of NotBuilt is converted to the return type of the method, so the same call serves
// bool, FP, SkillSlot, std::string and BattleNumbericAddition. A new method with another return
// type needs that conversion to exist. The OptionSwitch isn't written here, whereas
// AffixeTable::HasToggle sets its own to Off before it searches.
bool BaseDataWrapper::HasToggle(FieldType, FieldOption, OptionSwitch&) const {
    return NotBuilt("BaseDataWrapper.HasToggle");
}
// The string is plain text that the compiler doesn't compare with the method, so renaming a class
// or method means changing it by hand. It follows the pattern Class.Method and carries no
// parameter types.
void BuffDataWrapper::Init(BattleCreature*, BattleCreature*, const Buff*, const BuffData*) {
    NotBuilt("BuffDataWrapper.Init");
}
void BuffDataWrapper::Reset() {
    NotBuilt("BuffDataWrapper.Reset");
}
FP BuffDataWrapper::DamageFactor() const {
    return NotBuilt("BuffDataWrapper.DamageFactor");
}
FP BuffDataWrapper::DamageElectrificationRate() const {
    return NotBuilt("BuffDataWrapper.DamageElectrificationRate");
}
FP BuffDataWrapper::Speed() const {
    return NotBuilt("BuffDataWrapper.Speed");
}
FP BuffDataWrapper::RoleScale() const {
    return NotBuilt("BuffDataWrapper.RoleScale");
}
// The FP passed in has no influence on the result, which comes from NotBuilt alone. The same goes
// for the bool given to ToggleValue below.
FP BuffDataWrapper::ComputeAdditiveValue(FP, FieldType, const AlterContext&) const {
    return NotBuilt("BuffDataWrapper.ComputeAdditiveValue");
}
bool BuffDataWrapper::Cross(MoveCrossType) const {
    return NotBuilt("BuffDataWrapper.Cross");
}
bool BuffDataWrapper::HasElectrificationSourceFlag(DamageSouceType) const {
    return NotBuilt("BuffDataWrapper.HasElectrificationSourceFlag");
}
bool BuffDataWrapper::ToggleValue(bool, FieldType, FieldOption) const {
    return NotBuilt("BuffDataWrapper.ToggleValue");
}
// This returns a BattleNumbericAddition by value, so its definition needs the complete type and
// with it the include of BattleNumbericAddition.h. A forward declaration would do for the
// reference in ComputeAddition above.
BattleNumbericAddition BuffDataWrapper::GetBaseAddition(const BattleCreature&, SkillSlot, int32_t, FieldType, int32_t,
                                                        const AlterContext&) {
    return NotBuilt("BuffDataWrapper.GetBaseAddition");
}
bool BuffDataWrapper::HasBaseToggle(const BattleCreature&, SkillSlot, int32_t, FieldType, FieldOption, OptionSwitch&) {
    return NotBuilt("BuffDataWrapper.HasBaseToggle");
}
void BuffResistanceTable::Register(const Buff*) {
    NotBuilt("BuffResistanceTable.Register");
}
void BuffResistanceTable::Unregister(const Buff*) {
    NotBuilt("BuffResistanceTable.Unregister");
}
FP BuffResistanceTable::LookResistanceFactor(int32_t) const {
    return NotBuilt("BuffResistanceTable.LookResistanceFactor");
}
Buff::Buff() {}
// Defaulted here and not in the class, so that the destruction of the members is compiled in this
// file, with the headers above in view. Code that includes Buff.h just sees the declaration.
Buff::~Buff() = default;
// The Ref parameters are taken by value, so this call holds its own handles, and they are gone
// again when it returns. Nothing is stored in the buff here.
void Buff::Init(Ref<ISparkDoll>, const BuffData*, const DisplayConfig*, BattleCreature*, Ref<BuffArgument>) {
    NotBuilt("Buff.Init");
}
void Buff::LateInit() {
    NotBuilt("Buff.LateInit");
}
void Buff::OnTick(FP) {
    NotBuilt("Buff.OnTick");
}
void Buff::OnUninit() {
    NotBuilt("Buff.OnUninit");
}
// For a permanent buff, IBuffInfo documents CommonDef::BUFF_MAX_DURATION as the value of a method
// with this name, so a caller that shows the time has to tell that value from a real remainder.
FP Buff::RemainingTime() const {
    return NotBuilt("Buff.RemainingTime");
}
bool Buff::IsPermanent() const {
    return NotBuilt("Buff.IsPermanent");
}
void Buff::AddDuration(FP) {
    NotBuilt("Buff.AddDuration");
}
void Buff::ResetDuration() {
    NotBuilt("Buff.ResetDuration");
}
bool Buff::CanTransferToMove() const {
    return NotBuilt("Buff.CanTransferToMove");
}
bool Buff::CanUseSkill(SkillType) const {
    return NotBuilt("Buff.CanUseSkill");
}
bool Buff::ImmuneToBuff(const BuffData&) const {
    return NotBuilt("Buff.ImmuneToBuff");
}
bool Buff::CanBeOverridedByOtherIDBuff(const BuffData&) const {
    return NotBuilt("Buff.CanBeOverridedByOtherIDBuff");
}
void Buff::AddTrigger(int32_t) {
    NotBuilt("Buff.AddTrigger");
}
void Buff::ReApplyIgnoringCollision() {
    NotBuilt("Buff.ReApplyIgnoringCollision");
}
void Buff::ApplySpeed(const FPVector3&) {
    NotBuilt("Buff.ApplySpeed");
}
SkillSlot Buff::GetSkillSlot() const {
    return NotBuilt("Buff.GetSkillSlot");
}
SkillSlot Buff::GetRootSkillSlot() const {
    return NotBuilt("Buff.GetRootSkillSlot");
}
std::string Buff::DataString() const {
    return NotBuilt("Buff.DataString");
}
void Buff::SetMovement(bool, bool, bool) {
    NotBuilt("Buff.SetMovement");
}
void Buff::SetData() {
    NotBuilt("Buff.SetData");
}
BuffSubSystem::BuffSubSystem() {}
// Defined out of line for the same reason as the destructor of Buff.
BuffSubSystem::~BuffSubSystem() = default;
void BuffSubSystem::Initialize() {
    NotBuilt("BuffSubSystem.Initialize");
}
void BuffSubSystem::OnTick(FP) {
    NotBuilt("BuffSubSystem.OnTick");
}
void BuffSubSystem::CreateAListOfBuff(BattleCreature*, BattleCreature*, Skill*, const std::vector<UsingBuff>&,
                                      const std::vector<FPVector3>&) {
    NotBuilt("BuffSubSystem.CreateAListOfBuff");
}
void BuffSubSystem::RecoverBuffStates(BattleCreature*, const std::vector<BattleBuffState>&) {
    NotBuilt("BuffSubSystem.RecoverBuffStates");
}
void BuffSubSystem::AddGlobalBuff(int32_t, GlobalBuffSide) {
    NotBuilt("BuffSubSystem.AddGlobalBuff");
}
void BuffSubSystem::RemoveGlobalBuff(int32_t, GlobalBuffSide) {
    NotBuilt("BuffSubSystem.RemoveGlobalBuff");
}
void BuffSubSystem::CreateDebtDebuff(PlayerCreature*, const std::vector<int32_t>&) {
    NotBuilt("BuffSubSystem.CreateDebtDebuff");
}
void BuffSubSystem::RemoveAllDebtDebuff(PlayerCreature*) {
    NotBuilt("BuffSubSystem.RemoveAllDebtDebuff");
}
void BuffSubSystem::RemoveBuffWithBuffDataID(BattleCreature*, int32_t, int32_t, bool) {
    NotBuilt("BuffSubSystem.RemoveBuffWithBuffDataID");
}
void BuffSubSystem::RemoveEntities(int32_t) {
    NotBuilt("BuffSubSystem.RemoveEntities");
}
void BuffSubSystem::ModifyBuffDuration(BattleCreature*, int32_t, FP) {
    NotBuilt("BuffSubSystem.ModifyBuffDuration");
}
void BuffSubSystem::SetVisible(int32_t, bool) {
    NotBuilt("BuffSubSystem.SetVisible");
}
void BuffSubSystem::ReApplyIgnoringCollision(BattleCreature*) {
    NotBuilt("BuffSubSystem.ReApplyIgnoringCollision");
}
bool BuffSubSystem::HasBuff(const BattleCreature*, int32_t) const {
    return NotBuilt("BuffSubSystem.HasBuff");
}
bool BuffSubSystem::HasAny(int32_t, const std::vector<int32_t>&) const {
    return NotBuilt("BuffSubSystem.HasAny");
}
// CountBuffs in AffixeTable.cpp calls this with the creature's ID and a buff data id, after ruling
// out a null creature and the id 0. The count becomes the factor of alterations that grow with
// TargetBuff or ReleaserBuff: a count of 3 with a Value of 0.1 and an UpperMaxTime of 5 gives 0.3.
int32_t BuffSubSystem::GetSameBuffCount(int32_t, int32_t) const {
    return NotBuilt("BuffSubSystem.GetSameBuffCount");
}
bool BuffSubSystem::CanMove(const BattleCreature*) const {
    return NotBuilt("BuffSubSystem.CanMove");
}
bool BuffSubSystem::CanUseSkill(const BattleCreature*, SkillType) const {
    return NotBuilt("BuffSubSystem.CanUseSkill");
}
bool BuffSubSystem::CanControl(const BattleCreature*, int32_t, SkillType) const {
    return NotBuilt("BuffSubSystem.CanControl");
}
bool BuffSubSystem::IsImmuneDamage(const BattleCreature*) const {
    return NotBuilt("BuffSubSystem.IsImmuneDamage");
}
bool BuffSubSystem::HasCollisionIgnore(const BattleCreature*) const {
    return NotBuilt("BuffSubSystem.HasCollisionIgnore");
}
FP BuffSubSystem::ComputeElectrificationDamage(const BattleCreature*, DamageSouceType, FP) const {
    return NotBuilt("BuffSubSystem.ComputeElectrificationDamage");
}
// The list is an output parameter that this body leaves untouched, so whatever the caller had in
// it is still there afterwards. TryGetAllDebuffs treats its DebuffSet the same way.
bool BuffSubSystem::TryGetAllPropertyChanges(const BattleCreature*, std::vector<PropertyEffect>&) const {
    return NotBuilt("BuffSubSystem.TryGetAllPropertyChanges");
}
bool BuffSubSystem::TryGetAllDebuffs(const BattleCreature*, DebuffSet&) const {
    return NotBuilt("BuffSubSystem.TryGetAllDebuffs");
}
// The debug methods from here to GetCountDebugStr take the string by reference and return nothing.
// They leave the caller's text as it is.
void BuffSubSystem::GetDebugStr(std::string&, const std::vector<int32_t>&, bool) const {
    NotBuilt("BuffSubSystem.GetDebugStr");
}
void BuffSubSystem::GetDebugStr1(std::string&, int32_t, const std::vector<int32_t>&, bool) const {
    NotBuilt("BuffSubSystem.GetDebugStr1");
}
void BuffSubSystem::GetCreatureBuffStr(int32_t, std::string&, bool) const {
    NotBuilt("BuffSubSystem.GetCreatureBuffStr");
}
void BuffSubSystem::GetCreatureBuffStr1(int32_t, std::string&, bool) const {
    NotBuilt("BuffSubSystem.GetCreatureBuffStr1");
}
void BuffSubSystem::GetCountDebugStr(std::string&) const {
    NotBuilt("BuffSubSystem.GetCountDebugStr");
}
void BuffSubSystem::OnEntityAdded(Buff*) {
    NotBuilt("BuffSubSystem.OnEntityAdded");
}
void BuffSubSystem::OnEntityRemoved(Buff*) {
    NotBuilt("BuffSubSystem.OnEntityRemoved");
}

} // namespace battle
