// Snapshots out of runs, and runs out of snapshots.
#pragma once

#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGData.h"

#include <vector>

namespace battle {

// What a snapshot is taken for.
enum class BreakPointType : int32_t { Default, OpenDoor, Pass, Dead, Resurgence };
BASE_ENUM(BreakPointType, Default, OpenDoor, Pass, Dead, Resurgence)

class GameArchive {
public:
    // Of the battle that runs, as it is for a player: the local one, unless another is named. None without a creature.
    static Ref<BreakPoint> GenArchive(BreakPointType type, PlayerCreature* of = nullptr);
    // Of a run, around what is known of its battle.
    static Ref<BreakPoint> GenerateBreakPoint(const RGData& run, BasicData basic,
                                              std::vector<BattleBuffState> buffs = {},
                                              std::vector<BattleTriggerState> triggers = {},
                                              const RGPlayer* of = nullptr);
    // A run for one player. None, with a line in the log, for a snapshot that no run can go on from.
    static Ref<RGData> GeneratePlayer(const BreakPoint& snapshot);

    // Where a run goes on that is saved in this room.
    static RoomTopologyLocation EndLocationOf(BreakPointType type, bool isPlayerDead, bool isRoomPassed,
                                              const RoomTopologyLocation& room, const RoomTopologyLocation& roomBefore);
};

} // namespace battle
