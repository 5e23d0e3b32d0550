/*
 * Fills the small cells that profile windows are built from. A weapon and a skill stone share one
 * cell layout: the public methods pick the page for the kind of item and deal with an empty slot,
 * then hand the item's values to the private Refresh. Cells can be filled again and again, so each
 * call sets the empty state anew.
 */
#include "client/features/social/profile/views/ProfileParts.h"

#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::PlayerInfo {

COMPONENT(UI_PlayerIcon)
COMPONENT(UI_IconWeaponCom)

void UI_PlayerIcon::Refresh(int32_t headID) {
    // Kept so that the owner can tell which portrait the cell shows without parsing the URL.
    HeadID = headID;
    m_LoaderPlayerIcon->SetUrl(client::ItemUtility::GetPlayerPortraitIconURL(headID));
}

void UI_IconWeaponCom::RefreshAsWeapon(const client::Weapon* weapon) {
    m_CtrlType->SetSelectedIndex(0);
    // An empty slot just switches the page; the icon, levels and quality keep their earlier
    // values.
    if (!weapon) return m_CtrlEmpty->SetSelectedIndex(1);
    Refresh(weapon->Icon(client::IconType::MediumIcon), weapon->AscendLevel(), weapon->StrengthenLevel, weapon->ShowS(),
            static_cast<int32_t>(weapon->Quality()));
}

void UI_IconWeaponCom::RefreshAsSkillStone(const client::SkillStone* stone, config::SkillStoneType type) {
    // Page 0 belongs to weapons, so stone types are shifted by one: the type with value 0 shows
    // page 1.
    m_CtrlType->SetSelectedIndex(static_cast<int>(type) + 1);
    if (!stone) {
        m_CtrlEmpty->SetSelectedIndex(1);
        // Drops the handlers themselves, so a cell that is filled again later needs its click
        // handler set again, after this call.
        OnClick().Clear();
        return;
    }
    Refresh(stone->Icon(client::IconType::MediumIcon), stone->AscendLevel(), stone->EnhanceLv, stone->ShowS(),
            static_cast<int32_t>(stone->Quality()));
}

void UI_IconWeaponCom::Refresh(const std::string& icon, int32_t ascendLevel, int32_t level, bool showS,
                               int32_t quality) {
    // Undoes the empty page that an earlier refresh may have left.
    m_CtrlEmpty->SetSelectedIndex(0);
    m_LoaderIcon->SetUrl(icon);
    client::UiToolkitExtension::RefreshValue(m_TxtAscendLv, "level", ascendLevel);
    client::UiToolkitExtension::RefreshValue(m_TxtEnhanceLv, "lv", level);
    m_CtrlShowS->SetSelectedIndex(showS);
    m_CtrlQuality->SetSelectedIndex(quality);
    // Level 0 gives page 0, level 1 and above page 1.
    m_CtrlShowAscendLevel->SetSelectedIndex(ascendLevel > 0);
}

} // namespace platform::ui::PlayerInfo
