/*
 * Fills the settings list from a table in which each button has a test for being shown and a click
 * action. RefreshBtn rebuilds the list on show, on the view's command, when the red dot of the
 * announcements changes and when the hidden fights are revealed, so the tests are asked anew each
 * time. Around the list, the view shows the version and the player's id, copies the id to the
 * clipboard and asks before the archive is cleared.
 */
#include "client/features/hall/settings/views/SystemSettingView.h"

#include "base/EngineLog.h"
#include "client/app/Restart.h"
#include "client/features/adventure/map/views/MultiFightViews.h"
#include "client/features/hall/announcements/views/AnnouncerView.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/GameFunctionController.h"
#include "client/services/HotPatchManager.h"
#include "client/services/LocalizationHelper.h"
#include "client/services/ServiceEvents.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/playback/PlaybackView.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/system/Device.h"
#include "platform/time/Time.h"
#include "platform/ui/Package.h"
#include "ui/SettingsView.h"

namespace client {

// These views are only named as template arguments of Open, so a declaration is enough.
class GameSettingView;
class LanguageSwitchWnd;
class SecretKeyView;

VIEW(SystemSettingView, UICMD::OnGameFunctionStateChange)

namespace {

constexpr int SecretClickCount = 7;
// The longest pause between two taps of one series.
constexpr double ClickInterval = 0.2; // seconds

// A button of the list, by the name of its item in the package.
struct SettingButton {
    std::string_view name;
    // Asked at each rebuild; false leaves the button out of the list altogether.
    bool (*isShown)();
    // A plain function pointer, so an action can capture nothing and gets the view as its
    // argument.
    void (*onClick)(SystemSettingView& view);
};

bool Always() {
    return true;
}
bool Never() {
    return false;
}
bool HasMultiFight() {
    return ARPGBasicConfig::Instance().EnableMultiFight;
}
bool HasUserCenter() {
    return PlatformUtil::Instance().IsShowUserCenter();
}
bool HasSecretKey() {
    return PlayerController::Instance().ServerEnv != protocol::EnvType::EnvReview &&
           !GameFunctionController::Instance().IsFunctionDisable(DisableType::SecretOrder);
}

// Gives a view that only has to be shown the signature that onClick needs.
template <class View>
void Open(SystemSettingView&) {
    UIManager::Instance().Show<View>();
}

void OpenMultiFight(SystemSettingView& view, MultiFightViewType type) {
    view.CloseSelf();
    MultiFightView::Show(type);
}

using View = SystemSettingView;
// The buttons appear in the order of these rows. Each name must be an item of the SettingsView
// package, or the row is passed over. BtnLogout shows just where BtnAccountCenter doesn't, as both
// depend on HasUserCenter. BtnSwitchServer is left out only when there is exactly one server.
constexpr SettingButton Buttons[] = {
    {"BtnAccountCenter", &HasUserCenter, [](View&) { PlatformUtil::Instance().ShowUserCenter(); }},
    {"BtnCheckPrivacy", [] { return PlatformUtil::Instance().IsShowPrivacyEntry(); },
     [](View&) { PlatformUtil::ManualShowPrivacy(); }},
    {"BtnGameSetting", &Always, &Open<GameSettingView>},
    {"BtnGameWiki", &Never, [](View&) { EngineLog::Error("BtnGameWiki 还未实现"); }},
    {"BtnSecretKey", &HasSecretKey, &Open<SecretKeyView>},
    {"BtnAnnounce", &Always, [](View&) { AnnouncerView::Show(false); }},
    {"BtnCustomerService", [] { return PlatformUtil::Instance().IsShowCustomerService(); },
     [](View&) { PlatformUtil::Instance().OpenServiceChat(); }},
    {"BtnPlayback", &Never,
     [](View& view) {
         view.CloseSelf();
         PlaybackView::Show();
     }},
    {"BtnLanguageSwitch", &LocalizationHelper::IsShowEntry, &Open<LanguageSwitchWnd>},
    {"BtnPVE", &HasMultiFight, [](View& view) { OpenMultiFight(view, MultiFightViewType::PVE); }},
    {"BtnPVP", &HasMultiFight, [](View& view) { OpenMultiFight(view, MultiFightViewType::PVP); }},
    {"BtnLogout", [] { return !HasUserCenter(); }, [](View&) { PlatformUtil::Instance().Logout(); }},
    {"BtnClearArchive", &Always, [](View& view) { view.ClearArchive(); }},
    {"BtnSwitchServer", [] { return PlayerController::Instance().AllLogicServerList().size() != 1; },
     [](View&) { Restart(); }},
};

} // namespace

void SystemSettingView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SettingsView::UI_SystemSettingWnd>();
    main_->m_ButtonClose->OnClick().Set(Bind<&SystemSettingView::CloseSelf>(this));
    main_->m_CopyBtn->OnClick().Set(Bind(this, [this] {
        MessageBoxView::ShowTips(config::MessageType::PlayerIDInClipboard);
        Device::SetClipboard(main_->m_PlayerID->Text());
    }));
    main_->m_TxtVersion->OnClick().Set(Bind<&SystemSettingView::OnTxtVersionClick>(this));
    main_->m_btnGM->SetVisible(false);
    main_->m_btnCopyGameData->SetVisible(false);
}

void SystemSettingView::OnShow() {
    // This view sends the player's logout request on the SDK's success event, not on the click of
    // BtnLogout, which only starts the platform's logout.
    Shown().Add(
        EventDispatcher::Listen(SDKEventDef::SDKLogoutSuccess, [] { PlayerController::Instance().ReqLogout(); }));
    // The dot is drawn while the list is built, so a change of its state needs a rebuild.
    Shown().Add(RedPointController::Instance().Subscribe(RPath::BtnSetting_BtnAnnouncer,
                                                         Bind(this, [this](IRedPoint*) { RefreshBtn(); })));
    main_->m_CtrlShow->SetSelectedIndex(0);
    main_->m_TxtVersion->SetText(BuildInfoUtility::GetBuildInfo().Version() +
                                 (HotPatchManager::Instance().IsInternal() ? "(internal)" : ""));
    main_->m_PlayerID->SetText(std::to_string(PlayerController::Instance().PlayerID));
    RefreshBtn();
}

// A change in the state of a game function can alter the answer of HasSecretKey, so the list is
// built again.
void SystemSettingView::OnCmd(const ViewCmd&) {
    RefreshBtn();
}

void SystemSettingView::RefreshBtn() {
    // The loop below appends, so without this each refresh would add the buttons a second time.
    main_->m_ListButton->RemoveChildrenToPool();
    for (const SettingButton& button : Buttons) {
        if (!button.isShown()) continue;
        const auto item = main_->m_ListButton->AddItemFromPool(ui::Package::ItemUrl("SettingsView", button.name));
        if (!item) continue;
        // Items from the pool may have been used before, so the handler is set on each rebuild.
        item->OnClick().Set(Bind(this, [this, click = button.onClick] { click(*this); }));
        // The cast picks out the announcement button by its type and gives null for other items.
        // Its page is 1 while the red dot is active, else 0.
        if (auto* announcements = dynamic_cast<ui::SettingsView::UI_BtnAnnounce*>(item.Get()))
            announcements->m_CtrlNew->SetSelectedIndex(
                RedPointController::Instance().IsActive(RPath::BtnSetting_BtnAnnouncer));
    }
}

// The button table needs a plain function, so the wait for the player's answer is moved into a
// task.
void SystemSettingView::ClearArchive() {
    Shown().Run(AskToClearArchive());
}

Task<> SystemSettingView::AskToClearArchive() {
    const MsgBoxChoice choice = co_await MessageBoxView::ShowASyncForChoice(config::MessageType::ClearArchiveAlert);
    // Any answer but Yes leaves the data as it is.
    if (choice == MsgBoxChoice::Yes) ClearPlayerData();
}

// Seven taps, each at most 0.2 seconds after the one before, switch on EnableMultiFight, which
// brings BtnPVE and BtnPVP into the list. Taps at 1.0, 1.1 and 1.5 seconds count 1, 2 and 1 again,
// because the gap of 0.4 clears the count before the tap is added.
void SystemSettingView::OnTxtVersionClick() {
    bool& isEnabled = ARPGBasicConfig::Instance().EnableMultiFight;
    // The flag belongs to the shared config and not to this view, so once it is on, reopening the
    // view doesn't require the taps again.
    if (isEnabled) return;
    const double now = Time::RealSinceStart();
    if (now - clickTime_ > ClickInterval) clickCount_ = 0;
    clickTime_ = now;
    if (++clickCount_ < SecretClickCount) return;
    isEnabled = true;
    RefreshBtn();
}

} // namespace client
