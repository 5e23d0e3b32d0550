#include "battle/shell/GameCoreDebug.h"

#include "base/NotBuilt.h"
#include "battle/ai/BehaviorTreeManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/util/GameUtils.h"
#include "engine/core/SimpleObjectPool.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"

namespace battle {

namespace {

void CreateWall(GridMap2D& map, int32_t x, int32_t y, MapObstacleType type) {
    const CellCoordinate cell = map.WorldSpaceToCellPos({x, y});
    if (!map.Inside(cell.x, cell.y)) return;
    map.AddFlag(cell.x, cell.y, type);
    const Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
    wall->SetWidth(map.CellWidth());
    wall->SetHeight(map.CellWidth());
    wall->SetPosition(map.CellToWorldSpacePos(cell.x, cell.y));
    wall->layer = GameUtils::GetLayer(type);
    wall->blockType = GameUtils::GetBlockType(type);
    wall->tag = EnumName(type);
    wall->enabled = true;
    wall->UpdateTransformation();
    PhysicsGraph::Instance().UpdateRectInTree(wall);
}

} // namespace

void GameCoreDebug::AddGlobalBuff(int32_t, GlobalBuffSide) {
    NotBuilt("BuffSubSystem.AddGlobalBuff");
}
void GameCoreDebug::RemoveGlobalBuff(int32_t, GlobalBuffSide) {
    NotBuilt("BuffSubSystem.RemoveGlobalBuff");
}
void GameCoreDebug::CreateBuff(ICreatureInfo*, ICreatureInfo*, int32_t, FP) {
    NotBuilt("BuffSubSystem.CreateBuff");
}
bool GameCoreDebug::UseSkill(int32_t, SkillGroupType, ICreatureInfo*, ICreatureInfo*) {
    return NotBuilt("SkillSubSystem.UseSkill");
}

void GameCoreDebug::ReloadAllBehaviors() {
    BehaviorTreeManager::Instance().ReloadAll();
}
void GameCoreDebug::RebindAllAnimEvents() {
    NotBuilt("CreatureSubSystem.GetAllCreatures");
}
void GameCoreDebug::RebindCreatureAnim(ICreatureInfo*) {
    NotBuilt("BattleCreature.BindAllAnimEvents");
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

void GameCoreDebug::EnterFloor(int32_t) {
    NotBuilt("LevelSubSystem.EnterFloor");
}
void GameCoreDebug::EnterRiftFloor(int32_t) {
    NotBuilt("LevelSubSystem.EnterFloor");
}
void GameCoreDebug::SetPlayerCreatureInFrontOfGate() {
    NotBuilt("Room.SetAtGatePos");
}

bool GameCoreDebug::AutoExterminate() {
    if (GameEnvironment::Status() > GameStatus::Battle) return false;
    if (GameEnvironment::Status() == GameStatus::StartEvent)
        GameSystemManager::SendMessage(GameEventDef::Purchase,
                                       {.integer0 = static_cast<int32_t>(PurchaseAction::Finish), .integer1 = -1});
    GameEnvironment::Exterminating() = true;
    NotBuilt("CreatureSubSystem.KillAllMonsters");
    return true;
}

void GameCoreDebug::PlayerDie(int32_t) {
    NotBuilt("PlayerCreature.OnDie");
}
void GameCoreDebug::KillPlayerAllAttendant() {
    NotBuilt("PlayerManager.KillAllMyOwnAttendants");
}

Maybe<IPlayerCreatureInfo> GameCoreDebug::CreatePreviewPlayer(int32_t, const FPVector3&) {
    return NotBuilt("CreatureSubSystem.CreatePreviewPlayer");
}
Maybe<ICreatureInfo> GameCoreDebug::CreateMonster(const std::string&, int32_t, const FPVector3&, const FPQuaternion&) {
    return NotBuilt("CreatureSubSystem.CreateMonster");
}
void GameCoreDebug::SetCreaturePosition(ICreatureInfo*, const FPVector3&) {
    NotBuilt("BattleCreature.transform");
}
void GameCoreDebug::SetCreatureLookAtTarget(ICreatureInfo*, const FPVector3&) {
    NotBuilt("BattleCreature.transform");
}
void GameCoreDebug::HealCreature(ICreatureInfo*) {
    NotBuilt("BattleCreature.GetHeal");
}
void GameCoreDebug::DestroyCreature(ICreatureInfo*) {
    NotBuilt("CreatureSubSystem.DestroyCreature");
}
void GameCoreDebug::GetAllCreature(std::vector<ICreatureInfo*>&) {
    NotBuilt("CreatureSubSystem.GetAllCreatures");
}
void GameCoreDebug::GetAffectedAttributeForDebugLog(OrderedMap<int32_t, Ref<ICreaturePropertyInfo>>&) {
    NotBuilt("BattleCreature.varietyProperty");
}
void GameCoreDebug::ForeachAllElementsInGraph(const std::function<void(const std::variant<Obb2D, Circle>&)>&) {
    NotBuilt("SkillSubSystem.skillGraph");
}

void GameCoreDebug::InitNavForPreview() {
    const Ref<GridMap2D> map = Make<GridMap2D>(40, 40);
    for (const int32_t x : {-11, -10, -9}) CreateWall(*map, x, 5, MapObstacleType::Parapet);
    for (const int32_t x : {9, 10, 11}) CreateWall(*map, x, 5, MapObstacleType::Wall);
    constexpr int32_t obstacles =
        1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;
    NavigationGraph::Instance().SetupMap(map, obstacles);
}

void GameCoreDebug::GetSkillDebugString(std::string&) {
    NotBuilt("SkillSubSystem.GetDebugStr");
}
void GameCoreDebug::GetBuffDebugString(std::string&, const std::vector<int32_t>&, bool) {
    NotBuilt("BuffSubSystem.GetDebugStr");
}
void GameCoreDebug::GetAllCreatureBuffDebugStr(std::string&, int32_t, const std::vector<int32_t>&, bool) {
    NotBuilt("BuffSubSystem.GetDebugStr1");
}
void GameCoreDebug::GetCreatureBuffDebugStr(std::string&, const std::vector<int32_t>&, bool) {
    NotBuilt("BuffSubSystem.GetCreatureBuffStr1");
}
void GameCoreDebug::PrintPoolInfo(std::string& types, std::string& counts) {
    SimpleObjectPoolManager::Print(types, counts);
}
void GameCoreDebug::GetPerformanceInfo(std::string&) {
    NotBuilt("SkillSubSystem.GetCountDebugStr");
}

} // namespace battle
