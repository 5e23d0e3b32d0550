#include "battle/shell/GameInputHandler.h"

#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "config/enums/BeatCommand.h"
#include "config/enums/SkillSlot.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

template <class E>
bool IsValueOf(int32_t number) {
    return IsNamed(static_cast<E>(number));
}

bool IsPurchase(const InputArguments& arguments) {
    if (!IsValueOf<PurchaseAction>(arguments.integer0)) return false;
    if (static_cast<PurchaseAction>(arguments.integer0) != PurchaseAction::SetParam) return true;
    const int32_t length = arguments.ArrayLength();
    return IsValueOf<RogueEventInputParamType>(arguments.integer1) && length >= 0 &&
           length <= InputArguments::ARRAY_MAX_LEN;
}

// Whether the numbers of an input can mean something. Whoever acts on an index checks it against what there is.
bool IsSound(GameInputType inputType, const InputArguments& arguments) {
    switch (inputType) {
    case GameInputType::PlayerMove:
    case GameInputType::PlayerRoll: return arguments.vector0.IsFinite();
    case GameInputType::BeatCommand: return IsValueOf<BeatCommand>(arguments.integer0);
    case GameInputType::Purchase: return IsPurchase(arguments);
    case GameInputType::Revive:
        return IsValueOf<ReviveType>(arguments.integer0) && IsValueOf<ReviveCostType>(arguments.integer2);
    case GameInputType::UnlockSkill: return IsValueOf<SkillSlot>(arguments.integer0);
    case GameInputType::PurchaseCatchMonsterItem: return IsValueOf<PurchaseCatchMonsterItemType>(arguments.integer0);
    default: return true;
    }
}

void TryShowingGate() {
    if (!BattleSettings::Instance().AutoDoorOpenning) {
        if (Logger::Inst) Logger::Inst->LogT("GameEvent", "wanna showGate but do nothing.");
        return;
    }
    if (Logger::Inst) Logger::Inst->LogT("GameEvent", "ShowGate");
    if (GameEnvironment::Status() == GameStatus::ClearEvent) return;
    GameRisingEvent::RiseShowGate();
    GameCoreFacade::ShowGate();
}

void Apply(GameInputType inputType, const InputArguments& arguments) {
    const int32_t number = arguments.integer0;
    switch (inputType) {
    case GameInputType::PlayerMove: NotBuilt("PlayerCreature.JoystickInput"); break;
    case GameInputType::PlayerRoll: NotBuilt("PlayerCreature.RollInput"); break;
    case GameInputType::PlayerUseAttack: NotBuilt("PlayerCreature.EnableBehaviorTree"); break;
    case GameInputType::PlayerUseSmash: NotBuilt("PlayerSkill.SmashInput"); break;
    case GameInputType::PlayerUseSpecial: NotBuilt("PlayerSkill.SpecialInput"); break;
    case GameInputType::PlayerUseShield: NotBuilt("PlayerSkill.ShieldInput"); break;
    case GameInputType::BeatCommand: NotBuilt("RacingSubSystem.HandleBeatCommand"); break;
    case GameInputType::Quit: NotBuilt("PlayerCreature.InitiativelyDie"); break;
    case GameInputType::Purchase: GameSystemManager::SendMessage(GameEventDef::Purchase, arguments); break;
    case GameInputType::Exhibit: NotBuilt("Exhibition.Exhibit"); break;
    case GameInputType::Revive:
        GameSystemManager::SendMessage(GameEventDef::Revive, arguments.playerIndex, static_cast<ReviveType>(number),
                                       arguments.integer1, static_cast<ReviveCostType>(arguments.integer2));
        break;
    case GameInputType::TryShowingGate: TryShowingGate(); break;
    case GameInputType::EnableCreaturesBehaviors: NotBuilt("CreatureSubSystem.EnableAllBehaviors"); break;
    case GameInputType::SwitchHero: NotBuilt("CreatureSubSystem.SwitchHero"); break;
    case GameInputType::Rescue: NotBuilt("RacingSubSystem.GetLifeDefine"); break;
    case GameInputType::ChatBubble: NotBuilt("PlayerManager.players"); break;
    case GameInputType::StoryChoice: GameSystemManager::SendMessage(GameEventDef::StoryChoice, number); break;
    case GameInputType::DialogSentenceEnd: GameSystemManager::SendMessage(GameEventDef::DialogSentenceEnd); break;
    case GameInputType::NarrationEnd: GameSystemManager::SendMessage(GameEventDef::NarrationEnd); break;
    case GameInputType::ConfirmRechallengeFinalBossRoom:
        NotBuilt("PlayerCreature.ConfirmRechallengeFinalBossRoom");
        break;
    case GameInputType::ConfirmRiftInteraction: NotBuilt("Room.EnterPortal"); break;
    case GameInputType::UpdateQuestProgress: NotBuilt("Room.UpdateQuestProgress"); break;
    case GameInputType::PurchaseCatchMonsterItem:
        GameSystemManager::SendMessage(GameEventDef::PurchaseCatchMonsterItem,
                                       static_cast<PurchaseCatchMonsterItemType>(number));
        break;
    case GameInputType::None:
    case GameInputType::UnlockSkill: break;
    }
}

} // namespace

void GameInputHandler::HandleInput(GameInputType inputType, const InputArguments& arguments) {
    if (inputType == GameInputType::None || !GameSystemManager::Initialized()) return;
    if (arguments.playerIndex < 0 || arguments.playerIndex >= RGDataManager::Instance().PlayerCount()) return;
    if (!IsSound(inputType, arguments)) {
        if (Logger::Inst)
            Logger::Inst->Warning("An input {0} of player {1} can't be read.", inputType, arguments.playerIndex);
        return;
    }
    Apply(inputType, arguments);
    NotBuilt("PlayerManager.players: after every input the log takes a PlayerPos of each player");
}

} // namespace battle
