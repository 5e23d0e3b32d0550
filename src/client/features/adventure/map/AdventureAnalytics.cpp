// Analytics reports of the adventure: the start of a run, and the player's progress.
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/HeroProto.h"
#include "battle/rundata/RGData.h"
#include "battle/rundata/RGPlayer.h"
#include "client/analytics/EventTracker.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureModel.h"
#include "client/features/adventure/map/RegionController.h"
#include "config/records/ChapterDefine.h"
#include "config/records/HeroTrialDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>

namespace client {

namespace {

// The loop doesn't stop at a match, so the last hero of the type wins. The result is 0 if there is
// none.
int32_t LastHeroOfType(const battle::RGPlayer& player, battle::TrophyHeroType type) {
    int32_t heroID = 0;
    for (const Ref<battle::HeroProto>& hero : player.Heros)
        if (hero->TrophyHeroType == type) heroID = hero->HeroID;
    return heroID;
}

} // namespace

void AdventureController::InitAnalyticsData() {
    analytics_ = {};
    const config::Config& tables = battle::ConfigData();
    // Levels are numbered in the order of the tables: chapter, then region, then level. The map's
    // size is read before the insertion, so the first level gets 0 and the next one 1. Regions
    // without a row are skipped and use up no number.
    for (const config::ChapterDefine& chapter : tables.Chapter)
        for (const int32_t regionID : chapter.RegionID)
            if (const auto region = tables.GetRegionByID(regionID))
                for (const int32_t levelID : region->LevelID)
                    analytics_.levelOrder.insert_or_assign(levelID, static_cast<int32_t>(analytics_.levelOrder.size()));

    // Starting below 0 lets the very first level, with order 0, be chosen.
    int32_t best = -1;
    for (const auto& [levelID, level] : model_->LevelIDToDataDic) {
        const auto order = analytics_.levelOrder.find(levelID);
        // Looks for the level furthest along that has progress of at least 1, so the order in
        // which the map is walked doesn't matter. If order 4 has progress 3 and order 7 has
        // progress 0, the level of order 4 is kept with floor 3.
        if (order == analytics_.levelOrder.end() || order->second <= best || level->GetForemostProgress() < 1) continue;
        best = order->second;
        analytics_.levelID = levelID;
        analytics_.floor = level->GetForemostProgress();
    }
}

void AdventureController::Analytics_RfsCurrentLevelIDAndFloorNum(int32_t currentLevelID, int32_t floorNum) {
    const auto& order = analytics_.levelOrder;
    const auto reached = order.find(currentLevelID);
    // Levels that belong to no chapter have no place in the order and leave the recorded progress
    // alone.
    if (reached == order.end()) return;
    const auto current = order.find(analytics_.levelID);
    // reached is a real entry by now, so equality means the same level and not two failed lookups.
    // The floor can only rise: a recorded 12 stays 12 after a run that ends at 9.
    if (reached == current) {
        analytics_.floor = std::max(analytics_.floor, floorNum);
    } else if (floorNum > 0 && (current == order.end() || current->second < reached->second)) {
        // Another level takes over only with a positive floor, and only if it comes later or the
        // recorded level has no place in the order. From order 4, reaching floor 1 of order 7
        // moves the record, but floor 20 of order 2 doesn't.
        analytics_.levelID = currentLevelID;
        analytics_.floor = floorNum;
    }
    GAME_LOG_T("局外打点", "更新关卡进度；默认属性：当前地区关卡:{0},当前地区层数:{1}", analytics_.levelID,
               analytics_.floor);
}

void AdventureController::TrackStartFight(int32_t nowLevelID, const battle::RGData& rgdata) const {
    const config::Config& tables = battle::ConfigData();
    const auto level = tables.GetLevelByID(nowLevelID);
    const Maybe<battle::RGPlayer> player = rgdata.MyOwnPlayer();
    // Without the level's row or the player's own data neither the event nor the log line is
    // written.
    if (!level || !player) return;

    const Maybe<RegionData> region = RegionController::Instance().GetRegionDataByLevelID(nowLevelID);
    // A level outside any known region is still reported, with region 0.
    const int32_t regionID = region ? region->ID : 0;
    int32_t defaultHero = player->ConstData.InitHeroID;
    // A trial hero set by the level replaces the player's initial hero; if the trial has no row,
    // the initial hero stays.
    if (level->HeroTrialID != 0)
        if (const auto trial = tables.GetHeroTrialByID(level->HeroTrialID)) defaultHero = trial->HeroID;

    int32_t pressure = 0;
    std::string challenges;
    for (const battle::ChallengeProto& challenge : rgdata.Challenges) {
        // Pressure is the sum of PP over the challenges found in the table. One without a row adds
        // nothing but is still listed. Types 2 and 5 at levels 1 and 3, worth 10 and 20, give a
        // pressure of 30 and the text 2:1,5:3.
        if (const auto row = tables.GetLevelChallenge1(challenge.Type, challenge.Level)) pressure += row->PP;
        challenges += (challenges.empty() ? "" : ",") + Format("{0}:{1}", challenge.Type, challenge.Level);
    }
    const bool isDangerous = IsLevelDangerous(nowLevelID);
    const bool isTrophy = level->PlayMode == config::PlayMode::Trophy;
    // In other play modes both IDs are reported as 0, whatever heroes the player has.
    const int32_t backupHero = isTrophy ? LastHeroOfType(*player, battle::TrophyHeroType::B) : 0;
    const int32_t bossHero = isTrophy ? LastHeroOfType(*player, battle::TrophyHeroType::C) : 0;

    EventTracker::TrackStartFight(regionID, nowLevelID, pressure, defaultHero, challenges, isDangerous, backupHero,
                                  bossHero);
    GAME_LOG_T("局外打点",
               "打点-进入战斗，当前地区ID:{0}，当前所处关卡:{1}，当前所处鸭力值:{2}，默认出战英雄ID:{3}\n"
               "第n个关卡挑战等级:{4}\n是否危险:{5}\n默认候选英雄ID:{6}，首领战斗英雄ID:{7}",
               regionID, nowLevelID, pressure, defaultHero, challenges, isDangerous, backupHero, bossHero);
}

} // namespace client
