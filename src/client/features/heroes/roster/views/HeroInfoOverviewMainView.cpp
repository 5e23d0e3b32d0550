/*
 * Shows what a hero wears and what its main attributes come to. Each Show overload packs its hero
 * into a HeroGear and opens the window with it, so OnShow, RefreshGear and RefreshAttribute work
 * the same way for both sources. The attributes are worked out before the window opens: for the
 * player's own hero by ID, for another player's by PropertiesOf from the deployed data. OnShow
 * keeps the gear in gear_, which the click handler for the attribute details also reads.
 */
#include "client/features/heroes/roster/views/HeroInfoOverviewMainView.h"

#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/GearCells.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/views/AttributePopupView.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"
#include "protocol/Types.h"
#include "ui/PlayerInfo.h"

#include <algorithm>

namespace client {

VIEW(HeroInfoOverviewMainView)

struct HeroGear final : Object {
    // For the player's own hero this is the object found through HeroController; for another
    // player's it is made from the deployed data and belongs to this gear.
    Ref<HeroData> Hero;
    Ref<client::Weapon> Weapon; // null if the hero carries none
    std::vector<Ref<SkillStone>> SkillStones;
    std::vector<Ref<EquipData>> Equipment;
    // Filled in by Show once the other fields are set; the attribute rows and the detail popup
    // both read it.
    AttributeUtility::Properties Properties;
    // Cleared by the overload for deployed heroes; RefreshGear hands it on to the item cards.
    bool IsOwn = true;
};

namespace {

// The viewer's own skins and retinues count for every hero.
AttributeUtility::Properties PropertiesOf(const HeroGear& gear, const std::vector<int32_t>& talents) {
    // Effects are only collected here, source by source, and turned into attribute values by the
    // single call at the end. A new source has to be added before that call to count.
    AttributeUtility::Effects effects = AttributeUtility::GetEquipPropertyEffectsFromEquipment(gear.Equipment);
    const auto add = [&](const AttributeUtility::Effects& more) {
        effects.insert(effects.end(), more.begin(), more.end());
    };
    add(AttributeUtility::GetPropertyEffectsByAffixIDList(HeroDataHelper::GetAffixesIDFromTalent(gear.Hero)));
    // These are the owner's talents, handed in by the caller; the line above covers those that
    // belong to the hero itself.
    add(AttributeUtility::GetPropertyEffectsByAffixIDList(talents));
    add(AttributeUtility::GetPropertyEffectsByAffixIDList(HeroDataHelper::GetAffixesIDFromAwaken(gear.Hero)));
    if (gear.Weapon) add(WeaponHelper::GetWeaponPropertyEffects(gear.Weapon.Get()));
    add(HeroController::Instance().GetAllActiveHeroSkinProperty(gear.Hero->ID));
    for (const Ref<SkillStone>& stone : gear.SkillStones) add(SkillStoneHelper::GetAllPropertyEffects(stone.Get()));
    // The list can hold empty entries, which are skipped.
    for (const Ref<RetinueData>& retinue : RetinueController::Instance().ActiveRetinue())
        if (retinue) add(AttributeUtility::GetPropertyEffectsByAffixIDList(retinue->ActiveToHeroAffixesID()));
    return AttributeUtility::GetAllPropertyDataEffectFromExternal(gear.Hero.Get(), effects);
}

} // namespace

void HeroInfoOverviewMainView::Show(FightSlot slot, int32_t heroID) {
    const auto hero = HeroController::Instance().TryGetHeroData(heroID);
    // An ID that isn't found opens no window at all.
    if (!hero) return;
    const auto gear = Make<HeroGear>();
    gear->Hero = hero.Get();
    gear->Weapon = hero->CurEquippedWeapon();
    gear->SkillStones = hero->GetSkillStones();
    gear->Equipment = hero->Equipments();
    gear->Properties = AttributeUtility::GetPropertiesFromAll(heroID);
    UIManager::Instance().Show<HeroInfoOverviewMainView>(slot, gear);
}

void HeroInfoOverviewMainView::Show(FightSlot slot, const protocol::DeployHeroData& deployed, int32_t ownerLv,
                                    const std::vector<int32_t>& talents) {
    // The hero is an optional part of the deployed data; without it there is nothing to show and
    // no window opens.
    if (!deployed.Hero) return;
    const auto gear = Make<HeroGear>();
    gear->IsOwn = false;
    gear->Hero = Make<HeroData>(*deployed.Hero);
    if (deployed.Weapon) gear->Weapon = ToWeaponData(*deployed.Weapon);
    // A weapon that isn't configured is treated as no weapon, so both PropertiesOf and the weapon
    // cell pass over it.
    if (gear->Weapon && !gear->Weapon->IsConfigured()) gear->Weapon = nullptr;
    // The owner's level goes into the weapon here, and into the stones below, before PropertiesOf
    // reads their effects.
    if (gear->Weapon) gear->Weapon->SetOwnerCharacterLv(ownerLv);
    gear->SkillStones = ToSkillStoneList(deployed.SkillStones);
    for (const Ref<SkillStone>& stone : gear->SkillStones) stone->SetOwnerCharacterLv(ownerLv);
    for (const protocol::Equip& piece : deployed.Equipment) gear->Equipment.push_back(Make<EquipData>(piece));
    // Has to come last, because PropertiesOf reads the hero, weapon, stones and equipment set
    // above.
    gear->Properties = PropertiesOf(*gear, talents);
    UIManager::Instance().Show<HeroInfoOverviewMainView>(slot, gear);
}

void HeroInfoOverviewMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PlayerInfo::UI_HeroInfoOverviewMain>();
    // Set once, but gear_ is read on the click, so the popup shows the hero that the window was
    // last opened for.
    main_->m_BtnAttriDetail->OnClick().Set(
        Bind(this, [this] { AttributePopupView::ShowAttributeInfoFromData(gear_->Properties); }));
}

void HeroInfoOverviewMainView::OnShow() {
    const auto slot = Param<FightSlot>(0);
    gear_ = Param<Ref<HeroGear>>(1);
    // Without gear the window closes before any of the code below follows the pointer.
    if (!gear_) return CloseSelf();
    const HeroData* hero = gear_->Hero.Get();
    // The last page is for a hero without a slot: with four pages, None selects page 3. Other
    // slots select the page with their own number, so the pages have to follow the order of
    // FightSlot.
    main_->m_CtrlSlotType->SetSelectedIndex(slot == FightSlot::None ? main_->m_CtrlSlotType->PageCount() - 1
                                                                    : static_cast<int>(slot));
    main_->m_LoaderHeroIcon->SetUrl(hero->Icon(IconType::MiniIcon));
    main_->m_TxtHeroName->SetText(hero->Name());
    UiToolkitExtension::RefreshValue(main_->m_TxtLevel, "level", hero->Level);
    RefreshGear();
    RefreshAttribute();
}

// The cards of another player's items offer nothing to change.
void HeroInfoOverviewMainView::RefreshGear() {
    const auto openCard = [isAnother = !gear_->IsOwn](ui::Element& cell, StuffData* stuff) {
        // Cleared first, because a cell that is now empty would otherwise still open the card of
        // the item it showed before.
        cell.OnClick().Clear();
        if (!stuff) return;
        // The handler holds a reference of its own, so the item lives as long as the cell can open
        // its card.
        cell.OnClick().Set([isAnother, item = Ref<StuffData>(stuff)] {
            // Equipment has its own popup; items of other types go to the second one.
            if (item->Type == config::GoodsType::Equip)
                GeneralEquipmentPopupView::Show(item.Get());
            else
                GeneralSkillStonePopupView::Show(item.Get(), {}, isAnother);
        });
    };
    if (const auto cell = main_->m_WeaponCom->As<ui::General::UI_WeaponCom>()) {
        cell->SetVisible(gear_->Weapon != nullptr);
        if (gear_->Weapon) cell->RefreshAsGeneral(*gear_->Weapon, false);
        // Called even without a weapon, since the null clears the handler on the hidden cell.
        openCard(*cell, gear_->Weapon.Get());
    }

    const auto show = [&](ui::Element* element, StuffData* stuff, CultivateType type) {
        const auto cell = element->As<ui::General::UI_CultivateCom>();
        if (!cell) return;
        // Also called with a null item, so an empty slot is redrawn as well and doesn't keep its
        // last item.
        cell->Refresh(stuff, type, false);
        openCard(*cell, stuff);
    };
    const auto showStone = [&](ui::Element* element, config::SkillStoneType type) {
        // Stones are matched to cells by type and not by position in the list, so their order
        // doesn't matter; the first match is taken, and a missing type leaves the cell empty.
        const auto stone = std::ranges::find_if(gear_->SkillStones,
                                                [=](const auto& one) { return one && one->SkillStoneType() == type; });
        show(element, stone == gear_->SkillStones.end() ? nullptr : stone->Get(), CultivateType::BaseComInfo);
        // The window shows a single hero, so the stones don't name their owner.
        const auto slot = element->As<ui::General::UI_CultivateCom>();
        // The stone's component sits inside the cell's loader, which may hold nothing or another
        // component, so each step is checked before the page is set. This comes after show(),
        // which refreshes the cell.
        const auto content = slot ? slot->m_LoaderType->Component() : nullptr;
        if (const auto cell = content ? content->As<ui::General::UI_SkillStoneCom>() : nullptr)
            cell->m_CtrlShowHeroIcon->SetSelectedIndex(0);
    };
    showStone(main_->m_SmashSkillStone, config::SkillStoneType::Smash);
    showStone(main_->m_SpecialSkillStone, config::SkillStoneType::Special);
    showStone(main_->m_AmuletSkillStone, config::SkillStoneType::Amulet);

    const auto showPiece = [&](ui::Element* element, config::EquipType type) {
        // The same search as for the stones, by the part of the body that a piece belongs to.
        const auto piece =
            std::ranges::find_if(gear_->Equipment, [=](const auto& one) { return one && one->PartType == type; });
        show(element, piece == gear_->Equipment.end() ? nullptr : piece->Get(), CultivateType::EquipmentRegion);
    };
    showPiece(main_->m_Gloves, config::EquipType::Gloves);
    showPiece(main_->m_Shoes, config::EquipType::Boots);
    showPiece(main_->m_Helmet, config::EquipType::Helmet);
    showPiece(main_->m_Chest, config::EquipType::Chest);
    showPiece(main_->m_Pants, config::EquipType::Pants);
    showPiece(main_->m_Shoulder, config::EquipType::Shoulder);
}

void HeroInfoOverviewMainView::RefreshAttribute() {
    const auto show = [this](ui::PlayerInfo::UI_ComAttri& row, config::Attribute attribute) {
        // The name in the game data is a text key, so it goes through localization; the value is
        // formatted by attribute, with its default value at hand.
        row.m_TxtAttriName->SetText(LocalizedStr(config::GameDefEnumExtension::Text(attribute)));
        if (const auto entry = AttributeUtility::GetValueByAttribute(attribute, gear_->Properties))
            row.m_TxtAttriValue->SetText(
                AttributeUtility::GetPropertyShowString(attribute, entry->Value, entry->DefaultValue));
    };
    show(*main_->m_AttriMaxHp, config::Attribute::MaxHP);
    show(*main_->m_AttriArmor, config::Attribute::Armor);
    show(*main_->m_AttriAttack, config::Attribute::Attack);
    show(*main_->m_AttriScoreRate, config::Attribute::RoleScoreRate);
}

} // namespace client
