// Turns the inputs of players into what they do: calls on their creatures, messages and events.
//
// Inputs also come from other players and from records, so each is checked here, the same way on every machine: a bad
// one changes nothing.
#pragma once

#include "battle/shell/GameInput.h"

namespace battle {

class GameInputHandler {
public:
    static void HandleInput(GameInputType inputType, const InputArguments& arguments);
    // Also what the tree of a hero says by itself.
    static void ChatBubble(int32_t playerIndex, int32_t chatBubbleID);
};

} // namespace battle
