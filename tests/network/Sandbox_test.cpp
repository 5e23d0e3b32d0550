// A complete client session with the sandbox server, without a UI.
#include "network/GameSession.h"
#include "network/PushMessageHandlers.h"
#include "network/SandboxTest.h"

#include "base/Database.h"
#include "base/EngineLog.h"
#include "base/Files.h"
#include "protocol/Push.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <functional>
#include <optional>
#include <thread>

using namespace protocol;

namespace network {

namespace {

TEST_F(SandboxTest, APlayerComesFightsAndComesBack) {
    Connect(LogIn("ann"));
    const auto global = Call<MessageID::InitGameGlobalData>();
    EXPECT_EQ(global->Global->CharacterLv, 1);
    const auto inventory = Call<MessageID::InitGameInventoryData>();
    EXPECT_EQ(inventory->Stuff->Token->Own.At(11), 100);
    EXPECT_EQ(inventory->Stuff->Hero->OwnList.at(0).Weapon, inventory->Stuff->Weapon->Own.begin()->first);
    const auto play = Call<MessageID::InitGamePlayData>();
    EXPECT_TRUE(play->Level->Levels.Contains(1));
    for (const MessageID id :
         {MessageID::InitGameGuideData, MessageID::InitGameCommercialData, MessageID::InitGameQuestData,
          MessageID::InitGameAchievementData, MessageID::InitGameActivityData, MessageID::InitGameCompetitionData,
          MessageID::AfkRefresh, MessageID::GetPublicTalent, MessageID::GetFriendInfo, MessageID::PullMail})
        EXPECT_EQ(Wait(NetManager::CallAsync(id, {})).Code, Code::Success) << base::EnumName(id);

    const auto fight = Call<MessageID::StartFight>({.ModeId = 1, .LevelId = 1, .RoomTypes = {1, 2, 3}});
    ASSERT_TRUE(fight);
    EXPECT_EQ(fight->SecretKey.size(), 32u);
    EXPECT_EQ(fight->Data->Players.at(0).PlayerId, player);
    EXPECT_EQ(fight->Data->Players[0].FightHero.at(0).Weapons.At(0).WeaponId, 1);
    RaiseFightEventC2S save{.LevelId = 1};
    save.Items.push_back({.Event = FightEvent::Save, .Md5 = "0123"});
    EXPECT_TRUE(Call<MessageID::RaiseFightEvent>(save));
    save.Items[0] = {.Event = FightEvent::Resume};
    EXPECT_EQ(Call<MessageID::RaiseFightEvent>(save)->Items.at(0).Resume->SecretKey, fight->SecretKey);
    const auto stopped = Call<MessageID::StopFight>({.QuitType = 4, .LevelId = 1});
    EXPECT_TRUE(stopped->IsPassedLevel);
    EXPECT_EQ(Call<MessageID::StopFight>({.QuitType = 4, .LevelId = 1}).Code, Code::NotFound);

    // The player's data is the same in a new session on another day.
    NetManager::Stop();
    Connect(LogIn("ann"));
    EXPECT_EQ(Call<MessageID::InitGameInventoryData>()->Stuff->Token->Own.At(11), 95);
    EXPECT_TRUE(Call<MessageID::InitGamePlayData>()->Level->Levels.At(1).IsPassed);
}

TEST_F(SandboxTest, ARestartedServerGoesOnWhereItWas) {
    Connect(LogIn("ann"));
    ASSERT_TRUE(Call<MessageID::PlayerRename>({.Name = "Ann"}));
    server.Kill();
    auto waiting = NetManager::CallAsync<MessageID::PlayedComic>({.ComicName = "first"});
    Pass(2);
    server.Start();
    Until([&] {
        Pass(0.25);
        return waiting.IsDone();
    });
    EXPECT_TRUE(waiting.Result());
    EXPECT_EQ(Call<MessageID::InitGameGlobalData>()->Global->PlayerName, "Ann");
}

TEST_F(SandboxTest, LostPushesAreSentAgain) {
    static std::vector<std::string> names;
    names.clear();
    PushMessageHandlers::Register<MessageID::PushPlayerName>(
        [](const PushPlayerNameS2C& push) { names.push_back(push.Name); });
    Connect(LogIn("ann"));
    const auto push = [&](const std::string& name) {
        server.Command("push all PushPlayerName {\"name\": \"" + name + "\"}");
    };
    push("a");
    server.Command("misbehave drop=1");
    push("b");
    server.Command("misbehave");
    push("c");
    Until([&] { return names.size() == 3; });
    server.Command("cut");
    push("d");
    Until([&] {
        Pass(0.25);
        return names.size() == 4;
    });
    EXPECT_EQ(names, (std::vector<std::string>{"a", "b", "c", "d"}));
}

TEST_F(SandboxTest, ChatOfAnOutageArrivesAfterIt) {
    static std::vector<std::string> said;
    said.clear();
    PushMessageHandlers::Register<MessageID::PushChat>([](const PushChatS2C& push) {
        for (const ChatMsg& message : push.Msgs) said.push_back(message.Content);
    });
    const std::string session = LogIn("ann");
    Connect(session);
    ASSERT_TRUE(Call<MessageID::ChatInit>());
    NetManager::Stop();
    Connect(LogIn("bob"));
    const auto chat = Call<MessageID::ChatInit>();
    ASSERT_TRUE(Call<MessageID::ChatSend>({.Key = chat->WorldChannel->Key, .Content = "Is anybody awake?"}));
    NetManager::Stop();
    Connect(session);
    Until([] { return std::ranges::count(said, "Is anybody awake?") == 1; });
}

TEST_F(SandboxTest, ARunOfSeveralIsKeptInStep) {
    static std::vector<SyncBattleFrameS2C> frames;
    static MultiBattleLoadingS2C loading;
    frames.clear();
    loading = {};
    PushMessageHandlers::Register<MessageID::MultiBattleLoading>(
        [](const MultiBattleLoadingS2C& push) { loading = push; });
    PushMessageHandlers::Register<MessageID::SyncBattleFrame>(
        [](const SyncBattleFrameS2C& push) { frames.push_back(push); });
    Connect(LogIn("ann"));
    server.Command("room 1");
    const auto room =
        Call<MessageID::StartMultiBattle>({.LevelId = 1, .ModeId = 1, .Mode = "{}", .Type = FightType::PVE});
    ASSERT_TRUE(room);
    Until([&] { return loading.Port != 0; });
    EXPECT_EQ(loading.Data->Players.at(0).PlayerId, player);

    ServerEntry::SetBattleServer(loading.Ip, loading.Port);
    NetManager::StartBattleConnection(player, room->RoomId);
    EXPECT_TRUE(Wait(NetManager::CallAsyncByBattle<MessageID::MultiBattleHeartBeat>()));
    EXPECT_TRUE(Wait(NetManager::CallAsyncByBattle<MessageID::MultiBattleReady>({}, false)));
    const BattleInput input{.Integer0 = 7, .Vector0X = 0.5f, .Type = 3};
    BattleInput forAnother = input; // players can't send input for others
    forAnother.PlayerIndex = 1;
    EXPECT_TRUE(Wait(NetManager::CallAsyncByBattle<MessageID::SendBattleOperation>({.Input = {forAnother}}, false)));
    Until([&] { return std::ranges::any_of(frames, [&](const auto& frame) { return !frame.Inputs.empty(); }); });
    std::vector<BattleInput> inputs;
    for (size_t i = 0; i < frames.size(); i++) {
        EXPECT_EQ(frames[i].Frame, static_cast<int64_t>(i) + 1);
        inputs.insert(inputs.end(), frames[i].Inputs.begin(), frames[i].Inputs.end());
    }
    EXPECT_EQ(inputs, std::vector{input});
    NetManager::StopBattleConnection();
}

// Another player, with a connection of their own. The handlers of pushes are the same.
class Friend {
public:
    explicit Friend(const std::string& session)
        : session_(ServerEntry::Gateway(), session, {.GatewayConnected = [] {}, .KeepHeartbeat = [] {}}) {
        session_.Start();
        Run([this] { return session_.IsActive(); });
    }
    void Run(const std::function<bool()>& condition) {
        Until([&] {
            Pass(0.25);
            session_.Update();
            return condition();
        });
    }
    Code Join(uint64_t room) {
        std::optional<Code> code;
        const auto keep = [&](const Message& reply) { code = reply.Code; };
        session_.AddRecord(MsgRecord(MessageID::JoinMultiBattle, JoinMultiBattleC2S{.RoomId = room}, keep, false, 0));
        Run([&] { return code.has_value(); });
        return *code;
    }

private:
    GameSession session_;
};

TEST_F(SandboxTest, ARoomStartsWithThePlayersWhoAreThere) {
    static int loading;
    loading = 0;
    PushMessageHandlers::Register<MessageID::MultiBattleLoading>([](const MultiBattleLoadingS2C&) { loading++; });
    Connect(LogIn("ann"));
    server.Command("room 3");
    const uint64_t room =
        Call<MessageID::StartMultiBattle>({.LevelId = 1, .ModeId = 1, .Mode = "{}", .Type = FightType::PVE})->RoomId;
    Friend bob(LogIn("bob"));
    EXPECT_EQ(bob.Join(room), Code::Success);
    EXPECT_EQ(bob.Join(room), Code::Success); // the first reply was lost
    Friend restarted(LogIn("bob"));           // doesn't know of the room
    Friend cid(LogIn("cid"));
    EXPECT_EQ(cid.Join(room), Code::Success);
    server.Command("cut " + std::to_string(player));
    EXPECT_EQ(restarted.Join(room), Code::Success);
    EXPECT_TRUE(Call<MessageID::AfkRefresh>());
    EXPECT_EQ(loading, 0);
    cid.Run([] { return loading > 0; });
}

TEST_F(SandboxTest, ADamagedDatabaseIsSetAside) {
    Connect(LogIn("ann"));
    NetManager::Stop();
    server.Kill();
    const std::filesystem::path file = server.DataFolder() / "players.db";
    for (const char* ending : {"-wal", "-shm"}) std::filesystem::remove(file.string() + ending);
    base::WriteFile(file, std::string(20000, 'x'));
    server.Start();
    Connect(LogIn("ann"));
    for (const char* ending : {"", "-wal", ".damaged"})
        EXPECT_EQ(std::filesystem::status(file.string() + ending).permissions(), std::filesystem::perms(0600))
            << ending;
}

TEST_F(SandboxTest, APlayerWhoCantBeReadBeginsAnewAndOthersGoOn) {
    Connect(LogIn("bob"));
    ASSERT_TRUE(Call<MessageID::PlayerRename>({.Name = "Bob"}));
    NetManager::Stop();
    for (int times = 0; times < 2; times++) {
        Connect(LogIn("ann"));
        ASSERT_TRUE(Call<MessageID::PlayerRename>({.Name = "Ann"}));
        NetManager::Stop();
        server.Kill();
        constexpr int Neighbour = 101; // is in everybody's rankings
        base::Database(server.DataFolder() / "players.db")
            .Run("update parts set value = '{\"playerName' where name = 'GlobalData' and player in (?, ?)", player,
                 Neighbour);
        server.Start();
        Connect(LogIn("ann"));
        EXPECT_NE(Call<MessageID::InitGameGlobalData>()->Global->PlayerName, "Ann");
        EXPECT_TRUE(Call<MessageID::ReqRankingTop>());
        NetManager::Stop();
    }
    Connect(LogIn("bob"));
    EXPECT_EQ(Call<MessageID::InitGameGlobalData>()->Global->PlayerName, "Bob");
}

TEST_F(SandboxTest, RefusalsLeaveNothingBehind) {
    Connect(LogIn("ann"));
    server.Command("refuse PlayedComic ServerError");
    EXPECT_EQ(Call<MessageID::PlayedComic>({.ComicName = "first"}).Code, Code::ServerError);
    server.Command("refuse PlayedComic Success");
    EXPECT_EQ(Call<MessageID::PurchaseHeroUpgradeFodder>({.FodderId = 1, .FodderNum = -5}).Code, Code::ParamError);
    EXPECT_EQ(Call<MessageID::WeaponStrengthen>({.Uid = 1}).Code, Code::WeaponStrengthenCostNotEnough);
    EXPECT_TRUE(Call<MessageID::InitGameGuideData>()->Comic->Finished.empty());
}

// Every request must get one reply and be executed once, despite faults of the connection and the server.
TEST_F(SandboxTest, TenThousandRequestsThroughABadLine) {
    base::EngineLog::SetQuiet(true);
    constexpr size_t Requests = 10'000;
    constexpr size_t MostAtOnce = 40;
    const auto countIn = [](const char* folder) {
        return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
    };
    Connect(LogIn("ann"));
    Call<MessageID::SetGuideProgress>();
    server.Command("give " + std::to_string(player) + " Token 2 1000000");
    const auto threads = countIn("/proc/self/task");
    const auto files = countIn("/proc/self/fd");

    const std::string mischief =
        "misbehave lose=0.01 drop=0.01 repeat=0.02 reorder=0.02 cut=0.002 lie=0.001 refuse=0.01 delay=2";
    server.Command(mischief);
    std::vector<int> answersOf(Requests);
    size_t answered = 0;
    size_t granted = 0;
    for (size_t asked = 0, restarts = 0; answered < Requests;) {
        while (asked < Requests && asked - answered < MostAtOnce) {
            const auto note = [&, which = asked++](const Reply<PurchaseHeroUpgradeFodderS2C>& reply) {
                answersOf[which]++;
                answered++;
                granted += static_cast<bool>(reply);
                EXPECT_TRUE(reply || reply.Code == Code::ServerError) << base::EnumName(reply.Code);
            };
            NetManager::Call<MessageID::PurchaseHeroUpgradeFodder>({.FodderId = 1, .FodderNum = 1}, note);
        }
        application.Step(0.05);
        std::this_thread::sleep_for(std::chrono::microseconds(30));
        if (!listener.log.empty()) { // resume, as if the player had confirmed it
            listener.log.clear();
            listener.retry();
        }
        if (answered > (restarts + 1) * Requests / 4) {
            restarts++;
            server.Kill();
            server.Start();
            server.Command(mischief);
        }
    }
    server.Command("misbehave");
    EXPECT_EQ(std::ranges::count(answersOf, 1), static_cast<ptrdiff_t>(Requests));
    EXPECT_TRUE(listener.masks.empty());
    EXPECT_LT(granted, Requests);
    const auto state =
        FromJson<StuffCollection>(server.Command("state " + std::to_string(player) + " StuffCollection"));
    EXPECT_EQ(state.Fodder->Own.At(1), static_cast<int32_t>(granted));
    Until([&] {
        Pass(0.25);
        return countIn("/proc/self/task") <= threads && countIn("/proc/self/fd") <= files;
    });
    base::EngineLog::SetQuiet(false);
}

TEST_F(SandboxTest, HttpFailuresAreTold) {
    base::EngineLog::SetQuiet(true);
    EXPECT_EQ(Wait(NetManager::GetMessage(server.Url() + "no/such/file")).ErrorCode, 404);
    EXPECT_EQ(Wait(NetManager::GetMessage(server.Url() + "../../etc/passwd")).ErrorCode, 404);
    EXPECT_TRUE(Wait(NetManager::PutFile(server.Url() + "player_1/log.zip", "bytes")));
    EXPECT_EQ(Wait(NetManager::GetMessage(server.Url() + "player_1/log.zip")).RspContent, "bytes");
    server.Kill();
    const HttpRsp rsp = Wait(NetManager::PostMessage(server.Url(), EntryReq{}));
    EXPECT_EQ(rsp.ErrorCode, HttpRsp::NotSent);
    EXPECT_TRUE(rsp.ErrorMsg.starts_with("Post Uri: ")) << rsp.ErrorMsg;
    EXPECT_EQ(Wait(NetManager::GetMessage("file:///etc/passwd")).ErrorCode, HttpRsp::NotSent);
    base::EngineLog::SetQuiet(false);
}

} // namespace

} // namespace network
