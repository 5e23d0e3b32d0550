// The entry point of the battle core:
//
//   base::Context battle;                                       owns the battle's state
//   const base::Context::Scope scope(battle);
//   GameCoreFacade::Launch(runData, GameMode::Game, shows, handler, 1);
//   GameTime::SetFPS(30, 60);
//   co_await GameCoreFacade::LoadLevel(mode, nullptr, false);
//   for each logic frame:
//       const auto [deltaTime, updatesAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
//       GameCoreFacade::HandleInput(inputType, arguments);     for each input
//       GameCoreFacade::Tick(deltaTime, updatesAI);
//       GameTime::EndTick();
//   GameCoreFacade::Quit();
#pragma once

#include "base/Object.h"
#include "base/Task.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "battle/shell/CreatureFacade.h"
#include "battle/shell/GameSystems.h"
#include "battle/shell/LevelFacade.h"
#include "battle/shell/RacingFacade.h"
#include "battle/shell/RogueEventFacade.h"
#include "battle/shell/SkillFacade.h"

namespace engine {
enum class GameMode : int32_t;
}

namespace battle {

class IGameEventHandler;
class IGameShows;
enum class GameInputType : int32_t;
enum class TriggerSourceType : int32_t;
struct CountedAffixeProto;
struct InputArguments;
struct RelicProto;
struct SkillProto;

class GameCoreFacade {
public:
    // The client's queries.
    static constexpr LevelFacade Level{};
    static constexpr CreatureFacade Creature{};
    static constexpr RogueEventFacade RogueEvent{};
    static constexpr RacingFacade Racing{};
    static constexpr SkillFacade Skill{};

    // Without a presentation, the core runs headless; without a handler, its events are dropped. `initSeq` is the first
    // id of the battle (UniqueID): the saved one for a resumed run, otherwise the player's number of relics plus one.
    static void Launch(Ref<RGData> data, GameMode gameMode, Ref<IGameShows> gameShows, Ref<IGameEventHandler> handler,
                       int32_t initSeq, GameSystemSet systems = GameSystems());
    // Loads the first room of the run, or that of the snapshot. `dropBP` abandons the snapshot's battle state.
    static Task<void> LoadLevel(const Ref<Mode>& mode, const Ref<BreakPoint>& breakPoint, bool dropBP);
    static void HandleInput(GameInputType inputType, const InputArguments& arguments);
    static void Tick(FP deltaTime, bool updateAI);
    // If called during another of these calls, for example in an event handler, the battle ends when that call returns.
    static void Quit();

    // Changes to a player during a run, used by events, behaviour trees, inputs and the console.
    static void AttachRelic(PlayerCreature* player, Ref<RelicProto> relicProto);
    static void DetachRelic(PlayerCreature* player, Ref<RelicProto> relicProto);
    static void SwitchWeapon(PlayerCreature* player, int32_t mainWeaponID);
    static void SwitchSmash(PlayerCreature* player, int32_t smashFodderID);
    static void SwitchSpecial(PlayerCreature* player, int32_t specialFodderID);
    static void SwitchSkill(PlayerCreature* player, Ref<SkillProto> skillProto);
    static void AttachCountedAffixe(PlayerCreature* player, TriggerSourceType sourceType, int32_t sourceUniqueID,
                                    Ref<CountedAffixeProto> affixeProto, bool riseEvent);
    static void ShowGate();
};

} // namespace battle
