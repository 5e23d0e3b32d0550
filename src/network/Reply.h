// What a request came to. It is true when the server granted it; the code tells why not otherwise.
//
//   if (!reply) return Log(reply.Code);
//   level_ = reply->Lv;
#pragma once

#include "network/Message.h"

#include "protocol/MsgRegister.h"

#include <memory>
#include <type_traits>

namespace network {

template <class M>
class Reply {
public:
    explicit Reply(const Message& message) : Code(message.Code) {
        if constexpr (HasValue) value_ = message.Value.template As<M>();
    }

    explicit operator bool() const { return Code == protocol::Code::Success && (!HasValue || value_); }
    // Also of a refusal that says more than its code; throws when nothing came.
    const M* operator->() const { return &**this; }
    const M& operator*() const {
        if (!value_) [[unlikely]]
            base::ThrowNullReference(protocol::NameOf(M::Schema));
        return *value_;
    }
    const M* Get() const { return value_.get(); }

    protocol::Code Code;

private:
    static constexpr bool HasValue = !std::is_same_v<M, protocol::NoMessage>;
    std::shared_ptr<const M> value_;
};

} // namespace network
