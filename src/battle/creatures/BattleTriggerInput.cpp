/*
 * Keeps an occasion's values in two short lists of pairs that are searched from one end to the
 * other. A parameter is overwritten in place, so it appears at most once, whereas feedback is
 * appended and searched backwards, so the newest entry of a type wins.
 */
#include "battle/creatures/BattleTriggerInput.h"

#include <algorithm>

namespace battle {

void BattleTriggerInput::SetValue(TriggerInputParam param, Value value) {
    const auto there = std::ranges::find(params_, param, &std::pair<TriggerInputParam, Value>::first);
    if (there != params_.end())
        there->second = std::move(value);
    else
        params_.emplace_back(param, std::move(value));
}

// The reference can dangle once SetValue appends a parameter or Clear runs; the static null stays
// valid.
const Value& BattleTriggerInput::GetValue(TriggerInputParam param) const {
    static const Value none = nullptr;
    for (const auto& [key, value] : params_)
        if (key == param) return value;
    return none;
}

bool BattleTriggerInput::TryGetFeedBack(TriggerFeedBack type, Value& value) const {
    for (size_t i = feedbacks_.size(); i-- > 0;) {
        if (feedbacks_[i].first != type) continue;
        value = feedbacks_[i].second;
        return true;
    }
    return false;
}

// Feedback isn't copied, so the copy starts with the parameters alone.
Ref<BattleTriggerInput> BattleTriggerInput::Copy() const {
    const Ref<BattleTriggerInput> copy = Make<BattleTriggerInput>();
    copy->params_ = params_;
    return copy;
}

BattleTriggerInput& BattleTriggerInput::Clear() {
    params_.clear();
    feedbacks_.clear();
    return *this;
}

} // namespace battle
