/*
 * Records the texts of CreateNumeric events to check which tips ItemUtility raises, outside a run
 * and within one.
 */
#include "ItemTest.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/presentation/NumericEvents.h"

namespace client {
namespace {

using ItemTipsTest = AdvancedTest;

TEST_F(ItemTipsTest, FloatOverThePlayerOnlyInARunAndOnlyTokensShowCounts) {
    std::vector<std::string> texts;
    const Subscription listening = EventDispatcher::Listen(
        EventDef::CreateNumeric, [&](const BattleFigureDesc& tip) { texts.push_back(tip.text); });
    const auto isShown = [&] {
        ItemUtility::ShowGetTokenTips(Token::Silver, 1);
        return !texts.empty();
    };
    EXPECT_FALSE(isShown());
    AdventureController::Instance().RequestStartFight(1);
    // The tip is tried again on each check until the battle accepts it, so several texts may pile
    // up; they are cleared before the real comparison.
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle() && isShown(); }));

    texts.clear();
    const Ref<StuffData> gold = Item(GoodsType::Token, 2, 5);
    const Ref<StuffData> fodder = Item(GoodsType::Fodder, 1, 5);
    ItemUtility::ShowGetItemTips(*gold);
    ItemUtility::ShowGetItemTips(*fodder);
    // A change of -3 gives the token tip -3 and, negated, the score tip 3. A change of 0 gives no
    // text from either call.
    for (const int32_t change : {-3, 0}) {
        ItemUtility::ShowGetTokenTips(Token::Dice, change);
        ItemUtility::ShowScoreTips(BattleFigureDesc::Style::Score, -change);
    }
    EXPECT_EQ(texts, (std::vector<std::string>{gold->Name() + " +5", fodder->Name(), "-3", "3"}));
}

} // namespace
} // namespace client
