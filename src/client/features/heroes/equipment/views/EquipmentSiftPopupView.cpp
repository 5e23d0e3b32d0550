#include "client/features/heroes/equipment/views/EquipmentSiftPopupView.h"

#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/items/cards/CardParts.h"
#include "client/ui/common/FillList.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace client {

VIEW(EquipmentSiftPopupView)

using Kind = EquipmentSift::Kind;
using ui::Hero::UI_BtnEquipmentSift;

void EquipmentSiftPopupView::Show(bool isSuit, config::EquipType type) {
    UIManager::Instance().Show<EquipmentSiftPopupView>(type, isSuit);
}

void EquipmentSiftPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_EquipmentSiftPopup>();
}

void EquipmentSiftPopupView::OnShow() {
    isSuit_ = Param<bool>(1);
    SelectPage(main_->m_CtrlPopupType, !isSuit_);
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    const std::optional<EquipmentSift>& chosen = isSuit_ ? bag.CurrentSuitSift : bag.CurrentSortSift;
    const auto sifts = isSuit_ ? SuitSifts(Param<config::EquipType>(0)) : SortSifts();
    FillList<UI_BtnEquipmentSift>(main_->m_List, sifts, [&](UI_BtnEquipmentSift& row, const EquipmentSift& sift) {
        row.Refresh(sift, chosen == sift);
        row.OnClick().Set(Bind(this, [this, sift] { Choose(sift); }));
    });
}

// The captions of the fixed entries are texts of the row's design.
std::vector<EquipmentSift> EquipmentSiftPopupView::SuitSifts(config::EquipType type) const {
    const Ref<ui::Element> row = main_->m_List->GetFromPool(UI_BtnEquipmentSift::URL);
    std::vector<EquipmentSift> sifts{{.Content = row->As<UI_BtnEquipmentSift>()->m_allName->Text()}};
    main_->m_List->ReturnToPool(row);
    const int32_t region = EquipmentBagController::GetEquipmentRegion(type);
    for (const config::EquipSuitDefine& suit : config::DataTableManager::Instance().ConfigData()->EquipSuit)
        if (suit.SuitRegion == region && suit.IsShow && !suit.AffixesID.empty())
            sifts.push_back({.SuitID = suit.ID, .Content = LocalizedStr(suit.SuitNameID), .SiftType = Kind::Dynamic});
    return sifts;
}

std::vector<EquipmentSift> EquipmentSiftPopupView::SortSifts() const {
    const Ref<ui::Element> row = main_->m_List->GetFromPool(UI_BtnEquipmentSift::URL);
    const auto design = row->As<UI_BtnEquipmentSift>();
    std::vector<EquipmentSift> sifts{{.Content = design->m_TxtStrengthen->Text(), .SiftType = Kind::StrengthenLevel},
                                     {.Content = design->m_TxtQuality->Text(), .SiftType = Kind::Quality}};
    main_->m_List->ReturnToPool(row);

    std::vector<const config::AttributeDefaultValueDefine*> attributes;
    for (const config::AttributeDefaultValueDefine& attribute :
         config::DataTableManager::Instance().ConfigData()->AttributeDefaultValue)
        if (attribute.EquipSortPriority >= 1) attributes.push_back(&attribute);
    std::ranges::stable_sort(attributes, {}, [](const auto* attribute) { return attribute->EquipSortPriority; });
    for (const auto* attribute : attributes) {
        const std::string shortName = LocalizedStr(config::GameDefEnumExtension::MiniText(attribute->Type));
        sifts.push_back({.Attribute = attribute->Type,
                         .Content = shortName.empty() ? DisplayTextOf(attribute->Type) : shortName,
                         .SiftType = Kind::Dynamic});
    }
    return sifts;
}

void EquipmentSiftPopupView::Choose(const EquipmentSift& sift) {
    EquipmentBagController& bag = EquipmentBagController::Instance();
    std::optional<EquipmentSift>& chosen = isSuit_ ? bag.CurrentSuitSift : bag.CurrentSortSift;
    if (chosen == sift) return;
    chosen = sift;
    CloseSelf();
}

void EquipmentSiftPopupView::CloseSelf() {
    FGUIBase::CloseSelf();
    EquipmentBagController::Instance().SendCmd(UICMD::RefreshEquipmentBagBySiftPopup);
    EquipmentBagController::Instance().SendCmd(UICMD::OnCloseEquipmentSuitView);
}

} // namespace client

namespace platform::ui::Hero {

COMPONENT(UI_BtnEquipmentSift)

void UI_BtnEquipmentSift::Refresh(const client::EquipmentSift& sift, bool isSelected) {
    client::SelectPage(m_CtrlSelected, isSelected);
    m_sortName->SetText(sift.Content);
}

} // namespace platform::ui::Hero
