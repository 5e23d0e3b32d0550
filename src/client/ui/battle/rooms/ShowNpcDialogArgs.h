// The argument of the event ShowNPCDialog: a line for the keeper of a room event.
#pragma once

#include "base/Delegate.h"

#include <cstdint>

namespace client {

enum class DialogPopStyle : int32_t { Big, Small };

struct ShowNpcDialogArgs {
    int32_t localizerID = 0; // 0: the keeper's line for dialogIndex
    int32_t dialogIndex = 0; // the talk step, from 1
    bool showTypeingEffect = true;
    bool showOpenEffect = false;
    DialogPopStyle style = DialogPopStyle::Big;
    base::Action dialogFinished = {}; // called when the line has been typed
};

} // namespace client
