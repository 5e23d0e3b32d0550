/*
 * Hashes bytes with OpenSSL and spells the result two digits per byte, high half first, so that
 * the byte 0x0f becomes "0f" and the text is twice as long as the hash.
 */
#include "base/Digest.h"

#include <openssl/evp.h>

namespace base {

namespace {

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &length, kind, nullptr);
    std::string text;
    for (unsigned i = 0; i < length; i++) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

} // namespace

std::string Sha256(std::string_view bytes) {
    return Digest(EVP_sha256(), bytes);
}
std::string Md5(std::string_view bytes) {
    return Digest(EVP_md5(), bytes);
}

} // namespace base
