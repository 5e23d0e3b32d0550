// Achievements are quests that give points; points unlock further rewards.
#include "sandbox/rules/Achievements.h"
#include "sandbox/Answers.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Quests.h"

#include "config/records/CumulativeAchievementPointsDefine.h"
#include "config/records/QuestAchievementDefine.h"

namespace sandbox {

int32_t AchievementPoints(Account& account) {
    int32_t points = 0;
    for (const config::QuestAchievementDefine& row : Tables().QuestAchievement)
        for (int32_t i = 0; i < row.QuestID.Count(); i++)
            if (QuestOf(account, row.QuestID[i]).Stats == QuestStatusType::Rewarded) points += row.Points.Get(i);
    return points;
}

ANSWER(InitGameAchievementData) {
    AchievementData& data = reply.AchievementReward.Make();
    data.Point = AchievementPoints(account);
    data.RewardState = account.Get<AchievementData>().RewardState;
    return Code::Success;
}

ANSWER(GetAchievementReward) {
    const auto step = Tables().GetCumulativeAchievementPointsByID(request.RewardId);
    if (!step) return Code::NotFound;
    if (AchievementPoints(account) < step->NeedAchievementPoints) return Code::AchievementPointNotEnough;
    bool& isRewarded = account.Change<AchievementData>().RewardState[request.RewardId];
    if (isRewarded) return Code::AchievementRewardAlreadyGet;
    isRewarded = true;
    reply.Reward = Give(account, step->RewardGoodsType, step->RewardGoodsID, step->RewardGoodsNum);
    return Code::Success;
}

} // namespace sandbox
