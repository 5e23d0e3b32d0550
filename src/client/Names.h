// Brings the lower layers into the client's namespace. Configuration, battle, network and the UI toolkit keep their
// prefixes: config::HeroDefine, battle::Mode, ui::Button.
#pragma once

namespace base {}
namespace framework {}
namespace platform {}

namespace client {

using namespace base;
using namespace framework;
using namespace platform;

} // namespace client
