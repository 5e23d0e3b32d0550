// The desktop's store. It asks in a dialog, charges nothing, and reports the order as paid to the address that the game
// server named. Its replies hold the members of every purchase module, so all of them work with it.
#pragma once

#include "base/Json.h"
#include "base/OwnerScope.h"
#include "base/Value.h"
#include "client/Names.h"

namespace client {

class DesktopStore {
public:
    // Ignores what isn't a store's function.
    void Call(std::string_view method, const std::vector<Value>& args);

private:
    void AskToPay(const Json& request);
    static Task<> NotifyPaid(std::string address, std::string orderID);

    OwnerScope scope_;
};

} // namespace client
