/*
 * Picks the status page of the points race entry from the race's current stage and, when no season
 * is running, counts down to the end of that stage. One countdown subscription serves both waiting
 * stages, so Refresh and Dispose cancel it before anything else. The element region slot adds
 * nothing to its base.
 */
#include "client/features/adventure/challenge/views/ChallengeSlots.h"

#include "base/Logger.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/ui/common/Countdown.h"
#include "framework/time/TimeController.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Controller.h"

namespace platform::ui::Challenge {

using namespace client;

COMPONENT(UI_RaceRoyalSlot)
COMPONENT(UI_ElementRegionSlot)

void UI_RaceRoyalSlot::Refresh() {
    // The values are page indices of m_CtrlStatus, so their order is tied to that controller.
    enum StatusPage { RunningPage, BeforeRacePage, ClearingPage };
    constexpr std::string_view Tag = "积分赛";
    // A running season starts no countdown, so the one from an earlier stage has to go here.
    countdown_.Cancel();
    const PointsRaceController& race = PointsRaceController::Instance();
    const RaceStage stage = race.GetCurrentRaceStage();
    GAME_LOG_T(Tag, "入口状态：是否有奖励可领取?{0}", race.HasAward());
    // The race gives seconds left, but the countdown takes an end time: at game time 1000 with 90
    // left it runs to 1090.
    const auto countDown = [this](TextField* label, int64_t seconds) {
        countdown_ =
            Countdown::Run(label, framework::TimeController::Instance().GetGameTime() + seconds, {.variable = "time"});
    };
    if (stage == RaceStage::OnGoing) {
        m_CtrlStatus->SetSelectedIndex(RunningPage);
        GAME_LOG_T(Tag, "入口状态：赛季进行中");
    } else if (stage == RaceStage::Clearing) {
        const int64_t seconds = race.GetCurrentClearRemainTime();
        m_CtrlStatus->SetSelectedIndex(ClearingPage);
        GAME_LOG_T(Tag, "入口状态：结算中，距离结算结束还有{0}秒", seconds);
        countDown(m_TxtClearCountDown, seconds);
    } else {
        const int64_t seconds = race.GetNextRaceStageBeginRemainTime();
        m_CtrlStatus->SetSelectedIndex(BeforeRacePage);
        GAME_LOG_T(Tag, "入口状态：无赛事中，距离下一赛季开始还有{0}秒", seconds);
        countDown(m_TxtBeginCountDown, seconds);
    }
}

void UI_RaceRoyalSlot::Dispose() {
    countdown_.Cancel();
    UI_RaceRoyalSlotBase::Dispose();
}

} // namespace platform::ui::Challenge
