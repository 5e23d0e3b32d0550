/*
 * Fills the tab labels and day cards of the first payment's gift. Neither keeps any state: a day
 * card reads the claims from the controller on each Refresh, so it has to be refreshed again after
 * a claim or a payment.
 */
#include "client/features/shop/firstcharge/views/FirstChargeItems.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "platform/ui/Completion.h"

namespace platform::ui::GiftBagFirstCharge {

using namespace client;

COMPONENT(UI_CatalogueLabel)
COMPONENT(UI_DailyReward)

void UI_CatalogueLabel::Refresh(int32_t idx, bool showRedNotice) {
    SelectPage(m_CtrlLabel, idx);
    SelectPage(m_CtrlRedPoint, showRedNotice);
    // Clears the selection, so the view must mark the selected tab after this call.
    SelectPage(m_CtrlSelect, false);
}

void UI_DailyReward::Refresh(int32_t day, size_t showNum) {
    enum State { TooEarly, Claimable, Claimed };
    SelectPage(m_CtrlDay, day);
    StuffData::Stuffs rewards = GiftBagFirstChargeData::RewardOfDay(day);
    // The min lets resize only shorten the list; a larger size would append null entries.
    rewards.resize(std::min(rewards.size(), showNum));
    GeneralStuffShow::FillRewards(m_ListStuff, rewards);
    const GiftBagFirstChargeData& data = GiftBagFirstChargeController::Instance().FirstChargeData();
    const int32_t reached = data.GetCanRewardedDay();
    GAME_LOG_T(LogTag::FirstCharge, "刷新首充每日奖励{0}, 可领取天数：{1}", day + 1, reached);
    // Claimed is tested first. With two days reached, an unclaimed day 1 is claimable (2 > 1) and
    // day 2 is too early.
    SelectPage(m_CtrlGet, data.RewardStates[day] ? Claimed : reached > day ? Claimable : TooEarly);
}

} // namespace platform::ui::GiftBagFirstCharge
