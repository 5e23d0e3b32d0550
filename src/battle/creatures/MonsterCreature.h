// A monster, summoned or not.
#pragma once

#include "battle/creatures/NPCCreature.h"

namespace battle {

class MonsterCreature final : public NPCCreature {
public:
    HurtingReason deadReason; // the cause of death, until the corpse is removed

    // Returns true if its properties depend on its summoner.
    bool IsTokenProperty() const;

    CreatureType GetCreatureType() const override {
        return summoner ? CreatureType::MonsterToken : CreatureType::Monster;
    }
    void SetBorn(FP fadeTime) override;
    void SetBattle(FP fadeTime) override;
    bool GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition, int32_t damageAttributes,
                   bool playDeathEffect, const HurtingReason& reason) override;
    void OnUninit() override;
    void OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
               int32_t damageAttributes) override;

private:
    bool IsBoss() const;

    Ref<Object> killer_[2]; // keep the skill and the buff of deadReason alive
};

} // namespace battle
