/*
 * Loads controllers and looks up their states by name. A closed controller knows just its listed
 * states, while an open one invents the others on demand and keeps them for later lookups.
 */
#include "platform/scene/AnimatorController.h"

#include "base/EngineLog.h"
#include "base/Json.h"

#include <algorithm>

namespace platform {

// Returns null after logging if the text can't be parsed or read, so a half-filled controller
// never gets out.
base::Ref<AnimatorController> AnimatorController::Parse(std::string_view text, std::string_view name) {
    auto controller = base::Make<AnimatorController>();
    controller->Name = name;
    try {
        base::ReadJson(*controller, base::Json::Parse(text));
    } catch (const base::Exception& exception) {
        base::EngineLog::Error("The animator " + std::string(name) + " can't be read: " + exception.what());
        return nullptr;
    }
    return controller;
}

base::Ref<AnimatorController> AnimatorController::MakeOpen(std::string name) {
    auto controller = base::Make<AnimatorController>();
    controller->Name = std::move(name);
    controller->IsOpen = true;
    return controller;
}

void AnimatorController::LogMissing(std::string_view state) {
    if (std::find(missing_.begin(), missing_.end(), state) != missing_.end()) return;
    missing_.emplace_back(state);
    base::EngineLog::Warning("The animator controller " + Name + " has no state " + missing_.back() + ".");
}

// Animators keep the returned pointer, so States must not change while one of its entries plays.
// Guesses live in a deque because appending to it leaves earlier elements in place.
const AnimationState* AnimatorController::Find(std::string_view state) {
    const auto named = [state](const AnimationState& one) { return one.Name == state; };
    if (const auto found = std::find_if(States.begin(), States.end(), named); found != States.end()) return &*found;
    if (state.empty()) return nullptr;
    if (!IsOpen) {
        LogMissing(state);
        return nullptr;
    }
    if (const auto found = std::find_if(guessed_.begin(), guessed_.end(), named); found != guessed_.end())
        return &*found;
    const auto says = [state](std::string_view word) { return state.find(word) != state.npos; };
    const bool isLoop = says("Idle") || says("Move") || says("Run") || says("Walk") || says("Stand") || says("Loop");
    // "Attack_01" becomes a single run of 0.5 seconds, "RunFast" a loop of 1 second. The words are
    // case-sensitive.
    AnimationState& guess = guessed_.emplace_back(AnimationState{std::string(state), isLoop ? 1.0f : 0.5f, 1, isLoop});
    // A guess has no movement of its own: loops copy the tracks of "Idle", other states those of
    // Fallback.
    const auto like = std::ranges::find(States, isLoop ? "Idle" : Fallback, &AnimationState::Name);
    if (like != States.end()) guess.Tracks = like->Tracks;
    return &guess;
}

} // namespace platform
