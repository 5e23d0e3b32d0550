// A pending request. It is completed exactly once: by the reply, by a time-out, or by the end of its session.
#pragma once

#include "network/Message.h"

#include <functional>
#include <optional>
#include <string>

namespace network {

class MsgRecord {
public:
    using Callback = std::function<void(const Message& reply)>;

    // timeoutSeconds 0 makes the request mandatory: a long wait pauses the session instead of failing the request.
    MsgRecord(protocol::MessageID id, const protocol::AnyMessage& request, Callback callback, bool useMask,
              int32_t timeoutSeconds);
    // A message that is sent once and expects no reply.
    static MsgRecord NewSend(protocol::MessageID id, const protocol::AnyMessage& request);

    // True if it hasn't been sent, or was sent more than 3 s ago.
    bool CanSend() const;
    void SetSend();
    // Sends it again at once. The time-outs continue.
    void SendAgain() { sendTime_ = std::nullopt; }
    bool IsSent() const { return sendTime_.has_value(); }
    int64_t GetAddTime() const { return addTime_; }
    int64_t GetSendTime() const { return sendTime_.value_or(0); }
    bool IsResponseTimeout() const;
    // Whether a mandatory request has waited too long.
    bool IsMaxTimeout() const;
    // Marks it as new and unsent.
    void Reset();

    void Answer(const Message& reply);
    void Answer(protocol::Code code);

    const int32_t No; // counts all requests since start-up
    const protocol::MessageID Id;
    const std::string Body; // the encoded request
    const bool UseMask;
    const bool MustResponse;
    bool JustSend = false;
    bool IsAwaited = false; // by a coroutine, which handles the result code itself
    uint32_t SeqNo = 0;

    // Identifies its waiting mask.
    std::string Key() const;
    std::string Describe() const; // the request, for logs

private:
    Callback callback_;
    int32_t responseTimeoutSeconds_;
    int64_t addTime_;
    std::optional<int64_t> firstSendTime_;
    std::optional<int64_t> sendTime_; // last sent
};

} // namespace network
