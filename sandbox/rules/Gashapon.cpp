// Capsule machines, and the items that players wish for in them.
#include "sandbox/rules/Gashapon.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Unlocks.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/enums/ActivityModule.h"
#include "config/enums/GashaponOpenType.h"
#include "config/enums/Quality.h"
#include "config/records/BagDefine.h"
#include "config/records/GashaponDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WishDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

std::string DrawsName(int32_t pool) {
    return base::Format("capsules {0}", pool);
}

JackpotInfo InfoOf(Account& account, const config::GashaponDefine& pool) {
    JackpotInfo info = account.Get<GashaponData>().Jackpots.GetOr(pool.ID);
    info.LuckPoint = LuckOf(account, pool.LuckPointJackPotID);
    info.LuckPoint2 = LuckOf(account, pool.LuckPointJackPotID_2);
    return info;
}

bool IsOpen(Account& account, const config::GashaponDefine& pool) {
    if (pool.GashaponOpenType == config::GashaponOpenType::ActivityOpen &&
        !IsRunning(config::ActivityModule::GashaponDropRateUP, pool.ID))
        return false;
    return IsUnlocked(account, pool.UnlockCondition, pool.UnlockConditionOperation);
}

// A multiple draw can have its own price. Otherwise the first currency is used as far as it goes, then the next one.
bool PayDraws(Account& account, const config::GashaponDefine& pool, int32_t times) {
    if (times > 1 && pool.DrawNumCostGemNum != 0)
        return Take(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), pool.DrawNumCostGemNum);
    for (const Goods& price : GoodsOf(pool.CostGoodsType, pool.CostGoodsId, pool.CostGoodsNum)) {
        if (price.Num <= 0) continue;
        const int32_t paid = std::min(times, Owned(account, price.Type, price.ID) / price.Num);
        Take(account, price.Type, price.ID, int64_t{paid} * price.Num);
        times -= paid;
    }
    return times == 0;
}

// --- wishes refer to weapons and stones, bags to their bases

struct Kind {
    config::Quality quality{};
    int32_t wish = 0; // the wish list that can contain it
};
Kind Describe(GoodsType type, int32_t kind) {
    if (type == GoodsType::Weapon)
        if (const auto weapon = Tables().GetWeaponByID(kind)) return {weapon->Quality, weapon->WishID};
    if (type == GoodsType::SkillStone)
        if (const auto stone = Tables().GetSkillStoneByID(kind)) return {stone->Quality, stone->WishID};
    return {};
}

Wish& ChangeWish(Account& account, const config::WishDefine& config) {
    Wish& wish = account.Change<WishData>().Data[config.ID];
    wish.Slots.resize(static_cast<size_t>(std::max(0, config.WishSlotNum)));
    return wish;
}

WishGoods* FindWish(Wish& wish, GoodsType type, int32_t kind) {
    for (WishGoods& slot : wish.Slots)
        if (slot.Id != 0 && slot.Id == kind && GoodsType{slot.Type} == type) return &slot;
    return nullptr;
}

// Wished items have a higher weight, and after enough draws they replace an item of the same quality.
GoodsList DrawWishing(Account& account, int32_t jackpot, const config::WishDefine& config) {
    Wish& wish = ChangeWish(account, config);
    GoodsList drawn = Draw(account, jackpot, [&](const config::BagDefine& row) {
        return FindWish(wish, row.GoodsType, KindOf(row.GoodsType, row.GoodsId)) ? 1 + config.WishWeightUp : 1;
    });
    for (WishGoods& slot : wish.Slots)
        if (slot.Id != 0) slot.LuckPoint += config.WishGetPoint.Get(0);
    for (Goods& one : drawn) {
        const int32_t kind = KindOf(one.Type, one.ID);
        if (kind == 0) continue;
        WishGoods* granted = FindWish(wish, one.Type, kind);
        if (!granted && Describe(one.Type, kind).quality >= config.WishAdvanceQuality)
            for (WishGoods& slot : wish.Slots)
                if (slot.Id != 0 && slot.LuckPoint >= config.WishAdvancePoint) granted = &slot;
        if (!granted) continue;
        one = {GoodsType{granted->Type}, BaseOf(GoodsType{granted->Type}, granted->Id), one.Num};
        granted->LuckPoint = std::max(0, granted->LuckPoint - std::max(config.WishReducePoint.Get(0), 0));
    }
    return drawn;
}

base::Maybe<const config::WishDefine> WishOf(int32_t pool) {
    for (const config::WishDefine& wish : Tables().Wish)
        if (wish.GashaponID == pool) return &wish;
    return nullptr;
}

} // namespace

GashaponData GashaponOf(Account& account) {
    GashaponData data = account.Get<GashaponData>();
    for (const config::GashaponDefine& pool : Tables().Gashapon) data.Jackpots[pool.ID] = InfoOf(account, pool);
    return data;
}

base::OrderedMap<int32_t, int32_t> GashaponDrawsToday(Account& account) {
    base::OrderedMap<int32_t, int32_t> draws;
    for (const config::GashaponDefine& pool : Tables().Gashapon)
        draws[pool.ID] = account.CountToday(DrawsName(pool.ID));
    return draws;
}

ANSWER(Gashapon) {
    const auto pool = Tables().GetGashaponByID(request.Id);
    if (!pool || !IsOpen(account, *pool)) return Code::GashaponCfgError;
    if (request.Times != 1 && (request.IsAd || request.Times != pool->DrawNum)) return Code::GashaponTimesError;
    if (pool->DailyDrawMax > 0 && account.CountToday(DrawsName(pool->ID), request.Times) > pool->DailyDrawMax)
        return Code::GashaponDailyMax;
    const int64_t now = Clock::Seconds();
    if (request.IsAd) {
        int64_t& last = account.Change<GashaponData>().Jackpots[pool->ID].LastAdTimestamp;
        if (pool->AdvertisingIncentivesCDTime == 0 || now - last < pool->AdvertisingIncentivesCDTime)
            return Code::TooManyRequest;
        last = now;
    } else if (!PayDraws(account, *pool, request.Times)) {
        return Code::GashaponCalcCostError;
    }

    account.Change<GuideData>().Gashapon.Make().TotalGashaponCount[pool->ID] += request.Times;
    const auto wish = WishOf(pool->ID);
    for (int32_t i = 0; i < request.Times; i++) {
        const GoodsList drawn = wish ? DrawWishing(account, pool->JackPotID, *wish) : Draw(account, pool->JackPotID);
        for (const Goods& one : drawn)
            for (const config::BagDefine& row : Tables().Bag)
                if (pool->GrandPrizeBag.Contains(row.ID) && row.GoodsType == one.Type && row.GoodsId == one.ID)
                    account.Change<GashaponData>().Jackpots[pool->ID].GradePrizeCount++;
        Give(account, drawn, reply.Rewards);
        Happened(account, config::QuestOccasion::Gashapon, {{config::QuestConditionType::GashaponPoolID, pool->ID}});
    }

    reply.Records = {{.Id = pool->ID, .Rewards = reply.Rewards, .Time = now}};
    auto& records = account.Change<GashaponData>().Records;
    records.push_back(reply.Records[0]);
    const auto most = static_cast<size_t>(std::max(1, config::Global::Define()->GashaponRecordNum));
    if (records.size() > most) records.erase(records.begin(), records.end() - static_cast<ptrdiff_t>(most));
    reply.JackpotInfo = InfoOf(account, *pool);
    reply.Wish = account.Get<WishData>().Data;
    return Code::Success;
}

ANSWER(SetWishSlots) {
    const auto config = Tables().GetWishByID(request.WishId);
    if (!config) return Code::NotFound;
    if (request.Slots.size() > static_cast<size_t>(std::max(0, config->WishSlotNum))) return Code::ParamError;
    Wish& wish = ChangeWish(account, *config);
    for (WishGoods& slot : wish.Slots) slot.Type = slot.Id = 0;
    for (size_t i = 0; i < request.Slots.size(); i++) {
        const WishGoods& wanted = request.Slots[i];
        if (wanted.Id == 0) continue;
        const GoodsType type{wanted.Type};
        if (Describe(type, wanted.Id).wish != config->ID || FindWish(wish, type, wanted.Id)) return Code::ParamError;
        wish.Slots[i].Type = wanted.Type; // keeps the luck points
        wish.Slots[i].Id = wanted.Id;
    }
    reply.WishId = request.WishId;
    reply.Slots = wish.Slots;
    Happened(account, config::QuestOccasion::WishingSuccess);
    return Code::Success;
}

} // namespace sandbox
