#include "client/run/RoguelikeMultiplayerMode.h"

#include "base/EngineLog.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "battle/shell/StateHash.h"
#include "client/run/LocalClockMode.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TransitionView.h"
#include "engine/shell/GameTime.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "network/NetworkEvents.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"

#include <algorithm>
#include <functional>

namespace client {

class BattleResultView;
class RelaySelectionPopupView;
class ReviveSelectionPopupView;

using battle::GameCoreFacade;
using battle::GameInputType;
using engine::GameTime;

namespace {

// An entry of the input list for the other clients, not for the battle: a frame, and the hash of the state after it.
constexpr int32_t StateHashInput = 1000;

// An input that means nothing a second later isn't sent again after a reconnect.
bool IsMomentary(int32_t type) {
    switch (GameInputType{type}) {
    case GameInputType::PlayerRoll:
    case GameInputType::PlayerUseAttack:
    case GameInputType::PlayerUseSmash:
    case GameInputType::PlayerUseSpecial:
    case GameInputType::PlayerUseShield:
    case GameInputType::BeatCommand:
    case GameInputType::ChatBubble: return true;
    default: return type == StateHashInput;
    }
}

// A new direction replaces a lost one. The order of all others matters: a purchase means what is on offer then.
bool IsDecision(const protocol::BattleInput& input) {
    return !IsMomentary(input.Type) && GameInputType{input.Type} != GameInputType::PlayerMove;
}

// Other inputs belong to the room in which they were made: the next one has other keepers, rifts and stories.
bool OutlivesRoom(const protocol::BattleInput& input) {
    const GameInputType type{input.Type};
    return type == GameInputType::Quit || type == GameInputType::Revive || type == GameInputType::SwitchHero;
}

int32_t OwnIndex() {
    return battle::RGDataManager::Instance().MyOwnPlayer()->PlayerIndex;
}

} // namespace

void RoguelikeMultiplayerMode::Setup() {
    if (!std::exchange(isRegistered_, true)) UpdateRunner::Instance().AddUpdate(this);
    listening_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionSuccess,
                                           Bind<&RoguelikeMultiplayerMode::OnConnected>(this)));
    listening_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionLost, [this] { outage_.Run(TellOfOutage()); }));
    listening_.Add(
        EventDispatcher::Listen(BattleServerEvent::StopConnection, Bind<&RoguelikeMultiplayerMode::Release>(this)));
    frameCount_ = totalFrameCount_ = 0;
    isLoading_ = true;
    isAtDoor_ = false;
    heartbeatTimer_ = HEART_BEAT_INTERVAL;
    sendInputTimer_ = 0;
    sendInputInterval_ = 1.0f / static_cast<float>(std::max(1, ARPGBasicConfig::Instance().SyncInputFrame));
}

void RoguelikeMultiplayerMode::Release() {
    isGameRunning_ = false;
    listening_.End();
    due_.clear();
    pausesDue_.clear();
    outage_.End();
    waiting_.End();
    MultiFightController::Instance().WithdrawQuestion();
    if (std::exchange(isRegistered_, false)) UpdateRunner::Instance().RemoveUpdate(this);
}

void RoguelikeMultiplayerMode::HandleInput(GameInputType inputType, const battle::InputArguments& a) {
    if (inputType == GameInputType::Quit) {
        // Between two rooms the battle takes no inputs, but players may give up at any time.
        if (!isGameRunning_) return RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
        giveUpTimer_ = SecondsToGiveUp;
    }
    if (!isGameRunning_) return;
    inputBuffer_.push_back({.PlayerIndex = a.playerIndex,
                            .Integer0 = a.integer0,
                            .Integer1 = a.integer1,
                            .Integer2 = a.integer2,
                            .Vector0X = a.vector0.x,
                            .Vector0Y = a.vector0.y,
                            .Vector0Z = a.vector0.z,
                            .Vector1X = a.vector1.x,
                            .Vector1Y = a.vector1.y,
                            .Vector1Z = a.vector1.z,
                            .Type = static_cast<int32_t>(inputType)});
}

bool RoguelikeMultiplayerMode::IsInputPending(GameInputType inputType) const {
    const auto isOfType = [=](const protocol::BattleInput& input) { return GameInputType{input.Type} == inputType; };
    return std::ranges::any_of(inputBuffer_, isOfType) || std::ranges::any_of(unreturned_, isOfType);
}

// --- rooms

void RoguelikeMultiplayerMode::GameLoadingReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) {
    hasBossPerformance_ = hasBossPerformance;
    room_ = room;
    isLoading_ = false;
    hasDoneWaves_ = hasDoneWaves;
    isReadyReported_ = false; // CatchUp reports it, once this client is where the others are
    if (due_.empty() && pausesDue_.empty()) ReportReady();
}

void RoguelikeMultiplayerMode::ReportReady() {
    isReadyReported_ = true;
    MultiFightController::Instance().RequestMultiBattleReady();
    if (!isGameRunning_) waiting_.Run(TellOfWaiting());
}

// The server waits for a program that hangs, or loads slowly, for half a minute.
Task<> RoguelikeMultiplayerMode::TellOfWaiting() {
    for (;;) {
        co_await Seconds(SecondsBetweenTips, TimeKind::Unscaled);
        MultiFightController::Instance().TellOfWaiting();
    }
}

void RoguelikeMultiplayerMode::AllPlayerReady() {
    if (isGameRunning_ || isLoading_ || isAtDoor_) return; // repeated after a reconnect
    if (!hasBossPerformance_ && room_) {
        ShowStoryBeforeRoom(room_, hasDoneWaves_);
        if (!room_->IsDroppedBP()) LoadingView::CloseImmediately();
        TransitionView::Close();
    }
    isGameRunning_ = true;
    waiting_.End();
}

void RoguelikeMultiplayerMode::RequestEnterDoor(battle::IRoomInfo*, bool, bool hasDoneWaves,
                                                const battle::RoomTopologyLocation& nextLocation) {
    nextLocation_ = nextLocation;
    hasDoneWaves_ = hasDoneWaves;
    isGameRunning_ = false;
    isAtDoor_ = true;
    isDoorReported_ = false; // CatchUp reports it, unless the others have passed this door already
}

void RoguelikeMultiplayerMode::FinishEnterDoor() {
    if (announcedFrame_ <= lastPause_) return; // repeated after a reconnect
    lastPause_ = announcedFrame_;
    pausesDue_.push_back(announcedFrame_);
    if (!isCatchingUp_) CatchUp();
}

// Runs after the last frame before the pause, so that every client leaves the room after the same frame.
void RoguelikeMultiplayerMode::ApplyPause() {
    if (!std::exchange(isAtDoor_, false)) {
        // Another client reported a door that isn't there. The server has dropped the latest inputs, and waits for all
        // to be ready again.
        if (!unreturned_.empty()) repeatTimer_ = SecondsToRepeat;
        return MultiFightController::Instance().RequestMultiBattleReady();
    }
    isLoading_ = true;
    ForgetInputsOfRoom();
    TransitionView::Show(false);
    RogueLikeGame::Instance().EnterFloor(nextLocation_, hasDoneWaves_);
}

// --- frames

// The server now repeats the frames since the last input that it got from this client.
void RoguelikeMultiplayerMode::OnConnected() {
    outage_.End();
    isFirstFrame_ = isCatchingUp_ = true;
    repeatTimer_ = SecondsToRepeat;
}

// The battle stands still until the server is back.
Task<> RoguelikeMultiplayerMode::TellOfOutage() {
    co_await Seconds(SecondsToNotice, TimeKind::Unscaled);
    const Subscription notice = MultiFightController::Instance().ShowOutage();
    co_await Until([] { return false; });
}

void RoguelikeMultiplayerMode::SyncFrame(const SyncFrameData& frame) {
    if (!isRegistered_) return; // the run is being quit
    if (frame.frame > frameCount_ + MaxBacklog) {
        EngineLog::Error("A frame of the battle server is too far ahead, and is ignored.");
        return;
    }
    announcedFrame_ = frame.frame;
    const bool isFirst = std::exchange(isFirstFrame_, false);
    if (frame.frame <= LastKnownFrame()) return;
    // The server may announce several frames at once. After a reconnect, a gap means that their inputs are lost.
    if (isFirst && frame.frame > LastKnownFrame() + 1) {
        EngineLog::Error(Format("The battle server has lost the frames {0} to {1}.", LastKnownFrame(), frame.frame));
        return MultiFightController::Instance().LeaveLostRun();
    }
    due_.push_back(frame);
    if (!isCatchingUp_) CatchUp();
}

void RoguelikeMultiplayerMode::CatchUp() {
    for (int i = 0; i < MostFramesAtOnce && !isLoading_; i++) {
        if (!pausesDue_.empty() && frameCount_ >= pausesDue_.front()) {
            pausesDue_.pop_front();
            ApplyPause();
            continue;
        }
        if (due_.empty()) break;
        AllPlayerReady(); // the others may have begun while this client was loading
        const SyncFrameData next = due_.front();
        frameCount_++;
        totalFrameCount_++;
        if (frameCount_ >= next.frame) due_.pop_front();
        RunFrame(next);
    }
    if (!isRegistered_ || !due_.empty() || !pausesDue_.empty() || isFirstFrame_) return; // a frame may end the run
    isCatchingUp_ = false;
    if (!isReadyReported_ && !isLoading_) ReportReady();
    if (isAtDoor_ && !std::exchange(isDoorReported_, true))
        MultiFightController::Instance().RequestMultiBattleStateChange(protocol::MultiFightState::Pause);
}

void RoguelikeMultiplayerMode::RunFrame(const SyncFrameData& frame) {
    RogueLikeGame::Instance().RunFrame([&] {
        for (const Instruction& instruction : frame.instructions) {
            ForgetReturned(instruction);
            if (instruction.inputType == StateHashInput) {
                if (instruction.playerID != OwnIndex()) CompareHash(instruction);
                continue;
            }
            const auto [inputType, arguments] = Util::GetInput(instruction);
            GameCoreFacade::HandleInput(inputType, arguments);
        }
        const auto [deltaTime, updatesAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
        GameCoreFacade::Tick(deltaTime, updatesAI);
        if (const auto shows = battle::Shows::GameShows()) shows->UpdateAll(GameTime::LogicFrameInterval());
    });
    GameTime::EndTick(); // also when the frame failed, or this client would fall out of step
    if (frameCount_ % FramesBetweenHashes == 0 && RogueLikeGame::IsRunning()) SendHash();
}

void RoguelikeMultiplayerMode::Update() {
    CatchUp();
    const float delta = Time::Delta();
    heartbeatTimer_ -= delta;
    if (heartbeatTimer_ < 0) {
        heartbeatTimer_ = HEART_BEAT_INTERVAL;
        MultiFightController::Instance().RequestHeartBeat();
    }
    if (repeatTimer_ > 0 && due_.empty() && !isLoading_ && (repeatTimer_ -= delta) <= 0) RepeatLostMessages();
    sendInputTimer_ += delta;
    if (sendInputTimer_ > sendInputInterval_) {
        sendInputTimer_ -= sendInputInterval_;
        if (!inputBuffer_.empty()) SendInputs();
    }
    // These may end the run, and this mode.
    if (giveUpTimer_ > 0 && (giveUpTimer_ -= delta) <= 0)
        return RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
    if (!due_.empty()) return;
    TellLoneGhost();
    MultiFightController::Instance().EndFinishedRun();
}

// --- inputs

void RoguelikeMultiplayerMode::SendInputs() {
    std::vector<protocol::BattleInput> inputs = std::exchange(inputBuffer_, {});
    if (repeatTimer_ > 0 && std::ranges::any_of(unreturned_, IsDecision)) { // these may have to be sent again first
        const auto waiting = std::ranges::stable_partition(inputs, std::not_fn(IsDecision));
        inputBuffer_.assign(waiting.begin(), waiting.end());
        inputs.erase(waiting.begin(), waiting.end());
    }
    for (const protocol::BattleInput& input : inputs) {
        constexpr auto Move = static_cast<int32_t>(GameInputType::PlayerMove);
        if (input.Type == Move) std::erase_if(unreturned_, [](const auto& one) { return one.Type == Move; });
        if (!IsMomentary(input.Type)) unreturned_.push_back(input);
    }
    if (!inputs.empty()) MultiFightController::Instance().RequestSendBattleOperation(std::move(inputs));
}

void RoguelikeMultiplayerMode::ForgetReturned(const Instruction& instruction) {
    if (unreturned_.empty() || instruction.playerID != OwnIndex()) return;
    const auto returned = std::ranges::find(unreturned_, instruction, &Util::ToInstruction);
    if (returned != unreturned_.end()) unreturned_.erase(returned);
}

// The server drops what arrives just before a pause, so the rest may have to be sent again.
void RoguelikeMultiplayerMode::ForgetInputsOfRoom() {
    for (std::vector<protocol::BattleInput>* inputs : {&inputBuffer_, &unreturned_})
        std::erase_if(*inputs, std::not_fn(OutlivesRoom));
    if (!unreturned_.empty()) repeatTimer_ = SecondsToRepeat;
}

// What was sent while the connection was breaking may not have arrived. The server ignores what it knows.
void RoguelikeMultiplayerMode::RepeatLostMessages() {
    if (isAtDoor_)
        MultiFightController::Instance().RequestMultiBattleStateChange(protocol::MultiFightState::Pause);
    else
        MultiFightController::Instance().RequestMultiBattleReady();
    inputBuffer_.insert(inputBuffer_.begin(), unreturned_.begin(), unreturned_.end());
    unreturned_.clear();
}

// --- comparing the clients' battles

void RoguelikeMultiplayerMode::SendHash() {
    const int32_t hash = hashes_[frameCount_].own = battle::HashOfState();
    if (frameCount_ > FramesToCompare) LeaveIfOutvoted(frameCount_ - FramesToCompare);
    if (isCatchingUp_) return;
    inputBuffer_.push_back({.PlayerIndex = OwnIndex(),
                            .Integer0 = static_cast<int32_t>(frameCount_),
                            .Integer1 = hash,
                            .Type = StateHashInput});
}

void RoguelikeMultiplayerMode::CompareHash(const Instruction& other) {
    lastCompany_ = frameCount_;
    const auto hash = hashes_.find(static_cast<uint64_t>(other.integer0));
    if (hash == hashes_.end()) return;
    const bool isSame = hash->second.own == other.integer1;
    hash->second.isSame[other.playerID] = isSame;
    if (!isSame)
        EngineLog::Error(Format("The battle differs from that of player {0} since frame {1} at the latest.",
                                other.playerID, other.integer0));
}

// The battle of the majority goes on, so one player can't send the others away. Of two, the one with the higher index
// has to leave.
void RoguelikeMultiplayerMode::LeaveIfOutvoted(uint64_t frame) {
    const auto hash = hashes_.extract(frame);
    if (!hash) return;
    int lead = 1; // the own vote
    bool differsFromFirst = false;
    for (const auto& [player, isSame] : hash.mapped().isSame) {
        lead += isSame ? 1 : -1;
        differsFromFirst |= !isSame && player < OwnIndex();
    }
    if (lead < 0 || (lead == 0 && differsFromFirst)) MultiFightController::Instance().LeaveLostRun();
}

// A ghost can't enter the next room. The heroes of absent players stand still, which looks like hesitation.
void RoguelikeMultiplayerMode::TellLoneGhost() {
    if (MessageBoxView::WaitingCount() > 0) lastCompany_ = frameCount_; // the player is still being asked
    if (frameCount_ < lastCompany_ + FramesOfSilence) return;
    const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const UIManager& views = UIManager::Instance();
    if (!player || !player->IsGhost() || battle::GameEnvironment::Status() == battle::GameStatus::End ||
        views.IsOpen<BattleResultView>() || views.IsOpen<RelaySelectionPopupView>() ||
        views.IsOpen<ReviveSelectionPopupView>())
        return;
    MultiFightController::Instance().OfferToLeaveAlone();
}

} // namespace client
