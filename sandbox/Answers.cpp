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
    const AnyMessage asked = exchange->request ? AnyMessage(*exchange->request) : AnyMessage();
    const AnyMessage told = exchange->reply ? AnyMessage(*exchange->reply) : AnyMessage();
    try {
        if (asked) Decode(*asked.Type(), asked.Data(), request);
    } catch (const base::FormatException&) {
        return Code::ParamError;
    }
    NewDay::Begin(account);
    // Messages without a body use a type without fields.
    NoMessage none;
    const auto found = All().find(id);
    // Requests without a handler fail if the client requires data in the reply.
    Code code = exchange->needs.empty() ? Code::Success : Code::ServerError;
    if (found != All().end()) code = found->second(account, asked ? asked.Data() : &none, told ? told.Data() : &none);
    if (told && code == Code::Success) reply = Encode(*told.Type(), told.Data()); // a failed request has no body
    return code;
}

} // namespace sandbox
