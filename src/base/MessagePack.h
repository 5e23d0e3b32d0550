// MessagePack, written and read value by value.
//
//   MessagePackWriter writer;                 MessagePackReader reader(writer.Bytes());
//   writer.Array(2);                          size_t count = reader.Array();
//   writer.Int(7);                            int32_t id = reader.Int<int32_t>();
//   writer.Text("seven");                     std::string_view name = reader.Text();
//
// Mismatched or truncated data throws FormatException. A count never exceeds the remaining bytes, so it is safe to
// reserve; nesting is limited.
#pragma once

#include "base/Exceptions.h"

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <limits>
#include <string>
#include <string_view>

namespace base {

class MessagePackReader {
public:
    enum class Type : uint8_t { Nil, Bool, Integer, Float, Text, Binary, Array, Map, Extension };
    static constexpr int DeepestNesting = 64;

    MessagePackReader() = default;
    explicit MessagePackReader(std::string_view bytes) : at_(Begin(bytes)), end_(at_ + bytes.size()), begin_(at_) {}

    bool IsAtEnd() const { return at_ == end_; }
    size_t Position() const { return static_cast<size_t>(at_ - begin_); }
    Type Peek() const;

    // Consumes the next value and returns true if it is nil.
    bool Nil() {
        if (at_ == end_ || *at_ != 0xC0) return false;
        at_++;
        return true;
    }
    bool Bool();
    template <std::integral T>
    T Int() {
        // Most numbers are a single byte.
        if (at_ != end_ && *at_ < 0x80) return static_cast<T>(*at_++);
        const Integer value = LongInteger();
        const bool fits =
            value.isNegative
                ? std::is_signed_v<T> && value.number >= static_cast<int64_t>(std::numeric_limits<T>::min())
                : static_cast<uint64_t>(value.number) <= static_cast<uint64_t>(std::numeric_limits<T>::max());
        if (!fits) Fail("a number is too large for its field");
        return static_cast<T>(value.number);
    }
    // Integers read as floating-point numbers too.
    float Float() { return static_cast<float>(Double()); }
    double Double();
    // The view points into the reader's buffer.
    std::string_view Text();
    std::string_view Binary();
    size_t Array();
    size_t Map();
    void Skip();

    [[noreturn]] void Fail(const char* why) const;

private:
    struct Integer {
        int64_t number;
        bool isNegative;
    };
    static const uint8_t* Begin(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }
    Integer LongInteger();
    uint8_t Next() {
        if (at_ == end_) Fail("it ends too early");
        return *at_++;
    }
    template <class T>
    T Big() {
        if (static_cast<size_t>(end_ - at_) < sizeof(T)) Fail("it ends too early");
        T value = 0;
        for (size_t i = 0; i < sizeof(T); i++) value = static_cast<T>(value << 8 | *at_++);
        return value;
    }
    std::string_view Take(uint64_t length);
    size_t Count(uint64_t count, size_t valuesEach);
    void Skip(int depth);

    const uint8_t* at_ = nullptr;
    const uint8_t* end_ = nullptr;
    const uint8_t* begin_ = nullptr;
};

// Writes every value in its shortest encoding.
class MessagePackWriter {
public:
    void Nil() { Put(0xC0); }
    void Bool(bool value) { Put(value ? 0xC3 : 0xC2); }
    void Int(int64_t value);
    void UInt(uint64_t value);
    void Float(float value);
    void Double(double value);
    void Text(std::string_view value);
    void Binary(std::string_view value);
    void Array(size_t count);
    void Map(size_t count);

    const std::string& Bytes() const { return bytes_; }
    std::string Take() { return std::move(bytes_); }

private:
    void Put(int byte) { bytes_ += static_cast<char>(byte); }
    template <class T>
    void Big(int lead, T value) {
        Put(lead);
        for (int shift = static_cast<int>(sizeof(T)) * 8 - 8; shift >= 0; shift -= 8)
            Put(static_cast<uint8_t>(value >> shift));
    }

    std::string bytes_;
};

} // namespace base
