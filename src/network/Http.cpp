/*
 * Turns each HTTP call into a platform request and its outcome into an HttpRsp. The public methods
 * differ in method, body, headers and time-out, and all end in Request, which shows the mask,
 * awaits the client and maps the response. They aren't coroutines themselves: they pass on a
 * request that owns its data, so the caller's references needn't outlive the call.
 */
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "network/NetManager.h"
#include "platform/http/HttpClient.h"

#include <cctype>

namespace network {

using base::EngineLog;
using base::Logger;
using base::Task;
using platform::HttpRequest;
using platform::HttpResponse;
using platform::WithoutCredentials;

namespace {

// Shows a waiting mask for the duration of a call.
class Mask {
public:
    // An empty key means that no mask was shown, so the destructor reports nothing either.
    Mask(bool isShown, const std::string& key) : key_(isShown ? key : std::string()) {
        if (!key_.empty()) NetManager::OnWaiting(key_);
    }
    ~Mask() {
        if (!key_.empty()) NetManager::OnWaitingDone(key_);
    }
    Mask(const Mask&) = delete;
    Mask& operator=(const Mask&) = delete;

private:
    std::string key_;
};

Task<HttpRsp> Request(HttpRequest request, bool showMask) {
    const std::string name = (request.method == "POST"  ? "Post Uri: "
                              : request.method == "PUT" ? "Put Uri: "
                                                        : "Get Uri: ") +
                             WithoutCredentials(request.uri);
    // Built before the request is moved away. As a local of the coroutine it lasts through the
    // wait and ends on every co_return.
    const Mask mask(showMask, request.uri);
    HttpResponse response = co_await platform::HttpClient::Send(std::move(request));
    // Any HTTP status counts as a reply, so a 404 keeps its body and gives an HttpRsp that tests
    // false. Status 0 means no reply, and isTimeout then chooses between the two local codes.
    if (response.status != 0) co_return HttpRsp{response.status, "", std::move(response.body)};
    if (response.isTimeout) {
        EngineLog::Error("Canceled: " + name);
        co_return HttpRsp{HttpRsp::TimedOut, "", ""};
    }
    const std::string error = name + ", HttpRequestException: " + response.error;
    EngineLog::Error(error);
    co_return HttpRsp{HttpRsp::NotSent, error, ""};
}

std::string Encoded(std::string_view text) {
    std::string out;
    for (const char c : text) {
        // The cast matters for bytes above 127, since std::isalnum is undefined for negative
        // values other than EOF. A space becomes %20.
        if (std::isalnum(static_cast<unsigned char>(c)) || std::string_view("-_.~").find(c) != std::string_view::npos)
            out += c;
        else
            out += base::Format("%{0:X2}", static_cast<uint8_t>(c));
    }
    return out;
}

} // namespace

Task<HttpRsp> NetManager::PostMessage(const std::string& uri, const protocol::AnyMessage& message,
                                      HttpOptions options) {
    GAME_LOG(base::Tag::Network, "{0}: {1}", WithoutCredentials(uri), message);
    options.headers.push_back("login-ver: 2");
    return Request({.uri = uri,
                    .method = "POST",
                    .body = protocol::Encode(*message.Type(), message.Data()),
                    .headers = std::move(options.headers),
                    .timeoutSeconds = options.timeoutSeconds},
                   options.showMask);
}

Task<HttpRsp> NetManager::PostJsonMessage(const std::string& uri, const HttpForm& form, HttpOptions options) {
    std::string body;
    // The body is a form, not JSON: a with the value 1 and b with the value "x y" give
    // a=1&b=x%20y. Encoding keeps an & inside a value from splitting the pair.
    for (const auto& [name, value] : form) body += (body.empty() ? "" : "&") + Encoded(name) + "=" + Encoded(value);
    options.headers.push_back("Content-Type: application/x-www-form-urlencoded");
    return Request({.uri = uri,
                    .method = "POST",
                    .body = std::move(body),
                    .headers = std::move(options.headers),
                    .timeoutSeconds = options.timeoutSeconds},
                   options.showMask);
}

Task<HttpRsp> NetManager::PutFile(const std::string& uri, std::string content, bool showMask) {
    return Request({.uri = uri, .method = "PUT", .body = std::move(content), .timeoutSeconds = 300}, showMask);
}

Task<HttpRsp> NetManager::GetMessage(const std::string& uri, bool showMask) {
    return Request({.uri = uri, .timeoutSeconds = 5}, showMask);
}

Task<HttpRsp> NetManager::Get(const std::string& uri) {
    return Request({.uri = uri, .timeoutSeconds = 30}, false);
}

} // namespace network
