/*
 * Converts JSON numbers, arrays and texts to vectors and colours, and returns the caller's usual
 * value for other kinds.
 */
#include "platform/render/JsonValues.h"

#include <charconv>

namespace platform {

Vector3 JsonValues::Vector(const base::Json& json, Vector3 usual) {
    if (json.IsNumber()) return Vector3::One() * Number(json, 0);
    if (!json.IsArray()) return usual;
    return {Number(json[0], usual.x), Number(json[1], usual.y), Number(json[2], usual.z)};
}

Color JsonValues::Colour(const base::Json& json, Color usual) {
    if (json.IsNumber()) return Color::Hex(static_cast<uint32_t>(json.AsUInt()));
    if (!json.IsString()) return usual;
    const std::string& text = json.AsString();
    const char* const end = text.data() + text.size();
    uint32_t bits = 0;
    const bool hasOpacity = text.size() == 9;
    // Parsing stops at the first character that isn't a hexadecimal digit, so a text like
    // "#12G456" doesn't reach the end and is rejected.
    if ((text.size() != 7 && !hasOpacity) || text[0] != '#' ||
        std::from_chars(text.data() + 1, end, bits, 16).ptr != end)
        throw base::FormatException(text + " is not a colour");
    // "#FF504080" splits into the colour FF5040 and the opacity 128 / 255, about 0.5.
    return hasOpacity ? Color::Hex(bits >> 8, static_cast<float>(bits & 255) / 255) : Color::Hex(bits);
}

} // namespace platform
