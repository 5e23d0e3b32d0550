// The triggers that a creature carries. Their results may do anything to it, and so add and remove triggers, and raise
// further occasions.
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/shell/GameEnvironment.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/RoleDefine.h"
#include "config/records/TriggerDefine.h"
#include "engine/core/Actor.h"

#include <algorithm>

namespace battle {

namespace {
// How deep results may raise occasions from within others. More than this comes of triggers that raise themselves.
constexpr int32_t MaxDepth = 16;
} // namespace

Maybe<BattleTrigger> BattleCreature::AddTrigger(TriggerSourceType sourceType, int32_t sourceUniqueID,
                                                int32_t triggerCfgID, SkillLimits limits) {
    const Maybe<const TriggerDefine> config = ConfigData().GetTriggerByID(triggerCfgID);
    if (!config) return nullptr;
    const Maybe<BattleTrigger> trigger = actor->AddComponent<BattleTrigger>();
    if (!trigger) return nullptr;
    trigger->InitTrigger(sourceType, sourceUniqueID, config, limits);
    if (trigger->destroyed) return nullptr;
    triggers_.push_back(trigger);
    triggerOccasions_ |= 1u << static_cast<int32_t>(config->Occasion);
    return trigger;
}

void BattleCreature::Trigger(TriggerOccasion occasion, BattleTriggerInput* input,
                             bool resetTimerWhenCheckSuccessfully) {
    if (!HasTrigger(occasion)) return;
    if (GameEnvironment::IsInStoryState() || GameEnvironment::Status() == GameStatus::Performance) return;
    if (triggersIterating_ == MaxDepth && !isTriggeringEndless_) {
        isTriggeringEndless_ = true;
        if (Logger::Inst)
            Logger::Inst->Error("The triggers of creature {0} raise {1} without end.",
                                externalCfg ? externalCfg->ID : 0, occasion);
    }
    if (isTriggeringEndless_) return; // until all that led here is over

    triggersIterating_++;
    for (size_t i = 0; i < triggers_.size(); i++)
        if (triggers_[i]->config->Occasion == occasion && !triggers_[i]->destroyed)
            triggers_[i]->Trigger(occasion, input, resetTimerWhenCheckSuccessfully);
    if (--triggersIterating_ > 0) return;
    isTriggeringEndless_ = false;
    if (std::exchange(hasRemovedTriggers_, false)) ForgetRemovedTriggers();
}

bool BattleCreature::RemoveTrigger(BattleTrigger* trigger) {
    if (trigger->destroyed || std::ranges::find(triggers_, trigger) == triggers_.end()) return false;
    actor->DestroyComponent(trigger);
    // A walk goes on by index.
    if (triggersIterating_ > 0)
        hasRemovedTriggers_ = true;
    else
        ForgetRemovedTriggers();
    return true;
}

void BattleCreature::RemoveAllTriggers() {
    const std::vector<BattleTrigger*> triggers = triggers_;
    for (BattleTrigger* trigger : triggers) RemoveTrigger(trigger);
}

void BattleCreature::ForgetRemovedTriggers() {
    std::erase_if(triggers_, [](const BattleTrigger* trigger) { return trigger->destroyed; });
    triggerOccasions_ = 0;
    for (const BattleTrigger* trigger : triggers_)
        triggerOccasions_ |= 1u << static_cast<int32_t>(trigger->config->Occasion);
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
