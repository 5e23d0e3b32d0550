#pragma once

#include <cstdint>
#include <vector>

namespace sandbox {

// Players activate the nodes of a tree; runs want to know the talents that stand on them, profiles their effects.
std::vector<int32_t> TalentsOf(const std::vector<int32_t>& nodes);
std::vector<int32_t> TalentEffectsOf(const std::vector<int32_t>& nodes);

} // namespace sandbox
