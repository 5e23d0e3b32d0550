// The hero page's equipment tab: the worn pieces and the bonuses of their suits.
#pragma once

#include "client/features/heroes/views/HeroTab.h"
#include "ui/Hero.h"

namespace client {
class EquipData;
} // namespace client

namespace platform::ui::Hero {

class UI_EquipmentTab : public UI_EquipmentTabBase, public client::HeroTab {
public:
    void Refresh(int32_t heroID) override;
    void Hide() override { UnloadEquipRegionEffect(); }

    void RefreshEquipment();
    void ClearAllSelected();
    // Either piece may be null.
    void OnEquipmentChangedPlayEffect(int32_t heroID, client::EquipData* newOne, client::EquipData* oldOne);
    void UnloadEquipRegionEffect();
};

} // namespace platform::ui::Hero
