/*
 * Both jumps share one guard and close the NPC dialog before moving the run through the console
 * controller. The floor jump goes in as a text command, so HandleCommand can still refuse it.
 */
#include "client/debug/ARPGDebugConfig.h"

#include "battle/shell/GameEnvironment.h"
#include "client/app/Stages.h"
#include "client/debug/ConsoleController.h"
#include "client/ui/battle/rooms/NPCDialogView.h"

namespace client {

namespace {

bool IsPlaying() {
    return battle::GameEnvironment::Mode() == engine::GameMode::Game && IsInBattleStage();
}

} // namespace

void ARPGDebugConfig::JumpToFloor() const {
    if (!IsPlaying()) return;
    NPCDialogView::Close();
    // Passed as a float, the type in which the console's own Number helper reads a numeric
    // argument.
    ConsoleController::Instance().HandleCommand("jumpTo",
                                                std::vector<Value>{Value(static_cast<float>(EnterFloorIndex))});
}

void ARPGDebugConfig::JumpToRiftFloor() const {
    if (!IsPlaying()) return;
    NPCDialogView::Close();
    ConsoleController::Instance().EnterRiftFloor(EnterRiftFloorIndex);
}

} // namespace client
