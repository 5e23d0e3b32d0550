// What happens when a hero dies: how often players may come back, what it costs them, how long they may think about it,
// and when nobody can any more.
#pragma once

#include "base/OrderedMap.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/modes/RacingModeBase.h"

#include <vector>

namespace battle {

class LifeMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Life;
    const GameplayLifeDefine& define;
    OrderedMap<int32_t, FP> reviveFloors; // what revivals cost, by the number of the floor

    explicit LifeMode(const GameplayLifeDefine& define);
    void OnTick(FP deltaTime) override;

    void BeginResurgenceDialogCountdown(PlayerCreature* player);
    void EndResurgenceDialogCountdown(PlayerCreature* player);
    bool IsInCountdownState(int32_t playerIndex) const { return countdown_[static_cast<size_t>(playerIndex)] != 0; }

    bool HasRescueChance() const;
    bool HasChanceRevivingOrRelaying(const PlayerCreature* excludePlayer) const;
    bool AreAllPlayersGhostAndForgeted(const PlayerCreature* excludePlayer) const;
    void CheckFailureCondition(ForgetType type);
    void Revive(int32_t playerIndex, ReviveType type, int32_t heroID, ReviveCostType costType);

private:
    void PayWithScore(RGPlayer& client, ReviveCostType costType);
    void ReviveAs(int32_t playerIndex, int32_t heroID);

    std::vector<FP> countdown_; // of the players' dialogs; 0 where none is open
};

} // namespace battle
