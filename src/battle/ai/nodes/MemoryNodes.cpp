// Nodes for flags, variables, events and music signals.
#include "base/behaviour/Workspace.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameEvents.h"
#include "config/enums/BeatCommand.h"

namespace battle::nodes {

namespace {

// Splits a comma-separated list of flags that must not be cleared.
std::vector<std::string> WhiteList(std::string_view flags) {
    std::vector<std::string> list;
    // The view shrinks from the front until it is empty, so an empty text gives an empty list.
    // Spaces aren't trimmed, and "a,,b" gives "a", "" and "b".
    while (!flags.empty()) {
        const size_t end = std::min(flags.find(','), flags.size());
        list.emplace_back(flags.substr(0, end));
        // Drops the name and its comma. For "ab,c" end is 2 and 3 characters go, leaving "c";
        // there end + 1 is 2, past the length of 1, and min keeps remove_prefix within the view.
        flags.remove_prefix(std::min(end + 1, flags.size()));
    }
    return list;
}

// Counters of the tree.

struct AddFlag : BattleNode {
    std::string Flag;
    int32_t Count = 1;
    BEHAVIOUR_NODE(AddFlag, Flag, Count)
    Status Update() override {
        agent->AddFlag(Flag, Count);
        return true;
    }
};
struct RemoveFlag : BattleNode {
    std::string Flag;
    int32_t Count = 1;
    BEHAVIOUR_NODE(RemoveFlag, Flag, Count)
    Status Update() override {
        agent->RemoveFlag(Flag, Count);
        return true;
    }
};
struct HasFlag : BattleNode {
    std::string Flag;
    int32_t Count = 1;
    BEHAVIOUR_NODE(HasFlag, Flag, Count)
    Status Update() override { return agent->HasFlag(Flag, Count); }
};
struct ClearFlag : BattleNode {
    std::string Flag; // flags to keep
    BEHAVIOUR_NODE(ClearFlag, Flag)
    Status Update() override {
        agent->ClearFlags(WhiteList(Flag));
        return true;
    }
};

// Counters of the room, shared by all its trees.

struct AddRoomFlag : BattleNode {
    std::string Flag;
    int32_t Count = 1;
    BEHAVIOUR_NODE(AddRoomFlag, Flag, Count)
    Status Update() override {
        // Without a room nothing is counted, yet the node still returns true, so a missing room
        // doesn't count as a failure.
        if (const Maybe<Room> room = CurrentRoom()) room->AddFlag(Flag, Count);
        return true;
    }
};
struct RemoveRoomFlag : BattleNode {
    std::string Flag;
    int32_t Count = 1;
    BEHAVIOUR_NODE(RemoveRoomFlag, Flag, Count)
    Status Update() override {
        if (const Maybe<Room> room = CurrentRoom()) room->RemoveFlag(Flag, Count);
        return true;
    }
};
// Unlike the nodes that write room flags, this one returns false without a room. The null check
// comes first, so HasFlag isn't reached then.
struct HasRoomFlag : BattleNode {
    std::string Flag;
    int32_t Count = 1;
    BEHAVIOUR_NODE(HasRoomFlag, Flag, Count)
    Status Update() override { return CurrentRoom() && CurrentRoom()->HasFlag(Flag, Count); }
};
struct ClearRoomFlag : BattleNode {
    std::string Flag; // flags to keep
    BEHAVIOUR_NODE(ClearRoomFlag, Flag)
    Status Update() override {
        if (const Maybe<Room> room = CurrentRoom()) room->ClearFlags(WhiteList(Flag));
        return true;
    }
};

// Variables.

struct VariableOperate : BattleNode {
    std::string ResultVariableName;
    // Chooses which of the next two fields is read: the constant for Const, otherwise the named
    // variable. The other field is ignored.
    VariableType LeftVariableType = VariableType::Variable;
    std::string LeftVariableName;
    int32_t LeftConstName = 0;
    VariableOp Op = VariableOp::Plus;
    VariableType RightVariableType = VariableType::Variable;
    std::string RightVariableName;
    int32_t RightConstName = 0;
    BEHAVIOUR_NODE(VariableOperate, ResultVariableName, LeftVariableType, LeftVariableName, LeftConstName, Op,
                   RightVariableType, RightVariableName, RightConstName)

    Status Update() override {
        // Both operands are read before the result is stored, so the result may have the name of
        // an operand. With x at 7, Op Minus and the right constant 2, x becomes 5.
        const FP left =
            LeftVariableType == VariableType::Const ? LeftConstName : agent->GetVariableValue(LeftVariableName);
        const FP right =
            RightVariableType == VariableType::Const ? RightConstName : agent->GetVariableValue(RightVariableName);
        agent->SetVariableValue(ResultVariableName, Compute(left, right));
        return true;
    }

private:
    FP Compute(FP left, FP right) const {
        switch (Op) {
        case VariableOp::Plus: return left + right;
        case VariableOp::Minus: return left - right;
        case VariableOp::Multiply: return left * right;
        case VariableOp::Divide: return left / right;
        case VariableOp::Mod: return left % right;
        case VariableOp::Pow: return Pow(left, right);
        }
        // Reached only if Op is none of the values above; Update then stores 0 and still returns
        // true.
        return 0;
    }
};

// The left side is always a variable, so a constant there has to be turned round: for 3 < x,
// compare x with Greater and the constant 3.
struct VariableCompare : BattleNode {
    std::string LeftVariableName;
    VariableCompareOp Op = VariableCompareOp::Greater;
    VariableType Type = VariableType::Variable; // type of the right operand
    std::string RightVariableName;
    int32_t RightConstName = 0;
    BEHAVIOUR_NODE(VariableCompare, LeftVariableName, Op, Type, RightVariableName, RightConstName)

    Status Update() override {
        const FP left = agent->GetVariableValue(LeftVariableName);
        const FP right = Type == VariableType::Const ? RightConstName : agent->GetVariableValue(RightVariableName);
        switch (Op) {
        case VariableCompareOp::Greater: return left > right;
        case VariableCompareOp::Less: return left < right;
        case VariableCompareOp::Equal: return left == right;
        case VariableCompareOp::GreaterOrEqual: return left >= right;
        case VariableCompareOp::LessOrEqual: return left <= right;
        }
        return false;
    }
};

// Events. They are only stored while a node waits for them.

// Runs until the event arrives, and removes it.
struct EventNode : BattleNode {
protected:
    // Just the number of the event reaches the agent, so one method serves different enums. An
    // event that hasn't arrived gives Running, not failure, so the node itself never gives up
    // waiting.
    template <class Event>
    Status TakeEvent(Event event) {
        return agent->TriggerEvent(static_cast<int32_t>(event)) ? Status::Success : Status::Running;
    }

private:
    // Enter and Exit frame the wait with the agent's flag. Exit ignores the status, so the flag is
    // reset however the wait ended.
    void Enter() override { agent->listeningEvent = true; }
    void Exit(Status) override { agent->listeningEvent = false; }
};
struct HasReceivedEvent : EventNode {
    CreatureEvent Event{};
    BEHAVIOUR_NODE(HasReceivedEvent, Event)
    Status Update() override { return TakeEvent(Event); }
};
struct HasSparkReceivedEvent : EventNode {
    SparkEvent Event{};
    BEHAVIOUR_NODE(HasSparkReceivedEvent, Event)
    Status Update() override { return TakeEvent(Event); }
};

// This and the next two nodes don't derive from EventNode: they leave listeningEvent alone and
// return the agent's answer instead of turning a missing signal into Running.
struct ReceivedBeat : BattleNode {
    int32_t BeatID = 0;
    BEHAVIOUR_NODE(ReceivedBeat, BeatID)
    Status Update() override { return agent->TriggerReceivedBeatEvent(BeatID); }
};
struct ReceivedBeatCommand : BattleNode {
    BeatCommand cmd{};
    BEHAVIOUR_NODE(ReceivedBeatCommand, cmd)
    Status Update() override { return agent->TriggerReceivedBeatCommandEvent(cmd); }
};
struct ReceivedBeatFeedback : BattleNode {
    int32_t BeatID = 0;
    BeatCommand Cmd{};
    BeatOccasion Occasion{};
    BEHAVIOUR_NODE(ReceivedBeatFeedback, BeatID, Cmd, Occasion)
    Status Update() override { return agent->TriggerReceivedBeatFeedbackEvent(BeatID, Cmd, Occasion); }
};

} // namespace

// The nodes are in an unnamed namespace, so this list is their way to the workspace, and a new
// node has to be added here. EventNode is absent because it is just a base without BEHAVIOUR_NODE.
void RegisterMemoryNodes(Workspace& trees) {
    trees.Register<AddFlag, RemoveFlag, HasFlag, ClearFlag, AddRoomFlag, RemoveRoomFlag, HasRoomFlag, ClearRoomFlag,
                   VariableOperate, VariableCompare, HasReceivedEvent, HasSparkReceivedEvent, ReceivedBeat,
                   ReceivedBeatCommand, ReceivedBeatFeedback>();
}

} // namespace battle::nodes
