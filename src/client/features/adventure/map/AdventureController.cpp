/*
 * Keeps a record for each level the player has, in a dictionary inside AdventureModel. The
 * server's start data fills it; unlocks and passes then add or change records, and the progress
 * queries read from it. The same model holds the level selected for the next run. Custom
 * challenges edited on a record go to the server through SaveChallengeData, which lowers them and
 * tries again after a refusal. OnModuleInitialize has to run before the start data arrives,
 * because it swaps the constructor's model for the one from GetModel.
 */
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/AdventureModel.h"
#include "client/features/adventure/map/LevelUnlocker.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/CurrentRun.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DefineExtensions.h"
#include "config/records/LevelDefine.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"

#include <algorithm>

namespace client {

CONTROLLER(AdventureController)

NAMED_STEP_WITH(AdventureController, InitWithGamePlayData, protocol::InitGamePlayDataS2C) {
    AdventureController::Instance().InitWithGamePlayData(data);
}

namespace {

// The first and second refusal each lead to another send; the third one stops.
constexpr int32_t MaxChallengeSaveFailures = 3;

// Modes without progress still get an entry, because SetAsPassed and IsModeUnlocked test for the
// key and not for its value.
LevelData::Progress NoProgressIn(const config::LevelDefine& level) {
    LevelData::Progress progress;
    for (const int32_t mode : level.Modes) progress[mode] = 0;
    return progress;
}

// For level ids that come from the server.
Maybe<const config::LevelDefine> FindLevelOrLog(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level) EngineLog::Error(Format("找不到LevelID配置: {0}", levelID));
    return level;
}

} // namespace

// A model made here keeps model_ non-null until OnModuleInitialize replaces it.
AdventureController::AdventureController() : model_(Make<AdventureModel>()) {}
AdventureController::~AdventureController() = default;

void AdventureController::OnModuleInitialize() {
    // Tearing down first means that initializing twice in a row leaves one CharacterUpgrade
    // listener and zeroed counters.
    OnModuleUninitialize();
    model_ = GetModel<AdventureModel>();
    // A character upgrade can fulfil a level's unlock condition, so the check is requested again
    // whichever character it was.
    session_.Add(EventDispatcher::Listen(EventDef::CharacterUpgrade, [this](int, int, int, int) { TryUnlockLevel(); }));
}

// The level records stay untouched here: they belong to the model, which has a Reset of its own.
void AdventureController::OnModuleUninitialize() {
    session_.End();
    analytics_ = {};
    IsPassed = false;
    levelChallengeSetWrongTime_ = 0;
    ClearLevelDpNum();
    ResetRewardViewData();
}

// --- level records

void AdventureController::InitWithGamePlayData(const protocol::InitGamePlayDataS2C& data) {
    model_->HasInitialized = true;
    // Written straight to the model, because SetChallengeLevelID would drop the server's value
    // while a run is about to start.
    model_->ChallengeLevelID = data.Play.OrEmpty().Adventure.OrEmpty().ChallengeLevelId;
    for (const auto& [levelID, level] : data.Level.OrEmpty().Levels) InitByNetLevelProto(levelID, level);
    InitAnalyticsData();
}

// Fills a new record completely before storing it, which replaces any earlier record of that
// level. An id without a LevelDefine is logged and skipped, and the remaining levels still load.
void AdventureController::InitByNetLevelProto(int32_t levelID, const protocol::LevelData_Level& level) {
    if (!FindLevelOrLog(levelID)) return;
    const auto record =
        Make<LevelData>(levelID, level.CurrentModeId, level.IsPassed, level.ModeProgress, level.AlreadyEnter);
    for (const protocol::CustomChallengeItem& item : level.CustomChallenge.OrEmpty().Settings.OrEmpty().List)
        if (const Maybe<ChallengeItemData> own = record->GetCusChallengeItemData(item.ChallengeId)) {
            // A setting for a challenge that the record doesn't have finds no item and is skipped.
            own->Level = item.Level;
            // Level 0 means that the challenge is off, so a level whose items are all 0 stays out
            // of the set and SaveChallengeData has nothing to clear on the server.
            if (item.Level != 0) model_->LevelsWithSavedChallenges.insert(levelID);
        }
    for (const auto& [pp, floor] : level.MaxPpModeProgress) record->SetPPProgress(pp, floor);
    record->PassedMaxPP = level.PassedMaxPp;
    SaveChallengeDataByLevelID(levelID, record);
}

bool AdventureController::HasInitModel() const {
    return model_->HasInitialized;
}

void AdventureController::TryUnlockLevel() {
    UnlockManager::Instance().GetUnlocker<LevelUnlocker>()->RequestTryUnlockLevel();
}

// Gives each newly unlocked level a record with its first mode selected and 0 progress, and
// gathers the ids in one show. With ids 5 and 6 where 5 is already unlocked, 5 only causes a
// warning and 6 alone is shown.
void AdventureController::AddUnlockedLevel(const std::vector<int32_t>& levelIDList) {
    const auto show = Make<AdventureLevelUnlockShow>();
    bool isChosen = false;
    for (const int32_t levelID : levelIDList) {
        const auto level = FindLevelOrLog(levelID);
        if (!level) continue;
        // Skipping is needed because the record saved below would set the level's progress back to
        // 0.
        if (GetLevelData(levelID)->IsUnlocked()) {
            GAME_WARNING("已解锁关卡，重复解锁: {0}", levelID);
            continue;
        }
        // The first Adventure level in the list without challenges of its own becomes the
        // selection; isChosen keeps later ones from replacing it.
        if (!isChosen && level->LevelChallengeID.empty() && level->PlayMode == config::PlayMode::Adventure) {
            SetChallengeLevelID(levelID);
            isChosen = true;
        }
        show->Data.push_back(levelID);
        SaveChallengeDataByLevelID(levelID,
                                   Make<LevelData>(levelID, level->Modes.Get(0), false, NoProgressIn(*level), false));
    }
    ShowSysManager::Instance().AddSys(show);
}

// An existing record only gets its flags set and keeps its progress. Without a record, one is
// built with the passed mode at its full floor count: for modes 11 and 12, passing 11 with 30
// floors gives 30 and 0.
void AdventureController::SetAsPassed(int32_t levelID, int32_t passedModeID) {
    if (const Maybe<LevelData> record = FindLevelData(levelID)) {
        record->IsPassed = true;
        record->IsRepeatEnter = true;
        return;
    }
    const auto level = FindLevelOrLog(levelID);
    if (!level) return;
    LevelData::Progress progress = NoProgressIn(*level);
    // The Contains test keeps out a mode of another level, which operator[] would otherwise add to
    // this record. An unknown or foreign mode leaves all progress at 0.
    if (const auto mode = battle::ConfigData().GetModeByID(passedModeID); mode && progress.Contains(passedModeID))
        progress[passedModeID] = config::ModeDefineExtension::GetTotalFloorCount(*mode);
    SaveChallengeDataByLevelID(levelID, Make<LevelData>(levelID, level->Modes.Get(0), true, std::move(progress), true));
}

// Null when there is no record. Unlike GetLevelData it creates nothing, which lets the const
// queries use it.
Maybe<LevelData> AdventureController::FindLevelData(int32_t levelID) const {
    const Ref<LevelData>* record = model_->LevelIDToDataDic.Find(levelID);
    return record ? record->Get() : nullptr;
}

// A new record is stored as well as returned, so later calls for the same id share it and see
// changes made through the first Ref.
Ref<LevelData> AdventureController::GetLevelData(int32_t levelID) {
    if (const Maybe<LevelData> record = FindLevelData(levelID)) return record.Get();
    return model_->LevelIDToDataDic.Add(levelID, Make<LevelData>(levelID));
}

// Swaps the whole object: a Ref taken earlier keeps pointing to the old record and no longer
// follows the level.
void AdventureController::SaveChallengeDataByLevelID(int32_t levelID, Ref<LevelData> data) {
    model_->LevelIDToDataDic[levelID] = std::move(data);
}

bool AdventureController::IsUnlocked(int32_t levelID) const {
    const Maybe<LevelData> record = FindLevelData(levelID);
    return record && record->IsUnlocked();
}

bool AdventureController::IsLevelPassed(int32_t levelID) const {
    const Maybe<LevelData> record = FindLevelData(levelID);
    return record && record->IsPassed;
}

bool AdventureController::IsModeUnlocked(int32_t modeID) const {
    for (const auto& [id, record] : model_->LevelIDToDataDic)
        if (record->ModeIDToProgressDic && record->IsUnlocked()) return record->ModeIDToProgressDic->Contains(modeID);
    return false;
}

// Without a record the answer is 0, which GetFloorIDByProgress turns into the id just before the
// mode's first floor.
int32_t AdventureController::GetProgress(int32_t levelID, int32_t modeID) const {
    const Maybe<LevelData> record = FindLevelData(levelID);
    return record ? record->GetModeProgress(modeID) : 0;
}

int32_t AdventureController::MaxUnlockedLevelID() const {
    int32_t max = 0;
    for (const auto& [id, record] : model_->LevelIDToDataDic)
        if (record->HasDefine()) max = std::max(max, id);
    return max;
}

// Looks at the progress in each level's current mode and leaves out branch levels. With level 3 at
// floor 12, level 4 at 0 and branch level 9 at 5, the result is 3. It is 0 when no level
// qualifies.
int32_t AdventureController::MaxProgressLevelID() const {
    int32_t max = 0;
    for (const auto& [id, record] : model_->LevelIDToDataDic)
        if (id > max && record->GetCurrentModeProgress() >= 1 && !record->IsBranchLevel()) max = id;
    return max;
}

int32_t AdventureController::MaxProgressFloor() const {
    const Maybe<LevelData> record = FindLevelData(MaxProgressLevelID());
    return record ? record->GetForemostProgress() : 0;
}

// Reads the level's first configured mode, whichever mode is selected on the record.
int32_t AdventureController::GetRoleMaxFloorNo() const {
    const Maybe<LevelData> record = FindLevelData(MaxUnlockedLevelID());
    return record ? record->GetModeProgress(record->LevelDefine().Modes.Get(0)) : 0;
}

OrderedMap<config::DifficultyType, AdventureController::Levels>
AdventureController::GetDifficultyTypeToLevelsDicByRegionID(int32_t regionID) {
    OrderedMap<config::DifficultyType, Levels> levels;
    const Maybe<RegionData> region = RegionController::Instance().GetRegionData(regionID);
    if (!region) return levels;
    for (const int32_t levelID : region->AdventureLevelIDList()) {
        // GetLevelData makes a locked record where none exists, so levels the player hasn't
        // unlocked are listed too. Within a difficulty they keep the region's order.
        const Ref<LevelData> record = GetLevelData(levelID);
        levels[record->LevelDefine().Difficulty].push_back(record);
    }
    return levels;
}

// --- the level selected for the next run

int32_t AdventureController::ChallengeLevelID() const {
    return model_->ChallengeLevelID;
}

void AdventureController::SetChallengeLevelID(int32_t levelID) {
    if (CurrentRun::Instance().IsAboutToBattle()) return;
    model_->ChallengeLevelID = levelID;
}

// A selected id without a record, such as 0 after the model's Reset, falls back to the first
// configured level. GetLevelData at the end guarantees a record even if the selection couldn't be
// changed.
Ref<LevelData> AdventureController::ChallengeLevelData() {
    if (const Maybe<LevelData> record = FindLevelData(ChallengeLevelID())) return record.Get();
    EngineLog::Error(Format("找不到对应的ChallengeLevelID:{0}, 重置为1", ChallengeLevelID()));
    const auto& levels = battle::ConfigData().Level;
    if (!levels.empty()) SetChallengeLevelID(levels[0].ID);
    return GetLevelData(ChallengeLevelID());
}

void AdventureController::SelectChallengeLevel(int32_t levelID, int32_t modeID) {
    // The level goes first, because SetChallengeModeID writes to the record of the level selected
    // at that moment.
    SetChallengeLevelID(levelID);
    SetChallengeModeID(modeID);
}

config::List<int32_t> AdventureController::GetCurrentProgressQuestIDList() {
    return ChallengeLevelData()->ProgressQuestID();
}

void AdventureController::NoticeChange(int32_t levelID) {
    SendCmd(UICMD::ChallengeChange, levelID);
}

// Only items with a level other than 0 are sent: items 7 at level 2 and 8 at level 0 give a list
// with just 7. An empty list still goes out if the server holds challenges for this level, since
// it clears them. If there is nothing to send or clear, onSaved runs at once, before this method
// returns.
void AdventureController::SaveChallengeData(int32_t levelID, Action onSaved) {
    protocol::SetAdventureChallengeC2S request{.LevelId = levelID};
    const Ref<LevelData> level = GetLevelData(levelID);
    for (const ChallengeItemData& item : level->CustomChallengeItems())
        if (item.Level != 0) request.List.push_back({.ChallengeId = item.ID, .Level = item.Level});
    if (request.List.empty() && !model_->LevelsWithSavedChallenges.contains(levelID)) {
        if (onSaved) onSaved();
        return;
    }
    // hasChallenges is fixed at sending time, because the items may change before the reply comes
    // and the set must reflect what the server received.
    const auto onReply = [this, levelID, onSaved, hasChallenges = !request.List.empty()](const auto& reply) {
        if (!reply) {
            EngineLog::Error(Format("设置冒险关卡自定义难度失败, code: {0}, levelID: {1}", reply.Code, levelID));
            return OnChallengeDataRefused(levelID);
        }
        if (hasChallenges)
            model_->LevelsWithSavedChallenges.insert(levelID);
        else
            model_->LevelsWithSavedChallenges.erase(levelID);
        if (onSaved) onSaved();
    };
    // The reply is tied to session_, which OnModuleUninitialize ends, because the handler writes
    // to the current player's model.
    network::NetManager::Call<protocol::MessageID::SetAdventureChallenge>(request, session_.Guard(onReply));
}

// Lowers the challenges to their configured limits and tries again.
void AdventureController::OnChallengeDataRefused(int32_t levelID) {
    MessageBoxView::ShowTips(config::MessageType::LevelChallengeSetWrong);
    const Ref<LevelData> level = GetLevelData(levelID);
    const config::LevelDefine& define = level->LevelDefine();
    // The two lists run in parallel: entry i of LevelChallengeIDMaxLv limits entry i of
    // LevelChallengeID. With a limit of 3, level 5 becomes 3 and level 2 stays. An item without a
    // limit keeps its level.
    for (int32_t i = 0; i < define.LevelChallengeID.Count(); i++)
        if (const Maybe<ChallengeItemData> item = level->GetCusChallengeItemData(define.LevelChallengeID[i]))
            item->Level = std::min(item->Level, define.LevelChallengeIDMaxLv.Get(i, item->Level));
    // This method and SaveChallengeData call each other through the reply, so the count is what
    // ends the cycle when the server keeps refusing. Going back to 0 gives a later save its
    // retries again.
    if (++levelChallengeSetWrongTime_ >= MaxChallengeSaveFailures) {
        EngineLog::Error("客户端与服务端鸭力配置不一致！请检查");
        levelChallengeSetWrongTime_ = 0;
        return;
    }
    SendCmd(UICMD::ChallengeItemsRefresh);
    // The retry carries no onSaved, so the first caller's continuation doesn't run even if this
    // send succeeds.
    SaveChallengeData(levelID);
}

// --- in-run (DP) quests

DpCollection AdventureController::GetLevelDpCollection(int32_t levelID) const {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level) return {};
    DpCollection count{.Total = level->DPQuestID.Count()};
    // Quests without data count in Total only, and states after Complete count as collected. Five
    // quests, two of them complete and one without data, give 2 of 5.
    for (const int32_t questID : level->DPQuestID)
        if (const Maybe<QuestData> quest = QuestController::Instance().GetQuestData(questID))
            count.Collected += quest->State() >= config::QuestState::Complete;
    return count;
}

// For levels that fail this test, the start and end calls leave the recorded numbers as they are.
bool AdventureController::HasDpRecord(int32_t levelID) {
    const Ref<LevelData> level = GetLevelData(levelID);
    return level->LevelDefine().PlayMode == config::PlayMode::Adventure && !level->IsBranchLevel() &&
           !level->IsPlotLevel();
}

void AdventureController::StartRecordLevelDpNum(int32_t levelID) {
    if (!HasDpRecord(levelID)) return;
    RecordChallengeLevelID = levelID;
    // Both start equal, so no gain shows until the run ends. With 2 quests done before the run and
    // 3 after it, Last stays 2 and Current becomes 3.
    CurrentChallengeLevelDpNum = LastChallengeLevelDpNum = GetLevelDpCollection(levelID).Collected;
}

// Leaves LastChallengeLevelDpNum alone, so StartRecordLevelDpNum must have run for the same level
// before the two can be compared.
void AdventureController::EndRecordLevelDpNum(int32_t levelID) {
    if (!HasDpRecord(levelID)) return;
    RecordChallengeLevelID = levelID;
    CurrentChallengeLevelDpNum = GetLevelDpCollection(levelID).Collected;
}

void AdventureController::ClearLevelDpNum() {
    RecordChallengeLevelID = LastChallengeLevelDpNum = CurrentChallengeLevelDpNum = 0;
}

} // namespace client
