/*
 * Keeps caught monsters in two places, the player's limited basket and a progress record for each
 * open hunt module, and ranks players by their catch. Catch writes to both places, while MakeRoom
 * trims the basket alone. A new day, a request for the ranking and the end of a module all lead to
 * SettleEvenings, which sends the daily prizes by mail. A counter in the account holds the last
 * settled evening, so these callers can overlap without paying an evening twice.
 */
#include "sandbox/rules/Hunts.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Mail.h"
#include "sandbox/rules/Neighbours.h"
#include "sandbox/rules/Rankings.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/MonsterBasket.h"
#include "config/enums/ActivityModule.h"
#include "config/records/ActivityRankDefine.h"
#include "config/records/ActivityRankRewardDefine.h"
#include "config/records/CatchMonsterActivityDefine.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace sandbox {

using config::ActivityModule;

namespace {

constexpr int64_t Day = 86400;

int32_t Total(const MonsterData& monsters) {
    int32_t total = 0;
    for (const auto& [id, monster] : monsters.Own) total += monster.Num;
    return total;
}

// Takes monsters out of the basket, smallest kind first, until the total fits the limit. With a
// limit of 100, 97 held and 8 added, the excess is 5: if the smallest kind has 3, its entry goes,
// and 2 more leave the next kind.
void MakeRoom(MonsterData& basket) {
    const auto isSmaller = [](const auto& a, const auto& b) {
        return config::MonsterBasket::IsSmaller(Tables(), a.first, b.first);
    };
    for (int32_t excess = Total(basket) - config::Global::Define()->CatchMonsterItemBagUseSpace; excess > 0;) {
        auto& [id, smallest] = *std::ranges::min_element(basket.Own, isSmaller);
        const int32_t leaving = std::min(excess, smallest.Num);
        excess -= leaving;
        smallest.Num -= leaving;
        // An entry of zero must go, or min_element would pick it again and the excess would never
        // shrink. The id is copied because it refers into the entry being removed.
        if (smallest.Num == 0) basket.Own.Remove(int32_t{id});
    }
}

// --- the leaderboard

// Simulated neighbours fill their baskets in the course of a season.
int64_t ScoreOf(Account& account, int32_t module, int64_t begin) {
    constexpr int64_t Season = 14 * Day;
    if (!IsNeighbour(account.PlayerId))
        return Total(account.Get<MonsterData>(ProgressName(ActivityModule::CatchMonster, module, begin)));
    // The extra day gives neighbours a score from the start: of a total of 140, 10 count at the
    // first moment, and all 140 after 13 days.
    return Total(account.Get<StuffCollection>().Monster.OrEmpty()) * std::min(Season, Clock::Seconds() - begin + Day) /
           Season;
}

std::vector<RankMember> RankHunters(int32_t module, int64_t begin) {
    return RankAll([&](Account& one) { return ScoreOf(one, module, begin); });
}

// Sends the prizes of all evenings at which the places were settled since the last call, in one mail.
void SettleEvenings(Account& account, const HeldModule& hunt) {
    const auto activity = Tables().GetCatchMonsterActivityByID(hunt.module);
    const auto list = activity ? Tables().GetActivityRankByID(activity->ActivityRankID) : nullptr;
    if (!list) return;
    const std::string settled = "settled " + ProgressName(ActivityModule::CatchMonster, hunt.module, hunt.begin);
    // Count with 0 only reads the counter. Before the first settlement, the start of the hunt
    // takes its place.
    const int64_t last = std::max(hunt.begin, account.Count(settled, 0));
    int64_t evening = Clock::Midnight(last) + Clock::TimeOfDay(list->DailySettlementTime);
    // With settlement at 20:00 and the last one at 20:00 yesterday, the first candidate equals it
    // and moves on to today. After a start at 18:00 yesterday, it stays at 20:00 yesterday.
    if (evening <= last) evening += Day;
    const int64_t until = std::min(hunt.end, Clock::Seconds());
    if (evening > until) return;
    // The ranking is made once, from the present scores, so all outstanding evenings are paid for
    // the same place.
    const auto members = RankHunters(hunt.module, hunt.begin);
    const auto own = std::ranges::find(members, account.PlayerId, &RankMember::Player);
    const auto place = own == members.end() ? 0 : static_cast<int32_t>(own - members.begin()) + 1;
    // Groups have no average score here, so the prizes are those of the first one.
    const auto prize = place == 0 ? nullptr : Tables().GetActivityRankReward1(list->ActivityRankRewardID, 0, place);
    GoodsList won;
    for (; evening <= until; evening += Day) {
        if (prize)
            std::ranges::copy(GoodsOf(prize->RewardGoodsType, prize->RewardGoodsID, prize->RewardGoodsNum),
                              std::back_inserter(won));
        // Count adds to the counter, so adding the difference sets it to this evening. This
        // happens without a prize too, so an evening without a place isn't paid later.
        account.Count(settled, evening - account.Count(settled, 0));
    }
    if (!won.empty())
        SendMail(account, config::MailType::RankListReward, won,
                 base::Format(R"({{"ActivityId": "{0}", "Rank": "{1}"}})", hunt.schedule, place));
}

// An open module is settled up to the present, so its end is set out of reach.
void SettleEvenings(Account& account) {
    for (const OpenModule& open : OpenModules(ActivityModule::CatchMonster))
        SettleEvenings(account, {open.schedule, open.module, open.begin, INT64_MAX});
}

} // namespace

// The basket is trimmed after the new monsters are in, so they leave again if they are the
// smallest. The season's records get the full number and are never trimmed here.
void Catch(Account& account, int32_t monster, int32_t num) {
    const auto add = [&](MonsterData& monsters) {
        Monster& held = monsters.Own[monster];
        held.Id = monster;
        held.Num = static_cast<int32_t>(std::min<int64_t>(INT32_MAX, int64_t{held.Num} + num));
    };
    MonsterData& basket = account.Change<StuffCollection>().Monster.Make();
    add(basket);
    MakeRoom(basket);
    for (const OpenModule& open : OpenModules(ActivityModule::CatchMonster))
        add(account.Change<MonsterData>(ProgressName(ActivityModule::CatchMonster, open.module)));
}

// Counts manual entries, not monsters: two monsters with the same entry count once.
int32_t KindsOfSeason(Account& account, int32_t region) {
    std::vector<int32_t> kinds;
    for (const OpenModule& open : OpenModules(ActivityModule::CatchMonster))
        for (const auto& [id, monster] :
             account.Get<MonsterData>(ProgressName(ActivityModule::CatchMonster, open.module)).Own)
            if (const auto item = Tables().GetCatchMonsterItemByID(id);
                item && !Contains(kinds, item->CatchMonsterManualID))
                if (const auto manual = Tables().GetCatchMonsterManualByID(item->CatchMonsterManualID);
                    manual && manual->CatchMonsterRegion == region)
                    kinds.push_back(manual->ID);
    return static_cast<int32_t>(kinds.size());
}

NEW_DAY(Hunts) {
    SettleEvenings(account);
}

// After the season, its last evenings are settled.
LEFT_IN_MODULE(CatchMonster) {
    SettleEvenings(account, held);
}

// The players who caught the most monsters in this season. The client asks again when the places are settled.
ANSWER(GetActivityRankList) {
    if (ActivityModule{request.ActivityModule} != ActivityModule::CatchMonster) return Code::RankTypeNotFound;
    for (const OpenModule& open : OpenModules(ActivityModule::CatchMonster))
        if (open.module == request.ActivityModuleId) reply.Members = RankHunters(open.module, open.begin);
    // Evenings that are already due are paid here, without waiting for the next day.
    SettleEvenings(account);
    return Code::Success;
}

} // namespace sandbox
