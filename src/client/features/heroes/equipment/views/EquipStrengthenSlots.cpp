/*
 * Draws the bag of strengthening materials, their price and the strengthen button from the state
 * of EquipmentStrengthenController, and fills the pop-up that describes a single item. The slots
 * keep no selection of their own: taps leave through the callback given to Init, and the result
 * appears at the next RefreshAsEquipmentStrengthen. Init has to run first, since it binds the
 * grid.
 */
#include "client/features/heroes/equipment/views/EquipStrengthenSlots.h"

#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/items/cards/GoodsCardParts.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Forge {

using client::SelectPage;

COMPONENT(UI_EquipStrengthenSlots)
COMPONENT(UI_ComGoodsPopup)

void UI_EquipStrengthenSlots::Init(AddMaterial onAdd) {
    onAdd_ = std::move(onAdd);
    grid_.Bind(m_ListMat, Bind<&UI_EquipStrengthenSlots::DrawCell>(this));
}

void UI_EquipStrengthenSlots::RefreshAsEquipmentStrengthen(const client::EquipData& piece) {
    const auto& strengthening = client::EquipmentStrengthenController::Instance();
    SelectPage(m_CtrlMax, piece.IsMaxStrengthen());
    SelectPage(m_CtrlNoFodder, strengthening.StrengthenBag.empty());
    grid_.Show(strengthening.StrengthenBag);

    const int32_t cost = strengthening.GetStrengthenCostGold();
    // A cost of 0 leaves the price off the button.
    SelectPage(m_BtnStrengthen->m_CtrlShowConsume, cost >= 1);
    const auto price = m_BtnStrengthen->m_ConsumeItem;
    for (const auto& text : {price->m_consume1, price->m_consume2})
        text->SetText(client::UiFormatExtension::ToAbbr(cost));
    // Having exactly the price is enough.
    SelectPage(price->m_ctrlNotEnough, client::TokenController::Instance().GetToken(config::Token::Gold) < cost);
    // Both numbers count entries, not units: 30 units of one fodder add 1 to "used".
    client::UiToolkitExtension::RefreshValues(m_TxtTitle,
                                              {{"used", static_cast<int32_t>(strengthening.StrengthenMats.size())},
                                               {"Max", static_cast<int32_t>(strengthening.StrengthenBag.size())}});
}

void UI_EquipStrengthenSlots::DrawCell(General::UI_CultivateCom& cell, client::StuffData* material) {
    // A cell without a material gets an empty callback, so that it has nothing to add.
    cell.RefreshByEquipmentStrengthenBag(material, material ? onAdd_ : AddMaterial());
}

void UI_ComGoodsPopup::Refresh(const client::StuffData& item) {
    // The pop-up is already filled for such an item, so the texts and sources aren't built again.
    if (stuffData_ && stuffData_->IsSimilar(item)) return;
    // The pop-up keeps an item of its own, made with count 0, instead of holding on to the
    // caller's. If none can be made, the old texts stay and the next call tries again.
    stuffData_ = client::StuffFactory::Generate(item.Type, item.ID, 0);
    if (!stuffData_) return;
    client::ShowGoodsTexts(*this, *stuffData_, true);
    SelectPage(m_CtrlShowSpecial, 0);
    client::ShowGoodsSources(*this, *stuffData_);
}

} // namespace platform::ui::Forge
