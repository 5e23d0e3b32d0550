/*
 * Combines what the build left in two JSON files with what the running client knows, and formats
 * it for players, servers and bug reports. GetBuildInfo reads both files anew with each call,
 * while the resource version, channel and patch version are asked from their owners when needed.
 * The text grows in layers: FullVersion begins Detail, and Detail is part of GetBugReportInfo.
 * Apart from that, GetConfigCityHash loads the hash kept with the configuration, and
 * GetExtendedHash puts the battle core's version before it.
 */
#include "client/services/BuildInfoUtility.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/ParseNumber.h"
#include "base/Split.h"
#include "base/Text.h"
#include "battle/util/GameCoreConst.h"
#include "client/Names.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/ChannelConst.h"
#include "client/services/HotPatchManager.h"
#include "client/session/PlayerController.h"
#include "client/utility/Utility.h"
#include "framework/common/PathUtils.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/assets/AssetPackage.h"
#include "platform/assets/TextAsset.h"
#include "platform/screen/Screen.h"
#include "platform/screen/Window.h"
#include "platform/system/Device.h"

namespace client {

namespace {

// A file that is absent or can't be parsed gives a default Json, from which the callers read empty
// values, so version texts can be built without it.
Json ReadInfo(std::string_view name) {
    try {
        if (const auto text = PathUtils::ReadStreamingAssetsText("BuildInfo/" + std::string(name) + ".json"))
            return Json::Parse(*text);
    } catch (const FormatException&) { // treated like a missing file
    }
    return {};
}

} // namespace

std::string UInt128::ToString() const {
    // Each half is padded to 16 digits, so that different numbers can't give the same text: high 1
    // and low 255 become 000000000000000100000000000000FF.
    return Format("{0:X16}{1:X16}", high, low);
}

BuildInfoUtility::ConfigInfo BuildInfoUtility::ReadConfigInfo(const Json& json) {
    // The values are matched by position and must stay in the order in which ConfigInfo declares
    // its fields. AppDefine::Read uses this too.
    return {json["build_mode"].AsString(), json["is_dev"].AsBool(),       json["version"].AsString(),
            json["add_tool"].AsString(),   json["sdk_prefix"].AsString(), json["default_server"].AsString()};
}

BuildInfoUtility::BuildInfo BuildInfoUtility::GetBuildInfo() {
    const Json git = ReadInfo("gitinfo");
    return {{git["ref_name"].AsString(), git["commit_id"].AsString(), git["build_no"].AsString(),
             git["build_time"].AsString()},
            ReadConfigInfo(ReadInfo("config_info"))};
}

// The channel comes from the platform at run time and not from config_info.json, which supplies
// only the development flag used by GetChannelName.
std::string BuildInfoUtility::ConfigInfo::GetBuildChannel() {
    return PlatformUtil::Instance().GetAssemblyChannelName();
}

std::string BuildInfoUtility::ConfigInfo::GetChannelName() const {
    return GetBuildChannel() + (IsDev ? std::string(ChannelConst::DevSuffix) : "");
}

int64_t BuildInfoUtility::BuildInfo::ResVersion() {
    // A package version that isn't a number counts as 0.
    return ParseNumber<int64_t>(AssetPackage::Default().Version()).value_or(0);
}

std::string BuildInfoUtility::BuildInfo::FullVersion() const {
    // Version 1.2.0 with resource version 345 and build number 67 gives "1.2.0(345)(67)".
    return Format("{0}({1})({2})", Version(), ResVersion(), GitInfo.BuildNo);
}

std::string BuildInfoUtility::BuildInfo::Detail() const {
    std::string text = FullVersion() + "\nRef: " + GitInfo.RefName + "\nCommitID: " + GitInfo.CommitID;
    // The line is left out when no commit is known. An ID shorter than 16 characters is shown
    // whole.
    if (!GitInfo.CommitID.empty()) text += "\nSHA: " + GitInfo.CommitID.substr(0, 16);
    text += "\nBuild: " + GitInfo.BuildNo + "\nTime: " + GitInfo.BuildTime + "\nBuildMode: " + ConfigInfo.Mode;
    text += Format("\nResVersion: {0}\nILVersion: {1}", ResVersion(), HotPatchManager::Instance().PatchVersion());
    text += "\nBuildChannel: " + ConfigInfo.GetChannelName() + "\nSDKPrefix: " + ConfigInfo.SDKPrefix;
    const int32_t group = PlayerController::Instance().ABTestGroup();
    const std::string game = PlayerController::Instance().GameVersion();
    return text + Format("\nGroup: {0}\nGame: {1}", group, game);
}

protocol::AppInfo BuildInfoUtility::GetAppInfoForServer() {
    const BuildInfo info = GetBuildInfo();
    protocol::AppInfo app;
    app.System = "android"; // the only system that the servers know
    app.Version = info.Version();
    app.Ref = info.GitInfo.RefName;
    app.Commit = info.GitInfo.CommitID;
    app.Channel = info.ConfigInfo.GetChannelName();
    app.ResVersion = info.ResVersion();
    return app;
}

protocol::Device BuildInfoUtility::GetDeviceInfoForServer() {
    protocol::Device device;
    device.Uuid = platform::Device::Id();
    device.Model = platform::Device::Model();
    device.Name = platform::Device::Name();
    return device;
}

std::string BuildInfoUtility::GetBugReportInfo() {
    using Machine = platform::Device;
    const BuildInfo info = GetBuildInfo();
    const Machine::Battery battery = Machine::GetBattery();
    const Graphics graphics = Screen::GetGraphics();
    // The device ID shown here is the one from PublicDeviceId, not the Device::Id that
    // GetDeviceInfoForServer sends.
    return "--- Version ---\nVersion: " + info.FullVersion() + "\n--- BuildInfo ---\nBuildInfo: " + info.Detail() +
           "\n--- System ---\nDeviceID: " + UserUtility::PublicDeviceId() + "\nOperatingSystem: " + Machine::System() +
           "\nDeviceModel: " + Machine::Model() + "\nProcessorType: " + Machine::Processor() +
           Format("\nProcessorCount: {0}\nProcessorFrequency: {1}\nMemorySize: {2}", Machine::ProcessorCount(),
                  Machine::ProcessorMegahertz(), Machine::MemoryMegabytes()) +
           "\n--- Graphics ---\nName: " + graphics.name +
           Format("\nType: {0}\nVendor: {1}\nVersion: {2}\nMemorySize: {3}\nMaxTextureSize: {4}", graphics.type,
                  graphics.vendor, graphics.version, graphics.memoryMegabytes, graphics.maxTextureSize) +
           Format("\n--- Battery ---\nStatus: {0}\nLevel: {1}\n", battery.isCharging ? "Charging" : "Discharging",
                  battery.level);
}

UInt128 BuildInfoUtility::GetConfigCityHash() {
    const std::string path = std::string(ConfigCodePath) + "/config_city_hash";
    const Ref<IRes> handle = ResLoaderManager::Instance().LoadSync(path, "txt");
    const auto* text = handle ? dynamic_cast<const TextAsset*>(handle->Asset()) : nullptr;
    // Covers both a failed load and an asset that isn't text.
    if (!text) {
        EngineLog::Error("加载CityHash失败, filePath: " + path + ".txt");
        return {};
    }
    std::vector<std::optional<uint64_t>> halves;
    for (const std::string_view line : Split(text->Bytes, "\r\n")) halves.push_back(ParseNumber<uint64_t>(line));
    // The first line is the high half and the second the low one: "1" and "2" give high 1 and low
    // 2. Further lines are ignored, even if they aren't numbers, so an empty last line does no
    // harm. If either half is missing or unreadable, the error is logged and the result is zero.
    if (halves.size() >= 2 && halves[0] && halves[1]) return {*halves[0], *halves[1]};
    EngineLog::Error(Format("解析失败: cityHashStr: {0}, Exception: {1}", text->Bytes, "two numbers were expected"));
    return {};
}

std::string BuildInfoUtility::GetExtendedHash() {
    // When the hash couldn't be read, this still returns a text, with 32 zeros after the
    // underscore, so callers can't tell the failure from its form alone.
    return Format("{0}_{1}", battle::GameCoreConst::Version, GetConfigCityHash().ToString());
}

std::string BuildInfoUtility::ToChannelName(config::AppChannel channel) {
    // The position in this list is the numeric value of the AppChannel, so the order must follow
    // the enumeration. Value 2, for example, gives the NV name with "_ios". A name inserted in the
    // middle shifts those behind it, without an error from the compiler.
    static const std::string names[] = {std::string(ChannelConst::ChannelDefault),
                                        std::string(ChannelConst::ChannelNV),
                                        std::string(ChannelConst::ChannelNV) + "_ios",
                                        std::string(AssemblyChannel::Leidian),
                                        std::string(AssemblyChannel::Huawei),
                                        std::string(AssemblyChannel::Oppo),
                                        std::string(AssemblyChannel::Vivo),
                                        std::string(AssemblyChannel::Bilibili),
                                        std::string(AssemblyChannel::Jiuyou),
                                        std::string(AssemblyChannel::Mi),
                                        std::string(AssemblyChannel::Honor),
                                        std::string(AssemblyChannel::_4399),
                                        std::string(ChannelConst::ChannelWest),
                                        std::string(ChannelConst::ChannelWest) + "_ios",
                                        std::string(ChannelConst::ChannelTapTap),
                                        std::string(ChannelConst::ChannelHaoYou),
                                        std::string(ChannelConst::ChannelTouTiao),
                                        std::string(AssemblyChannel::Yyb),
                                        std::string(AssemblyChannel::Bytedance)};
    // The conversion to an unsigned type turns a negative value into a huge one, so the single
    // comparison below refuses values on both sides of the list.
    const auto index = static_cast<size_t>(channel);
    if (index >= std::size(names)) throw ArgumentOutOfRangeException("channel");
    return names[index];
}

} // namespace client
