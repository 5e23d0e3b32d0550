// What developers switch on for themselves, in Configs/ARPGDebugConfig.asset. Players have the values below.
#pragma once

#include "base/TypeInfo.h"
#include "client/utility/ScriptableSingleton.h"

namespace client {

struct ARPGDebugConfig : ScriptableSingleton<ARPGDebugConfig> {
    static constexpr ScriptableAttribute Scriptable{"ARPGDebugConfig", true};

    static constexpr bool IsEnableNumToAbbr = true;

    bool ShowServerTime = true;
    int64_t Seed = 0;              // of every run, unless 0
    bool DebugStopWatch = false;   // draws the timers of the room tracker
    bool TestMultiPlayers = false; // the level window offers to create and join a room
    int64_t TestMultiGameJoinRoomID = 0;
    BASE_RECORD(ARPGDebugConfig, ShowServerTime, Seed, DebugStopWatch, TestMultiPlayers, TestMultiGameJoinRoomID)
};

} // namespace client
