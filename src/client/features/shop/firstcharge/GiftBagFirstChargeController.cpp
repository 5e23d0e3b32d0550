/*
 * Keeps the state of the first-payment gift: whether the player has paid, which daily gifts and
 * charge grades are claimed, and which video rewards were taken. Init loads it from the server's
 * commercial data, CompleteFirstChargePurchase starts the count of days, and a claim marks the
 * state only when the server has accepted it. The data object also serves as the popup that is
 * handed to AutoEjectManager.
 */
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideResults.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/firstcharge/FirstChargeEvents.h"
#include "client/features/shop/firstcharge/views/GiftBagFirstChargeView.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/OrEmpty.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

class GiftBagFirstChargeModel final : public BaseModel {
public:
    Ref<GiftBagFirstChargeData> FirstChargeData = Make<GiftBagFirstChargeData>();
    // Puts a new object in place instead of clearing the old one, so a reference from
    // FirstChargeData() must be taken after a reset, as Init does.
    void Reset() override { FirstChargeData = Make<GiftBagFirstChargeData>(); }
};

MODEL(GiftBagFirstChargeModel)
CONTROLLER(GiftBagFirstChargeController)

NAMED_STEP_WITH(GiftBagFirstChargeController, Init, protocol::InitGameCommercialDataS2C) {
    GiftBagFirstChargeController::Instance().Init(data.Purchase.OrEmpty());
}
GUIDE_RESULT(OpenFirstChargeUI) {
    if (!GiftBagFirstChargeController::Instance().IsUnlock()) return;
    GAME_LOG_T("引导", "\t\t打开首充界面, isUnlocked: {0}", true);
    GiftBagFirstChargeView::Show();
}

// --- the player's state

StuffData::Stuffs GiftBagFirstChargeData::RewardOfDay(int32_t day) {
    const config::GiftBagFirstChargeDefine& row = GiftBagFirstChargeController::Define();
    // Days count from 0 here, and any value other than 0 and 1 gets the third list.
    switch (day) {
    case 0: return StuffFactory::GenerateList(row.GetGoodsType, row.GetGoodsID, row.GetGoodsNum);
    case 1: return StuffFactory::GenerateList(row.GetGoodsType1, row.GetGoodsID1, row.GetGoodsNum1);
    default: return StuffFactory::GenerateList(row.GetGoodsType2, row.GetGoodsID2, row.GetGoodsNum2);
    }
}

// The day of the payment is the first.
int32_t GiftBagFirstChargeData::GetCanRewardedDay() const {
    // The result is a number of days, not an index; 0 means that no payment is recorded.
    if (CanGetRewardTimestamp == 0) return 0;
    const auto dateOf = [](int64_t logicTime) { return TimeUtility::ToLocalDateTime(logicTime).ServerTime().Date(); };
    // Server dates are compared, not spans of 24 hours: a payment late on the 3rd gives 1 that day
    // and 2 from the start of the 4th. The clamp keeps 1 when the clock stands before the payment,
    // and Days when more time has passed.
    const auto passed =
        dateOf(TimeUtility::GetLogicGameTime()) - dateOf(TimeUtility::ToLogicTime(CanGetRewardTimestamp));
    return std::clamp(static_cast<int32_t>(passed.Days()) + 1, 1, Days);
}

bool GiftBagFirstChargeData::CanGetReward() const {
    // Only the days reached so far are searched. With claims {true, false, false}, one day reached
    // leaves nothing to claim and two leave one gift; with 0 days the range is empty.
    const auto reached = RewardStates.begin() + GetCanRewardedDay();
    return IsCharged && std::find(RewardStates.begin(), reached, false) != reached;
}

bool GiftBagFirstChargeData::IsAllRewarded() const {
    return std::ranges::count(RewardStates, true) == Days;
}

std::string GiftBagFirstChargeData::ToString() const {
    std::string text = Format("首充是否购买: {0}, 首充时间戳: {1}, 可领取天数：{2}\n奖励领取状态：", IsCharged,
                              TimeUtility::ToLocalDateTime(CanGetRewardTimestamp), GetCanRewardedDay());
    for (int32_t day = 0; day < Days; day++) text += Format("\n{0}: {1}", day, RewardStates[day]);
    return text;
}

bool GiftBagFirstChargeData::CheckValid(HallNavItem page) const {
    return (page == HallNavItem::Adventure || page == HallNavItem::Challenge) &&
           GiftBagFirstChargeController::Instance().IsUnlock();
}

void GiftBagFirstChargeData::Eject(ShowEnd end) {
    AutoEjectManager::Instance().RecordAutoEjectTime(AutoEjectName());
    GiftBagFirstChargeView::Show([end] { end(); });
}

// --- the controller

GiftBagFirstChargeController::GiftBagFirstChargeController()
    : model_(Make<GiftBagFirstChargeModel>()), requests_(std::make_unique<Requests>()) {}
GiftBagFirstChargeController::~GiftBagFirstChargeController() = default;

void GiftBagFirstChargeController::OnModuleInitialize() {
    // The reply handlers write to the model through this object, so requests from before must not
    // answer into the new session's data.
    requests_->Cancel();
    model_ = GetModel<GiftBagFirstChargeModel>();
}

void GiftBagFirstChargeController::OnModuleUninitialize() {
    requests_->Cancel();
}

const config::GiftBagFirstChargeDefine& GiftBagFirstChargeController::Define() {
    return config::OrEmpty(battle::ConfigData().GiftBagFirstCharge);
}

GiftBagFirstChargeData& GiftBagFirstChargeController::FirstChargeData() const {
    return *model_->FirstChargeData;
}

void GiftBagFirstChargeController::Init(const protocol::PurchaseData& record) {
    model_->Reset();
    GiftBagFirstChargeData& data = FirstChargeData();
    data.IsCharged = record.FirstStatus;
    data.CanGetRewardTimestamp = record.FirstTime;
    ReadClaims(record);
    for (const auto& [type, isRewarded] : record.VideoReward)
        if (isRewarded) data.VideoRewarded.insert(protocol::VideoRewardType{type});
    GAME_LOG_T(LogTag::FirstCharge, "首充初始化\n\t首充数据：{0}\n首充累充礼包领奖状态：", data.ToString());
    for (const auto& [index, isRewarded] : record.FirstAccRewardState)
        GAME_LOG_T(LogTag::FirstCharge, "\tgrade: {0}, state: {1}", index, isRewarded);
    if (data.IsCharged) AutoEjectManager::Instance().AddAutoEject(&data, true);
}

// Merges and does not reset: days missing from the record keep their state, and a claimed grade is
// never removed. Init therefore resets the model first, while RefreshClaims adds to what is known.
void GiftBagFirstChargeController::ReadClaims(const protocol::PurchaseData& record) {
    GiftBagFirstChargeData& data = FirstChargeData();
    // A day outside the array is ignored rather than written out of bounds.
    for (const auto& [day, isRewarded] : record.RewardState)
        if (day >= 0 && day < GiftBagFirstChargeData::Days) data.RewardStates[day] = isRewarded;
    for (const auto& [index, isRewarded] : record.FirstAccRewardState)
        if (isRewarded) data.AccRewarded.insert(index);
}

// A gift that is a commodity of its own is complete when that is bought; otherwise any payment will do.
void GiftBagFirstChargeController::CompleteFirstChargePurchase(int32_t commodityID) {
    GiftBagFirstChargeData& data = FirstChargeData();
    const int32_t needed = Define().ShopCommodityID;
    // Later payments return here, so the timestamp stays that of the first one and the days are
    // not counted anew.
    if (data.IsCharged || (needed != 0 && commodityID != needed)) return;
    data.IsCharged = true;
    data.CanGetRewardTimestamp = TimeUtility::GetGameTime();
    GAME_LOG_T(LogTag::FirstCharge, "完成首充, {0}", data.ToString());
    AutoEjectManager::Instance().RemoveAutoEjectTimeRecord(data.AutoEjectName());
    AutoEjectManager::Instance().AddAutoEject(&data, true);
}

bool GiftBagFirstChargeController::IsUnlock() const {
    const config::GiftBagFirstChargeDefine& row = Define();
    if (!UnlockManager::IsUnlocked(row.UnlockCondition, row.UnlockConditionOperation)) return false;
    // The gift stays open until both the daily gifts and all grades are claimed: with three days
    // taken and one of two grades left it is still unlocked.
    if (!FirstChargeData().IsAllRewarded()) return true;
    for (int32_t i = 0; i < row.CumulativeRechargeGrade.Count(); i++)
        if (!IsAccRewarded(i)) return true;
    return false;
}

bool GiftBagFirstChargeController::IsAccRewarded(int32_t index) const {
    return FirstChargeData().AccRewarded.contains(index);
}

bool GiftBagFirstChargeController::CanGetAccReward(int32_t index) const {
    // Reaching the grade exactly is enough: a grade of 100 is met by a total of 100. The index
    // must lie within the configured grades.
    return !IsAccRewarded(index) &&
           CharacterController::Instance().TotalChargeAmount() >= Define().CumulativeRechargeGrade.Get(index);
}

bool GiftBagFirstChargeController::CanGetReward() const {
    for (int32_t i = 0; i < Define().CumulativeRechargeGrade.Count(); i++)
        if (CanGetAccReward(i)) return true;
    return FirstChargeData().CanGetReward();
}

void GiftBagFirstChargeController::RecordAutoEjectTime() {
    AutoEjectManager::Instance().RecordAutoEjectTime(FirstChargeData().AutoEjectName());
}

// --- requests

void GiftBagFirstChargeController::ReqRewardFirstCharge(int32_t tab, Rewarded onRewarded, Action onRefused) {
    // Taken when asking, because the date may change before the reply. A claim sent on day 2 and
    // answered on day 3 marks two days, and the mismatch then makes the server's record be read
    // again.
    const int32_t days = FirstChargeData().GetCanRewardedDay();
    const auto onReply = [this, tab, days, onRewarded, onRefused](const auto& reply) {
        if (!reply) {
            // A duplicate request is not logged and leads to no new reading, but the caller still
            // hears onRefused.
            if (!reply.IsDuplicate) {
                GAME_ERROR("请求领取首充礼包失败, code: {0}, msg==NULL? {1}", reply.Code, reply.Get() == nullptr);
                RefreshClaims(); // an earlier claim may have counted although its reply was lost
            }
            if (onRefused) onRefused();
            return;
        }
        const StuffData::Stuffs items = StuffTranslator::ToGamePlay(reply->List);
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::FirstPayGift);
        GiftBagFirstChargeData& data = FirstChargeData();
        // Tab 0 claims all daily gifts reached so far; tab n from 1 up is grade n - 1, so tab 3
        // marks index 2.
        if (tab >= 1)
            data.AccRewarded.insert(tab - 1);
        else
            std::fill_n(data.RewardStates.begin(), days, true);
        if (days != data.GetCanRewardedDay()) RefreshClaims(); // only the server knows which day it was then
        if (onRewarded) onRewarded(items);
        SendCmd(UICMD::GetFirstGiftSuccess);
    };
    requests_->Ask<protocol::MessageID::RewardFirstCharge>({.TabIdx = tab}, onReply, {.timeoutSeconds = 0});
}

void GiftBagFirstChargeController::RefreshClaims() {
    const auto onReply = [this](const auto& reply) {
        if (!reply) return;
        // Only the claims are taken over. Calling Init would replace the data object and queue the
        // popup again.
        ReadClaims(reply->Purchase.OrEmpty());
        SendCmd(UICMD::RefreshShop); // the window follows it
    };
    requests_->Ask<protocol::MessageID::InitGameCommercialData>({}, onReply, {.useMask = false});
}

void GiftBagFirstChargeController::ReqVideoReward(protocol::VideoRewardType type, Rewarded onRewarded) {
    const auto onReply = [this, type, onRewarded](const auto& reply) {
        // Neither a duplicate nor a failure reaches onRewarded, and there is no other callback to
        // tell the caller.
        if (reply.IsDuplicate) return;
        if (!reply)
            return GAME_ERROR("请求视频奖励失败, code: {0}, msg == NULL? {1}, type: {2}", reply.Code,
                              reply.Get() == nullptr, type);
        FirstChargeData().VideoRewarded.insert(type);
        const StuffData::Stuffs items = StuffTranslator::ToGamePlay(reply->Rewards);
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Other);
        if (onRewarded) onRewarded(items);
    };
    requests_->Ask<protocol::MessageID::ReqVideoReward>({.Type = type}, onReply, {.timeoutSeconds = 0});
}

} // namespace client
