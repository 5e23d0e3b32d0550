// What unlock conditions ask about the account's level.
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/unlocks/UnlockConditions.h"
#include "config/records/UnlockCondition.h"

namespace client {

UNLOCK_CONDITION(ReachCharacterLv) {
    return CharacterController::Instance().CharacterLv() >= c.CharacterLv;
}
UNLOCK_CONDITION(ReachWorldLv) {
    return CharacterController::Instance().TopWorldLv() >= c.WorldLvMax;
}

} // namespace client
