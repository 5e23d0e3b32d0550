/*
 * Works out from a few timestamps whether a month card runs, how many daily rewards are open and
 * which reward for many claims is due. The number of open days is not stored: each call counts it
 * again from the last claim or the beginning, up to now or the card's end. Begin and
 * JoinPrivileges start or renew the card, and a timer set for its end calls OutOfDate, which takes
 * the privileges back. Both changes are announced, so that the top bar and the energy follow.
 */
#include "client/features/shop/monthcards/SubscribeData.h"

#include "base/Exceptions.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/TopBarEvents.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/session/PlayerController.h"
#include "config/OrEmpty.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

namespace {

// Counts changes of date in logic time, not spans of 24 hours. Two moments an hour apart give 1 if
// the date changes between them and 0 if not. If the second time has the earlier date, the result
// is negative.
int64_t DaysBetween(int64_t from, int64_t to) {
    const auto dateOf = [](int64_t time) {
        return TimeUtility::ToLocalDateTime(TimeUtility::ToLogicTime(time)).ServerTime().Date();
    };
    return static_cast<int64_t>((dateOf(to) - dateOf(from)).Days());
}

} // namespace

// The list is built from Define, so Define must stay declared before DailyRewardStuffs: members
// are initialized in the order of their declaration.
SubscribeData::SubscribeData(int32_t id)
    : ID(id),
      Define(config::OrEmpty(battle::ConfigData().GetSubscriptionServiceByID(id))),
      DailyRewardStuffs(StuffFactory::GenerateList(Define.DayGoodsType, Define.DayGoodsId, Define.DayGoodsNum)) {}

SubscribeData::SubscribeData(const protocol::Subscription& record) : SubscribeData(record.Id) {
    BeginTimestamp = record.StartTimestamp;
    LastDayRewardTimeStamp = record.LastDayRewardTimestamp;
    RewardTimes = record.RewardTimes;
    IsForeverActive = record.Forever;
    endTimestamp_ = record.EndTimestamp;
    for (const auto& [idx, state] : record.RewardedState) rewardedStates_[idx] = state;
    if (IsForeverActive && (Define.Duration != 0 || endTimestamp_ != 0))
        GAME_ERROR("ID: {0}为永久生效的订阅，但是Duration或EndTimestamp不为0, Duration: {1}, EndTimestamp: {2}", ID,
                   Define.Duration, endTimestamp_);
}

void SubscribeData::Begin(int64_t endTimestamp) {
    // A card that still runs keeps its beginning and last claim, and just its end moves.
    if (!InDuration()) {
        const int64_t now = TimeUtility::GetGameTime();
        // Counted before the timestamps change, because it needs the old period. With 2 days open,
        // the last claim is put 3 days back, so the next count gives those 2 and today, if the
        // maximum allows it. With none open it becomes 0, and the day of the new beginning counts
        // as 1.
        const int32_t days = GetAccumulationRewardTimes();
        LastDayRewardTimeStamp = days == 0 ? 0 : now - (days + 1) * int64_t{TimeUtility::DaySeconds};
        BeginTimestamp = now;
    }
    endTimestamp_ = endTimestamp;
    IsForeverActive = IsForeverActive || Define.Duration == 0;
    JoinPrivileges();
}

// --- how long it lasts

bool SubscribeData::InDuration() const {
    return IsForeverActive || TimeUtility::GetGameTime() < endTimestamp_;
}

bool SubscribeData::IsLastDay() const {
    const int64_t left = endTimestamp_ - TimeUtility::GetGameTime();
    // A card without end has an endTimestamp_ of 0, which makes left negative, so it has no last
    // day.
    return InDuration() && left >= 0 && left <= TimeUtility::DaySeconds;
}

// --- the daily reward

bool SubscribeData::IsDailyRewarded() const {
    return DailyRewardStuffs.empty() || LogicDay::IsTodayGameTime(LastDayRewardTimeStamp);
}

int32_t SubscribeData::GetAccumulationRewardTimes(std::string* debugSb) const {
    const auto note = [debugSb](const std::string& line) {
        if (debugSb) *debugSb += line + "\n";
    };
    if (BeginTimestamp == 0 && LastDayRewardTimeStamp == 0) {
        note("未订阅且没有领取过");
        return 0;
    }
    const int64_t now = TimeUtility::GetGameTime();
    // An ended card gains no more days but keeps the open ones: a last claim 5 days ago and an end
    // 2 days ago leave 3.
    const int64_t end = IsForeverActive ? now : std::min(now, endTimestamp_);
    // The day of the purchase counts.
    const int64_t from =
        LastDayRewardTimeStamp != 0 ? LastDayRewardTimeStamp : BeginTimestamp - TimeUtility::DaySeconds;
    note(Format("beginTime: {0}, endTime: {1}", from, end));
    const int64_t days = DaysBetween(from, end);
    note(Format("days: {0}", days));
    // A claim made after the card's end makes days negative, which becomes 0 here. The maximum is
    // raised to at least 0, because std::clamp needs an upper bound that is not below the lower
    // one.
    return static_cast<int32_t>(std::clamp<int64_t>(days, 0, std::max(0, Define.DailyRewardAccumulationTimesMax)));
}

// --- rewards for many claims

Ref<StuffData> SubscribeData::GetAccTimesReward(int32_t idx) const {
    return StuffFactory::Generate(Define.GetRewardTimesGoodsType.Get(idx), Define.GetRewardTimesGoodsID.Get(idx),
                                  Define.GetRewardTimesGoodsNum.Get(idx));
}

bool SubscribeData::AccRewardedState(int32_t idx) const {
    const auto found = rewardedStates_.find(idx);
    return found != rewardedStates_.end() && found->second;
}

// With 3 rewards, claiming the last open one empties the map, and all 3 are unclaimed again.
// RewardTimes is not touched here; the caller sets it.
void SubscribeData::SetAccRewarded(int32_t idx) {
    rewardedStates_[idx] = true;
    for (int32_t i = 0; i < Define.GetRewardTimes.Count(); i++)
        if (!AccRewardedState(i)) return;
    rewardedStates_.clear();
}

std::optional<int32_t> SubscribeData::AccRewardToClaim() const {
    // The lowest open index wins. With thresholds of 5, 10 and 20, 12 claims and index 0 already
    // taken, the result is 1.
    for (int32_t i = 0; i < Define.GetRewardTimes.Count(); i++)
        if (!AccRewardedState(i) && RewardTimes >= Define.GetRewardTimes[i]) return i;
    return std::nullopt;
}

// --- privileges

std::vector<PrivilegeData> SubscribeData::ActivePrivilegeData() const {
    std::vector<PrivilegeData> active;
    if (!InDuration()) return active;
    for (int32_t i = 0; i < Define.Privilege.Count(); i++)
        active.push_back({Define.Privilege[i], Define.PrivilegeValue.Get(i)});
    return active;
}

std::string SubscribeData::PrivilegeName(int32_t idx) const {
    const std::string text = LocalizedStr(Define.PrivilegeName.Get(idx));
    try {
        return Format(text, Define.PrivilegeValue.Get(idx));
    } catch (const std::exception& fault) {
        GAME_ERROR("{0}: {1}", text, fault.what());
        return text;
    }
}

void SubscribeData::JoinPrivileges() {
    // The former timer goes first, or a renewed card would lose its privileges at its old end.
    expiry_.Cancel();
    if (!InDuration()) return;
    if (!IsForeverActive) expiry_ = TimeEventController::At(endTimestamp_, [this] { OutOfDate(); });
    if (Define.Privilege.empty()) return;
    PrivilegeManager::Instance().AddPrivilege(this);
    AnnouncePrivileges();
}

void SubscribeData::OutOfDate() {
    if (Define.Privilege.empty()) return;
    // The manager may hold the last reference to this card, and the calls after the removal still
    // use it.
    const Ref<SubscribeData> self = this;
    PrivilegeManager::Instance().RemovePrivilege(this);
    AnnouncePrivileges();
    SendViewCmd(UICMD::PrivilegeOutOfDate);
}

void SubscribeData::AnnouncePrivileges() const {
    EventDispatcher::TriggerEvent(EventDef::RefreshTopBar);
    if (std::ranges::count(Define.Privilege, config::Privilege::EnergyMaxNumAdd) > 0)
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshEnergy);
}

std::string SubscribeData::ToString() const {
    const auto begin = TimeUtility::ToLocalDateTime(BeginTimestamp);
    if (IsForeverActive) return Format("ID: {0}, 订阅开始逻辑时间: {1}, 永久生效", ID, begin);
    return Format("ID: {0}, 订阅开始逻辑时间: {1}, 结束逻辑时间: {2}", ID, begin,
                  TimeUtility::ToLocalDateTime(endTimestamp_));
}

} // namespace client
