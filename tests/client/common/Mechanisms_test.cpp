// The mechanisms that views share: countdowns, list filling, hosted models, holds, toggles and the input mask.
#include "client/features/hall/restoration/UIStateRestorationController.h"
#include "client/features/items/tokens/views/TokenCom.h"
#include "client/services/UIPackageManager.h"
#include "client/support/TestGame.h"
#include "client/ui/common/AcceleratingHold.h"
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/LocalizedTextField.h"
#include "client/ui/common/SwitchManager.h"
#include "config/Sample.h"
#include "framework/EngineLogCapture.h"
#include "framework/TestLoader.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/EffectResource.h"
#include "framework/resource/GameResRoller.h"
#include "framework/resource/ModelResource.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "platform/Application.h"
#include "platform/scene/Template.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <gtest/gtest.h>

namespace client {

// Tests the shared helpers on bare elements, without the screens that use them. Tests count
// callbacks, steps or log lines, because most rules here say how often something may happen. Two
// kinds of time are in play: Wait runs frames, while the countdown test also sets the game clock
// by hand through TimeController. The helpers keep state in singletons, which the fixture's
// destructor releases after the views. A declaration of TransitionView is enough, as it is named
// only as a template argument.
class TransitionView;

namespace {

struct MechanismTest : testing::Test {
    MechanismTest() {
        ui::Root::Reset();
        ui::Root::Inst().SetScreen(540, 960);
        ui::Root::Inst().Connect();
        ui::General::GeneralBinder::BindAll();
        config::UseSample();
    }
    // Views go first and get one more frame, while the packages, timers and loaders they may need
    // still exist.
    ~MechanismTest() override {
        UIManager::Release();
        application.Step();
        SwitchManager::Release();
        UIPackageManager::Release();
        TimeEventController::Release();
        TimeController::Release();
        GameResRoller::Release();
        ResLoaderManager::Release();
        ui::Root::Reset();
    }

    // Rounds to whole frames of 0.05 s: 0.45 s are 9 frames.
    void Wait(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 20 + 0.5f); i++) application.Step(0.05);
    }
    // A bare button has nothing to draw, so it must be opaque to catch touches. It covers x from 0
    // to 200 and 100 units down from y, which is why {50, 250} hits the button at 200.
    static ui::Element* AddButton(float y) {
        const auto button = Make<ui::Button>();
        button->SetOpaque(true);
        button->SetSize(200, 100);
        button->SetXY(0, y);
        return ui::Root::Inst().AddChild(button);
    }
    static void Touch(TouchPhase phase, Vector2 point) { ui::Root::Inst().Touch(0, phase, point); }
    static void Tap(Vector2 point) {
        Touch(TouchPhase::Began, point);
        Touch(TouchPhase::Ended, point);
    }
    static bool IsOpen(NamedView view) { return UIManager::Instance().UIIsShowingByID(view); }

    Application application;
    framework::EngineLogCapture log;
};

TEST_F(MechanismTest, ACountdownFollowsTheGameClockAndEndsOnce) {
    // The extra 100 ms keep the clock off the border between two seconds.
    const auto setClock = [](int64_t seconds) { TimeController::Instance().CalibrateTime(seconds * 1000 + 100); };
    const auto label = Make<LocalizedTextField>();
    label->SetTemplate("{time} left");
    int ends = 0;
    Subscription countdown;
    // Declared empty and filled below, because start and onEnd need each other.
    Action start;
    const Action onEnd = [&] {
        ends++;
        // Starts again with the same end, which has already passed. That must not call onEnd
        // again, or the two would go on forever; it also replaces the subscription whose callback
        // is running.
        start(); // as a view does that refreshes itself when its offer ends
    };
    start = [&] {
        const auto plain = [](int64_t seconds) { return std::to_string(seconds); };
        countdown = Countdown::Run(label, 1010, {.variable = "time", .format = plain, .onEnd = onEnd});
    };
    setClock(1000);
    start();
    EXPECT_EQ(label->ParsedText(), "10 left");
    setClock(1004);
    Wait(1.2f);
    // 1010 minus 1004 gives 6, or 5 once the clock has reached the next second. Both are right.
    EXPECT_TRUE(label->ParsedText() == "6 left" || label->ParsedText() == "5 left") << label->ParsedText();
    // Far beyond the end: the label must stop at 0 and not show -490.
    setClock(1500);
    Wait(3);
    EXPECT_EQ(label->ParsedText(), "0 left");
    EXPECT_EQ(ends, 1);

    setClock(1000);
    start();
    // A cancelled countdown leaves its last text alone and never reports an end.
    countdown.Cancel();
    setClock(1500);
    Wait(3);
    EXPECT_EQ(label->ParsedText(), "10 left");
    EXPECT_EQ(ends, 1);
}

TEST_F(MechanismTest, ListsReuseTheirRowsAndReportRowsOfAnotherClass) {
    using ui::General::UI_TokenCom;
    UIPackageManager::Instance().AddPackageWithDependency("General");
    const auto list = Make<ui::List>();
    list->SetSize(200, 400);
    list->SetDefaultItem(std::string(UI_TokenCom::URL));
    const auto fill = [](UI_TokenCom& row, int value, int index) { row.SetName(Format("{0}:{1}", index, value)); };
    FillList<UI_TokenCom>(list.Get(), std::vector{7, 8, 9}, fill);
    // Holding references keeps the old rows alive, so a new row can't get the address of an old
    // one and pass for it below.
    const std::vector<Ref<ui::Element>> rows = list->Children();
    // Going from three values to two drops a row, and resize fits the list's height to the two
    // that remain.
    FillList<UI_TokenCom>(list.Get(), std::vector{4, 5}, fill, {.resize = true});
    ASSERT_EQ(list->NumChildren(), 2);
    EXPECT_EQ(list->GetChildAt(1)->Name(), "1:5");
    EXPECT_NE(std::ranges::find(rows, list->Children()[1]), rows.end());
    EXPECT_EQ(list->Height(), rows[0]->Height() * 2);

    // The list still creates UI_TokenCom rows, so the callback must not run for a Slider. The one
    // value gives one log line.
    FillList<ui::Slider>(list.Get(), std::vector{1}, [](ui::Slider&, int) { FAIL(); });
    EXPECT_EQ(log.lines.size(), 1u);

    FillVirtualList<UI_TokenCom>(list.Get(), std::vector(1000, 3), fill);
    // A thousand values, but the list is only two rows high, so just a few row elements exist.
    EXPECT_LT(list->NumChildren(), 6);
    list->ScrollToView(999);
    EXPECT_EQ(list->GetItem(999)->Name(), "999:3");
    // The list is still scrolled to its end when it shrinks from 1000 values to one, and the first
    // row must be filled nevertheless.
    FillVirtualList<UI_TokenCom>(list.Get(), std::vector{6}, fill);
    EXPECT_EQ(list->GetItem(0)->Name(), "0:6");
}

TEST_F(MechanismTest, HostedModelsAndEffectsReleaseWhatTheyReplace) {
    TestLoader& loader = ResLoaderManager::Instance().CreateLoader<TestLoader>();
    // The keys are full paths: a model called "A" is looked up as Assets/Res/UIModels/A.template.
    for (const char* path : {"UIModels/A", "UIModels/B", "Effects/Glow"})
        loader.assets[Format("Assets/Res/{0}.template", path)] = Template::Parse("{}", path);
    const auto graph = Make<ui::Graph>();
    // The graph's custom data sets the size of whatever it hosts, so the model's local scale
    // becomes 170.
    graph->SetCustomData("scale=170");
    {
        HostedModel model;
        ASSERT_TRUE(model.Show(graph, "A"));
        // A weak reference shows when the model is really gone without keeping it alive itself.
        const WeakRef<SceneObject> first = model.Resource()->Object();
        EXPECT_EQ(first->GetTransform().LocalScale().x, 170);
        // Asking for the model already shown keeps the same object; a different one, as below,
        // destroys it.
        model.Show(graph, "A");
        EXPECT_TRUE(first);
        model.Show(graph, "B");
        EXPECT_FALSE(first);
        // A model that can't be loaded still removes the old one: the graph is left empty, not
        // showing B.
        EXPECT_FALSE(model.Show(graph, "Missing"));
        EXPECT_FALSE(graph->NativeObject());
        model.Show(graph, "B");
        EXPECT_TRUE(graph->NativeObject());
    }
    EXPECT_FALSE(graph->NativeObject());

    int completed = 0;
    const Action count = [&] { completed++; };
    HostedEffect effect;
    effect.Play(graph, "Missing", 1, count, {.pool = PoolType::INVALID});
    effect.Play(graph, "Glow", 1, count, {.pool = PoolType::INVALID});
    // No frame has run yet. The missing effect has already reported its end, so a caller that
    // waits for it isn't stuck, while Glow still plays.
    EXPECT_EQ(completed, 1);
    Wait(1.5f);
    EXPECT_EQ(completed, 2);
    effect.Clear();
    // Gives the release a few frames to go through; then the loader must have nothing open from
    // the models or the effects.
    Wait(0.1f);
    EXPECT_EQ(loader.open, 0);
}

TEST_F(MechanismTest, AHoldAccelerates) {
    // The sample world: a step every 0.3, 0.2 and 0.1 s, of 1, 5 and 10 units; levels end after 0, 1 and 3 s.
    const struct {
        HoldPace pace;
        int32_t totals[3]; // after one, two and three seconds
    } cases[] = {
        {HoldPace::PerSecond, {3, 28, 128}}, {HoldPace::ByUseTime, {21, 131, 231}}, {HoldPace::ByLevel, {0, 10, 30}}};
    ui::Element* button = AddButton(0);
    // Lifting the finger after a hold must not count as a click on the button as well.
    button->OnClick().Set([] { FAIL() << "a hold is no click"; });
    for (const auto& one : cases) {
        int32_t total = 0;
        const auto hold = Make<AcceleratingHold>(
            button, [&](int32_t amount) { total += amount; }, one.pace);
        Touch(TouchPhase::Began, {50, 50});
        // The pace doesn't start with the touch. The first total is read after 1.45 s and is still
        // the 3 units of a single second.
        Wait(0.45f);
        for (const int32_t expected : one.totals) {
            Wait(1);
            EXPECT_EQ(total, expected) << static_cast<int>(one.pace);
        }
        Touch(TouchPhase::Ended, {50, 50});
    }
}

TEST_F(MechanismTest, AHoldEndsExactlyOnce) {
    Ref<AcceleratingHold> hold;
    Ref<ui::Element> button;
    // The endings capture hold and button by reference, so they act on those of the current round.
    const Action endings[] = {[&] { hold->Stop(); },
                              [] {
                                  // The button is 200 wide, so this point is still on it: sliding
                                  // by 100 ends the hold even inside the button.
                                  Touch(TouchPhase::Moved, {150, 50});
                              },
                              [] {
                                  Touch(TouchPhase::Ended, {50, 50});
                              },
                              [&] { button->RemoveFromParent(); }};
    for (const Action& end : endings) {
        int steps = 0;
        int ends = 0;
        button = AddButton(0);
        hold = Make<AcceleratingHold>(button.Get(), [&](int32_t) { steps++; });
        hold->OnEnd = [&] { ends++; };
        Touch(TouchPhase::Began, {50, 50});
        Wait(1);
        end();
        const int before = steps;
        Wait(1);
        // The finger has to be up before the next round. For a hold that is already over, this
        // must not report a second end.
        Touch(TouchPhase::Ended, {50, 50});
        EXPECT_EQ(steps, before);
        EXPECT_EQ(ends, 1);
    }
}

TEST_F(MechanismTest, OneToggleIsOnUntilThePlayerTapsOrSwipesElsewhere) {
    std::string changes;
    // The name is captured by value because the parameter is gone by the time the toggle calls
    // back.
    const auto note = [&](std::string name) { return [&, name](bool isOn) { changes += name + (isOn ? "+" : "-"); }; };
    ui::Element* buttonA = AddButton(0);
    // The button at 400 is listed as an exception: tapping it leaves a on, though it turns b off.
    Subscription a = SwitchManager::Instance().Add(buttonA, note("a"), {AddButton(400)});
    const Subscription b = SwitchManager::Instance().Add(AddButton(200), note("b"));
    const Vector2 onA{50, 50}, onB{50, 250}, ignoredByA{50, 450}, elsewhere{800, 800};

    // The first three taps switch a on, off and on. Tapping B turns a off before b goes on, the
    // exempt button turns b off, and after a comes back on the same button changes nothing.
    for (const Vector2 point : {onA, onA, onA, onB, ignoredByA, onA, ignoredByA}) Tap(point);
    EXPECT_EQ(std::exchange(changes, {}), "a+a-a+a-b+b-a+");
    Touch(TouchPhase::Began, elsewhere);
    // A swipe that starts elsewhere turns a off once; the end of the touch adds nothing.
    Touch(TouchPhase::Moved, {800, 1200});
    Touch(TouchPhase::Ended, {800, 1200});
    EXPECT_EQ(std::exchange(changes, {}), "a-");

    Tap(onA);
    // The new button doesn't contain a's button, so nothing is switched off. The root does, but
    // the second call finds nothing left on.
    EXPECT_FALSE(SwitchManager::Instance().SwitchOffIn(*AddButton(600)));
    EXPECT_TRUE(SwitchManager::Instance().SwitchOffIn(ui::Root::Inst()));
    EXPECT_FALSE(SwitchManager::Instance().SwitchOffIn(ui::Root::Inst()));
    EXPECT_EQ(std::exchange(changes, {}), "a+a-");

    Tap(onA);
    SwitchManager::Instance().Find(buttonA)->SetIsOn(false);
    Tap(onA);
    // Cancelling a toggle that is on reports it as off first. The next tap on its button does
    // nothing.
    a.Cancel();
    Tap(onA);
    Tap(onB);
    Tap(elsewhere);
    EXPECT_EQ(changes, "a+a-a+a-b+b-");
}

TEST_F(MechanismTest, TheInputMaskStaysUntilItsLastHandleIsDropped) {
    Subscription first = ClickMaskWnd::ShowWhile();
    Subscription second = ClickMaskWnd::ShowWhile();
    first.Cancel();
    // Close without a Show of its own must not take the mask from the second handle, which still
    // needs it.
    ClickMaskWnd::Close();
    EXPECT_TRUE(IsOpen("ClickMaskWnd"));
    second.Cancel();
    EXPECT_FALSE(IsOpen("ClickMaskWnd"));
}

TEST_F(MechanismTest, AParameterOfTheWrongTypeIsReportedAndAMissingOneIsNot) {
    UIManager::Instance().Show<TransitionView>("yes");
    // Exactly one line: the text given as parameter 0 has the wrong type, and the parameters left
    // out are not reported.
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_NE(log.lines[0].find("parameter 0"), std::string::npos);
}

TEST_F(MechanismTest, RestorationReopensEachViewOnceWithItsParameters) {
    auto& restoration = UIStateRestorationController::Instance();
    restoration.AddRestorationData({NamedView("ClickMaskWnd"), {}, ViewParams{7}});
    restoration.RestorteFromData();
    // The saved parameters arrive as one parameter, itself a ViewParams that holds the 7.
    EXPECT_EQ(*UIManager::Instance().GetUI(NamedView("ClickMaskWnd"))->GetParams().at(0).As<ViewParams>(),
              ViewParams{7});
    ClickMaskWnd::Close();
    // The first restoration used the entry up, so a window closed since then doesn't come back.
    restoration.RestorteFromData();
    EXPECT_FALSE(IsOpen("ClickMaskWnd"));
}

} // namespace
} // namespace client
