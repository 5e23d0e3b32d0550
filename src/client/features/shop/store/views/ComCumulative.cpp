/*
 * Fills the strip of cumulative rewards from an activity. The strip's Refresh sets the header and
 * countdown, fills a row per reward, repeats the last reward beside the list and then scrolls, so
 * the rows must exist before the scroll position is chosen. Rows and the last reward share the
 * same reward Refresh, which also decides what a tap does. States are read at refresh time, so the
 * strip shows a change only after another Refresh.
 */
#include "client/features/shop/store/views/ComCumulative.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/CumulativeShopingDaysDefine.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Completion.h"
#include "platform/ui/ScrollPane.h"

#include <algorithm>

namespace platform::ui::ShopView {

using namespace client;
using Activity = ActivityModuleCumulativeShoppingDays;
using Reward = config::CumulativeShopingDaysDefine;

COMPONENT(UI_ComCumulative)
COMPONENT(UI_ComCumulativeReward)

void UI_ComCumulativeReward::Refresh(const Activity& activity, const Reward& reward) {
    // The stuff may come back null. The preview is then left alone, but the state and the day are
    // still shown.
    const Ref<StuffData> stuff =
        StuffFactory::Generate(reward.RewardGoodsType, reward.RewardGoodsID, reward.RewardGoodsNum);
    const Activity::RewardState state = activity.StateOf(reward);
    SelectPage(m_CtrlState, state);
    SelectPage(m_CtrlIsChoiceGiftPack, StuffDataUtility::IsChoiceGiftPack(stuff));
    UiToolkitExtension::Set(m_TxtCumulativeDay, reward.DayTimes);
    if (stuff) {
        SelectPage(m_ComRewardPreview->m_CtrlQuality, stuff->RarityColor());
        m_ComRewardPreview->m_LoaderIcon->SetUrl(stuff->Icon(IconType::MediumIcon));
        UiToolkitExtension::Set(m_ComRewardPreview->m_TxtNum, stuff->Num);
    }
    // Keeps copies of the ID, days and state, since the tap comes long after the references passed
    // in. The state is the one drawn, so what a tap does matches what the player sees.
    OnClick().Set([state, stuff, id = reward.ID, days = reward.DayTimes] {
        if (state == Activity::RewardState::Claimable)
            PackageShopController::Instance().RequestReward(id, days);
        else if (const auto helper = GeneralStuffShow::GenerateRewardComHelper(stuff))
            helper->ClickCallback();
    });
}

// Each step has a bar that fills from the step before to its own.
void UI_ComCumulative::Refresh(const Activity& activity) {
    const std::vector<const Reward*> rewards = activity.Defines();
    UiToolkitExtension::Set(m_TxtCumulativeDay, activity.ShoppingDays);
    SelectPage(m_CtrlTodayCumulativeState, activity.IsTodayCounted());
    constexpr int64_t Year = 365 * framework::TimeUtility::DaySeconds;
    const int64_t end = activity.EndTimestamp();
    // An end of 0, or one a year or more away, counts as no end and hides the time.
    const bool hasEnd = end != 0 && end < framework::TimeUtility::GetGameTime() + Year;
    m_ComTime->SetVisible(hasEnd);
    countdown_ = hasEnd ? Countdown::Run(m_ComTime->m_TxtTime, end, {.variable = "time"}) : base::Subscription();
    const auto fill = [&](UI_ComCumulativeItem& row, const Reward* reward, int index) {
        // With steps at 3 and 7 days and 5 days reached, the first bar shows 3 of 3 and the second
        // 2 of 4. This relies on the rewards being sorted by DayTimes: a later step with fewer
        // days would give std::clamp an upper bound below 0, which it doesn't allow.
        const int32_t before = index == 0 ? 0 : rewards[static_cast<size_t>(index) - 1]->DayTimes;
        // Two steps on the same day would give a range of 0, so the bar gets at least 1.
        row.m_ComBar->SetMax(std::max(1, reward->DayTimes - before));
        row.m_ComBar->SetValue(std::clamp(activity.ShoppingDays - before, 0, reward->DayTimes - before));
        row.m_ComItem->Refresh(activity, *reward);
    };
    const auto list = m_ComCumulativeList->m_ListItems;
    FillList<UI_ComCumulativeItem>(list, rewards, fill);
    // The rest reads the last reward, which an empty list doesn't have.
    if (rewards.empty()) return;

    m_ComLastReward->Refresh(activity, *rewards.back());
    SelectPage(m_ComLastReward->m_CtrlLast, 1);
    // Has to follow Refresh, which writes only the day number into this same text. Here it becomes
    // progress, such as 5/7.
    m_ComLastReward->m_TxtCumulativeDay->SetText(
        base::Format("{0}/{1}", activity.ShoppingDays, rewards.back()->DayTimes));
    // To the first that can be claimed, or else to the last that was.
    const auto isIn = [&](Activity::RewardState state) {
        return [&activity, state](const Reward* reward) { return activity.StateOf(*reward) == state; };
    };
    auto target = std::ranges::find_if(rewards, isIn(Activity::RewardState::Claimable));
    if (target == rewards.end()) {
        // Counting gives the position only because claimed rewards come before the others: two
        // claimed lead to index 1. With none claimed the result would be -1, so it is held at 0.
        const int64_t claimed = std::ranges::count_if(rewards, isIn(Activity::RewardState::Claimed));
        target = rewards.begin() + std::max<int64_t>(0, claimed - 1);
    }
    list->ScrollToView(static_cast<int>(target - rewards.begin()), false, true);

    // The last reward stands beside the list until the list itself shows it.
    const auto followEnd = [this, list] { SelectPage(m_CtrlState, list->ScrollPane()->IsRightMost()); };
    list->OnScroll().Set(followEnd);
    // Called once by hand, so the page is right before the player scrolls.
    followEnd();
}

} // namespace platform::ui::ShopView
