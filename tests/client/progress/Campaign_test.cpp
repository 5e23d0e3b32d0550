/*
 * Plays a whole level from its start to the return to the hall and checks what the victory opens.
 */
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/runs/RunTest.h"

namespace client {

using CampaignTest = RunTest;

TEST_F(CampaignTest, AWonRunOpensTheNextLevelAndItsFeatures) {
    // Checked twice: right after the run, and again in the hall, where later answers from the
    // server must not have undone it.
    const auto expectProgress = [] {
        EXPECT_TRUE(AdventureController::Instance().IsUnlocked(3));
        EXPECT_TRUE(LockGate::Of(Feature::Afk).IsOpen());
        EXPECT_FALSE(LockGate::Of(Feature::Challenge).IsOpen());
        EXPECT_EQ(QuestController::Instance().GetQuestState(4002), config::QuestState::Rewarded);
    };
    ASSERT_FALSE(LockGate::Of(Feature::Afk).IsOpen());
    const UnhurtPlayers unhurt; // a beginner may need several tries
    AdventureController::Instance().RequestStartFight(2, 1);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    PlayToEnd();
    // Fatal, as a lost run would make the later checks meaningless.
    ASSERT_EQ(reason, QuitReason::Pass);
    expectProgress();
    ASSERT_TRUE(game.RunUntil([this] { return game.IsInHall(); }));
    game.Run(5); // the quest window claims the rewards of the new account levels
    EXPECT_EQ(game.HoldingsDifferences(), "");
    expectProgress();
}

} // namespace client
