/*
 * Keeps the player's month cards in a model by id and carries out their claims. The commercial
 * data message replaces the whole set, a sync push starts or renews one card, and the reply to a
 * claim updates the card that was asked about. After a push or a claim, SyncData tells the views
 * and the shop to redraw, so the card has to be changed before that call. The amounts granted come
 * from the server's replies.
 */
#include "client/features/shop/monthcards/SubscribeController.h"

#include "base/Logger.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeUtility.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"

namespace client {

class SubscribeModel final : public BaseModel {
public:
    std::map<int32_t, Ref<SubscribeData>> Cards;

    void Reset() override {
        for (const auto& [id, card] : Cards) card->Stop(); // the privilege manager may still hold it
        Cards.clear();
    }
};

MODEL(SubscribeModel)
CONTROLLER(SubscribeController)

NAMED_STEP_WITH(SubscribeController, InitBySubscriptionData, protocol::InitGameCommercialDataS2C) {
    // A message without subscription data leaves the present cards as they are and does not clear
    // them.
    if (data.Subscription) SubscribeController::Instance().InitBySubscriptionData(*data.Subscription);
}
NAMED_STEP(SubscribeController, SyncSubscriptionService) {
    SubscribeController::Instance().SendCmd(UICMD::SyncSubscriptionService);
}
PUSH_STEP(SubscribeController, OnSubscriptionSync, SubscriptionSync)

SubscribeController::SubscribeController() : model_(Make<SubscribeModel>()), requests_(std::make_unique<Requests>()) {}
SubscribeController::~SubscribeController() = default;

void SubscribeController::OnModuleInitialize() {
    requests_->Cancel();
    model_ = GetModel<SubscribeModel>();
}

void SubscribeController::OnModuleUninitialize() {
    requests_->Cancel();
}

void SubscribeController::InitBySubscriptionData(const protocol::SubscriptionData& data) {
    // The old cards leave the privilege manager before Reset empties the map. In the other order
    // this loop would find nothing to remove, and the old objects would stay there beside the new
    // ones.
    for (const auto& [id, card] : model_->Cards) PrivilegeManager::Instance().RemovePrivilege(card.Get());
    model_->Reset();
    for (const auto& [id, record] : data.Data) {
        const Ref<SubscribeData> card = Make<SubscribeData>(record);
        model_->Cards[id] = card;
        card->JoinPrivileges();
    }
}

Ref<SubscribeData> SubscribeController::GetSubscribeData(int32_t id) {
    // For an unknown id operator[] inserts a null entry, which the next line fills, so the map
    // keeps no null card and Reset can call Stop without a test. Asking for an id therefore adds a
    // card, and later calls get the same object.
    Ref<SubscribeData>& card = model_->Cards[id];
    if (!card) card = Make<SubscribeData>(id);
    return card;
}

void SubscribeController::SyncData() {
    SendCmd(UICMD::SyncSubscriptionService);
    SendCmd(UICMD::RefreshShop);
}

void SubscribeController::OnSubscriptionSync(const protocol::SubscriptionSyncS2C& push) {
    GAME_LOG_T("订阅服务", "开始同步订阅服务");
    const Ref<SubscribeData> card = GetSubscribeData(push.Id);
    // The card begins first, because the receivers of the commands and of the event read its new
    // period.
    card->Begin(push.EndTimestamp);
    GAME_LOG_T("订阅服务", "\t{0}", card->ToString());
    SyncData();
    EventDispatcher::TriggerEvent(EventDef::OnSubscriptionSync, card.Get());
}

// --- rewards

namespace {

// The client and the server reckon the days apart. A difference is logged; the server's grant counts.
void CompareGrant(const SubscribeData& card, const StuffData::Stuffs& granted, int64_t claimedAt) {
    if (card.DailyRewardStuffs.empty() || granted.empty()) return;
    const StuffData& daily = *card.DailyRewardStuffs.front();
    std::string steps;
    // The count starts from the last claim, so this must run before the reply's claim time is
    // stored. With 3 open days and 60 tokens a day, a grant of 180 passes and one of 120 is
    // logged.
    const int32_t days = card.GetAccumulationRewardTimes(&steps);
    if (daily.Type != config::GoodsType::Token || granted.front()->Num == days * daily.Num) return;
    const auto time = [](int64_t timestamp) { return TimeUtility::ToLocalDateTime(timestamp); };
    GAME_ERROR(
        "月卡每日领取奖励客户端和服务端计算得不一致\n服务端奖励数量: {0}。客户端：{1} * {2} = {3}\n"
        "当前逻辑游戏时间: {4}, 月卡生效区间: [{5} - {6}]\n上次领取每日奖励的时间: {7}, 本次领奖时间: {8}\n"
        "计算过程：\n{9}",
        granted.front()->Num, daily.Num, days, days * daily.Num, TimeUtility::GetGameTime(), time(card.BeginTimestamp),
        time(card.EndTimestamp()), time(card.LastDayRewardTimeStamp), time(claimedAt), steps);
}

} // namespace

void SubscribeController::RequestDailyReward(int32_t id) {
    requests_->Ask<protocol::MessageID::GetSubscriptionDayReward>({.Id = id}, [this, id](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply)
            return GAME_ERROR("请求每日奖励失败, msg is null?, code: {0}, {1}", reply.Code, reply.Get() == nullptr);
        // Looked up when the reply arrives, since InitBySubscriptionData may have replaced the
        // card objects after the request was sent.
        const Ref<SubscribeData> card = GetSubscribeData(id);
        const StuffData::Stuffs granted = StuffTranslator::ToGamePlay(reply->StuffList);
        CompareGrant(*card, granted, reply->LastDayRewardTimestamp);
        card->LastDayRewardTimeStamp = reply->LastDayRewardTimestamp;
        card->RewardTimes++;
        RewardFlow::Claim(granted, config::ItemChangeReason::Other);
        SyncData();
    });
}

void SubscribeController::RequestAccTimesReward(int32_t id, int32_t idx) {
    requests_->Ask<protocol::MessageID::GetSubscriptionTotalReward>(
        {.Id = id, .Index = idx}, [this, id, idx](const auto& reply) {
            if (reply.IsDuplicate) return;
            if (!reply) return GAME_ERROR("请求累计领奖次数奖励失败, msg is null? {0}", reply.Get() == nullptr);
            const Ref<SubscribeData> card = GetSubscribeData(id);
            // The server's count replaces the local one here, whereas a daily claim just adds one
            // to it.
            card->RewardTimes = reply->RewardTimes;
            card->SetAccRewarded(idx);
            RewardFlow::Claim(reply->StuffList, config::ItemChangeReason::Other);
            SyncData();
        });
}

} // namespace client
