// Interruptions and the end of a run: the pause, deaths, results and replays.
#include "tour/Tour.h"

#include "battle/config/ConfigData.h"
#include "battle/rundata/RGDataManager.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/run/FightSettlement.h"
#include "client/run/InputDispacher.h"
#include "client/run/SettlementModel.h"
#include "client/support/RunFates.h"
#include "client/support/ShownRun.h"
#include "client/ui/battle/pause/EquipmentPropertyWndView.h"
#include "client/ui/battle/pause/PauseView.h"
#include "client/ui/battle/pause/ReadyCountdownView.h"
#include "client/ui/battle/playback/PlaybackOverlayView.h"
#include "client/ui/battle/playback/PlaybackView.h"
#include "client/ui/battle/results/BattleRewardView.h"
#include "client/ui/battle/results/CatchMonsterPurchaseView.h"
#include "client/ui/battle/results/ScoreBalanceView.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"

namespace client {

namespace {

// Waits for the score view, gives the reward windows four seconds to pile up over it, and then
// backs out of them one by one. It looks at the top window, because IsOpen is already true for a
// score view that lies underneath. The first wait also makes sure that PeekUI has a window to
// return.
void CloseRewardsAboveScore(TestGame& game) {
    game.RunUntil([&] { return game.IsOpen("ScoreBalanceView"); });
    game.Run(4);
    game.BackOutUntil([] {
        const int32_t top = UIManager::Instance().PeekUI()->ID;
        return top == NamedView("ScoreBalanceView") || top == NamedView("BattleBalancePiggyBankView"); // adds a button
    });
}

} // namespace

TOUR(RunFlow, Victory, Advanced) {
    ShownRun run(game, {.level = 1});
    run.PlayUntil([&] { return game.IsOpen("BattleResultView"); }, 600);
    // The record is kept while the result is still on screen; the playback view at the end of the
    // route shows it after a new login.
    KeepRecordOfRun();
    tour.Visit("BattleResultView", "victory");
    game.RunUntil([&] { return game.IsOpen("LevelRewardView"); });
    tour.Visit("LevelRewardView");
    CloseRewardsAboveScore(game);
    tour.Visit("ScoreBalanceView", "adventure");
    game.RunUntil([&] { return game.IsInHall(); });
    game.LogInAgain();
    PlaybackView::Show();
    tour.Visit("PlaybackView");
}

TOUR(RunFlow, Defeat, Advanced) {
    ShownRun run(game, {.level = 4});
    run.PlayUntil(ShownRun::IsFighting);
    KillHeroUntil(game, "RelaySelectionPopupView");
    tour.Look("RelaySelectionPopupView");
    // Turning down the relay leads on to the offer of a revival, so one death shows both popups.
    game.Tap("BtnAbandon");
    tour.Look("ReviveSelectionPopupView");
    game.Tap("BtnFodderRevive");
    game.Run(1);
    // The level is changed on the live hero data after the revival and before quitting, so the
    // result view that follows is built with level 6.
    HeroController::Instance().GetFightHeroData()->Level = 6;
    // The run is ended by quitting here, so the hero doesn't have to be killed a second time.
    InputDispacher::Quit();
    game.RunUntil([&] { return game.IsOpen("BattleResultView"); });
    game.Run(1); // until the camera has arrived
    tour.Visit("BattleResultView", "advice");
}

TOUR(RunFlow, Race, Advanced) {
    ShownRun run(game, {.level = 101});
    run.Play(25);
    KillHeroUntil(game, "BattleResultView");
    tour.Visit("BattleResultView", "defeat");
    CloseRewardsAboveScore(game);
    // The row can be reached only after the rewards above the score view have been closed.
    game.Tap("ListScore/0");
    tour.Visit("ScoreBalanceView", "race");
}

TOUR(RunFlow, Pause, Advanced) {
    ShownRun run(game, {.level = 2});
    // The pause window's relic list is tapped at row 0 further on, so the run has to own a relic
    // before it is paused.
    run.PlayUntil([] { return !battle::RGDataManager::Instance().MyOwnPlayer()->Relics.empty(); }, 600);
    run.PlayUntil(ShownRun::IsFighting);
    PauseView::Show();
    tour.Look("PauseView");
    // The panel belongs to the open pause window. It is used below to switch a controller and to
    // find children, and each of these uses comes before the window is left.
    const Maybe<ui::Component> pane = UIManager::Instance().GetUI<FGUIBase>(NamedView("PauseView"))->ContentPanel();
    // The run is on an ordinary level, so the endless layout is brought up by switching the
    // controller by hand.
    pane->GetController("CtrlLeave")->SetSelectedIndex(1);
    tour.Look("PauseView", "endless");
    game.Tap("relicList/0");
    tour.Visit("EquipmentPropertyWndView", "relic");
    game.Tap("ListSkill/0");
    tour.Look("PauseView", "weapon");
    // The element is tapped directly, which puts the weapon's panel away before the same weapon is
    // shown in the other style.
    game.Tap(*pane->GetChild("touchBlock"));
    const Ref<battle::SkillProto> weapon =
        battle::RGDataManager::Instance().MyOwnPlayer()->GetSkill(config::SkillSlot::Attack);
    // The property window takes a list cell along with the weapon. The list must have at least one
    // child, and the reference is good only while the pause window keeps that cell.
    const ui::Element& cell = *pane->GetChild<ui::List>("ListSkill")->GetChildAt(0);
    EquipmentPropertyWndView::Show(weapon, cell, {.showMask = true, .copy = ItemStyle::Inventory, .needBlock = true});
    tour.Visit("EquipmentPropertyWndView", "weapon");
    tour.Leave("PauseView");
    // Leaving the pause starts this countdown; the three seconds after the look let it run out
    // before other windows are shown.
    tour.Look("PauseCountdownView", {}, 0.4);
    game.Run(3);
    // The second round shows the same view again with the other reason, and the view is closed
    // once, after the loop.
    for (const auto reason : {ReadyCountdownView::Reason::Decision, ReadyCountdownView::Reason::Departure}) {
        ReadyCountdownView::Show(reason, 8);
        tour.Look("ReadyCountdownView", reason == ReadyCountdownView::Reason::Decision ? "decision" : "");
    }
    UIManager::Instance().Close<ReadyCountdownView>();
    PlaybackOverlayView::Show();
    tour.Look("PlaybackOverlayView");
    UIManager::Instance().Close<PlaybackOverlayView>();
    // The region is dereferenced at once, so the config has to hold a record with ID 1.
    CatchMonsterPurchaseView::Show(*battle::ConfigData().GetCatchMonsterRegionByID(1), 0);
    tour.Visit("CatchMonsterPurchaseView");
    BattleRewardView::Show({StuffFactory::Generate(config::GoodsType::Fodder, 11, 2)}, true, {});
    tour.Visit("BattleRewardView");
}

TOUR(RunFlow, OtherModes, Advanced) {
    // No run is played in this route. The results are written into the settlement's shared model,
    // and each score view is then opened with a hand-made balance. What is set here stays for the
    // views that follow until it is replaced.
    SettlementModel& results = FightSettlement::Instance().Model();
    results.Trophies = {StuffFactory::Generate(config::GoodsType::HeroExp, 1, 50)};
    results.HeroLevelUpgradeInfos = {HeroLevelCalculator::GetUpgradeInfo(1, 3, 0, 5, 1),
                                     HeroLevelCalculator::GetUpgradeInfo(2, 4, 0, 4, 2)};
    ScoreBalanceView::Show({.Floor = 2, .LevelId = 3, .AllFloorNum = 8}, {});
    tour.Look("ScoreBalanceView", "heroes", 4);
    UIManager::Instance().Close<ScoreBalanceView>();

    // The flag is set before the view is opened, so that the endless result counts as a new best.
    // Nothing in this route sets it back.
    FightSettlement::Instance().InfiniteModeNewTop = true;
    ScoreBalanceView::Show({.Floor = 11, .LevelId = 3, .PlayMode = config::PlayMode::Infinite, .AllFloorNum = 12}, {});
    tour.Look("ScoreBalanceView", "endless");
    UIManager::Instance().Close<ScoreBalanceView>();
    // Floor is not named here, so it keeps its default, while IsPassed marks the run as won.
    ScoreBalanceView::Show(
        {.LevelId = 131, .IsPassed = true, .PlayMode = config::PlayMode::AfkCombat, .AllFloorNum = 1}, {});
    game.Settle();
    tour.Look("ScoreBalanceView", "idle");
    UIManager::Instance().Close<ScoreBalanceView>();

    // The comment is a text rather than a key to look up, so it is chosen here in the language of
    // the tour.
    const BeatModeBalance beat{.Rating = config::Rating::S,
                               .Score = 4200,
                               .Comment = {{"Beat_Good", tour.IsEnglish() ? "Right on the beat." : "拍子踩得很准。"}}};
    ScoreBalanceView::Show({.LevelId = 151, .PlayMode = config::PlayMode::Beat, .BeatBalance = beat}, {});
    tour.Look("ScoreBalanceView", "beat");
    UIManager::Instance().Close<ScoreBalanceView>();

    // The trophies are replaced by one caught monster; otherwise the catch result would still hold
    // the hero experience from the start of the route.
    results.Trophies = {StuffFactory::Generate(config::GoodsType::Monster, 1, 1)};
    ScoreBalanceView::Show({.LevelId = 141, .IsPassed = true, .PlayMode = config::PlayMode::Catch}, {});
    tour.Look("ScoreBalanceView", "catch");
    UIManager::Instance().Close<ScoreBalanceView>();
}

} // namespace client
