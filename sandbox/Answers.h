// Request handlers: one small function per request, next to its feature in rules/.
//
//   ANSWER(SetFightHero) {                                   has the parameters account, request and reply
//       if (!FindHero(account, request.Id)) return Code::ParamError;
//       account.Change<StuffCollection>().Hero.Make().Current = request.Id;
//       return Code::Success;
//   }
//
// A request without a handler succeeds with an empty reply, or fails if the client requires data in the reply.
#pragma once

#include "sandbox/Account.h"

#include <string>
#include <string_view>

namespace sandbox {

class Answers {
public:
    template <MessageID Id>
    using RequestOf = typename Exchange<Id>::Request;
    template <MessageID Id>
    using ReplyOf = typename Exchange<Id>::Reply;
    using Answerer = Code (*)(Account& account, const void* request, void* reply);

    template <MessageID Id, Code (*Answer)(Account&, const RequestOf<Id>&, ReplyOf<Id>&)>
    static bool Register() {
        return Register(Id, [](Account& account, const void* request, void* reply) {
            return Answer(account, *static_cast<const RequestOf<Id>*>(request), *static_cast<ReplyOf<Id>*>(reply));
        });
    }
    static bool Register(MessageID id, Answerer answer);

    static Code Answer(Account& account, MessageID id, std::string_view request, std::string& reply);
};

#define ANSWER(id) \
    static Code Answer##id(Account& account, const Answers::RequestOf<MessageID::id>& request, \
                           Answers::ReplyOf<MessageID::id>& reply); \
    [[maybe_unused]] static const bool answers##id = Answers::Register<MessageID::id, &Answer##id>(); \
    static Code Answer##id([[maybe_unused]] Account& account, \
                           [[maybe_unused]] const Answers::RequestOf<MessageID::id>& request, \
                           [[maybe_unused]] Answers::ReplyOf<MessageID::id>& reply)

} // namespace sandbox
