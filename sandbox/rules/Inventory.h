// What a player owns, and the one way things come and go.
//
//   if (!Pay(account, GoodsOf(row->CostGoodsType, row->CostGoodsID, row->CostGoodsNum))) return
//   Code::DrawCostNotEnough; reply.Reward = Give(account, GoodsOf(row->RewardGoodsType, row->RewardGoodsID,
//   row->RewardGoodsNum));
#pragma once

#include "config/Config.h"
#include "config/GoodsList.h"
#include "config/enums/GoodsType.h"
#include "config/enums/Token.h"
#include "sandbox/Account.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

namespace sandbox {

using config::Goods;
using config::GoodsOf;
using config::GoodsType;
using config::Token;
using GoodsList = std::vector<Goods>;

// The tables that the client plays by.
const config::Config& Tables();

template <class Range, class Value, class Projection = std::identity>
bool Contains(const Range& range, const Value& value, Projection projection = {}) {
    return std::ranges::find(range, value, projection) != std::ranges::end(range);
}

inline Goods Of(Token token, int32_t num) {
    return {GoodsType::Token, static_cast<int32_t>(token), num};
}

// Adds things to what the player owns, and answers them as replies tell of them: each piece of equipment, weapon, stone
// and retinue is one with an id of its own, and a hero whom he has already comes as his dreams.
std::vector<Stuff> Give(Account& account, const GoodsList& goods);
void Give(Account& account, const GoodsList& goods, std::vector<Stuff>& told);
std::vector<Stuff> Give(Account& account, GoodsType type, int32_t id, int32_t num);
void Give(Account& account, GoodsType type, int32_t id, int32_t num, std::vector<Stuff>& told);
// Gives back what was bought or paid before: as the stuff it was, with all that was done to it.
void GiveBack(Account& account, const Stuff& stuff, std::vector<Stuff>& told);

// Of what is counted: tokens, fodder, parcels and caught monsters.
int32_t Owned(Account& account, GoodsType type, int32_t id);
// False, and nothing taken, when there isn't enough of each; of what isn't counted there never is.
bool Pay(Account& account, const GoodsList& price, int64_t times = 1);
bool Take(Account& account, GoodsType type, int32_t id, int64_t num);

const Hero* FindHero(Account& account, int32_t id);
// Throws when there is none: look first.
Hero& ChangeHero(Account& account, int32_t id);
// The cap that the account level allows.
int32_t HighestHeroLevel(Account& account);
// The worn weapon, or a stand-in from the tables if the hero wears none.
Weapon WeaponOf(Account& account, const Hero& hero);

// An even chance for each weight.
size_t DrawByWeight(const std::vector<double>& weights);
int32_t DrawBetween(int32_t least, int32_t most);

} // namespace sandbox
