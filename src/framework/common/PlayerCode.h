// A player's id as players see and type it: on the share card, in the search for friends, in a default name.
//
//   LongToBase32(10000123) == "TWBPV"
//   Base32ToLong("twbpv", id)     in either case; false when it can't be a code
//
// The digits are turned round first, so that the codes of neighbours differ at the beginning. Zeros at the end of an id
// are lost on the way.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

std::string LongToBase32(int64_t num);
bool Base32ToLong(std::string_view base32Str, int64_t& result);

// 1230 gives 321. What is no 64-bit number then throws ArgumentException.
int64_t ReverseInt64(int64_t v);
// Letter by letter.
std::string Reverse(std::string_view s);

} // namespace framework
