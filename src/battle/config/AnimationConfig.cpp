/*
 * Searches an animator's state list from the front, so the first entry wins if a state is listed
 * twice; an unknown state gives null, or a length of 0.
 */
#include "battle/config/AnimationConfig.h"

#include <algorithm>

namespace battle {

Maybe<const AnimationClipInfo> AnimationConfig::GetClipInfoByState(std::string_view state) const {
    const auto found = std::ranges::find(animStateClipMap, state, &StringKeyValuePair::key);
    return found == animStateClipMap.end() ? nullptr : &found->animInfo;
}

float AnimationConfig::GetClipLengthByState(std::string_view state) const {
    const Maybe<const AnimationClipInfo> clip = GetClipInfoByState(state);
    return clip ? clip->clipLength : 0;
}

} // namespace battle
