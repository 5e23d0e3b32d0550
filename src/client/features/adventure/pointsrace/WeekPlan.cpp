#include "client/features/adventure/pointsrace/WeekPlan.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "config/enums/Week.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/time/TimeOfDay.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

namespace {

constexpr int64_t Day = TimeUtility::DaySeconds;
constexpr int64_t WeekLength = 7 * Day;

int64_t TimeOfWeek() {
    const framework::DateTimeWithZone now = TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime());
    return now.DayOfWeek() * Day + now.TimeOfDay().Seconds();
}

// Forward to the next time that the week shows `to`.
int64_t GetSpanTime(int64_t from, int64_t to) {
    return ((to - from) % WeekLength + WeekLength) % WeekLength;
}

std::string TextOf(int64_t time) {
    const int64_t second = time % Day;
    return Format("{0}\t{1}:{2}:{3}", static_cast<config::Week>(time / Day), second / 3600, second / 60 % 60,
                  second % 60);
}

} // namespace

WeekPlan::WeekPlan(const config::RacingTrophyGroupsDefine& raceDef)
    : dailyBonusTime_(framework::ParseTimeOfDay(raceDef.DailyBonusSettlementTime)) {
    const int32_t count =
        std::min({raceDef.BeginWeek.Count(), raceDef.BeginTime.Count(), raceDef.RacingDuration.Count()});
    for (int32_t i = 0; i < count; i++) {
        const auto timeOfDay = framework::ParseTimeOfDay(raceDef.BeginTime[i]);
        if (!timeOfDay) {
            EngineLog::Error(Format("RacingTrophyGroupsDefine表id:{0}-{1}开始时间格式有误！", raceDef.GroupType,
                                    raceDef.GroupClass));
            continue;
        }
        const int64_t begin = static_cast<int64_t>(raceDef.BeginWeek[i]) * Day + *timeOfDay;
        const int64_t settle = (begin + raceDef.RacingDuration[i]) % WeekLength;
        schedules_.push_back({begin, settle, RaceStage::OnGoing});
        schedules_.push_back({settle, (settle + raceDef.SettlementDuration) % WeekLength, RaceStage::Clearing});
    }
}

bool WeekPlan::Schedule::IsInRange(int64_t now) const {
    return GetSpanTime(BeginTime, now) < GetSpanTime(BeginTime, EndTime);
}

RaceStage WeekPlan::GetCurrentRaceStage() const {
    const int64_t now = TimeOfWeek();
    RaceStage stage = RaceStage::None;
    for (const Schedule& schedule : schedules_)
        if (schedule.IsInRange(now)) stage = schedule.Stage;
    return stage;
}

int64_t WeekPlan::GetCurrentRaceStageRemainTime() const {
    const int64_t now = TimeOfWeek();
    const auto current =
        std::ranges::find_if(schedules_, [=](const Schedule& schedule) { return schedule.IsInRange(now); });
    return current == schedules_.end() ? 0 : GetSpanTime(now, current->EndTime);
}

int64_t WeekPlan::GetNextRaceStageBeginRemainTime() const {
    const int64_t now = TimeOfWeek();
    std::optional<int64_t> next;
    for (const Schedule& schedule : schedules_)
        if (schedule.Stage == RaceStage::OnGoing) {
            const int64_t span = GetSpanTime(now, schedule.BeginTime);
            next = std::min(span, next.value_or(span));
        }
    return next.value_or(0);
}

int64_t WeekPlan::GetCurrentGroupDailyBonusRemainTime() const {
    if (!dailyBonusTime_) return 0;
    const int64_t span = *dailyBonusTime_ - TimeOfWeek() % Day;
    return span > 0 ? span : span + Day;
}

std::string WeekPlan::ToString() const {
    std::string text = "----------- 赛段计划表 --------------\n";
    for (const Schedule& schedule : schedules_)
        text += Format("阶段：{0},开始时间:{1};结束时间:{2}\n", schedule.Stage, TextOf(schedule.BeginTime),
                       TextOf(schedule.EndTime));
    return text + "-------------------------------------";
}

} // namespace client
