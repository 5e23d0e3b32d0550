// Fills the window of an activity that collects items: exchanges for single finds, and one for the whole collection.
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/ExchangeRow.h"
#include "client/features/daily/activities/views/GeneralActivityMain.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/ActivityModule.h"
#include "config/enums/ActivityUIType.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

class FodderCollectionActivityHelper final : public ActivityWndHelperOf<ScheduleActivityBase> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;
    static bool Fits(const ScheduleActivityBase& activity) {
        return activity.ScheduleData->ScheduleDefine.UIType == config::ActivityUIType::FodderCollection;
    }

private:
    using ExchangeData = ActivityModuleExchange::ExchangeData;

    void Fill() override {
        const ScheduleActivityData& schedule = *Data().ScheduleData;
        const auto setText = [](const auto& text) {
            return [&text](ui::TextField& field) { UiToolkitExtension::Set(&field, LocalizedStr(text)); };
        };
        FillChildren(Com(), {{"title", setText(schedule.ScheduleDefine.NameText)},
                             {"desc", setText(schedule.ScheduleDefine.DecText)},
                             {"BtnFriendGiftsAndDemands", Opens(config::ActivityModule::FriendGiftsAndDemands)},
                             {"BtnQuest", Opens(config::ActivityModule::Quest)},
                             {"DotFriendGiftsAndDemands", DotOf(config::ActivityModule::FriendGiftsAndDemands)},
                             {"DotQuest", DotOf(config::ActivityModule::Quest)}});
        if (const auto module = schedule.GetActivityModule<ActivityModuleExchange>()) FillExchanges(*module);
    }

    // The button of a part that the activity doesn't have is hidden.
    std::function<void(ui::Component&)> Opens(config::ActivityModule type) {
        return [module = Ref<ActivityModuleBase>(Data().ScheduleData->GetActivityModuleByType(type))](
                   ui::Component& button) {
            button.SetVisible(module != nullptr);
            button.OnClick().Set([module] { GeneralActivityMain::Show(*module); });
        };
    }

    std::function<void(ui::Element&)> DotOf(config::ActivityModule type) {
        return [module = Ref<ActivityModuleBase>(Data().ScheduleData->GetActivityModuleByType(type))](
                   ui::Element& dot) { dot.SetVisible(module && module->GetRedDotState()); };
    }

    void FillExchanges(ActivityModuleExchange& module) {
        const Maybe<const ExchangeData> composite = module.CompositeExchange();
        std::vector<ExchangeData> single;
        for (const ExchangeData& exchange : module.ExchangeDatas())
            if (&exchange != composite) single.push_back(exchange);
        const auto fillTrack = [&](ui::Component& com) {
            const auto track =
                composite ? module.CumulativeRewards.find(composite->ExchangeID()) : module.CumulativeRewards.end();
            com.SetVisible(track != module.CumulativeRewards.end());
            if (!com.IsVisible()) return;
            const auto refresh = [] { LocalActivityController::Instance().OnUpdatedActivity(); };
            ActivityRefreshHelper::RefreshComCumulative(com, CumulativeTrack::Of(*track->second, refresh));
        };
        const auto fillComposite = [&](ui::Component& button) {
            button.SetVisible(composite != nullptr);
            if (composite) button.OnClick().Set([row = module.RowOf(*composite, false)] { row.Open(); });
        };
        const auto showComposite = [&](ui::Component& row) {
            row.SetVisible(composite != nullptr);
            if (composite) module.RowOf(*composite, false).Fill(row);
        };
        FillChildren(
            Com(),
            {{"ListExchangeItem",
              [&](ui::List& list) {
                  FillList<ui::Component>(&list, single, [&](ui::Component& row, const auto& exchange) {
                      module.RowOf(exchange, false).Fill(row);
                  });
              }},
             {"TxtCumulativeCount",
              [&](ui::TextField& text) { UiToolkitExtension::Set(&text, composite ? composite->ExchangeTimes : 0); }},
             {"ComCumulative", fillTrack},
             {"ComComposite", showComposite},
             {"BtnComposite", fillComposite}});
    }
};
ACTIVITY_WND_HELPER(FodderCollectionActivityHelper)

} // namespace client
