#include "client/features/heroes/views/EquipmentTab.h"

#include "platform/ui/Completion.h"

namespace platform::ui::Hero {

COMPONENT(UI_EquipmentTab)

void UI_EquipmentTab::Refresh(int32_t) {}
void UI_EquipmentTab::RefreshEquipment() {}
void UI_EquipmentTab::ClearAllSelected() {}
void UI_EquipmentTab::OnEquipmentChangedPlayEffect(int32_t, client::EquipData*, client::EquipData*) {}
void UI_EquipmentTab::UnloadEquipRegionEffect() {}

} // namespace platform::ui::Hero
