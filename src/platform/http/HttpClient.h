// HTTP requests. They are carried out on a thread of their own; whoever asked goes on on the main thread.
//
//   const HttpRequest request{.uri = address, .timeoutSeconds = 10};
//   const HttpResponse response = co_await HttpClient::Send(request);
//   if (response.status == 200) Show(response.body);
//
// Only http and https addresses are followed, and certificates are checked. Dropping the task ends the request.
#pragma once

#include "base/Task.h"

#include <cstddef>
#include <string>
#include <vector>

namespace platform {

struct HttpRequest {
    std::string uri;
    std::string method = "GET";
    std::string body = {};
    std::vector<std::string> headers = {}; // "name: value"
    double timeoutSeconds = 30;
    size_t largestResponse = 64 << 20; // bytes; a longer one is an error
};

struct HttpResponse {
    int status = 0; // 0: none came; the error tells why
    std::string body;
    std::string error;
    bool isTimeout = false;
};

class HttpClient {
public:
    static base::Task<HttpResponse> Send(HttpRequest request);
    // Whether any request is still awaited.
    static bool IsBusy();
};

} // namespace platform
