// Redeem codes.
#include "client/features/hall/redeem/views/SecretKeyView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Redeem, Codes, Beginner) {
    SecretKeyView::Show();
    tour.Look(UIID::SecretKeyView, "empty");
    game.Type("InputSecretKey", "LULLABY\nOWL\nWARMMILK");
    tour.Look(UIID::SecretKeyView, "codes");
    game.Tap("BtnCheck");
    tour.Look(UIID::GeneralRewardView, "code");
    game.BackOutUntil([&] { return game.IsOpen(UIID::RewardSecretResultView); });
    tour.Visit(UIID::RewardSecretResultView);
    SecretKeyView::Show();
    tour.Visit(UIID::SecretKeyView, "cooling down");
}

} // namespace client
