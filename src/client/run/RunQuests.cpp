// The run driver's side of the in-run quests: queries, and the upload of their progress.
#include "base/Logger.h"
#include "client/analytics/LogReporterManager.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/presentation/GameEventHandler.h"
#include "client/run/RetryPrompt.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "network/NetManager.h"

namespace client {

DPTaskEventHandler* RogueLikeGame::QuestHandler() const {
    return eventHandler_ ? dynamic_cast<DPTaskEventHandler*>(eventHandler_->DPTaskEvent()) : nullptr;
}

std::shared_ptr<const DPTaskArchive> RogueLikeGame::GenerateDpTaskArchive() const {
    return QuestHandler() ? std::make_shared<const DPTaskArchive>(QuestHandler()->GenerateDpTaskArchive()) : nullptr;
}

std::vector<Ref<QuestData>> RogueLikeGame::GetDpQuestList() const {
    return QuestHandler() ? QuestHandler()->AllQuestData() : DPTaskEventHandler::Quests();
}

std::vector<Ref<QuestData>> RogueLikeGame::GetDpCurRoomTypeQuestList() {
    return QuestHandler() ? QuestHandler()->GetDpCurRoomTypeQuestList() : DPTaskEventHandler::Quests();
}

std::vector<Ref<QuestData>> RogueLikeGame::GetDpQuestOfLevel(int32_t levelID) const {
    return QuestHandler() ? QuestHandler()->GetDpQuestOfLevel(levelID) : DPTaskEventHandler::Quests();
}

int32_t RogueLikeGame::GetHeroHurtTimes() const {
    return QuestHandler() ? QuestHandler()->GetHeroHurtTimes() : 0;
}

void RogueLikeGame::CheckAndRefreshDpQuestProgressCounter() {
    if (DPTaskEventHandler* quests = QuestHandler()) quests->CheckAndRefreshQuitBattleDpQuestProgressCounter();
}

void RogueLikeGame::CleanDpTaskDirty() {
    if (DPTaskEventHandler* quests = QuestHandler()) quests->ClearDirtyQuestID();
}

// Returns false if the upload was refused and the player chose to leave.
Task<bool> RogueLikeGame::CheckSyncDpProgress() {
    protocol::RaiseFightEventC2S_Item item{.Event = protocol::FightEvent::FightQuest};
    std::vector<int32_t> questIDs;
    if (const DPTaskEventHandler* quests = QuestHandler())
        for (const auto& [questID, progress] : quests->GetDpProgress()) {
            item.FightQuest[questID] = progress;
            questIDs.push_back(questID);
        }
    if (questIDs.empty()) co_return true;

    const protocol::RaiseFightEventC2S request{
        .PlayMode = static_cast<int32_t>(run_.PlayMode), .LevelId = run_.LevelID, .Items = {item}};
    const network::CallOptions options{.timeoutSeconds = 0};
    for (bool retries = true; retries; retries = co_await AskToRetryRunRequest()) {
        const auto reply =
            co_await network::NetManager::CallAsync<protocol::MessageID::RaiseFightEvent>(request, options);
        if (reply) {
            BattleBreakPointController::Instance().OnQuestsReported(item.FightQuest);
            // The server has the progress, so the run is stopped even if this sync fails.
            co_await QuestController::Instance().SyncQuests(questIDs);
            GAME_LOG_T(LogTag::DPTaskEvent, "已同步服务器任务信息回来，请求获取关卡{0}的奖励", request.LevelId);
            QuestController::Instance().RequestDPQuestReward(request.LevelId);
            co_return true;
        }
        GAME_ERROR("[OnQuitAdventureCallBack] RaiseFightEvent失败,错误码:{0}", static_cast<int32_t>(reply.Code));
        LogReporterManager::Instance().ReportLog();
    }
    co_return false;
}

} // namespace client
