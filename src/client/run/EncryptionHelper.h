// Encrypts a run's local files so that the player can't edit them: AES-CBC with PKCS#7 padding. The key (16, 24 or 32
// bytes) comes from the server and is never stored.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace client {

class EncryptionHelper {
public:
    explicit EncryptionHelper(std::string key) : key_(std::move(key)) {}

    // Return nullopt if the key has another length, or if the padding is wrong after decryption.
    std::optional<std::string> Encrypt(std::string_view plainBytes) const { return Run(plainBytes, true); }
    std::optional<std::string> Decrypt(std::string_view cipherBytes) const { return Run(cipherBytes, false); }

private:
    std::optional<std::string> Run(std::string_view bytes, bool encrypts) const;

    const std::string key_;
};

} // namespace client
