// The lower half of the strengthening screen: the bag of materials, the quick selection and the strengthen button.
#pragma once

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/ui/common/BagGrid.h"
#include "ui/Forge.h"

namespace platform::ui::Forge {

class UI_EquipStrengthenSlots : public UI_EquipStrengthenSlotsBase {
public:
    using AddMaterial = General::UI_CultivateCom::AddMaterial;

    void Init(AddMaterial onAdd);
    // With the materials of EquipmentStrengthenController.
    void RefreshAsEquipmentStrengthen(const client::EquipData& piece);
    void ScrollToTop() { grid_.ScrollToTop(); }

private:
    void DrawCell(General::UI_CultivateCom& cell, client::StuffData* material);

    AddMaterial onAdd_;
    client::BagGrid<General::UI_CultivateCom, client::StuffData> grid_;
};

// What an item is, and where to get more of it.
class UI_ComGoodsPopup : public UI_ComGoodsPopupBase {
public:
    void Refresh(const client::StuffData& item);

private:
    Ref<client::StuffData> stuffData_;
};

} // namespace platform::ui::Forge
