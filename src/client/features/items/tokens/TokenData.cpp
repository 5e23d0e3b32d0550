/*
 * Registers how a token item is built from its id, and decides which tokens may show shortened
 * amounts.
 */
#include "client/features/items/tokens/TokenData.h"

#include "client/debug/ARPGDebugConfig.h"
#include "client/features/items/stuff/StuffKinds.h"

namespace client {

STUFF_KIND(
    Token, .Make = [](int32_t id) {
        Ref<StuffData> token = MakeStuff<TokenData>(id);
        if (!token->IsConfigured()) GAME_ERROR("错误的Type:{0}", id);
        return token;
    })

bool TokenData::NumToAbbr() const {
    using enum config::Token;
    const config::Token token = Token();
    // With the debug switch off no token is abbreviated; with it on, these four still show every
    // digit.
    return ARPGDebugConfig::IsEnableNumToAbbr && token != Gem && token != Energy && token != CharacterExp &&
           token != VorlaCoin;
}

} // namespace client
