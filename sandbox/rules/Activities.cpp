#include "sandbox/rules/Activities.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Players.h"
#include "sandbox/rules/BattlePass.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Mail.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Unlocks.h"

#include "base/Text.h"
#include "config/enums/ActivityModule.h"
#include "config/enums/ActivityType.h"
#include "config/enums/RefreshType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/ActivityCumulativeRewardDefine.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/ChallengeActivityDefine.h"
#include "config/records/QuestActivityDefine.h"
#include "config/records/QuestColDefine.h"
#include "config/records/RewardDrawDefine.h"
#include "config/records/SignActivityDefine.h"

#include <algorithm>
#include <map>

namespace sandbox {

using config::ActivityModule;
using config::ActivityType;

namespace {

constexpr int64_t Day = 86400;

// A schedule begins every `interval` game days, counted from `firstDay`, and runs for `days`.
struct Recurrence {
    int64_t firstDay;
    int64_t days;
    int64_t interval;
};

// Festivals whose windows open by themselves take turns, so that at most one of them opens on a new day. The Lantern
// Nights are followed by the two that take the lanterns left over. Concert, nets and gifts are always on, but begin
// anew on different days, so that no day ends several of them.
Recurrence RecurrenceOf(int32_t id) {
    switch (id) {
    case 1: return {14, 14, 21};
    case 6: return {7, 4, 21};
    case 7: return {11, 3, 21};
    case 2: return {2, 14, 14};
    case 3: return {6, 14, 14};
    case 4: return {10, 14, 14};
    case 5: return {0, 84, 84}; // a season: battle passes and other modules without their own time window
    default: return {0, 14, 14};
    }
}

// Schedules started or ended by commands.
std::map<int32_t, ActivityGlobalData> moved;

// The latest run that has begun. It may be over.
ActivityGlobalData ScheduleOf(int32_t id) {
    if (const auto found = moved.find(id); found != moved.end()) return found->second;
    const Recurrence recurrence = RecurrenceOf(id);
    const int64_t today = Clock::DayOf(Clock::Seconds());
    const int64_t begin = today - (today - recurrence.firstDay) % recurrence.interval;
    return {.Id = id, .BeginTimestamp = Clock::StartOf(begin), .EndTimestamp = Clock::StartOf(begin + recurrence.days)};
}

bool IsOpen(const ActivityGlobalData& schedule, const config::RelativeOpenDateInfo& window) {
    const int64_t now = Clock::Seconds();
    if (schedule.EndTimestamp != 0 && now >= schedule.EndTimestamp) return false;
    if (now < schedule.BeginTimestamp + window.RelativeStartDate * Day) return false;
    return window.EndWithActivity || now < schedule.BeginTimestamp + window.RelativeEndDate * Day;
}

// Points that only count while a challenge is held.
bool IsPoints(const Goods& goods) {
    return goods.Type == GoodsType::Token && Contains(Tables().ChallengeActivity, goods.ID, [](const auto& challenge) {
               return static_cast<int32_t>(challenge.TokenID);
           });
}

bool IsCatchPoints(const Goods& goods) {
    return goods.Type == GoodsType::Token && goods.ID == static_cast<int32_t>(Token::ActivityCatchMonsterPoint);
}

// Each challenge starts without points.
void DropPoints(Account& account, int32_t token) {
    Take(account, GoodsType::Token, token, Owned(account, GoodsType::Token, token));
}

// Marks the next day in a calendar, once for each day on which the player logs in.
void Sign(Account& account, int32_t module, const std::string& name) {
    const auto calendar = Tables().GetSignActivityByID(module);
    if (!calendar || account.CountToday(name, 1) > 1) return;
    const auto day = static_cast<int32_t>(account.Count(name));
    if (day > calendar->SignQuestID.Count()) return;
    const int32_t quest = calendar->SignQuestID[day - 1];
    if (QuestOf(account, quest).Stats == QuestStatusType::Process)
        SetQuest(account, {.Id = quest, .Process = 1, .Stats = QuestStatusType::Completed});
}

// The quests that count for a module. The tables don't change, so each module is looked up once.
const std::vector<int32_t>& QuestsOf(ActivityModule kind, int32_t module) {
    static std::map<std::pair<ActivityModule, int32_t>, std::vector<int32_t>> known;
    const auto [found, isNew] = known.try_emplace({kind, module});
    std::vector<int32_t>& quests = found->second;
    if (!isNew) return quests;
    const auto add = [&](const auto& ids) { quests.insert(quests.end(), ids.begin(), ids.end()); };
    const auto addColumns = [&](const auto& columns) {
        for (const int32_t id : columns)
            if (const auto column = Tables().GetQuestColByID(id)) add(column->QuestID);
    };
    if (kind == ActivityModule::Sign)
        if (const auto calendar = Tables().GetSignActivityByID(module)) add(calendar->SignQuestID);
    if (kind == ActivityModule::Quest)
        if (const auto activity = Tables().GetQuestActivityByID(module)) addColumns(activity->QuestColID);
    if (kind == ActivityModule::Challenge)
        if (const auto challenge = Tables().GetChallengeActivityByID(module)) {
            addColumns(challenge->QuestColID);
            add(challenge->TokenQuestID);
        }
    return quests;
}

// --- what players leave behind

// Filled during static initialisation; never freed.
std::map<ActivityModule, LeftInModule::Collector>& Collectors() {
    static auto* const collectors = new std::map<ActivityModule, LeftInModule::Collector>();
    return *collectors;
}

void ClaimQuests(Account& account, const auto& quests, GoodsList& left) {
    for (const int32_t quest : quests)
        if (const auto reward = ClaimQuest(account, quest)) std::ranges::copy(*reward, std::back_inserter(left));
}

// Points that the player hasn't claimed yet still complete quests of the activity that is over.
void CountPoints(Account& account, const GoodsList& left, const std::vector<int32_t>& quests) {
    std::map<int32_t, int32_t> points;
    for (const Goods& one : left)
        if (IsPoints(one) || IsCatchPoints(one)) points[one.ID] += one.Num;
    for (const auto& [token, num] : points)
        for (const int32_t quest : quests)
            CountFor(account, quest, config::QuestOccasion::TokenChange,
                     {{config::QuestConditionType::Obtain, num, token},
                      {config::QuestConditionType::CurrentTokenAfter,
                       int64_t{Owned(account, GoodsType::Token, token)} + num, token}});
}

void SendLeft(Account& account, config::MailType type, int32_t activity, const GoodsList& left) {
    if (!left.empty()) SendMail(account, type, left, base::Format(R"({{"ActivityId": "{0}"}})", activity));
}

// Sends what the player has earned in a festival that is over. Its points are left out, but those of a hunt still pay
// for things.
void CloseFestival(Account& account, const ActivityGlobalData& festival) {
    const auto row = Tables().GetActivityScheduleByID(festival.Id);
    if (!row) return;
    GoodsList left;
    for (int32_t i = 0; i < row->ActivityModules.Count(); i++) {
        GoodsList earned;
        LeftInModule::Collect(account, row->ActivityModules[i],
                              {festival.Id, row->ActivityID[i], festival.BeginTimestamp, festival.EndTimestamp},
                              earned);
        for (int32_t later = i + 1; later < row->ActivityModules.Count(); later++)
            CountPoints(account, earned, QuestsOf(row->ActivityModules[later], row->ActivityID[later]));
        std::ranges::move(earned, std::back_inserter(left));
    }
    std::erase_if(left, IsPoints);
    SendLeft(account, config::MailType::GlobalActivity, festival.Id, left);
}

// A module begins with nothing done.
void StartOver(Account& account, ActivityModule kind, int32_t module) {
    for (const int32_t quest : QuestsOf(kind, module)) DropQuest(account, quest);
    if (const auto challenge = Tables().GetChallengeActivityByID(module);
        challenge && kind == ActivityModule::Challenge)
        DropPoints(account, static_cast<int32_t>(challenge->TokenID));
    if (const auto draw = Tables().GetRewardDrawByID(module); draw && kind == ActivityModule::RewardDraw)
        for (const int32_t jackpot : {draw->LuckPointJackPotID, draw->LuckPointJackPotID_2})
            ForgetLuck(account, jackpot);
}

constexpr std::string_view Attended = "festivals attended";

// Closes the festivals that have ended since the player was last here, and begins those that the player can see by now.
void AttendFestivals(Account& account) {
    std::vector<ActivityGlobalData> open;
    for (const config::ActivityScheduleDefine& row : Tables().ActivitySchedule) {
        const ActivityGlobalData festival = ScheduleOf(row.ID);
        const int64_t now = Clock::Seconds();
        if (festival.BeginTimestamp <= now && now < festival.EndTimestamp &&
            IsUnlocked(account, row.ActivityShowCondition, row.ActivityShowConditionOperation))
            open.push_back(festival);
    }
    const std::vector<ActivityGlobalData> attended = account.Get<AllGlobalActivityS2C>(Attended).Data;
    const auto isIn = [](const std::vector<ActivityGlobalData>& festivals, const ActivityGlobalData& one) {
        return std::ranges::any_of(festivals, [&](const ActivityGlobalData& other) {
            return other.Id == one.Id && other.BeginTimestamp == one.BeginTimestamp;
        });
    };
    for (const ActivityGlobalData& festival : attended)
        if (!isIn(open, festival)) CloseFestival(account, festival);
    for (const ActivityGlobalData& festival : open) {
        if (isIn(attended, festival)) continue;
        const auto row = Tables().GetActivityScheduleByID(festival.Id);
        for (int32_t i = 0; i < row->ActivityModules.Count(); i++)
            StartOver(account, row->ActivityModules[i], row->ActivityID[i]);
    }
    if (attended != open) account.Change<AllGlobalActivityS2C>(Attended).Data = open;
    for (const OpenModule& calendar : OpenModules(ActivityModule::Sign))
        if (Contains(open, calendar.schedule, &ActivityGlobalData::Id))
            Sign(account, calendar.module, ProgressName(ActivityModule::Sign, calendar.module));
}

// Reports the festivals that have started or ended since the last report.
void ReportFestivals(Account& account) {
    AttendFestivals(account);
    const std::vector<ActivityGlobalData> known = account.Get<AllGlobalActivityS2C>().Data;
    std::vector<ActivityGlobalData>& reported = account.Change<AllGlobalActivityS2C>().Data;
    reported.clear();
    for (const config::ActivityScheduleDefine& row : Tables().ActivitySchedule) {
        const ActivityGlobalData festival = ScheduleOf(row.ID);
        reported.push_back(festival);
        if (known.empty() || Contains(known, festival)) continue;
        if (festival.EndTimestamp != 0 && festival.EndTimestamp <= Clock::Seconds())
            account.Push<MessageID::GlobalActivityOver>({.Id = row.ID});
        else
            account.Push<MessageID::NewGlobalActivity>({.Data = festival});
    }
    RestockPass(account);
}

// --- of one player

constexpr std::string_view Own = "activities";
constexpr ActivityModule NoModule{-1};

bool IsGoing(const ActivityData& activity) {
    return !activity.IsClose && (activity.EndTimestamp == 0 || Clock::Seconds() < activity.EndTimestamp);
}

std::string QuestCountName(int32_t module) {
    return ProgressName(ActivityModule::Quest, module);
}

// The kind of module whose quests an activity has.
ActivityModule ModuleOf(ActivityType type) {
    switch (type) {
    case ActivityType::SignActivity: return ActivityModule::Sign;
    case ActivityType::ChallengeActivity: return ActivityModule::Challenge;
    default: return NoModule;
    }
}

// Sends what the player has earned in an activity that is over.
void CloseActivity(Account& account, const config::ActivityCollectionDefine& row) {
    GoodsList left;
    if (row.ActivityType == ActivityType::TurntableLottery) CollectTurntable(account, row.ID, left);
    LeftInModule::Collect(account, ModuleOf(row.ActivityType), {.module = row.ActivityID}, left);
    std::erase_if(left, IsPoints);
    SendLeft(account, config::MailType::LocalActivity, row.ID, left);
}

void CloseActivities(Account& account) {
    const auto own = account.Get<InitGameActivityDataS2C>(Own).Activitys;
    for (const auto& [id, activity] : own) {
        const auto row = Tables().GetActivityCollectionByID(id);
        if (!row || activity.IsClose || IsGoing(activity)) continue;
        CloseActivity(account, *row);
        account.Change<InitGameActivityDataS2C>(Own).Activitys[id].IsClose = true;
    }
}

} // namespace

bool LeftInModule::Register(ActivityModule kind, Collector collect) {
    return Collectors().emplace(kind, collect).second;
}

void LeftInModule::Collect(Account& account, ActivityModule kind, const HeldModule& held, GoodsList& left) {
    if (const auto found = Collectors().find(kind); found != Collectors().end())
        found->second(account, held, ProgressName(kind, held.module, held.begin), left);
}

LEFT_IN_MODULE(Sign) {
    ClaimQuests(account, QuestsOf(ActivityModule::Sign, held.module), left);
}

LEFT_IN_MODULE(Challenge) {
    const std::vector<int32_t>& quests = QuestsOf(ActivityModule::Challenge, held.module);
    GoodsList earned;
    ClaimQuests(account, quests, earned);
    CountPoints(account, earned, quests);
    ClaimQuests(account, quests, earned);
    std::ranges::move(earned, std::back_inserter(left));
}

// Rewarded quests count for the module's track of rewards.
LEFT_IN_MODULE(Quest) {
    const auto activity = Tables().GetQuestActivityByID(held.module);
    if (!activity) return;
    auto& count = account.Change<ActivityQuestData>(progress);
    for (const int32_t quest : QuestsOf(ActivityModule::Quest, held.module))
        if (const auto reward = ClaimQuest(account, quest)) {
            count.Count++;
            std::ranges::copy(*reward, std::back_inserter(left));
        }
    CollectTiers(activity->QuestCumulativeID, count.Count, count.CumulativeRewards, left);
}

std::vector<OpenModule> OpenModules(ActivityModule kind) {
    std::vector<OpenModule> open;
    for (const config::ActivityScheduleDefine& row : Tables().ActivitySchedule) {
        const ActivityGlobalData schedule = ScheduleOf(row.ID);
        for (int32_t i = 0; i < row.ActivityModules.Count(); i++)
            if (row.ActivityModules[i] == kind && IsOpen(schedule, row.ActivityOpenTime[i]))
                open.push_back({row.ID, row.ActivityID[i], schedule.BeginTimestamp});
    }
    return open;
}

std::vector<OpenModule> LeadingModules(ActivityModule kind) {
    std::vector<OpenModule> leading = OpenModules(kind);
    std::erase_if(leading, [&](const OpenModule& open) {
        const auto row = Tables().GetActivityScheduleByID(open.schedule);
        return row->ActivityID[row->ActivityModules.IndexOf(kind)] != open.module;
    });
    return leading;
}

bool IsRunning(ActivityModule kind, int32_t module) {
    return Contains(OpenModules(kind), module, &OpenModule::module);
}

std::string ProgressName(ActivityModule kind, int32_t module) {
    const auto open = OpenModules(kind);
    const auto found = std::ranges::find(open, module, &OpenModule::module);
    return ProgressName(kind, module, found == open.end() ? 0 : found->begin);
}

std::string ProgressName(ActivityModule kind, int32_t module, int64_t begin) {
    return base::Format("{0} {1} since {2}", base::EnumName(kind), module, begin);
}

namespace {

int32_t PointsOf(const config::ActivityCollectionDefine& row) {
    const auto challenge = row.ActivityType == ActivityType::ChallengeActivity
                               ? Tables().GetChallengeActivityByID(row.ActivityID)
                               : nullptr;
    return challenge ? static_cast<int32_t>(challenge->TokenID) : 0;
}

// Two challenges that count the same points run one after the other.
bool MustWait(Account& account, const config::ActivityCollectionDefine& row) {
    const int32_t points = PointsOf(row);
    const auto& own = account.Get<InitGameActivityDataS2C>(Own).Activitys;
    return points != 0 && std::ranges::any_of(Tables().ActivityCollection, [&](const auto& other) {
               const ActivityData* activity = own.Find(other.ID);
               return activity && other.ID != row.ID && PointsOf(other) == points && IsGoing(*activity);
           });
}

// The machine's clock may have been ahead for a while. What began then begins now, and what ended then goes on.
void UndoFuture(Account& account) {
    const int64_t now = Clock::Seconds();
    const auto own = account.Get<InitGameActivityDataS2C>(Own).Activitys;
    for (const auto& [id, known] : own) {
        ActivityData activity = known;
        const int64_t ahead = std::max<int64_t>(0, known.BeginTimestamp - now);
        activity.BeginTimestamp -= ahead;
        if (known.EndTimestamp != 0) activity.EndTimestamp -= ahead;
        const auto row = Tables().GetActivityCollectionByID(id);
        if (known.IsClose && now < activity.EndTimestamp && row && !MustWait(account, *row)) activity.IsClose = false;
        if (activity == known) continue;
        account.Change<InitGameActivityDataS2C>(Own).Activitys[id] = activity;
        account.Push<MessageID::UpdateActivityData>({.Data = activity});
    }
}

} // namespace

void BeginActivities(Account& account) {
    AttendFestivals(account);
    UndoFuture(account);
    const int64_t now = Clock::Seconds();
    for (const config::ActivityCollectionDefine& row : Tables().ActivityCollection) {
        const ActivityData* known = account.Get<InitGameActivityDataS2C>(Own).Activitys.Find(row.ID);
        // The next round begins with a new day, for a player who stays as for one who logs in.
        const bool isOver = known && !IsGoing(*known) && Clock::DayOf(known->EndTimestamp) < Clock::DayOf(now);
        if ((!known || (isOver && row.RefreshType == config::RefreshType::Monday)) &&
            IsUnlocked(account, row.UnlockCondition, row.UnlockConditionOperation) && !MustWait(account, row)) {
            StartOver(account, ModuleOf(row.ActivityType), row.ActivityID);
            const ActivityData begun{.Id = row.ID,
                                     .Round = known ? known->Round + 1 : 1,
                                     .BeginTimestamp = now,
                                     .EndTimestamp = row.Duration > 0 ? now + row.Duration : 0};
            account.Change<InitGameActivityDataS2C>(Own).Activitys[row.ID] = begun;
            account.Change<ActivityTurntableLottery>().Data.Remove(row.ID);
            account.Push<MessageID::UpdateActivityData>({.Data = begun});
        }
        if (row.ActivityType == ActivityType::SignActivity && FindActivity(account, row.ActivityType, row.ActivityID))
            Sign(account, row.ActivityID, base::Format("signatures {0}", row.ID));
    }
}

int32_t FindActivity(Account& account, ActivityType type, int32_t activityId) {
    const auto& own = account.Get<InitGameActivityDataS2C>(Own).Activitys;
    for (const config::ActivityCollectionDefine& row : Tables().ActivityCollection)
        if (const ActivityData* activity = own.Find(row.ID);
            activity && row.ActivityType == type && row.ActivityID == activityId && IsGoing(*activity))
            return row.ID;
    return 0;
}

bool IsQuestHeld(Account& account, int32_t quest) {
    bool isOfActivity = false;
    const auto has = [&](ActivityModule kind, int32_t module) {
        const bool isIts = Contains(QuestsOf(kind, module), quest);
        isOfActivity |= isIts;
        return isIts;
    };
    const std::vector<ActivityGlobalData>& attended = account.Get<AllGlobalActivityS2C>(Attended).Data;
    for (const config::ActivityScheduleDefine& row : Tables().ActivitySchedule)
        for (int32_t i = 0; i < row.ActivityModules.Count(); i++)
            if (has(row.ActivityModules[i], row.ActivityID[i]))
                for (const ActivityGlobalData& festival : attended)
                    if (festival.Id == row.ID && IsOpen(festival, row.ActivityOpenTime[i])) return true;
    const auto& own = account.Get<InitGameActivityDataS2C>(Own).Activitys;
    for (const config::ActivityCollectionDefine& row : Tables().ActivityCollection)
        if (has(ModuleOf(row.ActivityType), row.ActivityID))
            if (const ActivityData* activity = own.Find(row.ID); activity && IsGoing(*activity)) return true;
    return !isOfActivity;
}

void CountActivityQuest(Account& account, int32_t quest) {
    for (const config::QuestActivityDefine& activity : Tables().QuestActivity)
        if (Contains(QuestsOf(ActivityModule::Quest, activity.ID), quest) &&
            IsRunning(ActivityModule::Quest, activity.ID))
            account.Change<ActivityQuestData>(QuestCountName(activity.ID)).Count++;
}

QuestActivityRefreshInfo QuestsOfActivities() {
    QuestActivityRefreshInfo info;
    for (const OpenModule& open : OpenModules(ActivityModule::Quest)) {
        const auto activity = Tables().GetQuestActivityByID(open.module);
        if (!activity || activity->RefreshType.empty()) continue;
        QuestActivityRefreshInfo_Activity& quests = info.Activities.emplace_back();
        quests.Id = open.schedule;
        for (const int32_t id : activity->QuestColID)
            if (const auto col = Tables().GetQuestColByID(id))
                quests.QuestIds.insert(quests.QuestIds.end(), col->QuestID.begin(), col->QuestID.end());
    }
    return info;
}

void CollectTiers(int32_t track, int32_t reached, base::OrderedMap<int32_t, bool>& claimed, GoodsList& left) {
    for (const config::ActivityCumulativeRewardDefine& row : Tables().ActivityCumulativeReward)
        if (row.ID == track && row.NeedValue <= reached && !std::exchange(claimed[row.NeedValue], true))
            std::ranges::copy(GoodsOf(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum),
                              std::back_inserter(left));
}

Code ClaimTier(Account& account, int32_t track, int32_t tier, int32_t reached, base::OrderedMap<int32_t, bool>& claimed,
               Refusal refusal, std::vector<Stuff>& granted) {
    const auto row = Tables().GetActivityCumulativeReward1(track, tier);
    if (!row) return Code::NotFound;
    if (reached < tier) return refusal.notReached;
    if (claimed.GetOr(tier)) return refusal.alreadyGot;
    claimed[tier] = true;
    Give(account, GoodsOf(row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum), granted);
    return Code::Success;
}

NEW_DAY(Activities) {
    ReportFestivals(account);
    CloseActivities(account);
    BeginActivities(account);
}

// Hunts and concerts have their own energy; their daily quests give more.
NEW_PLAYER(Activities) {
    Give(account, {Of(Token::ActivityCatchMonsterEnergy, 5), Of(Token::BeatActivityEnergy, 5)});
}

ANSWER(InitGameActivityData) {
    BeginActivities(account);
    reply.Activitys = account.Get<InitGameActivityDataS2C>(Own).Activitys;
    for (const config::ActivityScheduleDefine& row : Tables().ActivitySchedule)
        reply.GlobalActivityData.push_back(ScheduleOf(row.ID));
    reply.ActivityDraw = DrawsOf(account);
    reply.ActivityExchange = ExchangesOf(account);
    reply.DailySignData = SignsOf(account);
    reply.CumulativePurchaseData = ShoppingDaysOf(account);
    for (const OpenModule& open : LeadingModules(ActivityModule::Quest)) {
        ActivityQuestData count = account.Get<ActivityQuestData>(QuestCountName(open.module));
        count.ActivityId = open.schedule;
        reply.Quest.Make().Data.push_back(count);
    }
    reply.BattlePassData = PassOf(account);
    reply.TurntableLottery = TurntablesOf(account);
    return Code::Success;
}

ANSWER(ReqQuestCumulativeReward) {
    const auto activity = Tables().GetQuestActivityByID(request.ActivityId);
    if (!activity || !IsRunning(ActivityModule::Quest, request.ActivityId)) return Code::NotFound;
    auto& count = account.Change<ActivityQuestData>(QuestCountName(request.ActivityId));
    return ClaimTier(account, activity->QuestCumulativeID, request.NeedValue, count.Count, count.CumulativeRewards,
                     {Code::QuestCumulativeRewardConditionNotMatch, Code::QuestCumulativeRewardAlreadyGot},
                     reply.Reward);
}

COMMAND(festival, "ID SECONDS   restarts a scheduled activity for that long; 0 ends it") {
    const auto id = static_cast<int32_t>(arguments.Number());
    const int64_t seconds = arguments.Number();
    if (!Tables().GetActivityScheduleByID(id)) throw base::ArgumentException("there is no such activity");
    const int64_t now = Clock::Seconds();
    moved[id] = {.Id = id, .BeginTimestamp = now, .EndTimestamp = now + std::max<int64_t>(0, seconds)};
    for (const int64_t player : Players::Instance().All()) ReportFestivals(*Players::Instance().Find(player));
    return "";
}

} // namespace sandbox
