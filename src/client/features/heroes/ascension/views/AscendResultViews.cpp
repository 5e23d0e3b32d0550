#include "client/features/heroes/ascension/views/AscendResultViews.h"

#include "client/features/heroes/ascension/views/AscendRows.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/GearCells.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/services/GrowthSound.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(WeaponAscendAttrView)
VIEW(RetinueAscendAttrView)
VIEW(SkillStoneAscendSuccessView)

using namespace ui::SkillStoneCultivation;

namespace {

void AddOpenedAffixes(ui::List& list, const AscendWrapper& item) {
    for (const AscendWrapper::NewAffix& affix : item.NewAffixesInfo(item.AscendID() - 1, item.AscendID())) {
        const auto row = list.AddItemFromPool(UI_AffixeItem_Weapon::URL)->As<UI_AffixeItem_Weapon>();
        SelectPage(row->m_CtrlUnlock, 1);
        SelectPage(row->m_CtrlQuality, affix.Quality);
        row->m_TxtAffixDesc->SetText(AffixText(affix.ID));
    }
}

} // namespace

void AscendResultView::Play(const Entrance& entrance) {
    PlayGrowthSound(Growth::Ascension);
    for (const Ref<ui::Element>& row : entrance.rows->Children()) row->SetAlpha(0);
    entrance.transition->TrySetHook(entrance.rowsLabel, Bind(this, [this, rows = entrance.rows] { Reveal(*rows); }));
    entrance.transition->TrySetHook(entrance.glowLabel, Bind(this, [this, graph = entrance.glow] {
                                        glow_.Play(graph, "UEF_WeaponUpgrade_02", 1.62f);
                                    }));
}

void AscendResultView::Reveal(ui::List& rows) {
    cascade_.Start(rows.NumChildren(), "NextIn", [&rows](int index) -> ui::Transition* {
        ui::Component* row = rows.GetChildAt(index)->AsComponent();
        const auto in = row->GetTransition("in");
        if (!in) row->SetAlpha(1);
        // The lock of a new affix opens once the row is there.
        if (const auto unlock = row->GetTransition("AnimUnlock"); unlock && in) unlock->Play(1, in->TotalDuration());
        return in;
    });
}

void AscendResultView::OnHide() {
    cascade_.Stop();
    glow_.Clear();
    if (const auto onClose = Param<Action>(1)) onClose();
}

void WeaponAscendAttrView::Show(int64_t weaponUID, Action onClose) {
    UIManager::Instance().Show<WeaponAscendAttrView>(weaponUID, std::move(onClose));
}

void WeaponAscendAttrView::OnShow() {
    AscendResultView::OnShow();
    const auto main = ContentPanel()->As<UI_WeaponAscendAttrView>();
    const Ref<Weapon> weapon = WeaponController::Instance().GetWeaponByUid(Param<int64_t>(0)).Get();
    main->m_ListAddAttribute->RemoveChildrenToPool();
    if (!weapon) return;
    main->m_WeaponSlot->As<ui::General::UI_CultivateCom>()->RefreshAsWeapon(*weapon, false);

    const auto before = weapon->GetWeaponAttrs(weapon->StrengthenLevel, weapon->AscendID - 1);
    const auto now = weapon->WeaponAttr();
    for (const WeaponAttr& attr : now) {
        const auto old = std::ranges::find(before, attr.Attribute, &WeaponAttr::Attribute);
        if (old != before.end() && old->AttributeShowNum() == attr.AttributeShowNum()) continue;
        const auto row = main->m_ListAddAttribute->AddItemFromPool(UI_AttributeItem_Weapon::URL);
        SelectPage(row->As<UI_AttributeItem_Weapon>()->m_CtrlWndType, 1);
        row->As<UI_AttributeItem_Weapon>()->RefreshBasicAttr(attr, old == before.end() ? nullptr : &*old);
    }
    AddOpenedAffixes(*main->m_ListAddAttribute, *AscendWrapper::Of(*weapon));
    Play({main->m_in, "ItemIn", "fx", main->m_ListAddAttribute, main->m_fx_IconLight});
}

void RetinueAscendAttrView::Show(int64_t retinueUID, Action onClose) {
    UIManager::Instance().Show<RetinueAscendAttrView>(retinueUID, std::move(onClose));
}

void RetinueAscendAttrView::OnShow() {
    AscendResultView::OnShow();
    const auto main = ContentPanel()->As<UI_RetinueAscendAttrView>();
    const Ref<RetinueData> retinue = RetinueController::Instance().GetRetinueDataByUID(Param<int64_t>(0)).Get();
    main->m_ListAddAttribute->RemoveChildrenToPool();
    if (!retinue) return;
    main->m_RetinueSlot->As<ui::General::UI_CultivateCom>()->Refresh(retinue, CultivateType::BaseComInfo, false);

    const auto ratesAt = [&](int32_t ascendID) {
        return RetinueController::GetAttributeByIDAndAscendID(retinue->RetinueID(), ascendID);
    };
    const auto before = ratesAt(retinue->AscendID() - 1);
    for (const RetinueAttr& rate : ratesAt(retinue->AscendID())) {
        const auto old = std::ranges::find(before, rate.AttributeType, &RetinueAttr::AttributeType);
        const bool isNew = old == before.end();
        // Listed only if it changes in both roles.
        if (!isNew && (old->FightValue == rate.FightValue || old->SupportValue == rate.SupportValue)) continue;
        const auto row = main->m_ListAddAttribute->AddItemFromPool(UI_ComRetinueAttributeItem::URL)
                             ->As<UI_ComRetinueAttributeItem>();
        SelectPage(row->m_CtrlWndType, 1);
        row->Refresh(isNew ? nullptr : &*old, rate, 1);
    }
    AddOpenedAffixes(*main->m_ListAddAttribute, *AscendWrapper::Of(*retinue));
    Play({main->m_in, "ItemIn", "fx", main->m_ListAddAttribute, main->m_fx_IconLight});
}

void SkillStoneAscendSuccessView::Show(SkillStone& now, Action closeCall) {
    HeroController::Instance().SendCmd(UICMD::SetModelVisible, false);
    UIManager::Instance().Show<SkillStoneAscendSuccessView>(Ref<SkillStone>(&now), std::move(closeCall));
}

void SkillStoneAscendSuccessView::OnShow() {
    AscendResultView::OnShow();
    const auto main = ContentPanel()->As<UI_SkillStoneAscendSuccessWnd>();
    const auto stone = Param<Ref<SkillStone>>(0);
    main->m_ListResult->RemoveChildrenToPool();
    if (!stone) return;
    main->m_Now->As<ui::General::UI_SkillStoneCom>()->Refresh(stone.Get());
    const Ref<AscendWrapper> item = AscendWrapper::Of(*stone);
    AscendRows::AddGrowth(*main->m_ListResult, *item, item->AscendID() - 1, item->AscendID(), true);
    Play({main->m_in, "in", "Fx_Reset2", main->m_ListResult, main->m_Fx_Reset2});
}

} // namespace client
