// The long press of buttons that repeat while they are held.
//
//   press_ = GeneralLongPressGesture::Get(button, Bind<&Slot::AddMore>(this), {}, Bind<&Slot::Send>(this));
#pragma once

#include "client/Names.h"
#include "platform/ui/Gesture.h"

namespace client::GeneralLongPressGesture {

inline Ref<ui::LongPress> Get(ui::Element* host, Action onUpdate, Action onBegin = {}, Action onEnd = {}) {
    const auto gesture = Make<ui::LongPress>(host, ui::LongPress::Settings());
    gesture->OnStep = std::move(onUpdate);
    gesture->OnBegin = std::move(onBegin);
    gesture->OnEnd = std::move(onEnd);
    return gesture;
}

} // namespace client::GeneralLongPressGesture
