// Version 1.1 of the CityHash functions, over bytes. A text is hashed as the bytes of its ISO-8859-1 form.
#pragma once

#include <cstdint>
#include <string_view>

namespace client {
struct UInt128;
}

namespace client::SyncProtocol {

uint32_t CityHash32(std::string_view bytes);
uint64_t CityHash64(std::string_view bytes);
uint64_t CityHash64(std::string_view bytes, uint64_t seed);
uint64_t CityHash64(std::string_view bytes, uint64_t seed0, uint64_t seed1);
UInt128 CityHash128(std::string_view bytes);
UInt128 CityHash128(std::string_view bytes, const UInt128& seed);

} // namespace client::SyncProtocol
