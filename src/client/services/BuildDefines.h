// Describes builds of the client: the symbols that each mode, channel and tool defines, and the application's identity
// on its platform. Build tools read these records from JSON.
//
//   const auto defines = BuildInfoUtility::MacroDefine::Read(Json::Parse(text));
//   defines.ToString("release", "tap", "none", false)             "CHANNEL_TAP;COMMON;RELEASE"
//
// A record with missing fields throws FormatException.
#pragma once

#include "base/Json.h"
#include "client/services/BuildInfoUtility.h"

namespace client {

struct BuildInfoUtility::BuildMode {
    std::string Debug;
    std::string Release;
    std::string Recorder;

    static BuildMode Read(const base::Json& json);
    std::string ToString(const std::string& mode) const;
};

struct BuildInfoUtility::Channel {
    std::string Default;
    std::string NV;
    std::string TouTiao;
    std::string TapTap;
    std::string HaoYou;
    std::string NVTW;
    std::string West;
    std::string GameCenter;
    std::string Assembly;

    static Channel Read(const base::Json& json);
    std::string ToString(const std::string& channel) const;
};

struct BuildInfoUtility::Tool {
    std::string None;
    std::string Profile;

    static Tool Read(const base::Json& json);
    std::string ToString(const std::string& tool) const;
};

struct BuildInfoUtility::MacroDefine {
    std::string Common;
    std::string Editor;
    BuildInfoUtility::BuildMode BuildMode;
    BuildInfoUtility::Channel Channel;
    BuildInfoUtility::Tool Tool;

    static MacroDefine Read(const base::Json& json);
    // All symbols of a build in alphabetical order, each once.
    std::string ToString(const std::string& mode, const std::string& channel, const std::string& tool,
                         bool isEditor) const;
};

struct BuildInfoUtility::AppDefine {
    std::string ID;
    std::string Name;
    std::string Version;
    int32_t BuildNo = 0;
    BuildInfoUtility::ConfigInfo ConfigInfo;
    std::string TeamID;
    std::string ProvisioningProfileType;
    std::string ProvisioningProfileID;

    static AppDefine Read(const base::Json& json);
};

} // namespace client
