#pragma once

#include "framework/event/Event.h"

namespace client {
class StuffData;
}

namespace framework::UICMD {
inline constexpr Command<> RefreshExpValue{"UICMD.RefreshExpValue"};
inline constexpr Command<> OnFlyStuffToBagEnd{"UICMD.OnFlyStuffToBagEnd"};
} // namespace framework::UICMD

namespace framework::ViewEventDef {
// Flying icons of this item have reached its bar, which counts them now.
inline constexpr Event<client::StuffData*> FlyEffect{"ViewEventDef.FlyEffect"};
} // namespace framework::ViewEventDef
