// The results of triggers.
#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/BattleTriggerContext.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/Company.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Retinue.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/GameUtils.h"
#include "battle/util/ObjectValue.h"
#include "config/enums/Attribute.h"
#include "config/enums/Correction.h"
#include "config/enums/FieldType.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/Token.h"
#include "config/enums/TriggerFunction.h"
#include "config/records/AlterParam.h"
#include "config/records/TriggerDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"

#include <algorithm>

namespace battle {

namespace {

// A result with the objects that it needs.
struct Deed {
    // The references are borrowed for a single CarryOut, so a deed mustn't outlive it.
    BattleTrigger& trigger;
    BattleTriggerContext& context;
    const TriggerResult& result;
    BattleCreature& owner;
    Ref<BattleCreature> creature{}; // null unless the result refers to them
    Ref<Skill> skill{};
    // This and the two below are looked up with DependsParam2, creature and skill above with
    // DependsParam1.
    Ref<Buff> buff{};
    Ref<BattleCreature> secondCreature{};
    Ref<Skill> secondSkill{};

    // The parameters converted to different types.
    int32_t Int1() const { return FP(result.ResultParam1).ToInt(); }
    // The second parameter has its own conversions, while the others are plain numbers that go
    // through FP.
    int32_t Int2() const { return result.ResultParam2.GetIntValue(); }
    int32_t Int3() const { return FP(result.ResultParam3).ToInt(); }
    int32_t Int4() const { return FP(result.ResultParam4).ToInt(); }
    FP Number1() const { return result.ResultParam1; }
    FP Number2() const { return result.ResultParam2.GetFloatValue(); }
};

// Sends one message for each copy; a fourth parameter of 0 or less still creates one. A third
// parameter other than 0 replaces the duration from the second: 2 is sent as -2.
void AddBuff(const Deed& deed) {
    // Negative: number of rooms.
    const FP duration = deed.result.ResultParam3 != 0 ? -FP(deed.result.ResultParam3) : deed.Number2();
    for (int32_t i = std::max(1, deed.Int4()); i > 0; i--)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, deed.creature, &deed.owner, deed.secondSkill,
                                       deed.Int1(), duration);
}

// A count of 0 is sent as -1, any other count as it is.
void RemoveBuff(const Deed& deed) {
    const int32_t count = deed.Int2();
    GameSystemManager::SendMessage(GameEventDef::RemoveBuff, deed.creature, deed.Int1(), count == 0 ? -1 : count,
                                   false);
}

// The second parameter selects how the first is turned into an amount. The third only matters if
// it's 1, which GetHealAttributes receives as a flag.
void Heal(const Deed& deed) {
    const auto type = BattleTriggerHelper::ToEnum<TreatingType>(deed.result.ResultParam2);
    deed.creature->GetHeal(CalculationUtility::ComputeTreating(*deed.creature, deed.Number1(), type), false,
                           GameUtils::GetHealAttributes(deed.result.ResultParam3 == 1));
}

// The number's presence was checked by HasWhatItNeeds, so the lookup's result is ignored here.
// With 200 damage, a parameter of 0.1 and a treat rate of 1.5, the creature is healed by 30.
void HealFromDamage(const Deed& deed) {
    float damage = 0;
    deed.context.TryGetFloat(deed.result.DependsParam2, {}, damage);
    deed.creature->GetHeal(damage * deed.Number1() * deed.creature->AffectedProperty().Get(Attribute::GetTreatRate),
                           false);
}

// Creates the argument of an effect that starts at the owner and targets the creature, if there is one.
Ref<SkillArgument> MakeArgument(const Deed& deed) {
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    argument->parentPose = deed.owner.transform;
    argument->startOffset = FPVector3();
    argument->angleOffset = 0;
    argument->byTrigger = true;
    if (deed.result.ResultParam2.Value != 0)
        argument->overrideBindSlot = BattleTriggerHelper::ToEnum<SkillSlot>(deed.result.ResultParam2);
    if (!deed.creature) return argument;
    const Maybe<Rigidbody> body = deed.creature->humanBody->GetPartWithIndex(-1);
    argument->target = SparkTarget(deed.creature, body, body->transform->Position());
    return argument;
}
// Effects go out as a message with the owner as their user, unlike OwnerUseSkill, which calls the
// owner's skill device.
void UseEffect(const Deed& deed, const Ref<SkillArgument>& argument) {
    GameSystemManager::SendMessage(GameEventDef::UseSkill, deed.Int1(), SkillGroupType::Effect, &deed.owner, argument);
}

// Works without a creature too; the argument then has no target.
void CreateEffectFromSender(const Deed& deed) {
    UseEffect(deed, MakeArgument(deed));
}

// Requires nothing in the table below, so a missing target is passed over without an error, and
// CarryOut still returns true.
void CreateEffectFromTarget(const Deed& deed) {
    if (!deed.creature) return;
    const Ref<SkillArgument> argument = MakeArgument(deed);
    argument->endOffset = FPVector3();
    argument->bornAtTargetPos = true;
    // The effect can scale with the target's number of certain buffs, up to a limit.
    const int32_t most = deed.Int4();
    // Both the buff's ID and the limit must be positive. With a limit of 5, 8 buffs give the value
    // 5 and 3 buffs give 3; without buffs the argument keeps its default.
    if (deed.Int3() > 0 && most > 0) {
        const int32_t there = GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(deed.creature->ID, deed.Int3());
        if (there != 0)
            argument->customParam = {.Type = FieldType::S_N_TargetBuffCount,
                                     .Correction = Correction::ParamO,
                                     .Value = static_cast<float>(std::min(there, most))};
    }
    UseEffect(deed, argument);
}

// Summons at this point, or at the nearest ground.
void SummonAt(const Deed& deed, const FPVector3& wanted) {
    FPVector2 ground;
    const bool isFound = NavigationGraph::Instance().FindNearestPoint(
        XZToVector2(wanted), RadiusOfRole(deed.Int1()), GameUtils::GetNavLayerMask(CrossType::Ground), ground);
    // The ground point is used whenever the search finds one. The wanted point is the fallback, so
    // the summon happens in either case.
    deed.owner.SummonCreatureToken(deed.Int1(), SpawnReason::Normal, isFound ? ToVector3XZ(ground) : wanted,
                                   deed.owner.transform->Rotation(), false);
}
void SummonAtOwnerFoward(const Deed& deed) {
    SummonAt(deed, deed.owner.transform->Position() + deed.owner.transform->Forward());
}
// The point lies on the line from the creature to the owner, two radii from the creature's
// position: with a radius of 0.5, one unit towards the owner.
void SummonAtCreature(const Deed& deed) {
    const FPVector3 position = deed.creature->transform->Position();
    const FPVector3 direction = (deed.owner.transform->Position() - position).Normalized();
    SummonAt(deed, position + direction * (2 * deed.creature->humanBody->Radius()));
}

// Changes the damage through a shared reference, so whoever else holds that object sees the new
// value. HasWhatItNeeds only checked that the reference exists and didn't keep it, so it's fetched
// again.
void ModifyDamageValue(const Deed& deed) {
    Ref<ObjectValue<FP>> damage;
    if (!deed.context.TryGetFPReference(deed.result.DependsParam1, damage)) return;
    BattleNumbericAddition change;
    const FP param = deed.Number1();
    // The correction decides which single term of the change gets the parameter; the others keep
    // their defaults.
    switch (deed.result.Correction) {
    case Correction::ParamO: change.paramO = param; break;
    case Correction::ParamA: change.paramA = param; break;
    case Correction::ParamB: change.paramB = param; break;
    case Correction::ParamC: change.paramC = param; break;
    }
    damage->Value = change.Apply(damage->Value);
    // Set after the change, so the feedback carries the new damage and not the old one.
    deed.context.SetFeedBack(TriggerFeedBack::HasModifiedDamageValue, damage->Value);
}

// Resets the timer of the trigger that is being carried out, not one chosen by an ID as in
// ModifyTriggerCD.
void StartCD(const Deed& deed) {
    deed.trigger.ResetTimer();
}

// At least one of the two exists. If the first parameter names a skill and the second a buff, both
// get the alteration.
void AlterSkill(const Deed& deed) {
    if (deed.skill) deed.skill->AddAlter(deed.Int1());
    if (deed.buff) deed.buff->AddAlter(deed.Int1());
}

// Needs::Player has made sure that the creature is a player, so this and RecoverAnger use AsPlayer
// without a check.
void RecoverMP(const Deed& deed) {
    deed.creature->AsPlayer()->playerSkill->AddPower(deed.Number1(), true);
}
void RecoverAnger(const Deed& deed) {
    deed.creature->AsPlayer()->anger->AddAnger(deed.Number1(), true);
}

// A creature takes precedence: its buff is then chosen by the ID in the first parameter. Without
// one, the buff from the context is prolonged and the ID is unused.
void ModifyBuffDuration(const Deed& deed) {
    if (deed.creature)
        GameSystemManager::Get<BuffSubSystem>()->ModifyBuffDuration(deed.creature, deed.Int1(), deed.Number2());
    else
        deed.buff->AddDuration(deed.Number2());
}

void PlayDisplay(const Deed& deed) {
    GameSystemManager::SendMessage(GameEventDef::CreateDisplay, deed.creature, deed.Int1(), deed.Number2());
}

// The third parameter selects the meaning of the second: 0 is an amount, 1 a fraction of what the
// player has, and any other number changes nothing.
void AddToken(const Deed& deed) {
    constexpr int64_t Most = 2'000'000'000; // a little less than the numbers of the core can count
    Inventory& inventory = deed.creature->AsPlayer()->client->Inventory;
    const Token token{deed.Int1()};
    const int32_t current = inventory.GetToken(token);
    int64_t change = 0;
    if (deed.Int3() == 1) // a fraction of the current amount
        change = current * deed.Number2().ToDouble() < Most ? (current * deed.Number2()).ToInt() : Most;
    else if (deed.Int3() == 0)
        change = deed.Int2();
    // Stays between 0 and Most, unless the current amount is already outside; then it can't move
    // further out. With 300 tokens, a change of -500 gives 0, so -300 is booked. The sum is formed
    // in 64 bits, so it can't overflow.
    const int64_t now = std::clamp<int64_t>(current + change, std::min(current, 0), std::max<int64_t>(current, Most));
    inventory.AddToken(token, static_cast<int32_t>(now - current), true);
}

// Only reaches friends whose prototype has the maximum room count. Others are left as they are,
// without an error.
void ModifySummonDuration(const Deed& deed) {
    auto* const summoned = dynamic_cast<FriendCreature*>(deed.creature.Get());
    if (summoned && summoned->GetProto() && summoned->GetProto()->RemainsRoomCount == NPCProto::MAX_ROOM_COUNT)
        summoned->AddCountdown(deed.Number1());
}

void AddTriggerToBuff(const Deed& deed) {
    deed.buff->AddTrigger(deed.Int1());
}

// Calls for every trigger of the creature with the ID in the first parameter, so several with the
// same ID are all changed, and none is no error.
template <class Call>
void ForEachTrigger(const Deed& deed, Call call) {
    for (BattleTrigger* trigger : deed.creature->GetTriggers())
        if (trigger->config->ID == deed.Int1()) call(*trigger);
}
// The sign is turned: a parameter of 2 adds -2 to the timer.
void ModifyTriggerCD(const Deed& deed) {
    ForEachTrigger(deed, [&](BattleTrigger& trigger) { trigger.AddTimer(-deed.Number2()); });
}
void ModifyTriggerCount(const Deed& deed) {
    ForEachTrigger(deed, [&](BattleTrigger& trigger) { trigger.AddCount(deed.Int2()); });
}

void RemoveEffect(const Deed& deed) {
    const int32_t kept = deed.Int2(); // keeps this many of the newest
    // A number to keep is passed as a negative: 3 becomes -3, while 0 or less becomes 1. Without a
    // second creature, its ID is passed as 0.
    GameSystemManager::Get<SkillSubSystem>()->DestroyEffect(
        deed.Int1(), deed.creature->ID, deed.secondCreature ? deed.secondCreature->ID : 0, kept < 1 ? 1 : -kept);
}

void AddAffixes(const Deed& deed) {
    deed.creature->affixeTable->AttachAffixe(TriggerSourceType::Trigger, 0, deed.Int1(), true);
}

// Only players have attendants, so nothing happens for other creatures. A count of 0 asks for 99.
void RemoveSummon(const Deed& deed) {
    const int32_t count = deed.Int2();
    if (const Maybe<PlayerCreature> player = deed.creature->AsPlayer())
        player->attendant->KillAttendant(deed.Int1(), count == 0 ? 99 : count);
}

// Only ever raises the health. With a parameter of 0.3 and a maximum of 1000, a creature at 10% is
// set to 300, and one at 50% isn't touched.
void ResetCurHP(const Deed& deed) {
    if (deed.creature->LifeRate() < deed.Number1())
        deed.creature->SetCurHP(deed.Number1() * deed.creature->BaseProperty()->RealMaxHP(), false);
}

void OwnerUseSkill(const Deed& deed) {
    deed.owner.skillDevice->UseSkill(deed.Int1(), Make<SkillArgument>());
}

// Does nothing unless the owner is a player whose retinue is dead. The client's retinue is revived
// before the creature's is created again.
void SummonRetinue(const Deed& deed) {
    const Maybe<PlayerCreature> player = deed.owner.AsPlayer();
    if (!player || !player->retinue || !player->retinue->IsRetinueDead()) return;
    player->client->ReviveRetinue();
    player->retinue->RecreateRetinue();
}

// The objects that a result requires.
enum class Needs { Nothing, Creature, Player, CreatureAndNumber, DamageReference, SkillOrBuff, CreatureOrBuff, Buff };

// Ties a function to its precondition and its code. CarryOut tests needs before it calls carryOut,
// which is why the functions above can use the objects without checking them.
struct Function {
    TriggerFunction function;
    Needs needs;
    void (*carryOut)(const Deed& deed);
};
// A function without a row here isn't carried out. A new row must require everything that its code
// uses unchecked; with Needs::Nothing, the code has to test for a creature itself, as
// CreateEffectFromTarget does.
constexpr Function Functions[] = {
    {TriggerFunction::AddBuff, Needs::Creature, AddBuff},
    {TriggerFunction::RemoveBuff, Needs::Creature, RemoveBuff},
    {TriggerFunction::Heal, Needs::Creature, Heal},
    {TriggerFunction::CreateEffectFromSender, Needs::Nothing, CreateEffectFromSender},
    {TriggerFunction::CreateEffectFromTarget, Needs::Nothing, CreateEffectFromTarget},
    {TriggerFunction::HealFromDamage, Needs::CreatureAndNumber, HealFromDamage},
    {TriggerFunction::SummonAtOwnerFoward, Needs::Nothing, SummonAtOwnerFoward},
    {TriggerFunction::SummonAtCreature, Needs::Creature, SummonAtCreature},
    {TriggerFunction::ModifyDamageValue, Needs::DamageReference, ModifyDamageValue},
    {TriggerFunction::StartCD, Needs::Nothing, StartCD},
    {TriggerFunction::AlterSkill, Needs::SkillOrBuff, AlterSkill},
    {TriggerFunction::RecoverMP, Needs::Player, RecoverMP},
    {TriggerFunction::ModifyBuffDuration, Needs::CreatureOrBuff, ModifyBuffDuration},
    {TriggerFunction::PlayDisplay, Needs::Creature, PlayDisplay},
    {TriggerFunction::RecoverAnger, Needs::Player, RecoverAnger},
    {TriggerFunction::AddToken, Needs::Player, AddToken},
    {TriggerFunction::ModifySummonDuration, Needs::Creature, ModifySummonDuration},
    {TriggerFunction::AddTriggerToBuff, Needs::Buff, AddTriggerToBuff},
    {TriggerFunction::ModifyTriggerCD, Needs::Creature, ModifyTriggerCD},
    {TriggerFunction::RemoveEffect, Needs::Creature, RemoveEffect},
    {TriggerFunction::AddAffixes, Needs::Creature, AddAffixes},
    {TriggerFunction::RemoveSummon, Needs::Creature, RemoveSummon},
    {TriggerFunction::ResetCurHP, Needs::Creature, ResetCurHP},
    {TriggerFunction::ModifyTriggerCount, Needs::Creature, ModifyTriggerCount},
    {TriggerFunction::OwnerUseSkill, Needs::Nothing, OwnerUseSkill},
    {TriggerFunction::SummonRetinue, Needs::Nothing, SummonRetinue},
};

// Logs an error with the names of the parameters if something is missing. Both helpers return
// false, so they can stand behind an "or" and run only on failure.
bool HasWhatItNeeds(const Deed& deed, Needs needs) {
    const TriggerResult& result = deed.result;
    const int32_t triggerID = deed.trigger.config->ID;
    const auto missesOne = [&] {
        GAME_ERROR("Trigger {0}, result variables: name:{1} exist:{2}", triggerID, result.DependsParam1, false);
        return false;
    };
    const auto missesTwo = [&](bool hasFirst, bool hasSecond) {
        GAME_ERROR("Trigger {0}, result variables: name:{1} exist:{2}, name:{3} exist:{4}", triggerID,
                   result.DependsParam1, hasFirst, result.DependsParam2, hasSecond);
        return false;
    };
    switch (needs) {
    case Needs::Nothing: return true;
    case Needs::Creature: return deed.creature || missesOne();
    case Needs::Player:
        if (!deed.creature) return missesOne();
        // The client is required as well, because AddToken reaches the inventory through it.
        if (const Maybe<PlayerCreature> player = deed.creature->AsPlayer(); player && player->client) return true;
        GAME_ERROR("Trigger {0}, result needs a PlayerCreature's object.", triggerID);
        return false;
    case Needs::CreatureAndNumber: {
        float number = 0;
        // The number is read only to learn whether it exists; HealFromDamage reads it again.
        const bool hasNumber = deed.context.TryGetFloat(result.DependsParam2, {}, number);
        return (deed.creature && hasNumber) || missesTwo(static_cast<bool>(deed.creature), hasNumber);
    }
    case Needs::DamageReference: {
        Ref<ObjectValue<FP>> damage;
        return deed.context.TryGetFPReference(result.DependsParam1, damage) || missesOne();
    }
    // The helper is reached only if neither object exists, hence the two fixed values.
    case Needs::SkillOrBuff: return deed.skill || deed.buff || missesTwo(false, false);
    case Needs::CreatureOrBuff: return deed.creature || deed.buff || missesOne();
    case Needs::Buff: return deed.buff || missesOne();
    }
    return false;
}

} // namespace

// Looks up the function, collects the objects, checks them and only then acts. False means that
// the function has no row or that an object is missing. True means that the code was called, even
// if it found nothing to do.
bool BattleTrigger::CarryOut(const TriggerResult& result) {
    const Function* const function = std::ranges::find(Functions, result.Function, &Function::function);
    if (function == std::end(Functions)) return false;
    Deed deed{.trigger = *this, .context = *context_, .result = result, .owner = *owner};
    // The same name is tried as several types, since the table doesn't tell which one it is.
    // Failed lookups are no error yet; HasWhatItNeeds decides what matters for this function.
    context_->TryGetCreature(result.DependsParam1, deed.creature);
    context_->TryGetSkill(result.DependsParam1, deed.skill);
    context_->TryGetBuff(result.DependsParam2, deed.buff);
    context_->TryGetCreature(result.DependsParam2, deed.secondCreature);
    context_->TryGetSkill(result.DependsParam2, deed.secondSkill);
    if (!HasWhatItNeeds(deed, function->needs)) return false;
    function->carryOut(deed);
    return true;
}

} // namespace battle
