/*
 * Starts two local file servers, one holding a file and one named as the proxy, and tells from the
 * proxy's request count which hosts were reached directly.
 */
#include "platform/http/HttpClient.h"

#include "platform/Application.h"
#include "platform/assets/FileServer.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace platform;

namespace {

// The environment's proxy runs on another machine, where "localhost" is a different one.
TEST(HttpClient, OnlyOtherMachinesAreReachedThroughTheProxy) {
    FileServer server, proxy;
    server.Put("file", "here");
    setenv("http_proxy", proxy.Address().c_str(), 1);
    {
        Application application;
        const auto get = [&](const std::string& address) {
            // The application has to be stepped while the call is open, as nothing else runs its
            // loop here.
            auto call = HttpClient::Send({.uri = address});
            while (!call.IsDone()) application.Step();
            return call.Result();
        };
        const std::string port = server.Address().substr(server.Address().rfind(':'));
        for (const char* host : {"127.0.0.1", "localhost", "me@localhost"})
            EXPECT_EQ(get("http://" + (host + port) + "/file").body, "here") << host;
        get("http://[::1]" + port + "/file"); // nothing listens there
        EXPECT_EQ(proxy.Requests(), 0);
        // The proxy holds no file, so the 404 is its own answer and shows that the request never
        // got to the server.
        for (const char* host : {"127.example", "localhost.example", "10.0.0.1"})
            EXPECT_EQ(get("http://" + (host + port) + "/file").status, 404) << host;
        EXPECT_EQ(proxy.Requests(), 3);
    }
    unsetenv("http_proxy");
}

} // namespace
