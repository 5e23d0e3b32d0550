// The cells of the brochures.
#pragma once

#include "client/features/heroes/collection/BrochureController.h"
#include "client/features/items/stuff/CardRelicData.h"
#include "ui/Manual.h"

namespace platform::ui::Manual {

class UI_BtnOwnFilterItem : public UI_BtnOwnFilterItemBase {
public:
    void Refresh(client::OwnType type);
    // The filter panel reads this through a pointer to member to learn which value was tapped.
    client::OwnType OwnType{};
};

class UI_BtnQualityFilterItem : public UI_BtnQualityFilterItemBase {
public:
    void Refresh(config::Shiny value);
    config::Shiny Shiny{};
};

class UI_BtnWeaponTypeFilterItem : public UI_BtnWeaponTypeFilterItemBase {
public:
    void Refresh(config::WeaponType type);
    config::WeaponType WeaponType{};
};

class UI_RelicCard : public UI_RelicCardBase {
public:
    void Refresh(client::CardRelicData& card);
    // Shares the record, which matters for a card that isn't owned, since the model keeps no
    // reference to it.
    Ref<client::CardRelicData> Card;
};

class UI_WeaponCom : public UI_WeaponComBase {
public:
    void Refresh(int32_t weaponID);
    // Zero until the first Refresh; afterwards the tap handler uses it to look the weapon up.
    int32_t WeaponID = 0;
};

} // namespace platform::ui::Manual
