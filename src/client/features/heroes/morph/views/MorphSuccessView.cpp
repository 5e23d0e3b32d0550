/*
 * Fills the result window after a morph with the morphed item, its names and elements before and
 * after, and the affix that the new level opened. The state before is not handed in; it is rebuilt
 * from the item with its level lowered by one. Rows are added transparent, and a hook in the
 * entrance transition later starts their cascade, which hiding stops. The caller's callback is
 * held from showing until the window closes itself.
 */
#include "client/features/heroes/morph/views/MorphSuccessView.h"

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/morph/views/MorphParts.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/Morph.h"

namespace client {

VIEW(MorphSuccessView)

void MorphSuccessView::Show(IMorphable& stuff, Action closeCall) {
    UIManager::Instance().Show<MorphSuccessView>(Ref<IMorphable>(&stuff), std::move(closeCall));
}

void MorphSuccessView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Morph::UI_MorphSuccessWnd>();
    main_->m_in->SetHook("Fx_Reset2",
                         Bind(this, [this] { resetEffect_.Play(main_->m_Fx_Reset2, "UEF_WeaponUpgrade_02", 1.62f); }));
    main_->m_in->SetHook("in", Bind<&MorphSuccessView::StartRows>(this));
}

void MorphSuccessView::OnShow() {
    closeCall_ = Param<Action>(1);
    const auto stuff = Param<Ref<IMorphable>>(0);
    if (!stuff) return;
    main_->m_Now->As<ui::General::UI_CultivateCom>()->Refresh(stuff, CultivateType::BaseComInfo, false);
    SelectPage(main_->m_ComMorph->As<ui::General::UI_ComMorph>()->m_CtrlMorphLv, stuff->MorphLv() - 1);
    ShowRows(*stuff);
}

void MorphSuccessView::ShowRows(const IMorphable& stuff) {
    // The level is lowered on a generated item, so the morphed one keeps its own: a stuff at level
    // 3 is compared with an old one at level 2.
    const Ref<IMorphable> old = Cast<IMorphable>(StuffFactory::Generate(stuff, false));
    old->SetMorphLv(stuff.MorphLv() - 1);

    ui::List& list = *main_->m_ListResult;
    list.RemoveChildrenToPool();
    const auto names = list.AddItemFromPool(ui::Morph::UI_ComNameItem::URL)->As<ui::Morph::UI_ComNameItem>();
    SelectPage(names->m_CtrlNameChange, stuff.MorphLv() == 1);
    ShowMorphNames(*names, *old, stuff);
    names->m_LoaderCurrentElement1->SetUrl(ElementIconOf(*old));
    names->m_TxtCurrentName1->SetText(old->Name());
    ShowMorphAffix(*list.AddItemFromPool(ui::Morph::UI_ComUnlockAttrItem::URL)->As<ui::Morph::UI_ComUnlockAttrItem>(),
                   stuff);
    // StartRows makes each row opaque when its turn in the cascade comes; without this the rows
    // would be visible before they slide in.
    for (const auto& row : list.Children()) row->SetAlpha(0);
}

void MorphSuccessView::StartRows() {
    rows_.Start(main_->m_ListResult->NumChildren(), "NextIn", [this](int index) {
        const auto row = main_->m_ListResult->GetChildAt(index);
        row->SetAlpha(1);
        return row->AsComponent()->GetTransition("in").Get();
    });
}

void MorphSuccessView::OnHide() {
    rows_.Stop();
    resetEffect_.Clear();
}

void MorphSuccessView::CloseSelf() {
    FGUIBase::CloseSelf();
    // Emptying the member before the call makes the callback run at most once per showing, even if
    // it closes the window again.
    if (const Action call = std::exchange(closeCall_, {})) call();
}

} // namespace client
