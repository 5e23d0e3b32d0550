/*
 * Joins the table row of a level with the player's state in it: the floors reached by mode and the
 * challenges taken. Most getters read the row through LevelDefine(), which spares them a check for
 * an unknown level. Stored floors only rise through the setters here, and reading them by mode
 * needs an unlocked level; for several play modes the mere presence of the progress record is what
 * unlocks it. Fixed and custom challenges are merged into one list, from which points, influences
 * and jackpots are derived. The place on the map is looked up in RegionController.
 */
#include "client/features/adventure/map/LevelData.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/ChapterData.h"
#include "client/features/adventure/map/PlotRegionController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/OrEmpty.h"
#include "config/records/BattlePassDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

LevelData::LevelData(int32_t levelID) : id_(levelID), define_(battle::ConfigData().GetLevelByID(levelID)) {
    // For an unknown level the object still exists, but without modes or challenges, and
    // IsUnlocked stays false.
    if (!define_) return;
    CurrentModeID = define_->Modes.Get(0);
    firstMode_ = battle::ConfigData().GetModeByID(CurrentModeID);
    // Each challenge on offer gets an item at level 0, which means not taken, so a later choice
    // finds it in place.
    for (const int32_t challenge : define_->LevelChallengeID) customChallengeItems_.push_back({challenge, 0});
}

LevelData::LevelData(int32_t levelID, int32_t currentModeID, bool isPassed, Progress modeIDToProgressDic,
                     bool isRepeatEnter)
    : LevelData(levelID) {
    // The delegated constructor has already set the first mode, which is replaced here. firstMode_
    // keeps pointing to the first one.
    CurrentModeID = currentModeID;
    IsPassed = isPassed;
    IsRepeatEnter = isRepeatEnter;
    ModeIDToProgressDic = std::move(modeIDToProgressDic);
}

// --- configuration

const config::LevelDefine& LevelData::LevelDefine() const {
    return config::OrEmpty(define_);
}

std::string LevelData::Name() const {
    return LocalizedStr(LevelDefine().NameText);
}

std::vector<std::string> LevelData::Descs() const {
    std::vector<std::string> lines;
    for (const config::I18n& text : LevelDefine().DecText) lines.push_back(LocalizedStr(text));
    return lines;
}

std::vector<std::string> LevelData::DescIcons() const {
    std::vector<std::string> urls;
    for (const std::string_view name : LevelDefine().DecIcon) urls.push_back(UiFormatExtension::IconUrl(name));
    return urls;
}

std::string LevelData::IconUrl() const {
    return FindIconUrl("Level", LevelDefine().Image);
}

// Depends on the player's world level, so the result can change while the level itself doesn't.
int32_t LevelData::CurrentMonsterLv() const {
    return LevelDefine().MonsterLevel.ForStep(CharacterController::Instance().WorldLv());
}

config::Token LevelData::EnergyCostType() const {
    return LevelDefine().EnergyType;
}

int32_t LevelData::EnergyCost() const {
    return LevelDefine().EnergyCost;
}

int32_t LevelData::EnergyCostRepeat() const {
    return LevelDefine().EnergyCostRepeat;
}

// Counts the floors of the level's first mode, even if CurrentModeID names another. 0 without a
// mode.
int32_t LevelData::MaxFloor() const {
    return firstMode_ ? config::ModeDefineExtension::GetTotalFloorCount(*firstMode_) : 0;
}

config::List<int32_t> LevelData::ProgressQuestID() const {
    return LevelDefine().ProgressQuestID;
}

config::List<int32_t> LevelData::ChallengeProQuestID() const {
    return LevelDefine().ChallengeProQuestID;
}

// --- place on the map

int32_t LevelData::RegionID() const {
    const Maybe<RegionData> region = GetBelongRegionData();
    return region ? region->ID : 0;
}

// A level outside the regions passes region ID 0 on to the lookup, and gives 0 itself if no
// chapter is found.
int32_t LevelData::BelongChapterID() const {
    const Maybe<ChapterData> chapter = RegionController::Instance().GetChapterDataByRegionID(RegionID());
    return chapter ? chapter->ID : 0;
}

Maybe<RegionData> LevelData::GetBelongRegionData() const {
    return RegionController::Instance().GetRegionDataByLevelID(id_);
}

config::LevelTable LevelData::LevelTable() const {
    const Maybe<RegionData> region = GetBelongRegionData();
    if (!region) return config::LevelTable::None;
    // The region's LevelTable list runs parallel to its level list, so the position of the level
    // picks the entry.
    return region->RegionDefine.LevelTable.Get(region->AdventureLevelIDList().IndexOf(id_));
}

LevelNumber LevelData::LevelNumInfo() const {
    // A default LevelNumber means that the number wasn't found yet. A failed search isn't
    // remembered, so it runs again and logs again on the next call.
    if (levelNumInfo_ != LevelNumber{}) return levelNumInfo_;
    for (const Ref<RegionData>& region : RegionController::Instance().AllRegions()) {
        const int32_t index = region->AdventureLevelIDList().IndexOf(id_);
        // Positions count from 0 and level numbers from 1: the third level of a region with
        // RegionIndex 2 gets {2, 3}.
        if (index >= 0) return levelNumInfo_ = {region->RegionIndex, index + 1};
    }
    EngineLog::Error(Format("LevelID: {0}在Region表的LevelID列表中找不到", id_));
    return {};
}

bool LevelData::IsBranchLevel() const {
    return RegionController::Instance().IsBranchLevel(id_);
}

bool LevelData::IsPlotLevel() const {
    return PlotRegionController::Instance().IsPlotLevel(id_);
}

bool LevelData::IsHeroTestLevel() const {
    return id_ == config::Global::Define()->HeroTestLevelID;
}

bool LevelData::IsBattlePassTrialLevel() const {
    const Ref<BattlePassData> pass = BattlePassController::Instance().ActiveBattlePassData();
    // Without an active battle pass no level is a trial level.
    return pass && pass->BattlePassModule->Define.LevelID.IndexOf(id_) >= 0;
}

// --- progress

bool LevelData::IsAdventure() const {
    return LevelDefine().PlayMode == config::PlayMode::Adventure;
}

bool LevelData::IsUnlocked() const {
    if (!define_) return false;
    using enum config::PlayMode;
    switch (define_->PlayMode) {
    case Adventure:
    case Racing:
    case BossRush:
    case AfkCombat:
    // For these modes the presence of the progress record is the unlock, even if it holds no floor
    // yet. Creating an empty record would therefore open the level.
    case Beat: return ModeIDToProgressDic.has_value();
    case Trophy: return PointsRaceController::IsLevelUnlock(id_);
    default: return UnlockManager::IsUnlocked(define_->UnlockCondition, define_->UnlockConditionOperation);
    }
}

// Only the first mode is looked at, so progress made in another mode alone leaves the level new.
bool LevelData::IsNew() const {
    return IsAdventure() && IsUnlocked() && GetLevelProgress() == 0;
}

int32_t LevelData::GetLevelProgress() const {
    return IsAdventure() ? GetModeProgress(LevelDefine().Modes.Get(0)) : 0;
}

int32_t LevelData::GetCurrentModeProgress() const {
    return IsAdventure() ? GetModeProgress(CurrentModeID) : 0;
}

// A missing record, a locked level and a mode that was never played all give 0, so callers can't
// tell them apart.
int32_t LevelData::GetModeProgress(int32_t modeID) const {
    return ModeIDToProgressDic && IsUnlocked() ? ModeIDToProgressDic->GetOr(modeID) : 0;
}

// The highest floor over all modes: floors 5 and 8 in two modes give 8. Unlike GetLevelProgress it
// isn't limited to the adventure.
int32_t LevelData::GetForemostProgress() const {
    if (!ModeIDToProgressDic || !IsUnlocked()) return 0;
    int32_t foremost = 0;
    for (const auto& [mode, floor] : *ModeIDToProgressDic) foremost = std::max(foremost, floor);
    return foremost;
}

void LevelData::SetModeProgress(int32_t modeID, int32_t floor) {
    if (!IsUnlocked()) {
        GAME_ERROR("关卡没有解锁，但在设置Mode进度, LevelID: {0}, modeID: {1}, floor: {2}", id_, modeID, floor);
        return;
    }
    // Needed for levels that are unlocked by conditions or by the points race, as these can be
    // open before they have a record.
    if (!ModeIDToProgressDic) ModeIDToProgressDic.emplace();
    int32_t& reached = (*ModeIDToProgressDic)[modeID];
    // A lower result doesn't undo a better one: after floor 7, a report of floor 5 leaves 7. A new
    // mode starts from 0.
    reached = std::max(reached, floor);
}

// Records the best floor for each points value separately, and doesn't check the unlock as
// SetModeProgress does.
void LevelData::SetPPProgress(int32_t pp, int32_t floor) {
    int32_t& reached = PPValueToProgressDic[pp];
    reached = std::max(reached, floor);
}

// --- challenges

std::vector<ChallengeItemData> LevelData::FixedChallengeItems() const {
    const config::LevelDefine& define = LevelDefine();
    std::vector<ChallengeItemData> items;
    // The IDs and levels are parallel lists, paired by position.
    for (int32_t i = 0; i < define.ContainChallengeID.Count(); i++)
        items.push_back({define.ContainChallengeID[i], define.ContainChallengeLevel.Get(i)});
    return items;
}

// Gives the stored item, not a copy, so ChallengeSetting can change its level through it. Don't
// hold on to it while items are added to the list.
Maybe<ChallengeItemData> LevelData::GetCusChallengeItemData(int32_t id) {
    const auto found = std::ranges::find(customChallengeItems_, id, &ChallengeItemData::ID);
    return found == customChallengeItems_.end() ? nullptr : &*found;
}

std::vector<ChallengeItemData> LevelData::GetAllChallengeItemData() const {
    std::vector<ChallengeItemData> items = FixedChallengeItems();
    items.insert(items.end(), customChallengeItems_.begin(), customChallengeItems_.end());
    return items;
}

std::vector<const config::LevelChallengeDefine*> LevelData::SelectedChallenges() const {
    std::vector<const config::LevelChallengeDefine*> rows;
    for (const ChallengeItemData& item : GetAllChallengeItemData()) {
        // Level 0 means not taken. A taken item without a table row is left out silently here,
        // while GetSumChallengeValue logs it.
        if (item.Level == 0) continue;
        if (const auto row = battle::ConfigData().GetLevelChallenge1(item.ID, item.Level)) rows.push_back(row);
    }
    return rows;
}

// Adds up the points of fixed and custom challenges. Items worth 4 and 3 points and one at level 0
// give 7.
int32_t LevelData::GetSumChallengeValue() const {
    int32_t sum = 0;
    for (const ChallengeItemData& item : GetAllChallengeItemData()) {
        if (item.Level == 0) continue;
        if (const auto row = battle::ConfigData().GetLevelChallenge1(item.ID, item.Level))
            sum += row->PP;
        else
            GAME_LOG("GetSumChallengeValue error, levelID:{0} type:{1} level:{2}", id_, item.ID, item.Level);
    }
    // The sum is also passed to the guide conditions, so a call does more than read, even when it
    // only serves a comparison as in ChallengeSetting::Increase.
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::ChallengeGrade, sum);
    return sum;
}

// The pointers lead into the configuration rows, so they are valid only as long as the
// configuration is.
std::vector<const config::ChallengeInfluence*> LevelData::GetInfluences(config::InfluenceType type) const {
    std::vector<const config::ChallengeInfluence*> influences;
    for (const config::LevelChallengeDefine* row : SelectedChallenges())
        for (const config::ChallengeInfluence& influence : row->Influence)
            if (influence.Type == type) influences.push_back(&influence);
    return influences;
}

std::vector<int32_t> LevelData::GetChallengeJackpotIDs() const {
    std::vector<int32_t> ids;
    for (const config::LevelChallengeDefine* row : SelectedChallenges())
        if (!row->JackpotID.empty()) ids.push_back(row->JackpotID.ForStep(CharacterController::Instance().WorldLv()));
    return ids;
}

// Jackpots of the taken challenges come first, then those of the level itself. Duplicates are
// kept.
std::vector<int32_t> LevelData::GetJackpotIDs() const {
    std::vector<int32_t> ids = GetChallengeJackpotIDs();
    ids.insert(ids.end(), LevelDefine().JackpotID.begin(), LevelDefine().JackpotID.end());
    return ids;
}

// Condenses the custom choices into one number, so that a change of choice shows as a changed key.
// Challenge 3 at level 1 and 5 at level 0 give the text "3:1,5:0,", so the order of the items
// matters and fixed challenges don't. std::hash promises equal results only within one run of the
// program, so the key isn't fit for saving.
size_t LevelData::GetKeyCode() const {
    std::string text;
    for (const ChallengeItemData& item : customChallengeItems_) text += Format("{0}:{1},", item.ID, item.Level);
    return std::hash<std::string>()(text);
}

} // namespace client
