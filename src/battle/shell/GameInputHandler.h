// Executes player inputs: calls methods of their creatures, and sends messages and events.
//
// Inputs may also come from other players and from recordings, so each one is validated here, identically on every
// machine. Invalid inputs are ignored.
#pragma once

#include "battle/shell/GameInput.h"

namespace battle {

class GameInputHandler {
public:
    static void HandleInput(GameInputType inputType, const InputArguments& arguments);
    // Also called by the behaviour trees of heroes.
    static void ChatBubble(int32_t playerIndex, int32_t chatBubbleID);
};

} // namespace battle
