// The tokens that a player has in a run. Changes are reported to the battle core and the client.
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
    // In order of acquisition.
    const OrderedMap<Token, FP>& Tokens() const { return tokens_; }

    void SetToken(Token type, FP value);
    void AddToken(Token type, FP addition, bool riseEvent);
    void NoticeTokenChange(Token type, int32_t addition, int32_t total);
    // Applies the player's score bonus from perception.
    void UpdateScoreWithExtra();

private:
    RGPlayer* client_;
    OrderedMap<Token, FP> tokens_;
};

} // namespace battle
