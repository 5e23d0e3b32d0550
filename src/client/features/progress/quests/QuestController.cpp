/*
 * Keeps the quests in the model in step with the server. InitByQuest fills the model; later,
 * events and callers ask for syncs, which RequestSyncQuest gathers in pendingIDs_ and
 * pendingCallbacks_. SendSync turns what has gathered into one request, and ApplySync writes the
 * reply into the model and raises the events before the callbacks run. A quest completed there can
 * ask for another sync through OnCompleteQuest, which joins the next batch.
 */
#include "client/features/progress/quests/QuestController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/quests/OnHeroStoryCompleteHandler.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/quests/QuestModel.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/CurrentRun.h"
#include "client/services/NamedSteps.h"
#include "config/records/HeroStoryDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/RegionDifficultyDefine.h"
#include "config/records/WorldGrowDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "network/NetManager.h"
#include "platform/loop/Loop.h"

namespace client {

CONTROLLER(QuestController)

NAMED_STEP_WITH(QuestController, InitByQuest, protocol::InitGameQuestDataS2C) {
    if (data.QuestData) QuestController::Instance().InitByQuest(*data.QuestData);
}
NAMED_STEP(QuestController, RequestSyncAllQuests) {
    QuestController::Instance().RequestSyncAllQuests();
}

namespace {

// In the hall there is no run driver, and quests count as in a single-player run.
bool AreQuestsCounted() {
    return !CurrentRun::Instance().IsBooted() || CurrentRun::Instance().IsStartedForSinglePlayerMode();
}

void RunQuestCallback(const Action& callback) {
    if (callback) Loop::Fence("QuestController", callback);
}

void UpdateQuestGuide() {
    QuestGuideController::Instance().CallQuestUpdate();
}

} // namespace

// The server has no status for NotAccept: the client uses it for quests that the server hasn't
// reported, and here also for a status it doesn't know.
config::QuestState ToQuestState(protocol::QuestStatusType status) {
    switch (status) {
    case protocol::QuestStatusType::Process: return config::QuestState::Process;
    case protocol::QuestStatusType::Completed: return config::QuestState::Complete;
    case protocol::QuestStatusType::Rewarded: return config::QuestState::Rewarded;
    }
    GAME_ERROR("未定义行为: {0}", status);
    return config::QuestState::NotAccept;
}

// This model only fills the gap until OnModuleInitialize fetches the registered one, so that
// model_ can be used before.
QuestController::QuestController() : model_(Make<QuestModel>()), syncBatch_(Bind<&QuestController::SendSync>(this)) {}
QuestController::~QuestController() = default;

void QuestController::OnModuleInitialize() {
    // Tearing down first lets this run repeatedly: the old listeners are gone before new ones are
    // added, so one upgrade isn't handled twice.
    OnModuleUninitialize();
    model_ = GetModel<QuestModel>();
    session_.Add(EventDispatcher::Listen(EventDef::CharacterUpgrade, [this](int32_t oldLevel, int, int, int) {
        TryUnlockQuests();
        TryAcceptWorldGrowQuest(oldLevel);
    }));
    session_.Add(EventDispatcher::Listen(EventDef::HeroUpgrade,
                                         [this](int32_t heroID, int) { HandleHeroUpgradeEvent(heroID); }));
}

void QuestController::OnModuleUninitialize() {
    session_.End();
    syncBatch_.Cancel();
    syncRetry_.Stop();
    pendingIDs_.Clear();
    // Callbacks still waiting here are dropped, and neither their onSynced nor their onFailed is
    // called.
    pendingCallbacks_.clear();
}

void QuestController::InitByQuest(const protocol::QuestData& data) {
    model_->Reset();
    IDs behind;
    for (const protocol::QuestInfo& info : data.Quests) {
        if (info.Id == 0) {
            GAME_ERROR("服务器有传ID为0的任务");
            continue;
        }
        // If an ID comes twice, the first entry is kept.
        if (model_->Find(info.Id)) continue;
        const QuestData& quest = model_->Add(Make<QuestData>(info.Id, info.Process, ToQuestState(info.Stats)));
        // Remembers whether the completion was already seen. A quest that arrives complete starts
        // with true, so ApplySync doesn't run OnCompleteQuest for it.
        model_->QuestStateDic[quest.ID] = quest.State() == config::QuestState::Complete;
        if (!quest.QuestCfg()) GAME_ERROR("ID={0}的任务出现错误, {1}", quest.ID, "no configuration");
        if (quest.NeedSyncProcess()) behind.push_back(quest.ID);
    }
    GAME_LOG_T("任务", "[Init]\n {0}", model_->ToString());
    for (const int32_t id : behind) GAME_LOG_T("任务", "需要重新同步的任务:{0}", id);
    if (!behind.empty()) RequestSyncQuest(behind);

    OnHeroStoryCompleteHandler::Init(model_->OnCompleteOccasionDic);
    // The guide is rebuilt from the filled model and the event follows, so listeners find both up
    // to date.
    QuestGuideController::Instance().RefreshByQuest(AllQuests());
    EventDispatcher::TriggerEvent(EventDef::OnQuestGuideUpdate);
}

// --- lookups

Maybe<QuestData> QuestController::GetQuestData(int32_t id) {
    if (id == 0) {
        GAME_ERROR("怎么在查询id: {0}", id);
        return nullptr;
    }
    // An unknown quest is added to the model as NotAccept, so later calls return the same object.
    // This can lengthen the list that AllQuests returns by reference; don't call it for new IDs in
    // a loop over that list.
    if (const Maybe<QuestData> quest = model_->Find(id)) return quest;
    return &model_->Add(Make<QuestData>(id, 0, config::QuestState::NotAccept));
}

// Keeps the order and repetitions of the IDs and drops zeros: 4, 0, 4 gives quest 4 twice.
QuestController::Quests QuestController::GetQuests(std::span<const int32_t> ids) {
    Quests quests;
    for (const int32_t id : ids)
        if (id != 0) quests.emplace_back(GetQuestData(id).Get());
    return quests;
}

const QuestController::Quests& QuestController::AllQuests() const {
    return model_->QuestDataList();
}

// Unlike GetQuestData, this adds nothing to the model; an unknown quest just counts as NotAccept.
config::QuestState QuestController::GetQuestState(int32_t id) const {
    if (id == 0) GAME_ERROR("怎么在查询id: {0}", id);
    const Maybe<QuestData> quest = model_->Find(id);
    return quest ? quest->State() : config::QuestState::NotAccept;
}

QuestController::IDs QuestController::GetQuestByOccasion(config::QuestOccasion occasion) const {
    IDs ids;
    for (const Ref<QuestData>& quest : AllQuests()) {
        // Accepted quests must match the occasion. Those not accepted are included whatever theirs
        // is, as only a sync shows that the server has accepted one. Complete and rewarded quests
        // are left out.
        const bool counts = quest->State() == config::QuestState::Process && quest->Occasions().Contains(occasion);
        if (quest->QuestCfg() && (counts || quest->State() == config::QuestState::NotAccept)) ids.push_back(quest->ID);
    }
    return ids;
}

QuestController::Quests QuestController::GetLevelQuests(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    return level ? GetQuests(level->DPQuestID) : Quests();
}

Maybe<QuestData> QuestController::GetNextRankBreakQuestData() {
    // Table order decides which quest is next. Testing with GetQuestState adds no quests to the
    // model on the way; only the returned one may be added. Null once all are rewarded.
    for (const config::WorldGrowDefine& world : battle::ConfigData().WorldGrow)
        if (world.QuestID != 0 && GetQuestState(world.QuestID) != config::QuestState::Rewarded)
            return GetQuestData(world.QuestID);
    return nullptr;
}

Maybe<const config::WorldGrowDefine> QuestController::GetUpgradeWorldQuest(int32_t oldLevel) {
    const int32_t level = CharacterController::Instance().CharacterLv();
    Maybe<const config::WorldGrowDefine> reached;
    // The last matching row wins: from level 9 to 21, with rows at 10, 20 and 30, it is the row at
    // 20. Null if the upgrade crossed no threshold.
    for (const config::WorldGrowDefine& world : battle::ConfigData().WorldGrow)
        if (world.UnlockNeedCharacterLv > oldLevel && world.UnlockNeedCharacterLv <= level) reached = &world;
    return reached;
}

// --- accepting

void QuestController::TryUnlockQuests() {
    RequestSyncQuest(GetQuestByOccasion(config::QuestOccasion::CharacterLvUp), &UpdateQuestGuide);
}

void QuestController::TryUnlockQuest(int32_t questID) {
    RequestSyncQuest(IDs{questID}, &UpdateQuestGuide);
}

void QuestController::TryAcceptWorldGrowQuest(int32_t oldLevel) {
    const auto world = GetUpgradeWorldQuest(oldLevel);
    if (world && world->QuestID != 0 && GetQuestData(world->QuestID)->State() == config::QuestState::NotAccept)
        TryUnlockGrowQuest(world->QuestID);
}

void QuestController::TryUnlockGrowQuest(int32_t questID) {
    if (GetQuestState(questID) != config::QuestState::NotAccept) {
        GAME_LOG_T("结算流程", "\t 世界任务已接取, QuestID: {0}", questID);
        return;
    }
    GAME_LOG_T("结算流程", "\t 突破任务未接取, QuestID: {0}", questID);
    // The sync waits for this request's callback, because the quest's local state changes only
    // when ApplySync gets the server's new one.
    CharacterController::Instance().RequestTryUnlockWorldQuest(
        session_.Guard([this, questID] { TryUnlockQuest(questID); }));
}

void QuestController::HandleHeroUpgradeEvent(int32_t heroID) {
    IDs ids;
    for (const config::HeroStoryDefine& story : battle::ConfigData().HeroStory)
        if (story.HeroID == heroID) ids.push_back(story.QuestID);
    RequestSyncQuest(ids);
}

// --- syncing

void QuestController::RequestSyncQuest(const IDs& ids, Action onSynced, Action onFailed) {
    // Having nothing to ask counts as success: onSynced runs before this method returns, and no
    // request goes out.
    if (ids.empty()) {
        GAME_LOG_T("任务", "准备请求同步任务, 列表为空, 返回");
        return RunQuestCallback(onSynced);
    }
    if (onSynced || onFailed) pendingCallbacks_.push_back({std::move(onSynced), std::move(onFailed)});
    // Keyed by ID, so overlapping requests merge: {3, 5} and {5, 8} before one send ask for 3, 5
    // and 8 once each. The stored bool isn't read.
    for (const int32_t id : ids) pendingIDs_[id] = true;
    syncBatch_.Request();
}

// Wraps the callbacks in a task. Because onFailed is given, a failed request ends the task with
// false instead of leaving it to the repetition. An empty list gives true at once.
Task<bool> QuestController::SyncQuests(const IDs& ids) {
    const TaskSource<bool> result;
    RequestSyncQuest(
        ids, [result] { result.Complete(true); }, [result] { result.Complete(false); });
    return result.GetTask();
}

void QuestController::RequestSyncQuest(config::QuestOccasion occasion, Action onSynced, Action onFailed) {
    // Where quests don't count, the caller gets onFailed at once and nothing is queued. The
    // overload that takes IDs has no such check.
    if (!AreQuestsCounted()) return RunQuestCallback(onFailed);
    RequestSyncQuest(GetQuestByOccasion(occasion), std::move(onSynced), std::move(onFailed));
}

void QuestController::RequestSyncAllQuests(Action onSynced, Action onFailed) {
    if (!AreQuestsCounted()) return RunQuestCallback(onFailed);
    IDs ids;
    for (const Ref<QuestData>& quest : AllQuests()) ids.push_back(quest->ID);
    RequestSyncQuest(ids, std::move(onSynced), std::move(onFailed));
}

void QuestController::RequestSyncDpTasksByLevelID(int32_t levelID, Action onSynced, Action onFailed) {
    IDs ids;
    // An unknown level yields no IDs and so ends in onSynced, whereas a missing region row below
    // ends in onFailed.
    for (const Ref<QuestData>& quest : GetLevelQuests(levelID)) ids.push_back(quest->ID);
    RequestSyncQuest(ids, std::move(onSynced), std::move(onFailed));
}

void QuestController::RequestSyncRegionDifficultyQuest(int32_t regionID, config::DifficultyType difficulty,
                                                       Delegate<void(const IDs&)> onSynced, Action onFailed) {
    const auto row = battle::ConfigData().GetRegionDifficulty1(regionID, difficulty);
    if (!row) return RunQuestCallback(onFailed);
    GAME_LOG_T("DP任务", "同步地区难度任务");
    const IDs ids(row->DifficultyQuest.begin(), row->DifficultyQuest.end());
    // Holds copies of the IDs and the delegate, since the reply comes after this method has
    // returned.
    const auto handOver = [ids, onSynced] {
        if (onSynced) onSynced(ids);
    };
    RequestSyncQuest(ids, handOver, std::move(onFailed));
}

void QuestController::SendSync() {
    if (pendingIDs_.Count() == 0) return;
    protocol::SyncQuestC2S request;
    // Emptying the pending lists while building the request puts whatever is asked before the
    // reply into the next batch. The handler below owns the IDs and callbacks of this one.
    for (const auto& [id, isPending] : std::exchange(pendingIDs_, {})) request.Ids.push_back(id);
    const auto onReply = [this, ids = request.Ids,
                          callbacks = std::exchange(pendingCallbacks_, {})](const auto& reply) {
        if (reply) {
            if (pendingIDs_.Count() == 0) syncRetry_.Stop(); // others may have failed meanwhile
            Loop::Fence("QuestController", [&] { ApplySync(reply->QuestData.OrEmpty()); });
        } else {
            GAME_ERROR("获取失败, code: {0}, msg is NULL? {1}", reply.Code, reply.Get() == nullptr);
            // The failed IDs join those asked for since, so the repetition covers both.
            for (const int32_t id : ids) pendingIDs_[id] = true;
            syncRetry_.Plan();
        }
        // Runs after ApplySync, so callbacks see the new states. A callback that asks for another
        // sync adds to pendingCallbacks_, not to the list in this loop. One with an onFailed is
        // finished after a failure, even though its IDs are sent again.
        for (const SyncCallbacks& one : callbacks) {
            if (!reply && !one.onFailed)
                pendingCallbacks_.push_back(one); // it gets the result of the repetition
            else
                RunQuestCallback(reply ? one.onSynced : one.onFailed);
        }
    };
    network::NetManager::Call<protocol::MessageID::SyncQuest>(request, session_.Guard(onReply));
}

void QuestController::ApplySync(const protocol::QuestData& data) {
    using enum config::QuestState;
    IDs completed;
    IDs rewarded;
    for (const protocol::QuestInfo& info : data.Quests) {
        // The Ref holds the quest while listeners run. GetQuestData returns null for the ID 0, and
        // that entry is skipped.
        const Ref<QuestData> quest = GetQuestData(info.Id).Get();
        if (!quest) continue;
        const config::QuestState state = ToQuestState(info.Stats);
        // The comparisons in this loop need the old state, so ChangeState comes last. Listeners of
        // AcceptNewQuest therefore still see the old state and progress.
        if (quest->State() == NotAccept && state != NotAccept)
            EventDispatcher::TriggerEvent(EventDef::AcceptNewQuest, quest.Get());
        const auto seenComplete = model_->QuestStateDic.find(info.Id);
        // The exchange marks the completion as seen: the first Complete turns false into true and
        // runs OnCompleteQuest, a repeated one finds true and doesn't.
        if (state == Complete && seenComplete != model_->QuestStateDic.end() &&
            !std::exchange(seenComplete->second, true))
            OnCompleteQuest(*quest);
        quest->Process = info.Process;
        // A repeated Complete isn't listed again, because the old state is no longer Process.
        if (quest->State() == Process && state == Complete) completed.push_back(info.Id);
        if (quest->State() != Rewarded && state == Rewarded) rewarded.push_back(info.Id);
        quest->ChangeState(state);
    }
    // Raised after the loop, when the whole reply is in the model. The list may be empty, so
    // listeners must cope with that.
    EventDispatcher::TriggerEvent(EventDef::QuestComplete, completed);
    for (const int32_t id : rewarded) EventDispatcher::TriggerEvent(EventDef::QuestRewarded, id);
    EventDispatcher::TriggerEvent(EventDef::OnQuestGuideUpdate);
    GAME_LOG_T("任务", "[ReceiveSyncQuest]\n {0}", model_->ToString());
    EventDispatcher::TriggerEvent(EventDef::QuestUpdate);
    AnnounceChange();
}

void QuestController::AnnounceChange() {
    model_->SendEvent(ModelEvent::OnQuestChanged);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::AppointQuestState);
}

void QuestController::OnCompleteQuest(const QuestData& quest) {
    const auto occasion = model_->OnCompleteOccasionDic.find(quest.ID);
    // For a hero's story quest this syncs the quests that wait for such stories. If quests don't
    // count in the current run, no request is queued.
    if (occasion != model_->OnCompleteOccasionDic.end()) RequestSyncQuest(occasion->second);
}

} // namespace client
