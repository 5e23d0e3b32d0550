// A single-player run: the local clock drives it, and every input is recorded.
#pragma once

#include "client/run/LocalClockMode.h"

namespace client {

class RoguelikeSingleplayerMode final : public LocalClockMode {
public:
    void Setup() override;
    void Tick() override;
    void HandleInput(battle::GameInputType inputType, const battle::InputArguments& arguments) override;
    bool NeedSave() const override { return true; }
    bool IsTimeShowsSupported() const override { return true; }

private:
    // A slow device catches up over several rendered frames, at most half a second: beyond that the fight slows down.
    static constexpr int MostFrames = 3;
    static constexpr float MostDelay = 0.5f;
    // Music goes on during a slow frame, so a concert catches up at once. Longer pauses are a suspended program.
    static constexpr float MostDelayInConcert = 10;

    void ApplyInputs() override;

    std::vector<Instruction> inputBuffer_; // since the last logic frame
};

} // namespace client
