// The two quest lists of the hall: guide quests, which the server unlocks one after another, and today's daily quests.
// Records, syncs and claims belong to QuestController.
#pragma once

#include "base/OwnerScope.h"
#include "base/Task.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestGuideData.h"
#include "client/services/FrameBatch.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace protocol {
struct DailyQuestRefreshInfo;
}

namespace client {

class QuestGuideModel;

// An entry of the hall's quest box.
struct AdventureMainShowQuestData {
    QuestType Type{};
    int32_t QuestID = 0; // for Guide, the id of the guide row
    bool operator==(const AdventureMainShowQuestData&) const = default;
};

class QuestGuideController final : public BaseController<QuestGuideController> {
public:
    using Quests = std::vector<Ref<QuestData>>;

    QuestGuideController();
    ~QuestGuideController() override;

    // Builds the lists after the login.
    void RefreshByQuest(const Quests& quests);
    // Asks the server for new guide quests, once a frame at most. `onUpdated` runs after the next update of the lists,
    // or when that update fails.
    void CallQuestUpdate(Action onUpdated = {});
    void SyncAllQuestGuide();

    // --- guide quests

    // Those that are shown and not rewarded, in display order.
    std::vector<QuestGuideData> GetAllQuestGuideDataList();
    // The quests in progress that fit into the hall's box, daily ones first.
    std::vector<AdventureMainShowQuestData> GetQuestGuideBoxCurrentShowList() const;
    bool IsQuestGuideUnlock() const;
    bool IsQuestGuideByQuestID(int32_t questID) const { return guideIDByQuestID_.contains(questID); }
    // The id of the quest's guide row; -1 and 0 respectively when it has none.
    int32_t GetQuestGuideDefineByQuestID(int32_t questID) const;
    int32_t GetGuideQuestIDByQuestID(int32_t questID) const;
    // After the claim.
    void RewardQuestGuide(int32_t guideID);
    bool HasReward() const;
    bool HasQuestGuideReward() const;
    // No shown guide quest is in progress or waiting to be claimed.
    bool ClearQuestGuide() const;

    // --- daily quests

    static bool IsUnlockDailyQuest();
    bool IsDailyQuest(int32_t questID) const { return dailyQuestIDs_.contains(questID); }
    // Asks the server for today's list.
    static void RefreshDailyQuest();
    void RefreshDailyQuest(const protocol::DailyQuestRefreshInfo* info);
    // Those that are not rewarded, in display order.
    Quests GetAllDailyQuestDataList();
    // After the claim.
    void RewardDailyQuest(int32_t questID);
    bool HasUnRewardedDailyQuest() const;
    // In logic time (TimeUtility.h).
    int64_t NextDailyQuestRefreshTime() const { return nextDailyQuestRefreshTime_; }

    // --- other quests

    // Hero 0 stands for the fight hero.
    static Quests GetAllHeroQuests(int32_t heroID);
    // Whether the reward of an account level is ready.
    static bool CheckCharacterLvQuest();
    bool HasViewedRankUpMission() const;
    void SetHasViewedRankUpMission(bool hasViewed);
    void OnWorldRankupRefreshDailyQuest();

    // --- claims from the quest window: QuestClaims.cpp. The rewards are granted even if the window closes meanwhile.

    struct ClaimedQuest {
        StuffData::Stuffs Rewards;
        int32_t OldLevel; // the account level before the rewards

        static bool IsCharacterExp(const StuffData& item);
        static int32_t GetExpNum(const StuffData::Stuffs& rewards);
        bool HasExp() const { return GetExpNum(Rewards) > 0; }
    };
    // Completes once the account level is up to date. Nullopt if the server refuses. The items of a daily quest have
    // been shown by then; those of a guide quest are left to the window.
    Task<std::optional<ClaimedQuest>> ClaimQuest(QuestType type, Ref<QuestData> quest);
    // The rewards of all account levels reached so far; empty if none waits or the server refuses.
    Task<StuffData::Stuffs> ClaimLevelQuests();

    // --- visit counters for the debug log

    void EnterQuestUI() { visit_.emplace(); }
    void LeaveQuestUI() { visit_.reset(); }
    void AddQuestGuideTimes() { CountVisit(&Visit::guideTimes, "打点-浏览见闻任务次数 = {0}"); }
    void AddDailyQuestTimes() { CountVisit(&Visit::dailyTimes, "打点-浏览每日任务次数 = {0}"); }
    void AddQuestJumpTimes() { CountVisit(&Visit::jumpTimes, "打点-跳转任务次数 = {0}"); }

private:
    struct Visit {
        int32_t guideTimes;
        int32_t dailyTimes;
        int32_t jumpTimes;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void IndexTables();
    void RequestTryUnlockQuestGuide();
    void SyncUnlockedGuides(const std::vector<int32_t>& guideIDs);
    void OnQuestUpdated();
    void OnRequestDailyQuestUpdated();
    void RunUpdateCallbacks();
    Task<> Claim(QuestType type, Ref<QuestData> quest, TaskSource<std::optional<ClaimedQuest>> result);
    void CountVisit(int32_t Visit::*counter, std::string_view log);

    Ref<QuestGuideModel> model_;
    std::unordered_map<int32_t, int32_t> guideIDByQuestID_;
    std::unordered_set<int32_t> dailyQuestIDs_;
    std::vector<Action> onQuestGuideUpdated_;
    int64_t nextDailyQuestRefreshTime_ = 0;
    std::optional<Visit> visit_;
    FrameBatch unlockBatch_;
    OwnerScope session_;
};

} // namespace client
