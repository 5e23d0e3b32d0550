// The base class of agents in a battle. Stores the flags, variables and events that the tree's nodes use.
#pragma once

#include "base/OrderedMap.h"
#include "base/behaviour/Agent.h"
#include "base/math/FP.h"
#include "battle/ai/TreeTypes.h"

#include <optional>
#include <string>
#include <vector>

namespace battle {

class RoguelikeBaseAgent : public behaviour::Agent {
public:
    RoguelikeBaseAgent();
    ~RoguelikeBaseAgent() override;

    behaviour::Status ExecuteTree() override;

    // Events by number. They are only stored while a node waits for one, and discarded when the tree ends.
    bool listeningEvent = false;
    void TryAddEvent(int32_t eventID);
    bool TriggerEvent(int32_t eventID); // also removes the event

    // Music signals. The last signal of each kind can be read in the frame in which it arrived and in the next one.
    void AddReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion);
    void AddReceivedBeatEvent(int32_t beatID);
    void AddReceivedBeatCommandEvent(BeatCommand cmd);
    bool TriggerReceivedBeatFeedbackEvent(int32_t beatID, BeatCommand cmd, BeatOccasion occasion) const;
    bool TriggerReceivedBeatEvent(int32_t beatID) const;
    bool TriggerReceivedBeatCommandEvent(BeatCommand cmd) const;

    // Counters by name.
    void AddFlag(const std::string& flag, int32_t count);
    bool HasFlag(const std::string& flag, int32_t count) const;
    void RemoveFlag(const std::string& flag, int32_t count); // not below 0
    void ClearFlags(const std::vector<std::string>& whiteListFlags = {});

    // Variables by name; 0 until they are set.
    void SetVariableValue(const std::string& name, FP value);
    FP GetVariableValue(const std::string& name) const;

    BEHAVIOUR_AGENT(RoguelikeBaseAgent, behaviour::Agent, AddFlag, HasFlag, RemoveFlag, SetVariableValue,
                    GetVariableValue)

private:
    template <class Signal>
    struct Received {
        std::optional<Signal> signal;
        int32_t frame = 0;

        void Set(const Signal& value);
        bool Has(const Signal& value) const;
    };

    std::vector<int32_t> triggerEvents_;
    OrderedMap<std::string, int32_t> flags_;
    OrderedMap<std::string, FP> numericalVariables_;
    Received<ReceivedBeatFeedbackSignal> receivedBeatFeedbackSignal_;
    Received<ReceivedBeatSignal> receivedBeatSignal_;
    Received<ReceivedBeatCommandSignal> receivedBeatCommandSignal_;
};

} // namespace battle
