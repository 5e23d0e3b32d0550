/*
 * Checks how newly obtained portraits, cards and weapons are flagged as new, and how the flags go
 * away once the player has looked at them. Each test grants items by command, lets the requests
 * settle and compares the controllers' state with what was granted or viewed.
 */
#include "client/features/heroes/collection/BrochureController.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

using CollectionTest = BeginnerTest;

TEST_F(CollectionTest, APortraitIsNewUntilItIsSeenAndCanBeWorn) {
    AvatarAndPortraitController& avatars = AvatarAndPortraitController::Instance();
    // The portrait isn't owned yet, so the callback must not run; it fails the test if it does.
    CharacterController::Instance().RequestChangeHead(4, [] { ADD_FAILURE() << "not owned yet"; });
    game.Settle();
    game.Command("give $player CharacterPortrait 4 1");
    CharacterController::Instance().RequestChangeHead(4);
    game.Settle();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(CharacterController::Instance().Portrait().ID, 4);
    EXPECT_TRUE(avatars.IsPortraitNew(4));
    avatars.RemoveNewPortraitRedPoint(4);
    // The flag must stay cleared after a new login, not just in the running session.
    game.LogInAgain();
    EXPECT_FALSE(avatars.IsPortraitNew(4));
}

TEST_F(CollectionTest, CardsAndWeaponsAreNewUntilTheyAreViewed) {
    CardRelicController& cards = CardRelicController::Instance();
    BrochureController& brochure = BrochureController::Instance();
    const int32_t card = cards.GetCardRelicUnavailableList().at(0)->ID;
    game.Command(Format("give $player CardRelic {0} 1", card));
    game.Command("give $player Weapon 2 1");
    cards.AddUnlockShowCard(card);
    // The first pass finds both items new and ends by viewing them; the second finds them viewed.
    // The refresh comes before the checks so that they read the reloaded state.
    for (const bool isViewed : {false, true}) {
        EXPECT_EQ(game.HoldingsDifferences(), "");
        brochure.RequestRefreshCardRelicBrochureInfo();
        brochure.RequestRefreshWeaponBrochureInfo();
        game.Settle();
        EXPECT_EQ(cards.GetRelicCardByID(card)->IsViewed, isViewed);
        EXPECT_EQ(brochure.GetWeaponNewState(2), !isViewed);
        cards.RequestViewRelicCard({card});
        brochure.RequestCleanWeaponBrochureNewState({2});
        game.Settle();
    }
    // Viewing the card doesn't take it off this list.
    EXPECT_EQ(cards.UnlockShowCards(), std::set{card});
}

} // namespace
} // namespace client
