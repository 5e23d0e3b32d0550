// Jump links: configuration records that send the player to the window where something can be got or done.
//
//   button->SetGreyed(!UiJumper::IsJumpable(link));
//   UiJumper::Jump(link);
#pragma once

#include "config/records/UIJumpWnd.h"

namespace client {

// Both throw ArgumentOutOfRangeException for an unknown window type.
struct UiJumper {
    // The target is unlocked, and no battle is on.
    static bool IsJumpable(const config::UIJumpWnd& jumpWnd);
    // Opens the target and closes the windows in its way, or tells the player why not and returns false. If the
    // target's unlock animation hasn't played yet, the player is sent to the hall to see it instead.
    static bool Jump(const config::UIJumpWnd& jumpWnd);
};

} // namespace client
