/*
 * Reads build descriptions from JSON and picks from them the symbols for one build.
 * MacroDefine::Read fills the nested records, and MacroDefine::ToString asks each of them for its
 * share by name, then merges the answers into one list. An unknown mode, channel or tool throws
 * instead of giving a build with too few symbols.
 */
#include "client/services/BuildDefines.h"

#include "base/EngineLog.h"
#include "base/Split.h"
#include "client/Names.h"
#include "client/services/ChannelConst.h"

#include <set>

namespace client {

namespace {

using Channel = BuildInfoUtility::Channel;

// Serves both directions: Read fills the member beside each key, and ToString finds the member by
// the same key. A new channel needs a row here, or its symbols are never read and its name is
// refused.
constexpr std::pair<std::string_view, std::string Channel::*> Channels[] = {
    {ChannelConst::ChannelDefault, &Channel::Default},   {ChannelConst::ChannelNV, &Channel::NV},
    {ChannelConst::ChannelTouTiao, &Channel::TouTiao},   {ChannelConst::ChannelTapTap, &Channel::TapTap},
    {ChannelConst::ChannelHaoYou, &Channel::HaoYou},     {ChannelConst::ChannelNVTW, &Channel::NVTW},
    {ChannelConst::ChannelWest, &Channel::West},         {ChannelConst::ChannelGameCenter, &Channel::GameCenter},
    {ChannelConst::ChannelAssembly, &Channel::Assembly},
};

// An empty string passes, while an absent value or one of another type throws. The result refers
// into the JSON, so callers copy it while that still exists.
const std::string& Needed(const Json& json, std::string_view key) {
    if (!json[key].IsString()) throw FormatException(std::string(key) + " is missing");
    return json[key].AsString();
}

} // namespace

BuildInfoUtility::BuildMode BuildInfoUtility::BuildMode::Read(const Json& json) {
    return {json["debug"].AsString(), json["release"].AsString(), json["recorder"].AsString()};
}

std::string BuildInfoUtility::BuildMode::ToString(const std::string& mode) const {
    if (mode == "debug") return Debug;
    if (mode == "release" || mode == "distribution") return Release;
    if (mode == "recorder") return Recorder;
    EngineLog::Error("未定义BuildMode: " + mode);
    throw ArgumentOutOfRangeException("mode");
}

Channel BuildInfoUtility::Channel::Read(const Json& json) {
    Channel read;
    for (const auto& [key, member] : Channels) read.*member = Needed(json, key);
    return read;
}

std::string BuildInfoUtility::Channel::ToString(const std::string& channel) const {
    for (const auto& [key, member] : Channels)
        if (key == channel) return this->*member;
    throw ArgumentOutOfRangeException("未定义channel: " + channel);
}

BuildInfoUtility::Tool BuildInfoUtility::Tool::Read(const Json& json) {
    return {json["none"].AsString(), json["profile"].AsString()};
}

std::string BuildInfoUtility::Tool::ToString(const std::string& tool) const {
    if (tool == "none") return None;
    if (tool == "profile") return Profile;
    throw ArgumentOutOfRangeException("未定义profile: " + tool);
}

BuildInfoUtility::MacroDefine BuildInfoUtility::MacroDefine::Read(const Json& json) {
    return {json["common"].AsString(), json["editor"].AsString(), BuildMode::Read(json["build_mode"]),
            json["channel"].IsNull() ? BuildInfoUtility::Channel() : BuildInfoUtility::Channel::Read(json["channel"]),
            Tool::Read(json["tool"])};
}

std::string BuildInfoUtility::MacroDefine::ToString(const std::string& mode, const std::string& channel,
                                                    const std::string& tool, bool isEditor) const {
    const std::string text = Common + ";" + (isEditor ? Editor : "") + ";" + BuildMode.ToString(mode) + ";" +
                             Channel.ToString(channel) + ";" + Tool.ToString(tool);
    const std::vector<std::string_view> symbols = Split(text, ";");
    std::string joined;
    // The set sorts the symbols and drops repeats: "COMMON;NET", "RELEASE" and "NET" become
    // "COMMON;NET;RELEASE". An empty piece, as from a build outside the editor, would sort first
    // and leave joined empty, so it adds no separator. The views point into text, which must
    // outlive the loop.
    for (const std::string_view symbol : std::set(symbols.begin(), symbols.end()))
        joined.append(joined.empty() ? "" : ";").append(symbol);
    return joined;
}

BuildInfoUtility::AppDefine BuildInfoUtility::AppDefine::Read(const Json& json) {
    // Checked here because ReadConfigInfo itself accepts missing values and would return an empty
    // record.
    if (!json["config_info"].IsObject()) throw FormatException("config_info is missing");
    return {Needed(json, "id"),
            Needed(json, "name"),
            Needed(json, "version"),
            static_cast<int32_t>(json["build_no"].AsInt()),
            ReadConfigInfo(json["config_info"]),
            Needed(json, "team_id"),
            Needed(json, "provisioning_profile_type"),
            Needed(json, "provisioning_profile_id")};
}

} // namespace client
