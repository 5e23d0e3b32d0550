/*
 * Loads forbidden words into lookup tables and finds or masks them in text. Init fills the tables,
 * which live for the whole run; until then nothing is found. DetectIllegalWords converts the text
 * to UTF-16 code units and uses the tables to reject most positions cheaply, so that the word set
 * is asked only about plausible candidates. Filter walks the original text again and masks the
 * ranges that were found.
 */
#include "client/utility/IllegalWordDetection.h"

#include "base/Utf8.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <clocale>
#include <cwctype>
#include <memory>
#include <unordered_set>

namespace client {

namespace {

// Characters that are passed over between the letters of a word. They do not help at its start,
// where the first character has to match itself.
constexpr std::u16string_view SkipList =
    u" \t\r\n~!@#$%^&*()_+-=【】、{}|;':\""
    u"，。、《》？"
    u"αβγδεζηθικλμνξοπρστυφχψω"
    u"ΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩ"
    u"。，、；：？！…—·ˉ¨‘’“”々～‖∶＂＇｀｜〃〔〕〈〉《》「」『』．〖〗【】（）［］｛"
    u"｝"
    u"ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫ"
    u"⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑⒒⒓⒔⒕⒖⒗⒘⒙⒚⒛"
    u"㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩"
    u"①②③④⑤⑥⑦⑧⑨⑩"
    u"⑴⑵⑶⑷⑸⑹⑺⑻⑼⑽⑾⑿⒀⒁⒂⒃⒄⒅⒆⒇"
    u"≈≡≠＝≤≥＜＞≮≯∷±＋－×÷／∫∮∝∞∧∨∑∏∪∩∈∵∴⊥∥∠⌒⊙≌∽√"
    u"§№☆★○●◎◇◆□℃‰€■△▲※→←↑↓〓¤°＃＆＠＼︿＿￣―♂♀"
    u"┌┍┎┐┑┒┓─┄┈├┝┞┟┠┡┢┣│┆┊┬┭┮┯┰┱┲┳┼┽┾┿╀╁╂╃└┕┖┗┘┙┚┛"
    u"━┅┉┤┥┦┧┨┩┪┫┃┇┋┴┵┶┷┸┹┺┻╋╊╉╈╇╆╅╄";

// One entry for each value of a char16_t, so a code unit can index the tables without a range
// check.
constexpr size_t CodeUnits = 65536;
constexpr char32_t FirstPairedLetter = 0x10000; // takes two code units

// The tables are indexed by code unit. Bit 7 stands for position 7 and later, and for length 8 and more.
struct WordTables {
    std::unordered_set<std::u16string> wordsSet;
    std::array<uint8_t, CodeUnits> fastCheck{};  // the positions that it has in words
    std::array<uint8_t, CodeUnits> fastLength{}; // the lengths of the words that begin with it
    std::array<uint8_t, CodeUnits> startCache{}; // the longest of those, at most 8
    std::bitset<CodeUnits> endCache;             // it ends a word
    std::bitset<CodeUnits> skip;
};

WordTables& LoadedWords() {
    // On the heap because the tables take over 200 KB.
    static const auto tables = std::make_unique<WordTables>();
    return *tables;
}

bool IsAsciiCapital(char letter) {
    return letter >= 'A' && letter <= 'Z';
}

std::u16string ToCodeUnits(std::string_view text) {
    std::u16string units;
    for (const char32_t letter : base::ToLetters(text)) {
        if (letter < FirstPairedLetter) {
            units += static_cast<char16_t>(letter);
            continue;
        }
        // Surrogate pair: U+1F600 becomes D83D DE00. The low half needs no subtraction, since
        // 0x10000 has no bits among the lowest ten.
        units += static_cast<char16_t>(0xD800 + ((letter - FirstPairedLetter) >> 10));
        units += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
    }
    return units;
}

void LowerAllScripts(std::u16string& units) {
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    // Works unit by unit, so the positions in the text stay the same. Without the UTF-8 locale,
    // the program's current locale decides.
    for (char16_t& unit : units)
        unit = static_cast<char16_t>(unicode ? towlower_l(unit, unicode) : std::towlower(unit));
}

// The word must not be empty. "abc" sets bits 0, 1 and 2 in the fastCheck of a, b and c, bit 2 in
// the fastLength of a, a startCache of 3 for a, and the end mark for c.
void AddWord(WordTables& tables, std::u16string word) {
    for (size_t k = 0; k < word.size(); k++)
        tables.fastCheck[word[k]] |= static_cast<uint8_t>(1 << std::min<size_t>(k, 7));
    const auto length = static_cast<uint8_t>(std::min<size_t>(word.size(), 8));
    tables.fastLength[word[0]] |= static_cast<uint8_t>(1 << (length - 1));
    tables.startCache[word[0]] = std::max(tables.startCache[word[0]], length);
    tables.endCache.set(word.back());
    // Last, because the move empties the word that the lines above read.
    tables.wordsSet.insert(std::move(word));
}

// The length of the shortest word of two or more characters that begins the text, separators included; 0 for none.
size_t MatchAtStart(const WordTables& tables, std::u16string_view text, std::u16string& candidate) {
    const char16_t first = text[0];
    // The candidate is the text without its separators. With the word "abc", the text "a-b*cd"
    // grows it to "ab" and "abc" and gives 5, the length in the text.
    candidate.assign(1, first);
    for (size_t j = 1; j < text.size(); j++) {
        const char16_t unit = text[j];
        if (tables.skip[unit]) continue;
        const size_t position = candidate.size();
        // The shift keeps the bits for this position and later ones; if none is left, no word has
        // the unit here or further on.
        if (tables.fastCheck[unit] >> std::min<size_t>(position, 7) == 0) break;
        candidate += unit;
        if (tables.fastLength[first] >> std::min<size_t>(position - 1, 7) != 0 && tables.endCache[unit]) {
            if (tables.wordsSet.contains(candidate)) return j + 1;
        } else if (position > tables.startCache[first]) {
            break;
        }
    }
    return 0;
}

} // namespace

void IllegalWordDetection::Init(const std::vector<std::string_view>& badWords) {
    if (badWords.empty()) return;
    WordTables& tables = LoadedWords();
    for (const std::string_view word : badWords)
        if (!word.empty()) AddWord(tables, ToCodeUnits(OriginalToLower(word)));
    for (const char16_t unit : SkipList) tables.skip.set(unit);
}

std::map<int32_t, int32_t> IllegalWordDetection::DetectIllegalWords(std::string_view text) {
    const WordTables& tables = LoadedWords();
    std::u16string units = ToCodeUnits(text);
    if (EnsuranceLower(text)) LowerAllScripts(units);

    std::map<int32_t, int32_t> found;
    std::u16string candidate;
    for (size_t i = 0; i < units.size(); i++) {
        if ((tables.fastCheck[units[i]] & 1) == 0) continue;
        // A one-character word is recorded at once, and a longer match from the same position
        // overwrites it: with "a" and "ab" loaded, "ab" gives length 2.
        if (tables.fastLength[units[i]] & 1) found[static_cast<int32_t>(i)] = 1;
        const size_t length = MatchAtStart(tables, std::u16string_view(units).substr(i), candidate);
        if (length == 0) continue;
        found[static_cast<int32_t>(i)] = static_cast<int32_t>(length);
        // Together with the loop's own step this continues behind the match, so matches do not
        // overlap.
        i += length - 1;
    }
    return found;
}

std::string IllegalWordDetection::Filter(std::string_view text, std::string_view mask) {
    const std::map<int32_t, int32_t> found = DetectIllegalWords(text);
    if (found.empty() || mask.empty()) return std::string(text);
    const char32_t maskLetter = base::TakeLetter(mask);

    std::string filtered;
    int32_t position = 0;
    int32_t maskedUntil = 0;
    for (const char32_t letter : base::ToLetters(text)) {
        // Lengths include separators, so with the word "ab" the text "a-b c" becomes "*** c".
        if (const auto match = found.find(position); match != found.end()) maskedUntil = position + match->second;
        base::AppendLetter(filtered, position < maskedUntil ? maskLetter : letter);
        // Positions count code units while the loop runs over whole letters, so a letter outside
        // the basic plane advances by two.
        position += letter < FirstPairedLetter ? 1 : 2;
    }
    return filtered;
}

std::string IllegalWordDetection::OriginalToLower(std::string_view text) {
    std::string lower(text);
    // Going byte by byte is fine in UTF-8, where the bytes of longer characters are all above the
    // ASCII range.
    for (char& letter : lower)
        if (IsAsciiCapital(letter)) letter = static_cast<char>(letter - 'A' + 'a');
    return lower;
}

bool IllegalWordDetection::EnsuranceLower(std::string_view text) {
    return std::ranges::any_of(text, IsAsciiCapital);
}

} // namespace client
