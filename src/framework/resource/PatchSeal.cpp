/*
 * Checks an Ed25519 signature over a file's name and contents with OpenSSL, using one key shared
 * by the process. SetKey must run before the first check.
 */
#include "framework/resource/PatchSeal.h"

#include <openssl/evp.h>

#include <memory>

namespace framework {

namespace {

std::string& Key() {
    static std::string key;
    return key;
}

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

} // namespace

void PatchSeal::SetKey(std::string publicKey) {
    Key() = std::move(publicKey);
}

bool PatchSeal::IsGenuine(std::string_view name, std::string_view bytes, std::string_view signature) {
    // Null if the key isn't 32 bytes long, which makes the check fail.
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Bytes(Key()), Key().size()), &EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    // The signer must build exactly this text: name, line feed, contents.
    const std::string signedText = std::string(name) + "\n" + std::string(bytes);
    // Ed25519 takes no separate digest, hence the null arguments. Errors can be negative, so
    // results are compared with 1.
    return key && context && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), Bytes(signature), signature.size(), Bytes(signedText), signedText.size()) ==
               1;
}

} // namespace framework
