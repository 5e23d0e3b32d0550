#include "framework/mvc/BaseController.h"

#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ViewCmd.h"

namespace framework {

void SendViewCmd(std::string_view cmd, base::Ref<engine::Table> args) {
    EventDispatcher::TriggerEvent(ViewCmdEvent(cmd), ViewCmd{std::string(cmd), std::move(args)});
}

void SendViewCmd(std::string_view cmd, const std::vector<base::Value>& args) {
    const base::Ref<engine::Table> table = args.empty() ? nullptr : base::Make<engine::Table>();
    for (const base::Value& value : args) table->Set(std::to_string(table->Count()), value);
    SendViewCmd(cmd, table);
}

} // namespace framework
