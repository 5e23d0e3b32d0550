// The values that in-run quest conditions are compared with. The event handler stores the parameters of each occasion
// by condition type; other values are computed from the battle when a condition asks for them.
#pragma once

#include "battle/shell/GameEvents.h"
#include "client/run/quests/QuestCounters.h"
#include "config/enums/QuestConditionType.h"

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace battle {
class IBuffInfo;
}
namespace config {
struct QuestCondition;
struct ValueType;
enum class Token : int32_t;
} // namespace config

namespace client {

// The run's value for a condition; monostate if there is none. Texts and lists are valid until the next lookup.
using QuestValue = std::variant<std::monostate, int32_t, bool, std::string_view, std::span<const int32_t>>;

class DPTaskContext {
public:
    // Texts, spans and pointers aren't copied: their targets must outlive the parameter.
    using Param = std::variant<std::monostate, int32_t, bool, std::string_view, std::span<const int32_t>,
                               WeakRef<battle::ICreatureInfo>, const std::vector<int32_t>*, const IdSets*,
                               const RoomDamages*, const HitRecords*, const SkillUses*>;

    DPTaskContext();
    ~DPTaskContext();

    void SetInputParam(config::QuestConditionType type, Param value);
    void ClearInputParam() { params_.fill({}); }
    void SetTokenChangeInfo(config::Token tokenType, int32_t deltaValue, int32_t currentValue);
    void SetMonsterDiedInputParam(const battle::KillInfo& killInfo);

    // Throws ArgumentException if the condition names a member of the wrong enumeration.
    QuestValue TryGet(const config::QuestCondition& condition);
    // The buffs on a creature, valid until the next call or lookup.
    std::span<battle::IBuffInfo* const> BuffsOf(battle::ICreatureInfo* creature);

    // A constraint of 0 accepts every value.
    static bool CheckValueConstraints(const config::ValueType& constraint, int32_t inputValue);
    // Returns 0 for sources that quests don't tell apart.
    static config::QuestDamageType ToQuestDamageType(battle::SourceType sourceType);

private:
    using Condition = config::QuestCondition;
    using Resolver = QuestValue (DPTaskContext::*)(const Condition&);
    static constexpr size_t TypeCount = static_cast<size_t>(config::QuestConditionType::RelayType) + 1;

    static Resolver ResolverOf(config::QuestConditionType type);
    // Returns T() if no parameter of that kind is stored.
    template <class T>
    T Stored(config::QuestConditionType type) const;
    QuestValue Scratch() const { return std::span<const int32_t>(scratchIds_); }

    QuestValue StoredValue(const Condition& condition);
    QuestValue TokenValue(const Condition& condition);
    QuestValue TrackedValue(const Condition& condition);
    QuestValue MainWeapon(const Condition& condition);
    QuestValue AttributeValue(const Condition& condition);
    QuestValue EnhancedSkillTimes(const Condition& condition);
    QuestValue FightTime(const Condition& condition);
    QuestValue DebuffTypes(const Condition& condition);
    QuestValue DamageSource(const Condition& condition);
    QuestValue RelicChangedTimes(const Condition& condition);
    QuestValue RoomUseSkillCount(const Condition& condition);
    QuestValue CollectedCount(const Condition& condition);
    QuestValue DamageInAdjacentRooms(const Condition& condition);
    QuestValue AttachedBuffs(const Condition& condition);
    QuestValue KilledMonsters(const Condition& condition);
    QuestValue RecordedBuffs(const Condition& condition);
    QuestValue DamageSources(const Condition& condition);
    QuestValue CollectedSources(const Condition& condition);
    QuestValue Attackers(const Condition& condition);
    QuestValue Affixes(const Condition& condition);
    QuestValue LevelChallenges(const Condition& condition);

    std::array<Param, TypeCount> params_;
    config::Token tokenType_{};
    // The last kill.
    WeakRef<battle::ICreatureInfo> killed_;
    battle::SourceInfo killSource_;
    bool hasElectricDamage_ = false;
    // Reused, so that lookups don't allocate.
    std::vector<battle::IBuffInfo*> scratchBuffs_;
    std::vector<int32_t> scratchIds_;
};

} // namespace client
