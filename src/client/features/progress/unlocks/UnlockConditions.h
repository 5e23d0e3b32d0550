// Unlock conditions as the configuration lists them, and the report that one of their facts has changed. A feature
// tests the conditions about its own state in its own source file:
//
//   UNLOCK_CONDITION(PassLevel) { return AdventureController::Instance().IsLevelPassed(c.LevelID); }
#pragma once

#include "base/Value.h"
#include "client/Names.h"
#include "config/List.h"
#include "config/enums/ConditionRelation.h"
#include "config/enums/UnlockConditionType.h"

#include <vector>

namespace config {
struct UnlockCondition;
}

namespace client {

using UnlockConditions = config::List<config::UnlockCondition>;

struct UnlockConditionData {
    config::UnlockConditionType Type{};
    std::vector<Value> Data; // PassLevel: the level id; otherwise empty

    // Throws for an element of another type.
    template <class T>
    std::optional<T> TryGetData(size_t index) const {
        return index < Data.size() ? std::optional(Data[index].Unbox<T>()) : std::nullopt;
    }
};

// A set of condition types. Values outside the enumeration's range are never members.
class ConditionTypeSet {
public:
    ConditionTypeSet() = default;
    explicit ConditionTypeSet(UnlockConditions conditions) { Add(conditions); }

    void Add(config::UnlockConditionType type) { bits_ |= BitOf(type); }
    void Add(UnlockConditions conditions);
    bool Contains(config::UnlockConditionType type) const { return (bits_ & BitOf(type)) != 0; }

private:
    static uint64_t BitOf(config::UnlockConditionType type) {
        return static_cast<uint32_t>(type) < 64 ? uint64_t{1} << static_cast<uint32_t>(type) : 0;
    }

    uint64_t bits_ = 0;
};

struct UnlockConditionTests {
    using Test = bool (*)(const config::UnlockCondition& c);
    // For UNLOCK_CONDITION.
    static bool Add(config::UnlockConditionType type, Test test);
};

// Tests one condition against the player's current state. A type without a test is logged and gives `defaultValue`.
bool EvaluateCondition(const config::UnlockCondition& condition, bool defaultValue);
bool CompareUnlockCondition(const config::UnlockCondition& a, const config::UnlockCondition& b);
// Equal conditions, in any order.
bool AreSameConditions(UnlockConditions a, UnlockConditions b);

} // namespace client

#define UNLOCK_CONDITION(type) \
    static bool Test##type(const ::config::UnlockCondition& c); \
    [[maybe_unused]] static const bool Test##type##_is_registered = \
        ::client::UnlockConditionTests::Add(::config::UnlockConditionType::type, &Test##type); \
    static bool Test##type([[maybe_unused]] const ::config::UnlockCondition& c)
