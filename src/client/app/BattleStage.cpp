#include "client/app/BattleStage.h"

#include "base/NotBuilt.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AudioManager.h"
#include "client/services/CrashReportHelper.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"

namespace client {

void BattleStage::OnEnter() {
    StageBase::OnEnter();
    Input::SetMultiTouch(true);
    CrashReportHelper::SetScene(7);
    UIManager::Instance().CloseAllInStack(true);
    NotBuilt("AnnounceController.IsShowMaintainPlaning");
    NotBuilt("UnlockManager.ClearUIAutoUnlocker");
}

void BattleStage::OnLogicUpdate() {
    StageBase::OnLogicUpdate();
    RogueLikeGame::Instance().Tick();
}

void BattleStage::OnExit() {
    StageBase::OnExit();
    AudioManager::Instance().StopBgMusic(false);
    RogueLikeGame::Release();
    NotBuilt("StoryBookManager.Release");
    Input::SetMultiTouch(false);
    NotBuilt("HackController.Reset");
}

} // namespace client
