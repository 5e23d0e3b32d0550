// Owns the player's quest records. The server decides acceptance, progress and completion; the client asks it to look
// again (a sync), mirrors the answer and claims rewards. The syncs of one frame share one request.
//
//   QuestController::Instance().RequestSyncQuest(QuestOccasion::Purchased);          after an action that quests count
//   if (!co_await QuestController::Instance().SyncQuests(ids)) ...
//   QuestController::Instance().RequestRewardQuest(id, [](int32_t id, const StuffData::Stuffs& items) { show them });
//
// Of the two callbacks of a sync or a claim, exactly one runs, unless the client restarts first.
#pragma once

#include "base/OrderedMap.h"
#include "base/OwnerScope.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/services/FrameBatch.h"
#include "framework/mvc/BaseController.h"
#include "network/HeartbeatRetry.h"

#include <span>
#include <vector>

namespace config {
struct WorldGrowDefine;
enum class DifficultyType : int32_t;
} // namespace config
namespace protocol {
struct QuestData;
struct RewardQuestS2C;
enum class QuestStatusType : int32_t;
} // namespace protocol

namespace client {

class QuestModel;

// An unknown status is logged and read as NotAccept.
config::QuestState ToQuestState(protocol::QuestStatusType status);

class QuestController final : public BaseController<QuestController> {
public:
    using IDs = std::vector<int32_t>;
    using Quests = std::vector<Ref<QuestData>>;
    using QuestRewardCallback = Delegate<void(int32_t questID, const StuffData::Stuffs& items)>;

    QuestController();
    ~QuestController() override;

    void InitByQuest(const protocol::QuestData& data);

    // --- lookups

    // Creates a NotAccept record on first use. Null only for id 0.
    Maybe<QuestData> GetQuestData(int32_t id);
    // Skips id 0.
    Quests GetQuests(std::span<const int32_t> ids);
    const Quests& AllQuests() const;
    config::QuestState GetQuestState(int32_t id) const;
    // The quests in progress that count this occasion, and all that are not accepted yet.
    IDs GetQuestByOccasion(config::QuestOccasion occasion) const;
    // The level's in-run (DP) quests.
    Quests GetLevelQuests(int32_t levelID);
    Maybe<QuestData> GetNextRankBreakQuestData();
    // The highest world level that the account has grown into since `oldLevel`.
    static Maybe<const config::WorldGrowDefine> GetUpgradeWorldQuest(int32_t oldLevel);

    // --- accepting

    void TryUnlockQuests();
    void TryUnlockQuest(int32_t questID);
    void TryAcceptWorldGrowQuest(int32_t oldLevel);
    void TryUnlockGrowQuest(int32_t questID);

    // --- syncing

    // An empty list succeeds at once.
    void RequestSyncQuest(const IDs& ids, Action onSynced = {}, Action onFailed = {});
    Task<bool> SyncQuests(const IDs& ids);
    // These two fail at once during a multi-player run or a playback.
    void RequestSyncQuest(config::QuestOccasion occasion, Action onSynced = {}, Action onFailed = {});
    void RequestSyncAllQuests(Action onSynced = {}, Action onFailed = {});
    void RequestSyncDpTasksByLevelID(int32_t levelID, Action onSynced = {}, Action onFailed = {});
    void RequestSyncRegionDifficultyQuest(int32_t regionID, config::DifficultyType difficulty,
                                          Delegate<void(const IDs&)> onSynced, Action onFailed = {});
    // Syncs the level's progress quests and grants their rewards. `onDone` runs once, whatever happens.
    void ReqSyncProgressQuest(int32_t levelID, Action onDone = {});
    void OnCompleteQuest(const QuestData& quest);

    // --- rewards: the items are granted before the callback runs, which only shows them

    // `onFailed` runs when no quest was paid.
    void RequestRewardQuest(int32_t questID, QuestRewardCallback onRewarded, Action onFailed = {});
    void RequestRewardQuest(const IDs& ids, QuestRewardCallback onEachRewarded, Action onFailed = {});
    // The callback grants the items itself: for shows in which the account's level rises only after a window has
    // closed.
    void RequestRewardQuestToGrant(int32_t questID, QuestRewardCallback grant, Action onFailed);
    // Claims each quest on its own, so that a refusal leaves out only that one. `onEnd` runs when all are answered.
    void RequestRewardQuestsToGrant(const IDs& ids, QuestRewardCallback grant, Action onEnd);
    // For the quests of the account's levels. Hands all items over in one list, and raises no events.
    void RequestRewardQuestsTogether(const IDs& ids, Delegate<void(const StuffData::Stuffs&)> onRewarded,
                                     Action onFailed = {});
    // Claims and grants the level's completed in-run quests.
    void RequestDPQuestReward(int32_t levelID);
    // The same for all quests of all levels, with one request: a run may have been settled without this client, or a
    // claim been refused. Returns the items.
    Task<StuffData::Stuffs> ClaimLevelQuests();

private:
    struct SyncCallbacks {
        Action onSynced;
        Action onFailed;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void HandleHeroUpgradeEvent(int32_t heroID);
    void SendSync();
    void ApplySync(const protocol::QuestData& data);
    void AnnounceChange();
    void ClaimQuests(const IDs& ids, QuestRewardCallback onEachRewarded, Action onFailed);
    bool ApplyReward(int32_t questID, const protocol::RewardQuestS2C& reply, const QuestRewardCallback& onRewarded);
    void OnReceivedSyncProgressQuest(const IDs& ids, Action onDone);

    Ref<QuestModel> model_;
    OrderedMap<int32_t, bool> pendingIDs_; // an ordered set
    std::vector<SyncCallbacks> pendingCallbacks_;
    FrameBatch syncBatch_;
    network::HeartbeatRetry syncRetry_{[this] { syncBatch_.Request(); }}; // nothing else asks for a new day's quests
    OwnerScope session_;
};

} // namespace client
