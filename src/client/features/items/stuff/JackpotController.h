// What jackpots may drop, for display.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

#include <span>

namespace client {

class JackpotController final : public BaseController<JackpotController> {
public:
    // Without duplicates and sorted, each with a count of 0. Ids of 0 are skipped.
    StuffData::Stuffs GetShowDropStuffProtoList(std::span<const int32_t> jackpotIDs) const;
    StuffData::Stuffs GetShowDropStuffProtoList(int32_t jackpotID) const {
        return GetShowDropStuffProtoList(std::span(&jackpotID, 1));
    }
};

} // namespace client
