#include "client/app/EntryStage.h"

#include "client/app/HallStage.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/CrashReportHelper.h"
#include "client/ui/common/LoadingView.h"
#include "framework/mvc/ControllerManager.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

namespace {

constexpr int32_t FirstLevel = 1;

} // namespace

void EntryStage::OnEnter() {
    StageBase::OnEnter();
    CrashReportHelper::SetScene(5);
    const Maybe<LoadingView> loading = LoadingView::Show(false);
    if (loading) loading->SetProgress(10);
    ControllerManager::Instance().PrepareAllControllersData();
    if (loading) loading->SetProgress(100);
    if (CharacterController::Instance().IsNew())
        visit_.Run(StartFirstFight());
    else
        StageManager::Instance().ChangeStage<HallStage>();
    GuideManager::Instance().BeginTrigger();
}

void EntryStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
}

// The run driver changes to the battle stage. If the fight can't be started, the player goes to the hall instead.
Task<> EntryStage::StartFirstFight() {
    HeroController::Instance().HandleNewPlayer();
    AdventureController& adventure = AdventureController::Instance();
    const auto questIDs = adventure.GetCurrentProgressQuestIDList();
    const std::vector<int32_t> quests(questIDs.begin(), questIDs.end());
    co_await QuestController::Instance().SyncQuests(quests); // the fight can be played without them

    RogueLikeGame::Instance().RequestStartFight(
        {.level = std::max(adventure.ChallengeLevelID(), FirstLevel),
         .replacesSaved = true, // one that was left in the first room, before anything had happened
         .onStarted = [] { GuideController::Instance().RequestPlayedComic("StoryBook1"); }});
    co_await Seconds(1, TimeKind::Unscaled);
    co_await Until([] { return !CurrentRun::Instance().IsAboutToBattle(); });
    StageManager::Instance().ChangeStage<HallStage>();
}

} // namespace client
