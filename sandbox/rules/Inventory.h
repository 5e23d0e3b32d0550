// What a player owns, and the one way things come and go.
#pragma once

#include "config/Config.h"
#include "config/enums/GoodsType.h"
#include "config/enums/Token.h"
#include "sandbox/Account.h"

#include <cstdint>
#include <vector>

namespace sandbox {

using config::GoodsType;
using config::Token;

// The tables that the client plays by.
const config::Config& Tables();

// Adds a thing to what the player owns, and answers it as replies tell of it: each piece of equipment, weapon and stone
// is one with an id of its own.
std::vector<Stuff> Give(Account& account, GoodsType type, int32_t id, int32_t num);
void Give(Account& account, GoodsType type, int32_t id, int32_t num, std::vector<Stuff>& told);

int32_t Owned(Account& account, GoodsType type, int32_t id);
// False, and nothing taken, when there isn't enough. Of tokens and fodder.
bool Take(Account& account, GoodsType type, int32_t id, int32_t num);

const Hero* FindHero(Account& account, int32_t id);
// Throws when there is none: look first.
Hero& ChangeHero(Account& account, int32_t id);

} // namespace sandbox
