/*
 * Presents one story level with its cost and quests, and starts the fight. Show hands the level's
 * ID to UIManager, and OnShow turns it into level_ and fills the window. The fight button is wired
 * in OnBind but reads level_ when tapped, so it acts on the level shown last.
 */
#include "client/features/adventure/challenge/views/PlotLevelView.h"

#include "client/features/adventure/challenge/views/PlotRegionItems.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/LevelStart.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/quests/QuestController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(PlotLevelView)

void PlotLevelView::Show(int32_t levelID) {
    UIManager::Instance().Show<PlotLevelView>(levelID);
}

void PlotLevelView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ZonePlotLevel::UI_PlotLevelWnd>();
    main_->m_BtnFight->OnClick().Set(Bind(this, [this] { LevelStart::Fight(level_, Shown()); }));
}

void PlotLevelView::OnShow() {
    level_ = AdventureController::Instance().GetLevelData(Param<int32_t>(0));
    TopBar()->InitAsToken({level_->EnergyCostType()});
    TopBar()->RefreshView();
    main_->m_LoaderLevelIcon->SetUrl(level_->IconUrl());
    main_->m_TxtLevelName->SetText(level_->Name());
    std::vector<Ref<QuestData>> quests;
    // IDs without quest data are left out before the rows are numbered, so the numbers have no
    // gaps. If 8 is missing from 7, 8 and 9, quest 9 gets index 1 and is shown as number 2.
    for (const int32_t id : level_->LevelDefine().DPQuestID)
        if (QuestData* quest = QuestController::Instance().GetQuestData(id)) quests.emplace_back(quest);
    FillList<ui::ZonePlotLevel::UI_QuestItem>(
        main_->m_List, quests, [](ui::ZonePlotLevel::UI_QuestItem& row, const Ref<QuestData>& quest, int index) {
            row.Refresh(*quest, index);
        });
    LevelStart::RefreshCost(*level_, {main_->m_BtnFight}, main_->m_CtrlIsRepeatEnter, {main_->m_ComRepeatEnterTips});
}

} // namespace client
