/*
 * Lists the active quest modules of the hunt in a page whose layout is named by the config of the
 * first module, and closes itself if there is no such module or the page doesn't load.
 */
#include "client/features/daily/activities/catching/CatchMonsterQuestMainWnd.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/daily/activities/quests/QuestRows.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/QuestActivityDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/CatchMonster.h"

#include <algorithm>

namespace client {

VIEW(CatchMonsterQuestMainWnd, UICMD::RefreshActivity)

void CatchMonsterQuestMainWnd::Show() {
    UIManager::Instance().Show<CatchMonsterQuestMainWnd>();
}

void CatchMonsterQuestMainWnd::OnShow() {
    Refresh();
}

void CatchMonsterQuestMainWnd::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshActivity) Refresh();
}

void CatchMonsterQuestMainWnd::Refresh() {
    const auto hunt = CatchMonsterActivityController::Instance().GetCurrentActivityData();
    std::vector<const ActivityModuleQuest*> modules;
    if (hunt)
        for (const Maybe<ActivityModuleQuest>& module : {hunt->DailyQuestModule, hunt->ProcessQuestModule})
            if (module && module->IsActive()) modules.push_back(module);
    if (modules.empty()) return CloseSelf();

    const auto loader = ContentPanel()->As<ui::CatchMonster::UI_CatchMonsterQuestMainWnd>()->m_LoaderWndUI;
    loader->SetUrl(UiFormatExtension::IconUrl(modules.front()->Define.QuestWndUI));
    const auto page = loader->Component();
    if (!page) return CloseSelf();
    loader->CopyRelationToContent();
    loader->HandleComponentScreenSize();

    // Ends what the previous filling left in filled_ before FillCategory gets the scope again;
    // otherwise it would pile up with every RefreshActivity.
    filled_.End();
    const auto fillCategory = [this](ui::Component& category, const ActivityModuleQuest* module) {
        QuestRows::FillCategory(category, *module, filled_);
    };
    FillChildren(
        *page,
        {{"ListQuestCategory", [&](ui::List& list) { FillList<ui::Component>(&list, modules, fillCategory); }},
         {"BtnClose",
          [&](ui::Component& button) { button.OnClick().Set(Bind<&CatchMonsterQuestMainWnd::CloseSelf>(this)); }},
         {"Topbar", [&](ui::General::UI_TopBarCom& bar) {
              // hunt can't be null here, because without it modules would have stayed empty and
              // Refresh would have returned.
              if (hunt->ExchangeModule) bar.RefreshView(hunt->ExchangeModule->FirstReward());
          }}});
}

} // namespace client
