#include "framework/mvc/BaseController.h"

#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ViewCmd.h"

namespace framework {

void SendViewCmd(std::string_view cmd, base::Ref<engine::Table> args) {
    EventDispatcher::TriggerEvent(Event<const ViewCmd&>(cmd), ViewCmd{std::string(cmd), std::move(args)});
}

} // namespace framework
