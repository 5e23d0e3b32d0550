// Windows that only show what was won, or what a level is about, close by themselves once the player has had the time
// to look at them. A tap closes them sooner.
//
//   Shown().Run(Celebration::CloseOnceSeen(*this, rewards.size()));
//
// They wait while they are touched, while another window covers them, and for a player who has put the device down.
#pragma once

#include "base/Task.h"
#include "client/Names.h"

#include <cstddef>
#include <string>

namespace client {

class FGUIBase;

namespace Celebration {

// The time grows with the number of things and the length of the text.
Task<> UntilSeen(const FGUIBase& view, size_t things, std::string text = {});
// Fades the window out, then calls its CloseSelf.
Task<> CloseOnceSeen(FGUIBase& view, size_t things, std::string text = {});

} // namespace Celebration

} // namespace client
