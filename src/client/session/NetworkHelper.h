// The entry server's address, the handling of long stays in the background, and the set of pending requests.
#pragma once

#include "protocol/MessageID.h"

#include <string>

namespace client {

class NetworkHelper {
public:
    // The build's entry server, unless the command line names another.
    static std::string GetServerAddress();
    static void UseServer(std::string address) { given_ = std::move(address); }

    // Called when the program goes to the background or returns. After the session's validity (half an hour unless the
    // server sets another) the client restarts.
    static void PauseGameSession(bool pause);

    // For features that must not repeat a request while it is pending.
    static bool TryGetMessageSignal(protocol::MessageID id);
    static void SetMessageSignal(protocol::MessageID id, bool signal);

private:
    static inline std::string given_;
};

} // namespace client
