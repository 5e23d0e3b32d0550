/*
 * Decodes and encodes MessagePack one value at a time. Each value starts with a lead byte that
 * gives its kind and sometimes its content or length; longer forms follow it with big-endian
 * bytes. The reader moves one position through a buffer it does not own, checking the remaining
 * bytes before it advances, and Skip combines Peek with the typed readers to pass over whole
 * trees. The writer appends to a string and picks the form by value or size.
 */
#include "base/MessagePack.h"

namespace base {

// The typed readers consume the lead byte before they reject it, so for a wrong kind the position
// is one past the start of the value.
void MessagePackReader::Fail(const char* why) const {
    throw FormatException("not readable at byte " + std::to_string(Position()) + ": " + why);
}

// Looks at the lead byte without consuming it.
MessagePackReader::Type MessagePackReader::Peek() const {
    if (at_ == end_) Fail("it ends too early");
    const uint8_t lead = *at_;
    if (lead < 0x80 || lead >= 0xE0) return Type::Integer;
    if (lead < 0x90) return Type::Map;
    if (lead < 0xA0) return Type::Array;
    if (lead < 0xC0) return Type::Text;
    switch (lead) {
    case 0xC0: return Type::Nil;
    case 0xC2:
    case 0xC3: return Type::Bool;
    case 0xC4:
    case 0xC5:
    case 0xC6: return Type::Binary;
    case 0xCA:
    case 0xCB: return Type::Float;
    case 0xD9:
    case 0xDA:
    case 0xDB: return Type::Text;
    case 0xDC:
    case 0xDD: return Type::Array;
    case 0xDE:
    case 0xDF: return Type::Map;
    case 0xC1: Fail("an unknown kind of value");
    // Left over here are 0xC7 to 0xC9 and 0xD4 to 0xD8, which are extensions, and 0xCC to 0xD3,
    // the integers.
    default: return lead >= 0xCC && lead <= 0xD3 ? Type::Integer : Type::Extension;
    }
}

bool MessagePackReader::Bool() {
    const uint8_t lead = Next();
    if (lead != 0xC2 && lead != 0xC3) Fail("a yes or no was expected");
    return lead == 0xC3;
}

// Returns 64 bits plus a sign flag, so that the full unsigned range fits through int64_t. 0xCF
// followed by eight 0xFF bytes gives number -1 with isNegative false: Int<uint64_t> casts it back
// to the largest value, while Int<int64_t> rejects it.
MessagePackReader::Integer MessagePackReader::LongInteger() {
    const uint8_t lead = Next();
    const auto plain = [](uint64_t number) { return Integer{static_cast<int64_t>(number), false}; };
    // A signed form may hold a number that isn't negative: 0xD0 0x05 is 5 and can still be read
    // into an unsigned type.
    const auto negative = [](int64_t number) { return Integer{number, number < 0}; };
    if (lead < 0x80) return plain(lead);
    // The lead byte is the number itself: 0xFF is -1 and 0xE0 is -32.
    if (lead >= 0xE0) return negative(static_cast<int8_t>(lead));
    switch (lead) {
    case 0xCC: return plain(Big<uint8_t>());
    case 0xCD: return plain(Big<uint16_t>());
    case 0xCE: return plain(Big<uint32_t>());
    case 0xCF: return plain(Big<uint64_t>());
    case 0xD0: return negative(static_cast<int8_t>(Big<uint8_t>()));
    // The cast to the signed type of the same width must come first, as it extends the sign:
    // 0xFF38 becomes -200, not 65336.
    case 0xD1: return negative(static_cast<int16_t>(Big<uint16_t>()));
    case 0xD2: return negative(static_cast<int32_t>(Big<uint32_t>()));
    case 0xD3: return negative(static_cast<int64_t>(Big<uint64_t>()));
    default: Fail("a whole number was expected");
    }
}

double MessagePackReader::Double() {
    if (at_ == end_) Fail("it ends too early");
    if (*at_ == 0xCA) {
        at_++;
        return std::bit_cast<float>(Big<uint32_t>());
    }
    if (*at_ == 0xCB) {
        at_++;
        return std::bit_cast<double>(Big<uint64_t>());
    }
    const Integer value = LongInteger();
    // Goes through uint64_t so that numbers above INT64_MAX don't turn negative.
    return value.isNegative ? static_cast<double>(value.number)
                            : static_cast<double>(static_cast<uint64_t>(value.number));
}

std::string_view MessagePackReader::Take(uint64_t length) {
    if (length > static_cast<uint64_t>(end_ - at_)) Fail("a text is longer than what is left");
    const std::string_view taken(reinterpret_cast<const char*>(at_), length);
    at_ += length;
    return taken;
}

size_t MessagePackReader::Count(uint64_t count, size_t valuesEach) {
    // A value takes at least one byte and a map entry two, so three entries with five bytes left
    // fail here, before a caller reserves room. Counts have at most 32 bits, so the product can't
    // overflow.
    if (count * valuesEach > static_cast<uint64_t>(end_ - at_)) Fail("a list is longer than what is left");
    return count;
}

std::string_view MessagePackReader::Text() {
    const uint8_t lead = Next();
    // The low five bits are the length: 0xA5 takes five bytes.
    if (lead >= 0xA0 && lead < 0xC0) return Take(lead & 0x1F);
    switch (lead) {
    case 0xD9: return Take(Big<uint8_t>());
    case 0xDA: return Take(Big<uint16_t>());
    case 0xDB: return Take(Big<uint32_t>());
    default: Fail("a text was expected");
    }
}

std::string_view MessagePackReader::Binary() {
    switch (Next()) {
    case 0xC4: return Take(Big<uint8_t>());
    case 0xC5: return Take(Big<uint16_t>());
    case 0xC6: return Take(Big<uint32_t>());
    default: Fail("bytes were expected");
    }
}

size_t MessagePackReader::Array() {
    const uint8_t lead = Next();
    if (lead >= 0x90 && lead < 0xA0) return Count(lead & 0x0F, 1);
    switch (lead) {
    case 0xDC: return Count(Big<uint16_t>(), 1);
    case 0xDD: return Count(Big<uint32_t>(), 1);
    default: Fail("a list was expected");
    }
}

size_t MessagePackReader::Map() {
    const uint8_t lead = Next();
    if (lead >= 0x80 && lead < 0x90) return Count(lead & 0x0F, 2);
    switch (lead) {
    case 0xDE: return Count(Big<uint16_t>(), 2);
    case 0xDF: return Count(Big<uint32_t>(), 2);
    default: Fail("a map was expected");
    }
}

void MessagePackReader::Skip() {
    Skip(0);
}

void MessagePackReader::Skip(int depth) {
    // The outermost value has depth 0, so a value inside 64 lists still passes and one inside 65
    // fails.
    if (depth > DeepestNesting)
        Fail(("This msgpack sequence has an object graph that exceeds the maximum depth allowed of " +
              std::to_string(DeepestNesting) + ".")
                 .c_str());
    switch (Peek()) {
    case Type::Nil: Nil(); return;
    case Type::Bool: Bool(); return;
    case Type::Integer: LongInteger(); return;
    case Type::Float: Double(); return;
    case Type::Text: Text(); return;
    case Type::Binary: Binary(); return;
    case Type::Array:
        for (size_t left = Array(); left > 0; left--) Skip(depth + 1);
        return;
    case Type::Map:
        // Keys and values are skipped alike, so a map of three entries is six values.
        for (size_t left = Map() * 2; left > 0; left--) Skip(depth + 1);
        return;
    case Type::Extension: {
        const uint8_t lead = Next();
        // 0xD4 to 0xD8 imply lengths of 1, 2, 4, 8 and 16 bytes; the others store the length after
        // the lead byte.
        const uint64_t length = lead >= 0xD4   ? uint64_t{1} << (lead - 0xD4)
                                : lead == 0xC7 ? Big<uint8_t>()
                                : lead == 0xC8 ? Big<uint16_t>()
                                               : Big<uint32_t>();
        // The extra byte is the extension's type: 0xD6 has four bytes of data, so five are taken.
        Take(length + 1);
        return;
    }
    }
}

void MessagePackWriter::Int(int64_t value) {
    // The unsigned forms reach further at the same width: 200 fits in 0xCC and one byte, where a
    // signed form would need two.
    if (value >= 0) return UInt(static_cast<uint64_t>(value));
    if (value >= -32)
        Put(static_cast<int>(value));
    else if (value >= INT8_MIN)
        Big(0xD0, static_cast<uint8_t>(value));
    else if (value >= INT16_MIN)
        Big(0xD1, static_cast<uint16_t>(value));
    else if (value >= INT32_MIN)
        Big(0xD2, static_cast<uint32_t>(value));
    else
        Big(0xD3, static_cast<uint64_t>(value));
}

void MessagePackWriter::UInt(uint64_t value) {
    if (value < 0x80)
        Put(static_cast<int>(value));
    else if (value <= UINT8_MAX)
        Big(0xCC, static_cast<uint8_t>(value));
    else if (value <= UINT16_MAX)
        Big(0xCD, static_cast<uint16_t>(value));
    else if (value <= UINT32_MAX)
        Big(0xCE, static_cast<uint32_t>(value));
    else
        Big(0xCF, value);
}

void MessagePackWriter::Float(float value) {
    Big(0xCA, std::bit_cast<uint32_t>(value));
}

void MessagePackWriter::Double(double value) {
    Big(0xCB, std::bit_cast<uint64_t>(value));
}

void MessagePackWriter::Text(std::string_view value) {
    if (value.size() < 32)
        Put(0xA0 | static_cast<int>(value.size()));
    else if (value.size() <= UINT8_MAX)
        Big(0xD9, static_cast<uint8_t>(value.size()));
    else if (value.size() <= UINT16_MAX)
        Big(0xDA, static_cast<uint16_t>(value.size()));
    else
        Big(0xDB, static_cast<uint32_t>(value.size()));
    bytes_ += value;
}

void MessagePackWriter::Binary(std::string_view value) {
    // Unlike text, bytes have no form with the length in the lead byte, so an empty value still
    // takes two bytes, 0xC4 0x00.
    if (value.size() <= UINT8_MAX)
        Big(0xC4, static_cast<uint8_t>(value.size()));
    else if (value.size() <= UINT16_MAX)
        Big(0xC5, static_cast<uint16_t>(value.size()));
    else
        Big(0xC6, static_cast<uint32_t>(value.size()));
    bytes_ += value;
}

// Writes only the header; the caller must then write exactly count values. 15 gives 0x9F, 16 gives
// 0xDC 0x00 0x10.
void MessagePackWriter::Array(size_t count) {
    if (count < 16)
        Put(0x90 | static_cast<int>(count));
    else if (count <= UINT16_MAX)
        Big(0xDC, static_cast<uint16_t>(count));
    else
        Big(0xDD, static_cast<uint32_t>(count));
}

// The count is in entries, so twice as many values must follow, each key before its value.
void MessagePackWriter::Map(size_t count) {
    if (count < 16)
        Put(0x80 | static_cast<int>(count));
    else if (count <= UINT16_MAX)
        Big(0xDE, static_cast<uint16_t>(count));
    else
        Big(0xDF, static_cast<uint32_t>(count));
}

} // namespace base
