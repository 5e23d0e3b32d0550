// What the event handler does about players, monsters, drops and tokens.
#include "client/features/items/stuff/ItemUtility.h"
#include "client/presentation/GameEventHandler.h"
#include "client/presentation/dolls/CharacterDoll.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/HurtingReason.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "battle/skills/ISkillInfo.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/items/stuff/DropController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/TimeShows.h"
#include "client/presentation/drops/CreateDropDesc.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "client/run/CurrentRun.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "client/ui/battle/GameMainView.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/results/BattleResultView.h"
#include "client/ui/battle/results/CatchMonsterPurchaseView.h"
#include "client/ui/battle/revive/ResurgenceController.h"
#include "client/ui/battle/story/StoryBookManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/Token.h"
#include "config/records/GlobalDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDefine.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Random.h"
#include "platform/time/Waits.h"

namespace client {

class BattleOnlineOverlayView;

using battle::BreakPointType;
using battle::GameCoreFacade;
using battle::GameStatus;
using config::GoodsType;
using FixedPointExtension::ToEngineVector3;

namespace {

constexpr int32_t MoveKillPriority = 20;
constexpr int32_t RoomClearPriority = 30;
constexpr int32_t FallPriority = 40;

bool IsLocalPlayer(const battle::IPlayerCreatureInfo* player) {
    return player->Client() && player->Client()->IsMe();
}

bool IsBoss(const battle::ICreatureInfo& monster) {
    return monster.ExternalCfg() && monster.ExternalCfg()->Rank == config::MonsterRank::Boss;
}

// In fast mode only the last boss of a path gets the kill sequence.
bool ShowsBossKill(const battle::IRoomInfo& room) {
    FP multiple;
    if (!GameCoreFacade::Racing.IsFastMode(multiple)) return true;
    const int32_t endless = battle::RGDataManager::Instance().RGData->InfiniteModeID();
    return GameCoreFacade::Level.GetMode()->IsLastFloorInCertainPath(room.Location(),
                                                                     battle::ConfigData().GetInfiniteModeByID(endless));
}

bool IsKilledByShowyMove(const battle::HurtingReason& reason) {
    const battle::ISkillInfo* skill = reason.reason == battle::HurtingReasonType::Skill ? reason.SkillInfo() : nullptr;
    return skill && skill->IsMoves() && skill->display && skill->display->hitScreenEffect;
}

// One item for each piece that is shown.
void AddDroppedPieces(const battle::StuffProto& goods, StuffData::Stuffs& pieces) {
    const Ref<StuffData> item = DropController::Instance().GetStuffData(goods.UID).Get();
    if (!item) return EngineLog::Error(Format("DropController获取的stuffData为空, UID: {0}", goods.UID));
    if (goods.Type != GoodsType::Equip && goods.Type != GoodsType::Fodder) return pieces.push_back(item);
    for (int32_t i = 0; i < goods.Num; i++) {
        Ref<StuffData> piece = item;
        if (goods.Type == GoodsType::Fodder) {
            piece = StuffFactory::Generate(item->Type, item->ID, item->Num);
            piece->UID = item->UID;
            piece->Contents = item->Contents;
        }
        pieces.push_back(std::move(piece));
    }
}

} // namespace

// --- players

void GameEventHandler::OnPlayerCreated(battle::IPlayerCreatureInfo* player) {
    GAME_LOG_T(LogTag, "OnPlayerCreated");
    if (!IsLocalPlayer(player)) return;
    if (player->Client()->CurrentHero->HeroTrialID != 0) StoryBookManager::Instance().PlayOpeningStory();
    EventDispatcher::TriggerEvent(EventDef::PlayerSpawnedEvent, player);
    EventDispatcher::TriggerEvent(EventDef::UltimateSkillChanged, player->SpecialID());
    UIManager::Instance().Close<BattleOnlineOverlayView>();
}

void GameEventHandler::OnPlayerDied(battle::IPlayerCreatureInfo* player, battle::IRoomInfo* room) {
    ShowSystemRefactor::Instance().StopAll();
    EventDispatcher::TriggerEvent(EventDef::PlayerDieEvent, player);
    const Action onSaved = scope_.Guard([this, isDroppedBP = room->IsDroppedBP()] {
        ShowResult(false, isDroppedBP);
        GameMainView::CloseBossState();
    });
    // Until the server has ended a run that is declined in the hall, it stays saved as it was.
    if (room->IsDroppedBP()) return onSaved();
    BattleBreakPointController::Instance().SetBreakPoint(BreakPointType::Dead, {}, onSaved, GameStatus::End);
}

std::vector<int32_t> GameEventHandler::GetPlayedHeroList() {
    std::vector<int32_t> played;
    for (const Ref<battle::HeroProto>& hero : battle::RGDataManager::Instance().MyOwnPlayer()->Heros)
        if (hero->HeroTrialID == 0 && hero->Status != battle::HeroStatus::NotAppeared) played.push_back(hero->HeroID);
    return played;
}

void GameEventHandler::ShowResult(bool passed, bool isDroppedBP) {
    AdventureController::Instance().IsPassed = passed;
    RoomTrackController::Instance().QuitAdventureStopTimeRecord();
    CloseRevivePopups();
    if (!isDroppedBP) UnsettledResults::KeepCurrent(RogueLikeGame::Instance().GetQuitReason());

    const auto leave = [] { RogueLikeGame::Instance().RequestQuit(RogueLikeGame::Instance().GetQuitReason(), false); };
    const auto level = AdventureController::Instance().GetLevelData(CurrentRun::Instance().LevelID);
    const bool isPractice = level && level->IsHeroTestLevel(); // in which nobody fails
    if (isDroppedBP || (isPractice && !IsPlayback())) return leave();
    if (IsPlayback()) return RogueLikeGame::Instance().Quit(false, false);
    // A view that can't be opened must not keep the player in the run.
    if (!BattleResultView::Show(GetPlayedHeroList()))
        scope_.Add(CallLater(ARPGBasicConfig::Instance().DeathBackHallDelay, leave));
}

void GameEventHandler::OnPlayerResurgenceDialog(battle::IPlayerCreatureInfo* player,
                                                const config::GameplayLifeDefine* lifeDef, bool playAnimDone) {
    if (battle::GameEnvironment::Status() == GameStatus::End || IsPlayback() || !IsLocalPlayer(player)) return;
    if (playAnimDone) return ResurgenceController::Instance().OnPlayerHeroDead(player, lifeDef);
    BattleBreakPointController::Instance().SetBreakPoint(BreakPointType::Default, {}, {}, GameStatus::End);
    // The core only shows a death that ends the run. This one has its moment before the offer to go on covers it.
    constexpr int32_t LastBlow = 1;
    TimeShows::RequestBulletTime(LastBlow, FallPriority);
    if (const CharacterDoll* doll = CharacterDoll::Of(player)) doll->ShowDeath();
}

void GameEventHandler::OnPlayerResurgenceDialogTimeout(battle::IPlayerCreatureInfo* player) {
    if (IsLocalPlayer(player)) EventDispatcher::TriggerEvent(EventDef::OnPlayerResurgenceDialogTimeout);
}

void GameEventHandler::OnPlayerRechallengeFinalBossDialog() {
    if (IsPlayback()) return;
    const auto confirm = [] {
        InputDispacher::ConfirmRechallengeFinalBossRoom(true);
        BattleBreakPointController::Instance().PrepareResumingPrivilegeArchive();
    };
    const auto giveUp = [] {
        const auto onSaved = [] {
            CurrentRun::Instance().FinalRoomRechallengeCount = 0;
            InputDispacher::ConfirmRechallengeFinalBossRoom(false);
        };
        BattleBreakPointController::Instance().SetBreakPoint(
            BreakPointType::Default, {.giveUpFinalRoomRechallenge = true}, onSaved, GameStatus::End);
    };
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    breakPoints.SetBreakPoint(BreakPointType::Default, {}, {}, GameStatus::End);
    UnsettledResults::KeepCurrent(QuitReason::Die); // until the next attempt begins
    scope_.Add(MessageBoxView::ShowWhile(config::MessageType::AskIfRechallengeFinalRoom, scope_.Guard(confirm),
                                         scope_.Guard(giveUp), CurrentRun::Instance().FinalRoomRechallengeCount));
}

void GameEventHandler::OnPlayerChatBubble(battle::IPlayerCreatureInfo* player, int32_t chatBubbleID) {
    EventDispatcher::TriggerEvent(EventDef::ShowChatBubble, player, chatBubbleID);
}

void GameEventHandler::OnPurchaseCatchMonsterItemDialog(const config::CatchMonsterRegionDefine* region,
                                                        int32_t purchasedByAdvertiseCount, int32_t, int32_t) {
    if (!IsPlayback()) CatchMonsterPurchaseView::Show(*region, purchasedByAdvertiseCount); // a record has the answer
}

void GameEventHandler::OnHeroHandOff(int32_t oldHeroID, int32_t newHeroID, battle::HeroHandOffType handOffType,
                                     const engine::Table* args) {
    EventDispatcher::TriggerEvent(EventDef::HeroHandOff, oldHeroID, newHeroID, handOffType,
                                  const_cast<engine::Table*>(args));
}

void GameEventHandler::OnSwitchWeapon(int32_t weaponID) {
    GAME_LOG_T(LogTag, "OnSwitchWeapon weaponID:{0}", weaponID);
}

void GameEventHandler::OnSkillConstructed(battle::ISkillInfo* skill) {
    EventDispatcher::TriggerEvent(EventDef::SkillConstructed, skill);
}

void GameEventHandler::OnUltimateSkillChanged(int32_t skillID) {
    EventDispatcher::TriggerEvent(EventDef::UltimateSkillChanged, skillID);
}

void GameEventHandler::OnAttendantChanged() {
    EventDispatcher::TriggerEvent(EventDef::AttendantChanged);
}

void GameEventHandler::OnCountedAffixeChanged() {
    EventDispatcher::TriggerEvent(EventDef::CountedAffixeChanged);
}

// --- monsters

void GameEventHandler::OnBossCreated(const OrderedMap<int32_t, battle::ICreatureInfo*>& bosses) {
    GameMainView::ShowBossState(bosses);
    if (bosses.Count() < 2) return;
    Vector3 middle;
    for (const auto& [index, boss] : bosses)
        middle += FixedPointExtension::ToEngineVector3(boss->TransformInfo()->Position()) /
                  static_cast<float>(bosses.Count());
    for (const auto& [index, boss] : bosses)
        if (const CharacterDoll* doll = CharacterDoll::Of(boss)) doll->ShareEntrance(middle);
}

void GameEventHandler::OnLastKeyMonsterDying(battle::ICreatureInfo*) {
    EventDispatcher::TriggerEvent(EventDef::LastKeyMonsterDying);
}

// The music's drums join while there are many.
void GameEventHandler::CountMonsters(int32_t count) {
    constexpr float Few = 1, Many = 4;
    monsters_ = std::max(count, 0);
    AudioManager::Instance().SetCrowd((static_cast<float>(monsters_) - Few) / (Many - Few));
}

void GameEventHandler::OnMonsterDestroyed(battle::ICreatureInfo* monster) {
    CountMonsters(monsters_ - 1);
    EventDispatcher::TriggerEvent(EventDef::MonsterDestroyed, monster);
    if (IsBoss(*monster) && !GameCoreFacade::Level.HasBoss()) GameMainView::CloseBossState();
}

void GameEventHandler::OnMonsterDying(battle::ICreatureInfo* monster, const battle::HurtingReason& reason) {
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (!room) return;
    if (!room->HasKeyMonsterNotKilled()) {
        const int32_t slowCurve = room->ExtRoomDef()->ClearSlowCurve;
        if (slowCurve > 0 && GameCoreFacade::Level.HasChallengeDone())
            TimeShows::RequestBulletTime(slowCurve, RoomClearPriority);
        if (IsBoss(*monster) && ShowsBossKill(*room)) PlayBossKill(monster);
    } else if (IsKilledByShowyMove(reason)) {
        TimeShows::RequestBulletTime(monster->ExternalCfg()->DieSlowCurve, MoveKillPriority);
    }
    if (!GameCoreFacade::Level.HasWonLastFight()) return;
    CloseRevivePopups();
    RogueLikeGame::Instance().Continue(PauseReason::Normal);
}

void GameEventHandler::PlayBossKill(battle::ICreatureInfo* boss) {
    const config::GlobalDefine& global = *config::Global::Define();
    const auto shows = battle::Shows::GameShows();
    if (!shows->CameraShows()) return;
    EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::KO, 0);
    shows->CameraShows()->AdjustDistance(global.KillBossDistanceScale1, global.KillBossCameraZoomMonsterDuration1);
    shows->ComplexShows()->ShowBattleUI(false, false, false);
    if (const auto doll = boss->Doll()) doll->HighLight(battle::HighLightType::BossDead, -1.4); // in real time
    scope_.Run(MoveCameraToKilledBoss(boss));
}

// Ends with the run.
Task<> GameEventHandler::MoveCameraToKilledBoss(WeakRef<battle::ICreatureInfo> boss) {
    const config::GlobalDefine& global = *config::Global::Define();
    co_await Seconds(global.KillBossCameraZoomMonsterDuration1, TimeKind::Unscaled);
    battle::ICameraShows& camera = *battle::Shows::GameShows()->CameraShows();
    camera.FocusOn(boss.Get(), global.KillBossCameraFollowMonsterDuration, true);
    camera.AdjustDistance(global.KillBossDistanceScale2, global.KillBossCameraZoomMonsterDuration2);

    co_await Seconds(global.KillBossCameraWait, TimeKind::Unscaled);
    battle::ICreatureInfo* player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    camera.SetFollowTarget(player, false);
    camera.AdjustDistance(1, global.KillBossCameraZoomPlayerDuration);
    camera.FocusOn(player, global.KillBossCameraFollowPlayerDuration, false);
    battle::Shows::GameShows()->ComplexShows()->ShowBattleUI(true, true, true);
}

// --- drops and tokens

void GameEventHandler::OnAwardDropped(const std::vector<battle::StuffProto>& goodsList, battle::ICreatureInfo* from) {
    CreateDropDesc desc;
    for (const battle::StuffProto& goods : goodsList) {
        const bool isGold = goods.Type == GoodsType::Token && goods.ID == static_cast<int32_t>(config::Token::Gold);
        if (!isGold || !Prefs::Data().HideDropItem) AddDroppedPieces(goods, desc.resources);
    }
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    desc.num = static_cast<int32_t>(desc.resources.size());
    desc.radius = Random::Range(from->ExternalCfg()->DropRangeMin, from->ExternalCfg()->DropRangeMax);
    desc.dropProcessingHeight = tuning.DropProcessingHeightAndGravity.x;
    desc.dropProcessingGravity = tuning.DropProcessingHeightAndGravity.y;
    desc.dropGatheringSpeed = tuning.DropGatheringSpeed;
    desc.worldPosition = ToEngineVector3(from->TransformInfo()->Position());
    EventDispatcher::TriggerEvent(EventDef::CreateDrop, GoodsType::Fodder, desc);
}

void GameEventHandler::OnCoinDropped(battle::ICreatureInfo* from, battle::ICreatureInfo* targetPlayer) {
    const battle::ICreatureInfo* me = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    if (Prefs::Data().HideDropItem || !me || targetPlayer != me) return;
    CreateDropDesc desc;
    desc.radius = desc.dropProcessingHeight = desc.dropProcessingGravity = 0;
    desc.gatherDelay = 0.4f;
    desc.dropGatheringSpeed = ARPGBasicConfig::Instance().DropCoinGatheringSpeed;
    desc.worldPosition = ToEngineVector3(from->TransformInfo()->Position());
    desc.direction = ToEngineVector3(me->TransformInfo()->Position()) - desc.worldPosition;
    EventDispatcher::TriggerEvent(EventDef::CreateDrop, GoodsType::Token, desc);
}

void GameEventHandler::OnGatherDropped(bool reachGate) {
    if (const auto me = GameCoreFacade::Creature.GetPlayerCreatureInfo())
        EventDispatcher::TriggerEvent(EventDef::GatherAllDroped, me->TransformInfo(), reachGate);
}

void GameEventHandler::OnPlayerTokenChanged(battle::RGPlayer* client, config::Token type, int32_t addition,
                                            int32_t total) {
    if (!client->IsMe()) return;
    switch (type) {
    case config::Token::Silver:
    case config::Token::Dice: ItemUtility::ShowGetTokenTips(type, addition); break;
    case config::Token::Score: ItemUtility::ShowScoreTips(BattleFigureDesc::Style::Score, addition); break;
    case config::Token::ScoreQuick: ItemUtility::ShowScoreTips(BattleFigureDesc::Style::QuickKill, addition); break;
    case config::Token::ScoreSpecial: ItemUtility::ShowScoreTips(BattleFigureDesc::Style::SpecialKill, addition); break;
    default: break;
    }
    EventDispatcher::TriggerEvent(EventDef::AdventureTokenChanged, type, total, addition);
}

} // namespace client
