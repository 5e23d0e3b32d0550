#include "sandbox/rules/Unlocks.h"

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

bool Holds(Account& account, const config::UnlockCondition& condition) {
    const GlobalData& global = account.Get<GlobalData>();
    const auto& levels = account.Get<LevelData>().Levels;
    const LevelData_Level* level = levels.Find(condition.LevelID);
    const GroupCompetition& race = account.Get<GroupCompetition>();
    using enum config::UnlockConditionType;
    switch (condition.ConditionType) {
    case PassLevel: return level && level->IsPassed;
    case UnlockLevel: return level;
    case IntoLevel: return level && level->AlreadyEnter;
    case ReachLevelProgress:
        return level && std::ranges::any_of(level->ModeProgress, [&](const auto& progress) {
                   return progress.second >= condition.LevelProgress;
               });
    case ReachCharacterLv: return global.CharacterLv >= condition.CharacterLv;
    case ReachWorldLv: return global.WorldLv >= condition.WorldLvMax;
    case ReachHeroLv: {
        const Hero* hero = FindHero(account, condition.HeroID);
        return hero && hero->Level >= condition.HeroLv;
    }
    case OwnHero: return (FindHero(account, condition.HeroID) != nullptr) == condition.TrueORNo;
    case AppointQuestState:
        return static_cast<int32_t>(QuestOf(account, condition.QuestID).Stats) + 2 ==
               static_cast<int32_t>(condition.QuestState);
    case AfkTreasureLvNeed:
        return account.Get<AfkData>().Projects.GetOr(condition.AfkTreasureID).Lv >= condition.AfkTreasureLevel;
    case TrophyHighestScoreNeed: return race.HistoryTopScore >= condition.TrophyHighestScore;
    case RacingTrophyNeed: return race.Trophy >= condition.RacingTrophy;
    case RacingHighestScoreNeed:
        return RacingOf(account, config::PlayMode::Racing).MaxScore >= condition.RacingHighestScore;
    case BossRushHighestScoreNeed:
        return RacingOf(account, config::PlayMode::BossRush).MaxScore >= condition.BossRushHighestScore;
    case PassRacingGrade: return RacingOf(account, config::PlayMode::Racing).MaxGrade > condition.RacingGradeID;
    case PassBossRushGrade: return RacingOf(account, config::PlayMode::BossRush).MaxGrade > condition.BossRushGradeID;
    case MeetDay:
        return condition.DayOfWeek.empty() ||
               condition.DayOfWeek.Contains(Clock::WeekdayOf(Clock::DayOf(Clock::Seconds())));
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
