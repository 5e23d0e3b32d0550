// The platform and the publisher's SDK behind the client's front (PlatformUtil.h): functions called by name, whose
// answers come later, by name too.
//
// On this machine DesktopHost stands in for both. Tests install one of their own:
//   PlatformUtil::Instance().SetHost(std::make_unique<TestHost>());
#pragma once

#include "base/Subscription.h"
#include "base/Value.h"
#include "client/Names.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class PlatformHost {
public:
    virtual ~PlatformHost() = default;
    // What there is no answer to at once is none.
    virtual Value Call(std::string_view method, const std::vector<Value>& args) = 0;
};

// Shows a splash while the client prepares, asks for consent once, and grants all else.
class DesktopHost final : public PlatformHost {
public:
    DesktopHost();
    Value Call(std::string_view method, const std::vector<Value>& args) override;

private:
    static void Answer(std::string reply, std::string text = {});
    static void CheckPrivacy();
    static std::string LoginReply();

    Subscription splash_;
};

} // namespace client
