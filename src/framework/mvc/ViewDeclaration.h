// The declaration of a view: its row in data/framework/views.tsv.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace framework {

// Windows are sorted by group, then by order within the group; higher ones are in front. Values between and above these
// groups are valid too.
enum class Group : int32_t { FirstChild = 1, Common = 2, AlwaysOverOthers = 999 };

struct LayerOrder {
    Group LayerGroup;
    int32_t Order;
};

// The orders of the windows in the group AlwaysOverOthers.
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
    Independent = 1,  // outside the view stack: an overlay, a mask, a tip
    IsPoolOnLoad = 2, // never destroyed once created
    EndsWithRun = 4,  // an independent view that is destroyed at the end of a run
};

struct ViewAttribute {
    std::string_view PackageName;
    std::string_view ComponentName;
    uint8_t Flag;
    framework::LayerOrder LayerOrder;
};

struct ViewDeclaration {
    std::string_view Name; // of the class
    ViewAttribute Attribute;
    std::span<const std::string_view> ModelTypes; // the classes of the models that it listens to while open
};

// By id.
std::span<const ViewDeclaration> AllViews();

} // namespace framework
