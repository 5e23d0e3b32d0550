// Makes the layout of a run from its mode and seed: the same layout everywhere, since it is recorded, resumed and
// shared.
//
//   Ref<Mode> mode = RoguelikeGenerator::GenerateMode(level->Modes[0], passedFloorID, seed);
//
// It reseeds the battle's own generator, so it runs before a fight begins and never within one.
#pragma once

#include "battle/levels/Mode.h"

namespace battle {

class RoguelikeGenerator {
public:
    static Ref<Mode> GenerateMode(int32_t modeID, int32_t passedFloorID, int64_t seed);
};

} // namespace battle
