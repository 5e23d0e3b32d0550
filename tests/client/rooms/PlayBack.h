#pragma once

#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "network/SandboxServer.h"

namespace client {

// Waits until the run's record is uploaded, and starts playing it. Call in the hall.
inline bool PlayBack(TestGame& game, const std::string& fightID) {
    const bool isUploaded = game.Client().RunUntil([&] {
        return RoguelikeRecordUploader::Instance().TaskCount() == 0 &&
               !std::filesystem::exists(RoguelikeRecorder::GetRecordPath(fightID + "_0"));
    });
    const auto isPlaying = std::make_shared<bool>(false);
    RoguelikePlaybackManager::PlayPlaybackWithURL({game.Server().Url() + "fights/" + fightID + "/records.zip"},
                                                  [isPlaying](bool success) { *isPlaying = success; });
    return isUploaded && game.RunUntil([&] { return *isPlaying; });
}

} // namespace client
