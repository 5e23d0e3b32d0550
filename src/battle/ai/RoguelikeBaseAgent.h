// Whoever runs a tree of the battle: a creature, a skill, a story. It keeps what the tree's nodes note and wait for.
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

    // Events, by their numbers. Only those are kept that come while a node waits for one; what the tree doesn't take
    // until it ends is forgotten.
    bool listeningEvent = false;
    void TryAddEvent(int32_t eventID);
    bool TriggerEvent(int32_t eventID); // takes it

    // Signals of the music: the last of each kind is seen in the frame in which it came, and in the next.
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

    // Numbers by name; 0 until they are set.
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
