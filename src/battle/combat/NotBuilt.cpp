// What is still to come.
#include "base/NotBuilt.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/rundata/HeroProto.h"

namespace battle {

// Each function here passes its own class and method name as text. The compiler doesn't check it,
// so it has to be changed by hand when a method is renamed.
void AffixeTable::OnInit() {
    NotBuilt("AffixeTable.OnInit");
}
void AffixeTable::AttachAffixe(TriggerSourceType, int32_t, int32_t, bool) {
    NotBuilt("AffixeTable.AttachAffixe");
}
void AffixeTable::DetachAffixe(TriggerSourceType, int32_t, int32_t) {
    NotBuilt("AffixeTable.DetachAffixe");
}
// The result of NotBuilt is returned directly, here as a number and further down as a bool, an FP,
// a string, a span or a structure, so it has to convert implicitly to each of these types.
int32_t AffixeTable::GetTriggerCount(TriggerSourceType, int32_t, int32_t) const {
    return NotBuilt("AffixeTable.GetTriggerCount");
}
void AffixeTable::AddAlterable(const IAlterable*) {
    NotBuilt("AffixeTable.AddAlterable");
}
void AffixeTable::RemoveAlterable(const IAlterable*) {
    NotBuilt("AffixeTable.RemoveAlterable");
}
BattleNumbericAddition AffixeTable::GetSkillAdditionAlter(const Skill*, SkillSlot, SkillGroupType, int32_t, FieldType,
                                                          int32_t, const AlterContext&) const {
    return NotBuilt("AffixeTable.GetSkillAdditionAlter");
}
BattleNumbericAddition AffixeTable::GetBuffAdditionAlter(SkillSlot, int32_t, FieldType, int32_t,
                                                         const AlterContext&) const {
    return NotBuilt("AffixeTable.GetBuffAdditionAlter");
}
// The switch is an output parameter that this body doesn't write itself, so a caller should give
// it a value beforehand.
bool AffixeTable::HasSkillToggleAlter(const Skill*, SkillSlot, SkillGroupType, int32_t, FieldType, FieldOption,
                                      OptionSwitch&) const {
    return NotBuilt("AffixeTable.HasSkillToggleAlter");
}
bool AffixeTable::HasBuffToggleAlter(SkillSlot, int32_t, FieldType, FieldOption, OptionSwitch&) const {
    return NotBuilt("AffixeTable.HasBuffToggleAlter");
}
bool AffixeTable::MatchSkillBind(const Skill*, SkillSlot, const IAlterable&, SkillGroupType, int32_t) {
    return NotBuilt("AffixeTable.MatchSkillBind");
}
bool AffixeTable::MatchBuffBind(SkillSlot, const IAlterable&, int32_t) {
    return NotBuilt("AffixeTable.MatchBuffBind");
}
void AffixeTable::ComputeAddition(BattleNumbericAddition&, std::span<const int32_t>, FieldType, int32_t,
                                  const AlterContext&) {
    NotBuilt("AffixeTable.ComputeAddition");
}
bool AffixeTable::HasToggle(std::span<const int32_t>, FieldType, FieldOption, OptionSwitch&) {
    return NotBuilt("AffixeTable.HasToggle");
}
// Keeps the source and the owner, but not the unnamed third argument. Inside the parentheses the
// names mean the parameters, outside them the members. The members are initialized in the order of
// their declaration in the class, whatever the order here. The slot mask starts with no bits set.
Affixe::Affixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t, BattleCreature* owner)
    : owner(owner), sourceType(sourceType), sourceUniqueID(sourceUniqueID), alterSkillSlotMask_(0) {}
// Destroys just the members and calls neither Release nor DetachTriggers, so whoever drops an
// affix can't rely on its destructor for either. Defining it here rather than in the class means
// that the types of its members need to be complete only in this place.
Affixe::~Affixe() = default;
void Affixe::Release() {
    NotBuilt("Affixe.Release");
}
void Affixe::AttachTriggers() {
    NotBuilt("Affixe.AttachTriggers");
}
void Affixe::DetachTriggers() {
    NotBuilt("Affixe.DetachTriggers");
}
// The method is const and gets the effect list by reference, so changes to properties are meant
// for the caller's list and not for the affix.
void Affixe::ApplyPropertyChanges(std::vector<BindedPropertyEffect>&) const {
    NotBuilt("Affixe.ApplyPropertyChanges");
}
void Affixe::AnnulPropertyChanges(std::vector<BindedPropertyEffect>&) const {
    NotBuilt("Affixe.AnnulPropertyChanges");
}
int32_t Affixe::GetTriggerCount() const {
    return NotBuilt("Affixe.GetTriggerCount");
}
// A span doesn't own its elements. The ids behind the lists returned here and below have to live
// longer than their use by the caller, which rules out returning a local vector.
std::span<const int32_t> Affixe::AlterSkill() const {
    return NotBuilt("Affixe.AlterSkill");
}
std::span<const int32_t> Affixe::AlterEffect() const {
    return NotBuilt("Affixe.AlterEffect");
}
std::span<const int32_t> Affixe::NotAlterEffect() const {
    return NotBuilt("Affixe.NotAlterEffect");
}
std::span<const int32_t> Affixe::AlterBuff() const {
    return NotBuilt("Affixe.AlterBuff");
}
// IAlterable::HasAlter() asks for this list to see whether it is empty, so that check also ends up
// here when it is made on an affix.
std::span<const int32_t> Affixe::Alter() const {
    return NotBuilt("Affixe.Alter");
}
bool Affixe::IsBindSkillAlterMatched(SkillSlot) const {
    return NotBuilt("Affixe.IsBindSkillAlterMatched");
}
bool Affixe::IsBuffMatched(int32_t) const {
    return NotBuilt("Affixe.IsBuffMatched");
}
std::string Affixe::ToString() const {
    return NotBuilt("Affixe.ToString");
}
// The description is passed by value, so changing it in the calculation wouldn't affect the
// caller's copy.
CombatComputedResult CalculationUtility::ComputeDamage(CombatDesc) {
    return NotBuilt("CalculationUtility.ComputeDamage");
}
// The two properties and the description are read-only; the result goes into the last parameter.
void CalculationUtility::ComputeBaseDamage(const GeneralProperty&, const GeneralProperty&, const CombatDesc&,
                                           CombatComputedResult&) {
    NotBuilt("CalculationUtility.ComputeBaseDamage");
}
FP CalculationUtility::ComputeFactor(FP, const BattleNumbericAddition&) {
    return NotBuilt("CalculationUtility.ComputeFactor");
}
// Both overloads pass the same text, so the name alone doesn't tell which of them was called.
FP CalculationUtility::ComputeFactor(FP, std::span<const PropertyEffect>, Attribute) {
    return NotBuilt("CalculationUtility.ComputeFactor");
}
FP CalculationUtility::GetSkillFactor(FP, std::span<const BattleAdditionItem>, FieldType) {
    return NotBuilt("CalculationUtility.GetSkillFactor");
}
FP CalculationUtility::ComputeTreating(const BattleCreature&, FP, TreatingType) {
    return NotBuilt("CalculationUtility.ComputeTreating");
}
FP CalculationUtility::ComputeTreatingRate(const BattleCreature&, FP) {
    return NotBuilt("CalculationUtility.ComputeTreatingRate");
}
int32_t CalculationUtility::ComputePrice(const ICreatureInfo&, FP) {
    return NotBuilt("CalculationUtility.ComputePrice");
}
// Reads the creature through the interface but writes to a concrete GeneralProperty, so the source
// can be any implementation, while the target has to be the full set of numbers.
void CalculationUtility::ComputePropertyChanges(const ICreatureProperty&, std::span<const PropertyEffect>,
                                                GeneralProperty&) {
    NotBuilt("CalculationUtility.ComputePropertyChanges");
}
// Has three outputs: the returned properties and the two lists, which are passed by reference.
Ref<GeneralProperty> CalculationUtility::GenInitProperty(const RGPlayer&, std::vector<PropertyEffect>&,
                                                         std::vector<int32_t>&) {
    return NotBuilt("CalculationUtility.GenInitProperty");
}
// The lists are pointers because either may be null; this body doesn't touch them.
void HeroExternelSystemCalc::GetWeaponAdditions(int32_t, const WeaponProto&, std::vector<PropertyEffect>*,
                                                std::vector<int32_t>*) {
    NotBuilt("HeroExternelSystemCalc.GetWeaponAdditions");
}
std::vector<PropertyEffect> HeroExternelSystemCalc::GetWeaponPropertyEffectsByLevelAndRank(const WeaponDefine&,
                                                                                           const WeaponAscendDefine&,
                                                                                           int32_t) {
    return NotBuilt("HeroExternelSystemCalc.GetWeaponPropertyEffectsByLevelAndRank");
}
void HeroExternelSystemCalc::GetStoneAdditions(int32_t, const StoneProto&, std::vector<PropertyEffect>*,
                                               std::vector<int32_t>*) {
    NotBuilt("HeroExternelSystemCalc.GetStoneAdditions");
}
std::vector<PropertyEffect> HeroExternelSystemCalc::GetPropertyEffects(int32_t, int32_t, int32_t) {
    return NotBuilt("HeroExternelSystemCalc.GetPropertyEffects");
}
// Unlike for weapons and stones, both lists are references here, so the caller can't leave one
// out.
void HeroExternelSystemCalc::GetEquipAdditions(const OrderedMap<int32_t, int32_t>&, std::span<const EquipmentProto>,
                                               std::vector<PropertyEffect>&, std::vector<int32_t>&) {
    NotBuilt("HeroExternelSystemCalc.GetEquipAdditions");
}
void HeroExternelSystemCalc::GetSkinAdditions(std::span<const int32_t>, int32_t, std::vector<int32_t>&) {
    NotBuilt("HeroExternelSystemCalc.GetSkinAdditions");
}
void HeroExternelSystemCalc::GetTrialHeroAdditions(int32_t, std::vector<int32_t>&) {
    NotBuilt("HeroExternelSystemCalc.GetTrialHeroAdditions");
}
void HeroExternelSystemCalc::GetTalentAdditions(const RGPlayer&, std::span<const Ref<HeroProto>>, const HeroProto&,
                                                std::vector<int32_t>&) {
    NotBuilt("HeroExternelSystemCalc.GetTalentAdditions");
}
void HeroExternelSystemCalc::GetAwakenAdditions(std::span<const Ref<HeroProto>>, const HeroProto&,
                                                std::vector<int32_t>&) {
    NotBuilt("HeroExternelSystemCalc.GetAwakenAdditions");
}
FP HeroExternelSystemCalc::CalculateStrengthenBaseAttributeDataByLevel(const EquipmentProto&, int32_t) {
    return NotBuilt("HeroExternelSystemCalc.CalculateStrengthenBaseAttributeDataByLevel");
}

} // namespace battle
