// The server to which clients connect after logging in.
#pragma once

#include "protocol/Packet.h"
#include "sandbox/Faults.h"
#include "sandbox/Loop.h"
#include "sandbox/Players.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace sandbox {

class Gateway {
public:
    static constexpr int32_t SessionValidSeconds = 1800; // after the connection was lost

    Gateway(Loop& loop, Players& players, Faults& faults) : loop_(loop), players_(players), faults_(faults) {}

    void Accept(std::shared_ptr<Connection> connection);
    // Sends new pushes to connected players.
    void Deliver();
    bool IsOnline(int64_t player) const { return Find(player) != nullptr; }
    // Also true during an outage, after which the client resumes its session and gets the pushes that it missed.
    bool IsInSession(int64_t player) const;
    // Tells the client the reason and closes its connection.
    void LogOut(int64_t player, LogoutType reason);
    void Cut(int64_t player);

    struct Counts {
        int64_t requests = 0;                   // received, except heartbeats
        int64_t answers = 0;                    // sent, including those dropped by Faults
        std::map<MessageID, int64_t> byMessage; // requests, except resent ones
    };
    const Counts& Total() const { return counts_; }

private:
    struct Client {
        std::shared_ptr<Connection> connection;
        FrameCutter frames{RequestFrame::HeaderSize};
        std::string session; // empty until it is accepted
        int64_t player = 0;
        uint32_t pushed = 0; // the last push sent on this connection
        std::string heldBack;
        std::deque<std::string> delayed;
    };
    using ClientRef = std::shared_ptr<Client>;

    void OnBytes(const ClientRef& client, std::string_view bytes);
    void OnRequest(const ClientRef& client, const RequestFrame& request);
    void Connect(const ClientRef& client, const RequestFrame& request);
    void Answer(const ClientRef& client, const RequestFrame& request, Code code, std::string_view body = {});
    void Send(const ClientRef& client, std::string frame);
    void SendPushes(const ClientRef& client, uint32_t confirmed);
    void End(const ClientRef& client);
    ClientRef Find(int64_t player) const;

    Loop& loop_;
    Players& players_;
    Faults& faults_;
    std::map<Client*, ClientRef> clients_;
    std::map<int64_t, int64_t> lost_; // when a player's connection ended without a logout
    Counts counts_;
};

// Runs each time a player connects, after a login as after an outage, and before the client asks for its data.
//
//   ON_CONNECT(Orders) { account.Push<MessageID::OrderShipNotify>(...); }
class ConnectSteps {
public:
    static bool Register(NewPlayer::Step step);
    static void Run(Account& account);
};

#define ON_CONNECT(feature) \
    static void Connect##feature(Account& account); \
    [[maybe_unused]] static const bool connects##feature = ConnectSteps::Register(&Connect##feature); \
    static void Connect##feature(Account& account)

} // namespace sandbox
