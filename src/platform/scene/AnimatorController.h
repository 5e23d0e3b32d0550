// The data of an animator: states with a fixed length, and the rules for transitions between them.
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

// Movement of one node, relative to its pose in the template. A key is four numbers: the time as a fraction of the
// clip, then x, y and z. Values are eased between keys.
struct AnimationTrack {
    std::string Node; // name of an object below the animator; skipped if missing
    std::vector<float> Move;
    std::vector<float> Turn; // Euler degrees
    std::vector<float> Scale;
    bool IsLinear = false; // no easing, for constant rotation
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

// A transition, taken as soon as all its conditions hold. It consumes the trigger.
struct AnimationRule {
    std::string From; // empty: any state except the target
    std::string To;
    std::string Parameter;
    std::optional<float> Above; // conditions on a number; without either: true, or triggered
    std::optional<float> Below;
    bool AtEnd = false; // only after the state has played to its end
    BASE_RECORD(AnimationRule, From, To, Parameter, Above, Below, AtEnd)
};

class AnimatorController final : public base::Object {
public:
    std::string Name;
    std::vector<AnimationState> States; // the first one is the initial state
    std::vector<AnimationRule> Rules;
    // For characters, which need no rules. An open controller switches between "Idle" and "Move" by the parameter
    // "Speed", plays the state that a trigger names, stays in the state named by a true parameter, and returns to idle
    // after any state except death. Every name is a valid state; its length is guessed from the name.
    bool IsOpen = false;
    std::string Fallback; // for open controllers: the state whose tracks unknown actions use
    BASE_RECORD(AnimatorController, Name, States, Rules, IsOpen, Fallback)

    static base::Ref<AnimatorController> Parse(std::string_view text, std::string_view name);
    static base::Ref<AnimatorController> MakeOpen(std::string name);
    // Returns null for unknown states, and logs each of them once.
    const AnimationState* Find(std::string_view state);

private:
    void LogMissing(std::string_view state);

    std::deque<AnimationState> guessed_;
    std::vector<std::string> missing_;
};

} // namespace platform
