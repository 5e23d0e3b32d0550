// A challenge of a room.
#pragma once

#include "base/NotBuilt.h"
#include "base/Object.h"
#include "battle/Names.h"

namespace battle {

class RoomChallenge : public Object {
public:
    int32_t GetSilver(int32_t /*playerIndex*/, int32_t /*silver*/) const { return NotBuilt("RoomChallenge.GetSilver"); }
};

} // namespace battle
