// The distribution channels of the multi-channel edition. The platform names the current one at run time.
#pragma once

#include <algorithm>
#include <string_view>

namespace client::AssemblyChannel {

inline constexpr std::string_view NV = "norvel";
inline constexpr std::string_view NVHW = "norvelhw";
inline constexpr std::string_view Bilibili = "bilibili";
inline constexpr std::string_view Huawei = "huawei";
inline constexpr std::string_view Mi = "mi";
inline constexpr std::string_view Oppo = "oppo";
inline constexpr std::string_view Vivo = "vivo";
inline constexpr std::string_view Kuaishou = "kuaishou";
inline constexpr std::string_view Honor = "honor";
// The underscore is there because an identifier can't begin with a digit; the text itself has
// none.
inline constexpr std::string_view _4399 = "4399";
inline constexpr std::string_view Jiuyou = "jiuyou";
inline constexpr std::string_view Leidian = "leidian";
inline constexpr std::string_view Yyb = "yyb";
inline constexpr std::string_view Bytedance = "bytedance";

// HasChannel searches only this list, so a channel added above must be entered here as well or it
// counts as unknown.
inline constexpr std::string_view Channels[] = {NV,       NVHW,  Bilibili, Huawei, Mi,      Oppo, Vivo,
                                                Kuaishou, Honor, _4399,    Jiuyou, Leidian, Yyb,  Bytedance};

// The match is exact and depends on case: "oppo" is found, "Oppo" is not. An empty name is not
// found either.
inline bool HasChannel(std::string_view channel) {
    return std::ranges::find(Channels, channel) != std::end(Channels);
}

} // namespace client::AssemblyChannel
