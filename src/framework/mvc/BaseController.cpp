/*
 * Packs a command's name and its boxed arguments into a ViewCmd and triggers it as an event under
 * that command.
 */
#include "framework/mvc/BaseController.h"

namespace framework::detail {

void SendViewCmd(const ViewCmdEvent& cmd, std::vector<base::Value> args) {
    EventDispatcher::TriggerEvent(cmd, ViewCmd{std::string(cmd.name), std::move(args)});
}

} // namespace framework::detail
