// The help window with its blurred background, the decorators, and the tutorial's table of facts.
#include "client/features/adventure/map/views/StartFightBtnDecorator.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/views/PlayerIconDecorator.h"
#include "client/features/daily/activities/views/TimeDecorator.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/heroes/roster/HeroLevelCalculator.h"
#include "client/features/heroes/roster/views/HeroUpgrade.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/kit/KitTest.h"
#include "client/services/UIPackageManager.h"
#include "client/ui/common/TransitionView.h"
#include "config/DataTableManager.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/RelativeOpenDateInfo.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"
#include "platform/draw/Picture.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Members.h"

namespace client {
namespace {

// Checks small components mostly through the pages of their controllers and the texts they show.
// Decorators are attached to components made by Create, then the data behind them is changed and
// the page is read again. The help tests work on open windows instead, and compare the blurred
// picture behind the help with the screen. The guide facts are read back through typed variables.
struct SmallPartsTest : KitTest {
    static Ref<ui::Component> Create(const std::string& package, std::string_view item) {
        // The package and those it depends on have to be loaded before an item can be created from
        // it by name.
        UIPackageManager::Instance().AddPackageWithDependency(package);
        return ui::Package::Create(package, item);
    }
    static int Page(const ui::Component& component, std::string_view controller) {
        return component.GetController(controller)->SelectedIndex();
    }
};

TEST_F(SmallPartsTest, HelpShowsOneTopicAtATimeOverABlurredScreen) {
    HelpView::Show(config::HelpType::GameHelp);
    game.Run(0.5);
    EXPECT_TRUE(game.Shows("Changing Heroes"));
    // The index among the root's children gives the drawing order: a higher one lies further in
    // front. Both views must be open when this is called.
    const auto depth = [](NamedView view) {
        return ui::Root::Inst().GetChildIndex(UIManager::Instance().GetUI<FGUIBase>(view)->Win());
    };
    // The blur has to lie directly beneath the help. With another window between the two, that
    // window would stay sharp.
    EXPECT_EQ(depth("BlurEffectView"), depth("HelpView") - 1);
    game.Tap("ButtonClose");
    EXPECT_FALSE(game.IsOpen("BlurEffectView"));

    HelpView::Show(config::HelpType::ForgeHelp);
    game.Run(0.5);
    EXPECT_TRUE(game.Shows("Mending"));
    EXPECT_FALSE(game.Shows("Once Asleep"));
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("HelpView"));
}

TEST_F(SmallPartsTest, TheBlurredPictureFollowsTheWindowsSize) {
    HelpView::Show(config::HelpType::GameHelp);
    game.Run(0.5);
    // One size is wider than high (1600 / 960 = 1.67) and the other higher than wide (540 / 960 =
    // 0.56), so a picture kept from the earlier size would miss the tolerance of 0.02 by far.
    for (const auto& [width, height] : {std::pair(1600, 960), std::pair(540, 960)}) {
        Screen::SetSize(width, height);
        game.Run(0.5);
        const auto blur = UIManager::Instance().GetUI<FGUIBase>(NamedView("BlurEffectView"));
        const ui::Loader& shown = *blur->ContentPanel()->GetChild<ui::Loader>("BlurHold");
        const Picture& still = *shown.Picture().picture;
        // Two ratios are compared: this one shows that the picture isn't stretched in its loader,
        // the next that the loader has the shape of the screen.
        EXPECT_NEAR(shown.Width() / shown.Height(),
                    static_cast<float>(still.Width()) / static_cast<float>(still.Height()), 0.02f);
        EXPECT_NEAR(shown.Width() / shown.Height(), static_cast<float>(width) / static_cast<float>(height), 0.02f);
    }
}

TEST_F(SmallPartsTest, ATransitionDoesntStayInTheBlurredPicture) {
    const auto red = [] { // of the middle
        const auto blur = UIManager::Instance().GetUI<FGUIBase>(NamedView("BlurEffectView"));
        // The view is looked up on each call, since the help is closed and opened again between
        // the readings.
        const Ref<Picture> still = blur->ContentPanel()->GetChild<ui::Loader>("BlurHold")->Picture().picture;
        return still->Row(still->Height() / 2)[still->Width() / 2].r;
    };
    const auto open = [] { HelpView::Show(config::HelpType::GameHelp); };
    open();
    game.Run(0.5);
    const auto uncovered = red();
    game.PressBack();
    // The help is opened by the transition's own callback, while the transition is on the screen.
    // That is the moment when it could get into the blurred picture.
    TransitionView::Show(false, open);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("HelpView"); }));
    game.Run(0.5);
    EXPECT_NEAR(red(), uncovered, 20); // something moves there
    TransitionView::Close();
    ASSERT_TRUE(game.RunUntil([&] { return !game.IsOpen("TransitionView"); }));
    // Measured again once the transition is gone, in case the picture is right only while the
    // transition is still up.
    EXPECT_NEAR(red(), uncovered, 20);
}

TEST_F(SmallPartsTest, AFightButtonFollowsWhetherThePlayerCanPay) {
    const auto button = Create("Level", "ButtonFight2");
    const auto decorator = ComponentDecorator::Create<StartFightBtnDecorator>(button);
    // A cost of 0 puts CtrlCost on page 0, any price to pay on page 1.
    decorator->Rfs(GoodsType::Token, 1, 0);
    EXPECT_EQ(Page(*button, "CtrlCost"), 0);
    // The price is 5 gems more than the player owns, and page 1 of CtrlCostEnough means too few.
    // Granting 5 makes the two equal, which is enough. Spending 1 leaves the player one short, and
    // setting the token one higher makes it enough again. Rfs isn't called in between, so the
    // decorator has to notice each of these three ways of changing the amount.
    decorator->Rfs(GoodsType::Token, 1, Owned(Token::Gem) + 5);
    EXPECT_EQ(Page(*button, "CtrlCost"), 1);
    EXPECT_EQ(Page(*button, "CtrlCostEnough"), 1);
    Grant({Item(Token::Gem, 5)});
    game.Run(0.1);
    EXPECT_EQ(Page(*button, "CtrlCostEnough"), 0);
    SettlementController::Instance().CostStuff(*Item(Token::Gem, 1), config::ItemChangeReason::ShopConsume);
    game.Run(0.1);
    EXPECT_EQ(Page(*button, "CtrlCostEnough"), 1);
    TokenController::Instance().SetToken(Token::Gem, Owned(Token::Gem) + 1); // as energy recovers
    game.Run(0.1);
    EXPECT_EQ(Page(*button, "CtrlCostEnough"), 0);
}

TEST_F(SmallPartsTest, AnActivitysTimeShowsRunningOverOrEternal) {
    const auto label = Create("CatchMonster", "ComTime1");
    const auto decorator = ComponentDecorator::Create<TimeDecorator>(label);
    const int64_t now = TimeUtility::GetGameTime();
    const auto& row = config::DataTableManager::Instance().ConfigData()->ActivitySchedule[0];
    struct Module : ActivityModuleBase {
        Module(ScheduleActivityData& schedule, const config::RelativeOpenDateInfo& dates)
            : ActivityModuleBase({}, 1, schedule, dates) {}
    };
    const struct {
        int64_t end;
        // An end two hours ahead is running, one 5 seconds ago is over. An end of 0 means there is
        // none: CtrlEternal goes to 1, though CtrlEnd stands on page 2 just as for an activity
        // that is over.
        int eternal, page;
    } cases[] = {{now + 7200, 0, 0}, {now - 5, 0, 2}, {0, 1, 2}};
    for (const auto& one : cases) {
        const auto schedule = Make<ScheduleActivityData>(row, now - 100, one.end);
        const auto module = Make<Module>(*schedule, config::RelativeOpenDateInfo());
        module->SetEndTimestamp(one.end);
        decorator->RfsTime(*module);
        EXPECT_EQ(Page(*label, "CtrlEternal"), one.eternal) << one.end - now;
        EXPECT_EQ(Page(*label, "CtrlEnd"), one.page) << one.end - now;
    }
}

TEST_F(SmallPartsTest, APlayerIconAsksForItsDotOnEveryRefresh) {
    const auto icon = Create("CatchMonster", "PlayerIcon");
    const auto decorator = ComponentDecorator::Create<PlayerIconDecorator>(icon);
    bool hasDot = true;
    // The dot is passed as a function, not as a value. It reads the local variable by reference,
    // so Refresh alone picks up the change below.
    decorator->RfsIcon(1, AvatarAndPortraitController::GetEmptyAvatarFrameID(), [&] { return hasDot; });
    // The empty frame's id counts as having no frame.
    EXPECT_EQ(Page(*icon, "CtrlNoFrame"), 1);
    EXPECT_EQ(Page(*icon, "CtrlRedPoint"), 1);
    hasDot = false;
    decorator->Refresh();
    EXPECT_EQ(Page(*icon, "CtrlRedPoint"), 0);
}

TEST_F(SmallPartsTest, AHerosLevelUpBarFinishesOnceOnItsLastStep) {
    const struct {
        // In the first case 20 + 30 of 100 fills half the bar. In the second, 20 + 80 completes
        // level 5, and 50 of 200 on level 6 gives 25. The third climbs from 8 to the cap, two
        // levels up, where the bar stays full although nothing is added there. The last three have
        // nothing to play and finish at once: a hero already at the cap, a step that needs 0, for
        // which the bar stays at 0, and an empty list, which shows level 0.
        std::vector<HeroGrowLv> steps; // level, start, needed, added; the cap is level 10
        bool finishesAtOnce;
        std::string level, gained;
        double bar;
    } cases[] = {{{{5, 20, 100, 30}}, false, "Lv. 5", "Level up 0", 50},
                 {{{5, 20, 100, 80}, {6, 0, 200, 50}}, false, "Lv. 6", "Level up ", 25},
                 {{{8, 0, 10, 10}, {9, 0, 10, 10}, {10, 0, 10, 0}}, false, "Lv. 10", "Level up 2", 100},
                 {{{10, 0, 10, 5}}, true, "Lv. 10", "Level up 0", 100},
                 {{{5, 0, 0, 5}}, true, "Lv. 5", "Level up 0", 0},
                 {{}, true, "Lv. 0", "Level up 0", 0}};
    const auto row = Place<ui::General::UI_HeroUpgrade>();
    for (const auto& one : cases) {
        SCOPED_TRACE(one.level);
        int finished = 0;
        row->Init({1, {{1, 0, 10, 5}}, 5, 10}); // a reused row drops the effect that it was playing
        // Set before the second Init, because in the cases that finish at once Init itself calls
        // it. Set after the first Init, it counts for the real steps.
        row->EffectFinished = [&] { finished++; };
        const HeroLevelUpgradeInfo info{1, one.steps, 0, 10};
        row->Init(info);
        // The bool compares as 0 or 1, so this also says that the other cases haven't finished
        // yet.
        EXPECT_EQ(finished, one.finishesAtOnce);
        game.Run(1.6);
        // Still 1 after the whole effect: a row with three steps reports once, not once for each
        // step, and one that finished at once doesn't report again.
        EXPECT_EQ(finished, 1);
        EXPECT_EQ(row->m_txtLv->ParsedText(), one.level);
        EXPECT_EQ(row->m_txtUpradeLv->ParsedText(), one.gained);
        EXPECT_EQ(row->m_txtAddExp->ParsedText(), Format("+{0} experience", info.TotalExp()));
        EXPECT_NEAR(row->m_expBar->Value(), one.bar, 0.01);
    }
}

TEST_F(SmallPartsTest, GuideFactsAreReadAsTheirOwnTypeOnly) {
    using Facts = ConditionTypeParamHelper;
    using config::GuideConditionType;
    std::string text;
    HelpView::Show(config::HelpType::GameHelp);
    // Nothing sets this fact here by hand; showing the help has recorded it.
    EXPECT_TRUE(Facts::TryGet(GuideConditionType::UIShow, text));
    EXPECT_EQ(text, "Help/HelpMain");
    // A null is stored as a value and doesn't remove the fact: reading still succeeds and gives an
    // empty string.
    Facts::SetValue(GuideConditionType::UIShow, nullptr);
    EXPECT_TRUE(Facts::TryGet(GuideConditionType::UIShow, text));
    EXPECT_EQ(text, "");

    // Starts at 7 to show that a failed read resets the variable to 0 and doesn't leave it alone.
    int32_t number = 7;
    int64_t wide = 0;
    EXPECT_FALSE(Facts::TryGet(GuideConditionType::CurrentSelectedCommodity, number));
    EXPECT_EQ(number, 0);
    // An enum value can be read back as an int32, here 2 for gold. Reading the same fact as an
    // int64 throws, since no widening takes place.
    Facts::SetValue(GuideConditionType::CurrentSelectedCommodity, Token::Gold);
    EXPECT_TRUE(Facts::TryGet(GuideConditionType::CurrentSelectedCommodity, number));
    EXPECT_EQ(number, 2);
    EXPECT_THROW(Facts::TryGet(GuideConditionType::CurrentSelectedCommodity, wide), InvalidCastException);
}

} // namespace
} // namespace client
