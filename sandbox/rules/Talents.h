#pragma once

#include <cstdint>
#include <vector>

namespace sandbox {

// Players activate the nodes of a talent tree. Runs need the talents of these nodes, profiles need their effects.
std::vector<int32_t> TalentsOf(const std::vector<int32_t>& nodes);
std::vector<int32_t> TalentEffectsOf(const std::vector<int32_t>& nodes);

} // namespace sandbox
