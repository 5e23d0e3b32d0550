/*
 * Sets up the header and keeps its coin bar in step with the player's balance. Init subscribes to
 * the events and shows or hides the portrait; InitBar hands the items to the row m_TopBarCom and
 * then settles the coin bar, which stands outside that row. The flag showVorlaCoin_ and the
 * balance together decide whether the coin bar shows, and the events check this again. Each result
 * also goes to the row, which has to leave room for the coin bar.
 */
#include "client/features/items/topbar/views/TopBar.h"

#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/views/ResetPreviewBox.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/TopBarEvents.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/sdk/PlatformUtil.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Completion.h"

namespace client {
class SystemSettingView;
}

namespace platform::ui::General {

COMPONENT(UI_TopBar)

namespace {

void OnBtnPlayerIconCall() {
    client::PlayerInfoView::ShowPlayerInfoView(client::PlayerController::Instance().PlayerID);
}

void OnBtnSettingCall() {
    framework::UIManager::Instance().Show<client::SystemSettingView>();
    client::PlatformUtil::Instance().StartUnreadMessageCountPolling();
}

void OnBtnResetCall() {
    client::TalentSetData* talents = client::PublicTalentController::Instance().TalentSetData();
    // The null check has to come first, since the second operand dereferences the pointer. With no
    // data or no node to reset, the player gets a tip in place of the preview.
    if (!talents || client::PublicTalentController::GetResetAllNodeIDs(*talents).empty())
        return client::MessageBoxView::ShowTips(config::MessageType::PublicTalentResetError);
    client::ResetPreviewBox::Show(*talents, 0);
}

} // namespace

void UI_TopBar::Init(bool showPortrait) {
    using namespace framework;
    SetIconVisible(showPortrait);
    // Init can run again without an UnInit in between. Ending the earlier subscriptions keeps one
    // event from being handled twice.
    events_.End();
    events_.Add(EventDispatcher::Listen(EventDef::RefreshTopBar, Bind<&UI_TopBar::TryRefreshTopBar>(this)));
    events_.Add(EventDispatcher::Listen(EventDef::TryShowVorlaCoinTopBar,
                                        Bind<&UI_TopBar::TrySetVorlaCoinBarVisibility>(this)));
    // Spending can bring the balance to zero, which has to hide the bar. The lambda drops the
    // item, as the balance is read afresh.
    events_.Add(
        EventDispatcher::Listen(EventDef::CostStuff, [this](client::StuffData*) { TrySetVorlaCoinBarVisibility(); }));
    events_.Add(client::RedPointController::Instance().Subscribe(
        RPath::BtnSetting, [this](IRedPoint*) { ShowSettingDot(RPath::BtnSetting); }));
}

void UI_TopBar::UnInit() {
    m_CtrlShowPlayerIcon->SetSelectedIndex(0);
    events_.End();
}

void UI_TopBar::Dispose() {
    // The handlers hold this, so they have to end before the component goes, even if UnInit was
    // not called.
    events_.End();
    Component::Dispose();
}

void UI_TopBar::InitBar(Ref<client::StuffData> stuff, bool showVorlaCoin) {
    // A null item is dropped by the row, which then has no entries and hides itself.
    InitBar(client::StuffData::Stuffs{std::move(stuff)}, showVorlaCoin);
}

void UI_TopBar::InitBar(client::StuffData::Stuffs stuffs, bool showVorlaCoin) {
    m_TopBarCom->RefreshView(std::move(stuffs));
    ShowSettingDot(framework::RPath::BtnSetting);
    InitVorlaCoinBar(showVorlaCoin);
}

void UI_TopBar::InitBar(const std::vector<config::Token>& tokens, bool showVorlaCoin) {
    // InitAsToken only stores the entries; the bars appear with the RefreshView after it.
    m_TopBarCom->InitAsToken(tokens);
    m_TopBarCom->RefreshView();
    InitVorlaCoinBar(showVorlaCoin);
}

void UI_TopBar::InitVorlaCoinBar(bool showVorlaCoin) {
    // The flag is stored first because TryRefreshTopBar reads it. The bar also needs its helper
    // before its first RefreshView, so the refresh comes last.
    showVorlaCoin_ = showVorlaCoin;
    if (showVorlaCoin) m_VorlaCoinBar->Init(base::Make<client::TokenBarHelper>(config::Token::VorlaCoin));
    TryRefreshTopBar();
}

void UI_TopBar::TryRefreshTopBar() {
    if (showVorlaCoin_) m_VorlaCoinBar->RefreshView();
    TrySetVorlaCoinBarVisibility();
}

void UI_TopBar::TrySetVorlaCoinBarVisibility() {
    // With the flag set, a balance of 5 selects page 1 and a balance of 0 selects page 0. Without
    // the flag the page is 0 whatever the balance.
    const bool isShown = showVorlaCoin_ && client::TokenController::Instance().GetToken(config::Token::VorlaCoin) > 0;
    m_CtrlShowVorlaCoin->SetSelectedIndex(isShown);
    // The row keeps a slot free at its end for this bar, and null gives that width back to the
    // other bars.
    m_TopBarCom->SetLastBar(isShown ? m_VorlaCoinBar.Get() : nullptr);
}

void UI_TopBar::SetIconVisible(bool isVisible) {
    m_CtrlShowPlayerIcon->SetSelectedIndex(isVisible);
    RefreshIcon();
    m_ComPlayerIcon->OnClick().Set(isVisible ? EventHandler(&OnBtnPlayerIconCall) : nullptr);
}

void UI_TopBar::RefreshIcon() {
    const client::CharacterController& character = client::CharacterController::Instance();
    m_ComPlayerIcon->m_PlayerIcon->SetUrl(client::ItemUtility::GetPlayerPortraitIconURL(character.HeadID()));
    m_ComPlayerIcon->m_LoaderAvatarFrame->SetUrl(
        client::ItemUtility::GetPlayerAvatarFrameIconURL(character.AvatarFrameID()));
}

void UI_TopBar::SetSettingVisible(bool isVisible) {
    m_CtrlShowSetting->SetSelectedIndex(isVisible);
    // SetResetVisible writes the same controller, so the later of the two calls decides the
    // position page.
    m_CtrlPosition->SetSelectedIndex(isVisible);
    m_BtnSetting->OnClick().Set(isVisible ? EventHandler(&OnBtnSettingCall) : nullptr);
    if (isVisible) ShowSettingDot(framework::RPath::BtnSetting_BtnAnnouncer);
}

void UI_TopBar::SetResetVisible(bool isVisible) {
    m_CtrlShowReset->SetSelectedIndex(isVisible);
    m_CtrlPosition->SetSelectedIndex(isVisible);
    m_BtnReset->OnClick().Set(isVisible ? EventHandler(&OnBtnResetCall) : nullptr);
}

void UI_TopBar::ShowSettingDot(std::string_view path) {
    m_BtnSetting->m_CtrlNew->SetSelectedIndex(client::RedPointController::Instance().IsActive(path));
}

} // namespace platform::ui::General
