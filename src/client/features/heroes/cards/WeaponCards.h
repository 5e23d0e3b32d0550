// The description of a weapon beside its model, and the information block of the weapon screens.
#pragma once

#include "client/ui/common/ComponentDecorator.h"
#include "ui/General.h"

namespace client {

class Weapon;
class WeaponData;

// Name, cell, quality, attributes, affixes, the price of the next level and the wearer.
class WeaponInfoDecorator : public ComponentDecorator {
public:
    int64_t WeaponUID = 0; // of the last Refresh by id

    // Changes nothing for a weapon that the player doesn't own.
    void Refresh(int64_t weaponUID);
    void Refresh(Weapon& weapon);

private:
    void OnInitializeComponent() override;
    void RefreshListAttr(const Weapon& weapon);

    Maybe<ui::Controller> equipped_;
    Maybe<ui::Controller> showResetBtn_;
    Maybe<ui::General::UI_CultivateCom> weaponIcon_;
    Maybe<ui::General::UI_ComQuality> quality_;
    Maybe<ui::Element> btnReset_;
    Maybe<ui::TextField> name_;
    Maybe<ui::TextField> type_;
    Maybe<ui::Loader> equippedHero_;
    Maybe<ui::General::UI_ComAttr> attr_;
    Maybe<ui::List> upgradeConsume_;
    Maybe<ui::TextField> ownTips_; // optional
};

} // namespace client

namespace platform::ui::General {

class UI_GeneralWeaponDes : public UI_GeneralWeaponDesBase {
public:
    void Refresh(const client::WeaponData& weapon);
};

} // namespace platform::ui::General
