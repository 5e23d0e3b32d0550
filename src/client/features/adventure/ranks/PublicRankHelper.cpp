/*
 * Computes the account quantities that leaderboards weigh, and turns packed scores back into
 * levels and floors. GetWeightCoeffModelBaseValue reads one quantity from the controllers and
 * config tables, and GetLocalSelfProsperityValue multiplies each quantity of the prosperity row by
 * its weight and adds them up. The two FromScore methods go the other way: Unpack splits a score
 * by the row's weights, and the parts are then looked up in the config. A region number in a score
 * is a position in the list from RegionsByChapter, so the chapter order matters when a score is
 * read.
 */
#include "client/features/adventure/ranks/PublicRankHelper.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroSkin.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "config/records/ChapterDefine.h"
#include "config/records/PublicRankDataDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>
#include <array>

namespace client {

namespace {

// The helpers below dereference the result at once, so levelID must name a level that
// AdventureController knows.
Ref<LevelData> Level(int32_t levelID) {
    return AdventureController::Instance().GetLevelData(levelID);
}
bool HasProgress(int32_t levelID) {
    return Level(levelID)->GetLevelProgress() != 0;
}
// Being unlocked isn't enough: a level still flagged as new counts as not entered.
bool IsEntered(int32_t levelID) {
    return Level(levelID)->IsUnlocked() && !Level(levelID)->IsNew();
}

template <class Levels, class Test>
int32_t Count(const Levels& levelIDs, Test test) {
    return static_cast<int32_t>(std::ranges::count_if(levelIDs, test));
}
template <class Levels>
int32_t CountPassed(const Levels& levelIDs) {
    return Count(levelIDs, [](int32_t levelID) { return Level(levelID)->IsPassed; });
}

// In the order of the chapters.
std::vector<const config::RegionDefine*> RegionsByChapter() {
    std::vector<const config::RegionDefine*> regions;
    for (const config::ChapterDefine& chapter : battle::ConfigData().Chapter)
        for (const int32_t regionID : chapter.RegionID)
            if (const auto region = battle::ConfigData().GetRegionByID(regionID)) regions.push_back(region.Get());
    return regions;
}

// Each region with progress overwrites the count, so the last one in chapter order wins. With 8
// entered levels in the first region, 3 in the second and no progress in the third, the result is
// 3. Without any progress it is 0.
int32_t EnteredLevelsOfLastRegion() {
    int32_t count = 0;
    for (const config::RegionDefine* region : RegionsByChapter())
        if (std::ranges::any_of(region->LevelID, &HasProgress)) count = Count(region->LevelID, &IsEntered);
    return count;
}

// Each entered level overwrites the floor, so the result is the progress of the last entered
// level, not the highest one. Progress of 20 and then 4 gives 4.
int32_t FloorOfLastLevel() {
    int32_t floor = 0;
    for (const config::RegionDefine* region : RegionsByChapter()) {
        // The first level's lock stands for the whole region. The test for an empty list has to
        // come first, because LevelID[0] needs an element.
        if (region->LevelID.empty() || !Level(region->LevelID[0])->IsUnlocked()) continue;
        for (const int32_t levelID : region->LevelID)
            if (IsEntered(levelID)) floor = Level(levelID)->GetLevelProgress();
    }
    return floor;
}

template <class Value>
int32_t SumOverRegions(Value value) {
    int32_t sum = 0;
    for (const config::RegionDefine& region : battle::ConfigData().Region) sum += value(region);
    return sum;
}

template <class Value>
int32_t SumOverErrands(Value value) {
    int32_t sum = 0;
    for (const config::AfkAutoCombatEventDefine& event : battle::ConfigData().AfkAutoCombatEvent) sum += value(event);
    return sum;
}

// A score packs three numbers, each times one of the row's weights. A weight of 0 stands for a number that isn't there.
std::array<int32_t, 3> Unpack(const config::PublicRankDataDefine& row, int32_t score) {
    // Works on a copy, because the weights get sorted, largest first. Padding with zeros to at
    // least three keeps the indexes below valid.
    std::vector<int32_t> weights(row.WeightCoeffValue.begin(), row.WeightCoeffValue.end());
    weights.resize(std::max<size_t>(weights.size(), 3));
    std::ranges::sort(weights, std::greater());
    // A zero weight gives a part of 0 and passes the remainder on whole, so nothing is divided by
    // zero.
    const auto divide = [](int32_t a, int32_t b) { return b == 0 ? 0 : a / b; };
    const auto rest = [](int32_t a, int32_t b) { return b == 0 ? a : a % b; };
    // Weights of 1, 10000 and 100 sort to 10000, 100 and 1, and a score of 30512 then gives 3, 5
    // and 12. With only 100 and 1, a score of 512 gives 5, 12 and 0.
    return {divide(score, weights[0]), divide(rest(score, weights[0]), weights[1]),
            divide(rest(score, weights[1]), weights[2])};
}

} // namespace

int32_t PublicRankHelper::GetWeightCoeffModelBaseValue(config::WeightCoeffModel type) {
    using enum config::WeightCoeffModel;
    switch (type) {
    case CharacterLvCoeff: return CharacterController::Instance().CharacterLv();
    case ArtifactRepairSumLvCoeff: {
        int32_t sum = 0;
        for (const auto& project : AfkController::Instance().GetAfkProjects()) sum += project->Level;
        return sum;
    }
    case DpFinishNumCoeff:
        return SumOverRegions([](const config::RegionDefine& region) {
            int32_t sum = 0;
            for (const int32_t levelID : region.LevelID)
                sum += AdventureController::Instance().GetLevelDpCollection(levelID).Collected;
            return sum;
        });
    case BranchLevelPassNumCoeff:
        return SumOverRegions([](const config::RegionDefine& define) {
            const auto region = RegionController::Instance().GetRegionData(define.ID);
            // A region without data adds 0.
            return region ? CountPassed(region->AllBranchLevelIDs) : 0;
        });
    case ActivatedHeroNumCoeff: return HeroController::Instance().GetActiveHeroNum();
    case GainedHeroSkinNumCoeff: {
        int32_t count = 0;
        // An entry in the map isn't enough; its Num must differ from 0 to count.
        for (const auto& [id, skin] : HeroController::Instance().HeroSkins()) count += skin->Num != 0;
        return count;
    }
    case RegionEnteredNumCoeff:
        return SumOverRegions([](const config::RegionDefine& region) {
            // The bool becomes 0 or 1, so a region adds 1 however many of its levels have
            // progress.
            return static_cast<int32_t>(std::ranges::any_of(region.LevelID, &HasProgress));
        });
    case EnteredLevelNumCoeffOfMaxUnlockRegion: return EnteredLevelsOfLastRegion();
    case EnteredFloorNumCoeffOfMaxUnlockRegion: return FloorOfLastLevel();
    case RacingHistoricalMaxScoreCoeff: return RacingController::Instance().MaxScore();
    case BossRushHistoricalMaxScoreCoeff: return BossRushController::Instance().MaxScore();
    case AfkAutoCombatEventIDCoeff: {
        // The last event in table order with a passed easy level wins, even if an earlier one has
        // a larger ID. The result is 0 when there is none.
        int32_t last = 0;
        for (const config::AfkAutoCombatEventDefine& event : battle::ConfigData().AfkAutoCombatEvent)
            if (CountPassed(event.EasyLevelID) > 0) last = event.ID;
        return last;
    }
    case EasyPassedNumCoeffForAfkAutoCombat:
        return SumOverErrands([](const auto& event) { return CountPassed(event.EasyLevelID); });
    case HardPassedNumCoeffForAfkAutoCombat:
        return SumOverErrands([](const auto& event) { return CountPassed(event.HardLevelID); });
    }
    // Reached only by a value that has no case above.
    throw ArgumentOutOfRangeException("type");
}

int32_t PublicRankHelper::GetLocalSelfProsperityValue() {
    const auto row = battle::ConfigData().GetPublicRankDataByType(config::PublicRankType::KnighthoodProsperity);
    int32_t sum = 0;
    // Quantities and weights are paired by position. Values of 12 and 3 with weights of 10 and 100
    // give 120 + 300 = 420. Without a row the loop doesn't run and the sum is 0.
    for (int32_t i = 0; row && i < row->WeightCoeffModel.Count(); i++)
        sum += GetWeightCoeffModelBaseValue(row->WeightCoeffModel[i]) * row->WeightCoeffValue.Get(i);
    return sum;
}

bool PublicRankHelper::IsPublicRankTypeUnlocked(config::PublicRankType type) {
    const auto row = battle::ConfigData().GetPublicRankDataByType(type);
    // A type without a row counts as locked.
    return row && LockGate::Of(*row).IsOpen();
}

PublicRankHelper::LevelProgress PublicRankHelper::GetPublicRankLevelProgressInfoFromScore(int32_t score) {
    const auto row = battle::ConfigData().GetPublicRankDataByType(config::PublicRankType::LevelProgress);
    if (!row) return {};
    const auto [region, level, floor] = Unpack(*row, score);
    const auto regions = RegionsByChapter();
    // Region numbers start at 1, so 3 means regions[2]. A number outside the list gives level 0,
    // but the floor is still returned.
    const bool isRegion = region >= 1 && region <= std::ssize(regions);
    return {isRegion ? regions[static_cast<size_t>(region - 1)]->LevelID.Get(level - 1) : 0, floor};
}

PublicRankHelper::AutoCombat PublicRankHelper::GetPublicRankAfkAutoCombatInfoFromScore(int32_t score) {
    const auto row = battle::ConfigData().GetPublicRankDataByType(config::PublicRankType::AfkAutoCombat);
    if (!row) return {};
    const auto [eventID, easy, hard] = Unpack(*row, score);
    const auto event = battle::ConfigData().GetAfkAutoCombatEventByID(eventID);
    // With an unknown event, or with neither count above 0, the level stays 0 while the event's ID
    // is still passed on.
    if (!event || (easy <= 0 && hard < 1)) return {eventID, 0};
    return {eventID, (easy >= hard ? event->HardLevelID : event->EasyLevelID).Get(0)};
}

void PublicRankHelper::RefreshLevelProgressText(platform::ui::TextField* text, int32_t levelID, int32_t floor) {
    const Ref<LevelData> level = Level(levelID);
    // The region may be missing, which leaves its name empty. The level has no such fallback, so
    // levelID must name a level.
    const auto region = RegionController::Instance().GetRegionDataByLevelID(levelID);
    const LevelNumber number = level->LevelNumInfo();
    UiToolkitExtension::RefreshValues(text, {{"index", number.Region},
                                             {"chapter", level->BelongChapterID()},
                                             {"regionname", region ? region->Name() : std::string()},
                                             {"levelno", number.Level},
                                             {"floor", floor}});
}

} // namespace client
