// An empty room of the sample world during a fight.
//
//   TestRoom room;
//   MonsterCreature& monster = room.Monster(201, {6, 10});
//   PlayerCreature& hero = room.Hero(1, {6, 4});
//   monster.GetDamage(20, 0, {}, 0, true, {});
//   room.battle.Run(30);
//
// Monsters are inactive until room.creatures->EnableMonsterBehaviors(true) is called.
#pragma once

#include "battle/Sample.h"
#include "battle/TestBattle.h"

#include "battle/ai/StorySubSystem.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/DisplaySubSystem.h"
#include "config/enums/PlayMode.h"
#include "engine/core/MathExtensions.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/Settings.h"

namespace battle {

// Sets up a fight without generating a level: the constructor launches the systems, gives the
// level a walled, empty map and sets the status to Battle. Creatures are then added one by one.
class TestRoom {
public:
    explicit TestRoom(int32_t playerCount = 1)
        : TestRoom({GameSystem<SkillSubSystem>(200), GameSystem<BuffSubSystem>(300), GameSystem<LevelSubSystem>(400),
                    GameSystem<DisplaySubSystem>(1700), GameSystem<CreatureSubSystem>(10000),
                    GameSystem<StorySubSystem>(14000)},
                   playerCount) {}
    // For tests that choose their own systems. LevelSubSystem has to be among them, because its
    // room is used here, and CreatureSubSystem for Monster and Hero.
    TestRoom(std::vector<GameSystemEntry> systems, int32_t playerCount)
        : battle(std::move(systems), playerCount), creatures(GameSystemManager::Get<CreatureSubSystem>()) {
        // A fixed seed makes random results repeat from one test to the next.
        RandomExtensions::SetSeed(7);
        const Ref<GridMap2D> map = Make<GridMap2D>(13, 24);
        // The border walls are in place before navigation is set up with a mask of the Wall and
        // Border layers.
        PhysicsGraph::Instance().CreateBorderWalls(map->TotalLength(), map->TotalWidth());
        NavigationGraph::Instance().SetupMap(map, 1 << LayerDef::Wall | 1 << LayerDef::Border);
        const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
        // A room that the level system already has is kept, and only its map is replaced.
        if (!level->room) level->room = Make<Room>();
        level->room->map = map;
        GameEnvironment::SetStatus(GameStatus::Battle);
        BattleSettings::Instance().IsMonsterBehaviorsEnabled = false;
    }

    // `at` holds x and z. The returned reference doesn't keep the monster alive.
    MonsterCreature& Monster(int32_t roleID, FPVector2 at) {
        return *creatures->CreateMonster(1, roleID, ToVector3XZ(at), FPQuaternion::Identity);
    }

    // Creates a hero with its initial weapon and stones.
    PlayerCreature& Hero(int32_t heroID, FPVector2 at, int32_t playerIndex = 0) {
        // `playerIndex` must be below the `playerCount` of the constructor. The heroes of a player
        // are set up once, with this single hero; a second call for the same player doesn't add
        // another to the list.
        const Ref<RGPlayer>& client = battle.run->Players[static_cast<size_t>(playerIndex)];
        if (client->Heros.empty()) client->InitHeros({SampleHero(heroID)});
        client->SwitchHero(heroID, true);
        return *creatures->CreateMyOwnCharacter(client, ToVector3XZ(at), FPQuaternion::Identity, {.firstCreate = true});
    }

    // Shields only meet the skills and effects of others once this has been called.
    void LetSkillsMeet() { GameSystemManager::SendMessage(GameEventDef::RoomLoading, nullptr, false, false); }

    // Must stay before `creatures`, which is looked up in the systems that this launches.
    TestBattle battle;
    const Maybe<CreatureSubSystem> creatures;
};

} // namespace battle
