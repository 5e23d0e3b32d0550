// Why and by how much the player's holdings change, as logs and analytics record it.
#pragma once

#include "base/Value.h"
#include "config/enums/GoodsType.h"
#include "config/enums/ItemChangeReason.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <vector>

namespace client {

// Details of a reason, such as the id of the level or the quest.
using ItemChangeArgs = std::vector<base::Value>;

// "7|3"
std::string JoinChangeArgs(const ItemChangeArgs& args);

// Counts are added and multiplied in 64 bits, and saturate.
constexpr int32_t ClampItemCount(int64_t count) {
    using Limits = std::numeric_limits<int32_t>;
    return static_cast<int32_t>(std::clamp<int64_t>(count, Limits::min(), Limits::max()));
}

struct ItemChange {
    config::ItemChangeReason Reason{};
    std::string Note;
    config::GoodsType Type{};
    int32_t ID = 0;
    int32_t Amount = 0;
    int32_t OldNum = 0;
    int32_t NewNum = 0;

    void TrackGain() const;
    void TrackUse() const;
};

} // namespace client
