// The advanced player has three copies each of the retinues 1 to 3, and an empty line-up.
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/retinues/views/RetinueCells.h"
#include "client/features/heroes/retinues/views/RetinueListViews.h"
#include "client/features/heroes/retinues/views/RetinueMainView.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

// Both helpers flatten what they read into short strings, so one comparison covers the kinds,
// their order and their state.
struct RetinueViewsTest : AdvancedTest {
    // The kinds that the open selection offers, in order.
    std::string Offered() const {
        std::string kinds;
        const auto& list = dynamic_cast<ui::List&>(*game.Find("RetinueSelectView/ListSelector"));
        for (const auto& card : list.Children()) {
            const auto cell = card->As<ui::Retinue::UI_ComRetinueSelector>();
            const auto retinue = cell->m_ComCultivate->As<ui::General::UI_ComRetinue>()->Stuff();
            // An entry is the kind, a colon, the page of the state controller and a space. With
            // one-digit numbers that makes four characters, so the first 16 characters are the
            // first four cards.
            kinds += Format("{0}:{1} ", retinue->RetinueID(), cell->m_CtrlState->SelectedIndex());
        }
        return kinds;
    }
    // Gives one character for each place, the main one first and a dash where the place is empty.
    // "1-3" means kind 1 in the main place, an empty helper place and kind 3 in the last.
    static std::string LineUp() {
        std::string kinds;
        for (const Ref<RetinueData>& one : RetinueController::Instance().ActiveRetinue())
            kinds += one ? std::to_string(one->RetinueID()) : "-";
        return kinds;
    }
};

using BeginnerRetinueViewsTest = BeginnerTest;

TEST_F(BeginnerRetinueViewsTest, AnEmptyPlaceLeadsToNewCompanionsIfNoneFits) {
    RetinueMainView::Show();
    EXPECT_TRUE(game.Find("BtnGetRetinue"));
    // With nothing to offer, the tap skips the selection and goes straight to the goods popup.
    game.Tap("ComMainSlot");
    EXPECT_FALSE(game.IsOpen("RetinueSelectView"));
    EXPECT_TRUE(game.IsOpen("GoodsPopupView"));
}

TEST_F(RetinueViewsTest, FillReplaceAndEmptyTheLineUp) {
    RetinueMainView::Show();
    EXPECT_FALSE(game.Find("BtnGetRetinue")) << "there are no more to find";
    game.Tap("ComMainSlot");
    EXPECT_EQ(Offered().substr(0, 16), "1:2 1:2 1:2 2:2 ");
    game.RefuseNext("SetRetinue");
    game.Tap("ListSelector/0/BtnRetinueFight");
    EXPECT_TRUE(game.IsOpen("RetinueSelectView")) << "a refused choice can be repeated";
    game.Tap("ListSelector/0/BtnRetinueFight");
    EXPECT_FALSE(game.IsOpen("RetinueSelectView"));
    EXPECT_EQ(LineUp(), "1--");

    // Helper place 1 is the third in the line-up. All three copies of kind 1 are gone from the
    // offer because one of them already fights, so it begins with kind 2.
    game.Tap("ListHelperSlots/1");
    EXPECT_EQ(Offered().substr(0, 4), "2:2 ") << "one of a kind that is in the line-up was offered";
    game.Tap("ListSelector/0/BtnRetinueFight");
    EXPECT_EQ(LineUp(), "1-2");

    // Its own copies may take its place, those of the fighting one may not.
    game.Tap("ListHelperSlots/1");
    game.Tap("ListBtn/1");
    EXPECT_EQ(Offered().substr(0, 16), "2:1 2:3 2:3 3:3 ");
    // The three copies of kind 2 come first, so entry 3 is the first card of kind 3 and turns
    // "1-2" into "1-3".
    game.Tap("ListSelector/3/BtnRetinueReplace");
    EXPECT_EQ(LineUp(), "1-3");
    EXPECT_FALSE(game.IsOpen("GeneralRetinuePopup"));

    game.Tap("ComMainSlot");
    // Emptying the main place leaves the others where they are: "1-3" becomes "--3", with no
    // helper moving up.
    game.Tap("ListBtn/0");
    EXPECT_EQ(LineUp(), "--3");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RetinueViewsTest, ALookIntoTheBagTakesTheNewTagOffItsButton) {
    // Looks the button up at each call, so the page is current even after views have opened and
    // closed over it.
    const auto page = [&](const char* name) {
        return game.Find("BtnRetinueBag")->AsComponent()->GetController(name)->SelectedIndex();
    };
    RetinueMainView::Show();
    // Every retinue is marked new and then the last one is unmarked again, so the tag has to come
    // from the others.
    for (const auto& [uid, retinue] : RetinueController::Instance().Model().UIDToRetinueData())
        RetinueController::Instance().AddNew(*retinue);
    RetinueController::Instance().RemoveNewState(*RetinueController::Instance().GetAllRetinueData().back());
    game.Run(0.1);
    EXPECT_EQ(page("CtrlHasNew"), 1);
    EXPECT_EQ(page("CtrlRedPoint"), 1);
    game.Tap("BtnRetinueBag");
    game.PressBack();
    // The two controllers part ways here: a visit to the bag resets the new tag, but the red point
    // stays on.
    EXPECT_EQ(page("CtrlHasNew"), 0);
    EXPECT_EQ(page("CtrlRedPoint"), 1) << "the best one wasn't looked at";
}

TEST_F(RetinueViewsTest, TheBagShowsOneTypeOrAll) {
    RetinueBagView::Show();
    const auto count = [&] { return dynamic_cast<ui::List&>(*game.Find("ListBag")).NumItems(); };
    // Three kinds with three copies each.
    EXPECT_EQ(count(), 9);
    // Each pair is a filter entry and the count it should leave. Entry 2 comes twice in a row to
    // show that choosing it again does not switch it off, and entry 0 comes last to bring all nine
    // back after a narrower choice.
    for (const auto& [entry, expected] : {std::pair(2, 3), std::pair(2, 3), std::pair(3, 3), std::pair(0, 9)}) {
        game.Tap("BtnRetinueFilterFold");
        game.Tap(Format("ListFilterPanel/{0}", entry));
        EXPECT_EQ(count(), expected) << entry;
    }
}

} // namespace
} // namespace client
