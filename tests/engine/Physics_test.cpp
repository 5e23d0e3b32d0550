// Shapes, the quad tree, and the physics of a room: walls, pushing, triggers and queries.
#include "base/Logger.h"
#include "engine/core/Actor.h"
#include "engine/physics/CircleCaster.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using EdgeType = Obb2D::EdgeType;
using IntersectResult = Ray2D::IntersectResult;

// Checks the collision code from single shapes up to a whole simulated room, mostly with numbers
// that can be worked out by hand. The first tests call the shapes and PhysicsUtils directly, and
// the QuadTree test uses plain named objects instead of bodies. PhysicsTest then creates bodies in
// a PhysicsGraph inside its own context, ticks it and asks it through casts and overlap tests. A
// body has to be enabled after it is created, and the listeners record what they hear in strings,
// which also shows the order of the events.
constexpr FP Near = 1e-7;
bool IsNear(FPVector2 a, FPVector2 b) {
    return Distance(a, b) < Near;
}

// The outline belongs to an AABB2D but not to a Circle or an Obb2D, which decides the result for
// points that lie just on it.
TEST(Shapes, SayWhatTheirOutlinesCountFor) {
    const AABB2D left{{0, 0}, {1, 1}};
    const AABB2D right{{2, 0}, {1, 1}};
    EXPECT_TRUE(left.Overlaps(right));
    EXPECT_TRUE(left.Contains(left));
    EXPECT_TRUE(left.Inside({1, 1}));
    EXPECT_FALSE((Circle{{0, 0}, 1}.Inside({1, 0})));
    const Obb2D box({0, 0}, {2, 1}, {0, 1});
    EXPECT_FALSE(box.Inside({2, 0}));
    EXPECT_TRUE(box.Inside({1.99, 0.99}));
    // A box without width has no inside, not even its centre.
    EXPECT_FALSE(Obb2D({0, 0}, {0, 1}, {0, 1}).Inside({0, 0}));

    // Embed shifts the rectangle just far enough to bring it inside: half sizes of 4 and 2 leave
    // -2 to 2 for the centre. A second call returns false because nothing is left to move, and so
    // does an outer rectangle that is too narrow, here with a half width of 1 against 2.
    AABB2D inner{{-5, -7}, {2, 2}};
    EXPECT_TRUE((AABB2D{{0, 0}, {4, 4}}.Embed(inner)));
    EXPECT_EQ(inner.center, FPVector2(-2, -2));
    EXPECT_FALSE((AABB2D{{0, 0}, {4, 4}}.Embed(inner)));
    EXPECT_FALSE((AABB2D{{9, 0}, {1, 9}}.Embed(inner)));
}

TEST(Shapes, OfABoxFollowItsHeading) {
    const Obb2D box({1, 2}, {3, 1}, {1, 0}); // along x, so its right is -y
    // The half size is given as 3 to the right and 1 forward, which becomes 1 along x and 3 along
    // y with this heading.
    EXPECT_EQ(box.Bounds(), (AABB2D{{1, 2}, {1, 3}}));
    EXPECT_EQ(Obb2D::ComputeCorner(box)[0], FPVector2(0, 5));
    EXPECT_EQ(box.GetEdge(EdgeType::Top), (Edge{{2, 5}, {2, -1}, {1, 0}}));
    // A value outside the enumeration gives an empty edge.
    EXPECT_EQ(box.GetEdge(static_cast<EdgeType>(4)), Edge());
    EXPECT_EQ(box.GetClosestPoint({1.5, 2}), FPVector2(1.5, 2));
    EXPECT_EQ(box.GetClosestPoint({9, 3}), FPVector2(2, 3));
    // The centre is 1 away from the front and from the rear; the rear wins the tie.
    EXPECT_EQ(box.GetClosestPointOnEdge({1, 2}), FPVector2(0, 2));   // the rear, because it is closer than the sides
    EXPECT_EQ(box.GetClosestPointOnEdge({1.5, 2}), FPVector2(2, 2)); // the front
    // The arguments are the two ends of a segment. It counts when a part of it is in the box, even
    // if it crosses no side.
    EXPECT_TRUE(box.OverlayLine({0.5, 2}, {1.5, 2}));
    EXPECT_TRUE(box.OverlayLine({-3, 2}, {1, 2}));
    EXPECT_FALSE(box.OverlayLine({-3, 2}, {-1, 2}));

    const FPVector2 diagonal = FPVector2(1, 1).Normalized();
    const Obb2D tilted({0, 0}, {1, 1}, diagonal);
    // The tilted square reaches 1.414 along x, and the other one begins at 1.3.
    EXPECT_TRUE(tilted.Overlaps(Obb2D({2.3, 0}, {1, 1}, {0, 1})));
    // The nearest corner, (0.8, 0.8), is 1.13 from the centre along the diagonal, beyond the half
    // size of 1.
    EXPECT_FALSE(tilted.Overlaps(Obb2D({1.8, 1.8}, {1, 1}, {0, 1}))); // only the bounding boxes overlap
}

TEST(Shapes, CrossingsCountTheEndsAndNotTheNearlyParallel) {
    FP t0, t1;
    FPVector2 point;
    // A Ray2D is a start and a vector to its end, so this one ends at (4, 0).
    const Ray2D ray{{0, 0}, {4, 0}};
    EXPECT_EQ(Ray2D::Intersect(ray, {{4, -1}, {0, 1}}, t0, t1), IntersectResult::IntersectInSegment);
    EXPECT_EQ(Ray2D::Intersect(ray, {{5, -1}, {0, 2}}, t0, t1), IntersectResult::IntersectOutSegment);
    // A rise of 0.0002 over a length of 4 counts as parallel.
    EXPECT_EQ(Ray2D::Intersect(ray, {{0, 1}, {4, 0.0002}}, t0, t1), IntersectResult::NoIntersect);
    EXPECT_FALSE(Edge::Intersect({{0, 0}, {4, 0}, {}}, {{5, -1}, {5, 1}, {}}, point));
    // The crossing of the two lines is stored even when it lies outside the segments.
    EXPECT_EQ(point, FPVector2(5, 0));
    EXPECT_EQ(ray.Distance({6, 0}), 2);
    EXPECT_EQ(ray.Distance({2, -3}), 3);
    // Without a length, the distance is that to the start.
    EXPECT_EQ((Ray2D{{1, 1}, {0, 0}}.Distance({1, 4})), 3);
    EXPECT_EQ(PhysicsUtils::SignedPointToLineDistance({0, 0}, {0, 1}, {1, 0}), 1);
    // The lines y = 0 and y = 1 never meet, which is told by the largest value.
    EXPECT_EQ(PhysicsUtils::ComputeIntersectPointDistance({0, 0}, {1, 0}, {0, 1}, {1, 1}), FP::MaxValue);
}

TEST(PhysicsUtils, PushesApartByWeight) {
    struct Case {
        const char* what;
        Circle a, b;
        FP weightA, weightB;
        bool isPushed;
        FPVector2 aPos, bPos;
    };
    // The overlap is shared by weight: 2 - 1.75 = 0.25 gives 0.125 each for equal weights, while
    // weight 0 beside weight 1 takes the whole way. Two weights of 0 count as equal. A large
    // overlap is not resolved in one go: 1.5 would need 0.75 each, but each circle moves 0.24.
    // Circles on one spot have no direction between them and part along y. Touching already counts
    // as pushed, without a move.
    const Case cases[] = {
        {"apart", {{0, 0}, 1}, {{3, 0}, 1}, 1, 1, false, {0, 0}, {3, 0}},
        {"touching", {{0, 0}, 1}, {{2, 0}, 1}, 1, 1, true, {0, 0}, {2, 0}},
        {"equal", {{0, 0}, 1}, {{1.75, 0}, 1}, 1, 1, true, {-0.125, 0}, {1.875, 0}},
        {"a static one", {{0, 0}, 1}, {{1.875, 0}, 1}, 1, 0, true, {0, 0}, {2, 0}},
        {"much at once", {{0, 0}, 1}, {{0.5, 0}, 1}, 1, 1, true, {-0.24, 0}, {0.74, 0}},
        {"on one spot", {{0, 0}, 1}, {{0, 0}, 1}, 1, 1, true, {0, -0.24}, {0, 0.24}},
        {"without weight", {{0, 0}, 1}, {{1.75, 0}, 1}, 0, 0, true, {-0.125, 0}, {1.875, 0}},
    };
    for (const Case& one : cases) {
        // Both are filled in either case: circles that are apart get their own positions back.
        FPVector2 aPos, bPos;
        EXPECT_EQ(PhysicsUtils::PushCircleWithCircle(one.a, one.b, one.weightA, one.weightB, aPos, bPos), one.isPushed);
        EXPECT_PRED2(IsNear, aPos, one.aPos) << one.what;
        EXPECT_PRED2(IsNear, bPos, one.bPos) << one.what;
    }
    // The circle has weight 0, so it takes the whole move and goes out through the nearest side.
    // From (1.75, 0.5) the right side is 0.25 away and the top 0.5, so it ends at x = 2 + 1 = 3.
    // Here a long way is covered in one go.
    const std::pair<FPVector2, FPVector2> placesByABox[] = {
        {{2.5, 0}, {3, 0}}, {{1.75, 0.5}, {3, 0.5}}, {{0, -0.75}, {0, -2}}, {{2, 0}, {3, 0}} /* on the outline */};
    for (const auto& [from, to] : placesByABox) {
        FPVector2 circlePos, obbPos;
        EXPECT_TRUE(PhysicsUtils::PushCircleWithOBB({from, 1}, Obb2D({0, 0}, {2, 1}, {0, 1}), 0, 1, circlePos, obbPos));
        EXPECT_PRED2(IsNear, circlePos, to);
        EXPECT_PRED2(IsNear, obbPos, FPVector2(0, 0));
    }
}

TEST(PhysicsUtils, CastsMeetWhatIsInTheWay) {
    const auto all = RaycastRequirement::GetPointAndNormal;
    RaycastHitResult hit;
    const Circle circle{{5, 0}, 1};
    EXPECT_TRUE(PhysicsUtils::RaycastCircle({{0, 0}, {10, 0}}, circle, all, hit));
    EXPECT_PRED2(IsNear, hit.point, FPVector2(4, 0));
    EXPECT_EQ(hit.normal, FPVector2(-1, 0));
    // The circle begins at x = 4, beyond the ray's end at 3.5.
    EXPECT_FALSE(PhysicsUtils::RaycastCircle({{0, 0}, {3.5, 0}}, circle, all, hit));
    // A ray that starts inside the circle hits at its own start.
    EXPECT_TRUE(PhysicsUtils::RaycastCircle({{5.5, 0}, {3, 0}}, circle, RaycastRequirement::GetNormal, hit));
    EXPECT_PRED2(IsNear, hit.point, FPVector2(5.5, 0));
    EXPECT_TRUE(PhysicsUtils::RaycastCircle({{5.5, 0}, {0, 0}}, circle, all, hit)); // zero length
    EXPECT_FALSE(PhysicsUtils::RaycastCircle({{0, 0}, {0, 0}}, circle, all, hit));

    const Obb2D box({5, 0}, {1, 1}, {0, 1});
    EXPECT_TRUE(PhysicsUtils::RaycastOBB({{0, 0}, {10, 0}}, box, all, hit));
    EXPECT_PRED2(IsNear, hit.point, FPVector2(4, 0));
    EXPECT_EQ(hit.normal, FPVector2(-1, 0));
    EXPECT_TRUE(PhysicsUtils::RaycastOBB({{2, -3}, {4, 4}}, box, all, hit)); // through the rear left corner
    // The corner belongs to two sides; the rear one supplies the normal.
    EXPECT_EQ(hit.normal, FPVector2(0, -1));
    // The centre passes at y = 1.5, above the box's top at 1, so a ray along the same way would
    // miss.
    EXPECT_TRUE(PhysicsUtils::CircleCastToOBB({{0, 1.5}, 1}, {4, 0}, box, all, hit)); // hit by the side of the circle

    const FPVector2 slope = FPVector2(1, -1).Normalized();
    // The circle is moved along the direction until it touches the line: from y = 3 down to its
    // radius of 1 is 2, and the slope takes it 2 along x as well. A direction parallel to the line
    // leaves it where it is.
    EXPECT_PRED2(IsNear, PhysicsUtils::PutAtTangent({0, 0}, {0, 1}, slope, {{0, 3}, 1}), FPVector2(2, 1));
    EXPECT_EQ(PhysicsUtils::PutAtTangent({0, 0}, {0, 1}, {0, -1}, {{0, 3}, 1}), FPVector2(0, 1));
    EXPECT_EQ(PhysicsUtils::PutAtTangent({0, 0}, {0, 1}, {1, 0}, {{0, 3}, 1}), FPVector2(0, 3));
}

// The tree asks for rect through a callback, so a test can change it directly and then tell the
// tree with Update.
struct Thing : base::Object {
    AABB2D rect;
    char name;
    Thing(char name, FPVector2 center, FP half = 0.5) : rect{center, {half, half}}, name(name) {}
};

// The names come in the order of retrieval, so the expected strings also fix the order in which
// the nodes are visited.
std::string NamesIn(const QuadTree<Thing*>& tree, const AABB2D& rect) {
    std::vector<Thing*> found;
    tree.Retrieve(rect, found);
    std::string names;
    for (const Thing* thing : found) names += thing->name;
    return names;
}

TEST(QuadTree, NamesTheObjectsOfTheNodesThatARectangleTouches) {
    QuadTree<Thing*> tree({{0, 0}, {8, 8}}, 3, [](Thing* const& thing) { return thing->rect; });
    const auto add = [&](char name, FPVector2 center) {
        const auto thing = base::Make<Thing>(name, center);
        EXPECT_TRUE(tree.Insert(thing));
        EXPECT_FALSE(tree.Insert(thing));
        return thing;
    };
    add('a', {5, 5});   // inside a quadrant of a quadrant
    add('b', {4, 4});   // across the borders within a quadrant
    add('c', {0, 5});   // across the borders of the root's quadrants
    add('d', {8.5, 0}); // touches from outside
    const auto e = add('e', {-5, -5});
    const auto f = add('f', {-5, 5});
    // Its left side is at 8.5, past the tree's border at 8, while d just touches the border and is
    // accepted.
    EXPECT_FALSE(tree.Insert(base::Make<Thing>('g', FPVector2(9, 0)).Get()));
    EXPECT_EQ(tree.Root().RT()->RT()->Elements().at(0)->name, 'a');
    // A quadrant without objects has no node.
    EXPECT_EQ(tree.Root().RB(), nullptr);
    EXPECT_EQ(NamesIn(tree, tree.Bounds()), "cdfbae");
    // Retrieve gives the contents of the touched nodes without comparing the rectangles of the
    // objects: b ends at 4.5, and the query begins at 5. The objects of the root, c and d, come
    // first.
    EXPECT_EQ(NamesIn(tree, {{6, 6}, {1, 1}}), "cdba");
    // The query ends at 3.5, so the node of a, which begins at 4, is left out.
    EXPECT_EQ(NamesIn(tree, {{3, 3}, {0.5, 0.5}}), "cdb");
    EXPECT_EQ(NamesIn(tree, {{-5, -5}, {0, 0}}), "cde");

    // A new object gets the slot that was freed last; a moved object keeps its slot.
    const auto order = [&] {
        std::string names;
        tree.ForEach([&](const Thing* thing) { names += thing->name; });
        return names;
    };
    tree.Remove(e);
    add('h', {1, 1});
    f->rect.center = {5, -5};
    EXPECT_TRUE(tree.Update(f));
    // h stands where e was, and f is still the last after its move to another quadrant.
    EXPECT_EQ(order(), "abcdhf");
    EXPECT_EQ(NamesIn(tree, {{6, -6}, {1, 1}}), "cdf");
    // A move out of the tree is refused, and the object can still be found in the node where it
    // was placed last.
    f->rect.center = {50, 0};
    EXPECT_FALSE(tree.Update(f));
    EXPECT_EQ(NamesIn(tree, {{6, -6}, {1, 1}}), "cdf");
    // The new bounds run from 4 to 8: a lies inside and b touches them, while the others are
    // dropped.
    tree.Resize({{6, 6}, {2, 2}});
    EXPECT_EQ(order(), "ab");

    tree.Resize({{0, 0}, {16, 16}});
    tree.Clear();
    add('x', {-9, -9});
    add('y', {2, 2});
    add('z', {9, 2});
    std::vector<Thing*> found;
    // The ray stays in the upper right quadrant, so x, in the opposite one, is not among the
    // results.
    tree.Retrieve(Ray2D{{1, 1}, {12, 1}}, found);
    EXPECT_EQ(found.size(), 2u); // each once, and not the whole tree
}

struct PhysicsTest : testing::Test {
    base::Context context;
    base::Context::Scope scope{context};
    PhysicsGraph& physics = PhysicsGraph::Instance();

    base::Ref<DynamicBody> AddCircle(FPVector2 position, FP radius = 0.5) {
        auto body = physics.CreateDynamic(Shape::Circle);
        body->SetRadius(radius);
        body->SetPosition(position);
        body->enabled = true;
        return body;
    }
    // Width and height are full sizes, so the sides are 0.5 from the centre.
    base::Ref<StaticBody> AddBox(FPVector2 position, int32_t layer = 0) {
        auto body = physics.CreateStatic(Shape::Obb);
        body->SetWidth(1);
        body->SetHeight(1);
        body->SetPosition(position);
        body->layer = layer;
        body->enabled = true;
        return body;
    }
    // BeginTick and EndTick enclose the physics so that GameTime counts the frames, which the
    // trigger test writes into its log.
    void Tick(int frames = 1) {
        for (; frames > 0; frames--) {
            GameTime::BeginTick(0.125);
            physics.Tick(0.125);
            GameTime::EndTick();
        }
    }
};

TEST_F(PhysicsTest, WallsSurroundTheRoomAndFillTheBounds) {
    physics.SetGraphBounds({{8, 6}, {16, 16}});
    physics.CreateBorderWalls(16, 12);
    std::vector<SceneHitResult> hits;
    physics.BoxTestAll(hits, {8, 6}, 100, 100, {0, 1});
    // There are two rings of pieces one unit thick, Border next to the room and Wall outside it.
    // The bounds span 32 units on both axes, so a side takes 4 pieces of 8 units: 2 rings * 4
    // sides * 4 pieces = 32.
    ASSERT_EQ(hits.size(), 32u);
    const auto wallAt = [&](FPVector2 center) -> Body* {
        for (const auto& hit : hits)
            if (hit.body->Position() == center) return hit.body;
        return nullptr;
    };
    struct Case {
        FPVector2 center;
        FP width, height;
        const char* tag;
    };
    // The pieces start at the bounds, not at the room: (-0.5, -6) with a height of 8 covers y from
    // -10, the lower bound, to -2.
    const Case cases[] = {
        {{-0.5, -6}, 1, 8, "Border"}, {{-0.5, 18}, 1, 8, "Border"}, {{-4, 12.5}, 8, 1, "Border"},
        {{20, -0.5}, 8, 1, "Border"}, {{16.5, 2}, 1, 8, "Border"},  {{-1.5, 10}, 1, 8, "Wall"},
        {{17.5, 10}, 1, 8, "Wall"},   {{12, 13.5}, 8, 1, "Wall"},   {{4, -1.5}, 8, 1, "Wall"},
    };
    for (const Case& one : cases) {
        Body* const wall = wallAt(one.center);
        ASSERT_TRUE(wall) << base::ToText(one.center);
        EXPECT_EQ(wall->Width(), one.width);
        EXPECT_EQ(wall->Height(), one.height);
        EXPECT_EQ(wall->tag, one.tag);
        EXPECT_EQ(wall->layer, wall->tag == "Wall" ? LayerDef::Wall : LayerDef::Border);
    }

    FPVector3 point(-3, 1, 99);
    // Before the mode is set to Game, the point is left alone and counts as inside.
    physics.MakesurePointInsideBorder(point);
    EXPECT_EQ(point.x, -3);
    EXPECT_TRUE(physics.CheckPointInsideBorder(point));
    GameEnvironment::SetMode(GameMode::Game);
    physics.MakesurePointInsideBorder(point);
    // x and z are clamped to the room and the height is kept. The result lies on the border line,
    // which doesn't count as inside.
    EXPECT_EQ(point, FPVector3(0, 1, 12));
    EXPECT_FALSE(physics.CheckPointInsideBorder(point));
}

TEST_F(PhysicsTest, BodiesArePushedOncePerPairAndHearOfIt) {
    const auto a = AddCircle({0, 0});
    const auto b = AddCircle({0.75, 0});
    // Overlaps both circles, but they are set to pass through its block type, so it is not moved
    // and nobody is told of it.
    const auto ghost = AddCircle({0, 0.1});
    ghost->blockType = BlockType::Pit;
    a->SetPushFlag(BlockType::Pit, Bit::One);
    b->SetPushFlag(BlockType::Pit, Bit::One);
    std::string told;
    a->GetCollider()->AddCollideEventListener([&](Body* other) { told += other == b ? "a" : "?"; });
    b->GetCollider()->AddCollideEventListener([&](Body* other) { told += other == a ? "b" : "?"; });
    Tick();
    // The pair is handled once in the tick, and both sides hear of it.
    EXPECT_EQ(told, "ab");
    // The distance of 0.75 falls short of the two radii by 0.25, which is shared equally.
    EXPECT_PRED2(IsNear, a->Position(), FPVector2(-0.125, 0));
    EXPECT_PRED2(IsNear, b->Position(), FPVector2(0.875, 0));
    EXPECT_EQ(ghost->Position(), FPVector2(0, 0.1));

    // A body that is pushed by a wall moves the whole distance, regardless of its mass.
    const auto wall = AddBox({5, 5});
    const auto heavy = AddCircle({5, 5.75});
    heavy->mass = 1000;
    heavy->velocity = {0, -1};
    Tick();
    // The velocity alone would take it to y = 5.625; the wall's top at 5.5 plus the radius of 0.5
    // puts it at 6.
    EXPECT_PRED2(IsNear, heavy->Position(), FPVector2(5, 6));
    EXPECT_EQ(wall->Position(), FPVector2(5, 5));
}

TEST_F(PhysicsTest, TriggersTellOfTheFirstContactAndTwoFramesAfterTheLast) {
    const auto gate = AddBox({5, 5});
    gate->GetCollider()->asTrigger = true;
    std::string told;
    const auto note = [&](const char* what) {
        // what is copied because it is a parameter that ends with the call; told lives as long as
        // the test.
        return [&told, what](Body*) { told += what + std::to_string(GameTime::FrameCount()) + " "; };
    };
    gate->GetCollider()->AddEnterEventListener(note("enter"));
    gate->GetCollider()->AddLeaveEventListener(note("leave"));
    const auto walker = AddCircle({0, 5});
    // This listener must stay silent: meeting a trigger doesn't count as a collision for the other
    // body.
    walker->GetCollider()->AddCollideEventListener(note("walker"));
    Tick(9);
    walker->SetPosition({5, 5});
    Tick(2); // frames 10 and 11
    walker->SetPosition({0, 5});
    // The last contact is in frame 11, so the leave event comes in 13; frames 14 and 15 show that
    // it isn't repeated.
    Tick(4);
    EXPECT_EQ(told, "enter10 leave13 ");
}

TEST_F(PhysicsTest, DynamicBodiesStayInsideTheBounds) {
    struct Listener : IBodyListener {
        std::string told;
        void OnBodyPositionChanged(Body* body, bool smooth) override {
            told += base::ToText(body->Position()) + (smooth ? "smooth " : "jump ");
        }
        void OnBodyHeadingChanged(Body*, bool) override {}
        void OnBodyPositionClear() override {}
    } listener;
    const auto body = AddCircle({0, 0});
    // Added after the body has been placed, so only the moves below are recorded.
    body->AddListener(&listener);
    body->SetPosition({30, 0}, true); // the default bounds are -19 to 21
    // The upper bound of 21 minus the radius of 0.5 is 20.5. The correction is told first, as a
    // jump; the smooth move is told after it and already reads the corrected position.
    EXPECT_EQ(listener.told, "(20.5, 0)jump (20.5, 0)smooth ");
    body->allowOutOfBounds = true;
    body->SetPosition({30, 0});
    EXPECT_EQ(body->Position(), FPVector2(30, 0));
    // A circle has no width to read.
    EXPECT_THROW(body->Width(), base::InvalidCastException);

    // Clear removes all bodies; a body that is still in use is added back when it moves.
    physics.Clear();
    body->SetPosition({1, 0});
    std::vector<SceneHitResult> hits;
    physics.PointTestAll(hits, {1, 0});
    EXPECT_EQ(hits.size(), 1u);
    physics.Destroy(body);
    // Moving doesn't bring a destroyed body back: the one hit in the list is still that from (1,
    // 0).
    body->SetPosition({2, 0});
    physics.PointTestAll(hits, {2, 0});
    EXPECT_EQ(hits.size(), 1u);
}

TEST_F(PhysicsTest, ADestroyedBodyStaysOutOfTheTree) {
    const auto body = AddCircle({0, 0});
    // The local reference keeps the object alive, so a body that the graph has given up can still
    // be passed to it.
    physics.Destroy(body.Get());
    for (const bool forceEmbeding : {false, true}) EXPECT_FALSE(physics.UpdateRectInTree(body.Get(), forceEmbeding));
    std::vector<SceneHitResult> hits;
    physics.CircleTestAll(hits, {0, 0}, 3);
    EXPECT_TRUE(hits.empty());
}

TEST_F(PhysicsTest, ListenersMayAskMoveAndDestroy) {
    const auto a = AddCircle({0, 0});
    auto b = AddCircle({0.75, 0});
    const auto c = AddCircle({-0.75, 0});
    int contacts = 0;
    // This runs while the tick is working through its contacts. It makes queries, destroys the
    // other body, drops the test's own reference to b and adds a circle, and the tick must still
    // finish properly.
    a->GetCollider()->AddCollideEventListener([&](Body* other) {
        contacts++;
        SceneHitResult hit;
        // The filter makes a query of its own, which must not disturb the candidates of the cast
        // that is calling it.
        EXPECT_TRUE(physics.CircleRaycastNearest({-5, 0}, 1, {1, 0}, 9, hit, -1, [&](const SceneHitResult& one) {
            std::vector<SceneHitResult> inner;
            physics.CircleTestAll(inner, {0, 0}, 3);
            return one.body != other && !inner.empty();
        }));
        physics.Destroy(other);
        if (other == b) b = nullptr;
        AddCircle({0, 0.2});
    });
    Tick();
    // These are b and c. The circles added at (0, 0.2) overlap a as well but take no part in this
    // tick.
    EXPECT_EQ(contacts, 2);
    EXPECT_FALSE(b);
}

TEST_F(PhysicsTest, QueriesFindTheFirstTheNearestAndWhatMayBeReached) {
    const auto far = AddBox({9, 0}, 16);
    const auto near = AddBox({5, 0}, 17);
    const auto limit = RaycastRequirement::GetPoint;
    SceneHitResult hit;
    const Ray2D ray{{0, 0}, {12, 0}};
    // A distance of 0 means no limit.
    EXPECT_TRUE(physics.Raycast(ray, limit, 0, hit));
    EXPECT_EQ(hit.body, far); // both are in the tree's root node, so the order of insertion decides
    EXPECT_TRUE(physics.RaycastNearestOfAll(ray, limit, hit));
    EXPECT_EQ(hit.body, near);
    EXPECT_PRED2(IsNear, hit.point, FPVector2(4.5, 0));
    // The near box begins at 4.5 and the far one at 8.5, so a limit of 5 leaves only the near one,
    // and a limit of 4 leaves none.
    EXPECT_TRUE(physics.Raycast(ray, RaycastRequirement::None, 5, hit));
    EXPECT_EQ(hit.body, near);
    EXPECT_FALSE(physics.Raycast(ray, limit, 4, hit));
    // A miss clears the body of the previous hit.
    EXPECT_EQ(hit.body, nullptr);
    // The mask has one bit for a layer; the boxes are in layers 16 and 17, so bit 18 finds
    // neither.
    EXPECT_FALSE(physics.Raycast(ray, limit, 0, hit, 1 << 18));
    EXPECT_TRUE(physics.RaycastNearestOfAll(ray, limit, hit, 1 << 16));
    EXPECT_EQ(hit.body, far);

    // The direction need not have length 1: with (2, 0) the point and the normal are still exact.
    EXPECT_TRUE(physics.CircleRaycastNearest({0, 0}, 0.5, {2, 0}, 12, hit));
    EXPECT_EQ(hit.body, near);
    EXPECT_PRED2(IsNear, hit.point, FPVector2(4.5, 0));
    EXPECT_EQ(hit.normal, FPVector2(-1, 0));
    std::vector<SceneHitResult> way;
    physics.CircleRaycastAll(way, {0, 0}, 0.5, {1, 0}, 12);
    // The distance of 4.5 runs from the circle's centre to the edge, without taking off the
    // radius.
    EXPECT_EQ(CircleCaster::Cast({0, 0}, 0.5, {1, 0}, 12, way).ToString(),
              base::Format("boxPos:{0} edge:[{1} {2}] {3} {4} dis:{5}", FPVector2(5, 0), FPVector2(4.5, -0.5),
                           FPVector2(4.5, 0.5), near->ID, near->tag, FP(4.5)));
    const auto target = AddCircle({5, 3});
    EXPECT_TRUE(physics.CircleRaycastNearest({0, 3}, 0.5, {1, 0}, 12, hit));
    EXPECT_EQ(hit.body, target);
    EXPECT_PRED2(IsNear, hit.point, FPVector2(4.5, 3));
    // 3 plus the radius reaches x = 3.5, short of the target's outline at 4.5.
    EXPECT_FALSE(physics.CircleRaycastNearest({0, 3}, 0.5, {1, 0}, 3, hit));

    // A box in front of the target, off centre: one side of the path is free.
    const auto blocker = AddBox({2, 3.7});
    // The box begins at y = 3.2 and the walker covers 2.6 to 3.4, so only its upper side is
    // blocked. Filtering the box out frees the full width.
    const Circle walker{{0, 3}, 0.4};
    using enum ReachTargetType;
    EXPECT_TRUE(physics.CanReachTarget(PartlyNotBlocked, walker, {1, 0}, 5, target));
    EXPECT_FALSE(physics.CanReachTarget(FullyNotBlocked, walker, {1, 0}, 5, target));
    EXPECT_TRUE(physics.CanReachTarget(FullyNotBlocked, walker, {1, 0}, 5, target, -1,
                                       [&](const SceneHitResult& one) { return one.body != blocker; }));
    // A value outside the enumeration gives false, although the way is partly free.
    EXPECT_FALSE(physics.CanReachTarget(static_cast<ReachTargetType>(2), walker, {1, 0}, 5, target));

    std::vector<SceneHitResult> hits;
    physics.CircleRaycastAll(hits, {0, 0}, 0.5, {1, 0}, 12, -1, {}, 1);
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_EQ(hits[0].body, near); // the candidates are iterated in reverse
    // The list already holds one hit and the limit is 1, so it must not grow.
    physics.CircleRaycastAll(hits, {0, 0}, 0.5, {1, 0}, 12, -1, {}, 1);
    EXPECT_EQ(hits.size(), 1u);
    hits.clear();
    // The points lie on the right outlines of the target and of the near box.
    physics.PointTestAll(hits, {5.5, 3});
    physics.PointTestAll(hits, {5.5, 0.2});
    EXPECT_TRUE(hits.empty()); // outlines don't count
}

} // namespace
} // namespace engine
