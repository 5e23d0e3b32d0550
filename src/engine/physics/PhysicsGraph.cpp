/*
 * Keeps the bodies of a room in a quad tree and resolves their contacts in each tick. Tick first
 * lets Move shift the bodies and collect the dynamic ones in moving_, then asks the tree for the
 * neighbours of each mover and hands new pairs to Separate, which raises trigger events or pushes.
 * A body's order_ is its index in moving_, and handled_ uses it to keep a pair from being resolved
 * twice. The tree and the lists hold plain pointers, so gone_ keeps removed bodies alive until the
 * next tick starts.
 */
#include "engine/physics/PhysicsGraph.h"

#include "engine/shell/GameEnvironment.h"

#include <algorithm>

namespace engine {

// The rectangle is given as centre and half extents, so the tree starts with x from -19 to 21 and
// y from -20 to 20.
PhysicsGraph::PhysicsGraph() : bodies_({{1, 0}, {20, 20}}, 6, [](Body* const& body) { return body->Bounds(); }) {}

template <class T>
base::Ref<T> PhysicsGraph::Create(Shape shape) {
    base::Ref<T> body = base::Make<T>();
    // The shape comes before Insert, because the tree reads the body's Bounds(). After setting the
    // size or position, call UpdateRectInTree, as CreateWall does.
    body->SetShape(shape);
    body->isInPhysics_ = true;
    bodies_.Insert(body);
    return body;
}

base::Ref<StaticBody> PhysicsGraph::CreateStatic(Shape shape) {
    return Create<StaticBody>(shape);
}
base::Ref<DynamicBody> PhysicsGraph::CreateDynamic(Shape shape) {
    return Create<DynamicBody>(shape);
}

void PhysicsGraph::Destroy(Body* body) {
    // Takes the reference before the body leaves the tree, since Tick or a query may still hold a
    // pointer to it. The cleared flag makes Move skip the body and stops UpdateRectInTree from
    // adding it back.
    gone_.emplace_back(body);
    body->isInPhysics_ = false;
    bodies_.Remove(body);
}

void PhysicsGraph::Clear() {
    // isInPhysics_ stays set here, unlike in Destroy, so that UpdateRectInTree can insert the same
    // bodies again.
    bodies_.ForEach([&](Body* body) { gone_.emplace_back(body); });
    bodies_.Clear();
    list_.clear(); // also ends a tick in progress
    moving_.clear();
}

void PhysicsGraph::SetGraphBounds(const AABB2D& bounds) {
    bodies_.ForEach([&](Body* body) { gone_.emplace_back(body); });
    bodies_.Resize(bounds);
}

bool PhysicsGraph::UpdateRectInTree(Body* body, bool forceEmbeding) {
    if (!body->isInPhysics_) return false;
    if (forceEmbeding && !body->allowOutOfBounds && !body->isStatic && !Bounds().Contains(body->Bounds())) {
        AABB2D rect = body->Bounds();
        if (Bounds().Embed(rect)) body->SetPosition(rect.center);
    }
    return bodies_.Update(body) || (!bodies_.Contains(body) && bodies_.Insert(body));
}

void PhysicsGraph::CreateBorderWalls(FP mapLength, FP mapWidth) {
    const AABB2D bounds = Bounds();
    // The walls span the tree's bounds, so these must be set first. Each side of a ring has four
    // walls: with a left edge of -19 and a width of 40, sx is 10 and x0 is -14, which puts the
    // centres at -14, -4, 6 and 16.
    const FP sx = bounds.Width() * 0.25;
    const FP sy = bounds.Height() * 0.25;
    const FP x0 = bounds.Left() + bounds.Width() * 0.125;
    const FP y0 = bounds.Bottom() + bounds.Height() * 0.125;
    struct Ring {
        FP distance;
        int32_t layer;
        const char* tag;
        BlockType blockType;
    };
    const Ring rings[] = {{0.5, LayerDef::Border, "Border", BlockType::Border},
                          {1.5, LayerDef::Wall, "Wall", BlockType::Wall}};
    for (int32_t i = 0; i < 8; i++) {
        const int32_t k = i % 4;
        for (const Ring& ring : rings) {
            const FP x = i < 4 ? -ring.distance : mapLength + ring.distance;
            const FP y = i < 4 ? mapWidth + ring.distance : -ring.distance;
            CreateWall(1, sy, {x, y0 + sy * k}, ring.layer, ring.tag, ring.blockType);
            CreateWall(sx, 1, {x0 + sx * k, y}, ring.layer, ring.tag, ring.blockType);
        }
    }
    range_ = {0, mapLength, mapWidth, 0};
}

void PhysicsGraph::CreateWall(FP width, FP height, FPVector2 position, int32_t layer, const char* tag,
                              BlockType blockType) {
    const auto wall = CreateStatic(Shape::Obb);
    wall->SetWidth(width);
    wall->SetHeight(height);
    wall->SetPosition(position);
    wall->layer = layer;
    wall->tag = tag;
    wall->enabled = true;
    wall->blockType = blockType;
    wall->UpdateTransformation();
    UpdateRectInTree(wall);
}

void PhysicsGraph::CheckInsideBorder(Body* body) {
    if (GameEnvironment::Mode() != GameMode::Game || body->GetShape() != Shape::Circle) return;
    const FP radius = body->Radius();
    FPVector2 position = body->Position();
    if (position.x - radius < range_.left)
        position.x = range_.left + radius;
    else if (position.x + radius > range_.right)
        position.x = range_.right - radius;
    if (position.y + radius > range_.top)
        position.y = range_.top - radius;
    else if (position.y - radius < range_.bottom)
        position.y = range_.bottom + radius;
    body->SetPosition(position);
}

void PhysicsGraph::MakesurePointInsideBorder(FPVector3& pos) const {
    if (GameEnvironment::Mode() != GameMode::Game) return;
    pos.x = Clamp(pos.x, range_.left, range_.right);
    pos.z = Clamp(pos.z, range_.bottom, range_.top);
}

bool PhysicsGraph::CheckPointInsideBorder(const FPVector3& pos) const {
    if (GameEnvironment::Mode() != GameMode::Game) return true;
    // The comparisons are strict, so a point that MakesurePointInsideBorder has clamped onto the
    // border doesn't count as inside.
    return pos.x > range_.left && pos.x < range_.right && pos.z > range_.bottom && pos.z < range_.top;
}

void PhysicsGraph::Tick(FP deltaTime) {
    gone_.clear();
    Move(deltaTime);

    handled_.assign((moving_.size() * moving_.size() + 63) / 64, 0);
    for (size_t i = 0; i < moving_.size(); i++) {
        DynamicBody& body = *moving_[i];
        if (!body.enabled) continue;
        const auto candidates = candidates_.Borrow();
        bodies_.Retrieve(body.Bounds(), *candidates);
        for (Body* const other : *candidates) {
            if (other->GetShape() == Shape::Obb && other->isStatic && !other->Bounds().Overlaps(body.Bounds()))
                continue;
            // MarkHandled comes last because it records the pair; a pair refused by an earlier
            // test leaves no mark.
            if (other == &body || !other->enabled || CrossEachOther(body, *other) || !MarkHandled(i, *other)) continue;
            Separate(body, *other);
        }
    }
}

// Moves all bodies by their velocities and updates their shapes. New bodies wait for the next tick.
void PhysicsGraph::Move(FP deltaTime) {
    list_.clear();
    moving_.clear();
    // Walks a copy, so that the tree can change while the bodies move. A disabled dynamic body
    // still moves by its velocity.
    bodies_.ForEach([&](Body* body) { list_.push_back(body); });
    for (size_t i = 0; i < list_.size(); i++) {
        Body* const body = list_[i];
        if (!body->isInPhysics_) continue;
        if (!body->isStatic) {
            auto* const dynamic = static_cast<DynamicBody*>(body);
            dynamic->order_ = moving_.size();
            moving_.push_back(dynamic);
            dynamic->SetPosition(dynamic->Position() + dynamic->velocity * deltaTime, true);
        }
        body->Update();
    }
}

// Returns false if this pair was already handled in this tick, whether the bodies touched or not.
bool PhysicsGraph::MarkHandled(size_t mover, const Body& other) {
    const size_t count = moving_.size();
    if (other.isStatic || other.order_ >= count || moving_[other.order_] != &other) return true; // `other` has no turn
    // This is the bit that the other body has set if it met this one in its own turn. With 10
    // movers, body 3 meeting body 7 sets bit 3 * 10 + 7 = 37; when 7 meets 3 later, it finds bit
    // 37 set and stops.
    const size_t before = other.order_ * count + mover;
    if (handled_[before / 64] >> (before % 64) & 1) return false;
    const size_t now = mover * count + other.order_;
    handled_[now / 64] |= uint64_t{1} << (now % 64);
    return true;
}

void PhysicsGraph::Separate(Body& body, Body& other) {
    if (!body.GetCollider() || !other.GetCollider()) return;
    Collider& own = *body.GetCollider();
    Collider& others = *other.GetCollider();
    // A trigger takes precedence over pushing. If both are triggers, only the one whose turn it is
    // gets the event.
    if (own.asTrigger) {
        if (own.Overlay(others)) own.TriggerCollideEvent(&other);
    } else if (others.asTrigger) {
        if (others.Overlay(own)) others.TriggerCollideEvent(&body);
    } else if (own.Push(others)) {
        own.TriggerCollideEvent(&other);
        others.TriggerCollideEvent(&body);
        CheckInsideBorder(&body);
        if (!other.isStatic) CheckInsideBorder(&other);
    }
}

} // namespace engine
