// Requests to the game server that belong to an owner, usually a controller. A second tap doesn't send a request twice,
// and a reply never reaches an owner that is gone.
//
//   Requests requests_;                                                   a member of the owner
//
//   void RewardSecretController::RewardSecret(std::vector<std::string> codes) { requests_.Run(Redeem(codes)); }
//   Task<> RewardSecretController::Redeem(std::vector<std::string> codes) {
//       const RewardSecretOrderC2S request{.Keys = codes};      strings and lists need a name (see below)
//       const auto reply = co_await requests_.Ask<MessageID::RewardSecretOrder>(request, {.failureLog = "..."});
//       if (!reply) co_return;
//       ...
//   }
//
//   requests_.Ask<MessageID::RewardSecretOrder>({.Keys = codes}, [this](const auto& reply) { if (reply) ... });
//
// Every call is answered exactly once while the owner lives, also on a refusal, a timeout or a logout. A duplicate is
// answered at once, as a failure with IsDuplicate set. Requests that change the player's data belong in a controller,
// so that the reply is applied even if the window has closed.
//
// As in NetManager, only the callback form raises NetEventDef::OnCheckMsgCode for the general handling of codes.
#pragma once

#include "base/OwnerScope.h"
#include "base/Task.h"
#include "client/Names.h"
#include "network/NetManager.h"

#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace client {

// Which calls count as duplicates of a request that is still in flight.
enum class RequestGuard {
    SameRequest, // the same message id with the same contents
    SameMessage, // the same message id
    None,
};

struct RequestOptions {
    // Logged as an error when the request fails; {0} is the reply's code. Duplicates are not logged.
    std::string_view failureLog = {};
    RequestGuard guard = RequestGuard::SameRequest;
    bool useMask = true;
    // Unset: the default of the message. 0: retry until it is answered.
    std::optional<int32_t> timeoutSeconds = {};
};

// True on success; `reply->Field` reads the message and `reply.Code` is the server's code.
template <protocol::MessageID Id>
struct Response : network::NetManager::ReplyOf<Id> {
    Response(const network::Message& message, bool isDuplicate)
        : network::NetManager::ReplyOf<Id>(message), IsDuplicate(isDuplicate) {}

    bool IsDuplicate; // nothing was sent, so show no error
};

class Requests {
public:
    template <protocol::MessageID Id>
    using RequestOf = network::NetManager::RequestOf<Id>;

    template <protocol::MessageID Id, std::invocable<const Response<Id>&> Callback>
    void Ask(const RequestOf<Id>& request, Callback callback, RequestOptions options = {}) {
        Send<Id>(request, std::move(callback), options, Form::Callback);
    }

    template <protocol::MessageID Id>
    Task<Response<Id>> Ask(const RequestOf<Id>& request = {}, RequestOptions options = {}) {
        const TaskSource<Response<Id>> source;
        const auto complete = [source](const Response<Id>& reply) { source.Complete(reply); };
        Send<Id>(request, complete, options, Form::Awaited);
        return source.GetTask();
    }

    // Runs a coroutine that ends with the owner. An exception is logged.
    void Run(Task<void> task) { scope_.Run(std::move(task)); }
    bool IsInFlight(protocol::MessageID id) const;
    // Cancels the coroutines and ignores the replies that are still to come. The object can be used again.
    void Cancel();

private:
    enum class Form { Callback, Awaited };
    using Handler = std::function<void(const network::Message& reply, bool isDuplicate)>;
    struct Flight {
        protocol::MessageID id;
        std::string body;
        bool operator==(const Flight&) const = default;
    };

    template <protocol::MessageID Id, class Callback>
    void Send(const RequestOf<Id>& request, Callback callback, const RequestOptions& options, Form form) {
        protocol::AnyMessage message;
        if constexpr (!std::same_as<RequestOf<Id>, protocol::NoMessage>) message = request;
        Send(Id, message, options, form,
             [callback = std::move(callback)](const network::Message& reply, bool isDuplicate) mutable {
                 callback(Response<Id>(reply, isDuplicate));
             });
    }
    void Send(protocol::MessageID id, const protocol::AnyMessage& request, const RequestOptions& options, Form form,
              Handler handler);
    bool IsDuplicate(const Flight& flight, RequestGuard guard) const;

    std::vector<Flight> flights_;
    OwnerScope scope_;
};

} // namespace client
