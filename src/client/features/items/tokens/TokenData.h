// An amount of a currency or counter.
#pragma once

#include "client/features/items/stuff/IconStuff.h"
#include "config/enums/Token.h"

namespace client {

class TokenData final : public EnumStuff {
public:
    // The id doubles as the enum value. The cast accepts any integer, so only IsConfigured tells
    // whether the id names a token.
    explicit TokenData(int32_t id) : EnumStuff(config::GoodsType::Token, id, static_cast<config::Token>(id)) {}

    config::Token Token() const { return static_cast<config::Token>(ID); }
    bool NumToAbbr() const override;
    bool IsConfigured() const override { return IsNamed(Token()); }
};

} // namespace client
