// The binary encoding of run records: numbers are little-endian, strings and arrays begin with their length, and a
// record is the concatenation of its fields.
//
//   Stream stream;
//   Write<int32_t>(stream, 7);
//   WriteString(stream, "name");
//   stream.position = 0;
//   const auto number = Read<int32_t>(stream);        throws FormatException at the end
#pragma once

#include "base/Exceptions.h"

#include <bit>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace client::SyncProtocol {

// Bytes in memory. Writing appends.
struct Stream {
    std::string bytes;
    size_t position = 0; // of the next read

    size_t Left() const { return bytes.size() - position; }
    std::string_view ReadBlock(size_t size);
};

template <class T>
requires std::is_arithmetic_v<T>
void Write(Stream& stream, T value) {
    static_assert(std::endian::native == std::endian::little);
    stream.bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}
template <class T>
requires std::is_arithmetic_v<T> T Read(Stream& stream) {
    T value;
    stream.ReadBlock(sizeof value).copy(reinterpret_cast<char*>(&value), sizeof value);
    return value;
}

inline constexpr size_t LongestString = 10 << 20;
void WriteString(Stream& stream, std::string_view text);
std::string ReadString(Stream& stream);

// At most 32767 numbers.
void WriteInt32Array(Stream& stream, const std::vector<int32_t>& numbers);
std::vector<int32_t> ReadInt32Array(Stream& stream);

} // namespace client::SyncProtocol
