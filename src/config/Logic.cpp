/*
 * Reads the expression once with two stacks, one for operators and open parentheses, one for
 * operand values. Operators wait until a closing parenthesis or the end applies them from the top,
 * hence the association to the right.
 */
#include "config/Logic.h"

#include <vector>

namespace config {

std::optional<bool> EvaluateLogic(std::string_view expression, std::span<const uint8_t> results) {
    std::vector<char> operators;
    std::vector<bool> values;
    // Returns false if an operand is missing.
    const auto apply = [&] {
        if (values.size() < 2) return false;
        const bool right = values.back();
        values.pop_back();
        values.back() = operators.back() == '&' ? values.back() && right : values.back() || right;
        operators.pop_back();
        return true;
    };
    for (const char c : expression) {
        if (c == '&' || c == '|' || c == '(') {
            operators.push_back(c);
        } else if (c == ')') {
            while (!operators.empty() && operators.back() != '(')
                if (!apply()) return std::nullopt;
            if (operators.empty()) return std::nullopt;
            operators.pop_back();
        } else if (c >= '0' && c <= '9') {
            // Each digit is an operand of its own, so an expression can address only the first ten
            // results.
            const auto position = static_cast<size_t>(c - '0');
            if (position >= results.size()) return std::nullopt;
            values.push_back(results[position] != 0);
        }
    }
    // A parenthesis still on the stack here was never closed.
    while (!operators.empty())
        if (operators.back() == '(' || !apply()) return std::nullopt;
    return values.empty() ? std::nullopt : std::optional<bool>(values.back());
}

} // namespace config
