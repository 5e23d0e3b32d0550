// Rules that many records share.
#pragma once

#include "config/List.h"
#include "config/enums/ConditionRelation.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

namespace config {

// Whether conditions combined by a relation hold: with And all of them, with any other relation one of them; none hold
// at once. `holds` is asked in order, and only as long as the answer is open.
template <class Condition, class Holds>
bool Combine(const List<Condition>& conditions, ConditionRelation relation, Holds&& holds) {
    const bool needsAll = relation == ConditionRelation::And;
    for (const Condition& condition : conditions)
        if (holds(condition) != needsAll) return !needsAll;
    return needsAll || conditions.empty();
}

// The last step whose threshold a value reaches, or -1. Thresholds ascend.
template <class T>
int32_t LastReached(const List<T>& thresholds, T value) {
    int32_t step = thresholds.Count() - 1;
    while (step >= 0 && value < thresholds[step]) step--;
    return step;
}

// A text like "(0|1)&2" over the results of conditions, named by their positions. "&" and "|" bind alike, and what
// stands last is combined first: "0&1|2" is 0 and (1 or 2). Nothing when the text makes no sense.
std::optional<bool> EvaluateLogic(std::string_view expression, std::span<const uint8_t> results);

} // namespace config
