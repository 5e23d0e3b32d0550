// Claims the rewards of quests. A record that is already Rewarded is never paid again, so a repeated claim is harmless.
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/run/FightSettlement.h"
#include "client/services/shows/ShowEnd.h"
#include "client/session/RefusalTips.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/LevelDefine.h"
#include "config/records/QuestDefine.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"
#include "platform/loop/Loop.h"

namespace client {

namespace {

// In the order in which the quest lists its rewards.
StuffData::Stuffs RewardItemsOf(const QuestData& quest, const protocol::RewardQuestS2C_StuffList& granted) {
    StuffData::Stuffs items = StuffTranslator::ToGamePlay(granted.StuffList_);
    ItemUtility::SortByExist(items, quest.GetRewards());
    return items;
}

} // namespace

void QuestController::RequestRewardQuest(int32_t questID, QuestRewardCallback onRewarded, Action onFailed) {
    RequestRewardQuest(IDs{questID}, std::move(onRewarded), std::move(onFailed));
}

void QuestController::RequestRewardQuest(const IDs& ids, QuestRewardCallback onEachRewarded, Action onFailed) {
    // The items are added before the caller's callback runs, so the callback needn't grant them.
    // The wrapper is passed on even if the caller gave no callback, hence the check inside.
    const auto grant = [onEachRewarded](int32_t questID, const StuffData::Stuffs& items) {
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Quest, {Value(questID)});
        if (onEachRewarded) onEachRewarded(questID, items);
    };
    ClaimQuests(ids, grant, std::move(onFailed));
}

// Nothing here hands the items to SettlementController, unlike in RequestRewardQuest; that is left
// to `grant`.
void QuestController::RequestRewardQuestToGrant(int32_t questID, QuestRewardCallback grant, Action onFailed) {
    ClaimQuests({questID}, std::move(grant), std::move(onFailed));
}

// Sends one request for each id, so a refusal of one doesn't stop the others. For a single id
// either the grant or the failure callback runs, and both count down: with ids {5, 7} `left`
// starts at 2, and the grant of 5 and the refusal of 7 bring it to 0. `ids` must hold at least one
// id, as `onEnd` runs from this countdown alone.
void QuestController::RequestRewardQuestsToGrant(const IDs& ids, QuestRewardCallback grant, Action onEnd) {
    // The number is shared because each request holds its own copies of the callbacks.
    const Action count = [left = std::make_shared<size_t>(ids.size()), onEnd] {
        if (--*left == 0) onEnd();
    };
    const auto grantAndCount = [grant, count](int32_t id, const StuffData::Stuffs& items) {
        grant(id, items);
        count();
    };
    for (const int32_t id : ids) RequestRewardQuestToGrant(id, grantAndCount, count);
}

// Sends one request for all ids. `onFailed` runs if the server refuses, and also if the reply pays
// none of them, for example because all are Rewarded already. One paid id out of three is enough
// to keep it from running.
void QuestController::ClaimQuests(const IDs& ids, QuestRewardCallback onEachRewarded, Action onFailed) {
    const auto onReply = [this, ids, onEachRewarded, onFailed](const auto& reply) {
        bool hasPaid = false;
        if (reply) {
            // `|=` doesn't short-circuit, so the ids after the first paid one are applied as well.
            for (const int32_t id : ids) hasPaid |= ApplyReward(id, *reply, onEachRewarded);
            AnnounceChange();
        }
        if (!hasPaid && onFailed) onFailed();
    };
    network::NetManager::Call<protocol::MessageID::RewardQuest>({.Ids = ids}, session_.Guard(onReply));
}

// Returns true only if this call has moved the record to Rewarded, which is what ClaimQuests
// counts as paid.
bool QuestController::ApplyReward(int32_t questID, const protocol::RewardQuestS2C& reply,
                                  const QuestRewardCallback& onRewarded) {
    const Maybe<QuestData> quest = GetQuestData(questID);
    if (!quest || quest->State() == config::QuestState::Rewarded) return false;
    const protocol::RewardQuestS2C_StuffList* granted = reply.Stuffs.Find(questID);
    // What the server has paid is granted even if the record here was behind.
    if (!granted) {
        // The two messages tell apart a reward that the client had reason to expect and a claim of
        // a quest that isn't complete here.
        if (quest->State() == config::QuestState::Complete)
            GAME_ERROR("奖励字典没有包含任务ID={0}, questState: {1}", questID, quest->State());
        else
            GAME_ERROR("领取任务奖励失败，任务ID={0}, questState: {1}", questID, quest->State());
        return false;
    }
    // The state changes before the callback and the event, so code that runs in them already sees
    // the quest as Rewarded.
    quest->ChangeState(config::QuestState::Rewarded);
    if (onRewarded) Loop::Fence("QuestController", [&] { onRewarded(questID, RewardItemsOf(*quest, *granted)); });
    EventDispatcher::TriggerEvent(EventDef::QuestRewarded, questID);
    return true;
}

// Adds the rewards of all ids to the settlement in one call and reports them in one callback,
// where ClaimQuests goes quest by quest.
void QuestController::RequestRewardQuestsTogether(const IDs& ids, Delegate<void(const StuffData::Stuffs&)> onRewarded,
                                                  Action onFailed) {
    const auto onReply = [this, ids, onRewarded, onFailed](const auto& reply) {
        if (!reply) return onFailed ? onFailed() : void();
        for (const int32_t id : ids)
            if (!reply->Stuffs.Contains(id)) GAME_ERROR("领取任务奖励失败，任务ID={0}", id);
        StuffData::Stuffs items;
        // Runs over the reply and not over `ids`, so an id that the reply lacks is logged above
        // and the others are still paid.
        for (const auto& [id, granted] : reply->Stuffs) {
            const Maybe<QuestData> quest = GetQuestData(id);
            if (!quest) continue;
            quest->ChangeState(config::QuestState::Rewarded);
            std::ranges::move(RewardItemsOf(*quest, granted), std::back_inserter(items));
        }
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::GrowthReward);
        if (onRewarded) onRewarded(items);
    };
    network::NetManager::Call<protocol::MessageID::RewardQuest>({.Ids = ids}, session_.Guard(onReply));
}

void QuestController::RequestDPQuestReward(int32_t levelID) {
    const auto onRewarded = [](int32_t questID, const StuffData::Stuffs& items) {
        // RequestRewardQuest has granted the items by now; this passes them to the fight's
        // settlement as well.
        FightSettlement::Instance().AddDPReward(items);
        GAME_LOG_T("DP任务", "已领取DP任务{0}的奖励", questID);
    };
    for (const Ref<QuestData>& quest : GetLevelQuests(levelID)) {
        if (quest->State() != config::QuestState::Complete) {
            GAME_LOG_T("DP任务", "任务{0}状态为:{1},无法领奖", quest->ID, quest->State());
            continue;
        }
        // A quest with AutomaticAward needs no request from here, but goes on to OnCompleteQuest
        // like the others.
        if (quest->QuestCfg() && !quest->QuestCfg()->AutomaticAward) {
            GAME_LOG_T("DP任务", "任务{0}已完成，自动领取奖励，发送领取奖励消息", quest->ID);
            RequestRewardQuest(quest->ID, onRewarded, &RefusalTips::LeaveOut);
        }
        // Doesn't wait for the answer to the claim above.
        OnCompleteQuest(*quest);
    }
}

Task<StuffData::Stuffs> QuestController::ClaimLevelQuests() {
    IDs ids;
    for (const config::LevelDefine& level : battle::ConfigData().Level)
        for (const auto* quests : {&level.ProgressQuestID, &level.ChallengeProQuestID, &level.DPQuestID})
            ids.insert(ids.end(), quests->begin(), quests->end());
    // Filtered before the request, so that nothing is sent when no quest is complete.
    std::erase_if(ids, [this](int32_t id) { return GetQuestState(id) != config::QuestState::Complete; });
    StuffData::Stuffs items;
    if (ids.empty()) co_return items;
    const auto reply = co_await network::NetManager::CallAsync<protocol::MessageID::RewardQuest>({.Ids = ids});
    if (!reply) {
        RefusalTips::LeaveOut();
        co_return items;
    }
    // May capture `items` by reference, as ApplyReward calls it before it returns.
    const auto grant = [&](int32_t questID, const StuffData::Stuffs& rewards) {
        SettlementController::Instance().AddStuffs(rewards, config::ItemChangeReason::Quest, {Value(questID)});
        items.insert(items.end(), rewards.begin(), rewards.end());
    };
    // An id that two levels list pays once: the second ApplyReward finds it Rewarded.
    for (const int32_t id : ids) ApplyReward(id, *reply, grant);
    AnnounceChange();
    co_return items;
}

// Syncs the quests of the level first, so that the claims afterwards go by the server's state. An
// unknown level logs an error and runs `onDone` at once.
void QuestController::ReqSyncProgressQuest(int32_t levelID, Action onDone) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level) {
        GAME_ERROR("无法获取LevelSubSystem");
        return onDone ? onDone() : void();
    }
    IDs ids(level->ProgressQuestID.begin(), level->ProgressQuestID.end());
    // Challenge quests go to the end, which makes them the first to be claimed in
    // OnReceivedSyncProgressQuest.
    ids.insert(ids.end(), level->ChallengeProQuestID.begin(), level->ChallengeProQuestID.end());
    RequestSyncQuest(
        ids, [this, ids, onDone] { OnReceivedSyncProgressQuest(ids, onDone); }, onDone);
}

// `onDone` runs after the first reward, or else when the last claim has been answered.
void QuestController::OnReceivedSyncProgressQuest(const IDs& ids, Action onDone) {
    // Each reward callback holds a copy of `done`, which thus outlives this function while claims
    // are under way.
    const ShowEnd done(onDone ? Action(session_.Guard(onDone)) : Action());
    // Walks from the back: with progress quests {1, 2} and challenge quest {9} the claims go out
    // as 9, 2, 1. An id of 0 is skipped.
    for (auto id = ids.rbegin(); id != ids.rend(); ++id) {
        if (*id == 0 || GetQuestState(*id) != config::QuestState::Complete) continue;
        RequestRewardQuest(
            *id, [done](int32_t, const StuffData::Stuffs&) { done(); }, &RefusalTips::LeaveOut);
    }
}

} // namespace client
