/*
 * Draws goods from jackpots, which hand out tokens, the contents of fixed bags and one bag chosen
 * by weight. Each draw can raise luck counters, kept on the account by the id of the prize jackpot
 * they lead to. Before drawing at random, Draw asks DuePrize whether a counter has run far enough,
 * and if so draws from the prize jackpot instead and resets its counter.
 */
#include "sandbox/rules/Draws.h"

#include "sandbox/rules/Quests.h"

#include "base/Text.h"
#include "config/records/BagDefine.h"
#include "config/records/JackpotDefine.h"

#include <algorithm>
#include <map>

namespace sandbox {

namespace {

std::string LuckName(int32_t jackpot) {
    return base::Format("luck {0}", jackpot);
}

bool CanCome(Account& account, const config::BagDefine& row) {
    // Uniqueness only has an effect on heroes; other goods can repeat.
    if (row.Uniqueness && row.GoodsType == GoodsType::Hero && FindHero(account, row.GoodsId)) return false;
    return std::ranges::all_of(
        row.PreQuests, [&](int32_t quest) { return QuestOf(account, quest).Stats == QuestStatusType::Rewarded; });
}

void DrawFromBag(Account& account, int32_t bag, const Favour& favour, GoodsList& drawn) {
    std::vector<const config::BagDefine*> rows;
    // The second pass takes all rows of the bag, including those whose quests aren't done yet.
    for (const bool isStrict : {true, false}) { // unique items can only repeat once the player has all of them
        for (const config::BagDefine& row : Tables().Bag)
            if (row.ID == bag && (!isStrict || CanCome(account, row))) rows.push_back(&row);
        if (!rows.empty()) break;
    }
    if (rows.empty()) return;
    std::vector<double> weights;
    // Only the ratio counts: for weights 10 and 30, a favour of 3 on the first row makes both
    // equally likely.
    for (const config::BagDefine* row : rows) weights.push_back(row->GoodsWeight * (favour ? favour(*row) : 1));
    const config::BagDefine& row = *rows[DrawByWeight(weights)];
    drawn.push_back({row.GoodsType, row.GoodsId, row.GoodsNumber});
}

// The guaranteed prizes of a jackpot, without repetition.
std::vector<base::Maybe<const config::JackpotDefine>> PrizesOf(const config::JackpotDefine& jackpot) {
    std::vector<base::Maybe<const config::JackpotDefine>> prizes;
    for (const config::LuckPointParam& change : jackpot.LuckChange)
        if (const auto prize = Tables().GetJackpotByID(change.JackpotID);
            prize && prize->AdvancePoint > 0 && !Contains(prizes, prize))
            prizes.push_back(prize);
    return prizes;
}

// A draw has room for one prize, so where several would fall due together, one of them comes earlier. Jackpots that
// share a counter are drawn from in any order, so their other prizes count as well.
base::Maybe<const config::JackpotDefine> DuePrize(Account& account, const config::JackpotDefine& jackpot,
                                                  const DrawRules& rules) {
    const auto own = PrizesOf(jackpot);
    if (own.empty()) return nullptr;
    const auto drawsBefore = [&](const config::JackpotDefine& prize) {
        // The number of draws that can still pass before the prize: with 50 points and luck 47 it
        // is 3, or 2 if the draw counts itself. At 0 or less, the prize is due now.
        return prize.AdvancePoint - LuckOf(account, prize.ID) - (rules.countsItself ? 1 : 0);
    };
    // Keyed by jackpot id. Key 0 is free for the other prize, as 0 stands for no jackpot.
    std::map<int32_t, int32_t> waits = {{0, rules.otherPrizeIn}};
    for (const config::JackpotDefine& other : Tables().Jackpot) {
        const auto prizes = PrizesOf(other);
        if (std::ranges::any_of(prizes, [&](const auto& prize) { return Contains(own, prize); }))
            for (const auto& prize : prizes) waits[prize->ID] = drawsBefore(*prize);
    }
    base::Maybe<const config::JackpotDefine> due;
    for (const auto& prize : own) {
        const int32_t wait = waits[prize->ID];
        const auto isNoLater = [wait](const auto& other) { return other.second <= wait; };
        // If two prizes each have a wait of 1, only one draw is left before both are due. The
        // count of 2 exceeds 1, so one of them comes now. A single prize with a wait of 1 can
        // still wait.
        if (std::ranges::count_if(waits, isNoLater) <= wait) continue; // enough draws are left for all of them
        // The most urgent prize wins, and on a tie the one that takes more points.
        if (!due || std::pair(wait, -prize->AdvancePoint) < std::pair(waits[due->ID], -due->AdvancePoint)) due = prize;
    }
    return due;
}

void CountDraw(Account& account, const config::JackpotDefine& jackpot, int32_t bag) {
    // Only changes tied to the bag that was drawn apply, so a draw may move several counters or
    // none.
    for (const config::LuckPointParam& change : jackpot.LuckChange)
        if (change.BagID == bag) account.Count(LuckName(change.JackpotID), change.LuckPoint);
}

} // namespace

int32_t LuckOf(Account& account, int32_t jackpot) {
    // Adding 0 reads the counter without changing it.
    return jackpot == 0 ? 0 : static_cast<int32_t>(account.Count(LuckName(jackpot), 0));
}

void ForgetLuck(Account& account, int32_t jackpot) {
    if (jackpot != 0) account.Count(LuckName(jackpot), -LuckOf(account, jackpot));
}

GoodsList Draw(Account& account, int32_t id, const DrawRules& rules) {
    const auto jackpot = Tables().GetJackpotByID(id);
    if (!jackpot) return {};
    if (rules.decided) {
        // Returns before guaranteed prizes are considered, but the row's bag moves the counters as
        // if it had been drawn.
        CountDraw(account, *jackpot, rules.decided->ID);
        return {{rules.decided->GoodsType, rules.decided->GoodsId, rules.decided->GoodsNumber}};
    }
    if (const auto prize = DuePrize(account, *jackpot, rules)) {
        // Must come before the reset below, which then overrides anything this adds to the prize's
        // own counter.
        CountDraw(account, *jackpot, prize->FixedBagID.Get(0)); // towards the other prizes
        // Counters can only be added to, so the difference is added: from luck 52 to an initial 0,
        // that is -52.
        account.Count(LuckName(prize->ID), prize->InitialPoint - LuckOf(account, prize->ID));
        return Draw(account, prize->ID, {.favour = rules.favour});
    }
    GoodsList drawn;
    for (int32_t i = 0; i < jackpot->TokenType.Count(); i++)
        drawn.push_back(Of(jackpot->TokenType[i], DrawBetween(jackpot->TokenNum[i].Min, jackpot->TokenNum[i].Max)));
    for (int32_t i = 0; i < jackpot->FixedBagID.Count(); i++)
        for (int32_t n = 0; n < static_cast<int32_t>(jackpot->FixedBagNum.Get(i, 1)); n++)
            DrawFromBag(account, jackpot->FixedBagID[i], rules.favour, drawn);
    // Without weighted bags, the draw ends here and moves no counters.
    if (jackpot->BagID.empty()) return drawn;
    const int32_t bag =
        jackpot->BagID[static_cast<int64_t>(DrawByWeight({jackpot->BagWeight.begin(), jackpot->BagWeight.end()}))];
    DrawFromBag(account, bag, rules.favour, drawn);
    CountDraw(account, *jackpot, bag);
    return drawn;
}

} // namespace sandbox
