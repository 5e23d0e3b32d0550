// One stop on the track of the character's levels.
#pragma once

#include "client/features/progress/unlocks/UnlockConditions.h"

namespace config {
struct CharacterGrowDefine;
struct WorldGrowDefine;
} // namespace config

namespace client {

struct LevelNode {
    explicit LevelNode(int32_t level) : Level(level), WorldID(GetWorldIDByLevel(level)) {}

    bool Show = false; // false for the first level whose show conditions aren't met
    int32_t Level;
    int32_t WorldID;
    bool IsBreakNode = false; // its quest is the world's, not the level's

    // The last world for a level outside all ranges; 0 if there are no worlds.
    static int32_t GetWorldIDByLevel(int32_t level);
    Maybe<const config::WorldGrowDefine> WorldGrowDefine() const;
    Maybe<const config::CharacterGrowDefine> CharacterGrowDefine() const;
    int32_t QuestID() const;
    bool CanReward() const;
    bool Rewarded() const;
    UnlockConditions UnlockCondition() const;
    config::ConditionRelation UnlockConditionRelation() const;
};

} // namespace client
