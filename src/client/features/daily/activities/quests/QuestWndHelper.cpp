// Fills the window of a festival's quests.
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/ModuleWnd.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/ActivityUIType.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/QuestActivityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Button.h"

namespace client {

namespace {

// The quests pay what the activity's draw and exchanges cost.
StuffData::Stuffs CurrenciesOf(const ScheduleActivityData& activity) {
    StuffData::Stuffs currencies;
    // This kind of activity gets an empty list, whatever its modules cost.
    if (activity.ScheduleDefine.UIType == config::ActivityUIType::FodderCollection) return currencies;
    const auto add = [&](const StuffData::Stuffs& costs) {
        currencies.insert(currencies.end(), costs.begin(), costs.end());
    };
    // Either module may be absent from the activity and then adds nothing. The draw's costs come
    // first, then those of the exchanges in their order.
    if (const auto draw = activity.GetActivityModule<ActivityModuleDraw>()) add(draw->DrawCostStuffs);
    if (const auto exchanges = activity.GetActivityModule<ActivityModuleExchange>())
        for (const auto& exchange : exchanges->ExchangeDatas()) add(exchange.CostStuffs);
    return currencies;
}

// Fills one row. `all` holds the current quests of every shown column, and a claim from any row
// passes on the whole list.
void FillQuest(ui::Component& row, const Ref<QuestData>& quest, const std::vector<Ref<QuestData>>& all, bool isActive) {
    const bool isComplete = quest->State() == config::QuestState::Complete;
    const auto fillButton = [&](ui::Component& button) {
        TrySelectPage(button, "CtrlRewardState", isComplete);
        // The button has two uses: it claims if the quest was complete when the row was filled,
        // else it jumps to where the quest can be done. If there is no jump either, a tap does
        // nothing. The captures are copies, since the click comes after this function has
        // returned.
        button.OnClick().Set([quest, all, isComplete] {
            if (isComplete)
                ActivityRefreshHelper::ClaimQuests(all);
            else if (quest->CanJump())
                UiJumper::Jump(*quest->FirstUIJumpWnd());
        });
    };
    FillChildren(
        row, {{"TxtDesc", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, quest->GetDesc(true)); }},
              {"ComProgressBar", [&](ui::ProgressBar& bar) { QuestDisplay::ShowProgress(bar, *quest); }},
              {"BtnReward", fillButton},
              {"ListReward", [&](ui::List& list) { ActivityRefreshHelper::FillRewards(list, quest->GetRewards()); }}});
    // Page 1 if the button has something to do. A quest in progress without a jump gives 0, a
    // complete one gives 1 even without a jump.
    TrySelectPage(row, "CtrlBtnState", isComplete || quest->CanJump());
    TrySelectPage(row, "CtrlRewardState", quest->State() == config::QuestState::Rewarded);
    TrySelectPage(row, "CtrlExpired", !isActive);
}

} // namespace

// Connects the module with the common module window: it supplies the description, the currencies
// and the track, and fills the quest list itself.
class ScheduleQuestActivityHelper final : public ActivityWndHelperOf<ActivityModuleQuest> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    void Fill() override {
        // Taken once, so that the rows and the claims they start work on the same list in the same
        // order.
        const std::vector<Ref<QuestData>> quests = Data().FirstQuests();
        // Asks the whole activity, not this module, whether it still runs; the rows show
        // themselves as expired if not.
        const bool isActive = Data().Parent.IsActive();
        // Captures copies of the list and the flag, so it stays valid even if a row is filled
        // after Fill has returned.
        const auto fillQuest = [quests, isActive](ui::Component& row, const Ref<QuestData>& quest) {
            FillQuest(row, quest, quests, isActive);
        };
        FillModuleWnd(
            Com(),
            {.Module = Data(),
             .Desc = LocalizedStr(Data().Define.DescText),
             .Currencies = CurrenciesOf(Data().Parent),
             .TrackID = Data().Define.QuestCumulativeID},
            Filled(),
            {{"QuestList", [&](ui::List& list) { FillVirtualList<ui::Component>(&list, quests, fillQuest); }}});
    }
};
ACTIVITY_WND_HELPER(ScheduleQuestActivityHelper)

} // namespace client
