#include "client/features/heroes/cards/GearCells.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/retinues/RetinueBase.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::FillItemCell;
using client::IconType;
using client::OpenPopupOnTap;
using client::SelectPage;
using client::StuffData;
using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;
using client::UiToolkitExtension::Set;

COMPONENT(UI_EquipmentCom)
COMPONENT(UI_HeroCom)
COMPONENT(UI_WeaponCom)
COMPONENT(UI_SkillStoneCom)
COMPONENT(UI_RetinueCom)

namespace {

void OpenGoods(StuffData& stuff) {
    client::GoodsPopupView::Show(stuff);
}

void OpenEquipment(StuffData& stuff) {
    client::GeneralEquipmentPopupView::Show(&stuff);
}

void OpenHero(StuffData& stuff) {
    client::GeneralHeroMsgWnd::Show(stuff);
}

void OpenWeaponModel(StuffData& stuff) {
    client::GeneralWeaponPopupView::Show(client::WeaponPopupType::Default, stuff);
}

void OpenCultivation(StuffData& stuff) {
    client::GeneralSkillStonePopupView::Show(&stuff);
}

void OpenRetinue(StuffData& stuff) {
    client::GeneralRetinuePopup::Show(dynamic_cast<client::RetinueBase&>(stuff));
}

} // namespace

STUFF_LOOKS(Equip, .sortValue = 100, .cellUrl = UI_EquipmentCom::URL, .fillCell = FillItemCell<UI_EquipmentCom>,
            .slotPage = 1, .rewardPopup = OpenEquipment, .cellPopup = OpenEquipment, .hasSlotPopup = true)
STUFF_LOOKS(Hero, .sortValue = 5, .sortValue1 = 1, .cellUrl = UI_HeroCom::URL, .fillCell = FillItemCell<UI_HeroCom>,
            .slotPage = 3, .sideMark = 1, .rewardPopup = OpenHero, .cellPopup = OpenHero, .hasSlotPopup = true)
STUFF_LOOKS(Weapon, .sortValue = 70, .sortValue1 = 30, .cellUrl = UI_WeaponCom::URL,
            .fillCell = FillItemCell<UI_WeaponCom>, .slotPage = 2, .rewardPopup = OpenCultivation,
            .cellPopup = OpenWeaponModel, .hasSlotPopup = true)
STUFF_LOOKS(SkillStone, .sortValue = 80, .sortValue1 = 40, .cellUrl = UI_SkillStoneCom::URL,
            .fillCell = FillItemCell<UI_SkillStoneCom>, .slotPage = 6, .rewardPopup = OpenCultivation,
            .cellPopup = OpenCultivation, .hasSlotPopup = true)
STUFF_LOOKS(Retinue, .fillCell = FillItemCell<UI_RetinueCom>, .slotPage = 7, .rewardPopup = OpenRetinue,
            .hasGeneralPopup = false, .cellPopup = OpenGoods)

void UI_EquipmentCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    SelectPage(m_CtrlTake, 0);
    SelectPage(m_CtrlQuality, stuff.Quality());
    SelectPage(m_CtrlDeputyNum, stuff.RarityColor());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
    const auto* piece = dynamic_cast<const client::EquipData*>(&stuff);
    RefreshValue(m_TxtStrengthen, "Lv", piece ? piece->StrengthenLv : 0);
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_HeroCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    const auto* hero = dynamic_cast<const client::HeroData*>(&stuff); // a preview is a new hero
    const auto awakenings = static_cast<int32_t>(hero ? hero->AwakenedList.size() : 0);
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MiniIcon));
    SelectPage(m_CtrlQuality, stuff.Quality());
    SelectPage(m_CtrlMemory, awakenings > 0);
    Set(m_TxtExtraLevel, awakenings);
    RefreshValues(m_TxtLv, {{"cur", hero ? hero->Level : 1}, {"max", client::HeroData::HeroMaxLevel()}});
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_WeaponCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    const auto* weapon = dynamic_cast<const client::WeaponData*>(&stuff);
    if (!weapon) GAME_ERROR("{0}无法以武器数据刷新", stuff.Type);
    Refresh(weapon);
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_WeaponCom::Refresh(const client::WeaponData* weapon) {
    if (!weapon) return;
    SelectPage(m_CtrlQuality, weapon->Quality());
    SelectPage(m_CtrlShowS, weapon->ShowS());
    SelectPage(m_CtrlExtraLevel, weapon->AscendLevel() > 0);
    Set(m_TxtExtraLevel, weapon->AscendLevel());
    RefreshValues(m_TxtWeaponLv, {{"cur", weapon->StrengthenLevel}, {"max", weapon->MaxStrengthenLevel()}});
    m_LoaderIcon->SetUrl(weapon->Icon(IconType::MediumIcon));
}

void UI_SkillStoneCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    Refresh(dynamic_cast<const client::SkillStoneBase*>(&stuff));
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_SkillStoneCom::Refresh(const client::SkillStoneBase* stone) {
    if (!stone) return;
    client::ShowSkillIcon(*m_LoaderIcon, stone->Icon(IconType::MediumIcon));
    SelectPage(m_CtrlAscendQuality, stone->Quality());
    SelectPage(m_CtrlShowAscendLv, stone->AscendLevel() > 0);
    RefreshValue(m_TxtAscendLv, "level", stone->AscendLevel());
    RefreshValues(m_TxtEnhanceLv, {{"cur", stone->EnhanceLv}, {"max", stone->MaxEnhanceLv()}});
    client::ShowWearer(m_CtrlShowHeroIcon, *m_LoaderHero, client::StuffDataUtility::GetEquippedHero(stone));
    SelectPage(m_CtrlShowS, stone->ShowS());
}

void UI_RetinueCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    const auto* retinue = dynamic_cast<const client::RetinueBase*>(&stuff);
    if (!retinue) return;
    m_LoaderIcon->SetUrl(retinue->Icon(IconType::MediumIcon));
    SelectPage(m_CtrlQuality, retinue->Quality());
    SelectPage(m_CtrlExtraLevel, retinue->AscendLevel() > 0);
    SelectPage(m_CtrlState, retinue->IsFightRetinue() ? 2 : retinue->IsSupportRetinue() ? 1 : 0);
    Set(m_TxtExtraLevel, retinue->AscendLevel());
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

} // namespace platform::ui::General
