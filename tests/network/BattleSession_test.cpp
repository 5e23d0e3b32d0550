/*
 * Exercises the connection to the battle server, with the test gateway in its place. ConnectBattle
 * completes the handshake, after which a test sends requests and decides when and how the gateway
 * answers. Replies are matched by message id here, not by sequence number.
 */
#include "network/PushMessageHandlers.h"
#include "network/TestGateway.h"

#include "base/EngineLog.h"
#include "framework/event/EventDispatcher.h"
#include "network/BattleConnManager.h"
#include "network/NetworkEvents.h"

using namespace protocol;

namespace network {

namespace {

class BattleSessionTest : public SessionTest {
protected:
    void ConnectBattle() {
        ServerEntry::SetBattleServer("127.0.0.1", gateway.Port());
        NetManager::StartBattleConnection(7, 77);
        const Received connect = gateway.Next();
        EXPECT_EQ(connect.As<ConnectBattleC2S>(), (ConnectBattleC2S{.RoomId = 77, .PlayerId = 7}));
        gateway.Answer(connect);
    }
};

TEST_F(BattleSessionTest, OneReplyAnswersAllThatWaitForItsId) {
    ConnectBattle();
    const auto first =
        NetManager::CallAsyncByBattle<MessageID::MultiBattleStateChange>({.State = MultiFightState::Run});
    const auto second =
        NetManager::CallAsyncByBattle<MessageID::MultiBattleStateChange>({.State = MultiFightState::Pause});
    const Received request = gateway.Next();
    EXPECT_EQ(request.seqNo, 0u);
    gateway.Next();
    // The requests carry the number 0 and this answer carries 9, so nothing but the id can match
    // it, and the one answer completes both.
    gateway.Answer({9, request.id, {}});
    Until([&] { return first.IsDone() && second.IsDone(); });
}

TEST_F(BattleSessionTest, RequestsWithoutAReplyAreAnsweredAtOnce) {
    ConnectBattle();
    auto ready = NetManager::CallAsyncByBattle<MessageID::MultiBattleReady>({}, false);
    ASSERT_TRUE(ready.IsDone());
    EXPECT_TRUE(ready.Result());
    EXPECT_EQ(gateway.Next().id, MessageID::MultiBattleReady);

    base::EngineLog::SetQuiet(true);
    const auto waiting = NetManager::CallAsyncByBattle<MessageID::MultiBattleHeartBeat>();
    NetManager::StopBattleConnection();
    Until([&] { return waiting.IsDone(); });
    // The argument false means that no reply is awaited, yet without a connection the result is a
    // failure instead of the immediate success above.
    auto late = NetManager::CallAsyncByBattle<MessageID::MultiBattleReady>({}, false);
    ASSERT_TRUE(late.IsDone());
    EXPECT_EQ(late.Result().Code, Code::Fail);
    base::EngineLog::SetQuiet(false);
}

TEST_F(BattleSessionTest, MeasuresHowLongAHeartbeatTakes) {
    std::vector<PingInfo> pings;
    const base::Subscription listening = framework::EventDispatcher::Listen(
        framework::EventDef::OnConnectPingChange, [&](PingInfo ping) { pings.push_back(ping); });
    ConnectBattle();
    for (const double seconds : {0.04, 0.06, 0.05}) {
        const auto heartbeat = NetManager::CallAsyncByBattle<MessageID::MultiBattleHeartBeat>();
        // The request must have arrived before the clock moves, so that the step falls within the
        // measured time. Steps of 40, 60 and 50 milliseconds give an average of 150 / 3 = 50.
        Until([&] { return !gateway.All().empty(); });
        application.Step(seconds);
        gateway.Answer({0, MessageID::MultiBattleHeartBeat, {}});
        Until([&] { return heartbeat.IsDone(); });
    }
    ASSERT_EQ(pings.size(), 3u);
    EXPECT_EQ(pings.back().AveragePing, 50);
    EXPECT_EQ(pings.back().MinPing, 40);
    EXPECT_EQ(pings.back().MaxPing, 60);
}

} // namespace

} // namespace network
