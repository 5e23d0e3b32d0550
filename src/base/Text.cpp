/*
 * Fills the numbered items of a pattern with values as text. FormatArgs passes the pattern to
 * TryFormatArgs, which copies literal text and hands each item's argument and format to AppendArg;
 * that prints texts and objects directly and sends numbers to AppendNumber. Except in hexadecimal,
 * finite numbers are printed from a Decimal, a string of decimal digits with a movable point, so
 * rounding, percent shifts and grouping work on decimal digits instead of binary fractions. The
 * writers add to the end of the output, and no state is kept between calls.
 */
#include "base/Text.h"

#include "base/EngineLog.h"

#include <charconv>
#include <cmath>

namespace base {

namespace {

// A number in decimal digits: 0.d1d2d3... * 10^point.
struct Decimal {
    std::string digits; // no zeros at either end; empty for zero
    int point = 0;
    bool isNegative = false;

    // Leading zeros move the point: "005" with point 3 becomes "5" with point 1, still 5. Zero
    // ends with no digits, which the writers test for.
    void Trim() {
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        size_t zeros = 0;
        while (zeros < digits.size() && digits[zeros] == '0') zeros++;
        digits.erase(0, zeros);
        point -= static_cast<int>(zeros);
        if (digits.empty()) point = 0;
    }

    // Keeps `places` digits after the decimal point; rounds halves away from zero.
    void Round(int places) {
        // The number of leading digits that survive: 9.96 is "996" with point 1, so one place
        // keeps 2. If it is negative, as for 0.04 at no places, the value becomes zero.
        const int keep = point + places;
        if (keep >= static_cast<int>(digits.size())) return;
        const bool up = keep >= 0 && digits[static_cast<size_t>(keep)] >= '5';
        digits.resize(static_cast<size_t>(std::max(keep, 0)));
        if (up) {
            int i = keep - 1;
            while (i >= 0 && digits[static_cast<size_t>(i)] == '9') digits[static_cast<size_t>(i--)] = '0';
            if (i >= 0) {
                digits[static_cast<size_t>(i)]++;
            } else {
                // No digit was kept or all were 9: "99" has become "00", and the new 1 with the
                // moved point turns 9.96 into 10.0.
                digits.insert(digits.begin(), '1');
                point++;
            }
        }
        Trim();
    }

    // Places outside the stored digits read as 0, so the writers need not check the length.
    char At(int place) const { // place 0 is the last digit before the decimal point, -1 the first after it
        const int i = point - 1 - place;
        return i >= 0 && i < static_cast<int>(digits.size()) ? digits[static_cast<size_t>(i)] : '0';
    }
};

// Significant digits kept, few enough to drop the noise of binary fractions: the float 0.1 is
// really 0.100000001..., which seven digits reduce to 0.1.
constexpr int FloatDigits = 7;
constexpr int DoubleDigits = 15;

// The number must be finite, because infinity and NaN have no exponent to split at. With precision
// 7, 1234.5 is written as 1.234500e+03 and gives "12345" with point 4.
Decimal ToDecimal(double number, int precision) {
    char text[64];
    const auto end =
        std::to_chars(text, text + sizeof text, std::fabs(number), std::chars_format::scientific, precision - 1).ptr;
    const std::string_view all(text, static_cast<size_t>(end - text));
    const size_t e = all.find('e');
    Decimal decimal;
    decimal.isNegative = std::signbit(number);
    for (char c : all.substr(0, e))
        if (c != '.') decimal.digits += c;
    int exponent = 0;
    // from_chars accepts a minus sign but no plus, so the plus is skipped.
    std::from_chars(text + e + (text[e + 1] == '+' ? 2 : 1), end, exponent);
    decimal.point = exponent + 1;
    decimal.Trim();
    return decimal;
}

Decimal ToDecimal(const FormatArg& arg) {
    if (arg.kind == FormatArg::Kind::Float) return ToDecimal(arg.number, FloatDigits);
    if (arg.kind == FormatArg::Kind::Double) return ToDecimal(arg.number, DoubleDigits);
    Decimal decimal;
    decimal.isNegative = !arg.isUnsigned && arg.integer < 0;
    const auto bits = static_cast<uint64_t>(arg.integer);
    // Negating the unsigned bits also works for the smallest int64_t, whose magnitude no int64_t
    // can hold.
    decimal.digits = std::to_string(decimal.isNegative ? 0 - bits : bits);
    decimal.point = static_cast<int>(decimal.digits.size());
    decimal.Trim();
    return decimal;
}

// Digits beyond `places` are cut off, not rounded, so callers round first or ask for enough
// places. A value rounded to zero gets no minus sign.
void AppendFixed(std::string& out, const Decimal& decimal, int places, bool groups) {
    if (decimal.isNegative && !decimal.digits.empty()) out += '-';
    for (int place = std::max(decimal.point - 1, 0); place >= 0; place--) {
        out += decimal.At(place);
        if (groups && place > 0 && place % 3 == 0) out += ',';
    }
    if (places > 0) out += '.';
    for (int place = -1; place >= -places; place--) out += decimal.At(place);
}

// Shortest form, with an exponent if the digits don't reach the decimal point.
void AppendGeneral(std::string& out, const Decimal& decimal, int precision) {
    if (decimal.digits.empty()) {
        out += '0';
        return;
    }
    const int exponent = decimal.point - 1;
    // 0.0001 has exponent -4 and prints in full, 0.00001 prints as 1E-05. With precision 3, 1230
    // prints as 1.23E+03.
    if (exponent > -5 && exponent < precision) {
        AppendFixed(out, decimal, std::max(static_cast<int>(decimal.digits.size()) - decimal.point, 0), false);
        return;
    }
    if (decimal.isNegative) out += '-';
    out += decimal.digits[0];
    // The 1 is a start position: all digits after the first follow the point.
    if (decimal.digits.size() > 1) out.append(".").append(decimal.digits, 1);
    out += exponent < 0 ? "E-" : "E+";
    if (std::abs(exponent) < 10) out += '0';
    out += std::to_string(std::abs(exponent));
}

// Custom patterns such as "00", "0.0#", "#,##0" and "0%", with literal text in between.
void AppendPattern(std::string& out, Decimal decimal, std::string_view pattern) {
    struct Place {
        bool isDigit;
        bool isRequired;
        char literal;
    };
    // The pattern is split into places first, because rounding and the first digit both depend on
    // the number of placeholders.
    std::vector<Place> whole, part;
    bool groups = false;
    bool behindPoint = false;
    char quote = 0;
    for (size_t i = 0; i < pattern.size(); i++) {
        const char c = pattern[i];
        auto& places = behindPoint ? part : whole;
        if (quote) {
            if (c == quote)
                quote = 0;
            else
                places.push_back({false, false, c});
        } else if (c == '\'' || c == '"') {
            quote = c;
        } else if (c == '\\' && i + 1 < pattern.size()) {
            places.push_back({false, false, pattern[++i]});
        } else if (c == '0' || c == '#') {
            places.push_back({true, c == '0', c});
        } else if (c == '.' && !behindPoint) {
            behindPoint = true;
        } else if (c == ',') {
            // A comma anywhere turns on grouping and is not printed itself.
            groups = true;
        } else {
            // The shift must come before Round: 0.256 with "0%" becomes 25.6 and prints as 26%.
            if (c == '%') decimal.point += 2;
            places.push_back({false, false, c});
        }
    }
    int digitsBehind = 0;
    for (const Place& place : part) digitsBehind += place.isDigit;
    decimal.Round(digitsBehind);
    // Tested after rounding, so -0.4 with "0" prints 0. The sign precedes literal text too.
    if (decimal.isNegative && !decimal.digits.empty()) out += '-';

    int left = 0;
    for (const Place& place : whole) left += place.isDigit;
    // Places from here up hold only leading zeros, which # skips. Zero is handled apart because a
    // % may have moved its point.
    int shownFrom = std::max(decimal.digits.empty() ? 0 : decimal.point, 0);
    bool started = false;
    for (const Place& place : whole) {
        if (!place.isDigit) {
            out += place.literal;
            continue;
        }
        // The first placeholder also gets all digits to its left.
        const int from = started ? left - 1 : std::max(left, shownFrom) - 1;
        // For 1234567 with "#,##0", the first # prints places 6 to 3 and the other placeholders
        // one each: 1,234,567.
        for (int at = from; at >= left - 1; at--) {
            if (at >= shownFrom && !place.isRequired) continue;
            // Once a 0 has printed a leading zero, later # placeholders must print theirs: zero
            // with "0#" gives 00.
            if (place.isRequired && at >= shownFrom) shownFrom = at + 1;
            out += decimal.At(at);
            if (groups && at > 0 && at % 3 == 0) out += ',';
        }
        started = true;
        left--;
    }

    // The last placeholder that is a 0 or has a nonzero digit at or behind it. Later ones are
    // dropped, and the point too if there is none: "0.0#" prints 1.5, "0.##" prints 3.
    int lastShown = 0;
    int at = 0;
    for (const Place& place : part) {
        if (!place.isDigit) continue;
        at++;
        if (place.isRequired || decimal.At(-at) != '0') lastShown = at;
        for (int behind = at + 1; behind <= digitsBehind && lastShown < at; behind++)
            if (decimal.At(-behind) != '0') lastShown = at;
    }
    if (lastShown > 0) out += '.';
    at = 0;
    for (const Place& place : part) {
        if (!place.isDigit)
            out += place.literal;
        else if (++at <= lastShown)
            out += decimal.At(-at);
    }
}

void AppendHex(std::string& out, const FormatArg& arg, bool upper, int width) {
    uint64_t bits = static_cast<uint64_t>(arg.integer);
    // Removes the sign extension, so a two-byte -1 prints as FFFF. Eight bytes need no mask, and
    // shifting by 64 would be undefined.
    if (arg.bytes < 8) bits &= (uint64_t{1} << (arg.bytes * 8)) - 1;
    char text[16];
    const auto end = std::to_chars(text, text + sizeof text, bits, 16).ptr;
    for (int missing = width - static_cast<int>(end - text); missing > 0; missing--) out += '0';
    for (const char* c = text; c < end; c++) out += upper && *c >= 'a' ? static_cast<char>(*c - 'a' + 'A') : *c;
}

void AppendNumber(std::string& out, const FormatArg& arg, std::string_view spec) {
    const bool isInteger = arg.kind == FormatArg::Kind::Integer;
    if (!isInteger && !std::isfinite(arg.number)) {
        out += std::isnan(arg.number) ? "NaN" : arg.number > 0 ? "Infinity" : "-Infinity";
        return;
    }
    // Clearing this bit makes letters upper-case. It turns 0 and # into characters that match no
    // case below, so they reach AppendPattern.
    const char letter = spec.empty() ? 'G' : static_cast<char>(spec[0] & ~0x20);
    int precision = -1;
    if (spec.size() > 1) {
        const auto [end, error] = std::from_chars(spec.data() + 1, spec.data() + spec.size(), precision);
        // Unless a number from 0 to 99 follows the first character, the whole format is a custom
        // pattern, such as "0.0".
        if (error != std::errc() || end != spec.data() + spec.size() || precision < 0 || precision > 99) {
            AppendPattern(out, ToDecimal(arg), spec);
            return;
        }
    }

    Decimal decimal = ToDecimal(arg);
    switch (letter) {
    case 'G': {
        // The largest uint64_t has 20 digits, so an integer without a precision never gets an
        // exponent.
        const int digits = isInteger ? 20 : arg.kind == FormatArg::Kind::Float ? FloatDigits : DoubleDigits;
        // Round adds the point again, so at most `precision` significant digits remain.
        if (precision > 0) decimal.Round(precision - decimal.point);
        AppendGeneral(out, decimal, precision > 0 ? precision : digits);
        return;
    }
    case 'D':
        if (!isInteger) break;
        if (decimal.isNegative) out += '-';
        // A zero still prints one digit, so D3 gives 000. The sign goes before the padding and is
        // then cleared, or AppendFixed would repeat it: -5 gives -005.
        for (int missing = precision - std::max(decimal.point, 1); missing > 0; missing--) out += '0';
        decimal.isNegative = false;
        AppendFixed(out, decimal, 0, false);
        return;
    case 'X':
        if (!isInteger) break;
        AppendHex(out, arg, spec[0] == 'X', precision);
        return;
    case 'P':
        // Zero must keep point 0, or AppendFixed would print 00.00%.
        if (!decimal.digits.empty()) decimal.point += 2;
        [[fallthrough]];
    case 'F':
    case 'N':
        if (precision < 0) precision = 2;
        decimal.Round(precision);
        AppendFixed(out, decimal, precision, letter != 'F');
        if (letter == 'P') out += '%';
        return;
    }
    AppendPattern(out, decimal, spec);
}

} // namespace

// Null prints nothing; texts and objects ignore the format.
void AppendArg(std::string& out, const FormatArg& arg, std::string_view spec) {
    switch (arg.kind) {
    case FormatArg::Kind::Null: return;
    case FormatArg::Kind::Text: out += arg.text; return;
    case FormatArg::Kind::Other: out += arg.print(arg.object); return;
    case FormatArg::Kind::Integer:
        if (arg.print && (spec.empty() || spec == "G" || spec == "g")) {
            out += arg.print(arg.object);
            return;
        }
        break;
    default:
        // Numbers with their own text, such as enumerations, use it if there is no format.
        if (arg.print && spec.empty()) {
            out += arg.print(arg.object);
            return;
        }
    }
    AppendNumber(out, arg, spec);
}

bool TryFormatArgs(std::string& out, std::string_view pattern, std::span<const FormatArg> args) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); i++) {
        const char c = pattern[i];
        if (c != '{' && c != '}') {
            text += c;
            continue;
        }
        if (i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            i++;
            continue;
        }
        // The first closing brace ends the item, so a format can't contain one. A single closing
        // brace outside an item makes the pattern invalid.
        const size_t close = c == '{' ? pattern.find('}', i) : std::string_view::npos;
        if (close == std::string_view::npos) return false;
        const std::string_view inside = pattern.substr(i + 1, close - i - 1);
        // Without a colon the item's end stands in, and without a comma the colon does. Commas
        // behind the colon belong to the format: "0:#,##0" gives 1 for both.
        const size_t colon = std::min(inside.find(':'), inside.size());
        const size_t comma = std::min(inside.substr(0, colon).find(','), colon);

        const auto readInt = [](std::string_view digits, int& value) {
            while (!digits.empty() && digits.front() == ' ') digits.remove_prefix(1);
            while (!digits.empty() && digits.back() == ' ') digits.remove_suffix(1);
            const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
            return error == std::errc() && end == digits.data() + digits.size();
        };
        int index = 0;
        int width = 0;
        if (!readInt(inside.substr(0, comma), index) || index < 0 || static_cast<size_t>(index) >= args.size())
            return false;
        if (comma < colon &&
            (!readInt(inside.substr(comma + 1, colon - comma - 1), width) || width < -1000 || width > 1000))
            return false;

        const size_t start = text.size();
        AppendArg(text, args[static_cast<size_t>(index)],
                  colon < inside.size() ? inside.substr(colon + 1) : std::string_view());
        const size_t length = text.size() - start;
        // A positive width pads on the left, a negative one on the right: 42 with width 5 gets
        // three spaces in front. The length counts bytes, and longer text is not cut.
        if (static_cast<size_t>(std::abs(width)) > length)
            text.insert(width > 0 ? start : text.size(), static_cast<size_t>(std::abs(width)) - length, ' ');
        i = close;
    }
    out += text;
    return true;
}

std::string FormatArgs(std::string_view pattern, std::span<const FormatArg> args) {
    std::string out;
    if (TryFormatArgs(out, pattern, args)) return out;
    // Concatenated because Format would lead back into this function.
    EngineLog::Warning("A text can't be formatted with " + std::to_string(args.size()) +
                       " values: " + std::string(pattern));
    return std::string(pattern);
}

std::string FormatValues(std::string_view pattern, std::span<const Value> args) {
    std::vector<FormatArg> list;
    list.reserve(args.size());
    for (const Value& value : args) list.push_back(value.Arg());
    return FormatArgs(pattern, list);
}

} // namespace base
