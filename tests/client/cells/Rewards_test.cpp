#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/quests/views/RewardWnd.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"

#include <functional>

namespace client {
namespace {

using RewardsTest = AdvancedTest;
using RewardWindow = config::GeneralRewardWnd;

Ref<StuffData> Gold(int32_t num) {
    return StuffFactory::GenerateToken(config::Token::Gold, num);
}

Ref<StuffData> Gems(int32_t num) {
    return StuffFactory::GenerateToken(config::Token::Gem, num);
}

std::string Counts(const TestGame& game) {
    std::string counts;
    const ui::Element* list = game.Find("GeneralRewardView/listReward/listReward");
    for (const auto& cell : dynamic_cast<const ui::List&>(*list).Children())
        counts += std::to_string(cell->As<ui::General::UI_GeneralRewardCom>()->Stuff()->Num) + " ";
    return counts;
}

TEST_F(RewardsTest, EqualItemsAreMergedAndSortedWithoutChangingTheCallersItems) {
    const StuffData::Stuffs items{StuffFactory::GenerateFodder(1, 3), Gold(10), nullptr, Gold(5), Gems(2)};
    GeneralRewardView::Show(RewardWindow::Default, items);
    GeneralRewardView::ShowWithoutOverlay(RewardWindow::Default, items);
    GeneralRewardView::Show(RewardWindow::ReturnRecycleResource1, items);
    for (const char* expected : {"2 15 3 ", "2 10 5 3 ", "3 15 2 "}) {
        game.Run(0.5);
        EXPECT_EQ(Counts(game), expected);
        game.Tap("yesBtn");
    }
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    EXPECT_EQ(items[1]->Num, 10);
}

TEST_F(RewardsTest, EveryRequestCallsBackOnceHoweverItsWindowCloses) {
    std::string order;
    RewardFlow::Show({}, [&] { order += "empty "; });
    RewardFlow::Show({Gold(2)}, [&] {
        order += "first ";
        RewardFlow::Show({Gold(4)}, [&] { order += "third "; });
    });
    RewardFlow::Show(
        {Gold(3)}, [&] { order += "second "; }, static_cast<RewardWindow>(77));
    game.PressBack();
    EXPECT_EQ(Counts(game), "3 ");
    UIManager::Instance().CloseAllUiAboveHall();
    game.Run(0.5);
    game.Tap("yesBtn");
    game.Run(0.5);
    EXPECT_EQ(order, "empty first second third ");
}

TEST_F(RewardsTest, EachWindowStaysUntilThePlayerClosesIt) {
    constexpr double Long = 20;
    const std::function<void()> waysToClose[] = {[&] { game.Tap("GeneralRewardView/BlackBackground"); },
                                                 [&] { game.PressBack(); }, [&] { game.Tap("yesBtn"); }};
    for (const int32_t num : {2, 3, 4}) RewardFlow::Show({Gold(num)});
    for (int shown = 0; const auto& close : waysToClose) {
        game.Run(Long);
        EXPECT_EQ(Counts(game), std::to_string(2 + shown++) + " ");
        close();
    }
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
}

TEST_F(RewardsTest, RewardsOfOneLoginDontReachTheNext) {
    int calls = 0;
    for (int i = 0; i < 3; i++) RewardFlow::Show({Gold(2)}, [&] { calls++; });
    game.LogInAgain();
    GeneralRewardView::TryShow();
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    EXPECT_EQ(calls, 0);
}

TEST_F(RewardsTest, AnUnknownItemShowsTheErrorIconInAReusedCell) {
    const auto cell = ui::Package::Create<ui::General::UI_GeneralRewardCom>();
    GeneralStuffShow::RefreshAsReward(cell, Gold(5).Get(), {.isReceived = true});
    GeneralStuffShow::RefreshAsReward(cell, Make<Fodder>(987654, 2).Get());
    EXPECT_EQ(cell->m_LoaderIcon->Url(), ui::Package::ItemUrl("General", "Error_Icon"));
    EXPECT_EQ(cell->m_CtrlIsRewarded->SelectedIndex(), 0);
    EXPECT_FALSE(cell->HasListener(ui::EventType::Click));

    RewardFlow::Show({Make<Fodder>(987654, 2), StuffFactory::GenerateFodder(1, 3)});
    EXPECT_EQ(Counts(game), "3 2 ");
}

TEST_F(RewardsTest, AnOutfitIsShownAsTheOutfit) {
    const Ref<StuffData> pyjamas = StuffFactory::Generate(config::GoodsType::HeroSkin, 11, 1);
    const auto cell = ui::Package::Create<ui::General::UI_GeneralRewardCom>();
    GeneralStuffShow::RefreshAsReward(cell, pyjamas.Get());
    EXPECT_EQ(cell->m_LoaderIcon->Url(), pyjamas->Icon(IconType::MediumIcon));
}

TEST_F(RewardsTest, TheLevelUpWindowIgnoresTapsWhileItOpensOrCloses) {
    for (int round = 1, calls = 0; round <= 2; round++) {
        RewardWnd::Show({Gold(2)}, [&] { calls++; });
        const auto window = UIManager::Instance().GetUI<RewardWnd>();
        window->CloseSelf();
        EXPECT_EQ(calls, round - 1);
        game.Run(1);
        window->CloseSelf();
        window->CloseSelf();
        EXPECT_EQ(calls, round);
        game.Run(1);
        EXPECT_FALSE(game.IsOpen("RewardWnd"));
    }
}

} // namespace
} // namespace client
