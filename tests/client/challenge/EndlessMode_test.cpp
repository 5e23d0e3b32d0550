// The endless mode outside its runs: costs, rewards, and the choice of relics.
#include "client/features/adventure/challenge/views/InfiniteModeMainWnd.h"
#include "client/features/adventure/challenge/views/InfiniteModeWndHelper.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/ranks/RankData.h"
#include "client/support/GameTest.h"
#include "config/enums/Token.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Element.h"

namespace client {
namespace {

class EndlessModeTest : public AdvancedTest {
protected:
    // Region 1 has rewards on the floors 5, 10, 20 and 30, and lets keep 0, 1 and 2 relics from the floors 0, 10
    // and 20.
    void ReachFloor(int32_t floor, int relics = 0) {
        std::string waiting;
        for (int i = 0; i < relics; i++)
            waiting += Format("{0}{{\"id\": {1}, \"level\": 1}}", i > 0 ? ", " : "", 11 + 10 * i);
        game.Command(
            Format("state $player PlayData {{\"adventure\": {{}}, \"infinities\": [{{\"levelId\": 2, "
                   "\"maxFloor\": {0}, \"waitRelics\": [{1}]}}]}}",
                   floor, waiting));
        game.LogInAgain();
        game.ReturnToHall();
    }
    RegionController& regions = RegionController::Instance();
};

TEST_F(EndlessModeTest, CostAndRewardsFollowTheReachedFloor) {
    struct Step {
        int32_t floor;
        config::Token token;
        int32_t reward;
        int32_t relics;
    };
    const auto region = regions.GetRegionData(1);
    for (const auto& [floor, token, reward, relics] : {Step{0, config::Token::Energy, -1, 1},
                                                       {5, config::Token::Energy, 0, 1},
                                                       {10, config::Token::Energy, 1, 1},
                                                       {29, config::Token::Energy, 2, 2},
                                                       {30, config::Token::AdvancedEnergy, 3, 2}}) {
        regions.TryGetInfiniteModeData(1)->ReachedFloor = floor;
        EXPECT_EQ(region->InfiniteTicketsTokenID(), token) << floor;
        EXPECT_EQ(region->GetInfiniteModeRewardProgressIndex(), reward) << floor;
        EXPECT_EQ(region->GetInfiniteModeInheritRelicMaxNum(), relics) << floor;
    }
    EXPECT_EQ(regions.TryGetInfiniteModeData(3), nullptr);
}

TEST_F(EndlessModeTest, ARefusedRewardCanBeClaimedAgain) {
    ReachFloor(12);
    InfiniteModeMainWnd::Show(1);
    const auto claimed = [&] { return regions.TryGetInfiniteModeData(1)->ReceivedRewardIndexList.size(); };
    game.RefuseNext("GetPlayAward");
    game.Tap("ListReward/0");
    EXPECT_EQ(claimed(), 0);
    game.BackOutUntil([&] { return game.IsOpen("InfiniteModeMainWnd") && !game.IsOpen("MessageBoxView"); });
    game.Tap("ListReward/0");
    EXPECT_EQ(claimed(), 1);
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.ReturnToHall();

    InfiniteModeMainWnd::Show(1);
    const int requests = game.RequestCount("GetPlayAward");
    for (const char* cell : {"ListReward/0", "ListReward/2"}) { // claimed, and out of reach: only their items are shown
        game.Tap(cell);
        game.BackOutUntil([&] { return UIManager::Instance().PeekUI()->ID == NamedView("InfiniteModeMainWnd"); });
    }
    EXPECT_EQ(game.RequestCount("GetPlayAward"), requests);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EndlessModeTest, ExactlyTheAllowedRelicsAreTaken) {
    ReachFloor(20, 4);
    InfiniteModeWndHelper::ShowView(1, true);
    ASSERT_TRUE(game.IsOpen("InfiniteModeRelicSelectorWnd"));
    game.Tap("ListRelics/3");
    EXPECT_FALSE(game.Find("BtnYes")->IsTouchable());
    game.Tap("ListRelics/1");
    game.RefuseNext("InheritRelic");
    game.Tap("BtnYes");
    EXPECT_EQ(regions.TryGetInfiniteModeData(1)->WaitForUseRelicList.size(), 4);
    game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });
    game.Tap("InfiniteModeRelicSelectorWnd/BtnYes");
    EXPECT_TRUE(game.IsOpen("InfiniteModeMainWnd"));
    const auto& chosen = regions.TryGetInfiniteModeData(1)->InUsedRelicList;
    ASSERT_EQ(chosen.size(), 2);
    EXPECT_EQ(chosen[0].RelicID, 41); // in the order in which they were picked
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EndlessModeTest, ANewModeIsAnnouncedOnceAfterTheNextLogin) {
    regions.Add_InfModeRegionIDUnlockShow(1);
    game.LogInAgain();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LevelWndView"); }, 20));
    game.Run(3);
    EXPECT_FALSE(game.IsOpen("InfiniteModeMainWnd")); // the player opens it
    EXPECT_EQ(game.Find("LevelWndView/endlessNews")->Alpha(), 1);
    game.Tap("LevelWndView/BtnInfModeEntry1");
    EXPECT_TRUE(game.IsOpen("InfiniteModeMainWnd"));
    EXPECT_FALSE(RegionController::Instance().HasAnyInfModeUnlockShow());
    game.ReturnToHall();
}

TEST_F(EndlessModeTest, RanksAreCountedFromTheBestScore) {
    std::optional<std::vector<Ref<RankData>>> ranks;
    OwnerScope scope;
    const auto ask = [](RegionController& of, auto& result) -> Task<> {
        result = co_await of.RequestGetInfiniteModeRankListByRegionID(1);
    };
    scope.Run(ask(regions, ranks));
    game.Settle();
    ASSERT_TRUE(ranks && ranks->size() > 2);
    for (size_t i = 0; i < ranks->size(); i++) {
        EXPECT_EQ((*ranks)[i]->Rank, static_cast<int32_t>(i + 1));
        EXPECT_LE((*ranks)[i]->Score, (*ranks)[0]->Score);
    }
}

} // namespace
} // namespace client
