/*
 * Shows the owned weapons in a sorted grid, with a panel for the chosen one. UI_PageWeapon loads
 * the grid and sorts it by the type stored in the controller's model, then passes the grid's
 * current item to UI_WeaponBagDes. Init has to run before RefreshView, because it loads the items
 * that RefreshView draws.
 */
#include "client/features/hall/bag/views/WeaponPage.h"

#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/ascension/views/GeneralReturnView.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Knapsack {

using client::SelectPage;
using client::SortType;
using client::StuffData;
using client::Weapon;
using client::WeaponController;

COMPONENT(UI_WeaponBagDes)
COMPONENT(UI_PageWeapon)

namespace {

template <bool ByLevel>
UI_BagGeneral::SortKey KeyOf(const StuffData& stuff) {
    // The cast is unchecked, so these keys fit only a grid loaded with BagType::Weapon.
    const auto& weapon = static_cast<const Weapon&>(stuff);
    const int64_t rank = -weapon.AscendID;
    const int64_t level = -weapon.StrengthenLevel;
    // Sort puts the smallest key first, so negated values bring the highest to the front. AscendID
    // 3 with level 40 gives {-3, -40} by rank and comes after {-4, -10}; by level, {-40, -3} comes
    // before {-10, -4}. Ties go to the higher ID, then to the lower UID, which is not negated.
    return {ByLevel ? level : rank, ByLevel ? rank : level, -weapon.ID, weapon.UID};
}

} // namespace

// --- the page

void UI_PageWeapon::Init() {
    switch_ = client::SwitchManager::Instance().Add(
        m_BtnSort, Bind(this, [this](bool isOn) { SelectPage(m_BtnSort->m_CtrlShow, isOn); }));
    const auto bindChoice = [this](Button* choice, SortType type) {
        choice->OnClick().Set(Bind(this, [this, type] {
            // The choice is stored in the model and read back by SortWeapons, so it outlasts this
            // page and applies again at the next Init.
            WeaponController::Instance().Model().SetWeaponBagSortType(type);
            SortWeapons();
        }));
    };
    bindChoice(m_BtnSort->m_Quality, SortType::Quality);
    bindChoice(m_BtnSort->m_Level, SortType::Level);
    m_bagProp->InitData(config::BagType::Weapon);
    m_bagProp->OnSelectStuff = [info = m_InfoWndProp](StuffData* stuff) { info->Init(stuff); };
    SelectPage(m_BtnSort->m_CtrlShow, 0);
    SortWeapons();
}

void UI_PageWeapon::SortWeapons() {
    const SortType type = WeaponController::Instance().Model().WeaponBagSortType();
    SelectPage(m_BtnSort->m_CtrlSortType, type);
    // Sorting needs loaded items, so Init calls InitData first.
    m_bagProp->Sort(type == SortType::Level ? &KeyOf<true> : &KeyOf<false>);
    m_InfoWndProp->Init(m_bagProp->CurrentStuff);
}

void UI_PageWeapon::RefreshView() {
    client::UiToolkitExtension::RefreshValues(m_BagNum, {{"curCount", WeaponController::Instance().Owned().Count()},
                                                         {"maxCount", config::Global::Define()->WeaponBagUseSpace}});
    m_bagProp->RefreshView(client::CultivateType::WeaponBag);
    m_InfoWndProp->Init(m_bagProp->CurrentStuff);
}

void UI_PageWeapon::ReloadData() {
    // Taken before Init, which loads the grid anew.
    const Ref<StuffData> chosen = m_bagProp->CurrentStuff;
    Init();
    // A weapon that is no longer owned is not chosen again. The restored choice reaches the grid
    // and the panel with the next RefreshView.
    if (chosen && WeaponController::Instance().GetWeaponByUid(chosen->UID)) m_bagProp->CurrentStuff = chosen;
}

// --- the description

void UI_WeaponBagDes::Init(StuffData* stuff) {
    // The cast also gives null for a null item, so with an empty bag the panel keeps its earlier
    // content and weaponUID_.
    const auto* weapon = dynamic_cast<const Weapon*>(stuff);
    if (!weapon) return;
    weaponUID_ = weapon->UID;
    SelectPage(m_CtrlAscendUnlock, 1);
    SelectPage(m_BtnAscend->m_CtrlType, 1);
    SelectPage(m_BtnAscend->m_ctrlRedDot, 0);

    const bool canReturn = weapon->CanResetLevel() || weapon->CanResetQuality();
    m_TxtWeaponName->SetText(weapon->Name());
    m_TxtWeaponType->SetText(weapon->TagText());
    const auto icon = m_Icon->As<General::UI_CultivateCom>();
    icon->RefreshAsWeapon(*stuff, false);
    SelectPage(icon->m_CtrlHasHero, 0);
    m_ComQuality->As<General::UI_ComQuality>()->SetQuality(weapon->Quality(), weapon->AscendLevel());
    SelectPage(m_CtrlShowReturnBtn, canReturn);
    using Attribute = General::UI_ComWeaponAttributeItem2;
    client::FillList<Attribute>(m_ListAttribute, weapon->WeaponAttr(),
                                [](Attribute& row, const client::WeaponAttr& attr) { row.Refresh(attr); },
                                {.url = Attribute::URL, .resize = true});
    RefreshListAffixes(*weapon);

    client::ShowWearer(m_CtrlEquipped, *m_LoaderEquippedHero, weapon->EquippedHero());
    m_BtnAscend->OnClick().Set([] { client::AscendMainView::Show(client::AscendPart::Weapon); });
    // The handler owns a Ref, so the weapon outlives a reload of the grid for as long as the
    // button can show it. canReturn is the value from this Init, in step with the visible state of
    // the button.
    m_BtnReturnMat->OnClick().Set([canReturn, shown = Ref<StuffData>(stuff)] {
        if (canReturn) client::GeneralReturnView::Show(*shown);
    });
}

void UI_WeaponBagDes::RefreshListAffixes(const Weapon& weapon) {
    m_ListAffixes->RemoveChildrenToPool();
    for (int32_t index = 0; const int32_t id : weapon.AffixesIDs()) {
        // The place counts skipped affixes too, so that the later rows keep their own position.
        // With 2 active affixes and no text for the second, the rows get places 0 and 2, and 2 < 2
        // selects page 0 for the last row.
        const int32_t place = index++;
        const std::string text = client::AffixText(id);
        if (text.empty()) continue; // an unknown affix
        const auto row = m_ListAffixes->AddItemFromPool(UI_ComWeaponAffixesItem::URL)->As<UI_ComWeaponAffixesItem>();
        SelectPage(row->m_CtrlLocked, place < weapon.ActiveAffixesCount());
        SelectPage(row->m_CtrlQuality, place);
        row->m_TxtName->SetText(text);
    }
}

} // namespace platform::ui::Knapsack
