// The name of an event, with the types of what it carries. The client's events are constants in EventDef.h and its
// neighbours; a name that is only known at run time is made where it is used: Event<ViewCmd>(name).
#pragma once

#include <string_view>

namespace framework {

template <class... Args>
struct Event {
    std::string_view name;

    constexpr explicit Event(std::string_view name) : name(name) {}
};

} // namespace framework
