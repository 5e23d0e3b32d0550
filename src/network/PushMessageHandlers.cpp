/*
 * Looks up the handlers of a push by its message id, in a map kept in the client context, and runs
 * them.
 */
#include "network/PushMessageHandlers.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Text.h"

#include <map>

namespace network {

std::unique_ptr<PushMessageHandlers::List>& PushMessageHandlers::ListOfId(protocol::MessageID id) {
    // An unknown id gets an empty pointer inserted, hence the null test in Invoke; FindHandlers
    // creates the list.
    return base::Context::Client().Get<std::map<protocol::MessageID, std::unique_ptr<List>>>()[id];
}

void PushMessageHandlers::Invoke(const Message& push) {
    const auto& list = ListOfId(push.Id);
    if (!list) return;
    try {
        list->Call(push);
    } catch (...) {
        base::EngineLog::Error(base::Format("Push invoke {0} exception: {1}\n, Stack: {2}", push.Id,
                                            base::EngineLog::DescribeCurrentException(), ""));
    }
}

} // namespace network
