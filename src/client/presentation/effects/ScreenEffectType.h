// What the event PlayScreenEffect asks for.
#pragma once

#include <cstdint>

namespace client {

enum class ScreenEffectType : int32_t {
    Bash,
    BloodSlight,
    BloodNormal,
    BloodSevere,
    KO,
    Dark, // the parameter is the id of a DarkConfig
    RoomChallengeBegin,
    RoomChallengeEnd,
    BossWarning_00,
    BossWarning_01,
    BossWarning_02,
    BossWarning_03,
    NPCCamera, // the parameter's high 16 bits are the keeper's index; its low bits are 0 to start, else it ends
};

} // namespace client
