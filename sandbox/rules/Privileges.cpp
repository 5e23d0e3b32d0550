/*
 * Adds up how much a player's privileges raise an output, and applies that share to numbers and
 * goods. PrivilegeOf computes the sum afresh on each call from the pass, the subscription cards
 * and the weekly activities. Both forms of Raised treat it as a fraction: the one for numbers
 * drops what is below one, the one for goods saves it in an account counter. RaisedOutput picks
 * the privilege by play mode and returns goods of other modes unchanged.
 */
#include "sandbox/rules/Privileges.h"

#include "sandbox/Clock.h"
#include "sandbox/rules/BattlePass.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Unlocks.h"

#include "base/Text.h"
#include "config/enums/Week.h"
#include "config/records/IncreaseActivityDefine.h"
#include "config/records/SubscriptionServiceDefine.h"

#include <cmath>

namespace sandbox {

namespace {

// Seconds since the most recent start of this weekday.
int64_t SecondsSince(config::Week weekday) {
    const int64_t today = Clock::DayOf(Clock::Seconds());
    // Adding 7 keeps the result from being negative: on weekday 1, a start on weekday 6 was (1 - 6
    // + 7) % 7 = 2 days ago.
    const int32_t days = (Clock::WeekdayOf(today) - static_cast<int32_t>(weekday) + 7) % 7;
    return Clock::Seconds() - Clock::StartOf(today - days);
}

} // namespace

float PrivilegeOf(Account& account, config::Privilege privilege) {
    float sum = PassPrivilege(account, privilege);
    for (const auto& [id, card] : account.Get<SubscriptionData>().Data) {
        const auto config = Tables().GetSubscriptionServiceByID(id);
        if (!config || (!card.Forever && Clock::Seconds() >= card.EndTimestamp)) continue;
        for (int32_t i = 0; i < config->Privilege.Count(); i++)
            if (config->Privilege[i] == privilege) sum += config->PrivilegeValue.Get(i);
    }
    for (const config::IncreaseActivityDefine& row : Tables().IncreaseActivity)
        for (int32_t i = 0; i < row.Privilege.Count(); i++)
            if (row.Privilege[i] == privilege && SecondsSince(row.Week) < row.Duration.Get(i) &&
                IsUnlocked(account, row.UnlockCondition, row.UnlockConditionOperation))
                sum += row.PrivilegeValue.Get(i);
    return sum;
}

int32_t Raised(Account& account, int32_t num, config::Privilege privilege) {
    return num + static_cast<int32_t>(static_cast<float>(num) * PrivilegeOf(account, privilege));
}

config::Goods Raised(Account& account, config::Goods earned, config::Privilege privilege) {
    constexpr int64_t Whole = 1000;
    const int64_t share = std::llround(PrivilegeOf(account, privilege) * static_cast<float>(Whole));
    if (share <= 0) return earned;
    const std::string name = base::Format("part of {0} {1}", earned.Type, earned.ID);
    // The counter keeps the thousandths for the next goods of the same type and ID. With a share
    // of 300, 5 pieces make 1500: one extra, 500 kept. The next 5 make 2000: two extra.
    const int64_t sum = account.Count(name, earned.Num * share);
    account.Count(name, -(sum / Whole * Whole));
    earned.Num += static_cast<int32_t>(sum / Whole);
    return earned;
}

config::Goods RaisedOutput(Account& account, config::PlayMode mode, config::Goods earned) {
    if (mode == config::PlayMode::Racing) return Raised(account, earned, config::Privilege::RacingOutputIncrease);
    if (mode == config::PlayMode::BossRush) return Raised(account, earned, config::Privilege::BossRushOutputIncrease);
    return earned;
}

} // namespace sandbox
