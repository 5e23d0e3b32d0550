// Searches on the grid map, and masks for what a mover can cross.
#pragma once

#include "base/math/FPVector2.h"
#include "engine/shell/LayerDef.h"

#include <cstdint>

namespace engine {

class GridMap2D;

class GameUtils {
public:
    // Visits the cells around a cell in a square spiral, until callback(x, y) returns true.
    template <class Callback>
    static void ForAllCells(int32_t maxCount, int32_t x0, int32_t y0, Callback&& callback) {
        constexpr struct { int32_t x, y; } directions[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
        for (int32_t ring = 1;; ring++) {
            for (int32_t side = 0; side < 4; side++) {
                for (int32_t step = side < 2 ? 2 * ring - 1 : 2 * ring; step > 0; step--) {
                    if (maxCount-- <= 0) return;
                    x0 += directions[side].x;
                    y0 += directions[side].y;
                    if (callback(x0, y0)) return;
                }
            }
        }
    }

    // Returns the point itself if it is moveable or there is no map, else the centre of a moveable cell: the first that
    // the spiral finds, or the nearest of the first ten. Returns false and (0, 0) if there is none.
    static bool FindMoveablePoint(const GridMap2D* map, base::FPVector2 desiredPoint, bool nearest, int32_t layerMask,
                                  base::FPVector2& outPos);

    // The obstacles that a mover can cross, as GridMap2D expects them; -1 means none.
    static constexpr int32_t GetNavLayerMask(CrossType crossType) {
        switch (crossType) {
        case CrossType::Pit: return 1;
        case CrossType::Parapet: return 3;
        case CrossType::Wall: return 7;
        default: return -1;
        }
    }

    // Removes the obstacle layers that a body can cross from a mask.
    template <class Body>
    static void SetMask(const Body& body, int32_t& mask) {
        if (body.IsCrossBlockEnabled(BlockType::Wall)) mask &= ~(1 << LayerDef::Wall);
        if (body.IsCrossBlockEnabled(BlockType::Parapet)) mask &= ~(1 << LayerDef::Parapet);
        if (body.IsCrossBlockEnabled(BlockType::Pit)) mask &= ~(1 << LayerDef::Pit);
    }
};

} // namespace engine
