// A message from a server: a reply or a push.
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
    uint32_t TcTransMicroseconds = 0;                // the processing time that the server reports
    protocol::AnyMessage Value;                      // empty if only the code is sent
    std::chrono::system_clock::time_point RspTime{}; // when it arrived
};

// Frequent messages aren't logged.
inline bool IsLogged(protocol::MessageID id) {
    using protocol::MessageID;
    return id != MessageID::Heartbeat && id != MessageID::MultiBattleHeartBeat && id != MessageID::SyncBattleFrame;
}

} // namespace network
