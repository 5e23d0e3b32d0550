// Verifies that a hot-patch file comes from the publisher. Each file is signed together with its name, so it can be
// neither modified nor substituted for another. The signature is stored beside it, with the extension "sig".
#pragma once

#include <string>
#include <string_view>

namespace framework {

class PatchSeal {
public:
    // The publisher's public key (Ed25519, 32 bytes). Without it every file is rejected.
    static void SetKey(std::string publicKey);
    static bool IsGenuine(std::string_view name, std::string_view bytes, std::string_view signature);
};

} // namespace framework
