/*
 * Checks the quest controllers without their windows: completing, syncing, claiming, the red dot
 * and the change of day. Tests set the server's state with commands, call the controllers directly
 * and count which callbacks come back. Settle lets the replies in, and PassServerTime(0) brings a
 * heartbeat, with which refused requests are sent again if their caller doesn't handle the
 * refusal. Counting requests as well as callbacks shows both that nothing is sent twice and that
 * nobody is left waiting.
 */
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/progress/Progress.h"
#include "client/support/Client.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/Token.h"
#include "framework/reddot/RPath.h"
#include "protocol/Request.h"

namespace client {

namespace {

struct QuestsTest : BeginnerTest {
    // Ends in one of the two counters. The callbacks hold this fixture, so a test has to let the
    // replies arrive before it ends.
    void Claim(int32_t questID) {
        quests.RequestRewardQuest(
            questID, [this](int32_t, const StuffData::Stuffs&) { paid++; }, [this] { refused++; });
    }
    static bool HasDot() { return RedPointController::Instance().IsActive(RPath::Quest); }

    QuestController& quests = QuestController::Instance();
    QuestGuideController& guide = QuestGuideController::Instance();
    int paid = 0;
    int refused = 0;
};

} // namespace

TEST_F(QuestsTest, AQuestCompletesLightsItsDotAndPaysOnce) {
    // Quests 1 and 101 are put out of the way first, so the dot starts dark and can only be lit by
    // what the won level completes.
    game.Command("quest $player 1 Rewarded");
    game.Command("quest $player 101 Rewarded");
    game.Settle();
    EXPECT_FALSE(HasDot());

    WinLevel(game, 2);
    quests.RequestSyncQuest(config::QuestOccasion::PassLevel);
    game.Settle();
    EXPECT_TRUE(HasDot());
    // A quest that can be claimed has to stand first in the guide's list.
    EXPECT_EQ(guide.GetAllQuestGuideDataList().at(0).ID, 5);

    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    game.RefuseNext("RewardQuest");
    // Three claims go out before a reply is in. One meets the prepared refusal, one pays and one
    // comes too late, which makes paid 1 and refused 2. The guide's own claim afterwards mustn't
    // pay either, so the gems rise by 50 once.
    for (int tap = 0; tap < 3; tap++) Claim(5);
    game.Settle();
    guide.RewardQuestGuide(5);
    game.Settle();
    EXPECT_EQ(std::pair(paid, refused), std::pair(1, 2));
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems + 50);
    // Quest 5 is settled by now, so the dot may stay lit for a daily quest and for nothing else.
    EXPECT_EQ(HasDot(), guide.HasUnRewardedDailyQuest());
    EXPECT_FALSE(guide.HasQuestGuideReward());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(QuestsTest, SyncsOfAFrameShareARequestAndAllHearItsResult) {
    game.Settle();
    // Two refused rounds in a row, then a good one: a refusal mustn't leave anything behind that
    // blocks or doubles the next request. Both callers share one request per round, and each hears
    // its result once, as "--" or as "ab".
    for (const bool isRefused : {true, true, false}) {
        if (isRefused) game.RefuseNext("SyncQuest");
        const int before = game.RequestCount("SyncQuest");
        std::string heard;
        for (const char name : {'a', 'b'})
            quests.RequestSyncQuest(
                {2, 3}, [&, name] { heard += name; }, [&] { heard += "-"; });
        // Has to stay inside the loop: the callbacks write to this round's string by reference, so
        // they must have run before it goes out of scope.
        game.Settle();
        EXPECT_EQ(heard, isRefused ? "--" : "ab");
        EXPECT_EQ(game.RequestCount("SyncQuest"), before + 1);
    }
}

// Views that don't handle a refusal are told when it has been repeated.
TEST_F(QuestsTest, ARefusedSyncIsHeardOfOnceItSucceeds) {
    int heard = 0;
    game.RefuseNext("SyncQuest");
    // No callback for a refusal is given, so the caller hears nothing at first. The heartbeat
    // repeats the sync, and then the success callback runs.
    quests.RequestSyncQuest(std::vector{2, 3}, [&] { heard++; });
    game.Settle();
    EXPECT_EQ(heard, 0);
    game.PassServerTime(0);
    EXPECT_EQ(heard, 1);

    // Another one, which the server accepts meanwhile, doesn't make up for it.
    game.RefuseNext("SyncQuest");
    // The step between the two sends them in different frames, so they aren't merged into one
    // request. The sync of quest 2 is refused and that of quest 3 succeeds, which takes the count
    // from 1 to 2. The heartbeat then repeats the one for quest 2 and makes it 3.
    for (const int32_t id : {2, 3}) {
        quests.RequestSyncQuest(std::vector{id}, [&] { heard++; });
        game.Client().application.Step(0); // doesn't wait for the reply
    }
    game.Settle();
    game.PassServerTime(0);
    EXPECT_EQ(heard, 3);
}

TEST_F(QuestsTest, FlowsGoOnWhateverTheServerRefuses) {
    WinLevel(game, 2);
    // The rounds refuse the sync, then the claim, then nothing. The flow has to call back once in
    // each, as whoever waits for it couldn't go on otherwise.
    for (const std::string_view request : {"SyncQuest", "RewardQuest", ""}) {
        if (!request.empty()) game.RefuseNext(request);
        int done = 0;
        quests.ReqSyncProgressQuest(2, [&] { done++; });
        game.Settle();
        EXPECT_EQ(done, 1) << request;
    }
    EXPECT_EQ(quests.GetQuestState(4002), config::QuestState::Rewarded);

    int updated = 0;
    // The same holds for the guide's update: its callback runs although the unlock request was
    // refused.
    game.RefuseNext("TryUnlockQuestGuide");
    guide.CallQuestUpdate([&] { updated++; });
    game.Settle();
    EXPECT_EQ(updated, 1);
}

TEST_F(QuestsTest, ANewDayBringsNewDailyQuests) {
    const auto dailyIDs = [&] {
        std::set<int32_t> ids;
        for (const Ref<QuestData>& quest : guide.GetAllDailyQuestDataList()) ids.insert(quest->ID);
        return ids;
    };
    game.Command("pass $player 2"); // opens the daily quests
    game.LogInAgain();
    game.Command("quest $player 101 Rewarded");
    game.Settle();
    // The quests offered on the first day can differ, so the expectation depends on them. If 102
    // was there, the next day has 101, 103 and 104, otherwise 101, 102 and 104.
    const bool hadKills = dailyIDs().contains(102);
    EXPECT_FALSE(dailyIDs().contains(101) || guide.HasUnRewardedDailyQuest());

    game.Run(2); // the clock notes the next day change in its first second
    game.PassServerTime(86400);
    const std::set<int32_t> today{101, hadKills ? 103 : 102, 104};
    EXPECT_EQ(dailyIDs(), today);
    EXPECT_TRUE(guide.HasUnRewardedDailyQuest() && HasDot());
    // The client changed the day while running; a fresh login must give the same quests, or client
    // and server would disagree about the day.
    game.LogInAgain();
    EXPECT_EQ(dailyIDs(), today);
}

TEST_F(QuestsTest, AnAutomaticRewardIsClaimedOnce) {
    game.Command("quest $player 5 Completed");
    // Quest 5 gets a row that pays by itself, and InitByQuest then feeds the controller a state in
    // which it is completed, as a login would.
    config::UseSampleBut({{"Quest", R"([{"ID": 5, "CompleteQuestCondition": 1, "AutomaticAward": true}])"}});
    game.RefuseNext("RewardQuest");
    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    quests.InitByQuest({.Quests = {{.Id = 5, .Process = 1, .Stats = protocol::QuestStatusType::Completed}}});
    game.Settle();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems);
    // The first heartbeat repeats the refused claim and is paid. The second one mustn't claim
    // again, so the count stays at 2.
    for (int heartbeats = 0; heartbeats < 2; heartbeats++) game.PassServerTime(0);
    EXPECT_EQ(game.RequestCount("RewardQuest"), 2);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems + 50);
    EXPECT_FALSE(guide.HasQuestGuideReward());
}

TEST_F(QuestsTest, AQuestWithoutARowIsHarmless) {
    // An ID without a row still gives an object that can be called: changing its state does no
    // harm, and its questions are answered with empty or false. ID 0 gives no object at all.
    const Maybe<QuestData> unknown = quests.GetQuestData(7777);
    unknown->ChangeState(config::QuestState::Complete);
    EXPECT_EQ(unknown->GetDesc(true), "");
    EXPECT_TRUE(unknown->GetRewards().empty() && !unknown->CanJump() && !unknown->IsUnlock());
    EXPECT_FALSE(quests.GetQuestData(0));
}

} // namespace client
