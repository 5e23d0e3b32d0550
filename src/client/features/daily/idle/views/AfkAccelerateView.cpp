/*
 * Shows what one acceleration of idle production would yield and offers two ways to start it: a
 * free one with a waiting time, and one paid with tokens. RefreshView redraws the rewards and both
 * buttons; it runs when the window opens, when a privilege runs out and after granted rewards have
 * been shown. A click checks the limits again, and then both ways go through Acceleration, which
 * sends the request and shows what was granted. The end of the countdown refreshes the free button
 * alone.
 */
#include "client/features/daily/idle/views/AfkAccelerateView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/racing/views/ZoneItems.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/sdk/PlatformUtil.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/enums/Privilege.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEvents.h"
#include "ui/AfkSystem.h"

#include <cmath>

namespace client {

VIEW(AfkAccelerateView, UICMD::PrivilegeOutOfDate)

using config::GoodsType;
using config::MessageType;

namespace {

constexpr int32_t AdvertSlot = 2;

// What one acceleration yields. Which piece of equipment it will be isn't known, so one stands for all.
StuffData::Stuffs AccelerationRewards() {
    // The rate stretches the time, not the yield of a cycle. At a rate of 1.5, 7200 seconds count
    // as 10800, which is 18 cycles of 600 seconds.
    const double seconds = config::Global::Define()->AfkQuickenDuration * AfkController::Instance().GetTotalRate();
    StuffData::Stuffs rewards;
    bool hasEquip = false;
    for (const Ref<AfkProject>& project : AfkController::Instance().GetAfkProjects())
        for (const AfkProduct& product : project->Products) {
            const StuffData& one = *product.RewardStuff;
            // Rounded first, so that a whole number of cycles isn't cut by the last digit.
            const auto cycles = static_cast<int32_t>(std::nearbyint(seconds / product.CD * 1e6) / 1e6);
            // A cycle that isn't finished yields nothing: 17.9 cycles count as 17.
            const int32_t count = cycles * one.Num;
            if (count < 1) continue;
            const bool isEquip = one.Type == GoodsType::Equip;
            // Comes after the check of the count, so equipment that doesn't finish a cycle can't
            // take the single place. For other goods && stops before the exchange, and hasEquip
            // stays as it is.
            if (isEquip && std::exchange(hasEquip, true)) continue;
            // These get an entry for each piece: a count of 3 makes three entries of 1, where
            // other goods make one entry of 3.
            const bool isUnique = one.Type == GoodsType::Weapon || one.Type == GoodsType::Retinue;
            for (int32_t i = 0; i < (isUnique ? count : 1); i++)
                rewards.push_back(StuffFactory::Generate(one.Type, one.ID, isEquip || isUnique ? 1 : count));
        }
    return GeneralStuffShow::GeneralSortList(ItemUtility::OverlayStuffDataList(rewards));
}

} // namespace

void AfkAccelerateView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AfkSystem::UI_AfkAccelerateWnd>();
    main_->m_BtnAdAccelerate->OnClick().Set(Bind<&AfkAccelerateView::OnFreeClicked>(this));
    main_->m_BtnTokenAccelerate->OnClick().Set(Bind<&AfkAccelerateView::OnTokenClicked>(this));
}

void AfkAccelerateView::OnShow() {
    RefreshView();
    Shown().Add(EventDispatcher::Listen(EventDef::CustomOfTheClock, [this] {
        GAME_LOG_T(LogTag::AFK, "跨天自动关闭加速弹窗");
        CloseSelf();
    }));
    TopBar()->InitAsStuff({AfkController::Instance().AccelerateCostToken()});
    TopBar()->RefreshView();
}

void AfkAccelerateView::OnHide() {
    // Lets go of the countdown, whose end would call RefreshFreeButton for a window that is no
    // longer on show.
    cooldown_ = {};
    AfkController::Instance().SaveAdAccelerateTimestamp();
}

void AfkAccelerateView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::PrivilegeOutOfDate) RefreshView();
}

void AfkAccelerateView::RefreshView() {
    // The duration is configured in seconds and shown in minutes, so 7200 appears as 120.
    UiToolkitExtension::RefreshValue(main_->m_TxtInfo, "Duration", config::Global::Define()->AfkQuickenDuration / 60);
    ShowPrivilegeLine(main_->m_CtrlShowPrivilegeAddRate, main_->m_TxtPrivilegeAddRate,
                      config::Privilege::AFKRewardIncrease);
    RefreshRewardList();
    RefreshFreeButton();
    RefreshTokenButton();
}

void AfkAccelerateView::RefreshRewardList() {
    constexpr int WithoutNumber = 2;
    const auto fill = [](ui::General::UI_GeneralRewardCom& cell, const Ref<StuffData>& reward) {
        GeneralStuffShow::RefreshAsReward(&cell, reward.Get());
        // The list has one piece of equipment however many the acceleration yields, so a number
        // would mislead.
        if (reward->Type == GoodsType::Equip) cell.m_CtrlShowNum->TrySetSelectedIndex(WithoutNumber);
    };
    FillList<ui::General::UI_GeneralRewardCom>(main_->m_ListReward, AccelerationRewards(), fill,
                                               {.url = GeneralStuffShow::GetRewardComponentURL()});
}

void AfkAccelerateView::RefreshFreeButton() {
    ui::AfkSystem::UI_BtnAdAccelerate& button = *main_->m_BtnAdAccelerate;
    // Cleared first, because a new countdown starts below only if there is time left to wait;
    // otherwise the old one would stay.
    cooldown_ = {};
    int32_t cd = 0;
    const bool isReady = AfkController::Instance().CanFreeAdAccelerate(cd);
    // Gray stands for used up: not ready, and no waiting time that would change it. During the
    // waiting time the button shows the countdown instead.
    button.m_CtrlGray->SetSelectedIndex(!isReady && cd == 0);
    button.m_CtrlShowCD->SetSelectedIndex(cd > 0);
    button.m_CtrlShowRed->SetSelectedIndex(AfkController::Instance().ShowAdAccelerateNotice());
    // The countdown needs a point in time, so the remaining seconds are added to the game time. At
    // its end this method runs again and asks anew whether the button is ready.
    if (cd > 0)
        cooldown_ = Countdown::Run(button.m_TxtCD, TimeController::Instance().GetGameTime() + cd,
                                   {.format = &TimeFormulateHelper::TimeFormulate,
                                    .onEnd = Bind<&AfkAccelerateView::RefreshFreeButton>(this)});
}

void AfkAccelerateView::RefreshTokenButton() {
    const AfkController& idle = AfkController::Instance();
    ui::AfkSystem::UI_BtnTokenAccelerate& button = *main_->m_BtnTokenAccelerate;
    const Ref<StuffData> cost = idle.AccelerateCostToken();
    button.m_LoaderFodder->SetUrl(cost->Icon(IconType::MediumIcon));
    button.m_CtrlGray->SetSelectedIndex(idle.LeftTokenTimes() < 1);
    // The number left can fall below 0; it is shown as 0 then, and the button is gray in both
    // cases.
    UiToolkitExtension::RefreshValue(button.m_TxtLeftTimes, "Times", std::max(0, idle.LeftTokenTimes()));
    UiToolkitExtension::RefreshValue(button.m_txtCostCount, "num", cost->DisplayNum());
    // Index 0 is the state for enough, hence the negation.
    button.m_CtrlIsEnough->SetSelectedIndex(!SettlementController::Instance().IsEnough(*cost));
}

void AfkAccelerateView::OnFreeClicked() {
    int32_t cd = 0;
    // The state is asked again, as it may have changed since the last refresh. The waiting time
    // picks the tip: above 0 the player has to wait, otherwise the free ones are used up.
    if (!AfkController::Instance().CanFreeAdAccelerate(cd))
        return MessageBoxView::ShowTips(cd > 0 ? MessageType::FreeAccelerateInCD : MessageType::FreeAccelerateUseUp);
    const Action accelerate = Acceleration(true);
    // True once the first, free acceleration has been used. From then on the action is handed to
    // the advert as its callback; before that it runs at once.
    if (AfkController::Instance().IsGuideFree())
        PlatformUtil::Instance().ShowRewardedVideo(accelerate, AdvertSlot);
    else
        accelerate();
}

void AfkAccelerateView::OnTokenClicked() {
    const Ref<StuffData> cost = AfkController::Instance().AccelerateCostToken();
    // The limit is checked before the cost, so a player who lacks both is told about the limit and
    // not sent to get tokens in vain.
    if (AfkController::Instance().LeftTokenTimes() < 1)
        return MessageBoxView::ShowTips(MessageType::TokenAccelerateUseUp, cost->Name());
    if (!SettlementController::Instance().IsEnough(*cost))
        return MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, cost->Name());
    // Acceleration only builds the action; the second pair of brackets runs it.
    Acceleration(false)();
}

// Works without the window, which a new day may close during the advert.
Action AfkAccelerateView::Acceleration(bool isFree) {
    using Type = AfkController::AccelerateType;
    // The refresh is the only part that touches the window, so it alone is wrapped by the guard;
    // the rewards are shown without it.
    const auto show = [refresh = Shown().Guard([this] { RefreshView(); })](const StuffData::Stuffs& granted) {
        RewardFlow::Show(granted, refresh);
    };
    // Copies isFree and show and doesn't use the view itself, so the action can be kept and run
    // later.
    return [=] { AfkController::Instance().ReqAfkAccelerate(isFree ? Type::Ads : Type::ByToken, show); };
}

} // namespace client
