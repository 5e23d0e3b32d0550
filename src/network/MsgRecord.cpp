/*
 * Holds a request in encoded form together with the times that tell whether it is due, late or
 * overdue. SetSend feeds CanSend and IsResponseTimeout, while IsMaxTimeout runs from creation, so
 * it also covers time spent unsent. Answer ends the record by using up its callback.
 */
#include "network/MsgRecord.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "network/Define.h"
#include "protocol/MsgRegister.h"

#include <utility>

namespace network {

using protocol::AnyMessage;
using protocol::MessageID;

namespace {

int32_t lastRecordNumber = 0;

std::string BodyOf(const AnyMessage& request) {
    return request ? protocol::Encode(*request.Type(), request.Data()) : std::string();
}

} // namespace

// Only 0 makes the request mandatory; a negative value just selects the default time-out. A
// mandatory record gets that default too, so IsResponseTimeout can be true for it.
MsgRecord::MsgRecord(MessageID id, const AnyMessage& request, Callback callback, bool useMask, int32_t timeoutSeconds)
    : No(++lastRecordNumber),
      Id(id),
      Body(BodyOf(request)),
      UseMask(useMask),
      MustResponse(timeoutSeconds == 0),
      callback_(std::move(callback)),
      responseTimeoutSeconds_(timeoutSeconds < 1 ? Define::DefaultResponseTimeoutSeconds : timeoutSeconds),
      addTime_(Seconds()) {}

MsgRecord MsgRecord::NewSend(MessageID id, const AnyMessage& request) {
    MsgRecord record(id, request, nullptr, false, Define::DefaultResponseTimeoutSeconds);
    record.JustSend = true;
    return record;
}

bool MsgRecord::CanSend() const {
    // Strictly more, unlike IsResponseTimeout: with a limit of 3, a request first sent at 10 times
    // out at 13 but isn't due again until 14.
    return !sendTime_ || Seconds() - *sendTime_ > Define::DefaultResponseTimeoutSeconds;
}

void MsgRecord::SetSend() {
    sendTime_ = Seconds();
    if (!firstSendTime_) firstSendTime_ = sendTime_;
}

// Measured from the first attempt, because resending must not extend the time-out.
bool MsgRecord::IsResponseTimeout() const {
    return firstSendTime_ && Seconds() - *firstSendTime_ >= responseTimeoutSeconds_;
}

bool MsgRecord::IsMaxTimeout() const {
    return MustResponse && Seconds() - addTime_ >= Define::MaxResponseTimeoutSeconds;
}

void MsgRecord::Reset() {
    // Without a new addTime_, IsMaxTimeout would stay true after a long wait. SeqNo and the
    // callback are kept.
    addTime_ = Seconds();
    firstSendTime_ = sendTime_ = std::nullopt;
}

void MsgRecord::Answer(const Message& reply) {
    // Taken out before the call, so that a second Answer, even one made from within the callback,
    // finds nothing to call.
    const Callback callback = std::exchange(callback_, nullptr);
    if (!callback) return;
    try {
        callback(reply);
    } catch (...) {
        base::EngineLog::Error(
            base::Format("SafeCall exception: {0}\n, Stack: {1}", base::EngineLog::DescribeCurrentException(), Id));
    }
}

void MsgRecord::Answer(protocol::Code code) {
    Answer({Id, code, SeqNo, 0, {}});
}

std::string MsgRecord::Key() const {
    return base::Format("{0}#{1}", Id, No);
}

std::string MsgRecord::Describe() const {
    const protocol::ExchangeInfo* exchange = protocol::MsgRegister::Find(Id);
    if (!exchange || !exchange->request) return "none";
    const AnyMessage request(*exchange->request);
    protocol::Decode(*exchange->request, request.Data(), Body);
    return ToText(request);
}

} // namespace network
