// What came from a server under a message id: a reply to a request, or what it sent unasked.
#pragma once

#include "protocol/AnyMessage.h"
#include "protocol/Code.h"
#include "protocol/MessageID.h"

#include <chrono>
#include <cstdint>

namespace network {

class Message {
public:
    protocol::MessageID Id{};
    protocol::Code Code{};
    uint32_t SeqNo = 0;
    uint32_t TcTransMicroseconds = 0;                // what the server says it took
    protocol::AnyMessage Value;                      // none where only the code is sent
    std::chrono::system_clock::time_point RspTime{}; // when it came
};

// Some come too often to be worth a line in the log each.
inline bool IsLogged(protocol::MessageID id) {
    using protocol::MessageID;
    return id != MessageID::Heartbeat && id != MessageID::MultiBattleHeartBeat && id != MessageID::SyncBattleFrame;
}

} // namespace network
