// How a creature walks to a place with its navigator: what it crosses on its way, when the way is planned anew because
// the place has moved, and when it is there. Heroes on their own ways and the nodes of trees share it.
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
    CrossType standType = CrossType::Ground; // where it may stop
    CrossType crossType = CrossType::Ground; // what it may cross

    // Both have to stay for as long as it is used.
    void Begin(BattleCreature* creature, Navigator* navigator);
    // Plans a way to the place, or to one near it; false when there is none.
    bool SetDest(const FPVector3& destination);
    // Whether the last plan is out of date for a place that moves.
    bool IsStale(const FPVector3& targetPos, FP planInterval) const;
    // Near enough, and nothing there that it can't stand on.
    bool HasArrived(FP targetRadius, FP arrivedDistance) const;
    // For whoever walks to call when a search has ended. Without a way it begins another, as a mere point.
    void OnFoundPath(const NavigationAgent::Path& path);
    // It crosses no more than before.
    void End();

    // Turns a creature that looks at its target while it walks.
    static void UpdateHeading(BattleCreature* creature, RotateType rotateType, const FPVector3& target,
                              FP angularSpeed);

private:
    BattleCreature* creature_ = nullptr;
    Navigator* navigator_ = nullptr;
    FPVector3 destination_; // of the last plan
    FP startTime_;
    std::vector<BlockType> blockState_;
};

} // namespace battle
