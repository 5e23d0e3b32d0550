// The names of events and view commands, with the types of their arguments. They are constants in a small header of the
// feature that raises them, so that a new one recompiles only what uses it:
//
//   namespace framework::EventDef {
//   inline constexpr Event<bool> PauseGame{"PauseGame"};
//   }
//   namespace framework::UICMD {
//   inline constexpr Command<int32_t> ScrollToShopID{"UICMD.ScrollToShopID"};
//   }
//
// The argument types need only a forward declaration there.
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

// What a listener of a command is registered for, whatever the command's arguments.
using ViewCmdEvent = Event<const ViewCmd&>;

// A command to open views. SendCmd (BaseController.h) sends it; OnCmd gets it in the views whose VIEW line lists it.
template <class... Args>
struct Command : ViewCmdEvent {
    using ViewCmdEvent::ViewCmdEvent;

    constexpr operator std::string_view() const { return name; }
    friend constexpr bool operator==(std::string_view sent, const Command& command) { return sent == command.name; }
};

} // namespace framework
