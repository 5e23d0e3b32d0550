#include "client/app/Main.h"

#include "battle/shell/GameEnvironment.h"
#include "client/app/BattleBalanceStage.h"
#include "client/app/BattleStage.h"
#include "client/app/ControllerPointer.h"
#include "client/app/EntryStage.h"
#include "client/app/HallStage.h"
#include "client/app/LaunchStage.h"
#include "client/app/LoadingStage.h"
#include "client/app/LoginStage.h"
#include "client/app/PrepareStage.h"
#include "client/app/SDKLoginStage.h"
#include "client/app/UpdateStage.h"
#include "client/archive/ArchiveManager.h"
#include "client/debug/DebugPanel.h"
#include "client/debug/DeveloperKeys.h"
#include "client/debug/Overlays.h"
#include "client/features/social/chat/ChatController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/ScopedPause.h"
#include "client/services/HotPatchManager.h"
#include "client/services/QualityManager.h"
#include "client/services/TriggerPoint.h"
#include "client/session/NetworkHelper.h"
#include "client/session/SessionEvents.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/common/FGUIHelper.h"
#include "engine/shell/Settings.h"
#include "framework/common/EngineGuiConsole.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "network/NetManager.h"
#include "platform/input/Input.h"
#include "platform/scene/SceneObject.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"

namespace client {

class BranchLevelPopupView;
class PauseCountdownView;
class StoryBlackView;

void Main::Start() {
    SceneObject::Create("Main").Add<Main>();
}

void Main::EnableHeadInfo() {
    SceneObject& root = ins_->Owner();
    root.GetOrAdd<FPS>();
    root.GetOrAdd<Timer>();
    root.GetOrAdd<EngineGuiConsole>();
    root.GetOrAdd<DebugPanel>();
    root.GetOrAdd<DeveloperKeys>();
}

void Main::DisableHeadInfo() {
    const auto remove = [&root = ins_->Owner()]<class T>(std::type_identity<T>) {
        if (T* aid = root.Get<T>()) aid->Destroy();
    };
    remove(std::type_identity<FPS>());
    remove(std::type_identity<Timer>());
    remove(std::type_identity<EngineGuiConsole>());
    remove(std::type_identity<DebugPanel>());
    remove(std::type_identity<DeveloperKeys>());
}

void Main::EnablePreReleaseEnv() {
    ins_->Owner().GetOrAdd<PreReleaseEnv>();
}

void Main::OnStart() {
    HotPatchManager::Instance().TryPatchByTemporary();
    Owner().KeepAcrossScenes();
    Owner().Add<ControllerPointer>();
    scope_.Add(Application::Current().FocusChanged.Subscribe(Bind<&Main::OnFocusChanged>(this)));
    Input::SetMultiTouch(false); // but in battles
    Screen::KeepAwake(true);
    StageManager& stages = StageManager::Instance();
    stages.Register<PrepareStage>();
    stages.Register<LaunchStage>();
    stages.Register<UpdateStage>();
    stages.Register<LoadingStage>();
    stages.Register<SDKLoginStage>();
    stages.Register<LoginStage>();
    stages.Register<EntryStage>();
    stages.Register<HallStage>();
    stages.Register<BattleStage>();
    stages.Register<BattleBalanceStage>();
    stages.Register<EmptyStage>();
    stages.StartStage<PrepareStage>();
}

void Main::OnLateUpdate() {
    if (Input::IsKeyDown(Key::Escape)) FGUIHelper::OnEscapeButtonCall();
}

void Main::OnPause(bool isPaused) {
    EventDispatcher::TriggerEvent(EventDef::OnApplicationPause, isPaused);
    const double now = Time::RealSinceStart();
    const double passed = pauseGameTime_ < 0 ? now : now - pauseGameTime_;
    if (isPaused) pauseGameTime_ = now;
    NetworkHelper::PauseGameSession(isPaused);
    if (isPaused) {
        PauseBattle(passed);
        background_ = ScopedPause::Hold(); // the program goes on running in the background, the fight must not
        return;
    }
    background_ = {};
    scope_.Run(ResetResolutions());
    EventDispatcher::TriggerEvent(EventDef::RequestDelegateTriggerPoint, TriggerPoint::ChangeToForeground);
}

// The player has turned to another window, while this one may still be visible. Shared runs and playbacks go on.
void Main::OnFocusChanged(bool isFocused) {
    unfocused_ = {};
    if (isFocused || RogueLikeGame::IsStartedWithOption(BootGameOption::Playback)) return;
    if (RogueLikeGame::IsStartedForSinglePlayerMode() &&
        (!RogueLikeGame::Instance().IsGamePaused() || UIManager::Instance().IsOpen<PauseCountdownView>()))
        OpenPausePage();
    unfocused_ = ScopedPause::Hold(); // also a run that is just being loaded
}

void Main::OpenPausePage() {
    using battle::GameStatus;
    const GameStatus status = battle::GameEnvironment::Status();
    const UIManager& views = UIManager::Instance();
    if (!views.IsOpen<StoryBlackView>() && !views.IsOpen<BranchLevelPopupView>() && status != GameStatus::Performance &&
        status != GameStatus::Story && status != GameStatus::StoryEnd)
        EventDispatcher::TriggerEvent(EventDef::PauseGame, true);
}

void Main::PauseBattle(double secondsSinceLastPause) {
    if (!RogueLikeGame::HasInstance() || battle::GameEnvironment::Status() == battle::GameStatus::Performance) return;
    if (secondsSinceLastPause > 1) OpenPausePage();
    EventDispatcher::TriggerEvent(EventDef::RequestDelegateTriggerPoint, TriggerPoint::ChangeToBackground);
}

// Changes the resolution by one pixel for a moment, because the drawing surface may have been lost in the background.
Task<> Main::ResetResolutions() {
    using engine::ScreenResolution;
    engine::Settings& settings = engine::Settings::Instance();
    const auto change = [&settings](ScreenResolution low, ScreenResolution lowTo, ScreenResolution high,
                                    ScreenResolution highTo) {
        if (settings.ScreenResolution() == low)
            settings.SetScreenResolution(lowTo);
        else if (settings.ScreenResolution() == high)
            settings.SetScreenResolution(highTo);
        QualityManager::SetResolution(settings.ScreenResolution());
    };
    co_await Seconds(0.8f, TimeKind::Unscaled);
    change(ScreenResolution::Low, ScreenResolution::LowApproximately, ScreenResolution::High,
           ScreenResolution::HighApproximately);
    co_await Seconds(0.1f, TimeKind::Unscaled);
    change(ScreenResolution::LowApproximately, ScreenResolution::Low, ScreenResolution::HighApproximately,
           ScreenResolution::High);
}

void Main::OnQuit() {
    ArchiveManager::Instance().UpdateSaver(); // flushes the saves of the last second
    network::NetManager::Stop();
    RogueLikeGame::Release();
    ResLoaderManager::Release();
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    ChatController::Instance().CloseDb();
}

} // namespace client
