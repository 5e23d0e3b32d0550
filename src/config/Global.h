// Shortcuts into the current configuration.
#pragma once

#include "base/Object.h"

#include <string_view>

namespace config {

struct EffectDefine;
struct GlobalDefine;
struct SoundDefine;

class Global {
public:
    static base::Maybe<const GlobalDefine> Define();
    static base::Maybe<const EffectDefine> Effect();
    static base::Maybe<const SoundDefine> Sound();

    // Read from the effect table; effects without a row have the defaults.
    static bool IsMarkedUsingSync(std::string_view effectName);
    static bool IsMarkedAsCountdown(std::string_view effectName);
    static float GetLeavingStateDuration(std::string_view effectName);
    // Returns the largest float if there is no limit.
    static float GetEffectMaxDuration(std::string_view effectName);
};

} // namespace config
