#include "framework/common/PlayerCode.h"

#include "base/Exceptions.h"
#include "base/ParseNumber.h"

#include <algorithm>
#include <cctype>

namespace framework {

namespace {

// One alphabet per digit from the right, repeated for longer codes. Don't change them: existing codes would break.
constexpr std::string_view Alphabets[] = {
    "NVUP76JLGWR8FYSBDEKX3HM9QTAC542Z", "2YNJHD8ETXSB4VFCR953UP67WMLGKZAQ", "5CF9342P6AXMN7H8VQEBRZUDLWYGTSKJ",
    "GRNYT6KJ5ZXCMELQAPBWH2DV398SU47F", "QMVA5CE8P6YXUN73JRG9Z4SLHDWFK2TB", "QLHMT5E7U9B6XDJN8W2CGZV3RYKAF4SP",
    "R863CJKT4BMEXDGPAWVZFYS2U5NL7Q9H", "CYE9K2AQNTMPJ4GS5L3DWZRXUH678VFB", "7XA8CS9BHJPUTGZQR6KWDEM2N3FL45VY",
    "HU5ZAMBNRYLQVK4J8C2E7X3WPF69GSDT",
};

std::string_view AlphabetOf(size_t place) {
    return Alphabets[place % std::size(Alphabets)];
}

bool TryReverse(uint64_t number, uint64_t& reversed) {
    reversed = 0;
    for (; number > 0; number /= 10)
        if (__builtin_mul_overflow(reversed, 10, &reversed) || __builtin_add_overflow(reversed, number % 10, &reversed))
            return false;
    return true;
}

[[noreturn]] void ThrowReverseError() {
    throw base::ArgumentException("ReverseInt64 error");
}

// Unsigned, because the reversed digits of a valid id may not fit a signed number.
uint64_t Reversed(int64_t number) {
    uint64_t reversed = 0;
    if (number < 0 || !TryReverse(static_cast<uint64_t>(number), reversed)) ThrowReverseError();
    return reversed;
}

// The reversed digits never end with a zero, so zeros there stand for those at the end of the id.
uint64_t TrailingZeros(uint64_t number) {
    uint64_t factor = 1;
    for (; number != 0 && number % 10 == 0; number /= 10) factor *= 10;
    return factor;
}

} // namespace

int64_t ReverseInt64(int64_t v) {
    const uint64_t reversed = Reversed(v);
    if (reversed > INT64_MAX) ThrowReverseError();
    return static_cast<int64_t>(reversed);
}

std::string Reverse(std::string_view s) {
    std::string reversed;
    for (size_t end = s.size(), start = end; start-- > 0;) {
        const bool continuesALetter = (static_cast<unsigned char>(s[start]) & 0xC0) == 0x80;
        if (continuesALetter && start > 0) continue;
        reversed += s.substr(start, end - start);
        end = start;
    }
    return reversed;
}

std::string LongToBase32(int64_t num) {
    if (num < 0) return {}; // a wrong id in a list must not stop the rest of the list
    uint64_t rest = Reversed(num) * TrailingZeros(static_cast<uint64_t>(num));
    std::string code;
    do {
        code.insert(code.begin(), AlphabetOf(code.size())[rest % 32]);
        rest /= 32;
    } while (rest > 0);
    return code;
}

bool Base32ToLong(std::string_view base32Str, int64_t& result) {
    result = 0;
    constexpr size_t longest = 13; // 64 bits
    if (base32Str.empty() || base32Str.size() > longest) return false;
    uint64_t number = 0;
    for (size_t i = 0; i < base32Str.size(); i++) {
        const auto letter = static_cast<char>(std::toupper(static_cast<unsigned char>(base32Str[i])));
        const size_t digit = AlphabetOf(base32Str.size() - 1 - i).find(letter);
        if (digit == std::string_view::npos || number >> 59) return false;
        number = number * 32 + digit;
    }
    uint64_t id = 0;
    if (!TryReverse(number, id) || __builtin_mul_overflow(id, TrailingZeros(number), &id) || id > INT64_MAX)
        return false;
    result = static_cast<int64_t>(id);
    return true;
}

std::vector<int64_t> PlayersWithCode(std::string_view text) {
    std::vector<int64_t> ids;
    if (int64_t id = 0; Base32ToLong(text, id) && id != 0) {
        ids.push_back(id);
        if (id % 10 != 0)
            while (!__builtin_mul_overflow(id, 10, &id)) ids.push_back(id);
    }
    const int64_t number = base::ParseNumber<int64_t>(text).value_or(0);
    if (number > 0 && !std::ranges::count(ids, number)) ids.push_back(number);
    return ids;
}

} // namespace framework
