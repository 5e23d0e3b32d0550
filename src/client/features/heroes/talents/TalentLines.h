// The lines that a cell of a talent grid draws from its middle towards its neighbours. The neighbour draws the other
// half.
#pragma once

#include "client/features/heroes/talents/TalentNodeData.h"

#include <array>

namespace client {

struct TalentLine {
    bool IsShown = false;
    bool IsLit = false;        // the talent at its end can be reached
    bool CrossesLevel = false; // the neighbour needs another account level
};

// By LineDirection.
std::array<TalentLine, 4> TalentLinesOf(const TalentNodeData& node);

} // namespace client
