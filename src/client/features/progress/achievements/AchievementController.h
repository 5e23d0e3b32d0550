// Achievements: columns of quests that bring points, and rewards for reaching a number of points.
#pragma once

#include "client/Names.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <map>
#include <vector>

namespace protocol {
struct AchievementData;
}

namespace client {

class AchievementModel final : public BaseModel {
public:
    std::map<int32_t, bool> RewardState; // whether a row's reward for points is claimed
    std::map<int32_t, int32_t> QuestRewardAchievementPoint;
    int32_t AchievementPoint = 0;

    void Init(const protocol::AchievementData& data);
    void Reset() override;
};

enum class AchievementRewardState { NotReached, Claimable, Claimed }; // also pages

class AchievementController final : public BaseController<AchievementController> {
public:
    using Quests = std::vector<Ref<QuestData>>;

    void InitByAchievementData(const protocol::AchievementData& data) { model_->Init(data); }

    int32_t AchievementPoint() const { return model_->AchievementPoint; }
    int32_t GetAchievementPointByQuestID(int32_t questID) const;
    AchievementRewardState GetRewardStateByID(int32_t id) const;
    bool HasCumulativeDayReward() const;

    // The quests that aren't rewarded yet.
    Quests GetAllAchievementQuest() const;
    bool HasAchievementQuestReward() const;
    // The quest that stands for each column, in the order of the window.
    Quests GetCurrentAllAchievementQuest() const;

    // Grants and shows the reward. The points count once the reward window closes.
    void RequestRewardQuest(int32_t questID);
    // Claims all rewards for points that wait, and shows them together.
    void ClaimPointRewards();

    // The jumps that the player makes from the window are counted.
    void EnterUI();
    void LeaveUI() { isInUI_ = false; }
    void AddQuestJumpTimes();

private:
    void OnModuleInitialize() override { model_ = GetModel<AchievementModel>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }
    Task<> RequestPointRewards();

    Ref<AchievementModel> model_ = Make<AchievementModel>();
    Requests requests_;
    bool isClaiming_ = false;
    bool isInUI_ = false;
    int32_t questJumpTimes_ = 0;
};

} // namespace client
