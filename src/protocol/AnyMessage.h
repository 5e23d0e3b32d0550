// A message whose type is only known at run time: one that was received or is waiting to be sent.
//
//   if (const PushMailS2C* mail = received.As<PushMailS2C>()) ...     null if it is of another type or empty
#pragma once

#include "protocol/Message.h"

#include <memory>

namespace protocol {

// Copies share the same message.
class AnyMessage {
public:
    AnyMessage() = default;
    explicit AnyMessage(const MessageType& type)
        : type_(&type), message_(Create(type), [&type](void* message) { Destroy(type, message); }) {}

    template <IsMessage M>
    AnyMessage(M message) : type_(&M::Schema), message_(std::make_shared<M>(std::move(message))) {}

    explicit operator bool() const { return type_ != nullptr; }
    const MessageType* Type() const { return type_; }
    void* Data() const { return message_.get(); }

    template <IsMessage M>
    std::shared_ptr<M> As() const {
        return type_ == &M::Schema ? std::static_pointer_cast<M>(message_) : nullptr;
    }

private:
    const MessageType* type_ = nullptr;
    std::shared_ptr<void> message_;
};

inline std::string ToText(const AnyMessage& message) {
    return message ? ToJson(*message.Type(), message.Data(), Secrets::Hidden) : "none";
}

} // namespace protocol
