/*
 * Drives the active stage on each update, after refreshing the frame rate, and records stage steps
 * as text.
 */
#include "framework/stage/StageManager.h"

#include "engine/shell/GameTime.h"
#include "platform/time/Time.h"

namespace framework {

void StageManager::OnUpdate() {
    engine::GameTime::UpdateFPS(static_cast<float>(platform::Time::RealSinceStart()));
    fsm_->OnLogicUpdate();
}

void StageManager::Trace(std::string_view step) {
    // Adds nothing while no stage is active. A change from A to B appends "[A:Exit]-[B:Enter]-".
    if (const FsmStateBase* current = fsm_->CurrentState())
        DebugStageChain += "[" + current->Name() + ":" + std::string(step) + "]-";
}

} // namespace framework
