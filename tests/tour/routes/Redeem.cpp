// Redeem codes.
#include "client/features/hall/redeem/views/SecretKeyView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Redeem, Codes, Beginner) {
    SecretKeyView::Show();
    tour.Look("SecretKeyView", "empty");
    // The three codes go into one input, parted by line breaks, so a single check covers them all.
    game.Type("InputSecretKey", "LULLABY\nOWL\nWARMMILK");
    tour.Look("SecretKeyView", "codes");
    game.Tap("BtnCheck");
    tour.Look("GeneralRewardView", "code");
    // The rewards come first, so the route backs out of them until the result view is open.
    game.BackOutUntil([&] { return game.IsOpen("RewardSecretResultView"); });
    tour.Visit("RewardSecretResultView");
    // Opening the view again straight after a check catches it while it is cooling down.
    SecretKeyView::Show();
    tour.Visit("SecretKeyView", "cooling down");
}

} // namespace client
