/*
 * Turns a console line into an operation name and typed parameters. Translate cuts the text at its
 * parentheses, ParseParams splits the inside into tokens, and TranslateParamType gives each token
 * the first type that fits. The inside of a bracketed list goes through ParseParams again. The
 * tokens are views into the caller's text, and the results are copied out of them before Translate
 * returns.
 */
#include "framework/common/InstructionTranslator.h"

#include "base/Exceptions.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "base/Trimmed.h"

#include <cmath>

namespace framework {

namespace {

using Tokens = std::vector<std::string_view>;

// Splits at blanks and commas. A list in brackets is one token; an unclosed one is dropped.
Tokens ParseParams(std::string_view text) {
    Tokens tokens;
    size_t start = 0;
    bool isInList = false;
    // Closes the token that ends before `at`. An empty one is skipped, so a comma followed by a
    // blank adds nothing.
    const auto end = [&](size_t at) {
        if (at > start) tokens.push_back(text.substr(start, at - start));
        start = at;
        isInList = false;
    };
    for (size_t i = 0; i < text.size(); i++) {
        if (isInList || text[i] == '[') {
            isInList = true;
            // The bracket belongs to the token, hence i + 1. In "[1.5, 2, 0], fast" the comma
            // after the list then finds an empty token, and "fast" is added at the end of the
            // text.
            if (text[i] == ']') end(i + 1);
        } else if (text[i] == ' ' || text[i] == ',') {
            end(i);
            start = i + 1;
        }
    }
    if (!isInList) end(text.size());
    return tokens;
}

std::optional<float> NumberOf(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto number = base::ParseNumber<float>(text);
    return number && std::isfinite(*number) ? number : std::nullopt; // "inf" is treated as a word
}

// Returns nullopt for a token without brackets, which can still be text. Once there are brackets,
// a non-number inside throws instead. "[]" gives an empty list.
std::optional<std::vector<float>> ParseVector(std::string_view token) {
    const size_t from = token.find('[');
    const size_t to = token.rfind(']');
    if (from == std::string_view::npos || to == std::string_view::npos || to < from) return std::nullopt;
    std::vector<float> numbers;
    for (const std::string_view one : ParseParams(token.substr(from + 1, to - from - 1))) {
        const auto number = NumberOf(one);
        if (!number) throw base::FormatException("can't analysis param:" + std::string(one));
        numbers.push_back(*number);
    }
    return numbers;
}

// The order matters: text accepts anything, so it comes last. "12" becomes a number, "[12]" a list
// and "fast" a string.
Instruction::Param TranslateParamType(std::string_view token) {
    if (const auto number = NumberOf(token)) return *number;
    if (auto numbers = ParseVector(token)) return std::move(*numbers);
    return std::string(token);
}

} // namespace

std::optional<Instruction> InstructionTranslator::Translate(std::string_view text) {
    const size_t from = text.find('(');
    const size_t to = text.rfind(')');
    // Needs at least one character before the first parenthesis. The last closing one ends the
    // parameters, so "Say(a(b))" has the single parameter "a(b)", and whatever follows it is
    // ignored.
    if (from == std::string_view::npos || from == 0 || to == std::string_view::npos || to < from) return std::nullopt;
    Instruction instruction{std::string(base::Trimmed(text.substr(0, from))), {}};
    for (const std::string_view token : ParseParams(text.substr(from + 1, to - from - 1)))
        instruction.OpParams.push_back(TranslateParamType(token));
    return instruction;
}

std::string Instruction::ToString() const {
    struct Describe {
        std::string operator()(float number) const { return "type:float\tvalue:" + base::TextOf(number); }
        std::string operator()(const std::string& text) const { return "type:string\tvalue:" + text; }
        std::string operator()(const std::vector<float>& numbers) const {
            std::string text;
            // The text is empty only before the first number, so the comma goes between items.
            for (const float number : numbers) text += (text.empty() ? "" : ", ") + base::TextOf(number);
            return "type:float[]\tvalue:" + text;
        }
    };
    std::string text = "OpCode:" + OpCode + "\n--------------Params Start--------------\n";
    for (const Param& param : OpParams) text += std::visit(Describe(), param) + "\n";
    return text + "---------------Params End--------------\n";
}

} // namespace framework
