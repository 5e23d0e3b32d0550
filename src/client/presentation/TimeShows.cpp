#include "client/presentation/TimeShows.h"

#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/PresentationTables.h"
#include "client/run/RogueLikeGame.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"

#include <algorithm>

namespace client {

void TimeShows::RequestBulletTime(int32_t curveID, int32_t priority) {
    if (const CurveConfig* slow = CurveTable::Find(curveID))
        EventDispatcher::TriggerEvent(EventDef::BulletTime, slow->curve, slow->length, priority);
}

float TimeShows::GameTotalTime() const {
    return static_cast<float>(Time::UnscaledNow() - gameStartTime_);
}

void TimeShows::OnInit() {
    gameStartTime_ = Time::UnscaledNow();
    scope_.Add(EventDispatcher::Listen(EventDef::BulletTime, Bind<&TimeShows::OnBulletTime>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::BlockFrame, Bind<&TimeShows::OnBlockFrame>(this)));
    scope_.Add(
        EventDispatcher::Listen(EventDef::ChangeGameSpeedMultiple, Bind<&TimeShows::OnChangeGameSpeedMultiple>(this)));
}

void TimeShows::OnUpdate(FP) {
    if (gameSpeedMultiple_ != 1) TimeScale::SetSpeed(gameSpeedMultiple_);
    if (state_ == State::None || RogueLikeGame::Instance().IsGamePaused()) return;
    const auto elapsed = static_cast<float>(Time::UnscaledNow() - startTime_);
    if (elapsed >= duration_) return EndEffect();
    if (state_ == State::BulletTime) TimeScale::SetEffect(std::max(0.0f, 1 - curve_.Evaluate(elapsed / duration_)));
}

void TimeShows::OnUninit() {
    if (state_ != State::None) EndEffect();
}

bool TimeShows::AcceptsEffects() const {
    return RogueLikeGame::HasInstance() && RogueLikeGame::Instance().IsTimeShowsSupported() &&
           !battle::GameCoreFacade::Racing.IsBulletTimeAndFramePauseDisabled() && gameSpeedMultiple_ == 1;
}

void TimeShows::OnBulletTime(const Curve& curve, float duration, int32_t priority) {
    if (!AcceptsEffects()) return;
    if (state_ != State::None && frame_ == Time::FrameCount() && priority_ > priority) return;
    curve_ = curve;
    duration_ = duration;
    priority_ = priority;
    state_ = State::BulletTime;
    startTime_ = Time::UnscaledNow();
    frame_ = Time::FrameCount();
}

void TimeShows::OnBlockFrame(float frameCount) {
    if (!AcceptsEffects() || state_ == State::BulletTime) return;
    state_ = State::BlockFrame;
    TimeScale::SetEffect(0);
    duration_ = frameCount / 60;
    startTime_ = Time::UnscaledNow();
}

void TimeShows::OnChangeGameSpeedMultiple(float multiple) {
    gameSpeedMultiple_ = multiple;
    TimeScale::SetSpeed(multiple);
    EventDispatcher::TriggerEvent(EventDef::OnGameSpeedMultipleChanged, multiple);
}

void TimeShows::EndEffect() {
    state_ = State::None;
    TimeScale::EndEffect();
}

} // namespace client
