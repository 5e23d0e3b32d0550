// HTTP requests. They run on a separate thread; the caller resumes on the main thread.
//
//   const HttpRequest request{.uri = address, .timeoutSeconds = 10};
//   const HttpResponse response = co_await HttpClient::Send(request);
//   if (response.status == 200) Show(response.body);
//
// Only http and https addresses are followed, and certificates are verified. Dropping the task cancels the request.
#pragma once

#include "base/Task.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// For logs and reports: an address without its user info, query and fragment, which may hold tokens and signatures.
std::string WithoutCredentials(std::string_view address);

struct HttpRequest {
    std::string uri;
    std::string method = "GET";
    std::string body = {};
    std::vector<std::string> headers = {}; // "name: value"
    double timeoutSeconds = 30;
    size_t largestResponse = 64 << 20; // in bytes; a longer response is an error
};

struct HttpResponse {
    int status = 0; // 0: no response; see `error`
    std::string body;
    std::string error;
    bool isTimeout = false;
};

class HttpClient {
public:
    static base::Task<HttpResponse> Send(HttpRequest request);
    // Whether any request is pending.
    static bool IsBusy();
};

} // namespace platform
