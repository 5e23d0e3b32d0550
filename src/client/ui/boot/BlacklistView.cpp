/*
 * Shows why and for how long an account is banned, and carries the appeal. RefreshTime runs once
 * at the start and then every second; when the time is up it turns the whole window into a button
 * that restarts the game. RefreshBanState draws the appeal page from PlayerController, so Appeal
 * stores the server's answer there before the page is drawn again.
 */
#include "client/ui/boot/BlacklistView.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/app/Restart.h"
#include "client/sdk/PlatformUtil.h"
#include "client/session/PlayerController.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/DataTableManager.h"
#include "config/Tables.h"
#include "config/records/MessageDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "platform/system/Device.h"
#include "protocol/Entry.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(BlacklistView)

namespace {

// The values are page indices of m_CtrlAppealState, so their order has to match the layout.
enum AppealPage { AppealPossible, AppealSent, BanIsFinal };

} // namespace

void BlacklistView::Show(const BlacklistViewStartupInfo& info) {
    UIManager::Instance().Show<BlacklistView>(info);
}

void BlacklistView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PreLoad::UI_Blacklist>();
    main_->m_BtnApeal->OnClick().Set(Bind<&BlacklistView::OnAppealClick>(this));
    main_->m_BtnContact->OnClick().Set([] { PlatformUtil::Instance().OpenServiceChat(); });
    main_->m_CopyBtn->OnClick().Set(Bind(this, [this] {
        MessageBoxView::ShowTips(config::MessageType::PlayerIDInClipboard);
        // Copies the ID as it is displayed, in base 32, and not the number itself.
        Device::SetClipboard(main_->m_PlayerID->Text());
    }));
}

void BlacklistView::OnShow() {
    info_ = Param<BlacklistViewStartupInfo>(0);
    // A new showing starts without a pending appeal, whatever the last one left in the flag.
    isAppealing_ = false;
    // An earlier showing may have expired and left Restart on the window; under a new ban a tap
    // must not trigger it.
    main_->OnClick().Clear();
    main_->m_CtrlShowCustomerService->SetSelectedIndex(PlatformUtil::Instance().IsShowCustomerService());
    main_->m_PlayerID->SetText(LongToBase32(info_.PlayerID));
    RefreshBanState();
    RefreshTime();
    Shown().Add(TimeEventController::Every(1, Bind<&BlacklistView::RefreshTime>(this)));
}

void BlacklistView::RefreshBanState() {
    const PlayerController& player = PlayerController::Instance();
    // The final verdict is tested first and so wins over an appeal that has been sent.
    main_->m_CtrlAppealState->SetSelectedIndex(player.IsCheatDetermined ? BanIsFinal
                                               : player.HasAppealBan()  ? AppealSent
                                                                        : AppealPossible);
}

void BlacklistView::RefreshTime() {
    // With EndTime 1000 and a game time of 940, 60 seconds are left; at 1000 the result is 0 and
    // the ban is over. For an endless ban the -1 makes this negative, as if expired, so isForEver
    // has to be tested before it.
    const int64_t left = info_.EndTime - TimeController::Instance().GetGameTime();
    const bool isForEver = info_.EndTime == -1;
    main_->m_CtrlState->SetSelectedIndex(!isForEver && left > 0);
    ui::TextField& content = *main_->m_ComContent->m_T;
    if (isForEver) return content.SetText(info_.Content);
    if (left > 0) {
        const std::string time = TimeFormulateHelper::TimeFormulate1(left);
        UiToolkitExtension::RefreshValue(main_->m_TxtTime, "Time", time);
        // Content is a pattern here and gets the time put in; an endless ban shows it unchanged.
        return content.SetText(Format(info_.Content, time));
    }
    const auto message =
        config::DataTableManager::Instance().ConfigData()->GetMessageByType(config::MessageType::BannedExpireTips);
    // If the table has no such message, the last text stays, but the tap below works all the same.
    if (message) content.SetText(LocalizedStr(message->Content));
    // This branch is reached again every second, so the handler is set and not added, which would
    // pile up restarts.
    main_->OnClick().Set(&Restart); // the way back to the login
}

void BlacklistView::OnAppealClick() {
    // After a final verdict the tap only explains itself, and no request goes out.
    if (PlayerController::Instance().IsCheatDetermined) return PreMessageBoxView::Show(config::MessageType::AppealTip2);
    if (!isAppealing_) Shown().Run(Appeal());
}

Task<> BlacklistView::Appeal() {
    // Makes OnAppealClick ignore further taps until the reply is there.
    isAppealing_ = true;
    const auto reply = co_await PlayerController::Instance().RequestAppeal();
    isAppealing_ = false; // a failed appeal can be repeated
    if (!reply) co_return;
    if (reply->Code != protocol::Code::Success) {
        EngineLog::Error(Format("请求申诉失败, Code: {0}", static_cast<int32_t>(reply->Code)));
        co_return;
    }
    PlayerController& player = PlayerController::Instance();
    // Both fields are written before the box opens, because its callback redraws the page from the
    // player's state.
    player.AppealBanTime = TimeController::Instance().GetGameTime();
    player.IsCheatDetermined = reply->IsCheatDetermined;
    PreMessageBoxView::Show(config::MessageType::AppealTip1, Bind<&BlacklistView::RefreshBanState>(this));
}

} // namespace client
