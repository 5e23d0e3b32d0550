// Logic that many records share.
#pragma once

#include "config/List.h"
#include "config/enums/ConditionRelation.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

namespace config {

// Evaluates combined conditions: And needs all of them, any other relation needs one. An empty list is true. `holds` is
// called in order until the result is known.
template <class Condition, class Holds>
bool Combine(const List<Condition>& conditions, ConditionRelation relation, Holds&& holds) {
    const bool needsAll = relation == ConditionRelation::And;
    for (const Condition& condition : conditions)
        if (holds(condition) != needsAll) return !needsAll;
    return needsAll || conditions.empty();
}

// Returns the last step whose threshold the value reaches, or -1. Thresholds ascend.
template <class T>
int32_t LastReached(const List<T>& thresholds, T value) {
    int32_t step = thresholds.Count() - 1;
    while (step >= 0 && value < thresholds[step]) step--;
    return step;
}

// Evaluates an expression like "(0|1)&2", whose numbers are indices into `results`. "&" and "|" have equal precedence
// and associate to the right: "0&1|2" is 0 and (1 or 2). Returns nullopt if the expression is invalid.
std::optional<bool> EvaluateLogic(std::string_view expression, std::span<const uint8_t> results);

} // namespace config
