// The result of a request. It converts to true on success; otherwise the code gives the reason.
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
    // Also works for a refusal that carries a message; throws if there is none.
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
