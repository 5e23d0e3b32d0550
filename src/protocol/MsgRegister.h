// Which messages travel under which id. A request and its reply share one; what the server sends unasked has one of its
// own. The table is data/protocol/messages.tsv; protocol/Exchanges.h has the same as types:
//
//   Exchange<MessageID::UpgradeHero>::Request is UpgradeHeroC2S
#pragma once

#include "protocol/MessageID.h"

#include <span>

namespace protocol {

struct MessageType;

// In place of a request or reply that carries nothing but its id.
struct NoMessage {};

template <MessageID Id>
struct Exchange;

struct ExchangeInfo {
    MessageID id;
    const MessageType* request; // null where there is none
    const MessageType* reply;   // also what a push carries
    int32_t timeoutSeconds;     // 0: it has to be answered
    std::string_view needs;     // the part without which a granting reply is no use; empty: none
};

class MsgRegister {
public:
    static std::span<const ExchangeInfo> All(); // by id
    static const ExchangeInfo* Find(MessageID id);
    // The type of what the server sends under an id, or null. It serves to read one (Decode) and to make one (Create).
    static const MessageType* FindParser(MessageID id);
    static const MessageType* GetFactory(MessageID id) { return FindParser(id); }
    static bool IsPushMsg(MessageID id) { return id >= MessageID::PushStart && id <= MessageID::PushEnd; }
};

} // namespace protocol
