/*
 * Looks up message types by id with a binary search, which finds entries only while the table from
 * All() stays sorted by id.
 */
#include "protocol/MsgRegister.h"

#include <algorithm>

namespace protocol {

const ExchangeInfo* MsgRegister::Find(MessageID id) {
    const auto all = All();
    const auto found = std::ranges::lower_bound(all, id, {}, &ExchangeInfo::id);
    return found != all.end() && found->id == id ? &*found : nullptr;
}

const MessageType* MsgRegister::FindParser(MessageID id) {
    const ExchangeInfo* exchange = Find(id);
    return exchange ? exchange->reply : nullptr;
}

} // namespace protocol
