#include "client/ui/battle/rooms/RoomEventHandler.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/levels/events/RogueEventTypes.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RunEvents.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/ui/battle/GameMainView.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/results/BattleResultView.h"
#include "client/ui/battle/results/ResultMusic.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "config/enums/RoomClearEvent.h"
#include "config/records/InfiniteModeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"

namespace client {

class HealRoomView;
class RelayView;
class RelicChangeView;
class RelicRoomView;
class SelectiveRoomView;
class VirtualJoystickView;
class WeaponEnhanceView;

using battle::GameCoreFacade;
using config::RoomClearEvent;

CONTROLLER(RoomEventHandler)

namespace {

constexpr int32_t GreetingStep = 1;
constexpr int32_t OfferStep = 2;
constexpr float FarewellSeconds = 4;

std::optional<int32_t> EventView(RoomClearEvent kind) {
    switch (kind) {
    case RoomClearEvent::RelicShop: return UIID::GetID<RelicRoomView>();
    case RoomClearEvent::Therapist: return UIID::GetID<HealRoomView>();
    case RoomClearEvent::RelicChange: return UIID::GetID<RelicChangeView>();
    case RoomClearEvent::WeaponEnhance: return UIID::GetID<WeaponEnhanceView>();
    case RoomClearEvent::Select: return UIID::GetID<SelectiveRoomView>();
    case RoomClearEvent::Relay: return UIID::GetID<RelayView>();
    default: return std::nullopt;
    }
}

void EndNpcCameraEffect() {
    EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::NPCCamera, 1);
}

// After a keeper's window has closed.
void ReturnToHud(bool resetsCamera) {
    EventDispatcher::TriggerEvent(EventDef::SetGameMainViewEnable, true);
    if (resetsCamera) battle::Shows::GameShows()->CameraShows()->SetCameraState(battle::CameraStatus::Normal, {});
    if (CharacterDoll* doll = CharacterDoll::Of(GameCoreFacade::Creature.GetPlayerCreatureInfo()))
        doll->EnableStateBar(true);
    EventDispatcher::TriggerEvent(EventDef::ShowVirtualJoystick, true);
    EndNpcCameraEffect();
}

// Keepers belong to their room, so their windows end with it.
void CloseKeeperViews() {
    for (const base::EnumValue& kind : base::ValuesOf<RoomClearEvent>()) {
        const auto view = EventView(static_cast<RoomClearEvent>(kind.value));
        if (!view || !UIManager::Instance().UIIsShowingByID(*view)) continue;
        UIManager::Instance().Close(*view);
        ReturnToHud(true);
    }
}

// A duel ends like a cleared room when one of the players falls.
bool HasLostDuel() {
    return battle::RGDataManager::Instance().IsPVP() &&
           GameCoreFacade::Creature.GetPlayerCreatureInfo()->LifeRate() == 0;
}

int32_t CurrentMainPathFloor() {
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    return room ? room->Location().mainPathFloorIndex : -1;
}

} // namespace

void RoomEventHandler::OnModuleInitialize() {
    listeners_.Add(EventDispatcher::Listen(EventDef::BootGame, [this] { run_.End(); }));
    listeners_.Add(EventDispatcher::Listen(EventDef::RoomLoading, [this](battle::IRoomInfo*) {
        passed_ = false;
        CloseKeeperViews();
    }));
    listeners_.Add(EventDispatcher::Listen(
        EventDef::RoomCleaned, [this](battle::IRoomInfo*, bool passed, RoomClearEvent, int32_t) { passed_ = passed; }));
    listeners_.Add(EventDispatcher::Listen(EventDef::RogueEvent, Bind<&RoomEventHandler::OnRogueEvent>(this)));
    listeners_.Add(EventDispatcher::Listen(EventDef::ShowNPCDialog, &ShowNPCDialog));
    listeners_.Add(
        EventDispatcher::Listen(EventDef::RequestShowingGate, Bind<&RoomEventHandler::OnRequestShowingGate>(this)));
}

void RoomEventHandler::OnModuleUninitialize() {
    listeners_.End();
    run_.End();
}

// --- keepers

void RoomEventHandler::OnRogueEvent(int32_t eventIndex, battle::RogueEventStage stage, engine::Table* args) {
    using enum battle::RogueEventStage;
    switch (stage) {
    case KeeperAppear: return OnShopKeeperShow(eventIndex, args->GetBool("inRange"), args->GetInt32("eventCount"));
    case ApproachedKeeper: return OnKeeperReached(eventIndex);
    case PurchasingFinished: return HandlePurchasingResults(eventIndex, *args);
    case EventFinished: return HandleEventFinished();
    default: return; // left to the open window
    }
}

void RoomEventHandler::OnShopKeeperShow(int32_t eventIndex, bool inRange, int32_t eventCount) {
    const auto joystick = UIManager::Instance().GetUI<FGUIBase>(UIID::GetID<VirtualJoystickView>());
    if (joystick && joystick->Win()->IsVisible() != inRange)
        EventDispatcher::TriggerEvent(EventDef::ShowVirtualJoystick, inRange);
    GameMainView::RefreshBossState(); // the fallen boss's bar would cover the keeper's words
    if (eventCount == 1) ShowNPCDialog(eventIndex, {.dialogIndex = GreetingStep, .style = DialogPopStyle::Small});
}

void RoomEventHandler::OnKeeperReached(int32_t eventIndex) {
    const RoomClearEvent kind = GameCoreFacade::RogueEvent.GetCurrentEventType(eventIndex);
    EventDispatcher::TriggerEvent(EventDef::ShowVirtualJoystick, false);
    EventDispatcher::TriggerEvent(EventDef::OpenShopUI, kind);
    EventDispatcher::TriggerEvent(EventDef::SetGameMainViewEnable, false);
    ShowNPCDialog(eventIndex, {.dialogIndex = OfferStep});
    if (const auto view = EventView(kind)) UIManager::Instance().Show(*view, {Value(eventIndex)});

    battle::ICameraShows* camera = battle::Shows::GameShows()->CameraShows();
    camera->SetShopkeeper(GameCoreFacade::Creature.GetShopKeeperCreatureInfo(eventIndex));
    camera->SetCameraState(battle::CameraStatus::ZoomIn, {});
    EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::NPCCamera, eventIndex << 16);
}

void RoomEventHandler::HandlePurchasingResults(int32_t eventIndex, const engine::Table& args) {
    if (args.GetInt32("playerIndex") != battle::RGDataManager::Instance().MyOwnPlayer()->PlayerIndex) return;
    const auto* goods = args["purchasedGoodsList"].As<std::vector<Ref<battle::GoodsProto>>>();
    const bool hasBought = goods && !goods->empty();
    GAME_LOG_T("GameEvent", "HandlePurchasingResults hasBought:{0}", hasBought);

    int32_t farewell = 0;
    std::string sound;
    GameCoreFacade::RogueEvent.GetFinishDialog(eventIndex, hasBought, farewell, sound);
    if (!sound.empty()) AudioManager::Instance().PlaySound(sound);

    const RoomClearEvent kind = GameCoreFacade::RogueEvent.GetCurrentEventType(eventIndex);
    if (kind == RoomClearEvent::RelicChange)
        UIManager::Instance().CloseAndDestroyImmediately<RelicChangeView>();
    else if (const auto view = EventView(kind))
        UIManager::Instance().Close(*view);

    // A relay has moved the camera back already.
    const bool hasRelayed =
        kind == RoomClearEvent::Relay && GameCoreFacade::RogueEvent.GetContextParam(
                                             eventIndex, battle::RogueContextParamType::HasRelayed) == Value(true);
    if (auto* keeper = args["shopKeeper"].AsObject<battle::ICreatureInfo>()) {
        keeper->AddDieAnimationFinishListener(Bind<&RoomEventHandler::ShopKeeperLeaveCall>(this));
        ShowNPCDialog(eventIndex,
                      {.localizerID = farewell, .showTypeingEffect = false, .style = DialogPopStyle::Small});
        // In a shared run the keeper stays until all players have been there.
        farewell_ = CallLater(FarewellSeconds, [weak = WeakRef<battle::ICreatureInfo>(keeper)] {
            if (const auto* speaker = weak.Get()) NPCDialogView::Close(speaker);
        });
    }
    ReturnToHud(!hasRelayed);
}

void RoomEventHandler::ShopKeeperLeaveCall(battle::ICreatureInfo* keeper) {
    keeper->RemoveDieAnimationFinishListener(Bind<&RoomEventHandler::ShopKeeperLeaveCall>(this));
    NPCDialogView::Close(keeper);
}

// The keepers of a level's last room come after its fight, and the level is won when they have left.
void RoomEventHandler::HandleEventFinished() {
    if (battle::GameEnvironment::Status() != battle::GameStatus::Cleared) return EndNpcCameraEffect();
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    const auto mode = GameCoreFacade::Level.GetMode();
    const int32_t endless = battle::RGDataManager::Instance().RGData->InfiniteModeID();
    if (room && mode && mode->IsPassableFloor(room->Location(), battle::ConfigData().GetInfiniteModeByID(endless)))
        passed_ = true;
}

void RoomEventHandler::ShowNPCDialog(int32_t eventIndex, const ShowNpcDialogArgs& args) {
    const int32_t text = args.localizerID != 0
                             ? args.localizerID
                             : GameCoreFacade::RogueEvent.GetShopKeeperNPCTalk(eventIndex, args.dialogIndex);
    if (text <= 0) return;
    NPCDialogView::Show(LocalizedStr(text), GameCoreFacade::Creature.GetShopKeeperCreatureInfo(eventIndex),
                        {.showTypingEffect = args.showTypeingEffect,
                         .showOpenEffect = args.showOpenEffect,
                         .interval = ARPGBasicConfig::Instance().TypingEffectInterval,
                         .style = args.style},
                        args.dialogFinished);
}

// --- the gate

void RoomEventHandler::OnRequestShowingGate() {
    RoguelikeRecorder::FlushDataAndFrames(GameCoreFacade::Level.GetKeyData(), false);
    const MakeBreakPointOption option{.makePrivelegeArchive = GameCoreFacade::Racing.CanRechanllengeFinalBoss() &&
                                                              GameCoreFacade::Level.IsNextFinalBossRoom()};
    const auto onSaved = run_.Guard([this, floor = CurrentMainPathFloor()] {
        if (!RogueLikeGame::IsRunning()) return;
        EndNpcCameraEffect();
        OnSaveFightCallAfterRoomCleaned(floor);
    });
    const auto type = passed_ ? battle::BreakPointType::Pass : battle::BreakPointType::OpenDoor;
    BattleBreakPointController::Instance().SetBreakPoint(type, option, onSaved, battle::GameStatus::Cleared);
}

void RoomEventHandler::OnSaveFightCallAfterRoomCleaned(int32_t floor) const {
    GameMainView::CloseBossState();
    if (!passed_) {
        if (floor == CurrentMainPathFloor()) InputDispacher::TryShowingGate();
        return;
    }
    RogueLikeGame& game = RogueLikeGame::Instance();
    if (RogueLikeGame::IsStartedWithOption(BootGameOption::Playback)) return game.Quit(false, false);
    AdventureController::Instance().IsPassed = !HasLostDuel();
    RoomTrackController::Instance().QuitAdventureStopTimeRecord();
    UnsettledResults::KeepCurrent(game.GetQuitReason());
    // A nap's fight takes seconds, and the results say as well that it was won.
    const bool isBrief = CurrentRun::Instance().PlayMode == config::PlayMode::AfkCombat;
    if (isBrief) ResultMusic::Play(true);
    if (isBrief || !BattleResultView::Show()) game.RequestQuit(game.GetQuitReason(), false);
}

} // namespace client
