// A challenge for the whole room (RoomChallengeSubSystem). It has no keeper, and players can't finish it.
#pragma once

#include "battle/levels/events/RogueEventBase.h"

namespace config {
struct RoomChallengeDefine;
}

namespace battle {

class ChallengeEvent final : public RogueEventBase {
public:
    using RogueEventBase::RogueEventBase;
    const RoomChallengeDefine* Define() const { return define_; }

private:
    Keeper OnInitEvent() override;

    const RoomChallengeDefine* define_ = nullptr;
};

} // namespace battle
