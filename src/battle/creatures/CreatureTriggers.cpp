// The triggers of a creature. Their results can do anything with the creature, including adding and removing triggers
// and raising further occasions.
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/shell/GameEnvironment.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/TriggerDefine.h"
#include "engine/core/Actor.h"

#include <algorithm>

namespace battle {

Maybe<BattleTrigger> BattleCreature::AddTrigger(TriggerSourceType sourceType, int32_t sourceUniqueID,
                                                int32_t triggerCfgID, SkillLimits limits) {
    // Each check returns null before anything is registered, so a failed call leaves triggers_ and
    // the occasion bits as they were.
    const Maybe<const TriggerDefine> config = ConfigData().GetTriggerByID(triggerCfgID);
    if (!config) return nullptr;
    if (!IsNamed(config->Occasion)) {
        GAME_ERROR("trigger id:{0} has no such occasion: {1}", config->ID, config->Occasion);
        return nullptr;
    }
    const Maybe<BattleTrigger> trigger = actor->AddComponent<BattleTrigger>();
    if (!trigger) return nullptr;
    trigger->InitTrigger(sourceType, sourceUniqueID, config, limits);
    // Initialization can leave the component destroyed. Returning here keeps such a trigger out of
    // the list.
    if (trigger->destroyed) return nullptr;
    triggers_.push_back(trigger);
    // One bit stands for each occasion, so an occasion with the value 3 sets 1u << 3 = 8. Several
    // triggers can share a bit, and ForgetRemovedTriggers rebuilds the whole mask.
    triggerOccasions_ |= 1u << static_cast<int32_t>(config->Occasion);
    return trigger;
}

void BattleCreature::Trigger(TriggerOccasion occasion, BattleTriggerInput* input,
                             bool resetTimerWhenCheckSuccessfully) {
    if (!HasTrigger(occasion)) return;
    if (GameEnvironment::IsInStoryState() || GameEnvironment::Status() == GameStatus::Performance) return;

    // Also restores the counter after an exception.
    const struct Walk {
        // This is a counter rather than a flag because a trigger's result can call Trigger again
        // on the same creature. Only the outermost walk, which brings the count back to 0, erases
        // removed triggers, so the indices of the outer walks stay valid.
        BattleCreature& owner;
        explicit Walk(BattleCreature& creature) : owner(creature) { owner.triggersIterating_++; }
        ~Walk() {
            if (--owner.triggersIterating_ == 0 && std::exchange(owner.hasRemovedTriggers_, false))
                owner.ForgetRemovedTriggers();
        }
    } walk(*this);
    // The size is read again on each pass, so a trigger appended by a result is also reached if it
    // has the same occasion. Indices survive a reallocation of the vector, which iterators
    // wouldn't.
    for (size_t i = 0; i < triggers_.size(); i++)
        if (triggers_[i]->config->Occasion == occasion && !triggers_[i]->destroyed)
            triggers_[i]->Trigger(occasion, input, resetTimerWhenCheckSuccessfully);
}

bool BattleCreature::RemoveTrigger(BattleTrigger* trigger) {
    // During a walk, a removed trigger stays listed with destroyed set. Checking it makes a second
    // removal return false instead of destroying the component twice.
    if (std::ranges::find(triggers_, trigger) == triggers_.end() || trigger->destroyed) return false;
    actor->DestroyComponent(trigger);
    // The iteration uses indices, so remove the trigger afterwards.
    if (triggersIterating_ > 0)
        hasRemovedTriggers_ = true;
    else
        ForgetRemovedTriggers();
    return true;
}

void BattleCreature::RemoveAllTriggers() {
    // Walks a copy, because outside an iteration RemoveTrigger erases from triggers_ at once.
    const std::vector<BattleTrigger*> triggers = triggers_;
    for (BattleTrigger* trigger : triggers) RemoveTrigger(trigger);
}

void BattleCreature::ForgetRemovedTriggers() {
    std::erase_if(triggers_, [](const BattleTrigger* trigger) { return trigger->destroyed; });
    // Rebuilds the mask from the remaining triggers. Clearing just the bit of a removed trigger
    // would lose an occasion that another trigger still has.
    triggerOccasions_ = 0;
    for (const BattleTrigger* trigger : triggers_)
        triggerOccasions_ |= 1u << static_cast<int32_t>(trigger->config->Occasion);
}

// Refills just the slots whose triggers occur in the order and leaves the others in place: [A, B,
// C] with the order [C, A] becomes [C, B, A]. The order must name triggers of this list, each
// once.
void BattleCreature::ArrangeTriggers(const std::vector<BattleTrigger*>& order) {
    auto next = order.begin();
    for (BattleTrigger*& trigger : triggers_)
        if (std::ranges::find(order, trigger) != order.end()) trigger = *next++;
}

void BattleCreature::EnableTriggers(bool enabled) {
    for (BattleTrigger* trigger : triggers_) trigger->SetEnabled(enabled);
}

void BattleCreature::MakeTriggersResetTimerNeeded() {
    for (BattleTrigger* trigger : triggers_)
        if (trigger->NeedResetTimer()) trigger->ResetTimer();
}

void BattleCreature::RecordBuffAdded(const Buff& buff) {
    for (BattleTrigger* trigger : triggers_) trigger->RecordBuffAdded(buff);
}

} // namespace battle
