// A player's id as players see and type it: on the share card, in the search for friends, in a default name.
//
//   LongToBase32(10000123) == "TWBPV"
//   Base32ToLong("twbpv", id)     in either case; false when it can't be a code
//
// The digits are reversed first, so that consecutive ids get codes that differ at the start.
//
// Codes once lost the trailing zeros of an id: 101, 1010 and 10100 had the same one. Players may still pass on such a
// code, so a search uses PlayersWithCode.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace framework {

std::string LongToBase32(int64_t num);
bool Base32ToLong(std::string_view base32Str, int64_t& result);
// All ids that a player may mean by this text: the code's own, those that had the same code before, and the plain
// number.
std::vector<int64_t> PlayersWithCode(std::string_view text);

// 1230 gives 321. Throws ArgumentException if the result overflows 64 bits.
int64_t ReverseInt64(int64_t v);
// Reverses by code point.
std::string Reverse(std::string_view s);

} // namespace framework
