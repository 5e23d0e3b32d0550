/*
 * Fills a concert's daily quests, reward quests and exchanges, with one helper class for each kind
 * of page. CreateHelperByBeatModule picks the class from the module. A Fill first empties the
 * pulse, then gathers its data and hands FillChildren a list of rules, each tied to a child's
 * name. The rules for quest rows and link buttons put their red dots into the pulse, which belongs
 * to the common base and beats on between fills.
 */
#include "client/features/daily/activities/concert/BeatPages.h"

#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/features/daily/activities/concert/BeatActivityModuleView.h"
#include "client/features/daily/activities/concert/BeatActivityTransitionController.h"
#include "client/features/daily/activities/quests/QuestRows.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ExchangeRow.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"

#include <algorithm>

namespace client {

namespace {

// `Module` is the class of the page's module.
template <class Module>
class BeatPage : public ActivityWndHelperOf<Module> {
public:
    // The pulse subscribes here, before the first Fill, and beats without effect until parts are
    // added.
    BeatPage(ui::Component& page, Module& module)
        : ActivityWndHelperOf<Module>(page, module), pulse_(module.ScheduleID()) {}

protected:
    // Looks the concert up at each call instead of keeping it. It must exist for the module's
    // schedule id, as the result is not checked.
    BeatActivityData& Concert() const {
        return *BeatActivityController::Instance().GetBeatActivityByScheduleID(this->Data().ScheduleID());
    }
    // The rule holds its own copy of the list, so it may outlive the argument.
    ChildRule Currencies(const StuffData::Stuffs& stuffs) const {
        return {"Topbar", [stuffs](ui::General::UI_TopBarCom& bar) { bar.RefreshView(stuffs); }};
    }
    // What the quests are done for.
    ChildRule Prize() const {
        // A concert without exchanges gives the bar an empty list.
        return Currencies(Concert().ExchangeModule ? Concert().ExchangeModule->FirstReward() : StuffData::Stuffs());
    }
    ChildRule TimeLeft() {
        return {"Time", [this](ui::Component& time) {
                    ActivityRefreshHelper::RefreshAsTime(time, this->Data(), this->Filled());
                }};
    }
    // The button to another page.
    ChildRule Link(BeatModuleType target, int look, bool hasRedDot) {
        // The rule is returned before it runs, so it copies the arguments. The click handler
        // inside takes just the target and the schedule id and does not depend on this helper.
        return {"ComLobby", [=, this](ui::Component& button) {
                    TrySelectPage(button, "CtrlType", look);
                    TrySelectPage(button, "CtrlRedPoint", hasRedDot);
                    button.OnClick().Set([target, schedule = this->Data().ScheduleID()] {
                        BeatActivityModuleView::Show(schedule, target);
                    });
                    Pulse(button);
                }};
    }
    void Pulse(const ui::Component& owner) { pulse_.Add(owner.GetChild<ui::Component>("ComRedPoint").Get()); }
    void ClearPulse() { pulse_.Clear(); }

private:
    // The subscription lasts until the helper is destroyed; without parts, beats that come in
    // between play nothing.
    void OnDispose() override { pulse_.Clear(); }

    BeatPulse pulse_;
};

// Pages of the controller "CtrlType" on the link button.
enum LinkLook { ToExchange = 1, ToRewardQuests = 2 };

// Today's quests, and those for playing.
class BeatActivityDailyQuestHelper final : public BeatPage<ActivityModuleQuest> {
public:
    using BeatPage::BeatPage;

private:
    void Fill() override {
        // BeatPulse doesn't look for duplicates, so without this a second Fill would add the same
        // red dots again.
        ClearPulse();
        // The page's own quests come first. A concert without quests for playing shows this one
        // category.
        std::vector<const ActivityModuleQuest*> modules{&Data()};
        if (const auto forPlaying = Concert().QuestModule) modules.push_back(forPlaying);
        const auto fillCategory = [this](ui::Component& category, const ActivityModuleQuest* module) {
            QuestRows::FillCategory(category, *module, Filled(), [this](ui::Component& row) { Pulse(row); });
        };
        // The list rule refers to local variables, so it has to run before Fill returns.
        FillChildren(
            Com(),
            {Prize(), {"ListQuest", [&](ui::List& list) { FillList<ui::Component>(&list, modules, fillCategory); }}});
    }
};

class BeatActivityRewardQuestHelper final : public BeatPage<ActivityModuleQuest> {
public:
    using BeatPage::BeatPage;

private:
    void Fill() override {
        ClearPulse();
        const auto fillQuests = [this](ui::List& list) {
            QuestRows::Fill(list, Data(), false, [this](ui::Component& row) { Pulse(row); });
        };
        // The link carries the red dot of the exchanges, so they are noticed from this page too.
        FillChildren(Com(), {Prize(),
                             TimeLeft(),
                             {"ListQuest", fillQuests},
                             Link(BeatModuleType::Exchange, ToExchange, Concert().GetExchangeModuleRedPointState())});
    }
};

// What is used up comes last.
class BeatActivityExchangeHelper final : public BeatPage<ActivityModuleExchange> {
public:
    using BeatPage::BeatPage;

private:
    void Fill() override {
        ClearPulse();
        StuffData::Stuffs costs;
        // Sorting pointers leaves the order in the module as it is.
        std::vector<const ActivityModuleExchange::ExchangeData*> exchanges;
        for (const auto& exchange : Data().ExchangeDatas()) {
            exchanges.push_back(&exchange);
            // Costs are not merged here: an item that two exchanges cost is entered twice.
            costs.insert(costs.end(), exchange.CostStuffs.begin(), exchange.CostStuffs.end());
        }
        // Stable, so both groups keep their order: with A and C used up, A B C D becomes B D A C.
        std::ranges::stable_partition(exchanges, [](const auto* exchange) { return exchange->EnoughExchangeTimes(); });
        const auto fillRow = [this](ui::Component& row, const ActivityModuleExchange::ExchangeData* exchange) {
            Data().RowOf(*exchange, true).Fill(row);
        };
        FillChildren(
            Com(),
            {Currencies(costs),
             TimeLeft(),
             {"ListExchange", [&](ui::List& list) { FillList<ui::Component>(&list, exchanges, fillRow); }},
             Link(BeatModuleType::RewardQuest, ToRewardQuests, BeatActivityData::HasRedDot(Concert().QuestModule1))});
    }
};

} // namespace

Ref<ActivityWndHelperBase> CreateHelperByBeatModule(ui::Component& page, ActivityModuleBase& module) {
    // The exchanges are recognised by their class alone. Any other module must be one of quests,
    // or the cast to a reference below throws.
    if (auto* exchanges = dynamic_cast<ActivityModuleExchange*>(&module))
        return Make<BeatActivityExchangeHelper>(page, *exchanges);
    auto& quests = dynamic_cast<ActivityModuleQuest&>(module);
    const auto concert = BeatActivityController::Instance().GetBeatActivityByScheduleID(module.ScheduleID());
    // Both quest pages have the same class, so the address decides. The caller must therefore pass
    // the module that the concert holds now; a replaced one would be taken for the reward quests.
    if (concert->DailyQuestModule.Get() == &module) return Make<BeatActivityDailyQuestHelper>(page, quests);
    return Make<BeatActivityRewardQuestHelper>(page, quests);
}

} // namespace client
