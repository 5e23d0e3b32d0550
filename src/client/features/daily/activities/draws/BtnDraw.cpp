/*
 * Turns a button into a single or a batch draw of a turntable. A refresh works out the price, the
 * page and the countdown, then sets a click handler that keeps those findings, so a click goes by
 * what was affordable or free at the last refresh and checks anew whether the activity still runs.
 * The request, the payment and the rewards are left to LocalActivityController_Draw, which calls
 * onDrawn on success. After a change to the player's items or free draws the button therefore
 * needs another refresh.
 */
#include "client/features/daily/activities/draws/BtnDraw.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/shop/purchase/views/QuickPurchaseView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/PersonalActivitiesDrawDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::ActivityView {

using namespace client;
using DrawKind = LocalActivityController_Draw::DrawKind;

COMPONENT(UI_BtnDraw1)

namespace {

enum StatePage { Paid, Free, TooFew };

bool IsOver(const ActivityData_Draw& activity) {
    if (!activity.IsActive()) MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    return !activity.IsActive();
}

} // namespace

Ref<StuffData> UI_BtnDraw1::RefreshCostStuff(const ActivityData_Draw& activity, bool isBatch) {
    const StuffData::Stuffs costs = activity.GetDrawCost(isBatch);
    ActivityRefreshHelper::FillCosts(*m_ListConsumeGold, costs);
    const auto missing = std::ranges::find_if(
        costs, [](const Ref<StuffData>& cost) { return !SettlementController::Instance().IsEnough(*cost); });
    return missing == costs.end() ? nullptr : *missing;
}

void UI_BtnDraw1::RefreshAsSingleDraw(ActivityData_Draw& activity, DrawCallback onDrawn) {
    // The handlers below outlive this call. Their Ref keeps the activity alive even if the
    // controller puts a new object in its place for the next round.
    const Ref<ActivityData_Draw> held(&activity);
    const bool isFree = activity.HasFreeTimes();
    const Ref<StuffData> missing = RefreshCostStuff(activity, false);
    UiToolkitExtension::RefreshValue(m_TxtDrawTimes, "num", 1);
    SelectPage(m_CtrlBtnState, isFree ? Free : Paid);
    SelectPage(m_CtrlShowCD, activity.CanFreeDraw() && !isFree);
    // Cancelled even when no new countdown follows, so that one from an earlier refresh can't
    // rewrite a button that has become free.
    countdown_.Cancel();
    if (activity.CanFreeDraw() && !isFree)
        countdown_ = Countdown::Run(
            m_TxtCD, activity.NextFreeTime(),
            {.variable = "CD", .onEnd = Bind(this, [this, held, onDrawn] { RefreshAsSingleDraw(*held, onDrawn); })});
    OnClick().Set([held, isFree, missing, onDrawn] {
        if (IsOver(*held)) return;
        // The price is checked on each refresh, free or not, so a lacking item must not stop a
        // free draw.
        if (missing && !isFree)
            return MessageBoxView::ShowTips(config::MessageType::ShopDrawTokenNotEnoughWarning, missing->Name());
        LocalActivityController_Draw::Instance().ReqTurntableLotteryDraw(
            *held, isFree ? DrawKind::Free : DrawKind::Single, 1, onDrawn);
    });
}

void UI_BtnDraw1::RefreshAsMultiDraw(ActivityData_Draw& activity, DrawCallback onDrawn) {
    const Ref<ActivityData_Draw> held(&activity);
    const bool isShort = RefreshCostStuff(activity, true) != nullptr;
    UiToolkitExtension::RefreshValue(m_TxtDrawTimes, "num", activity.DrawDefine.BatchDrawNum);
    SelectPage(m_CtrlBtnState, isShort ? TooFew : Paid);
    SelectPage(m_CtrlShowCD, 0);
    // The bought GoodsNum is taken as the number of draws: a commodity of 5 leads to 5 draws of
    // kind Single, at the single price without the batch discount.
    const auto drawWithBought = [held, onDrawn](int32_t commodityID, const StuffData::Stuffs&) {
        UIManager::Instance().Close<client::QuickPurchaseView>();
        if (const auto bought = battle::ConfigData().GetShopCommodityByID(commodityID))
            LocalActivityController_Draw::Instance().ReqTurntableLotteryDraw(*held, DrawKind::Single, bought->GoodsNum,
                                                                             onDrawn);
    };
    OnClick().Set([held, isShort, onDrawn, drawWithBought] {
        if (IsOver(*held)) return;
        // A batch takes its size from the config, so the 0 passed as times has no effect.
        if (!isShort)
            return LocalActivityController_Draw::Instance().ReqTurntableLotteryDraw(*held, DrawKind::Batch, 0, onDrawn);
        if (const auto shop = ShopController::Instance().GetShop(held->DrawDefine.ShopID))
            QuickPurchaseView::Show(*shop, drawWithBought);
    });
}

void UI_BtnDraw1::Dispose() {
    countdown_.Cancel();
    UI_BtnDraw1Base::Dispose();
}

} // namespace platform::ui::ActivityView
