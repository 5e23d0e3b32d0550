/*
 * Checks player inputs and applies them to the battle. HandleInput drops what it can't use, lets
 * Act deal with inputs that steer the sender's creature, and then lets Apply deal with those for
 * the battle as a whole. The two switches share no input type, so an input takes effect in one of
 * them at most. Afterwards the positions of the players are recorded, which shows the state that
 * the input left behind. What integer0 and the other fields mean depends on the input type.
 */
#include "battle/shell/GameInputHandler.h"

#include "base/Logger.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/Knockdown.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "config/Global.h"
#include "config/enums/BeatCommand.h"
#include "config/enums/SkillSlot.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/GlobalDefine.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {

// Null both when there is no level subsystem and when it has no room yet, so callers need a single
// check.
Maybe<Room> CurrentRoomOrNull() {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    return level ? level->room.Get() : nullptr;
}

// These act on the whole battle, and only the client of a single player sends them. In a shared run one member could
// use them to stop the others.
bool IsForSinglePlayer(GameInputType inputType) {
    return inputType == GameInputType::EnableCreaturesBehaviors || inputType == GameInputType::UpdateQuestProgress;
}

// Tests whether a number from an input is one of the enum's named values. For PurchaseAction, 4 is
// SetParam and passes, while 5 is rejected.
template <class E>
bool IsValueOf(int32_t number) {
    return IsNamed(static_cast<E>(number));
}

// SetParam is the one action whose record is checked as an array. With integer0 = 4, integer1 must
// be 0 or 1 and the length 0 to 5; with integer0 = 2, Dice, the rest of the record isn't looked
// at.
bool IsPurchase(const InputArguments& arguments) {
    if (!IsValueOf<PurchaseAction>(arguments.integer0)) return false;
    if (static_cast<PurchaseAction>(arguments.integer0) != PurchaseAction::SetParam) return true;
    const int32_t length = arguments.ArrayLength();
    return IsValueOf<RogueEventInputParamType>(arguments.integer1) && length >= 0 &&
           length <= InputArguments::ARRAY_MAX_LEN;
}

// Validates an input's values. Indices are checked by the code that uses them.
bool IsSound(GameInputType inputType, const InputArguments& arguments) {
    const RGDataManager& run = RGDataManager::Instance();
    // Checked first and for every type, because the index is later used to find the creature and
    // is passed on in messages.
    if (arguments.playerIndex < 0 || arguments.playerIndex >= run.PlayerCount()) return false;
    const bool isShared = run.RGData && run.RGData->LevelConstData.FightType != FightType::Single;
    if (isShared && IsForSinglePlayer(inputType)) return false;
    switch (inputType) {
    case GameInputType::PlayerMove:
    // Stops NaN and infinity before Act converts the direction into FP numbers. vector1 isn't
    // checked, as these inputs don't use it.
    case GameInputType::PlayerRoll: return arguments.vector0.IsFinite();
    case GameInputType::BeatCommand: return IsValueOf<BeatCommand>(arguments.integer0);
    case GameInputType::Purchase: return IsPurchase(arguments);
    case GameInputType::Revive:
        // The hero's number in integer1 is passed on unchecked to the receivers of the Revive
        // message.
        return IsValueOf<ReviveType>(arguments.integer0) && IsValueOf<ReviveCostType>(arguments.integer2);
    case GameInputType::UnlockSkill: return IsValueOf<SkillSlot>(arguments.integer0);
    case GameInputType::PurchaseCatchMonsterItem: return IsValueOf<PurchaseCatchMonsterItemType>(arguments.integer0);
    // Numbers without a name also end up here and pass. HandleInput warns about them, and neither
    // Act nor Apply has a case for them.
    default: return true;
    }
}

// The client's answer to a request of this room; late ones from the previous room are ignored.
void TryShowingGate() {
    const Maybe<Room> room = CurrentRoomOrNull();
    if (!room || !room->gateOpenning) return;
    // With automatic opening switched off, the request leaves nothing but a log entry.
    if (!BattleSettings::Instance().AutoDoorOpenning) {
        GAME_LOG_T("GameEvent", "wanna showGate but do nothing.");
        return;
    }
    GAME_LOG_T("GameEvent", "ShowGate");
    // While the clear event is running the gate stays hidden, even though the request was valid.
    if (GameEnvironment::Status() == GameStatus::ClearEvent) return;
    GameRisingEvent::RiseShowGate();
    GameCoreFacade::ShowGate();
}

// The type isn't validated beforehand. An unknown number matches no case, so the slot stays None
// and the exhibition gets a null skill; a 1 means Magic and selects the Smash slot.
void Exhibit(const PlayerCreature& player, ExhibitType type) {
    SkillSlot slot = SkillSlot::None;
    switch (type) {
    case ExhibitType::Attack: slot = SkillSlot::Attack; break;
    case ExhibitType::Magic: slot = SkillSlot::Smash; break;
    case ExhibitType::Special: slot = SkillSlot::Special; break;
    }
    player.exhibition->Exhibit(slot == SkillSlot::None ? nullptr : player.client->GetSkill(slot));
}

// Without racing or its life rules there is nothing to decline. A single player's relay count is
// set to the limit, which marks the relays as used up; in other modes the racing subsystem handles
// the refusal.
void DeclineRelay(PlayerCreature& player) {
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    const Maybe<const GameplayLifeDefine> life = racing ? racing->GetLifeDefine() : nullptr;
    if (!life) return;
    if (RGDataManager::Instance().IsSinglePlayerMode())
        player.client->RelayCount = life->RelayLimit;
    else
        racing->DeclineRelay(&player);
}

// The answer of a fallen player. Late and repeated answers are ignored, and only a revival brings back the dead.
void SwitchHero(CreatureSubSystem& creatures, PlayerCreature& player, int32_t heroID) {
    if (!(player.IsDead() || player.IsGhost()) || GameEnvironment::Status() == GameStatus::End) return;
    // -1 stands for no hero: the player turns down the relay.
    if (heroID == -1) return DeclineRelay(player);
    const auto canRelay = [=](const Ref<HeroProto>& hero) {
        return hero->HeroID == heroID && hero->Status != HeroStatus::Dead;
    };
    // The hero must be one of this player's own and must not be dead, so an arbitrary number from
    // the input has no effect.
    if (std::ranges::none_of(player.client->Heros, canRelay)) return;
    // Ends the countdown while the fallen creature still exists, since it is identified by that
    // creature.
    if (const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>())
        racing->EndResurgenceDialogCountdown(&player);
    // Holding a Ref keeps the client usable after the switch, when the player reference must no
    // longer be touched.
    const Ref<RGPlayer> client = player.client; // the creature is replaced
    // Read before the switch, because the event needs both the old hero and the new one.
    const int32_t oldHeroID = client->HeroID;
    // The hand-off is shown only after a successful switch and only to the player whose hero it
    // is.
    if (creatures.SwitchHero(client->PlayerIndex, heroID) && client->IsMe())
        GameRisingEvent::RiseHeroHandOff(oldHeroID, heroID, HeroHandOffType::Dead, nullptr);
}

// Starts a rescue by sending a buff, provided that the target is another player who is knocked
// down and the rescuer is fighting and no ghost. The target is null if the number in the input
// belongs to no creature.
void Rescue(PlayerCreature& player, PlayerCreature* target) {
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    const Maybe<const GameplayLifeDefine> life = racing ? racing->GetLifeDefine() : nullptr;
    if (!life || !target || target == &player || !target->IsState(CharacterState::Knockdown)) return;
    if (!player.IsState(CharacterState::Fighting) || player.IsGhost()) return;
    if (target->knockdown->IsBeingRescued()) return; // repeated taps must not start it over
    // A distance equal to the radius is still close enough.
    if ((target->transform->Position() - player.transform->Position()).Length() > life->HelpReviveRadius) return;
    // The buff lasts one frame longer than the rescue time: with a time of 3 and a frame of 0.05
    // it gets 3.05.
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, &player, target, nullptr, Global::Define()->RescueBuffID,
                                   life->HelpReviveTime + GameTime::DeltaTime());
}

// If keepers came after the last fight, the run is won when they have left, and the status stays Cleared.
bool HasWonRun() {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    return GameEnvironment::Status() == GameStatus::End ||
           (level && level->IsPassableFloor() && level->room->gateOpenning);
}

// Inputs for the player's own creature, if it exists.
void Act(CreatureSubSystem& creatures, PlayerCreature& player, GameInputType inputType,
         const InputArguments& arguments) {
    const int32_t number = arguments.integer0;
    switch (inputType) {
    case GameInputType::PlayerMove: player.JoystickInput(arguments.vector0.ToTSVector2()); break;
    case GameInputType::PlayerRoll:
        // Rolls and skills replace the joystick's direction with zero first, so that the last
        // movement doesn't continue alongside them.
        player.JoystickInput({});
        player.RollInput(arguments.vector0.ToTSVector());
        break;
    // An attack calls no skill here; it switches on the creature's behavior tree.
    case GameInputType::PlayerUseAttack: player.EnableBehaviorTree(true); break;
    case GameInputType::PlayerUseSmash:
        player.JoystickInput({});
        player.playerSkill->OnSmashInput();
        break;
    case GameInputType::PlayerUseSpecial:
        player.JoystickInput({});
        player.playerSkill->OnSpecialInput();
        break;
    case GameInputType::PlayerUseShield:
        player.JoystickInput({});
        player.playerSkill->OnShieldInput();
        break;
    case GameInputType::Quit:
        // Quitting kills the creature, which would turn a run that is already won into a loss.
        if (!HasWonRun()) player.InitiativelyDie({}, true, {});
        break;
    case GameInputType::Exhibit: Exhibit(player, static_cast<ExhibitType>(number)); break;
    // The creature may be replaced during this call, so nothing after it may use player.
    case GameInputType::SwitchHero: SwitchHero(creatures, player, number); break;
    case GameInputType::Rescue: Rescue(player, creatures.GetPlayerCreature(number)); break;
    // 1 means yes and any other number no, as with the other yes-or-no inputs in Apply.
    case GameInputType::ConfirmRechallengeFinalBossRoom: player.ConfirmRechallengeFinalBossRoom(number == 1); break;
    default: break;
    }
}

// Inputs for the battle.
void Apply(GameInputType inputType, const InputArguments& arguments) {
    const int32_t number = arguments.integer0;
    switch (inputType) {
    case GameInputType::BeatCommand:
        if (const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>())
            racing->HandleBeatCommand(static_cast<BeatCommand>(number));
        break;
    case GameInputType::Purchase: GameSystemManager::SendMessage(GameEventDef::Purchase, arguments); break;
    case GameInputType::Revive:
        // For example, the integers 0, 12, 1 ask for Revive with hero 12, paid with Fodder.
        GameSystemManager::SendMessage(GameEventDef::Revive, arguments.playerIndex, static_cast<ReviveType>(number),
                                       arguments.integer1, static_cast<ReviveCostType>(arguments.integer2));
        break;
    case GameInputType::TryShowingGate: TryShowingGate(); break;
    case GameInputType::EnableCreaturesBehaviors:
        if (const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>())
            creatures->EnableAllBehaviors(number == 1);
        break;
    // Uses the public method, so bubbles from inputs and from other callers take the same path.
    case GameInputType::ChatBubble: GameInputHandler::ChatBubble(arguments.playerIndex, number); break;
    case GameInputType::StoryChoice: GameSystemManager::SendMessage(GameEventDef::StoryChoice, number); break;
    case GameInputType::DialogSentenceEnd: GameSystemManager::SendMessage(GameEventDef::DialogSentenceEnd); break;
    case GameInputType::NarrationEnd: GameSystemManager::SendMessage(GameEventDef::NarrationEnd); break;
    case GameInputType::ConfirmRiftInteraction:
        // The number is handed to the room as it came, without a check here.
        if (const Maybe<Room> room = CurrentRoomOrNull()) room->EnterPortal(number);
        break;
    case GameInputType::UpdateQuestProgress:
        if (const Maybe<Room> room = CurrentRoomOrNull()) room->UpdateQuestProgress(number == 1);
        break;
    case GameInputType::PurchaseCatchMonsterItem:
        GameSystemManager::SendMessage(GameEventDef::PurchaseCatchMonsterItem,
                                       static_cast<PurchaseCatchMonsterItemType>(number));
        break;
    default: break;
    }
}

// Records the players' positions, which are usually the first difference in a desync.
void RecordPositions(const CreatureSubSystem& creatures, GameInputType inputType, const InputArguments& arguments) {
    // Leaves early so that the positions aren't collected when nobody records them.
    if (!GameCoreProcessRecorder::IsLogEnabled()) return;
    for (const Ref<PlayerCreature>& player : creatures.playerManager->players) {
        if (!player) continue;
        const FPVector3& position = player->transform->Position();
        // One input produces an entry for every existing player, not just its sender, so a
        // difference in any of them shows up. The input's type and part of its vector are stored
        // along with it.
        GameCoreProcessRecorder::RecordAction(
            LogRecordType::PlayerPos, player->PlayerIndex(),
            {static_cast<int32_t>(inputType), arguments.vector0.x, arguments.vector0.z}, {position.x, position.z, 0});
    }
}

} // namespace

void GameInputHandler::HandleInput(GameInputType inputType, const InputArguments& arguments) {
    // Before the systems are initialized there is no battle to act on, so early inputs are dropped
    // silently and not queued.
    if (inputType == GameInputType::None || !GameSystemManager::Initialized()) return;
    // A rejected input is dropped before anything has changed, and it leaves no position entries.
    if (!IsSound(inputType, arguments)) {
        GAME_WARNING("An input {0} of player {1} can't be read.", inputType, arguments.playerIndex);
        return;
    }
    // Only a warning: the input goes on, matches no case, and the positions are still recorded.
    if (!IsNamed(inputType))
        GAME_WARNING("An input {0} of player {1} means nothing.", inputType, arguments.playerIndex);
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Maybe<PlayerCreature> player = creatures ? creatures->GetPlayerCreature(arguments.playerIndex) : nullptr;
    // Act uses the client without checking it, so a creature without one is skipped here.
    if (player && player->client) Act(*creatures, *player, inputType, arguments);
    // Runs even if the player has no creature, so that answers such as Revive or StoryChoice still
    // get through.
    Apply(inputType, arguments);
    if (creatures) RecordPositions(*creatures, inputType, arguments);
}

// A player without a creature shows no bubble, and the call then does nothing.
void GameInputHandler::ChatBubble(int32_t playerIndex, int32_t chatBubbleID) {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (const Maybe<PlayerCreature> player = creatures ? creatures->GetPlayerCreature(playerIndex) : nullptr)
        GameRisingEvent::RisePlayerChatBubble(player, chatBubbleID);
}

} // namespace battle
