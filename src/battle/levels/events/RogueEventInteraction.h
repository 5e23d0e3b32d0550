// Lets players walk up to the keeper of a room event, trade and finish.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "engine/containers/BitSet.h"

#include <algorithm>
#include <vector>

namespace battle {

class RogueEventBase;
enum class ExecuteState : int32_t;

class RogueEventInteraction {
public:
    explicit RogueEventInteraction(RogueEventBase& event);

    void OnTick();
    // Also applies to players who never reached the keeper; OnTick then skips them. The index must
    // be valid.
    void FinishInteracting(int32_t playerIndex) { states_[static_cast<size_t>(playerIndex)] = PlayerState::Finished; }
    bool IsInteractingWithKeeper(int32_t playerIndex) const {
        return states_[static_cast<size_t>(playerIndex)] == PlayerState::Interacting;
    }
    // Players who are only marked as Navigating don't count.
    bool IsAnyoneInteracting() const { return std::ranges::find(states_, PlayerState::Interacting) != states_.end(); }
    void OnShopKeeperLeaving();

private:
    // CheckDistanceBetweenPlayerAndKeeper passes through Navigating to Interacting in a single
    // call. Finished can follow any state and is final.
    enum class PlayerState : int32_t { NotArrived, Navigating, Interacting, Finished };

    void CheckDistanceBetweenPlayerAndKeeper(PlayerCreature* player);
    static void OnArrivedShoppingPos(BattleCreature* creature, ExecuteState state);

    // The event owns this object through a unique_ptr and so outlives it.
    RogueEventBase& eventBase_;
    std::vector<PlayerState> states_; // by player index
    // Players for whom TriggerShop has been called, so that it runs once for each.
    BitSet32 triggeredPlayers_;
};

} // namespace battle
