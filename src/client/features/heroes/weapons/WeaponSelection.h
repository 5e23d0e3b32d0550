// What the weapon screens share. Weapons are looked up again, because a quick ascension replaces the objects.
#pragma once

#include "client/features/heroes/weapons/Weapon.h"

namespace platform {
class SceneObject;
}

namespace client {

class WeaponSelection {
public:
    int32_t SelectWeaponItemIndex = 0;
    bool ShowWeaponPopup = false;
    bool CanRotateModel = true; // false while the player drags the model

    std::vector<Ref<Weapon>> AscendUseWeapons;
    int32_t AscendUseFodderNum = 0;
    int32_t AscendUseGeneralFodderNum = 0;
    int32_t AscendUseMaterialCount() const;

    Maybe<Weapon> WeaponChangeViewSelectWeapon() const;
    void SetWeaponChangeViewSelectWeapon(const Weapon* weapon) { changeViewWeaponUID_ = weapon ? weapon->UID : -1; }
    Maybe<HeroData> WeaponChangeViewHero() const;
    void SetWeaponChangeViewHero(int32_t heroID) { changeViewHeroID_ = heroID; }
    // The weapon chosen for ascension.
    Maybe<Weapon> CurSelectWeapon() const;
    void SetCurSelectWeapon(const Weapon* weapon);
    // May be a preview that isn't owned.
    Maybe<Weapon> CurWeaponInPopup() const;
    void SetCurWeaponInPopup(Weapon* weapon) { curWeaponInPopup_ = weapon; }

    // Turns a shown weapon by one fixed step.
    void RotateWeaponModel(SceneObject& model) const;

private:
    int64_t changeViewWeaponUID_ = -1;
    int32_t changeViewHeroID_ = 0;
    int64_t curSelectWeaponUID_ = -1;
    Ref<Weapon> curWeaponInPopup_;
};

} // namespace client
