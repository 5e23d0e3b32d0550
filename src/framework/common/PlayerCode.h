// A player's id as players see and type it: on the share card, in the search for friends, in a default name.
//
//   LongToBase32(10000123) == "TWBPV"
//   Base32ToLong("twbpv", id)     in either case; false when it can't be a code
//
// The digits are reversed first, so that consecutive ids get codes that differ at the start. Trailing zeros of an id
// are lost.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

std::string LongToBase32(int64_t num);
bool Base32ToLong(std::string_view base32Str, int64_t& result);

// 1230 gives 321. Throws ArgumentException if the result overflows 64 bits.
int64_t ReverseInt64(int64_t v);
// Reverses by code point.
std::string Reverse(std::string_view s);

} // namespace framework
