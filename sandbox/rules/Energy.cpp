// Energy: restored over time up to a maximum, and can be bought.
#include "sandbox/rules/Energy.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Privileges.h"

#include "config/Global.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

// Energy is kept as a token count plus a timestamp, and nothing runs in the background: units that
// have come due are added when EnergyOf or AdvancedEnergyOf is called. Both read the config and
// let Restore bring the account up to date, then return a copy of the stored record with the
// computed counts filled in. PurchaseEnergy and Owe go through these functions too, so they work
// on current numbers. A debt is expressed by moving the timestamp into the future, which halts
// restoring until the clock has caught up.
constexpr auto EnergyId = static_cast<int32_t>(Token::Energy);

// Adds one unit per `step` seconds since `last`, and updates `last`.
void Restore(Account& account, Token token, int32_t most, int32_t step, int64_t& last) {
    const int64_t now = Clock::Seconds();
    // A timestamp in the future gives zero or negative steps, so a player in debt gets nothing
    // yet. A step of zero or less turns restoring off instead of dividing by zero.
    const int64_t steps = step > 0 ? (now - last) / step : 0;
    if (steps <= 0) return;
    // Bought energy may exceed the maximum; nothing is missing then, and the surplus is kept.
    const int32_t missing = std::max(0, most - Owned(account, GoodsType::Token, static_cast<int32_t>(token)));
    // Below the maximum the unused seconds carry over: with a step of 300 and 700 seconds passed,
    // two units are given and `last` moves by 600. Once full, the waiting time is dropped, so it
    // can't be saved up for later.
    last = steps >= missing ? now : last + steps * step;
    Give(account, {Of(token, static_cast<int32_t>(std::min<int64_t>(steps, missing)))});
}

// These names are the keys of the daily counters. EnergyOf and PurchaseEnergy must use the same
// ones, or the remaining counts would not follow the purchases.
std::string_view Counter(bool isAd) {
    return isAd ? "energy adverts" : "energy purchases";
}

} // namespace

EnergyRefreshInfo EnergyOf(Account& account) {
    const auto global = config::Global::Define();
    // Change is called only when at least one unit may be due, so a plain read leaves the record
    // alone.
    if (Clock::Seconds() - account.Get<EnergyRefreshInfo>().LatestEnergyRestoreTime >= global->EnergyRecoveryTime)
        Restore(account, Token::Energy,
                global->EnergyMax + static_cast<int32_t>(PrivilegeOf(account, config::Privilege::EnergyMaxNumAdd)),
                global->EnergyRecoveryTime, account.Change<EnergyRefreshInfo>().LatestEnergyRestoreTime);
    // This is a copy: the counts set below go to the caller and are not stored.
    EnergyRefreshInfo energy = account.Get<EnergyRefreshInfo>();
    energy.CurEnergyNum = Owned(account, GoodsType::Token, EnergyId);
    energy.DailyPurchaseRemainCount = global->EnergyBuyMaxTimeDaily - account.CountToday(Counter(false));
    energy.DailyAdPurchasedCount = account.CountToday(Counter(true));
    return energy;
}

AdvancedEnergyRefreshInfo AdvancedEnergyOf(Account& account) {
    const auto global = config::Global::Define();
    if (Clock::Seconds() - account.Get<AdvancedEnergyRefreshInfo>().LastRefreshTime >=
        global->AdvancedEnergyRecoveryTime)
        Restore(account, Token::AdvancedEnergy, global->AdvancedEnergyMax, global->AdvancedEnergyRecoveryTime,
                account.Change<AdvancedEnergyRefreshInfo>().LastRefreshTime);
    AdvancedEnergyRefreshInfo energy = account.Get<AdvancedEnergyRefreshInfo>();
    energy.CurNum = Owned(account, GoodsType::Token, static_cast<int32_t>(Token::AdvancedEnergy));
    return energy;
}

void Owe(Account& account, int32_t token, int32_t num) {
    const auto global = config::Global::Define();
    if (Token{token} == Token::Energy) {
        // Units already due must be credited first. Otherwise an old timestamp, left from when the
        // energy was full, would swallow the debt.
        EnergyOf(account);
        // With 300 seconds per unit, a debt of 5 moves the timestamp 1500 seconds ahead.
        account.Change<EnergyRefreshInfo>().LatestEnergyRestoreTime += int64_t{num} * global->EnergyRecoveryTime;
    } else if (Token{token} == Token::AdvancedEnergy) {
        AdvancedEnergyOf(account);
        account.Change<AdvancedEnergyRefreshInfo>().LastRefreshTime +=
            int64_t{num} * global->AdvancedEnergyRecoveryTime;
    }
}

NEW_PLAYER(Energy) {
    const auto global = config::Global::Define();
    Give(account, {Of(Token::Energy, global->EnergyMax), Of(Token::AdvancedEnergy, global->AdvancedEnergyMax)});
    account.Change<EnergyRefreshInfo>().LatestEnergyRestoreTime = Clock::Seconds();
    account.Change<AdvancedEnergyRefreshInfo>().LastRefreshTime = Clock::Seconds();
}

NEW_DAY(Energy) {
    const int64_t lastDay = account.Get<GlobalData>().Refresh.OrEmpty().LatestZeroRefreshTime;
    // A last refresh that lies ahead of the present means that the clock was set back. Timestamps
    // from that later time would then hold up restoring for as long as the difference.
    if (lastDay <= Clock::Seconds()) return; // only a debt leads into the future (see Owe)
    Clock::LimitToNow(account.Change<EnergyRefreshInfo>().LatestEnergyRestoreTime);
    Clock::LimitToNow(account.Change<AdvancedEnergyRefreshInfo>().LastRefreshTime);
}

ANSWER(PurchaseEnergy) {
    const auto global = config::Global::Define();
    // The counter includes this purchase, so one is subtracted to get the number of earlier ones,
    // which also serves as a zero-based index into the lists below.
    const auto before = account.CountToday(Counter(request.IsAd), 1) - 1;
    if (before >= (request.IsAd ? global->EnergyAdvertisingTimeDaily : global->EnergyBuyMaxTimeDaily))
        return Code::TooManyRequest;
    const auto entry = [&](const config::List<int32_t>& list) {
        // When there are more purchases than entries, the last entry applies again: with two
        // entries and four earlier purchases, the index is min(4, 1) = 1.
        return list.empty() ? 0 : list[std::min(before, list.Count() - 1)];
    };
    if (request.IsAd) {
        Give(account, GoodsType::Token, EnergyId, entry(global->EnergyAdvertisingRecoveryNumber));
        account.Change<EnergyRefreshInfo>().LastDailyAdPurchaseTime = Clock::Seconds();
    } else {
        const int32_t price = entry(global->EnergyBuyTokenNum);
        if (!Take(account, GoodsType::Token, global->EnergyBuyTokenId, price)) return Code::DrawCostNotEnough;
        Give(account, GoodsType::Token, EnergyId, global->EnergyBuyRecoveryNum);
    }
    // Read after the purchase, so that the reply contains the new energy, any units restored
    // meanwhile and the updated counters.
    const EnergyRefreshInfo energy = EnergyOf(account);
    reply.CurEnergyNum = energy.CurEnergyNum;
    reply.DailyPurchaseRemainCount = energy.DailyPurchaseRemainCount;
    reply.DailyAdPurchaseRemainCount = global->EnergyAdvertisingTimeDaily - energy.DailyAdPurchasedCount;
    reply.LastDailyAdPurchaseTime = energy.LastDailyAdPurchaseTime;
    return Code::Success;
}

} // namespace sandbox
