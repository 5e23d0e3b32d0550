// What the client's subsystems name without a prefix: the layers below them. Configuration, battle, network and the UI
// toolkit keep theirs: config::HeroDefine, battle::Mode, ui::Button.
#pragma once

namespace base {}
namespace framework {}
namespace platform {}

namespace client {

using namespace base;
using namespace framework;
using namespace platform;

} // namespace client
