// The weapons that the player owns, and the settings of the weapon lists.
#pragma once

#include "base/Delegate.h"
#include "client/archive/Archive.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/OwnedItems.h"
#include "config/enums/ItemChangeReason.h"
#include "framework/mvc/BaseModel.h"

namespace client {

enum class QuickPutRule : int32_t { Poor, Common, Uncommon, Rare, Epic, Legendary };
BASE_ENUM(QuickPutRule, Poor, Common, Uncommon, Rare, Epic, Legendary)
enum class SortType : int32_t { Quality, Level };
BASE_ENUM(SortType, Quality, Level)

class WeaponModel final : public BaseModel, public IExposable {
public:
    OwnedItems<Weapon> Weapons;
    // Set while a view waits for the animation of a quick ascension, and what it runs afterwards.
    bool WaitingQuickAscendAnim = false;
    Action OnQuickAscendAnimEnd;

    bool IsMax() const;
    // Warns about a unique id that isn't owned, except for -1.
    Maybe<Weapon> GetWeaponByUID(int64_t uid) const;
    // Returns false for null, and for a unique id that is already owned.
    bool AddWeapon(Weapon* weapon, config::ItemChangeReason reason);
    void RemoveWeapon(int64_t uid, config::ItemChangeReason reason);

    QuickPutRule WeaponQuickPutRule() const { return weaponQuickPutRule_; }
    SortType WeaponBagSortType() const { return weaponBagSortType_; }
    // Of the hero screen's list.
    SortType WeaponSortType() const { return weaponAbilityFocusViewSortType_; }
    void SetWeaponBagSortType(SortType type);
    void SetWeaponSortType(SortType type);

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    QuickPutRule weaponQuickPutRule_ = QuickPutRule::Common;
    SortType weaponBagSortType_ = SortType::Quality;
    SortType weaponAbilityFocusViewSortType_ = SortType::Quality;
};

} // namespace client
