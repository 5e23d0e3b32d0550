/*
 * Declares the events for scores, quick kills and beat feedback. The enums are declared with their
 * underlying type, which makes them usable as arguments without their headers.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace base {
// Only declared here, so code that passes or receives the timer's value needs the full type.
struct FP;
}
namespace battle {
enum class BeatFeedbackType : int32_t;
enum class BeatOccasion : int32_t;
} // namespace battle
namespace config {
enum class BeatUIEffect : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<int32_t> OnBeatModeScoreChanged{"OnBeatModeScoreChanged"};
inline constexpr Event<base::FP> OnUpdateQuickKillTimer{"OnUpdateQuickKillTimer"};
inline constexpr Event<int32_t, int32_t> OnUpdateQuickKillFigure{"OnUpdateQuickKillFigure"};
inline constexpr Event<> SumChallengeValueChanged{"SumChallengeValueChanged"};
inline constexpr Event<config::BeatUIEffect> OnBeatUIEvent{"OnBeatUIEvent"};
inline constexpr Event<battle::BeatOccasion, bool, battle::BeatFeedbackType> OnFeedbackEvent{"OnFeedbackEvent"};
} // namespace framework::EventDef
