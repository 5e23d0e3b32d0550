#include "client/features/heroes/views/HeroInfoOverviewMainView.h"

#include "client/features/attributes/AttributeUtility.h"
#include "client/features/cells/CultivateCom.h"
#include "client/features/cells/ItemCells.h"
#include "client/features/equipment/EquipData.h"
#include "client/features/heroes/HeroController.h"
#include "client/features/heroes/HeroData.h"
#include "client/features/heroes/views/AttributePopupView.h"
#include "client/features/pointsrace/PointsRaceModel.h"
#include "client/features/stones/SkillStone.h"
#include "client/features/weapons/Weapon.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"
#include "ui/PlayerInfo.h"

#include <algorithm>

namespace client {

VIEW(HeroInfoOverviewMainView)

void HeroInfoOverviewMainView::Show(FightSlot slot, int32_t heroID) {
    const auto hero = HeroController::Instance().TryGetHeroData(heroID);
    if (hero) UIManager::Instance().Show(UIID::HeroInfoOverviewMainView, slot, heroID);
}

void HeroInfoOverviewMainView::OnBind(ui::Component& pane) {
    FGUIBase::OnBind(pane);
    main_ = pane.As<ui::PlayerInfo::UI_HeroInfoOverviewMain>();
    main_->m_BtnAttriDetail->OnClick().Set(
        Bind(this, [this] { AttributePopupView::ShowAttributeInfoFromData(properties_); }));
}

void HeroInfoOverviewMainView::OnShow() {
    FGUIBase::OnShow();
    const auto slot = Param<FightSlot>(0);
    const auto hero = HeroController::Instance().TryGetHeroData(Param<int32_t>(1));
    if (!hero) return CloseSelf();
    main_->m_CtrlSlotType->SetSelectedIndex(slot == FightSlot::None ? main_->m_CtrlSlotType->PageCount() - 1
                                                                    : static_cast<int>(slot));
    main_->m_LoaderHeroIcon->SetUrl(hero->Icon(IconType::MiniIcon));
    main_->m_TxtHeroName->SetText(hero->Name());
    UiToolkitExtension::RefreshValue(main_->m_TxtLevel, "level", hero->Level);
    RefreshGear(*hero);
    properties_ = AttributeUtility::GetPropertiesFromAll(hero->ID);
    RefreshAttribute();
}

void HeroInfoOverviewMainView::RefreshGear(const HeroData& hero) {
    using ui::General::UI_CultivateCom;
    if (const auto cell = main_->m_WeaponCom->As<ui::General::UI_WeaponCom>())
        if (const Ref<Weapon> weapon = hero.CurEquippedWeapon()) cell->RefreshAsGeneral(*weapon, true);

    const auto show = [](ui::Element* element, StuffData* stuff, CultivateType type) {
        if (const auto cell = element->As<UI_CultivateCom>()) cell->Refresh(stuff, type, stuff != nullptr);
    };
    const std::array stones{main_->m_SmashSkillStone.Get(), main_->m_SpecialSkillStone.Get(),
                            main_->m_AmuletSkillStone.Get()};
    for (size_t i = 0; i < stones.size(); i++)
        show(stones[i], hero.GetEquippedSkillStoneByType(HeroData::StoneSlots[i]), CultivateType::BaseComInfo);

    const std::vector<Ref<EquipData>> pieces = hero.Equipments();
    const auto showPiece = [&](ui::Element* element, config::EquipType type) {
        const auto piece = std::ranges::find_if(pieces, [=](const auto& one) { return one && one->PartType == type; });
        show(element, piece == pieces.end() ? nullptr : piece->Get(), CultivateType::EquipmentRegion);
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
        row.m_TxtAttriName->SetText(LocalizedStr(config::GameDefEnumExtension::Text(attribute)));
        if (const auto entry = AttributeUtility::GetValueByAttribute(attribute, properties_))
            row.m_TxtAttriValue->SetText(
                AttributeUtility::GetPropertyShowString(attribute, entry->Value, entry->DefaultValue));
    };
    show(*main_->m_AttriMaxHp, config::Attribute::MaxHP);
    show(*main_->m_AttriArmor, config::Attribute::Armor);
    show(*main_->m_AttriAttack, config::Attribute::Attack);
    show(*main_->m_AttriScoreRate, config::Attribute::RoleScoreRate);
}

} // namespace client
