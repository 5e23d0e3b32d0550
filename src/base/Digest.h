// Digests of bytes as lower-case hexadecimal digits.
#pragma once

#include <string>
#include <string_view>

namespace base {

std::string Sha256(std::string_view bytes); // 64 digits
std::string Md5(std::string_view bytes);    // 32 digits; for checksums, not for secrets

} // namespace base
