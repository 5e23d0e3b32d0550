#include "client/app/EntryStage.h"

#include "base/NotBuilt.h"
#include "client/app/CrashReportHelper.h"
#include "client/app/HallStage.h"
#include "client/ui/common/LoadingView.h"
#include "framework/mvc/ControllerManager.h"

namespace client {

void EntryStage::OnEnter() {
    StageBase::OnEnter();
    CrashReportHelper::SetScene(5);
    const Maybe<LoadingView> loading = LoadingView::Show(false);
    if (loading) loading->SetProgress(10);
    ControllerManager::Instance().PrepareAllControllersData();
    if (loading) loading->SetProgress(100);
    const bool isNew = NotBuilt("CharacterController.IsNew");
    if (isNew)
        HandleNewPlayer();
    else
        StageManager::Instance().ChangeStage<HallStage>();
    NotBuilt("GuideManager.BeginTrigger");
}

void EntryStage::HandleNewPlayer() {
    for (const std::string_view call : {"HeroController.HandleNewPlayer", "QuestController.RequestSyncQuest",
                                        "RogueLikeGame.RequestStartFight", "GuideController.RequestPlayedComic"})
        NotBuilt(call);
}

} // namespace client
