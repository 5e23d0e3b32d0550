/*
 * Keeps the state of one score race mode in step with the server and answers questions about its
 * levels, grades and daily tasks. Start must come first, since nearly all methods read the model
 * it sets; the server's reply then fills that model. Scores enter through UpdateTaskProcess, and
 * the grade and task queries derive their answers from them. A claim marks the model only after
 * the server agrees, then stores the items and tells the screens. Runs and sweeps both send the
 * chosen challenge level first and go no further if that fails.
 */
#include "client/features/adventure/racing/BaseRacingController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Mode.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/LevelUnlocker.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/adventure/racing/RacingEvents.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/run/MsgTranslator.h"
#include "client/run/RogueLikeGame.h"
#include "client/session/SessionEvents.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RacingGradeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

using config::ItemChangeReason;
using config::PlayMode;
using protocol::MessageID;

Maybe<BaseRacingController> BaseRacingController::Find(PlayMode playMode) {
    if (playMode == PlayMode::Racing) return &RacingController::Instance();
    if (playMode == PlayMode::BossRush) return &BossRushController::Instance();
    return nullptr;
}

// A retry passes no callback, so a callback given to a refused request is dropped and not run by a
// later success.
BaseRacingController::BaseRacingController(const RacingTraits& traits)
    : traits_(traits), retry_([this] { RequestRacingInfo(); }) {}

void BaseRacingController::Start(BaseRacingModel* model) {
    model_ = model;
    // The free sweeps drop to zero at once and stay there until new state arrives. MopUpAsync
    // relies on this to notice that the day has changed during a request.
    listeners_.Add(
        EventDispatcher::Listen(UICMD::PassDay, [this](const ViewCmd&) { model_->SetFreeMopUpRemaining(0); }));
    // A subscription may give more free sweeps a day. Only the server knows how many of them are left.
    listeners_.Add(EventDispatcher::Listen(EventDef::OnSubscriptionSync, [this](SubscribeData*) {
        if (isInitialized_) RequestRacingInfo();
    }));
}

// The model keeps its scores. Clearing `isInitialized_` makes CurrentGradeID return 0 and stops
// the subscription event from asking for state until InitWithRsp has run again.
void BaseRacingController::Stop() {
    listeners_.End();
    requests_.Cancel();
    retry_.Stop();
    LastMaxScoreToday = 0;
    isInitialized_ = false;
}

void BaseRacingController::SendModeCmd(const framework::Command<PlayMode>& cmd) const {
    framework::SendViewCmd(cmd, traits_.PlayMode);
}

// --- the state from the server

void BaseRacingController::InitWithRsp(const protocol::GetRacingInfoS2C& info) {
    model_->InitWithRSP(info);
    // Must follow the filling of the model: the progress that the server reports counts as already
    // shown.
    LastMaxScoreToday = model_->MaxScoreToday;
    isInitialized_ = true;
}

void BaseRacingController::RequestRacingInfo(Action callback) {
    // The coroutine gets its state as parameters, which are kept in its frame. Captures would live
    // in the lambda object, which is gone once this method returns, while the coroutine may still
    // be waiting.
    const auto request = [](BaseRacingController& self, Action done) -> Task<> {
        if (co_await self.RefreshRacingInfo() && done) done();
    };
    requests_.Run(request(*this, std::move(callback)));
}

Task<bool> BaseRacingController::RefreshRacingInfo() {
    const protocol::GetRacingInfoC2S request{.PlayMode = static_cast<int32_t>(traits_.PlayMode)};
    // An earlier request that is still in flight may bring the state of yesterday.
    const auto reply = co_await requests_.Ask<MessageID::GetRacingInfo>(request, {.guard = RequestGuard::None});
    if (!reply) {
        EngineLog::Error(Format("请求获取玩法信息失败, code: {0}, msg is null? {1}", reply.Code, !reply.Get()));
        retry_.Plan();
        co_return false;
    }
    // Any success makes a planned repeat pointless, whichever request brought it.
    retry_.Stop();
    // The model is filled before the command goes out, so screens that react to it read the new
    // state.
    InitWithRsp(*reply);
    SendModeCmd(UICMD::RacingInfoUpdate);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::GainedRacingTask);
    co_return true;
}

// --- levels

BaseRacingController::Levels BaseRacingController::AllRacingLevels() const {
    // The pointers lead into the config table and own nothing.
    Levels levels;
    for (const config::LevelDefine& level : battle::ConfigData().Level)
        if (level.PlayMode == traits_.PlayMode) levels.push_back(&level);
    return levels;
}

// `index` counts within AllRacingLevels, not in the whole level table. An index outside that list
// gives false.
bool BaseRacingController::IsLevelAvailable(int32_t index) const {
    const Levels levels = AllRacingLevels();
    if (index < 0 || index >= std::ssize(levels)) return false;
    const config::LevelDefine& level = *levels[static_cast<size_t>(index)];
    // The first level is listed in any case, as is one without conditions. Otherwise the level
    // must be unlocked or meet its first condition; further conditions don't matter here. The call
    // to IsUnlocked may also send an unlock request.
    return index == 0 || level.UnlockCondition.empty() || IsUnlocked(level.ID) ||
           UnlockManager::IsUnlocked(level.UnlockCondition[0]);
}

bool BaseRacingController::IsUnlocked(int32_t levelID) const {
    if (AdventureController::Instance().IsUnlocked(levelID)) return true;
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    const auto unlocker = UnlockManager::Instance().GetUnlocker<LevelUnlocker>();
    // The call that sends the request still returns false. The level counts as unlocked only in a
    // later call, once AdventureController knows of it.
    if (level && unlocker && LockGate::Of(*level).IsOpen()) unlocker->RequestTryUnlockLevel();
    return false;
}

void BaseRacingController::UnlockLevel(int32_t levelID) {
    framework::SendViewCmd(UICMD::RacingLevelUnlocked, levelID);
}

// Uses the first challenge ID of the level and creates its item at level 0 if there is none yet.
// The returned reference points into the LevelData, so a change through it is seen by others who
// use that level.
ChallengeItemData& BaseRacingController::GetChallengeItemData(int32_t levelID) {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    const int32_t challengeID = level->LevelDefine().LevelChallengeID.Get(0);
    if (!level->GetCusChallengeItemData(challengeID)) level->AddCustomChallengeItem({challengeID, 0});
    ChallengeItemData& item = *level->GetCusChallengeItemData(challengeID);
    // The stored choice wins over the item. A level changed on the item is therefore lost at the
    // next call unless RefreshChallengeSetting has put it into the model first.
    if (const int32_t* stored = model_->LevelIDToChallengeLvDic.Find(levelID))
        item.Level = *stored;
    else
        RefreshChallengeSetting(levelID);
    return item;
}

void BaseRacingController::RefreshChallengeSetting(int32_t levelID) {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    const auto item = level->GetCusChallengeItemData(level->LevelDefine().LevelChallengeID.Get(0));
    // A locked level gets no entry in the model, so its item keeps the level it has.
    if (!item || !level->IsUnlocked()) return;
    const auto first = battle::ConfigData().GetLevelChallenge1(item->ID, 1);
    // Without a table row for challenge level 1 the limit becomes 0.
    const int32_t highest = first ? config::LevelChallengeExtension::GetMaxLevel(*first) : 0;
    // The lower of the two limits applies: with 10 levels in the table and a cap of 6, the model
    // gets 6 as the highest.
    model_->SetChallengeLevel(levelID, item->Level, std::min(highest, ChallengeLevelCap(levelID)));
    // Read back because the model has the last word on the level; item and model must agree
    // afterwards.
    item->Level = model_->LevelIDToChallengeLvDic[levelID];
}

Task<bool> BaseRacingController::RequestSetBossChallengeLevel(int32_t levelID) {
    // Must come before GetChallengeItemData, which would otherwise overwrite a fresh choice on the
    // item with the older one from the model.
    RefreshChallengeSetting(levelID);
    const int32_t challengeLv = GetChallengeItemData(levelID).Level;
    const protocol::SetBossChallengeLevelC2S request{.LevelId = levelID, .ChallengeLevel = challengeLv};
    const auto reply = co_await requests_.Ask<MessageID::SetBossChallengeLevel>(request);
    if (!reply && !reply.IsDuplicate)
        EngineLog::Error(
            Format("服务端错误码：{0};设置LevelID:{1}的挑战等级为{2}失败,请检查服务器关于消息"
                   "SetLevelContainChallengeLevelC2S是否有错误提示",
                   reply.Code, levelID, challengeLv));
    // A duplicate gives false as well, though without an error in the log. The callers then stop,
    // so a repeated tap doesn't start a second run or sweep.
    co_return static_cast<bool>(reply);
}

bool BaseRacingController::CanStart(int32_t levelID) {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    // Checks the energy of a single run; a sweep multiplies it by its count in PayForMopUp.
    const auto cost = StuffFactory::GenerateToken(level->EnergyCostType(), level->ActualEnergyCost());
    return RogueLikeGame::CheckCanStartFight(cost);
}

void BaseRacingController::StartFight(int32_t levelID, int32_t modeID, int32_t partners) {
    requests_.Run(StartFightAsync(levelID, modeID, partners));
}

Task<> BaseRacingController::StartFightAsync(int32_t levelID, int32_t modeID, int32_t partners) {
    // The run is requested only after the server has accepted the challenge level, so that both
    // sides play the same one.
    if (!co_await RequestSetBossChallengeLevel(levelID)) co_return;
    AdventureController::Instance().SelectChallengeLevel(levelID, modeID);
    RogueLikeGame::Instance().RequestStartFight({.level = levelID, .mode = modeID, .partners = partners});
}

// --- grades

std::vector<const config::RacingGradeDefine*> BaseRacingController::Grades() const {
    std::vector<const config::RacingGradeDefine*> grades;
    for (const config::RacingGradeDefine& grade : battle::ConfigData().RacingGrade)
        if (grade.GradeType == traits_.PlayMode) grades.push_back(&grade);
    // MinRacingGradeID and MaxRacingGradeID take the first and last element, and CurrentGradeID
    // walks the list upwards; all three need this order.
    std::ranges::stable_sort(grades, {}, &config::RacingGradeDefine::ID);
    return grades;
}

int32_t BaseRacingController::MaxRacingGradeID() const {
    const auto grades = Grades();
    return grades.empty() ? 0 : grades.back()->ID;
}

int32_t BaseRacingController::MinRacingGradeID() const {
    const auto grades = Grades();
    return grades.empty() ? 0 : grades.front()->ID;
}

Maybe<const config::RacingGradeDefine> BaseRacingController::GetRacingGradeByID(int32_t gradeID) const {
    return battle::ConfigData().GetRacingGrade1(gradeID, traits_.PlayMode);
}

int32_t BaseRacingController::GetMaxRacingGradeIDCanPassToday() const {
    const auto grade = GetRacingGradeByID(model_->RacingGrade);
    // The limit is the day's grade plus the grades it may skip, but never beyond the last one:
    // grade 5 with a skip of 2 gives 7, or 6 if the table ends there. An unknown grade gives 0.
    return grade ? std::min(model_->RacingGrade + grade->SkipGradeNum, MaxRacingGradeID()) : 0;
}

bool BaseRacingController::IsRacingGradePassed(int32_t gradeID) const {
    // Grades below the historical maximum pass whatever the score, even before today's limit is
    // looked at. With a maximum of 4 and a limit of 6, grade 3 is passed, grade 7 is not, and
    // grades 4 to 6 depend on the best score.
    if (gradeID < model_->HistoryMaxRacingGrade) return true;
    if (gradeID > GetMaxRacingGradeIDCanPassToday()) return false;
    const auto grade = GetRacingGradeByID(gradeID);
    return grade && MaxScore() >= grade->MaxTaskGoal;
}

bool BaseRacingController::RacingGradeCanAward(int32_t gradeID) const {
    return IsRacingGradePassed(gradeID) && !HasRacingGradeAwarded(gradeID);
}

void BaseRacingController::RequestGetRacingGradeReward(int32_t gradeID, Granted onGranted) {
    const protocol::GetRacingGradeRewardC2S request{.PlayMode = static_cast<int32_t>(traits_.PlayMode),
                                                    .GradeId = gradeID};
    requests_.Ask<MessageID::GetRacingGradeReward>(request, [=, this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply)
            return EngineLog::Error(Format("GetRacingGradeReward消息获取{0}的ID{1}升级奖励错误,code{2}",
                                           traits_.PlayMode, gradeID, reply.Code));
        // Set before Grant, whose command makes screens ask again which rewards are left; the
        // grade must no longer look claimable by then.
        model_->GradeIDToMaxRewardGained[gradeID] = true;
        Grant(reply->Rewards, onGranted);
    });
}

int32_t BaseRacingController::CurrentGradeID() const {
    // Before the first reply the scores say nothing about the player.
    if (!isInitialized_) return 0;
    int32_t id = 0;
    int32_t goal = 0;
    // Picks the grade with the highest goal that the best score reaches: with goals of 100, 200
    // and 300 and a score of 250 it is the second. Between equal goals the higher ID wins, because
    // the list is sorted by ID.
    for (const config::RacingGradeDefine* grade : Grades())
        if (grade->MaxTaskGoal >= goal && grade->MaxTaskGoal <= MaxScore()) {
            id = grade->ID;
            goal = grade->MaxTaskGoal;
        }
    // std::clamp requires that the upper bound is not below the lower one, hence the inner
    // maximum. A score that is worth more than today's limit is reported as that limit.
    id = std::clamp(id, 0, std::max(0, GetMaxRacingGradeIDCanPassToday()));
    if (traits_.PlayMode == PlayMode::Racing)
        GAME_LOG_T("局外打点", "默认属性：当前悬赏进度:{0}", id);
    else
        GAME_LOG_T("局外打点", "默认属性：当前斗技进度:{0}", id);
    return id;
}

// --- tasks of the day

BaseRacingController::Tasks BaseRacingController::GetPresentTasks(int32_t score) const {
    Tasks tasks;
    const auto grade = GetRacingGradeByID(model_->RacingGrade);
    // Without a grade for the day there are no tasks, and the caller gets an empty list.
    if (!grade) return tasks;
    for (int32_t i = 0; i < grade->MinTaskGoal.Count(); i++) {
        const int32_t goal = grade->MinTaskGoal[i];
        // Awarded is tested before the score, so a claimed task stays claimed whatever score is
        // passed in. With goals of 100 and 200, a score of 150 and the first reward taken, the
        // states are Awarded and Doing.
        tasks.push_back({.Grade = model_->RacingGrade,
                         .Index = i,
                         .Goal = goal,
                         .Reward = StuffFactory::Generate(grade->MinRewardGoodsType.Get(i),
                                                          grade->MinRewardGoodsID.Get(i), grade->MinRewardNum.Get(i)),
                         .Status = IsMinTaskAwarded(i) ? RacingTaskStatus::Awarded
                                   : score >= goal     ? RacingTaskStatus::Finished
                                                       : RacingTaskStatus::Doing});
    }
    return tasks;
}

bool BaseRacingController::IsAllMinTasksFinishedToday() const {
    // Looks only at the last goal, which works as long as the table lists the goals in rising
    // order. A grade without goals counts as unfinished.
    const auto grade = GetRacingGradeByID(model_->RacingGrade);
    return grade && !grade->MinTaskGoal.empty() &&
           MaxScoreToday() >= grade->MinTaskGoal[grade->MinTaskGoal.Count() - 1];
}

bool BaseRacingController::HasMinTaskCanReward() const {
    const auto grade = GetRacingGradeByID(model_->RacingGrade);
    // The grade is tested in the loop condition, so a missing one ends the loop before it is read.
    for (int32_t i = 0; grade && i < grade->MinTaskGoal.Count(); i++)
        if (grade->MinTaskGoal[i] <= MaxScoreToday() && !IsMinTaskAwarded(i)) return true;
    return false;
}

bool BaseRacingController::HasMaxTaskCanReward() const {
    const int32_t highest = GetMaxRacingGradeIDCanPassToday();
    // Today's limit applies here too: a score high enough for a later grade doesn't make that
    // grade's reward claimable yet.
    return std::ranges::any_of(Grades(), [&](const config::RacingGradeDefine* grade) {
        return grade->ID <= highest && grade->MaxTaskGoal <= MaxScore() && !HasRacingGradeAwarded(grade->ID);
    });
}

void BaseRacingController::RequestGetMinTaskReward(int32_t index, Granted onGranted) {
    if (IsMinTaskAwarded(index))
        return EngineLog::Error(Format("{0}没有低保目标{1}可以领啊！", traits_.PlayMode, index));
    const protocol::GetRacingDailyRewardC2S request{
        .PlayMode = static_cast<int32_t>(traits_.PlayMode), .GradeId = model_->RacingGrade, .Index = index};
    requests_.Ask<MessageID::GetRacingDailyReward>(request, [=, this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply)
            return EngineLog::Error(
                Format("请求领取{0}的每日低保奖励{1}失败！Code:{2}", traits_.PlayMode, index, reply.Code));
        // As with the grades, the mark is set before Grant tells the screens.
        model_->MinTaskIdxToGained[index] = true;
        Grant(reply->Rewards, onGranted);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::GainedRacingTask);
    });
}

void BaseRacingController::Grant(const std::vector<protocol::Stuff>& items, const Granted& onGranted) {
    const StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(items);
    // The items are stored before the command and the callback, so that both find them already
    // counted. The callback may be empty.
    SettlementController::Instance().AddStuffs(rewards, ItemChangeReason::Other);
    SendModeCmd(UICMD::RacingGradeGetReward);
    if (onGranted) onGranted(rewards);
}

// With 80 as today's best and 120 as the overall one, a score of 80 changes nothing, 100 sets
// TopState to 1, and 130 sets it to 2 and raises both. LastMaxScoreToday becomes 80 in the last
// two cases.
void BaseRacingController::UpdateTaskProcess(int32_t score) {
    // Cleared first, or a run without a new best would keep the result of an earlier one.
    TopState = 0;
    if (MaxScoreToday() >= score) return;
    TopState = 1;
    // Keeps the old best as the point from which the screen can show the progress, while the new
    // one goes into the model.
    LastMaxScoreToday = std::exchange(model_->MaxScoreToday, score);
    if (MaxScore() < score) {
        TopState = 2;
        // Written before the trigger, since conditions on the highest score are to be checked
        // against the new value.
        model_->MaxScore = score;
        UnlockManager::TriggerUnlockConditionChanged(traits_.HighestScoreCondition);
    }
    SendModeCmd(UICMD::RacingTaskStatusChange);
}

bool BaseRacingController::TryToShowDelayRewards() {
    if (model_->AcrossDayAwards.empty()) return false;
    // Empties the list while taking it, so a second call finds nothing and can't store the same
    // items twice.
    const StuffData::Stuffs awards = std::exchange(model_->AcrossDayAwards, {});
    SettlementController::Instance().AddStuffs(awards, ItemChangeReason::Other);
    // Tied to `listeners_`, which Stop ends, because the window may call back later and the
    // function uses `this`.
    const Action refresh = listeners_.Guard([this] {
        TokenController::Instance().RefreshTokenUI();
        SendModeCmd(UICMD::RacingTaskStatusChange);
    });
    RewardFlow::Show(awards, refresh, config::GeneralRewardWnd::BackRacingTask);
    return true;
}

// --- sweeping

bool BaseRacingController::AnyLevelMopUpEnable() {
    return std::ranges::any_of(AllRacingLevels(),
                               [this](const config::LevelDefine* level) { return MopUpEnable(level->ID); });
}

void BaseRacingController::RequestMopUp(int32_t count, int32_t levelID, int32_t modeID) {
    requests_.Run(MopUpAsync(count, levelID, modeID));
}

Task<> BaseRacingController::MopUpAsync(int32_t count, int32_t levelID, int32_t modeID) {
    // The sweep is for the challenge level that the server knows, so that level must be accepted
    // first.
    if (!co_await RequestSetBossChallengeLevel(levelID)) co_return;
    AdventureController& adventure = AdventureController::Instance();
    adventure.SelectChallengeLevel(levelID, modeID);
    const auto define = battle::ConfigData().GetModeByID(modeID);
    // The mode is built with a fresh seed only to learn its room types for the request; no run
    // starts. If the mode or its definition is missing, the sweep ends here with nothing sent or
    // paid.
    const Ref<battle::Mode> mode = adventure.GenerateMode(levelID, modeID, adventure.GenRandomSeed());
    if (!define || !mode) co_return;
    // The location is the last floor of the main path. Floors are indexed from 0, so a mode with
    // 10 floors gives 9.
    const protocol::RacingMopUpC2S request{
        .Count = count,
        .PlayMode = static_cast<int32_t>(traits_.PlayMode),
        .LevelId = levelID,
        .ModeId = modeID,
        .RoomTypes = MsgTranslator::GetRoomTypes(*mode),
        .BossRoomExchangedIndex = -1,
        .Location =
            protocol::RoomLocation{.MainPathFloorIndex = config::ModeDefineExtension::GetTotalFloorCount(*define) - 1,
                                   .RiftFloorIndex = -1,
                                   .Cycle = 1,
                                   .InfiniteModeFloorIndex = -1},
        .Status = protocol::FightRoomStatus::Clean};
    // Read before the wait, since the event of a new day can set the number to zero before the
    // reply comes. If a sweep was free when requested and none is left afterwards, the payment is
    // skipped; otherwise the player would be charged energy and items for it.
    const bool isFree = FreeMopUpRemaining() >= 1;
    const auto reply = co_await requests_.Ask<MessageID::RacingMopUp>(request);
    if (!reply) {
        if (!reply.IsDuplicate)
            EngineLog::Error(Format("{0}模式，LevelID:{1},ModeID:{2},扫荡次数:{3},失败！", traits_.PlayMode, levelID,
                                    modeID, count));
        co_return;
    }
    // The score passed in equals the overall best, so TopState can become 1 at most. If today's
    // best is already that high, nothing changes.
    UpdateTaskProcess(MaxScore()); // a sweep counts as a run with the best score
    // A new day takes the free sweeps away, but not the one that was already requested.
    if (!isFree || FreeMopUpRemaining() >= 1) PayForMopUp(count, levelID);
    SendModeCmd(UICMD::RacingTaskStatusChange);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::PassRacingGrade);
    RewardFlow::Claim(reply->Reward, ItemChangeReason::Other);

    // The daily quests are added to those that the server reports as completed, so that one
    // request syncs them all.
    std::vector<int32_t> quests = reply->CompleteQuests;
    for (const Ref<QuestData>& quest : QuestGuideController::Instance().GetAllDailyQuestDataList())
        quests.push_back(quest->ID);
    QuestController::Instance().RequestSyncQuest(quests);
}

void BaseRacingController::PayForMopUp(int32_t count, int32_t levelID) {
    // While free sweeps are left they cover the whole request, and neither energy nor items are
    // taken: with 3 left, a count of 2 leaves 1.
    if (const int32_t remaining = FreeMopUpRemaining(); remaining >= 1) {
        if (count > remaining) EngineLog::Error(Format("扫荡次数大于了剩余扫荡次数, count: {0}", count));
        return model_->SetFreeMopUpRemaining(remaining - count);
    }
    SettlementController& settlement = SettlementController::Instance();
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    // The cost of one run times the count: 5 energy and 3 sweeps take 15.
    settlement.CostStuff(*StuffFactory::GenerateToken(level->EnergyCostType(), level->ActualEnergyCost() * count),
                         ItemChangeReason::LevelSettleConsume);
    const config::GlobalDefine& global = *config::Global::Define();
    // The traits hold pointers to members of GlobalDefine, which lets each mode name its own cost
    // lists. The three lists run in parallel: entry `i` of each describes one item, and the list
    // of types sets how many there are. An entry of 2 pieces costs 6 for 3 sweeps.
    const auto& types = global.*traits_.MopUpCostGoodsTypes;
    for (int32_t i = 0; i < types.Count(); i++)
        settlement.CostStuff(*StuffFactory::Generate(types[i], (global.*traits_.MopUpCostIDList).Get(i),
                                                     (global.*traits_.MopUpCostNumList).Get(i) * count),
                             ItemChangeReason::LevelSettleConsume);
}

} // namespace client
