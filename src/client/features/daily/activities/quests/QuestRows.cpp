/*
 * Fills quest rows from a module's unlocked columns, by child name, so that differently laid out
 * rows can share the code. FillCategory adds the heading with its countdown and passes the list on
 * to Fill, which fills a row for each column and then calls the caller's hook. A tap on a complete
 * quest hands all the current quests to the claim, not just its own.
 */
#include "client/features/daily/activities/quests/QuestRows.h"

#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Button.h"

namespace client {

namespace {

void FillRow(ui::Component& row, const Ref<QuestData>& quest, const std::vector<Ref<QuestData>>& all) {
    const bool hasBar = row.GetChild("ComProgress") != nullptr;
    FillChildren(
        row, {{"TxtTitle", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, quest->GetDesc(!hasBar)); }},
              {"TxtProgress",
               [&](ui::TextField& text) {
                   UiToolkitExtension::RefreshValues(
                       &text, {{"cur", QuestDisplay::ProgressOf(*quest)}, {"max", QuestDisplay::TargetOf(*quest)}});
               }},
              {"ComProgress", [&](ui::ProgressBar& bar) { QuestDisplay::ShowProgress(bar, *quest); }},
              {"LoaderIcon", [&](ui::Loader& icon) { icon.SetUrl(quest->QuestIcon()); }},
              {"ListReward", [&](ui::List& list) { ActivityRefreshHelper::FillRewards(list, quest->GetRewards()); }}});
    TrySelectPage(row, "CtrlState", QuestDisplay::PageOf(quest->State()));
    // The handler runs long after this function has returned, so it holds copies of the quest
    // reference and the list. The state is read at the tap, not when the row was filled.
    row.OnClick().Set([quest, all](ui::EventContext& context) {
        if (quest->State() == config::QuestState::Complete && !GeneralStuffShow::HasShownReward(context))
            ActivityRefreshHelper::ClaimQuests(all);
    });
}

} // namespace

void QuestRows::Fill(ui::List& list, const ActivityModuleQuest& module, bool resize, const OnRow& onRow) {
    const auto fillRow = [&](ui::Component& row, const ActivityQuestCol& column) {
        // The dereference holds because GetQuestColList leaves out columns without a first quest.
        FillRow(row, Ref<QuestData>(column.GetFirstQuest()), module.FirstQuests());
        if (onRow) onRow(row);
    };
    FillList<ui::Component>(&list, module.GetQuestColList(), fillRow, {.resize = resize});
}

void QuestRows::FillCategory(ui::Component& category, const ActivityModuleQuest& module, OwnerScope& filled,
                             const OnRow& onRow) {
    const config::RefreshType refresh = module.NextClosestRefreshType();
    const bool refreshes = refresh != config::RefreshType::None;
    // True if the quests refresh before the module ends. A refresh in 5 hours with 3 hours left
    // gives false, so the time shows the end; an EndTimestamp of 0 skips the comparison and the
    // refresh is shown.
    const bool refreshesFirst =
        refreshes &&
        (module.EndTimestamp() == 0 || TimeUtility::GetNextRefreshTimeDiffByRefreshType(refresh) < module.EndTime());
    const auto showTime = [&](ui::Component& time) {
        if (refreshesFirst)
            ActivityRefreshHelper::RefreshAsTime(time, refresh, module, filled);
        else
            ActivityRefreshHelper::RefreshAsTime(time, module, filled);
    };
    // Depends on whether the quests refresh at all, not on which time is shown: the page stays 0
    // even when the end comes first.
    TrySelectPage(category, "CtrlType", refreshes ? 0 : 1);
    FillChildren(category,
                 {{"Time", showTime}, {"ListQuest", [&](ui::List& list) { Fill(list, module, true, onRow); }}});
}

} // namespace client
