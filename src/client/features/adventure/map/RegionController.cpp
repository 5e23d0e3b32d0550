/*
 * Answers lookups on the campaign map from the chapter tree in RegionModel and changes the
 * selection kept there, while level progress comes from AdventureController. Login data goes to
 * the model first. Selecting a region then pulls its chapter difficulty along, refreshes the list
 * view and saves; the difficulty type shown in a region is kept in the model too. A first pass
 * reported by event leaves its level id here until MoveOnFromFinishedRegion uses it up to pick the
 * next region.
 */
#include "client/features/adventure/map/RegionController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/analytics/CountForLog.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionModel.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace client {

CONTROLLER(RegionController)

NAMED_STEP_WITH(RegionController, InitByAdventureData, protocol::InitGamePlayDataS2C) {
    RegionController::Instance().InitByAdventureData(data.Play.OrEmpty().Adventure.OrEmpty());
}

namespace {

// An empty counter means that the view is closed, and the visit is then neither counted nor
// logged.
void CountMapVisit(std::optional<int32_t>& times, std::string_view log) {
    if (times) CountForLog(*times, log);
}

} // namespace

// Keeps model_ from being null until OnModuleInitialize fetches the registered model.
RegionController::RegionController() : model_(Make<RegionModel>()) {}
RegionController::~RegionController() = default;

void RegionController::OnModuleInitialize() {
    model_ = GetModel<RegionModel>();
    // Only remembers the level. The selection moves later, when MoveOnFromFinishedRegion is called
    // for its region.
    firstPass_ = EventDispatcher::Listen(EventDef::LevelFirstPass, [this](int32_t id) { firstPassedLevelID_ = id; });
}

void RegionController::OnModuleUninitialize() {
    // Requests and the subscription are cancelled before the fields are reset, and the next
    // initialization starts without leftovers of this one.
    requests_.Cancel();
    firstPass_.Cancel();
    firstPassedLevelID_ = 0;
    infiniteModeEntryCode_ = InfiniteModeEntry::None;
    infModeUnlockShows_.clear();
}

void RegionController::InitByAdventureData(const protocol::PlayData_Adventure& adventure) {
    model_->InitByAdventureData(adventure.ChallengeRegionId);
}

// --- selection

int32_t RegionController::SelectedRegionID() const {
    return model_->SelectedRegionID;
}

void RegionController::SetSelectedRegionID(int32_t regionID) {
    // Selecting the same region again neither refreshes the view nor saves.
    if (regionID == model_->SelectedRegionID) return;
    // Both ids and the chapter difficulty are set before the command goes out, so that a view
    // refreshing on it reads the new selection throughout.
    model_->SelectedRegionID = model_->ChallengeRegionID = regionID;
    // A region outside the tree gives null here, and GetAllRegionData then returns an empty list.
    SetSelectedChapterDifficulty(GetSelectedChapterDifficultyByRegionID(regionID));
    SendCmd(UICMD::RefreshRegionList);
    model_->SaveSelection();
}

Maybe<ChapterDifficulty> RegionController::SelectedChapterDifficulty() const {
    return model_->SelectedChapterDifficulty;
}

void RegionController::SetSelectedChapterDifficulty(ChapterDifficulty* difficulty) {
    model_->SelectedChapterDifficulty = difficulty;
}

Maybe<ChapterDifficulty> RegionController::GetSelectedChapterDifficultyByRegionID(int32_t regionID) const {
    const Maybe<ChapterDifficulty> difficulty = GetChapterDifficultyByRegionID(regionID);
    if (!difficulty) EngineLog::Error("使用的RegionID并没有出现在章节中");
    return difficulty;
}

void RegionController::SetSelectChapter(int32_t chapterID, int32_t hardLevel) {
    const Maybe<ChapterDifficulty> difficulty = GetChapterDifficultyByID(chapterID, hardLevel);
    // An unknown pair of chapter and hard level leaves the selection as it was.
    if (!difficulty) return;
    SetSelectedRegionID(difficulty->SelectRegion());
    // Needed when the chapter's region is already selected, since SetSelectedRegionID then returns
    // before sending its own refresh.
    SendCmd(UICMD::RefreshRegionList);
}

// --- lookups

const std::vector<Ref<ChapterData>>& RegionController::GetAllChapterData() const {
    return model_->ChapterDataList;
}

const RegionController::Regions& RegionController::AllRegions() const {
    return model_->AllRegions;
}

RegionController::Regions RegionController::GetAllRegionData() const {
    return model_->SelectedChapterDifficulty ? model_->SelectedChapterDifficulty->Regions : Regions();
}

Maybe<RegionData> RegionController::GetRegionData(int32_t regionID) const {
    return model_->GetRegionData(regionID);
}

Maybe<RegionData> RegionController::GetRegionDataByLevelID(int32_t levelID) const {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level || level->PlayMode != config::PlayMode::Adventure) return nullptr;
    return model_->FindRegionOfLevel(levelID);
}

Maybe<LevelData> RegionController::NextLevelAfterRegion(const RegionData& region, config::DifficultyType type) const {
    Regions inOrder = AllRegions();
    // Puts the regions after this one first, then wraps round to the start, with this region last.
    // From index 3 of 5 the order is 4, 5, 1, 2, 3, because false sorts before true.
    std::ranges::stable_sort(inOrder, {}, [&](const auto& one) {
        return std::pair(one->RegionIndex <= region.RegionIndex, one->RegionIndex);
    });
    Maybe<LevelData> best;
    // Lower is better: not harder than `type` first, then open before locked, then the difficulty
    // itself.
    std::tuple<bool, bool, config::DifficultyType> bestRank;
    for (const auto& one : inOrder)
        for (const int32_t id : one->AdventureLevelIDList()) {
            const Ref<LevelData> level = AdventureController::Instance().GetLevelData(id);
            if (level->IsPassed) continue;
            const config::DifficultyType itsType = level->LevelDefine().Difficulty;
            // The wanted type takes the enum's zero value in the last place, which puts it ahead
            // of easier types with a greater value. If the types were 1, 2 and 3 and `type` were
            // 2, open levels would rank (false, false, 0) for type 2, (false, false, 1) for type 1
            // and (true, false, 3) for type 3.
            const std::tuple rank(itsType > type, !level->IsUnlocked(),
                                  itsType == type ? config::DifficultyType{} : itsType);
            // A tie keeps the level found earlier, so the order of regions sorted above decides
            // between equal ranks.
            if (best && rank >= bestRank) continue;
            best = level;
            bestRank = rank;
        }
    return best;
}

void RegionController::MoveOnFromFinishedRegion(const RegionData& region, config::DifficultyType type) {
    // Taken and cleared before any check, so one first pass moves the selection at most once, and
    // a call for another region uses it up as well.
    const int32_t passed = std::exchange(firstPassedLevelID_, 0);
    if (!region.AdventureLevelIDList().Contains(passed) || !region.IsFinished(type)) return;
    const Maybe<LevelData> next = NextLevelAfterRegion(region, type);
    // If the best candidate is locked or nothing is left to pass, the player stays on the finished
    // region.
    if (!next || !next->IsUnlocked()) return;
    // The difficulty goes first, because SetSelectedRegionID sends the refresh and the region
    // should already show the type that lists the level.
    SelectDifficultyOfLevel(*next);
    SetSelectedRegionID(next->RegionID());
}

Maybe<ChapterData> RegionController::GetChapterDataByRegionID(int32_t regionID) const {
    return model_->Locate(regionID).Chapter;
}

Maybe<ChapterDifficulty> RegionController::GetChapterDifficultyByRegionID(int32_t regionID) const {
    return model_->Locate(regionID).Difficulty;
}

// Both numbers must match, as neither alone singles out an entry.
Maybe<ChapterDifficulty> RegionController::GetChapterDifficultyByID(int32_t chapterID, int32_t hardLevel) const {
    for (const Ref<ChapterData>& chapter : model_->ChapterDataList)
        for (const Ref<ChapterDifficulty>& difficulty : chapter->DifficultyLevel)
            if (difficulty->ID == chapterID && difficulty->DifficultyLevel == hardLevel) return difficulty;
    return nullptr;
}

RegionController::Regions RegionController::GetBranchRegionDataList() const {
    Regions regions;
    for (const Ref<RegionData>& region : model_->AllRegions) {
        const config::List<int32_t> firstRow = region->RegionDefine.BranchLevelID1;
        // Tested before firstRow[0] is read below. Such a region is skipped without ending the
        // list.
        if (firstRow.empty()) {
            GAME_WARNING("地区ID: {0}没有配置BranchLevelID1", region->ID);
            continue;
        }
        regions.push_back(region);
        // Comes after the push, so a locked region still gets in. With A open, B locked and C
        // behind it, the result is A and B.
        if (!AdventureController::Instance().GetLevelData(firstRow[0])->IsUnlocked()) break;
    }
    return regions;
}

bool RegionController::IsBranchLevel(int32_t levelID) const {
    return model_->IsBranchLevel(levelID);
}

// --- difficulty types of a region

config::DifficultyType RegionController::GetRegionDifficultyType(int32_t regionID) {
    // A stored type wins. Otherwise the lowest unlocked type is chosen, or Simple if none is, and
    // saved at once, so this getter can write to the model.
    if (const config::DifficultyType* shown = model_->RegionToDifficultyTypeDic.Find(regionID)) return *shown;
    const std::vector<config::DifficultyType> unlocked = GetUnlockDifficultyTypes(regionID);
    const config::DifficultyType type = unlocked.empty() ? config::DifficultyType::Simple : std::ranges::min(unlocked);
    model_->RegionToDifficultyTypeDic[regionID] = type;
    model_->Save();
    return type;
}

void RegionController::SetDifficultyTypeDirty(int32_t regionID, config::DifficultyType type) {
    // Must be asked before the type is added, which keeps a type from being listed twice for a
    // region. The single Save below then covers both dictionaries.
    if (IsNeverSwitchToTheDifficultyType(regionID, type)) model_->RegionOpenModeDic[regionID].push_back(type);
    model_->RegionToDifficultyTypeDic[regionID] = type;
    model_->Save();
}

void RegionController::SelectDifficultyOfLevel(const LevelData& level) {
    const config::DifficultyType type = level.LevelDefine().Difficulty;
    // Asking for the current type may itself store a default. A type that is already shown isn't
    // recorded as switched to.
    if (GetRegionDifficultyType(level.RegionID()) != type) SetDifficultyTypeDirty(level.RegionID(), type);
}

std::vector<config::DifficultyType> RegionController::GetUnlockDifficultyTypes(int32_t regionID) const {
    std::vector<config::DifficultyType> types;
    for (const auto& [type, levels] :
         AdventureController::Instance().GetDifficultyTypeToLevelsDicByRegionID(regionID)) {
        // The first level stands for its whole type, so a group must not be empty. The type also
        // counts as unlocked when that level's first condition is met, even if the level itself
        // isn't unlocked yet.
        const auto conditions = levels[0]->LevelDefine().UnlockCondition;
        if (levels[0]->IsUnlocked() || (!conditions.empty() && UnlockManager::IsUnlocked(conditions[0])))
            types.push_back(type);
    }
    return types;
}

std::vector<Ref<LevelData>> RegionController::GetLevelsByDifficultyModeAndRegion(int32_t regionID,
                                                                                 config::DifficultyType type) const {
    // An unknown region gives an empty list, which makes the sums and checks built on this method
    // return 0 or false.
    const Maybe<RegionData> region = GetRegionData(regionID);
    return region ? region->GetLevelsByDifficultyMode(type) : std::vector<Ref<LevelData>>();
}

bool RegionController::IsUnlockedDifficultyTypeInRegionID(int32_t regionID, config::DifficultyType type) const {
    // One unlocked level of the type is enough here, wherever it stands, and unlock conditions
    // aren't consulted, unlike in GetUnlockDifficultyTypes.
    return std::ranges::any_of(GetLevelsByDifficultyModeAndRegion(regionID, type),
                               [](const auto& level) { return level->IsUnlocked(); });
}

bool RegionController::IsNeverSwitchToTheDifficultyType(int32_t regionID, config::DifficultyType type) const {
    const auto* shown = model_->RegionOpenModeDic.Find(regionID);
    // A region without an entry hasn't been switched to any type yet, so the answer is true.
    return !shown || std::ranges::count(*shown, type) == 0;
}

int32_t RegionController::GetCompleteDpTaskNumByRegionIDAndDifficulty(int32_t regionID,
                                                                      config::DifficultyType type) const {
    int32_t sum = 0;
    for (const Ref<LevelData>& level : GetLevelsByDifficultyModeAndRegion(regionID, type))
        sum += AdventureController::Instance().GetLevelDpCollection(level->ID()).Collected;
    return sum;
}

int32_t RegionController::GetAllRegionDpCollection() const {
    // Adds up every difficulty of every chapter, regardless of the selection.
    int32_t sum = 0;
    for (const Ref<ChapterData>& chapter : model_->ChapterDataList)
        for (const Ref<ChapterDifficulty>& difficulty : chapter->DifficultyLevel) sum += difficulty->CurDpNum();
    return sum;
}

// --- visit counters

void RegionController::AddViewBranchLevelTimes() {
    CountMapVisit(viewBranchLevelTimes_, "打点, 增加查看支线关卡次数: {0}");
}

void RegionController::AddViewLevelTimes() {
    CountMapVisit(viewLevelTimes_, "打点, 当前查看关卡次数: {0}");
}

void RegionController::AddViewRecommendCultivateTimes() {
    CountMapVisit(viewRecommendCultivateTimes_, "打点-进入关卡选择UI, 查看推荐养成界面次数: {0}");
}

} // namespace client
