// Converts runs to snapshots and back.
#pragma once

#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGData.h"

#include <vector>

namespace battle {

// The occasion of a snapshot.
enum class BreakPointType : int32_t { Default, OpenDoor, Pass, Dead, Resurgence };
BASE_ENUM(BreakPointType, Default, OpenDoor, Pass, Dead, Resurgence)

class GameArchive {
public:
    // Takes a snapshot of the running battle for a player, by default the local one. Returns null without a creature.
    static Ref<BreakPoint> GenArchive(BreakPointType type, PlayerCreature* of = nullptr);
    // Takes a snapshot of a run, with the given state of its battle.
    static Ref<BreakPoint> GenerateBreakPoint(const RGData& run, BasicData basic,
                                              std::vector<BattleBuffState> buffs = {},
                                              std::vector<BattleTriggerState> triggers = {},
                                              const RGPlayer* of = nullptr);
    // Creates a run for one player. If the snapshot can't be resumed, logs an error and returns null.
    static Ref<RGData> GeneratePlayer(const BreakPoint& snapshot);

    // Returns where a run resumes that is saved in this room.
    static RoomTopologyLocation EndLocationOf(BreakPointType type, bool isPlayerDead, bool isRoomPassed,
                                              const RoomTopologyLocation& room, const RoomTopologyLocation& roomBefore);
};

} // namespace battle
