// The servers' addresses: the entry server's comes from the build, each further one from the previous server. Accepted
// forms include "10.0.0.1", "game.example:8080/entry" and "https://game.example".
#pragma once

#include "network/Socket.h"
#include "protocol/Types.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace network {

struct Uri {
    std::string scheme;
    std::string host;
    int port = 0;
    std::string path;
};

class ServerEntry {
public:
    enum Service { Entry = 50060, DevAssistant = 59666 };
    static constexpr std::string_view HttpScheme = "http";
    static constexpr std::string_view HttpsScheme = "https";

    // Returns false if the address has no host.
    static bool Initialize(std::string_view entryUri);
    static void SetLogin(const protocol::Server& server, protocol::EnvType envType);
    static void SetGateway(const protocol::Server& server, int32_t sessionValidSeconds);
    static void SetPayNotify(const protocol::Server& server);
    static void SetBattleServer(const std::string& ip, int32_t port);

    static const std::string& EntryUrl();
    static const std::string& LoginUrl();
    static const std::string& PaymentNotifyUrl();
    static const ServerAddress& Gateway(); // the host is empty until it is known
    static const ServerAddress& BattleServer();
    static protocol::EnvType EnvType();
    // Seconds in the background after which the client must log in again.
    static int32_t GameSessionValidTime();
    static std::string DevAssistantBaseUrl();
    static std::string DevGetRoleJsonUrl(int64_t playerId);

    // Throws FormatException if the port isn't a number.
    static Uri ParseUri(std::string_view raw);
    static std::string BuildEntryUrl(Uri uri);
    static ServerAddress ParseAddress(const std::string& host, int32_t port);
    // Whether the text is four numbers up to 255, of at most three digits each.
    static bool IsIpv4(std::string_view text);
    // Prints the parsed result of each supported address form.
    static void TestParser();
};

} // namespace network
