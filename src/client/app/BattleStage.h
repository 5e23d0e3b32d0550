// The stage in which a run is played, and the empty stage between two playbacks.
#pragma once

#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

class BattleStage final : public StageBase {
public:
    void OnEnter() override;
    void OnLogicUpdate() override;
    void OnExit() override;
};

class EmptyStage final : public StageBase {};

} // namespace client
