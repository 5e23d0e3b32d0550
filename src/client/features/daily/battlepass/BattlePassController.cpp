/*
 * Connects the pass held in the model with the schedule, the server and the quests. The schedule
 * has to deliver the module first, since a state record that arrives without one is dropped. After
 * that, records overwrite the state, rewarded daily quests add to it, and each successful request
 * applies its result locally before the views are refreshed. Requests that fail leave the pass as
 * it was.
 */
#include "client/features/daily/battlepass/BattlePassController.h"

#include "base/Logger.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/services/NamedSteps.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

namespace client {

using config::ItemChangeReason;
using protocol::MessageID;

MODEL(BattlePassModel)
CONTROLLER(BattlePassController)

NAMED_STEP(BattlePassController, RegisterActivityHandle) {
    // Registers for modules of this type, which is how the model gets its data.
    ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
        config::ActivityModule::BattlePass,
        Bind<&BattlePassController::OnAddScheduleModule>(&BattlePassController::Instance()));
}
NAMED_STEP_WITH(BattlePassController, RefreshByBattlePassActivityData, protocol::BattlePassActivityData) {
    BattlePassController::Instance().RefreshByBattlePassActivityData(data);
}
NAMED_STEP_WITH(BattlePassController, OnPassDay, protocol::RefreshGameDataS2C) {
    BattlePassController::Instance().OnPassDay();
}

namespace {

constexpr std::string_view ScheduleTag = "活动计划表";

} // namespace

void BattlePassController::OnModuleInitialize() {
    model_ = GetModel<BattlePassModel>();
    questRewarded_ =
        EventDispatcher::Listen(EventDef::QuestRewarded, Bind<&BattlePassController::OnQuestRewarded>(this));
}

void BattlePassController::OnModuleUninitialize() {
    // The listener and the replies are bound to this controller, so both are cancelled when it
    // shuts down.
    questRewarded_.Cancel();
    requests_.Cancel();
}

Ref<BattlePassData> BattlePassController::ActiveBattlePassData() const {
    // The model goes on holding a pass after it has ended, so holding one isn't enough. The reply
    // handlers below use the model directly and thus still update a pass that ends while a request
    // is under way.
    return model_->Data && model_->Data->IsActive() ? model_->Data : nullptr;
}

void BattlePassController::Refresh() {
    SendCmd(UICMD::RefreshActivity);
}

// --- the player's state

void BattlePassController::OnAddScheduleModule(ScheduleActivityData& schedule, ActivityModuleBase& module) {
    GAME_LOG_T(ScheduleTag, "收到了BattlePass活动数据");
    // A module of another type is ignored. Otherwise the new data replaces the old as a whole, and
    // no progress is copied over.
    if (auto* pass = dynamic_cast<ActivityModuleBattlePass*>(&module))
        model_->Data = Make<BattlePassData>(&schedule, pass);
}

void BattlePassController::RefreshByBattlePassActivityData(const protocol::BattlePassActivityData& data) {
    if (!model_->Data) return GAME_LOG_T("活动", "刷新的时候没有正在开启中的BattlePass活动");
    model_->Data->BattlePassModule->RefreshByBattlePassActivityData(data);
}

void BattlePassController::OnPassDay() {
    if (!ActiveBattlePassData()) return;
    const auto onReply = [this](const auto& reply) {
        // A failed request or a reply without data keeps the state that is already there.
        if (!reply || !reply->Data) return;
        RefreshByBattlePassActivityData(*reply->Data);
        Refresh();
    };
    // An earlier request that is still in flight may bring the state of yesterday.
    requests_.Ask<MessageID::ReqBattlePassData>(
        {}, onReply, {.failureLog = "跨天请求BattlePass数据失败,Code = {0}", .guard = RequestGuard::None});
}

void BattlePassController::OnQuestRewarded(int32_t questID) {
    const Ref<BattlePassData> pass = ActiveBattlePassData();
    // Other quests give no experience, and neither does a daily quest while no pass is active.
    if (!pass || !QuestGuideController::Instance().IsDailyQuest(questID)) return;
    GAME_LOG_T(ScheduleTag, "完成了一个每日任务:ID = {0},增加了一点经验", questID);
    // Counted locally, without asking the server. It can raise the level, so the refresh has to
    // follow it.
    pass->BattlePassModule->AddPassExp(1);
    Refresh();
}

// --- requests. A reply changes the pass as it is then: the server may have sent the activity again.

void BattlePassController::RequestReward(int32_t index, PassTier tier) {
    // The index and the tier are copied, as the reply comes after this method has returned.
    const auto onReply = [this, index, tier](const auto& reply) {
        if (!reply) return;
        // Marked as claimed before the views refresh, or they would offer the reward again. The
        // reward itself is granted even if the model has lost its pass by then.
        if (model_->Data) model_->Data->BattlePassModule->OnReward(index, tier);
        RewardFlow::Claim(reply->Reward, ItemChangeReason::Other);
        Refresh();
    };
    // The server counts levels from 1: index 0 asks for level 1.
    requests_.Ask<MessageID::ReqBattlePassLevelReward>({.Grade = tier, .Level = index + 1}, onReply,
                                                       {.failureLog = "请求领取BattlePass奖励失败,Code = {0}"});
}

void BattlePassController::RequestRewardAll() {
    const auto onReply = [this](const auto& reply) {
        if (!reply) return;
        // Marks what is reached and bought when the reply arrives, and settles the extra rewards
        // as well.
        if (model_->Data) model_->Data->BattlePassModule->OnRewardAll();
        RewardFlow::Claim(reply->Reward, ItemChangeReason::Other);
        Refresh();
    };
    requests_.Ask<MessageID::ReqBattlePassAllReward>({}, onReply,
                                                     {.failureLog = "请求领取所有通行证奖励失败,Code = {0}"});
}

void BattlePassController::RequestExtraReward() {
    const auto onReply = [this](const auto& reply) {
        if (!reply) return;
        // Turns the experience into extra levels locally, as the reply is only used for its
        // reward.
        if (model_->Data) model_->Data->BattlePassModule->OnExtraReward();
        RewardFlow::Claim(reply->Reward, ItemChangeReason::Other);
        Refresh();
    };
    requests_.Ask<MessageID::ReqBattlePassMoreReward>({}, onReply,
                                                      {.failureLog = "请求领取BattlePass更多奖励失败,code = {0}"});
}

void BattlePassController::RequestPurchaseLevel(int32_t levels, Action onPurchased) {
    if (!model_->Data) return;
    // Computed before sending, because the price depends on the current level. Two levels from
    // level 3 cost the rows of levels 3 and 4; once the reply has set level 5, the same call would
    // add up later rows.
    const int32_t price = model_->Data->BattlePassModule->GetTotalCostGem(levels);
    const auto onReply = [this, price, onPurchased](const auto& reply) {
        if (!reply) return;
        SettlementController::Instance().CostStuff(*StuffFactory::GenerateToken(config::Token::Gem, price),
                                                   ItemChangeReason::Other);
        // Takes the level from the reply instead of adding to the local one, which may have
        // changed in the meantime. The experience within the level is left alone.
        if (model_->Data) model_->Data->BattlePassModule->SetPassLevel(reply->Level);
        Refresh();
        // Comes last, so the callback sees the new level and the gems already spent.
        if (onPurchased) onPurchased();
    };
    requests_.Ask<MessageID::ReqBuyBattlePassLevel>(
        {.Num = levels}, onReply,
        {.failureLog = "购买BattlePass等级出错,Code = {0}", .guard = RequestGuard::SameMessage});
}

// Sends nothing and only records the purchase. Rewards of levels reached earlier become claimable
// at once, since CanReceiveReward looks at the current owner state of the tier.
void BattlePassController::OnTierPurchased(PassTier tier) {
    if (model_->Data) model_->Data->BattlePassModule->SetPurchased(tier);
    Refresh();
}

} // namespace client
