// The play modes that the hall's challenge page offers beside the adventure.
#pragma once

#include "base/Enum.h"

namespace client {

enum class ChallengeType : int32_t { Racing, BossRush, ElementRegion, RaceRoyal, BranchLevel, PlotLevel };
BASE_ENUM(ChallengeType, Racing, BossRush, ElementRegion, RaceRoyal, BranchLevel, PlotLevel)

} // namespace client
