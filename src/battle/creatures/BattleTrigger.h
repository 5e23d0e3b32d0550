// A rule that a creature carries: on an occasion, if its conditions hold, with some probability, it has results.
// Weapons, relics, buffs and affixes bring them (BattleCreature::AddTrigger).
//
// Whatever makes a trigger not fire is looked at in a fixed order, since the draw of its odds is part of the battle:
// its count, its cooldown, the occasion, the odds, then the conditions.
#pragma once

#include "base/OrderedMap.h"
#include "battle/Names.h"
#include "battle/creatures/SkillLimits.h"
#include "battle/creatures/TriggerSourceType.h"
#include "engine/core/Component.h"

#include <memory>
#include <vector>

namespace config {
enum class Attribute : int32_t;
enum class ConditionOperator : int32_t;
enum class TriggerOccasion : int32_t;
struct TriggerCondition;
struct TriggerDefine;
struct TriggerResult;
} // namespace config

namespace battle {

class BattleTriggerContext;
class BattleTriggerInput;
enum class LogRecordType : int32_t;

class BattleTrigger final : public Component {
public:
    static constexpr int32_t NotCounted = 999999; // a Count without end, which snapshots leave out

    const TriggerDefine* config = nullptr;
    BattleCreature* owner = nullptr;
    int32_t triggeredCount = 0;
    TriggerSourceType sourceType = TriggerSourceType::None;
    int32_t sourceUniqueID = 0; // which relic, weapon or buff

    BattleTrigger();
    ~BattleTrigger() override;
    void OnInit() override;
    void OnTick(FP deltaTime) override;
    void OnUninit() override;
    // Once, by its owner. It may fire at once.
    void InitTrigger(TriggerSourceType sourceType, int32_t sourceUniqueID, const TriggerDefine* cfg,
                     SkillLimits limits);

    bool IsCounted() const;
    bool IsOverCount() const;
    int32_t PlayerIndex() const;

    // Offers an occasion. True when it fired, or will.
    bool Trigger(TriggerOccasion occasion, BattleTriggerInput* inputParams, bool resetTimerWhenCheckSuccessfully);
    void RecordBuffAdded(const Buff& buff);
    void ResetTimer();
    bool NeedResetTimer() const { return needResetTimer_; }
    void AddTimer(FP seconds);    // within the cooldown
    void AddCount(int32_t count); // gives uses back

    std::string ToString() const override; // "ID:{0} ConfigID:{1}"

private:
    // Results that are to come, and what they know of the occasion.
    struct Delayed {
        FP countdown;
        Ref<BattleTriggerInput> facts;
    };

    void LogChange(std::string_view change) const;
    void Record(LogRecordType type) const;
    bool PassesSkillLimits(const Skill* skill) const;
    bool PassesOdds(TriggerOccasion occasion, const Skill* skill);
    void Execute();

    // TriggerConditions.cpp
    bool CheckConditionsParamsValid() const;
    bool CheckConditions() const;
    bool CheckCondition(const TriggerCondition& condition) const;
    bool CheckComparison(const TriggerCondition& condition) const;
    bool IsElement(const TriggerCondition& condition) const;

    // TriggerResults.cpp
    bool CarryOut(const TriggerResult& result); // false when something that it needs is missing

    FP timer_;
    FP cooldown_;
    SkillLimits skillLimits_;
    std::unique_ptr<BattleTriggerContext> context_;
    OrderedMap<int32_t, int32_t> buffAddCount_; // by buff, since the trigger was made
    bool needResetTimer_ = false;
    bool conditionValid_ = false;
    std::vector<Delayed> delayed_;
};

} // namespace battle
