/*
 * Fills the small item cells of relics, skills, weapons and skill stones from run or hero data.
 * The relic and skill cells accept null and fall back to an empty page, so one cell can be reused
 * for a filled or a vacant slot. The weapon and stone cells take references and need an existing
 * item. Pages are chosen by index, so the components' page order must match the values used here.
 */
#include "client/ui/battle/pause/PauseItems.h"

#include "battle/rundata/RelicProto.h"
#include "battle/rundata/SkillProto.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/battle/SkillLook.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/CardRelicDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_PRelicItem)
COMPONENT(UI_PSkillItem)
COMPONENT(UI_WeaponCom)
COMPONENT(UI_SkillStoneCom)

void UI_PRelicItem::UpdateRelic(const battle::RelicProto* proto) {
    // A missing relic and a relic without a card record are treated alike.
    const config::CardRelicDefine* card = proto ? proto->CardCfg() : nullptr;
    // The page is set before the early return, so a reused cell turns empty. Its old icon and
    // texts aren't cleared, only replaced by the next filled relic.
    m_state->SetSelectedIndex(card ? 1 : 0);
    if (!card) return;
    m_ldIcon->SetUrl(client::ItemUtility::GetRelicImgUrl(card->Icon));
    client::UiToolkitExtension::Set(m_txtLevel, proto->Level);
    // The quality's numeric value is the page index, so a new quality needs a page at its number.
    m_ctrlQuality->SetSelectedIndex(static_cast<int>(proto->Quality()));
    m_relicType->SetUrl(
        client::UiFormatExtension::IconUrl(config::GameDefEnumExtension::MiniIcon(card->BelongersType)));
}

void UI_PSkillItem::UpdateSkill(const battle::SkillProto* proto) {
    // The configuration is checked as well, since a skill without one counts as an empty slot.
    const bool isShown = proto && proto->Cfg;
    m_state->SetSelectedIndex(isShown ? 1 : 0);
    if (!isShown) return;
    const auto [name, icon] = client::SkillLook::Of(*proto);
    m_PSkillItem->SetUrl(icon);
    m_txtSkillName->SetText(name);
}

void UI_WeaponCom::Refresh(const client::Weapon& weapon) {
    m_BaseCom->m_LoaderIcon->SetUrl(weapon.Icon(client::IconType::MediumIcon));
    client::UiToolkitExtension::Refresh(m_BaseCom->m_TxtAscendLv, weapon.AscendLevel());
    m_BaseCom->m_CtrlShowS->SetSelectedIndex(weapon.ShowS() ? 1 : 0);
    m_BaseCom->m_CtrlQuality->SetSelectedIndex(static_cast<int>(weapon.Quality()));
    // Level 0 selects page 0, and any higher level page 1. The level text above is refreshed in
    // both cases.
    m_BaseCom->m_CtrlShowAscendLevel->SetSelectedIndex(weapon.AscendLevel() > 0 ? 1 : 0);
}

void UI_SkillStoneCom::Refresh(const client::SkillStone& stone) {
    m_StoneCom->m_CtrlShowS->SetSelectedIndex(stone.ShowS() ? 1 : 0);
    m_StoneCom->m_LoaderIcon->SetUrl(stone.Icon(client::IconType::MediumIcon));
    m_StoneCom->m_CtrlAscendQuality->SetSelectedIndex(static_cast<int>(stone.Quality()));
    m_StoneCom->m_CtrlShowAscendLv->SetSelectedIndex(stone.AscendLevel() > 0 ? 1 : 0);
    // Here the level is passed under the name "level", so the text must keep a variable of that
    // name.
    client::UiToolkitExtension::RefreshValue(m_StoneCom->m_TxtAscendLv, "level", stone.AscendLevel());
}

} // namespace platform::ui::BattleInside
