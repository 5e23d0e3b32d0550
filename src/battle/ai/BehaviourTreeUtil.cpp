/*
 * Sets up, updates and cleans up the behaviour-tree runtime, and holds the helpers that tree nodes
 * share. InitTreeRuntime gives the workspace its clock, random source and node types, so it has to
 * run before trees are loaded. The helpers act on a creature through its body, transform and doll,
 * or turn text from tree files into coordinates and role IDs. SetCrossState and DisableBlocking
 * form a pair that shares the caller's blockState list.
 */
#include "battle/ai/BehaviourTreeUtil.h"

#include "base/ParseNumber.h"
#include "base/Trimmed.h"
#include "base/behaviour/Workspace.h"
#include "battle/ai/ActorData.h"
#include "battle/ai/BehaviorTreeManager.h"
#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/sparks/SparkTarget.h"
#include "battle/util/GameUtils.h"
#include "config/enums/Attribute.h"
#include "config/records/SkillCollectionDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

// Ignores surrounding blanks. If the text is no number, returns false and leaves `number` as it
// was.
template <class T>
bool ReadNumber(std::string_view text, T& number) {
    const auto read = base::ParseNumber<T>(base::Trimmed(text));
    number = read.value_or(number);
    return read.has_value();
}

void RecordNode(const behaviour::Agent&, std::string_view node, bool isEntering) {
    GameCoreProcessRecorder::RecordText(LogRecordType::BehaviorTreeExecute, isEntering, node);
}

} // namespace

void BehaviourTreeUtil::InitTreeRuntime() {
    behaviour::Workspace& trees = behaviour::Workspace::Current();
    trees.Clock = [] { return GameTime::Time(); };
    trees.Random = [](int32_t count) {
        // Tree choices draw from a random source type of their own, through the battle's random
        // functions and not a separate generator.
        return RandomExtensions::Range({-1, RandomSourceType::RandomSelector}, 0, count);
    };
    BattleRegister::RegisterAll();
    GuideRegister::RegisterAll();
    if (Settings::Instance().IsBehaviourTreeProcessLogEnabled) trees.OnNode = RecordNode;
}

void BehaviourTreeUtil::Update() {
    behaviour::Workspace::Current().Update();
}

void BehaviourTreeUtil::Cleanup() {
    BehaviorTreeManager::Release();
    behaviour::Workspace::Current().Cleanup();
}

// Takes back what SetCrossState enabled. Clearing the list keeps a second call from disabling the
// same blocks again.
void BehaviourTreeUtil::DisableBlocking(BattleCreature* creature, std::vector<BlockType>& blockState) {
    for (const BlockType blockType : blockState) creature->humanBody->DisableCrossBlock(blockType);
    blockState.clear();
}

int32_t BehaviourTreeUtil::SetCrossState(BattleCreature* creature, std::vector<BlockType>& blockState,
                                         CrossType crossType) {
    // The order must match CrossType, whose value is used as the number of entries to take.
    constexpr BlockType blocks[] = {BlockType::Pit, BlockType::Parapet, BlockType::Wall, BlockType::Border};
    const auto count = static_cast<int32_t>(crossType); // the types are ordered: crossing one includes all lower ones
    blockState.insert(blockState.end(), blocks, blocks + count);
    for (const BlockType blockType : blockState) creature->humanBody->EnableCrossBlock(blockType);
    // One bit per crossed block type, lowest first: a cross type of value 2 takes Pit and Parapet
    // and returns 3. Ground returns -1 instead of an empty mask.
    return crossType == CrossType::Ground ? -1 : (1 << count) - 1;
}

// Tests a circle of the body's radius on the ground plane, so height plays no role. The hit list
// is not read; the callback clears isFree on a hit.
bool BehaviourTreeUtil::CanStandHere(const BattleCreature* creature, CrossType standType) {
    bool isFree = true;
    std::vector<SceneHitResult> none;
    PhysicsGraph::Instance().CircleTestAll(none, XZToVector2(creature->transform->Position()),
                                           creature->humanBody->Radius(), GameUtils::GetIgnoredLayerMask(standType),
                                           [&](const SceneHitResult&) { return isFree = false; });
    return isFree;
}

FP BehaviourTreeUtil::GetMoveSpeed(const BattleCreature* creature, FP multiple) {
    const GeneralProperty& property = creature->AffectedProperty();
    return multiple * property.Get(Attribute::RunSpeed) * property.Get(Attribute::RunSpeedScale);
}

behaviour::Status BehaviourTreeUtil::RotateTo(const ActorData& actor, FP speed, FP offset, bool useRealtimePosition) {
    const SparkTarget target = actor.GetTarget();
    // The stored position wins unless the caller wants the realtime one and a body exists. Without
    // a stored position the body is the only choice, and lacking both the call fails.
    const bool isBody = !target.position || (useRealtimePosition && target.rigidbody);
    if (isBody && !target.rigidbody) return false;
    Transform* transform = actor.Creature->transform;
    const FPVector3 way = (isBody ? target.rigidbody->transform->Position() : *target.position) - transform->Position();
    // There is no direction to turn to when both stand on the same spot; LookRotation would return
    // the identity and turn the creature towards +z.
    if (way.x == 0 && way.z == 0) return true;
    // The height difference is left out, so the creature stays upright. The offset turns about y:
    // with the target towards +z, an offset of 90 faces +x.
    const FPQuaternion wanted =
        FPQuaternion::LookRotation(FPVector3(way.x, 0, way.z)) * FPQuaternion::Euler(0, offset, 0);
    // Speed is in degrees per second: 180 at a step of 0.05 seconds turns 9 degrees. The minimum
    // keeps the turn going, so that it ends even at speed 0.
    const FP step = Max(speed * GameTime::AIDeltaTime(), 0.01);
    const FPQuaternion turned = FPQuaternion::RotateTowards(transform->Rotation(), wanted, step);
    transform->SetRotation(turned, turned != wanted);
    // The exact comparison works because RotateTowards returns `wanted` itself once the rest fits
    // into one step.
    return turned == wanted ? behaviour::Status::Success : behaviour::Status::Running;
}

void BehaviourTreeUtil::MoveAnim(BattleCreature* creature, MoveAnimType animType, std::string_view animName) {
    switch (animType) {
    case MoveAnimType::Walk: creature->doll->AnimMoveSpeed(0.01, 1); break;
    case MoveAnimType::Run: creature->doll->AnimMoveSpeed(1, 1); break;
    case MoveAnimType::Custom: creature->doll->AnimPlayAction(animName, 1, 0.1); break;
    case MoveAnimType::None: break;
    }
}

// Only Walk and Run set a move speed that has to be reset; a Custom action is left to play on.
void BehaviourTreeUtil::StopMoveAnim(BattleCreature* creature, MoveAnimType animType) {
    if (animType == MoveAnimType::Walk || animType == MoveAnimType::Run) creature->doll->AnimMoveSpeed(0, 1);
}

// Reads "3.5, -2" as (3.5, -2). A missing comma or an unreadable number gives (0, 0), which
// callers cannot tell from a real "0,0".
FPVector2 BehaviourTreeUtil::ParseCoord(std::string_view text) {
    const size_t comma = text.find(',');
    double x = 0, y = 0;
    if (comma == std::string_view::npos || !ReadNumber(text.substr(0, comma), x) ||
        !ReadNumber(text.substr(comma + 1), y))
        return {};
    return FPVector2(x, y);
}

FPVector3 BehaviourTreeUtil::ExtendedCoordToWorld(FPVector2 coord, const GridMap2D& map) {
    // Rounding down, not towards zero, keeps the fraction from 0 to below 1 for negative
    // coordinates too: -0.5 is cell -1 plus 0.5. The fraction is added unscaled, which takes a
    // cell to be one world unit wide.
    const FP x = Floor(coord.x), y = Floor(coord.y);
    const FPVector2 cell = map.CellToWorldSpacePos(x.ToInt(), y.ToInt());
    return {cell.x + (coord.x - x), 0, cell.y + (coord.y - y)};
}

std::vector<BattleCreature*> BehaviourTreeUtil::GetActors(const behaviour::Agent& agent, std::string_view nickName) {
    // An agent that belongs to a creature stands for that creature, and the nickname is ignored.
    // Other agents look their actors up by nickname.
    if (const auto* own = dynamic_cast<const RoguelikeCreatureAgent*>(&agent)) return {own->ActorData->Creature};
    return GameSystemManager::Get<CreatureSubSystem>()->GetActors(nickName);
}

FP BehaviourTreeUtil::GetRange(const ActorData& actor, DistanceValueType type, FP input) {
    switch (type) {
    case DistanceValueType::Input: return input;
    case DistanceValueType::Attack: return actor.GetAttackDistance();
    // A creature without an attack configuration has range 0.
    case DistanceValueType::Weapon: return actor.Creature->attackCfg ? actor.Creature->attackCfg->TraceRange : 0;
    }
    return 0;
}

// Splits at '|' and skips parts that are no numbers: "12| 7|x" gives 12 and 7, and an empty text
// gives an empty list.
std::vector<int32_t> BehaviourTreeUtil::ParseRoleID(std::string_view text) {
    std::vector<int32_t> ids;
    while (!text.empty()) {
        // Without a further '|' find returns npos, and the minimum makes the rest of the text the
        // last part.
        const size_t end = std::min(text.find('|'), text.size());
        int32_t id = 0;
        if (ReadNumber(text.substr(0, end), id)) ids.push_back(id);
        // Also skips the separator. The minimum matters for the last part, since removing more
        // than the remaining length is undefined behaviour.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return ids;
}

void BehaviourTreeUtil::KillCreature(BattleCreature* creature, bool deadVoice, bool playDeadShows) {
    // Set before Kill, so that the flag is already there when the death is handled.
    if (!deadVoice) creature->AddAttribute(CreatureFlag::ForbidDeadVoice);
    creature->Kill(playDeadShows);
}

void BehaviourTreeUtil::InitActorAttributes(BattleCreature* creature, const FPVector3& position, bool crossObstacles) {
    if (crossObstacles) {
        // The list is dropped on return, so DisableBlocking cannot take this crossing back later.
        std::vector<BlockType> forEver;
        SetCrossState(creature, forEver, CrossType::Border);
        creature->humanBody->SetAllowOutOfBounds(true);
        creature->humanBody->EnableCollision(false);
        creature->AddAttribute(CreatureFlag::ActorWithoutCollision);
    }
    // Comes after the block above, so an actor that crosses obstacles already has its collision
    // off when it is placed.
    creature->transform->SetPosition(position);
    creature->AddAttribute(CreatureFlag::Emitter);
    creature->AddAttribute(CreatureFlag::ForbidDrop);
    creature->AddAttribute(CreatureFlag::Actor);
    creature->doll->StopPerformance();
    creature->doll->AnimSetDefaultState();
}

// Makes the camera follow the own player again; `duration` applies to the distance and the focus,
// not to the change of the follow target.
void BehaviourTreeUtil::ResetCameraToBattle(float duration) {
    const Maybe<PlayerCreature> player = GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
    ICameraShows* camera = Shows::GameShows()->CameraShows();
    camera->SetFollowTarget(player, false);
    camera->AdjustDistance(1, duration);
    camera->FocusOn(player, duration, false);
}

} // namespace battle
