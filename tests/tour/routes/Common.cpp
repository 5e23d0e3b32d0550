// The dialogs, tips and masks that all features use.
#include "client/run/MultiFightController.h"
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/ConnectTipsView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "tour/Tour.h"

namespace client {

// The question and the notice come from taps on the login screen, while the tip is opened directly
// with a word to put into its message.
TOUR(Common, Dialogs, None) {
    game.Tap("BtnClearArchive");
    tour.Visit("MessageBoxView", "question");
    game.Tap("TipButton");
    tour.Visit("MessageBoxView", "notice");
    MessageBoxView::ShowTips(config::MessageType::ShopPurchaseTokenNotEnough, tour.IsEnglish() ? "Gold" : "金币");
    tour.Look("TipsView", "", 0.7);
}

TOUR(Common, Masks, None) {
    WaitingMaskView::Show("tour");
    game.Run(2);
    tour.Look("WaitingMaskView");
    // Close repeats the key that was given to Show; the mask belongs to that key.
    WaitingMaskView::Close("tour");
    ConnectTipsView::Show(2);
    tour.Visit("ConnectTipsView");
    {
        MultiFightController::Instance().RoomID = 12;
        // The subscription lives until the end of this block, which keeps the outage notice apart
        // from the offer below. RoomID is set before it and stays set for that offer.
        const Subscription outage = MultiFightController::Instance().ShowOutage();
        game.Run(11);
        tour.Look("ConnectTipsView", "in a shared run");
    }
    MultiFightController::Instance().OfferToLeaveAlone();
    tour.Visit("MessageBoxView", "without teammates");
    ClickMaskWnd::Show();
    tour.Visit("ClickMaskWnd");
    // Show returns the view, so the second call reaches the same window to set its progress to 40.
    LoadingView::Show(true)->SetProgressVisible(true);
    LoadingView::Show(true)->SetProgress(40);
    tour.Visit("LoadingView");
    TransitionView::Show(false);
    tour.Look("TransitionView");
    TransitionView::Close();
}

} // namespace client
