// The battle's commands for the developer console: "buff(12, 5)" is passed as the command and its arguments.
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
    // Numbers are passed as float, lists of numbers as std::vector<float>, everything else as text. Returns false for
    // an unknown command. The console's output is appended to `tips`, which may be null.
    static bool HandleCommand(std::string_view cmd, std::span<const Value> opParams, std::vector<std::string>* tips);
    static bool IsCommand(std::string_view cmd);
    static bool CheckParams(std::span<const Value> opParams, size_t paramCountAtLeast) {
        return opParams.size() >= paramCountAtLeast;
    }
};

} // namespace battle
