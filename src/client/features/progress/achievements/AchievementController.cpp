/*
 * Answers what the achievement window and its red dot ask, by joining the claimed rows and point
 * total in the model with the config tables and the quest states held by QuestController. The
 * model is filled when the login data arrives. Claims go to the server first; on success the model
 * changes, then OnRewardAchievementGoal lets the red dot recompute and RefreshAchievementView
 * redraws the window. Quest rewards bring points, and points in turn open the rewards of the
 * cumulative table, so the first kind of claim can make the second kind due.
 */
#include "client/features/progress/achievements/AchievementController.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/analytics/CountForLog.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/progress/achievements/AchievementEvents.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "config/DataTableManager.h"
#include "config/Tables.h"
#include "config/records/CumulativeAchievementPointsDefine.h"
#include "config/records/QuestAchievementDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/reddot/RPath.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(AchievementModel)
CONTROLLER(AchievementController)

NAMED_STEP_WITH(AchievementController, InitByAchievementData, protocol::InitGameAchievementDataS2C) {
    AchievementController::Instance().InitByAchievementData(data.AchievementReward.OrEmpty());
}

// Lit while the feature is open and a reward of either kind waits. The events tell of changed
// quest states and points, which the test reads.
RED_POINT_HANDLER(AchievementQuestHandler) {
    const auto hasReward = [] {
        const AchievementController& achievements = AchievementController::Instance();
        return LockGate::Of(Feature::Achievement).IsOpen() &&
               (achievements.HasCumulativeDayReward() || achievements.HasAchievementQuestReward());
    };
    handler.Dot(RPath::HallBtnTerritory_Achievement, hasReward)
        .On(EventDef::QuestUpdate)
        .On(EventDef::QuestRewarded)
        .On(EventDef::OnRewardAchievementGoal);
}

namespace {

using config::QuestState;

const auto& Tables() {
    return *config::DataTableManager::Instance().ConfigData();
}

bool IsShown(const config::QuestAchievementDefine& column) {
    return UnlockManager::IsUnlocked(column.ShowCondition, column.ShowConditionOperation);
}

// A complete quest comes before one in progress. A finished column shows its last quest.
Ref<QuestData> CurrentQuestOf(const config::QuestAchievementDefine& column) {
    // With states Rewarded, Process, Complete the third quest is returned, since the whole list is
    // searched for Complete before Process is tried.
    const AchievementController::Quests quests = QuestController::Instance().GetQuests(column.QuestID);
    for (const QuestState state : {QuestState::Complete, QuestState::Process})
        for (const Ref<QuestData>& quest : quests)
            if (quest->State() == state) return quest;
    // all_of is also true for an empty list, so the emptiness test below keeps back() from being
    // called on one. A column with neither a complete nor a running quest, but not fully rewarded,
    // gives null and the caller leaves it out.
    const bool isFinished =
        std::ranges::all_of(quests, [](const Ref<QuestData>& quest) { return quest->State() == QuestState::Rewarded; });
    return isFinished && !quests.empty() ? quests.back() : nullptr;
}

} // namespace

void AchievementModel::Init(const protocol::AchievementData& data) {
    for (const auto& [id, isClaimed] : data.RewardState) RewardState[id] = isClaimed;
    AchievementPoint = data.Point;
    // QuestID and Points are paired by index, up to the shorter list. With three quests and two
    // point values the third quest gets no entry from this column, and without one
    // GetAchievementPointByQuestID logs an error and returns 0.
    for (const config::QuestAchievementDefine& column : Tables().QuestAchievement)
        for (size_t i = 0; i < std::min(column.QuestID.size(), column.Points.size()); i++)
            QuestRewardAchievementPoint[column.QuestID[i]] = column.Points[i];
}

void AchievementModel::Reset() {
    RewardState.clear();
    QuestRewardAchievementPoint.clear();
}

int32_t AchievementController::GetAchievementPointByQuestID(int32_t questID) const {
    const auto found = model_->QuestRewardAchievementPoint.find(questID);
    if (found != model_->QuestRewardAchievementPoint.end()) return found->second;
    EngineLog::Error(Format("传入了成就配置不存在的任务ID, {0}", questID));
    return 0;
}

// A row that needs 100 points is NotReached at 99 and Claimable at 100, until its entry in
// RewardState is true. An unknown id counts as NotReached, and a row without an entry as
// unclaimed.
AchievementRewardState AchievementController::GetRewardStateByID(int32_t id) const {
    const auto row = Tables().GetCumulativeAchievementPointsByID(id);
    if (!row || AchievementPoint() < row->NeedAchievementPoints) return AchievementRewardState::NotReached;
    const auto claimed = model_->RewardState.find(id);
    return claimed != model_->RewardState.end() && claimed->second ? AchievementRewardState::Claimed
                                                                   : AchievementRewardState::Claimable;
}

bool AchievementController::HasCumulativeDayReward() const {
    return std::ranges::any_of(Tables().CumulativeAchievementPoints, [this](const auto& row) {
        return GetRewardStateByID(row.ID) == AchievementRewardState::Claimable;
    });
}

AchievementController::Quests AchievementController::GetAllAchievementQuest() const {
    Quests all;
    for (const config::QuestAchievementDefine& column : Tables().QuestAchievement) {
        // Unlike GetCurrentAllAchievementQuest, this takes each unrewarded quest of a shown
        // column, so a column can add several.
        if (!IsShown(column)) continue;
        for (const Ref<QuestData>& quest : QuestController::Instance().GetQuests(column.QuestID))
            if (quest->State() != QuestState::Rewarded) all.push_back(quest);
    }
    return all;
}

bool AchievementController::HasAchievementQuestReward() const {
    return std::ranges::any_of(GetAllAchievementQuest(),
                               [](const Ref<QuestData>& quest) { return quest->State() == QuestState::Complete; });
}

AchievementController::Quests AchievementController::GetCurrentAllAchievementQuest() const {
    std::vector<const config::QuestAchievementDefine*> columns;
    for (const config::QuestAchievementDefine& column : Tables().QuestAchievement)
        if (IsShown(column)) columns.push_back(&column);
    // The order by ID comes first, because the stable sort by state below keeps it among quests of
    // equal state.
    std::ranges::sort(columns, {}, [](const auto* column) { return column->ID; });
    Quests quests;
    for (const auto* column : columns)
        if (const Ref<QuestData> quest = CurrentQuestOf(*column)) quests.push_back(quest);
    std::ranges::stable_sort(quests, {},
                             [](const Ref<QuestData>& quest) { return QuestDisplay::OrderOf(quest->State()); });
    return quests;
}

void AchievementController::RequestRewardQuest(int32_t questID) {
    const auto onRewarded = [this](int32_t id, const StuffData::Stuffs& items) {
        const Action addPoints = [this, id] {
            model_->AchievementPoint += GetAchievementPointByQuestID(id);
            EventDispatcher::TriggerEvent(EventDef::OnRewardAchievementGoal); // a reward for points may be due now
            SendCmd(UICMD::RefreshAchievementView);
        };
        // No items means no window whose closing could run addPoints, so it runs at once.
        if (items.empty()) return addPoints();
        GeneralRewardView::Show(config::GeneralRewardWnd::Default, items, addPoints);
    };
    QuestController::Instance().RequestRewardQuest(questID, onRewarded);
}

void AchievementController::ClaimPointRewards() {
    if (!isClaiming_) requests_.Run(RequestPointRewards());
}

// The server gives out one reward at a time.
Task<> AchievementController::RequestPointRewards() {
    isClaiming_ = true;
    // Clears the flag when the coroutine's frame goes, whether it runs to its end or returns
    // early; a flag left set would make ClaimPointRewards ignore later clicks.
    const Subscription claiming([this] { isClaiming_ = false; });
    StuffData::Stuffs items;
    for (const config::CumulativeAchievementPointsDefine& row : Tables().CumulativeAchievementPoints) {
        // The state is read anew for each row after the wait for the one before, so a row further
        // down that became claimable meanwhile is taken along.
        if (GetRewardStateByID(row.ID) != AchievementRewardState::Claimable) continue;
        const auto reply = co_await requests_.Ask<protocol::MessageID::GetAchievementReward>(
            {.RewardId = row.ID}, {.failureLog = "成就奖励获取失败, code: {0}"});
        if (!reply) continue; // a refused reward doesn't hold back the others
        model_->RewardState[row.ID] = true;
        RewardFlow::Grant(reply->Reward, items);
    }
    // If nothing was claimable or the server refused each row, no window opens and no event is
    // sent.
    if (items.empty()) co_return;
    GeneralRewardView::Show(config::GeneralRewardWnd::Default, items);
    EventDispatcher::TriggerEvent(EventDef::OnRewardAchievementGoal);
    SendCmd(UICMD::RefreshAchievementView);
}

void AchievementController::EnterUI() {
    isInUI_ = true;
    questJumpTimes_ = 0;
}

void AchievementController::AddQuestJumpTimes() {
    if (isInUI_) CountForLog(questJumpTimes_, "跳转次数: {0}");
}

} // namespace client
