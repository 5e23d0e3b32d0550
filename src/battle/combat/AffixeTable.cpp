/*
 * Keeps the affixes of one creature and answers how they alter the numbers and options of its
 * skills and buffs. Attaching creates an Affixe, collects its triggers and property effects, and
 * files its alteration parameters by field in alterations_; detaching undoes these steps. Queries
 * pick the entries of a field, filter them with MatchSkillBind or MatchBuffBind, and then add up
 * the numbers or take the first toggle. The static variants read a given list of alteration ids
 * from the configuration instead. OnInit must run before an affix is attached, since it sets the
 * owner.
 */
#include "battle/combat/AffixeTable.h"

#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AlterContext.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/config/SkillTypes.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/skills/Skill.h"
#include "config/enums/Attribute.h"
#include "config/records/AffixesDefine.h"
#include "config/records/SkillAlterDefine.h"

#include <algorithm>

namespace battle {

namespace {

bool Lists(std::span<const int32_t> ids, int32_t id) {
    return std::ranges::find(ids, id) != ids.end();
}

// The type check has to come first, because it is what makes the cast to PlayerCreature valid.
// Creatures of other types count as no ghosts.
bool IsGhost(const BattleCreature* creature) {
    return creature->GetCreatureType() == CreatureType::Player &&
           static_cast<const PlayerCreature*>(creature)->IsGhost();
}

// A missing creature or a buff id of 0 counts as no buffs, without asking the subsystem.
int32_t CountBuffs(const BattleCreature* creature, int32_t buffDataID) {
    if (!creature || buffDataID == 0) return 0;
    return GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(creature->ID, buffDataID);
}

// Returns the lost share of life as a fraction of most, at which it stops growing. With most at
// 0.5, a life rate of 0.7 gives 0.3 / 0.5 = 0.6, and a life rate of 0.4 gives 1. The check for 0
// protects the division.
FP LostLife(const BattleCreature* creature, FP most) {
    if (!creature || most == 0) return 0;
    return Min(1 - creature->AffectedProperty().LifeRate(), most) / most;
}

// Creatures other than players count as having no anger, so alterations that scale with it come to
// 0 for them.
FP AngerRate(const BattleCreature* creature) {
    if (!creature || creature->GetCreatureType() != CreatureType::Player) return 0;
    const GeneralProperty& property = creature->AffectedProperty();
    return property.CurAnger() / property.MaxAnger();
}

// An alteration that scales with an attribute but doesn't name one is ignored.
bool LacksAttribute(const AlterParam& param) {
    // The type name is checked before the number, as the number of another enumeration could
    // happen to be a named attribute too. For the other source types the answer is false.
    const ValueType& value = param.EffectSourceValue;
    return param.EffectSourceType == EffectSourceType::SelfAttribute &&
           (value.EnumType != "Attribute" || !IsNamed(static_cast<Attribute>(value.GetIntValue())));
}

// Returns the factor of an alteration that scales with something.
FP CountSource(const AlterParam& param, int32_t relicCount, const AlterContext& context) {
    // The meaning of EffectSourceValue depends on the source: a buff id, an attribute, or the loss
    // of life at which the factor reaches 1. SelfAttribute reads targetCreature, and a null one
    // counts as 0. SelfRelic ignores the value and uses the count handed in by the caller.
    const ValueType& value = param.EffectSourceValue;
    switch (param.EffectSourceType) {
    case EffectSourceType::TargetBuff: return CountBuffs(context.targetCreature, value.GetIntValue());
    case EffectSourceType::ReleaserBuff: return CountBuffs(context.self, value.GetIntValue());
    case EffectSourceType::SelfRelic: return relicCount;
    case EffectSourceType::SelfAttribute:
        return context.targetCreature ? context.targetCreature->AffectedProperty().Get(value.GetEnumValue<Attribute>())
                                      : 0;
    case EffectSourceType::SelfLostLife: return LostLife(context.self, value.GetFloatValue());
    case EffectSourceType::SelfAngerRate: return AngerRate(context.self);
    default: return 0;
    }
}

// Adds one parameter to the sum if it applies to the id and attribute of the context. An empty ID
// or Attribute list sets no limit.
void Correct(BattleNumbericAddition& addition, const AlterParam& param, int32_t relicCount,
             const AlterContext& context) {
    if (!param.ID.empty() && !param.ID.Contains(context.id)) return;
    if (!param.Attribute.empty() && !param.Attribute.Contains(context.attribute)) return;
    if (LacksAttribute(param)) return;
    // A fixed alteration uses Value as it is; calling CountSource for None would multiply it by 0.
    // Otherwise the factor is capped by UpperMaxTime: a Value of 0.1 with 7 matching buffs and a
    // cap of 5 gives 0.5. The cap works from above only, so a negative factor passes unchanged.
    FP value = param.Value;
    if (param.EffectSourceType != EffectSourceType::None)
        value *= Min(CountSource(param, relicCount, context), param.UpperMaxTime);
    addition.Correct(param.Correction, value);
}

// An unknown id is logged and comes back empty. The callers test for that and go on with the next
// id, so one bad id doesn't stop the others.
Maybe<const SkillAlterDefine> FindAlter(int32_t alterID) {
    const Maybe<const SkillAlterDefine> alter = ConfigData().GetSkillAlterByID(alterID);
    if (!alter) GAME_ERROR("skillAlter {0} is null.", alterID);
    return alter;
}

} // namespace

void AffixeTable::OnInit() {
    Component::OnInit();
    owner = actor->GetComponent<BattleCreature>();
}

Maybe<Affixe> AffixeTable::AttachAffixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID,
                                        bool triggerPropertyChanged) {
    // DetachAffixe has the same check, so a ghost's table isn't changed by either call.
    if (IsGhost(owner)) return nullptr;
    const Maybe<const AffixesDefine> config = ConfigData().GetAffixesByID(affixeID);
    // The assertion depends on a logger being present, so the check for null below is needed in
    // its own right.
    if (Logger::Inst) {
        GAME_LOG("OwnerID:{0} AttachAffixe:{1}", owner->ID, affixeID);
        if (!config) GAME_ASSERT(false, Format("Affixe config is null. ID:{0}", affixeID));
    }
    if (!config) return nullptr;

    // The affix is complete before the owner is told of it: triggers, property effects and
    // alterations are in place when the two notifications go out. The entry in affixes is what
    // keeps it alive after this method returns.
    const Ref<Affixe> affixe = Make<Affixe>(sourceType, sourceUniqueID, config, owner);
    affixe->AttachTriggers();
    affixe->ApplyPropertyChanges(propertyEffects);
    affixes.push_back(affixe);
    if (affixe->HasAlter()) AddAlterable(affixe);
    // Passing false lets a caller attach several affixes and announce the changed properties once
    // at the end. The notification about the affixes themselves goes out regardless.
    if (triggerPropertyChanged) owner->TriggerPropertyChanged(true);
    owner->TrigerAffixeChanged();
    return affixe.Get();
}

// Takes off a single affix, the one attached first, if several have the same source and id.
// Without a match nothing happens.
void AffixeTable::DetachAffixe(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t affixeID) {
    const auto found = std::ranges::find_if(affixes, [&](const Ref<Affixe>& affixe) {
        return affixe->sourceType == sourceType && affixe->sourceUniqueID == sourceUniqueID &&
               affixe->config->ID == affixeID;
    });
    // Passes a Ref of its own, not the element in affixes. The overload erases that element, and a
    // reference to it would then point at a moved or destroyed entry while still in use. Other
    // callers of that overload should do the same.
    if (found != affixes.end()) DetachAffixe(Ref(*found));
}

void AffixeTable::DetachAffixe(const Ref<Affixe>& affixe) {
    if (IsGhost(owner) || !affixe) return;
    // Release logs the end while config and owner can still be read. The property effects and
    // alterations hold plain pointers to the affix, so they have to go before std::erase, which
    // may drop the last Ref the table has. The owner is notified last, when no trace of the affix
    // is left in the lists.
    affixe->Release();
    affixe->DetachTriggers();
    affixe->AnnulPropertyChanges(propertyEffects);
    if (affixe->HasAlter()) RemoveAlterable(affixe);
    std::erase(affixes, affixe);
    owner->TriggerPropertyChanged(true);
    owner->TrigerAffixeChanged();
}

// ---------------------------------------------------------------------------------- alterations of skills and buffs

void AffixeTable::AddAlterable(const IAlterable* alterable) {
    // Caches should compare versions for equality, not order, since the counter may wrap around.
    // It also rises if the ids turn out to be unknown.
    version_++;
    for (const int32_t alterID : alterable->Alter())
        if (const Maybe<const SkillAlterDefine> alter = FindAlter(alterID))
            for (const AlterParam& param : alter->Params) {
                // Such a parameter is reported here once but still stored. Correct passes over it
                // later, so it adds nothing to a sum.
                if (LacksAttribute(param)) GAME_ERROR("skillAlter {0} names no attribute to grow with.", alterID);
                // Stores addresses: of the alterable and of a parameter inside the configuration
                // record. The alterable must be removed before it is destroyed. Adding it twice
                // makes its alterations count twice.
                alterations_[param.Type].push_back({alterable, &param});
            }
}
void AffixeTable::RemoveAlterable(const IAlterable* alterable) {
    // Goes through the lists of all fields and drops the entries of this alterable, including
    // those of repeated additions. A list that becomes empty stays under its field, and the
    // queries treat it like a missing one.
    version_++;
    for (auto& [fieldType, alterations] : alterations_)
        std::erase_if(alterations, [=](const Alteration& one) { return one.alterable == alterable; });
}

// Looks at the field alone, not at slots or ids, so it can return true for a skill that the
// alteration doesn't reach. For a cache this errs towards computing again.
bool AffixeTable::IsChanging(FieldType fieldType) const {
    const std::vector<Alteration>* alterations = alterations_.Find(fieldType);
    return alterations && std::ranges::any_of(*alterations, [](const Alteration& one) {
               return one.param->EffectSourceType != EffectSourceType::None;
           });
}
bool AffixeTable::IsChanging(std::span<const int32_t> alters, FieldType fieldType) {
    for (const int32_t alterID : alters)
        if (const Maybe<const SkillAlterDefine> alter = FindAlter(alterID))
            for (const AlterParam& param : alter->Params)
                if (param.Type == fieldType && param.EffectSourceType != EffectSourceType::None) return true;
    return false;
}

// The slot is checked first, then the lists of ids. With an AlterEffect of 10 and 11 and a
// NotAlterEffect of 11, effect 10 matches and 11 doesn't. If AlterEffect is empty, effects outside
// NotAlterEffect match. Data id 0 is accepted before the lists are read, so it also matches an
// alterable limited to certain ids.
bool AffixeTable::MatchSkillBind(const Skill* rootSkill, SkillSlot bind, const IAlterable& alterable,
                                 SkillGroupType skillGroupType, int32_t skillDataID) {
    if (!alterable.IsBindSkillAlterMatched(rootSkill ? rootSkill->data->bindSlot : bind)) return false;
    if (skillDataID == 0) return true;
    // Groups other than Effect are checked against AlterSkill, and NotAlterEffect plays no part
    // for them.
    const bool isEffect = skillGroupType == SkillGroupType::Effect;
    const std::span<const int32_t> only = isEffect ? alterable.AlterEffect() : alterable.AlterSkill();
    if (!only.empty() && !Lists(only, skillDataID)) return false;
    return !isEffect || !Lists(alterable.NotAlterEffect(), skillDataID);
}
bool AffixeTable::MatchBuffBind(SkillSlot bind, const IAlterable& alterable, int32_t buffDataID) {
    return alterable.IsBindSkillAlterMatched(bind) && alterable.IsBuffMatched(buffDataID);
}

// Adds up the matching alterations of a field; without one it returns a default
// BattleNumbericAddition. The predicate sees the alterable, while Correct checks the limits of the
// parameter itself.
template <class Match>
BattleNumbericAddition AffixeTable::Sum(FieldType fieldType, int32_t relicCount, const AlterContext& context,
                                        Match matches) const {
    BattleNumbericAddition addition;
    if (const std::vector<Alteration>* alterations = alterations_.Find(fieldType))
        for (const auto& [alterable, param] : *alterations)
            if (matches(*alterable)) Correct(addition, *param, relicCount, context);
    return addition;
}

// The first match in order of addition wins, so an affix attached earlier takes precedence over a
// later one. The switch is Off when nothing matches, but a match can set Off too, so the return
// value has to be checked.
template <class Match>
bool AffixeTable::FindToggle(FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch, Match matches) const {
    optionSwitch = OptionSwitch::Off;
    if (const std::vector<Alteration>* alterations = alterations_.Find(fieldType))
        for (const auto& [alterable, param] : *alterations) {
            if (param->Option != option || !matches(*alterable)) continue;
            optionSwitch = param->Switch;
            return true;
        }
    return false;
}

BattleNumbericAddition AffixeTable::GetSkillAdditionAlter(const Skill* rootSkill, SkillSlot bind,
                                                          SkillGroupType skillGroupType, int32_t skillDataID,
                                                          FieldType fieldType, int32_t relicCount,
                                                          const AlterContext& context) const {
    return Sum(fieldType, relicCount, context, [&](const IAlterable& alterable) {
        return MatchSkillBind(rootSkill, bind, alterable, skillGroupType, skillDataID);
    });
}
BattleNumbericAddition AffixeTable::GetBuffAdditionAlter(SkillSlot bind, int32_t buffDataID, FieldType fieldType,
                                                         int32_t relicCount, const AlterContext& context) const {
    return Sum(fieldType, relicCount, context,
               [&](const IAlterable& alterable) { return MatchBuffBind(bind, alterable, buffDataID); });
}

bool AffixeTable::HasSkillToggleAlter(const Skill* rootSkill, SkillSlot bind, SkillGroupType skillGroupType,
                                      int32_t skillDataID, FieldType fieldType, FieldOption option,
                                      OptionSwitch& optionSwitch) const {
    return FindToggle(fieldType, option, optionSwitch, [&](const IAlterable& alterable) {
        return MatchSkillBind(rootSkill, bind, alterable, skillGroupType, skillDataID);
    });
}
bool AffixeTable::HasBuffToggleAlter(SkillSlot bind, int32_t buffDataID, FieldType fieldType, FieldOption option,
                                     OptionSwitch& optionSwitch) const {
    return FindToggle(fieldType, option, optionSwitch,
                      [&](const IAlterable& alterable) { return MatchBuffBind(bind, alterable, buffDataID); });
}

// Works on the ids given and not on alterations_, so no affix needs to be attached. It adds to the
// addition passed in, which lets a caller combine several sources, and an id listed twice counts
// twice.
void AffixeTable::ComputeAddition(BattleNumbericAddition& addition, std::span<const int32_t> alters,
                                  FieldType fieldType, int32_t relicCount, const AlterContext& context) {
    for (const int32_t alterID : alters)
        if (const Maybe<const SkillAlterDefine> alter = FindAlter(alterID))
            for (const AlterParam& param : alter->Params)
                if (param.Type == fieldType) Correct(addition, param, relicCount, context);
}
// Precedence follows the order of the ids, then that of the parameters within a record. As in
// FindToggle, Off together with false means that nothing overrides the option.
bool AffixeTable::HasToggle(std::span<const int32_t> alters, FieldType fieldType, FieldOption option,
                            OptionSwitch& optionSwitch) {
    optionSwitch = OptionSwitch::Off;
    for (const int32_t alterID : alters)
        if (const Maybe<const SkillAlterDefine> alter = FindAlter(alterID))
            for (const AlterParam& param : alter->Params) {
                if (param.Type != fieldType || param.Option != option) continue;
                optionSwitch = param.Switch;
                return true;
            }
    return false;
}

} // namespace battle
