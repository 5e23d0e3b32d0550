/*
 * Gathers the quests that a run of a level has to track, from heroes, daily quests, achievements,
 * world growth, the piggy bank, activities and the level itself. Each list goes through local
 * filters that share a set of ids, so the first source to bring an id settles its place in the
 * result. The level's own tasks come last, and only for an adventure level outside an endless run.
 */
#include "client/run/quests/FightTasks.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/challenge/LocalActivityController_Challenge.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/progress/achievements/AchievementController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/run/CurrentRun.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/WorldGrowDefine.h"

#include <unordered_set>

namespace client {

using Quests = std::vector<Ref<QuestData>>;

namespace {

// The hero whose story the run continues.
int32_t StoryHeroOf(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (level && level->PlayMode == config::PlayMode::Trophy) {
        // An id of 0 counts as unset: it is logged, and the fight hero below stands in, so a
        // trophy level still gets a hero's quests.
        const int32_t heroID = PointsRaceController::Instance().Model().HeroFightConfigDic.GetOr(FightSlot::Default);
        if (heroID != 0) return heroID;
        GAME_ERROR("在获取默认出战英雄的英雄故事任务时候发现奖杯赛默认出战英雄ID没有值");
    }
    return HeroController::Instance().FightHeroID();
}

} // namespace

Quests GetFightTasksByLevel(int32_t levelID) {
    Quests tasks;
    std::unordered_set<int32_t> seen;
    // An id enters the set only once its quest has passed the dp test, and a repeat makes insert
    // report false: lists with 5, 7 and then 7, 9 give 5, 7, 9.
    const auto addAll = [&](const Quests& quests) {
        for (const Ref<QuestData>& quest : quests)
            if (QuestDataHelper::IsDpQuest(quest) && seen.insert(quest->ID).second) tasks.push_back(quest);
    };
    // The list is taken by value because the filter erases from it, which leaves the caller's own
    // list whole.
    const auto addInProcess = [&](Quests quests) {
        std::erase_if(quests, [](const auto& quest) { return quest->State() != config::QuestState::Process; });
        addAll(quests);
    };

    QuestController& quests = QuestController::Instance();
    QuestGuideController& guide = QuestGuideController::Instance();
    addInProcess(guide.GetAllHeroQuests(StoryHeroOf(levelID)));
    addInProcess(guide.GetAllDailyQuestDataList());
    addInProcess(AchievementController::Instance().GetAllAchievementQuest());
    // Widened to 64 bits so that adding 1 can't overflow. A top world level of 3 admits worlds 2
    // to 4 below.
    const int64_t nextWorldLv = int64_t{CharacterController::Instance().TopWorldLv()} + 1;
    for (const config::WorldGrowDefine& world : battle::ConfigData().WorldGrow)
        if (world.ID >= 2 && world.ID <= nextWorldLv) addInProcess(quests.GetQuests({&world.QuestID, 1}));

    addAll(PiggyBankController::Instance().GetAllProcessQuests());
    addAll(LocalActivityController_Challenge::Instance().GetActiveQuestDatas());
    for (const auto& activity : ActivityScheduleController::Instance().GetAllScheduleActivityData())
        for (const Ref<ActivityModuleBase>& module : activity->GetModules())
            if (module->IsOpened() && module->IsActive()) addAll(module->GetQuestDataList());
    addInProcess(quests.GetQuests(config::Global::Define()->DefaultReceiveQuest));

    const auto level = battle::ConfigData().GetLevelByID(levelID);
    // An endless run is of a level, too, but it doesn't show that level's tasks.
    const bool isEndless = CurrentRun::Instance().PlayMode == config::PlayMode::Infinite;
    if (!level || level->PlayMode != config::PlayMode::Adventure || isEndless) return tasks;
    const Quests levelQuests = quests.GetQuests(level->DPQuestID);
    // Every quest of the level is marked, not just those in process, so the state from before the
    // fight is kept for all of them.
    for (const Ref<QuestData>& quest : levelQuests) {
        quest->IsDp = true;
        quest->StateBeforeFight = quest->State();
    }
    addInProcess(levelQuests);
    return tasks;
}

} // namespace client
