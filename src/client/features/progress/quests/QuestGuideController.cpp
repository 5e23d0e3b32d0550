/*
 * Tracks the guide quests and the daily quests in a model of its own, on top of the records that
 * QuestController owns. RefreshByQuest has to run first, since it indexes the tables and fills the
 * model. Later changes go through CallQuestUpdate: an unlock request, a sync of the newly unlocked
 * guides, a sync of everything, and a rebuild that tells the windows. Daily quests are also
 * replaced as a whole when the server sends a new list. The listeners and the reply to the unlock
 * request are tied to session_, which ends with the module.
 */
#include "client/features/progress/quests/QuestGuideController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/analytics/CountForLog.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/quests/DailyQuestUnlocker.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/QuestGuideModel.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/HeroStoryDefine.h"
#include "config/records/QuestColDefine.h"
#include "config/records/QuestGuideDefine.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "platform/loop/Loop.h"

#include <algorithm>

namespace client {

CONTROLLER(QuestGuideController)

NAMED_STEP_WITH(QuestGuideController, RefreshDailyQuest, protocol::RefreshGameDataS2C) {
    QuestGuideController::Instance().RefreshDailyQuest(data.DailyQuestInfo.Get());
}

RED_POINT_HANDLER(QuestGuidePointHandler) {
    // Both signals are needed: a new daily list sends only the command, while a claimed reward
    // raises only the event.
    handler.Dot(RPath::Quest, [] { return QuestGuideController::Instance().HasReward(); })
        .On(EventDef::OnQuestGuideUpdate)
        .OnCommand(UICMD::OnDailyQuestUpdated);
}

namespace {

// Columns of the QuestCol table with IDs from 100 to 199, both included, hold the daily quests.
constexpr int32_t FirstDailyQuestColID = 100;
constexpr int32_t LastDailyQuestColID = 199;

bool IsOpenQuestState(config::QuestState state) {
    return state == config::QuestState::Process || state == config::QuestState::Complete;
}

} // namespace

QuestGuideController::QuestGuideController()
    : model_(Make<QuestGuideModel>()), unlockBatch_(Bind<&QuestGuideController::RequestTryUnlockQuestGuide>(this)) {}
QuestGuideController::~QuestGuideController() = default;

void QuestGuideController::OnModuleInitialize() {
    // Ends an earlier session first; otherwise a second initialization would leave each listener
    // registered twice.
    OnModuleUninitialize();
    model_ = GetModel<QuestGuideModel>();
    session_.Add(
        EventDispatcher::Listen(EventDef::WorldLevelUpgrade, [this](int, int) { OnWorldRankupRefreshDailyQuest(); }));
    session_.Add(EventDispatcher::Listen(EventDef::AcceptNewQuest, [this](QuestData* quest) {
        // A newly accepted guide quest starts a whole update. Other quests are ignored here.
        if (IsQuestGuideByQuestID(quest->ID)) CallQuestUpdate();
    }));
}

void QuestGuideController::OnModuleUninitialize() {
    session_.End();
    unlockBatch_.Cancel();
    // Callbacks still waiting for an update are dropped without being run.
    onQuestGuideUpdated_.clear();
    visit_.reset();
}

// At the login, because that may switch to the tables of the player's configuration group.
void QuestGuideController::IndexTables() {
    guideIDByQuestID_.clear();
    for (const config::QuestGuideDefine& guide : battle::ConfigData().QuestGuide)
        guideIDByQuestID_.try_emplace(guide.QuestID, guide.ID);
    dailyQuestIDs_.clear();
    for (const config::QuestColDefine& column : battle::ConfigData().QuestCol)
        if (column.ID >= FirstDailyQuestColID && column.ID <= LastDailyQuestColID)
            dailyQuestIDs_.insert(column.QuestID.begin(), column.QuestID.end());
}

void QuestGuideController::RefreshByQuest(const Quests& quests) {
    // Has to come before the loop, which looks up guide IDs in the index built here.
    IndexTables();
    model_->Reset();
    for (const Ref<QuestData>& quest : quests) {
        if (!IsOpenQuestState(quest->State())) continue;
        // Daily quests are tracked under their quest ID, guide quests under the ID of their guide.
        // A quest that is both counts as daily.
        if (IsDailyQuest(quest->ID)) {
            model_->TrackQuestGuideProgress(QuestType::Daily, quest->ID, quest);
            model_->DailyQuestIDList.push_back(quest->ID);
        } else if (IsQuestGuideByQuestID(quest->ID)) {
            model_->TrackQuestGuideProgress(QuestType::Guide, GetGuideQuestIDByQuestID(quest->ID), quest);
        }
    }
    nextDailyQuestRefreshTime_ = TimeUtility::NextDay();
    model_->SortDailyQuestID();

    // One guarded callback serves all guides that are still locked. Each later unlock leads to
    // CallQuestUpdate, where requests are batched.
    const UnlockCallback update{"QuestGuideController.CallQuestUpdate", session_.Guard([this] { CallQuestUpdate(); })};
    for (const config::QuestGuideDefine& guide : battle::ConfigData().QuestGuide)
        if (!UnlockManager::Instance().IsUnlocked(guide.UnlockCondition, guide.UnlockConditionOperation, update, false))
            GAME_LOG_T("任务", "ID为:{0}的见闻任务没有解锁,注册解锁事件", guide.ID);
    // Builds the guide list from the records at hand, without asking the server.
    OnQuestUpdated();
}

// --- the update: unlock request, sync of the new quests, sync of all, rebuild

void QuestGuideController::CallQuestUpdate(Action onUpdated) {
    // The callback reports the end of an update, not its success, as failures run it too. If an
    // update is already under way, the callback runs when that one ends.
    if (onUpdated) onQuestGuideUpdated_.push_back(std::move(onUpdated));
    unlockBatch_.Request();
}

void QuestGuideController::RequestTryUnlockQuestGuide() {
    const auto onReply = [this](const auto& reply) {
        // An error ends the chain: waiting callers are released, but the model stays as it was and
        // no window is told.
        if (reply.Code != protocol::Code::Success) {
            GAME_ERROR("获取每日任务失败, code: {0}", reply.Code);
            return RunUpdateCallbacks();
        }
        // A success without a body doesn't say what was unlocked, so everything is synced. An
        // empty list says that nothing is new, and the records at hand will do.
        if (!reply) return SyncAllQuestGuide();
        if (reply->Ids.empty()) return OnQuestUpdated();
        SyncUnlockedGuides(reply->Ids);
    };
    network::NetManager::Call<protocol::MessageID::TryUnlockQuestGuide>({}, session_.Guard(onReply));
}

void QuestGuideController::SyncUnlockedGuides(const std::vector<int32_t>& guideIDs) {
    std::vector<int32_t> questIDs;
    for (const int32_t id : guideIDs) {
        // The reply holds guide IDs, whereas a sync wants quest IDs. Guides that are tracked
        // already are left to the full sync that follows.
        if (model_->QuestDic.ContainsKey(QuestType::Guide, id)) continue;
        if (const Maybe<QuestData> quest = QuestGuideData{id}.GetQuestData()) questIDs.push_back(quest->ID);
    }
    // If every guide was skipped the list is empty, which succeeds at once, so the chain still
    // goes on to SyncAllQuestGuide.
    QuestController::Instance().RequestSyncQuest(questIDs, Bind<&QuestGuideController::SyncAllQuestGuide>(this),
                                                 Bind<&QuestGuideController::RunUpdateCallbacks>(this));
}

void QuestGuideController::SyncAllQuestGuide() {
    std::vector<int32_t> ids;
    for (const config::QuestGuideDefine& guide : battle::ConfigData().QuestGuide) ids.push_back(guide.QuestID);
    ids.insert(ids.end(), model_->DailyQuestIDList.begin(), model_->DailyQuestIDList.end());
    QuestController::Instance().RequestSyncQuest(ids, Bind<&QuestGuideController::OnQuestUpdated>(this),
                                                 Bind<&QuestGuideController::RunUpdateCallbacks>(this));
}

void QuestGuideController::OnQuestUpdated() {
    QuestController& quests = QuestController::Instance();
    for (const config::QuestGuideDefine& guide : battle::ConfigData().QuestGuide) {
        // The lookup creates a NotAccept record for a quest not seen before, which the next line
        // then skips. Rewarded guides pass and stay tracked; the lists filter them out later.
        const Maybe<QuestData> quest = quests.GetQuestData(guide.QuestID);
        if (!quest || quest->State() == config::QuestState::NotAccept || !LockGate::Of(guide).IsOpen()) continue;
        model_->AddQuestGuideID(guide.ID);
        model_->TrackQuestGuideProgress(QuestType::Guide, guide.ID, quest);
    }
    for (const Ref<QuestData>& quest : quests.GetQuests(model_->DailyQuestIDList))
        if (quest->State() != config::QuestState::NotAccept)
            model_->TrackQuestGuideProgress(QuestType::Daily, quest->ID, quest);
    // Runs after the model is rebuilt and before the windows are told, so the callbacks already
    // see the new state.
    RunUpdateCallbacks();
    EventDispatcher::TriggerEvent(EventDef::OnQuestGuideUpdate);
    SendCmd(UICMD::OnQuestGuideUpdated);
}

void QuestGuideController::RunUpdateCallbacks() {
    // The list is taken out before the first call. A callback that asks for another update thus
    // adds to a fresh list, and not to the one being walked.
    for (const Action& callback : std::exchange(onQuestGuideUpdated_, {}))
        Loop::Fence("QuestGuideController", callback);
}

// --- guide quests

std::vector<QuestGuideData> QuestGuideController::GetAllQuestGuideDataList() {
    model_->SortQuestGuideID();
    std::vector<QuestGuideData> guides;
    for (const int32_t id : model_->QuestGuideIDList)
        if (model_->StateOf(QuestType::Guide, id) != config::QuestState::Rewarded && QuestGuideData{id}.IsShow())
            guides.push_back({id});
    return guides;
}

std::vector<AdventureMainShowQuestData> QuestGuideController::GetQuestGuideBoxCurrentShowList() const {
    const int32_t capacity = ARPGBasicConfig::Instance().MainUIShowMaxQuestCount;
    std::vector<AdventureMainShowQuestData> shown;
    const auto add = [&](QuestType type, int32_t id, config::QuestState state) {
        // Only quests in progress take a place; a complete one doesn't. Daily quests are added
        // first, so with a capacity of 3 and two running dailies, one guide still fits.
        if (state == config::QuestState::Process && std::ssize(shown) < capacity) shown.push_back({type, id});
    };
    if (IsUnlockDailyQuest())
        for (const int32_t id : model_->DailyQuestIDList)
            add(QuestType::Daily, id, QuestController::Instance().GetQuestState(id));
    for (const int32_t id : model_->QuestGuideIDList)
        if (QuestGuideData{id}.IsShow()) add(QuestType::Guide, id, model_->StateOf(QuestType::Guide, id));
    return shown;
}

bool QuestGuideController::IsQuestGuideUnlock() const {
    // Tracked daily quests count here as well, not just guides.
    return model_->QuestDic.Count() > 0;
}

int32_t QuestGuideController::GetQuestGuideDefineByQuestID(int32_t questID) const {
    // The check keeps at() from throwing for a quest that has no guide; such a quest gives -1.
    return IsQuestGuideByQuestID(questID) ? guideIDByQuestID_.at(questID) : -1;
}

int32_t QuestGuideController::GetGuideQuestIDByQuestID(int32_t questID) const {
    // Turns the -1 for a quest without a guide into 0, and leaves guide IDs as they are.
    return std::max(0, GetQuestGuideDefineByQuestID(questID));
}

void QuestGuideController::RewardQuestGuide(int32_t guideID) {
    model_->RewardQuestGuideID(guideID);
    // The update is only requested here and ends later. The event is raised right away, so that
    // the red dot is judged again without waiting for the server.
    CallQuestUpdate();
    EventDispatcher::TriggerEvent(EventDef::OnQuestGuideUpdate);
}

bool QuestGuideController::HasReward() const {
    return HasUnRewardedDailyQuest() || HasQuestGuideReward();
}

bool QuestGuideController::HasQuestGuideReward() const {
    return std::ranges::any_of(model_->QuestDic[QuestType::Guide], [](const auto& entry) {
        // A completed guide that isn't shown must not light the dot.
        return entry.second->State() == config::QuestState::Complete && QuestGuideData{entry.first}.IsShow();
    });
}

bool QuestGuideController::ClearQuestGuide() const {
    // Clears nothing: it tells whether no visible guide is left in progress or waiting for its
    // claim. An empty list gives true.
    return std::ranges::none_of(model_->QuestGuideIDList, [this](int32_t id) {
        return IsOpenQuestState(model_->StateOf(QuestType::Guide, id)) && QuestGuideData{id}.IsShow();
    });
}

// --- daily quests

bool QuestGuideController::IsUnlockDailyQuest() {
    return UnlockManager::Instance().GetUnlocker<DailyQuestUnlocker>()->DailyQuestUnlockState;
}

void QuestGuideController::RefreshDailyQuest() {
    // Only asks. The answer arrives in the RefreshDailyQuest step near the top, which passes the
    // new list to the overload below.
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshDailyQuest);
}

void QuestGuideController::RefreshDailyQuest(const protocol::DailyQuestRefreshInfo* info) {
    if (!info) return GAME_WARNING("刷新每日任务的数据为空");
    nextDailyQuestRefreshTime_ = TimeUtility::NextDay();
    model_->QuestDic.Remove(QuestType::Daily);
    if (info->Ids.empty()) return;
    // Yesterday's begin anew when their day comes again. Syncs don't mention them until then.
    for (const Ref<QuestData>& quest : QuestController::Instance().GetQuests(model_->DailyQuestIDList)) {
        // Needs yesterday's list, so it has to run before the list is replaced. With 1, 2, 3
        // yesterday and 3, 4 today, quests 1 and 2 are reset while 3 keeps its progress.
        if (std::ranges::count(info->Ids, quest->ID) > 0) continue;
        quest->Process = 0;
        quest->SetState(config::QuestState::NotAccept);
    }
    model_->DailyQuestIDList = info->Ids;
    model_->SortDailyQuestID();
    // After a failed sync the list shows the records as they are.
    const Action track = Bind<&QuestGuideController::OnRequestDailyQuestUpdated>(this);
    QuestController::Instance().RequestSyncQuest(model_->DailyQuestIDList, track, track);
    // Windows are told of the new list here, and again by the callback when the sync has ended.
    SendCmd(UICMD::OnDailyQuestUpdated);
}

void QuestGuideController::OnRequestDailyQuestUpdated() {
    for (const Ref<QuestData>& quest : QuestController::Instance().GetQuests(model_->DailyQuestIDList))
        model_->TrackQuestGuideProgress(QuestType::Daily, quest->ID, quest);
    SendCmd(UICMD::OnDailyQuestUpdated);
}

QuestGuideController::Quests QuestGuideController::GetAllDailyQuestDataList() {
    model_->SortDailyQuestID();
    Quests quests = QuestController::Instance().GetQuests(model_->DailyQuestIDList);
    // Works on the returned copy, so the model's list still holds the claimed quests.
    std::erase_if(quests, [](const auto& quest) { return quest->State() == config::QuestState::Rewarded; });
    return quests;
}

void QuestGuideController::RewardDailyQuest(int32_t questID) {
    model_->RewardDailyQuest(questID);
    EventDispatcher::TriggerEvent(EventDef::OnQuestGuideUpdate);
}

bool QuestGuideController::HasUnRewardedDailyQuest() const {
    // While the daily quests are locked the answer is false, even if a tracked one is complete.
    return IsUnlockDailyQuest() && std::ranges::any_of(model_->DailyQuestIDList, [this](int32_t id) {
               return model_->StateOf(QuestType::Daily, id) == config::QuestState::Complete;
           });
}

// --- other quests

QuestGuideController::Quests QuestGuideController::GetAllHeroQuests(int32_t heroID) {
    std::vector<int32_t> ids;
    for (const config::HeroStoryDefine& story : battle::ConfigData().HeroStory)
        if (story.HeroID == heroID) ids.push_back(story.QuestID);
    // Stories whose quest isn't accepted yet are included, because GetQuests creates a record for
    // them. The order is that of the table.
    return QuestController::Instance().GetQuests(ids);
}

bool QuestGuideController::CheckCharacterLvQuest() {
    const int32_t level = CharacterController::Instance().CharacterLv();
    for (const config::CharacterGrowDefine& row : battle::ConfigData().CharacterGrow) {
        // Row IDs are compared with the character's level, and the rows must be in ascending
        // order: at level 20 the loop stops at the first ID above 20. A QuestID of 0 means that
        // the level has no quest.
        if (row.ID > level) break;
        if (row.QuestID != 0 && QuestController::Instance().GetQuestState(row.QuestID) == config::QuestState::Complete)
            return true;
    }
    return false;
}

bool QuestGuideController::HasViewedRankUpMission() const {
    return model_->HasViewedRankUpMission();
}

void QuestGuideController::SetHasViewedRankUpMission(bool hasViewed) {
    model_->SetHasViewdRankUpMissonState(hasViewed);
}

void QuestGuideController::OnWorldRankupRefreshDailyQuest() {
    // A higher world level makes the rank-up mission count as not viewed again, before a new daily
    // list is requested.
    SetHasViewedRankUpMission(false);
    RefreshDailyQuest();
}

void QuestGuideController::CountVisit(int32_t Visit::*counter, std::string_view log) {
    // The member pointer picks which counter of the visit is meant, so one method serves them all.
    // Without an open visit nothing is counted.
    if (visit_) CountForLog((*visit_).*counter, log);
}

} // namespace client
