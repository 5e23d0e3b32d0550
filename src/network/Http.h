// The options and results of HTTP calls; the calls are in NetManager.h.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace network {

struct HttpRsp {
    static constexpr int NotSent = 306; // no server replied; see ErrorMsg
    static constexpr int TimedOut = 408;

    int ErrorCode = 0; // HTTP status; 200 on success
    std::string ErrorMsg;
    std::string RspContent;

    explicit operator bool() const { return ErrorCode == 200; }
};

struct HttpOptions {
    bool showMask = false;
    double timeoutSeconds = 30;
    std::vector<std::string> headers = {}; // "name: value"
};

using HttpForm = std::vector<std::pair<std::string, std::string>>;

} // namespace network
