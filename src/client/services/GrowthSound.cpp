#include "client/services/GrowthSound.h"

#include "client/services/AudioManager.h"

namespace client {

Growth GrowthOf(int32_t levels) {
    constexpr int32_t Many = 5;
    return levels >= Many ? Growth::ManyLevels : levels > 1 ? Growth::Levels : Growth::Level;
}

void PlayGrowthSound(Growth growth) {
    AudioManager::Instance().PlaySound("Grow_" + std::to_string(static_cast<int32_t>(growth)));
}

} // namespace client
