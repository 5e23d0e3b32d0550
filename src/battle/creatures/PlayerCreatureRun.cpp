// Connects a hero's creature to the player's data in the run.
#include "base/Logger.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Retinue.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameSystemManager.h"
#include "config/enums/SkillSlot.h"
#include "config/records/TriggerDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Pairs each state with the trigger that it belongs to, in the order of the states.
std::vector<std::pair<BattleTrigger*, const BattleTriggerState*>> TriggersWithStates(
    const PlayerCreature& player, const std::vector<BattleTriggerState>& states) {
    // The pairs point into the given states, so they are valid only as long as that vector is.
    std::vector<std::pair<BattleTrigger*, const BattleTriggerState*>> pairs;
    std::vector<BattleTrigger*> triggers = player.GetTriggers(); // that have no state yet
    for (const BattleTriggerState& state : states) {
        const auto found = std::ranges::find_if(triggers, [&](const BattleTrigger* trigger) {
            return trigger->config->ID == state.TriggerID && trigger->sourceType == state.SourceType &&
                   trigger->sourceUniqueID == state.SourceUniqueID;
        });
        if (found == triggers.end()) continue;
        // Skipped without erasing the trigger, so it stays free for a later state of the current
        // hero. A HeroID of 0 fits every hero.
        if (state.HeroID != 0 && state.HeroID != player.client->CurrentHero->HeroID) continue;
        pairs.emplace_back(*found, &state);
        // Each trigger is used once. If two triggers share ID, source type and source ID, the
        // first matching state gets the first trigger and the second state gets the other.
        triggers.erase(found);
    }
    return pairs;
}

} // namespace

void PlayerCreature::SetClient(Ref<RGPlayer> player) {
    client = std::move(player);
}

// The client has to be set first, because the skills and the equipment bar are filled from it. The
// Attack weapon is shown only if its skill is available.
void PlayerCreature::InitClient(const Ref<RGPlayer>& player) {
    SetClient(player);
    ResetPlayerSkills();
    equipmentBar->InitWithClient(*client);
    TriggerPropertyChanged(true);
    if (client->IsSkillAvailable(SkillSlot::Attack)) ShowWeapons(SkillSlot::Attack);
}

void PlayerCreature::TriggerSpawnedEvent() {
    GameSystemManager::SendMessage(GameEventDef::PlayerSpawnedEvent, this);
    anger->OnPlayerReady();
    playerSkill->InitSmash();
}

void PlayerCreature::TriggerClientInitEvent(bool firstCreate, bool triggerEnterNewRoom) {
    GameSystemManager::SendMessage(GameEventDef::ClientPlayerInitializedEvent, this, firstCreate, triggerEnterNewRoom);
    attendant->OnPlayerClientInitialized(firstCreate);
    if (retinue) retinue->OnPlayerClientInitialized(firstCreate);
}

// Triggers without a saved state keep their count, and a state without Fixed_Timer leaves the
// timer alone. The timer is saved as a raw fixed-point number, so it must go through FromRaw.
void PlayerCreature::RecoverTriggerStates(const std::vector<BattleTriggerState>& triggerStates) {
    for (const auto& [trigger, state] : TriggersWithStates(*this, triggerStates)) {
        trigger->triggeredCount = state->TriggerCount;
        if (state->Fixed_Timer) trigger->SetTimer(FP::FromRaw(*state->Fixed_Timer));
        GAME_LOG("trigger id:{0} triggeredCount:{1}", state->TriggerID, state->TriggerCount);
    }
}

// Passes on only the triggers that have a matching state, in the order of those states.
void PlayerCreature::RecoverTriggerOrder(const std::vector<BattleTriggerState>& triggerStates) {
    std::vector<BattleTrigger*> order;
    for (const auto& [trigger, state] : TriggersWithStates(*this, triggerStates)) order.push_back(trigger);
    ArrangeTriggers(order);
}

// The effects are renewed before the event is raised, so listeners see the properties of the new
// weapon.
void PlayerCreature::TriggerWeaponChanged(SkillSlot slot, bool updateIcon) {
    if (slot == SkillSlot::Attack || slot == SkillSlot::Smash || slot == SkillSlot::Special)
        UpdateWeaponOrStoneEffects(slot);
    onWeaponChanged.Raise(slot, updateIcon);
}

// Copies the creature's current values into the run data, from which RestoreBattleData reads them
// back. The hero is dead if the creature is or if its HP is 0, and 0 is then stored. The result is
// always Dead or Battle, so a call after ToTheBench would lose the Substitution status.
void PlayerCreature::UpdateHeroStatus() {
    HeroProto& hero = *client->CurrentHero;
    const GeneralProperty& base = *BaseProperty();
    const bool hasDied = IsDead() || base.CurHP() == 0;
    hero.Status = hasDied ? HeroStatus::Dead : HeroStatus::Battle;
    hero.BattleData = {.CurHP = hasDied ? 0 : base.CurHP().raw,
                       .MaxHP = base.RealMaxHP().raw,
                       .Power = playerSkill->Power().raw,
                       .Anger = base.CurAnger().raw};
}

void PlayerCreature::RestoreBattleData() {
    const HeroBattleData& saved = client->CurrentHero->BattleData;
    GeneralProperty& base = *BaseProperty();
    if (saved.CurHP != HeroBattleData::Nothing.CurHP) {
        const FP maxHP = FP::FromRaw(saved.MaxHP);
        // Restores the share of HP, not the number: 300 of 600 saved becomes 500 when the maximum
        // is now 1000. A saved maximum of 0 would divide by zero, so the HP is then left as it is.
        if (maxHP > 0) SetCurHP(FP::FromRaw(saved.CurHP) / maxHP * base.RealMaxHP(), false);
    }
    // Power that was never saved starts at 100.
    playerSkill->SetPower(saved.Power == HeroBattleData::Nothing.Power ? FP(100) : FP::FromRaw(saved.Power));
    base.SetCurAnger(FP::FromRaw(saved.Anger));
    anger->Refresh();
    playerSkill->Refresh();
}

} // namespace battle
