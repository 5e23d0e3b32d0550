// Developer overrides on this device: another server, version or channel. Stored in account/testenv.json and edited in
// the debug server view.
#pragma once

#include "base/OrderedMap.h"

#include <cstdint>
#include <optional>
#include <string>

namespace client {

class TestEnv {
public:
    static constexpr const char* KeyServer = "server";
    static constexpr const char* KeyDefaultUser = "default_user";
    static constexpr const char* KeyGameVersion = "game_version";
    static constexpr const char* KeyBuildInResVersion = "buildin_res_version";
    static constexpr const char* KeyChannel = "channel";
    static constexpr const char* KeyCDNServer = "cdn_server";
    static constexpr const char* KeyCDNVersion = "cdn_version";

    struct Settings {
        base::OrderedMap<std::string, std::string> Kv;
        BASE_RECORD(Settings, Kv)

        void Set(const std::string& key, std::optional<std::string> value);
        std::optional<std::string> Get(const std::string& key) const;
    };

    // Read at the first call. A file that isn't JSON is logged and ignored.
    static Settings& GetSettings();
    // Also applies the entry server's address.
    static void Save();
    static void Reset();

    static std::optional<std::string> TryGetTestGameVersion() { return GetSettings().Get(KeyGameVersion); }
    static std::optional<std::string> TryGetTestChannel() { return GetSettings().Get(KeyChannel); }
    // Given as a number, or as a time like 20240131_235900.
    static std::optional<int64_t> TryGetTestResVersion();
};

} // namespace client
