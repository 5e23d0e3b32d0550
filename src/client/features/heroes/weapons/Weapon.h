// A weapon that the player owns, or a copy of one.
#pragma once

#include "client/features/heroes/weapons/WeaponData.h"

namespace protocol {
struct Weapon;
}

namespace client {

class HeroData;

class Weapon final : public WeaponData {
public:
    // The new mark belongs to the unique id, so `isNew` also sets or clears that of the owned weapon.
    Weapon(int32_t id, int64_t uniqueID, int32_t strengthenLevel, int32_t rank, int32_t morphLv, bool isLocked,
           bool isNew);
    Ref<Weapon> Copy() const;

    bool IsLocked;
    int32_t AfkSlotID = 0; // the idle-production slot that it works in; 0: none

    bool IsNew() const;
    // On the client only.
    void SetIsNew(bool isNew);
    Maybe<HeroData> EquippedHero() const;
    bool IsSuperiorSuperRare() const { return OriginQuality() > config::Quality::Rare; }

    bool CanStrengthen() const;
    // With general fodder and any owned weapons, worn and locked ones included.
    bool CanAscend() const;
    bool CanQuickAscend() const;
    bool CanResetQuality() const;
    bool CanResetLevel() const { return StrengthenLevel > 1; }

    void Dispatch(int32_t afkSlot) { AfkSlotID = afkSlot; }
    void Recall() { AfkSlotID = 0; }
    bool Dispatching() const { return AfkSlotID != 0; }
    // The idle-production rate that it adds when dispatched; 0 below the table's first row.
    float GetAfkAddRate() const;

    friend bool operator==(const Weapon& a, const Weapon& b) { return a.UID == b.UID; }
};

Ref<Weapon> ToWeaponData(const protocol::Weapon& weapon);
// A weapon at its first level and step, named by weapon id rather than base id.
Ref<Weapon> GenerateWeaponByWeaponID(int32_t id);
// A copy for previews, whose unique id matches no owned weapon.
Ref<Weapon> CopySampleWeapon(const Weapon& weapon);

} // namespace client
