// The battle's commands of the developers' console: "buff(12, 5)" comes as the word and its arguments.
#pragma once

#include "base/Value.h"
#include "battle/Names.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace battle {

class GameCommand {
public:
    // Numbers come as float, lists of them as std::vector<float>, all else as text. False for a word that is no
    // command; what the console should answer is added to `tips`, where there are any.
    static bool HandleCommand(std::string_view cmd, std::span<const Value> opParams, std::vector<std::string>* tips);
    static bool IsCommand(std::string_view cmd);
    static bool CheckParams(std::span<const Value> opParams, size_t paramCountAtLeast) {
        return opParams.size() >= paramCountAtLeast;
    }
};

} // namespace battle
