/*
 * Keeps the state of the turntable activities and carries out their draws. UpdateActivity creates
 * or renews the entry of an activity, and InitByTurntableLotteryData then fills in the player's
 * progress, so the entries must exist before that data arrives. Draws and claims go to the server
 * first; the reply handlers then change the local items, the draw count and the luck points, and a
 * failed request leaves them as they were. The model also archives two maps by activity id: when a
 * popup was shown, and until when the animation is skipped.
 */
#include "client/features/daily/activities/draws/LocalActivityController_Draw.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/OrEmpty.h"
#include "config/enums/ActivityType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/JackpotDefine.h"
#include "config/records/PersonalActivitiesDrawDefine.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Package.h"
#include "protocol/Request.h"

#include <algorithm>
#include <cmath>

namespace client {

using config::ItemChangeReason;
using protocol::MessageID;

MODEL(LocalActivityModel_Draw)
CONTROLLER(LocalActivityController_Draw)
LOCAL_ACTIVITY_CONTROLLER(TurntableLottery, LocalActivityController_Draw)

NAMED_STEP_WITH(LocalActivityController_Draw, InitByTurntableLotteryData, protocol::InitGameActivityDataS2C) {
    LocalActivityController_Draw::Instance().InitByTurntableLotteryData(data.TurntableLottery.OrEmpty());
}

namespace {

constexpr std::string_view ArchiveTable = "DrawActivity";

} // namespace

// --- one turntable

ActivityData_Draw::ActivityData_Draw(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data)
    : Activity(define, data),
      DrawDefine(config::OrEmpty(battle::ConfigData().GetPersonalActivitiesDrawByID(ActivityID))),
      JackpotDefine(config::OrEmpty(battle::ConfigData().GetJackpotByID(DrawDefine.JackpotID))),
      JackpotPreviewStuffs(StuffFactory::GenerateList(JackpotDefine.ShowDropType, JackpotDefine.ShowDropID,
                                                      JackpotDefine.PreviewGoodsNum)) {
    // The members initialized above depend on each other: DrawDefine gives the id for
    // JackpotDefine, which gives the preview items. Members are initialized in the order of their
    // declaration, so the header must keep these three in this order.
    AddModule({this, Make<CumulativeRewardModule>(*this, DrawDefine.RewardDrawCumulativeID)});
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshShop,
                                                        {.shopIds = {DrawDefine.ExchangeShopID, DrawDefine.ShopID}});
    AddModule({this, Make<ShopModule>(*this, DrawDefine.ExchangeShopID)});
}

bool ActivityData_Draw::CanFreeDraw() const {
    return DrawDefine.FreeDrawCD != 0;
}

int64_t ActivityData_Draw::NextFreeTime() const {
    // Without an earlier free draw the result is 0, a time long past, so the first one is ready at
    // once. With a LatestFreeTime of 1000 and a FreeDrawCD of 600 the next is free from 1600 on,
    // that second included.
    return LatestFreeTime == 0 ? 0 : LatestFreeTime + DrawDefine.FreeDrawCD;
}

bool ActivityData_Draw::HasFreeTimes() const {
    // CanFreeDraw must be asked first: with a FreeDrawCD of 0 the time alone would make every draw
    // free.
    return CanFreeDraw() && TimeUtility::GetGameTime() >= NextFreeTime();
}

StuffData::Stuffs ActivityData_Draw::GetDrawCost(bool isBatchDraw) const {
    // The discount lowers the number of draws to pay for, and that number is rounded up before it
    // multiplies the price. Ten draws at 0.85 give 8.5, so 9 are paid; at 2 items a draw that
    // makes 18, not 17.
    const float times = isBatchDraw ? DrawDefine.BatchDrawDiscount * static_cast<float>(DrawDefine.BatchDrawNum) : 1;
    return ListUtility::MultiplyTo(
        StuffFactory::GenerateList(DrawDefine.CostGoodsType, DrawDefine.CostGoodsID, DrawDefine.CostGoodsNum),
        static_cast<int32_t>(std::ceil(times)));
}

void ActivityData_Draw::UpdateTurntableLotteryData(const protocol::TurntableLotteryData& data) {
    // These values replace the local ones, including what the draw replies have added up since.
    LatestFreeTime = data.LatestFreeTime;
    CumulativeReward().CurrentValue = data.AccDrawCount;
    for (const auto& [needValue, isTaken] : data.CumulativeRewards)
        CumulativeReward().SetRewardState(needValue, isTaken);
}

bool ActivityData_Draw::HasReward() const {
    return CumulativeReward().CanAnyReward() || Shop().AnyCanPurchaseNeedNotice();
}

void ActivityData_Draw::OnClickEntry() {
    ChallengeActivityMain::Show(*this);
}

void ActivityData_Draw::ShowPopup(Action onClose) {
    // Noted before the window opens, so the popup counts as shown however the player leaves it.
    LocalActivityController_Draw::Instance().UpdatePopupTime(ActivityID);
    ChallengeActivityMain::Show(*this, std::move(onClose));
}

std::string ActivityData_Draw::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("ActivityView", DrawDefine.WndUI);
}

// --- all turntables

void LocalActivityModel_Draw::Reset() {
    DrawDic.Clear();
    PopupTimeDic.Clear();
    IsSkipAnim.Clear();
}

void LocalActivityModel_Draw::ArchiveFields(ArchiveWalk& walk) {
    // The names and the table must match those in the SaveObject calls of the controller, which
    // write the same maps one at a time. DrawDic is left out because it is rebuilt from server
    // data.
    walk.Object(PopupTimeDic, "PopupTimeDic", ArchiveTable, ArchiveType::Player);
    walk.Object(IsSkipAnim, "IsSkipAnim", ArchiveTable, ArchiveType::Player);
}

Ref<Activity> LocalActivityController_Draw::GetActivityByActivityID(int32_t activityID) const {
    const Ref<ActivityData_Draw>* found = model_->DrawDic.Find(activityID);
    return found ? Ref<Activity>(*found) : nullptr;
}

// A round that still runs keeps what the player did in it. The next one may begin in the second in which it ends.
void LocalActivityController_Draw::UpdateActivity(const config::ActivityCollectionDefine& define,
                                                  const protocol::ActivityData& data) {
    const Ref<ActivityData_Draw>* held = model_->DrawDic.Find(define.ActivityID);
    // Init on the held object keeps LatestFreeTime and the references that open buttons have to
    // it. A new object starts with a LatestFreeTime of 0, so its free draw looks ready until the
    // lottery data comes in.
    if (held && (*held)->Round == data.Round && !(*held)->IsClosed()) return (*held)->Init(data);
    model_->DrawDic[define.ActivityID] = Make<ActivityData_Draw>(define, data);
}

void LocalActivityController_Draw::InitByTurntableLotteryData(const protocol::ActivityTurntableLottery& data) {
    for (const auto& [id, state] : data.Data) {
        const auto found =
            std::ranges::find_if(model_->DrawDic, [&](const auto& entry) { return entry.second->ID == id; });
        // An unknown id is logged and passed over, so that the other turntables still get their
        // data.
        if (found == model_->DrawDic.end()) {
            EngineLog::Error(Format("当前活动不存在, activityID: {0}", id));
            continue;
        }
        found->second->UpdateTurntableLotteryData(state);
        // The model has one luck value for all turntables, so the last entry that was found
        // decides it.
        model_->LuckPoint = state.LuckPoint;
    }
}

void LocalActivityController_Draw::UpdatePopupTime(int32_t activityID) {
    model_->PopupTimeDic[activityID] = LogicDay::Now();
    Archive::SaveObject(model_->PopupTimeDic, ArchiveTable, "PopupTimeDic", ArchiveType::Player);
}

bool LocalActivityController_Draw::IsSkipAnim(int32_t activityID) {
    const int64_t* until = model_->IsSkipAnim.Find(activityID);
    // The stored value is the last second in which the choice holds: with 5000 it still applies at
    // 5000 and is dropped at 5001. The removal changes the map in memory; the archive follows with
    // the next save.
    if (until && *until >= TimeUtility::GetGameTime()) return true;
    model_->IsSkipAnim.Remove(activityID);
    return false;
}

void LocalActivityController_Draw::SetSkipAnim(const Activity& activity, bool skipAnim) {
    // Storing the end time instead of a flag lets the choice expire by itself, so a later round
    // under the same id starts with the animation again.
    if (skipAnim)
        model_->IsSkipAnim[activity.ActivityID] = activity.EndTimestamp;
    else
        model_->IsSkipAnim.Remove(activity.ActivityID);
    Archive::SaveObject(model_->IsSkipAnim, ArchiveTable, "IsSkipAnim", ArchiveType::Player);
}

// --- requests

void LocalActivityController_Draw::ReqTurntableLotteryDraw(ActivityData_Draw& activity, DrawKind kind, int32_t times,
                                                           Delegate<void(const Draws&)> onDrawn) {
    // The button has checked this too, but time may have passed since, for instance in the
    // purchase window. Whether the player can pay is not checked here; that is up to the caller.
    if (!activity.IsActive()) return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    const bool isBatch = kind == DrawKind::Batch;
    const int32_t count = isBatch ? activity.DrawDefine.BatchDrawNum : times;
    // GetDrawCost(true) already covers a whole batch, so it is multiplied by 1, while a single
    // price is multiplied by times. With 5 single draws at 2 items each the cost is 10. A free
    // draw has an empty cost.
    const StuffData::Stuffs cost = kind == DrawKind::Free
                                       ? StuffData::Stuffs()
                                       : ListUtility::MultiplyTo(activity.GetDrawCost(isBatch), isBatch ? 1 : times);
    // The cost and the count are captured as they were when the request was sent, so the reply
    // books exactly what was asked for.
    const auto onReply = [this, held = Ref<ActivityData_Draw>(&activity), kind, count, cost,
                          onDrawn](const auto& reply) {
        if (!reply) return;
        // Starts the wait for the next free draw. HasFreeTimes turns false from here on, before
        // onDrawn can refresh the button.
        if (kind == DrawKind::Free) held->LatestFreeTime = TimeUtility::GetGameTime();
        model_->LuckPoint = reply->LuckPoint;
        held->CumulativeReward().CurrentValue += count;
        Draws draws;
        for (const protocol::OnceDrawReward& draw : reply->List) {
            // Each draw stays a list of its own, so onDrawn can tell which items came from which
            // draw.
            draws.push_back(StuffTranslator::ToGamePlay(draw.Reward));
            SettlementController::Instance().AddStuffs(draws.back(), ItemChangeReason::Other);
        }
        SettlementController::Instance().CostStuffs(cost, ItemChangeReason::Other);
        // Comes last, so that the callback finds the items, the draw count and the luck points up
        // to date.
        onDrawn(draws);
    };
    requests_.Ask<MessageID::ReqTurntableLotteryDraw>(
        {.Id = activity.ActivityID, .DrawNum = count, .IsFree = kind == DrawKind::Free, .IsBatch = isBatch}, onReply,
        {.failureLog = "个人大转盘请求抽奖失败, Code: {0}", .guard = RequestGuard::SameMessage});
}

void LocalActivityController_Draw::ReqTurntableLotteryCumulativeReward(ActivityData_Draw& activity, int32_t needNum) {
    // The reward is marked as taken before OnUpdatedActivity, so that whatever reads HasReward on
    // that notice no longer counts it.
    const auto onReply = [held = Ref<ActivityData_Draw>(&activity), needNum](const auto& reply) {
        if (!reply) return;
        held->CumulativeReward().SetRewardState(needNum, true);
        RewardFlow::Claim(reply->Reward, ItemChangeReason::Other);
        LocalActivityController::Instance().OnUpdatedActivity();
    };
    requests_.Ask<MessageID::ReqTurntableLotteryCumulativeReward>(
        {.Id = activity.ActivityID, .NeedValue = needNum}, onReply,
        {.failureLog = "个人大转盘请求领取累计奖励失败, Code: {0}"});
}

} // namespace client
