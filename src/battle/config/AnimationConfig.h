// The clip that an animator plays in each state.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace battle {

struct AnimationClipInfo {
    std::string clipName;
    float clipFrameRate = 0; // frames per second
    float clipLength = 0;    // seconds
    float stateSpeed = 0;
    static std::span<const FieldInfo> DescribeFields();
};

struct StringKeyValuePair {
    std::string key; // the state
    AnimationClipInfo animInfo;
    static std::span<const FieldInfo> DescribeFields();
};

struct AnimationConfig {
    std::string name; // the animator's name
    std::vector<StringKeyValuePair> animStateClipMap;

    Maybe<const AnimationClipInfo> GetClipInfoByState(std::string_view state) const;
    float GetClipLengthByState(std::string_view state) const;

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
