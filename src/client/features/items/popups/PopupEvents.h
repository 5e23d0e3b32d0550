#pragma once

#include "base/Delegate.h"
#include "base/Object.h"
#include "framework/event/Event.h"

namespace client {
class StuffData;
}

namespace framework::UICMD {
inline constexpr Command<base::Ref<client::StuffData>> RefreshGoodsPopupInfo{"UICMD.RefreshGoodsPopupInfo"};
inline constexpr Command<base::Action> TurnOnReplaceBtnInGeneralCompareView{
    "UICMD.TurnOnReplaceBtnInGeneralCompareView"};
inline constexpr Command<> CloseRetinuePopupView{"UICMD.CloseRetinuePopupView"};
} // namespace framework::UICMD
