/*
 * Fills the small components that item cards are built from: quality labels, affix lines,
 * attribute rows, upgrade costs, and retinue and weapon parts. Each Refresh takes the current data
 * and translates it into controller pages, texts and icons. Affix lines go through AffixDecorator,
 * which finds its parts by name and so can serve different components. Apart from the retinue
 * cell, which remembers its item for Stuff, the Refresh methods here only write to the display.
 */
#include "client/features/heroes/cards/CardWidgets.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/AffixesDefine.h"
#include "platform/ui/Completion.h"

namespace client {

// An ID without a row gives an empty text.
std::string AffixText(int32_t affixID) {
    const auto affix = battle::ConfigData().GetAffixesByID(affixID);
    return affix ? LocalizedStr(affix->DecText) : "";
}

void FillUpgradeCosts(ui::List* list, const StuffData::Stuffs& costs) {
    using Row = ui::General::UI_ComUpgradeConsumeItem;
    // The filter works on a copy, so the caller's costs stay whole. Amounts of 0, 5 and 1200 make
    // two rows, as anything below 1 is dropped along with unconfigured items. The entries
    // themselves must not be null.
    StuffData::Stuffs due = costs;
    std::erase_if(due, [](const Ref<StuffData>& cost) { return cost->Num < 1 || !cost->IsConfigured(); });
    const auto fill = [](Row& row, const Ref<StuffData>& cost) {
        // Each row sets the amount needed beside the amount owned, both abbreviated. Whether it is
        // enough is decided from the item itself and not from the shortened texts.
        const SettlementController& settlement = SettlementController::Instance();
        row.m_Icon->SetUrl(cost->Icon(IconType::MiniIcon));
        UiToolkitExtension::RefreshValue(row.m_TxtNeedNum, "value", UiFormatExtension::ToAbbr(cost->Num));
        row.m_TxtNum->SetText(UiFormatExtension::ToAbbr(settlement.GetNum(*cost)));
        SelectPage(row.m_CtrlEnough, settlement.IsEnough(*cost));
    };
    FillList<Row>(list, due, fill, {.url = Row::URL});
}

// The names must match the children of the decorated component. It needs a TxtAffixDesc in any
// case, because Refresh writes to it without a test.
void AffixDecorator::OnInitializeComponent() {
    lockState_ = TryGetController("CtrlLockState");
    affixType_ = TryGetController("CtrlAffixType");
    unknown_ = TryGetController("CtrlUnknown");
    desc_ = TryGetComponent<ui::TextField>("TxtAffixDesc");
}

void AffixDecorator::Refresh(config::AffixesType type, int32_t affixInitialID, int32_t lockState) {
    SelectPage(lockState_, lockState);
    SelectPage(affixType_, type);
    // An ID of 0 stands for an affix that is not known yet: the unknown page is chosen and the
    // text cleared, so nothing remains from an earlier affix.
    SelectPage(unknown_, affixInitialID == 0);
    desc_->SetText(affixInitialID == 0 ? "" : AffixText(affixInitialID));
}

} // namespace client

namespace platform::ui::General {

using client::SelectPage;

COMPONENT(UI_ComQuality)
COMPONENT(UI_ComSkillAffix)
COMPONENT(UI_ComWeaponAttributeItem)
COMPONENT(UI_ComWeaponAttributeItem2)
COMPONENT(UI_ComRetinueAttr)
COMPONENT(UI_IconAscendCom)
COMPONENT(UI_ComRetinue)
COMPONENT(UI_BtnWeaponPopupUpgrade)

void UI_ComQuality::Refresh(config::Quality quality, int32_t ascendLv) {
    SelectPage(m_CtrlQuality, quality);
    // The level is added only from 1 upwards: level 0 shows the quality alone, level 2 adds "+2".
    m_TxtQuality->SetText(client::DisplayTextOf(quality) + (ascendLv >= 1 ? base::Format("+{0}", ascendLv) : ""));
}

void UI_ComSkillAffix::Refresh(config::AffixesType type, int32_t affixInitialID, int32_t lockState) {
    client::ComponentDecorator::Create<client::AffixDecorator>(this)->Refresh(type, affixInitialID, lockState);
}

void UI_ComWeaponAttributeItem::Refresh(const client::WeaponAttr& attr) {
    client::ShowAttribute(*this, attr.Attribute, attr.AttrString());
}

void UI_ComWeaponAttributeItem2::Refresh(const client::WeaponAttr& attr) {
    client::ShowAttribute(*this, attr.Attribute, attr.AttrString());
}

void UI_ComRetinueAttr::Refresh(const client::RetinueAttr& attr) {
    client::ShowRetinueAttribute(*this, attr);
}

// With showMorph the icon is that of the morphed form and the S mark is always on; otherwise the
// item decides about the mark. The mask covers only a morph that is still at level 0.
void UI_IconAscendCom::Refresh(const client::ICultivatePopupInfoHelper& helper, bool showMorph) {
    const client::IMorphable& stuff = helper.Stuff();
    Show(stuff, helper.AscendLv(),
         showMorph ? stuff.MorphData().MorphIcon() : stuff.Icon(client::IconType::MediumIcon));
    SelectPage(m_CtrlShowS, showMorph || stuff.ShowMorphS());
    SelectPage(m_CtrlShowMask, showMorph && stuff.MorphLv() == 0);
}

// A null retinue leaves the icon unchanged.
void UI_IconAscendCom::Refresh(const client::RetinueBase* retinue) {
    if (!retinue) return;
    Show(*retinue, retinue->AscendLevel(), retinue->Icon(client::IconType::MediumIcon));
    SelectPage(m_CtrlShowS, retinue->ShowS());
    // A retinue has no mask here, so the page is reset in case the component showed a masked morph
    // before.
    SelectPage(m_CtrlShowMask, 0);
}

void UI_IconAscendCom::Show(const client::StuffData& stuff, int32_t ascendLv, std::string_view icon) {
    SelectPage(m_CtrlAscendQuality, stuff.Quality());
    SelectPage(m_CtrlShowAscendLv, ascendLv > 0);
    client::UiToolkitExtension::RefreshValue(m_TxtAscendLv, "level", ascendLv);
    client::ShowSkillIcon(*m_LoaderIcon, icon);
}

void UI_ComRetinue::Refresh(client::RetinueBase& retinue, bool needNew) {
    // Kept so that Stuff can return the retinue this cell shows.
    stuff_ = &retinue;
    m_ComCultivate->Refresh(&retinue);
    // Without needNew the marker keeps whatever page it had. With it, page 2 is a strong red dot,
    // which wins over page 1 for a new retinue, and 0 is neither.
    if (needNew)
        SelectPage(m_CtrlNew,
                   client::RetinueController::Instance().HasStrongRedDot(retinue) ? 2 : int{retinue.IsNew()});
    // Page 2 is the fighting retinue, 1 a supporting one and 0 neither; fighting is tested first.
    SelectPage(m_CtrlState, retinue.IsFightRetinue() ? 2 : int{retinue.IsSupportRetinue()});
}

Maybe<client::RetinueBase> UI_ComRetinue::Stuff() const {
    // The cast relies on stuff_ holding a RetinueBase, which is what Refresh stores.
    return static_cast<client::RetinueBase*>(stuff_.Get());
}

void UI_BtnWeaponPopupUpgrade::Refresh(const client::Weapon& weapon) {
    const auto wearer = weapon.EquippedHero();
    const bool canStrengthen = weapon.CanStrengthen();
    // The red dot needs both: the weapon can be strengthened, and its wearer is the fighting hero.
    // A weapon that nobody wears never shows it.
    SelectPage(m_CtrlRedDot, canStrengthen && wearer && wearer->ID == client::HeroController::Instance().FightHeroID());
    SelectPage(m_CtrlActive, !canStrengthen);
    // Being at the highest level has a page of its own, since CtrlActive alone does not tell why
    // strengthening is not possible.
    SelectPage(m_CtrlMax, weapon.StrengthenLevel >= client::WeaponData::LogicMaxStrengthenLevel());
}

} // namespace platform::ui::General
