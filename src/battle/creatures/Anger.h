// The rage of a player. It grows in combat, and at its most gives the rage buff, with which the special skill can be
// used. After a while without combat it goes down. A hero without a special skill has none.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

namespace battle {

class Anger final : public Component {
public:
    void OnInit() override;
    void OnTick(FP deltaTime) override;

    // A share of the most there can be, or an amount. With 0 it only shows what there is.
    void AddAnger(FP rageDetla, bool byProportion);
    void SetAnger(FP rage); // as it is
    bool IsUltimateSkillAvailable() const;
    void OnUltimateSkillChanged(int32_t skillID);
    void OnPlayerReady() { Refresh(); }
    void Refresh();
    // Combat: the rage holds for a while from now.
    void CheckIfStartTimer();

private:
    bool IsInRage(int32_t rageBuffID) const;

    PlayerCreature* player_ = nullptr;
    FP timer_; // seconds since the last combat
};

} // namespace battle
