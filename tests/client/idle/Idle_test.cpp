// Idle production through its screens: what is claimed, sped up, improved and sent out, and an errand from its first
// fight to its end.
#include "client/runs/RunTest.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/shell/GameSystemManager.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/Production.h"
#include "client/features/daily/idle/views/AfkEventViews.h"
#include "client/features/daily/idle/views/AfkMainView.h"
#include "client/features/daily/idle/views/ProductionCells.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/Sample.h"
#include "config/records/AfkProjectLevelDefine.h"
#include "config/records/FodderDefine.h"
#include "network/SandboxServer.h"
#include "protocol/Types.h"

namespace client {

class AfkAccelerateView;
class AfkTreasureInfoView;

namespace {

class IdleTest : public RunTest {
protected:
    IdleTest() : RunTest(TestAccount::Advanced) {}

    AfkController& idle = AfkController::Instance();

    // Past the announcement of an errand.
    void Open() {
        game.Tap("BtnAfk");
        game.Run(5);
        ASSERT_TRUE(game.IsOpen("AfkMainView"));
    }
    void CloseErrors() {
        game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });
    }
    void CloseRewards() {
        game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); });
    }
};

TEST_F(IdleTest, ProductionFillsUpAndIsClaimed) {
    Open();
    for (const int64_t away : {0, 3600, 3 * 86400}) {
        if (away > 0) game.PassServerTime(away);
        game.Run(15);
        EXPECT_EQ(idle.HasAnyFullReward(), away > 43200) << away;
        ASSERT_FALSE(idle.Rewards().empty()) << away;
        game.RefuseNext("AfkReward");
        game.Tap("BtnGainReward");
        CloseErrors();
        ASSERT_FALSE(idle.Rewards().empty()) << away;
        game.Tap("BtnGainReward");
        ASSERT_TRUE(game.IsOpen("GeneralRewardView")) << away;
        CloseRewards();
        EXPECT_TRUE(idle.Rewards().empty());
        EXPECT_LT(idle.GainTimeDuration(), 60);
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(IdleTest, TheScreenOpensAfterARefusedRefresh) {
    game.PassServerTime(60);
    game.RefuseNext("AfkRefresh");
    game.Tap("BtnAfk");
    CloseErrors();
    EXPECT_TRUE(game.IsOpen("AfkMainView"));
}

// A full store and a refused refresh must not make the client ask again and again.
TEST_F(IdleTest, RefreshesKeepTheirDistance) {
    Open();
    game.PassServerTime(86400);
    game.Run(15);
    const int before = game.RequestCount("AfkRefresh");
    game.Run(60);
    EXPECT_LE(game.RequestCount("AfkRefresh") - before, 1);
    game.Tap("BtnGainReward");
    CloseRewards();
    const int claimed = game.RequestCount("AfkRefresh");
    for (int i = 0; i < 12; i++) {
        game.RefuseNext("AfkRefresh");
        game.Run(5);
        CloseErrors();
    }
    EXPECT_LE(game.RequestCount("AfkRefresh") - claimed, 12);
}

TEST_F(IdleTest, AccelerationsAreFreeFirstAndLimited) {
    Open();
    game.Tap("BtnAccelerate");
    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    game.Tap("BtnAdAccelerate"); // the first one needs no advert
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems);

    const int32_t times = idle.LeftTokenTimes();
    ASSERT_GT(times, 0);
    game.RefuseNext("AfkAccelerate");
    game.Tap("BtnTokenAccelerate");
    CloseErrors();
    EXPECT_EQ(idle.LeftTokenTimes(), times);
    for (int i = 0; i <= times; i++) {
        game.Tap("BtnTokenAccelerate");
        EXPECT_EQ(game.IsOpen("GeneralRewardView"), i < times);
        CloseRewards();
    }
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems - 20 * times);

    // The offers change with the day.
    game.PassServerTime(86400);
    game.Run(2);
    EXPECT_FALSE(game.IsOpen("AfkAccelerateView"));
    EXPECT_EQ(idle.LeftTokenTimes(), times);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// Server and client may be on different days when an acceleration is answered.
TEST_F(IdleTest, AccelerationsCountForTheirOwnDay) {
    const int32_t times = idle.LeftTokenTimes();
    const auto accelerate = [&] {
        idle.ReqAfkAccelerate(AfkController::AccelerateType::ByToken, [](const StuffData::Stuffs&) {});
        game.Settle();
    };
    game.PassServerTime(86400);
    game.Server().Command("time -86400"); // answered yesterday
    accelerate();
    EXPECT_EQ(idle.LeftTokenTimes(), times);

    game.PassServerTime(86400);
    game.Server().Command("time 86400"); // answered tomorrow
    accelerate();
    EXPECT_EQ(idle.LeftTokenTimes(), times - 1);
    game.PassServerTime(0);
    EXPECT_EQ(idle.LeftTokenTimes(), times - 1);
}

TEST_F(IdleTest, AnAdvertPaysEvenIfANewDayClosesTheWindow) {
    Open();
    game.Tap("BtnAccelerate");
    game.Tap("BtnAdAccelerate"); // the first one needs no advert
    CloseRewards();
    game.PassServerTime(86400);
    game.ReturnToHall();
    Open();
    CloseRewards(); // of the night
    game.Tap("BtnAccelerate");
    game.Tap("BtnAdAccelerate");
    ASSERT_TRUE(game.IsOpen("AdvertisingView"));
    UIManager::Instance().Close<AfkAccelerateView>();
    game.Run(6);
    game.Tap("AdvertisingView/BtnClose");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_EQ(idle.LeftFreeTimes(), 0);
}

// The client asks for it in the background, without the player.
TEST_F(IdleTest, AWorkshopOpensAfterARefusedRequest) {
    game.Command("state $player AfkData {}");
    game.Command("refuse AfkUnlock ServerError");
    game.LogInAgain();
    ASSERT_EQ(idle.GetAfkProject(1)->Level, 0);
    game.Command("refuse AfkUnlock Success");
    game.Run(15); // past a heartbeat
    EXPECT_EQ(idle.GetAfkProject(1)->Level, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(IdleTest, AWorkshopCanBeImprovedAfterARefusal) {
    Open();
    game.Tap("BtnCheckAfkIncome");
    const auto oven = idle.GetAfkProject(1);
    const int32_t level = oven->Level;
    game.RefuseNext("AfkUpgrade");
    game.Tap("UpgradeBtn");
    CloseErrors();
    EXPECT_EQ(oven->Level, level);
    for (int i = 1; i <= 2; i++) {
        game.Tap("UpgradeBtn");
        game.Run(4);
        EXPECT_EQ(idle.GetAfkProject(1)->Level, level + i);
        EXPECT_EQ(game.Text("ListTreasure/0/TxtLv"), Format("{0} 级", level + i));
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The second level yields lavender instead of buttons.
TEST_F(IdleTest, ANewOutputTakesThePlaceOfOneThatEnds) {
    const auto nameOf = [](int32_t fodder) {
        const auto tables = config::DataTableManager::Instance().ConfigData();
        return std::to_string(tables->GetFodderByID(fodder)->NameText.ID);
    };
    const std::string buttons = std::to_string(config::GameDefEnumExtension::Text(config::Token::Gold).ID);
    const std::string milk = nameOf(1);
    const std::string lavender = nameOf(3);
    const auto row = [&](const std::string& level, const std::string& text, const std::string& icon) {
        return R"({"ID": 1, "UpgradeGoodsType": [0], "UpgradeGoodsId": [2], "UpgradeGoodsNum": [1], "RewardGoodsType": [0, 0],
                   "RewardGoodsID": [2, 2], "RewardGoodsNum": [1, 1], "CD": [60, 60], "Decimal": [0, 0], "Icon": [")" +
               icon + R"(", "Fodder_Milk"], "Level": )" + level + R"(, "RewardText": [{"ID": )" + text +
               R"(}, {"ID": )" + milk + R"(}]})";
    };
    config::UseSampleBut(
        {{"AfkProjectLevel", "[" + row("1", buttons, "Token_Gold") + ", " + row("2", lavender, "Fodder_Lavender") +
                                 ", " + row("3", lavender, "Fodder_Lavender") + "]"}});
    idle.Refresh({.Projects = {{1, {.Lv = 1}}}});
    UIManager::Instance().Show<AfkTreasureInfoView>();
    game.Settle();
    const auto shown = [&] {
        std::string keys;
        for (const auto& child : dynamic_cast<ui::List&>(*game.Find("ListProduction")).Children())
            keys += child->As<ui::AfkSystem::UI_ProductionItem>()->ProductionGroupData()->Key + " ";
        return keys;
    };
    EXPECT_EQ(shown(), "纽扣 热牛奶 ");
    const auto& last = dynamic_cast<const ui::AfkSystem::UI_ProductionItem&>(*game.Find("ListProduction/1"));
    EXPECT_EQ(last.m_icon->Url(), UiFormatExtension::IconUrl("Fodder_Milk"));
    game.Tap("UpgradeBtn");
    ASSERT_TRUE(game.RunUntil([&] { return shown().find("薰衣草") != std::string::npos; }));
    EXPECT_EQ(shown(), "薰衣草 热牛奶 ");
}

TEST_F(IdleTest, HeroesAreSentOutAndWokenUp) {
    Open();
    game.Tap("BtnAfkTeamSetting");
    const double rate = idle.GetAllTeamAddRate();
    game.Tap("ListSlot/1");
    game.Tap("ListHeroItems/0"); // the fight hero is in the first slot already
    EXPECT_TRUE(game.IsOpen("AfkDispatchView"));
    game.RefuseNext("AfkDispatch");
    game.Tap("ListHeroItems/1");
    CloseErrors();
    EXPECT_EQ(idle.GetAfkSlot(2)->HeroId(), 0);
    game.Tap("ListHeroItems/1");
    EXPECT_FALSE(game.IsOpen("AfkDispatchView"));
    EXPECT_EQ(idle.GetAfkSlot(2)->HeroId(), 2);
    EXPECT_GT(idle.GetAllTeamAddRate(), rate);

    // The two change places.
    HeroController::Instance().RequestSwitchFightingHero(2);
    game.Settle();
    EXPECT_EQ(idle.GetAfkSlot(1)->HeroId(), 2);
    EXPECT_EQ(idle.GetAfkSlot(2)->HeroId(), 1);
    idle.SendCmd(UICMD::AfkRefreshSlot, config::AfkTeamType::Hero);
    EXPECT_EQ(game.HoldingsDifferences(), "");

    game.ReturnToHall();
    Open();
    game.Tap("BtnAfkTeamSetting");
    game.Tap("ListSlot/1");
    game.Tap("BtnRecall");
    EXPECT_EQ(idle.GetAfkSlot(2)->HeroId(), 0);
    EXPECT_FALSE(HeroController::Instance().GetHeroData(1)->Dispatching());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// Everything at once, day after day, over a connection that breaks.
TEST_F(IdleTest, AWeekOfNapsAgreesWithTheServer) {
    Open();
    game.Tap("BtnAfkTeamSetting");
    game.Tap("ListSlot/1");
    game.Tap("ListHeroItems/1");
    game.PressBack();
    for (int day = 0; day < 7; day++) {
        game.Command("cut");
        game.Tap("BtnAccelerate");
        game.Tap("BtnAdAccelerate");
        CloseRewards();
        game.BackOutUntil([&] { return !game.IsOpen("AfkAccelerateView"); });
        game.Tap("BtnGainReward");
        CloseRewards();
        game.Tap("BtnCheckAfkIncome");
        game.Tap(Format("ListTreasure/{0}", day % 3));
        game.Tap("UpgradeBtn");
        game.Tap("UpgradeBtn"); // while the first one is still shown
        game.Run(4);
        game.PressBack();
        ASSERT_TRUE(game.IsOpen("AfkMainView")) << day;
        game.PassServerTime(day % 2 == 0 ? 86400 : 20 * 3600);
        game.Run(10);
        EXPECT_TRUE(idle.HasAnyFullReward()) << day;
    }
    EXPECT_EQ(idle.GetDispatchingNum(), 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The computer player may lose; the heroes fight on their own here anyway.
void BeatAllMonsters() {
    for (battle::BattleCreature* monster :
         battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures())
        if (auto* own = dynamic_cast<battle::MonsterCreature*>(monster); own && !own->IsDead()) own->Kill();
}

TEST_F(IdleTest, AnErrandLeadsFromALightFightToAHardOne) {
    const auto event = [] { return AfkEventController::Instance().Data(); };
    const auto fight = [&](std::string_view button) {
        game.Tap(button);
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
        runs.Play([] {
            if (IsFighting()) BeatAllMonsters();
            return false;
        });
        ASSERT_FALSE(IsInBattleStage()) << runs.Describe();
        LeaveScore();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("AfkEventView"); }));
        game.Run(1);
    };
    AfkMainView::Show();
    game.Settle();
    AfkEventView::Show();
    game.Run(1);
    ASSERT_NO_FATAL_FAILURE(fight("BtnEvent1_1"));
    EXPECT_EQ(event()->CurrentEventState(), AfkEventData::StartHard);
    game.RefuseNext("AutoCombatNextLevel");
    game.Tap("BtnEvent1");
    CloseErrors();
    EXPECT_EQ(event()->CurrentEventState(), AfkEventData::StartHard);
    game.Tap("BtnEvent1");
    EXPECT_EQ(event()->CurrentEventState(), AfkEventData::WaitingHard);
    game.Tap("AfkEventView/BtnClose");
    game.PassServerTime(3600);
    game.Run(2);
    EXPECT_EQ(event()->CurrentEventState(), AfkEventData::ProcessHard);
    EXPECT_EQ(game.Find("ComAfkEventClikTip")->AsComponent()->GetController("CtrlRedPoint")->SelectedIndex(), 1);
    AfkEventView::Show();
    game.Run(1);
    ASSERT_NO_FATAL_FAILURE(fight("BtnEvent1_1"));
    EXPECT_EQ(event()->CurrentEventState(), AfkEventData::Success);
    game.Tap("AfkEventView/BtnClose");
    EXPECT_FALSE(game.IsOpen("AfkEventView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// Such short runs aren't saved.
TEST_F(IdleTest, AnInterruptedErrandBeginsAnew) {
    const auto start = [&] {
        AfkMainView::Show();
        game.Settle();
        AfkEventView::Show();
        game.Tap("BtnEvent1_1");
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    };
    ASSERT_NO_FATAL_FAILURE(start());
    PlayToFight();
    game.LogInAgain();
    game.ReturnToHall();
    ASSERT_NO_FATAL_FAILURE(start());
    runs.Play([] {
        if (IsFighting()) BeatAllMonsters();
        return false;
    });
    LeaveScore();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("AfkEventView"); }));
    EXPECT_EQ(AfkEventController::Instance().Data()->CurrentEventState(), AfkEventData::StartHard);
}

// A new errand arrives on Monday. The server refuses the client's first requests for it.
TEST_F(IdleTest, ANewErrandArrivesAfterRefusedRefreshes) {
    AfkEventController& events = AfkEventController::Instance();
    AfkMainView::Show();
    game.Settle();
    AfkEventView::Show();
    game.Tap("BtnEvent1_1");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    InputDispacher::Quit();
    PlayToEnd();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("AfkEventView"); }));
    game.Tap("BtnEvent2"); // gives up
    Answer(true);
    ASSERT_FALSE(events.HasAfkEvent());

    game.Command("refuse RefreshGameData ServerError");
    game.PassServerTime(7 * 86400);
    CloseErrors();
    game.Tap("AfkEventView/BtnClose");
    EXPECT_FALSE(game.IsOpen("AfkEventView"));
    EXPECT_FALSE(events.HasAfkEvent());
    game.Command("refuse RefreshGameData Success");
    EXPECT_TRUE(events.HasAfkEvent());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The game's week begins on Monday at 4:00.
TEST_F(IdleTest, TheNextErrandComesOnTheNextMonday) {
    constexpr int64_t Hour = 3600;
    constexpr int64_t Week = 7 * 24 * Hour;
    AfkEventController& events = AfkEventController::Instance();
    protocol::AutoCombatEvent event{.Id = events.Data()->EventID, .LevelId = events.Data()->LevelID()};
    const int64_t monday = events.Data()->NextRefreshTime();
    for (const int64_t since :
         {int64_t{0}, Hour / 2, 4 * Hour, 6 * Hour, 23 * Hour, 100 * Hour, Week - 6 * Hour, Week - 1}) {
        event.RefreshTime = monday + since;
        events.RefreshAfkEventData(event);
        EXPECT_EQ(events.Data()->NextRefreshTime(), monday + Week) << since;
    }
}

TEST_F(IdleTest, AnErrandEndsAfterTooManyFailures) {
    AfkEventController& events = AfkEventController::Instance();
    for (int failed = 1; failed <= 4; failed++) {
        ASSERT_TRUE(events.HasAfkEvent()) << failed;
        events.UpdateData(false);
    }
    EXPECT_EQ(events.Data()->CurrentEventState(), AfkEventData::Fail);
}

TEST_F(IdleTest, UnknownHeroesAndMissingWorkshopsAreLeftOut) {
    protocol::AfkData data;
    data.Projects[1] = {.Lv = 1, .Process = {{0, 50.0f}, {-1, 50.0f}, {77, 50.0f}}};
    data.Projects[99] = {.Lv = 1};
    data.Slots[1] = {.Id = 1, .HeroId = 1};
    data.Slots[2] = {.Id = 2, .HeroId = 999};
    idle.Refresh(data);
    ASSERT_EQ(idle.GetAfkProjects().size(), 1u);
    EXPECT_EQ(idle.GetAfkProject(1)->Products[0].Progress, 50);
    EXPECT_EQ(idle.GetAfkSlot(1)->HeroId(), 1);
    EXPECT_TRUE(idle.GetAfkSlot(2)->IsEmpty());
    // Half of a minute's cycle is left, at 110 % of the speed.
    EXPECT_EQ(idle.GetMinProductionCD(), 27);
}

// --- amounts

AfkProduct Product(std::string text, int32_t num, int32_t cycle, int32_t places) {
    return {.RewardText = text,
            .IconURL = text + " icon",
            .Decimal = places,
            .CD = cycle,
            .RewardStuff = StuffFactory::GenerateToken(config::Token::Gold, num),
            .DailyReward = num * 86400.0 / cycle};
}

TEST_F(IdleTest, ACycleWithoutALengthYieldsNothing) {
    static const struct {
        uint32_t count = 2;
        int32_t values[2] = {2, 2};
    } twos;
    static const struct {
        uint32_t count = 2;
        int32_t values[2] = {0, 60};
    } cycles;
    static const struct {
        uint32_t count = 2;
        config::GoodsType values[2] = {config::GoodsType::Token, config::GoodsType::Token};
    } tokens;
    config::AfkProjectLevelDefine row;
    row.RewardGoodsType = config::List(tokens.values);
    row.RewardGoodsID = row.RewardGoodsNum = config::List(twos.values);
    row.CD = config::List(cycles.values);
    const auto products = AfkProduct::ListOf(row);
    ASSERT_EQ(products.size(), 1u);
    EXPECT_EQ(products[0].DailyReward, 2 * 1440);
}

TEST_F(IdleTest, DailyOutputsAreRoundedAsTheyAreShown) {
    using Group = ProductionGroupData;
    struct Case {
        int32_t num, cycle, places;
        double rate;
        std::string daily, bonus;
    };
    for (const Case& one : {Case{10, 3600, 0, 0.1, "240", "24"},
                            {1, 7, 2, 0, "12342.86", ""},
                            {1, 57600, 3, 1, "1.5", "1.5"},
                            {1, 86400, 0, 0.4, "1", ""},
                            {1, 172800, 0, 0.5, "1", "1"},
                            {2, 86400, 1, -0.25, "2", "-0.5"}}) {
        const Group group("", Product("a", one.num, one.cycle, one.places), Group::RefreshType::Direct);
        EXPECT_EQ(group.DailyRewardText(), one.daily);
        EXPECT_EQ(group.BonusText(one.rate), one.bonus) << one.daily;
    }
    EXPECT_EQ((DifferProductionData{.Decimal = 2}.Text(0.9f)), "0.9");

    Group::Groups groups;
    for (const char* text : {"a", "b", "a"}) Group::AddTo(groups, Product(text, 1, 86400, 0), Group::RefreshType::New);
    EXPECT_EQ(groups.GetOr("a")->DailyRewardText(), "2");
    EXPECT_EQ(groups.GetOr("a")->ProductionDataList.size(), 1u);

    Group all("", Product("a", 1, 86400, 0), Group::RefreshType::Direct);
    Group now("", Product("a", 2, 86400, 0), Group::RefreshType::Direct);
    now.Add(Product("b", 3, 86400, 0));
    EXPECT_EQ(now.IconURL, "b icon"); // of the larger output
    EXPECT_TRUE(all.UpdateData(now));
    EXPECT_EQ(all.DailyRewardText(), "5");
    EXPECT_FALSE(all.UpdateData(now));
}

} // namespace
} // namespace client
