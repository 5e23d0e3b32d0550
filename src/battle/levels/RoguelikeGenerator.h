// Generates the layout of a run from its mode and seed. It must be deterministic, because layouts are recorded, resumed
// and shared.
//
//   Ref<Mode> mode = RoguelikeGenerator::GenerateMode(level->Modes[0], passedFloorID, seed);
//
// It reseeds the battle's random generator, so it may only run before a battle starts.
#pragma once

#include "battle/levels/Mode.h"

namespace battle {

class RoguelikeGenerator {
public:
    static Ref<Mode> GenerateMode(int32_t modeID, int32_t passedFloorID, int64_t seed);
};

} // namespace battle
