#include "client/run/RoguelikeSingleplayerMode.h"

#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/run/RoguelikeRecorder.h"
#include "engine/shell/GameTime.h"

namespace client {

using battle::GameInputType;
using engine::GameTime;

void RoguelikeSingleplayerMode::Setup() {
    inputBuffer_.clear();
    accumulatedTime_ = 0;
    rolling_ = battle::GameEnvironment::Mode() != engine::GameMode::Game; // previews begin at once
}

void RoguelikeSingleplayerMode::HandleInput(GameInputType inputType, const battle::InputArguments& arguments) {
    if (!rolling_) return;
    inputBuffer_.push_back(Util::GetInstruction(inputType, arguments));
    const bool isSkill = inputType == GameInputType::PlayerRoll || inputType == GameInputType::PlayerUseSmash ||
                         inputType == GameInputType::PlayerUseSpecial;
    if (isSkill && battle::GameEnvironment::IsGuideAwaitingInput())
        battle::Shows::GameShows()->ComplexShows()->ContinueGame();
}

void RoguelikeSingleplayerMode::Tick() {
    if (!rolling_) return;
    const FP interval = GameTime::LogicFrameInterval();
    const bool isConcert = battle::GameCoreFacade::Racing.IsBeatMode();
    accumulatedTime_ = Min(accumulatedTime_ + FrameDelta(), FP(isConcert ? MostDelayInConcert : MostDelay));
    for (int count = 0; accumulatedTime_ > interval && (isConcert || count < MostFrames); count++) {
        accumulatedTime_ -= interval;
        RunFrame();
        if ((!isConcert && accumulatedTime_ < interval * 2) || !rolling_) break;
    }
    UpdateShows(FrameDelta());
}

void RoguelikeSingleplayerMode::ApplyInputs() {
    for (const Instruction& instruction : std::exchange(inputBuffer_, {})) {
        const auto [inputType, arguments] = Util::GetInput(instruction);
        RoguelikeRecorder::RecordInput(static_cast<uint64_t>(GameTime::FrameCount()), inputType, arguments);
        battle::GameCoreFacade::HandleInput(inputType, arguments);
    }
}

} // namespace client
