// "Team up" in the two score races: computer players fight along.
#include "client/rooms/PlayBack.h"
#include "client/run/CurrentRun.h"
#include "client/runs/RunTest.h"

#include "client/run/RunEvents.h"
#include "config/records/ModeDefine.h"
#include "engine/shell/Settings.h"
#include "framework/mvc/UIManager.h"
#include "platform/files/Folders.h"

namespace client {

class BossRushMainView;
class RacingMainView;

namespace {

class TeamTest : public RunTest {
protected:
    TeamTest() : RunTest(TestAccount::Advanced) {}

    static int32_t Partners() { return battle::RGDataManager::Instance().RGData->PartnerCount(); }
    std::string ActionLog(const std::string& kind) const {
        return Folders::Persistent().Read("fight_log/" + kind + fight + "_0.txt").value_or("none");
    }

    // A record doesn't know of the further tries at the last boss.
    static std::string UntilDeath(const std::string& log) {
        return log.substr(0, log.find("PlayerDieProcess playerIndex:0"));
    }

    std::string fight;
};

class EachTeamTest : public TeamTest, public testing::WithParamInterface<std::pair<const char*, int32_t>> {};

TEST_P(EachTeamTest, PartnersFightAlongToTheEndAndTheRecordReplays) {
    const auto [view, level] = GetParam();
    std::string played;
    scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason) {
        if (played.empty()) played = ActionLog("[Game]");
    }));
    UIManager::Instance().Show(NamedView(view));
    game.Tap("BtnTeamMatch");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    fight = CurrentRun::Instance().FightID;
    EXPECT_EQ(CurrentRun::Instance().LevelID, level);
    EXPECT_EQ(Partners(), 2);
    PlayToFight();
    RogueLikeGame::Instance().Pause(PauseReason::Normal);
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    RogueLikeGame::Instance().Continue(PauseReason::Normal);
    runs.Play([&] { return game.IsOpen("ReviveSelectionPopupView") || game.IsOpen("RelaySelectionPopupView"); });
    if (IsInBattleStage()) InputDispacher::Quit();
    PlayToEnd();
    game.ReturnToHall();
    ASSERT_GT(played.size(), 1000u);

    ASSERT_TRUE(PlayBack(game, fight));
    EXPECT_EQ(Partners(), 2);
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsInBattle(); }, 600));
    EXPECT_TRUE(UntilDeath(ActionLog("[Playback]")) == UntilDeath(played));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(TeamTest, TheLastBossIsFoughtAgainWithThePartners) {
    UIManager::Instance().Show<BossRushMainView>();
    game.Tap("BtnTeamMatch");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    const auto mode = battle::ConfigData().GetModeByID(battle::RGDataManager::Instance().RGData->LevelConstData.ModeID);
    const int32_t last = mode->LastFloor - mode->FirstFloor;
    bool& isSafe = engine::Settings::Instance().PlayerNoHurt;
    isSafe = true; // until there
    scope.Add(Subscription([&isSafe] { isSafe = false; }));
    PlayToFight(last);
    isSafe = false;
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer()->Kill();
    runs.Play([&] { return IsAsking(); });
    ASSERT_TRUE(IsAsking()) << runs.Describe();
    Answer(true);
    PlayToFight(last);
    EXPECT_EQ(Partners(), 2);
    InputDispacher::Quit();
    PlayToEnd();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(TeamTest, ARefusedStartLeavesNoTeamForTheNextRun) {
    UIManager::Instance().Show<RacingMainView>();
    game.RefuseNext("SetBossChallengeLevel");
    game.Tap("BtnTeamMatch");
    ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("SetBossChallengeLevel") == 1; }));
    game.ReturnToHall();
    Start(1);
    EXPECT_EQ(Partners(), 0);
}

INSTANTIATE_TEST_SUITE_P(Races, EachTeamTest,
                         testing::Values(std::pair{"RacingMainView", 101}, std::pair{"BossRushMainView", 111}));

} // namespace
} // namespace client
