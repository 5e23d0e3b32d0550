// The platform and the publisher's SDK, as PlatformBridge reaches them. Functions are called by name; replies arrive
// later, by name, through PlatformUtil::Receive. Billing functions begin with "IabRepository.", advert functions with
// "AdsManager.".
//
// DesktopHost is the default. Tests install their own: PlatformUtil::Instance().SetHost(std::make_unique<TestHost>());
#pragma once

#include "base/Value.h"
#include "client/Names.h"

#include <string>
#include <string_view>
#include <vector>

namespace client {

class PlatformHost {
public:
    virtual ~PlatformHost() = default;
    // Returns an empty value if the function has no immediate result.
    virtual Value Call(std::string_view method, const std::vector<Value>& args) = 0;
};

} // namespace client
