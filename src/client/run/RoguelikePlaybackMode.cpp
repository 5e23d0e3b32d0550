/*
 * Replays the current record of the playback queue in place of a player's input. Setup copies the
 * record's frames, Tick turns elapsed time into whole logic frames, and ApplyInputs hands the
 * entries of the present frame to the game core. When the entries run out and another record
 * waits, Tick quits the run.
 */
#include "client/run/RoguelikePlaybackMode.h"

#include "battle/shell/GameCoreFacade.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/ui/common/TransitionView.h"
#include "engine/shell/GameTime.h"
#include "platform/time/TimeScale.h"

namespace client {

using engine::GameTime;

void RoguelikePlaybackMode::Setup() {
    frames_.clear();
    if (RoguelikePlaybackManager::IsRecordLoaded()) frames_ = RoguelikePlaybackManager::GetCurPlaybackData().frames;
    frameArrayIndex_ = 0;
    accumulatedTime_ = 0;
    rolling_ = false;
}

void RoguelikePlaybackMode::Tick() {
    if (!rolling_) return;
    const FP interval = GameTime::LogicFrameInterval();
    accumulatedTime_ += FrameDelta();
    // Time left over is kept for the next tick: at an interval of 0.03, an accumulated 0.07 runs
    // two frames and keeps 0.01. Testing rolling_ lets a frame that stops the run also stop the
    // catching up.
    while (accumulatedTime_ > interval && rolling_) {
        accumulatedTime_ -= interval;
        RunFrame();
    }
    // After the last record, frames go on until the run ends.
    if (rolling_ && frameArrayIndex_ >= frames_.size() && RoguelikePlaybackManager::HasNext()) {
        rolling_ = false;
        RogueLikeGame::Instance().Quit(false, false);
    }
    UpdateShows(FrameDelta());
}

void RoguelikePlaybackMode::ApplyInputs() {
    const auto now = static_cast<uint64_t>(GameTime::FrameCount());
    // The index carries over between frames. With entries for frames 5, 5 and 8, frame 5 applies
    // two and stops at the third. Entries whose frame has passed are skipped, not applied late.
    for (; frameArrayIndex_ < frames_.size(); frameArrayIndex_++) {
        const FrameData& next = frames_[frameArrayIndex_];
        if (next.frame == FrameData::NoFrame) continue;
        if (next.frame > now) break;
        if (next.frame < now) continue;
        const auto [inputType, arguments] = Util::GetInput(next.instruction);
        battle::GameCoreFacade::HandleInput(inputType, arguments);
    }
}

// In a fast playback the transition of the previous door may still be running.
void RoguelikePlaybackMode::RequestEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                                             const battle::RoomTopologyLocation& nextLocation) {
    TransitionView::Close();
    LocalClockMode::RequestEnterDoor(room, passed, hasDoneWaves, nextLocation);
}

// Bullet time would undo a raised playback speed.
bool RoguelikePlaybackMode::IsTimeShowsSupported() const {
    return TimeScale::Speed() <= 1;
}

} // namespace client
