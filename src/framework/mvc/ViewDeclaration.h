// How a view is declared: its row in data/framework/views.tsv.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace framework {

// Windows lie in order of their group, then of their order within it; higher ones are in front. Groups between and
// above these can be used too.
enum class Group : int32_t { FirstChild = 1, Common = 2, AlwaysOverOthers = 999 };

struct LayerOrder {
    Group LayerGroup;
    int32_t Order;
};

// The orders of the windows that lie over all others.
namespace UIConst {
inline constexpr int32_t AlwaysOverOthersOrder = 100;
inline constexpr int32_t FlyTokenWndOrder = 100;
inline constexpr int32_t AfkEventWndOrder = 110;
inline constexpr int32_t LoadingViewOrder = 120;
inline constexpr int32_t TransitionWndOrder = 130;
inline constexpr int32_t ConnectTips = 140;
inline constexpr int32_t WaitingMaskOrder = 150;
inline constexpr int32_t ForceAnnouncerOrder = 160;
inline constexpr int32_t MessageBoxOrder = 170;
inline constexpr int32_t BuildInfoOrder = 180;
} // namespace UIConst

enum ViewFlags : uint8_t {
    Independent = 1,  // beside the stack of views: an overlay, a mask, a tip
    IsPoolOnLoad = 2, // kept for ever once it was made
};

struct ViewAttribute {
    std::string_view PackageName;
    std::string_view ComponentName;
    uint8_t Flag;
    framework::LayerOrder LayerOrder;
};

struct ViewDeclaration {
    std::string_view Name; // of the class, and of the id
    ViewAttribute Attribute;
    std::span<const std::string_view> Commends; // what it hears while it is open: commands, and models by their class
    std::span<const std::string_view> ModelTypes;
};

// By id.
std::span<const ViewDeclaration> AllViews();

} // namespace framework
