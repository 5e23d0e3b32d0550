// Runs: battles in each region, the bosses, and the shopkeepers' rooms.
#include "tour/Tour.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Portal.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/presentation/BattleFigureDesc.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/drops/CreateDropDesc.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/run/InputDispacher.h"
#include "client/support/ShownRun.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

using battle::GameCoreFacade;

// Returns the first monster with this role, or nullptr if there is none yet. Some tours poll it to
// wait for a monster; those that use the result directly need the monster to be in the room
// already.
battle::MonsterCreature* FindMonster(int32_t roleID) {
    for (battle::BattleCreature* monster :
         battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures())
        if (monster->ExternalCfg()->ID == roleID) return dynamic_cast<battle::MonsterCreature*>(monster);
    return nullptr;
}

// Plays until the event is raised once, whatever its arguments are. Listening starts here, so an
// event raised before the call doesn't count. The flag is declared before the subscription and so
// outlives it, which keeps the reference in the handler valid.
void PlayUntilRaised(ShownRun& run, const auto& event) {
    bool isRaised = false;
    const Subscription listening = EventDispatcher::Listen(event, [&isRaised](auto...) { isRaised = true; });
    run.PlayUntil([&isRaised] { return isRaised; });
}

// Follows one room from the first blow to the open gate. Each wait starts where the last one
// ended, so the order must match the order of the fight.
void VisitFight(Tour& tour, TestGame& game, ShownRun& run, const std::string& name) {
    run.PlayUntil(ShownRun::IsFighting);
    tour.Scene(name + "_start");
    PlayUntilRaised(run, EventDef::CreateNumeric);
    // A moment later the number of the first hit has come into view.
    run.Play(0.07);
    tour.Scene(name + "_hit");
    // The fight must still be going on here, since only a death from now on ends the wait.
    PlayUntilRaised(run, EventDef::LastKeyMonsterDying);
    game.Run(0.2);
    tour.Scene(name + "_drops");
    // The gate shows some time after the last death, so its state is polled instead of waiting a
    // fixed time.
    game.RunUntil([] { return battle::GameSystemManager::Get<battle::LevelSubSystem>()->room->IsGateShowing(); });
    game.Run(0.3);
    tour.Scene(name + "_gate");
}

// The entrance is shot at a fixed time after the start, so this has to be called right after the
// run is created. The fight is shot 2.5 after it has really begun.
void VisitBoss(Tour& tour, ShownRun& run, const std::string& name) {
    run.Play(2.3);
    tour.Scene(name + "_entrance");
    run.PlayUntil(ShownRun::IsFighting);
    run.Play(2.5);
    tour.Scene(name + "_fight");
}

void VisitKeepers(Tour& tour, TestGame& game, int32_t room, const std::string& name) {
    // Rooms below 100 belong to level 2 here and the others to level 3: room 13 is opened in level
    // 2, room 114 in level 3.
    ShownRun run(game, {.level = room < 100 ? 2 : 3, .rooms = {room}});
    game.Run(3);
    tour.Scene(name);
    // The direction holds until another is set, so the hero walks towards the gate for the whole
    // run below.
    InputDispacher::PlayerMove({0, 1});
    game.Run(3);
    tour.Scene(name + "_gate");
    // An empty direction stops the hero before the camera moves in.
    InputDispacher::PlayerMove({});
    battle::ICameraShows& camera = *battle::Shows::GameShows()->CameraShows();
    // The camera gets its shopkeeper before it is told to zoom in. Index 0 is the first keeper, so
    // a room with two shows only that one close up.
    camera.SetShopkeeper(GameCoreFacade::Creature.GetShopKeeperCreatureInfo(0));
    camera.SetCameraState(battle::CameraStatus::ZoomIn, {});
    game.Run(1.2);
    tour.Scene(name + "_close");
}

} // namespace

TOUR(Battle, Woods, Advanced) {
    ShownRun run(game, {.rooms = {2}});
    VisitFight(tour, game, run, "woods");
}

TOUR(Battle, Castle, Advanced) {
    ShownRun run(game, {.level = 3, .rooms = {102}});
    VisitFight(tour, game, run, "castle");
}

TOUR(Battle, Bedside, Advanced) {
    ShownRun run(game, {.level = 5, .rooms = {203}});
    VisitFight(tour, game, run, "bedside");
}

TOUR(Battle, Rift, Advanced) {
    ShownRun run(game, {.rooms = {3}});
    // The skin is changed after the run has been created, so it replaces the one the room came
    // with.
    SceneSkinManager::SetSceneSkin(2);
    run.PlayUntil(ShownRun::IsFighting);
    run.Play(1);
    tour.Scene("rift_skin");
    // Quitting ends the run as a defeat, which saves playing until the hero is beaten.
    InputDispacher::Quit();
    game.Run(2);
    tour.Scene("defeat");
}

// What piles up on the screen: loot on the ground and its names, a fight at the lower wall, and rifts next to the gate.
TOUR(Battle, Crowd, Advanced) {
    {
        // The block ends this run before the second one is created below.
        ShownRun run(game, {.rooms = {21}});
        run.PlayUntil(ShownRun::IsFighting);
        // The room's boss and the hero are put at the same x, 1.7 apart, with the hero right at
        // the lower wall.
        FindMonster(301)->transform->SetPosition({6.5, 0, 2.5});
        const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0);
        hero->transform->SetPosition({6.5, 0, 0.8});
        run.Play(1.2);
        // Three scenes 0.13 apart, at 1.33, 1.46 and 1.59 after the move, show different phases of
        // the fight.
        for (int i = 1; i <= 3; i++) {
            run.Play(0.13);
            tour.Scene("lower_wall_" + std::to_string(i));
        }
        // Eight drops of three pieces make 24 in all: 15 of item 1, six of item 2 and three of
        // item 3. Repeated items let the same name pile up.
        for (const int32_t item : {1, 1, 1, 2, 1, 3, 1, 2}) {
            CreateDropDesc desc{.num = 3, .radius = 1.5f, .dropProcessingHeight = 2, .dropProcessingGravity = -28};
            desc.resources.assign(3, StuffFactory::Generate(config::GoodsType::Fodder, item, 1));
            // All drops fall around the same point, away from the wall where the hero was put.
            desc.worldPosition = {6.5f, 0, 5};
            EventDispatcher::TriggerEvent(EventDef::CreateDrop, config::GoodsType::Fodder, desc);
        }
        run.Play(1.2);
        tour.Scene("loot_on_the_ground");
        // Gathers everything at once towards the hero, which brings up the names.
        EventDispatcher::TriggerEvent(EventDef::GatherAllDroped, hero->TransformInfo(), false);
        game.Run(1.2);
        tour.Scene("loot_names");
        // The run is left explicitly before its object goes out of scope.
        run.Leave();
    }
    ShownRun run(game, {.level = 3});
    // Only the first portal is checked, and the check for an empty list has to come before
    // front().
    const auto hasOpenRift = [] {
        const auto& portals = battle::GameSystemManager::Get<battle::LevelSubSystem>()->room->Portals();
        return !portals.empty() && portals.front()->state == battle::PortalState::Open;
    };
    // No rooms are given, so the run has to play its way to a rift. This wait gets a limit of its
    // own, 400, as that can take long.
    run.PlayUntil(hasOpenRift, 400);
    game.Run(0.7);
    tour.Scene("rift");
}

TOUR(Bosses, Armchair, Advanced) {
    ShownRun run(game, {.rooms = {21}});
    VisitBoss(tour, run, "armchair");
    // The monster is killed directly, so the scene of its defeat doesn't depend on how the fight
    // goes.
    FindMonster(301)->Kill();
    game.Run(1);
    tour.Scene("armchair_beaten");
}

TOUR(Bosses, Mattress, Advanced) {
    ShownRun run(game, {.rooms = {23}});
    VisitBoss(tour, run, "mattress");
}

TOUR(Bosses, Wardrobe, Advanced) {
    ShownRun run(game, {.level = 4, .rooms = {122}});
    VisitBoss(tour, run, "wardrobe");
}

TOUR(Bosses, Bed, Advanced) {
    ShownRun run(game, {.level = 5, .rooms = {221}});
    VisitBoss(tour, run, "bed");
    // The second monster isn't there at the start. Once it is found, 0.6 catches its entrance and
    // another 2.5 the fight with it.
    run.PlayUntil([] { return FindMonster(308) != nullptr; });
    game.Run(0.6);
    tour.Scene("under_it_entrance");
    game.Run(2.5);
    tour.Scene("under_it_fight");
}

TOUR(Bosses, Pea, Advanced) {
    ShownRun run(game, {.level = 5, .rooms = {222}});
    VisitBoss(tour, run, "pea");
    // The pod comes up in the course of the fight, so its scene waits for role 36 to exist.
    run.PlayUntil([] { return FindMonster(36) != nullptr; });
    game.Run(1);
    tour.Scene("pod");
}

TOUR(Bosses, Clock, Advanced) {
    ShownRun run(game, {.level = 3, .rooms = {121}});
    VisitBoss(tour, run, "clock");
    // Role 303 joins later in the same room, so this waits for it and then uses the timing of the
    // bed's second monster.
    run.PlayUntil([] { return FindMonster(303) != nullptr; });
    game.Run(0.6);
    tour.Scene("midnight_entrance");
    game.Run(2.5);
    tour.Scene("midnight_fight");
}

TOUR(Keepers, Shop, Advanced) {
    VisitKeepers(tour, game, 11, "shop_and_healer");
}

TOUR(Keepers, Choice, Advanced) {
    VisitKeepers(tour, game, 112, "choice");
}

TOUR(Keepers, Swap, Advanced) {
    VisitKeepers(tour, game, 13, "swap_and_sharpen");
}

TOUR(Keepers, Relay, Advanced) {
    VisitKeepers(tour, game, 114, "relay");
}

} // namespace client
