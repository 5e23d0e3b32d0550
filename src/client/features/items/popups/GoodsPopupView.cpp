#include "client/features/items/popups/GoodsPopupView.h"

#include "client/features/items/cards/GoodsCard.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/popups/PopupEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(GoodsPopupView, UICMD::RefreshGoodsPopupInfo)

void GoodsPopupView::Show(StuffData& stuff) {
    Show(stuff, false, 0);
}

void GoodsPopupView::Show(StuffData& stuff, bool hideBg, int32_t yPosPivot) {
    if (stuff.IsConfigured()) UIManager::Instance().Show<GoodsPopupView>(Ref<StuffData>(&stuff), hideBg, yPosPivot);
}

void GoodsPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GoodsMsgWnd>();
    main_->OnSizeChanged().Add(Bind<&GoodsPopupView::PlaceCard>(this));
    main_->m_GoodsMsgCom->OnSizeChanged().Add(Bind<&GoodsPopupView::PlaceCard>(this));
}

void GoodsPopupView::OnShow() {
    const auto stuff = Param<Ref<StuffData>>(0);
    SelectPage(main_->m_ctrlBG, Param<bool>(1));
    yPivot_ = Param<int32_t>(2);
    homePosition_ = main_->Position();
    if (stuff) Refresh(StuffFactory::Generate(*stuff, false).Get());
}

void GoodsPopupView::OnHide() {
    main_->SetPosition(homePosition_);
    ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::GoodsMsgWndShow);
}

void GoodsPopupView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshGoodsPopupInfo) Refresh(cmd.Arg(UICMD::RefreshGoodsPopupInfo).Get());
}

void GoodsPopupView::Refresh(StuffData* stuff) {
    if (!stuff || !stuff->IsConfigured()) return;
    main_->m_GoodsMsgCom->Rfs(*stuff, Bind<&GoodsPopupView::CloseSelf>(this));
    PlaceCard();
    if (stuff->Type == config::GoodsType::Fodder)
        ConditionTypeParamHelper::SetValue(config::GuideConditionType::GoodsMsgWndShow, stuff->ID);
}

void GoodsPopupView::PlaceCard() {
    ui::Element& card = *main_->m_GoodsMsgCom;
    card.SetY(yPivot_ != 0 ? static_cast<float>(yPivot_) - card.Height() : (main_->Height() - card.Height()) / 2);
    constexpr float Gap = 28;
    if (ui::Element* hint = main_->GetChild("hint").Get())
        hint->SetY(std::min(card.Y() + card.Height() + Gap, main_->Height() - hint->Height()));
}

} // namespace client
