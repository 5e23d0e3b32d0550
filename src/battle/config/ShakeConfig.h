// The camera or character shake of a hit.
#pragma once

#include "battle/Names.h"

#include <cstdint>
#include <span>
#include <string>

namespace battle {

struct ShakeConfig {
    int32_t id = 0;
    std::string name;
    float duration = 0; // seconds
    float decay = 0;
    float frequence = 0;
    float range = 0;
    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const ShakeConfig& shake);

} // namespace battle
