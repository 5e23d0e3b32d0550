// Loaders that show pictures from the web, which a small local server delivers.
#include "client/ui/common/ExternalTextureLoader.h"
#include "client/utility/TextureManager.h"
#include "framework/EngineLogCapture.h"
#include "platform/Application.h"
#include "platform/ui/Root.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>
#include <atomic>
#include <chrono>
#include <thread>

namespace client {
namespace {

// Serves one small PNG over HTTP on the local machine, so that loaders can be tested with real
// downloads. A thread of its own answers one client after another and counts the requests, while
// the test steps the application until pictures or log lines arrive. The count shows whether
// loaders share a download, and the texture manager's reference count shows who still holds the
// result.
class PictureServer {
public:
    PictureServer() : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // The port is left at 0, so the system picks a free one, which getsockname reads back for
        // the url. The thread starts last, when the socket already listens.
        socklen_t size = sizeof address;
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        listen(socket_, 8);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        thread_ = std::thread([this] { Serve(); });
    }
    ~PictureServer() {
        // Wakes the thread from accept, which then fails and ends the loop. The socket is closed
        // only after the join, so the thread never uses a closed descriptor.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }
    std::string url;
    // Written by the server's thread and read by the test's.
    std::atomic<int> requests = 0;

private:
    void Serve() {
        const std::string picture = Make<Picture>(4, 2)->EncodePng();
        for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) {
            char request[4096];
            const ssize_t size = recv(client, request, sizeof request, 0);
            // A failed recv returns -1, which becomes an empty request and so a 404. "GET /a"
            // matches a.png but not missing.png.
            const bool isThere =
                std::string_view(request, static_cast<size_t>(std::max<ssize_t>(size, 0))).starts_with("GET /a");
            // Counted before the answer goes out, so whoever has the answer also sees the new
            // count.
            requests++;
            const std::string answer = (isThere ? "HTTP/1.1 200 OK" : "HTTP/1.1 404 Not Found") +
                                       std::string("\r\nConnection: close\r\nContent-Length: ") +
                                       std::to_string(picture.size()) + "\r\n\r\n" + picture;
            // Without MSG_NOSIGNAL a client that has hung up could end the whole process with
            // SIGPIPE.
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }
    int socket_;
    std::thread thread_;
};

TEST(WebPictures, AreDownloadedOnceAndGoWhereTheyAreStillWanted) {
    PictureServer server;
    Application application;
    const framework::EngineLogCapture log;
    // Downloads need real time, so it sleeps between frames, for at least 5 s in all before it
    // gives up.
    const auto until = [&](const auto& isDone) {
        for (int i = 0; i < 500 && !isDone(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            application.Step(0.01);
        }
        return isDone();
    };
    const std::string address = server.url + "a.png";
    const auto first = Make<ExternalTextureLoader>();
    const auto second = Make<ExternalTextureLoader>();
    const auto elsewhere = Make<ExternalTextureLoader>();
    for (const auto& loader : {first, second, elsewhere}) loader->SetUrl(address);
    // Withdrawn while the download is still under way: the picture must not turn up here, nor
    // count as a reference.
    elsewhere->SetUrl("");
    EXPECT_TRUE(until([&] { return first->Picture() && second->Picture(); }));
    EXPECT_EQ(first->Picture().area.Size(), (Vector2{4, 2}));
    EXPECT_FALSE(elsewhere->Picture());
    EXPECT_EQ(server.requests, 1);
    EXPECT_EQ(TextureManager::Instance().RefCount(address), 2);
    // Clearing the address and disposing the loader both have to give the texture back.
    first->SetUrl("");
    second->Dispose();
    EXPECT_EQ(TextureManager::Instance().RefCount(address), 0);

    for (int asked = 2; asked <= 3; asked++) { // the next request retries a failed download
        first->SetUrl(server.url + "missing.png");
        EXPECT_TRUE(until([&] { return log.lines.size() == static_cast<size_t>(asked - 1); }));
        EXPECT_EQ(server.requests, asked);
    }
    EXPECT_FALSE(first->Picture());
    TextureManager::Release();
}

} // namespace
} // namespace client
