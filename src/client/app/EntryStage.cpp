#include "client/app/EntryStage.h"

#include "base/NotBuilt.h"
#include "client/app/HallStage.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/character/CharacterController.h"
#include "client/features/heroes/HeroController.h"
#include "client/features/quests/QuestController.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/CrashReportHelper.h"
#include "client/ui/common/LoadingView.h"
#include "config/enums/QuestOccasion.h"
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
    const bool isNew = CharacterController::Instance().IsNew();
    if (isNew && RogueLikeGame::MakeShows)
        visit_.Run(StartFirstFight());
    else
        StageManager::Instance().ChangeStage<HallStage>();
    NotBuilt("GuideManager.BeginTrigger");
}

void EntryStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
}

// The run goes on to its own stage. When it can't be started, the player finds it in the hall.
Task<> EntryStage::StartFirstFight() {
    HeroController::Instance().HandleNewPlayer();
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::HeroObtain);
    AdventureController& adventure = AdventureController::Instance();
    adventure.RequestStartFight(std::max(adventure.ChallengeLevelID(), FirstLevel));
    co_await Seconds(1, TimeKind::Unscaled);
    co_await Until([] { return !RogueLikeGame::Instance().IsAboutToBattle; });
    StageManager::Instance().ChangeStage<HallStage>();
}

} // namespace client
