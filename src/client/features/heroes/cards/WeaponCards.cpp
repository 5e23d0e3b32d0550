/*
 * Puts weapon data into two layouts. The decorator looks up its widgets by name once, then
 * refreshes them from a weapon given directly or found by id; its reset button and upgrade costs
 * come from a helper made for that weapon. The description component needs only the weapon's data
 * and offers no operations. Both share one function for the attribute rows, each with its own row
 * type.
 */
#include "client/features/heroes/cards/WeaponCards.h"

#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/cards/CardParts.h"
#include "client/ui/common/FillList.h"
#include "config/records/WeaponDefine.h"
#include "platform/ui/Completion.h"

namespace client {
namespace {

template <class Row>
void FillWeaponAttributes(ui::List* list, const WeaponData& weapon) {
    std::vector<WeaponAttr> attributes = weapon.WeaponAttr();
    // Works on a copy, so the weapon keeps its full list. Values of 12, 0 and -3 leave a single
    // row, the one for 12.
    std::erase_if(attributes, [](const WeaponAttr& attr) { return attr.AttributeNum <= 0; });
    FillList<Row>(list, attributes, [](Row& row, const WeaponAttr& attr) { row.Refresh(attr); }, {.url = Row::URL});
}

} // namespace

void WeaponInfoDecorator::OnInitializeComponent() {
    equipped_ = GetController("CtrlEquipped");
    showResetBtn_ = GetController("CtrlShowResetBtn");
    weaponIcon_ = GetComponent<ui::General::UI_CultivateCom>("ComWeaponIcon");
    quality_ = GetComponent<ui::General::UI_ComQuality>("ComQuality");
    btnReset_ = GetComponent<ui::Element>("BtnReset");
    name_ = GetComponent<ui::TextField>("TxtWeaponName");
    type_ = GetComponent<ui::TextField>("TxtWeaponType");
    equippedHero_ = GetComponent<ui::Loader>("LoaderEquippedHero");
    attr_ = GetComponent<ui::General::UI_ComAttr>("ComAttr");
    upgradeConsume_ = GetComponent<ui::List>("ListUpgradeConsume");
    // Not every layout has this text, so the lookup may come back null, and Refresh checks it
    // before use.
    ownTips_ = TryGetComponent<ui::TextField>("TxtOwnTips");
}

void WeaponInfoDecorator::Refresh(int64_t weaponUID) {
    // Stored before the lookup, so it holds the requested id even when no such weapon is found and
    // the widgets keep their earlier content.
    WeaponUID = weaponUID;
    if (const auto weapon = WeaponController::Instance().GetWeaponByUid(weaponUID)) Refresh(*weapon);
}

void WeaponInfoDecorator::Refresh(Weapon& weapon) {
    const auto helper = ICultivatePopupInfoHelper::Of(weapon);
    // Without a helper there are neither costs nor a reset action, so the block is left entirely
    // as it was.
    if (!helper) return;
    name_->SetText(weapon.Name());
    type_->SetText(weapon.TagText());
    weaponIcon_->RefreshAsWeapon(weapon, false);
    quality_->Refresh(weapon.Quality(), weapon.AscendLevel());
    SelectPage(showResetBtn_, 1);
    btnReset_->OnClick().Set([helper] { helper->OnBtnResReturnEntryClicked(); });
    RefreshListAttr(weapon);
    // A weapon at its highest level has no next price; the empty list removes the costs shown
    // before.
    FillUpgradeCosts(upgradeConsume_, helper->IsMaxEnhanceLv() ? StuffData::Stuffs() : helper->GrowStuffData());
    const auto wearer = weapon.EquippedHero();
    ShowWearer(equipped_, *equippedHero_, wearer);
    if (wearer && ownTips_) UiToolkitExtension::RefreshValue(ownTips_, "name", wearer->Name());
}

void WeaponInfoDecorator::RefreshListAttr(const Weapon& weapon) {
    using Row = ui::General::UI_ComWeaponAffixesItem;
    attr_->m_TxtDes->SetText(weapon.GetBasicAffixesText());
    FillWeaponAttributes<ui::General::UI_ComWeaponAttributeItem>(attr_->m_ListBaseAttribute, weapon);
    const auto fill = [&](Row& row, int32_t affixID, int index) {
        // The index starts at 0: with two active affixes, rows 0 and 1 select page 1 and row 2
        // selects page 0.
        SelectPage(row.m_CtrlLocked, index < weapon.ActiveAffixesCount()); // page 1 is the active one
        SelectPage(row.m_CtrlQuality, index);
        row.m_TxtName->SetText(AffixText(affixID));
    };
    FillList<Row>(attr_->m_ListAffixes, weapon.AffixesIDs(), fill, {.url = Row::URL});
}

} // namespace client

namespace platform::ui::General {

COMPONENT(UI_GeneralWeaponDes)

void UI_GeneralWeaponDes::Refresh(const client::WeaponData& weapon) {
    m_TxtWeaponName->SetText(weapon.Name());
    m_TxtWeaponType->SetText(weapon.TagText());
    client::FillWeaponAttributes<UI_ComWeaponAttributeItem2>(m_ListAttribute, weapon);
    client::SelectPage(m_CtrlOriginQuality, weapon.OriginQuality());
    m_TxtBasicAttribute->SetText(weapon.GetBasicAffixesText());
    m_TxtDesc->SetText(framework::LocalizedStr(weapon.WeaponDefine()->Desc));
}

} // namespace platform::ui::General
