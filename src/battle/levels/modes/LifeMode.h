// Revival rules: how often players can be revived, what it costs, how long they have to decide, and when the run is
// lost.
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
    OrderedMap<int32_t, FP> reviveFloors; // costs of revivals by floor number

    explicit LifeMode(const GameplayLifeDefine& define);
    void OnTick(FP deltaTime) override;

    void BeginResurgenceDialogCountdown(PlayerCreature* player);
    void EndResurgenceDialogCountdown(PlayerCreature* player);
    void DeclineRelay(PlayerCreature* player);
    bool IsInCountdownState(int32_t playerIndex) const { return countdown_[static_cast<size_t>(playerIndex)] != 0; }

    bool HasRescueChance() const;
    bool HasChanceRevivingOrRelaying(const PlayerCreature* excludePlayer) const;
    bool AreAllPlayersGhostAndForgeted(const PlayerCreature* excludePlayer) const;
    void CheckFailureCondition(ForgetType type);
    void Revive(int32_t playerIndex, ReviveType type, int32_t heroID, ReviveCostType costType);

private:
    void StartCountdown(const PlayerCreature& player);
    void PayWithScore(RGPlayer& client, ReviveCostType costType);
    void ReviveAs(int32_t playerIndex, int32_t heroID);

    std::vector<FP> countdown_;           // for the players' dialogs; 0 if not open
    std::vector<int32_t> declinedRelays_; // of each player since the last fall
    FP failureCheck_;                     // time until the check that follows a timed-out dialog; 0: none
};

} // namespace battle
