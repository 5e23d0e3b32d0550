// The challenges that single rooms set.
#pragma once

#include "battle/shell/GameSystemBase.h"

namespace battle {

class RoomChallengeSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::RoomChallenge;

    bool HasChallengeDone() const { return true; } // or none is set
};

} // namespace battle
