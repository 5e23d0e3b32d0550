// A challenge of a room.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

namespace battle {

class RoomChallenge : public Object {};

} // namespace battle
