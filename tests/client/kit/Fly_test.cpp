// Flying tokens and items: what flies where, and that the show queue always goes on.
#include "client/features/hall/bag/views/EntryKnapsack.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/fly/FlyEvents.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/features/items/fly/FlyTargets.h"
#include "client/features/items/fly/FlyTokenShow.h"
#include "client/features/items/fly/views/FlyTokenRootView.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/kit/KitTest.h"
#include "config/records/FlyEffectDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"

namespace client {
namespace {

struct FlyTest : KitTest {
    // Children of other kinds on the panel are skipped, and without a root view the list is empty.
    // The order is that of the panel's children.
    static std::vector<Ref<ui::Element>> Icons() {
        std::vector<Ref<ui::Element>> icons;
        if (const FlyTokenRootView* root = FlyTokenRootView::Find())
            for (const auto& child : root->ContentPanel()->Children())
                if (child->As<ui::General::UI_FlyEffectCom>()) icons.push_back(child);
        return icons;
    }
    static void Play(Ref<BaseShowData> item) { ShowSystemRefactor::Instance().Play(item); }
    // Waits for the icons as well as the queue, because an empty queue alone does not mean that
    // the last icons are gone.
    bool ComesToRest() {
        return game.RunUntil([] { return ShowSystemRefactor::Instance().GroupCount() == 0 && Icons().empty(); }, 10);
    }
};

// Up to ConstNum there is one icon per unit. Above it the whole part of the logarithm to the given
// base is added: 500 gives 10 + 2, 1000 gives 10 + 3 and 99999 gives 10 + 4. Base 1 has no
// logarithm and adds nothing, the result is at least 1, and 4000 under a ConstNum of 5000 is cut
// to 80.
TEST(FlyIcons, GrowWithTheLogarithmOfTheAmount) {
    const struct {
        int32_t constNum, base, amount, icons;
    } cases[] = {{10, 10, 7, 7},      {10, 10, 10, 10}, {10, 10, 500, 12}, {10, 10, 1000, 13},
                 {10, 10, 99999, 14}, {5, 1, 100, 5},   {0, 0, 100, 1},    {5000, 2, 4000, 80}};
    for (const auto& one : cases)
        EXPECT_EQ(FlyEffect::FlyNum({.ConstNum = one.constNum, .Base = one.base}, one.amount), one.icons) << one.amount;
}

TEST_F(FlyTest, TokensLandOnTheBarOfTheTopWindow) {
    EnergyPurchaseWnd::Show();
    game.Run(0.5);
    const Vector2 bar = game.Find("Topbar/topBarListe/0")->GetMiddlePos();
    std::optional<Vector2> landing;
    // The place is taken during the event, as the icons are gone once things have come to rest.
    // The optional tells a missing event from a landing at the origin.
    const Subscription landed =
        EventDispatcher::Listen(ViewEventDef::FlyEffect, [&](StuffData*) { landing = Icons().front()->LocalToRoot(); });
    FlyEffect::PlayToken(Token::Energy, 3);
    game.Run(0.1);
    EXPECT_EQ(Icons().size(), 3u);
    ASSERT_TRUE(ComesToRest());
    ASSERT_TRUE(landing);
    EXPECT_LT(Vector2::Distance(*landing, bar), 1);
}

TEST_F(FlyTest, EveryFlightEndsItsShowAndStopsCountingAsFlying) {
    // Zero tokens, token 12 and fodder 1 do not fly, but their shows still have to end, or the
    // queue would stand still behind them.
    const struct {
        GoodsType type;
        int32_t id, num;
        bool hasOwnAction, flies;
    } cases[] = {{GoodsType::Token, 2, 1, false, true},  {GoodsType::Token, 2, 500, true, true},
                 {GoodsType::Token, 2, 0, false, false}, {GoodsType::Token, 12, 5, true, false},
                 {GoodsType::Token, 100, 5, true, true}, {GoodsType::Token, 101, 5, false, true},
                 {GoodsType::HeroExp, 0, 5, true, true}, {GoodsType::Fodder, 1, 5, false, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(Format("{0} {1} x{2}", one.type, one.id, one.num));
        int reached = 0;
        const auto flight = Make<FlyEffectShowData>(one.type, one.id);
        flight->Num = one.num;
        if (one.hasOwnAction) flight->OnFirstReach = [&] { reached++; };
        Play(flight);
        game.Run(0.1);
        EXPECT_EQ(FlyEffect::Instance().IsFlying(one.type, one.id), one.flies);
        ASSERT_TRUE(ComesToRest());
        game.Run(0.6);
        EXPECT_FALSE(FlyEffect::Instance().IsFlying(one.type, one.id));
        // The bool converts to 1 or 0, so the callback has to come exactly once even when 500
        // tokens send out many icons.
        EXPECT_EQ(reached, one.hasOwnAction && one.flies);
    }
}

TEST_F(FlyTest, ItemFlightsEndWithAnyNumberOfIconsAndWhenTheClockIsSetBack) {
    for (const int32_t icons : {0, 1, 3, 200}) { // the pool holds 80
        // No icons means no callback, a single icon counts as the last one alone, and 3 or 200
        // give both, once each and in order.
        std::string reached;
        const auto flight = Make<FlyStuffShowData>();
        flight->StuffData = Item(GoodsType::Fodder, 1, 1);
        flight->Num = icons;
        flight->OnFirstReach = [&] { reached += "first "; };
        flight->OnLastReach = [&] { reached += "last"; };
        Play(flight);
        ASSERT_TRUE(game.RunUntil([] { return ShowSystemRefactor::Instance().GroupCount() == 0; }, 40)) << icons;
        EXPECT_EQ(reached, icons == 0 ? "" : icons == 1 ? "last" : "first last");
        // Sets the game clock back ten minutes after each flight. Icons of the flight just shown
        // may still be in the air, and the next one starts at an earlier time than the one before.
        TimeController::Instance().CalibrateTime(TimeController::Instance().GetMillisecondsGameTime() - 600'000);
    }
    EXPECT_TRUE(ComesToRest());
}

TEST_F(FlyTest, RewardsAreMergedAndEachItemFliesToTheBagButton) {
    EnergyPurchaseWnd::Show();
    const StuffData::Stuffs rewards{Item(Token::Gold, 100),        nullptr,
                                    Item(Token::Gold, 50),         Item(Token::Silver, 5),
                                    Item(GoodsType::Fodder, 1, 3), Item(GoodsType::Fodder, 2, 400)};
    // The null entry is skipped and the two gold entries become one flight of 150, summed apart
    // from the caller's items, whose first still says 100. Silver gets no flight here.
    FlyStuffEffect::Instance().PlayRewardEffect(rewards);
    FlyStuffEffect::Instance().PlayRewardEffect({Item(GoodsType::Fodder, 3, 1)});
    game.Run(0.4);
    const ShowDataGroup& group = *ShowSystemRefactor::Instance().CurrentGroup();
    ASSERT_EQ(group.GetShowData<FlyEffectShowData>().size(), 1u);
    EXPECT_EQ(group.GetShowData<FlyEffectShowData>()[0]->Num, 150);
    EXPECT_EQ(rewards[0]->Num, 100);
    const ui::Element& bag = *FlyTokenRootView::Find()->BtnBag();
    std::string items;
    for (const auto& flight : group.GetShowData<FlyStuffShowData>()) {
        items += Format("{0}x{1} ", flight->StuffData->ID, flight->Num);
        EXPECT_EQ(flight->EndPos, bag.GetMiddlePos());
    }
    // Num counts icons here and not items: 400 of fodder 2 fly as 5.
    EXPECT_EQ(items, "1x3 2x5 3x1 ");
    // The bag button is in view while items fly to it and moves out again after the last one.
    EXPECT_LT(bag.X(), 1080);
    ASSERT_TRUE(ComesToRest());
    game.Run(1);
    EXPECT_GE(bag.X(), 1080);
}

TEST_F(FlyTest, AnIconShowsItsRowsPictureOrACellWithoutCountAndStars) {
    const config::FlyEffectDefine row{.Icon = config::Text::Keep("Pack_Sock")};
    // Both get the same row, but the token takes its picture while the item shows a cell. Icons
    // are found by position, so the token has to be made first.
    const auto token = Make<FlyEffectItem>(GoodsType::Token, 2, row, FlyTokenRootView::Layer(), 0);
    const auto item = Make<FlyEffectItem>(*Item(GoodsType::Fodder, 1, 3), row, FlyTokenRootView::Layer(), 0);
    const auto loaderOf = [](size_t icon) { return Icons().at(icon)->As<ui::General::UI_FlyEffectCom>()->m_loader; };
    EXPECT_TRUE(loaderOf(0)->Url().starts_with("ui://")) << loaderOf(0)->Url();
    for (const char* mark : {"TxtNum", "StarCom1"})
        EXPECT_FALSE(loaderOf(1)->Component()->GetChild(mark)->IsShown()) << mark;
}

TEST_F(FlyTest, CollectedGainsFlyAsOneSumOfEachToken) {
    const auto show = Make<FlyTokenShow>();
    // AddData collects and Run starts the flight, so gains of 1 and 2 become 3 icons.
    for (const int32_t gain : {1, 2}) show->AddData(GoodsType::Token, 2, gain);
    show->Run();
    game.Run(0.1);
    EXPECT_EQ(Icons().size(), 3u);
    EXPECT_TRUE(ComesToRest());
}

TEST_F(FlyTest, InTheHallRewardsFlyToItsBarsAndItsBagEntry) {
    const StuffData::Stuffs rewards{Item(Token::Gem, 7), Item(Token::VorlaCoin, 2), Item(GoodsType::Fodder, 1, 2)};
    std::map<int32_t, Vector2> landings;
    const Subscription landed = EventDispatcher::Listen(ViewEventDef::FlyEffect, [&](StuffData* token) {
        const Vector2 bar = HallView::Current()->GetFodderBar(GoodsType::Token, token->ID)->GetMiddlePos();
        // Icons of both tokens can be in the air at once, so the one nearest the bar is taken for
        // the one that landed.
        const auto distance = [&](const auto& icon) { return Vector2::Distance(icon->LocalToRoot(), bar); };
        EXPECT_LT(distance(std::ranges::min(Icons(), {}, distance)), 1) << token->ID;
        landings[token->ID] = bar;
    });
    RewardFlow::Claim(rewards, config::ItemChangeReason::Quest);
    game.Tap("yesBtn");
    game.Run(0.4);
    const auto flights = ShowSystemRefactor::Instance().CurrentGroup()->GetShowData<FlyStuffShowData>();
    ASSERT_EQ(flights.size(), 1u);
    const auto bag =
        HallEntryListController::Instance().TryGetHallEntryComponent(config::HallSideEntryType::EntryKnapsack);
    EXPECT_EQ(flights[0]->EndPos, bag->GetMiddlePos());
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(landings.size(), 2u);
    EXPECT_EQ(HallView::Current()->GetFodderBar(GoodsType::Token, 1)->Num(), Owned(Token::Gem));
}

TEST_F(FlyTest, AFodderFlightAimsAtTheFoddersBarAndNotAtATokenOfTheSameId) {
    // Gem is token 1, so the bar holds two entries with id 1, and a search by id alone would stop
    // at the gem.
    HallView::Current()->GetTopBar()->InitBar(StuffData::Stuffs{Item(Token::Gem, 0), Item(GoodsType::Fodder, 1, 0)},
                                              false);
    game.Run(0.1);
    const FlyEffectShowData flight(GoodsType::Fodder, 1);
    EXPECT_EQ(FlyTargets::Find(FlyHelper::GeneralFodderFlyHelper, flight).EndPos,
              HallView::Current()->GetFodderBar(GoodsType::Fodder, 1)->GetMiddlePos());
}

TEST_F(FlyTest, StoppingTheQueueRemovesAllIcons) {
    FlyStuffEffect::Instance().PlayRewardEffect({Item(Token::Gold, 100), Item(GoodsType::Fodder, 1, 3)});
    game.Run(0.5);
    ASSERT_FALSE(Icons().empty());
    // No time passes before the checks, so stopping has to clear the icons and the flying marks by
    // itself.
    ShowSystemRefactor::Instance().StopAll();
    EXPECT_TRUE(Icons().empty());
    EXPECT_FALSE(FlyEffect::Instance().IsFlying(GoodsType::Token, 2));
    // New flights must still work after a stop. These gems are also in the air when the login
    // comes, which has to remove them too.
    FlyEffect::PlayToken(Token::Gem, 2);
    game.Run(0.1);
    EXPECT_EQ(Icons().size(), 2u);
    game.LogInAgain();
    EXPECT_TRUE(Icons().empty());
}

} // namespace
} // namespace client
