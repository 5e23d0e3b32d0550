#include "platform/ui/Gesture.h"
#include "platform/ui/ScrollPane.h"
#include "platform/ui/UiTest.h"

namespace platform::ui {
namespace {

TEST_F(UiTest, AClickGoesFromTheElementThroughItsListToTheRoot) {
    Root& root = Root::Inst();
    const Ref<List> list = Add<List>(&root, "list", {0, 0, 400, 400});
    const Ref<Button> row = AddButton(&root, "row", {0, 0, 400, 100});
    list->AddChild(row);
    const Ref<Button> info = AddButton(row, "info", {300, 0, 100, 100});
    row->SetMode(ButtonMode::Radio);
    info->OnClick().Add(Note("info"));
    row->OnClick().Add([&] { log += row->IsSelected() ? "row(on) " : "row(off) "; });
    list->OnClickItem().Set([&](EventContext& context) { log += "item:" + context.Data<Element>()->Name() + " "; });
    root.OnClick().Add(Note("root"));
    root.OnClick().AddCapture(Note("capture"));

    Tap(info);
    EXPECT_EQ(log, "capture info row(on) item:row root ");

    // A stopped click doesn't reach the row and doesn't count as a click on the item.
    log.clear();
    info->OnClick().Set([&](EventContext& context) {
        log += "info ";
        context.StopPropagation();
    });
    Tap(info);
    EXPECT_EQ(log, "capture info ");

    // Moving off the pressed button cancels the click.
    log.clear();
    Press({350, 50});
    Lift({100, 50});
    EXPECT_EQ(log, "");
}

TEST_F(UiTest, HandlersMayDisposeRefillAndReplaceWhatTheyRunOn) {
    Root& root = Root::Inst();
    const Ref<Component> window = Add<Component>(&root, "window", {0, 0, 500, 500});
    WeakRef<Button> button = AddButton(window, "buy", {0, 0, 100, 100}).Get();
    button->SetData("price");
    button->OnClick().Set([&] {
        window->Dispose();
        log += "closed ";
    });
    button->OnClick().Add(Note("second"));
    window->OnClick().Add(Note("window"));
    Tap({50, 50});
    EXPECT_EQ(log, "closed second ");
    EXPECT_FALSE(button) << "nobody refers to it any more";
    EXPECT_EQ(root.NumChildren(), 0);

    log.clear();
    Advance(1);
    const Ref<Button> other = AddButton(&root, "other", {0, 0, 100, 100});
    other->OnClick().Add([] { throw std::runtime_error("bad"); });
    other->OnClick().Add(Note("served"));
    base::EngineLog::SetQuiet(true);
    Tap(other);
    base::EngineLog::SetQuiet(false);
    EXPECT_EQ(log, "served ");

    other->Dispose();
    other->FireClick();
    EXPECT_EQ(log, "served ");
}

TEST_F(UiTest, ADoubleTapDoesNotActOnTheWindowThatItOpens) {
    Root& root = Root::Inst();
    const Ref<Button> friends = AddButton(&root, "friends", {400, 400, 200, 100});
    Ref<Component> window;
    friends->OnClick().Add([&] {
        window = Add<Component>(&root, "window", {0, 0, 1080, 1920});
        AddButton(window, "acceptAll", {400, 400, 200, 100})->OnClick().Add(Note("accept"));
        AddButton(window, "close", {900, 100, 100, 100})->OnClick().Add(Note("close"));
    });
    const auto open = [&] {
        if (window) window->Dispose();
        Advance(1);
        log.clear();
        Tap(friends);
        Advance(0.1f);
    };

    open();
    Tap({510, 460});
    EXPECT_EQ(log, "");
    Tap({510, 460});
    EXPECT_EQ(log, "accept ") << "further taps may be meant for the window";

    open();
    Tap({950, 150});
    EXPECT_EQ(log, "close ") << "a tap elsewhere is no second tap";

    open();
    Advance(0.3f);
    Tap({500, 450});
    EXPECT_EQ(log, "accept ");
}

TEST_F(UiTest, ADoubleTapDoesNotActOnWhatAWindowCovered) {
    Root& root = Root::Inst();
    const Ref<Component> page = Add<Component>(&root, "page", {0, 0, 1080, 1920});
    AddButton(page, "tenTurns", {400, 400, 200, 100})->OnClick().Add(Note("turn"));
    AddButton(page, "help", {700, 400, 200, 100})->OnClick().Add(Note("help"));
    const auto cover = [&] {
        Advance(1);
        log.clear();
        const Ref<Component> card = Add<Component>(&root, "card", {0, 0, 1080, 1920});
        card->SetOpaque(true);
        card->OnClick().Add([&, card = card.Get()] {
            log += "closed ";
            card->Dispose();
        });
        Tap({510, 440});
        Advance(0.1f);
    };

    cover();
    Tap({500, 450});
    EXPECT_EQ(log, "closed ");
    Tap({500, 450});
    EXPECT_EQ(log, "closed turn ") << "further taps are meant for the page";

    cover();
    Tap({750, 450});
    EXPECT_EQ(log, "closed help ") << "a tap elsewhere is no second tap";

    cover();
    Advance(0.3f);
    Tap({500, 450});
    EXPECT_EQ(log, "closed turn ");
}

TEST_F(UiTest, QuickTapsOnTheSamePlaceAllCount) {
    Root& root = Root::Inst();
    std::vector<Ref<Component>> windows;
    for (int i = 0; i < 3; i++) {
        windows.push_back(Add<Component>(&root, "window", {0, 0, 1080, 1920}));
        AddButton(windows.back(), "BtnClose", {900, 100, 100, 100})->OnClick().Add([&, i] {
            log += "closed" + std::to_string(i) + " ";
            windows[static_cast<size_t>(i)]->Dispose();
        });
    }
    for (int i = 0; i < 3; i++) {
        Tap({950, 150});
        Advance(0.1f);
    }
    EXPECT_EQ(log, "closed2 closed1 closed0 ");

    // Each claim hides its row, and a mask lies over the window for a moment.
    log.clear();
    Advance(1);
    const Ref<Component> quests = Add<Component>(&root, "quests", {0, 0, 1080, 1920});
    Ref<Component> mask;
    for (int i = 0; i < 3; i++) {
        const Ref<Button> claim = AddButton(quests, "claim", {400, 400, 200, 100});
        claim->OnClick().Add([&, i, claim = claim.Get()] {
            log += "claimed" + std::to_string(i) + " ";
            claim->SetVisible(false);
            mask = Add<Component>(&root, "mask", {0, 0, 1080, 1920});
            mask->SetOpaque(true);
        });
    }
    for (int i = 0; i < 3; i++) {
        Tap({500, 450});
        Advance(0.1f);
        Tap({500, 450}); // on the mask
        mask->Dispose();
        Advance(0.1f);
    }
    EXPECT_EQ(log, "claimed2 claimed1 claimed0 ");
}

TEST_F(UiTest, TapsOfAFightDoNotActOnAWindowThatAppears) {
    Root& root = Root::Inst();
    AddButton(&root, "pause", {900, 0, 100, 100})->OnClick().Add(Note("pause"));
    Ref<Component> window;
    const auto openWhileTapping = [&] {
        if (window) window->Dispose();
        Advance(1);
        log.clear();
        Tap({500, 1400});
        window = Add<Component>(&root, "window", {0, 200, 1080, 1720});
        AddButton(window, "payWithLife", {0, 200, 1080, 1500})->OnClick().Add(Note("pay"));
    };
    const auto tapEvery = [&](float seconds, int count) {
        for (int i = 0; i < count; i++) {
            Advance(seconds);
            Tap({300, 1000});
        }
    };

    openWhileTapping();
    tapEvery(0.4f, 3);
    EXPECT_EQ(log, "");
    tapEvery(1.1f, 1);
    EXPECT_EQ(log, "pay ") << "after a pause";
    tapEvery(0.4f, 1);
    EXPECT_EQ(log, "pay pay ");

    openWhileTapping();
    Advance(0.4f);
    Tap({300, 100});
    tapEvery(0.4f, 1);
    EXPECT_EQ(log, "") << "a tap beside the window doesn't show that the player has seen it";

    openWhileTapping();
    tapEvery(0.45f, 5);
    EXPECT_EQ(log, "pay ") << "a player who never pauses isn't locked out";

    openWhileTapping();
    Tap({950, 50});
    tapEvery(0.4f, 1);
    EXPECT_EQ(log, "pause pay ") << "the player has turned to the UI";

    openWhileTapping();
    root.ForgetSceneTaps();
    tapEvery(0.4f, 1);
    EXPECT_EQ(log, "pay ") << "the window was opened by a key";

    openWhileTapping();
    root.Touch(1, TouchPhase::Began, {200, 100}); // a thumb that still rests on the stick
    tapEvery(1.1f, 1);
    EXPECT_EQ(log, "pay ");
    root.Touch(1, TouchPhase::Ended, {200, 100});
}

TEST_F(UiTest, TouchesPassThroughWhereNothingTakesThem) {
    Root& root = Root::Inst();
    const Ref<Component> hud = Add<Component>(&root, "hud", {0, 0, 1080, 1920});
    const Ref<TextField> label = Add<TextField>(hud, "label", {0, 0, 200, 100});
    const Ref<Button> skill = AddButton(hud, "skill", {800, 1700, 100, 100});
    EXPECT_FALSE(root.Touch(0, TouchPhase::Began, {50, 50})) << "an empty part and a label let it through";
    EXPECT_TRUE(root.Touch(1, TouchPhase::Began, {850, 1750}));
    EXPECT_FALSE(root.IsTouchOnUI(0));
    EXPECT_TRUE(root.IsTouchOnUI(1));
    EXPECT_EQ(root.TouchTarget(), skill);
    label->OnClick().Add(Note("label"));
    EXPECT_TRUE(root.IsPointOnUI({50, 50})) << "a label that somebody listens to takes it";
    skill->SetVisible(false);
    EXPECT_FALSE(root.IsPointOnUI({850, 1750}));
    skill->SetVisible(true);
    skill->SetGreyed(true);
    EXPECT_TRUE(root.IsPointOnUI({850, 1750})) << "a greyed button still explains why it refuses";
    skill->SetEnabled(false);
    EXPECT_FALSE(root.IsPointOnUI({850, 1750}));
}

TEST_F(UiTest, ADragGoesOnThoughTheHandlerPutsTheElementBack) {
    const Ref<Graph> pad = Add<Graph>(&Root::Inst(), "pad", {100, 100, 200, 200});
    pad->SetDraggable(true);
    float turned = 0;
    pad->OnDragStart().Add(Note("start"));
    pad->OnDragMove().Add([&](EventContext& context) {
        turned = context.X();
        pad->SetPosition({100, 100});
    });
    pad->OnDragEnd().Add(Note("end"));
    pad->OnClick().Add(Note("click"));
    Drag({150, 150}, {400, 150}, 0.2f);
    EXPECT_EQ(turned, 400);
    EXPECT_EQ(log, "start end ");
    EXPECT_EQ(pad->Position(), (Vector2{100, 100}));
}

TEST_F(UiTest, ALongPressStepsWhileItIsHeldAndIsNoClick) {
    const Ref<Button> add = AddButton(&Root::Inst(), "add", {0, 0, 100, 100});
    const Ref<LongPress> press = base::Make<LongPress>(add, LongPress::Settings{0.5f, 0.1f, 50});
    int steps = 0;
    press->OnBegin = [&] { log += "begin "; };
    press->OnStep = [&] { steps++; };
    press->OnEnd = [&] { log += "end "; };
    add->OnTouchEnd().Add(Note("lifted"));
    add->OnClick().Add(Note("click"));

    Tap(add);
    EXPECT_EQ(log, "lifted click ");
    log.clear();
    Press({50, 50});
    Root::Inst().Update(0.7f); // a slow frame, in which the finger came down at the end
    Advance(0.49f);
    EXPECT_EQ(steps, 0);
    Advance(0.04f);
    EXPECT_EQ(steps, 1) << "the first step comes at once";
    Advance(0.31f);
    EXPECT_EQ(steps, 4);
    Lift({50, 50});
    EXPECT_EQ(log, "begin end lifted ");

    // Leaving the radius ends the steps; destroying the gesture ends everything.
    Press({50, 50});
    Advance(0.6f);
    const int before = steps;
    Move({200, 50});
    Advance(1);
    EXPECT_EQ(steps, before);
    Lift({200, 50});
    press->OnBegin = [&] { press->Dispose(); };
    log.clear();
    Press({50, 50});
    Advance(2);
    Lift({50, 50});
    EXPECT_EQ(log, "lifted ");
}

} // namespace
} // namespace platform::ui
