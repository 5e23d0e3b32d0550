/*
 * Shows the maintenance text with a countdown and keeps asking the entry server whether it is
 * over. Checks start from three places: a timer every minute, a timer at the announced end and the
 * player's button. All of them go through CheckAgain, which either refreshes the text and the end
 * time or passes the reply to the caller and closes the view. The channel name read in OnShow also
 * decides whether there is a social button and what it opens.
 */
#include "client/ui/boot/MaintenanceAnnouncer.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/views/AnnouncerView.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/BuildInfoUtility.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/ApplicationUtil.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/AnnouncedText.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"
#include "network/URLUtility.h"
#include "protocol/Entry.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(MaintenanceAnnouncer)

namespace {

// The values are page indexes of the state controller, so they must match the order of its pages;
// counting starts at 1.
enum Page { CountingDown = 1, StillClosed };

} // namespace

void MaintenanceAnnouncer::Show(const protocol::MaintainInfo& info, EndCall maintainEndCall) {
    UIManager::Instance().Show<MaintenanceAnnouncer>(info, std::move(maintainEndCall));
}

void MaintenanceAnnouncer::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PreLoad::UI_MaintenanceAnnouncer>();
    // Read while the field still holds the layout's own text, before RefreshContent can overwrite
    // it.
    layoutContent_ = main_->m_ComContent->m_T->Text();
    const Action tryLogin = Bind<&MaintenanceAnnouncer::OnTryLoginBtnClick>(this);
    main_->m_BtnTryLogin1->OnClick().Set(tryLogin);
    main_->m_BtnTryLogin2->OnClick().Set(tryLogin);
    main_->m_BtnAnnounce->OnClick().Set(
        [] { AnnounceController::Instance().ReqAnnouncement([] { AnnouncerView::Show(false); }); });
}

void MaintenanceAnnouncer::OnShow() {
    const auto info = Param<protocol::MaintainInfo>(0);
    channel_ = BuildInfoUtility::GetBuildInfo().ConfigInfo.GetChannelName();
    // A check that didn't get to its end during an earlier showing would otherwise block every
    // check of this one.
    isChecking_ = false;
    GAME_LOG_T("公告", "当前渠道: {0}", channel_);
    if (main_->m_CtrlChannel->HasPage(channel_)) main_->m_CtrlChannel->SetSelectedPage(channel_);
    RefreshSocial();
    RefreshContent(info.Content);
    SetEndTime(info.EndTime);
    // The end timer sits in a member because SetEndTime replaces it whenever the end moves. This
    // entry clears it together with the other subscriptions of the showing.
    Shown().Add(Subscription([this] { atEnd_ = {}; }));
    Shown().Add(TimeEventController::Every(1, Bind<&MaintenanceAnnouncer::RefreshTime>(this)));
    Shown().Add(TimeEventController::Every(60, Bind(this, [this] { Shown().Run(CheckAgain(false)); })));
}

void MaintenanceAnnouncer::RefreshContent(const std::string& content) {
    const auto text = TranslateAnnounceContent(content);
    main_->m_ComContent->m_T->SetText(text ? WithTimeZone(*text) : layoutContent_);
}

void MaintenanceAnnouncer::RefreshTime() {
    // With an end at 1000, a game time of 999 leaves 1 and still counts down; at 1000 nothing is
    // left and the page changes to StillClosed. A negative rest is treated the same way.
    const int64_t left = serverEndTime_ - TimeController::Instance().GetGameTime();
    main_->m_CtrlState->SetSelectedIndex(left >= 1 ? CountingDown : StillClosed);
    if (left >= 1)
        UiToolkitExtension::RefreshValue(main_->m_TxtTime, "Time", TimeFormulateHelper::TimeFormulate1(left));
}

// --- looking again

void MaintenanceAnnouncer::SetEndTime(int64_t endTime) {
    serverEndTime_ = endTime;
    // The assignment replaces the timer for the previous end, so an end that was moved doesn't
    // cause a check at the old time.
    atEnd_ = TimeEventController::At(endTime, Bind(this, [this] { Shown().Run(CheckAgain(false)); }));
    RefreshTime();
}

void MaintenanceAnnouncer::OnTryLoginBtnClick() {
    // Taps are ignored while the animation from the last answer is still playing.
    if (!main_->m_StillMaintenance->IsPlaying()) Shown().Run(CheckAgain(true));
}

// Only one check runs at a time, because each failure asks the player whether to restart.
Task<> MaintenanceAnnouncer::CheckAgain(bool isAskedFor) {
    if (std::exchange(isChecking_, true)) co_return;
    const std::optional<protocol::EntryRsp> entry = co_await PlayerController::Instance().CheckEntry();
    // Cleared as soon as the reply is in, so that each way out below leaves the next check
    // possible.
    isChecking_ = false;
    // Without a reply the screen stays as it is, and the minute timer tries again.
    if (!entry) co_return;
    if (!entry->Maintain) {
        const auto maintainEndCall = Param<EndCall>(1);
        // The end call may close this view, so the reference keeps it alive until CloseSelf below
        // has run.
        const Ref<MaintenanceAnnouncer> self(this);
        if (maintainEndCall) maintainEndCall(*entry);
        CloseSelf();
        co_return;
    }
    // Only a tap gets this visible answer; checks by timer refresh the screen quietly.
    if (isAskedFor) main_->m_StillMaintenance->Play();
    RefreshContent(entry->Maintain->Content); // it may name another end
    // For an unchanged end the existing timer stays, and just the countdown is redrawn.
    if (entry->Maintain->EndTime != serverEndTime_)
        SetEndTime(entry->Maintain->EndTime);
    else
        RefreshTime();
}

// --- the channel's way to other players

void MaintenanceAnnouncer::RefreshSocial() {
    ui::Controller* channels = main_->m_BtnSocial->m_CtrlChannel;
    // Cleared before the page check, so a channel without a page doesn't keep a handler from an
    // earlier showing.
    main_->m_BtnSocial->OnClick().Clear();
    main_->m_BtnSocial->SetVisible(channels->HasPage(channel_));
    if (!channels->HasPage(channel_)) return;
    channels->SetSelectedPage(channel_);
    main_->m_BtnSocial->OnClick().Set(Bind<&MaintenanceAnnouncer::OnSocialBtnClick>(this));
}

void MaintenanceAnnouncer::OnSocialBtnClick() {
    if (channel_ == "tamsel" || channel_ == "toutiao") return PlatformUtil::Instance().JoinQQGroup();
    if (channel_ == "west")
        return ApplicationUtil::OpenURL(std::string(std::string_view(config::Global::Define()->AbroadContactURL)));
    EngineLog::Error("未定义渠道行为: " + channel_);
    // Channels with a page but no case above get their address from the server.
    Shown().Run(RequestSocialURL());
}

Task<> MaintenanceAnnouncer::RequestSocialURL() {
    const std::string url = network::URLUtility::CombineUri({network::ServerEntry::EntryUrl(), "community"});
    const protocol::AnyMessage request(protocol::CommunityReq{.Channel = channel_});
    const network::HttpRsp rsp = co_await network::NetManager::PostMessage(url, request);
    // ErrorCode has two uses: NotSent means there was no HTTP exchange and ErrorMsg tells why,
    // while in the next check it is logged as the HTTP status.
    if (rsp.ErrorCode == network::HttpRsp::NotSent) {
        EngineLog::Error("Community访问错误, error: " + rsp.ErrorMsg + ", CommunityUrl:  " + url);
        co_return;
    }
    if (!rsp) {
        EngineLog::Error(Format("Community访问失败, httpStatusCode: {0}, CommunityUrl: {1}", rsp.ErrorCode, url));
        co_return;
    }
    const auto community = protocol::Decode<protocol::CommunityRsp>(rsp.RspContent);
    if (community.Open)
        ApplicationUtil::OpenURL(community.Url);
    else
        EngineLog::Error("后台没有开，后续加提示, channel: " + channel_);
}

} // namespace client
