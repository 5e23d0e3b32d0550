// The distribution channels that a build can be made for.
#pragma once

#include <cstdint>
#include <string_view>

namespace client::ChannelConst {

inline constexpr std::string_view ChannelDefault = "default";
inline constexpr std::string_view ChannelNV = "tamsel";
inline constexpr std::string_view ChannelTouTiao = "toutiao";
inline constexpr std::string_view ChannelTapTap = "tap";
inline constexpr std::string_view ChannelHaoYou = "haoyou";
inline constexpr std::string_view ChannelNVTW = "tamsel_tw";
inline constexpr std::string_view ChannelWest = "west";
inline constexpr std::string_view ChannelGameCenter = "gamecenter";
inline constexpr std::string_view ChannelAssembly = "assembly";
inline constexpr std::string_view DevSuffix = "_dev";
inline constexpr std::string_view PlatformIosSuffix = "_ios";

} // namespace client::ChannelConst
