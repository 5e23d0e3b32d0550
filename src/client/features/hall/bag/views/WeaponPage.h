// The page of the bag for weapons. The bag window has no tab for it yet.
#pragma once

#include "client/features/hall/bag/views/BagGeneral.h"

namespace client {
class Weapon;
}

namespace platform::ui::Knapsack {

class UI_WeaponBagDes : public UI_WeaponBagDesBase {
public:
    // Ignores everything but weapons.
    void Init(client::StuffData* stuff);
    int64_t WeaponUID() const { return weaponUID_; }

private:
    void RefreshListAffixes(const client::Weapon& weapon);

    int64_t weaponUID_ = 0;
};

class UI_PageWeapon : public UI_PageWeaponBase {
public:
    void Init();
    void UnInit() { switch_.Cancel(); }
    void RefreshView();
    // After a change of the owned weapons. The shown weapon stays chosen.
    void ReloadData();

private:
    void SortWeapons();

    base::Subscription switch_;
};

} // namespace platform::ui::Knapsack
