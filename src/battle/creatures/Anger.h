// The rage of a player. It grows in combat. At its maximum it applies the rage buff, which enables the special skill.
// It decreases after some time without combat. A hero without a special skill has no rage.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

namespace battle {

class Anger final : public Component {
public:
    void OnInit() override;
    void OnTick(FP deltaTime) override;

    // Adds a fraction of the maximum, or an amount. 0 only updates the display.
    void AddAnger(FP rageDetla, bool byProportion);
    void SetAnger(FP rage); // sets the value without limits
    bool IsUltimateSkillAvailable() const;
    void OnUltimateSkillChanged(int32_t skillID);
    void OnPlayerReady() { Refresh(); }
    void Refresh();
    // Call in combat: restarts the time after which the rage decreases.
    void CheckIfStartTimer();

private:
    bool IsInRage(int32_t rageBuffID) const;

    PlayerCreature* player_ = nullptr;
    FP timer_; // seconds since the last combat
};

} // namespace battle
