/*
 * Holds what the nodes of a tree remember between ticks and what the battle tells them. Numbered
 * events wait in a list until a node consumes them or the tree ends; music signals expire by frame
 * instead, and reading doesn't remove them. Flags and variables aren't cleared when a tree ends.
 */
#include "battle/ai/RoguelikeBaseAgent.h"

#include "base/Logger.h"
#include "battle/shell/GameEvents.h"
#include "config/enums/BeatCommand.h"
#include "engine/shell/GameTime.h"

#include <algorithm>

namespace battle {

using behaviour::Status;

RoguelikeBaseAgent::RoguelikeBaseAgent() = default;
RoguelikeBaseAgent::~RoguelikeBaseAgent() = default;

Status RoguelikeBaseAgent::ExecuteTree() {
    const Status status = Agent::ExecuteTree();
    // A running tree keeps its events, as a node may still ask for them on a later tick.
    if (status != Status::Running) triggerEvents_.clear();
    return status;
}

void RoguelikeBaseAgent::TryAddEvent(int32_t eventID) {
    // Repeats are dropped, so one TriggerEvent consumes an event however often it was raised
    // before.
    if (listeningEvent && std::ranges::find(triggerEvents_, eventID) == triggerEvents_.end())
        triggerEvents_.push_back(eventID);
}

bool RoguelikeBaseAgent::TriggerEvent(int32_t eventID) {
    return std::erase(triggerEvents_, eventID) > 0;
}

template <class Signal>
void RoguelikeBaseAgent::Received<Signal>::Set(const Signal& value) {
    signal = value;
    frame = GameTime::FrameCount();
}
template <class Signal>
bool RoguelikeBaseAgent::Received<Signal>::Has(const Signal& value) const {
    // A signal of frame 100 is found in frames 100 and 101; in 102 the difference is 2. Before the
    // first signal, the empty optional equals no value.
    return signal == value && GameTime::FrameCount() - frame < 2;
}

void RoguelikeBaseAgent::AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion) {
    receivedBeatFeedbackSignal_.Set({beatID, cmd, occasion});
}
void RoguelikeBaseAgent::AddReceivedBeatEvent(int32_t beatID) {
    receivedBeatSignal_.Set({beatID});
}
void RoguelikeBaseAgent::AddReceivedBeatCommandEvent(BeatCommand cmd) {
    receivedBeatCommandSignal_.Set({cmd});
}
bool RoguelikeBaseAgent::TriggerReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd,
                                                          BeatOccasion occasion) const {
    return receivedBeatFeedbackSignal_.Has({beatID, cmd, occasion});
}
bool RoguelikeBaseAgent::TriggerReceivedBeatEvent(int32_t beatID) const {
    return receivedBeatSignal_.Has({beatID});
}
bool RoguelikeBaseAgent::TriggerReceivedBeatCommandEvent(BeatCommand cmd) const {
    return receivedBeatCommandSignal_.Has({cmd});
}

void RoguelikeBaseAgent::AddFlag(const std::string& flag, int32_t count) {
    flags_[flag] += count;
}
bool RoguelikeBaseAgent::HasFlag(const std::string& flag, int32_t count) const {
    const int32_t* known = flags_.Find(flag);
    // A flag that was never added fails even for a count of 0, while one that was reduced to 0
    // passes it.
    return known && *known >= count;
}
void RoguelikeBaseAgent::RemoveFlag(const std::string& flag, int32_t count) {
    // Removing 5 from 2 leaves 0, and an unknown flag isn't created.
    if (int32_t* known = flags_.Find(flag)) *known = std::max(0, *known - count);
}
void RoguelikeBaseAgent::ClearFlags(const std::vector<std::string>& whiteListFlags) {
    for (auto& [flag, count] : flags_)
        if (std::ranges::find(whiteListFlags, flag) == whiteListFlags.end()) count = 0;
}

void RoguelikeBaseAgent::SetVariableValue(const std::string& name, FP value) {
    numericalVariables_[name] = value;
    GAME_LOG(Tag::BehaviourTree, "SetVariable {0} to {1}", name, value);
}
FP RoguelikeBaseAgent::GetVariableValue(const std::string& name) const {
    return numericalVariables_.GetOr(name);
}

} // namespace battle
