#include "ui/Hall.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/MapUnlockShows.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/home/views/ActivitySubEntry.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/fly/FlyShowData.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/views/FodderBar.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/presentation/models/ModelLoadController.h"
#include "client/run/FightSettlement.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/shows/ShowSysManager.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "client/support/GameTest.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "network/NetworkEvents.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/ScrollPane.h"

namespace client {
namespace {

using config::HallSideEntryType;
using HallTest = AdvancedTest;
using BeginnerHallTest = BeginnerTest;

HallNavItem CurrentHallPage() {
    return HallView::Current()->CurItem();
}

// Drags a finger over the bottom of the page list.
void SwipeHall(TestGame& game, float distance) {
    ui::Root& root = ui::Root::Inst();
    const Vector2 from{root.Width() / 2 - distance / 2, 1650};
    root.Touch(0, TouchPhase::Began, from);
    for (float share = 0.25f; share <= 1; share += 0.25f) {
        game.Run(0.03);
        root.Touch(0, TouchPhase::Moved, from + Vector2{distance * share, 0});
    }
    root.Touch(0, TouchPhase::Ended, from + Vector2{distance, 0});
    game.Run(2);
}

TEST_F(HallTest, EveryPageCanBeEnteredAndLeftAndTellsTheTutorial) {
    const struct {
        std::string_view button;
        HallNavItem page;
        std::string_view guideName;
    } stops[] = {
        {"BtnShopView", HallNavItem::Shop, "ShopView/ShopMain"},
        {"BtnPublicTalent", HallNavItem::PublicTalent, "PublicTalent/PublicTalentMain"},
        {"BtnHero", HallNavItem::Hero, "Hero/HeroMain"},
        {"BtnRacing", HallNavItem::Challenge, "Challenge/ChallengeView"},
        {"BtnAdventure", HallNavItem::Adventure, "Adventure/Main"},
    };
    for (const auto& stop : stops) {
        game.Tap(stop.button);
        game.Run(0.5);
        EXPECT_EQ(CurrentHallPage(), stop.page);
        EXPECT_TRUE(game.Find(stop.button)->As<ui::Button>()->IsSelected());
        EXPECT_EQ(game.Find("BtnMail") != nullptr, stop.page == HallNavItem::Adventure);
        std::string shown;
        ConditionTypeParamHelper::TryGet(config::GuideConditionType::UIShow, shown);
        EXPECT_EQ(shown, stop.guideName);
    }
}

TEST_F(HallTest, TheLastTapWinsWhileAPageSlidesIn) {
    game.Find("BtnShopView")->FireClick();
    game.Run(0.1);
    game.Find("BtnAdventure")->FireClick();
    game.Run(1);
    EXPECT_EQ(CurrentHallPage(), HallNavItem::Adventure);
    EXPECT_EQ(HallView::Current()->GetMain()->m_list->ScrollPane()->PosX(), 2 * 1080);
}

TEST_F(HallTest, APageIsReadyWheneverItComesIntoView) {
    ui::Root& root = ui::Root::Inst();
    EXPECT_FALSE(game.Shows("面包刀"));
    root.Touch(0, TouchPhase::Began, {240, 1650});
    game.Run(0.03);
    root.Touch(0, TouchPhase::Moved, {840, 1650});
    game.Run(0.1);
    EXPECT_TRUE(game.Shows("面包刀")) << "the hero page under the finger names the weapon";
    root.Touch(0, TouchPhase::Ended, {840, 1650});
    game.Run(1);
    const auto heroSize = [] { return ModelLoadController::Instance().CurModelData()->Model->LocalScale().x; };
    const float usual = heroSize();

    // The player turns back half way, and another window borrows the hero.
    game.Tap("BtnAdventure");
    game.Run(1);
    game.Find("BtnHero")->FireClick();
    game.Run(0.1);
    game.Find("BtnAdventure")->FireClick();
    game.Run(1);
    PlayerInfoView::ShowPlayerInfoView(game.PlayerID());
    game.Run(1);
    EXPECT_NE(heroSize(), usual);
    game.ReturnToHall();
    game.Tap("BtnHero");
    game.Run(1);
    EXPECT_EQ(heroSize(), usual);
}

TEST_F(BeginnerHallTest, ALockedPageOnlyShowsItsTip) {
    game.Tap("BtnRacing");
    game.Run(0.5);
    EXPECT_TRUE(game.Shows("先通过“羽毛深处”"));
    SendViewCmd(UICMD::SwitchToPage, HallNavItem::Challenge);
    EXPECT_EQ(CurrentHallPage(), HallNavItem::Adventure);
    EXPECT_EQ(HallView::Current()->NextItem(), HallNavItem::Adventure);

    SwipeHall(game, -600);
    EXPECT_EQ(CurrentHallPage(), HallNavItem::Adventure);
    EXPECT_EQ(HallView::Current()->GetMain()->m_list->ScrollPane()->CurrentPageX(), 2);
    SwipeHall(game, 600);
    EXPECT_EQ(CurrentHallPage(), HallNavItem::Hero);
    EXPECT_TRUE(game.Find("BtnHero")->As<ui::Button>()->IsSelected());
}

TEST_F(HallTest, TheBackKeyOffersToLogOut) {
    game.PressBack();
    game.Tap("MessageBoxView/btnYes");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
    EXPECT_FALSE(game.IsOpen("HallView"));
}

TEST_F(HallTest, AFoldedListHasTheRedDotOfItsHiddenEntries) {
    ARPGBasicConfig::Instance().WeakFuncEnabled = WeakFunc::None;
    const HallEntryListController& entries = HallEntryListController::Instance();
    const ui::Controller& dot = *HallView::Current()->GetMain()->m_entryListRight->m_ctrlRedPoint;
    Vector2 position;
    EXPECT_TRUE(entries.TryGetHallEntryComponentPosition(HallSideEntryType::EntryKnapsack, position));
    EXPECT_FALSE(entries.TryGetHallEntryComponentPosition(HallSideEntryType::Social, position));
    EXPECT_EQ(position, game.Find("entryListRight/btnFolding")->GetMiddlePos());
    EXPECT_FALSE(entries.TryGetHallEntryComponentPosition(HallSideEntryType::Chat, position));
    EXPECT_EQ(position, Vector2());

    RedPointController& dots = RedPointController::Instance();
    dots.InActive(RPath::Social_SendGift);
    dots.InActive(RPath::Social_FriendRequest);
    dots.Active(RPath::Knapsack); // never folds away
    dots.Active(RPath::Chat);     // switched off
    EXPECT_EQ(dot.SelectedPage(), "InActive");
    dots.Active(RPath::Social);
    dots.Active(RPath::PackageShop);
    for (int i = 0; i < 3; i++) SendViewCmd(UICMD::RefreshHallViewEntryList);
    dots.InActive(RPath::PackageShop);
    EXPECT_EQ(dot.SelectedPage(), "Active");

    game.Tap("entryListRight/btnFolding");
    const ui::Component* social = entries.TryGetHallEntryComponent(HallSideEntryType::Social);
    ASSERT_TRUE(social && social->IsShown());
    EXPECT_EQ(social->GetController("ctrlRedPoint")->SelectedIndex(), 1);
    dots.InActive(RPath::Social);
    EXPECT_EQ(social->GetController("ctrlRedPoint")->SelectedIndex(), 0);
    EXPECT_EQ(dot.SelectedPage(), "InActive");
}

TEST_F(BeginnerHallTest, AListThatHidesNothingCantBeFolded) {
    EXPECT_TRUE(game.Find("entryListRight/EntryKnapsack") || game.Find("entryListRight/bag"));
    EXPECT_FALSE(game.Find("entryListRight/btnFolding") || game.Find("entryListRight/btnExpanding"));
}

TEST_F(BeginnerHallTest, TheBattlePassEntryAppearsAtItsLevel) {
    EXPECT_FALSE(game.Find("BtnBattleEntry"));
    game.Command("give $player Token 12 5000");
    game.Settle();
    EXPECT_TRUE(game.Find("BtnBattleEntry"));
}

TEST_F(BeginnerHallTest, TheQuestBoxSyncsOnlyAfterAReplyThatMayChangeQuestsAndSurvivesARefusal) {
    const auto resume = [&] {
        HallView::Current()->Resume();
        game.Run(0.3);
        game.Settle();
    };
    resume();
    const int syncs = game.RequestCount("TryUnlockQuestGuide");
    resume();
    EXPECT_EQ(game.RequestCount("TryUnlockQuestGuide"), syncs);

    EventDispatcher::TriggerEvent(NetEventDef::OnReceivedMsg, protocol::MessageID::Purchase);
    game.RefuseNext("TryUnlockQuestGuide");
    resume();
    EXPECT_EQ(game.RequestCount("TryUnlockQuestGuide"), syncs + 1);

    game.Tap("ComQuest/quest");
    const size_t quests = QuestGuideController::Instance().GetQuestGuideBoxCurrentShowList().size();
    EXPECT_EQ(game.Find("ListExpandQuests")->AsComponent()->NumChildren(), static_cast<int>(quests));
    EXPECT_NE(game.Text("ListExpandQuests/0/TitleQuest"), "");
}

TEST_F(HallTest, AReusedActivityRowFollowsOnlyItsLatestActivity) {
    struct Activity final : IActivityEntry {
        std::string Name() const override { return "Fair"; }
        std::string EndTimeText() const override { return std::to_string(++asked); }
        bool Eternal() const override { return false; }
        bool RedPointState() const override { return false; }
        std::string IconUrl() const override { return ""; }
        void OnClickEntry() override { clicks++; }
        mutable int asked = 0;
        int clicks = 0;
    };
    const auto first = Make<Activity>(), second = Make<Activity>();
    const auto row = ui::Package::Create<ui::Hall::UI_ComActivitySubEntry>();
    row->Init(first);
    row->Init(second);
    row->FireClick();
    game.Run(3.5);
    row->Dispose();
    const int asked = second->asked;
    game.Run(2);
    EXPECT_EQ(first->asked + first->clicks, 1);
    EXPECT_EQ(second->clicks, 1);
    EXPECT_NEAR(asked, 4, 1);
    EXPECT_EQ(second->asked, asked);
}

TEST_F(HallTest, PendingGainsFlyOnceAsTheirSums) {
    using config::Token;
    FlyTokenDataManager& pending = FlyTokenDataManager::Instance();
    for (const auto& [token, count] :
         {std::pair(Token::Gold, 30), {Token::Gold, 12}, {Token::Gem, 0}, {Token::Dice, 1}})
        pending.AddData({config::GoodsType::Token, static_cast<int32_t>(token), count});
    ShowSysManager::Instance().TryAddSys<AdventureLevelUnlockShow>().Data = {5};
    std::vector<int32_t> flown;
    const Subscription listener = ShowSystemRefactor::Instance().Subscribe<FlyEffectShowData>(
        [&](FlyEffectShowData& flight, DataOperator op, const ShowEnd&) {
            if (op == DataOperator::Add) flown.push_back(flight.Num);
        });

    for (int i = 0; i < 2; i++) {
        SendViewCmd(UICMD::CheckHallViewAddFlow);
        game.Run(3);
    }
    EXPECT_EQ(flown, std::vector{42});
    EXPECT_FALSE(IsRunningHallFlow());
    EXPECT_FALSE(ShowSysManager::Instance().HasSys<AdventureLevelUnlockShow>());
    EXPECT_TRUE(pending.Contains(config::GoodsType::Token, static_cast<int32_t>(Token::Dice)));
}

TEST_F(HallTest, GainsWaitBelowTheRegionMapAndThenCountUp) {
    constexpr auto Gold = static_cast<int32_t>(config::Token::Gold);
    const FlyTokenDataManager& pending = FlyTokenDataManager::Instance();
    const auto shown = [] { return HallView::Current()->GetFodderBar(config::GoodsType::Token, Gold)->Num(); };
    RegionMainView::Show(1);
    game.Settle();
    FlyTokenDataManager::Instance().AddData({config::GoodsType::Token, Gold, 42});
    SendViewCmd(UICMD::CheckHallViewAddFlow);
    game.Run(1);
    EXPECT_TRUE(pending.Contains(config::GoodsType::Token, Gold));

    const int32_t owned = TokenController::Instance().GetToken(config::Token::Gold);
    UIManager::Instance().Close<RegionMainView>();
    EXPECT_EQ(shown(), owned - 42);
    game.Run(5);
    EXPECT_FALSE(pending.Contains(config::GoodsType::Token, Gold));
    EXPECT_EQ(shown(), owned);
}

TEST_F(HallTest, AListClosedWithTheBackKeyOpensAgainWithOneTap) {
    for (int times = 0; times < 2; times++) {
        game.Tap("BtnThemeActivityEntry/BtnActivity");
        ASSERT_TRUE(game.IsOpen("HallEntryExpandView"));
        game.PressBack();
        game.Settle();
        ASSERT_FALSE(game.IsOpen("HallEntryExpandView"));
    }
}

TEST_F(HallTest, AnEventsWindowReturnsToTheListOfEvents) {
    const auto rows = [&] { return game.Find("HallEntryExpandView/BtnThemeActivityEntry/ListEntry")->AsComponent(); };
    const auto rowOf = [&](const IActivityEntry& entry) -> ui::Element& {
        for (const Ref<ui::Element>& row : rows()->Children())
            if (row->AsComponent()->GetChild("TxtName")->Text() == entry.Name()) return *row;
        throw std::runtime_error(entry.Name() + " isn't in the list");
    };
    const Ref<DailySignClientData> signs = DailySignController::Instance().Data();
    game.Tap("BtnThemeActivityEntry/BtnActivity");
    ASSERT_TRUE(signs->HasReward());
    game.RefuseNext("ReqDailySignReward");
    game.Tap(rowOf(*signs));
    EXPECT_TRUE(signs->HasReward());
    game.Tap(rowOf(*signs));
    EXPECT_TRUE(game.IsOpen("DailySignView")) << "the calendar opens though the claim was refused";
    game.PressBack();
    game.Tap("HallEntryExpandView/BtnThemeActivityEntry/BtnActivity");
    game.Tap("BtnThemeActivityEntry/BtnActivity");
    game.Tap(rowOf(*signs));
    EXPECT_FALSE(signs->HasReward());
    EXPECT_TRUE(game.IsOpen("GeneralRewardView")) << "claimed without the way through the calendar";
    game.PressBack();
    game.Tap(rowOf(*signs));
    EXPECT_TRUE(game.IsOpen("DailySignView"));
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("DailySignView"));
    EXPECT_TRUE(game.IsOpen("HallEntryExpandView"));
    game.Tap("HallEntryExpandView/BtnThemeActivityEntry/BtnActivity");
    EXPECT_FALSE(game.IsOpen("HallEntryExpandView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HallTest, ARunLandsOnThePageOfItsMode) {
    using config::PlayMode;
    const std::pair<PlayMode, HallNavItem> landings[] = {
        {PlayMode::BossRush, HallNavItem::Challenge},
        {PlayMode::Others, HallNavItem::Adventure},
        {PlayMode::ElementRegion, HallNavItem::Challenge},
        {PlayMode::Adventure, HallNavItem::Adventure},
    };
    for (const auto& [mode, page] : landings) {
        FightSettlement::Instance().LastPlayedMode = mode;
        FightSettlement::Instance().LastLevelID = 1;
        UIManager::Instance().CloseAllInStack(false);
        GoToEmptyStage();
        game.Run(0.1);
        GoToHall();
        game.Run(3);
        EXPECT_EQ(CurrentHallPage(), page) << EnumName(mode);
    }
}

} // namespace
} // namespace client
