// Deaths and records in a running battle, for tests of revivals, results and playbacks.
#pragma once

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameSystemManager.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/support/TestGame.h"

#include <stdexcept>

namespace client {

// Returns when the view has opened.
inline void KillHeroUntil(TestGame& game, NamedView view) {
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0)->Kill();
    if (!game.RunUntil([&] { return game.IsOpen(view); })) throw std::runtime_error("The death opened no such view.");
    game.Settle();
}

// The record of a run is deleted once it has been uploaded. This keeps a copy of the running one.
inline void KeepRecordOfRun() {
    RoguelikeRecorder::FlushDataAndFrames(battle::GameCoreFacade::Level.GetKeyData(), false);
    const std::filesystem::path copy = RoguelikeRecorder::GetRecordPath("kept");
    std::filesystem::copy_file(copy.parent_path() / RoguelikeRecorder::GetFileList()->front().fileName, copy);
}

} // namespace client
