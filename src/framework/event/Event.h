// The name of an event, with the types of its arguments. The client's events are constants in EventDef.h and its
// neighbours; listeners of a view command use ViewCmdEvent(UICMD::RefreshShop).
#pragma once

#include <string_view>

namespace framework {

template <class... Args>
struct Event {
    std::string_view name;

    constexpr explicit Event(std::string_view name) : name(name) {}
};

struct ViewCmd;
// Not defined: commands are sent by reference, and a listener with another signature would make every SendCmd throw.
template <>
struct Event<ViewCmd>;

constexpr Event<const ViewCmd&> ViewCmdEvent(std::string_view cmd) {
    return Event<const ViewCmd&>(cmd);
}

} // namespace framework
