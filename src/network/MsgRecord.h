// A request from the moment it is made until it is answered, which happens exactly once: by the server, by running out
// of time, or by the end of its session.
#pragma once

#include "network/Message.h"

#include <functional>
#include <optional>
#include <string>

namespace network {

class MsgRecord {
public:
    using Callback = std::function<void(const Message& reply)>;

    // timeoutSeconds 0: it has to be answered; a long wait pauses the session instead of failing the request.
    MsgRecord(protocol::MessageID id, const protocol::AnyMessage& request, Callback callback, bool useMask,
              int32_t timeoutSeconds);
    // Sent once; nobody waits for an answer.
    static MsgRecord NewSend(protocol::MessageID id, const protocol::AnyMessage& request);

    // Not sent yet, or more than 3 s ago.
    bool CanSend() const;
    void SetSend();
    bool IsSent() const { return sendTime_.has_value(); }
    int64_t GetAddTime() const { return addTime_; }
    int64_t GetSendTime() const { return sendTime_.value_or(0); }
    bool IsResponseTimeout() const;
    // It had to be answered, and has waited too long for that.
    bool IsMaxTimeout() const;
    // Counts as just made and not sent.
    void Reset();

    void Answer(const Message& reply);
    void Answer(protocol::Code code);

    const int32_t No; // of all requests since the start
    const protocol::MessageID Id;
    const std::string Body; // what is sent, each time
    const bool UseMask;
    const bool MustResponse;
    bool JustSend = false;
    bool IsAwaited = false; // by a task, which looks at the code itself
    uint32_t SeqNo = 0;

    // Names its waiting mask.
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
