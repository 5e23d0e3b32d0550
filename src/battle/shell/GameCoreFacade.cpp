/*
 * Takes a battle from start to end and changes a player's equipment in between. Launch clears what
 * an earlier battle left, creates the graphs and managers and installs the subsystems; Quit takes
 * them down again. LoadLevel, HandleInput and Tick open a BattleCall, which makes a Quit from
 * inside them wait. The attach and switch functions keep two sides in step: the client's data,
 * such as the hero and its skills, and the creature's equipment bar or affix table.
 */
#include "battle/shell/GameCoreFacade.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/combat/AffixeTable.h"
#include "battle/creatures/DamageStatistics.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/BattleCall.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameInputHandler.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/Headless.h"
#include "battle/shell/Shows.h"
#include "battle/util/UniqueID.h"
#include "config/enums/SkillSlot.h"
#include "engine/core/ActorManager.h"
#include "engine/core/SimpleObjectPool.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

// Runs a step of a logic frame. If a step ends the battle, the remaining ones are skipped.
template <class Work>
void Run(const char* name, Work work) {
    // Tested anew before every step, because the step before may have led to a Quit that is
    // waiting for Tick to return. Without a battle, all steps are skipped.
    if (!GameSystemManager::Initialized() || BattleCall::IsEnding()) return;
    const Profiler::Sample sample(name);
    work();
}

} // namespace

void GameCoreFacade::Launch(Ref<RGData> data, GameMode gameMode, Ref<IGameShows> gameShows,
                            Ref<IGameEventHandler> handler, int32_t initSeq, GameSystemSet systems) {
    // Comes before any reset, so a refused launch leaves the running battle untouched.
    if (GameSystemManager::Initialized()) {
        EngineLog::Error("A battle can't be launched: another one still runs here.");
        return;
    }
    if (Logger::Inst) {
        GAME_LOG("GameCore launchs in Release Mode.");
        GAME_LOG("The behaviour trees run in release mode.");
    }
    // The resets come before the new values, so that the id, the run data and the mode set below
    // aren't wiped again.
    GameEnvironment::Reset();
    BattleSettings::Instance().Reset();
    DamageStatistics::Reset();
    SimpleObjectPoolManager::ReleaseAll();
    UniqueID::SetInitNo(initSeq);
    RGDataManager::Instance().RGData = std::move(data);
    GameEnvironment::SetMode(gameMode);
    GameTime::Reset();

    // The headless shows stand in for a missing presentation, so the next line has an object to
    // call.
    Shows::SetGameShows(gameShows ? std::move(gameShows) : Ref<IGameShows>(Make<HeadlessShows>()));
    Shows::GameShows()->InitAll();
    PhysicsGraph::CreateInstance();
    NavigationGraph::CreateInstance();
    ActorManager::CreateInstance();
    BehaviourTreeUtil::InitTreeRuntime();
    GameRisingEvent::AddHandler(std::move(handler));
    GameCoreProcessRecorder::Init();
    // Comes last, when the graphs, the actor manager, the shows and the event handler are in place
    // for the subsystems.
    GameSystemManager::Install(systems);
}

Task<void> GameCoreFacade::LoadLevel(const Ref<Mode>& mode, const Ref<BreakPoint>& breakPoint, bool dropBP) {
    // As this is no coroutine, the exception is thrown by the call itself and not when the task is
    // awaited.
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (!level) throw InvalidOperationException("There is no battle to load a level into.");
    const BattleCall call;
    return level->LoadMode(mode, breakPoint, dropBP);
}

void GameCoreFacade::HandleInput(GameInputType inputType, const InputArguments& arguments) {
    const BattleCall call;
    // The path finding started by the last Tick may still be running on its thread, so it has to
    // finish before an input changes the battle. The test covers input that arrives when there is
    // no graph.
    if (NavigationGraph::HasInstance()) NavigationGraph::Instance().WaitForWorkThreadDone();
    GameInputHandler::HandleInput(inputType, arguments);
}

// Path finding is started at the end of one Tick and awaited at the start of the next, so it can
// run between frames. Actors, navigation and physics advance before the subsystems. The trees come
// before the path finding, so that requests they make go out in the same frame. Without
// `updateAI`, neither of the two runs.
void GameCoreFacade::Tick(FP deltaTime, bool updateAI) {
    const BattleCall call;
    Run("WaitForPathFindingDone", [] { NavigationGraph::Instance().WaitForWorkThreadDone(); });
    Run("ActorManager", [&] { ActorManager::Instance().Tick(deltaTime); });
    Run("NavigationGraph", [&] { NavigationGraph::Instance().Tick(deltaTime); });
    Run("PhysicsGraph", [&] { PhysicsGraph::Instance().Tick(deltaTime); });
    Run("GameSystemManager", [&] { GameSystemManager::Tick(deltaTime); });
    if (!updateAI) return;
    Run("BehaviourTrees", BehaviourTreeUtil::Update);
    Run("PathFinding", [] { NavigationGraph::Instance().ExecuteRequests(); });
}

void GameCoreFacade::Quit() {
    // During another call only the event handlers are released now; the rest must stay alive for
    // the code that is still running.
    if (BattleCall::DefersEnd()) return GameRisingEvent::Release();
    // The thread must be done before the graph it works on is released. The subsystems go next,
    // ahead of the actors and graphs.
    if (NavigationGraph::HasInstance()) NavigationGraph::Instance().WaitForWorkThreadDone();
    GameSystemManager::Uninstall();
    ActorManager::Release();
    PhysicsGraph::Release();
    NavigationGraph::Release();
    if (const Maybe<IGameShows> shows = Shows::GameShows()) shows->ReleaseAll();
    Shows::SetGameShows(nullptr);
    GameRisingEvent::Release();
    RGDataManager::Release();
    BehaviourTreeUtil::Cleanup();
    GameCoreProcessRecorder::UnInit();
}

// Adds the relic to the client's data first and to the equipment bar second; DetachRelic goes the
// other way round. Only DetachRelic accepts a null player.
void GameCoreFacade::AttachRelic(PlayerCreature* player, Ref<RelicProto> relicProto) {
    if (!relicProto) return; // unknown relic; the generator has logged an error
    player->client->AttachRelic(relicProto);
    player->equipmentBar->AttachRelic(relicProto, true);
}
void GameCoreFacade::DetachRelic(PlayerCreature* player, Ref<RelicProto> relicProto) {
    if (!player) return;
    player->equipmentBar->DetachRelic(relicProto);
    player->client->DetachRelic(relicProto);
}

namespace {

// Equips the skill that the hero currently has in this slot.
void AttachSlot(PlayerCreature& player, SkillSlot slot) {
    const HeroProto& hero = *player.client->CurrentHero;
    player.ResetPlayerSkills();
    const Ref<SkillProto> skill = hero.GetSkill(slot);
    // A skill without a Cfg counts as an empty slot.
    if (skill && skill->Cfg) {
        player.equipmentBar->AttachSkill(skill, true, true, true);
        if (slot == SkillSlot::Smash) player.playerSkill->InitSmash();
        if (slot == SkillSlot::Attack) player.equipmentBar->ApplyAnimator();
        return;
    }
    // Without a weapon the animator must still be applied. The AI is also rebuilt: the old tree is
    // destroyed before the navigator is put together again and the AI reloaded.
    if (slot == SkillSlot::Attack) {
        player.equipmentBar->ApplyAnimator();
        player.DestroyBehaviorTree();
        player.ReAssembleNavigator();
        player.ReloadAI();
    }
    player.TriggerWeaponChanged(slot, true);
}

// If the hero can't equip the item, the slot stays empty.
void SwitchSlot(PlayerCreature& player, SkillSlot slot, bool (HeroProto::*equip)(int32_t), void (HeroProto::*detach)(),
                int32_t id) {
    // The old skill leaves the bar before the hero's data changes.
    player.equipmentBar->DetachSkill(slot);
    HeroProto& hero = *player.client->CurrentHero;
    // A refused item must also clear the old one from the hero, or the rebuild below would bring
    // its skill back.
    if (!(hero.*equip)(id)) {
        (hero.*detach)();
        player.TriggerWeaponChanged(slot, true);
    }
    // The other slots keep their skills, with what a smith has made of them.
    const std::map<SkillSlot, Ref<SkillProto>> before = hero.Skills;
    // Rebuilding changes hero.Skills, which is why `before` is a copy. When Smash is switched,
    // Attack and Special are put back from it and only Smash keeps its newly built skill. A slot
    // that is empty after the rebuild isn't filled again.
    hero.BuildSkillsWithEquipment();
    for (const auto& [other, skill] : before)
        if (other != slot && skill->Cfg && hero.GetSkill(other)) hero.SetSkill(skill);
    AttachSlot(player, slot);
}

} // namespace

void GameCoreFacade::SwitchWeapon(PlayerCreature* player, int32_t mainWeaponID) {
    SwitchSlot(*player, SkillSlot::Attack, &HeroProto::EquipMainWeapon, &HeroProto::DetachMainWeapon, mainWeaponID);
}
void GameCoreFacade::SwitchSmash(PlayerCreature* player, int32_t smashFodderID) {
    SwitchSlot(*player, SkillSlot::Smash, &HeroProto::EquipSmashStoneByID, &HeroProto::DetachSmashStone, smashFodderID);
}
void GameCoreFacade::SwitchSpecial(PlayerCreature* player, int32_t specialFodderID) {
    SwitchSlot(*player, SkillSlot::Special, &HeroProto::EquipSpecialStoneByID, &HeroProto::DetachSpecialStone,
               specialFodderID);
}
// The given skill replaces the one from the equipment, so the skills aren't rebuilt.
void GameCoreFacade::SwitchSkill(PlayerCreature* player, Ref<SkillProto> skillProto) {
    // Read before the move below, which empties `skillProto`.
    const SkillSlot slot = skillProto->Slot;
    player->client->CurrentHero->SetSkill(std::move(skillProto));
    AttachSlot(*player, slot);
}

void GameCoreFacade::AttachCountedAffixe(PlayerCreature* player, TriggerSourceType sourceType, int32_t sourceUniqueID,
                                         Ref<CountedAffixeProto> affixeProto, bool riseEvent) {
    // An affix with no rooms left is attached to neither the client nor the affix table.
    if (affixeProto->RemainsRoomCount <= 0) return;
    player->client->AttachCountedAffixe(affixeProto, riseEvent);
    player->affixeTable->AttachAffixe(sourceType, sourceUniqueID, affixeProto->AffixeID, true);
}

void GameCoreFacade::ShowGate() {
    // Recorded before the message is sent, so this line precedes whatever the receivers record.
    GameCoreProcessRecorder::RecordAction(LogRecordType::ShowGate, -1,
                                          GameSystemManager::Get<LevelSubSystem>()->room->location.ToVector());
    GameSystemManager::SendMessage(GameEventDef::ShowGate);
}

} // namespace battle
