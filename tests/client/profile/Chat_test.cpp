// The world channel and private conversations.
#include "base/Files.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/friends/views/PlayerInfoPopupView.h"
#include "client/session/PlayerController.h"
#include "client/support/Client.h"
#include "client/support/GameTest.h"
#include "client/support/SecondPlayer.h"
#include "config/records/ChatSetDefine.h"
#include "framework/reddot/RPath.h"
#include "network/SandboxServer.h"
#include "platform/ui/List.h"
#include "platform/ui/Root.h"
#include "platform/ui/ScrollPane.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <cstdlib>
#include <future>

namespace client {
namespace {

constexpr int64_t Friend = 102; // 枕头奶奶
// The first text would change if it were used as a format or read as markup. The second would end
// a quoted value if it were pasted into an SQL statement.
constexpr const char* Hostile[] = {"[color=#ff0000]{0}[/color] <b>{count}</b> [123]", "'); DROP TABLE private_msg; --"};

ChatController& Chat() {
    return ChatController::Instance();
}
int64_t Now() {
    return ChatController::CurrentTime();
}

bool IsOwn(const Ref<ChatMsg>& message) {
    return message->IsSelf;
}

struct ChatTest : AdvancedTest {
    // The chat button can be hidden in the folded list. The list is unfolded only if the button
    // isn't found, since another tap would fold it again.
    void OpenChat() {
        if (!game.Find("BtnChat")) game.Tap("entryListRight/btnFolding");
        game.Tap("BtnChat");
    }
    // Hands the message straight to the controller, as if the server had just delivered it.
    // Nothing is sent, so the server doesn't know of it.
    void Receive(const protocol::ChatMsg& msg) {
        Chat().OnReceiveChatMsg({.Msgs = {msg}});
        game.Settle();
    }
    // Builds a received whisper without sending anything, while the overload below types one and
    // sends it. `age` is in seconds before now.
    static protocol::ChatMsg Whisper(int64_t number, std::string content, int64_t sender = Friend, int64_t age = 0) {
        return {.ServerNo = number,
                .IsPrivate = true,
                .Sender = sender,
                .Time = Now() - age,
                .Content = std::move(content)};
    }
    // "text state", the latest last.
    static std::string Conversation(int64_t partner = Friend) {
        // A received message has no mark, an own one has + once it has arrived and - otherwise:
        // "hello | ", "one+ | ", "two- | ". A partner without a conversation gives an empty text.
        std::string all;
        const auto chat = Chat().GetRecentChatDataByPlayerUID(partner);
        for (const Ref<ChatMsg>& msg : chat ? chat->RecentMsg->InnerList : ChatMessages())
            all += msg->Content + (!msg->IsSelf ? " | " : msg->State == ChatMsgSendState::Success ? "+ | " : "- | ");
        return all;
    }
    void Whisper(const std::string& text) {
        game.Type("PageChat/TextInputer", text);
        game.Tap("PageChat/BtnSend");
        game.PassServerTime(10); // the pause between two messages
    }
};

TEST_F(ChatTest, SpeaksInTheWorldAndChangesTheChannel) {
    OpenChat();
    const auto said = [] { return Chat().GetWorldChannelMsg().back(); };
    game.Tap("BtnSend");
    EXPECT_TRUE(game.Shows("写点什么再发"));
    game.Type("ComTextInput/TextInputer", Hostile[0]);
    game.Tap("BtnSend");
    EXPECT_TRUE(game.Shows(Hostile[0]));
    EXPECT_TRUE(said()->IsSelf);
    EXPECT_EQ(game.Text("ComTextInput/TextInputer"), "");
    // The second message comes too soon and is held back by the client itself. The single request
    // counted below shows that the server was never asked.
    game.Type("ComTextInput/TextInputer", "again");
    game.Tap("BtnSend");
    EXPECT_TRUE(game.Shows("秒后再发"));
    game.PassServerTime(10);
    EXPECT_EQ(game.RequestCount("ChatSend"), 1);

    game.Tap("BtnChannelInput");
    // The digits would make 25, which is more than the highest channel, so the input becomes 10.
    // One backspace then leaves 1.
    for (const char* key : {"num_0", "num_2", "num_5"}) game.Tap(key);
    EXPECT_EQ(game.Text("BtnChannelInput/TextInputer"), "10"); // the last one there is
    game.Tap("num_backspace");
    EXPECT_EQ(game.Text("BtnChannelInput/TextInputer"), "1");
    game.Tap("num_confirm"); // the player is there already
    EXPECT_EQ(game.RequestCount("ChatSwitchChannel"), 0);
    game.Tap("num_backspace");
    game.Tap("num_4");
    game.RefuseNext("ChatSwitchChannel");
    game.Tap("num_confirm");
    EXPECT_EQ(Chat().CurrentWorldChannelNumber(), 1);
    // The refused 4 must no longer be in the input. If it were, this tap would make 44, which is
    // cut to 10, and the channel below would not be 4.
    game.Tap("num_4");
    ui::Root::Inst().PressKey(Key::Return);
    game.Settle();
    EXPECT_EQ(Chat().CurrentWorldChannelNumber(), 4);
    EXPECT_FALSE(game.Find("num_4"));
    EXPECT_EQ(said()->Type, ChatMsgType::System);
    // Counts the messages that aren't the player's own. The count is taken after the system's
    // message about the change, so only a later one can raise it.
    const auto heard = [] { return std::ranges::count(Chat().GetWorldChannelMsg(), false, &IsOwn); };
    const auto before = heard();
    game.Type("ComTextInput/TextInputer", "hello");
    game.Tap("BtnSend");
    EXPECT_TRUE(game.RunUntil([&] { return game.Shows("hello") && heard() > before; })); // an answer
}

TEST_F(ChatTest, TheWorldFollowsTheNewestMessageUnlessThePlayerReadsOldOnes) {
    OpenChat();
    const auto hear = [&, start = Now()](int64_t number) { // the clock may be set back meanwhile
        Receive({.ServerNo = number, .Sender = Friend, .Time = start + number, .Content = Format("No. {0}.", number)});
        return game.Shows(Format("No. {0}.", number));
    };
    for (int64_t number = 1; number <= 20; number++) EXPECT_TRUE(hear(number)) << number;
    // A message that comes twice is recognised and kept once, as the count below shows.
    EXPECT_TRUE(hear(20)); // delivered again
    const auto isNewest = [](const Ref<ChatMsg>& message) { return message->Content == "No. 20."; };
    EXPECT_EQ(std::ranges::count_if(Chat().GetWorldChannelMsg(), isNewest), 1);
    // At the top of the list the player is reading old messages. The next one must not move the
    // view, so `hear` returns false, and the button with the number of unread messages appears
    // instead.
    game.Find("ListMsg")->As<ui::List>()->ScrollToView(0);
    game.Run(0.1);
    EXPECT_FALSE(hear(21));
    EXPECT_GE(Chat().WorldChannelUnReadMsgCount(), 1); // a neighbour may speak, too
    EXPECT_TRUE(game.Shows(Format("{0} 条新消息", Chat().WorldChannelUnReadMsgCount())));
    game.Tap("BtnUnReadMsg");
    EXPECT_TRUE(game.Shows("No. 21."));
    EXPECT_FALSE(game.Find("BtnUnReadMsg"));
}

// Unlike in the test before, the messages arrive before the window is opened, and as many as the
// channel keeps. One more then has to push out the oldest while the view stays at the end.
TEST_F(ChatTest, TheWorldOpensOnTheNewestMessageAndFollowsItWhenItIsFull) {
    constexpr std::string_view LongText =
        " It goes on and on, and takes more lines than the others, because sleep won't come.";
    const int32_t most = ChatController::WorldChannelDefine()->MsgNum;
    // Every third message takes several lines. With rows of different heights, the end of the list
    // can't be found by multiplying one height by the number of rows.
    const auto hear = [&, start = Now()](int64_t number) {
        Chat().OnReceiveChatMsg(
            {.Msgs = {{.ServerNo = number,
                       .Sender = Friend,
                       .Time = start + number,
                       .Content = Format("No. {0}.{1}", number, number % 3 == 0 ? LongText : "")}}});
    };
    const auto isWhole = [&] { // the newest message, in the window
        const ui::ScrollPane& pane = *game.Find("ListMsg")->As<ui::List>()->ScrollPane();
        // What is left to scroll must be less than one unit: a content of 3000 in a view of 1000
        // at position 2000 leaves 0.
        return pane.ContentHeight() - pane.ViewHeight() - pane.PosY() < 1;
    };
    for (int64_t number = 1; number <= most; number++) hear(number);
    OpenChat();
    EXPECT_TRUE(game.Shows(Format("No. {0}.", most)));
    EXPECT_TRUE(isWhole());
    hear(most + 1);
    game.Settle();
    EXPECT_TRUE(game.Shows(Format("No. {0}.", most + 1)));
    EXPECT_TRUE(isWhole());
}

TEST_F(ChatTest, AWhisperCountsAsSentOnceItIsConfirmed) {
    OpenChat();
    game.Tap("BtnPrivateChat");
    game.Tap("BtnCreateChat");
    EXPECT_TRUE(game.Shows("先选一个好友"));
    game.Tap("ListFriend/0");
    game.Tap("BtnCreateChat");
    // The partner is whoever stands first in the list of friends, so the ID is read from the open
    // conversation.
    const int64_t partner = Chat().CurChatGuy()->PlayerUID;
    const auto mine = [&] {
        std::string all;
        for (const Ref<ChatMsg>& msg : Chat().GetRecentChatDataByPlayerUID(partner)->RecentMsg->InnerList)
            if (msg->IsSelf) all += msg->Content + (msg->State == ChatMsgSendState::Success ? "+ " : "- ");
        return all;
    };
    Whisper("one");
    game.RefuseNext("ChatPrivate");
    Whisper("two");
    EXPECT_TRUE(game.Shows("没送到"));
    // The partner blocks the player on the server, without the client being told. The whisper is
    // therefore sent and refused, and it is kept as not delivered.
    game.Command(Format("block {0} $player", partner));
    Whisper("three");
    EXPECT_EQ(mine(), "one+ two- three- ");
    // Logging in again reads the conversation from the store, so the marks of the failed messages
    // must have been stored, too.
    game.LogInAgain();
    EXPECT_EQ(mine(), "one+ two- three- ");
    OpenChat();
    game.Tap("BtnPrivateChat");
    game.Tap("ListRecentMsg/0");
    EXPECT_TRUE(game.Shows("three"));
}

TEST_F(ChatTest, MessagesAreStoredOnceAndNeverReplaceOneAnother) {
    // Both whispers have the number 7 but differ in time and text, so they are two messages. Each
    // is delivered twice and must be stored once: the number alone doesn't identify a message.
    for (const protocol::ChatMsg& msg : {Whisper(7, "first", Friend, 9), Whisper(7, "second", Friend, 8)})
        for (int times = 0; times < 2; times++) Receive(msg);
    Receive(Whisper(7, "other", Friend + 1, 7));
    // 604801 seconds are seven days and one second, just too old to be kept.
    Receive(Whisper(8, "too old", Friend, 604801));
    EXPECT_EQ(Conversation(), "first | second | ");
    EXPECT_EQ(Conversation(Friend + 1), "other | ");
    EXPECT_EQ(Chat().PrivateChannelUnreadMsgCount(), 3);
    EXPECT_TRUE(RedPointController::Instance().IsActive(RPath::Chat));
    game.LogInAgain();
    EXPECT_EQ(Conversation(), "first | second | ");
    EXPECT_EQ(Conversation(Friend + 1), "other | ");
    // Reading removes two of the three unread messages. That has to be stored as well, so that
    // only the one from the other sender is unread after the next login.
    Chat().ReadPrivateChatAllMsgByPlayerID(Friend);
    game.LogInAgain();
    EXPECT_EQ(Chat().PrivateChannelUnreadMsgCount(), 1);
}

TEST_F(ChatTest, AMissedWhisperFollowsAfterARefusalAndANewerOne) {
    Chat().CloseDb(); // as if the player were away
    // The call goes past the chat controller, so the own "hello" never appears in the
    // conversation. Its only purpose is to make the friend answer while the store is closed.
    network::NetManager::Call<protocol::MessageID::ChatPrivate>({.No = 1, .Receiver = Friend, .Content = "hello"}, {});
    game.Settle(); // the friend has answered
    game.RefuseNext("ChatSyncPrivate");
    game.LogInAgain();
    ASSERT_EQ(Conversation(), "");
    game.PassServerTime(60);
    // The newer whisper arrives while the older answer is still missing. It must not make the
    // client believe that it has everything up to this time, or the answer would never be fetched.
    Receive(Whisper(7, "newer"));
    ASSERT_EQ(Conversation(), "newer | ");
    game.RefuseNext("ChatSyncPrivate");
    Chat().RequestSyncPrivateChannel();
    game.Settle();
    game.LogInAgain();
    // The two are the missed answer and the newer whisper. The sync was refused twice before, at
    // the first login and on request, and succeeds only at the last login.
    EXPECT_EQ(Chat().PrivateChannelUnreadMsgCount(), 2);
}

// No file of this process can grow while it lives, as on a full disk.
struct FullDisk {
    FullDisk() {
        // Writing beyond the limit raises this signal, which ends the process by default. When it
        // is ignored, the write fails with an error that the code under test can handle.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        // Only the soft limit is lowered. A process without privileges could not raise the hard
        // one again, and the destructor would fail to restore it.
        const rlimit none{.rlim_cur = 0, .rlim_max = before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }
    rlimit before{};
};

TEST_F(ChatTest, WhispersGoOnWhileTheDiskIsFullAndAreStoredLater) {
    Receive(Whisper(7, "before"));
    OpenChat();
    game.Tap("BtnPrivateChat");
    game.Tap("ListRecentMsg/0");
    const protocol::ChatMsg repeated = Whisper(8, "meanwhile");
    std::string during;
    {
        const FullDisk disk;
        // The whisper can't be stored, so the second delivery has to be recognised without the
        // help of the store.
        for (int times = 0; times < 2; times++) Receive(repeated);
        Whisper("mine");
        during = Conversation();
        EXPECT_NE(during.find("mine+ | "), during.npos); // the friend has answered, too
        const size_t first = during.find("meanwhile | ");
        // Searching from the front and from the back finds the same place, so the text is there
        // exactly once.
        EXPECT_TRUE(first != during.npos && first == during.rfind("meanwhile | ")) << during;
    }
    Receive(Whisper(9, "after"));
    game.LogInAgain();
    // The login reads everything from the store. All that came while the disk was full must have
    // been written later, in the same order and with the same marks.
    EXPECT_EQ(Conversation(), during + "after | ");
    EXPECT_TRUE(game.TakeExceptions().empty());
}

TEST_F(ChatTest, AReadWhisperDoesntComeBackOnceItIsTooOld) {
    network::NetManager::Call<protocol::MessageID::ChatPrivate>({.No = 1, .Receiver = Friend, .Content = "hello"}, {});
    game.Settle(); // the friend has answered
    ASSERT_EQ(Chat().PrivateChannelUnreadMsgCount(), 1);
    Chat().ReadPrivateChatAllMsgByPlayerID(Friend);
    // One second more than the time for which whispers are kept. The message was read before, and
    // the next login must not bring it back as a new one.
    game.PassServerTime(ChatController::PrivateChannelDefine()->SaveTime + 1);
    game.LogInAgain();
    EXPECT_EQ(Conversation(), "");
}

TEST_F(ChatTest, HostileTextsAreShownAsTheyStandOrCut) {
    Receive(Whisper(2, "a\n\n\n\n\nb", Friend + 1));
    for (const char* text : Hostile) Receive(Whisper(9, text, Friend, 5));
    // The million characters are cut to 1000. This whisper is the newest despite its low number,
    // so it stands at index 2, behind the two hostile texts that are 5 seconds older.
    Receive(Whisper(1, std::string(1'000'000, 'x')));
    game.LogInAgain();
    const auto& messages = Chat().GetRecentChatDataByPlayerUID(Friend)->RecentMsg->InnerList;
    ASSERT_EQ(messages.size(), 3u);
    EXPECT_EQ(messages[2]->Content.size(), 1000u);
    // Each of the five line breaks becomes one space, so a whisper can't stretch over many lines.
    EXPECT_EQ(Conversation(Friend + 1), "a     b | ");
    OpenChat();
    game.Tap("BtnPrivateChat");
    game.Tap("ListRecentMsg/0");
    EXPECT_TRUE(game.Shows(Hostile[0]));
    EXPECT_TRUE(game.Shows(Hostile[1]));
}

TEST_F(ChatTest, TextsAreCutAtWholeCharacters) {
    // In UTF-8 these Chinese characters take 3 bytes each and the emoji takes 4. A limit of 8
    // therefore has room for two characters, 6 bytes, and a limit of 4 only for the "a" in front
    // of the emoji, which would need 5.
    const struct {
        const char* text;
        int32_t bytes;
        const char* expected;
    } Rows[] = {{"枕头被子", 6, "枕头"}, {"枕头被子", 8, "枕头"}, {"ab", 6, "ab"}, {"a😴b", 4, "a"},
                {"a😴b", 5, "a😴"},        {"ab", 0, ""},           {"", 3, ""}};
    for (const auto& row : Rows) EXPECT_EQ(ChatController::GetCnEnSubstring(row.text, row.bytes), row.expected);
}

TEST_F(ChatTest, TheListSlidesOpenAndDeletes) {
    for (int64_t partner = Friend; partner < Friend + 3; partner++)
        Receive(Whisper(partner, "from " + std::to_string(partner), partner));
    game.RefuseNext("FindPlayers"); // stored conversations are listed all the same
    OpenChat();
    EXPECT_EQ(game.Text("BtnPrivateChat/RedDot/TxtNum"), "3");
    game.Tap("BtnPrivateChat");
    // A row is a scroll pane of its own. It is open when it has been moved sideways from its
    // start.
    const auto isOpen = [&](int index) {
        return game.Find(Format("ListRecentMsg/{0}", index))->AsComponent()->ScrollPane()->PosX() > 0;
    };
    // The finger moves 200 units to the left in ten steps with a frame after each, so that the row
    // sees a drag and not a jump. The second after it lets the row come to rest.
    const auto slide = [&](int index) {
        ui::Root& root = ui::Root::Inst();
        const Vector2 from = game.Find(Format("ListRecentMsg/{0}", index))->GetMiddlePos();
        root.Touch(0, TouchPhase::Began, from);
        for (float by = 20; by <= 200; by += 20) {
            root.Touch(0, TouchPhase::Moved, from - Vector2{by, 0});
            game.Step(0.02);
        }
        root.Touch(0, TouchPhase::Ended, from - Vector2{200, 0});
        game.Run(1);
    };
    slide(0);
    EXPECT_TRUE(isOpen(0));
    slide(1);
    EXPECT_TRUE(!isOpen(0) && isOpen(1));
    game.Tap("ListRecentMsg/1/ComComment"); // closes it only
    game.Run(1);
    EXPECT_FALSE(isOpen(1));
    slide(1);
    // The listener isn't removed and can outlive this test's variables, so it shares ownership of
    // the counter instead of referring to a local one.
    const auto touches = std::make_shared<int>(0);
    ui::Root::Inst().OnTouchBegin().Add([touches] { ++*touches; });
    const auto touchBelowTheList = [&] {
        ui::Root::Inst().Touch(0, TouchPhase::Began, {540, 1400});
        ui::Root::Inst().Touch(0, TouchPhase::Ended, {540, 1400});
        game.Run(1);
    };
    touchBelowTheList();
    EXPECT_FALSE(isOpen(1));
    touchBelowTheList();
    EXPECT_EQ(*touches, 2); // other listeners still get touches
    slide(0);
    EXPECT_TRUE(isOpen(0));
    // The next whisper gets a later time than the others and therefore goes to the top of the
    // list. The row there must not stay open, or its delete button would belong to another
    // conversation than before.
    game.PassServerTime(1);
    Receive(Whisper(99, "newer", Friend + 9)); // comes into the place of the open one
    EXPECT_FALSE(isOpen(0));
    slide(0);
    game.Tap("ListRecentMsg/0/BtnDelete");
    game.Tap("MessageBoxView/btnNo");
    // Three conversations and the newer one make four: after No, nothing is deleted.
    EXPECT_EQ(Chat().RecentChats().size(), 4u);
    slide(0);
    game.Tap("ListRecentMsg/0/BtnDelete");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_EQ(Chat().RecentChats().size(), 3u);
    EXPECT_FALSE(Chat().ContainsRecentChat(Friend + 9));
    EXPECT_TRUE(game.Find("PageRecentMsg")); // the tap opened nothing
    game.Tap("ListRecentMsg/0");
    // Of the three first whispers, one has just been read by opening its conversation, which
    // leaves 2.
    EXPECT_EQ(game.Text("PageChat/BtnBack/UnreadMsg/TxtNum"), "2"); // without those of the deleted conversation
    game.LogInAgain();
    EXPECT_EQ(Chat().RecentChats().size(), 3u);
}

// A new player's way into the chat, which the server refuses at first.
TEST(ChatOfABeginner, IsJoinedWhenItOpensAndHasNoWhispersYet) {
    // The commands take effect before the login, so the first attempt to join fails there. The
    // first tap on the chat button fails through the refusal below, and only the second tap
    // succeeds.
    TestGame game(TestAccount::Beginner, {.commands = {"pass $player 3", "refusenext ChatInit ServerError"}});
    EXPECT_FALSE(Chat().InitSuccess());
    game.Tap("entryListRight/btnFolding");
    game.RefuseNext("ChatInit");
    game.Tap("BtnChat");
    EXPECT_TRUE(game.Shows("大家都睡着了"));
    game.PressBack();
    game.Tap("BtnChat");
    EXPECT_TRUE(game.Find("BtnSend"));
    EXPECT_TRUE(game.Find("ComWorldChannel"));
}

// Opening the chat's window joins again, which loads the conversations anew.
TEST(ChatNotJoined, StillOpensAConversationFromAPlayersCard) {
    TestGame game(TestAccount::Advanced, {.commands = {"refusenext ChatInit ServerError"}});
    EXPECT_FALSE(Chat().InitSuccess());
    PlayerInfoPopupView::Show(Friend);
    game.Settle();
    game.Tap("PlayerInfoPopupView/ListBtn/0");
    EXPECT_EQ(game.Text("PageChat/TxtChatName"), "枕头奶奶");
    game.Type("PageChat/TextInputer", "hello");
    game.Tap("PageChat/BtnSend");
    EXPECT_TRUE(game.Shows("hello"));
    EXPECT_EQ(game.TakeExceptions(), std::vector<std::string>());
}

TEST_F(ChatTest, ADamagedStoreBeginsAnew) {
    Receive(Whisper(7, "lost"));
    // The store is closed first, so that no open database writes to its files while they are
    // overwritten or keeps working from memory.
    Chat().CloseDb();
    for (const auto& file : std::filesystem::directory_iterator(PrivateMsgSqlManagerBase::DatabasePath()))
        WriteFile(file.path(), std::string(5000, 'x'));
    game.LogInAgain();
    EXPECT_TRUE(Chat().InitSuccess());
    Receive(Whisper(8, "kept", Friend + 1));
    game.LogInAgain();
    // The old whisper is given up. What matters is that the new store works and that its content
    // survives a login.
    EXPECT_EQ(Conversation(Friend + 1), "kept | ");
}

// Messages are stored on the device, readable only for its user, and separately for each player.
TEST_F(ChatTest, TheStoreSurvivesAKillAndBelongsToOnePlayer) {
    // The child process stores one message and kills itself with a signal that can't be caught. No
    // destructor and no exit handler runs, so the message must be on the disk when InsertNewMsg
    // returns.
    if (const pid_t child = fork(); child == 0) {
        PrivateMsgSqlManagerBase store;
        store.InitDatabase();
        const Ref<ChatMsg> msg = Make<ChatMsg>();
        msg->SendTime = Now();
        msg->Content = "last words";
        store.InsertNewMsg(Friend, msg);
        kill(getpid(), SIGKILL);
    } else {
        // The store may be opened here only after the child is gone. Waiting also clears away the
        // ended process.
        waitpid(child, nullptr, 0);
    }
    const auto load = [] {
        PrivateMsgSqlManagerBase store;
        store.InitDatabase();
        return store.LoadAllPrivateMsg();
    };
    EXPECT_EQ(load()[Friend]->InnerList.at(0)->Content, "last words");
    for (const auto& file : std::filesystem::directory_iterator(PrivateMsgSqlManagerBase::DatabasePath()))
        EXPECT_EQ(file.status().permissions(),
                  std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // The store is chosen by the current player's ID. Another ID must find nothing, and the real
    // one is put back for the rest of the fixture.
    const int64_t player = std::exchange(PlayerController::Instance().PlayerID, 1);
    EXPECT_TRUE(load().empty());
    PlayerController::Instance().PlayerID = player;
}

// --- two players

// The second one. The test below starts it.
TEST(ChatOfTwo, DISABLED_Bob) {
    // The server's address and Ann's ID come from the environment, which the test below sets.
    // Without them this test can't run, and its DISABLED_ prefix keeps it out of ordinary runs.
    TestGame game(TestAccount::Advanced, {.serverUrl = getenv("TEST_SERVER")});
    const int64_t ann = std::stoll(getenv("TEST_PLAYER"));
    const auto shows = [&](const char* text) { return game.Client().RunUntil([&] { return game.Shows(text); }); };
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnChat");
    game.Type("ComTextInput/TextInputer", "Bob is here");
    game.Tap("BtnSend");
    ASSERT_TRUE(shows("Ann too"));
    // Ann whispers first.
    ASSERT_TRUE(game.Client().RunUntil([&] { return Chat().ContainsRecentChat(ann); }));
    game.Tap("BtnPrivateChat");
    game.Tap("ListRecentMsg/0");
    ASSERT_TRUE(game.Shows("psst"));
    game.Type("PageChat/TextInputer", "I'm listening");
    game.Tap("PageChat/BtnSend");
    // Ann's last whisper has to arrive before the block, which would otherwise refuse it and leave
    // both sides waiting.
    ASSERT_TRUE(shows("good"));
    game.Tap("PageChat/BtnDelete"); // blocks her
    game.Tap("MessageBoxView/btnYes");
    EXPECT_TRUE(FriendsController::Instance().IsInBlacklist(ann));
    EXPECT_FALSE(Chat().ContainsRecentChat(ann));
}

TEST(ChatOfTwo, TalkInTheWorldAndWhisperUntilOneBlocksTheOther) {
    TestGame game(TestAccount::Advanced);
    // Bob runs in a process of his own and connects to this game's server. The two keep in step
    // only by the texts they wait for, so a changed text has to be changed on both sides.
    std::future<int> bob = StartSecondPlayer(
        "ChatOfTwo.DISABLED_Bob", Format("TEST_SERVER='{0}' TEST_PLAYER={1}", game.Server().Url(), game.PlayerID()));
    const auto shows = [&](const char* text) { return game.Client().RunUntil([&] { return game.Shows(text); }); };
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnChat");
    ASSERT_TRUE(shows("Bob is here"));
    game.Type("ComTextInput/TextInputer", "Ann too");
    game.Tap("BtnSend");
    const auto& world = Chat().GetWorldChannelMsg();
    const auto bobs = std::ranges::find(world, "Bob is here", [](const auto& msg) { return msg->Content; });
    // The rows of the list are in the order of the messages, so the index of Bob's message is also
    // that of its row.
    game.Tap(Format("ListMsg/{0}/Icon", bobs - world.begin()));
    game.Tap("PlayerInfoPopupView/ListBtn/0");
    const auto whisper = [&](const char* text) {
        game.Type("PageChat/TextInputer", text);
        game.Tap("PageChat/BtnSend");
        game.PassServerTime(10);
    };
    whisper("psst");
    ASSERT_TRUE(shows("I'm listening"));
    whisper("good");
    // This waits until Bob's process has ended, and 0 means that his checks held. By then he has
    // blocked Ann, so her next whisper is certain to be refused.
    EXPECT_EQ(bob.get(), 0);
    whisper("Bob?");
    EXPECT_TRUE(game.Shows("没送到"));
    EXPECT_EQ(game.TakeExceptions(), std::vector<std::string>());
}

} // namespace
} // namespace client
