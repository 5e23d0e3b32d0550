#include "client/app/BattleStage.h"

#include "base/Logger.h"
#include "client/debug/HackController.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AudioManager.h"
#include "client/services/CrashReportHelper.h"
#include "client/ui/battle/results/ResultMusic.h"
#include "client/ui/battle/story/StoryBookManager.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"

namespace client {

void BattleStage::OnEnter() {
    StageBase::OnEnter();
    Input::SetMultiTouch(true);
    CrashReportHelper::SetScene(7);
    UIManager::Instance().CloseAllInStack(true);
    if (AnnounceController::Instance().ReopenMaintainPlan()) GAME_LOG_T("维护公告", "切换到BattleStage,打开维护公告");
    UnlockManager::Instance().ClearUIAutoUnlocker();
}

void BattleStage::OnLogicUpdate() {
    StageBase::OnLogicUpdate();
    RogueLikeGame::Instance().Tick();
}

void BattleStage::OnExit() {
    StageBase::OnExit();
    if (!ResultMusic::IsPlaying()) AudioManager::Instance().StopBgMusic(false);
    RogueLikeGame::Release();
    StoryBookManager::Release();
    Input::SetMultiTouch(false);
    GuideManager::Instance().WillResumeFight = false;
    HackController::Instance().Reset();
}

} // namespace client
