// The position of a room in a run: the loop of an endless run, the floor of the main path, and the rift with its floor.
#pragma once

#include "base/TypeInfo.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <compare>
#include <cstdint>
#include <functional>
#include <string>

namespace battle {

struct RoomTopologyLocation {
    int32_t Cycle = 0; // from 1
    int32_t mainPathFloorIndex = 0;
    int32_t riftID = 0; // 0: on the main path
    int32_t riftFloorIndex = 0;

    static const RoomTopologyLocation Default;

    bool IsInMainPath() const { return riftID == 0; }
    bool IsFirstFloor() const { return riftID == 0 && mainPathFloorIndex <= 0 && Cycle == 1; }

    RoomTopologyLocation NextMainFloor() const { return {Cycle, mainPathFloorIndex + 1, 0, 0}; }
    RoomTopologyLocation PrevMainFloor() const { return {Cycle, mainPathFloorIndex - 1, 0, 0}; }
    RoomTopologyLocation NextRiftFloor() const { return {Cycle, mainPathFloorIndex, riftID, riftFloorIndex + 1}; }
    RoomTopologyLocation EnterRift(int32_t rift) const { return {Cycle, mainPathFloorIndex, rift, 0}; }
    RoomTopologyLocation BackToMainPath() const { return {Cycle, mainPathFloorIndex, 0, 0}; }
    void LoadMainPath(int32_t floorIndex) { *this = {Cycle, floorIndex, 0, 0}; }

    // For the action log and events; doesn't contain the loop.
    FPVector3 ToVector() const { return {mainPathFloorIndex, riftID, riftFloorIndex}; }

    auto operator<=>(const RoomTopologyLocation&) const = default;
    BASE_RECORD(RoomTopologyLocation, Cycle, mainPathFloorIndex, riftID, riftFloorIndex)
};

inline constexpr RoomTopologyLocation RoomTopologyLocation::Default{1, 0, 0, 0};

std::string ToText(const RoomTopologyLocation& location);

} // namespace battle

template <>
struct std::hash<battle::RoomTopologyLocation> {
    size_t operator()(const battle::RoomTopologyLocation& location) const {
        size_t hash = 17;
        for (const int32_t one :
             {location.Cycle, location.mainPathFloorIndex, location.riftID, location.riftFloorIndex})
            hash = hash * 31 + static_cast<uint32_t>(one);
        return hash;
    }
};
