/*
 * Builds the rigidbodies of a creature from its role record, rescales them and answers queries
 * about them. AssembleRigidbody puts the main body on the creature's own actor, lets AddPart
 * create one following actor for each further circle, and finally marks map cells through
 * SetMapObstacles. ClearRigidbody takes this down again, and ReAssembleRigidbody runs both in
 * turn. Bodies() decides which bodies count as targets, and the cross-block and lookup methods
 * build on it. OnInit has to set owner before the methods that read the configuration or send
 * events.
 */
#include "battle/creatures/HumanBody.h"

#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/config/CharacterConfig.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/FollowTransform.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"

#include <algorithm>

namespace battle {

namespace {

// Returns the map obstacle that a static body represents.
MapObstacleType ObstacleOf(const RoleDefine* role) {
    // A role that isn't static gives None whatever its ObstacleType says, so SetMapObstacles marks
    // nothing for it.
    if (!role || !role->IsStaticBody) return MapObstacleType::None;
    switch (role->ObstacleType) {
    case ObstacleType::Pit: return MapObstacleType::Pit;
    case ObstacleType::Parapet: return MapObstacleType::Parapet;
    case ObstacleType::Wall: return MapObstacleType::Wall;
    default: return MapObstacleType::None;
    }
}

Maybe<Rigidbody> AddBody(Actor& actor, bool isStatic) {
    if (isStatic) return actor.AddComponent<StaticRigidbody>().Get();
    return actor.AddComponent<DynamicRigidbody>().Get();
}

} // namespace

void HumanBody::OnInit() {
    Component::OnInit();
    owner = actor->GetComponent<BattleCreature>();
}

void HumanBody::OnUninit() {
    Component::OnUninit();
    // Only the part actors and map marks go here. The main rigidbody is a component of this same
    // actor, and rigidbody_ keeps pointing to it.
    ClearRigidbody(false);
}

FP HumanBody::Radius() const {
    return MainRigidbody()->Radius();
}
Maybe<IRigidbodyInfo> HumanBody::GetPartInfo(int32_t index) const {
    return GetPartWithIndex(index).Get();
}
FP HumanBody::SkillScale() const {
    // A configured Scale of 1.5 and a roleScale_ of 2 give 3. Without a configuration, roleScale_
    // counts alone.
    return owner->externalCfg ? roleScale_ * owner->externalCfg->Scale : roleScale_;
}

// Appends to subColliders_, so the parts of an earlier assembly must be cleared first, as
// ReAssembleRigidbody does.
void HumanBody::AssembleRigidbody(const RoleDefine* role) {
    const bool isStatic = role && role->IsStaticBody;
    rigidbody_ = AddBody(*actor, isStatic);
    if (!rigidbody_) {
        GAME_ERROR(
            "An error has occurred which might be caused by adding the [DynamicRigidbody] script "
            "at an unreasonble occasion.");
        return;
    }
    Body& body = *rigidbody_->body;
    // Without a collider the creature gets a default circle, and its SkillCollider list is ignored
    // too. Height and scale are reset because a previous role may have changed them.
    if (!role || role->Collider.empty()) {
        body.SetRadius(0.5 * roleScale_); // scaled, because buffs outlive the body
        body.mass = 100;
        height = 2;
        transform->SetLocalScale(FPVector3::One);
        return;
    }
    // Uses the scale of the role but not roleScale_: a Height of 2 and a Scale of 1.5 give 3, and
    // AddScale leaves that unchanged.
    height = FP(role->Height) * role->Scale;
    transform->SetLocalScale(FPVector3::One * role->Scale); // the parts use this scale

    body.blockType = BlockType::Creature;
    body.GetCollider()->AddCollideEventListener(Bind<&HumanBody::OnCollideWithOthers>(this));
    FP radius = role->Collider[0].R;
    // A single collider needs no part: the main body takes its radius. With several, each one
    // becomes a part, including the first.
    if (role->Collider.size() > 1) {
        // The main body only encloses the parts.
        rigidbody_->EnableCrossBlock(BlockType::Creature);
        radius = 0;
        for (const config::Collider& collider : role->Collider) {
            Body& part = *AddPart(collider, isStatic)->body;
            part.mass = role->Mass;
            part.blockType = BlockType::Creature;
            // The circle must reach the far edge of the outermost part. A collider at X 3, Z 4
            // with R 1 needs 5 + 1 = 6; one at the centre with R 2 needs 2, so the radius is 6.
            radius = Max(radius, Hypotenuse(collider.X, collider.Z) + collider.R);
        }
    }
    // Bodies() returns only this list once it has entries. A main body without ordinary parts is
    // therefore listed first, or the skill parts would replace it as a target.
    if (!role->SkillCollider.empty() && subColliders_.empty()) subColliders_.push_back(rigidbody_);
    for (const config::Collider& collider : role->SkillCollider) {
        Rigidbody& part = *AddPart(collider, isStatic);
        // Skill parts exist to be hit, so they let all of these block types through.
        for (const BlockType type : {BlockType::Creature, BlockType::Pit, BlockType::Parapet, BlockType::Wall})
            part.EnableCrossBlock(type);
    }
    body.SetRadius(radius * roleScale_);
    body.mass = role->Mass;
    // The radius has just changed, so the tree needs the new rectangle of the body.
    PhysicsGraph::Instance().UpdateRectInTree(&body);
    // Comes last because it walks the finished list of parts.
    SetMapObstacles();
}

// Creates a body on its own actor that follows the creature at the collider's offset and turns
// with it. The order of the calls sets the part index: three Collider and two SkillCollider
// entries become 0 to 2 and 3 to 4. With one Collider, the main body is 0 and the skill parts
// start at 1.
Maybe<Rigidbody> HumanBody::AddPart(const config::Collider& collider, bool isStatic) {
    const Ref<Actor> part = Make<Actor>();
    part->AddComponent<HumanBodyPart>()->main = this;
    part->SetLayer(LayerDef::BattleActor);
    part->tag = "BattleActorPart";
    const Maybe<Rigidbody> body = AddBody(*part, isStatic);
    body->body->SetRadius(collider.R);
    FollowTransform::Get(*part)->Follow(transform, {collider.X, 0, collider.Z}, 0, FPVector3::One, 0, 0,
                                        FollowLookDir::FollowRotation);
    PhysicsGraph::Instance().UpdateRectInTree(body->body);
    subColliders_.push_back(body);
    return body;
}

// The order matters: the navigator and the buffs that ignore collisions were set up for the old
// bodies, so they are renewed once the new ones exist. roleScale_ survives and is applied again.
void HumanBody::ReAssembleRigidbody() {
    ClearRigidbody(true);
    AssembleRigidbody(owner->externalCfg);
    owner->ReAssembleNavigator();
    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>())
        buffs->ReApplyIgnoringCollision(owner);
}

void HumanBody::ClearRigidbody(bool clearMain) {
    // Goes before the parts, because the map cells hold pointers to them.
    ClearMapObstacles();
    // The list can contain the main body, which sits on the creature's own actor. Without the
    // test, clearing the parts would destroy the creature.
    for (Rigidbody* part : std::exchange(subColliders_, {}))
        if (part->actor != actor) part->actor->DestroySelf();
    if (clearMain) actor->DestroyComponent(std::exchange(rigidbody_, nullptr));
}

void HumanBody::AddScale(FP factor) {
    roleScale_ *= factor;
    // Keeps the main radius in step with roleScale_, as a reassembly would compute it: with a
    // factor of 1.5, 0.5 becomes 0.75.
    if (rigidbody_) rigidbody_->body->SetRadius(Radius() * factor);
    owner->doll->SetModelScale((owner->externalCfg ? FP(owner->externalCfg->Scale) : FP(1)) *
                               owner->internalCfg->scale * roleScale_);
}

void HumanBody::EnableCollision(bool enabled) {
    EnableRigidbody(enabled);
    if (enabled)
        SetMapObstacles();
    else
        ClearMapObstacles();
}
void HumanBody::EnableRigidbody(bool enabled) {
    if (rigidbody_) rigidbody_->SetEnabled(enabled);
    // If the main body is also in the list, it just gets the same value twice.
    for (Rigidbody* part : subColliders_) part->SetEnabled(enabled);
}

void HumanBody::EnableCrossBlock(BlockType blockType) {
    // Cross-blocking is counted, so each body may be visited only once. Bodies() ensures this even
    // when the main body is listed as a part.
    for (Rigidbody* body : Bodies()) body->EnableCrossBlock(blockType);
}
void HumanBody::DisableCrossBlock(BlockType blockType) {
    for (Rigidbody* body : Bodies()) body->DisableCrossBlock(blockType);
}
bool HumanBody::IsCrossBlockEnabled(BlockType blockType) const {
    return std::ranges::any_of(Bodies(), [=](const Rigidbody* body) { return body->IsCrossBlockEnabled(blockType); });
}
void HumanBody::SetAllowOutOfBounds(bool allowed) {
    if (rigidbody_) rigidbody_->body->allowOutOfBounds = allowed;
}

std::span<Rigidbody* const> HumanBody::Bodies() const {
    if (!subColliders_.empty()) return subColliders_;
    // The span points into this object, so it must not be kept across a clear or reassembly. It is
    // empty before the main body exists.
    return {&rigidbody_, rigidbody_ ? size_t(1) : size_t(0)};
}
Maybe<Rigidbody> HumanBody::GetPartWithIndex(int32_t index) const {
    const bool isThere = index >= 0 && index < static_cast<int32_t>(subColliders_.size());
    return isThere ? subColliders_[static_cast<size_t>(index)] : rigidbody_;
}
int32_t HumanBody::GetBodyCount() const {
    return rigidbody_ ? static_cast<int32_t>(Bodies().size()) : 0;
}
void HumanBody::GetRigidbodies(std::vector<Rigidbody*>& list, bool includeRoundCircle) const {
    if (!rigidbody_) return;
    const std::span<Rigidbody* const> bodies = Bodies();
    // Skips the main body if it is already the first part, so that the list gets no duplicate.
    // With a main body, Bodies() is never empty, which front() relies on.
    if (includeRoundCircle && bodies.front() != rigidbody_) list.push_back(rigidbody_);
    list.insert(list.end(), bodies.begin(), bodies.end());
}
bool HumanBody::IsPartOfBody(const Body* body, bool includeRoundCircle) const {
    if (includeRoundCircle && rigidbody_ && rigidbody_->body == body) return true;
    return std::ranges::any_of(Bodies(), [=](const Rigidbody* one) { return one->body == body; });
}
bool HumanBody::IsRoundCircle(const Body* body) const {
    return !subColliders_.empty() && rigidbody_->body == body;
}

void HumanBody::SetMapObstacles() {
    const MapObstacleType type = ObstacleOf(owner->externalCfg);
    NavigationGraph& graph = NavigationGraph::Instance();
    if (type == MapObstacleType::None || !graph.Map()) return;
    // The parts may have moved since the last call, so the old marks go first. Repeated calls
    // therefore don't pile up entries.
    ClearMapObstacles();
    for (Rigidbody* part : subColliders_) {
        const CellCoordinate cell = graph.Map()->WorldSpaceToCellPos(part->body->Position());
        // A cell holds one owner. If two parts stand in the same cell, the first marks it and the
        // second gets no entry, so the mark is removed only once.
        if (!graph.Map()->Inside(cell.x, cell.y) || graph.GetDynamicData(cell.x, cell.y)) continue;
        graph.AddFlag(cell.x, cell.y, type);
        graph.SetDynamicData(cell.x, cell.y, part);
        obstacles_.push_back({part, cell});
    }
}

void HumanBody::ClearMapObstacles() {
    if (obstacles_.empty()) return;
    NavigationGraph& graph = NavigationGraph::Instance();
    for (const auto& [part, cell] : std::exchange(obstacles_, {})) {
        // The map may have been replaced by that of another room.
        if (!graph.Map() || !graph.Map()->Inside(cell.x, cell.y) || graph.GetDynamicData(cell.x, cell.y) != part)
            continue;
        graph.RemoveFlag(cell.x, cell.y, ObstacleOf(owner->externalCfg));
        graph.SetDynamicData(cell.x, cell.y, nullptr);
    }
}

void HumanBody::OnCollideWithOthers(Body* other) {
    // Whatever lacks this exact tag is reported as a wall, also a body without userdata.
    const bool isCreature = other->userdata && other->userdata->tag == "BattleActor";
    owner->SendBehaviorTreeEvent(isCreature ? CreatureEvent::HitCreature : CreatureEvent::HitWall);
}

} // namespace battle
