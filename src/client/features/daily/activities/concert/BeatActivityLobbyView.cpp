/*
 * Shows the lobby of a concert, whose three buttons lead to the quests, the rewards and the
 * exchange, each with its state. Show passes a schedule id, OnShow stores it, and Refresh reads
 * the concert anew from it. Refresh also runs when the view resumes or the activities change, and
 * closes the view once the concert is gone or inactive.
 */
#include "client/features/daily/activities/concert/BeatActivityLobbyView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/features/daily/activities/concert/BeatActivityModuleView.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/ActivityView.h"

namespace client {

VIEW(BeatActivityLobbyView, UICMD::RefreshActivity)

namespace {

// The values are page indices of the buttons' state controllers, so their order must match those
// pages.
enum LobbyButtonPage { Idle, HasReward, NotActive };

int LobbyPageOf(const ActivityModuleBase* module, bool hasReward) {
    // A reward goes before the state of the module, so one that is no longer active still shows
    // what can be claimed.
    if (hasReward) return HasReward;
    return module && module->IsActive() ? Idle : NotActive;
}

} // namespace

void BeatActivityLobbyView::Show(int32_t scheduleID) {
    UIManager::Instance().Show<BeatActivityLobbyView>(scheduleID);
}

void BeatActivityLobbyView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ActivityView::UI_BeatActivityLobbyMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&BeatActivityLobbyView::CloseSelf>(this));
    const auto opens = [this](ui::Component& button, BeatModuleType page) {
        // The id is read at the tap, not at binding, because OnShow sets it only later.
        button.OnClick().Set([this, page] { BeatActivityModuleView::Show(scheduleID_, page); });
    };
    opens(*main_->m_BtnDailyQuest, BeatModuleType::DailyQuest);
    opens(*main_->m_BtnRewardQuest, BeatModuleType::RewardQuest);
    opens(*main_->m_BtnExchangeShop, BeatModuleType::Exchange);
}

void BeatActivityLobbyView::OnShow() {
    scheduleID_ = Param<int32_t>(0);
    // Made anew for each showing, since the view may now be for another schedule.
    pulse_.emplace(scheduleID_);
    pulse_->Add(main_->m_BtnDailyQuest->m_ComRedPoint.Get());
    pulse_->Add(main_->m_BtnRewardQuest->m_ComRedPoint.Get());
    pulse_->Add(main_->m_BtnExchangeShop->m_ComRedPoint.Get());
    Refresh();
}

void BeatActivityLobbyView::Resume() {
    FGUIBase::Resume();
    Refresh();
}

void BeatActivityLobbyView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshActivity) Refresh();
}

void BeatActivityLobbyView::Refresh() {
    const auto concert = BeatActivityController::Instance().GetBeatActivityByScheduleID(scheduleID_);
    if (!concert || !concert->ScheduleData->IsActive()) return CloseSelf();

    UiToolkitExtension::Set(main_->m_TxtTitle, concert->Name());
    // The daily button stands for two modules, so a reward in the quests for playing lights it as
    // well.
    const bool hasDaily =
        BeatActivityData::HasRedDot(concert->DailyQuestModule) || BeatActivityData::HasRedDot(concert->QuestModule);
    main_->m_BtnDailyQuest->m_CtrlState->SetSelectedIndex(LobbyPageOf(concert->DailyQuestModule, hasDaily));
    main_->m_BtnRewardQuest->m_CtrlState->SetSelectedIndex(
        LobbyPageOf(concert->QuestModule1, BeatActivityData::HasRedDot(concert->QuestModule1)));
    // This button has no inactive page here: the flag gives 0 or 1.
    main_->m_BtnExchangeShop->m_CtrlState->SetSelectedIndex(concert->GetExchangeModuleRedPointState());

    // Ends what the last refresh started before new countdowns are added, or they would add up
    // with each refresh.
    filled_.End();
    ActivityRefreshHelper::RefreshAsTime(*main_->m_Time, *concert->BeatModule, filled_);
    // The exchange may be missing. BeatModule needs no such test, as a concert without it is not
    // stored.
    if (concert->ExchangeModule)
        ActivityRefreshHelper::RefreshAsTime(*main_->m_BtnExchangeShop->m_TxtTime, *concert->ExchangeModule, filled_);
    TopBar()->RefreshView(concert->GetTopBarStuffList());
}

} // namespace client
