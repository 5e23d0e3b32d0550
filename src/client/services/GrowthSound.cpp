#include "client/services/GrowthSound.h"

#include "client/services/AudioManager.h"

namespace client {

Growth GrowthOf(int32_t levels) {
    constexpr int32_t Many = 5;
    return levels >= Many ? Growth::ManyLevels : levels > 1 ? Growth::Levels : Growth::Level;
}

void PlayGrowthSound(Growth growth) {
    constexpr const char* Sounds[] = {"Grow_1", "Grow_2", "Grow_3", "Grow_4", "Grow_5"};
    AudioManager::Instance().PlaySound(Sounds[static_cast<int32_t>(growth) - 1]);
}

} // namespace client
