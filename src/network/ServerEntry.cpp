/*
 * Splits server addresses into scheme, host, port and path, and keeps the known servers in one
 * State in the client context. The order of calls matters: SetLogin falls back to the entry host
 * from Initialize, and the gateway, payment and battle server setters fall back to the login host
 * when they are given no host. Some getters return references into the State, so a later setter
 * changes what they refer to.
 */
#include "network/ServerEntry.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "base/Trimmed.h"

#include <charconv>
#include <iostream>

namespace network {

using base::Format;
using base::Logger;

namespace {

constexpr int32_t DefaultSessionValidSeconds = 1800;

struct State {
    std::string entryUrl;
    std::string entryHost;
    std::string loginUrl;
    std::string loginHost;
    protocol::EnvType envType{};
    ServerAddress gateway;
    std::string payNotifyUrl;
    std::string portalBaseUrl;
    ServerAddress battleServer;
    int32_t sessionValidSeconds = DefaultSessionValidSeconds;
};

State& Known() {
    return base::Context::Client().Get<State>();
}

std::string WithPort(std::string_view scheme, std::string_view host, int port) {
    // A port of 0 or less means that none was given, and leaves the choice to the scheme's
    // default.
    return port > 0 ? Format("{0}://{1}:{2}", scheme, host, port) : Format("{0}://{1}", scheme, host);
}

} // namespace

// Cuts the text from the left: first the scheme, then the path from the first slash on, then the
// port after the colon. "game.example:50060/entry" gives an empty scheme, the host "game.example",
// port 50060 and the path "/entry".
Uri ServerEntry::ParseUri(std::string_view raw) {
    Uri uri;
    std::string_view rest = base::Trimmed(raw);
    // A text that begins with the separator isn't split here. Its colon is then taken for the
    // start of a port without digits, which throws below.
    if (const size_t at = rest.find("://"); at != std::string_view::npos && at > 0) {
        uri.scheme = rest.substr(0, at);
        rest.remove_prefix(at + 3);
    }
    // Without a slash, find returns npos; the minimum turns that into the end of the text, so the
    // path is empty.
    const size_t slash = std::min(rest.find('/'), rest.size());
    uri.path = rest.substr(slash);
    rest = rest.substr(0, slash);
    const size_t colon = rest.find(':');
    uri.host = rest.substr(0, colon);
    if (colon == std::string_view::npos) return uri;
    const std::string_view port = rest.substr(colon + 1);
    const auto [end, error] = std::from_chars(port.data(), port.data() + port.size(), uri.port);
    // The number must use up the whole port text, so "80x" and a colon with nothing after it are
    // rejected. An explicit port 0 passes and counts as no port.
    if (error != std::errc() || end != port.data() + port.size() || uri.port < 0 || uri.port > UINT16_MAX)
        throw base::FormatException(Format("{0} has no valid port", raw));
    return uri;
}

// Defaults are filled in only if the scheme is missing: "game.example" gets http, port 50060 and
// the path "/", while "game.example:8080/entry" gets just http. With a scheme, a missing port or
// path stays missing.
std::string ServerEntry::BuildEntryUrl(Uri uri) {
    if (uri.scheme.empty()) {
        uri.scheme = HttpScheme;
        if (uri.path.empty()) uri.path = "/";
        if (uri.port == 0) uri.port = Service::Entry;
    }
    return WithPort(uri.scheme, uri.host, uri.port) + uri.path;
}

ServerAddress ServerEntry::ParseAddress(const std::string& host, int32_t port) {
    // Anything else is logged and becomes an empty address, which converts to false, so callers
    // must test the result.
    if (!host.empty() && port > 0 && port <= UINT16_MAX) return {host, port};
    base::EngineLog::Error(Format("无效地址：host: {0}, port: {1}", host, port));
    return {};
}

bool ServerEntry::IsIpv4(std::string_view text) {
    for (int part = 0; part < 4; part++) {
        const std::string_view digits = text.substr(0, text.find('.'));
        int number = 0;
        for (const char c : digits) {
            if (c < '0' || c > '9') return false;
            number = number * 10 + (c - '0');
            // Checked after each digit, so a long run of digits can't overflow the number.
            if (number > 255) return false;
        }
        if (digits.empty() || digits.size() > 3) return false;
        const bool isLast = digits.size() == text.size();
        // The text must end with exactly the fourth part: "1.2.3" ends at part 2, and "1.2.3.4.5"
        // still has text left at part 3, so both fail.
        if (isLast != (part == 3)) return false;
        if (!isLast) text.remove_prefix(digits.size() + 1);
    }
    return true;
}

void ServerEntry::TestParser() {
    int index = 0;
    for (const char* host : {"10.0.0.1", "game.example"}) {
        for (const char* form : {"{0}", " {0} ", "{0}:50060", "{0}:50060/entry", "http://{0}", "https://{0}",
                                 "http://{0}:50060", "http://{0}/entry", "https://{0}:50060/entry"}) {
            const std::string raw = Format(form, host);
            const Uri uri = ParseUri(raw);
            std::cout << Format("{0} ====> {1} --> {2} | {3} | {4} | {5} | {6}\n", index++, raw, uri.scheme, uri.host,
                                uri.port, uri.path, BuildEntryUrl(uri));
        }
    }
}

bool ServerEntry::Initialize(std::string_view entryUri) {
    GAME_LOG(base::Tag::Network, "Entry Uri: {0}", entryUri);
    const Uri uri = ParseUri(entryUri);
    // ParseUri has already thrown for a bad port by now, so the earlier entry address survives
    // that. An empty host is stored nevertheless, and just the result tells the caller.
    Known().entryHost = uri.host;
    Known().entryUrl = BuildEntryUrl(uri);
    return !uri.host.empty();
}

void ServerEntry::SetLogin(const protocol::Server& server, protocol::EnvType envType) {
    GAME_LOG(base::Tag::Network, "login server: {0}, {1}:{2}, envTyp: {3}", server.Url, server.Host, server.Port,
             envType);
    State& known = Known();
    known.envType = envType;
    // A full URL takes precedence over host and port. Its host is still extracted, because later
    // setters and DevAssistantBaseUrl use it.
    if (!server.Url.empty()) {
        known.loginUrl = server.Url;
        known.loginHost = ParseUri(server.Url).host;
    } else {
        known.loginHost = server.Host.empty() ? known.entryHost : server.Host;
        known.loginUrl = WithPort(HttpScheme, known.loginHost, server.Port) + "/";
    }
}

void ServerEntry::SetGateway(const protocol::Server& server, int32_t sessionValidSeconds) {
    GAME_LOG(base::Tag::Network, "SetGateway: {0}:{1}", server.Host, server.Port);
    State& known = Known();
    // An invalid port replaces an earlier gateway with an empty address.
    known.gateway = ParseAddress(server.Host.empty() ? known.loginHost : server.Host, server.Port);
    // Use a default if the server sends no value; otherwise clients would have to log in again immediately.
    known.sessionValidSeconds = sessionValidSeconds > 0 ? sessionValidSeconds : DefaultSessionValidSeconds;
}

void ServerEntry::SetPayNotify(const protocol::Server& server) {
    GAME_LOG(base::Tag::Network, "pay notify server: {0}, {1}:{2}", server.Url, server.Host, server.Port);
    State& known = Known();
    if (server.Url.empty()) {
        known.portalBaseUrl = WithPort(HttpScheme, server.Host.empty() ? known.loginHost : server.Host, server.Port);
        known.payNotifyUrl = known.portalBaseUrl + "/payment-notify";
    } else {
        const Uri uri = ParseUri(server.Url);
        known.payNotifyUrl = server.Url;
        // The path is dropped, since DevGetRoleJsonUrl appends its own to this base.
        known.portalBaseUrl = WithPort(uri.scheme, uri.host, uri.port);
    }
}

void ServerEntry::SetBattleServer(const std::string& ip, int32_t port) {
    GAME_LOG(base::Tag::Network, "SetBattleServer: {0}:{1}", ip, port);
    Known().battleServer = ParseAddress(ip.empty() ? Known().loginHost : ip, port);
}

const std::string& ServerEntry::EntryUrl() {
    return Known().entryUrl;
}
const std::string& ServerEntry::LoginUrl() {
    return Known().loginUrl;
}
const std::string& ServerEntry::PaymentNotifyUrl() {
    return Known().payNotifyUrl;
}
const ServerAddress& ServerEntry::Gateway() {
    return Known().gateway;
}
const ServerAddress& ServerEntry::BattleServer() {
    return Known().battleServer;
}
protocol::EnvType ServerEntry::EnvType() {
    return Known().envType;
}
int32_t ServerEntry::GameSessionValidTime() {
    return Known().sessionValidSeconds;
}
std::string ServerEntry::DevAssistantBaseUrl() {
    return WithPort(HttpScheme, Known().loginHost, Service::DevAssistant);
}
std::string ServerEntry::DevGetRoleJsonUrl(int64_t playerId) {
    return Format("{0}/role/{1}", Known().portalBaseUrl, playerId);
}

} // namespace network
