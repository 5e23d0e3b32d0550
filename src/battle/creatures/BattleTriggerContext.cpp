/*
 * Answers what a trigger's conditions and results ask about the battle. Get chooses the source by
 * parameter: the trigger's owner, a subsystem, or the input of the occasion being handled. The
 * typed getters and TryGetFloat ask for single values, while CountInList handles the list
 * parameters separately. A fact that isn't available comes back as an empty Value instead of an
 * error, so callers have to tell "unknown" from zero or false.
 */
#include "battle/creatures/BattleTriggerContext.h"

#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/BuffData.h"
#include "battle/config/ConfigData.h"
#include "battle/config/SkillData.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/NPCCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/SkillProto.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDataWrapper.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/ObjectValue.h"
#include "config/enums/Attribute.h"
#include "config/enums/Token.h"
#include "config/records/RoleDefine.h"
#include "config/records/TriggerDefine.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>

namespace battle {

BattleInputParamObjectType BattleTriggerHelper::GetParamObjectType(TriggerInputParam param) {
    using enum TriggerInputParam;
    // Parameters that aren't listed count as real numbers if they have a name, as CurHPRate does.
    // A new parameter of another type therefore needs its own case, or it will be treated as a
    // number.
    switch (param) {
    case IsInNoHurtFrame:
    case IfCrit:
    case IfHurtBehind:
    case IfKillTarget:
    case IsProtectingLineTriggerred:
    case IfDOT:
    case IfRelay:
    case IfElectricDmg: return BattleInputParamObjectType::Boolean;
    case BuffList:
    case TriggerList: return BattleInputParamObjectType::List;
    case Owner:
    case TargetCreature:
    case OwnerOfOwner: return BattleInputParamObjectType::Creature;
    case UsingSkill:
    case TriggerInputParam::Skill: return BattleInputParamObjectType::Skill;
    case TriggerInputParam::Buff: return BattleInputParamObjectType::Buff;
    case SkillWeapon: return BattleInputParamObjectType::Weapon;
    case None: return BattleInputParamObjectType::None;
    default: return IsNamed(param) ? BattleInputParamObjectType::RealNumber : BattleInputParamObjectType::None;
    }
}

namespace {

FP DistanceTo(BattleCreature& creature, Target target) {
    return GameSystemManager::Get<CreatureSubSystem>()->GetNearestTargetDistance(&creature, target);
}

// Returns the main weapon of a player's hero.
Maybe<const WeaponDefine> MainWeaponDefine(const PlayerCreature& player) {
    // Dereferences client, so the caller must have checked it. Without a current hero the result
    // is null.
    const Ref<HeroProto>& hero = player.client->CurrentHero;
    return hero ? ConfigData().GetWeaponByID(hero->EquipedMainWeaponID) : nullptr;
}

} // namespace

void BattleTriggerContext::SetFeedBack(TriggerFeedBack type, Value value) {
    // Feedback is dropped if there is no input, as for ByUpdate, which is raised with null.
    if (input_) input_->SetFeedBack(type, std::move(value));
}

Ref<BattleCreature> BattleTriggerContext::OwnerOf(const Filter& filter) const {
    Ref<BattleCreature> creature;
    // If the filter names a creature that the occasion doesn't provide, creature stays null and
    // the trigger's owner is used, the same as with no filter.
    if (filter.ownerParam != TriggerInputParam::None) TryGetCreature(filter.ownerParam, creature);
    return creature ? creature : Ref<BattleCreature>(trigger_.owner);
}

Value BattleTriggerContext::Get(TriggerInputParam param, const Filter& filter) const {
    using enum TriggerInputParam;
    BattleCreature& owner = *trigger_.owner;
    // Reads an object from the input, or returns the passed default when there is no input. The
    // cases below pass an empty Ref and test it before use.
    const auto fact = [this]<class T>(TriggerInputParam which, Ref<T> value) {
        if (input_) input_->TryGet(which, value);
        return value;
    };
    switch (param) {
    case NearestTargetDistance: return DistanceTo(owner, Target::Oppsite).ToFloat();
    case NearestFriendDistance: return DistanceTo(owner, Target::OwnSide).ToFloat();
    case IsInNoHurtFrame: {
        const Maybe<battle::Skill> skill = GameSystemManager::Get<SkillSubSystem>()->GetUsingSkill(&owner);
        // Needs both a roll in progress and the evading flag. Without a skill in use the answer is
        // false, not empty.
        return skill && skill->Type() == SkillType::Roll && owner.HasAttribute(CreatureFlag::EvadingDamage);
    }
    case UsingSkill: return GameSystemManager::Get<SkillSubSystem>()->GetUsingSkill(&owner).Get();
    case Owner: return &owner;
    case OwnerOfOwner: {
        const auto* npc = dynamic_cast<const NPCCreature*>(&owner);
        // A creature that isn't an NPC or has no summoner counts as its own owner, so this is
        // never empty.
        return npc && npc->summoner ? npc->summoner.Get() : &owner;
    }
    case WeaponType:
    case WeaponElementType: {
        // The filter can point this at another creature, for example the target. The answer is
        // empty for a creature that isn't a player or has no client, but 0 for a player without a
        // main weapon.
        const Maybe<PlayerCreature> player = OwnerOf(filter)->AsPlayer();
        if (!player || !player->client) return {};
        if (param == WeaponElementType) return static_cast<int32_t>(player->MainWeaponElementType());
        const Maybe<const WeaponDefine> weapon = MainWeaponDefine(*player);
        return weapon ? static_cast<int32_t>(weapon->WeaponType) : 0;
    }
    case CurHPRate: return OwnerOf(filter)->LifeRate();
    // Here filterValue selects the attribute, and ownerParam has no effect: the trigger's owner is
    // always read.
    case RoleAttribute: return owner.AffectedProperty().Get(BattleTriggerHelper::ToEnum<Attribute>(filter.filterValue));
    case FightToken: {
        const Maybe<PlayerCreature> player = owner.AsPlayer();
        if (!player || !player->client) return {};
        // As with attributes, filterValue selects the token, and only a player with a client has
        // an inventory to read.
        return player->client->Inventory.GetToken(BattleTriggerHelper::ToEnum<Token>(filter.filterValue));
    }
    case TargetCreatureRank: {
        // The rank belongs to the target in the input, not to the owner, and is empty if that
        // target has no externalCfg.
        const Ref<BattleCreature> target = fact(TargetCreature, Ref<BattleCreature>());
        if (!target || !target->externalCfg) return {};
        return static_cast<int32_t>(target->externalCfg->Rank);
    }
    case ControlLevel: {
        const Ref<battle::Buff> buff = fact(TriggerInputParam::Buff, Ref<battle::Buff>());
        return buff ? Value(buff->BuffConfig().controlLevel) : Value();
    }
    case DamageRate:
    case TriggerInputParam::SkillSlot:
    case SkillID:
    case EffectID: return GetOfSkill(param);
    // Everything else is a plain fact of the occasion, known only while there is an input.
    default: return input_ ? input_->GetValue(param) : Value();
    }
}

Value BattleTriggerContext::GetOfSkill(TriggerInputParam param) const {
    // All values here come from the occasion's skill, so without an input there is nothing to
    // read.
    if (!input_) return {};
    // For summoned creatures, the slot is part of the input.
    if (param == TriggerInputParam::SkillSlot && input_->GetValue(param)) return input_->GetValue(param);
    Ref<Skill> skill;
    if (!input_->TryGet(TriggerInputParam::Skill, skill)) return {};
    if (param == TriggerInputParam::DamageRate) return skill->data->rawData->power;
    if (param == TriggerInputParam::SkillSlot) {
        const Ref<SkillProto> proto = skill->GetSkillProto();
        // Empty if the skill has no SkillProto, so that a missing slot isn't mistaken for a real
        // one.
        return proto ? Value(static_cast<int32_t>(proto->Slot)) : Value();
    }
    // One skill answers only one of the two IDs: a move gives its DataID for SkillID and nothing
    // for EffectID, and a skill that isn't a move does the reverse. Conditions on one kind thus
    // don't match the other.
    const bool isAsked = skill->IsMoves() == (param == TriggerInputParam::SkillID);
    return isAsked ? Value(skill->DataID()) : Value();
}

// This and the next getters differ only in the type they accept. They pass an empty filter, so
// parameters that depend on filterValue need TryGetFloat instead.
bool BattleTriggerContext::TryGetBool(TriggerInputParam param, bool& value) const {
    return TryGet(param, {}, value);
}
bool BattleTriggerContext::TryGetInteger(TriggerInputParam param, int32_t& value) const {
    return TryGet(param, {}, value);
}
// Hands out the object that holds the number, whereas TryGetFloat copies the number out of it.
bool BattleTriggerContext::TryGetFPReference(TriggerInputParam param, Ref<ObjectValue<FP>>& value) const {
    return TryGet(param, {}, value);
}
bool BattleTriggerContext::TryGetCreature(TriggerInputParam param, Ref<BattleCreature>& value) const {
    return TryGet(param, {}, value);
}
bool BattleTriggerContext::TryGetSkill(TriggerInputParam param, Ref<Skill>& value) const {
    return TryGet(param, {}, value);
}
bool BattleTriggerContext::TryGetBuff(TriggerInputParam param, Ref<Buff>& value) const {
    return TryGet(param, {}, value);
}
bool BattleTriggerContext::TryGetWeapon(TriggerInputParam param, Ref<SkillProto>& value) const {
    return TryGet(param, {}, value);
}

bool BattleTriggerContext::TryGetFloat(TriggerInputParam param, const Filter& filter, float& value) const {
    // Accepts each numeric form a Value may hold, so callers can compare distances, fixed-point
    // attributes and enum values such as the weapon type alike. Booleans and objects of other
    // types give false and leave value untouched. Integers convert exactly up to 16777216.
    const Value found = Get(param, filter);
    if (const float* number = found.As<float>())
        value = *number;
    else if (const FP* fixed = found.As<FP>())
        value = fixed->ToFloat();
    else if (const auto* reference = found.AsObject<ObjectValue<FP>>())
        value = reference->Value.ToFloat();
    else if (const int32_t* integer = found.As<int32_t>())
        value = static_cast<float>(*integer);
    else
        return false;
    return true;
}

std::optional<int32_t> BattleTriggerContext::CountInList(TriggerInputParam param, const Filter& filter,
                                                         int32_t id) const {
    // No result means that the parameter isn't a list, while 0 means that the list has no match.
    if (BattleTriggerHelper::GetParamObjectType(param) != BattleInputParamObjectType::List) return {};
    const Ref<BattleCreature> creature = OwnerOf(filter);
    if (param == TriggerInputParam::BuffList)
        return GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(creature->ID, id);
    return static_cast<int32_t>(std::ranges::count_if(creature->GetTriggers(), [=](const BattleTrigger* trigger) {
        // Removed triggers can still be in the list, so they are skipped: with three triggers of
        // one row, one of them destroyed, the count is 2.
        return !trigger->destroyed && trigger->config->ID == id;
    }));
}

} // namespace battle
