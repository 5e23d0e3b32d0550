// Tells the player in a tip that the server has refused what the player asked for. A feature needn't do anything for
// it; if it shows a dialog or tip of its own, this one is left out.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "protocol/Code.h"

namespace network {
class Message;
}

namespace client {

class RefusalTips {
public:
    RefusalTips();

    // The table's text for the code, or a general one.
    static void Show(protocol::Code code);
    // Called with the reply to a request that no tap asked for, although others of its kind come from taps: no tip
    // follows.
    static void LeaveOut();

private:
    void OnRefused(const network::Message& reply);

    OwnerScope scope_;
};

} // namespace client
