// Stands in for the phone and the publisher on a desktop. It shows a splash while the client prepares, asks for consent
// once, logs the device's user in, sells through a test dialog and plays a sample clip as its advert.
#pragma once

#include "base/Subscription.h"
#include "client/sdk/PlatformHost.h"
#include "client/sdk/desktop/DesktopStore.h"

namespace client {

class DesktopHost final : public PlatformHost {
public:
    DesktopHost();
    Value Call(std::string_view method, const std::vector<Value>& args) override;

    // Delivers a reply in the next frame, as a platform would.
    static void Answer(std::string reply, std::string text = {});

private:
    Subscription splash_;
    DesktopStore store_;
};

} // namespace client
