// The message types of each message id. A request and its reply share an id; pushes have their own. The table is
// data/protocol/messages.tsv; protocol/Exchanges.h has the same as types:
//
//   Exchange<MessageID::UpgradeHero>::Request is UpgradeHeroC2S
#pragma once

#include "protocol/MessageID.h"

#include <span>

namespace protocol {

struct MessageType;

// Stands for a request or reply without a body.
struct NoMessage {};

template <MessageID Id>
struct Exchange;

struct ExchangeInfo {
    MessageID id;
    const MessageType* request; // null if there is none
    const MessageType* reply;   // also the message of a push
    int32_t timeoutSeconds;     // 0: mandatory
    std::string_view needs;     // the part that a successful reply must contain; empty: none
};

class MsgRegister {
public:
    static std::span<const ExchangeInfo> All(); // sorted by id
    static const ExchangeInfo* Find(MessageID id);
    // Returns the type of the reply or push with this id, or null. Use it with Decode and Create.
    static const MessageType* FindParser(MessageID id);
    static const MessageType* GetFactory(MessageID id) { return FindParser(id); }
    static bool IsPushMsg(MessageID id) { return id >= MessageID::PushStart && id <= MessageID::PushEnd; }
};

} // namespace protocol
