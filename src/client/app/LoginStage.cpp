/*
 * Logs in the account, shows the login view, connects the chosen player to the gateway and fetches
 * the game data before entering the game. LoginUser prepares the scene and the view, whose
 * callback leads to OnPlayerLogin. From there a connection attempt and a timeout run side by side
 * until OnGatewayConnected ends both and starts InitGameData. The scope connecting_ covers one
 * such attempt, while visit_ covers the whole stay. The text in steps_ grows along the way and
 * goes into the log when the gateway takes too long.
 */
#include "client/app/LoginStage.h"

#include "base/EngineLog.h"
#include "client/app/EntryStage.h"
#include "client/app/Restart.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/presentation/CameraBrainRunner.h"
#include "client/run/MultiFightController.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/sdk/AssemblyAccount.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/sdk/SdkConst.h"
#include "client/services/AppConst.h"
#include "client/services/AudioManager.h"
#include "client/services/NamedSteps.h"
#include "client/services/SceneLoadManager.h"
#include "client/session/InitDataProtoManager.h"
#include "client/session/LaunchEvents.h"
#include "client/session/NetworkNotices.h"
#include "client/session/PlayerController.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/boot/LoginView.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/boot/ResDownloadView.h"
#include "client/ui/boot/StoryVideoView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/records/SoundDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "network/NetManager.h"
#include "network/NetworkEvents.h"
#include "network/PushMessageHandlers.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CameraBrain.h"
#include "platform/screen/Screen.h"
#include "platform/time/Waits.h"
#include "protocol/Push.h"

namespace client {

class AnnouncerView;
class BuildInfoView;
class HallView;
class PreLoadingView;

using config::ProgressStep;
using protocol::MessageID;

namespace {

constexpr float PercentPerSecond = 100;
constexpr float GatewayConnectSuccessTimeout = 5; // after this, an error is logged
constexpr float GatewayPatience = 15;             // after this, the player is offered a restart
constexpr std::string_view LoginCamera = "Entry/CameraControl/LoginVCamera";
constexpr std::string_view MainCamera = "Entry/CameraControl/Main Camera";

// An object that isn't found is passed over silently, so callers needn't know which scenes are
// loaded.
void Activate(std::string_view path, bool isActive) {
    if (const auto object = SceneObject::Find(path)) object->SetActive(isActive);
}

// Both InitGameData and OnExit call this, and the check lets the later call do nothing once the
// scene is gone.
void UnloadLoginScene() {
    SceneLoadManager& scenes = SceneLoadManager::Instance();
    if (scenes.IsLoaded(SceneLoadManager::LoginScene)) scenes.UnloadScene(SceneLoadManager::LoginScene);
}

} // namespace

void LoginStage::OnEnter() {
    StageBase::OnEnter();
    visit_.Add(
        EventDispatcher::Listen(SDKEventDef::SDKLogoutSuccess, [] { PlayerController::Instance().ReqLogout(); }));
    // The listeners must be in place before LoginUser starts, or the first progress events would
    // be missed.
    ListenToProgress();
    EventDispatcher::TriggerEvent(LaunchEventDef::LoginStage);
    // These handlers aren't tied to visit_, so they go on receiving messages after the stage is
    // left.
    RegisterPushMessage();
    if (const auto sound = config::Global::Sound()) AudioManager::Instance().PlayBgMusic(sound->LoginMusic);
    UIManager::Instance().CloseAndDestroyImmediately<HallView>();
    visit_.Run(OrRestart(LoginUser()));
}

void LoginStage::OnExit() {
    StageBase::OnExit();
    // Stops a pending timeout too, which would otherwise offer a restart after the stage has been
    // left.
    connecting_.End();
    visit_.End();
    UnloadLoginScene();
    // OnStartGame has already done this on the normal way out. Here it also covers leaving early,
    // such as by a restart from the login view.
    RecoverCamera();
}

void LoginStage::MoveTo(ProgressStep step, int32_t progress) {
    message_.MoveTo(step, progress, PercentPerSecond);
}

void LoginStage::ListenToProgress() {
    visit_.Add(EventDispatcher::Listen(LaunchEventDef::LoginPlayer, [this](int) {
        // A new player login begins a new log, so the text reported on a timeout covers only the
        // latest attempt.
        steps_ = "0. LoginPlayer开始\n";
        message_.Set(ProgressStep::LoginPlayer, 0, 0);
    }));
    struct Step {
        const Event<const std::string&>& event;
        int32_t progress;
    };
    // These values lie between the 50 set by OnPlayerLogin and the 100 set by OnGatewayConnected,
    // so the bar moves forward through all of them.
    const Step steps[] = {
        {LaunchEventDef::GatewayTcpConnecting, 60},
        {LaunchEventDef::GatewayTcpConnected, 70},
        {LaunchEventDef::ConnectGame, 80},
        {LaunchEventDef::ConnectGameSuccess, 90},
    };
    // The array is gone when the events arrive, so each listener keeps its own copy of the
    // progress value.
    for (const Step& step : steps)
        visit_.Add(EventDispatcher::Listen(step.event, [this, progress = step.progress](const std::string&) {
            MoveTo(ProgressStep::LoginPlayerDone, progress);
        }));
}

// An equal handler is registered only once, so repeated logins add none.
void LoginStage::RegisterPushMessage() {
    using Pushes = network::PushMessageHandlers;
    PlayerController& player = PlayerController::Instance();
    Pushes::Register<MessageID::DevSyncStuffs>(Bind<&PlayerController::OnDevSyncStuffs>(&player));
    Pushes::Register<MessageID::DevSyncGameData>(Bind<&PlayerController::OnDevSyncGameData>(&player));
    Pushes::Register<MessageID::Logout>(Bind<&PlayerController::Logout>(&player));
    MultiFightController::CreateInstance(); // listens for its whole lifetime
    // These steps are given as strings, so the compiler won't notice when one of the names no
    // longer matches.
    RunSteps({"AnnounceController.OnPushAnnouncement",
              "MailController.OnReceiveWithdrawMail",
              "MailController.OnReceiveMail",
              "PlatformUtil.OnReceivedOrderShipNotify",
              "AnnounceController.OnReceiveUpdateMaintainPlan",
              "ChatController.OnReceiveChatMsg",
              "SubscribeController.OnSubscriptionSync",
              "TriggerGiftController.OnReceivedTriggerGift",
              "GrowthRewardController.OnGrowthRewardActive",
              "LocalActivityController.OnUpdateActivityData",
              "FriendsController.FriendNotifyAction",
              "PointsRaceController.ReceivedUpdateCompetitionData",
              "ActivityScheduleController.OnReceiveNewGlobalActivity",
              "ActivityScheduleController.OnReceiveAllGlobalActivity",
              "DebuggerManager.OnReceivedLogSystemAction",
              "AdvertisingController.OnReceivedUpdateAdSetting",
              "CommunityController.OnUpdateCommunitySetting",
              "ActivityScheduleController.OnReceiveModifyGlobalActivity",
              "ActivityScheduleController.OnReceiveGlobalActivityOver",
              "GameFunctionController.RefreshByGlobalSetting",
              "FavorableController.OnReceivedFavorable",
              "CharacterController.OnSyncPayAmountMoney",
              "CharacterController.OnRecvPushPlayerName"});
}

// --- the account

Task<> LoginStage::LoginUser() {
    MoveTo(ProgressStep::LoginUser, 50);
    // Without a logged-in account the task simply ends here: no scene is loaded and no login view
    // appears.
    if (!co_await PlayerController::Instance().LoginUser()) co_return;
    MoveTo(ProgressStep::LoginUserDone, 100);
    SplitPackageManager::Instance().CheckSplitPackage();
    // Has to finish before the camera is set up, because InitLoginSceneCamera looks for its
    // objects by path. The pre-loading view is closed only after both, so it covers the change of
    // scene.
    co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::LoginScene);
    InitLoginSceneCamera();
    UIManager::Instance().CloseAndDestroyImmediately<PreLoadingView>();
    LoginView::Show({}, Bind(this, [this](const std::string& session) { OnPlayerLogin(session); }));
    if (!KidGameLimit::IsAdult()) KidAlert();
    if (SplitPackageManager::Instance().IsForceUpdate()) ResDownloadView::Show();
}

void LoginStage::KidAlert() {
    MessageBoxView::Show(config::MessageType::KidAlert);
    PlayerController::Instance().KidLimit.RegisterKidGameLimit();
}

// Makes the camera show the same width of the scene on every screen. The camera keeps the setting.
void LoginStage::InitLoginSceneCamera() {
    // The visible width is proportional to the camera's size times the screen's width-to-height
    // ratio. With a design ratio of 0.5 and a screen of 0.4 the factor is 1.25: a size of 10
    // becomes 12.5, and 12.5 * 0.4 equals 10 * 0.5.
    constexpr float Design = static_cast<float>(AppConst::ResolutionWidth) / AppConst::ResolutionHeight;
    const auto object = SceneObject::Find(LoginCamera);
    Camera* camera = object ? object->Get<Camera>() : nullptr;
    // Without the login camera the main one stays active, so there is still a picture.
    if (!camera) return;
    camera->settings.Background = 0x292930;
    // The factor multiplies the current size, so it may be applied only once. A second login would
    // turn the 12.5 of the example into 15.625.
    if (!std::exchange(hasCameraSize_, true))
        camera->settings.OrthographicSize *= Design / (Screen::Size().x / Screen::Size().y);
    Activate(LoginCamera, true);
    Activate(MainCamera, false);
}

// --- the player

void LoginStage::OnPlayerLogin(const std::string& gameSessionID) {
    // Ends the previous attempt with its timeout, so that two attempts never run at once and an
    // old timer can't interrupt the new one.
    connecting_.End();
    isAskingToRestart_ = false;
    // The timeout starts first, so its 5 and 15 seconds include the short delay before connecting.
    connecting_.Run(WaitForGateway());
    steps_ += "1. LoginPlayer成功\n";
    MoveTo(ProgressStep::LoginPlayerDone, 50);
    connecting_.Run(ConnectGateway(gameSessionID));
}

// Takes the id by value because the coroutine goes on after the caller's string may be gone.
Task<> LoginStage::ConnectGateway(std::string gameSessionID) {
    co_await Seconds(0.2f, TimeKind::Unscaled);
    NetworkNotices::Watch();
    steps_ += "2. 开始连接网关\n";
    network::NetManager::Start(gameSessionID, Bind<&LoginStage::OnGatewayConnected>(this));
}

// The connection is retried without end, so the player decides how long to wait.
Task<> LoginStage::WaitForGateway() {
    // Unscaled time keeps the limits the same whatever the speed of the game's clock. The error is
    // logged after 5 s, and the box follows 10 s later, at 15 s in all.
    co_await Seconds(GatewayConnectSuccessTimeout, TimeKind::Unscaled);
    EngineLog::Error("登陆Player成功，但卡在登录界面，网关连接超时, 日志: " + steps_);
    co_await Seconds(GatewayPatience - GatewayConnectSuccessTimeout, TimeKind::Unscaled);
    // Tells OnGatewayConnected that the open box is this one. A connection that succeeds while the
    // player is still deciding then closes it.
    isAskingToRestart_ = true;
    PreMessageBoxView::Show(config::MessageType::Network_ConnectTimeout, &Restart);
}

void LoginStage::OnGatewayConnected() {
    steps_ += "3. 网关连接成功\n";
    // Must come before the data is requested. Otherwise the timeout could offer a restart while
    // InitGameData is running.
    connecting_.End();
    // Closes the box only if the timeout opened it, so another message isn't taken away from the
    // player.
    if (std::exchange(isAskingToRestart_, false)) PreMessageBoxView::Close();
    // The local archive is loaded before InitGameData starts, so the features set up there can
    // already use it.
    PlayerController::LoadArchive();
    EventDispatcher::TriggerEvent(LaunchEventDef::LoadLocalArchive);
    MoveTo(ProgressStep::LoginPlayerDone, 100);
    UIManager::Instance().Close<AnnouncerView>();
    // Runs in visit_ because connecting_ has just been ended.
    visit_.Run(OrRestart(InitGameData()));
}

Task<> LoginStage::InitGameData() {
    steps_ += "4. 请求数据初始化\n";
    // If a day begins meanwhile, some of the data is from before it. The features must apply that first.
    const Subscription clockEvents = TimeEventController::HoldClockEvents();
    const auto onUpdate = Bind(this, [this](int32_t current, int32_t total) {
        // Integer division rounds down: 3 of 8 replies give 37 percent, and 100 is reached only
        // with the last one.
        message_.Set(ProgressStep::InitGameData, current * 100 / total, 0.1f, std::string());
    });
    co_await UnsettledResults::SendAll(); // first, so that the data contain what they bring
    const protocol::Code code = co_await InitDataProtoManager::Instance().Request(onUpdate);
    // After a failure the login scene stays loaded and the game isn't started; the box offers a
    // restart and shows the code with the prefix "g_".
    if (code != protocol::Code::Success) {
        PreMessageBoxView::Show(config::MessageType::CheckEntryFailed, &Restart, {}, std::string("g_"),
                                static_cast<int32_t>(code));
        co_return;
    }
    message_.Set(ProgressStep::InitGameData, 100, 0, std::string());
    OtherReq();
    UnloadLoginScene();
    OnStartGame();
}

void LoginStage::OtherReq() {
    RunSteps(
        {"UnlockManager.Init", "ChallengeController.Init", "ChatController.InitDatabase", "PlotRegionController.Init"});
    // Sent between the two groups of steps and not awaited, so the second group can't count on the
    // refreshed data.
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAny);
    RunSteps({"NewFeatureUnlockController.Init", "BrochureController.RequestRefreshHeroSkinBrochureInfo",
              "AutoEjectManager.CreateInstance", "MsgWatcherManager.CreateInstance", "PrivilegeManager.CreateInstance",
              "RedPointController.Init"});
}

void LoginStage::RecoverCamera() {
    Activate(LoginCamera, false);
    // A blend time of 0 makes the change to the main camera a cut. It has to be set before that
    // camera is activated.
    CameraBrainRunner::Instance().Brain().DefaultBlend = {BlendStyle::EaseIn, 0};
    Activate(MainCamera, true);
}

void LoginStage::OnStartGame() {
    PlayerController& player = PlayerController::Instance();
    if (const auto account = PlatformUtil::Instance().TryGetAccountModule<AndroidAssemblyAccount>()) {
        // The flag is cleared as it is read, so the creation of a role is reported once. Without
        // this account module it stays as it is.
        if (std::exchange(player.IsNewPlayer, false)) account->NotifyCreateRole();
        account->ReportUserGameInfoData(AssembleChannelConst::Login);
    }
    RecoverCamera();
    UIManager::Instance().CloseAndDestroyImmediately<BuildInfoView>();
    UIManager::Instance().CloseAndDestroyImmediately<PreLoadingView>();
    EventDispatcher::TriggerEvent(LaunchEventDef::PlayIntro);
    // Players who haven't seen the opening story get the video first, and its callback changes the
    // stage when it ends or is skipped. The callback captures nothing, so it doesn't depend on
    // this object.
    if (!CharacterController::Instance().PlayedOpeningStory())
        return StoryVideoView::Show(1, [](bool isSkipped) {
            ChangeToEntryStage();
            EventDispatcher::TriggerEvent(LaunchEventDef::FinishedIntro, isSkipped);
        });
    // Without a video the intro counts as skipped. Here the event comes before the change of
    // stage; after a video it comes after it.
    EventDispatcher::TriggerEvent(LaunchEventDef::FinishedIntro, true);
    LoadingView::Show(false);
    ChangeToEntryStage();
}

bool LoginStage::CheckResumeFirstFight() {
    // HasResumeBreakPoint needs both variables as arguments, but their values aren't used. What
    // counts is that an interrupted fight exists while level 1 hasn't been passed.
    config::PlayMode playMode{};
    int32_t levelID = 0;
    return BattleBreakPointController::Instance().HasResumeBreakPoint(playMode, levelID) &&
           !AdventureController::Instance().IsLevelPassed(1);
}

void LoginStage::ChangeToEntryStage() {
    StageManager::Instance().ChangeStage<EntryStage>();
}

} // namespace client
