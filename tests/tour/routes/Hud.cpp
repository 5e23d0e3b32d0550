// The controls and the HUD during a run, in normal battles and with events that rarely occur in the sample levels.
#include "tour/Tour.h"

#include "battle/config/BuffData.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/ShowTypes.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/ScoreEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/support/Elements.h"
#include "client/support/Panes.h"
#include "client/support/ShownRun.h"
#include "client/ui/battle/BattleOnlineOverlayView.h"
#include "client/ui/battle/BlankView.h"
#include "client/ui/battle/BuffProgressView.h"
#include "client/ui/battle/BulletCommentView.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/battle/hud/ExpressionRoulette.h"
#include "client/ui/battle/hud/HUDOtherPlayerState.h"
#include "client/ui/battle/hud/HUDRiftInteraction.h"
#include "config/records/LevelDefine.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

// Attaches two HUD elements to the hero's own body, so neither a rift nor a second player is
// needed. The offsets of -3 and 3 on different axes keep them apart. A run must be under way,
// since both the creature and its doll are looked up here.
void AddHudElementsBesideHero() {
    const auto hero = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    SceneObject* body = CharacterDoll::Of(hero)->GetObject();
    const auto prompt = BattleHUDView::AddHud<HUDRiftInteraction>(body, {0, 0, -3});
    prompt->SetRift(0);
    const auto friendBar = BattleHUDView::AddHud<HUDOtherPlayerState>(body, {3, 1, 0});
    // The hero poses as the other player. With 1 of 4 health, the knockdown style and a rescue
    // progress of 0.4, the bar shows a rescue partly done.
    friendBar->SetPlayer(*hero);
    friendBar->SetHP(1, 4);
    friendBar->SetStyle(HUDCreatureStateBase::Style::Knockdown);
    friendBar->UpdateRescueProgress(0.4f);
}

} // namespace

TOUR(Hud, Fight, Advanced) {
    // Unlike the other runs here, this one lets the hero be hurt. The fixed seed helps the fight
    // to go the same way each time.
    ShownRun run(game, {.level = 3, .rooms = {102}, .isInvulnerable = false, .seed = 9});
    run.PlayUntil(ShownRun::IsFighting);
    for (const NamedView view : {"GameMainView", "VirtualJoystickView", "BattleHUDView"}) tour.Look(view, {}, 0);
    run.Play(4);
    // Drags a finger 100 units along both axes, from (600, 1500) to (700, 1400). It stays down
    // until the damage figure has been captured, so the hero is being steered meanwhile; the short
    // run between the two touches lets the first one register.
    Elements::Touch(TouchPhase::Began, {600, 1500});
    game.Run(0.05);
    Elements::Touch(TouchPhase::Moved, {700, 1400});
    run.PlayUntil([&] { return game.Find("BattleFigureView/num") != nullptr; }, 10);
    // The figure has only just appeared when the wait ends; a moment later it is easier to see,
    // and it must be caught before it goes.
    game.Run(0.15);
    tour.Look("BattleFigureView", {}, 0);
    Elements::Touch(TouchPhase::Ended, {700, 1400});
    run.PlayUntil([] { return battle::GameEnvironment::Status() == battle::GameStatus::Cleared; });
    game.Run(1);
    tour.Scene("cleared");
    run.Leave();
}

TOUR(Hud, Boss, Advanced) {
    ShownRun run(game, {.level = 2, .rooms = {21}});
    run.PlayUntil(ShownRun::IsFighting);
    run.Play(4);
    EventDispatcher::TriggerEvent(EventDef::RageChangeEvent, FP(100), FP(100), false);
    tour.Look("GameMainView", "boss", 0);
    // Sends two drops, from 100 to 60 and on to 55, with no time passing between them, so the
    // second reaches the bar while it is still dealing with the first.
    for (const int rage : {60, 55}) EventDispatcher::TriggerEvent(EventDef::RageChangeEvent, FP(rage), FP(100), false);
    tour.Look("VirtualJoystickView", "fading", 0);
    run.Leave();
}

TOUR(Hud, Banners, Advanced) {
    ShownRun run(game, {.level = 2, .rooms = {2}});
    run.PlayUntil(ShownRun::IsFighting);
    // The table holds what the banner needs: a list with a single title, borrowed from the name of
    // level 2, and a countdown of 75. The event gets a bare pointer, while this reference keeps
    // the table alive to the end of the tour.
    const auto challenge = Make<engine::Table>();
    const std::vector<int32_t> titles{battle::ConfigData().GetLevelByID(2)->NameText.ID};
    challenge->Set("showEnterEffect", true).Set("titles", titles).Set("countdown", 75);
    EventDispatcher::TriggerEvent(EventDef::RoomChallengeEvent, battle::RoomChallengeEvent::ChallengeStart,
                                  challenge.Get());
    // The events are sent in one go, so that the wave, quick kill and trophy displays are up
    // together for the same capture.
    EventDispatcher::TriggerEvent(EventDef::OnWaveGapTimeEnable, true, 2, 5);
    EventDispatcher::TriggerEvent(EventDef::OnWaveCountdownUpdate, 8);
    EventDispatcher::TriggerEvent(EventDef::OnUpdateQuickKillTimer, FP(0.7));
    EventDispatcher::TriggerEvent(EventDef::OnUpdateQuickKillFigure, 12, 1);
    EventDispatcher::TriggerEvent(EventDef::ShowTrophyUI, battle::TrophySwitchType{});
    battle::BuffData building;
    building.maxAdditionCount = 5;
    // Four of at most five layers leave the progress short of full.
    UIManager::Instance().GetUI<BuffProgressView>()->ShowLayers(building, 4, true);
    game.Run(1);
    tour.Look("BuffProgressView", {}, 0);

    BulletCommentView::Show(1);
    // The comments need time to drift into sight before the other elements join them.
    game.Run(6);
    AddHudElementsBesideHero();
    // Reaches into the open main view, so it must come while the run is shown.
    const auto* main = Pane<ui::BattleInside::UI_GameMain>("GameMainView");
    // Selects the page with the roulette before preparing it; the tap on the button below depends
    // on both.
    main->m_CtrlShowExpressionRoulette->SetSelectedIndex(1);
    main->m_ExpressionRoulette->OnShow();
    game.Tap("BtnExpression");
    BattleOnlineOverlayView::Show();
    tour.Look("BulletCommentView", {}, 0);
    tour.Look("BattleOnlineOverlayView", {}, 0);
    // The overlay is closed explicitly, so that it does not lie over the blank view.
    UIManager::Instance().Close<BattleOnlineOverlayView>();
    BlankView::Show();
    tour.Visit("BlankView");
    run.Leave();
}

TOUR(Hud, Beat, Advanced) {
    // Names no rooms and does not wait for a fight; five seconds of play bring the level to its
    // beat display.
    ShownRun run(game, {.level = 151});
    run.Play(5);
    tour.Look("BeatMainView", {}, 0);
    run.Leave();
}

} // namespace client
