// A rule on a creature: when an occasion is raised and the conditions are met, it fires with some probability and
// executes its results. Weapons, relics, buffs and affixes add triggers (BattleCreature::AddTrigger).
//
// The checks run in a fixed order, because the random draw is part of the battle's deterministic state: the count, the
// cooldown, the occasion, the odds, then the conditions.
#pragma once

#include "base/OrderedMap.h"
#include "battle/Names.h"
#include "battle/creatures/SkillLimits.h"
#include "battle/creatures/TriggerSourceType.h"
#include "engine/core/Component.h"

#include <algorithm>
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
    static constexpr int32_t NotCounted = 999999; // a Count without a limit

    const TriggerDefine* config = nullptr;
    BattleCreature* owner = nullptr;
    int32_t triggeredCount = 0;
    TriggerSourceType sourceType = TriggerSourceType::None;
    int32_t sourceUniqueID = 0; // id of the relic, weapon or buff

    BattleTrigger();
    ~BattleTrigger() override;
    void OnInit() override;
    void OnTick(FP deltaTime) override;
    void OnUninit() override;
    // Called once by the owner. The trigger may fire immediately.
    void InitTrigger(TriggerSourceType sourceType, int32_t sourceUniqueID, const TriggerDefine* cfg,
                     SkillLimits limits);

    bool IsCounted() const; // false if it may fire any number of times
    bool IsOverCount() const;
    int32_t PlayerIndex() const;

    // Raises an occasion. Returns true if the trigger fires now or after its delay.
    bool Trigger(TriggerOccasion occasion, BattleTriggerInput* inputParams, bool resetTimerWhenCheckSuccessfully);
    void RecordBuffAdded(const Buff& buff);
    void ResetTimer();
    bool NeedResetTimer() const { return needResetTimer_; }
    void AddTimer(FP seconds); // advances the cooldown
    bool HasCooldown() const { return cooldown_ > 0; }
    FP Timer() const { return std::min(timer_, cooldown_); } // time since the last use, at most the cooldown
    void SetTimer(FP seconds) { timer_ = seconds; }
    void AddCount(int32_t count); // restores uses

    std::string ToString() const override; // "ID:{0} ConfigID:{1}"

private:
    // Delayed results with the input of their occasion.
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
    bool CarryOut(const TriggerResult& result); // false if something required is missing

    FP timer_;
    FP cooldown_;
    SkillLimits skillLimits_;
    std::unique_ptr<BattleTriggerContext> context_;
    OrderedMap<int32_t, int32_t> buffAddCount_; // by buff, since the trigger was created
    bool needResetTimer_ = false;
    bool conditionValid_ = false;
    std::vector<Delayed> delayed_;
};

} // namespace battle
