// A request whose result a window awaits. The reply is applied by the owner of `requests` even if the window has closed
// and dropped the task in the meantime.
//
//   const auto apply = [this](const auto& reply) {
//       ...
//       return refund;
//   };
//   return AskAndApply<MessageID::ResetPublicTalent>(requests_, {.NodeId = nodeID}, apply);      a Task<> of the refund
#pragma once

#include "client/services/Requests.h"

#include <exception>
#include <type_traits>

namespace client {

// The task completes with what `apply` returns, or fails with what it throws.
template <protocol::MessageID Id, class Apply, class Result = std::invoke_result_t<Apply, const Response<Id>&>>
Task<Result> AskAndApply(Requests& requests, const Requests::RequestOf<Id>& request, Apply apply,
                         RequestOptions options = {}) {
    const TaskSource<Result> source;
    const auto receive = [source, apply](const Response<Id>& reply) {
        try {
            source.Complete(apply(reply));
        } catch (...) {
            source.Fail(std::current_exception());
        }
    };
    requests.Ask<Id>(request, receive, options);
    return source.GetTask();
}

} // namespace client
