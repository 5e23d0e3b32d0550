/*
 * Checks the adventure map's data mostly through its controllers, without playing a run. Several
 * tests add rows to the sample tables first, with IDs from 9000 on for levels, and then ask the
 * controllers about them. Others change something, log in again and read it back, which shows what
 * is kept. Level 7777 stands for one that the server names and the client's tables lack.
 */
#include "battle/levels/Floor.h"
#include "battle/levels/Mode.h"
#include "client/features/adventure/map/LevelRecordModel.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "config/records/LevelDefine.h"
#include "protocol/Request.h"

#include "client/progress/Progress.h"

namespace client {

using AdventureTest = AdvancedTest;

TEST_F(AdventureTest, UnknownLevelsFromTheServerStayLocked) {
    AdventureController& adventure = AdventureController::Instance();
    const int32_t highest = adventure.MaxUnlockedLevelID();
    protocol::InitGamePlayDataS2C data;
    // The index operator creates the entry, so the data says that an unknown level was passed.
    data.Level.Make().Levels[7777].IsPassed = true;
    data.Play.Make().Adventure.Make().ChallengeLevelId = 7777;
    adventure.InitWithGamePlayData(data);
    // The unknown challenge level is replaced by level 1.
    EXPECT_EQ(adventure.ChallengeLevelData()->ID(), 1);

    // The same must hold when the level arrives later, by an unlock or a won run.
    adventure.AddUnlockedLevel({7777});
    adventure.SetAsPassed(7777, 1);
    // An unknown ID still gives an object, but a locked one whose numbers add up to 0.
    const Ref<LevelData> unknown = adventure.GetLevelData(7777);
    EXPECT_FALSE(unknown->IsUnlocked() || unknown->IsPassed);
    EXPECT_EQ(unknown->MaxFloor() + unknown->CurrentMonsterLv() + unknown->RegionID(), 0);
    EXPECT_EQ(adventure.MaxUnlockedLevelID(), highest);
}

TEST_F(AdventureTest, ChallengesChooseTheModeAndReplaceRooms) {
    // Param1 is used as an index into Modes, which is [1, 2]. 1.9 is cut to 1 and gives mode 2; 2
    // and -1 lie outside the list, and 1e30 fits no integer, so these give the first mode.
    config::UseSampleWith({{"Level", R"({"ID": 9000, "Modes": [1, 2], "LevelChallengeID": [900, 6]})"},
                           {"LevelChallenge", R"({"ID": 900, "Level": 1, "Influence": [{"Type": 6, "Param1": 1.9}]},
                               {"ID": 900, "Level": 2, "Influence": [{"Type": 6, "Param1": 2}]},
                               {"ID": 900, "Level": 3, "Influence": [{"Type": 6, "Param1": -1}]},
                               {"ID": 900, "Level": 4, "Influence": [{"Type": 6, "Param1": 1e30}]})"}});
    AdventureController& adventure = AdventureController::Instance();
    const Ref<LevelData> level = adventure.GetLevelData(9000);
    // Level 0 means that the challenge is off, and level 5 has no row; both keep the first mode.
    // The first pair is written out because the type of the list is deduced from it.
    for (const auto& [challengeLevel, mode] : {std::pair(0, 1), {1, 2}, {2, 1}, {3, 1}, {4, 1}, {5, 1}}) {
        level->GetCusChallengeItemData(900)->Level = challengeLevel;
        EXPECT_EQ(adventure.GetModeIDBySelectLevel(9000), mode) << challengeLevel;
    }

    // Builds the mode anew on each call, so a challenge changed in between takes effect. The boss
    // room is the first room of the last floor.
    const auto bossRoom = [&] { return adventure.GenerateMode(9000, 2, 5)->FloorList.back()->RoomList[0]->RoomID; };
    EXPECT_EQ(bossRoom(), 23);
    // Challenge 6 replaces the room, 23 by 121, while the mode asked for stays the same.
    level->GetCusChallengeItemData(6)->Level = 1;
    EXPECT_EQ(bossRoom(), 121);
}

TEST_F(AdventureTest, RefusedChallengesAreLoweredAndSentAgainAtMostTwice) {
    AdventureController& adventure = AdventureController::Instance();
    int started = 0;
    // Higher than the server accepts. After the new login the level's challenges add up to 3.
    adventure.GetLevelData(11)->GetCusChallengeItemData(1)->Level = 9;
    adventure.SaveChallengeData(11, [&] { started++; });
    game.Settle();
    game.LogInAgain();
    EXPECT_EQ(adventure.GetLevelData(11)->GetSumChallengeValue(), 3);

    // From here on each attempt is refused, unlike RefuseNext, which refuses one.
    game.Command("refuse SetAdventureChallenge ServerError");
    const int before = game.RequestCount("SetAdventureChallenge");
    adventure.SaveChallengeData(11, [&] { started++; });
    game.Settle();
    // The first request and two repeats, after which the client gives up.
    EXPECT_EQ(game.RequestCount("SetAdventureChallenge") - before, 3);
    // Counts the callbacks of both saves: a run isn't started even when the lowered challenges
    // were stored.
    EXPECT_EQ(started, 0);
}

TEST_F(AdventureTest, TheMapIsNumberedAndItsSelectionSurvivesALogin) {
    RegionController& regions = RegionController::Instance();
    EXPECT_EQ(regions.GetAllChapterData().size(), 3u);
    // The level's number on the map is worked out from its place and differs from its ID: 13 is
    // shown as 2-2.
    EXPECT_EQ(AdventureController::Instance().GetLevelData(13)->LevelNumInfo(), (LevelNumber{2, 2}));
    EXPECT_EQ(regions.GetRegionData(3)->RegionIndex, 3);  // goes on in the second chapter
    EXPECT_EQ(regions.GetRegionData(11)->RegionIndex, 5); // the harder ones come last
    // Asked through level 32, the region answers with level 31, the first that isn't cleared yet.
    EXPECT_EQ(regions.GetRegionDataByLevelID(32)->GetFirstUnClearLevel(), (RegionData::BranchLevel{31, 1}));
    // A level that belongs to no region gives null.
    EXPECT_FALSE(regions.GetRegionDataByLevelID(101));
    EXPECT_EQ(regions.GetRegionDifficultyType(1), config::DifficultyType::Simple);

    // Three choices are made before the login: the selected place, the difficulty and the ignored
    // warning. All are read back after it.
    regions.SetSelectChapter(1, 1);
    regions.SetDifficultyTypeDirty(1, config::DifficultyType::Hard);
    AdventureController::Instance().IgnoreLevelDangerous(3);
    game.LogInAgain();
    EXPECT_EQ(regions.SelectedRegionID(), 2);
    EXPECT_EQ(regions.GetAllRegionData().size(), 2u);
    EXPECT_EQ(regions.GetRegionDifficultyType(1), config::DifficultyType::Hard);
    EXPECT_FALSE(regions.IsNeverSwitchToTheDifficultyType(1, config::DifficultyType::Hard));
    EXPECT_TRUE(AdventureController::Instance().IsIngoreLevelDangerous(3));
}

TEST_F(AdventureTest, ALevelIsDangerousWhenTheBestHeroesFallShort) {
    // The fight hero is at level 10, as is one more; missing heroes count as 0.
    config::UseSampleWith({{"Level", R"(
        {"ID": 9000, "RecommendHeroNum": 0, "RecommendHeroLv": {"Min": 99, "Max": 99}},
        {"ID": 9001, "RecommendHeroNum": 2, "RecommendHeroLv": {"Min": 10, "Max": 20}},
        {"ID": 9002, "RecommendHeroNum": 2, "RecommendHeroLv": {"Min": 11, "Max": 20}},
        {"ID": 9003, "RecommendHeroNum": 20, "RecommendHeroLv": {"Min": 10, "Max": 20}},
        {"ID": 9004, "RecommendHeroNum": 1, "RecommendWeaponStrengthenLv": {"Min": 99, "Max": 0}},
        {"ID": 9005, "RecommendHeroNum": 1, "RecommendWeaponStrengthenLv": {"Min": 99, "Max": 99}},
        {"ID": 9006, "RecommendHeroNum": 1, "RecommendEquipStrengthenLv": {"Min": 99, "Max": 99}},
        {"ID": 9007, "RecommendHeroNum": 1, "RecommendTalentFodderNum": {"Min": 999, "Max": 999}})"}});
    // Collects the last digit of each dangerous level, so one text shows all results at once.
    std::string dangerous;
    for (int32_t level = 9000; level <= 9008; level++)
        if (AdventureController::IsLevelDangerous(level)) dangerous += std::to_string(level - 9000);
    // 9000 asks for no heroes and 9001 is just met. 9002 asks for one level more, and 9003 for
    // more heroes than there are. In 9004 a Max of 0 switches the check off in spite of its Min,
    // while 9005 to 9007 fall short in weapons, equipment and talents. 9008 has no row and gives
    // no warning.
    EXPECT_EQ(dangerous, "23567");
}

TEST_F(AdventureTest, EveryRegionWarnsHeroesWhoNeverTrained) {
    // With all heroes at level 1, only levels 1 and 2 may pass without a warning.
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic()) hero->Level = 1;
    for (const Ref<RegionData>& region : RegionController::Instance().AllRegions())
        for (const int32_t level : region->AdventureLevelIDList())
            EXPECT_EQ(AdventureController::IsLevelDangerous(level), level > 2) << level;
    // These are asked for by ID, not through a region's list.
    for (int32_t longNight = 35; longNight <= 40; longNight++)
        EXPECT_TRUE(AdventureController::IsLevelDangerous(longNight)) << longNight;
}

TEST_F(AdventureTest, AResumedRunKeepsTheTimesOfItsEarlierFloors) {
    const battle::RoomTopologyLocation first{1, 0, 0, 0};
    // A new model each time, so what it knows of earlier floors can come only from the archive.
    const auto resume = [](config::PlayMode mode) {
        const auto model = Make<LevelRecordModel>();
        model->LoadArchive();
        model->SetCurRecord(2, mode);
        return model;
    };
    // This model is dropped at once; its 30 seconds must already be stored.
    resume(config::PlayMode::Adventure)->UpdateFloorRecordData(first, "TimeRecorderKey.RoomFightTime", 30);
    game.LogInAgain();

    const auto resumed = resume(config::PlayMode::Adventure);
    resumed->UpdateFloorRecordData(first.NextMainFloor(), "TimeRecorderKey.HangOutShopTime", 5);
    // A time that wasn't measured must not replace the stored 30.
    resumed->UpdateFloorRecordData(first, "TimeRecorderKey.RoomFightTime", LevelRecordModel::NotMeasured);
    EXPECT_EQ(resumed->GetAllRoomFightTime(), 30);
    // 30 on the first floor and 5 on the next; without the first, 5 remain.
    EXPECT_EQ(resumed->GetTotalTimeExclude(first), 5);
    // Another play mode doesn't take over the times of the adventure run.
    EXPECT_EQ(resume(config::PlayMode::Racing)->GetClearLevelTime(), 0);
}

} // namespace client
