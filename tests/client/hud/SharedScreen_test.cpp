// The screen of a run with two players. The partner is a separate process, which sends no inputs.
#include "base/Files.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/dolls/DollBody.h"
#include "client/run/MultiFightController.h"
#include "client/support/Client.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "client/support/HeadlessRuns.h"
#include "client/support/Panes.h"
#include "client/support/SecondPlayer.h"
#include "client/support/ShownRun.h"
#include "client/ui/battle/revive/RelaySelectionPopupView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/FloorDefine.h"
#include "config/records/GameplayLifeDefine.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"
#include "platform/sound/AudioListener.h"
#include "ui/BattleInside.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <future>
#include <thread>

namespace client {
namespace {

using testing::HasSubstr;

config::FloorDefine& FirstFloor() {
    return const_cast<config::FloorDefine&>(*battle::ConfigData().GetFloorByID(101));
}
config::GameplayLifeDefine& LifeRules() {
    return const_cast<config::GameplayLifeDefine&>(*battle::ConfigData().GetGameplayLifeByID(1));
}

// Both clients need the same tables: the first hit kills, and fallen players can't be helped up. The tables outlive the
// test, so they are restored.
Subscription MakeHitsDeadly() {
    Subscription restoring([floor = FirstFloor(), life = LifeRules()] {
        engine::Settings::Instance().SkipStory = false;
        FirstFloor() = floor;
        LifeRules() = life;
    });
    engine::Settings::Instance().SkipStory = true;
    FirstFloor().Attack = 1000;
    FirstFloor().MaxHP = 100;
    LifeRules().KnockdownLimit = 0;
    return restoring;
}

// Nothing else hurts anybody.
Subscription MakeTheFirstPlayerFall() {
    engine::Settings& settings = engine::Settings::Instance();
    settings.SkipStory = settings.PlayerNoHurt = true;
    const auto listening = std::make_shared<Subscription>(EventDispatcher::Listen(EventDef::RoomLoaded, [](auto...) {
        battle::GameSystemManager::Invoke(
            3, Delegate<void()>(
                   [] { battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0)->Kill(); }));
    }));
    Subscription restoring([listening, life = LifeRules()] {
        *listening = {};
        engine::Settings::Instance().SkipStory = engine::Settings::Instance().PlayerNoHurt = false;
        LifeRules() = life;
    });
    LifeRules().KnockdownLimit = 0;
    return restoring;
}

// The battle server runs in real time.
bool PlayInRealTime(TestGame& game, const std::function<bool()>& until, double seconds = 120) {
    for (; seconds > 0; seconds -= 1.0 / 30) {
        if (until()) return true;
        game.Step(1.0 / 30);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

// The test below starts it.
TEST(SharedScreen, DISABLED_Partner) {
    TestGame game(TestAccount::Beginner, {.serverUrl = getenv("TEST_SERVER")});
    const HeadlessRuns headless([] {});
    const Subscription rules = getenv("TEST_FALL") ? MakeTheFirstPlayerFall() : MakeHitsDeadly();
    const Task<bool> joining = MultiFightController::Instance().RequestJoinMultiFight(std::stoull(getenv("TEST_ROOM")));
    const std::filesystem::path end = getenv("TEST_END");
    bool hasGivenUp = false;
    PlayInRealTime(
        game,
        [&] {
            if (!hasGivenUp && std::filesystem::exists(end.string() + "-run")) {
                hasGivenUp = true;
                InputDispacher::Quit();
            }
            return std::filesystem::exists(end);
        },
        600);
}

// The process of the other player. It ends with this object.
class Partner {
public:
    // `variables` are for the environment of the process.
    Partner(TestGame& game, uint64_t room, const std::string& variables = "")
        : process_(StartSecondPlayer("SharedScreen.DISABLED_Partner",
                                     Format("{3} TEST_SERVER='{0}' TEST_ROOM={1} TEST_END='{2}'", game.Server().Url(),
                                            room, end_.string(), variables))) {}
    ~Partner() { WriteFile(end_, ""); }
    void GiveUp() const { WriteFile(end_.string() + "-run", ""); }

private:
    const std::filesystem::path end_ = Folders::Persistent().Root() / "end";
    std::future<int> process_;
};

// Returns the number of a new room for two players.
uint64_t CreateRoom(TestGame& game) {
    game.Command("pace 4");
    game.Command("room 2");
    MultiFightController& rooms = MultiFightController::Instance();
    rooms.RequestCreateMultiFight(1, protocol::FightType::PVE).Detach();
    EXPECT_TRUE(game.RunUntil([&] { return rooms.RoomID != 0; }));
    return rooms.RoomID;
}

TEST(SharedScreen, APlayerTalksDiesHesitatesAndComesBackByTouch) {
    TestGame game(TestAccount::Advanced);
    RogueLikeGame::MakeShows = {};
    const Subscription rules = MakeHitsDeadly();
    const Partner partner(game, CreateRoom(game));
    const auto opens = [&](NamedView view) { return PlayInRealTime(game, [&, view] { return game.IsOpen(view); }); };
    ASSERT_TRUE(PlayInRealTime(game, [] { return IsInBattleStage() && ShownRun::IsFighting(); }));

    game.Command("pace 200"); // nobody falls yet, however long the taps take
    game.Tap("BtnExpression");
    game.Tap("ExpressionItem2");
    EXPECT_TRUE(PlayInRealTime(
        game, [&] { return game.Find("ChatBubbleView/text") != nullptr; }, 5));

    // The pause menu doesn't stop the others.
    game.Tap("pauseBtn");
    EXPECT_THAT(game.Text("PauseView/TxtAllTime"), HasSubstr("战斗还在继续"));
    game.Tap("PauseView/homeBtn");
    EXPECT_THAT(game.Text("MessageBoxView/txtContent"), HasSubstr("队友"));
    game.Tap("MessageBoxView/btnNo");
    game.Tap("PauseView/continueBtn");
    game.Command("pace 4");

    // A player who ignores the offer gets another one after the revival, and can still return later.
    const int32_t fodder = FodderController::Instance().GetCount(11);
    ASSERT_TRUE(opens("RelaySelectionPopupView"));
    EXPECT_TRUE(PlayInRealTime(
        game, [&] { return game.Text("ReadyCountdownView/text") == "12 秒内决定"; }, 10));
    ASSERT_TRUE(opens("ReviveSelectionPopupView"));
    ASSERT_TRUE(opens("BattleOnlineOverlayView"));
    game.Tap("BattleOnlineOverlayView/btnRevive");
    ASSERT_TRUE(opens("RelaySelectionPopupView"));
    game.Tap("BtnResurgence");
    EXPECT_TRUE(PlayInRealTime(
        game, [&] { return !game.IsOpen("RelaySelectionPopupView"); }, 10));
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->RelayCount, 1);
    EXPECT_EQ(FodderController::Instance().GetCount(11), fodder - 1);
    EXPECT_FALSE(game.IsOpen("BattleOnlineOverlayView"));
    EXPECT_EQ(game.TakeExceptions(), std::vector<std::string>());

    RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, true);
    EXPECT_TRUE(PlayInRealTime(
        game, [&] { return !game.IsInBattle(); }, 20));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The battle goes on for many frames before the server gets the choice, and the offer's time is up by then.
TEST(SharedScreen, ARelayThatIsChosenInAnOutageTakesPlaceAfterIt) {
    TestGame game(TestAccount::Advanced);
    RogueLikeGame::MakeShows = {};
    const Subscription rules = MakeTheFirstPlayerFall();
    const Partner partner(game, CreateRoom(game), "TEST_FALL=1");
    const auto isOffered = [&] { return game.IsOpen("RelaySelectionPopupView"); };
    ASSERT_TRUE(PlayInRealTime(game, isOffered));
    PlayInRealTime(
        game, [] { return false; }, 1);
    const int32_t fodder = FodderController::Instance().GetCount(11);
    game.Server().Command(Format("cut {0} 2000 battle", game.PlayerID()));
    TapHastily(game, "BtnResurgence", 1);
    EXPECT_TRUE(PlayInRealTime(game, [&] { return !isOffered(); }));
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->RelayCount, 1);
    EXPECT_EQ(FodderController::Instance().GetCount(11), fodder - 1);
    EXPECT_FALSE(game.IsOpen("ReviveSelectionPopupView"));
}

TEST(SharedScreen, ARunThatIsGivenUpSaysByWhom) {
    TestGame game(TestAccount::Advanced);
    RogueLikeGame::MakeShows = {};
    const Subscription rules = MakeTheFirstPlayerFall();
    const Partner partner(game, CreateRoom(game), "TEST_FALL=1");
    const auto opens = [&](NamedView view) { return PlayInRealTime(game, [&, view] { return game.IsOpen(view); }); };
    ASSERT_TRUE(opens("ReviveSelectionPopupView")); // after the relay, which nobody has chosen
    partner.GiveUp();
    ASSERT_TRUE(opens("BattleResultView"));
    game.Run(0.1);
    EXPECT_THAT(game.Text("BattleResultView/reason"), HasSubstr("结束了这次冒险"));
    EXPECT_FALSE(game.IsOpen("BattleOnlineOverlayView")) << "nobody can come back to this run";
}

TEST(SharedScreen, AGhostIsToldThatTheOthersHaveLeft) {
    TestGame game(TestAccount::Advanced);
    const Subscription rules = MakeHitsDeadly();
    LifeRules().RelayLimit = LifeRules().ReviveLimit = 0;
    {
        const Partner partner(game, CreateRoom(game));
        ASSERT_TRUE(PlayInRealTime(game, [] { return IsInBattleStage() && ShownRun::IsFighting(); }));
    }
    const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
    creatures->GetPlayerCreature(1)->SetOutOfBattle(true); // nothing hurts the hero that the partner has left behind

    // The bar of a building buff and the ears are the player's own.
    const auto showsLayersOf = [&](int32_t player) {
        constexpr int32_t BuffWithBar = 34;
        battle::PlayerCreature* hero = creatures->GetPlayerCreature(player).Get();
        battle::GameCoreDebug::CreateBuff(hero, hero, BuffWithBar, 60);
        return Pane<ui::BattleInside::UI_BuffProgressWnd>("BuffProgressView")->IsShown();
    };
    const auto hasEars = [&](int32_t player) {
        const battle::ICreatureInfo* hero = creatures->GetPlayerCreature(player).Get();
        return DollBody::ObjectOf(hero)->Get<platform::AudioListener>() != nullptr;
    };
    EXPECT_FALSE(showsLayersOf(1));
    EXPECT_TRUE(showsLayersOf(0));
    EXPECT_FALSE(hasEars(1));
    EXPECT_TRUE(hasEars(0));

    RelaySelectionPopupView::Show({.type = RelayViewType::Free, .showNpc = true});
    EXPECT_TRUE(game.Shows("不接力")) << "a keeper's offer can be declined, and nobody has to watch then";
    RelaySelectionPopupView::CloseRelayView();

    // Two countdowns may run at once.
    battle::IComplexShows& shows = *battle::Shows::GameShows()->ComplexShows();
    shows.ShowDecisionCountdown(true, 9);
    shows.ShowReadyCountdown(true, 25);
    EXPECT_EQ(game.Text("ReadyCountdownView/text"), "9 秒内决定");
    shows.ShowDecisionCountdown(false, 0);
    EXPECT_EQ(game.Text("ReadyCountdownView/text"), "25 秒后大家出发");
    shows.ShowReadyCountdown(false, 0);
    EXPECT_FALSE(game.IsOpen("ReadyCountdownView"));

    creatures->MyOwnPlayer()->Kill();
    const auto isTold = [&] { return game.IsOpen("MessageBoxView"); };
    for (const char* answer : {"btnYes", "btnNo"}) {
        ASSERT_TRUE(PlayInRealTime(game, isTold));
        EXPECT_THAT(game.Text("MessageBoxView/txtContent"),
                    HasSubstr(std::to_string(MultiFightController::Instance().RoomID)));
        // However long the player thinks, there is only one question.
        EXPECT_FALSE(PlayInRealTime(
            game, [] { return MessageBoxView::WaitingCount() > 1; }, 60));
        game.Tap(Format("MessageBoxView/{0}", answer));
        EXPECT_FALSE(isTold());
    }
    EXPECT_TRUE(PlayInRealTime(
        game, [&] { return game.IsInHall(); }, 20));
}

} // namespace
} // namespace client
