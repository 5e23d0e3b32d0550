// Whether a hot-patch file comes from the publisher: each is signed together with its name, so that nobody can change
// one or put it in the place of another. The signature lies beside it, with the extension "sig".
#pragma once

#include <string>
#include <string_view>

namespace framework {

class PatchSeal {
public:
    // The publisher's public key (Ed25519, 32 bytes). Without one nothing is genuine.
    static void SetKey(std::string publicKey);
    static bool IsGenuine(std::string_view name, std::string_view bytes, std::string_view signature);
};

} // namespace framework
