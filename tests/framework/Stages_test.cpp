// State machines, the stages of the application, and singletons on scene objects.
#include "framework/EngineLogCapture.h"
#include "framework/stage/StageDataKeyDef.h"
#include "framework/stage/StageManager.h"
#include "platform/Application.h"
#include "platform/scene/Scene.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

// Global because the manager creates the stages itself, so a test can't hand them a place to write
// to. It outlives each test and is cleared at the start.
std::string calls;

// Writes a letter for the event and one for the stage, as in "eh" when Hall is entered. Physics
// updates write a single p.
template <char Letter>
struct Stage : StageBase {
    void OnInit(Fsm<StageManager>& fsm) override {
        StageBase::OnInit(fsm);
        calls += {'i', Letter};
    }
    void OnEnter() override {
        StageBase::OnEnter();
        calls += {'e', Letter};
    }
    void OnLogicUpdate() override { calls += {'u', Letter}; }
    void OnPhysicsUpdate() override { calls += 'p'; }
    void OnExit() override {
        StageBase::OnExit();
        calls += {'x', Letter};
    }
};
struct Hall : Stage<'h'> {};
struct Login : Stage<'l'> {
    void OnEnter() override {
        Stage::OnEnter();
        // Changes the stage while it is still being entered, so the manager has to cope with a
        // change inside a change.
        if (isLoggedIn) Owner().ChangeStage<Hall>();
    }
    bool isLoggedIn = false;
};
// Fails when it is left, to show that the next stage is entered nevertheless.
struct Broken : Stage<'b'> {
    void OnExit() override { throw base::InvalidOperationException("broken"); }
};

struct StageTest : testing::Test {
    StageTest() { calls.clear(); }
    ~StageTest() override { StageManager::Release(); }
    std::string Take() { return std::exchange(calls, ""); }

    platform::Application application;
    StageManager& stages = StageManager::Instance();
    EngineLogCapture log;
};

TEST_F(StageTest, RunOneAtATimeAndAreEnteredAgain) {
    stages.Register<Login>();
    stages.Register<Hall>();
    // The second registration is logged and ignored, so Hall is initialized once.
    stages.Register<Hall>();
    EXPECT_EQ(Take(), "ilih");
    stages.StartStage<Login>();
    EXPECT_FALSE(stages.HasPreviousStage());
    application.Step(0.02);
    // Entering happens in StartStage. The step then runs the physics update before the logic
    // update.
    EXPECT_EQ(Take(), "elpul");
    stages.ChangeStage<Hall>();
    EXPECT_TRUE(stages.IsCurrentStage<Hall>());
    EXPECT_TRUE(stages.IsPreviousStage<Login>());
    Login* login = nullptr;
    stages.ChangeStage<Login>();
    login = stages.CurrentStage<Login>();
    // Two changes: Login out and Hall in, then Hall out and Login in. No stage is initialized
    // again.
    EXPECT_EQ(Take(), "xlehxhel");
    login->isLoggedIn = true;
    stages.ChangeStage<Login>(); // immediately changes to the hall
    // Changing to the current stage leaves and enters it again (xl, el). From there Login moves on
    // to the hall (xl, eh).
    EXPECT_EQ(Take(), "xlelxleh");
    EXPECT_TRUE(login->IsExiting());
    EXPECT_TRUE(stages.IsPreviousStage<Login>());
    // The chain goes on growing, so only its beginning is compared.
    EXPECT_EQ(stages.DebugStageChain.substr(0, 42), "[Login:Start]-[Login:Exit]-[Hall:Enter]-[H");
    EXPECT_EQ(log.lines[0], "already has state: framework::(anonymous namespace)::Hall");
}

TEST_F(StageTest, ReportMisuseAndGoOn) {
    // Nothing is registered yet. This call and the next leave a single log line between them.
    stages.ChangeStage<Login>();
    stages.StartStage<Login>();
    stages.Register<Login>();
    stages.Register<Broken>();
    stages.StartStage<Broken>();
    // Broken is already running, so this is refused, and so is the change to Hall, which isn't
    // registered.
    stages.StartStage<Login>();
    stages.ChangeStage<Hall>();
    EXPECT_TRUE(stages.IsCurrentStage<Broken>());
    // The exception from OnExit is caught and logged, and the change goes on.
    stages.ChangeStage<Login>(); // works even if leaving the old stage throws
    EXPECT_TRUE(stages.IsCurrentStage<Login>());
    ASSERT_EQ(log.lines.size(), 4u);
    EXPECT_EQ(log.lines[0].substr(0, 18), "Cannot find state:");
    EXPECT_EQ(log.lines[1].substr(0, 24), "FSM has already started:");
    EXPECT_EQ(log.lines[2].substr(0, 23), "Cannot change state to:");
    EXPECT_EQ(log.lines[3], "Leaving Broken failed: InvalidOperationException: broken");
}

TEST_F(StageTest, LeaveValuesForTheNext) {
    enum class PlayMode : int32_t { Racing = 2 };
    // Nothing was stored so far: the result is the default value and a log line.
    EXPECT_EQ(stages.GetData<int32_t>(StageDataKeyDef::LevelID), 0);
    stages.SetData(StageDataKeyDef::PlayMode, PlayMode::Racing);
    stages.SetData("", 1);
    // False leaves the value in place for the reads below. An enum can be read as its underlying
    // type.
    EXPECT_EQ(stages.GetData<int32_t>(StageDataKeyDef::PlayMode, false), 2);
    // The size has to match as well: a 32-bit value isn't widened. The failed read doesn't remove
    // it.
    EXPECT_THROW(stages.GetData<int64_t>(StageDataKeyDef::PlayMode), base::InvalidCastException);
    EXPECT_EQ(stages.GetData<PlayMode>(StageDataKeyDef::PlayMode), PlayMode::Racing);
    // The read before took the value away, so this one logs the missing key and gives the default.
    EXPECT_EQ(stages.GetData<PlayMode>(StageDataKeyDef::PlayMode), PlayMode());
    EXPECT_EQ(log.lines, (std::vector<std::string>{"_keyToDataDic is NULL", "invalid key.",
                                                   "no data for key: StageDataKeyDef.PlayMode"}));
}

struct Manager : MonoSingleton<Manager> {
    void OnInitialize() override { calls += "+"; }
    void OnUninitialize() override { calls += "-"; }
};

TEST(MonoSingleton, LivesOnAnObjectOfItsOwnAndToleratesNoOther) {
    calls.clear();
    platform::Application application;
    Manager& manager = Manager::Instance();
    EXPECT_EQ(&Manager::Instance(), &manager);
    EXPECT_EQ(platform::SceneObject::Find("@Manager").Get(), &manager.Owner());
    platform::SceneObject& second = platform::SceneObject::Create("second");
    second.Add<Manager>();
    // There may be just one, so the object that received a second is destroyed, while the first
    // stays the instance.
    EXPECT_TRUE(second.IsDestroyed());
    // The manager's object must survive the unloading of the other scenes.
    platform::Scene::Create("next")->UnloadOthers();
    application.Step();
    // Only the first manager writes a plus. The minus comes from the rejected second one.
    EXPECT_EQ(calls, "+-");
    EXPECT_EQ(&Manager::Instance(), &manager);
    Manager::Release();
    // Releasing twice does no harm.
    Manager::Release();
    EXPECT_FALSE(Manager::HasInstance());
    Manager::CreateInstance();
    application.Step();
    // The released object is destroyed in the step, after the new instance has started, so the
    // plus comes before the minus.
    EXPECT_EQ(calls, "+-+-");
    Manager::Instance().Owner().Destroy();
    // Destroyed from outside, the singleton is created anew on the next access.
    EXPECT_TRUE(Manager::Instance().IsRunning());
}

} // namespace
} // namespace framework
