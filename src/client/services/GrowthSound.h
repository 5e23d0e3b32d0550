// The sounds of progress. They are one tune, which climbs the further the more was gained.
//
//   PlayGrowthSound(GrowthOf(levels));
//   PlayGrowthSound(Growth::Ascension);
#pragma once

#include <cstdint>

namespace client {

enum class Growth : int32_t { Level = 1, Levels, ManyLevels, Ascension, Feature };

Growth GrowthOf(int32_t levels);
void PlayGrowthSound(Growth growth);

} // namespace client
