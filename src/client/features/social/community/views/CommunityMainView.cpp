/*
 * Shows the community entries as tabs, with the chosen one's rewards and button below the same
 * window. Refresh copies the list from CommunityController and builds the tabs, and RefreshByEntry
 * fills in the details of one of them. A configuration push repeats this while the window is open,
 * or closes it when no entry is left.
 */
#include "client/features/social/community/views/CommunityMainView.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/social/community/CommunityEvents.h"
#include "client/ui/common/FillList.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::SettingsView {

COMPONENT(UI_BtnTab)
COMPONENT(UI_BtnCommunity)

void UI_BtnTab::Refresh(const client::CommunityEntry& entry) {
    // The controller's pages have to stand in the order of CommunityType, as the enum's value is
    // used as the index.
    m_CtrlType->SetSelectedIndex(static_cast<int>(entry.Type));
}

void UI_BtnCommunity::Refresh(const client::CommunityEntry& entry) {
    m_CtrlType->SetSelectedIndex(static_cast<int>(entry.Type));
    // The handler holds its own copy of the entry, so it doesn't depend on the view's list, which
    // Refresh replaces.
    OnClick().Set([entry] { entry.Open(); });
}

} // namespace platform::ui::SettingsView

namespace client {

VIEW(CommunityMainView, UICMD::OnUpdateCommunitySetting)

void CommunityMainView::Show() {
    UIManager::Instance().Show<CommunityMainView>();
}

void CommunityMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SettingsView::UI_CommunityWnd>();
}

void CommunityMainView::OnShow() {
    Refresh();
}

void CommunityMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::OnUpdateCommunitySetting) return;
    if (CommunityController::Instance().IsShow())
        Refresh();
    else
        CloseSelf();
}

void CommunityMainView::Refresh() {
    // The tabs remember only an index into entries_, so the list and the tabs must be replaced
    // together.
    entries_ = CommunityController::Instance().GetEntryList();
    using ui::SettingsView::UI_BtnTab;
    FillList<UI_BtnTab>(main_->m_ListCommunity, entries_,
                        [this](UI_BtnTab& tab, const CommunityEntry& entry, int index) {
                            tab.Refresh(entry);
                            tab.OnClick().Set([this, index] { RefreshByEntry(index); });
                        });
    // After an update the first tab is chosen again, because the earlier index may now belong to
    // another entry or to none.
    if (!entries_.empty()) RefreshByEntry(0);
}

// The index must be valid for entries_; it isn't checked here.
void CommunityMainView::RefreshByEntry(int index) {
    main_->m_ListCommunity->SetSelectedIndex(index);
    const CommunityEntry& entry = entries_[static_cast<size_t>(index)];
    main_->m_CtrlType->SetSelectedIndex(static_cast<int>(entry.Type));
    main_->m_BtnCommunity->As<ui::SettingsView::UI_BtnCommunity>()->Refresh(entry);
    GeneralStuffShow::FillRewards(main_->m_ListReward, entry.Rewards);
    // The animation is started after FillRewards has set up the cells, and again at every change
    // of tab.
    for (const auto& cell : main_->m_ListReward->Children())
        cell->As<ui::General::UI_GeneralRewardCom>()->m_show->Play();
}

} // namespace client
