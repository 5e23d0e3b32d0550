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
#include "config/records/JackpotDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WishDefine.h"

#include <algorithm>
#include <limits>

namespace sandbox {

namespace {

// Answers draws on capsule machines, and keeps the wish slots that steer them. A draw request
// passes the opening, size and daily limit checks, is paid for by an ad or in currency, and then
// goes through DrawCapsule one draw at a time. DrawCapsule turns the player's wishes into rules
// for Draw. Wish slots and their luck points are in WishData, while ad times, prize counts and
// history are in GashaponData. Setting wishes changes what the slots name but leaves their points,
// so progress carries over to the new choice.
std::string DrawsName(int32_t pool) {
    return base::Format("capsules {0}", pool);
}

// Luck points come from LuckOf, which overwrites whatever the saved entry holds. A machine without
// a saved entry starts from a default one.
JackpotInfo InfoOf(Account& account, const config::GashaponDefine& pool) {
    JackpotInfo info = account.Get<GashaponData>().Jackpots.GetOr(pool.ID);
    info.LuckPoint = LuckOf(account, pool.LuckPointJackPotID);
    info.LuckPoint2 = LuckOf(account, pool.LuckPointJackPotID_2);
    return info;
}

// The activity matters only for machines of type ActivityOpen, but the unlock condition applies to
// every type.
bool IsOpen(Account& account, const config::GashaponDefine& pool) {
    if (pool.GashaponOpenType == config::GashaponOpenType::ActivityOpen &&
        !IsRunning(config::ActivityModule::GashaponDropRateUP, pool.ID))
        return false;
    return IsUnlocked(account, pool.UnlockCondition, pool.UnlockConditionOperation);
}

// A multiple draw can have its own price. Otherwise the first currency is used as far as it goes, then the next one.
bool PayDraws(Account& account, const config::GashaponDefine& pool, int32_t times) {
    // This price covers the whole multiple draw, not each capsule, and the currency list below is
    // then not used at all.
    if (times > 1 && pool.DrawNumCostGemNum != 0)
        return Take(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), pool.DrawNumCostGemNum);
    for (const Goods& price : GoodsOf(pool.CostGoodsType, pool.CostGoodsId, pool.CostGoodsNum)) {
        // Protects the division below from a zero price. Such an entry pays for no draws.
        if (price.Num <= 0) continue;
        // With 10 draws, 3 tickets at 1 each and then gems at 100 each, the tickets pay for 3
        // draws and the remaining 7 need 700 gems.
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
// Goods of another type, or with an unknown ID, give a default Kind whose wish is 0.
Kind Describe(GoodsType type, int32_t kind) {
    if (type == GoodsType::Weapon)
        if (const auto weapon = Tables().GetWeaponByID(kind)) return {weapon->Quality, weapon->WishID};
    if (type == GoodsType::SkillStone)
        if (const auto stone = Tables().GetSkillStoneByID(kind)) return {stone->Quality, stone->WishID};
    return {};
}

Wish& ChangeWish(Account& account, const config::WishDefine& config) {
    Wish& wish = account.Change<WishData>().Data[config.ID];
    // Fits the saved slots to the configured number: missing ones are added and surplus ones at
    // the end are dropped. A negative number must become 0 first, as the cast would make it huge.
    wish.Slots.resize(static_cast<size_t>(std::max(0, config.WishSlotNum)));
    return wish;
}

// An Id of 0 marks an empty slot and never matches. The type is compared too, because weapons and
// stones are looked up in separate tables and may share an ID.
const WishGoods* FindWish(const Wish& wish, GoodsType type, int32_t kind) {
    for (const WishGoods& slot : wish.Slots)
        if (slot.Id != 0 && slot.Id == kind && GoodsType{slot.Type} == type) return &slot;
    return nullptr;
}

base::Maybe<const config::WishDefine> WishOf(int32_t pool) {
    for (const config::WishDefine& wish : Tables().Wish)
        if (wish.GashaponID == pool) return &wish;
    return nullptr;
}

// The two lists are parallel. Unlike wishes, featured goods are compared by their own ID, not by
// their base.
bool IsUp(const config::GashaponDefine& pool, GoodsType type, int32_t id) {
    for (int32_t i = 0; i < pool.UpGoodsID.Count(); i++)
        if (pool.UpGoodsType.Get(i) == type && pool.UpGoodsID[i] == id) return true;
    return false;
}

// After how many more draws a wish comes true. The slots fill up together: the window shows the first one's points.
int32_t WishIsIn(Account& account, const config::WishDefine& config) {
    const Wish& wish = ChangeWish(account, config);
    // With a WishAdvancePoint of 80 and 75 points the result is 5; 0 or less means that the wish
    // is due. Without slots the maximum keeps it from ever being due.
    return wish.Slots.empty() ? std::numeric_limits<int32_t>::max() : config.WishAdvancePoint - wish.Slots[0].LuckPoint;
}

// Returns one of the wished items, as the machine gives it.
base::Maybe<const config::BagDefine> PickWish(const Wish& wish, const config::WishDefine& config,
                                              const config::JackpotDefine& jackpot) {
    std::vector<const config::BagDefine*> wished;
    for (const config::BagDefine& row : Tables().Bag) {
        const int32_t kind = KindOf(row.GoodsType, row.GoodsId);
        if (kind != 0 && jackpot.BagID.Contains(row.ID) && FindWish(wish, row.GoodsType, kind) &&
            Describe(row.GoodsType, kind).quality >= config.WishAdvanceQuality)
            wished.push_back(&row);
    }
    if (wished.empty()) return nullptr;
    // Each matching bag row has the same chance here, whatever its weight.
    return wished[static_cast<size_t>(DrawBetween(0, static_cast<int32_t>(wished.size()) - 1))];
}

// Featured and wished items have a higher weight, and after enough draws a wished one comes for certain.
GoodsList DrawCapsule(Account& account, const config::GashaponDefine& pool) {
    constexpr double UpWeight = 2;
    DrawRules rules;
    for (const config::WishDefine& config : Tables().Wish)
        rules.otherPrizeIn = std::min(rules.otherPrizeIn, WishIsIn(account, config));
    const auto config = WishOf(pool.ID);
    const auto jackpot = Tables().GetJackpotByID(pool.JackPotID);
    Wish* const wish = config ? &ChangeWish(account, *config) : nullptr;
    rules.favour = [&](const config::BagDefine& row) {
        const bool isWished = wish && FindWish(*wish, row.GoodsType, KindOf(row.GoodsType, row.GoodsId));
        // The factors multiply: with a WishWeightUp of 1, an item that is both featured and wished
        // gets 2 * 2 = 4.
        return (IsUp(pool, row.GoodsType, row.GoodsId) ? UpWeight : 1) * (isWished ? 1 + config->WishWeightUp : 1);
    };
    // Points move only while at least one slot is filled, which also guarantees that Slots[0]
    // exists below.
    if (wish && jackpot && std::ranges::any_of(wish->Slots, [](const WishGoods& slot) { return slot.Id != 0; })) {
        // Checked before this draw adds its points. With a target of 80 and 1 point per draw from
        // 0, the first 80 draws collect and the 81st is decided.
        if (WishIsIn(account, *config) <= 0) rules.decided = PickWish(*wish, *config, *jackpot);
        // Only a decided draw costs points. If the wish is due but PickWish finds nothing, or a
        // wished item comes by luck, points are still added.
        const int32_t change = rules.decided ? -config->WishReducePoint.Get(0) : config->WishGetPoint.Get(0);
        const int32_t points = std::max(0, wish->Slots[0].LuckPoint + change);
        for (WishGoods& slot : wish->Slots) slot.LuckPoint = points;
    }
    return Draw(account, pool.JackPotID, rules);
}

} // namespace

GashaponData GashaponOf(Account& account) {
    // Works on a copy, so filling in an entry for every machine doesn't alter the saved data.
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

NEW_DAY(Gashapon) {
    // A last ad time in the future would make the elapsed time negative, and ad draws would be
    // refused until the clock caught up.
    for (auto& [id, pool] : account.Change<GashaponData>().Jackpots) Clock::LimitToNow(pool.LastAdTimestamp);
}

ANSWER(Gashapon) {
    const auto pool = Tables().GetGashaponByID(request.Id);
    if (!pool || !IsOpen(account, *pool)) return Code::GashaponCfgError;
    // A request is for one draw or for exactly DrawNum, and an ad pays for one only.
    if (request.Times != 1 && (request.IsAd || request.Times != pool->DrawNum)) return Code::GashaponTimesError;
    if (pool->DailyDrawMax > 0 && account.CountToday(DrawsName(pool->ID), request.Times) > pool->DailyDrawMax)
        return Code::GashaponDailyMax;
    const int64_t now = Clock::Seconds();
    if (request.IsAd) {
        int64_t& last = account.Change<GashaponData>().Jackpots[pool->ID].LastAdTimestamp;
        // A cooldown of 0 means that the machine has no ad draws. With 3600 and an ad at 1000, the
        // next is accepted from 4600.
        if (pool->AdvertisingIncentivesCDTime == 0 || now - last < pool->AdvertisingIncentivesCDTime)
            return Code::TooManyRequest;
        last = now;
    } else if (!PayDraws(account, *pool, request.Times)) {
        return Code::GashaponCalcCostError;
    }

    account.Change<GuideData>().Gashapon.Make().TotalGashaponCount[pool->ID] += request.Times;
    for (int32_t i = 0; i < request.Times; i++) {
        // Draws run singly, so each sees the wish points left by the one before. Goods found in a
        // GrandPrizeBag row raise the prize count.
        const GoodsList drawn = DrawCapsule(account, *pool);
        for (const Goods& one : drawn)
            for (const config::BagDefine& row : Tables().Bag)
                if (pool->GrandPrizeBag.Contains(row.ID) && row.GoodsType == one.Type && row.GoodsId == one.ID)
                    account.Change<GashaponData>().Jackpots[pool->ID].GradePrizeCount++;
        Give(account, drawn, reply.Rewards);
        // Reported once per capsule, so a draw of ten counts ten times for quests.
        Happened(account, config::QuestOccasion::Gashapon, {{config::QuestConditionType::GashaponPoolID, pool->ID}});
    }

    // The whole request makes one history record, however many capsules it opened.
    reply.Records = {{.Id = pool->ID, .Rewards = reply.Rewards, .Time = now}};
    auto& records = account.Change<GashaponData>().Records;
    records.push_back(reply.Records[0]);
    // At least one record is kept, even if the configured number is 0 or negative.
    const auto most = static_cast<size_t>(std::max(1, config::Global::Define()->GashaponRecordNum));
    // New records go to the end, so the oldest are removed from the front.
    if (records.size() > most) records.erase(records.begin(), records.end() - static_cast<ptrdiff_t>(most));
    // Read after the draws, so that the client gets the resulting luck points.
    reply.JackpotInfo = InfoOf(account, *pool);
    reply.Wish = account.Get<WishData>().Data;
    return Code::Success;
}

ANSWER(SetWishSlots) {
    const auto config = Tables().GetWishByID(request.WishId);
    if (!config) return Code::NotFound;
    // ChangeWish makes exactly this many slots, so the check keeps the index in the loop within
    // range.
    if (request.Slots.size() > static_cast<size_t>(std::max(0, config->WishSlotNum))) return Code::ParamError;
    Wish& wish = ChangeWish(account, *config);
    // Slots that the request omits or leaves at 0 stay empty. Clearing first also means that
    // FindWish below sees only the new choices.
    for (WishGoods& slot : wish.Slots) slot.Type = slot.Id = 0;
    for (size_t i = 0; i < request.Slots.size(); i++) {
        const WishGoods& wanted = request.Slots[i];
        if (wanted.Id == 0) continue;
        const GoodsType type{wanted.Type};
        // The item must belong to this wish list and may appear once: in a request for 5 and 5 of
        // one type, the second is refused.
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
