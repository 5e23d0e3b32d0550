/*
 * Lists the subsystems for a full run and for previews, with the numbers that decide their order
 * of creation. The returned spans view static arrays, so they stay valid after the functions
 * return.
 */
#include "battle/shell/GameSystems.h"

#include "battle/ai/StorySubSystem.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/levels/ChallengeSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/shell/GameSystemBase.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/DisplaySubSystem.h"

namespace battle {

GameSystemSet GameSystems() {
    // Creation follows the numbers, whereas ticking follows SubSytemType, so changing a number
    // only affects what a subsystem can access during Initialize.
    static constexpr GameSystemEntry set[] = {
        GameSystem<ChallengeSubSystem>(60),   GameSystem<SkillSubSystem>(200),
        GameSystem<BuffSubSystem>(300),       GameSystem<LevelSubSystem>(400),
        GameSystem<DisplaySubSystem>(1700),   GameSystem<RacingSubSystem>(2000),
        GameSystem<CreatureSubSystem>(10000), GameSystem<RogueEventSubSystem>(12000),
        GameSystem<StorySubSystem>(14000),    GameSystem<RoomChallengeSubSystem>(15000),
    };
    return set;
}

GameSystemSet PreviewSystems() {
    static constexpr GameSystemEntry set[] = {
        GameSystem<SkillSubSystem>(200),
        GameSystem<BuffSubSystem>(300),
        GameSystem<DisplaySubSystem>(1700),
        GameSystem<CreatureSubSystem>(10000),
    };
    return set;
}

} // namespace battle
