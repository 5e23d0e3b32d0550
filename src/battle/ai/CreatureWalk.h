// Moves a creature with its navigator: sets which obstacles it can cross, decides when to update the path to a moving
// target, and detects arrival. Shared by CreatureNavigator and the tree nodes.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/ai/TreeTypes.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/shell/LayerDef.h"

#include <vector>

namespace engine {
class Navigator;
}

namespace battle {

class CreatureWalk {
public:
    CrossType standType = CrossType::Ground; // where the creature may stop
    CrossType crossType = CrossType::Ground; // what it can cross

    // Both must outlive this object's use.
    void Begin(BattleCreature* creature, Navigator* navigator);
    // Requests a path to the position, or to one nearby. Returns false if there is none.
    bool SetDest(const FPVector3& destination);
    // Returns true if the target has moved or the path is older than `planInterval` seconds.
    bool IsStale(const FPVector3& targetPos, FP planInterval) const;
    // Returns true if the creature is close enough and can stand there.
    bool HasArrived(FP targetRadius, FP arrivedDistance) const;
    // Call when a path search has finished. If there is no path, searches once more without the navigator's volume.
    void OnFoundPath(const NavigationAgent::Path& path);
    // Undoes the temporary crossing of obstacles.
    void End();

    // Turns the creature to its target if rotateType is LookAtTarget.
    static void UpdateHeading(BattleCreature* creature, RotateType rotateType, const FPVector3& target,
                              FP angularSpeed);

private:
    BattleCreature* creature_ = nullptr;
    Navigator* navigator_ = nullptr;
    FPVector3 destination_; // of the last SetDest
    FP startTime_;
    std::vector<BlockType> blockState_;
};

} // namespace battle
