/*
 * Works out what each shop offers a player at this moment, and sells it. ShopOf is the centre: it
 * builds a shop from the tables and carries over purchase counts, random offers and manual
 * refreshes from the stored shop as long as their refresh period lasts. Nothing runs at the
 * refresh time itself, because a stored shop with an outdated time is simply recognized as old. A
 * purchase is checked against such a fresh shop and paid, and then Deliver counts it, hands out
 * the goods and triggers any attached service.
 */
#include "sandbox/rules/Shops.h"

#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/BattlePass.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Offers.h"
#include "sandbox/rules/Privileges.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Unlocks.h"

#include "config/enums/ActivityType.h"
#include "config/enums/CustomizedFunctionsType.h"
#include "config/enums/RefreshType.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/PersonalActivitiesDrawDefine.h"
#include "config/records/ShopCatalogueDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "config/records/ShopDefine.h"
#include "config/records/ShopDrawDefine.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <map>
#include <random>
#include <utility>

namespace sandbox {

using config::RefreshType;
using config::ShopCommodityDefine;

namespace {

// Whether the item would do nothing for the player: a picture or an outfit that they have, or the dream pieces of a
// hero who is wide awake.
bool IsUseless(Account& account, GoodsType type, int32_t id) {
    const StuffCollection& own = account.Get<StuffCollection>();
    switch (type) {
    case GoodsType::HeroSkin: return own.Hero.OrEmpty().OwnSkin.Contains(id);
    case GoodsType::CharacterPortrait: return own.Character.OrEmpty().OwnPortrait.Contains(id);
    case GoodsType::CharacterAvatarframe: return own.Character.OrEmpty().OwnAvatarFrame.Contains(id);
    case GoodsType::Fodder:
        // Finds the hero whom these pieces belong to. A hero the player doesn't have yet can still
        // use them. AwakenIdx counts from 0, so with 5 entries an index of 4 means that nothing is
        // left to reach.
        return std::ranges::any_of(Tables().Hero, [&](const config::HeroDefine& config) {
            const Hero* hero = config.ActivationFodderID == id ? FindHero(account, config.ID) : nullptr;
            return hero && hero->AwakenIdx + 1 >= config.AwakenID.Count();
        });
    default: return false;
    }
}

// Commodities in a shared pool are offered one at a time; each refresh selects another one than it replaces. What the
// player has been shown stays until then, even if its conditions no longer hold.
std::vector<int32_t> Choose(Account& account, const Shop& shop, const Shop& before,
                            const std::vector<ShopCommodity>& replaced, const config::ShopCatalogueDefine& catalogue) {
    std::vector<int32_t> chosen;
    // An ordered map, so that the pools take their random numbers in the same order each time the
    // shop is built.
    std::map<int32_t, std::vector<int32_t>> pools;
    for (const int32_t id : catalogue.CommodityID) {
        const auto commodity = Tables().GetShopCommodityByID(id);
        // Filtering comes before the draw, so a pool never offers something new that is locked or
        // useless. A pool with nothing left isn't created at all.
        if (!commodity || !IsUnlocked(account, commodity->UnlockCondition, commodity->UnlockConditionOperation) ||
            IsUseless(account, commodity->GoodsType, commodity->GoodsId))
            continue;
        if (commodity->RandomPool == 0)
            chosen.push_back(id);
        else
            pools[commodity->RandomPool].push_back(id);
    }
    // The seed makes the draw repeatable: the same player gets the same result until the refresh
    // time or the number of manual refreshes changes.
    std::mt19937 chance(static_cast<uint32_t>(account.PlayerId * 31 + shop.NextRefreshTime + shop.RefreshTimes));
    for (auto& [pool, ids] : pools) {
        const auto isReplaced = [&](int32_t id) { return Contains(replaced, id, &ShopCommodity::Id); };
        // What was just replaced is excluded unless the pool has nothing else. With 7, 8 and 9 in
        // the pool and 8 replaced, the draw is between 7 and 9, but a pool of only 8 offers it
        // again. This also keeps the list from becoming empty, which the remainder below depends
        // on.
        if (!std::ranges::all_of(ids, isReplaced)) std::erase_if(ids, isReplaced);
        // Drawn even if the earlier offer is kept, so that the number used up here doesn't depend
        // on it and the other pools get the same results either way.
        const int32_t drawn = ids[chance() % ids.size()];
        const auto shown = std::ranges::find_if(before.Commodities, [&](const ShopCommodity& one) {
            const auto commodity = Tables().GetShopCommodityByID(one.Id);
            return one.CatalogueId == catalogue.ID && commodity && commodity->RandomPool == pool;
        });
        chosen.push_back(shown == before.Commodities.end() ? drawn : shown->Id);
    }
    return chosen;
}

// Points into the given shop, so it is valid only while the list of commodities isn't changed.
// Callers work on a copy and have to store the shop for a change to last.
ShopCommodity* Find(Shop& shop, int32_t commodity) {
    const auto found = std::ranges::find(shop.Commodities, commodity, &ShopCommodity::Id);
    return found == shop.Commodities.end() ? nullptr : &*found;
}

} // namespace

// The results are later than the present moment, and they stay the same until that moment has
// come. ShopOf relies on this to recognize a new period by comparing two times. Types without a
// schedule give 0.
int64_t NextRefresh(RefreshType type) {
    const int64_t now = Clock::Seconds();
    const int64_t today = Clock::DayOf(now);
    // The day itself counts as past, since its refresh happened when it began: on 16 March, the
    // next 16th is 16 April. Adding the month to a year and month also carries December over into
    // January.
    const auto inMonth = [&](unsigned day) {
        const std::chrono::sys_days date{std::chrono::days(today)};
        const std::chrono::year_month_day parts(date);
        std::chrono::sys_days next = parts.year() / parts.month() / std::chrono::day(day);
        if (next <= date) next = std::chrono::sys_days((parts.year() / parts.month() + std::chrono::months(1)) / day);
        return Clock::StartOf(next.time_since_epoch().count());
    };
    switch (type) {
    // On the full hour the next one is meant: both 7200 and 7300 give 10800.
    case RefreshType::Hourly: return (now / 3600 + 1) * 3600;
    case RefreshType::Daily_4: return Clock::StartOf(today + 1);
    // Counts on Monday being 1. On a Wednesday, 3, this is 1 + 4 = 5 days ahead, and on a Monday 1
    // + 6 = 7, a whole week.
    case RefreshType::Monday: return Clock::StartOf(today + 1 + (7 - Clock::WeekdayOf(today)) % 7);
    case RefreshType::Monthly1st: return inMonth(1);
    case RefreshType::Monthly16th: return inMonth(16);
    case RefreshType::Daily_18: {
        // A day starts at DayRefreshHour and not at midnight, so only the hours from there to 18
        // are added. If it started at 4, that would be 14 hours.
        const int64_t evening = Clock::StartOf(today) + (18 - Clock::DayRefreshHour) * 3600;
        return now < evening ? evening : evening + 86400;
    }
    default: return 0;
    }
}

// Builds the shop as it is now. Unknown ids give a shop without commodities, so callers who need
// to tell the difference check the table first. The list of replaced commodities is for a manual
// refresh and gives way to the stored ones when a new period has begun.
Shop ShopOf(Account& account, int32_t id, std::vector<ShopCommodity> replaced) {
    const auto config = Tables().GetShopByID(id);
    Shop shop{.Id = id};
    if (!config) return shop;
    shop.NextRefreshTime = NextRefresh(config->RefreshType.Get(0));
    shop.NextManualRefreshTime = NextRefresh(config->ManualRefreshType);
    Shop before = account.Get<ShopData>().Shops.GetOr(id);
    // A different time means that a new period has begun. The old commodities move to the replaced
    // ones, which Choose avoids, and none are left to carry over, so purchase counts start at 0
    // again.
    if (before.NextRefreshTime != shop.NextRefreshTime) replaced = std::exchange(before.Commodities, {});
    // Manual refreshes have a period of their own. The count must be set before Choose is called,
    // which uses it in its seed.
    if (before.NextManualRefreshTime == shop.NextManualRefreshTime) shop.RefreshTimes = before.RefreshTimes;
    bool hasDrawn = false;
    for (const int32_t catalogueId : config->ShopCatalogueID) {
        const auto catalogue = Tables().GetShopCatalogueByID(catalogueId);
        if (!catalogue) continue;
        for (const int32_t commodityId : Choose(account, shop, before, replaced, *catalogue)) {
            // Choose returns only ids that have a row, so this needs no check.
            const auto commodity = Tables().GetShopCommodityByID(commodityId);
            const ShopCommodity* bought = Find(before, commodityId);
            hasDrawn |= commodity->RandomPool != 0 && !bought;
            // The time of the last advertisement is limited to the present, because one in the
            // future, as after the clock was set back, would lengthen the wait.
            shop.Commodities.push_back(
                {.Id = commodityId,
                 .GoodsType = static_cast<int32_t>(commodity->GoodsType),
                 .GoodsId = commodity->GoodsId,
                 .GoodsNum = commodity->GoodsNum,
                 .PurchasedCount = bought ? bought->PurchasedCount : 0,
                 .CatalogueId = catalogueId,
                 .LastAdTimestamp = bought ? std::min(bought->LastAdTimestamp, Clock::Seconds()) : 0});
        }
    }
    // A random offer has to be remembered, or it could change when the player's conditions do.
    // Everything else can be worked out again, so merely looking at a shop usually leaves the
    // account alone.
    if (hasDrawn) account.Change<ShopData>().Shops[id] = shop;
    return shop;
}

// Searches the shops as this player sees them, so a locked commodity is in none of them and gives
// 0. If several offer it, the first in the table is taken.
int32_t FindShop(Account& account, int32_t commodity) {
    for (const config::ShopDefine& row : Tables().Shop) {
        Shop shop = ShopOf(account, row.ID);
        if (Find(shop, commodity)) return row.ID;
    }
    return 0;
}

bool IsOnSale(Account& account, int32_t shopId, const ShopCommodityDefine& config) {
    for (const config::PersonalActivitiesDrawDefine& turntable : Tables().PersonalActivitiesDraw)
        if (turntable.ShopID == shopId &&
            FindActivity(account, config::ActivityType::TurntableLottery, turntable.ID) == 0)
            return false; // its coins are useless after the end
    Shop shop = ShopOf(account, shopId);
    const ShopCommodity* commodity = Find(shop, config.ID);
    // A limit of 0 or less means unlimited. With a limit of 3, a commodity bought twice is still
    // left and one bought three times isn't.
    const bool isLeft = commodity && (config.PurchaseTime <= 0 || commodity->PurchasedCount < config.PurchaseTime);
    return isLeft && IsOffered(account, config.ID);
}

void Restock(Account& account, std::span<const int32_t> commodities) {
    const auto isBought = [&](const ShopCommodity& one) {
        return one.PurchasedCount > 0 && Contains(commodities, one.Id);
    };
    // Looks without changing first, so that the account is opened for changes only if there is a
    // count to reset.
    if (std::ranges::none_of(account.Get<ShopData>().Shops,
                             [&](const auto& shop) { return std::ranges::any_of(shop.second.Commodities, isBought); }))
        return;
    for (auto& [id, shop] : account.Change<ShopData>().Shops)
        for (ShopCommodity& commodity : shop.Commodities)
            if (Contains(commodities, commodity.Id)) commodity.PurchasedCount = 0;
}

// Checks neither the price nor the limit, which is up to the caller. The shop is built again from
// the stored state, so anything the caller changed in its own copy has to be stored before. If the
// commodity is no longer in the shop, the goods are still given but no purchase is counted.
void Deliver(Account& account, int32_t shopId, const ShopCommodityDefine& config, std::vector<Stuff>& granted) {
    Shop shop = ShopOf(account, shopId);
    ShopData& shops = account.Change<ShopData>();
    if (ShopCommodity* commodity = Find(shop, config.ID)) {
        commodity->PurchasedCount++;
        shops.Shops[shopId] = shop;
    }

    // The first purchase has a bonus.
    const bool isFirst = !Contains(shops.FirstBuyRewarded, config.ID);
    if (isFirst) shops.FirstBuyRewarded.push_back(config.ID);
    // The coefficient for the first purchase replaces the usual one and isn't added to it. Without
    // one, the first purchase gets the usual bonus.
    const float bonus =
        isFirst && config.FirstChargeRewardCoef > 0 ? config.FirstChargeRewardCoef : config.ExtraRewardCoef;
    // The bonus is rounded up: 5 goods with a coefficient of 0.5 give 5 + 3 = 8.
    const int32_t num = config.GoodsNum + static_cast<int32_t>(std::ceil(bonus * static_cast<float>(config.GoodsNum)));
    Give(account, config.GoodsType, config.GoodsId, num, granted);
    if (config.ID == Tables().GiftBagFirstCharge->ShopCommodityID) CompleteFirstCharge(account);
    using enum config::CustomizedFunctionsType;
    // These effects come on top of the goods given above. The battle pass is identified by the
    // commodity itself, the others by the id that the commodity names.
    switch (config.CustomizedFunctionsType) {
    case SubscriptionService: Subscribe(account, config.CustomizedFunctionsID); break;
    case GrowthReward: ActivateGrowth(account, config.CustomizedFunctionsID); break;
    case GiftBagAscend: GiveAscendBag(account, config.CustomizedFunctionsID, granted); break;
    case BattlePass: ActivatePass(account, config.ID); break;
    default: break;
    }
    Happened(account, config::QuestOccasion::Purchased, {{config::QuestConditionType::ShopID, shopId}});
}

ANSWER(GetShops) {
    for (const config::ShopDefine& shop : Tables().Shop) reply.List.push_back(ShopOf(account, shop.ID));
    return Code::Success;
}

ANSWER(GetShopData) {
    // ShopOf would answer an unknown id with an empty shop instead of an error.
    if (!Tables().GetShopByID(request.ShopId)) return Code::NotFound;
    reply.Shop = ShopOf(account, request.ShopId);
    return Code::Success;
}

ANSWER(RefreshShopByHand) {
    const auto config = Tables().GetShopByID(request.ShopId);
    if (!config) return Code::NotFound;
    Shop shop = ShopOf(account, request.ShopId);
    if (shop.RefreshTimes >= config->RefreshNum) return Code::ShopCantRefreshByHand;
    // The price depends on which refresh it is: after two in this period, the third step is
    // charged. The limit is checked before, so a refused refresh costs nothing.
    if (!Pay(account, {Of(Token::Gem, config->RefreshCost.ForStep(shop.RefreshTimes + 1))}))
        return Code::ShopRefreshGemNotEnough;
    shop.RefreshTimes++;
    // Copied before the removal, because the removed commodities are the ones that the new draw
    // should avoid.
    const std::vector<ShopCommodity> replaced = shop.Commodities;
    // Only catalogues exempt from refreshes keep their commodities, and with them the purchase
    // counts and random offers. For the others both start anew.
    std::erase_if(shop.Commodities, [&](const ShopCommodity& commodity) {
        return !config->NoRefreshShopCatalogueID.Contains(commodity.CatalogueId);
    });
    // ShopOf reads the stored shop, so the higher count and the removals must be stored before it
    // is called. Its result is stored in turn, as it may save nothing by itself.
    account.Change<ShopData>().Shops[request.ShopId] = shop;
    reply.ShopInfo = account.Change<ShopData>().Shops[request.ShopId] = ShopOf(account, request.ShopId, replaced);
    return Code::Success;
}

// A commodity is offered as soon as its conditions are met, so this only checks them.
ANSWER(UnlockShopCommodity) {
    Shop shop = ShopOf(account, request.ShopId);
    return Find(shop, request.CommodityId) ? Code::Success : Code::ShopCommodityLocked;
}

ANSWER(Purchase) {
    const auto config = Tables().GetShopCommodityByID(request.CommodityId);
    Shop shop = ShopOf(account, request.ShopId);
    ShopCommodity* commodity = Find(shop, request.CommodityId);
    if (!config || !commodity) return Code::NotFound;
    // Covers more than a lock: a commodity that is sold out or whose turntable has ended gets the
    // same answer.
    if (!IsOnSale(account, request.ShopId, *config)) return Code::ShopCommodityLocked;
    // The index comes from the request and is used for the lists of price, type and id alike.
    if (request.CostIndex < 0 || request.CostIndex >= config->Price.Count()) return Code::ParamError;
    GoodsType type = config->PriceCostGoodsType[request.CostIndex];
    int32_t costId = config->PriceCostGoodsID[request.CostIndex];
    if (type == GoodsType::Money) {
        // Premium coins stand in for money, except for buying the coins themselves.
        if (config::Global::Define()->VorlaCoinShopCommidityID.Contains(config->ID)) return Code::ParamError;
        type = GoodsType::Token;
        costId = static_cast<int32_t>(Token::VorlaCoin);
    }
    if (type == GoodsType::AdvertisingIncentives) {
        const int64_t now = Clock::Seconds();
        // An advertisement takes the place of a payment, limited by a waiting time. With 300
        // seconds and the last one at 1000, the next is accepted from 1300 on, or at once with the
        // privilege.
        if (now - commodity->LastAdTimestamp < config->AdvertisingIncentivesCDTime &&
            PrivilegeOf(account, config::Privilege::SkipAd) == 0)
            return Code::TooManyRequest;
        commodity->LastAdTimestamp = now;
        // Deliver builds the shop from the stored state, so the time would be lost if it weren't
        // stored here.
        account.Change<ShopData>().Shops[request.ShopId] = shop;
    } else if (!Take(account, type, costId, config->Price[request.CostIndex])) {
        return Code::ExchangeCostNotEnough;
    } else if (config->Price[request.CostIndex] > 0) {
        // Reached only after a successful payment of more than 0, so free goods and advertisements
        // don't count as a day with a purchase.
        CountShoppingDay(account, request.ShopId);
    }
    reply.ShopId = request.ShopId;
    reply.CatalogueId = commodity->CatalogueId;
    reply.CommodityId = request.CommodityId;
    // Comes last, when nothing can be refused any more. The local shop is out of date after this,
    // since Deliver stores its own.
    Deliver(account, request.ShopId, *config, reply.StuffList);
    return Code::Success;
}

// The draw shop of races. The number of draws also counts towards separate rewards.
ANSWER(RacingShopDraw) {
    const auto config = Tables().GetShopDrawByID(request.ShopId);
    if (!config || request.ShopDrawType != ShopDrawType::RaceRoyalShopDrawType) return Code::NotFound;
    // The client chooses between a single draw and the full set. Other numbers are refused before
    // they can multiply the price or the counters.
    if (request.Times != 1 && request.Times != config->DrawNum) return Code::ParamError;
    // All draws are paid at once, so a player who can't afford the whole set gets none of it.
    if (!Pay(account, {Of(config->CostToken, config->CostTokenNum)}, request.Times)) return Code::DrawCostNotEnough;
    account.Change<GroupCompetition>().DrawTimes += request.Times;
    account.Change<GashaponData>().ShopTotalDrawCounts[static_cast<int32_t>(request.ShopDrawType)] += request.Times;
    for (int32_t i = 0; i < request.Times; i++) {
        Give(account, Draw(account, config->JackpotID), reply.Rewards);
        // Reported once for each draw, so a set of ten reports ten and not one.
        Happened(account, config::QuestOccasion::ShopDraw, {{config::QuestConditionType::ShopDrawID, config->ID}});
    }
    return Code::Success;
}

} // namespace sandbox
