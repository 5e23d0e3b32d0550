#include "sandbox/Answers.h"

#include "base/EngineLog.h"
#include "protocol/MsgRegister.h"

#include <map>

namespace sandbox {

namespace {

std::map<MessageID, Answers::Answerer>& All() {
    static std::map<MessageID, Answers::Answerer> all;
    return all;
}

} // namespace

bool Answers::Register(MessageID id, Answerer answer) {
    return All().emplace(id, answer).second;
}

Code Answers::Answer(Account& account, MessageID id, std::string_view request, std::string& reply) {
    const ExchangeInfo* exchange = MsgRegister::Find(id);
    if (!exchange || MsgRegister::IsPushMsg(id)) return Code::NotFound;
    const AnyMessage requestMessage = exchange->request ? AnyMessage(*exchange->request) : AnyMessage();
    const AnyMessage replyMessage = exchange->reply ? AnyMessage(*exchange->reply) : AnyMessage();
    try {
        if (requestMessage) Decode(*requestMessage.Type(), requestMessage.Data(), request);
    } catch (const base::FormatException&) {
        return Code::ParamError;
    }
    NewDay::Begin(account);
    // Messages without a body use a type without fields.
    NoMessage none;
    const auto found = All().find(id);
    // Requests without a handler fail if the client requires data in the reply.
    Code code = exchange->needs.empty() ? Code::Success : Code::ServerError;
    if (found != All().end())
        code = found->second(account, requestMessage ? requestMessage.Data() : &none,
                             replyMessage ? replyMessage.Data() : &none);
    if (replyMessage && code == Code::Success)
        reply = Encode(*replyMessage.Type(), replyMessage.Data()); // a failed request has no body
    return code;
}

} // namespace sandbox
