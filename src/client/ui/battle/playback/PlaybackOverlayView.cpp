/*
 * Sets the speed of a playback. Buttons and listeners only store a clamped value through
 * SetPlaybackTimeScale; the task started in OnShow applies it every frame while a playback is
 * running and not paused. The value belongs to the file and not to the view, so it survives
 * closing.
 */
#include "client/ui/battle/playback/PlaybackOverlayView.h"

#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "config/enums/RoomClearEvent.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"
#include "ui/BattleInside.h"

#include <algorithm>

namespace client {

VIEW(PlaybackOverlayView)

namespace {

// Also the lowest speed: another step down from 0.25 is clamped back to 0.25, so the playback
// can't reach a standstill this way.
constexpr float SpeedStep = 0.25f;
constexpr float HighestSpeed = 3;

float playbackTimeScale = 1; // kept between playbacks

} // namespace

void PlaybackOverlayView::Show() {
    UIManager::Instance().Show<PlaybackOverlayView>();
}

void PlaybackOverlayView::OnBind(ui::Component& pane) {
    control_ = pane.As<ui::BattleInside::UI_PlaybackOverlay>()->m_playbackControl;
    control_->m_btnReduce->OnClick().Set(Bind(this, [this] { SetPlaybackTimeScale(playbackTimeScale - SpeedStep); }));
    control_->m_btnAdd->OnClick().Set(Bind(this, [this] { SetPlaybackTimeScale(playbackTimeScale + SpeedStep); }));
    // Sends the state that is wanted, the opposite of the present one.
    control_->m_btnPause->OnClick().Set(
        [] { EventDispatcher::TriggerEvent(EventDef::PauseGame, !RogueLikeGame::Instance().IsGamePaused()); });
}

void PlaybackOverlayView::OnShow() {
    // Overwrites the stored speed, so the playback stays at normal speed until a button is
    // pressed.
    const auto onDied = [this](battle::IPlayerCreatureInfo*) { SetPlaybackTimeScale(1); };
    const auto onCleaned = [this](battle::IRoomInfo*, bool passed, config::RoomClearEvent, int32_t) {
        if (passed) SetPlaybackTimeScale(1);
    };
    Shown().Add(EventDispatcher::Listen(EventDef::PlayerDieEvent, onDied));
    Shown().Add(EventDispatcher::Listen(EventDef::RoomCleaned, onCleaned));
    Shown().Run(UpdatePlaybackTimeScale());
    // Brings the label in line with the value kept from the last playback.
    SetPlaybackTimeScale(playbackTimeScale);
}

void PlaybackOverlayView::SetPlaybackTimeScale(float scale) {
    playbackTimeScale = std::clamp(scale, SpeedStep, HighestSpeed);
    control_->m_txtScale->SetText(Format("×{0:f2}", playbackTimeScale));
}

// Stops applying the speed once the tear-down has reset it, or the hall would keep it.
Task<> PlaybackOverlayView::UpdatePlaybackTimeScale() {
    for (;;) {
        // While paused, the speed isn't touched at all.
        if (RogueLikeGame::IsRunning() && RogueLikeGame::IsStartedWithOption(BootGameOption::Playback) &&
            !RogueLikeGame::Instance().IsGamePaused())
            TimeScale::SetSpeed(playbackTimeScale);
        co_await Frames();
    }
}

} // namespace client
