#include "client/run/MultiFightController.h"

#include "base/Json.h"
#include "base/Logger.h"
#include "battle/levels/Mode.h"
#include "battle/shell/GameEnvironment.h"
#include "client/archive/Archive.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/run/InputDispacher.h"
#include "client/run/PingEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/ConnectTipsView.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "network/NetManager.h"
#include "network/NetworkEvents.h"
#include "network/PushMessageHandlers.h"
#include "platform/time/Time.h"

#include <algorithm>
#include <numeric>

namespace client {

class BattleResultView;
class MultiFightWaitingView;

using network::NetManager;
using network::PushMessageHandlers;
using protocol::MessageID;
using protocol::MultiFightState;

namespace {

enum RoomText {           // in the table Localization
    MatesAreAway = 46175, // {0}: the room
    KeepWaiting,
    StayedTooLong,
    MayReturn = 46179, // {0}: the room
    MateHasEndedRun,
    NoSuchRoom = 46181,
    RunHasBegun,
    JoiningFailed,
    CreatingFailed,
    HostHasLeft,
    RunIsOver,
    BattleDiffers, // {0}: the room
    BackToHall,
    DuelWon,
    WayBackToRoom, // {0}: the room
    StayInHall = 46194,
    OwnRoomHasClosed = 46196,
    OthersAreMissing = 46197,
};

// Of the run that has begun last. The server doesn't tell whether it still goes on.
struct OpenRun {
    uint64_t Room = 0;
    int64_t BeginTime = 0;
    BASE_RECORD(OpenRun, Room, BeginTime)
};
constexpr std::string_view OpenRunLabel = "OpenSharedRun";

void KeepOpenRun(const OpenRun& run) {
    Archive::SaveObject(run, ArchiveTableName::PlayerData, OpenRunLabel, ArchiveType::Player, true);
}

void Tell(RoomText text) {
    MessageBoxView::ShowTips(LocalizedStr(text));
}

void CloseWaitingWindow(RoomText reason) {
    UIManager& views = UIManager::Instance();
    if (!views.IsShowing<MultiFightWaitingView>()) return;
    views.Close<MultiFightWaitingView>();
    Tell(reason);
}

bool IsInRun() {
    return RogueLikeGame::IsRunning() && RogueLikeGame::IsStartedWithOption(BootGameOption::MultiPlayer);
}

// Logs the outcome of a request. The failure text gets the result code as its last argument.
template <class Reply, class... Args>
void LogOutcome(const Reply& reply, std::string_view done, std::string_view failed, const Args&... args) {
    if (reply)
        GAME_LOG(done, args...);
    else
        GAME_ERROR(failed, args..., static_cast<int32_t>(reply.Code));
}

} // namespace

void MultiFightController::OnInitialize() {
    PushMessageHandlers::Register<MessageID::MultiBattleLoading>(
        Bind<&MultiFightController::OnMultiBattleLoading>(this));
    PushMessageHandlers::Register<MessageID::SyncMultiBattleReady>(
        Bind<&MultiFightController::OnSyncMultiBattleReady>(this));
    PushMessageHandlers::Register<MessageID::SyncBattleFrame>(Bind<&MultiFightController::OnSyncBattleFrame>(this));
    PushMessageHandlers::Register<MessageID::SyncMultiBattleState>(
        Bind<&MultiFightController::OnSyncMultiBattleState>(this));
    requests_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionFailed,
                                          Bind<&MultiFightController::OnConnectionRefused>(this)));
}

void MultiFightController::OnUninitialize() {
    PushMessageHandlers::Unregister<MessageID::MultiBattleLoading>(
        Bind<&MultiFightController::OnMultiBattleLoading>(this));
    PushMessageHandlers::Unregister<MessageID::SyncMultiBattleReady>(
        Bind<&MultiFightController::OnSyncMultiBattleReady>(this));
    PushMessageHandlers::Unregister<MessageID::SyncBattleFrame>(Bind<&MultiFightController::OnSyncBattleFrame>(this));
    PushMessageHandlers::Unregister<MessageID::SyncMultiBattleState>(
        Bind<&MultiFightController::OnSyncMultiBattleState>(this));
    requests_.End();
}

// --- rooms

Task<uint64_t> MultiFightController::RequestCreateMultiFight(int32_t levelID, protocol::FightType fightType) {
    hasLeftRoom_ = false;
    AdventureController& adventure = AdventureController::Instance();
    const int32_t modeID = adventure.GetModeIDBySelectLevel(levelID);
    const int64_t seed = AdventureController::SeedFromClock();
    const Ref<battle::Mode> mode = adventure.GenerateMode(levelID, modeID, seed);
    if (!mode) {
        Tell(CreatingFailed);
        co_return 0;
    }
    const protocol::StartMultiBattleC2S request{
        .LevelId = levelID, .ModeId = modeID, .RandSeed = seed, .Mode = ToJson(*mode), .Type = fightType};
    const auto reply = co_await NetManager::CallAsync<MessageID::StartMultiBattle>(request);
    if (!reply) {
        GAME_ERROR("[Mul] StartMultiBattleC2S failed. code:{0}", static_cast<int32_t>(reply.Code));
        Tell(CreatingFailed);
        co_return 0;
    }
    RoomID = reply->RoomId;
    GAME_LOG("[Mul] StartMultiBattleC2S success. roomID:{0}", RoomID);
    co_return RoomID;
}

Task<bool> MultiFightController::RequestJoinMultiFight(uint64_t roomID) {
    // The loading push may arrive before the reply, and needs the room id.
    hasLeftRoom_ = false;
    const uint64_t before = std::exchange(RoomID, roomID);
    const protocol::JoinMultiBattleC2S request{.RoomId = roomID};
    const auto reply = co_await NetManager::CallAsync<MessageID::JoinMultiBattle>(request);
    if (!reply) {
        RoomID = before;
        const bool isOver = roomID != 0 && roomID == OpenRoom() &&
                            (reply.Code == protocol::Code::NotFound || reply.Code == protocol::Code::VerifyUserFailed);
        if (isOver) KeepOpenRun({});
        GAME_ERROR("[Mul] JoinMultiBattleC2S failed. code:{0}", static_cast<int32_t>(reply.Code));
        Tell(isOver                                           ? RunIsOver
             : reply.Code == protocol::Code::NotFound         ? NoSuchRoom
             : reply.Code == protocol::Code::VerifyUserFailed ? RunHasBegun
                                                              : JoiningFailed);
        co_return false;
    }
    joinedRoom_ = roomID;
    GAME_LOG("[Mul] RequestJoinMultiFight success. roomID: {0}", roomID);
    co_return true;
}

Task<> MultiFightController::RequestMultiBattleQuitRoom() {
    // The run may be about to begin, or wait for its battle server.
    hasLeftRoom_ = true;
    if (!IsInRun()) NetManager::StopBattleConnection();
    const auto reply = co_await NetManager::CallAsync<MessageID::MultiBattleQuitRoom>();
    LogOutcome(reply, "[Mul] RequestMultiBattleQuitRoom success.", "[Mul] RequestMultiBattleQuitRoom failed. code:{0}");
}

uint64_t MultiFightController::OpenRoom() {
    constexpr int64_t LongestRun = 3600;
    OpenRun run;
    Archive::LoadObject(run, ArchiveTableName::PlayerData, OpenRunLabel, ArchiveType::Player);
    return TimeController::Instance().GetGameTime() < run.BeginTime + LongestRun ? run.Room : 0;
}

uint64_t MultiFightController::LikelyRoom() const {
    const uint64_t open = OpenRoom();
    return open != 0 ? open : joinedRoom_;
}

Task<bool> MultiFightController::OfferReturn() {
    const uint64_t room = OpenRoom();
    if (room == 0) co_return false;
    const TaskSource<bool> answer;
    const Action no = [answer] {
        KeepOpenRun({});
        answer.Complete(false);
    };
    question_ = MessageBoxView::ShowWhile({.title = TextOf(BuiltInText::Note),
                                           .content = LocalizedFormatStr(MayReturn, room),
                                           .onYes = [answer] { answer.Complete(true); },
                                           .yesTitle = TextOf(BuiltInText::GoOn),
                                           .onNo = no,
                                           .noTitle = LocalizedStr(StayInHall),
                                           .onClose = [answer] { answer.Complete(false); }});
    const bool returns = co_await answer.GetTask();
    co_return returns&& co_await RequestJoinMultiFight(room);
}

// --- with the battle server

namespace {

Task<> SendReady() {
    co_await NetManager::CallAsyncByBattle<MessageID::MultiBattleReady>({}, false);
}
Task<> SendOperation(protocol::SendBattleOperationC2S request) {
    co_await NetManager::CallAsyncByBattle<MessageID::SendBattleOperation>(request, false);
}

} // namespace

void MultiFightController::RequestMultiBattleReady() {
    requests_.Run(SendReady());
}

void MultiFightController::RequestSendBattleOperation(std::vector<protocol::BattleInput> inputs) {
    protocol::SendBattleOperationC2S request{
        .Input = std::move(inputs),
        .Timestamp = TimeController::Instance().GetMillisecondsGameTime(),
        .NextFrame = static_cast<int64_t>(RogueLikeGame::Instance().GetFrame().first)};
    requests_.Run(SendOperation(std::move(request)));
}

Task<> MultiFightController::HeartBeat() {
    const double begin = Time::RealSinceStart();
    const auto reply = co_await NetManager::CallAsyncByBattle<MessageID::MultiBattleHeartBeat>();
    if (!reply) {
        GAME_ERROR("[Mul] RequestHeartBeat failed. code:{0}", static_cast<int32_t>(reply.Code));
        co_return;
    }
    const double milliseconds = (Time::RealSinceStart() - begin) * 1000;
    ping_[pingCount_++ % ping_.size()] = milliseconds;
    pingInfo_ = {.AveragePing = GetAveragePing(),
                 .MinPing = std::min(pingInfo_.MinPing, static_cast<int32_t>(milliseconds)),
                 .MaxPing = std::max(pingInfo_.MaxPing, static_cast<int32_t>(milliseconds))};
    EventDispatcher::TriggerEvent(EventDef::OnOperationPingChange, pingInfo_);
}

int32_t MultiFightController::GetAveragePing() const {
    const size_t count = std::min(pingCount_, ping_.size());
    return count == 0
               ? 0
               : static_cast<int32_t>(std::accumulate(ping_.begin(), ping_.begin() + static_cast<int>(count), 0.0) /
                                      static_cast<double>(count));
}

Task<> MultiFightController::ChangeState(MultiFightState state) {
    if (state == MultiFightState::Quit) KeepOpenRun({});
    GAME_LOG("[Mul] Send RequestMultiBattleStateChange, state:{0}", static_cast<int32_t>(state));
    const protocol::MultiBattleStateChangeC2S request{.State = state};
    const auto reply = co_await NetManager::CallAsyncByBattle<MessageID::MultiBattleStateChange>(request);
    LogOutcome(reply, "[Mul] RequestMultiBattleStateChange success. state:{0}",
               "[Mul] RequestMultiBattleStateChange failed. state:{0} code:{1}", static_cast<int32_t>(state));
}

// --- pushes

void MultiFightController::OnMultiBattleLoading(const protocol::MultiBattleLoadingS2C& push) {
    GAME_LOG("[Mul] OnMultiBattleLoading");
    if (hasLeftRoom_) return;
    isRunFinished_ = isRunLost_ = false;
    RogueLikeGame::Instance().SetupMultiGame(push);
    KeepOpenRun({RoomID, TimeController::Instance().GetGameTime()});
}

void MultiFightController::OnSyncMultiBattleReady() {
    GAME_LOG("[Mul] OnSyncMultiBattleReady");
    RogueLikeGame::Instance().AllPlayerReady();
}

void MultiFightController::OnSyncBattleFrame(const protocol::SyncBattleFrameS2C& push) {
    SyncFrameData data{.frame = static_cast<uint64_t>(push.Frame)};
    for (const protocol::BattleInput& input : push.Inputs) data.instructions.push_back(Util::ToInstruction(input));
    if (!push.Inputs.empty())
        GAME_LOG("[Mul] OnSyncBattleFrameS2C frame:{0} inputCount:{1} firstType:{2}, timestamp: {3}", push.Frame,
                 push.Inputs.size(), push.Inputs[0].Type, push.Timestamp);
    RogueLikeGame::Instance().SyncFrame(data);
}

void MultiFightController::OnSyncMultiBattleState(const protocol::SyncMultiBattleStateS2C& push) {
    GAME_LOG("[Mul] OnSyncMultiBattleStateS2C state:{0}", static_cast<int32_t>(push.State));
    if (push.State == MultiFightState::Pause) RogueLikeGame::Instance().FinishEnterDoor();
    if (push.State != MultiFightState::Quit) return;
    if (RoomID == OpenRoom()) KeepOpenRun({}); // a run in another room may still go on
    if (IsInRun())
        isRunFinished_ = true;
    else
        CloseWaitingWindow(RoomID == joinedRoom_ ? HostHasLeft : OwnRoomHasClosed);
}

void MultiFightController::EndFinishedRun() {
    if (!isRunFinished_) return;
    NetManager::StopBattleConnection();
    RogueLikeGame& run = RogueLikeGame::Instance();
    // Another player has gone on. This one may still be reading; the next tap calls RequestQuit.
    if (UIManager::Instance().IsOpen<BattleResultView>() && !run.IsQuitting()) return;
    // Between two rooms the battle hears of nothing, and there is no result view.
    if (!run.IsQuitting() && battle::GameEnvironment::Status() != battle::GameStatus::End) Tell(MateHasEndedRun);
    run.Quit(false, false);
}

// The battle stands still behind the question, so every answer leaves it.
void MultiFightController::LeaveAfter(std::string text) {
    NetManager::StopBattleConnection();
    const Action leave = [] { RogueLikeGame::Instance().LeaveUnsettled(); };
    question_ = MessageBoxView::ShowWhile({.title = TextOf(BuiltInText::Note),
                                           .content = std::move(text),
                                           .onYes = leave,
                                           .yesTitle = LocalizedStr(BackToHall),
                                           .onNo = leave,
                                           .noTitle = "",
                                           .onClose = leave});
}

void MultiFightController::EndForgottenRun() const {
    Tell(StayedTooLong);
    InputDispacher::Quit();
}

void MultiFightController::LeaveLostRun() {
    if (std::exchange(isRunLost_, true)) return;
    LeaveAfter(LocalizedFormatStr(BattleDiffers, RoomID));
}

void MultiFightController::TellOfWaiting() const {
    Tell(OthersAreMissing);
}

void MultiFightController::OfferToLeaveAlone() {
    question_ = MessageBoxView::ShowWhile({.title = TextOf(BuiltInText::Note),
                                           .content = LocalizedFormatStr(MatesAreAway, RoomID),
                                           .yesTitle = LocalizedStr(KeepWaiting),
                                           .onNo = [] { RogueLikeGame::Instance().LeaveUnsettled(); },
                                           .noTitle = LocalizedStr(BackToHall)});
}

Subscription MultiFightController::ShowOutage() const {
    return ConnectTipsView::ShowWhile([] { RogueLikeGame::Instance().LeaveUnsettled(); },
                                      LocalizedFormatStr(WayBackToRoom, RoomID));
}

// The room no longer exists.
void MultiFightController::OnConnectionRefused() {
    KeepOpenRun({});
    if (IsInRun()) return LeaveAfter(LocalizedStr(RunIsOver));
    NetManager::StopBattleConnection();
    CloseWaitingWindow(RunIsOver);
}

} // namespace client
