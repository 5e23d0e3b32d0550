/*
 * Runs AES-CBC in either direction through one OpenSSL sequence of init, update and final, with
 * the key's length choosing the cipher.
 */
#include "client/run/EncryptionHelper.h"

#include <openssl/evp.h>

#include <climits>
#include <memory>

namespace client {

namespace {

// AES takes 16 bytes of this; the 17th is the string's terminator. Files must be decrypted with
// the same bytes they were encrypted with.
constexpr unsigned char InitVector[17] = "Nodford/snapshot";

const EVP_CIPHER* CipherFor(size_t keySize) {
    switch (keySize) {
    case 16: return EVP_aes_128_cbc();
    case 24: return EVP_aes_192_cbc();
    case 32: return EVP_aes_256_cbc();
    default: return nullptr;
    }
}

} // namespace

std::optional<std::string> EncryptionHelper::Run(std::string_view bytes, bool encrypts) const {
    const EVP_CIPHER* cipher = CipherFor(key_.size());
    // OpenSSL takes and returns lengths as int, so the limit leaves room for the padding.
    if (!cipher || bytes.size() > INT_MAX / 2) return std::nullopt;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    const auto* key = reinterpret_cast<const unsigned char*>(key_.data());
    // Padding can add up to one block: 20 plain bytes become 32, within the 36 reserved here, and
    // the resize below cuts the rest.
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, 0);
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0;
    int rest = 0;
    const bool isDone =
        EVP_CipherInit_ex(context.get(), cipher, nullptr, key, InitVector, encrypts) == 1 &&
        EVP_CipherUpdate(context.get(), out, &size, reinterpret_cast<const unsigned char*>(bytes.data()),
                         static_cast<int>(bytes.size())) == 1 &&
        EVP_CipherFinal_ex(context.get(), out + size, &rest) == 1;
    if (!isDone) return std::nullopt;
    result.resize(static_cast<size_t>(size + rest));
    return result;
}

} // namespace client
