// Where the client asks first, what a long stay in the background does, and which requests are on their way.
#pragma once

#include "protocol/MessageID.h"

#include <string>

namespace client {

class NetworkHelper {
public:
    // The build's entry server, unless the program was started with another.
    static std::string GetServerAddress();
    static void UseServer(std::string address) { given_ = std::move(address); }

    // The program goes to the background, or comes back. After the session's validity (half an hour, unless the server
    // told otherwise) the client starts anew.
    static void PauseGameSession(bool pause);

    // For features that don't send a request again while one is under way.
    static bool TryGetMessageSignal(protocol::MessageID id);
    static void SetMessageSignal(protocol::MessageID id, bool signal);

private:
    static inline std::string given_;
};

} // namespace client
