#include "client/features/items/cells/ItemCells.h"

#include "base/Logger.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/retinues/RetinueBase.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::IconType;
using client::SelectPage;
using client::StuffData;
using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;
using client::UiToolkitExtension::Set;

COMPONENT(UI_EquipmentCom)
COMPONENT(UI_FodderCom)
COMPONENT(UI_ExpCom)
COMPONENT(UI_HeroCom)
COMPONENT(UI_WeaponCom)
COMPONENT(UI_SkillStoneCom)
COMPONENT(UI_MonsterCom)
COMPONENT(UI_RetinueCom)
COMPONENT(UI_GiftPackCom)
COMPONENT(UI_LootBoxCom)

namespace {

void OpenPopupOnTap(Element& cell, StuffData& stuff) {
    const auto open = client::StuffLooks::Of(stuff.Type).cellPopup;
    if (open) cell.OnClick().Set([open, stuff = Ref<StuffData>(&stuff)] { open(*stuff); });
}

std::string CountText(const StuffData& stuff) {
    return "x" + stuff.DisplayNum();
}

std::string AmountText(const StuffData& stuff, int32_t amount) {
    return stuff.NumToAbbr() ? client::UiFormatExtension::ToAbbr(amount) : std::to_string(amount);
}

void ShowCountIfAny(Maybe<Controller> showNum, TextField& label, const StuffData& stuff) {
    SelectPage(showNum, stuff.Num >= 1);
    if (stuff.Num >= 1) label.SetText(CountText(stuff));
}

} // namespace

void UI_EquipmentCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    SelectPage(m_CtrlTake, 0);
    SelectPage(m_CtrlQuality, stuff.Quality());
    SelectPage(m_CtrlDeputyNum, stuff.RarityColor());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
    const auto* piece = dynamic_cast<const client::EquipData*>(&stuff);
    RefreshValue(m_TxtStrengthen, "Lv", piece ? piece->StrengthenLv : 0);
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_FodderCom::RefreshAsGeneral(StuffData& stuff, client::ItemCellOptions options) {
    ShowItem(stuff);
    if (options.showOwn) {
        const std::string owned = AmountText(stuff, client::FodderController::Instance().GetCount(stuff.ID));
        SelectPage(m_ctrlShowNum, 1);
        ShowPair(owned, stuff.DisplayNum());
        SelectPage(m_CtrlShowType, !options.changeableType);
    } else {
        SelectPage(m_CtrlMultipleNum, 0);
        ShowCountIfAny(m_ctrlShowNum, *m_TxtFodderNum, stuff);
    }
    if (options.showEnoughState) SelectPage(m_CtrlEnough, !client::SettlementController::Instance().IsEnough(stuff));
    if (options.defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_FodderCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick, int32_t left, int32_t right,
                                    bool showEnoughState) {
    ShowItem(stuff);
    ShowPair(AmountText(stuff, left), AmountText(stuff, right));
    SelectPage(m_CtrlEnough, showEnoughState && left < right);
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_FodderCom::ShowItem(const StuffData& stuff) {
    SelectPage(m_CtrlQuality, stuff.Quality());
    SelectPage(m_CtrlS, stuff.ShowS());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
}

void UI_FodderCom::ShowCount(std::string_view count) {
    SelectPage(m_CtrlMultipleNum, 0);
    SelectPage(m_ctrlShowNum, 1);
    m_TxtFodderNum->SetText(count);
}

void UI_FodderCom::ShowPair(std::string left, std::string right) {
    SelectPage(m_CtrlMultipleNum, 1);
    for (TextField* label : {m_TxtFodderMultipleNum.Get(), m_TxtFodderMultipleNum1.Get()})
        RefreshValues(label, {{"Left", left}, {"Right", right}});
}

void UI_ExpCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    ShowCountIfAny(m_ctrlShowNum, *m_TxtExpNum, stuff);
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

void UI_MonsterCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    m_ctrlShowNum->SetSelectedPageSilently("show");
    m_TxtNum->SetText(CountText(stuff));
    SelectPage(m_CtrlQuality, stuff.Quality());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
    OnClick().Clear();
    if (defaultClick) OpenPopupOnTap(*this, stuff);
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

void UI_GiftPackCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    m_ctrlShowNum->SetSelectedPageSilently("show");
    m_TxtNum->SetText(CountText(stuff));
    m_LoaderIcon->SetUrl(client::UiFormatExtension::IconUrl(stuff.PreviewSourceName()));
    SelectPage(m_CtrlQuality, stuff.Quality());
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_LootBoxCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    ShowCountIfAny(m_ctrlShowNum, *m_TxtBoxNum, stuff);
    if (!client::ShowBoxModel(box3DModel_, m_model, stuff.PreviewSourceName()))
        GAME_ERROR("加载宝箱模型失败, state: {0}", "Error");
    if (defaultClick) OpenPopupOnTap(*this, stuff);
    m_ctrlQuality->SetSelectedPageSilently(base::EnumName(stuff.Quality()));
    GAME_LOG_T("商城", "{0}", m_ctrlQuality->SelectedPage());
}

void UI_LootBoxCom::Dispose() {
    box3DModel_.Clear();
    UI_LootBoxComBase::Dispose();
}

} // namespace platform::ui::General
