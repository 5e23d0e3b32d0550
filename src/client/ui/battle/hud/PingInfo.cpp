/*
 * Shows two rows of network delay, one for the connection and one for operations, with a button
 * that folds the details. Both refresh methods share ShowPingRow and differ only in the text
 * fields they fill.
 */
#include "client/ui/battle/hud/PingInfo.h"

#include "network/BattleConnManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_PingInfo)

namespace {

void ShowPingRow(TextField& average, TextField& detail, const network::PingInfo& ping) {
    // The texts are templates with named variables; FlushVars applies the values that were set.
    average.SetVar("ping", ping.AveragePing).FlushVars();
    detail.SetVar("min_ping", ping.MinPing).SetVar("max_ping", ping.MaxPing).FlushVars();
}

} // namespace

void UI_PingInfo::Init() {
    m_BtnFolder->OnClick().Set(Bind<&UI_PingInfo::OnBtnFolderClicked>(this));
}

void UI_PingInfo::OnBtnFolderClicked() {
    // The button's own page is the only record of the fold state, and the detail page is set to
    // match it.
    const int page = m_BtnFolder->m_CtrlState->SelectedIndex() == 1 ? 0 : 1;
    m_BtnFolder->m_CtrlState->SetSelectedIndex(page);
    m_CtrlShowDetail->SetSelectedIndex(page);
}

void UI_PingInfo::RefreshConnectPing(const network::PingInfo& ping) {
    ShowPingRow(*m_ping, *m_pingDetail, ping);
}

void UI_PingInfo::RefreshOperationPing(const network::PingInfo& ping) {
    ShowPingRow(*m_ping_1, *m_pingDetail_1, ping);
}

} // namespace platform::ui::BattleInside
