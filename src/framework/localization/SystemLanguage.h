// Languages as devices report them. The game is translated into five of them and uses English for the others.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace framework {

enum class SystemLanguage : int32_t {
    Chinese = 6, // treated as simplified if the device doesn't specify the script
    English = 10,
    Japanese = 22,
    Korean = 23,
    ChineseSimplified = 40,
    ChineseTraditional = 41,
    French = 101,
    German,
    Indonesian,
    Italian,
    Portuguese,
    Russian,
    Spanish,
    Thai,
    Vietnamese,
    Unknown = 200,
};
BASE_ENUM(SystemLanguage, Chinese, English, Japanese, Korean, ChineseSimplified, ChineseTraditional, French, German,
          Indonesian, Italian, Portuguese, Russian, Spanish, Thai, Vietnamese, Unknown)

// The device's language.
SystemLanguage GetSystemLanguage();

} // namespace framework
