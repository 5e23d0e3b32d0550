// The dialogs, tips and masks that all features use.
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/ConnectTipsView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Common, Dialogs, None) {
    game.Tap("BtnClearArchive");
    tour.Visit(UIID::MessageBoxView, "question");
    game.Tap("TipButton");
    tour.Visit(UIID::MessageBoxView, "notice");
    MessageBoxView::ShowTips(config::MessageType::ShopPurchaseTokenNotEnough, tour.IsEnglish() ? "Gold" : "金币");
    tour.Look(UIID::TipsView, "", 0.7);
}

TOUR(Common, Masks, None) {
    WaitingMaskView::Show("tour");
    game.Run(2);
    tour.Look(UIID::WaitingMaskView);
    WaitingMaskView::Close("tour");
    ConnectTipsView::Show(2);
    tour.Visit(UIID::ConnectTipsView);
    ClickMaskWnd::Show();
    tour.Visit(UIID::ClickMaskWnd);
    LoadingView::Show(true)->SetProgressVisible(true);
    LoadingView::Show(true)->SetProgress(40);
    tour.Visit(UIID::LoadingView);
    TransitionView::Show(false);
    tour.Look(UIID::TransitionView);
    TransitionView::Close();
}

} // namespace client
