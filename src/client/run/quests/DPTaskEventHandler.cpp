/*
 * Tracks the quests of a run, from working copies of the level's fight tasks to quests taken from
 * NPCs. Each quest is one shared object held in quests_ and in the lists of its success and fail
 * occasions, so adding or removing one has to cover all of these. Trigger checks the quests listed
 * for an occasion against context_, whose parameters must be set beforehand, and the outcome goes
 * into the quest, into dirtyQuestIDs_ and out as events. NPC quests leave again when a door opens.
 */
#include "client/run/quests/DPTaskEventHandler.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/quests/FightTasks.h"
#include "client/run/quests/QuestConditionChecker.h"
#include "client/run/quests/RunQuestEvents.h"
#include "config/records/QuestDefine.h"
#include "config/records/QuestResult.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEventController.h"

#include <algorithm>

namespace client {

using config::QuestOccasion;
using config::QuestResultValueType;

namespace {

// The state is set afterwards, or the copy of a complete quest would claim the automatic reward again.
Ref<QuestData> CopyForRun(const QuestData& quest) {
    Ref<QuestData> copy = Make<QuestData>(quest.ID, quest.Process, config::QuestState::Process);
    copy->SetState(quest.State());
    return copy;
}

void QuestProgressChange(QuestData& quest, int32_t amount) {
    const auto configured = quest.QuestCfg()->Result;
    const config::QuestResult result = configured ? *configured : config::QuestResult();
    if (result.Result != config::QuestResultType::TargetCountChange)
        GAME_ERROR("DP任务{0}的触发结果非{1},无触发结果处理", quest.ID, "TargetCountChange");
    // Worked out in 64 bits, so the sum can't overflow before it is clamped. From a Process of 4,
    // CumulativeChange with amount 2 and InputConst1 = 1 gives 7. CoverChange ignores the amount
    // and takes the progress count if it is higher: a count of 6 with InputConst1 = 0 gives 6, a
    // count of 3 leaves 4.
    int64_t progress = quest.Process;
    if (result.InputValue1 == QuestResultValueType::CoverChange)
        progress = std::max(quest.Process, quest.DpProgressCount());
    else if (result.InputValue1 == QuestResultValueType::CumulativeChange)
        progress += amount;
    else if (result.InputValue1 != QuestResultValueType{})
        throw ArgumentOutOfRangeException(Format("没有该触发结果枚举{0}处理进度值", result.InputValue1));
    quest.Process = static_cast<int32_t>(std::clamp<int64_t>(progress + result.InputConst1, INT32_MIN, INT32_MAX));
}

} // namespace

DPTaskEventHandler::DPTaskEventHandler()
    : DPTaskEventHandler(CurrentRun::Instance().LevelID, GetFightTasksByLevel(CurrentRun::Instance().LevelID),
                         CurrentRun::Instance().DpTaskArchive.get()) {}

DPTaskEventHandler::DPTaskEventHandler(int32_t levelID, const Quests& fightTasks, const DPTaskArchive* archive)
    : levelID_(levelID) {
    // The callbacks capture this, so their registrations are held in scope_, which Release ends
    // before it drops the quests.
    scope_.Add(TimeEventController::Every(1, [this] { OnTickEvent(); }));
    scope_.Add(EventDispatcher::Listen(EventDef::HeroHandOff, [this](auto... args) { OnHeroHandOff(args...); }));
    scope_.Add(EventDispatcher::Listen(EventDef::OpenDoor, [this] { OnOpenDoor(); }));
    scope_.Add(EventDispatcher::Listen(EventDef::GM_CompleteAllLevelDpTasks, [this] { CompleteLevelQuests(); }));
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] Init.");

    // Tasks without a configuration are left out, because the checks dereference QuestCfg()
    // without testing it.
    for (const Ref<QuestData>& task : fightTasks)
        if (task->QuestCfg()) {
            quests_.push_back(CopyForRun(*task));
            startProcess_[task->ID] = task->Process;
        }
    // An archive counts only for the level it was saved in. Restore runs before the quests are
    // dispatched, so the occasion lists are built from quests_ as Restore leaves it.
    const bool isResumed = archive && archive->LevelID == levelID;
    GAME_LOG_T(LogTag::DPTaskEvent, isResumed ? "恢复中断数据" : "无存档数据恢复");
    if (isResumed) Restore(*archive);
    for (const Ref<QuestData>& quest : quests_) DispatchQuest(quest);
}

DPTaskEventHandler::~DPTaskEventHandler() = default;

void DPTaskEventHandler::Release() {
    // Ends first, so that no timer or event finds the lists half cleared.
    scope_.End();
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] Uninit.");
    context_.ClearInputParam();
    quests_.clear();
    successQuests_.clear();
    failQuests_.clear();
    npcQuestIDs_.clear();
    curRoomTypeQuests_.clear();
}

void DPTaskEventHandler::DispatchQuest(const Ref<QuestData>& quest) {
    // A quest can stand in several success lists but in just one fail list.
    for (const QuestOccasion occasion : quest->QuestCfg()->Occasion) successQuests_[occasion].push_back(quest);
    failQuests_[quest->QuestCfg()->FailOccasion].push_back(quest);
}

QuestData* DPTaskEventHandler::FindQuest(int32_t questID) const {
    const auto found = std::ranges::find_if(quests_, [=](const Ref<QuestData>& quest) { return quest->ID == questID; });
    // The pointer is borrowed; wrap it in a Ref if the quest may be removed while it is in use.
    return found == quests_.end() ? nullptr : found->Get();
}

bool DPTaskEventHandler::IsNpcQuest(const QuestData& quest) const {
    return std::ranges::count(npcQuestIDs_, quest.ID) > 0;
}

// --- checking quests

void DPTaskEventHandler::Guarded(const QuestData& quest, const std::function<void()>& check) {
    // Confines a failing check to its quest: the error is logged and the caller goes on with the
    // next one. Whatever the check changed before it threw stays changed.
    try {
        check();
    } catch (const std::exception& error) {
        EngineLog::Error(Format("Quest {0} can't be checked: {1}", quest.ID, std::string(error.what())));
    }
}

void DPTaskEventHandler::Trigger(QuestOccasion occasion, int32_t amount) {
    // By index, and looked up anew: the listeners of a quest's events may change the lists.
    const auto checkEach = [occasion](std::map<QuestOccasion, Quests>& lists, const auto& check) {
        for (size_t i = 0; i < lists[occasion].size(); i++) {
            // A copy of the Ref, which keeps the quest alive even if a listener removes it from
            // the lists during the check.
            const Ref<QuestData> quest = lists[occasion][i];
            if (!QuestDataHelper::IsDpQuestInvalid(*quest)) Guarded(*quest, [&] { check(*quest); });
        }
    };
    // Success comes first, so a quest that meets both conditions on one occasion has its progress
    // counted before its fail condition is looked at.
    checkEach(successQuests_, [&](QuestData& quest) { CheckQuestSuccessCondition(quest, amount); });
    checkEach(failQuests_, [&](QuestData& quest) { CheckQuestFailCondition(quest); });
}

void DPTaskEventHandler::CheckQuestSuccessCondition(QuestData& quest, int32_t amount) {
    const config::QuestDefine& define = *quest.QuestCfg();
    // Given the quest, the checker also updates its progress count, which QuestProgressChange
    // reads for CoverChange. The check therefore has to precede the progress change.
    QuestConditionChecker checker(context_, QuestDataHelper::HaveToCountDpQuestProgress(quest) ? &quest : nullptr);
    if (!checker.CheckQuestCondition(define.Condition, define.ConditionRelation, define.LogicExpression)) return;

    QuestProgressChange(quest, amount);
    dirtyQuestIDs_.insert(quest.ID);
    // With a target of 3, reaching 2 sends DpTaskChanged, and reaching 3 completes the quest.
    if (quest.Process < define.CompleteQuestCondition) {
        EventDispatcher::TriggerEvent(EventDef::DpTaskChanged, quest.ID);
    } else {
        quest.SetState(config::QuestState::Complete);
        // For NPC quests this event is held back until OnOpenDoor sends it.
        if (!IsNpcQuest(quest)) EventDispatcher::TriggerEvent(EventDef::DpTaskComplete, quest.ID);
        EventTracker::TrackChangeQueststatus(quest.ID, QuestStateClient::Success);
    }
    GAME_LOG_T(LogTag::DPTaskEvent, "你完成了一项任务：ID:{0}\tProcess:{1}/{2}", quest.ID, quest.Process,
               define.CompleteQuestCondition);
}

void DPTaskEventHandler::CheckQuestFailCondition(QuestData& quest) {
    const config::QuestDefine& define = *quest.QuestCfg();
    // The quest isn't passed in, so evaluating the fail condition leaves its progress count alone.
    if (!QuestConditionChecker(context_).CheckQuestCondition(define.FailCondition, define.FailConditionRelation))
        return;
    CountProgress(quest); // the last count that is shown
    // The state isn't touched, so a failed quest can still be in Process; code that needs the
    // outcome has to look at IsFail as well.
    quest.IsFail = true;
    dirtyQuestIDs_.insert(quest.ID);
    EventDispatcher::TriggerEvent(EventDef::DpTaskFail, quest.ID);
    EventTracker::TrackChangeQueststatus(quest.ID, QuestStateClient::Fail);
    GAME_LOG_T(LogTag::DPTaskEvent, "任务失败：ID:{0}\t", quest.ID);
}

void DPTaskEventHandler::CompleteLevelQuests() {
    for (const Ref<QuestData>& quest : GetDpQuestOfLevel(levelID_)) {
        // Failed quests that are still in Process pass this test, which is why IsFail is reset
        // below.
        if (quest->State() != config::QuestState::Process) continue;
        quest->IsFail = false;
        quest->Process = quest->QuestCfg()->CompleteQuestCondition;
        quest->SetState(config::QuestState::Complete);
        dirtyQuestIDs_.insert(quest->ID);
        EventDispatcher::TriggerEvent(EventDef::DpTaskComplete, quest->ID);
    }
}

// Only the quest's progress count changes.
void DPTaskEventHandler::CountProgress(QuestData& quest) {
    // The result of the check is dropped. The guard of its own lets CheckQuestFailCondition go on
    // to mark the quest as failed even if the success condition throws.
    Guarded(quest, [&] {
        const config::QuestDefine& define = *quest.QuestCfg();
        QuestConditionChecker(context_, &quest).CheckQuestCondition(define.Condition, define.ConditionRelation);
    });
}

// --- quests that NPCs give for one room

void DPTaskEventHandler::OnAcceptNPCQuest(int32_t questID) {
    GAME_LOG_T(LogTag::DPTaskEvent, "OnAcceptNPCQuest:{0}", questID);
    const Ref<QuestData> quest = Make<QuestData>(questID, 0, config::QuestState::Process);
    if (!quest->QuestCfg()) return;
    // The ID and the quest are added together and removed together; ReportNpcQuests relies on
    // finding a quest for each ID.
    npcQuestIDs_.push_back(questID);
    quests_.push_back(quest);
    DispatchQuest(quest);
    EventDispatcher::TriggerEvent(EventDef::OnAcceptNPCQuest);
}

// The result reaches the core as an input, so that a playback gets the same. The core opens no way out before it has a
// result, so an undecided quest is reported as failed.
void DPTaskEventHandler::ReportNpcQuests() const {
    for (const int32_t questID : npcQuestIDs_) {
        const QuestData& quest = *FindQuest(questID);
        // Relies on the order of the states: those after Complete count as complete too.
        const bool isComplete = quest.State() >= config::QuestState::Complete;
        if (!quest.IsFail && !isComplete) GAME_ERROR("npc任务{0}状态错啦！", questID);
        InputDispacher::UpdateQuestProgress(isComplete && !quest.IsFail);
    }
}

void DPTaskEventHandler::OnOpenDoor() {
    // Works on a copy, because RemoveNpcQuest erases from npcQuestIDs_ and listeners may change it
    // as well.
    const std::vector<int32_t> accepted = npcQuestIDs_;
    for (const int32_t questID : accepted) {
        const Ref<QuestData> quest(FindQuest(questID));
        if (!quest) continue;
        EventDispatcher::TriggerEvent(EventDef::NpcQuestStateBroadcast, quest.Get());
        if (quest->State() >= config::QuestState::Complete)
            EventDispatcher::TriggerEvent(EventDef::DpTaskComplete, questID);
    }
    // Removal waits until the events are out, so that listeners can still find the quests.
    for (const int32_t questID : accepted) RemoveNpcQuest(questID);
}

void DPTaskEventHandler::RemoveNpcQuest(int32_t questID) {
    std::erase(npcQuestIDs_, questID);
    dirtyQuestIDs_.erase(questID);
    // Holds the quest while its entries are erased, and serves as the value that the lists are
    // searched for.
    const Ref<QuestData> quest(FindQuest(questID));
    std::erase(quests_, quest);
    for (auto& [occasion, quests] : successQuests_) std::erase(quests, quest);
    for (auto& [occasion, quests] : failQuests_) std::erase(quests, quest);
}

} // namespace client
