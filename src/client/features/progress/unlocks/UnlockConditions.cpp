/*
 * Evaluates one unlock condition at a time by finding the test for its type in a table and running
 * it, and compares conditions and whole lists for sameness. How several conditions combine isn't
 * decided here. Tests may evaluate further conditions, so each evaluation leaves a guard on the
 * call stack by which a nested one can recognise a circle.
 */
#include "client/features/progress/unlocks/UnlockConditions.h"

#include "base/Logger.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/session/PlayerController.h"
#include "config/records/UnlockCondition.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace client {

namespace {

// Filled during static initialisation.
std::map<config::UnlockConditionType, UnlockConditionTests::Test>& Tests() {
    // Being local to the function, the map is ready for the first registration, whichever source
    // file that comes from.
    static std::map<config::UnlockConditionType, UnlockConditionTests::Test> tests;
    return tests;
}

// The tuple holds references, so nothing is copied and c has to outlive it. A scalar field missing
// here is ignored when conditions are compared. DayOfWeek is a list and is compared separately.
auto ScalarFieldsOf(const config::UnlockCondition& c) {
    return std::tie(c.ConditionType, c.LevelID, c.LevelProgress, c.RacingGradeID, c.BossRushGradeID, c.HeroLv,
                    c.RegionID, c.CharacterLv, c.WorldLvMax, c.QuestState, c.QuestID, c.CommodityID,
                    c.CommodityCanPurchase, c.Date, c.TrophyHighestScore, c.RacingTrophy, c.GiftBagTriggerID,
                    c.TrueORNo, c.GrowthRewardGradeID, c.GrowthReward, c.HeroID, c.GuideID, c.BossRushHighestScore,
                    c.RacingHighestScore, c.AfkTreasureID, c.AfkTreasureLevel, c.AscendID, c.NormalUse,
                    c.CommodityNormalShow, c.ActivityModeType, c.ActivityModeID, c.MoreAscendID, c.ActivityCollectionID,
                    c.ActivityCollectionDays, c.BeatRatingScore, c.TimeStamp);
}

// Order and repetition don't matter, and an empty wanted list is always contained.
bool ContainsAllConditions(UnlockConditions list, UnlockConditions wanted) {
    return std::ranges::all_of(wanted, [&](const config::UnlockCondition& one) {
        return std::ranges::any_of(
            list, [&](const config::UnlockCondition& other) { return CompareUnlockCondition(one, other); });
    });
}

// Levels and commodities have conditions of their own, which a broken table can tie into a circle.
class EvaluationGuard {
public:
    // Links itself in front of the guard that was innermost. The chain needs no allocation, but
    // guards must end in reverse order, as local variables do.
    explicit EvaluationGuard(const config::UnlockCondition& condition)
        : condition_(&condition), outer_(std::exchange(innermost_, this)) {}
    ~EvaluationGuard() { innermost_ = outer_; }

    // Starts at the outer guard, since its own condition would always match. Addresses are
    // compared, not contents: when A needs B and B needs A again, the third guard passes B, finds
    // A and answers true.
    bool IsCircular() const {
        for (const EvaluationGuard* guard = outer_; guard; guard = guard->outer_)
            if (guard->condition_ == condition_) return true;
        return false;
    }

private:
    static inline const EvaluationGuard* innermost_ = nullptr;
    const config::UnlockCondition* condition_;
    const EvaluationGuard* outer_;
};

} // namespace

UNLOCK_CONDITION(BeforeRegistrationTime) {
    // TrueORNo turns the test round. With a registration at 100 and a TimeStamp of 200 the left
    // side is true, so the condition holds only if TrueORNo is true. Equal times count as before.
    return (c.TimeStamp >= PlayerController::Instance().RegisterTime) == c.TrueORNo;
}
// Both 0 and 7 name Sunday. The day changes at the daily refresh hour.
UNLOCK_CONDITION(MeetDay) {
    const int32_t today = TimeUtility::ToLocalDateTime(TimeUtility::GetLogicGameTime()).DayOfWeek();
    // An empty list matches no day.
    return std::ranges::any_of(c.DayOfWeek, [today](int32_t day) { return day % 7 == today; });
}
UNLOCK_CONDITION(AppointQuestState) {
    return QuestController::Instance().GetQuestState(c.QuestID) == c.QuestState;
}
UNLOCK_CONDITION(GuideComplete) {
    // Holds when the guide manager does not find the ID.
    return !GuideManager::Instance().FindGuideID(c.GuideID);
}
UNLOCK_CONDITION(AdvertisingIncentivesNormalUse) {
    return true;
}

bool UnlockConditionTests::Add(config::UnlockConditionType type, Test test) {
    // The first test of a type stays; adding another for it changes nothing and returns false.
    return Tests().emplace(type, test).second;
}

void ConditionTypeSet::Add(UnlockConditions conditions) {
    // Keeps only the types, so conditions that differ just in their values share one entry.
    for (const config::UnlockCondition& condition : conditions) Add(condition.ConditionType);
}

bool EvaluateCondition(const config::UnlockCondition& condition, bool defaultValue) {
    const auto test = Tests().find(condition.ConditionType);
    // A type without a test gets the answer the caller chose, and a warning in the log.
    if (test == Tests().end()) {
        GAME_WARNING("未处理解锁类型{0}，默认上锁？{1}", condition.ConditionType, defaultValue);
        return defaultValue;
    }
    // Must exist before the test runs and last until it returns, or nested evaluations couldn't
    // see this condition.
    const EvaluationGuard guard(condition);
    if (guard.IsCircular()) {
        GAME_ERROR("An unlock condition of type {0} depends on itself.", condition.ConditionType);
        // Counting a circle as unmet ends the recursion.
        return false;
    }
    return test->second(condition);
}

bool CompareUnlockCondition(const config::UnlockCondition& a, const config::UnlockCondition& b) {
    // A null and an empty list have equal elements, so the null check is what tells them apart.
    return ScalarFieldsOf(a) == ScalarFieldsOf(b) && a.DayOfWeek.IsNull() == b.DayOfWeek.IsNull() &&
           std::ranges::equal(a.DayOfWeek, b.DayOfWeek);
}

bool AreSameConditions(UnlockConditions a, UnlockConditions b) {
    // Both directions are needed: {A, A} and {A, B} have the same size, and the second contains
    // all of the first, but not the reverse.
    return a.size() == b.size() && ContainsAllConditions(a, b) && ContainsAllConditions(b, a);
}

} // namespace client
