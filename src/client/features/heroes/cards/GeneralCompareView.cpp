#include "client/features/heroes/cards/GeneralCompareView.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/CompareInfo.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/popups/PopupEvents.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(GeneralCompareView, UICMD::TurnOnReplaceBtnInGeneralCompareView)

namespace {

Ref<StuffData> WornCounterpart(const StuffData& stuff) {
    const auto hero = HeroController::Instance().GetFightHeroData();
    if (!hero) return nullptr;
    if (stuff.Type == config::GoodsType::Weapon) return hero->CurEquippedWeapon();
    const auto* stone = dynamic_cast<const SkillStoneBase*>(&stuff);
    return stone ? hero->GetEquippedSkillStoneByType(stone->SkillStoneType()).Get() : nullptr;
}

} // namespace

void GeneralCompareView::Show(StuffData& left, StuffData& right) {
    UIManager::Instance().Show<GeneralCompareView>(Ref<StuffData>(&left), Ref<StuffData>(&right));
}

void GeneralCompareView::ShowFightHeroStuffCompareTo(StuffData& right) {
    if (const Ref<StuffData> left = WornCounterpart(right))
        Show(*left, right);
    else
        GAME_ERROR("获取不到出战英雄相关{0}类型装备", right.Type);
}

void GeneralCompareView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GeneralCompareView>();
    main_->m_BtnClose->OnClick().Set(Bind<&GeneralCompareView::CloseSelf>(this));
}

void GeneralCompareView::OnShow() {
    main_->m_Left->RefreshNotInBagType(Param<Ref<StuffData>>(0).Get());
    main_->m_Right->RefreshNotInBagType(Param<Ref<StuffData>>(1).Get());
}

void GeneralCompareView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::TurnOnReplaceBtnInGeneralCompareView) return;
    SelectPage(main_->m_Right->m_CtrlShowOperation, 1);
    SelectPage(main_->m_Right->m_CtrlBtn, 3);
    main_->m_Right->m_BtnReplace->OnClick().Set(cmd.Arg(UICMD::TurnOnReplaceBtnInGeneralCompareView));
}

} // namespace client
