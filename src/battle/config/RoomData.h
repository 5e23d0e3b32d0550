// The contents of a room: its waves of monsters and its effects.
#pragma once

#include "battle/config/MonsterGroup.h"
#include "battle/config/Points.h"
#include "battle/shell/ShowTypes.h"
#include "engine/navigation/GridMap2D.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

// A wave starts at its time, or when all monsters of the previous one are dead.
enum class SpawnType : int32_t { TimeLine, OnPrevAllKilled };
BASE_ENUM(SpawnType, TimeLine, OnPrevAllKilled)

enum class SpawnShape : int32_t { Circle, Line };
BASE_ENUM(SpawnShape, Circle, Line)

struct WaveData {
    struct Spawn {
        int32_t GroupID = 0;             // MonsterGroup
        float MinRadius = 0;             // of the ring in which they are placed
        float MaxRadius = 0;             // for a line: its length
        float DistributionDirection = 0; // degrees clockwise from forward
        float DistributionAngle = 360;   // width of the arc
        float Cost = 0;                  // budget for its random monsters
        bool AngleAverage = false;       // spread evenly instead of randomly
        bool ForceElitism = false;       // use the elite form of monsters that have one
        CellCoordinate Coord = {0, 0};   // the cell in the middle
        SpawnShape Shape = SpawnShape::Circle;
        static std::span<const FieldInfo> DescribeFields();
    };

    std::string Desc;
    float Time = 0; // seconds
    SpawnType Type = SpawnType::TimeLine;
    std::vector<Spawn> SpawnList;

    FP GetInitialCost(const std::vector<MonsterGroup>& groups) const;

    static std::span<const FieldInfo> DescribeFields();
};

struct RoomEffectData {
    int32_t EffectID = 0; // 0 for none
    Point2DF CoordF;
    float Delay = 0; // seconds
    static std::span<const FieldInfo> DescribeFields();
};

struct RoomData {
    int32_t ID = 0;
    std::string Name;
    Point2DF CameraRegion = {50, -50};
    Point2DF PlayerCell = {6, 1};
    std::string Aspect;
    std::vector<WaveData> Waves;
    std::vector<RoomEffectData> Effects;
    battle::BossComeStyle BossComeStyle = battle::BossComeStyle::None;
    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
