/*
 * Runs the quests of a scheduled activity: columns built from the config row and, where one is
 * configured, a track of cumulative rewards. The constructor asks the quest controller to sync the
 * quests and subscribes to two quest events, through which completed and claimed quests reach the
 * activity controller as updates. What the views show is worked out from the columns at each call,
 * so it follows the current quest states. The track's count is set by server data and raised
 * locally with each claim in between.
 */
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/OrEmpty.h"
#include "config/enums/RefreshType.h"
#include "config/records/QuestActivityDefine.h"
#include "config/records/QuestColDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Package.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

using config::QuestState;

ACTIVITY_MODULE(Quest, ActivityModuleQuest)

// --- a column

ActivityQuestCol::ActivityQuestCol(int32_t questColID)
    : QuestCol(questColID), define_(battle::ConfigData().GetQuestColByID(questColID)) {
    // An unknown id is only logged, and the column is still created with a null define_. IsUnlock
    // tests for that, which keeps such a column out of GetQuestColList.
    if (!define_) EngineLog::Error(Format("活动任务模块配置了不存在的QuestColID:QuestColID = {0}", questColID));
}

bool ActivityQuestCol::IsUnlock() const {
    return define_ && LockGate{define_->UnlockCondition, define_->UnlockConditionOperation}.IsOpen();
}

// --- the module

namespace {

// A column without a first quest counts as not complete.
bool IsComplete(const ActivityQuestCol& column) {
    const Maybe<QuestData> quest = column.GetFirstQuest();
    return quest && quest->State() == QuestState::Complete;
}

} // namespace

ActivityModuleQuest::ActivityModuleQuest(int32_t moduleID, ScheduleActivityData& schedule,
                                         const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::Quest, moduleID, schedule, dateInfo),
      Define(config::OrEmpty(battle::ConfigData().GetQuestActivityByID(moduleID))) {
    for (const int32_t id : Define.QuestColID) columns_.emplace_back(id);
    // With an id of 0 no track is made; Track() then finds nothing and returns null, which its
    // callers test for.
    if (const int32_t track = Define.QuestCumulativeID)
        CumulativeRewards[track] = Make<QuestModuleCumulativeRewardComponent>(track, this);
    // The columns must be filled by now, since the ids are read from them. The callback captures
    // nothing of the module, so it doesn't matter whether the module still exists when the answer
    // comes.
    QuestController::Instance().RequestSyncQuest(ActivityModuleQuest::GetSyncActivityQuestID(), [] {
        EventDispatcher::TriggerEvent(EventDef::OnActivityUpdate);
        SendViewCmd(UICMD::RefreshActivityMainViewRedPointState);
    });
    // The handler uses `this`, so its subscription is kept in a member. Completions of other
    // quests, or while the module is inactive, cause no update.
    questsCompleted_ = EventDispatcher::Listen(EventDef::QuestComplete, [this](const std::vector<int32_t>& completed) {
        const std::vector<int32_t> own = ActivityModuleQuest::GetSyncActivityQuestID();
        const auto isOwn = [&](int32_t id) { return std::ranges::count(own, id) > 0; };
        if (IsActive() && std::ranges::any_of(completed, isOwn))
            LocalActivityController::Instance().OnUpdatedActivity();
    });
    questRewarded_ =
        EventDispatcher::Listen(EventDef::QuestRewarded, Bind<&ActivityModuleQuest::OnQuestRewarded>(this));
}

std::string ActivityModuleQuest::ModuleName() const {
    return LocalizedStr(Define.Name);
}

std::string ActivityModuleQuest::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("ActivityView", Define.QuestWndUI);
}

Maybe<ActivityCumulativeRewardComponent> ActivityModuleQuest::Track() const {
    const auto track = CumulativeRewards.find(Define.QuestCumulativeID);
    return track == CumulativeRewards.end() ? nullptr : track->second.Get();
}

// Works on a copy, so columns_ keeps its configured order. The sort is stable: columns in the
// states Process, Rewarded, Complete, Process get the keys 1, 2, 0, 1 and are shown as third,
// first, fourth, second.
std::vector<ActivityQuestCol> ActivityModuleQuest::GetQuestColList() const {
    std::vector<ActivityQuestCol> shown = columns_;
    // Columns without a first quest must go before the sort, which dereferences it, as FirstQuests
    // does later.
    std::erase_if(shown, [](const auto& column) { return !column.IsUnlock() || !column.GetFirstQuest(); });
    std::ranges::stable_sort(shown, {}, [](const ActivityQuestCol& column) {
        switch (column.GetFirstQuest()->State()) {
        case QuestState::Complete: return 0;
        case QuestState::Process: return 1;
        default: return 2;
        }
    });
    return shown;
}

std::vector<Ref<QuestData>> ActivityModuleQuest::FirstQuests() const {
    std::vector<Ref<QuestData>> quests;
    for (const ActivityQuestCol& column : GetQuestColList()) quests.emplace_back(column.GetFirstQuest());
    return quests;
}

bool ActivityModuleQuest::GetRedDotState() const {
    return IsOpened() && (std::ranges::any_of(columns_, &IsComplete) || (Track() && Track()->HasCanReward()));
}

// The types refresh at different hours, so only the times left can be compared.
config::RefreshType ActivityModuleQuest::NextClosestRefreshType() const {
    // With 20 hours left for one type and 3 for another, the second wins; on a tie, the one listed
    // first. An empty list yields end(), hence None.
    const auto next =
        std::ranges::min_element(Define.RefreshType, {}, &TimeUtility::GetNextRefreshTimeDiffByRefreshType);
    return next == Define.RefreshType.end() ? config::RefreshType::None : *next;
}

// Covers every quest of each column, not just the current one, so later quests of a chain are
// synced and recognised in the event handlers too.
std::vector<int32_t> ActivityModuleQuest::GetSyncActivityQuestID() const {
    std::vector<int32_t> ids;
    for (const ActivityQuestCol& column : columns_)
        for (const Ref<QuestData>& quest : column.QuestDataList) ids.push_back(quest->ID);
    return ids;
}

// Looks through whole columns, locked ones included, and keeps just the quests in progress.
std::vector<Ref<QuestData>> ActivityModuleQuest::GetQuestDataList() const {
    std::vector<Ref<QuestData>> quests;
    for (const ActivityQuestCol& column : columns_)
        std::ranges::copy_if(column.QuestDataList, std::back_inserter(quests),
                             [](const auto& quest) { return quest->State() == QuestState::Process; });
    return quests;
}

// The server's count replaces the local one instead of adding to it, so what OnQuestRewarded
// counted meanwhile isn't counted twice. Without a track the data is ignored.
void ActivityModuleQuest::RefreshQuestData(const protocol::ActivityQuestData& data) {
    const auto track = Track();
    if (!track) return;
    track->CountValue = data.Count;
    track->SetRewarded(data.CumulativeRewards);
}

// Moves the track on by one for a claimed quest of this module, say from 4 to 5, without waiting
// for RefreshQuestData. Claims of other quests, or while the module isn't in progress, don't
// count.
void ActivityModuleQuest::OnQuestRewarded(int32_t questID) {
    const auto track = Track();
    if (!track || !IsInProgress() || std::ranges::count(GetSyncActivityQuestID(), questID) == 0) return;
    track->CountValue++;
    LocalActivityController::Instance().OnUpdatedActivity();
}

} // namespace client
