/*
 * Turns one affix record of the configuration into effects on its owner: triggers registered with
 * the creature, entries in a shared list of property effects, and filters that tell which skill
 * slots and buffs its alterations reach. AffixeTable drives it, calling AttachTriggers and
 * ApplyPropertyChanges after construction, and Release, DetachTriggers and AnnulPropertyChanges
 * before it lets go. Property entries carry the address of the affix, which is how they are found
 * again, so they have to be annulled while the affix still exists. The record and the owner are
 * plain pointers that must outlive it.
 */
#include "battle/combat/Affixe.h"

#include "base/Logger.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "config/records/AffixesDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/TriggerDefine.h"

#include <algorithm>

namespace battle {

namespace {

// The span is a view into the list of the record and owns nothing, so it is valid as long as that
// list stays unchanged.
std::span<const int32_t> Span(const List<int32_t>& list) {
    return {list.data(), list.size()};
}

// An empty list means no restriction, hence all bits set. Otherwise a slot sets bit (slot - 1), so
// slots with the values 2 and 4 give 0b1010. Slots outside CEffect to Amulet are dropped; a list
// of nothing else gives 0, which matches no slot.
uint32_t SlotMask(const List<SkillSlot>& slots) {
    if (slots.empty()) return UINT32_MAX;
    uint32_t mask = 0;
    for (const SkillSlot slot : slots)
        if (slot >= SkillSlot::CEffect && slot <= SkillSlot::Amulet) mask |= 1u << (static_cast<uint32_t>(slot) - 1);
    return mask;
}

} // namespace

Affixe::Affixe(TriggerSourceType sourceType, int32_t sourceUniqueID, const AffixesDefine* config, BattleCreature* owner)
    : config(config),
      owner(owner),
      sourceType(sourceType),
      sourceUniqueID(sourceUniqueID),
      alterSkillSlotMask_(SlotMask(config->BindSkillAlterSkill)) {
    Record(LogRecordType::GenAffixe);
}
Affixe::~Affixe() = default;

// Writes the log entry and nothing more. Triggers and property effects are taken back by the
// separate calls, and the destructor doesn't log.
void Affixe::Release() {
    Record(LogRecordType::DesAffixe);
}

void Affixe::Record(LogRecordType type) const {
    GameCoreProcessRecorder::RecordAction(
        type, owner->PlayerIndex(),
        {config->ID, static_cast<int32_t>(sourceType), owner->externalCfg ? owner->externalCfg->ID : 0});
}

// AddTrigger can come back empty, and such triggers are skipped. The affix keeps weak references,
// so it doesn't keep a trigger alive.
void Affixe::AttachTriggers() {
    for (const int32_t triggerID : config->Trigger)
        if (const Maybe<BattleTrigger> trigger =
                owner->AddTrigger(sourceType, sourceUniqueID, triggerID, config->BindSkillTrigger))
            triggers_.emplace_back(trigger);
}
// The list is emptied before the loop, which runs over the old contents. A second call finds
// nothing to do, and changes to triggers_ during RemoveTrigger can't disturb the iteration.
// Triggers that are already gone are passed over.
void Affixe::DetachTriggers() {
    for (const WeakRef<BattleTrigger>& trigger : std::exchange(triggers_, {}))
        if (trigger) owner->RemoveTrigger(trigger.Get());
}

// The first live trigger that is counted decides. With a Count of 3 and 1 firing it returns 2;
// with 4 firings it returns 0, not -1, which is kept for having no such trigger.
int32_t Affixe::GetTriggerCount() const {
    for (const WeakRef<BattleTrigger>& trigger : triggers_)
        if (trigger && trigger->IsCounted()) return std::max(0, trigger->config->Count - trigger->triggeredCount);
    return -1;
}

// The three lists are parallel, and the shortest sets the number of effects: lengths of 3, 3 and 2
// give two. An attribute without a place is logged and skipped, and the rest still apply.
void Affixe::ApplyPropertyChanges(std::vector<BindedPropertyEffect>& list) const {
    const size_t count =
        std::min({config->Correction.size(), config->Attribute.size(), config->CorrectionValue.size()});
    if (Logger::Inst &&
        count != std::max({config->Correction.size(), config->Attribute.size(), config->CorrectionValue.size()}))
        GAME_ASSERT(false, Format("AffixeID:{0} Corrections, atttributes, values have different length.", config->ID));
    for (size_t i = 0; i < count; i++) {
        const auto at = static_cast<int64_t>(i);
        if (!GeneralProperty::HasPlaceFor(config->Attribute[at])) {
            GAME_ERROR("AffixeID:{0} has no such attribute: {1}", config->ID, config->Attribute[at]);
            continue;
        }
        // Both enumerations have the same values.
        list.push_back({{config->Attribute[at], static_cast<BuffPropertyFormulaPos>(config->Correction[at]),
                         config->CorrectionValue[at]},
                        config->BindSkillAttribute,
                        this});
    }
}
// Compares addresses, not IDs, so a second copy of the same affix keeps its effects.
void Affixe::AnnulPropertyChanges(std::vector<BindedPropertyEffect>& list) const {
    std::erase_if(list, [this](const BindedPropertyEffect& effect) { return effect.affixe == this; });
}

std::span<const int32_t> Affixe::AlterSkill() const {
    return Span(config->AlterSkill);
}
std::span<const int32_t> Affixe::AlterEffect() const {
    return Span(config->AlterEffect);
}
std::span<const int32_t> Affixe::NotAlterEffect() const {
    return Span(config->NotAlterEffect);
}
std::span<const int32_t> Affixe::Alter() const {
    return Span(config->Alter);
}
// The mask by 31 keeps the shift within 32 bits. Slot 0 wraps around to bit 31, which is set when
// the affix has no slot restriction.
bool Affixe::IsBindSkillAlterMatched(SkillSlot slot) const {
    return (alterSkillSlotMask_ >> ((static_cast<uint32_t>(slot) - 1) & 31) & 1) != 0;
}
bool Affixe::IsBuffMatched(int32_t buffID) const {
    return config->AlterBuff.empty() || config->AlterBuff.Contains(buffID);
}
std::string Affixe::ToString() const {
    return Format("Affixe ID:{0}", config->ID);
}

} // namespace battle
