/*
 * Opens the window of one concert, plays the concert's music and hosts its page. Show passes the
 * schedule id and the callback as parameters, which OnShow reads back by position before it fills
 * the window. Refresh looks the concert up anew and closes the window once it is gone or no longer
 * active. OnHide closes the hosted page, runs the callback and starts the hall's music.
 */
#include "client/features/daily/activities/concert/BeatActivityMainView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/WindowEvents.h"
#include "config/Global.h"
#include "config/records/BeatActivityDefine.h"
#include "config/records/SoundDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/ActivityView.h"

namespace client {

VIEW(BeatActivityMainView, UICMD::RefreshActivity, UICMD::TransitionViewPlayOver)

void BeatActivityMainView::Show(int32_t scheduleID, Action onClose) {
    UIManager::Instance().Show<BeatActivityMainView>(scheduleID, std::move(onClose));
}

void BeatActivityMainView::OnBind(ui::Component& pane) {
    ActivityHostView::OnBind(pane);
    pane.As<ui::ActivityView::UI_BeatActivityMain>()->m_BtnClose->OnClick().Set(
        Bind<&BeatActivityMainView::CloseSelf>(this));
}

void BeatActivityMainView::OnShow() {
    ActivityHostView::OnShow();
    scheduleID_ = Param<int32_t>(0);
    onClose_ = Param<Action>(1);
    AudioManager::Instance().StopBgMusic(false);
    // An unknown concert gets no music; the Refresh below then closes the window.
    if (const auto concert = BeatActivityController::Instance().GetBeatActivityByScheduleID(scheduleID_))
        AudioManager::Instance().PlayBgMusic(concert->BeatModule->BeatDefine.MainBGM);
    Refresh();
}

void BeatActivityMainView::Resume() {
    ActivityHostView::Resume();
    Refresh();
}

void BeatActivityMainView::Refresh() {
    const auto concert = BeatActivityController::Instance().GetBeatActivityByScheduleID(scheduleID_);
    if (!concert || !concert->ScheduleData->IsActive()) return CloseSelf();
    host_.Show(WndLoader(), concert->BeatModule->GetActivityWndUrl(), *concert,
               &ActivityWndHelperBase::CreateHelpersByScheduleActivityData);
}

void BeatActivityMainView::OnHide() {
    host_.Close();
    // The callback is moved out before it runs, so a further OnHide, even one caused by the
    // callback itself, finds an empty action and does not run it twice.
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
    AudioManager::Instance().PlayBgMusic(config::Global::Sound()->HallMusic);
}

} // namespace client
