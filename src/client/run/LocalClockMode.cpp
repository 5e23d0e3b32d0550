#include "client/run/LocalClockMode.h"

#include "base/EngineLog.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/story/StoryScreenView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/TransitionView.h"
#include "engine/shell/GameTime.h"
#include "platform/time/Time.h"

namespace client {

using battle::GameCoreFacade;
using engine::GameTime;

void ShowStoryBeforeRoom(battle::IRoomInfo* room, bool hasDoneWaves) {
    if (!hasDoneWaves && GameCoreFacade::Level.ShouldPlayStoryWhenEnterRoom(room)) StoryScreenView::ShowBlack();
}

void LocalClockMode::GameLoadingReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) {
    if (hasBossPerformance) {
        rolling_ = true;
        return;
    }
    ShowStoryBeforeRoom(room, hasDoneWaves);
    scope_.Run(Begin(room->IsDroppedBP()));
}

Task<> LocalClockMode::Begin(bool isDroppedBP) {
    // The room starts even if the loading view fails to close.
    try {
        if (!isDroppedBP) co_await LoadingView::Close();
    } catch (const Exception& error) {
        EngineLog::Error(std::string("The loading view can't be closed: ") + error.what());
        LoadingView::CloseImmediately();
    }
    TransitionView::Close();
    rolling_ = true;
}

void LocalClockMode::RequestEnterDoor(battle::IRoomInfo*, bool, bool hasDoneWaves,
                                      const battle::RoomTopologyLocation& nextLocation) {
    rolling_ = false;
    accumulatedTime_ = 0;
    TransitionView::Show(false, scope_.Guard([hasDoneWaves, nextLocation] {
        RogueLikeGame::Instance().EnterFloor(nextLocation, hasDoneWaves);
    }));
}

void LocalClockMode::RunFrame() {
    const GameTime::Frame frame = GameTime::BeginTick(GameTime::LogicFrameInterval());
    RogueLikeGame::Instance().RunFrame([&] {
        ApplyInputs();
        GameCoreFacade::Tick(frame.realDelta, frame.shouldUpdateAI);
    });
    GameTime::EndTick();
}

FP LocalClockMode::FrameDelta() {
    return Time::Delta();
}

void LocalClockMode::UpdateShows(FP deltaTime) {
    if (const auto shows = battle::Shows::GameShows()) shows->UpdateAll(deltaTime);
}

std::pair<uint64_t, uint64_t> LocalClockMode::GetFrame() const {
    const auto frame = static_cast<uint64_t>(GameTime::FrameCount());
    return {frame, frame};
}

} // namespace client
