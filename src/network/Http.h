// Calls over HTTP: what the client asks before its session exists, uploads and announcements.
//
//   const HttpRsp rsp = co_await Http::PostMessage(ServerEntry::LoginUrl(), login, {.timeoutSeconds = 10});
//   if (!rsp) co_return ShowFailure(rsp.ErrorCode);
//   const auto reply = protocol::Decode<protocol::LoginS2C>(rsp.RspContent);
#pragma once

#include "base/Task.h"
#include "protocol/AnyMessage.h"

#include <string>
#include <utility>
#include <vector>

namespace network {

struct HttpRsp {
    static constexpr int NotSent = 306; // no server answered; ErrorMsg tells why
    static constexpr int TimedOut = 408;

    int ErrorCode = 0; // the status: 200 when all is well
    std::string ErrorMsg;
    std::string RspContent;

    explicit operator bool() const { return ErrorCode == 200; }
};

struct HttpOptions {
    bool showMask = false;
    double timeoutSeconds = 30;
    std::vector<std::string> headers = {}; // "name: value"
};

class Http {
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    static base::Task<HttpRsp> PostMessage(const std::string& uri, const protocol::AnyMessage& message,
                                           HttpOptions options = {});
    static base::Task<HttpRsp> PostJsonMessage(const std::string& uri, const Fields& form, HttpOptions options = {});
    static base::Task<HttpRsp> PutFile(const std::string& uri, std::string content, bool showMask = false);
    static base::Task<HttpRsp> GetMessage(const std::string& uri, bool showMask = false);
};

} // namespace network
