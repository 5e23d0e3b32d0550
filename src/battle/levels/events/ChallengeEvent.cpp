/*
 * Looks up the challenge for the event id and sets error if there is none.
 */
#include "battle/levels/events/ChallengeEvent.h"

#include "battle/config/ConfigData.h"

namespace battle {

RogueEventBase::Keeper ChallengeEvent::OnInitEvent() {
    define_ = ConfigData().GetRoomChallengeByID(eventID).Get();
    error = !define_;
    return {};
}

} // namespace battle
