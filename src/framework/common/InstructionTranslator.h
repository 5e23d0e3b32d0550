// Reads a command line of the developer's console: Teleport([1.5, 2, 0], fast)
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace framework {

struct Instruction {
    using Param = std::variant<float, std::vector<float>, std::string>;

    std::string OpCode;
    std::vector<Param> OpParams;

    std::string ToString() const;
};

class InstructionTranslator {
public:
    // Returns nullopt if the text isn't a command. A list with non-numeric items throws FormatException.
    static std::optional<Instruction> Translate(std::string_view instructionStr);
};

} // namespace framework
