// Actors, components and transforms: the order of hooks, and lifetimes.
#include "base/Logger.h"
#include "engine/core/ActorManager.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string calls;

// Records its letter with each hook call.
struct Spy : Component {
    char letter = 'a';
    std::function<void()> onTick;
    void OnInit() override { calls += "init "; }
    void OnEnable() override { Say("on"); }
    void OnDisable() override { Say("off"); }
    void OnPositionChanged(bool smooth) override { Say(smooth ? "glide" : "jump"); }
    void OnRotationChanged(bool smooth) override { Say(smooth ? "turn" : "face"); }
    void OnLayerChanged() override { Say("layer"); }
    void OnTick(FP) override {
        Say("tick");
        if (const auto once = std::exchange(onTick, nullptr)) once();
    }
    void OnUninit() override {
        Say("end");
        Component::OnUninit();
    }
    void Say(const char* what) { calls += letter, calls += what, calls += ' '; }
};
struct OtherSpy : Spy {};
struct LeavingSpy : Spy {
    void OnLayerChanged() override {
        Spy::OnLayerChanged();
        actor->DestroyComponent(this);
    }
};

struct ActorTest : testing::Test {
    base::Context context;
    base::Context::Scope scope{context};
    ActorManager& manager = ActorManager::Instance();
    base::Ref<Actor> actor = base::Make<Actor>();

    Spy* Add(char letter) {
        Spy* spy = actor->AddComponent<Spy>();
        spy->letter = letter;
        return spy;
    }
    static std::string Take() { return std::exchange(calls, {}); }
    void SetUp() override { calls.clear(); }
};

TEST_F(ActorTest, CountsFromOneAndTicksWhatIsAddedMeanwhile) {
    EXPECT_EQ(actor->ID, 1);
    EXPECT_EQ(actor->transform->ID, 2);
    Spy* a = Add('a');
    base::Ref<Actor> late;
    a->onTick = [&] {
        Add('b');
        late = base::Make<Actor>();
        late->AddComponent<Spy>()->letter = 'c';
    };
    Take();
    manager.Tick(1);
    EXPECT_EQ(Take(), "atick init aon init aon btick ctick ");
    manager.Tick(1);
    EXPECT_EQ(Take(), "atick btick ctick ");
}

TEST_F(ActorTest, FindsAttachedComponentsFirstAndForgetsDestroyedOnes) {
    Spy* a = Add('a');
    EXPECT_EQ(actor->GetComponent<Spy>(), a);
    EXPECT_EQ(actor->GetComponent<OtherSpy>(), nullptr);
    manager.Tick(1);
    Spy* other = actor->AddComponent<OtherSpy>();
    EXPECT_EQ(actor->GetComponent<OtherSpy>(), other);
    EXPECT_EQ(actor->GetComponent<Spy>(), a);
    // Newly added components aren't filtered.
    EXPECT_EQ(actor->GetComponentWhere<Spy>([](Spy*) { return false; }), other);
    ComponentType type = IsComponent<Spy>;
    EXPECT_EQ(actor->GetComponent(type), a);
    type = IsComponent<OtherSpy>;
    EXPECT_EQ(actor->GetComponent(type), other);

    EXPECT_TRUE(actor->DestroyComponent(other));
    EXPECT_EQ(actor->GetComponent(type), nullptr);
    EXPECT_EQ(actor->GetComponent<OtherSpy>(), nullptr);
    EXPECT_FALSE(actor->DestroyComponent(other));
    EXPECT_TRUE(actor->DestroyComponent<Spy>());
    EXPECT_TRUE(actor->DestroyComponent<Spy>()); // removed in the next tick
    EXPECT_EQ(actor->GetComponent<Spy>(), nullptr);
    manager.Tick(1);
    EXPECT_FALSE(actor->DestroyComponent<Spy>());
    EXPECT_FALSE(actor->DestroyComponent(nullptr));
    EXPECT_FALSE(actor->DestroyComponent(actor->transform));
    EXPECT_EQ(actor->GetComponent<Transform>(), actor->transform);
}

TEST_F(ActorTest, TellsComponentsWhatChanges) {
    Add('a');
    manager.Tick(1);
    Add('b');
    Take();
    actor->SetLayer(3);
    actor->SetLayer(3);
    EXPECT_EQ(Take(), "alayer blayer ");
    actor->SetActive(false);
    actor->SetActive(false);
    Add('c');
    EXPECT_EQ(Take(), "aoff boff init aon aoff ");
    manager.Tick(1);
    EXPECT_EQ(Take(), "atick btick ctick ");
    actor->SetActive(true);
    EXPECT_EQ(Take(), "aon bon con ");
    actor->AddComponent<LeavingSpy>()->letter = 'd';
    Add('e');
    Take();
    actor->SetLayer(4);
    EXPECT_EQ(Take(), "alayer blayer clayer dlayer dend elayer ");
}

TEST_F(ActorTest, StaysReadableAfterItsEnd) {
    Spy* const a = Add('a');
    manager.Tick(1);
    Add('b');
    Add('c');
    Take();
    base::Ref<Spy> last = a;
    base::WeakRef<Actor> gone = actor.Get();
    actor->transform->SetPosition(FPVector3(1, 2, 3));
    Take();
    actor->DestroySelf();
    actor->DestroySelf();
    EXPECT_EQ(Take(), "aend cend bend ");
    EXPECT_EQ(actor->AddComponent<Spy>(), nullptr);
    actor = nullptr;
    manager.Tick(1);
    manager.Tick(1);
    EXPECT_EQ(Take(), "");
    EXPECT_TRUE(last->destroyed);
    EXPECT_EQ(last->actor->transform->Position(), FPVector3(1, 2, 3));
    last = nullptr;
    EXPECT_FALSE(gone);
}

TEST_F(ActorTest, ComponentMayDestroyItselfAndItsActorWhileItRuns) {
    Spy* a = Add('a');
    a->onTick = [&] {
        actor->DestroyComponent(a);
        a->Say("still here");
        actor->DestroySelf();
    };
    Take();
    manager.Tick(1);
    EXPECT_EQ(Take(), "atick aend astill here ");
    ActorManager::Release();
}

TEST_F(ActorTest, AllEndThoughOneFailsToDoSo) {
    struct HalfMade : Component {
        void OnUninit() override { throw base::InvalidOperationException("half made"); }
    };
    actor->AddComponent<HalfMade>();
    base::Make<Actor>()->AddComponent<Spy>()->letter = 'b';
    Take();
    ActorManager::Release();
    EXPECT_EQ(Take(), "bend ");
}

TEST_F(ActorTest, TransformTellsInOrderAndOnlyOfChanges) {
    Transform& transform = *actor->transform;
    transform.onPositionClear.Add([] { calls += "clear "; });
    transform.onPositionChanged.Add([] { calls += "position "; });
    transform.onRotationChanged.Add([] { calls += "rotation "; });
    Add('a');
    Take();
    transform.SetPosition(FPVector3(1, 0, 0));
    transform.SetPosition(FPVector3(1, 0, 0));
    EXPECT_EQ(Take(), "clear ajump position ");
    transform.SetPosition(FPVector3(2, 0, 0), true);
    EXPECT_EQ(Take(), "aglide position ");
    transform.SetForward(FPVector3(0, 0, 1));
    transform.SetForward(FPVector3::Zero);
    transform.LookAt(transform.Position());
    EXPECT_EQ(Take(), "");
    transform.SetForward(FPVector3(0, 0, 2), true);
    EXPECT_EQ(Take(), "aturn rotation ");
}

TEST_F(ActorTest, TransformTurnsTheWayTheWorldDoes) {
    Transform& transform = *actor->transform;
    const auto isNear = [](const FPVector3& a, const FPVector3& b) { return Distance(a, b) < 1e-7; };
    EXPECT_EQ(transform.Forward(), FPVector3(0, 0, 1));
    transform.SetForward(FPVector3(1, 0, 0));
    EXPECT_EQ(transform.EulerAngles(), FPVector3(0, 90, 0));
    EXPECT_EQ(transform.Right(), FPVector3(0, 0, -1));
    transform.SetLocalScale(FPVector3(2, 2, 2));
    EXPECT_EQ(transform.Forward(), FPVector3(1, 0, 0));
    transform.SetPosition(FPVector3(1, 0, 0));
    EXPECT_EQ(transform.TransformPoint(FPVector3(0, 1, 1)), FPVector3(3, 2, 0));
    const FPVector3 point(3, -4, 5);
    EXPECT_PRED2(isNear, transform.InverseTransformPoint(transform.TransformPoint(point)), point);
    transform.RotateAround(FPVector3::Zero, FPVector3::Up, 90);
    EXPECT_PRED2(isNear, transform.Position(), FPVector3(0, 0, -1));
    EXPECT_EQ(transform.EulerAngles(), FPVector3(0, 90, 0));
}

TEST(MathExtensions, FollowsTheGroundPlanesConventions) {
    const std::pair<int, int> powers[] = {{-3, 0}, {0, 0}, {1, 1}, {2, 2}, {3, 4}, {1000, 1024}};
    for (const auto& [n, power] : powers) EXPECT_EQ(NextPowerOfTwo(n), power);
    const std::pair<FPVector2, int> headings[] = {{{0, 1}, 0},    {{1, 1}, 45},   {{1, 0}, 90}, {{0, -1}, 180},
                                                  {{-1, 0}, 270}, {{-1, 1}, 315}, {{0, 0}, 0}};
    for (const auto& [direction, angle] : headings) EXPECT_EQ(GetClockAngle(direction.x, direction.y), angle);
    EXPECT_EQ(Restrict(FPVector2(3, 4), 10), FPVector2(3, 4));
    EXPECT_LT(Distance(Restrict(FPVector2(3, 4), 2.5), FPVector2(1.5, 2)), 1e-8);
    EXPECT_EQ(Left(FPVector2(1, 0)), FPVector2(0, 1));
    EXPECT_EQ(Right(FPVector2(1, 0)), FPVector2(0, -1));
    EXPECT_TRUE(ParallelTo(FPVector2(1, 2), FPVector2(-2, -4)));
    EXPECT_FALSE(ParallelTo(FPVector2(1, 0), FPVector2(0, 1)));
    EXPECT_EQ(RotateY(FPVector3(0, 5, 1), 90), FPVector3(1, 0, 0));
    EXPECT_EQ(Reflection(FPVector3(1, -1, 0), FPVector3(0, 1, 0)), FPVector3(1, 1, 0));
}

} // namespace
} // namespace engine
