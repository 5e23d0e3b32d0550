/*
 * Finds the reward for sharing something and claims it from the server. The IDs of claimed rewards
 * arrive with the global data at the start and grow with each successful claim. GetShare combines
 * a config row with this set into a context for the window; ReqGetShareReward updates the set and
 * then announces the change.
 */
#include "client/features/social/share/ShareController.h"

#include "base/Logger.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/social/share/ShareEvents.h"
#include "client/services/NamedSteps.h"
#include "config/DataTableManager.h"
#include "config/records/ShareRewardDefine.h"

namespace client {

CONTROLLER(ShareController)
NAMED_STEP_WITH(ShareController, Init, protocol::InitGameGlobalDataS2C) {
    ShareController::Instance().Init(data.Extra.OrEmpty().RewardedShare);
}

Ref<StuffData> ShareContext::Reward() const {
    // Needs ShareRewardDefine to be set, as GetShare does. A row may list several items; the first
    // stands for them all on the button.
    const StuffData::Stuffs rewards = StuffFactory::GenerateList(
        ShareRewardDefine->GetGoodsType, ShareRewardDefine->GetGoodsID, ShareRewardDefine->GetGoodsNum);
    return rewards.empty() ? nullptr : rewards.front();
}

Ref<ShareContext> ShareController::GetShare(config::ShareType type, int32_t value) const {
    for (const config::ShareRewardDefine& row : config::DataTableManager::Instance().ConfigData()->ShareReward) {
        // Type and value must both match, and the first such row wins.
        if (row.ShareType != type || row.value != value) continue;
        const Ref<ShareContext> share = Make<ShareContext>();
        share->ShareRewardDefine = &row;
        // A snapshot: a later claim doesn't change contexts already handed out, so their holder
        // has to update them.
        share->IsRewarded = rewardedIds_.contains(row.ID);
        share->LevelID = value;
        return share;
    }
    return nullptr;
}

Task<std::optional<StuffData::Stuffs>> ShareController::ReqGetShareReward(int32_t id) {
    const protocol::GetShareRewardC2S request{.Id = id};
    const auto reply = co_await requests_.Ask<protocol::MessageID::GetShareReward>(request);
    if (!reply) {
        // Nothing has been changed at this point, so the claim can be tried again.
        GAME_ERROR("请求分享奖励失败, id: {0}, Code: {1}, msg == null? {2}", id, reply.Code, !reply.Get());
        co_return std::nullopt;
    }
    StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(reply->Reward);
    if (rewards.empty()) GAME_ERROR("分享获取的奖励列表为空, id: {0}", id);
    SettlementController::Instance().AddStuffs(rewards, config::ItemChangeReason::Other);
    // Recorded before the command goes out, so that a listener calling GetShare already sees the
    // reward as claimed. This holds for an empty list too.
    rewardedIds_.insert(id);
    SendCmd(UICMD::RefreshShare);
    co_return rewards;
}

} // namespace client
