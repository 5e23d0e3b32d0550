#include "battle/config/ConfigData.h"
#include "battle/rundata/RGDataManager.h"
#include "client/rooms/PlayBack.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunEvents.h"
#include "client/support/GameTest.h"
#include "client/support/KeeperRun.h"
#include "client/support/TouchPlayer.h"
#include "client/ui/common/FGUIBase.h"
#include "config/records/FloorDefine.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/files/Folders.h"

#include <set>

namespace client {
namespace {

class WholeLevelTest : public AdvancedTest {
protected:
    static constexpr std::string_view RoomWindows[] = {"HealRoomView", "SelectiveRoomView", "RelicChangeView",
                                                       "RelayView",    "WeaponEnhanceView", "RelicRoomView"};

    static battle::RGPlayer& Me() { return *battle::RGDataManager::Instance().MyOwnPlayer(); }
    static bool IsOnLastFloor() {
        if (!battle::GameSystemManager::Initialized()) return false;
        const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
        return room && room->Location().mainPathFloorIndex == 8;
    }
    std::optional<int32_t> OpenRoomWindow() const {
        for (const NamedView view : RoomWindows)
            if (game.IsOpen(view)) return view;
        return std::nullopt;
    }

    // Taps each in turn, and agrees to any question that follows.
    void Tap(std::initializer_list<std::string_view> paths) {
        for (const std::string_view path : paths) {
            game.Tap(path);
            game.Run(0.3);
            if (game.IsOpen("MessageBoxView")) Tap({"MessageBoxView/btnYes"});
        }
    }

    // Makes one deal with the keeper and leaves.
    void Trade(NamedView view) {
        game.Run(1);
        if (view == NamedView("HealRoomView")) Tap({game.Find("freeBtn") ? "freeBtn" : "buyButton"});
        if (view == NamedView("RelayView")) Tap({"BtnResurgence"});
        if (view == NamedView("RelicRoomView")) Tap({"showcaseList/1/buyButton"});
        if (view == NamedView("RelicChangeView"))
            Tap({"showcaseList/0", "RelicChooseView/list/0", "BtnChoose", "BtnBuy", "BtnGet"});
        if (view == NamedView("SelectiveRoomView")) Tap({"BtnChoice0"});
        if (view == NamedView("WeaponEnhanceView")) {
            if (game.Find("showcaseList/0/GetBtn"))
                Tap({"showcaseList/0/GetBtn"});
            else
                Tap({"showcaseList/0", "EnchantBtn"});
        }
        for (int tries = 0; tries < 5 && !game.RunUntil([&] { return !game.IsOpen(view); }, 2); tries++)
            for (const char* way : {"BtnFinish", "RelayView/buyButton", "BtnBack", "BtnChoice1", "exit", "cancelBtn"}) {
                if (!game.Find(way)) continue;
                Tap({way});
                break;
            }
        ASSERT_FALSE(game.IsOpen(view)) << view;
    }

    static std::string ActionLog(const std::string& kind, const std::string& fight) {
        return Folders::Persistent().Read("fight_log/" + kind + fight + "_0.txt").value_or("");
    }

    OwnerScope scope;
};

TEST_F(WholeLevelTest, TouchesAloneLeadThroughRoomsAndARevivalToTheScoreAndTheRecordReplays) {
    constexpr int32_t FightRoom = 2, BossRoom = 21, LastFloorID = 309;
    KeeperRun run(game, {KeeperRun::Healer, FightRoom, KeeperRun::Pillow, KeeperRun::Swapper, KeeperRun::Relay,
                         KeeperRun::Enhancer, KeeperRun::WeaponShop, KeeperRun::Shop, BossRoom});
    const std::string fight = CurrentRun::Instance().FightID;

    // The boss's first hit kills, and nothing else hurts. The playback runs under the same rules.
    auto& lastFloor = const_cast<config::FloorDefine&>(*battle::ConfigData().GetFloorByID(LastFloorID));
    lastFloor.Attack = 1000;
    lastFloor.MaxHP = 2; // so that the boss lives to strike
    bool hasFallen = false;
    const auto applyRules = [&] {
        const bool isAtBoss = IsOnLastFloor();
        hasFallen = hasFallen || (isAtBoss && Me().CurrentHero->Status == battle::HeroStatus::Dead);
        engine::Settings::Instance().PlayerNoHurt = hasFallen || !isAtBoss;
    };
    std::string played;
    scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason) {
        if (played.empty()) played = ActionLog("[Game]", fight);
    }));

    TouchPlayer player(game);
    std::set<int32_t> visited;
    while (true) {
        ASSERT_TRUE(player.PlayUntil([&] { return OpenRoomWindow() || IsOnLastFloor(); }, 300)) << visited.size();
        const std::optional<int32_t> view = OpenRoomWindow();
        if (!view) break;
        visited.insert(*view);
        ASSERT_NO_FATAL_FAILURE(Trade(NamedView(*view)));
    }
    EXPECT_EQ(visited.size(), std::size(RoomWindows));
    applyRules();

    ASSERT_TRUE(player.PlayUntil(ShownRun::IsFighting));
    Tap({"GameMainView/pauseBtn"});
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    Tap({"continueBtn"});

    ASSERT_TRUE(player.PlayUntil([&] {
        applyRules();
        return game.IsOpen("RelaySelectionPopupView");
    }));
    Tap({"BtnAbandon", "BtnFodderRevive"});
    game.Settle();
    EXPECT_EQ(Me().RevivalCount, 1);

    ASSERT_TRUE(player.PlayUntil([&] { return game.IsOpen("BattleResultView"); }, 600));
    EXPECT_TRUE(game.Find("BattleResultView/txtSuccess"));
    ui::Component& result = *UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView"))->ContentPanel();
    game.Tap(result);
    game.Run(1);
    EXPECT_TRUE(game.IsOpen("BattleResultView")) << "a tap of the fight doesn't skip the victory";
    game.Tap(result);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("ScoreBalanceView"); }));
    game.Run(3);
    EXPECT_TRUE(game.Text("ScoreBalanceView/txtFloorNum").ends_with("9/9"));
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    ASSERT_NE(played.find("SetStatus End"), std::string::npos);

    hasFallen = false;
    ASSERT_TRUE(PlayBack(game, fight));
    EXPECT_TRUE(game.RunUntil(
        [&] {
            applyRules();
            return !game.IsInBattle();
        },
        1200));
    EXPECT_TRUE(hasFallen);
    EXPECT_TRUE(ActionLog("[Playback]", fight) == played);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
