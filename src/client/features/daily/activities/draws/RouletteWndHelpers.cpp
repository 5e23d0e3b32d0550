// Fill the windows of the draws with a running light: a festival's roulette, and the turntable.
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"
#include "client/features/daily/activities/draws/BtnDraw.h"
#include "client/features/daily/activities/draws/Roulette.h"
#include "client/features/daily/activities/views/ActivityModuleView.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/DrawInfoView.h"
#include "client/features/daily/activities/views/ModuleWnd.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/store/ShopData.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/RewardDrawType.h"
#include "config/records/JackpotDefine.h"
#include "config/records/RewardDrawDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/reddot/RPath.h"

namespace client {

using ui::ActivityView::UI_BtnDraw1;

namespace {

ChildRule SkipSwitch(bool isOn, Delegate<void(bool isOn)> onChanged) {
    return {"BtnSkipAnim", [=](ui::Button& button) {
                button.SetSelected(isOn);
                button.OnClick().Set([&button, onChanged] { onChanged(button.IsSelected()); });
            }};
}

} // namespace

class ScheduleDrawActivityHelper_Jackpot final : public ActivityWndHelperOf<ActivityModuleDraw> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;
    static bool Fits(const ActivityModuleDraw& draw) { return draw.Define.Type == config::RewardDrawType::Jackpot; }
    bool OnEscButtonClick() override { return !Roulette::IsMasked(Com()); }

private:
    void Fill() override {
        const auto fillButton = [&](ui::Button& button) {
            FillChildren(button, {{"ListConsumeGold", [&](ui::List& list) {
                                       ActivityRefreshHelper::FillCosts(list, Data().DrawCostStuffs);
                                   }}});
            button.OnClick().Set(Bind<&ScheduleDrawActivityHelper_Jackpot::OnClickBtnDraw>(this));
        };
        const auto fillGuarantee = [](int32_t jackpotID, std::string_view variable, int32_t count) {
            return [=](ui::TextField& text) {
                text.SetVisible(jackpotID != 0);
                UiToolkitExtension::RefreshValue(&text, variable, count);
            };
        };
        const int32_t schedule = Data().ScheduleID();
        ActivityScheduleController& schedules = ActivityScheduleController::Instance();
        FillModuleWnd(
            Com(),
            {.Module = Data(),
             .Desc = LocalizedStr(Data().Define.DescText),
             .Currencies = Data().DrawCostStuffs,
             .TrackID = Data().Define.RewardDrawCumulativeID},
            Filled(),
            {{"BtnDraw", fillButton},
             {"TxtGrandPrize2",
              fillGuarantee(Data().Define.LuckPointJackPotID_2, "count2", Data().MinGuaranteeCount2())},
             {"TxtGrandPrize", fillGuarantee(Data().Define.LuckPointJackPotID, "count1", Data().MinGuaranteeCount1())},
             SkipSwitch(schedules.IsSkipAnim(schedule),
                        [&schedules, schedule](bool isOn) { schedules.SetSkipAnim(schedule, isOn); })});
        roulette_.Fill(Com(), Data().JackpotPreviewStuffs);
    }

    void OnClickBtnDraw() {
        if (!Data().IsActive()) return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
        if (!Data().CanDraw())
            return MessageBoxView::ShowTips(config::MessageType::ExchangeActivityExchangeCostNotEnough);
        if (!Roulette::IsMasked(Com())) Draw().Detach();
    }

    // The prizes are also shown if the window closes before the reply.
    Task<> Draw() {
        const Ref<ScheduleDrawActivityHelper_Jackpot> self(this);
        const StuffData::Stuffs prizes = co_await Data().DrawJackpot();
        if (prizes.empty()) co_return;
        if (IsDisposed()) co_return RewardFlow::Show(prizes);
        const Roulette::Draw draw{prizes, prizes,
                                  ActivityScheduleController::Instance().IsSkipAnim(Data().ScheduleID())};
        Scope().Run(roulette_.Show(Com(), draw));
    }

    Roulette roulette_;
};
ACTIVITY_WND_HELPER(ScheduleDrawActivityHelper_Jackpot)

class TurntableLotteryActivityHelper final : public ActivityWndHelperOf<ActivityData_Draw> {
public:
    TurntableLotteryActivityHelper(ui::Component& com, ActivityData_Draw& activity)
        : ActivityWndHelperOf(com, activity) {
        Scope().Add(EventDispatcher::Listen(EventDef::OnFodderChanged, [this](Fodder*) { refresh_.Request(); }));
    }
    bool OnEscButtonClick() override { return !Roulette::IsMasked(Com()); }

private:
    void Fill() override;
    void ShowInfo();

    FrameBatch refresh_{[this] { Refresh(); }}; // a draw of ten changes ten holdings
    Roulette roulette_;
};
ACTIVITY_WND_HELPER(TurntableLotteryActivityHelper)

void TurntableLotteryActivityHelper::Fill() {
    LocalActivityController_Draw& controller = LocalActivityController_Draw::Instance();
    const Ref<ActivityData_Draw> activity(&Data());
    // The wheel shows the first item of each draw. If the window has closed, only the rewards are shown.
    const auto onDrawn = [window = WeakRef<TurntableLotteryActivityHelper>(this),
                          activity](const LocalActivityController_Draw::Draws& draws) {
        Roulette::Draw draw{.SkipsAnimation =
                                LocalActivityController_Draw::Instance().IsSkipAnim(activity->ActivityID)};
        for (const StuffData::Stuffs& items : draws) {
            if (!items.empty()) draw.Shown.push_back(items.front());
            draw.Rewards.insert(draw.Rewards.end(), items.begin(), items.end());
        }
        if (window && !window->IsDisposed())
            window->Scope().Run(window->roulette_.Show(window->Com(), std::move(draw)));
        else
            RewardFlow::Show(draw.Rewards);
    };

    StuffData::Stuffs currencies = activity->GetDrawCost(false);
    if (const auto shop = activity->Shop().ShopData())
        for (const Ref<Commodity>& commodity : shop->Commodities)
            if (const auto cost = commodity->CostStuff(0)) currencies.emplace_back(cost);
    const auto claim = [activity](int32_t needValue) {
        LocalActivityController_Draw::Instance().ReqTurntableLotteryCumulativeReward(*activity, needValue);
    };
    const auto fillRedeem = [&](ui::ActivityView::UI_BtnRedeem& button) {
        constexpr std::string_view Path = RPath::Activity_FestivalActivity_Turntable_Redeem;
        RedPointController::Instance().Active(Path, activity->Shop().AnyCanPurchaseNeedNotice());
        Filled().Add(BindRedDot(Path, button.m_CtrlRedPoint));
        button.OnClick().Set([activity] { ActivityModuleView::Show(activity->Shop()); });
    };
    FillChildren(
        Com(),
        {{"title", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, activity->Name()); }},
         {"TopBar", [&](ui::General::UI_TopBarCom& bar) { bar.RefreshView(currencies); }},
         {"BtnInfo",
          [&](ui::Element& button) { button.OnClick().Set(Bind<&TurntableLotteryActivityHelper::ShowInfo>(this)); }},
         {"Time", [&](ui::Component& time) { ActivityRefreshHelper::RefreshAsTime(time, *activity, Filled()); }},
         {"ComCumulative",
          [&](ui::Component& com) {
              ActivityRefreshHelper::RefreshComCumulative(com,
                                                          CumulativeTrack::Of(activity->CumulativeReward(), claim));
              RedPointController::Instance().Active(RPath::Activity_FestivalActivity_Turntable_Cumulative,
                                                    activity->CumulativeReward().CanAnyReward());
          }},
         {"BtnRedeem", fillRedeem},
         {"BtnClose",
          [&](ui::Element& button) { button.OnClick().Set([] { SendViewCmd(UICMD::CloseChallengeActivityView); }); }},
         {"TxtWithPoint", [&](ui::TextField& text) { UiToolkitExtension::Refresh(&text, controller.LuckPoint()); }},
         {"BtnSingleDraw", [&](UI_BtnDraw1& button) { button.RefreshAsSingleDraw(*activity, onDrawn); }},
         {"BtnMultiDraw", [&](UI_BtnDraw1& button) { button.RefreshAsMultiDraw(*activity, onDrawn); }},
         SkipSwitch(controller.IsSkipAnim(activity->ActivityID),
                    [activity](bool isOn) { LocalActivityController_Draw::Instance().SetSkipAnim(*activity, isOn); })});
    roulette_.Fill(Com(), activity->JackpotPreviewStuffs);
}

void TurntableLotteryActivityHelper::ShowInfo() {
    std::vector<DrawInfoView::Prize> prizes;
    const auto& chances = Data().JackpotDefine.DrawGoodsProbability;
    for (size_t i = 0; i < std::min(Data().JackpotPreviewStuffs.size(), chances.size()); i++)
        prizes.push_back({Data().JackpotPreviewStuffs[i], chances[static_cast<int64_t>(i)]});
    DrawInfoView::Show(Data(), std::move(prizes));
}

} // namespace client
