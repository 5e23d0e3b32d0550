// A player's items, and the functions that add and remove them.
//
//   if (!Pay(account, GoodsOf(row->CostGoodsType, row->CostGoodsID, row->CostGoodsNum)))
//       return Code::DrawCostNotEnough;
//   reply.Reward = Give(account, GoodsOf(row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum));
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

// The configuration tables, the same as the client's.
const config::Config& Tables();

template <class Range, class Value, class Projection = std::identity>
bool Contains(const Range& range, const Value& value, Projection projection = {}) {
    return std::ranges::find(range, value, projection) != std::ranges::end(range);
}

inline Goods Of(Token token, int32_t num) {
    return {GoodsType::Token, static_cast<int32_t>(token), num};
}

// Adds items and returns them in the form used by replies. Each piece of equipment, weapon, stone and retinue is a
// separate entry with its own id; a hero that the player already owns is converted to fodder.
std::vector<Stuff> Give(Account& account, const GoodsList& goods);
void Give(Account& account, const GoodsList& goods, std::vector<Stuff>& granted);
std::vector<Stuff> Give(Account& account, GoodsType type, int32_t id, int32_t num);
void Give(Account& account, GoodsType type, int32_t id, int32_t num, std::vector<Stuff>& granted);
// Restores an item that was sold or used as payment, with all its upgrades.
void GiveBack(Account& account, const Stuff& stuff, std::vector<Stuff>& granted);

// The number owned of a countable type: tokens, fodder, gift packs and caught monsters.
int32_t Owned(Account& account, GoodsType type, int32_t id);
// Returns false and takes nothing if there isn't enough of each. Always fails for types that aren't countable.
bool Pay(Account& account, const GoodsList& price, int64_t times = 1);
bool Take(Account& account, GoodsType type, int32_t id, int64_t num);

const Hero* FindHero(Account& account, int32_t id);
// Throws if the player doesn't own the hero, so check with FindHero first.
Hero& ChangeHero(Account& account, int32_t id);
// The level cap at the current account level.
int32_t HighestHeroLevel(Account& account);
// The equipped weapon, or a default from the tables if there is none.
Weapon WeaponOf(Account& account, const Hero& hero);

// Returns a random index; the probabilities are proportional to the weights.
size_t DrawByWeight(const std::vector<double>& weights);
int32_t DrawBetween(int32_t least, int32_t most);

} // namespace sandbox
