// What an animator can play: states of a known length, and the rules by which it changes between them.
//
//   { "Name": "Hero", "States": [{"Name": "Idle", "IsLoop": true}, {"Name": "Move", "Seconds": 0.6, "IsLoop": true}],
//     "Rules": [{"From": "Idle", "To": "Move", "Parameter": "Speed", "Above": 0.1}] }
#pragma once

#include "base/Object.h"
#include "base/TypeInfo.h"

#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct ClipEvent {
    float Time = 0; // in seconds since the state's start
    std::string Function;
    BASE_RECORD(ClipEvent, Time, Function)
};

// How one node moves, relative to its pose in the template. A key is four numbers: the share of the clip, then x, y and
// z. Values ease in and out between keys.
struct AnimationTrack {
    std::string Node; // the name of an object below the animator; a missing one is skipped
    std::vector<float> Move;
    std::vector<float> Turn; // Euler degrees
    std::vector<float> Scale;
    bool IsLinear = false; // no easing, for what turns evenly
    BASE_RECORD(AnimationTrack, Node, Move, Turn, Scale, IsLinear)
};

struct AnimationState {
    std::string Name;
    float Seconds = 0.5f;
    float Speed = 1;
    bool IsLoop = false;
    std::vector<ClipEvent> Events;
    std::vector<AnimationTrack> Tracks;
    BASE_RECORD(AnimationState, Name, Seconds, Speed, IsLoop, Events, Tracks)
};

// Taken as soon as all that it asks for holds. A trigger is used up by it.
struct AnimationRule {
    std::string From; // empty: any state but the target
    std::string To;
    std::string Parameter;
    std::optional<float> Above; // a number above, or below; without both: true, or triggered
    std::optional<float> Below;
    bool AtEnd = false; // only once the state has played
    BASE_RECORD(AnimationRule, From, To, Parameter, Above, Below, AtEnd)
};

class AnimatorController final : public base::Object {
public:
    std::string Name;
    std::vector<AnimationState> States; // it starts in the first
    std::vector<AnimationRule> Rules;
    // A character's controller, which needs no rules. It changes between "Idle" and "Move" by the parameter "Speed",
    // plays the state that a trigger names, stays in the state that a true parameter names, and stands again after
    // anything but a death. Any name is a state, of the usual length for what it says.
    bool IsOpen = false;
    std::string Fallback; // of an open one: the state whose tracks unknown actions play
    BASE_RECORD(AnimatorController, Name, States, Rules, IsOpen, Fallback)

    static base::Ref<AnimatorController> Parse(std::string_view text, std::string_view name);
    static base::Ref<AnimatorController> MakeOpen(std::string name);
    // Null for a name that is no state. Each such name is logged once.
    const AnimationState* Find(std::string_view state);

private:
    void LogMissing(std::string_view state);

    std::deque<AnimationState> guessed_;
    std::vector<std::string> missing_;
};

} // namespace platform
