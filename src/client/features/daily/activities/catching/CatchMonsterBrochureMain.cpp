/*
 * Draws the brochure one hunting ground at a time: tabs for the grounds, the kinds of the chosen
 * ground in blocks by quality, and one reward button. Refresh takes the regions from the current
 * hunt and fills the tabs, then FillMonsters joins the config tables with the controller's record
 * of caught monsters. regionIdx_ ties the parts together, as the tabs set it and both FillMonsters
 * and ClaimReward read it. It is a valid index only after Refresh has found at least one region.
 */
#include "client/features/daily/activities/catching/CatchMonsterBrochureMain.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/daily/activities/catching/MonsterBagWnd.h"
#include "client/features/daily/activities/catching/MonsterBrochureInfo.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/heroes/collection/CollectionEvents.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/QuestState.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CatchMonsterManualDefine.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/CatchMonster.h"

#include <algorithm>
#include <map>

namespace client {

using config::QuestState;
using UiToolkitExtension::Set;

VIEW(CatchMonsterBrochureMain, UICMD::BrochureUpdate, UICMD::RefreshActivity)

void CatchMonsterBrochureMain::Show() {
    // The window opens without waiting for the answer to this request. It first draws what the
    // controller already holds, and OnCmd redraws it when BrochureUpdate comes.
    CatchMonsterActivityController::Instance().RequestRefreshMonsterBrochureInfo();
    UIManager::Instance().Show<CatchMonsterBrochureMain>();
}

void CatchMonsterBrochureMain::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::CatchMonster::UI_CatchMonsterBrochureMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&CatchMonsterBrochureMain::CloseSelf>(this));
    main_->m_BtnBagEntry->OnClick().Set(&MonsterBagWnd::Show);
    main_->m_BtnReward->OnClick().Set(Bind<&CatchMonsterBrochureMain::ClaimReward>(this));
}

void CatchMonsterBrochureMain::OnShow() {
    // Only a new showing goes back to the first ground; a Refresh caused by a command keeps the
    // tab that the player chose.
    regionIdx_ = 0;
    Refresh();
}

void CatchMonsterBrochureMain::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::BrochureUpdate || cmd.Cmd == UICMD::RefreshActivity) Refresh();
}

void CatchMonsterBrochureMain::Refresh() {
    const auto hunt = CatchMonsterActivityController::Instance().GetCurrentActivityData();
    // Without activity data the regions of the last Refresh stay in use, so the window closes only
    // if there never were any or the hunt lists none.
    if (hunt) regions_ = hunt->CatchMonster->Regions();
    if (regions_.empty()) return CloseSelf();
    // Must follow the test for an empty list, because size() - 1 would wrap around at 0. If the
    // index was 3 and only two regions are left, it becomes 1.
    regionIdx_ = std::min(regionIdx_, regions_.size() - 1);
    const auto fillRegion = [this](ui::CatchMonster::UI_BtnRegion& tab, const auto* region, int index) {
        const bool hasReward = QuestController::Instance().GetQuestState(region->ManualQuestID) == QuestState::Complete;
        Set(tab.m_TxtRegionName, LocalizedStr(region->RegionText));
        tab.m_CtrlRedPoint->SetSelectedIndex(hasReward);
        tab.OnClick().Set(Bind(this, [this, index] {
            // std::exchange stores the new index and returns the old one. Going from tab 0 to tab
            // 2 returns 0, so the lists are refilled; a second tap on tab 2 returns 2 and does
            // nothing.
            if (std::exchange(regionIdx_, static_cast<size_t>(index)) != static_cast<size_t>(index)) FillMonsters();
        }));
    };
    FillList<ui::CatchMonster::UI_BtnRegion>(main_->m_ListRegions, regions_, fillRegion);
    main_->m_ListRegions->SetSelectedIndex(static_cast<int>(regionIdx_));
    FillMonsters();
}

void CatchMonsterBrochureMain::FillMonsters() {
    const config::CatchMonsterRegionDefine& region = *regions_[regionIdx_];
    // The map is ordered, so the blocks come in ascending order of quality, and a quality without
    // monsters in this region gets no block.
    std::map<config::Quality, std::vector<const config::CatchMonsterManualDefine*>> monsters;
    for (const config::CatchMonsterManualDefine& monster : battle::ConfigData().CatchMonsterManual)
        if (monster.CatchMonsterRegion == region.ID) monsters[monster.Quality].push_back(&monster);
    // The controller records item ids, while the page shows kinds, and several items may share one
    // kind: items 11 and 12 with CatchMonsterManualID 5 give caught[5] = {11, 12}. Ids that the
    // tables don't know are skipped.
    std::map<int32_t, std::vector<int32_t>> caught; // by kind
    for (const auto& [id, isNew] : CatchMonsterActivityController::Instance().MonsterID2NewDict)
        if (const auto item = battle::ConfigData().GetCatchMonsterItemByID(id))
            caught[item->CatchMonsterManualID].push_back(id);

    // Looking up caught[monster->ID] adds an empty list for a kind that was never caught, which
    // FillMonster takes as "not caught".
    const auto fillQuality = [&](ui::CatchMonster::UI_QualitySplitChunk& block, const auto& entry) {
        block.m_CtrlQuality->SetSelectedIndex(static_cast<int>(entry.first));
        FillList<ui::CatchMonster::UI_MonsterHandbookCom>(
            block.m_ListMonster, entry.second,
            [&](auto& cell, const auto* monster) { FillMonster(cell, *monster, caught[monster->ID]); },
            {.resize = true});
    };
    FillList<ui::CatchMonster::UI_QualitySplitChunk>(main_->m_ListCategory, monsters, fillQuality);
    main_->m_BtnReward->m_CtrlRewardState->SetSelectedIndex(
        QuestDisplay::PageOf(QuestController::Instance().GetQuestState(region.ManualQuestID)));
}

void CatchMonsterBrochureMain::FillMonster(ui::CatchMonster::UI_MonsterHandbookCom& cell,
                                           const config::CatchMonsterManualDefine& monster,
                                           const std::vector<int32_t>& caught) {
    const auto& hunts = CatchMonsterActivityController::Instance();
    // One new item is enough to mark the whole kind as new.
    const bool isNew = std::ranges::any_of(caught, [&](int32_t id) { return hunts.GetNewCollectState(id); });
    const auto role = battle::ConfigData().GetRoleByID(monster.RoleID);
    cell.m_CtrlGet->SetSelectedIndex(!caught.empty());
    cell.m_CtrlNew->SetSelectedIndex(isNew);
    cell.m_CtrlQuality->SetSelectedIndex(static_cast<int>(monster.Quality));
    cell.m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(monster.Icon));
    Set(cell.m_TxtName, role ? LocalizedStr(role->NameText) : std::string());
    // The handler keeps its own copy of the ids, since the map they come from is gone once
    // FillMonsters returns.
    cell.OnClick().Set(Bind(this, [this, id = monster.ID, caught] {
        if (caught.empty()) return MessageBoxView::ShowTips(config::MessageType::CatchMonsterManualIDNotOwn);
        CatchMonsterActivityController::Instance().RequestCleanMonsterBrochureNewState(caught);
        MonsterBrochureInfo::Show(id);
        // Rebuilds the cells and the reward button but not the tabs, whose red points change only
        // in Refresh.
        FillMonsters();
    }));
}

void CatchMonsterBrochureMain::ClaimReward() {
    const auto quest = QuestController::Instance().GetQuestData(regions_[regionIdx_]->ManualQuestID);
    if (!quest) return;
    GAME_LOG("任务{0}.状态:{1}", quest->ID, quest->State());
    // Only a quest still in progress gets the tip; one in any other state is handed to ClaimQuest.
    if (quest->State() == QuestState::Process)
        MessageBoxView::ShowTips(config::MessageType::ManualQuestIDNotCompleted);
    else
        ActivityRefreshHelper::ClaimQuest(*quest);
}

} // namespace client
