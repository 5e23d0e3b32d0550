/*
 * Splits a name at gaps, at changes of case and around numbers, then compares the resulting words
 * or joins them to a caption. WordsOf does the splitting in one pass, with KindOf classifying each
 * byte; LabelOf trims and joins its result, while Has and HasPart search a list that the caller
 * already has. Nothing is kept between calls.
 */
#include "platform/ui/Words.h"

#include <algorithm>
#include <cctype>

namespace platform::ui {

namespace {

// Other stands for the bytes of non-ASCII characters, which stay in a word unchanged. A Gap ends a
// word and is dropped.
enum class Letter { Lower, Upper, Digit, Other, Gap };

// The cast is needed because the cctype functions are undefined for negative values.
Letter KindOf(char c) {
    const auto byte = static_cast<unsigned char>(c);
    if (byte >= 0x80) return Letter::Other;
    if (std::islower(byte)) return Letter::Lower;
    if (std::isupper(byte)) return Letter::Upper;
    if (std::isdigit(byte)) return Letter::Digit;
    return Letter::Gap;
}

} // namespace

Words WordsOf(std::string_view name) {
    std::vector<std::string> words;
    Letter before = Letter::Gap;
    for (size_t i = 0; i < name.size(); i++) {
        const Letter kind = KindOf(name[i]);
        if (kind == Letter::Gap) {
            before = kind;
            continue;
        }
        // "HPRate" becomes hp, rate: the last capital before a lower-case letter starts a new word.
        const bool endsCapitals = kind == Letter::Upper && before == Letter::Upper && i + 1 < name.size() &&
                                  KindOf(name[i + 1]) == Letter::Lower;
        // A capital may be followed by lower-case letters; another change of kind starts a word,
        // so "TxtLv2" becomes txt, lv, 2. As before starts as Gap, the first letter always adds a
        // word and words.back() exists.
        const bool continues = kind == before || (kind == Letter::Lower && before == Letter::Upper);
        if (!continues || endsCapitals) words.emplace_back();
        words.back() += static_cast<char>(kind == Letter::Upper ? name[i] + 32 : name[i]);
        before = kind;
    }
    return words;
}

bool Has(const Words& words, std::initializer_list<std::string_view> any) {
    return std::any_of(words.begin(), words.end(),
                       [&](const std::string& word) { return std::find(any.begin(), any.end(), word) != any.end(); });
}

// Finds the given texts anywhere in a word: "guide" matches guides. They must be lower-case, like
// the words.
bool HasPart(const Words& words, std::initializer_list<std::string_view> any) {
    return std::any_of(words.begin(), words.end(), [&](const std::string& word) {
        return std::any_of(any.begin(), any.end(),
                           [&](std::string_view one) { return word.find(one) != std::string::npos; });
    });
}

std::string LabelOf(std::string_view name) {
    static constexpr std::string_view prefixes[] = {"txt", "text", "btn", "button", "com",
                                                    "ui",  "m",    "lab", "gbtn",   "bnt"};
    std::vector<std::string> words = WordsOf(name);
    // The last remaining word is never removed, so "Btn" gives "Btn" and "BtnBuy2" gives "Buy".
    while (words.size() > 1 && std::find(std::begin(prefixes), std::end(prefixes), words.front()) != std::end(prefixes))
        words.erase(words.begin());
    static constexpr std::string_view endings[] = {"wnd", "window", "main", "view", "popup", "com", "item"};
    while (words.size() > 1 && std::find(std::begin(endings), std::end(endings), words.back()) != std::end(endings))
        words.pop_back();
    while (words.size() > 1 && (words.back() == "btn" || words.back() == "button" ||
                                std::isdigit(static_cast<unsigned char>(words.back().front()))))
        words.pop_back();
    std::string label;
    for (std::string& word : words) {
        if (!label.empty()) label += ' ';
        if (word.front() >= 'a' && word.front() <= 'z') word.front() = static_cast<char>(word.front() - 32);
        label += word;
    }
    return label;
}

} // namespace platform::ui
