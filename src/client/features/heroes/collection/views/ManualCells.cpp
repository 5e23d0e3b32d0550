/*
 * Fills the brochure cells: each Refresh stores the value that the cell stands for, then sets its
 * pages, text or icon from it. Tap handlers in the views read the stored value back, so a cell
 * must be refreshed before it can be tapped.
 */
#include "client/features/heroes/collection/views/ManualCells.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/cards/CardParts.h"
#include "client/ui/common/IconLookup.h"
#include "config/records/WeaponDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Manual {

using client::DisplayTextOf;
using client::SelectPage;

COMPONENT(UI_BtnOwnFilterItem)
COMPONENT(UI_BtnQualityFilterItem)
COMPONENT(UI_BtnWeaponTypeFilterItem)
COMPONENT(UI_RelicCard)
COMPONENT(UI_WeaponCom)

void UI_BtnOwnFilterItem::Refresh(client::OwnType type) {
    OwnType = type;
    SelectPage(m_ComOwn->m_CtrlIsOwn, type == client::OwnType::Own);
}

void UI_BtnQualityFilterItem::Refresh(config::Shiny value) {
    Shiny = value;
    m_TxtName->SetText(DisplayTextOf(value));
}

void UI_BtnWeaponTypeFilterItem::Refresh(config::WeaponType type) {
    WeaponType = type;
    m_TxtName->SetText(DisplayTextOf(type));
}

void UI_RelicCard::Refresh(client::CardRelicData& card) {
    // Points at the caller's record rather than a copy.
    Card = &card;
    // Page 1 means locked here, the reverse of the popup's m_CtrlUnlock.
    SelectPage(m_CtrlLock, !card.IsUnlocked);
    SelectPage(m_CtrlNew, !card.IsViewed);
    m_LoaderIcon->SetUrl(card.Icon(client::IconType::MediumIcon));
}

void UI_WeaponCom::Refresh(int32_t weaponID) {
    WeaponID = weaponID;
    const auto row = battle::ConfigData().GetWeaponByID(weaponID);
    // Only qualities above Rare take page 3; Rare itself takes page 0.
    SelectPage(m_CtrlQuality, row->Quality > config::Quality::Rare ? 3 : 0);
    m_TxtWeaponName->SetText(framework::LocalizedStr(row->Name));
    m_LoaderIcon->SetUrl(client::GetIconUrl(row->Icon));
    SelectPage(m_CtrlOriginQuality, row->Quality);
}

} // namespace platform::ui::Manual
