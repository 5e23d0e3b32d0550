// Encrypts what a run leaves on the device, so that it is played and not written. AES with chained blocks; the key is
// the server's, of 16, 24 or 32 bytes, and never stored.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace client {

class EncryptionHelper {
public:
    explicit EncryptionHelper(std::string key) : key_(std::move(key)) {}

    // Nothing without a proper key, or for bytes that another key made.
    std::optional<std::string> Encrypt(std::string_view plainBytes) const { return Run(plainBytes, true); }
    std::optional<std::string> Decrypt(std::string_view cipherBytes) const { return Run(cipherBytes, false); }

private:
    std::optional<std::string> Run(std::string_view bytes, bool encrypts) const;

    const std::string key_;
};

} // namespace client
