// Tests the shapes of a skill's colliders against the room.
#include "base/Logger.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/SyncComponent.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDetection.h"
#include "battle/sparks/TriggerParam.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/physics/PhysicsUtils.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {

// Runs a skill collider's shape as a physics query and edits the list of hits in place.
// DetectResults picks the query by shape. Box and point hits are left as the query gives them, a
// fan starts as a full circle and loses hits by angle and inner radius, and a cutable cube starts
// as a box and loses what lies beyond the point where its beam stops. The length of that beam then
// places two end point actors, which are created once and moved afterwards.
constexpr int32_t ObstacleMask =
    1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;
// Actors are queried too but stay out of ObstacleMask, because IsObstacle uses that mask to tell
// the two kinds of hit apart.
constexpr int32_t DetectionMask = ObstacleMask | 1 << LayerDef::BattleActor;

bool IsObstacle(const SceneHitResult& hit) {
    // The layer number is a bit position, so the shift moves the layer's own bit to the lowest
    // place before it is tested.
    return (ObstacleMask >> hit.body->layer & 1) != 0;
}

// Returns the creature of a main body; null for body parts and obstacles.
Maybe<BattleCreature> CreatureOf(const SceneHitResult& hit) {
    const Maybe<Actor> actor = hit.GetActor();
    return actor ? actor->GetComponent<BattleCreature>() : nullptr;
}

// Gives the body as a circle on the ground plane for the overlap tests of the fan. The result is
// empty for hits without a creature, and callers must check for that.
std::optional<Circle> BodyOf(const SceneHitResult& hit) {
    if (const Maybe<BattleCreature> creature = CreatureOf(hit))
        return Circle{XZToVector2(creature->transform->Position()), creature->humanBody->Radius()};
    if (hit.Tag() == "BattleActor")
        GAME_ERROR("Object was tagged as a BattleActor, but didn't have the BattleCreature script.");
    return {};
}

} // namespace

void SkillDetection::DetectResults(Hits& results, int32_t index, const SkillCollider& collider) {
    switch (collider.Shape()) {
    case ColliderShape::Cube: CubeDetect(results, index, collider); break;
    case ColliderShape::Fan: FanDetect(results, index, collider); break;
    case ColliderShape::Point:
        if (Settings::Instance().DebugSkill)
            skill_->doll->ShowShape(index, GeometryShape::Circle, ToVector3XZ(collider.center), FPVector3::Forward,
                                    FPVector3(0.1, 0.1, 0.1), 0, 0.1, 360);
        PhysicsGraph::Instance().PointTestAll(results, collider.center, DetectionMask);
        break;
    case ColliderShape::Cube_Cutable: {
        isRay_ = true;
        // Detection must come before the beam is placed, because a wall or the last target may
        // shorten the length.
        const FP length = CubeCutableDetect(results, index, collider);
        const FPVector3 start = skill_->GetRayStartPoint();
        const FPVector3 end = start + ToVector3XZ(collider.heading) * length;
        ShowBeam(start, end);
        // The stored end lies on the ground plane, so the height of the ray's start point is
        // dropped.
        endPointOfCutableCube_ = {end.x, 0, end.z};
        break;
    }
    }
}

// CubeCutableDetect also starts from this query and needs the obstacles in its results, so don't
// filter them out here.
void SkillDetection::CubeDetect(Hits& results, int32_t index, const SkillCollider& collider) const {
    const Collider& cube = collider.collider;
    if (Settings::Instance().DebugSkill)
        skill_->doll->ShowShape(index, GeometryShape::Cube, ToVector3XZ(collider.center), ToVector3XZ(collider.heading),
                                cube.Size(), 0, 0, 0);
    PhysicsGraph::Instance().BoxTestAll(results, collider.center, cube.size_x, cube.size_z, collider.heading,
                                        DetectionMask);
}

void SkillDetection::FanDetect(Hits& results, int32_t index, const SkillCollider& collider) const {
    const Collider& fan = collider.collider;
    const FP radius = fan.Radius();
    const FP angle = fan.Angle();
    const FPVector3 forward = ToVector3XZ(collider.heading);
    if (Settings::Instance().DebugSkill)
        skill_->doll->ShowShape(index, GeometryShape::Circle, ToVector3XZ(collider.center), forward, fan.Size(),
                                fan.InRadius(), radius, angle);
    PhysicsGraph::Instance().CircleTestAll(results, collider.center, radius, DetectionMask);

    // Rejects hits without a transform as well as the owner itself. It only runs inside the two
    // filters below, so a full circle without an inner radius skips it.
    const auto isOthers = [this](const SceneHitResult& hit) {
        const Transform* const place = hit.GetTransform();
        return place && place != Owner()->transform;
    };
    // An angle of 0 or less, or of 360 or more, leaves the circle whole.
    if (angle > 0 && angle < 360) {
        const FP half = angle * 0.5;
        // The sides end at the outer radius. With an angle of 90, half is 45 and the sides are the
        // heading turned by -45 and by 45.
        const FPVector2 left = collider.center + XZToVector2(RotateY(forward * radius, -half));
        const FPVector2 right = collider.center + XZToVector2(RotateY(forward * radius, half));
        std::erase_if(results, [&](const SceneHitResult& hit) {
            // This must stay first, because the next line uses the transform without a null check.
            if (!isOthers(hit)) return true;
            const FPVector2 way = XZToVector2(hit.GetTransform()->Position()) - collider.center;
            if (AngleBetween(forward, ToVector3XZ(way.Normalized())) <= half) return false;
            // The body may overlap the fan's sides even if its centre is outside.
            const std::optional<Circle> body = BodyOf(hit);
            // A hit whose centre is outside the angle and which has no creature body, such as a
            // wall, is erased.
            return !body || !(PhysicsUtils::OverlayLineWithCircle(collider.center, left, *body) ||
                              PhysicsUtils::OverlayLineWithCircle(collider.center, right, *body));
        });
    }
    // Only the hits left by the angle filter get here. Obstacles have no body circle, so an inner
    // radius removes them even when the angle is full.
    if (fan.InRadius() > 0)
        std::erase_if(results, [&](const SceneHitResult& hit) {
            const std::optional<Circle> body = isOthers(hit) ? BodyOf(hit) : std::nullopt;
            return !body || !PhysicsUtils::OverCircle(body->center, body->radius, collider.center, fan.InRadius());
        });
}

// Keeps only the hits that the beam reaches, and returns its length.
FP SkillDetection::CubeCutableDetect(Hits& results, int32_t index, const SkillCollider& collider) const {
    // From here to the final erase the order of results must not change, because onWay and
    // isMissed refer to hits by index.
    CubeDetect(results, index, collider);
    struct OnWay {
        FP distance;
        bool isObstacle;
        size_t index;
    };
    std::vector<OnWay> onWay;
    std::vector<bool> isMissed(results.size());
    const Obb2D box = collider.Box();
    const Ray2D edge = box.GetBottomEdge();
    for (size_t i = 0; i < results.size(); i++) {
        const SceneHitResult& hit = results[i];
        if (!IsObstacle(hit)) {
            // The radius is taken off so that a body counts from its near side: a distance of 5
            // with a radius of 1 sorts as 4. The value can be negative for a body that overlaps
            // the edge.
            if (Data().CanHurtThisActor(Owner(), CreatureOf(hit)))
                onWay.push_back({edge.Distance(hit.point) - hit.body->Radius(), false, i});
            else
                isMissed[i] = true;
        } else if (CanHitWall(hit)) {
            // For a wall, the contact is found by moving a circle as wide as the beam from the
            // near end of the box, so the beam stops where its front would touch.
            const FPVector2 forward = box.heading.Normalized();
            const Circle front{box.center - forward * box.extents.y, collider.HalfWidth()};
            RaycastHitResult met;
            if (PhysicsUtils::CircleCastToOBB(front, forward * 100, hit.body->GetCollider()->GetObb(),
                                              RaycastRequirement::GetPoint, met))
                onWay.push_back({edge.Distance(met.point), true, i});
        } else {
            // An obstacle that the skill can't hit doesn't block the beam either, since it never
            // enters onWay.
            isMissed[i] = true;
        }
    }
    FP length = collider.collider.size_z;
    if (onWay.empty()) return length;

    // The stable sort keeps the query's order for equal distances, so which target counts first
    // doesn't vary.
    std::ranges::stable_sort(onWay, {}, &OnWay::distance);
    bool isCut = false;
    int32_t targets = 0;
    for (const OnWay& one : onWay) {
        // This tests isCut before it is updated, so the creature that uses up the last crossing
        // stays a hit. A wall is marked even when it is what stops the beam.
        if (isCut || one.isObstacle) isMissed[one.index] = true;
        if (isCut) continue;
        // Walls don't count as targets. With a CrossNum of 2 and creatures at 3, 5 and 8, the
        // first two are kept and the length is 5. A wall at 4 would leave only the first and give
        // a length of 4.
        isCut = one.isObstacle || ++targets >= Data().CrossNum();
        if (isCut) length = one.distance;
    }
    size_t at = 0;
    // The counter stands for the index, which works because the hits are visited once each from
    // front to back.
    std::erase_if(results, [&](const SceneHitResult&) { return isMissed[at++]; });
    return length;
}

void SkillDetection::ShowBeam(const FPVector3& start, const FPVector3& end) {
    // Testing one end point is enough, because both are set together below.
    if (beamStart_) {
        beamStart_->transform->SetPosition(start, true);
        beamEnd_->transform->SetPosition(end, true);
        return;
    }
    if (destroyed) return; // nothing would remove the end points
    // Create the end points even if the client doesn't show them, because their ids affect the order of hits.
    ISparkShows& shows = *Shows::GameShows()->SparkShows();
    const Ref<ISyncTransform> first = shows.CreateParticle();
    const Ref<ISyncTransform> second = shows.CreateParticle();
    const auto place = [](const FPVector3& position, const Ref<ISyncTransform>& particle) {
        const Ref<Actor> actor = Make<Actor>();
        actor->transform->SetPosition(position);
        actor->AddComponent<SyncComponent>()->SetSyncTransform(particle);
        return actor;
    };
    beamStart_ = place(start, first);
    beamEnd_ = place(end, second);
    // The line needs both particles. Without them the actors still exist and are moved, but no
    // line effect is set.
    if (first && second) skill_->doll->SetMainEffectAsLine(first, second);
}

} // namespace battle
