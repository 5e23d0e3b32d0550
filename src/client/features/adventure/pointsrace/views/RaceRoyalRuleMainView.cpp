/*
 * Shows two tabs, one with the group types and one with the trophies for each place in the
 * player's own group. Both the parameter of Show and the tab buttons go through SwitchTo, which
 * turns unranked players away from the group tab, counts the view and fills the chosen tab from
 * the configuration and the controller. shownTab_ remembers the last tab, so that only a real
 * change is counted.
 */
#include "client/features/adventure/pointsrace/views/RaceRoyalRuleMainView.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"

#include <algorithm>
#include <ranges>

namespace client {

VIEW(RaceRoyalRuleMainView)

using UiToolkitExtension::RefreshValue;

void RaceRoyalRuleMainView::Show(int32_t tab) {
    UIManager::Instance().Show<RaceRoyalRuleMainView>(tab);
}

void RaceRoyalRuleMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_RaceRoyalRuleMain>();
    main_->m_CloseTab->OnClick().Set(Bind<&RaceRoyalRuleMainView::CloseSelf>(this));
    main_->m_BtnRule->OnClick().Set(Bind(this, [this] { SwitchTo(RuleIntroTab); }));
    main_->m_BtnGroup->OnClick().Set(Bind(this, [this] { SwitchTo(GroupTab); }));
}

void RaceRoyalRuleMainView::OnShow() {
    // No tab has the number -1, so the first SwitchTo of each showing counts as a change and is
    // tracked.
    shownTab_ = -1;
    SwitchTo(Param<int32_t>(0));
}

void RaceRoyalRuleMainView::SwitchTo(int32_t tab) {
    // The group tab needs a group with a ranking. Anyone else gets a tip and the rules instead,
    // also when Show asked for the group tab directly.
    if (tab == GroupTab && !PointsRaceController::Instance().IsInRank()) {
        MessageBoxView::ShowTips(config::MessageType::RaceRoyalMyGroupTips);
        tab = RuleIntroTab;
    }
    // The exchange stores the new tab and returns the old one. Tapping the open tab fills it again
    // without counting another view, and so does an unranked player's tap on the group button
    // while the rules are open.
    if (std::exchange(shownTab_, tab) != tab) {
        PointsRaceController& race = PointsRaceController::Instance();
        tab == GroupTab ? race.AddViewRacingTrophyMyGroupTimes() : race.AddViewRacingTrophyRuleTimes();
    }
    main_->m_CtrlTab->SetSelectedIndex(tab);
    if (tab == GroupTab)
        RefreshGroupTab();
    else
        RefreshRuleTab();
}

void RaceRoyalRuleMainView::RefreshRuleTab() {
    RefreshValue(main_->m_RuleTab->m_TxtInfo, "UTC", TimeController::Instance().DisplayZone());
    std::vector<const config::RacingTrophyGroupsDefine*> rows;
    for (const config::RacingTrophyGroupsDefine& row : battle::ConfigData().RacingTrophyGroups) rows.push_back(&row);
    // Highest threshold first; rows with equal thresholds keep their order from the configuration.
    std::ranges::stable_sort(rows, std::greater(), &config::RacingTrophyGroupsDefine::GroupNeedTrophy);
    // Each type is listed once, at the place of its highest threshold: rows of type A at 300, B at
    // 200 and A at 100 give A, B.
    std::vector<config::GroupType> types;
    for (const auto* row : rows)
        if (std::ranges::find(types, row->GroupType) == types.end()) types.push_back(row->GroupType);

    const auto list = main_->m_RuleTab->m_ListGroupTypes;
    FillList<ui::RaceRoyal::UI_ComGroup>(
        list, types, [](ui::RaceRoyal::UI_ComGroup& item, config::GroupType type) { item.Refresh(type); },
        {.url = ui::RaceRoyal::UI_ComGroup::URL});
    // A player whose type isn't in the table leaves the list where it is.
    const auto own = std::ranges::find(types, PointsRaceController::Instance().Model().CurGroupType());
    if (own != types.end()) list->ScrollToView(static_cast<int>(own - types.begin()));
}

void RaceRoyalRuleMainView::RefreshGroupTab() {
    const PointsRaceController& race = PointsRaceController::Instance();
    const config::GroupType type = race.Model().CurGroupType();
    const config::GroupClass groupClass = race.Model().CurGroupClass();
    const int32_t members = race.GetCurrentGroupMembersNum();
    const int32_t ownPlace = race.GetRankLvInCurrentGroup();
    const auto tab = main_->m_GroupTab;
    RefreshValue(tab->m_TxtTrophyNum, "num", race.RewardedTrophyNum());
    RefreshValue(tab->m_TxtCurGroupNum, "num", members);
    RefreshValue(tab->m_TxtInfo, "UTC", TimeController::Instance().DisplayZone());
    tab->m_LoaderRankIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(type));
    tab->m_TxtRankName->SetText(PointsRaceHelper::ClassText(groupClass));
    tab->m_TxtGroupName->SetText(PointsRaceHelper::TypeText(type));

    // Called once for each place from 1 to the number of members. The trophies depend on that
    // number as well as on the place, so the rows hold only for the group's present size.
    const auto fill = [=](ui::RaceRoyal::UI_ComRankItem2& row, int32_t place) {
        constexpr int32_t FirstWithoutMedal = 4;
        const int32_t trophies = PointsRaceController::GetGroupTrophyNum(type, groupClass, place, members);
        UiToolkitExtension::Set(row.m_TxtRankNum, place);
        // Places 1, 2 and 3 get pages 0, 1 and 2; from place 4 on, all share page 3.
        row.m_CtrlRank->SetSelectedIndex(std::min(place, FirstWithoutMedal) - 1);
        // A player without a place has ownPlace 0, which matches no row.
        row.m_CtrlPlayerType->SetSelectedIndex(place == ownPlace);
        // Only an amount below 0 takes page 1, so a place that wins nothing looks like a gain.
        row.m_CtrlSpanType->SetSelectedIndex(trophies < 0);
        RefreshValue(row.m_TxtTrophyNum0, "value", trophies);
        RefreshValue(row.m_TxtTrophyNum1, "value", trophies);
    };
    // The upper bound of iota is excluded, hence the + 1: 12 members give the places 1 to 12, and
    // 0 members an empty list.
    FillList<ui::RaceRoyal::UI_ComRankItem2>(tab->m_ListRankItems, std::views::iota(1, members + 1), fill,
                                             {.url = ui::RaceRoyal::UI_ComRankItem2::URL});
    // Without the lower limit, ownPlace 0 would ask for index -1.
    tab->m_ListRankItems->ScrollToView(std::max(0, ownPlace - 1));
}

} // namespace client
