/*
 * Gathers the quests of a challenge from the config tables and answers questions about days, bonus
 * points and claimable rewards. The constructor fixes the columns; quest states, the day and the
 * points are looked up at each call. Most day checks go through OpenDays, which keeps them inside
 * the columns, while the point methods build on ThresholdOf.
 */
#include "client/features/daily/activities/challenge/ChallengeQuests.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "config/records/ChallengeActivityDefine.h"
#include "config/records/QuestColDefine.h"
#include "config/records/QuestDefine.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

using config::QuestState;

namespace {

bool HasQuest(const ChallengeQuests::Quests& quests, QuestState state) {
    return std::ranges::any_of(quests, [state](const auto& quest) { return quest->State() == state; });
}

} // namespace

ChallengeQuests::ChallengeQuests(int32_t challengeID, int64_t beginTimestamp)
    : define_(battle::ConfigData().GetChallengeActivityByID(challengeID)), beginTimestamp_(beginTimestamp) {
    // Leaves the columns and the bonus row empty, so the loops over them find nothing.
    if (!define_) return;
    QuestController& quests = QuestController::Instance();
    for (const int32_t id : define_->QuestColID) {
        const auto column = battle::ConfigData().GetQuestColByID(id);
        // A missing column still adds an empty day. Skipping it would shift the later days to the
        // wrong index.
        days_.push_back(column ? quests.GetQuests(column->QuestID) : Quests());
    }
    bonusQuest_ = quests.GetQuests(define_->TokenQuestID);
}

const ChallengeQuests::Quests& ChallengeQuests::GetQuestDataByDay(int32_t day) const {
    // Static, because the method returns a reference that must outlive the call.
    static const Quests none;
    if (day >= 0 && day < MaxDay()) return days_[static_cast<size_t>(day)];
    EngineLog::Error("传入了不存在的挑战活动天数");
    return none;
}

int32_t ChallengeQuests::Day() const {
    return TimeUtility::GetPassDayFromLogicTimestamp(TimeUtility::ToLogicTime(beginTimestamp_));
}

int32_t ChallengeQuests::OpenDays() const {
    // With 7 columns, day 3 gives 3, day 9 gives 7, and a day below 0 gives 0. Callers add this to
    // days_.begin(), so it must not pass the end.
    return std::clamp(Day(), 0, MaxDay());
}

void ChallengeQuests::ResetPoints(int32_t challengeID) {
    if (const auto challenge = battle::ConfigData().GetChallengeActivityByID(challengeID))
        TokenController::Instance().SetToken(config::Token{challenge->TokenID}, 0);
}

int32_t ChallengeQuests::BonusPoint() const {
    return define_ ? TokenController::Instance().GetToken(config::Token{define_->TokenID}) : 0;
}

int32_t ChallengeQuests::ThresholdOf(int32_t index) const {
    // Index -1 is asked for on purpose by the two methods below: the stretch before the first
    // bonus quest starts at 0.
    if (index < 0 || index >= std::ssize(bonusQuest_)) return 0;
    const auto row = bonusQuest_[static_cast<size_t>(index)]->QuestCfg();
    return row ? row->CompleteQuestCondition : 0;
}

int32_t ChallengeQuests::GetMaxBonusPointByIndex(int32_t index) const {
    // Thresholds are running totals. For 20, 50 and 90, index 1 spans 50 - 20 = 30 points.
    return ThresholdOf(index) - ThresholdOf(index - 1);
}

int32_t ChallengeQuests::GetCurBonusPointByIndex(int32_t index) const {
    // With thresholds 20, 50 and 90 and 35 points, index 0 is full at 20, index 1 has 35 - 20 = 15
    // of 30, and index 2 has 35 - 50 = -15, raised to 0.
    return std::max(0, std::min(BonusPoint() - ThresholdOf(index - 1), GetMaxBonusPointByIndex(index)));
}

bool ChallengeQuests::IsBonusToken(const StuffData& stuff) const {
    return define_ && ItemUtility::IsToken(&stuff, config::Token{define_->TokenID});
}

bool ChallengeQuests::HasOpenQuest(QuestState state) const {
    return std::any_of(days_.begin(), days_.begin() + OpenDays(),
                       [state](const Quests& day) { return HasQuest(day, state); });
}

bool ChallengeQuests::HasReward() const {
    return HasOpenQuest(QuestState::Complete) || HasQuest(bonusQuest_, QuestState::Complete);
}

bool ChallengeQuests::HasAnythingToDo() const {
    // Unlike HasReward, this also looks at days that are still locked.
    return HasQuest(bonusQuest_, QuestState::Complete) || std::ranges::any_of(days_, [](const Quests& day) {
               return HasQuest(day, QuestState::Process) || HasQuest(day, QuestState::Complete);
           });
}

bool ChallengeQuests::HasAnyOpen(const std::vector<int32_t>& questIDs) const {
    return std::any_of(days_.begin(), days_.begin() + OpenDays(), [&](const Quests& day) {
        return std::ranges::any_of(day, [&](const auto& quest) { return std::ranges::count(questIDs, quest->ID) > 0; });
    });
}

std::vector<int32_t> ChallengeQuests::QuestIDs() const {
    std::vector<int32_t> ids;
    for (const Quests& day : days_)
        for (const auto& quest : day) ids.push_back(quest->ID);
    for (const auto& quest : bonusQuest_) ids.push_back(quest->ID);
    return ids;
}

ChallengeQuests::Quests ChallengeQuests::QuestsOf(int32_t days) const {
    Quests quests;
    // A count above MaxDay is cut to it, and one of 0 or less gives an empty list.
    for (int32_t day = 0; day < std::min(days, MaxDay()); day++)
        std::ranges::copy(days_[static_cast<size_t>(day)], std::back_inserter(quests));
    return quests;
}

} // namespace client
