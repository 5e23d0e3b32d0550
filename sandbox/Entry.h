// HTTP requests before a session exists: entry, login, announcements; also uploads and downloads.
#pragma once

#include "base/Files.h"
#include "protocol/Entry.h"
#include "sandbox/Gateway.h"
#include "sandbox/Loop.h"
#include "sandbox/Players.h"

namespace sandbox {

class Entry {
public:
    Entry(Players& players, Gateway& gateway, base::Folder files)
        : players_(players), gateway_(gateway), files_(files) {}

    void SetPorts(int http, int gateway) { httpPort_ = http, gatewayPort_ = gateway; }
    HttpAnswer OnCall(const HttpCall& call);
    // Where the store reports a paid order; the body is the order id.
    std::string PaymentUrl() const { return FileUrl("payment-notify"); }
    // The URL for uploading and downloading a file.
    std::string FileUrl(const std::string& name) const {
        return "http://127.0.0.1:" + std::to_string(httpPort_) + "/" + name;
    }

    // The entry server's reply; a command can change it: {"maintain": {...}}.
    EntryRsp EntryReply;
    // Keyed by user.
    std::map<std::string, BanInfo> Banned;

private:
    EntryRsp OnEntry(const EntryReq& request) const;
    LoginS2C OnLogin(const LoginC2S& request);
    Code LoginUser(const LoginUserParam& param, LoginUserResult& result);
    Code LoginPlayer(const LoginPlayerParam& param, LoginPlayerResult& result);
    LoginRsp Appeal(const AppealBanParam& param);

    Players& players_;
    Gateway& gateway_;
    base::Folder files_;
    int httpPort_ = 0;
    int gatewayPort_ = 0;
    std::map<std::string, int32_t> latestServers_; // by user, since the server started
    std::map<std::string, std::string> languages_; // by user, from the latest login
};

} // namespace sandbox
