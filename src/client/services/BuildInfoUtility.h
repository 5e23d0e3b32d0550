// The running build's version, channel and source revision, for players, servers and problem reports.
//
// The build writes BuildInfo/gitinfo.json and BuildInfo/config_info.json among the packaged files. Missing values read
// as empty.
#pragma once

#include "config/enums/AppChannel.h"
#include "protocol/Types.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace base {
class Json;
}

namespace client {

// A 128-bit number, written as 32 hexadecimal digits.
struct UInt128 {
    uint64_t high = 0;
    uint64_t low = 0;
    std::string ToString() const;
    bool operator==(const UInt128&) const = default;
};

class BuildInfoUtility {
public:
    static constexpr std::string_view ConfigCodePath = "Assets/Res/Configs/Code";

    struct GitInfo {
        std::string RefName;
        std::string CommitID;
        std::string BuildNo;
        std::string BuildTime;
    };
    struct ConfigInfo {
        std::string Mode;
        bool IsDev = false;
        std::string Version;
        std::string AddTool;
        std::string SDKPrefix;
        std::string DefaultServer;

        static std::string GetBuildChannel();
        std::string GetChannelName() const;
    };
    struct BuildInfo {
        BuildInfoUtility::GitInfo GitInfo;
        BuildInfoUtility::ConfigInfo ConfigInfo;

        const std::string& Version() const { return ConfigInfo.Version; }
        static int64_t ResVersion();
        std::string FullVersion() const;
        std::string Detail() const;
    };

    // The symbols of a build (BuildDefines.h).
    struct MacroDefine;
    struct BuildMode;
    struct Channel;
    struct Tool;
    struct AppDefine;

    static BuildInfo GetBuildInfo();
    static protocol::AppInfo GetAppInfoForServer();
    static protocol::Device GetDeviceInfoForServer();
    static std::string GetBugReportInfo();

    // The hash of the configuration files.
    static UInt128 GetConfigCityHash();
    // The hash together with the battle core's version. A recorded run must match it.
    static std::string GetExtendedHash();
    static std::string ToChannelName(config::AppChannel channel);

private:
    static ConfigInfo ReadConfigInfo(const base::Json& json);
};

} // namespace client
