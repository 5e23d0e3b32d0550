// The desktop host, with a record of its calls. Tests silence functions and send the replies themselves:
//
//   ScriptedHost& host = ScriptedHost::Install();
//   host.silent.insert("IabRepository.iabPurchase");
//   ...
//   PlatformUtil::Instance().Receive("OnIABPurchaseFailedCallback", "{}");
#pragma once

#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/desktop/DesktopHost.h"

#include <map>
#include <set>

namespace client {

class ScriptedHost final : public PlatformHost {
public:
    static ScriptedHost& Install() {
        auto host = std::make_unique<ScriptedHost>();
        ScriptedHost& installed = *host;
        host->desktop_.Call("hideSplash", {});
        PlatformUtil::Instance().SetHost(std::move(host));
        return installed;
    }

    Value Call(std::string_view method, const std::vector<Value>& args) override {
        if (method == "GetChannelName") return channel;
        lastArgs[std::string(method)] = args;
        return silent.contains(method) ? Value() : desktop_.Call(method, args);
    }
    // The last argument of the latest call, parsed. Null if the function wasn't called.
    Json LastJson(const std::string& method) {
        std::string text;
        if (!lastArgs[method].empty()) lastArgs[method].back().TryGet(text);
        return SdkJson::ParseOrNull(text);
    }

    std::string channel = "norvel";
    std::set<std::string, std::less<>> silent;
    std::map<std::string, std::vector<Value>> lastArgs;

private:
    DesktopHost desktop_;
};

} // namespace client
