/*
 * Exercises the game session against a test gateway that receives its messages and answers, pushes
 * or cuts the connection on demand. A typical test connects, takes the SyncPush that opens the
 * session off the gateway's queue, makes requests and then lets time pass or waits for a
 * condition. The fixture gathers the outcome: `answers` holds the codes that callbacks got, while
 * the listener keeps a log of events and the masks that are up. Tests that provoke errors silence
 * the engine's log and turn it on again at their end.
 */
#include "network/ConnManager.h"
#include "network/PushMessageHandlers.h"
#include "network/TestGateway.h"

#include "base/EngineLog.h"
#include "platform/system/Device.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

using namespace protocol;

namespace network {

namespace {

using Names = std::vector<std::string>;

TEST_F(SessionTest, AnswersARequestWithItsReply) {
    Connect();
    EXPECT_EQ(gateway.Next().id, MessageID::SyncPush);
    int level = 0;
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, [&](const Reply<UpgradeHeroS2C>& reply) {
        ASSERT_TRUE(reply);
        level = reply->Lv;
    });
    // A mask is up while the reply is pending and must be gone once it has come.
    EXPECT_EQ(listener.masks.size(), 1u);
    const Received request = gateway.Next();
    EXPECT_EQ(request.As<UpgradeHeroC2S>().Id, 3);
    // This reply has the right id but the wrong sequence number. If it were accepted the level
    // would be 9, and if the duplicate below were, it would be 13.
    gateway.Answer({request.seqNo + 1, request.id, {}}, Code::Success,
                   Encode(UpgradeHeroS2C{.Lv = 9})); // for another request
    gateway.Answer(request, Code::Success, Encode(UpgradeHeroS2C{.Lv = 12}));
    gateway.Answer(request, Code::Success, Encode(UpgradeHeroS2C{.Lv = 13})); // a duplicate
    Until([&] { return level > 0; });
    EXPECT_EQ(level, 12);
    EXPECT_TRUE(listener.masks.empty());
}

TEST_F(SessionTest, AwaitedRequestsTellRefusalsToo) {
    Connect();
    gateway.Next();
    auto refused = NetManager::CallAsync<MessageID::AwakenHero>({.HeroId = 1});
    gateway.Answer(gateway.Next(), Code::ParamError);
    Until([&] { return refused.IsDone(); });
    EXPECT_EQ(refused.Result().Code, Code::ParamError);

    auto granted = NetManager::CallAsync<MessageID::AfkRefresh>();
    gateway.Answer(gateway.Next()); // an empty body is a valid message
    Until([&] { return granted.IsDone(); });
    const Reply<AfkRefreshS2C> reply = granted.Result();
    ASSERT_TRUE(reply);
    // The reply as a whole is valid, but its part Afk was not in the empty body and therefore
    // tests false.
    EXPECT_FALSE(reply->Afk);
}

TEST_F(SessionTest, GoesOnAfterHollowRepliesAndListenersThatFail) {
    Connect();
    gateway.Next();
    base::EngineLog::SetQuiet(true);
    // The handler is kept in a variable because Unregister needs the same one again; left in
    // place, it would go on throwing at later pushes.
    const PushMessageHandlers::Handler<MessageID::PushPlayerName> failing = [](const PushPlayerNameS2C&) {
        throw base::InvalidOperationException("a push");
    };
    PushMessageHandlers::Register<MessageID::PushPlayerName>(failing);
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3},
                                             [](const auto&) { throw base::InvalidOperationException("a reply"); });
    // This request comes last so that its answer shows that the session outlived both exceptions,
    // the one from the push and the one from the reply before it.
    NetManager::Call<MessageID::StrengthenEquip>({}, Note());
    gateway.Push(MessageID::PushPlayerName, 1);
    gateway.Answer(gateway.Next());
    gateway.Answer(gateway.Next()); // successful, but the required part is missing
    Until([&] { return !answers.empty(); });
    EXPECT_EQ(answers, std::vector{Code::ServerError});
    EXPECT_TRUE(listener.masks.empty());
    PushMessageHandlers::Unregister<MessageID::PushPlayerName>(failing);
    base::EngineLog::SetQuiet(false);
}

TEST_F(SessionTest, AsksAgainAndFailsInTime) {
    Connect();
    gateway.Next();
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, Note());
    NetManager::Call<MessageID::ChatInit>({}, Note());
    const Received first = gateway.Next();
    gateway.Next();
    // After three seconds nothing has happened yet. The fourth brings the repetition, and the
    // fifth the time-out of ChatInit, while UpgradeHero is still waiting and adds no answer.
    Pass(3);
    EXPECT_EQ(answers.size(), 0u);
    Pass(1);
    EXPECT_EQ(gateway.Next().seqNo, first.seqNo); // the identical request
    Pass(1);
    EXPECT_EQ(answers, std::vector{Code::Timeout}); // the time-out of chat messages is five seconds
}

TEST_F(SessionTest, PausesWhenNobodyAnswersAndGoesOn) {
    Connect();
    gateway.Next();
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, Note());
    const uint32_t seqNo = gateway.Next().seqNo;
    // Heartbeats are answered so that the connection itself counts as alive, and it is the
    // unanswered request that leads to the pause. The loop gives up after 64 steps of 0.25
    // seconds, which is 16 seconds.
    for (int i = 0; i < 64 && listener.log.empty(); i++) {
        Pass(0.25);
        for (const Received& one : gateway.All())
            if (one.id == MessageID::Heartbeat && listener.log.empty()) gateway.Answer(one);
    }
    EXPECT_EQ(listener.log, Names{"paused"});
    Until([&] { return !gateway.HasConnection(); });
    // Empties the queue, so that the next message taken is one sent after the retry.
    gateway.All();
    Pass(30);
    EXPECT_FALSE(gateway.HasConnection());

    listener.retry();
    AcceptConnection();
    const Received again = gateway.Next();
    EXPECT_EQ(again.seqNo, seqNo);
    gateway.Answer(again);
    Until([&] { return !answers.empty(); });
    EXPECT_EQ(answers, std::vector{Code::Success});
    // The callback given to Start ran for the first connection and must not run again for the
    // second.
    EXPECT_EQ(connected, 1);
}

TEST_F(SessionTest, ConnectsAgainWithoutTroublingThePlayer) {
    Connect();
    gateway.Next();
    gateway.Cut();
    Pass(3);
    AcceptConnection();
    EXPECT_EQ(gateway.Next().id, MessageID::SyncPush);

    // If only heartbeats are pending, the player isn't asked either.
    gateway.StopListening();
    // Nobody listens any more, so attempts to connect fail for the whole 30 seconds without a
    // pause or a mask.
    gateway.Cut();
    Pass(30);
    EXPECT_EQ(listener.log, Names{});
    EXPECT_EQ(listener.masks, Names{});
}

// Otherwise the reply to the older request comes last and undoes what the newer one changed.
TEST_F(SessionTest, AfterACutTheOlderRequestsGoFirst) {
    Connect();
    gateway.Next();
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, Note());
    const uint32_t older = gateway.Next().seqNo;
    gateway.Cut();
    // This request is made while there is no connection, so both are waiting when the new one is
    // accepted, and their order can be seen.
    NetManager::Call<MessageID::UpgradeHero>({.Id = 4}, Note());
    Pass(3); // on a connection that holds, a request isn't repeated so soon
    AcceptConnection();
    EXPECT_EQ(gateway.Next().seqNo, older);
}

TEST_F(SessionTest, AnotherNetworkNeedsAnotherConnection) {
    platform::Device::SetReachability(platform::Reachability::LocalNetwork);
    Connect();
    gateway.Next();
    platform::Device::SetReachability(platform::Reachability::CarrierData);
    // The change of network is noticed in a step of the application. The old connection is then
    // closed although nobody cut it.
    application.Step();
    Until([&] { return !gateway.HasConnection(); });
    Pass(3);
    AcceptConnection();
}

TEST_F(SessionTest, ASilentConnectionIsGivenUp) {
    Connect();
    gateway.Next();
    // The gateway sends nothing at all here. That is tolerated for 8.5 seconds, but not for 9.5.
    Pass(8.5);
    EXPECT_TRUE(gateway.HasConnection());
    Pass(1);
    Until([&] { return !gateway.HasConnection(); });
}

TEST_F(SessionTest, PushesComeInUnbrokenOrder) {
    // The handler isn't unregistered in this test, so the list that it fills is static and
    // outlives the test.
    static Names names;
    names.clear();
    PushMessageHandlers::Register<MessageID::PushPlayerName>(
        [](const PushPlayerNameS2C& push) { names.push_back(push.Name); });
    Connect();
    gateway.Next();
    const auto push = [&](uint32_t seqNo) {
        gateway.Push(MessageID::PushPlayerName, seqNo, Encode(PushPlayerNameS2C{.Name = std::to_string(seqNo)}));
    };
    // 5 is taken as the start and 6 follows it. 0 stands outside the numbering and is delivered at
    // once. 8 and 9 are dropped because 7 is missing, and the second 6 because it was delivered
    // before.
    for (const uint32_t seqNo : {5, 6, 0, 8, 9, 6}) push(seqNo);
    // The gap is reported once, and the server resends from there.
    const Received sync = gateway.Next();
    EXPECT_EQ(sync.id, MessageID::SyncPush);
    EXPECT_EQ(sync.As<SyncPushC2S>().PushSeqNo, 6u);
    for (const uint32_t seqNo : {7, 8, 9}) push(seqNo);
    Until([&] { return names.size() == 6; });
    EXPECT_EQ(names, (Names{"5", "6", "0", "7", "8", "9"}));
    EXPECT_TRUE(gateway.All().empty());

    // Another gap right afterwards is reported a little later, even if no further push arrives.
    for (const uint32_t seqNo : {11, 0}) push(seqNo);
    Until([&] { return names.size() == 7; });
    Pass(3);
    EXPECT_EQ(gateway.Next().As<SyncPushC2S>().PushSeqNo, 9u);
}

TEST_F(SessionTest, OnlyFailuresInARowAreTold) {
    // Two failures, a success and two more failures make four in total but no three in a row, so
    // nothing is told. The fifth is the third since the success and is told once.
    int told = 0;
    // A local address that doesn't look like one.
    ConnManager manager({"0.0.0.0", gateway.Port()}, nullptr, [&] { told++; });
    const auto fail = [&] {
        platform::Device::SetReachability(platform::Reachability::None);
        Pass(3);
        manager.Update();
    };
    manager.Start();
    fail();
    fail();
    platform::Device::SetReachability(platform::Reachability::LocalNetwork);
    Pass(3);
    Until([&] {
        manager.Update();
        return manager.IsOk();
    });
    fail();
    fail();
    EXPECT_EQ(told, 0);
    fail();
    EXPECT_EQ(told, 1);
    // The reachability belongs to the process rather than to this test, so it is put back for the
    // tests that follow.
    platform::Device::SetReachability(platform::Reachability::LocalNetwork);
}

TEST_F(SessionTest, PushesReachWhoCameInThePlaceOfOneWhoIsGone) {
    struct Hearer : base::Object {
        void OnName(const PushPlayerNameS2C&) { heard++; }
        int heard = 0;
    };
    Connect();
    gateway.Next();
    base::Ref<Hearer> hearer;
    // Nobody unregisters the first hearer. Its successor may have the same address and method, but
    // must not be taken for already registered, which would give 0, nor be called twice, which
    // would give 2.
    for (int i = 0; i < 2; i++) {
        hearer = nullptr; // so that the next one can reuse its address
        hearer = base::Make<Hearer>();
        PushMessageHandlers::Register<MessageID::PushPlayerName>(base::Bind<&Hearer::OnName>(hearer.Get()));
    }
    gateway.Push(MessageID::PushPlayerName, 1, Encode(PushPlayerNameS2C{.Name = "Mia"}));
    Until([&] { return hearer->heard > 0; });
    EXPECT_EQ(hearer->heard, 1);
}

TEST_F(SessionTest, HostileFramesEndTheConnection) {
    base::EngineLog::SetQuiet(true);
    // The lengths are given because a zero byte would otherwise end the string.
    const std::string attacks[] = {
        std::string("\0\0\0\x0B", 4),                                                          // too short
        std::string("\xFF\xFF\xFF\xFF", 4),                                                    // too long
        Packet::Pack(ReplyFrame{1, MessageID::Connect, Code::Success, 0, "body"}),             // has no message body
        Packet::Pack(ReplyFrame{1, MessageID{777}, Code::Success, 0, "body"}),                 // unknown
        Packet::Pack(ReplyFrame{1, MessageID::UpgradeHero, Code::Success, 0, "\x08\x80\x80"}), // truncated
    };
    Connect();
    for (const std::string& attack : attacks) {
        // Takes the SyncPush of the current connection. Each frame needs a connection of its own,
        // because the one before it ended the last.
        gateway.Next();
        gateway.SendBytes(attack);
        Until([&] { return !gateway.HasConnection(); });
        Pass(3);
        AcceptConnection();
    }
    base::EngineLog::SetQuiet(false);
}

TEST_F(SessionTest, StoppingAnswersWhatIsPendingOnceTheStopperIsDone) {
    Connect();
    gateway.Next();
    bool isStopping = false;
    // The callback of a reply stops the session and starts a new one.
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, [&](const auto&) {
        // The flag is up while this callback runs. The other request must get its answer after
        // that and not from inside Stop, where it would meet a session that is half replaced.
        isStopping = true;
        NetManager::Stop();
        EXPECT_FALSE(NetManager::IsStarted());
        NetManager::Start("session7", [this] { connected++; });
        isStopping = false;
    });
    NetManager::Call<MessageID::UpgradeHero>({.Id = 4}, [&](const auto& reply) {
        EXPECT_FALSE(isStopping);
        answers.push_back(reply.Code);
    });
    const auto awaited = NetManager::CallAsync<MessageID::AfkRefresh>();
    gateway.Answer(gateway.Next());
    Until([&] { return !answers.empty() && awaited.IsDone(); });
    EXPECT_EQ(answers, std::vector{Code::Fail});
    EXPECT_EQ(listener.log, Names{"stop"});
}

TEST_F(SessionTest, WithoutASessionTheAnswerComesAtOnce) {
    base::EngineLog::SetQuiet(true);
    NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, Note());
    // There is no waiting before this line: the callback has run by the time Call returns.
    EXPECT_EQ(answers, std::vector{Code::Fail});
    auto awaited = NetManager::CallAsync<MessageID::AfkRefresh>();
    ASSERT_TRUE(awaited.IsDone());
    EXPECT_EQ(awaited.Result().Code, Code::Fail);
    base::EngineLog::SetQuiet(false);
}

TEST_F(SessionTest, ARefusedSessionIsToldToItsListener) {
    base::EngineLog::SetQuiet(true);
    // The session is started by hand instead of with Connect, because its first message is to be
    // refused.
    NetManager::RegisterListener(&listener);
    NetManager::Start("session7", [this] { connected++; });
    gateway.Answer(gateway.Next(), Code::VerifyUserFailed);
    Until([&] { return !listener.log.empty(); });
    EXPECT_EQ(listener.log, Names{"refused"});
    EXPECT_EQ(connected, 0);
    base::EngineLog::SetQuiet(false);
}

} // namespace

} // namespace network
