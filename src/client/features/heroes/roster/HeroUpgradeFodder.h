// An experience fodder that the player can pick for a hero's upgrade.
#pragma once

#include "base/Object.h"

#include <cstdint>

namespace config {
struct FodderDefine;
}

namespace client {

struct HeroUpgradeFodder {
    // Id 0 is an empty entry.
    explicit HeroUpgradeFodder(int32_t id);

    int32_t ID;
    bool IsSelected = false;
    base::Maybe<const config::FodderDefine> FodderCfg;

    // The count held; -1 for an empty entry.
    int32_t Num() const;
};

} // namespace client
