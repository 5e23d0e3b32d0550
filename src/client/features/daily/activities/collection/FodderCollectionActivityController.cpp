#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"

#include "base/Logger.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "config/records/ActivityScheduleDefine.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

using config::ItemChangeReason;
using protocol::MessageID;

MODEL(FodderCollectionActivityModel)
CONTROLLER(FodderCollectionActivityController)

NAMED_STEP(FodderCollectionActivityController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterComposeModuleScheduleActivityController(
        config::ActivityUIType::FodderCollection, Bind<&FodderCollectionActivityController::OnAddScheduleActivity>(
                                                      &FodderCollectionActivityController::Instance()));
}

ACTIVITY_ENTRIES(Collections, 3) {
    ActivityEntries::List entries;
    for (const auto& [id, activity] :
         FodderCollectionActivityController::Instance().GetAllFodderCollectionActivityDatas())
        if (activity->ScheduleData->IsActive()) entries.emplace_back(activity);
    return entries;
}

// --- the activity

FodderCollectionActivityData::FodderCollectionActivityData(Ref<ScheduleActivityData> data)
    : ScheduleActivityBase(std::move(data)),
      FriendGiftsAndDemandsModule(ScheduleData->GetActivityModule<ActivityModuleFriendGiftsAndDemands>()) {}

void FodderCollectionActivityController::OnAddScheduleActivity(ScheduleActivityData& data) {
    const auto activity = Make<FodderCollectionActivityData>(&data);
    model_->Data[data.ScheduleID] = activity;
    if (activity->FriendGiftsAndDemandsModule)
        RequestRefreshFriendGiftsAndDemandsData(*activity->FriendGiftsAndDemandsModule);
}

Maybe<FodderCollectionActivityData> FodderCollectionActivityController::GetFodderCollectionDataByScheduleID(
    int32_t scheduleID) const {
    return model_->Data.GetOr(scheduleID).Get();
}

void FodderCollectionActivityController::Refresh() {
    SendCmd(UICMD::RefreshActivity);
    SendCmd(UICMD::RefreshFodderCollectionView);
}

// --- gifts among friends

void FodderCollectionActivityController::RequestRefreshFriendGiftsAndDemandsData(FriendModule& module) {
    const auto onReply = [this, held = Ref<FriendModule>(&module)](const auto& reply) {
        if (!reply) return;
        held->Apply(*reply);
        Refresh();
    };
    // An earlier request that is still in flight may bring the state of yesterday.
    requests_.Ask<MessageID::GetGiftsDemandsInfo>(
        {.Id = module.ModuleID}, onReply,
        {.failureLog = "请求刷新彩蛋活动好友赠送数据失败,code = {0}", .guard = RequestGuard::None});
}

void FodderCollectionActivityController::CreateNewSelfRequest(FriendModule& module, int32_t index) {
    const auto onReply = [this, held = Ref<FriendModule>(&module), index](const auto& reply) {
        if (!reply) return;
        held->SelfRequest = DemandsRequest{index, PlayerController::Instance().PlayerID};
        Refresh();
    };
    requests_.Ask<MessageID::GiftsDemandsPublish>({.Id = module.ModuleID, .Index = index}, onReply,
                                                  {.failureLog = "创建玩家索要需求失败,code = {0}"});
}

void FodderCollectionActivityController::Gifts(FriendModule& module, const DemandsRequest& request) {
    const auto onReply = [this, held = Ref<FriendModule>(&module), request](const auto& reply) {
        if (!reply) {
            if (reply.Code == protocol::Code::GiftsDemandsHasBeenGift) RequestRefreshFriendGiftsAndDemandsData(*held);
            return;
        }
        SettlementController::Instance().CostStuff(held->GoodsOf(request), ItemChangeReason::Other);
        std::erase(held->FriendRequests, request);
        held->GiftTimes++;
        RewardFlow::Claim(reply->Rewards, ItemChangeReason::Other);
        Refresh();
    };
    requests_.Ask<MessageID::GiftsDemandsGift>(
        {.Id = module.ModuleID, .PlayerId = request.PlayerUID, .Index = request.Index}, onReply,
        {.failureLog = "请求赠送彩蛋活动的好友物品失败,Code = {0}"});
}

void FodderCollectionActivityController::Reward(FriendModule& module) {
    const auto onReply = [this, held = Ref<FriendModule>(&module)](const auto& reply) {
        if (!reply) return;
        held->SelfRequest.reset();
        held->DemandTimes++;
        RewardFlow::Claim(reply->Rewards, ItemChangeReason::Other);
        Refresh();
    };
    requests_.Ask<MessageID::GiftsDemandsReceive>({.Id = module.ModuleID}, onReply,
                                                  {.failureLog = "请求领取彩蛋活动的好友赠送物品失败,Code = {0}"});
}

} // namespace client
