/*
 * Checks the tutorial with small tables of its own. Teach replaces the rows, an occasion is
 * triggered, and the rows whose conditions hold carry out their results in order. FindGuideID
 * tells whether a guide is still to be done, so it turns false when the guide finishes. One test
 * leaves the tables alone and looks at the hand that points at buttons in the hall.
 */
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/guide/GuidePointer.h"
#include "client/progress/Progress.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Sample.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"

namespace client {

namespace {

// Holds references to the two singletons: the manager runs the guides, and the controller keeps
// the progress shared with the server.
struct GuideTest : BeginnerTest {
    // Replaces the tutorial by these rows.
    void Teach(std::string_view rows) {
        config::UseSampleWith({{"GuideTrigger", std::string(rows)}});
        // Has to follow the new rows, because the manager builds its guides from the table.
        manager.InitGuideData();
    }
    // The selected page of a controller in the hall, which is what SwitchControl changes.
    static int HallPage(std::string_view controller) {
        const auto hall = UIManager::Instance().GetUI<FGUIBase>(NamedView("HallView"));
        return hall->ContentPanel()->GetController(controller)->SelectedIndex();
    }
    static void ChangeScreen() { GuideManager::Trigger(GuideOccasion::UIChanged); }

    GuideManager& manager = GuideManager::Instance();
    GuideController& progress = GuideController::Instance();
};

} // namespace

TEST_F(GuideTest, AStartedGuideGoesOnAtOnceAndItsEndReachesTheServer) {
    // Row 911 finishes guide 91 and starts 90. Row 902 waits until 91 is gone and then switches
    // the page. Row 901 ends guide 90 after a weapon was strengthened.
    Teach(R"(
        {"ID": 901, "Guide": 90, "Priority": 3, "Occasion": "StrengthenWeaponSuccess", "Condition": [{"Condition": "WeaponStrengthenCount", "Operator": "GreaterOrEqual", "CompareParam1": 1}], "Result": [{"Result": "GuideFinish", "ResultParam1": 90}]},
        {"ID": 902, "Guide": 90, "Priority": 2, "Occasion": "UIChanged", "ConditionRelation": true, "Condition": [{"Condition": "RemainGuideID", "ConditionParam1": "91", "Operator": "IsNot"}], "Result": [{"Result": "SwitchControl", "ResultParam1": 1, "ResultParam2": "Hall/Main/ctrlGuideLvUp"}]},
        {"ID": 911, "Guide": 91, "Priority": 1, "Occasion": "UIChanged", "Result": [{"Result": "GuideFinish", "ResultParam1": 91}, {"Result": "GuideStart", "ResultParam1": 90}]})");
    // One trigger is enough for both: 91 ends, and 90 takes its first step without waiting for
    // another change of screen.
    ChangeScreen();
    EXPECT_EQ(HallPage("ctrlGuideLvUp"), 1);
    EXPECT_FALSE(manager.FindGuideID(91));

    game.RefuseNext("SetGuideProgress");
    // Set before the trigger, since the row asks for a count of at least 1.
    progress.WeaponStrengthenTimes() = 1;
    GuideManager::Trigger(GuideOccasion::StrengthenWeaponSuccess);
    game.Settle();
    // The client goes on without the guide although the server refused to store its end.
    EXPECT_FALSE(manager.FindGuideID(90));
    // What the server refused is sent again when the player comes back to the map
    game.Tap("BtnHero");
    game.Tap("BtnAdventure");
    progress.RequestGetGuideFinished();
    game.Settle();
    // After the login the progress comes from the server, so this shows that the repeated request
    // arrived.
    game.LogInAgain();
    EXPECT_TRUE(progress.IsGuideFinished(90) && progress.IsGuideFinished(91));
}

TEST_F(GuideTest, TheHandPointsAtItsTarget) {
    const auto hall = UIManager::Instance().GetUI<FGUIBase>(NamedView("HallView"));
    for (const auto& [name, controller] : // below and above their targets
         {std::pair("pointQuests", "ctrlGuideLvUp"), {"pointBack", "CtrlGuideTableBack"}}) {
        const auto pointer = hall->ContentPanel()->GetChild<ui::General::UI_GuidePointer>(name);
        // Page 1 shows the pointer.
        hall->ContentPanel()->GetController(controller)->SetSelectedIndex(1);
        game.Run(0.1);
        ui::Element& hand = *pointer->m_finger;
        const ui::Element& target = *pointer->FindTarget();
        // Hand and target have different parents, so both are compared in the coordinates of the
        // root.
        const Rect box = Rect::Of(target.LocalToRoot(), target.Size());
        // The pivot marks the fingertip, which must lie on the target.
        EXPECT_TRUE(box.Contains(hand.LocalToRoot(hand.Size() * hand.Pivot()))) << name;
        // The box is made 10 smaller on each side; the middle of the hand must stay outside it.
        EXPECT_FALSE(box.Grown(-10).Contains(hand.GetMiddlePos())) << name; // its caption stays readable

        EXPECT_EQ(pointer->Alpha(), 1) << name;
        // A message box covers the hall, so the hand has to vanish and return once the box is
        // closed.
        MessageBoxView::Show(config::MessageType::KidAlert);
        game.Run(1);
        EXPECT_EQ(pointer->Alpha(), 0) << name;
        MessageBoxView::CloseAndClear();
        game.Run(0.1);
        EXPECT_EQ(pointer->Alpha(), 1) << name;
    }
}

TEST_F(GuideTest, BrokenStepsNeitherStopTheTutorialNorTheGame) {
    // Guide 90 asks for a token that doesn't exist, so its condition fails. Guide 91 has five
    // results with wrong targets before its end, which must be reached all the same.
    Teach(R"(
        {"ID": 901, "Guide": 90, "Priority": 1, "Occasion": "UIChanged", "ConditionRelation": true, "Condition": [{"Condition": "OwnToken", "ConditionParam1": "Nonsense", "Operator": "Greater"}], "Result": [{"Result": "GuideFinish", "ResultParam1": 90}]},
        {"ID": 911, "Guide": 91, "Priority": 2, "Occasion": "UIChanged", "Result": [
            {"Result": "SwitchControl", "ResultParam1": 1, "ResultParam2": "Nowhere/Main/x"}, {"Result": "SwitchControl", "ResultParam1": 1, "ResultParam2": "Hall/Main/missing"},
            {"Result": "SwitchControl", "ResultParam1": 999, "ResultParam2": "Hall/Main/ctrlGuideLvUp"}, {"Result": "SwitchControl", "ResultParam1": 1, "ResultParam2": "ShopView/Else/x", "ResultParam3": "1"},
            {"Result": "OpenUI", "ResultParam2": "Nowhere/Main"}, {"Result": "GuideFinish", "ResultParam1": 91}]},
        {"ID": 921, "Guide": 92, "Priority": 3, "Occasion": "UIChanged", "Result": [{"Result": "GuideStart", "ResultParam1": 93}]},
        {"ID": 931, "Guide": 93, "Priority": 4, "Occasion": "UIChanged", "Result": [{"Result": "GuideStart", "ResultParam1": 92}]})");
    // The call must return in spite of them.
    ChangeScreen(); // the last two start each other for ever
    EXPECT_TRUE(manager.FindGuideID(90));
    EXPECT_FALSE(manager.FindGuideID(91));
    // The hall still answers a tap, and nothing was thrown on the way.
    game.Tap("BtnHero");
    EXPECT_TRUE(game.TakeExceptions().empty());
}

TEST_F(GuideTest, TheHallTeachesNothingWhileARunIsAboutToGoOn) {
    Teach(
        R"({"ID": 901, "Guide": 90, "Priority": 1, "Occasion": "UIChanged", "Result": [{"Result": "GuideFinish", "ResultParam1": 90}]})");
    // The row has no condition, so this flag alone holds it back.
    manager.WillResumeFight = true;
    ChangeScreen();
    EXPECT_TRUE(manager.FindGuideID(90));
    manager.WillResumeFight = false;
    // The same trigger as before now finishes the guide: it was put off, not lost.
    ChangeScreen();
    EXPECT_FALSE(manager.FindGuideID(90));
}

} // namespace client
