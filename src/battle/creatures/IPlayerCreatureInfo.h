// A player's creature, for the client.
#pragma once

#include "battle/creatures/BattleCreature.h"

namespace config {
enum class DisplayType : int32_t;
enum class ElementType : int32_t;
} // namespace config

namespace battle {

// Why a player died.
enum class PlayerDeadReason : int32_t { GetDamage, Quit };
BASE_ENUM(PlayerDeadReason, GetDamage, Quit)

class IPlayerCreatureInfo : public BattleCreature {
public:
    using WeaponChangeListener = Delegate<void(SkillSlot, bool updateIcon)>;

    virtual Maybe<RGPlayer> Client() const = 0; // null in previews
    virtual PlayerDeadReason DeadReason() const = 0;
    virtual int32_t SpecialID() const = 0; // id of the special skill, or 0
    virtual FP SavedCurHP() const = 0;     // life when the player quit
    virtual void SetSavedCurHP(FP curHP) = 0;
    virtual bool IsGhost() const = 0;
    virtual ElementType MainWeaponElementType() const = 0;
    virtual DisplayType MainWeaponDisplayType() const = 0;
    virtual void AddWeaponChangeListener(WeaponChangeListener listener) = 0;
    virtual void RemoveWeaponChangeListener(const WeaponChangeListener& listener) = 0;
};

} // namespace battle
