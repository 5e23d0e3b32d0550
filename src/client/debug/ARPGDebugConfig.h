// Developer switches, read from Configs/ARPGDebugConfig.asset. Players get the defaults below.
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
    bool TestChallenges = false;  // the challenge page offers the element regions and a test fight
    bool SkipBattleStory = false; // no story plays on the first floor
    int32_t EnterFloorIndex = 1;  // of the jumps below
    int32_t EnterRiftFloorIndex = 1;
    BASE_RECORD(ARPGDebugConfig, ShowServerTime, Seed, DebugStopWatch, TestMultiPlayers, TestMultiGameJoinRoomID,
                TestChallenges, SkipBattleStory, EnterFloorIndex, EnterRiftFloorIndex)

    // Move the current run. They do nothing outside one.
    void JumpToFloor() const;
    void JumpToRiftFloor() const;
};

} // namespace client
