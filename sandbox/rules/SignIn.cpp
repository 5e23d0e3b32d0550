// Daily sign-in rewards, with extra ones on weekends.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Mail.h"

#include "config/records/DailySignDefine.h"
#include "config/records/DailyWeeksSignDefine.h"

namespace sandbox {

namespace {

// Signs in for today. A new cycle starts after the last day; what was left of the old one comes by mail.
void Sign(Account& account) {
    // Today's sign-in raises SignTimes, and RewardState remembers by zero-based day which rewards
    // were collected.
    const int64_t now = Clock::Seconds();
    // Compares days, not times, so repeated requests on one day count once.
    if (Clock::DayOf(account.Get<DailySignData>().LastSignTimestamp) == Clock::DayOf(now)) return;
    DailySignData& signs = account.Change<DailySignData>();
    signs.LastSignTimestamp = now;
    // Within the cycle nothing else is due. With 7 table rows, the eighth sign-in raises SignTimes
    // to 8, goes on below and becomes day 1 of the next cycle.
    if (++signs.SignTimes <= Tables().DailySign->GetGoodsType.Count()) return;
    const config::DailySignDefine& config = *Tables().DailySign;
    GoodsList left;
    // Has to run before RewardState is cleared, as that tells which days are still owed.
    for (int32_t day = 0; day < config.GetGoodsType.Count(); day++)
        if (!signs.RewardState.GetOr(day))
            left.push_back({config.GetGoodsType[day], config.GetGoodsID.Get(day), config.GetGoodsNum.Get(day)});
    if (!left.empty()) SendMail(account, config::MailType::DailySign, left);
    signs.SignTimes = 1;
    signs.RewardState.clear();
}

} // namespace

DailySignData SignsOf(Account& account) {
    return account.Get<DailySignData>();
}

// Succeeds as well if today is already counted. The reward itself is collected with
// ReqDailySignReward.
ANSWER(ReqDailySign) {
    Sign(account);
    return Code::Success;
}

ANSWER(ReqDailySignReward) {
    const auto config = Tables().DailySign;
    DailySignData& signs = account.Change<DailySignData>();
    // Index starts at 0: after 3 sign-ins, 0 to 2 are valid, in whatever order and on later days
    // too.
    if (request.Index < 0 || request.Index >= signs.SignTimes) return Code::DailySignTimesNotEnough;
    if (signs.RewardState.GetOr(request.Index)) return Code::DailySignRewardAlreadyGot;
    signs.RewardState[request.Index] = true;
    reply.Reward = Give(account, config->GetGoodsType.Get(request.Index), config->GetGoodsID.Get(request.Index),
                        config->GetGoodsNum.Get(request.Index));
    return Code::Success;
}

ANSWER(WeekendSignReward) {
    const int64_t now = Clock::Seconds();
    const int32_t weekday = Clock::WeekdayOf(Clock::DayOf(now));
    // Saturday is 6, Sunday is 0.
    if (weekday != 6 && weekday != 0) return Code::WeekendSignNotStart;
    DailySignData& signs = account.Change<DailySignData>();
    // A reference, so that the assignment below marks the right day; both days can be collected in
    // one weekend.
    int64_t& last = weekday == 6 ? signs.LastSaturdaySignTimestamp : signs.LastSundaySignTimestamp;
    if (Clock::DayOf(last) == Clock::DayOf(now)) return Code::WeekendSignAlreadyGot;
    last = now;
    // The day is already marked here, so an empty table gives success without a reward.
    if (Tables().DailyWeeksSign.empty()) return Code::Success;
    const config::DailyWeeksSignDefine& config = Tables().DailyWeeksSign[0];
    reply.Reward =
        Give(account, weekday == 6
                          ? GoodsOf(config.SaturdayGetGoodsType, config.SaturdayGetGoodsID, config.SaturdayGetGoodsNum)
                          : GoodsOf(config.SundayGetGoodsType, config.SundayGetGoodsID, config.SundayGetGoodsNum));
    return Code::Success;
}

} // namespace sandbox
