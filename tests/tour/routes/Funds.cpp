// Monthly cards, growth funds, piggy banks and the gift for the first payment.
#include "client/features/shop/firstcharge/views/GiftBagFirstCharge2View.h"
#include "client/features/shop/firstcharge/views/GiftBagFirstChargeView.h"
#include "client/features/shop/growthfund/views/GrowthRewardView.h"
#include "client/features/shop/monthcards/MonthCards.h"
#include "client/features/shop/monthcards/views/BigMonthCardView.h"
#include "client/features/shop/monthcards/views/MiniMonthCardView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/piggybank/views/BattleBalancePiggyBankView.h"
#include "client/features/shop/piggybank/views/PiggyBankActivePopView.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/features/shop/store/ShopController.h"
#include "framework/mvc/UIManager.h"
#include "tour/Tour.h"

namespace client {

namespace {

// Finishes a purchase or a claim: waits for the reward window, confirms it and lets the items
// settle. Call it only where a reward is due, since it waits for the window to open. Without the
// last pause the next tap could come while the animation still runs.
void CloseRewards(TestGame& game) {
    game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); });
    game.Tap("yesBtn");
    game.Run(2); // until the item animation has ended
}

} // namespace

TOUR(Funds, MonthCards, Advanced) {
    for (const int offer : {11, 12, 13, 14}) game.Command("offer $player " + std::to_string(offer));
    // Offers can open windows of their own. The route therefore returns to the hall, waits for
    // more of them and returns once more, so that the hall is shown with nothing on top.
    game.Run(2);
    game.ReturnToHall();
    game.Run(6);
    game.ReturnToHall();
    tour.Look("HallView", "entries");
    game.Tap("BtnGiftBagEntry/BtnGiftBag");
    tour.Look("HallEntryExpandView");
    game.PressBack();
    // The gift is dereferenced, so it must be on offer by now. The steps below depend on each
    // other: the free card arrives by mail, taking it makes the daily reward claimable, and
    // claiming leads to the last state.
    BigMonthCardView::Show(*MonthCards::BigMonthCardTriggerGift());
    tour.Look("BigMonthCardView", "for-sale");
    game.Tap("BtnFree");
    tour.Look("FreeMonthCardMailView");
    game.Tap("BtnFreeGet");
    CloseRewards(game);
    tour.Look("BigMonthCardView", "to-claim");
    game.Tap("BigMonthCardCommodity/BtnGet");
    CloseRewards(game);
    tour.Look("BigMonthCardView", "claimed");
    game.PressBack();
    MiniMonthCardView::Show(*ShopController::Instance().GetCommodity(115));
    tour.Look("MiniMonthCardView", "for-sale");
    game.Tap("BtnBuy");
    CloseRewards(game);
    tour.Look("MiniMonthCardView", "active");
}

TOUR(Funds, Growth, Advanced) {
    // The offer opens the growth window by itself, which is why no Show call precedes the first
    // look.
    game.Command("offer $player 14");
    tour.Look("GrowthRewardActiveView");
    game.Tap("BtnCheck");
    tour.Look("GrowthRewardView", "free");
    game.Tap("BtnBuy2");
    CloseRewards(game);
    tour.Look("GrowthRewardView", "bought");
    game.Tap("ListLabel/1");
    tour.Look("GrowthRewardView", "next");
}

TOUR(Funds, PiggyBank, Advanced) {
    PiggyBankData& bank = *PiggyBankController::Instance().GetActivePiggyBank();
    PiggyBankActivePopView::Show(bank, {});
    tour.Look("PiggyBankActivePopView");
    // Closed through the manager, as the main view is to be shown without this window over it.
    UIManager::Instance().Close<PiggyBankActivePopView>();
    PiggyBankMainView::Show(bank);
    tour.Look("PiggyBankMainView", "filling");
    game.PressBack();
    // The value is changed in the controller's own record, after the main view was shown and
    // before the balance view reads it. That view is then looked at twice, early for its progress
    // and after 4 more for its button.
    bank.CurrentProcess = -1;
    BattleBalancePiggyBankView::Show(bank);
    tour.Look("BattleBalancePiggyBankView", "progress", 0.2);
    game.Run(4);
    tour.Look("BattleBalancePiggyBankView", "button");
    UIManager::Instance().Close<BattleBalancePiggyBankView>();
    game.Command("quest $player 451 Completed");
    game.LogInAgain();
    game.ReturnToHall();
    // The bank is asked for again, because the login may have replaced the record that the
    // reference above points to.
    PiggyBankMainView::Show(*PiggyBankController::Instance().GetActivePiggyBank());
    tour.Look("PiggyBankMainView", "full");
}

TOUR(Funds, FirstCharge, Advanced) {
    GiftBagFirstChargeView::Show();
    tour.Look("GiftBagFirstChargeView", "for-sale");
    game.Tap("BtnPlayVideo");
    tour.Look("PlayVideoView");
    game.Tap("BtnClose");
    // Closing the video asks for confirmation, and the purchase button can be reached only after
    // it.
    game.Tap("yesBtn");
    game.Tap("GiftBagFirstChargeView/BtnBuy");
    CloseRewards(game);
    tour.Look("GiftBagFirstChargeView", "bought");
    game.Tap("Lable2");
    tour.Look("GiftBagFirstChargeView", "more");
    game.PressBack();
    game.Command("offer $player 15");
    game.Run(4); // the window opens and moves to its entry
    // The first return clears what the offer opened, and the second clears what came up while
    // waiting.
    game.ReturnToHall();
    game.Run(4);
    game.ReturnToHall();
    // The gift is looked up by its type and dereferenced, so this has to come after the offer was
    // made.
    GiftBagFirstCharge2View::Show(
        *TriggerGiftController::Instance().GetTriggerGift(config::AutoEjectType::FirstCharge2));
    tour.Look("GiftBagFirstCharge2View");
}

} // namespace client
