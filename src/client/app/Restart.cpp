#include "client/app/Restart.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/app/BattleStage.h"
#include "client/app/LaunchStage.h"
#include "client/archive/ArchiveManager.h"
#include "client/archive/SqlManagerBase.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/social/chat/ChatController.h"
#include "client/presentation/models/ModelLoadController.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/NamedSteps.h"
#include "client/session/InitDataProtoManager.h"
#include "client/session/PlayerController.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/TransitionView.h"
#include "framework/mvc/ControllerManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "platform/Application.h"
#include "platform/files/Preferences.h"

namespace client {

class FlyTokenRootView;
class ForceAnnouncer;

void QuitGame() {
    Application::Current().Quit();
}

void Restart() {
    PlayerController& player = PlayerController::Instance();
    player.IsRestart = true;
    ModelLoadController::Instance().ClearAllModelData();
    player.EndSession();
    PlatformUtil::Instance().EndSession();
    if (StageManager::Instance().IsCurrentStage<BattleStage>())
        RogueLikeGame::Instance().Quit(true, false);
    else
        RogueLikeGame::Release(); // a run may be starting
    MultiFightController::Instance().ForgetJoinedRoom();
    RoguelikePlaybackManager::CancelDownload();
    RoguelikePlaybackManager::Clear();
    TransitionView::Close(); // the settlement may have covered the screen until the hall opens
    RunSteps({"ShowSystemRefactor.StopAllShows"});
    GashaponController::Instance().UnloadGachaScene(false);
    ArchiveManager::Instance().UpdateSaver(); // flushes pending saves
    ArchiveManager::Instance().Restart();
    TimeController::Instance().CalibratedTime = false;
    RunSteps({"MsgWatcherManager.Release", "NewFeatureUnlockController.Release", "UnlockManager.Release",
              "AutoEjectManager.Release", "PrivilegeManager.Release", "AnnounceController.ResetMaintainPlan"});
    RunSteps({"KnapsackController.Release", "DropController.Release"});
    RunSteps({"GeneralRewardView.Clear", "FlyTokenDataManager.ClearAll", "ConditionTypeParamHelper.Clear"});
    network::NetManager::Stop();
    ControllerManager::Instance().UninitAllControllers();
    TimeUtility::Reset();
    TimeController::Instance().Reset();
    InitDataProtoManager::Release();
    UIManager::Instance().Close<ForceAnnouncer>();
    LoadingView::CloseImmediately(); // it would cover the launch screen
    // It would keep its text if the language has changed.
    UIManager::Instance().CloseAndDestroyImmediately<FlyTokenRootView>();
    // Also works from the launch stage itself, where a failed start is retried.
    StageManager::Instance().ChangeStage<LaunchStage>();
}

Task<> OrRestart(Task<> sequence) {
    try {
        co_await sequence;
        co_return;
    } catch (...) {
        EngineLog::CurrentException("The way into the game");
    }
    PreMessageBoxView::Show(config::MessageType::CheckEntryFailed, &Restart, {}, std::string("e_"),
                            std::string("client"));
}

void ClearPlayerData() {
    Restart();
    ChatController::Instance().CloseDb();
    try {
        Preferences::DeleteAll();
        for (const auto& store : ArchiveManager::Instance().GetOperators(ArchiveType::Player)) store->CloseConnection();
        ArchiveManager::DeleteAllAccountDB();
        ArchiveManager::DeleteAllChatMsg();
    } catch (const std::exception& error) {
        EngineLog::Error("删除失败 " + std::string(error.what()));
        throw;
    }
    GAME_LOG("删除成功");
}

} // namespace client
