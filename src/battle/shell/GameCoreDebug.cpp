/*
 * Carries requests from tools into the running battle. Most functions look up a subsystem through
 * GameSystemManager, turn the ICreatureInfo they were given back into a BattleCreature with
 * CreatureOf, and pass the work on. Many that change the battle open a BattleCall first, so a Quit
 * raised by an event on the way is put off until they return. Lookups that are tested make the
 * function do nothing between battles; the untested ones rely on a battle being there.
 * InitNavForPreview is different: it builds its own map and uses only the physics and navigation
 * graphs.
 */
#include "battle/shell/GameCoreDebug.h"

#include "battle/ai/BehaviorTreeManager.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/shell/BattleCall.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/SubSystems.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/DisplaySubSystem.h"
#include "battle/util/GameUtils.h"
#include "engine/core/Actor.h"
#include "engine/core/SimpleObjectPool.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"

namespace battle {

namespace {

// A wall exists twice: as a flag in the grid, and as a static body in the physics graph. Only the
// flag depends on the cell being inside the map.
void CreateWall(GridMap2D& map, int32_t x, int32_t y, MapObstacleType type) {
    const CellCoordinate cell = map.WorldSpaceToCellPos({x, y});
    if (map.Inside(cell.x, cell.y)) map.AddFlag(cell.x, cell.y, type);
    const Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
    wall->SetWidth(map.CellWidth());
    wall->SetHeight(map.CellWidth());
    // The position comes from the cell and not from x and y, so the body covers the same square as
    // the flag.
    wall->SetPosition(map.CellToWorldSpacePos(cell.x, cell.y));
    wall->layer = GameUtils::GetLayer(type);
    wall->blockType = GameUtils::GetBlockType(type);
    wall->tag = EnumName(type);
    wall->enabled = true;
    // Size and position have to be set before this, and the tree is updated last so that it takes
    // in the finished body.
    wall->UpdateTransformation();
    PhysicsGraph::Instance().UpdateRectInTree(wall);
}

// Null comes back both for a null pointer and for an info object that isn't a BattleCreature, so
// callers need only one test.
Maybe<BattleCreature> CreatureOf(ICreatureInfo* info) {
    return dynamic_cast<BattleCreature*>(info);
}

} // namespace

// Here and in RemoveGlobalBuff the subsystem isn't tested, so a battle must be running.
void GameCoreDebug::AddGlobalBuff(int32_t buffCfgID, GlobalBuffSide side) {
    const BattleCall call;
    GameSystemManager::Get<BuffSubSystem>()->AddGlobalBuff(buffCfgID, side);
}
void GameCoreDebug::RemoveGlobalBuff(int32_t buffCfgID, GlobalBuffSide side) {
    const BattleCall call;
    GameSystemManager::Get<BuffSubSystem>()->RemoveGlobalBuff(buffCfgID, side);
}
// The results of CreatureOf go on as they are, so BuffSubSystem::CreateBuff sees null for a
// creature that couldn't be converted.
void GameCoreDebug::CreateBuff(ICreatureInfo* chr, ICreatureInfo* user, int32_t buffID, FP duration) {
    const BattleCall call;
    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>())
        buffs->CreateBuff(CreatureOf(chr), CreatureOf(user), nullptr, buffID, duration);
}
// The owner is required, the target isn't: with a missing or dead target the skill is still used,
// and its argument keeps the default target.
bool GameCoreDebug::UseSkill(int32_t skillID, SkillGroupType groupType, ICreatureInfo* owner,
                             ICreatureInfo* targetCreature) {
    const BattleCall call;
    const Maybe<BattleCreature> user = CreatureOf(owner);
    if (!user) return false;
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    if (const Maybe<BattleCreature> target = CreatureOf(targetCreature); target && !target->IsDead()) {
        // The skill is aimed at body part 0 and at that part's position, not at the creature's own
        // transform.
        const Maybe<Rigidbody> part = target->humanBody->GetPartWithIndex(0);
        argument->target = SparkTarget(target, part, part->transform->Position());
    }
    return GameSystemManager::Get<SkillSubSystem>()->UseSkill(skillID, groupType, user, argument);
}

// The manager is a singleton and no subsystem, so nothing is looked up or tested here.
void GameCoreDebug::ReloadAllBehaviors() {
    BehaviorTreeManager::Instance().ReloadAll();
}
void GameCoreDebug::RebindAllAnimEvents() {
    if (const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>())
        creatures->RebindAllAnimEvents();
}
void GameCoreDebug::RebindCreatureAnim(ICreatureInfo* creature) {
    if (const Maybe<BattleCreature> one = CreatureOf(creature)) one->RebindAnimEvent(true);
}

void GameCoreDebug::SetGameMode(GameMode mode) {
    GameEnvironment::SetMode(mode);
}
void GameCoreDebug::InitInputLogger(const std::string& prefix, const std::string& fightID) {
    GameCoreProcessRecorder::InitInputLogger(prefix, fightID);
}
void GameCoreDebug::SaveLog() {
    GameCoreProcessRecorder::SaveLog();
}

// The location is tested before anything is changed, so a wrong one only logs an error and the
// current room stays as it was. After that the old room's monsters and shopkeeper are removed,
// before the level moves on.
void GameCoreDebug::EnterFloor(const RoomTopologyLocation& location) {
    const BattleCall call;
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (!level) return;
    if (!level->HasFloor(location)) return GAME_ERROR("There is no floor at {0}.", location);
    if (const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>())
        creatures->KillAllMonsters();
    if (const Maybe<RogueEventSubSystem> events = GameSystemManager::Get<RogueEventSubSystem>())
        events->DestroyShopKeeper();
    level->EnterFloor(location, false);
}
// The location's index counts from 0: floor 3 becomes {0, 2, 0, 0}.
void GameCoreDebug::EnterFloor(int32_t floor) {
    EnterFloor({0, floor - 1, 0, 0});
}
// Starts from the current location and replaces only the rift's floor index, so the player stays
// in the same rift; floor 2 gives index 1. On the main path there is no rift to move in, and the
// call does nothing.
void GameCoreDebug::EnterRiftFloor(int32_t floor) {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (!level || level->room->location.IsInMainPath()) return;
    RoomTopologyLocation location = level->room->location;
    location.riftFloorIndex = floor - 1;
    EnterFloor(location);
}
// Needs a current room and an own player, as neither is tested.
void GameCoreDebug::SetPlayerCreatureInFrontOfGate() {
    const Maybe<PlayerCreature> player = GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
    GameSystemManager::Get<LevelSubSystem>()->room->SetAtGatePos(player->transform, false);
}

// The comparison relies on the order of GameStatus: every status declared with a higher value than
// Battle counts as a fight that is over.
bool GameCoreDebug::AutoExterminate() {
    const BattleCall call;
    if (GameEnvironment::Status() > GameStatus::Battle) return false;
    // A room still in its start event gets the message that finishes the purchase before its
    // monsters are killed.
    if (GameEnvironment::Status() == GameStatus::StartEvent)
        GameSystemManager::SendMessage(GameEventDef::Purchase,
                                       {.integer0 = static_cast<int32_t>(PurchaseAction::Finish), .integer2 = -1});
    // Set before the monsters die, so code that runs during their deaths can already see it. It is
    // also set when there is no creature subsystem, and the result is then true as well.
    GameEnvironment::Exterminating() = true;
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (!creatures) return true;
    creatures->KillAllMonsters();
    // The player's behaviour tree is switched off last, once there is nothing left to fight.
    if (const Maybe<PlayerCreature> player = creatures->MyOwnPlayer()) player->EnableBehaviorTree(false);
    return true;
}

// The index must belong to a player in the battle, since the result of the lookup is used
// directly.
void GameCoreDebug::PlayerDie(int32_t playerIndex) {
    const BattleCall call;
    Creatures().GetPlayerCreature(playerIndex)->Kill();
}
void GameCoreDebug::KillPlayerAllAttendant() {
    const BattleCall call;
    Creatures().playerManager->KillAllMyOwnAttendants();
}

// The creature is made at the origin without rotation and turned afterwards, so `lookAtPos` is
// also the direction it faces.
Maybe<IPlayerCreatureInfo> GameCoreDebug::CreatePreviewPlayer(int32_t roleID, const FPVector3& lookAtPos) {
    const Maybe<PlayerCreature> player =
        Creatures().CreatePreiviewPlayer(nullptr, roleID, FPVector3::Zero, FPQuaternion::Identity);
    if (!player) return nullptr;
    player->actor->name = "user";
    player->transform->LookAt(lookAtPos);
    return player.Get();
}
// With an empty name, the actor keeps the one it got when it was created.
Maybe<ICreatureInfo> GameCoreDebug::CreateMonster(const std::string& name, int32_t roleID, const FPVector3& position,
                                                  const FPQuaternion& rotation) {
    const Maybe<MonsterCreature> monster = Creatures().CreateMonster(1, roleID, position, rotation);
    if (!monster) return nullptr;
    if (!name.empty()) monster->actor->name = name;
    monster->DestroyBehaviorTree(); // for display only
    return monster.Get();
}
void GameCoreDebug::SetCreaturePosition(ICreatureInfo* creature, const FPVector3& position) {
    if (const Maybe<BattleCreature> one = CreatureOf(creature)) one->transform->SetPosition(position);
}
void GameCoreDebug::SetCreatureLookAtTarget(ICreatureInfo* creature, const FPVector3& lookAtTarget) {
    if (const Maybe<BattleCreature> one = CreatureOf(creature)) one->transform->LookAt(lookAtTarget);
}
// The amount is a fixed 1000000 and doesn't depend on the creature's health.
void GameCoreDebug::HealCreature(ICreatureInfo* creature) {
    const BattleCall call;
    if (const Maybe<BattleCreature> one = CreatureOf(creature)) one->GetHeal(1000000, false);
}
void GameCoreDebug::DestroyCreature(ICreatureInfo* creature) {
    const BattleCall call;
    if (const Maybe<BattleCreature> one = CreatureOf(creature)) Creatures().DestroyCreature(one, true);
}
// The subsystem fills a list of BattleCreature pointers, which can't stand in for a list of
// ICreatureInfo pointers. The insert converts them one by one and keeps what the caller already
// had in `creatures`.
void GameCoreDebug::GetAllCreature(std::vector<ICreatureInfo*>& creatures) {
    const Maybe<CreatureSubSystem> all = GameSystemManager::Get<CreatureSubSystem>();
    if (!all) return;
    std::vector<BattleCreature*> list;
    all->GetAllCreatures(list);
    creatures.insert(creatures.end(), list.begin(), list.end());
}
// Entries with the same id are overwritten and the others stay, so a caller that reuses its map
// still holds creatures that are gone.
void GameCoreDebug::GetAffectedAttributeForDebugLog(OrderedMap<int32_t, Ref<ICreaturePropertyInfo>>& properties) {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (!creatures) return;
    for (const BattleCreature* creature : creatures->OwnSideCreatures0())
        properties[creature->ID] = creature->VarietyProperty();
}
// A skill's shape can be a box, a point or a circle, but the callback knows only boxes and
// circles. A point is therefore passed as a circle of size 0: the point (3, 4) arrives as
// Circle{(3, 4), 0}. Skills for which TryGetShape returns false are left out.
void GameCoreDebug::ForeachAllElementsInGraph(const std::function<void(const std::variant<Obb2D, Circle>&)>& call) {
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    if (!skills) return;
    skills->ForEachInGraph([&](const Skill* skill) {
        SkillShape shape;
        if (!skill->TryGetShape(shape)) return;
        if (const Obb2D* box = std::get_if<Obb2D>(&shape))
            call(*box);
        else if (const FPVector2* point = std::get_if<FPVector2>(&shape))
            call(Circle{*point, 0});
        else
            call(std::get<Circle>(shape));
    });
}

// Puts three parapet cells at x -11 to -9 and three wall cells at x 9 to 11, all at y 5. The
// physics and navigation graphs must exist. The walls are made first, so the map already has its
// flags when SetupMap gets it.
void GameCoreDebug::InitNavForPreview() {
    const Ref<GridMap2D> map = Make<GridMap2D>(40, 40);
    for (const int32_t x : {-11, -10, -9}) CreateWall(*map, x, 5, MapObstacleType::Parapet);
    for (const int32_t x : {9, 10, 11}) CreateWall(*map, x, 5, MapObstacleType::Wall);
    // LayerDef values are bit numbers, and each shift turns one into a mask. Shifts bind tighter
    // than |, so no parentheses are needed.
    constexpr int32_t obstacles =
        1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;
    NavigationGraph::Instance().SetupMap(map, obstacles);
}

// Without the skill subsystem the displays are left out too; otherwise their text follows that of
// the skills.
void GameCoreDebug::GetSkillDebugString(std::string& text) {
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    if (!skills) return;
    skills->GetDebugStr(text);
    if (const Maybe<DisplaySubSystem> displays = GameSystemManager::Get<DisplaySubSystem>())
        displays->GetDebugStr(text);
}
void GameCoreDebug::GetBuffDebugString(std::string& text, const std::vector<int32_t>& filter, bool collapse) {
    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>())
        buffs->GetDebugStr(text, filter, collapse);
}
void GameCoreDebug::GetAllCreatureBuffDebugStr(std::string& text, int32_t typeFilter,
                                               const std::vector<int32_t>& cidFilter, bool brief) {
    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>())
        buffs->GetDebugStr1(text, typeFilter, cidFilter, brief);
}
// The list names the creatures to print, so an empty one adds nothing, and the text follows the
// order of the list.
void GameCoreDebug::GetCreatureBuffDebugStr(std::string& text, const std::vector<int32_t>& cidFilter, bool brief) {
    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>())
        for (const int32_t creatureID : cidFilter) buffs->GetCreatureBuffStr1(creatureID, text, brief);
}
void GameCoreDebug::PrintPoolInfo(std::string& types, std::string& counts) {
    SimpleObjectPoolManager::Print(types, counts);
}
// The skill subsystem stands for the whole battle here: if it exists, the buff and creature
// subsystems are used without a test.
void GameCoreDebug::GetPerformanceInfo(std::string& text) {
    if (!GameSystemManager::Get<SkillSubSystem>()) return; // between runs
    GameSystemManager::Get<SkillSubSystem>()->GetCountDebugStr(text);
    GameSystemManager::Get<BuffSubSystem>()->GetCountDebugStr(text);
    std::vector<BattleCreature*> creatures;
    Creatures().GetAllCreatures(creatures);
    size_t affixes = 0;
    size_t triggers = 0;
    // Adds up the table sizes of all creatures: three creatures with 2, 0 and 5 affixes count as
    // 7.
    for (const BattleCreature* creature : creatures) {
        affixes += creature->affixeTable->affixes.size();
        triggers += creature->GetTriggers().size();
    }
    // The labels name creatures, affixes and triggers, so the arguments must keep this order.
    text += Format("活物数量: {0}\n词缀数量: {1}\n触发器数量: {2}\n", creatures.size(), affixes, triggers);
}

} // namespace battle
