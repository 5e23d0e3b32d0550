/*
 * Keeps one value for each condition type in a map held by the client context; setting a type
 * again replaces its value.
 */
#include "client/features/progress/guide/ConditionTypeParamHelper.h"

#include "base/Context.h"
#include "client/services/NamedSteps.h"

#include <map>

namespace client {

NAMED_STEP(ConditionTypeParamHelper, Clear) {
    ConditionTypeParamHelper::Clear();
}

namespace {

struct GuideConditionValues {
    std::map<config::GuideConditionType, Value> byType;
};

auto& ConditionToValueDic() {
    return Context::Client().Get<GuideConditionValues>().byType;
}

} // namespace

void ConditionTypeParamHelper::SetValue(config::GuideConditionType type, Value value) {
    ConditionToValueDic()[type] = std::move(value);
}

void ConditionTypeParamHelper::RemoveValue(config::GuideConditionType type) {
    ConditionToValueDic().erase(type);
}

void ConditionTypeParamHelper::Clear() {
    ConditionToValueDic().clear();
}

// Null means no entry, which TryGet tells apart from a stored null. The pointer leads into the
// map, so it's valid only until that entry is removed or the map is cleared.
const Value* ConditionTypeParamHelper::Find(config::GuideConditionType type) {
    const auto found = ConditionToValueDic().find(type);
    return found == ConditionToValueDic().end() ? nullptr : &found->second;
}

} // namespace client
