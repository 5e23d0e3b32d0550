/*
 * Sends an owner's requests and keeps a list of those still unanswered, against which new ones are
 * checked for duplicates. The reply handler takes its entry off the list and then calls the
 * owner's handler. It is wrapped by the scope, which Cancel ends.
 */
#include "client/services/Requests.h"

#include "base/Logger.h"

#include <algorithm>

namespace client {

namespace {

// Both parameters are taken by value, because the coroutine outlives the Send that started it.
Task<> ForwardReply(Task<network::Message> call, std::function<void(const network::Message&)> onReply) {
    onReply(co_await call);
}

} // namespace

bool Requests::IsInFlight(protocol::MessageID id) const {
    return std::ranges::any_of(flights_, [id](const Flight& flight) { return flight.id == id; });
}

void Requests::Cancel() {
    // Ignored replies don't reach the handler that erases their entry, so without this the same
    // requests would still count as duplicates afterwards.
    flights_.clear();
    scope_.End();
}

bool Requests::IsDuplicate(const Flight& flight, RequestGuard guard) const {
    if (guard == RequestGuard::SameMessage) return IsInFlight(flight.id);
    return guard == RequestGuard::SameRequest && std::ranges::find(flights_, flight) != flights_.end();
}

void Requests::Send(protocol::MessageID id, const protocol::AnyMessage& request, const RequestOptions& options,
                    Form form, Handler handler) {
    Flight flight{id, request ? protocol::Encode(*request.Type(), request.Data()) : std::string()};
    // The handler runs before Send returns, and the refused request is not added to the list.
    if (IsDuplicate(flight, options.guard)) return handler({id, protocol::Code::Fail, 0, 0, {}}, true);

    flights_.push_back(flight);
    auto onReply = [this, flight = std::move(flight), failureLog = std::string(options.failureLog),
                    handler = std::move(handler)](const network::Message& reply) {
        // Erased before the handler runs, so that the handler may send the same request again.
        // With RequestGuard::None the list can hold equal entries; each reply removes one of them.
        flights_.erase(std::ranges::find(flights_, flight));
        if (reply.Code != protocol::Code::Success && !failureLog.empty()) GAME_ERROR(failureLog, reply.Code);
        handler(reply, false);
    };
    const network::CallOptions call{.useMask = options.useMask, .timeoutSeconds = options.timeoutSeconds};
    if (form == Form::Callback)
        network::NetManager::Call(id, request, scope_.Guard(std::move(onReply)), call);
    else
        ForwardReply(network::NetManager::CallAsync(id, request, call), scope_.Guard(std::move(onReply))).Detach();
}

} // namespace client
