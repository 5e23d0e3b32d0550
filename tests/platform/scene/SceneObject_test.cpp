/*
 * Checks objects, behaviours, routines and scenes, largely by what their hooks write down. The
 * notes go into one static log, which the fixture empties before a test and Take hands over and
 * clears, so each Take sees just what happened since the last one. Creating and switching are told
 * within the call that causes them, and starting comes with the next frame. Destruction is told at
 * the end of the frame, though the object is absent at once.
 */
#include "platform/scene/SceneObject.h"

#include "platform/Application.h"
#include "platform/scene/Scene.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace platform;
using testing::ElementsAre;

namespace {

struct Seen : Behaviour {
    struct Settings {
        std::string name = "seen";
    } settings;
    static inline std::vector<std::string> log;

    void Note(const char* what) { log.push_back(settings.name + " " + what); }
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
};

struct SceneTest : testing::Test {
    SceneTest() { Seen::log.clear(); }
    std::vector<std::string> Take() { return std::exchange(Seen::log, {}); }
    Application application;
};

TEST_F(SceneTest, HooksFollowTheSwitchesAboveThem) {
    SceneObject& top = SceneObject::Create("Top");
    SceneObject& child = SceneObject::Create("Child", &top);
    top.SetActive(false);
    // Below a switched-off parent even OnCreate waits until the parent is on.
    Seen& seen = child.Add<Seen>();
    EXPECT_THAT(Take(), ElementsAre());
    top.SetActive(true);
    EXPECT_THAT(Take(), ElementsAre("seen create", "seen enable"));
    application.Step();
    EXPECT_THAT(Take(), ElementsAre("seen start"));
    seen.SetEnabled(false);
    top.SetActive(false);
    // A behaviour that is itself disabled hears nothing of its parent's switches.
    top.SetActive(true);
    EXPECT_THAT(Take(), ElementsAre("seen disable"));
    seen.SetEnabled(true);
    application.Step();
    // Create and start come the first time only.
    EXPECT_THAT(Take(), ElementsAre("seen enable"));
}

TEST_F(SceneTest, TheDestroyedIsAbsentAtOnceAndToldAtTheEndOfTheFrame) {
    SceneObject& top = SceneObject::Create("Top");
    // A Ref keeps the object readable but doesn't keep it from being destroyed; the weak
    // references turn empty at once.
    const Ref<SceneObject> child = &SceneObject::Create("Child", &top);
    const WeakRef<SceneObject> object = child;
    const WeakRef<Seen> behaviour = &child->Add<Seen>();
    int calls = 0;
    behaviour->CallLater(0, [&calls] { calls++; });
    Take();
    top.Destroy();
    EXPECT_FALSE(object);
    EXPECT_FALSE(behaviour);
    EXPECT_FALSE(child->Get<Seen>());
    EXPECT_FALSE(WeakRef<SceneObject>(child.Get())); // also for references created after the destruction
    EXPECT_FALSE(SceneObject::Find("Top"));
    EXPECT_THAT(Take(), ElementsAre());
    application.Step();
    EXPECT_THAT(Take(), ElementsAre("seen disable", "seen destroy"));
    EXPECT_EQ(child->Name(), "Child"); // remaining references can still read it
    EXPECT_EQ(calls, 0);
}

TEST_F(SceneTest, ASecondSingletonMayRemoveItselfWhileItIsMade) {
    struct Single : Behaviour {
        // Destroys the object while Add is still at work on it; the two hooks below must then no
        // longer run.
        void OnCreate() override { Owner().Destroy(); }
        void OnEnable() override { FAIL(); }
        void OnStart() override { FAIL(); }
    };
    // Holds the object so that it can still be asked after it was destroyed within Add.
    const Ref<SceneObject> object = &SceneObject::Create("Second");
    object->Add<Single>();
    EXPECT_TRUE(object->IsDestroyed());
    application.Step();
}

// Never finishes by itself, so only its object can end it.
Routine Count(int& steps) {
    for (;;) {
        steps++;
        co_yield Wait::NextFrame();
    }
}

TEST_F(SceneTest, RoutinesEndWithTheirObject) {
    int steps = 0;
    SceneObject& object = SceneObject::Create("Runner");
    Seen& seen = object.Add<Seen>();
    seen.StartRoutine(Count(steps));
    EXPECT_EQ(steps, 1); // the first step runs immediately
    application.Step();
    seen.SetEnabled(false); // routines depend on the object, not on the behaviour
    application.Step();
    EXPECT_EQ(steps, 3);
    object.SetActive(false);
    object.SetActive(true);
    application.Step();
    // Switching the object off ended the routine; switching it on again doesn't bring it back.
    EXPECT_EQ(steps, 3);
    const auto handle = seen.StartRoutine(Count(steps));
    object.Destroy();
    application.Step();
    // The fourth step was the immediate one of the new routine; the destroyed object gets no
    // further one.
    EXPECT_EQ(steps, 4);
    EXPECT_TRUE(handle->IsDone());
}

TEST_F(SceneTest, EqualDelayedCallsCanBeTakenBack) {
    struct Blink : Behaviour {
        void Hide() { hidden++; }
        void Show() { shown++; }
        int hidden = 0;
        int shown = 0;
    };
    Blink& blink = SceneObject::Create("Blink").Add<Blink>();
    blink.CallLater(1, base::Bind<&Blink::Hide>(&blink));
    blink.CallLater(1, base::Bind<&Blink::Show>(&blink));
    // A new Bind of the same method and object equals the earlier one, so a call can be found
    // without keeping a handle.
    EXPECT_TRUE(blink.IsCallPending(base::Bind<&Blink::Hide>(&blink)));
    blink.CancelLater(base::Bind<&Blink::Hide>(&blink));
    for (int i = 0; i < 10; i++) application.Step(0.1);
    EXPECT_EQ(blink.hidden, 0);
    EXPECT_EQ(blink.shown, 1);
}

TEST_F(SceneTest, CopiesAreWholeBeforeTheirHooksRun) {
    SceneObject& original = SceneObject::Create("Hero");
    original.SetLayer(11);
    // Set after Add has run the hooks, so the original told them as "seen"; the copy tells them as
    // "body", which shows that settings are copied before OnCreate.
    original.Add<Seen>().settings.name = "body";
    SceneObject& head = SceneObject::Create("Head", &original);
    head.GetTransform().SetLocalPosition({0, 2, 0});
    head.Add<Seen>().settings.name = "head";
    Take();
    SceneObject& copy = original.Clone();
    EXPECT_THAT(Take(), ElementsAre("body create", "body enable", "head create", "head enable"));
    EXPECT_EQ(copy.Layer(), 11);
    EXPECT_EQ(copy.FindChild("Head")->GetTransform().Position(), (Vector3{0, 2, 0}));
    EXPECT_EQ(copy.GetAll<Seen>().size(), 2u);
    EXPECT_NE(copy.Id(), original.Id());
}

TEST_F(SceneTest, KeepsItsPlaceInTheWorldWhenItMoves) {
    SceneObject& ship = SceneObject::Create("Ship");
    ship.GetTransform().SetPosition({10, 0, 0});
    ship.GetTransform().SetEuler({0, 90, 0});
    ship.GetTransform().SetLocalScale(2);
    SceneObject& sailor = SceneObject::Create("Sailor");
    sailor.GetTransform().SetPosition({10, 0, -4});
    sailor.SetParent(&ship);
    const Vector3 local = sailor.GetTransform().LocalPosition();
    // After the turn the ship's x axis points along the world's -z, so 4 units that way are 2 in
    // its doubled scale.
    EXPECT_NEAR(local.x, 2, 1e-5);
    EXPECT_NEAR(local.z, 0, 1e-5);
    EXPECT_NEAR(sailor.GetTransform().Position().z, -4, 1e-5);
    // The local scale has become 0.5, which the ship's 2 brings back to 1.
    EXPECT_NEAR(sailor.GetTransform().Scale().x, 1, 1e-5);
    // A parent below its own child would close a circle.
    EXPECT_THROW(ship.SetParent(&sailor), base::ArgumentException);
    // The place isn't kept this time: the local position (2, 0, 0) is now read as the world's.
    sailor.SetParent(nullptr, false);
    EXPECT_NEAR(sailor.GetTransform().Position().x, 2, 1e-5);
}

TEST_F(SceneTest, ScenesTakeTheirObjectsWithThem) {
    SceneObject& kept = SceneObject::Create("Kept");
    kept.KeepAcrossScenes();
    SceneObject::Create("Hall");
    const auto room = Scene::Create("Room");
    room->MakeActive();
    // New objects go into the active scene, so Door belongs to Room and Hall doesn't.
    SceneObject::Create("Door");
    room->UnloadOthers();
    EXPECT_FALSE(SceneObject::Find("Hall"));
    EXPECT_TRUE(SceneObject::Find("Door"));
    room->Unload();
    EXPECT_FALSE(SceneObject::Find("Door"));
    SceneObject::Create("New"); // there is always an active scene
    application.Step();
    EXPECT_TRUE(SceneObject::Find("Kept"));
    EXPECT_TRUE(SceneObject::Find("New"));
}

TEST(Transform, TurnsAsSeenFromAbove) {
    Application application;
    Transform& transform = SceneObject::Create("Compass").GetTransform();
    transform.SetEuler({0, 90, 0});
    EXPECT_NEAR(transform.Forward().x, 1, 1e-5);
    transform.SetForward({0, 0, -1});
    EXPECT_NEAR(transform.Euler().y, 180, 1e-3);
    transform.SetEuler({30, 200, 10});
    const Vector3 euler = transform.LocalEuler();
    EXPECT_NEAR(euler.x, 30, 1e-3);
    EXPECT_NEAR(euler.y, 200, 1e-3);
    EXPECT_NEAR(euler.z, 10, 1e-3);
    // The shorter way round is 20 degrees, not 340.
    EXPECT_NEAR(Quaternion::Angle(Quaternion::Euler({0, 10, 0}), Quaternion::Euler({0, 350, 0})), 20, 1e-2);
}

} // namespace
