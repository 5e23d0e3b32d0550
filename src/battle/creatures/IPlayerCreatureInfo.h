// The creature of a player as the client sees it.
#pragma once

#include "battle/creatures/BattleCreature.h"

namespace config {
enum class DisplayType : int32_t;
enum class ElementType : int32_t;
} // namespace config

namespace battle {

// How a player's game ended.
enum class PlayerDeadReason : int32_t { GetDamage, Quit };
BASE_ENUM(PlayerDeadReason, GetDamage, Quit)

class IPlayerCreatureInfo : public BattleCreature {
public:
    using WeaponChangeListener = Delegate<void(SkillSlot, bool updateIcon)>;

    virtual Maybe<RGPlayer> Client() const = 0; // none in previews
    virtual PlayerDeadReason DeadReason() const = 0;
    virtual int32_t SpecialID() const = 0; // of its special skill, 0 for none
    virtual FP SavedCurHP() const = 0;     // the life it had when its player quit
    virtual void SetSavedCurHP(FP curHP) = 0;
    virtual bool IsGhost() const = 0;
    virtual ElementType MainWeaponElementType() const = 0;
    virtual DisplayType MainWeaponDisplayType() const = 0;
    virtual void AddWeaponChangeListener(WeaponChangeListener listener) = 0;
    virtual void RemoveWeaponChangeListener(const WeaponChangeListener& listener) = 0;
};

} // namespace battle
