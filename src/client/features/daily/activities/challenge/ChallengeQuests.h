// The quests of a challenge that runs for some days, local or scheduled: one column for each day, and a row of bonus
// quests that completing them leads along. It keeps the quest controller's records, so their states are always current.
#pragma once

#include "base/Subscription.h"
#include "client/features/progress/quests/QuestData.h"

#include <vector>

namespace config {
struct ChallengeActivityDefine;
}

namespace client {

class ChallengeQuests {
public:
    using Quests = std::vector<Ref<QuestData>>;

    ChallengeQuests(int32_t challengeID, int64_t beginTimestamp);

    // Null if the tables don't know the challenge; it has no quests then.
    Maybe<const config::ChallengeActivityDefine> Define() const { return define_; }
    const Quests& BonusQuest() const { return bonusQuest_; }
    // The quests of a day; the first is 0. An unknown day is logged and has none.
    const Quests& GetQuestDataByDay(int32_t day) const;

    int32_t MaxDay() const { return static_cast<int32_t>(days_.size()); }
    // Today's number, from 1. It changes at the server's refresh hour, and may exceed MaxDay.
    int32_t Day() const;
    int32_t OpenDays() const;

    // The bonus points start from 0 each time a challenge is held.
    static void ResetPoints(int32_t challengeID);
    int32_t BonusPoint() const;
    // The points between the bonus quest before this one and this one, and how many of them the player has.
    int32_t GetMaxBonusPointByIndex(int32_t index) const;
    int32_t GetCurBonusPointByIndex(int32_t index) const;
    bool IsBonusToken(const StuffData& stuff) const;

    // A quest of an open day, or a bonus quest, can be claimed.
    bool HasReward() const;
    bool HasOpenQuest(config::QuestState state) const; // of an open day
    bool HasProcessQuest() const { return HasOpenQuest(config::QuestState::Process); }
    // A quest of any day is in progress or complete, or a bonus quest complete.
    bool HasAnythingToDo() const;
    // Whether one of the quests belongs to an open day.
    bool HasAnyOpen(const std::vector<int32_t>& questIDs) const;
    // The quests of all days, and the bonus quests.
    std::vector<int32_t> QuestIDs() const;
    // The quests of the first `days` days.
    Quests QuestsOf(int32_t days) const;

private:
    int32_t ThresholdOf(int32_t index) const;

    const config::ChallengeActivityDefine* define_;
    const int64_t beginTimestamp_;
    std::vector<Quests> days_;
    Quests bonusQuest_;
};

} // namespace client
