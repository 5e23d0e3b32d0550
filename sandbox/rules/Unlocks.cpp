/*
 * Evaluates the unlock conditions of table rows against an account's saved data. IsUnlocked
 * settles the empty list itself and otherwise passes Holds to config::Combine as the test for a
 * condition, together with the relation. Holds picks the comparison by the condition's type and
 * reads the levels, heroes, quests or race scores it needs.
 */
#include "sandbox/rules/Unlocks.h"

#include "config/records/HeroDefine.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Racing.h"

#include "config/Logic.h"
#include "config/enums/PlayMode.h"
#include "config/enums/QuestState.h"
#include "config/enums/UnlockConditionType.h"
#include "config/records/UnlockCondition.h"

#include <algorithm>

namespace sandbox {

namespace {

// Starts at 0, so a level without recorded modes gives 0. Floors 3 and 7 in two modes give 7.
int32_t ForemostFloorOf(const LevelData_Level& level) {
    int32_t foremost = 0;
    for (const auto& [mode, floor] : level.ModeProgress) foremost = std::max(foremost, floor);
    return foremost;
}

bool Holds(Account& account, const config::UnlockCondition& condition) {
    const GlobalData& global = account.Get<GlobalData>();
    const auto& levels = account.Get<LevelData>().Levels;
    const LevelData_Level* level = levels.Find(condition.LevelID);
    const GroupCompetition& race = account.Get<GroupCompetition>();
    using enum config::UnlockConditionType;
    switch (condition.ConditionType) {
    case PassLevel: return level && level->IsPassed;
    case UnlockLevel: return level;
    // With TrueORNo false this holds as long as no floor above 0 is recorded, also when the level
    // has no record at all.
    case IntoLevel: return (level && ForemostFloorOf(*level) > 0) == condition.TrueORNo;
    // A level without a record counts as progress 0, so a required progress of 0 is met.
    case ReachLevelProgress: return (level ? ForemostFloorOf(*level) : 0) >= condition.LevelProgress;
    case ReachCharacterLv: return global.CharacterLv >= condition.CharacterLv;
    // WorldLv 3 with TopWorldLv 5 meets a WorldLvMax of 5, so lowering the current level doesn't
    // lock anything again.
    case ReachWorldLv: return std::max(global.WorldLv, global.TopWorldLv) >= condition.WorldLvMax;
    case ReachHeroLv:
        return std::ranges::any_of(Tables().Hero, [&](const config::HeroDefine& row) {
            const Hero* hero = FindHero(account, row.ID);
            return hero && hero->Level >= condition.HeroLv;
        });
    case OwnHero: return FindHero(account, condition.HeroID);
    case AppointQuestState:
        // The two enums are offset by 2: Stats 0 matches a QuestState of 2.
        return static_cast<int32_t>(QuestOf(account, condition.QuestID).Stats) + 2 ==
               static_cast<int32_t>(condition.QuestState);
    case AfkTreasureLvNeed:
        // AfkTreasureID 0 accepts any project. The id and the level must match in the same
        // project.
        return std::ranges::any_of(account.Get<AfkData>().Projects, [&](const auto& project) {
            return (condition.AfkTreasureID == 0 || project.first == condition.AfkTreasureID) &&
                   project.second.Lv >= condition.AfkTreasureLevel;
        });
    case TrophyHighestScoreNeed: return race.HistoryTopScore >= condition.TrophyHighestScore;
    case RacingTrophyNeed: return race.Trophy >= condition.RacingTrophy;
    case RacingHighestScoreNeed:
        return RacingOf(account, config::PlayMode::Racing).MaxScore >= condition.RacingHighestScore;
    case BossRushHighestScoreNeed:
        return RacingOf(account, config::PlayMode::BossRush).MaxScore >= condition.BossRushHighestScore;
    // Grades must be exceeded, unlike scores: for RacingGradeID 2, a MaxGrade of 2 fails and 3
    // passes.
    case PassRacingGrade: return RacingOf(account, config::PlayMode::Racing).MaxGrade > condition.RacingGradeID;
    case PassBossRushGrade: return RacingOf(account, config::PlayMode::BossRush).MaxGrade > condition.BossRushGradeID;
    case MeetDay:
        return std::ranges::any_of(condition.DayOfWeek, [](int32_t day) {
            // The remainder makes a table day of 7 equal to weekday 0. An empty DayOfWeek is never
            // met.
            return day % 7 == Clock::WeekdayOf(Clock::DayOf(Clock::Seconds())) % 7;
        });
    // A new condition type counts as met until it gets a case above.
    default: return true;
    }
}

} // namespace

bool IsUnlocked(Account& account, const config::List<config::UnlockCondition>& conditions,
                config::ConditionRelation relation) {
    return conditions.empty() ||
           config::Combine(conditions, relation, [&](const auto& condition) { return Holds(account, condition); });
}

} // namespace sandbox
