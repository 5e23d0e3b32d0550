// The tokens that a player has in a run. Every change is told to the core and to the client.
#pragma once

#include "base/OrderedMap.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/enums/Token.h"

namespace battle {

class Inventory {
public:
    explicit Inventory(RGPlayer* client) : client_(client) {}

    int32_t GetToken(Token type) const { return GetTokenFP(type).ToInt(); }
    FP GetTokenFP(Token type) const { return tokens_.GetOr(type); }
    // In the order in which the tokens came.
    const OrderedMap<Token, FP>& Tokens() const { return tokens_; }

    void SetToken(Token type, FP value);
    void AddToken(Token type, FP addition, bool riseEvent);
    void NoticeTokenChange(Token type, int32_t addition, int32_t total);
    // The score with what the player's perception adds to it.
    void UpdateScoreWithExtra();

private:
    RGPlayer* client_;
    OrderedMap<Token, FP> tokens_;
};

} // namespace battle
