#include "sandbox/rules/Privileges.h"

#include "sandbox/Clock.h"
#include "sandbox/rules/BattlePass.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Unlocks.h"

#include "config/enums/Week.h"
#include "config/records/IncreaseActivityDefine.h"
#include "config/records/SubscriptionServiceDefine.h"

namespace sandbox {

namespace {

// Seconds since the most recent start of this weekday.
int64_t SecondsSince(config::Week weekday) {
    const int64_t today = Clock::DayOf(Clock::Seconds());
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

} // namespace sandbox
