// Friends, their gifts, friend requests and blocked players.
#include "base/Files.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/friends/views/FriendTabs.h"
#include "client/features/social/friends/views/PlayerInfoPopupView.h"
#include "client/features/social/friends/views/SocialPopups.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/support/GameTest.h"
#include "client/support/SecondPlayer.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/time/TimeController.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"

#include <cstdlib>
#include <future>
#include <thread>

namespace client {
namespace {

// Drives a running game client against a sandbox server and compares what the windows show, what
// FriendsController holds and which requests went out. Tests on the FriendsTest fixture begin with
// the friends window open, then tap buttons or call controllers, while commands make the server
// refuse, reorder or change its answers. Several close with a check of the client's friend data
// against the server's. FriendsPresence tests the wording of a last login with a table. The
// TwoFriends pair runs two clients in separate processes on one server, taking turns through small
// files in a shared directory.
constexpr int64_t Stranger = 113; // a neighbour who is nobody's friend yet

struct FriendsTest : AdvancedTest {
    FriendsTest() {
        game.Tap("entryListRight/btnFolding");
        game.Tap("BtnSocial");
    }
    // The search tab, with the player's row.
    void Search(int64_t player) {
        FriendRequestsPopupView::ShowSearchFriend();
        game.Settle();
        // The search field takes the ID in base 32, so the number has to be converted before it is
        // typed.
        game.Type("FriendRequestsPopupView/TInput", LongToBase32(player));
        game.Tap("FriendRequestsPopupView/BtnFind");
    }
    static FriendsController& Friends() { return FriendsController::Instance(); }
    // Includes the daily energy gifts, which the holdings leave out.
    void ExpectTheServersState() {
        const auto list = [] {
            std::string text = Format("taken {0}", Friends().EnergyGainTimesToday());
            for (const auto& user : Friends().FriendsList())
                text += Format(", {0}: {1} {2}", user->UID, Friends().CanGetPlayerEnergy(user->UID),
                               Friends().NotSendEnergyToPlayer(user->UID));
            for (const auto& user : Friends().RequestFriendList()) text += Format(", {0} asks", user->UID);
            return text;
        };
        // The text is taken before HoldingsDifferences and compared after it, so whatever that
        // call changes in the friends' data shows up as a difference between two readable strings.
        const std::string before = list();
        EXPECT_EQ(game.HoldingsDifferences(), "");
        EXPECT_EQ(list(), before);
    }
};

TEST_F(FriendsTest, GiftsAreTakenAndGivenOnce) {
    const int32_t before = TokenController::Instance().GetToken(config::Token::Energy);
    // The number of friends doubles as the expected number of gifts taken at the end, so the test
    // relies on each friend of this account having one gift waiting.
    const int32_t waiting = Friends().FriendsNum();
    // Both kinds of request are refused once: button 0 of a row collects and button 1 gives.
    // Neither refusal may move a counter, mark the friend as served or add energy.
    game.RefuseNext("FriendCollectEnergy");
    game.Tap("ListFriends/0/ListFuncBtn/0");
    game.RefuseNext("FriendGiveEnergy", "TodayGivenFriendEnergy");
    game.Tap("ListFriends/0/ListFuncBtn/1");
    EXPECT_EQ(Friends().EnergyGainTimesToday(), 0);
    EXPECT_TRUE(Friends().NotSendEnergyToPlayer(Friends().FriendsList()[0]->UID));
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Energy), before);

    game.Tap("ListFriends/0/ListFuncBtn/0");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); });
    EXPECT_EQ(Friends().EnergyGainTimesToday(), 1);
    // One gift is worth 2 energy. The refused attempt before it added nothing, so the sum is still
    // counted from the first value.
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Energy), before + 2);
    game.Tap("ListFriends/0/ListFuncBtn/0"); // nothing is left to take
    // The refused tap and the successful one make 2; the third tap must stop in the client.
    EXPECT_EQ(game.RequestCount("FriendCollectEnergy"), 2);

    game.Tap("BtnSendAndGain");
    game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); });
    // One gift was taken by hand, so the button for all of them raises the count from 1 to the
    // number of friends, not by that number.
    EXPECT_EQ(Friends().EnergyGainTimesToday(), waiting);
    EXPECT_FALSE(Friends().CanSendEnergyToFriends());
    ExpectTheServersState();
}

TEST_F(FriendsTest, FullListsAndSpentDaysAreExplainedWithoutARequest) {
    // Player 102 still has a gift to collect while the day's count stands at 10, so the limit is
    // what stops the tap, not the lack of a gift.
    game.Command(R"(state $player FriendGetEnergyInfoS2C {"todayCollectTimes": 10, "canCollectPlayerIds": [102]})");
    // The command changes only the server's side; the client has to ask before it knows the new
    // count.
    Friends().RequestGetEnergyInfo();
    game.Settle();
    game.Tap("ListFriends/0/ListFuncBtn/0");
    EXPECT_TRUE(game.Shows("今天不能再领了"));
    EXPECT_EQ(game.RequestCount("FriendCollectEnergy"), 0);

    // Fills both lists exactly to their configured limits in the client alone. The IDs start at
    // 1001 and 2001, so Stranger is in neither list and the limit is the only obstacle. The server
    // knows nothing of these lists, which is why this test doesn't end with a comparison.
    protocol::GetFriendInfoS2C full;
    for (int64_t i = 1; i <= Friends().FriendsMaximum(); i++) full.Friends.push_back({.Id = 1000 + i});
    for (int64_t i = 1; i <= config::Global::Define()->BlacklistMaximum; i++) full.Blacks.push_back({.Id = 2000 + i});
    Friends().InitModel(full);
    Friends().TryMakeFriend(ToUserBaseInfo({.Id = Stranger}), {}, true);
    game.Run(1);
    EXPECT_TRUE(game.Shows("你的好友已满"));
    Friends().TryAdd2Blacklist(ToUserBaseInfo({.Id = Stranger}));
    game.Run(1);
    EXPECT_TRUE(game.Shows("黑名单满了"));
    // Neither the friend request nor the block may reach the server; both go out as FriendAction,
    // so one count covers them.
    EXPECT_EQ(game.RequestCount("FriendAction"), 0);
}

TEST_F(FriendsTest, ANewDayBringsGiftsAndRequests) {
    game.Tap("BtnSendAndGain");
    game.ReturnToHall();
    // Gifts and requests are both used up before the day changes. Otherwise the checks below could
    // pass on what was left from the day before.
    Friends().CleanupFriendRequests();
    game.Settle();
    game.PassServerTime(TimeController::DaySeconds);
    game.Settle();
    EXPECT_EQ(Friends().EnergyGainTimesToday(), 0);
    EXPECT_TRUE(Friends().CanSendEnergyToFriends());
    EXPECT_TRUE(Friends().CanGetPlayerEnergy(Friends().FriendsList()[0]->UID));
    EXPECT_TRUE(Friends().HasFriendRequests());
    ExpectTheServersState();
}

TEST_F(FriendsTest, TheCountdownStartsAgainEvenIfTheServerRefusesTheNewDaysGifts) {
    // The text counts down to a daily moment, so a full day later it should read the same as
    // before. A countdown that waited for the refused reply would show something else.
    const auto timeLeft = [&] { return game.Text("SocialMainView/TxtGainEnergyRefreshTime"); };
    const std::string before = timeLeft();
    // Unlike RefuseNext, this refusal holds for each later request of the kind until another
    // command lifts it.
    game.Command("refuse FriendGetEnergyInfo ServerError");
    game.PassServerTime(TimeController::DaySeconds);
    game.Run(1);
    EXPECT_EQ(timeLeft(), before);
}

// The button that opens the requests is where their window has "accept all".
TEST_F(FriendsTest, ADoubleTapOnTheEntryAcceptsNobody) {
    // The position is kept from before the first tap, because the second one has to land on the
    // same spot even when the new window already covers the entry.
    const Vector2 entry = game.Find("BtnAddFriendEntry")->GetMiddlePos();
    for (int taps = 0; taps < 2; taps++) {
        ui::Root::Inst().Touch(0, TouchPhase::Began, entry);
        // The finger is down for 0.05 s and up for 0.1 s, so the second touch begins 0.15 s after
        // the first. Settling in between would let the window finish opening and miss the case.
        game.Step(0.05);
        ui::Root::Inst().Touch(0, TouchPhase::Ended, entry);
        game.Step(0.1);
    }
    game.Settle();
    EXPECT_TRUE(game.IsOpen("FriendRequestsPopupView"));
    EXPECT_EQ(game.RequestCount("FriendAction"), 0);
}

TEST_F(FriendsTest, RequestsAreAnsweredOrRefused) {
    game.Tap("BtnAddFriendEntry");
    const int64_t asking = Friends().RequestFriendList().at(0)->UID;
    // The refused answer must leave the request in the list, as "accept all" then has to find the
    // same player there.
    game.RefuseNext("FriendAction", "TargetFriendReachMax");
    game.Tap("FriendRequestsPopupView/BtnAccept");
    EXPECT_FALSE(Friends().IsFriend(asking));
    game.Tap("FriendRequestsPopupView/BtnAcceptAll");
    EXPECT_TRUE(Friends().IsFriend(asking));
    // With no request left to answer, the button is gone.
    EXPECT_FALSE(game.Find("BtnAcceptAll"));

    // The switch shows the server's state again after a refusal.
    const auto isOn = [&] { return dynamic_cast<ui::Button*>(game.Find("BtnSwitch"))->IsSelected(); };
    // Selected means that friend requests are rejected. The refused tap has to end unselected, and
    // only the next one changes the setting.
    game.RefuseNext("FriendAction");
    game.Tap("BtnSwitch");
    EXPECT_FALSE(isOn());
    game.Tap("BtnSwitch");
    EXPECT_TRUE(isOn());
    EXPECT_TRUE(Friends().HasRejectedFriendRequest());
    ExpectTheServersState();
}

TEST_F(FriendsTest, ABlockedPlayerIsLetOutBeforeBecomingAFriend) {
    // The player's row is on screen before the block, so its button has to follow the change of
    // state.
    Search(Stranger);
    const Ref<UserBaseInfo> stranger = ToUserBaseInfo({.Id = Stranger});
    Friends().TryAdd2Blacklist(stranger);
    game.Settle();
    EXPECT_TRUE(Friends().IsInBlacklist(Stranger));
    game.Tap("FriendRequestsPopupView/ListFuncBtn/0");
    // For a blocked player the button asks first. "No" leaves things as they were; "Yes" both
    // lifts the block and makes the friendship, so the player is never in both lists.
    game.Tap("MessageBoxView/btnNo");
    EXPECT_FALSE(Friends().IsFriend(Stranger));
    game.Tap("FriendRequestsPopupView/ListFuncBtn/0");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_TRUE(Friends().IsFriend(Stranger));
    EXPECT_FALSE(Friends().IsInBlacklist(Stranger));

    // The reference is taken before the block, since blocking removes the player from the friends
    // list and front() would then be someone else.
    const Ref<UserBaseInfo> blocked = Friends().FriendsList().front();
    Friends().TryAdd2Blacklist(blocked);
    game.Settle();
    EXPECT_FALSE(Friends().IsFriend(blocked->UID));
    ExpectTheServersState();
}

TEST_F(FriendsTest, TheCardBlocksAndUnblocks) {
    // Format turns doubled braces into single ones, so the server gets the name <b>{0}</b> [123].
    // It holds markup, a placeholder and square brackets, each of which would vanish or change if
    // the name were treated as a pattern.
    game.Command(Format(R"(state {0} GlobalData {{"playerName": "<b>{{0}}</b> [123]"}})", Stranger));
    game.LogInAgain(); // a greeting in the chat may have brought the old name
    PlayerInfoPopupView::Show(Stranger);
    game.Settle();
    EXPECT_EQ(game.Text("PlayerInfoPopupView/TxtName"), "<b>{0}</b> [123]");
    // The refusal waits for the next FriendAction, which goes out only after "Yes" in the message
    // box. Opening the box doesn't use it up.
    game.RefuseNext("FriendAction");
    game.Tap("PlayerInfoPopupView/ListBtn/2");
    EXPECT_FALSE(Friends().IsInBlacklist(Stranger)); // it asks first
    game.Tap("MessageBoxView/btnYes");
    // After a refusal the card stays open for another try; after a successful block it closes.
    EXPECT_TRUE(game.IsOpen("PlayerInfoPopupView"));
    EXPECT_FALSE(Friends().IsInBlacklist(Stranger));
    game.Tap("PlayerInfoPopupView/ListBtn/2");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(game.IsOpen("PlayerInfoPopupView"));
    // The message is a text with markup, so the name has to appear in it in escaped form.
    EXPECT_TRUE(game.Shows(ui::EscapeMarkup("<b>{0}</b> [123]")));
    EXPECT_TRUE(Friends().IsInBlacklist(Stranger));
    PlayerInfoPopupView::Show(Stranger);
    game.Settle();
    game.Tap("PlayerInfoPopupView/ListBtn/2");
    // Lifting a block asks no question and keeps the card open, unlike setting one.
    EXPECT_TRUE(game.IsOpen("PlayerInfoPopupView"));
    EXPECT_FALSE(Friends().IsInBlacklist(Stranger));
    ExpectTheServersState();
}

TEST_F(FriendsTest, TheCardIsFilledAfterARefusalAndWhileOthersAsk) {
    game.Command(Format(R"(state {0} GlobalData {{"playerName": "Snug"}})", Stranger));
    const auto shown = [&] {
        PlayerInfoPopupView::Show(Stranger);
        game.Settle();
        const std::string name = game.Text("PlayerInfoPopupView/TxtName");
        game.PressBack();
        return name;
    };
    game.RefuseNext("FindPlayers");
    // A refused lookup must not be remembered as the answer, or the second showing would stay
    // without the name.
    EXPECT_NE(shown(), "Snug");
    // This starts a lookup of the same player just before the card needs one. The card has to be
    // filled even if its own question is merged with the one under way.
    ChatController::Instance().TryGetPlayerBaseInfo(Stranger); // for a message of theirs
    EXPECT_EQ(shown(), "Snug");
}

TEST_F(FriendsTest, ARefusedRequestCanBeRepeated) {
    FriendRequestsPopupView::ShowSearchFriend();
    game.Settle();
    const int32_t friends = Friends().FriendsNum();
    const std::string befriend = "FriendRequestsPopupView/ListFindResult/0/ListFuncBtn/0";
    game.RefuseNext("FriendAction", "ServerError");
    game.Tap(befriend);
    // The first tap met a server error, so the button has to work again at once. Exactly one
    // friend more shows that only the second tap counted.
    game.Tap(befriend);
    EXPECT_EQ(Friends().FriendsNum(), friends + 1);
}

TEST_F(FriendsTest, ARecommendedPlayerIsAskedOnce) {
    FriendRequestsPopupView::ShowSearchFriend();
    game.Settle();
    const ui::Element* button = game.Find("FriendRequestsPopupView/ListFindResult/0/ListFuncBtn/0");
    // Without this check, a button that was disabled from the start would pass the test below.
    ASSERT_TRUE(button && button->IsEnabled());
    game.RefuseNext("FriendAction", "WaitFriendReply"); // what a player who has to answer first brings
    game.Tap("FriendRequestsPopupView/ListFindResult/0/ListFuncBtn/0");
    // The button is looked up anew, as the old pointer may not outlive a redraw of the list. This
    // refusal means that the request is pending, so it disables the button where a server error
    // wouldn't.
    EXPECT_FALSE(game.Find("FriendRequestsPopupView/ListFindResult/0/ListFuncBtn/0")->IsEnabled());
}

TEST_F(FriendsTest, OnlyASuccessfulSearchMakesThePlayerWait) {
    game.RefuseNext("FindPlayers");
    Search(Stranger);
    EXPECT_TRUE(game.Shows("没有成功")) << "the player may well exist";
    Search(999999);
    EXPECT_TRUE(game.Shows("没有找到这个玩家"));
    Search(Stranger);
    // The refused search, the one without a result and the successful one were each sent. Only the
    // last starts the wait, so the same search right after it leaves the count at 3.
    EXPECT_EQ(game.RequestCount("FindPlayers"), 3);
    EXPECT_EQ(dynamic_cast<ui::List*>(game.Find("ListFindResult"))->NumItems(), 1);
    Search(Stranger);
    EXPECT_EQ(game.RequestCount("FindPlayers"), 3);
    // One second past the configured wait, the next search is sent again, as the fourth.
    game.PassServerTime(config::Global::Define()->FindFriendsCDtime + 1);
    Search(game.PlayerID());
    EXPECT_EQ(game.RequestCount("FindPlayers"), 4);
    game.Tap("FriendRequestsPopupView/ListFuncBtn/0");
    EXPECT_EQ(game.RequestCount("FriendAction"), 0); // not with oneself
    game.LogInAgain();                               // perhaps with another player
    game.ReturnToHall();
    // The search for the player's own ID started a new wait. The login has to clear it, or this
    // fifth request would be held back.
    Search(Stranger);
    EXPECT_EQ(game.RequestCount("FindPlayers"), 5);
}

TEST_F(FriendsTest, ALoginWithoutFriendsLoadsThemLater) {
    const int32_t friends = Friends().FriendsNum();
    // The refusal stays in force through the login and the 25 seconds after it, so early retries
    // fail as well. Nothing here asks for the list again: the client must keep trying by itself
    // until the refusal is lifted.
    game.Command("refuse GetFriendInfo ServerError");
    game.LogInAgain();
    EXPECT_EQ(Friends().FriendsNum(), 0);
    game.Run(25);
    game.Command("refuse GetFriendInfo Success");
    EXPECT_TRUE(game.RunUntil([&] { return Friends().FriendsNum() == friends; }));
}

TEST_F(FriendsTest, ALateReplyDoesntUndoAChange) {
    game.Command("misbehave reorder=1");
    // The load is requested before the block, so its reply may describe a list without Stranger.
    // Arriving after the block's reply, it must not overwrite the newer state.
    Friends().RequestRefreshFriendModel();
    Friends().TryAdd2Blacklist(ToUserBaseInfo({.Id = Stranger}));
    game.RunUntil([] { return Friends().IsInBlacklist(Stranger); });
    // Ends the reordering and lets replies that are still on their way arrive before the final
    // check.
    game.Command("misbehave");
    game.Settle();
    EXPECT_TRUE(Friends().IsInBlacklist(Stranger));
    ExpectTheServersState();
}

TEST_F(FriendsTest, OverlappingLoadsListEachPlayerOnce) {
    // Leaves one found player in the list, which the recommendations have to replace rather than
    // extend.
    Search(Stranger);
    const auto tab = dynamic_cast<ui::Social::UI_AddFriendsTab*>(game.Find("TabAddfriends"));
    tab->Refresh();
    tab->Refresh();
    tab->Refresh();
    game.Settle();
    // One load fills 10 rows. Rows added by three overlapping loads, or kept from the search,
    // would make it more.
    EXPECT_EQ(tab->m_ListFindResult->NumItems(), 10);
}

TEST_F(FriendsTest, ALongListIsDrawnOnce) {
    protocol::GetFriendInfoS2C reply;
    for (int i = 1; i <= 200; i++) reply.Friends.push_back({.Id = 1000 + i, .Name = Format("Friend {0}", i)});
    const auto list = dynamic_cast<ui::List*>(game.Find("ListFriends"));
    const int before = list->NumItems();
    Friends().InitModel(reply);
    // InitModel only marks the list for drawing. The rows change with the next step, so several
    // changes in one frame cost a single redraw.
    EXPECT_EQ(list->NumItems(), before);
    game.Step(0.01);
    EXPECT_EQ(list->NumItems(), 200);
}

TEST_F(FriendsTest, NamesOfStrangersAreOnlyText) {
    struct Case {
        std::string name;
        std::string shown;
    };
    // Markup, placeholders and brackets stay as typed. A line break becomes a space, the invalid
    // byte 0xFF becomes U+FFFD, and a name of 1 << 20 = 1048576 letters is cut to 50.
    const Case cases[] = {{"<b>Ann</b> {0} {name}", "<b>Ann</b> {0} {name}"},
                          {"[123]", "[123]"},
                          {"[color=#ff0000]Red[/color]", "[color=#ff0000]Red[/color]"},
                          {"a\nb\xff", "a b\uFFFD"},
                          {"'; DROP TABLE x", "'; DROP TABLE x"},
                          {std::string(1 << 20, 'x'), std::string(50, 'x')}};
    for (const Case& test : cases) {
        Friends().InitModel({.Friends = {{.Id = Stranger, .Name = test.name}}});
        game.Settle();
        // The server's answer to the window's question may follow.
        Friends().InitModel({.Friends = {{.Id = Stranger, .Name = test.name}}});
        // A very short step is enough to draw the row and leaves little time for another reply to
        // replace the name.
        game.Step(0.01);
        EXPECT_EQ(game.Text("ListFriends/0/TxtPlayerName"), test.shown);
    }
}

TEST(FriendsPresence, CountsWholeUnits) {
    TestGame game(TestAccount::None);
    using Presence = FriendsController::Presence;
    const int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    struct Case {
        int64_t seconds;
        Presence state;
        int32_t value;
        Presence rounded;
        int32_t roundedValue;
    };
    // The exact state drops the remainder and the rounded one goes up: 59 min 30 s is 59 minutes
    // or 1 hour, and 23 h 1 min is 23 hours or 1 day. A login in the future, as with -100, still
    // counts as 1 minute. From 31 days on it is LongAgo, which 30 days and 23 hours reach only by
    // rounding; the rounded value is then 0.
    const Case cases[] = {{-100, Presence::Minutes, 1, Presence::Minutes, 1},
                          {59, Presence::Minutes, 1, Presence::Minutes, 1},
                          {59 * minute + 30, Presence::Minutes, 59, Presence::Hours, 1},
                          {23 * hour + minute, Presence::Hours, 23, Presence::Days, 1},
                          {30 * day + 23 * hour, Presence::Days, 30, Presence::LongAgo, 0},
                          {31 * day, Presence::LongAgo, 31, Presence::LongAgo, 0}};
    for (const Case& test : cases) {
        UserBaseInfo user;
        user.LastLoginTimestamp = TimeController::Instance().GetGameTime() - test.seconds;
        const auto exact = FriendsController::GetOnlineState(user);
        const auto rounded = FriendsController::GetRoundedOnlineState(user);
        EXPECT_EQ(exact.state, test.state) << test.seconds;
        EXPECT_EQ(exact.value, test.value) << test.seconds;
        EXPECT_EQ(rounded.state, test.rounded) << test.seconds;
        EXPECT_EQ(rounded.value, test.roundedValue) << test.seconds;
    }
}

// --- two players, each in a process of its own

// The other one acts in real time.
bool Await(TestGame& game, const std::function<bool()>& condition) {
    // 5000 steps of 1/30 s are about 167 s of game time, while the pauses of 2 ms add up to at
    // least 10 s of real time for the other process to act. The condition is tested before each
    // step, so one that already holds returns at once.
    for (int tries = 0; tries < 5000; tries++) {
        if (condition()) return true;
        game.Step(1.0 / 30);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

// Both processes build their paths here, so TEST_NOTES has to be set before the first call in
// either of them.
std::filesystem::path Note(std::string_view name) {
    return std::filesystem::path(getenv("TEST_NOTES")) / name;
}

void OpenFriends(TestGame& game) {
    game.ReturnToHall();
    // The folding button is tapped only if it is there, so this can be called again later in a
    // test, from whatever window is open.
    if (const auto fold = game.Find("entryListRight/btnFolding")) game.Tap(*fold);
    game.Tap("BtnSocial");
}

// The test below starts it.
TEST(TwoFriends, DISABLED_Partner) {
    // The DISABLED_ prefix keeps googletest from running this in a normal run, where the server's
    // address and the other player's ID would be absent. The client joins the server of the
    // process that started it.
    TestGame game(TestAccount::Beginner, {.serverUrl = getenv("TEST_SERVER"), .commands = {"pass $player 3"}});
    const int64_t other = std::stoll(getenv("TEST_PLAYER"));
    FriendsController& friends = FriendsController::Instance();
    friends.CleanupFriendRequests();
    game.Settle();
    // The note says that this player is ready. It is written only after the old requests are gone:
    // the other side waits for it before asking, so its request can't be swept away, and the first
    // one to appear is the right one.
    WriteFile(Note("partner"), std::to_string(game.PlayerID()));
    ASSERT_TRUE(Await(game, [&] { return friends.HasFriendRequests(); }));
    OpenFriends(game);
    game.Tap("BtnAddFriendEntry");
    game.Tap("FriendRequestsPopupView/BtnAccept");
    EXPECT_TRUE(friends.IsFriend(other));

    ASSERT_TRUE(Await(game, [&] { return friends.CanGetPlayerEnergy(other); }));
    OpenFriends(game);
    const int32_t before = TokenController::Instance().GetToken(config::Token::Energy);
    game.Tap("SocialMainView/ListFriends/0/ListFuncBtn/0");
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Energy), before + 2);
    // Tells the other side that the gift is taken and the friendship may end.
    WriteFile(Note("taken"), "");

    ASSERT_TRUE(Await(game, [&] { return !friends.IsFriend(other); }));
    // The end of the friendship comes before the block. Asking between the two would be an
    // ordinary request, so the note has to be awaited as well.
    ASSERT_TRUE(Await(game, [&] { return std::filesystem::exists(Note("blocked")); }));
    friends.TryMakeFriend(ToUserBaseInfo({.Id = other}), {}, true);
    game.Settle();
    // The message is accepted in either language.
    EXPECT_TRUE(game.Shows("This player doesn't want contact") || game.Shows("对方不想和你联系"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST(TwoFriends, MeetGiveAndPart) {
    TestGame game(TestAccount::Advanced);
    // Set before the second process starts, because its command line names only the server and the
    // player, yet it needs the same directory.
    setenv("TEST_NOTES", Folders::Persistent().Root().c_str(), 1);
    std::future<int> partner = StartSecondPlayer(
        "TwoFriends.DISABLED_Partner",
        Format("TEST_SERVER='{0}' TEST_PLAYER={1}", game.Server().Url(), game.PlayerID()), Note("log").string());
    ASSERT_TRUE(Await(game, [] { return std::filesystem::exists(Note("partner")); }));
    const int64_t other = std::stoll(ReadFile(Note("partner")).value_or("0"));

    FriendsController& friends = FriendsController::Instance();
    FriendRequestsPopupView::ShowSearchFriend();
    game.Settle();
    game.Type("FriendRequestsPopupView/TInput", LongToBase32(other));
    game.Tap("FriendRequestsPopupView/BtnFind");
    game.Tap("FriendRequestsPopupView/ListFuncBtn/0");
    ASSERT_TRUE(Await(game, [&] { return friends.IsFriend(other); }));

    friends.RequestGiveEnergyToFriend(other);
    // Deleting the friend any earlier could take the gift away before the other side has collected
    // it.
    ASSERT_TRUE(Await(game, [] { return std::filesystem::exists(Note("taken")); }));
    PlayerInfoView::ShowPlayerInfoView(other);
    game.Settle();
    game.Tap("PlayerInfoView/BtnDeleteFriend");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(friends.IsFriend(other));
    PlayerInfoPopupView::Show(other);
    game.Settle();
    game.Tap("PlayerInfoPopupView/ListBtn/2");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_TRUE(friends.IsInBlacklist(other));
    // Written only once the block is in place, as the other player then tries to become a friend
    // again and expects to be turned down.
    WriteFile(Note("blocked"), "");
    // Waits for the other process to end and takes its exit code, which googletest makes 0 only if
    // nothing failed. Its checks thus count here too, and its log is printed if one of them fails.
    EXPECT_EQ(partner.get(), 0) << ReadFile(Note("log")).value_or("");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
