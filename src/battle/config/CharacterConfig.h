// The configuration record of a character's model and skills.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

// Only Self shows a life bar over the character.
enum class HPBarStyle : int32_t { Self, Sole };
BASE_ENUM(HPBarStyle, Self, Sole)

struct CharacterConfig {
    int32_t id = 0;
    std::string name;
    std::string modelName;
    std::string skeletonName;
    std::string skeletonNameUI;      // for views; if empty, skeletonName
    std::string defaultEnabledNodes; // names separated by |
    std::string animatorName;        // AnimationConfig
    std::string faceName;            // portrait for views
    float scale = 1;
    float intervalDeathAnim1AndAnim2 = 0; // seconds
    HPBarStyle hPBarStyle = HPBarStyle::Self;
    std::vector<int32_t> skills;
    std::vector<int32_t> normalAttacks; // the combo, in order

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
