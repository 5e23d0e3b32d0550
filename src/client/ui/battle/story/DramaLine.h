// One spoken sentence of a story.
#pragma once

#include "base/Object.h"
#include "base/math/FPVector3.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/shell/ShowTypes.h"

#include <string>

namespace client {

struct DramaLine {
    base::WeakRef<battle::ICreatureInfo> speaker = {};
    battle::ActorDialogUI uiType{};
    int32_t localizerID = 0;
    float span = 0;     // seconds a letter
    float stayTime = 0; // seconds after the last letter
    std::string fillImageName = {};
    base::FPVector3 roomPos = {};  // of a bubble without a speaker
    bool closeUntilChoose = false; // the bubble stays until the player has answered
};

} // namespace client
